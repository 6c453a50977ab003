/*
 * Takes the details of a new union, shows them again for confirmation and sends them. The page
 * checks its form and passes the entered texts to the dialog, together with what is to happen
 * after success and after going back. The dialog keeps these in a shared parameter, which the
 * answer's callback also holds. From there on the dialog does not need the page's form.
 */
#include "client/ui/page/union/entrance/UnionFoundationPage.h"

#include "client/language/getString.h"
#include "client/server/api/union/unions.h"
#include "client/ui/page/union/common/UnionUserInputForm.h"
#include "client/ui/page/union/common/UnionUtil.h"
#include "client/ui/page/union/common/unionFlows.h"
#include "client/ui/page/union/common/unionParts.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/shell/InputTextManager.h"
#include "client/ui/widgets/commonButtons.h"

void UnionFoundationPage::createContents() {
    constexpr auto RISE = UIAnimationData::ANIMATION_TYPE_SLIDE_IN_BOTTOM;
    constexpr double DELAY = 0.02;
    put(stage::make<CommonBasePanelB>(720, 438), {120, 101}, RISE, DELAY);
    _form = put(stage::make<UnionUserInputForm>(nullptr, UnionUserInputForm::USUAL, UnionUserInputForm::FOR_UNION),
                {0, 0}, RISE, DELAY);
    // Kept as a member because the form's check and the confirmation both need this field later.
    _introduction = _form->addLongText({"unionComment", "▼ユニオン紹介文(100文字まで)", "", 290, 140, 22});
    put(stage::make<CommonButtonM>(getString("結成する")), {396, 458}, RISE, DELAY)->on<stage::Triggered>([this] {
        createButtonHandler();
    });
    setTitleBar(getString("ユニオン結成"));
    PageBase::createContents();
}

void UnionFoundationPage::createButtonHandler() {
    // Nothing opens while the form's check fails, so the dialog gets texts that have passed it.
    if (!_form->check(*_introduction)) return;
    // The values are matched to Parameter's fields by order alone. The first four are all strings,
    // so two that were swapped would still compile and end up in the wrong place.
    DialogController::addDialog<UnionFoundationConfirmationDialog>(
        {_form->unionNameText(), _form->policySelectedLabel(), _form->joiningLimitSelectedLabel(),
         _introduction->text(), openUnionHomeAsRoot, DialogController::closeAll});
}

void UnionFoundationConfirmationDialog::createContents() {
    constexpr double LEFT = 68;
    SpriteWrapper& contents = *_popupContents;
    setY(-14); // clear of the footer
    addPopupContent(stage::make<CommonBasePanelB>(720, 495));
    addAt(contents, unionTitle(getString("ユニオン結成確認"), 585), {LEFT, 34});
    const auto addTag = [&](std::string_view caption, std::string_view value, double y) {
        addAt(contents, stage::make<UnionTagFrame>(caption, value, 473), {LEFT + 8, y});
    };
    addTag("名前", _parameter->name, 86);
    // The two labels are translated just for display. The parameter keeps the original, because
    // okButtonHandler turns that same label into the number for the server.
    addTag("方針", getString(_parameter->policyLabel), 124);
    addTag("加入制限", getString(_parameter->joiningLimitLabel), 162);
    addAt(contents, unionTextBlock("▼紹介文", _parameter->introduction, 160, 20), {LEFT, 204});

    addAt(contents, stage::make<CommonButtonM>(getString("OK")), {176, 402})->on<stage::Triggered>([this] {
        okButtonHandler();
    });
    // The device's back key and the button share one callback, so both pass the same check in
    // backButtonHandler.
    _onTriggeredDeviceBackKey = [this] { backButtonHandler(); };
    addAt(contents, stage::make<CommonButtonM>(getString("戻る"), CommonButtonM::NEGATIVE), {376, 402})
        ->on<stage::Triggered>(_onTriggeredDeviceBackKey);
    PopupDialogBase::createContents();
}

// A retry dialog disposes this one, so what follows the answer holds only the parameters.
void UnionFoundationConfirmationDialog::okButtonHandler() {
    const auto tell = [parameter = _parameter](const stage::Value& answer) {
        if (isDone(answer)) {
            tellResult(getString("ユニオンを結成しました。"), "ユニオン結成完了", parameter->okCallBack);
        } else {
            tellResult(answer["message"].toText(), "ユニオン結成エラー", parameter->backCallBack);
        }
    };
    // Touches are shut off just when the request has really been sent. If send returns false, the
    // dialog stays usable and the player can press again or go back.
    if (send<CreateUnionAPI>(_parameter->name, UnionUtil::getPolicyNum(_parameter->policyLabel),
                             UnionUtil::getJoiningLimitNum(_parameter->joiningLimitLabel), _parameter->introduction,
                             UnionCallbacks{tell, _parameter->backCallBack, openUnionHomeAsNewMember}))
        setTouchable(false);
}

void UnionFoundationConfirmationDialog::backButtonHandler() {
    // The device's back key does not come as a touch, so it has to be held off here: while a
    // request is running, and after a first press of back.
    if (!touchable()) return;
    setTouchable(false);
    _parameter->backCallBack();
}
