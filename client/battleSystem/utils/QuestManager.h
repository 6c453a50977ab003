// The course of a quest on screen: loading, opening, for each wave its start, fight and result, and the end.
#pragma once

#include "client/battleSystem/action/ActionBase.h"

class QuestManager final : public stage::Disposable {
public:
    explicit QuestManager(BattleContext& context) : _context(context) {}

    void start();
    void advanceTime(double passedTime); // once a frame, by the battle's time
    [[nodiscard]] const ActionPtr& currentAction() const { return _currentAction; }

    void giveUpQuest();                           // tells the server, and leaves with its answer
    void buyContinue(std::function<void()> paid); // for an orb, which the caller has made sure of

    void dispose() override;

private:
    void openQuest();
    void startWave();
    void fight();
    void closeWave(bool isWin);
    void goToNextWave();
    void endQuest(bool isClear);

    BattleContext& _context;
    ActionPtr _currentAction;
};
