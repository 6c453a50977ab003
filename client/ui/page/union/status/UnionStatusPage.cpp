/*
 * Shows a union's details with its strategy beneath them, and two more buttons if the player leads
 * it. One button asks the server for the members and opens the page for handing over the lead once
 * the answer is there; the other opens the settings at once with the union data already at hand.
 */
#include "client/ui/page/union/status/UnionStatusPage.h"

#include "client/language/getString.h"
#include "client/server/api/union/unions.h"
#include "client/server/data/UserStatusData.h"
#include "client/ui/page/union/common/unionCards.h"
#include "client/ui/page/union/common/unionParts.h"
#include "client/ui/page/union/member/memberPages.h"
#include "client/ui/page/union/status/UnionSettingPage.h"
#include "client/ui/shell/PageController.h"

void UnionStatusPage::createContents() {
    // Centres the details on x = 480, which is also the middle of the panel below: 100 + 760 / 2.
    constexpr double LEFT = 480 - UnionDetail::WIDTH / 2, TOP = 138;
    const UnionData& own = _parameter->unionData;
    put(stage::make<CommonBasePanelB>(760, 435), {100, 95});
    if (own.leaderUserId == UserStatusData::instance().userId()) addMasterButtons();
    put(stage::make<UnionDetail>(own), {LEFT, TOP});
    put(unionTextBlock("▼作戦", own.memo), {LEFT + UnionDetail::INDENT, TOP + UnionDetail::HEIGHT});
    setTitleBar(getString("ユニオンステータス"));
    PageBase::createContents();
}

void UnionStatusPage::addMasterButtons() {
    const auto add = [this](std::string_view label, double x) {
        return put(stage::make<UnionTopButton>(label), {x, 66}, UIAnimationData::ANIMATION_TYPE_SLIDE_IN_RIGHT);
    };
    add("マスター交代", 472)->on<stage::Triggered>([] {
        // The answer's function captures nothing of this page, so it doesn't depend on the page
        // still being there. The leader's id keeps its default of -1, as this list has no use for
        // it.
        send<GetUnionMemberListAPI>(UnionCallbacks{
            [](const stage::Value& answer) { PageController::addPage<UnionMasterChangePage>({playersIn(answer)}); }});
    });
    add("設定", 472 + UnionTopButton::WIDTH)->on<stage::Triggered>([this] {
        // The settings page receives a copy of the union data and not a reference to this page's.
        PageController::addPage<UnionSettingPage>({_parameter->unionData});
    });
}
