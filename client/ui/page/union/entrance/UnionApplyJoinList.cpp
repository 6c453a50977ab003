/*
 * Lists unions as cards and carries a tap on a card's button through to its end. The constructor
 * gives each card the function that asks the player; a yes sends the request, and the answer picks
 * the message and the page that follows. Whether the player joins at once or just applies is
 * settled when the question is asked, and is handed along to the answer.
 */
#include "client/ui/page/union/entrance/UnionApplyJoinList.h"

#include "client/language/getString.h"
#include "client/server/api/session/GetMyPageDataAPI.h"
#include "client/server/api/union/unions.h"
#include "client/server/data/UnionConstant.h"
#include "client/server/data/UnionStatusData.h"
#include "client/ui/page/union/common/UnionUtil.h"
#include "client/ui/page/union/common/unionCards.h"
#include "client/ui/page/union/common/unionFlows.h"
#include "client/ui/page/union/common/unionParts.h"
#include "client/ui/shell/CommonPopupDialog.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/shell/PageController.h"
#include "client/ui/widgets/HTMLTextField.h"
#include "client/ui/widgets/VerticalScrollView.h"

namespace {

void answered(const stage::Value& answer, bool joins) {
    const std::string accepted = getString("ユニオンへの参加受付が完了しました");
    if (!isDone(answer)) {
        tellResult(answer["message"].toText(), "ユニオン申請/加入エラー", DialogController::closeAll);
    } else if (joins) {
        // The status is changed before the data are fetched, and the message waits for the fetch,
        // so the union's home page opens with both renewed.
        UnionStatusData::instance().setStatus(UnionStatusData::STATUS_MEMBER);
        refreshMyPageData([accepted] { tellResult(accepted, "加入が完了しました", openUnionHomeAsRoot); });
    } else {
        tellResult(accepted, "申請が完了しました", [] { PageController::addPage("UnionNotJoinedTopPage"); });
    }
}

void ask(const UnionData& chosen) {
    // With the automatic limit the request makes the player a member at once; with other limits it
    // is an application that is still to be answered.
    const bool joins = chosen.joiningLimit == UnionConstant::JOINING_LIMIT_AUTO;
    // The body is read as HTML, so the union's name is escaped: a "<" in it would otherwise count
    // as the start of a tag.
    DialogController::addDialog<CommonConfirmDialog>(
        {.body = HTMLTextField::escape(UnionUtil::oneLine(chosen.unionName)) +
                 (joins ? "に加入しますか？" : "に加入申請しますか？"),
         .title = getString(joins ? "ユニオン加入" : "ユニオン加入申請"),
         .yesCallback = [joins, id = chosen.unionId] {
             send<CreateUnionMemberApplyAPI>(
                 id, UnionCallbacks{[joins](const stage::Value& answer) { answered(answer, joins); }});
         }});
}

} // namespace

UnionApplyJoinList::UnionApplyJoinList(const std::vector<UnionData>& unionModelList) {
    setTouchable(true);
    if (unionModelList.empty()) return;
    // As wide as the cards with the scroll bar beside them.
    const auto list = addAt(*this, create<UnionVerticalScrollView>(896, 438), {32, 110});
    for (const UnionData& each : unionModelList)
        addSlidingRow(*list, stage::make<UnionContainer>(each, ask), {8, 0}, 165);
}
