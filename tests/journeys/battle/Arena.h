// A battle's stage with the real content and the units of one wave in their places, but without its course: a test runs
// single actions on it.
//
//     BattleContext& context = stand(arena::questOf({{22, 30}}, {{91, 20}}));
//     run(makeUnitAction(context, plan(context.battle, unit, command), [&] { done = true; }));
//     hand.until([&] { return done; }, "the end of the turn");
#pragma once

#include "client/battleSystem/BattleContext.h"
#include "client/battleSystem/action/ActionBase.h"
#include "client/battleSystem/action/scene/batches.h"
#include "client/battleSystem/layers/BattlePageContainer.h"
#include "client/battleSystem/utils/BattlePageAssetManager.h"
#include "client/battleSystem/utils/CameraManager.h"
#include "client/battleSystem/utils/TimeScaleManager.h"
#include "client/ui/shell/LockedBars.h"
#include "client/ui/shell/MainGpuSprite.h"
#include "client/ui/shell/PageController.h"
#include "tests/support/Journey.h"
#include "tests/support/battles.h"

namespace arena {

inline std::shared_ptr<QuestData> questOf(const std::vector<battles::UnitAt>& party,
                                          const std::vector<battles::UnitAt>& enemies) {
    const auto quest = std::make_shared<QuestData>();
    quest->questType = QuestData::QUEST_TYPE_NORMAL;
    quest->questBGMasterData = std::make_shared<MQuestBGModelData>(sample::masterRows<MQuestBGModelData>().front());
    battles::place(*quest, battles::unitsAt(party));
    battles::place(*quest->battleDataList.emplace_back(std::make_shared<QuestBattleData>()), battles::unitsAt(enemies));
    return quest;
}

} // namespace arena

class Arena : public Journey {
protected:
    explicit Arena(int width = 0) : Journey(width) {}
    ~Arena() override { leave(); }

    // In place of the one before. The setup may bring a manner, a script, a host, and a kind's texts and requests.
    BattleContext& stand(const std::shared_ptr<QuestData>& quest, BattleSetup setup = {}) {
        if (!_context) enter();
        leave();
        setup.start.quest = quest;
        setup.kind.background = quest->questBGMasterData;
        if (!setup.kind.rules) setup.kind.rules = &BattleRules::QUEST;
        _context = stage::make<BattleContext>(std::move(setup));
        BattleContext& context = *_context;
        MainGpuSprite::instance()->addChildAtByPriority(context.container, DisplayPriorityKey::MEDIUM);
        for (std::size_t batch = 0; batch < batchCount(); ++batch) {
            bool loaded = false;
            loadBatch(context, batch, [&] { loaded = true; });
            hand.until([&] { return loaded; }, "the battle's files");
        }
        context.container->setTextures(*context.assets);
        startWave(context.battle);
        for (const auto& state : context.battle.units) {
            BattleUnit& unit = context.addUnit(*state);
            unit.standAtPlace(context.center.x);
            BattleContext::play(unit, "wait");
        }
        context.container->on<stage::FrameEvent>([this](stage::FrameEvent& event) { advance(event.passedTime); });
        return context;
    }
    void run(ActionPtr action) { ActionBase::run(_action, std::move(action)); }
    void leave() {
        if (const ActionPtr action = std::exchange(_action, nullptr)) action->dispose();
        if (_context) _context->dispose();
    }

private:
    void enter() {
        goHome("kayoi");
        tap("閉じる"); // the news
        rest();
        PageController::currentPage()->setVisible(false);
        _hiddenBars.emplace();
        for (const int layer : {DisplayPriorityKey::BOTTOM, DisplayPriorityKey::BOTTOM_FRONT})
            MainGpuSprite::instance()->getLayerByPriority(layer).setVisible(false);
    }
    void advance(double seconds) { // as the wave's loop does
        const double passedTime = seconds * _context->time->timeScale();
        _context->camera->advanceTime(passedTime);
        _context->time->advanceTime(passedTime);
        if (_action && !_action->isDisposed() && _context->time->timeScale() != 0) _action->advanceTime(passedTime);
    }

    std::shared_ptr<BattleContext> _context;
    ActionPtr _action;
    std::optional<HiddenBars> _hiddenBars;
};
