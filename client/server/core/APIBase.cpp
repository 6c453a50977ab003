#include "client/server/core/APIBase.h"

#include "client/base/CommonConstant.h"
#include "client/base/Run.h"
#include "client/base/Settings.h"
#include "client/database/model/player.h"
#include "client/language/getString.h"
#include "client/server/core/Envelope.h"
#include "client/server/core/codes.h"
#include "client/server/core/updateData.h"
#include "client/ui/common/APIRetryConfirmDialog.h"
#include "client/ui/common/BadVersionAlertDialog.h"
#include "client/ui/common/LockedBars.h"
#include "client/ui/core/ConnectingView.h"
#include "client/ui/core/DialogController.h"
#include "client/ui/core/PageController.h"
#include "client/ui/page/maintenance/MaintenancePage.h"
#include "client/utils/Base64.h"
#include "client/utils/DateUtil.h"
#include "client/utils/DelayFrameUtil.h"
#include "client/utils/SimpleTimer.h"
#include "client/utils/TextUtil.h"
#include "stage/Stage.h"
#include "stage/http/requests.h"

#include <map>

namespace http = stage::http;
using stage::Value;

namespace {

constexpr double RETRY_PAUSE = 200; // milliseconds
constexpr int MOST_UPDATES = 3;     // a server that is never satisfied would hold the player for ever

struct State {
    std::map<std::string, std::weak_ptr<const void>> underWay; // by kind; held by the requests
    std::string sessionId, oneTimeToken;
};
State& state() {
    return runState<State>();
}

bool isUnderWay(const std::string& file) {
    return !state().underWay[file].expired();
}

std::string defaultKey() {
    return Envelope::defaultKey(stage::localTime(stage::Stage::instance().clock().wall()).year,
                                Settings::instance().answerKey);
}

// The server may use the common key for everybody, and must where it does not know who asks.
Value decryptResponseData(const std::string& text, const std::string& iv, const std::string& key,
                          const std::string& common) {
    for (const std::string& each : {key, common}) {
        try {
            if (!each.empty()) return Envelope::decode(text, iv, each);
        } catch (const std::exception&) {
            // The next one may fit.
        }
    }
    return {{"status", StatusCode::INCOMPREHENSIBLE_RESPONSE},
            {"error_no", 3001},
            {"message", "通信内容の認識に失敗しました。"}};
}

std::string fieldText(const Value& value) {
    if (!value.isList()) return value.toText();
    std::string text;
    for (const Value& item : value.items()) text += (text.empty() ? "" : ",") + item.toText();
    return text;
}

void whenNot(const std::function<bool()>& isBusy, const std::function<void()>& call) {
    if (isBusy()) {
        DelayFrameUtil::call(1, [=] { whenNot(isBusy, call); });
    } else {
        call();
    }
}

// While a page is being changed, another one would be dropped, and the player would wait before a locked screen.
void openTitle() {
    whenNot(PageController::isExecuting, [] { PageController::addPage("TitlePage", false); });
}

std::string textOr(const std::string& text, std::string_view key) {
    return text.empty() ? getString(key) : text;
}

} // namespace

// The answer, or the failure, has come. Another of its kind may be sent once that has been handled, also when an error
// ends the handling.
class APIBase::Ended final {
public:
    explicit Ended(APIBase& request) : _request(request) {
        if (!request._request.isAsync) ConnectingView::instance().hide();
    }
    ~Ended() {
        if (!_request._completesLater) _request._posting.reset();
    }
    Ended(const Ended&) = delete;
    Ended& operator=(const Ended&) = delete;

private:
    APIBase& _request;
};

// --- APIBase ---------------------------------------------------------------------------------------------------------

APIBase::APIBase(Request request) : _request(std::move(request)) {}
APIBase::~APIBase() = default;

void APIBase::whenFree(const std::string& file, std::function<void()> call) {
    DelayFrameUtil::call(1, [=] { whenNot([file] { return isUnderWay(file); }, call); });
}

bool APIBase::send() {
    if (!_request.mayOverlap && isUnderWay(_request.file)) return false;
    if (_request.hasCheckDateChanged && DateUtil::startDate() != DateUtil::getCurrentDateString()) {
        DialogController::addDialog<CommonAlertDialog>(
            {.body = getString("日付が変わりました。タイトルへ戻ります。"), .callback = openTitle},
            {.displayPriority = DisplayPriorityKey::VERY_HIGH, .stackFlag = false});
        return false;
    }
    if (!identify(_request.urlVariables)) return false;
    begin();
    post();
    return true;
}

void APIBase::retry() {
    if (!_hasFailed || isOfEarlierSession()) return;
    if (!_request.mayOverlap && isUnderWay(_request.file)) {
        whenFree(_request.file, [self = shared_from_this()] { self->retry(); });
        return;
    }
    _hasFailed = false;
    begin();
    _isResent = true;
    SimpleTimer(
        [self = shared_from_this()] {
            if (self->refresh(self->_request.urlVariables)) {
                // What the answer brings up must not meet the dialog that is closing.
                whenNot(DialogController::isExecuting, [self] { self->post(); });
                return;
            }
            const Ended ended(*self);
            openTitle();
        },
        RETRY_PAUSE);
}

void APIBase::begin() {
    std::weak_ptr<const void>& underWay = state().underWay[_request.file];
    _posting = underWay.lock();
    if (!_posting) underWay = _posting = std::make_shared<const char>();
    if (!_request.isAsync) ConnectingView::instance().show();
}

void APIBase::post() {
    const Settings& settings = Settings::instance();
    http::Form form{.address = CommonConstant::apiURL() + _request.file,
                    .fields = {{"file", _request.file}},
                    .headers = {{"Authorization", "Basic " + Base64::encodeUTFString(settings.basicUser + ":" +
                                                                                     settings.basicPassword)}}};
    for (const auto& [name, value] : _request.urlVariables.members()) form.fields.emplace_back(name, fieldText(value));
    http::post(
        form, [self = shared_from_this()](std::string text) { self->completeHandler(std::move(text)); },
        [self = shared_from_this()](const http::Failure&) { self->failed(); });
}

void APIBase::completeHandler(std::string text) {
    stage::Stage::instance().work([text = std::move(text), iv = Settings::instance().answerVector, key = _key,
                                   common = defaultKey()] { return decryptResponseData(text, iv, key, common); },
                                  [self = shared_from_this()](Value answer) { self->received(std::move(answer)); });
}

// What was asked before the player started anew concerns nobody any more, and its token is of no use.
bool APIBase::isOfEarlierSession() const {
    return !sent("session_id").isNone() && sent("session_id").text() != state().sessionId;
}

void APIBase::received(Value answer) {
    const Ended ended(*this);
    if (isOfEarlierSession()) return;
    _responseData = std::move(answer);
    checkStatusCode();
}

void APIBase::failed() {
    const Ended ended(*this);
    if (isOfEarlierSession()) return;
    _hasFailed = true;
    if (!ioErrorHandler()) showRetryDialog(std::make_shared<LockedBars>());
}

void APIBase::checkStatusCode() {
    if (status() != StatusCode::OK && status() != StatusCode::NO_CONTENTS) {
        _hasFailed = true;
        if (!ngStatusProcess()) showFailure();
        return;
    }
    okStatusProcess();
    if (!_completesLater) complete();
}

void APIBase::complete() {
    Value answer = std::exchange(_responseData, {});
    if (const std::int64_t time = answer["current_time"].toInt64(); time > 0)
        DateUtil::setCurrentTime(static_cast<double>(time));
    if (_request.completeCallback) _request.completeCallback(answer);
    _posting.reset();
    // Taking apart what an answer of some megabytes was made of would be felt.
    stage::Stage::instance().work([answer = std::move(answer)] { return 0; }, [](int) {});
}

void APIBase::showFailure() {
    switch (status()) {
    case StatusCode::REQUEST_TIMEOUT:
        showRetryDialog(nullptr);
        break;
    case StatusCode::SERVICE_UNAVAILABLE:
        whenNot(PageController::isExecuting,
                [title = textOr(data()["title"].toText(), "メンテナンス"),
                 body = textOr(data()["message"].toText(),
                               "現在、メンテナンス中です。 ご迷惑をお掛けし、大変申し訳ありません。 "
                               "サービス再開までもうしばらくお待ちください。")] {
                    PageController::addPage<MaintenancePage>({.title = title, .body = body}, false);
                });
        break;
    case StatusCode::BAD_VERSION:
        DialogController::addDialog<BadVersionAlertDialog>(
            {}, {.displayPriority = DisplayPriorityKey::VERY_HIGH, .stackFlag = false});
        break;
    case StatusCode::CONTENTS_VERSION_UP:
    case StatusCode::MASTER_DATA_VERSION_UP:
        if (!updateAndRetry()) showErrorPopup();
        break;
    default:
        showErrorPopup();
    }
}

bool APIBase::updateAndRetry() {
    if (_request.bringsData || ++_updates > MOST_UPDATES) return false;
    updateData([self = shared_from_this()] { self->retry(); });
    return true;
}

void APIBase::addToData(const char* name, Value value) {
    Value data = this->data();
    data.set(name, std::move(value));
    _responseData.set("data", std::move(data));
}

void APIBase::makeWay() {
    _posting.reset();
}

// The dialog whose button sent the request may still be closing, and another one would be dropped.
bool APIBase::showMessage(std::function<void()> confirmed, bool aboveAll) {
    const int priority = aboveAll ? DisplayPriorityKey::VERY_HIGH : DisplayPriorityKey::MEDIUM_HIGH;
    whenNot(DialogController::isExecuting, [=, body = message()] {
        DialogController::addDialog<CommonAlertDialog>({.body = body, .callback = confirmed},
                                                       {.displayPriority = priority, .stackFlag = false});
    });
    return true;
}

void APIBase::showErrorPopup() {
    DialogController::addDialog<CommonPopupDialog>(
        {.body = textOr(message(), "エラーが発生しました。アプリを再起動して下さい。"),
         .title = getString("通信エラー"),
         .buttonLabels = {getString("タイトルへ")},
         .callback = [locked = std::make_shared<LockedBars>()](int) { openTitle(); }},
        {.displayPriority = DisplayPriorityKey::VERY_HIGH});
}

// The dialog keeps the request alive. Back at the title it is forgotten.
void APIBase::showRetryDialog(std::shared_ptr<const void> locked) {
    DialogController::addDialog<APIRetryConfirmDialog>({.retry =
                                                            [self = shared_from_this(), locked = std::move(locked)] {
                                                                DialogController::closeDialog();
                                                                self->retry();
                                                            }},
                                                       {.displayPriority = DisplayPriorityKey::VERY_HIGH});
}

// --- AuthenticateAPIBase ---------------------------------------------------------------------------------------------

std::string& AuthenticateAPIBase::sessionId() {
    return state().sessionId;
}

bool AuthenticateAPIBase::identify(Value& urlVariables) {
    urlVariables.set("session_id", sessionId());
    return refresh(urlVariables);
}

bool AuthenticateAPIBase::refresh(Value& urlVariables) {
    const auto user = TUserBasicModel::findone();
    if (!user) return false;
    _key = Envelope::playerKey(user->unique_id);
    const auto text = [](std::int64_t time) {
        return time > 0 ? std::to_string(time) : TextUtil::fixDigit(std::to_string(time), 10);
    };
    urlVariables.set("mst_timestamp", text(user->current_mst_timestamp));
    urlVariables.set("contents_timestamp", text(user->current_contents_timestamp));
    return true;
}

// --- UpdateRequestAPIBase --------------------------------------------------------------------------------------------

std::string& UpdateRequestAPIBase::oneTimeToken() {
    return state().oneTimeToken;
}

bool UpdateRequestAPIBase::identify(Value& urlVariables) {
    urlVariables.set("token", oneTimeToken());
    return AuthenticateAPIBase::identify(urlVariables);
}

// Also with a failure the server names the next token.
void UpdateRequestAPIBase::checkStatusCode() {
    oneTimeToken() = answer()["token"].toText();
    AuthenticateAPIBase::checkStatusCode();
}
