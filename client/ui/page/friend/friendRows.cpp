/*
 * Builds the rows for friends, requests and applications and lays them out in a scrolling list.
 * addFace() draws what all rows share; the constructors add the rest. A button on a request row
 * opens a question, and agreeing runs answerRequest() or withdraw(), which send the change and, on
 * the reply, show a notice that carries the change of page.
 */
#include "client/ui/page/friend/friendRows.h"

#include "client/database/data/units.h"
#include "client/database/model/friends.h"
#include "client/language/getString.h"
#include "client/server/api/friend/friends.h"
#include "client/ui/page/friend/friendLists.h"
#include "client/ui/shell/CommonPopupDialog.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/shell/Footer.h"
#include "client/ui/shell/PageController.h"
#include "client/ui/shell/notice.h"
#include "client/ui/units/UnitIcon.h"
#include "client/ui/units/player/playerParts.h"
#include "client/ui/widgets/VerticalScrollView.h"
#include "client/ui/widgets/commonButtons.h"
#include "client/ui/widgets/panels.h"
#include "client/utils/DateUtil.h"

namespace {

// The pitch is the row height plus a gap of 8, and the view is 3 * 136 = 408 high.
constexpr int ROW_WIDTH = 816, ROW_HEIGHT = 128, ROW_PITCH = 136, ROWS_IN_VIEW = 3;
constexpr double ROW_DELAY = 0.04;
// Buttons are 144 wide, so the left one ends at 620, 16 before the right one, which ends at 780
// inside the 816 of the row.
constexpr double LEFT_BUTTON_X = 476, RIGHT_BUTTON_X = 636;

TextFormat onRow(stage::Rect place, double size = TextFieldUtil::TEXT_SIZE_MS, int color = Color::LIGHT_BROWN) {
    return {.place = place,
            .vAlign = stage::VAlign::Center,
            .size = size,
            .color = color,
            .decoration = TextFieldUtil::DECORATION_TYPE_GLOW_BROWN};
}

// Needs a leader icon with its master data loaded, as the rarity is taken from the icon and not
// from the player's record. Charisma, name and rank come from the record.
void addFace(stage::Container& row, const Friend& player) {
    const auto icon = row.addChild(leaderIcon(player));
    icon->setPosition(20, 4);
    row.addChild(commonImage("iconExtra_rare"))->setPosition(144, 4);
    row.addChild(commonImage("iconExtra_luck"))->setPosition(144, 28);
    const auto addNumber = [&](int number, double y, int color) {
        row.addChild(TextFieldUtil::create(std::to_string(number),
                                           {.place = stage::Rect{173, y, 88, 40},
                                            .color = color,
                                            .decoration = TextFieldUtil::DECORATION_TYPE_OUTLINE_BROWN}));
    };
    addNumber(icon->masterUnitData->def_rarity, 4.5, Color::YELLOW);
    addNumber(player.leader_unit_charisma, 31, Color::AQUA);
    row.addChild(
        TextFieldUtil::create(player.name, onRow({251, 10, 300, 44}, TextFieldUtil::TEXT_SIZE_ML, Color::BROWN)));
    row.addChild(TextFieldUtil::create("Rank " + std::to_string(player.rank), onRow({568, 15, 112, 36})));
}

// The new page is put up from the callback given to the notice. Building it afresh is what brings
// the list up to date, since a page reads its tables once.
template <class Page> void tellAndShow(std::string_view outcome) {
    showNotice(getString(outcome), [] { PageController::replaceTop<Page>(1); });
}

// Accepting leads to the friend list, where the new friend belongs; deleting leads back to the
// requests.
void answerRequest(int userId, bool accepts) {
    send<PutFriendRequestAPI>(userId, accepts, [accepts](const stage::Value&) {
        // The badge stays lit as long as the table still holds a request, so this has to run in
        // the reply and not at the time of sending.
        Footer::instance().friendButton().setBadgeVisible(TUserFriendRequestModel::findone().has_value());
        accepts ? tellAndShow<FriendListPage>("承認しました") : tellAndShow<FriendRequestPage>("削除しました");
    });
}

void withdraw(int userId) {
    send<CancelFriendApplyAPI>(userId, [](const stage::Value&) { tellAndShow<FriendRequestPage>("撤回しました"); });
}

} // namespace

FriendListItem::FriendListItem(const Friend& friendData)
    : Scale9ButtonBase({.upState = friendStrip(), .downState = friendStrip("baseFriendStrip_9pts_over")}, ROW_WIDTH,
                       ROW_HEIGHT) {
    addFace(*this, friendData);
    TextFormat label = onRow({238, 75, 120, 36}), time = onRow({360, 75, 144, 36});
    // Takes off the glow that onRow() sets, leaving the label plain beside the glowing time.
    label.decoration.reset();
    time.hAlign = stage::HAlign::Right;
    addChild(TextFieldUtil::create(getString("最終プレイ"), label));
    addChild(TextFieldUtil::create(DateUtil::getLastLoginString(friendData.last_login), time));
}

// The common part of both public constructors, which delegate here first and then add their
// buttons. The mark tells incoming from outgoing.
FriendRequestListItem::FriendRequestListItem(const Friend& player, std::string_view mark) {
    setTouchable(true);
    addChild(stage::make<Scale9Image>(friendStrip(), ROW_WIDTH, ROW_HEIGHT));
    addFace(*this, player);
    addChild(TextFieldUtil::create(getString("申請日{0}", player.created),
                                   onRow({238, 61, 300, 60}, TextFieldUtil::TEXT_SIZE_S)));
    addChild(commonImage(mark))->setPosition(696, 0);
}

FriendRequestListItem::FriendRequestListItem(const TUserFriendRequestModelData& request)
    : FriendRequestListItem(request, "iconFriend_requestIn") {
    // Copied out because the handlers outlive the reference to the record.
    const int id = request.user_id;
    addButton("承認", LEFT_BUTTON_X, "承認しますか？", [id] { answerRequest(id, true); });
    addButton("削除", RIGHT_BUTTON_X, "申請を削除しますよろしいですか？", [id] { answerRequest(id, false); });
}

FriendRequestListItem::FriendRequestListItem(const TUserFriendApplyModelData& application)
    : FriendRequestListItem(application, "iconFriend_requestOut") {
    addButton("撤回", RIGHT_BUTTON_X, "申請を撤回しますよろしいですか？", [id = application.user_id] { withdraw(id); });
}

void FriendRequestListItem::addButton(std::string_view label, double x, std::string_view question,
                                      std::function<void()> agreed) {
    const auto button = addChild(stage::make<CommonButtonS>(getString(label), 144));
    button->setPosition(x, 68);
    // The question is looked up now and stored as a string, so the handler does not depend on the
    // view passed in. The action itself waits for the player's yes.
    button->on<stage::Triggered>([body = getString(question), yes = std::move(agreed)] {
        DialogController::addDialog<CommonConfirmDialog>({.body = body, .yesCallback = yes});
    });
}

// An empty list gets a dimmed page with the text, and no scroll view is made.
void putFriendRows(UIContainerBase& page, const FriendRows& rows, const std::string& textWhenEmpty) {
    if (rows.empty()) {
        page.addAnimated(pageDimming());
        page.put(TextFieldUtil::create(textWhenEmpty, {.place = stage::Rect{0, 0, 350, 100},
                                                       .hAlign = stage::HAlign::Center,
                                                       .vAlign = stage::VAlign::Center,
                                                       .size = TextFieldUtil::TEXT_SIZE_ML,
                                                       .decoration = TextFieldUtil::DECORATION_TYPE_DROP_SHADOW_BLACK}),
                 {550, 270});
        return;
    }
    const auto list = page.put(create<UnionVerticalScrollView>(ROW_WIDTH + 8, ROWS_IN_VIEW * ROW_PITCH), {72, 120});
    for (int i = 0; const auto& row : rows) {
        // Rows stand at y 4, 140, 276 and so on.
        row->setPosition(8, 4 + ROW_PITCH * i);
        // Each row slides in 0.04 s after the one above: the first at once, the fourth after 0.12
        // s. The index goes up here, after the position has used it.
        list->addContent(row, UIAnimationData::ANIMATION_TYPE_SLIDE_IN_RIGHT, ROW_DELAY * i++);
    }
}
