/*
 * Asks a new player for a name, registers the player if need be, and sends the name to the server.
 * confirm cleans the text and chooses between registerPlayer, which goes on to sendName, and
 * sendName alone. Once the server accepts the name, accepted stores it locally and moves on to the
 * download page. The text field is the one place that holds the name meanwhile, so the steps read
 * it from there. A refusal on the way unlocks the page for another try.
 */
#include "client/ui/page/initUser/InitUserNameInputPage.h"

#include "client/base/TutorialConstant.h"
#include "client/base/ViewPort.h"
#include "client/database/model/player.h"
#include "client/language/getString.h"
#include "client/native/adTrack/AdTrackManager.h"
#include "client/server/api/session/GetAppDataAPI.h"
#include "client/server/api/session/StartAPI.h"
#include "client/server/api/tutorial/ChangeTutorialAPI.h"
#include "client/server/api/tutorial/TutorialProgress.h"
#include "client/server/data/UserStatusData.h"
#include "client/ui/page/download/TutorialDownloadPage.h"
#include "client/ui/page/initUser/LeaveItName.h"
#include "client/ui/shell/CommonPopupDialog.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/shell/InputTextManager.h"
#include "client/ui/shell/NavigatorUnit.h"
#include "client/ui/shell/PageController.h"
#include "client/ui/widgets/CommonWindow.h"
#include "client/ui/widgets/panels.h"
#include "client/utils/TextUtil.h"
#include "stage/base/text16.h"

using stage::Value;

namespace {

const OpensByName<InitUserNameInputPage> byName;

// Limits both typing and the cleaned name. The caption under the field states the number in its
// text, so the two have to change together.
constexpr int LONGEST_NAME = 12;

} // namespace

void InitUserNameInputPage::createContents() {
    addAnimated(pageDimming());
    NavigatorUnit::enter(*this, getString("はじめまして！\nお名前を教えてください。"));
    // Button 0 fills in a suggestion, button 1 confirms, in the order of the labels.
    _window = stage::make<CommonWindow>(getString("名前を入力してください。"), "",
                                        std::vector{getString("お任せ"), getString("OK")},
                                        [this](int index) { index == 0 ? suggestName() : confirm(); });
    _window->setPosition(ViewPort::instance().horizontalPadding() + 488, 130);
    _window->addChild(stage::make<CommonInputBasePanel>(424))->setPosition(16, 120);
    _nameArea = _window->addChild(
        InputTextManager::instance().createTextArea("", {.width = 404, .height = 38, .maxChars = LONGEST_NAME}));
    _nameArea->setPosition(26, 134);
    _window->addChild(TextFieldUtil::create(getString("12文字まで"), {.place = stage::Rect{16, 190, 424, 28},
                                                                      .hAlign = stage::HAlign::Center,
                                                                      .size = TextFieldUtil::TEXT_SIZE_MS,
                                                                      .color = Color::LIGHT_BROWN}));
    addAnimated(_window, UIAnimationData::ANIMATION_TYPE_SLIDE_IN_RIGHT);
    setTitleBar(getString("名前入力"));
    PageBase::createContents();
}

// Draws until the name differs from the one in the field, so that a tap visibly changes something.
// The list therefore has to hold at least two different names.
void InitUserNameInputPage::suggestName() {
    std::string name = _nameArea->text();
    while (name == _nameArea->text()) name = LeaveItName::instance().getLeaveItName();
    _nameArea->setText(name);
    _window->setTouchable(true);
}

void InitUserNameInputPage::confirm() {
    // Masks first and cuts second, as a masked name of 14 characters would otherwise pass the
    // limit of 12. The result goes back into the field, so the player sees it and the later steps
    // send exactly that.
    _nameArea->setText(stage::cut16(TextUtil::replaceNGWords(_nameArea->text()), LONGEST_NAME)); // masks can be longer
    // Checked after the cleaning, on the text that would really be sent.
    if (stage::isBlank(_nameArea->text())) {
        refused(getString("名前を入力してください。"));
        return;
    }
    setTouchable(false);
    // Decides by the local user row. After a refused name the player is already registered, so the
    // retry goes straight to sendName and makes no second account.
    const auto user = TUserBasicModel::findone(); // one whose take-over has not ended has no id
    if (user && !user->unique_id.empty()) {       // with a name that was refused, or by an earlier start
        sendName();
    } else {
        registerPlayer();
    }
}

// Starts without a user row, which is how a new player differs from the take-over page, where the
// stored row is passed. The request waits until StartAPI::FILE is free, and the page may be left
// before that, hence the outer whileAlive too.
void InitUserNameInputPage::registerPlayer() {
    const auto registered = whileAlive([this](const Value&) { sendName(); });
    const auto notRegistered = whileAlive([this](const Value& answer) { refused(answer["message"].toText()); });
    APIBase::whenFree(StartAPI::FILE, whileAlive([=] { send<StartAPI>(std::nullopt, registered, notRegistered); }));
}

// Sends the name together with the tutorial step, so that one answer settles both.
void InitUserNameInputPage::sendName() {
    send<ChangeTutorialDataAPI>(TutorialConstant::TUTORIAL_ID_USER_NAME_INPUT_2,
                                whileAlive([this](const Value& answer) { accepted(answer); }), _nameArea->text(), 0,
                                whileAlive([this](const std::string& message) { refused(message); }));
}

// Undoes the lock from confirm before the alert appears. It also serves the blank name, where the
// page was not locked yet.
void InitUserNameInputPage::refused(const std::string& message) {
    setTouchable(true);
    _window->setTouchable(true);
    DialogController::addDialog<CommonAlertDialog>({.body = message},
                                                   {.displayPriority = DisplayPriorityKey::VERY_HIGH});
}

// Nothing is kept locally before this point, so a refused name leaves no trace in the status or
// the tutorial row. The page has been locked since confirm, so the field still holds the name that
// was sent.
void InitUserNameInputPage::accepted(const Value& answer) {
    const std::string name = _nameArea->text();
    UserStatusData::instance().setUserCustomerId(ChangeTutorialDataAPI::customerIdIn(answer));
    UserStatusData::instance().setName(name);
    AdTrackManager::instance().sendLtvWithAdid(AdTrackManager::LTV_TUTORIAL_NAME_INPUT, "", 0, name);
    // The name is escaped for the database row alone; the status data and the tracker get it as
    // typed.
    TutorialProgress::record(TutorialConstant::TUTORIAL_ID_USER_NAME_INPUT_2,
                             [&](TUserTutorialModelData& row) { row.name = ModelBase::escape(name); });
    // The packs to download are read from the master data, so the next page can open only after
    // this answer.
    send<GetMasterDataAPI>(whileAlive(
        [](const Value& masterData) { PageController::openAlone<TutorialDownloadPage>({packsIn(masterData)}); }));
}
