/*
 * Lays out the spoils and then reveals the won units one after another. createContents() fills the
 * board and leaves up to nine entries in _souls, each a visible soul with a transparent icon at
 * the same place. startOpenAnimation() sets off a loop made of callbacks: openSoul() plays the
 * burst, showUnit() swaps soul for icon and moves the index on, and a pause, after the
 * introduction if the unit is new, leads back to openSoul(). Past the last soul the completion
 * callback runs.
 */
#include "client/ui/page/battleResult/BattleResultWindow.h"

#include "client/database/model/player.h"
#include "client/language/getString.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/units/UnitAcquisitionEffectBase.h"
#include "client/ui/units/UnitIcon.h"
#include "client/ui/units/detail/UnitDetailDialog.h"
#include "client/ui/units/items.h"
#include "client/ui/widgets/SkeletalAnimation.h"
#include "client/ui/widgets/VantorCommonAssetManager.h"
#include "client/ui/widgets/lines.h"
#include "client/ui/widgets/panels.h"
#include "client/utils/ItemType.h"
#include "client/utils/SimpleTimer.h"
#include "client/utils/amounts.h"

#include <algorithm>

namespace {

constexpr const char* COMMON_ITEMS[] = {"小帝粒ｘ{0}", "中帝粒ｘ{0}", "大帝粒ｘ{0}"}; // the ids 1 to 3
constexpr std::size_t MOST_IN_A_ROW = 9;
constexpr double ROW_X = 82, FIRST_ROW_Y = 288, SECOND_ROW_Y = 376; // of centres
constexpr double PAUSE = 67;                                        // milliseconds between two souls

double centreOf(std::size_t place) {
    return ROW_X + RESULT_ITEM_PITCH * static_cast<double>(place);
}

} // namespace

BattleResultWindow::BattleResultWindow(ClearResult result)
    : ResultWindowBase(RESULT_BOARD_WIDTH, RESULT_BOARD_HEIGHT, "sound/se/questSE_16.mp3"), _result(std::move(result)) {
}

void BattleResultWindow::createContents() {
    addAmount("iconItm_Gold", getString("獲得ゴルド"), _result.gold, 46);
    addAmount("exp_icon", getString("獲得EXP"), _result.exp, 446);
    _board->addChild(resultHeading(getString("戦利品"), 102));
    addCommonItems();
    // The argument is evaluated first, so the other items are already placed: if there are any,
    // the souls go to the second row at 376, otherwise they move up to 288.
    addSouls(addOtherItems() ? SECOND_ROW_Y : FIRST_ROW_Y);

    // A single burst serves all souls; openSoul() moves it to the current one. It is added after
    // them so that it lies on top.
    _revealingAnimation = _board->addChild(VantorCommonAssetManager::instance().getItemRevealingAnimation());
    _revealingAnimation->setAlpha(0);
    ResultWindowBase::createContents();
}

void BattleResultWindow::addAmount(const char* picture, const std::string& label, int amount, double x) {
    constexpr double TOP = 44, ICON_SIZE = 42;
    const auto icon = _board->addChild(commonImage(picture));
    icon->setWidth(ICON_SIZE);
    icon->setHeight(ICON_SIZE);
    icon->setPosition(x, TOP - 1);
    _board->addChild(brownLine(label, {x + 48, TOP, 120, 40}, TextFieldUtil::TEXT_SIZE_M));
    _board->addChild(resultValue(std::to_string(amount), stage::HAlign::Right))->setPosition(x + 172, TOP);
}

void BattleResultWindow::addCommonItems() {
    constexpr double TOP = 160, PITCH = 3 * RESULT_ITEM_PITCH;
    for (int id = 1; id <= std::ssize(COMMON_ITEMS); ++id) {
        // The three common items keep their places even with a count of 0. Several entries of one
        // id are added up: numbers 3 and 4 for id 2 show as 7.
        int count = 0;
        for (const ClearResult::EvolutionItem item : _result.evolutionItems)
            if (item.id == id) count = boundedSum(count, item.number);
        // ROW_X is the centre of the first place, so half the size leads back to its left edge.
        // Each item takes three places, which lines id 2 up with the fourth place of the rows
        // below.
        const double left = ROW_X - RESULT_ITEM_SIZE / 2 + PITCH * (id - 1);
        _board->addChild(itemPicture(ItemType::EVOLUTION_ITEM, id, RESULT_ITEM_SIZE))->setPosition(left, TOP);
        _board->addChild(brownLine(getString(COMMON_ITEMS[id - 1], count),
                                   {left + RESULT_ITEM_PITCH, TOP, 160, RESULT_ITEM_SIZE},
                                   TextFieldUtil::TEXT_SIZE_ML));
    }
}

bool BattleResultWindow::addOtherItems() {
    std::size_t shown = 0;
    for (const ClearResult::EvolutionItem item : _result.evolutionItems) {
        // Ids up to 3 have been shown by addCommonItems(). Of the rest, nine entries fit the row
        // and later ones are passed over; entries are not added up here, so an id listed twice
        // takes two places.
        if (item.id <= std::ssize(COMMON_ITEMS) || shown == MOST_IN_A_ROW) continue;
        _board->addChild(itemPicture(ItemType::EVOLUTION_ITEM, item.id, RESULT_ITEM_SIZE))
            ->setPosition(centreOf(shown++) - RESULT_ITEM_SIZE / 2, FIRST_ROW_Y - RESULT_ITEM_SIZE / 2);
    }
    return shown > 0;
}

void BattleResultWindow::addSouls(double y) {
    for (const int id : _result.userUnitIds) {
        if (_souls.size() == MOST_IN_A_ROW) return;
        // An id without a unit in the player's table is skipped and leaves no gap, because the
        // place is counted from _souls and not from the loop.
        const auto unit = TUserUnitModel::findone({{"user_unit_id", id}});
        if (!unit) continue;
        const double centre = centreOf(_souls.size());
        const auto icon = _board->addChild(stage::make<UnitIcon>(*unit));
        icon->setScale(RESULT_ITEM_SIZE / UnitIcon::UNIT_ICON_WIDTH);
        icon->setPosition(centre - RESULT_ITEM_SIZE / 2, y - RESULT_ITEM_SIZE / 2);
        icon->setAlpha(0);
        // The soul is placed by its centre, the icon by its top left corner, hence the half size
        // taken off above; both cover the same spot.
        const auto soul = _board->addChild(soulOf(unit->mst_unit_id));
        soul->setPosition(centre, y);
        _souls.push_back({soul, icon});
    }
}

// May be called before the window is built: whenBuilt() then holds the start back, since _souls is
// filled only in createContents().
void BattleResultWindow::startOpenAnimation(Callback completeCallback) {
    _completeOpenSoulCallback = std::move(completeCallback);
    whenBuilt([this] { openSoul(); });
}

void BattleResultWindow::openSoul() {
    // This is also the way out of the loop. Without souls it is taken on the first call, 0 being
    // no less than 0, and the callback runs at once.
    if (_currentOpenSoulIndex >= _souls.size()) {
        if (const Callback call = std::exchange(_completeOpenSoulCallback, nullptr)) call();
        return;
    }
    playWindowSound();
    const auto& burst = _revealingAnimation->armature();
    if (!burst || !burst->has("start")) { // its end would never come
        showUnit();
        return;
    }
    const SkeletalAnimation& soul = *_souls[_currentOpenSoulIndex].animation;
    _revealingAnimation->setPosition(soul.x(), soul.y());
    _revealingAnimation->setAlpha(1);
    burst->on<stage::MotionComplete>([this] {
        // The same armature plays for the next soul. A listener left on it would fire again then,
        // and showUnit() would run more than once for one soul.
        _revealingAnimation->armature()->off<stage::MotionComplete>();
        showUnit();
    });
    burst->play("start");
}

void BattleResultWindow::showUnit() {
    // The index moves on before anything can lead back to openSoul(), which so finds the next
    // soul.
    const Soul& soul = _souls[_currentOpenSoulIndex++];
    soul.animation->setAlpha(0);
    soul.icon->setAlpha(1);
    // Both ways out of this method end in goOn: directly for a known unit, after the introduction
    // for a new one.
    const Callback goOn = whileAlive([this] { SimpleTimer([this] { openSoul(); }, PAUSE, life()); });
    const auto isNew = std::ranges::find(_result.newUnitMasterIds, soul.icon->masterUnitData->mst_unit_id);
    if (isNew == _result.newUnitMasterIds.end()) {
        goOn();
        return;
    }
    // Erased so that a unit is introduced once: if two units of master 7 were won and 7 is listed
    // once, the first finds the entry and the second goes straight on.
    _result.newUnitMasterIds.erase(isNew);
    const Callback showDetails =
        whileAlive([this, unit = soul.icon->userUnitData(), goOn] { showUnitDetailDialog(unit, goOn); });
    // The order for a new unit is effect, then details through DialogController::afterChange(),
    // then goOn when the dialog reports back.
    showNewUnitEffect(*soul.icon->masterUnitData, [showDetails] { DialogController::afterChange(showDetails); });
}

void BattleResultWindow::showNewUnitEffect(const MUnitModelData& master, Callback ended) {
    UnitAcquisitionEffectBase::show({.masterUnitData = master, .effectEndedCallback = std::move(ended)});
}

void BattleResultWindow::showUnitDetailDialog(const TUserUnitModelData& unit, Callback closed) {
    DialogController::addDialog<UnitDetailDialog>({.userUnitData = unit,
                                                   .isShowLockButton = false,
                                                   .isShowNewUnitTitle = true,
                                                   .completeCallback = std::move(closed)});
}

void BattleResultWindow::dispose() {
    // Dropped first, so that a step still under way cannot report the end of a show that was
    // broken off.
    _completeOpenSoulCallback = nullptr;
    ResultWindowBase::dispose();
}
