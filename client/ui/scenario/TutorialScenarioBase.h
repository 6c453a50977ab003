// The talk scenes of the tutorial and of the unions' tutorial. ScenarioPlayer tells what the owner has to know.
//
//     create<TutorialScenarioBase>(27, [this] { hit(); },
//                                  TutorialScenarioOptions{.sendTutorialId = 35, .endProcess = false});
#pragma once

#include "client/ui/scenario/ScenarioPlayer.h"

struct TutorialScenarioOptions {
    struct BgmChange {
        int rowIndex = 0; // made by the step that leads to this row
        int fileId = 0;
        std::function<void()> callback = nullptr;
    };

    int sendTutorialId = 0;                  // the step that is stored and reported with each row; 0: none
    std::vector<BgmChange> bgmPlayList = {}; // by ascending rows
    bool endProcess = true; // false: after the last row it calls back at once, and stays until its owner disposes it
    std::function<void()> progress = nullptr; // after every tap, also one in which the player was disposed
    bool skipDisp = true;
    int skipPosition = 0; // up to this row the first skip does not end the scene, but leads to the row after it
    std::function<void(int fileId)> playBattleBGM = nullptr; // plays the list's music; none: the music stays
};

class TutorialScenarioBase : public ScenarioPlayer {
public:
    struct Change : stage::Event {}; // it goes on to another row, which is the current one already

    TutorialScenarioBase(int targetId, Callback playEndCallback, TutorialScenarioOptions options = {});
    void dispose() override;

    [[nodiscard]] static std::string getScenarioBgmName(int bgmId) { return *ScenarioStyle::TUTORIAL.bgmName(bgmId); }

    // Shows that row next, as if the one before it were on screen. From 1 on, and once the first row has shown.
    void gotoAt(int index);

protected:
    void setMasterScenarioData() override;
    void messageDisplayEndCallback() override;
    virtual void updateClientDB();

    int _targetId, _sendTutorialId;

private:
    void tap() override;
    void skip() override;
    void step() override;
    void playListedBgm();
    void jump();

    TutorialScenarioOptions _options;
    std::optional<int> _jumpFrom; // a skip that waits for the message under way
};

// The unions' talk scenes themselves. They record nothing, and know no skip position.
class UnionTutorialScenarioBase final : public TutorialScenarioBase {
public:
    UnionTutorialScenarioBase(int targetId, Callback playEndCallback, TutorialScenarioOptions options = {});

private:
    void setMasterScenarioData() override;
    void updateClientDB() override {}
};
