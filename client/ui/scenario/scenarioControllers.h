// The two helpers of a scene's player: one takes the strip away for rows without text, the other ends the scene.
#pragma once

#include "stage/loop/Tween.h"

class ScenarioPlayer;

// Belongs to its player. Both calls report at once when there is nothing to fade; a callback may be none.
class ScenarioNoMessageController final {
public:
    using Callback = std::function<void()>;

    explicit ScenarioNoMessageController(ScenarioPlayer& scenarioBase) : _player(scenarioBase) {}

    void displayBackgroundByData(int targetIndex, Callback displayEndCallback); // if that row has text
    void hideBackgroundByData(int targetIndex, Callback hideEndCallback);       // if it has none

private:
    void fadeTo(double alpha, double seconds, Callback done);

    ScenarioPlayer& _player;
    stage::Tween _backgroundFade, _speakerFade;
};

// Fades the player out, removes and disposes it, then calls back. Its fade is all that there is of it, and ends
// silently when somebody else disposes the player first.
class ScenarioEndController final {
public:
    static void start(stage::DisplayObject* scenarioBase, std::function<void()> scenarioEndCallback); // none: at once
    ScenarioEndController() = delete;
};

using TutorialScenarioNoMessageController = ScenarioNoMessageController;
using TutorialScenarioEndController = ScenarioEndController;
