/*
 * Shows the points and up to two treasure boxes on a single board, driven by touches and frames.
 * createContents() builds it all, and addBox() enters each box that holds something in
 * _closedBoxes. That list is the state of the view: while it has entries, a finished touch starts
 * openBoxes(), which fades boxes out and contents in frame by frame and empties the list. Once it
 * is empty, a finished touch calls back and disposes the view.
 */
#include "client/ui/page/battleResult/UnionBattleResultView.h"

#include "client/battleSystem/data/QuestData.h"
#include "client/language/getString.h"
#include "client/server/data/UserStatusData.h"
#include "client/ui/page/battleResult/resultParts.h"
#include "client/ui/units/UnitIcon.h"
#include "client/ui/units/UnitThumbnailAssetManager.h"
#include "client/ui/units/items.h"
#include "client/ui/units/unitMarks.h"
#include "client/ui/widgets/VantorCommonAssetManager.h"
#include "client/ui/widgets/lines.h"
#include "client/ui/widgets/panels.h"
#include "client/utils/ItemType.h"
#include "client/utils/TextUtil.h"

using stage::HAlign;

namespace {

// The sides are indices into CENTRES and also into the result's charismaItems, so the order of
// those items decides whose box is whose.
constexpr int OWN_SIDE = 0, FRIEND_SIDE = 1;
constexpr double CENTRES[] = {264, 600};
constexpr double BOARD_Y = 90, UNIT_Y = 192, BOX_Y = 356;
constexpr double FADE_STEP = 0.07; // a frame

// x and y are the top left corner of the box. A unit's thumbnail is scaled and nudged by 5 to fit
// there, while other items are made in the right size.
std::shared_ptr<stage::DisplayObject> createBonusContent(ClearResult::Item item, double x, double y) {
    if (item.type == ItemType::UNIT) {
        const auto thumbnail = UnitThumbnailAssetManager::instance().createThumbnail(item.id);
        thumbnail->setScale(0.6);
        thumbnail->setPosition(x - 5, y + 5);
        return thumbnail;
    }
    auto picture = itemPicture(item.type, item.id, RESULT_ITEM_SIZE);
    picture->setPosition(x, y);
    return picture;
}

} // namespace

// Unit and name come from separate fields of the quest data: a companion's unit can be shown while
// the name is empty. The pointer to the unit is shared, so questData need not outlive the
// constructor.
UnionBattleResultView::UnionBattleResultView(ClearResult result, const QuestData& questData, Callback completeCallback)
    : _result(std::move(result)), _friendUnitData(questData.friendUnitData),
      _friendName(questData.friendApplyData ? questData.friendApplyData->name : ""),
      _completeCallback(std::move(completeCallback)) {}

void UnionBattleResultView::createContents() {
    addAnimated(VantorCommonAssetManager::instance().createQuadImage());
    addAnimated(resultTitle(getString("バトル報酬")));
    _basePanel = stage::make<CommonBasePanelB>(RESULT_BOARD_WIDTH, RESULT_BOARD_HEIGHT);
    _basePanel->setPosition(ViewPort::instance().centerPoint().x - RESULT_BOARD_WIDTH / 2, BOARD_Y);
    _basePanel->setTouchable(true);
    _basePanel->setName("result-board");
    addAnimated(_basePanel);

    _basePanel->addChild(brownLine(getString("獲得武勲ポイント"), {0, 34, RESULT_BOARD_WIDTH, 34},
                                   TextFieldUtil::TEXT_SIZE_ML, HAlign::Center));
    const auto points = resultValue(TextUtil::formatToCurrencyString(_result.point), HAlign::Center);
    _basePanel->addChild(points)->setPosition((RESULT_BOARD_WIDTH - points->width()) / 2, 74);
    _basePanel->addChild(resultHeading(getString("カリスマボーナス"), 132));

    const auto leader = leaderOfPrimaryDeck();
    // A null leader, when no primary deck or no such unit is found, still gets the player's name
    // written, without icon and marks.
    addPlayer(OWN_SIDE, UserStatusData::instance().name(), leader ? &*leader : nullptr);
    // Without a companion that side gets no name either. Its box does not depend on this; addBox()
    // looks only at the result.
    if (_friendUnitData) addPlayer(FRIEND_SIDE, _friendName, &_friendUnitData->userUnitData);
    addBox(OWN_SIDE);
    addBox(FRIEND_SIDE);
    on(this, &UnionBattleResultView::touchHandler);
    UIContainerBase::createContents();
}

void UnionBattleResultView::addPlayer(int side, const std::string& playerName, const TUserUnitModelData* unit) {
    constexpr double NAME_WIDTH = 300, NAME_SCALE = 0.92;
    const double centre = CENTRES[side];
    if (unit) {
        const auto icon = _basePanel->addChild(stage::make<UnitIcon>(*unit));
        icon->setPosition(centre - 60, UNIT_Y);
        _basePanel->addChild(rarityMark(icon->masterUnitData->def_rarity))->setPosition(centre + 72, UNIT_Y + 26);
        _basePanel->addChild(charismaMark(unit->charisma))->setPosition(centre + 72, UNIT_Y + 66);
    }
    // The line is laid out 300 wide and then narrowed to 0.92, so it covers 276. Half of that is
    // taken off to centre it: around 264 it starts at 126.
    const stage::Rect place{centre - NAME_WIDTH * NAME_SCALE / 2, UNIT_Y + 124, NAME_WIDTH, 34};
    _basePanel->addChild(brownLine(playerName, place, TextFieldUtil::TEXT_SIZE_ML, HAlign::Center))
        ->setScaleX(NAME_SCALE);
}

void UnionBattleResultView::addBox(int side) {
    // A side has no box if the list is too short or the id is 0. If that goes for both sides,
    // _closedBoxes stays empty and the first touch already closes the view.
    if (side >= std::ssize(_result.charismaItems)) return;
    const ClearResult::Item item = _result.charismaItems[static_cast<std::size_t>(side)];
    if (item.id == 0) return;
    const double left = CENTRES[side] - RESULT_ITEM_SIZE / 2;
    // Braces evaluate from left to right, so the content is added after the box and lies above it.
    const Box box{_basePanel->addChild(commonImage("iconItm_treasureBox")),
                  _basePanel->addChild(createBonusContent(item, left, BOX_Y))};
    box.image->setPosition(left, BOX_Y);
    box.content->setAlpha(0);
    _closedBoxes.push_back(box);
}

void UnionBattleResultView::creationCompleteHandler() {
    UIContainerBase::creationCompleteHandler();
    startDisplayAnimation();
}

void UnionBattleResultView::touchHandler(stage::TouchEvent& event) {
    if (event.touch.phase != stage::Phase::Ended) return;
    if (!_closedBoxes.empty()) {
        on(this, &UnionBattleResultView::openBoxes);
        return;
    }
    // Taken out of the member before the call, so it runs once, and called before dispose(), which
    // would clear it.
    if (const Callback call = std::exchange(_completeCallback, nullptr)) call();
    dispose();
}

void UnionBattleResultView::openBoxes(stage::FrameEvent&) {
    for (const Box& box : _closedBoxes) {
        box.image->setAlpha(box.image->alpha() - FADE_STEP);
        // The content waits until the box is half gone. From 1 in steps of 0.07 the box falls to
        // 0.44 in the eighth frame; the content starts in that frame and needs 15 steps to reach
        // 1, so a box is done after 22 frames.
        if (box.image->alpha() < 0.5) box.content->setAlpha(box.content->alpha() + FADE_STEP);
    }
    // The content's alpha decides, as it is the later of the two: by then the box has long faded
    // out.
    std::erase_if(_closedBoxes, [](const Box& box) { return box.content->alpha() >= 1; });
    // With the last box the frame handler goes too, and the next touch takes the closing branch of
    // touchHandler().
    if (_closedBoxes.empty()) off(this, &UnionBattleResultView::openBoxes);
}

void UnionBattleResultView::dispose() {
    if (isDisposed()) return; // a second time would silence what has followed
    _completeCallback = nullptr;
    removeFromParent();
    UIContainerBase::dispose();
}
