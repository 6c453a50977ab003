/*
 * Offers the union's present settings for editing and sends the result to the server.
 * createContents fills the form from the parameter, and the OK button leads to okButtonHandler,
 * which reads the fields back and sends all five values together. The answer goes to completeAPI,
 * which on success reports the change and then opens the union's home page.
 */
#include "client/ui/page/union/status/UnionSettingPage.h"

#include "client/language/getString.h"
#include "client/server/api/union/unions.h"
#include "client/ui/page/union/common/UnionUserInputForm.h"
#include "client/ui/page/union/common/UnionUtil.h"
#include "client/ui/page/union/common/unionFlows.h"
#include "client/ui/page/union/common/unionParts.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/shell/InputTextManager.h"

namespace {

// On an answer that isn't done the dialogs are closed and nothing else happens, so the player
// isn't led away from the form.
void completeAPI(const stage::Value& answer) {
    if (isDone(answer)) {
        tellResult(getString("ユニオン設定を変更しました。"), "ユニオン設定", openUnionHomeAsRoot);
    } else {
        DialogController::closeAll();
    }
}

} // namespace

void UnionSettingPage::createContents() {
    const UnionData& own = _parameter->unionData;
    put(stage::make<CommonBasePanelB>(720, 443), {120, 87});
    // The form gets a pointer into _parameter, which the page itself holds on to.
    _form = put(
        stage::make<UnionUserInputForm>(&own, UnionUserInputForm::Layout{110, 132, 184}, UnionUserInputForm::FOR_UNION),
        {0, 0});
    _introduction = _form->addLongText({"unionComment", "▼ユニオン紹介文(100文字まで)", own.comment, 252, 108, 20});
    _memo = _form->addLongText({"unionMemo", "▼作戦", own.memo, 380, 108, 20});
    put(stage::make<UnionTopButton>("OK"), {708, 56})->on<stage::Triggered>([this] { okButtonHandler(); });
    setTitleBar(getString("ユニオン設定"));
    PageBase::createContents();
}

void UnionSettingPage::okButtonHandler() {
    // A failed check ends the press here, before anything is sent.
    if (!_form->check(*_introduction)) return;
    // The form yields the labels that were selected, while the request takes numbers, hence the
    // conversion through UnionUtil.
    send<ChgUnionAPI>(_form->unionNameText(), UnionUtil::getPolicyNum(_form->policySelectedLabel()),
                      UnionUtil::getJoiningLimitNum(_form->joiningLimitSelectedLabel()), _introduction->text(),
                      _memo->text(), UnionCallbacks{completeAPI});
}
