/*
 * Fills the rows in the union's lists of players. begin() draws what the lists share and then
 * calls a fixed series of set… hooks; a subclass overrides the ones whose facts its list shows.
 * Values and buttons go through addValue and addButton, which keep the columns and the row of
 * buttons aligned. A press ends in the function that was handed to the row's constructor; nothing
 * here sends a request or changes the player's data.
 */
#include "client/ui/page/union/member/memberRows.h"

#include "client/language/getString.h"
#include "client/server/data/UnionConstant.h"
#include "client/server/data/UserStatusData.h"
#include "client/ui/page/union/common/UnionUtil.h"
#include "client/ui/page/union/common/unionParts.h"
#include "client/ui/widgets/commonButtons.h"
#include "client/utils/DateUtil.h"

namespace {

constexpr double TEXT_LEFT = 204, COLUMN = 160;

std::shared_ptr<TextFieldWrapper> glowing(std::string_view text, stage::Rect place, double size) {
    return unionLine(text, place, size, Color::BROWN, stage::HAlign::Left, TextFieldUtil::DECORATION_TYPE_GLOW_BROWN);
}

} // namespace

void UserInfoDisplayContainer::begin() {
    setTouchable(true);
    addChild(stage::make<CommonPanel<Scale9Image, "baseFriendStrip_9pts_usual", 64, 64, 8, 8>>(816, 128));
    addAt(*this, unionLeaderBlock(_userData.leaderUnit()), {8, 4});
    addChild(glowing(_userData.name, {TEXT_LEFT, 12, 2 * COLUMN - 12, 38}, TextFieldUtil::TEXT_SIZE_ML));
    addChild(glowing("Rank " + std::to_string(_userData.rank), {TEXT_LEFT + 2 * COLUMN, 14, COLUMN, 36},
                     TextFieldUtil::TEXT_SIZE_MS));
    setPoint();
    setPointRank();
    setUnionPolicy();
    setAppliedDate();
    setLastPlayTime();
    setApprovalImage();
    setButton();
}

// Column 0 starts at x = 204, column 1 at 364 and column 2 at 524. The value's field is one and a
// half columns wide, 240, so a long value in column 0 reaches into the place of column 1. The
// label is translated here, while the value is shown as it comes.
void UserInfoDisplayContainer::addValue(int column, std::string_view label, const std::string& value, double size) {
    const double x = TEXT_LEFT + COLUMN * column;
    addChild(unionLine(getString(label), {x, 56, COLUMN, 24}, TextFieldUtil::TEXT_SIZE_S, Color::LIGHT_BROWN));
    addChild(glowing(value, {x, 78, 1.5 * COLUMN, 34}, size));
}

void UserInfoDisplayContainer::addLastPlayTime() {
    addValue(0, "最終プレイ", DateUtil::getLastLoginString(_userData.last_access));
}

// _buttonsLeft is moved before the button is placed, so the first one added stands furthest right.
// With two of width 144 the first lands at x = 652 and the second at 500. The name is made from
// the untranslated key and the user id and so doesn't change with the language.
void UserInfoDisplayContainer::addButton(std::string_view label, int width, std::function<void()> pressed) {
    _buttonsLeft -= width + 8;
    const auto button = addAt(*this, stage::make<CommonButtonS>(getString(label), width), {_buttonsLeft, 62});
    button->setName(std::string(label) + "-" + std::to_string(_userData.user_id));
    button->setEnabled(pressed != nullptr);
    // The test for setEnabled has to come before this move, which leaves the function in an
    // unspecified state.
    if (pressed) button->on<stage::Triggered>(std::move(pressed));
}

bool UserInfoDisplayContainer::isOwn() const {
    return _userData.user_id == UserStatusData::instance().userId();
}

void UnionMasterChangeDisplayContainer::setPoint() {
    addValue(1, "貢献ポイント", std::to_string(_userData.point));
}

void UnionMasterChangeDisplayContainer::setPointRank() {
    addValue(2, "貢献ランキング", std::to_string(_userData.point_rank) + "位");
}

// The player's own row stays without a button. The callback is tested when the button is pressed,
// since UnionMemberDisplayContainer hands a null one to this class and brings its own setButton.
void UnionMasterChangeDisplayContainer::setButton() {
    if (isOwn()) return;
    addButton("交代", 100, [this] {
        if (_callBackFunction) _callBackFunction(_userData.user_id);
    });
}

// If user 7 leads, user 7 gets a button on each row, and user 9 gets one on the row of user 9
// alone. On one's own row the label is 脱退 whatever the deleted flag says; the flag chooses between
// the two labels for others.
void UnionMemberDisplayContainer::setButton() {
    if (!isOwn() && UserStatusData::instance().userId() != _leaderUserId) return;
    const char* const ofOthers = _userData.deleted == UnionConstant::DELETED_ON ? "取消" : "除名";
    addButton(isOwn() ? "脱退" : ofOthers, 100,
              [this] { _buttonCallBackFunction(_userData.user_id, _userData.name, _userData.deleted); });
}

// Takes column 0, where the other lists show the last play time; a row that filled both hooks
// would draw one over the other.
void UnionJoiningApplicantDisplayContainer::setAppliedDate() {
    const JapanDate date = DateUtil::getDate(static_cast<double>(_userData.applied));
    addValue(0, "申請日", DateUtil::format(date, DateUtil::DATETIME_FORMAT_STRING), TextFieldUtil::TEXT_SIZE_S);
}

void UnionJoiningApplicantDisplayContainer::setApprovalImage() {
    addAt(*this, commonImage("iconFriend_requestIn"), {696, 2});
}

// The order of the calls sets the places: 削除 is added first and stands on the right, 承認 to its
// left.
void UnionJoiningApplicantDisplayContainer::setButton() {
    addButton("削除", 144, [this] { _callBackFunction(_userData.user_id, UnionConstant::REPLY_NG); });
    addButton("承認", 144, [this] { _callBackFunction(_userData.user_id, UnionConstant::REPLY_OK); });
}

void UnionMemberInvitationDisplayContainer::setUnionPolicy() {
    addValue(1, "希望ギルド方針", UnionUtil::getPolicyStr(_userData.policy));
}

void UnionMemberInvitationDisplayContainer::setButton() {
    // Spelled out as a std::function because the choice below needs a type that both nullptr and
    // the lambda convert to. A player who has been invited already gets nullptr, and so a disabled
    // button.
    const std::function<void()> invite = [this] { _callBackFunction(_userData.user_id); };
    addButton("勧誘", 130, _userData.invited == UnionConstant::INVITED_ON ? nullptr : invite);
}
