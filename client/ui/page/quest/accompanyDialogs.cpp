/*
 * Lists the players who can come along as strips, one below the other, and hands the touched one
 * to choose, which each concrete dialog defines. The quest dialog goes on to the choice of a deck
 * with the quest and that player. The candidates are sorted once, in the constructor, and the
 * strips' handlers refer to this stored list.
 */
#include "client/ui/page/quest/accompanyDialogs.h"

#include "client/database/data/units.h"
#include "client/language/getString.h"
#include "client/ui/page/quest/deckDialogs.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/units/UnitIcon.h"
#include "client/ui/units/detail/UnitDetailDialog.h"
#include "client/ui/units/player/playerParts.h"
#include "client/ui/units/unitMarks.h"
#include "client/ui/widgets/VerticalScrollView.h"
#include "client/ui/widgets/lines.h"
#include "client/ui/widgets/panels.h"
#include "client/utils/TextUtil.h"

using stage::HAlign;

AccompanyListItem::AccompanyListItem(const TUserFriendListModelData& accompanyData, bool isUnionBattle)
    : Scale9ButtonBase({.upState = friendStrip(), .downState = friendStrip("baseFriendStrip_9pts_over")}, 816, 128) {
    constexpr double RIGHT = 792, COMMENT_WIDTH = 632;
    setName("accompany-" + std::to_string(accompanyData.user_id));
    const auto icon = addIcon(leaderIcon(accompanyData));
    icon->setName("leader-" + std::to_string(accompanyData.user_id));
    // The icon takes touches of its own, which the long touch for the unit's details needs.
    icon->setTouchable(true);
    icon->setPosition(16, 4);
    UnitDetailDialog::showOnLongTouch(*icon);
    addChild(rarityMark(icon->masterUnitData->def_rarity))->setPosition(152, 16);
    addChild(charismaMark(accompanyData.leader_unit_charisma))->setPosition(152, 48);

    addChild(brownLine(accompanyData.name, {256, 12, 380, 36}, TextFieldUtil::TEXT_SIZE_ML));
    addChild(brownLine("Rank " + std::to_string(accompanyData.rank), {RIGHT - 140, 12, 140, 36},
                       TextFieldUtil::TEXT_SIZE_M, HAlign::Right));
    if (!isUnionBattle) {
        const bool isOfFriend = isFriend(accompanyData);
        // The second argument is the right edge of a box 100 wide. The points end at 792 and the
        // word for a friend at 720, which leaves 72 for the points. The colour follows the
        // friendship in both.
        const auto addNote = [&](const std::string& text, double right) {
            addChild(coloredLine(text, {right - 100, 48, 100, 30}, TextFieldUtil::TEXT_SIZE_MS, HAlign::Right,
                                 isOfFriend ? Color::DARK_GREEN : Color::LIGHT_BROWN,
                                 TextFieldUtil::DECORATION_TYPE_GLOW_BROWN));
        };
        if (isOfFriend) addNote(getString("フレンド"), RIGHT - 72);
        addNote(isOfFriend ? "+20pt" : "+10pt", RIGHT);
    }
    addChild(stage::make<CommonTextSpaceBasePanel>(COMMENT_WIDTH))->setPosition(RIGHT + 4 - COMMENT_WIDTH, 82);
    // Line breaks become spaces, because there is room for one line. The panel reaches from 164 to
    // 796 and the text from 180 to 780, so 16 stay free on either side.
    addChild(whiteLine(TextUtil::xReplace(accompanyData.comment, "\n", " "),
                       {RIGHT + 20 - COMMENT_WIDTH, 82, COMMENT_WIDTH - 32, 32}, TextFieldUtil::TEXT_SIZE_MS));
}

AccompanyDialogBase::AccompanyDialogBase(const Candidates& candidates, bool isUnionBattle)
    : _candidates(attributeSort(candidates)), _isUnionBattle(isUnionBattle) {}

void AccompanyDialogBase::createContents() {
    constexpr double PITCH = 136, DELAY = 0.04;
    VerticalScrollView& list = *addPopupContent(create<VerticalScrollView>(824, 408));
    for (const TUserFriendListModelData& candidate : _candidates) {
        // Read before the strip is added, so it counts from 0. The third strip gets index 2,
        // stands at y 276 and slides in after 0.08.
        const int index = list.numContents();
        const auto strip = stage::make<AccompanyListItem>(candidate, _isUnionBattle);
        strip->setPosition(8, 4 + PITCH * index);
        // The reference points into the constant member _candidates, so it holds as long as the
        // dialog does.
        strip->on<stage::Triggered>([this, &list, &candidate] {
            // The list goes deaf before the next dialog is asked for, so a quick touch on a second
            // strip cannot choose again.
            list.setTouchable(false);
            choose(candidate);
        });
        list.addContent(strip, UIAnimationData::ANIMATION_TYPE_SLIDE_IN_RIGHT, DELAY * index);
    }
    setTitleBar(getString("助っ人選択"));
    setInformationBar(getString("フレンドを選択してください。ユニットタップすると詳細が確認できます。"));
    PopupDialogBase::createContents();
}

void QuestSelectAccompanyDialog::choose(const TUserFriendListModelData& candidate) {
    // Quest and player are copied into the parameter, so the deck dialog does not depend on this
    // one staying alive.
    DialogController::addDialog<QuestSelectDeckDialog>({_quest, candidate});
}
