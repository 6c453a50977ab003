// A talk of the guide over a battle: dim, talk, step, then go on. It holds one at a time.
//
//     _talk.play({.id = 8, .step = 9, .dim = Dim::Black, .hasSkipIcon = true}, goOn);
//     _talk.close();     // in the owner's dispose
#pragma once

#include "client/ui/scenario/TutorialScenarioBase.h"

class TutorialTalk final {
public:
    enum class Dim { None, Black, Gray };
    struct Cue {
        int id = 0;
        int step = 0; // recorded and told with every row; 0: none
        Dim dim = Dim::None;
        bool hasSkipIcon = false;
        bool leavesDim = false; // for what follows
    };

    void play(const Cue& cue, std::function<void()> goOn, TutorialScenarioOptions options = {});
    [[nodiscard]] bool isPlaying() const { return _isPlaying; } // until its fade has ended

    void setDim(Dim dim);
    void removeScene(); // it calls nothing back any more
    void close();       // scene and dim

private:
    std::shared_ptr<TutorialScenarioBase> _scene;
    Dim _dim = Dim::None;
    bool _isPlaying = false;
};
