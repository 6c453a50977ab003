/*
 * Shows the unions of a battle as cards, and replays on them the supports and attacks that the
 * server reports. Each situation updates the figures at once, while its supports and attacks wait
 * in two lists until their packs are loaded. Playing takes the entries out of the lists, so none
 * is played twice. A touch on the own card leads to support, one on another card to an attack, if
 * the battle is in session.
 */
#include "client/ui/page/union/battle/TacticalSituationPanel.h"

#include "client/filesystem/SkeletalAssetManager.h"
#include "client/language/getString.h"
#include "client/server/api/union/unionBattle.h"
#include "client/server/data/UnionConstant.h"
#include "client/ui/page/union/battle/UnionSupportDialog.h"
#include "client/ui/page/union/battle/attackDialogs.h"
#include "client/ui/page/union/battle/boardAnimations.h"
#include "client/ui/page/union/battle/boardParts.h"
#include "client/ui/page/union/common/unionParts.h"
#include "client/ui/shell/CommonPopupDialog.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/widgets/HTMLTextField.h"
#include "stage/Stage.h"
#include "stage/loop/Timer.h"

using Rules = TacticalSituationUtil;

namespace {

constexpr double CREATE_UNIT_INTERVAL = 3000; // milliseconds between the replays of one answer
constexpr int OWN_POSITION = 1;

void tellClosed(int status) {
    DialogController::addDialog<CommonAlertDialog>(
        {.body = status == Rules::UNION_BATTLE_FINISHED
                     ? getString("ユニオンバトル終了時警告文言")
                     : getString("ユニオンバトル非開催時警告文言", Rules::getNextUnionBattleStartTime()),
         .title = getString("ユニオンバトル時間外")});
}

} // namespace

// --- What it shows ---

void TacticalSituationPanel::loadAssets() {
    _assetManager->enqueue("ui/page/unionPage/uniontop_bg.png");
    UIContainerBase::loadAssets();
}

void TacticalSituationPanel::createContents() {
    const stage::TexturePtr picture = _assetManager->getTexture("uniontop_bg");
    _base = addChild(stage::make<TacticalSituationBasePanel>("", picture));
    SpriteWrapper& layer = _base->baseLayer();
    // The picture may be missing, and its size is needed for the dimming, so both conditions must
    // hold.
    if (picture && Rules::getUnionBattleStatus() != Rules::UNION_BATTLE_IN_SESSION) {
        const auto dim = addAt(layer, stage::make<QuadWrapper>(picture->width(), picture->height(), Color::BLACK),
                               TacticalSituationBasePanel::PICTURE);
        dim->setName("closed-dim");
        dim->setAlpha(0.5);
    }
    _supportInfomation = layer.addChild(TextFieldUtil::createWithHTMLText("", {.place = stage::Rect{20, 382, 420, 30},
                                                                               .vAlign = stage::VAlign::Center,
                                                                               .autoSize = stage::AutoSize::Squeeze,
                                                                               .size = 14,
                                                                               .color = Color::BROWN}));
    addAt(layer, commonImage("dividerHorizontal"), {8, 370});
    _base->on<stage::TouchEvent>([this](const stage::TouchEvent& event) { infoPanelTouchHandler(event); });
    // Shows what update has left. If nothing came yet, the situation is empty: no cards are made,
    // but the two fixed packs already begin to load.
    show(std::exchange(_situation, {}));
    UIContainerBase::createContents();
}

void TacticalSituationPanel::update(const TacticalSituation& situation) {
    // _base is the sign that the contents exist. Before that only the newest situation is kept,
    // for createContents to show.
    if (_base) {
        show(situation);
    } else {
        _situation = situation;
    }
}

void TacticalSituationPanel::show(const TacticalSituation& situation) {
    setBattleInfomation(situation.unions);
    showSupport(situation.bonuses);
    showTitle();
    // What an older answer has left waiting is replaced, not added to.
    _supports = situation.supports;
    _attacks = situation.attacks;
    // With its pack loaded, the support plays now and need not wait for the unit packs of new
    // attacks. loadPacks then finds the list empty.
    if (packs().getHasDataByName(ExecuteSupportEffect::PACK)) createSupportEffect();
    loadPacks();
}

void TacticalSituationPanel::showTitle() {
    _base->setTitle(Rules::getUnionBattleMessage(Rules::getUnionBattleStatus()));
}

void TacticalSituationPanel::setBattleInfomation(const std::vector<TacticalSituation::Union>& unions) {
    // Taken before the loop, because the first card added would make the list look filled and the
    // other unions would get none. An empty answer leaves it true for the next one. Later answers
    // only change existing cards; unknown unions are passed over.
    const bool isFirst = _cards.empty();
    for (const TacticalSituation::Union& it : unions) {
        if (isFirst) {
            _cards.push_back(_base->uiLayer().addChild(stage::make<UnionInfomationPanel>(it)));
        } else if (UnionInfomationPanel* const card = cardOf(it.unionId)) {
            card->setParams(it.name, it.rank, it.point);
        }
    }
}

// The pointer is borrowed from _cards, and null for an unknown union, so callers must test it.
UnionInfomationPanel* TacticalSituationPanel::cardOf(int unionId) const {
    const auto found = std::ranges::find(_cards, unionId, &UnionInfomationPanel::unionId);
    return found == _cards.end() ? nullptr : found->get();
}

void TacticalSituationPanel::showSupport(const UnionBonuses& bonuses) {
    yellCorrection = bonuses.yellCorrection;
    prayCorrection = bonuses.prayCorrection;
    _supportInfomation->setText(Rules::createSupportInfomationString(bonuses));
}

const std::string& TacticalSituationPanel::supportInfomation() const {
    return _supportInfomation->text();
}

void TacticalSituationPanel::showOwnPoints(int point) {
    // Only the first card is looked at, and it is changed only if it stands at the own position.
    if (!_cards.empty() && _cards.front()->position == OWN_POSITION) _cards.front()->setPoint(point);
}

// --- What moves on it ---

// After a load it looks again: a newer answer may have come meanwhile, and want other figures.
void TacticalSituationPanel::loadPacks() {
    if (_isLoadingPacks) return;
    const auto need = [this](std::string_view kind, const std::string& name) {
        // Names stay in the set after loading, so each pack is asked for once in the life of the
        // panel.
        if (!_askedPacks.insert(name).second) return;
        packs().enqueue(kind, name);
        _isLoadingPacks = true;
    };
    need(ResourceType::UNION_EMBED, ExecuteSupportEffect::PACK);
    need(ResourceType::BATTLE_EMBED, TacticalSituationUnitFactory::HIT_PACK);
    for (const TacticalSituation::Attack& attack : _attacks) need(ResourceType::BATTLE_UNIT, attack.unitFileId);
    // Nothing new was needed, so what is waiting can be played.
    if (!_isLoadingPacks) {
        createSupportEffect();
        createUnits();
        return;
    }
    packs().loadQueue(whileAlive([this](double loaded) {
        if (loaded < 1) return;
        _isLoadingPacks = false;
        // Suppose an answer with another unit comes during a load: its call of loadPacks returns
        // at the flag. This call then asks for that unit's pack, and the one after that load plays
        // the attacks.
        loadPacks();
    }));
}

void TacticalSituationPanel::createSupportEffect() {
    // The list is emptied as it is read; a support for a union without a card is dropped.
    for (const TacticalSituation::Support& it : std::exchange(_supports, {}))
        if (const UnionInfomationPanel* const card = cardOf(it.unionId))
            ExecuteSupportEffect::play(card->position, *_base, packs(), it.yells, it.prayers);
}

void TacticalSituationPanel::createUnits() {
    // Finished timers and disposed replays are removed first, or both lists would grow with every
    // answer.
    std::erase_if(_replayTimers, [](const auto& timer) { return !timer->isRunning(); });
    std::erase_if(_replays, [](const auto& it) { return it->isDisposed(); });
    double delay = 0;
    for (const TacticalSituation::Attack& attack : std::exchange(_attacks, {})) {
        // The first attack starts without delay and the others follow at intervals: three attacks
        // start at 0, 3000 and 6000 ms.
        _replayTimers.push_back(stage::Timer::after(
            delay, [this, attack] { replay(attack); }, life()));
        delay += CREATE_UNIT_INTERVAL;
    }
}

void TacticalSituationPanel::replay(const TacticalSituation::Attack& attack) {
    const UnionInfomationPanel *const from = cardOf(attack.fromUnionId), *const to = cardOf(attack.toUnionId);
    // Checked when the replay is due, not when it is planned. An attack whose cards or unit pack
    // are not there is left out.
    if (!from || !to || !packs().getHasDataByName(attack.unitFileId)) return;
    _replays.push_back(stage::make<TacticalSituationUnitFactory>(attack.unitFileId, from->position, to->position,
                                                                 attack.result, *_base, packs()));
    stage::Stage::instance().skeletalClock().add(_replays.back());
}

// --- Touches ---

void TacticalSituationPanel::infoPanelTouchHandler(const stage::TouchEvent& event) {
    if (event.touch.phase != stage::Phase::Began) return;
    // The point and the bounds are both in the panel's own coordinates, so they can be compared.
    const stage::Point point = event.touch.in(*this);
    const auto touched = std::ranges::find_if(_cards, [&](const auto& it) { return it->bounds(this).contains(point); });
    if (touched == _cards.end()) return;
    // The own card needs no points, so the check is skipped for it; the other cards open only if
    // it succeeds.
    if ((*touched)->position == OWN_POSITION || checkUnionCP(UnionConstant::CP_USE_BATTLE))
        showDialogByStatus(**touched);
}

void TacticalSituationPanel::showDialogByStatus(const UnionInfomationPanel& card) {
    // Read anew at each touch, since the battle may have begun or ended while the panel was open.
    if (const int status = Rules::getUnionBattleStatus(); status != Rules::UNION_BATTLE_IN_SESSION) {
        tellClosed(status);
    } else if (card.position == OWN_POSITION) {
        DialogController::addDialog<UnionSupportDialog>(
            {card.unionName(), std::static_pointer_cast<TacticalSituationPanel>(shared_from_this())});
    } else {
        showTitle();
        // The card is captured by reference. That holds because cards are never taken out of
        // _cards and whileAlive guards the panel; code that removes cards would have to look it up
        // again by its union.
        send<GetUnionAttackAccompanyListAPI>(whileAlive([this, &card](const stage::Value& answer) {
            const UnionBonuses bonuses = UnionBonuses::in(answer);
            showSupport(bonuses);
            openUnionAttack(GetUnionAttackAccompanyListAPI::lentUnitsIn(answer),
                            {bonuses, card.position - 1, card.unionId});
        }));
    }
}

void TacticalSituationPanel::dispose() {
    // The timers stop first, so that none can add a replay after the list has been emptied. Both
    // lists are exchanged for empty ones, so a second call finds nothing to do.
    for (const auto& timer : std::exchange(_replayTimers, {})) timer->stop();
    for (const auto& it : std::exchange(_replays, {})) it->dispose();
    UIContainerBase::dispose();
}
