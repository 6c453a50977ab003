/*
 * Edits either the name or the comment of the player with the same dialog; a Kind holds what
 * differs between the two. The area starts with the current text, and submit() masks it and sends
 * it only if it is different from the current one. A success and an unchanged text end in the same
 * step, which runs the callback and then has the dialog closed.
 */
#include "client/ui/page/other/profileDialogs.h"

#include "client/language/getString.h"
#include "client/server/api/other/settings.h"
#include "client/server/data/UserStatusData.h"
#include "client/ui/page/other/sideMenu.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/shell/InputTextManager.h"
#include "client/ui/widgets/commonButtons.h"
#include "client/ui/widgets/panels.h"
#include "client/utils/TextUtil.h"

// Both kinds are static objects, so the reference that a dialog keeps to one stays valid. The
// getter is a pointer to member, called at each use, so it gives the text of that moment.
struct ProfileEditDialog::Kind {
    std::string_view prompt;
    int longest;
    const std::string& (UserStatusData::*current)() const;
    bool (*change)(const std::string& text, const APIBase::Callback& done);
};

const ProfileEditDialog::Kind ProfileEditDialog::NAME_KIND{"名前を入力してください。", 12, &UserStatusData::name,
                                                           [](const std::string& text, const APIBase::Callback& done) {
                                                               // The comment is the first argument and the name the
                                                               // second; nullopt stands for the one that is not
                                                               // edited.
                                                               return send<ChangeProfileAPI>(std::nullopt, text, done);
                                                           }};

const ProfileEditDialog::Kind ProfileEditDialog::COMMENT_KIND{
    "メッセージを入力してください。", 15, &UserStatusData::comment,
    [](const std::string& text, const APIBase::Callback& done) {
        return send<ChangeProfileAPI>(text, std::nullopt, done);
    }};

void ProfileEditDialog::createContents() {
    addPopupContent(stage::make<CommonBasePanelB>());
    addPopupContent(TextFieldUtil::create(getString(_kind.prompt), boardText({16, 8, 624, 200})));
    addPopupContent(stage::make<CommonInputBasePanel>(400, 40))->setPosition(128, 168);
    _textArea = addPopupContent(InputTextManager::instance().createTextArea(
        (UserStatusData::instance().*_kind.current)(),
        {.width = 380, .height = 40, .maxChars = _kind.longest, .vAlign = stage::VAlign::Center}));
    // Centres the area in its frame: 128 + (400 - 380) / 2 = 138.
    _textArea->setPosition(138, 168);
    const auto ok = addPopupContent(stage::make<CommonButtonM>(getString("OK")));
    ok->setPosition(244, 272);
    ok->on<stage::Triggered>([this] { submit(); });
    _onTriggeredDeviceBackKey = [] { DialogController::closeDialog(); };
    PopupDialogBase::createContents();
}

void ProfileEditDialog::submit() {
    // Written back to the area, so that the player sees the masked text and the comparison and the
    // request below both use it.
    _textArea->setText(TextUtil::replaceNGWords(_textArea->text()));
    // After a question for a retry another dialog stands here, so this holds nothing of the present one.
    const auto done = [callback = _callback](const stage::Value&) {
        if (callback) callback();
        DialogController::afterChange([] { DialogController::closeDialog(); });
    };
    // Compared after the masking, so a text that ends up the same costs no request.
    if (_textArea->text() == (UserStatusData::instance().*_kind.current)()) {
        done({});
    } else {
        _kind.change(_textArea->text(), done);
    }
}
