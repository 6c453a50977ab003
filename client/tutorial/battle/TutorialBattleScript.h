// What the scripts of both battles stand on: the guide's talks, and things laid over the whole screen. All of it ends
// with the battle.
#pragma once

#include "client/battleSystem/BattleScript.h"
#include "client/tutorial/battle/TutorialTalk.h"

class SkeletalAnimation;

class TutorialBattleScript : public BattleScript {
public:
    using BattleScript::BattleScript;

    // Nobody loses a lesson: the party stands up for nothing.
    void afterDefeat(GoOn fightOn, GoOn /*giveUp*/) override { fightOn(); }
    [[nodiscard]] FriendCall friendCall() override { return FriendCall::None; }
    void dispose() override;

    // --- Also for its actions and lessons ---
    TutorialTalk talk;

    void lay(const std::shared_ptr<stage::DisplayObject>& display); // on top of layer 60
    void loadEffects(const std::string& pack, GoOn loaded);         // asks for the retry by itself
    // Plays "start" on layer 60, and stays until it is taken away.
    std::shared_ptr<SkeletalAnimation> layEffect(std::string_view pack, std::string_view armature, stage::Point place);
    // The same, but then it plays "end" and goes.
    struct Effect {
        std::string_view pack, armature;
        stage::Point place;
        GoOn atPeak; // between the two motions
        GoOn gone = nullptr;
    };
    void playEffect(const Effect& effect);

protected:
    using Dim = TutorialTalk::Dim;

private:
    std::vector<std::shared_ptr<stage::DisplayObject>> _laid;
};
