// Plays a talk scene, one row a screen: figures come, move and go, three lines fade in, a tap goes on, the skip icon
// ends it. ScenarioBase and TutorialScenarioBase are the ones to use.
//
//     _scene = layer.addChild(create<ScenarioBase>(questId, type, [this] { goOn(); }));
//     if (_scene) _scene->removeFromParent(true);     // in the owner's dispose
//
// At its end the player fades out, leaves its parent, disposes itself and calls back: once, never inside `create`, and
// also when there was nothing to play. Disposed before that, it calls nothing back.
//
// The owner disposes it too. A scene on a layer is no child of its page: a page change leaves it standing, and the way
// to the title takes it off without disposing it.
//
// It takes touches only while a row waits for its tap, and on the skip icon. Until the first message, between rows and
// after the end they fall through, so the owner covers what must not be touched. The back key means nothing to it.
#pragma once

#include "client/ui/scenario/ScenarioMessageContents.h"
#include "client/ui/scenario/scenarioControllers.h"
#include "client/ui/shell/UIContainerBase.h"

class ScenarioCharacter;

class ScenarioPlayer : public UIContainerBase {
public:
    static constexpr const char* TOUCH_AREA_NAME = "scenarioTouchArea";
    static constexpr const char* SKIP_BUTTON_NAME = "scenarioSkipButton";

    ~ScenarioPlayer() override;
    void dispose() override;

    [[nodiscard]] static std::string getStorySeName(int seId) { return ScenarioStyle::voiceName(seId); }
    [[nodiscard]] int getCurrentIndex() const { return _currentIndex; }
    [[nodiscard]] bool isWaitingForTap() const;

    // For its components.
    [[nodiscard]] const ScenarioStyle& style() const { return _style; }
    [[nodiscard]] const ScenarioStep* row(int index) const; // none outside the scene
    ScenarioRows masterScenarioDataArray;
    std::shared_ptr<ImageWrapper> textBackground;
    std::shared_ptr<ImageWrapper> speakerImage; // none when no row has a voice
    std::shared_ptr<ScenarioMessageContents> scenarioMessageContents;

protected:
    ScenarioPlayer(const ScenarioStyle& style, Callback playEndCallback, bool skipDisp = true);

    // In the order in which they are reached.
    void initialize() override;
    virtual void setMasterScenarioData() = 0;
    void loadAssets() override;
    void createContents() override;
    virtual void displayContents(); // listens for touches and fades the strip in
    // The fade that brings the strip in has ended: the icons come, then the first row.
    virtual void removedFromJugglerTextBackgroundHandler();
    virtual void displayTextAndPlayVoice();   // the row's figures stand
    virtual void messageDisplayEndCallback(); // from here on the row waits for its tap
    virtual void tap();
    virtual void skip();
    virtual void step(); // to the next row, or to the end

    // What those are made of.
    void enqueueVoice(int voiceId);
    void displayTextBackground();
    void displaySpeakerImage();                     // if a row has a voice
    void createMessageContents(stage::Point place); // once; x on the central 960 points, y from the top of the strip
    void leaveRow();                                // raises the index; what was under way is no longer waited for
    void changeRow();
    void end(bool fades = true); // without the fade it only calls back. Only the first call counts
    [[nodiscard]] bool hasEnded() const { return _hasEnded; }

    bool _voiceExistsFlag = false;
    bool _disposedFlag = false;
    int _currentIndex = 0;
    int _viewPortWidth = 0, _viewPortHeight = 0;
    std::shared_ptr<ImageWrapper> _skipButton;
    ScenarioNoMessageController _scenarioNoMessageController{*this};

private:
    using Cast = std::array<std::shared_ptr<ScenarioCharacter>, 3>; // who plays each slot of one row

    [[nodiscard]] bool isPlayable() const;
    void loadCharacters();
    [[nodiscard]] Callback afterAll(std::size_t count, Callback then);
    void buildRow();
    void sceneTouchHandler(stage::TouchEvent& event);

    const ScenarioStyle& _style;
    Callback _playEndCallback;
    bool _skipDisp;
    bool _hasEnded = false;
    std::vector<Cast> _casts; // one for each row
    Callback _loaded;
    int _stepCount = 0;
    stage::Tween _speakerEntrance;
    std::shared_ptr<QuadWrapper> _touchArea;
};
