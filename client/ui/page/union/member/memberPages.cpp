/*
 * Shows lists of players and carries out what can be done with one of them: leaving, expelling,
 * handing over the master's role, answering an application, inviting. A base page copies the
 * members and builds the scrolling rows; each derived page supplies the row through rowOf and may
 * sort or filter. A row receives one of the functions at the top as its callback. That function
 * asks for a confirmation, sends the request and reports the result.
 */
#include "client/ui/page/union/member/memberPages.h"

#include "client/language/getString.h"
#include "client/server/api/union/unions.h"
#include "client/server/data/UnionConstant.h"
#include "client/server/data/UserStatusData.h"
#include "client/ui/page/union/common/SelectPanel.h"
#include "client/ui/page/union/common/UnionUtil.h"
#include "client/ui/page/union/common/unionFlows.h"
#include "client/ui/page/union/common/unionParts.h"
#include "client/ui/page/union/member/memberRows.h"
#include "client/ui/shell/CommonPopupDialog.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/shell/PageController.h"
#include "client/ui/widgets/HTMLTextField.h"
#include "client/ui/widgets/VerticalScrollView.h"
#include "client/utils/DateUtil.h"

#include <algorithm>

using stage::Value;

namespace {

// Asks, and with a yes sends the request with these fields.
template <class API, class... Fields>
void ask(const std::string& question, std::string_view title, const APIBase::Callback& answered, Fields... fields) {
    // Everything is captured by value, because the yes comes long after this function has
    // returned. The fields go to the request in the order given, with the callbacks last.
    DialogController::addDialog<CommonConfirmDialog>({.body = question, .title = getString(title), .yesCallback = [=] {
                                                          send<API>(fields..., UnionCallbacks{answered});
                                                      }});
}

// Tells of the success and leads to the union's home page. When nothing was done, the list stays.
APIBase::Callback telling(const char* body, const char* title) {
    // Just the pointers are captured, so both texts must still exist when the answer comes; the
    // callers pass literals.
    return [=](const Value& answer) {
        isDone(answer) ? tellResult(getString(body), title, openUnionHome) : DialogController::closeAll();
    };
}

// Month and day without leading zeros: on 31 January the day added gives "2/1".
std::string tomorrow() {
    constexpr int DAY = 86400;
    const JapanDate date = DateUtil::getDate(DateUtil::currentTime() + DAY);
    return std::to_string(date.month) + "/" + std::to_string(date.day);
}

// The order of the tests matters. The player's own row means leaving, whatever its deletion mark
// says. For others, a row already marked offers to cancel the expulsion, and an unmarked one
// offers to expel, naming tomorrow's date.
void leaveOrExpel(int userId, const std::string& name, int deleted) {
    const std::string shownName = HTMLTextField::escape(UnionUtil::oneLine(name));
    if (userId == UserStatusData::instance().userId()) {
        ask<SecessionUnionAPI>(getString("ユニオンを脱退しますか？"), "ユニオン脱退確認",
                               [](const Value&) { PageController::addPage("MyPage"); });
    } else if (deleted == UnionConstant::DELETED_ON) {
        ask<CancelDeleteUnionMemberAPI>(getString("取消確認本文", shownName), "取消確認",
                                        telling("取消が完了しました", "取消完了"), userId);
    } else {
        ask<DeleteUnionMemberAPI>(getString("除名確認本文", shownName, tomorrow()), "除名確認",
                                  telling("除名が完了しました", "除名完了"), userId);
    }
}

void handOver(int userId) {
    const auto tell = [](const Value&) {
        tellResult(getString("マスターを交代しました"), "マスター交代完了", openUnionHome);
    };
    ask<ChgUnionLeaderAPI>(getString("マスターを交代しますか？"), "マスター交代確認", tell, userId);
}

void answerApplicant(int userId, int reply) {
    // REPLY_OK alone selects the texts of approval; any other reply gets those of removal. The
    // number itself goes to the server unchanged.
    const bool approves = reply == UnionConstant::REPLY_OK;
    ask<PutUnionMemberRequestAPI>(
        getString(approves ? "承認しますか？" : "申請を削除しますか？"), "ユニオン加入申請",
        telling(approves ? "ユニオン加入を承認しました。" : "申請を削除しました。", "ユニオン加入申請"), userId, reply);
}

void invite(int userId) {
    ask<ExecUnionMemberInvitationAPI>(getString("勧誘しますか？"), "勧誘確認",
                                      telling("勧誘が完了しました。", "勧誘完了"), userId);
}

} // namespace

// Copies the members, so the derived pages can sort their own list and leave the parameter as it
// was.
UnionPlayerListPageBase::UnionPlayerListPageBase(const Parameter& parameter, const char* title)
    : _userDataList(parameter.members), _title(title) {}

void UnionPlayerListPageBase::createContents() {
    setTitleBar(getString(_title));
    // Calls the derived class's rowOf, so it belongs here and not in the constructor, where that
    // override is not yet in effect.
    showRows(4, 136);
    PageBase::createContents();
}

// Replaces the whole list and can be called again, as the invitation page does when its filter
// changes. The old view is taken out of the page's display animation before it is removed, so that
// the page does not go on animating a view that is gone.
void UnionPlayerListPageBase::showRows(double top, double pitch) {
    const auto old = _scrollView;
    if (old) {
        removeDisplayAnimation(*old);
        old->removeFromParent(true);
    }
    _scrollView = put(create<UnionVerticalScrollView>(828, 418), {66, 110}); // the scroll bar beside the rows
    if (old) _scrollView->setAlpha(1);                                       // the page has faded in already
    // A null row means that the member is left out, and nothing is added for it.
    for (const Member& member : _userDataList)
        if (const auto row = rowOf(member)) addSlidingRow(*_scrollView, row, {0, top}, pitch);
}

UnionMemberPage::UnionMemberPage(const std::shared_ptr<Parameter>& parameter)
    : UnionPlayerListPageBase(*parameter, "ユニオンメンバー"), _leaderUserId(parameter->leaderUserId) {}

std::shared_ptr<SpriteWrapper> UnionMemberPage::rowOf(const Member& member) {
    return create<UnionMemberDisplayContainer>(member, _leaderUserId, leaveOrExpel);
}

UnionMasterChangePage::UnionMasterChangePage(const std::shared_ptr<Parameter>& parameter)
    : UnionPlayerListPageBase(*parameter, "マスター交代") {
    // Largest last_access first. Being stable, the sort keeps the given order among equals: 300,
    // 100, 300 becomes the two 300s as they came, then 100.
    std::ranges::stable_sort(_userDataList, std::greater(), &Member::last_access);
}

std::shared_ptr<SpriteWrapper> UnionMasterChangePage::rowOf(const Member& member) {
    // The player is left out, since the role can go just to somebody else.
    if (member.user_id == UserStatusData::instance().userId()) return nullptr;
    return create<UnionMasterChangeDisplayContainer>(member, handOver);
}

UnionJoiningApplicantPage::UnionJoiningApplicantPage(const std::shared_ptr<Parameter>& parameter)
    : UnionPlayerListPageBase(*parameter, "ユニオン加入希望者") {
    // Lowest rank first, and within a rank the largest last_access. Rank 10 with access 5, rank 3
    // with 1 and rank 3 with 9 come out as 3 with 9, 3 with 1, 10 with 5.
    std::ranges::stable_sort(_userDataList, [](const Member& a, const Member& b) {
        return a.rank != b.rank ? a.rank < b.rank : a.last_access > b.last_access;
    });
}

std::shared_ptr<SpriteWrapper> UnionJoiningApplicantPage::rowOf(const Member& member) {
    return create<UnionJoiningApplicantDisplayContainer>(member, answerApplicant);
}

UnionMemberInvitationPage::UnionMemberInvitationPage(const std::shared_ptr<Parameter>& parameter)
    : UnionPlayerListPageBase(*parameter, "ユニオンメンバー勧誘") {}

void UnionMemberInvitationPage::createContents() {
    // The filter must exist before the base builds the list, because rowOf reads its selected
    // label for every member.
    _selectPanel = put(stage::make<UnionPolicyFilterSelectPanel>([this] { showRows(0, 155); }), {630, 39});
    UnionPlayerListPageBase::createContents();
}

std::shared_ptr<SpriteWrapper> UnionMemberInvitationPage::rowOf(const Member& member) {
    const int policy = UnionUtil::getPolicyNum(_selectPanel->selectedLabel());
    // A policy number of -1 stands for no filter and lets everybody through. With 2 selected, a
    // member whose policy is 2 gets a row and one with 3 does not.
    if (policy != -1 && policy != member.policy) return nullptr;
    return create<UnionMemberInvitationDisplayContainer>(member, invite);
}
