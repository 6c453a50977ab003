/*
 * Offers two ways to find a union: a search by name, policy and joining limit, and a wish for a
 * policy that is sent to the server. The search's answer opens either the page of results or a
 * page saying that nothing was found. The lists of unions share one base page, which leaves the
 * cards and what follows from them to UnionApplyJoinList. The forms are held by their buttons'
 * callbacks and are read at the moment of the tap.
 */
#include "client/ui/page/union/entrance/searchPages.h"

#include "client/language/getString.h"
#include "client/server/api/union/unions.h"
#include "client/ui/page/union/common/SelectPanel.h"
#include "client/ui/page/union/common/UnionCommonErrorPage.h"
#include "client/ui/page/union/common/UnionUserInputForm.h"
#include "client/ui/page/union/common/UnionUtil.h"
#include "client/ui/page/union/common/unionFlows.h"
#include "client/ui/page/union/common/unionParts.h"
#include "client/ui/page/union/entrance/UnionApplyJoinList.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/shell/PageController.h"
#include "client/ui/widgets/commonButtons.h"

using stage::Value;

namespace {

constexpr auto RISE = UIAnimationData::ANIMATION_TYPE_SLIDE_IN_BOTTOM;
constexpr double DELAY = 0.02;

// An empty result gets a page with a message, since the list would show nothing at all. Otherwise
// the unions are moved into the page's parameter, so they must not be used here afterwards.
void showFound(const Value& answer) {
    std::vector<UnionData> found = unionsIn(answer);
    if (found.empty()) {
        PageController::addPage<UnionCommonErrorPage>({"ユニオン検索結果", "該当するユニオンがありません。"});
    } else {
        PageController::addPage<UnionSearchResultPage>({std::move(found)});
    }
}

void wishFor(int policy) {
    const auto tell = [](const Value&) { tellResult(getString("加入したいユニオン方針を設定しました。"), "勧誘依頼"); };
    // The callbacks are given by name because the one between these two is left unset; given by
    // order, the second would land in its place.
    send<SetUnionInvitationAPI>(
        policy, UnionCallbacks{.completeCallback = tell, .subscribedCallBack = openUnionHomeAsNewMember});
}

} // namespace

void UnionSearchPage::createContents() {
    put(stage::make<CommonBasePanelB>(720, 368), {120, 96}, RISE, DELAY);
    const auto form =
        put(stage::make<UnionUserInputForm>(nullptr, UnionUserInputForm::USUAL, UnionUserInputForm::FOR_SEARCH), {0, 0},
            RISE, DELAY);
    put(stage::make<CommonButtonM>(getString("検索する")), {396, 338}, RISE, DELAY)->on<stage::Triggered>([form] {
        // Labels become numbers here and not earlier, so the request carries what is selected at
        // the time of the tap.
        send<SearchUnionAPI>(form->unionNameText(), UnionUtil::getPolicyNum(form->policySelectedLabel()),
                             UnionUtil::getJoiningLimitNum(form->joiningLimitSelectedLabel()),
                             UnionCallbacks{showFound, DialogController::closeAll, openUnionHomeAsNewMember});
    });
    setTitleBar(getString("ユニオン検索"));
    PageBase::createContents();
}

void UnionInvitationRequest::createContents() {
    put(stage::make<CommonBasePanelB>(720, 458), {120, 90}, RISE, DELAY);
    put(unionLine(getString("加入したいユニオン方針"), {0, 0, 440, 40}, TextFieldUtil::TEXT_SIZE_ML, Color::BROWN,
                  stage::HAlign::Center),
        {260, 124}, RISE, DELAY);
    put(commonImage("dividerHorizontal"), {260, 134}, RISE, DELAY);
    // Centred on x = 480, the middle of the base panel, which starts at 120 and is 720 wide: 120 +
    // 360 = 480.
    const auto policy = put(stage::make<SelectPanel>("ユニオン方針", UnionUtil::POLICY_LIST),
                            {480 - SelectPanel::WIDTH / 2, 214}, RISE, DELAY);
    put(TextFieldUtil::create(getString("勧誘依頼表示文言"), {.place = stage::Rect{0, 0, 700, 200},
                                                              .hAlign = stage::HAlign::Center,
                                                              .color = Color::BROWN,
                                                              .leading = 8}),
        {130, 330}, RISE, DELAY);
    // The callback shares ownership of the selection panel, which the page itself does not keep as
    // a member.
    put(stage::make<CommonButtonS>(getString("この条件で設定する"), 250), {355, 446}, RISE, DELAY)
        ->on<stage::Triggered>([policy] { wishFor(UnionUtil::getPolicyNum(policy->selectedLabel())); });
    setTitleBar(getString("勧誘依頼"));
    PageBase::createContents();
}

void UnionListPageBase::createContents() {
    // Placed at the origin because the list sets its own margins inside, with its scroll view at
    // 32, 110.
    put(stage::make<UnionApplyJoinList>(_parameter->unions), {0, 0});
    setTitleBar(getString(_title));
    PageBase::createContents();
}
