#include "client/server/core/APIBase.h"

#include "client/base/CommonConstant.h"
#include "client/base/Run.h"
#include "client/base/Settings.h"
#include "client/database/model/player.h"
#include "client/language/getString.h"
#include "client/server/core/Envelope.h"
#include "client/server/core/codes.h"
#include "client/server/core/renewSession.h"
#include "client/server/core/updateData.h"
#include "client/server/data/UserStatusData.h"
#include "client/utils/Base64.h"
#include "client/utils/DateUtil.h"
#include "client/utils/DelayFrameUtil.h"
#include "client/utils/SimpleTimer.h"
#include "client/utils/TextUtil.h"
#include "stage/Stage.h"
#include "stage/http/requests.h"

#include <algorithm>
#include <vector>

namespace http = stage::http;
using stage::Value;

namespace {

constexpr double RETRY_PAUSE = 200;              // milliseconds
constexpr const char* START = "start";           // opens a session
constexpr const char* APP_DATA = "get_app_data"; // brings the player's balances

struct Session {
    std::string id;
    // For the next update request. Empty when the answer that named it was lost, or that to another `start`: then the
    // server may know neither, and a new session comes first.
    std::string nextToken;
    int dataVersion = 0; // grows whenever the data here is renewed
};
Session& session() {
    return runState<Session>();
}

// The second serves where the device's calendar is a century off, as with an empty battery.
std::vector<std::string> defaultKeys() {
    const std::string& numbers = Settings::instance().answerKey;
    const int year = stage::localTime(stage::Stage::instance().clock().wall()).year;
    return {Envelope::defaultKey(year, numbers), Envelope::defaultKey(2000, numbers)};
}

Value incomprehensible() {
    return {{"status", StatusCode::INCOMPREHENSIBLE_RESPONSE},
            {"error_no", 3001},
            {"message", "通信内容の認識に失敗しました。"}};
}

// The server may use the common key for everybody, and must where it does not know who asks.
Value decryptResponseData(const std::string& text, const std::string& iv, const std::vector<std::string>& keys) {
    for (const std::string& each : keys) {
        try {
            if (!each.empty()) return Envelope::decode(text, iv, each);
        } catch (const std::exception&) {
            // Try the next key.
        }
    }
    return incomprehensible();
}

std::string fieldText(const Value& value) {
    if (!value.isList()) return value.toText();
    std::string text;
    for (const Value& item : value.items()) text += (text.empty() ? "" : ",") + item.toText();
    return text;
}

std::string textOr(const std::string& text, std::string_view key) {
    return text.empty() ? getString(key) : text;
}

} // namespace

// The answer, or the failure, has come. However its handling ends, also by an error, the request is over then, unless
// that has led it to another step.
class APIBase::Handling final {
public:
    explicit Handling(APIBase& request) : _request(request) { request.enter(Step::Answered); }
    ~Handling() {
        if (_request.step() == Step::Answered) _request.enter(Step::Over);
    }
    Handling(const Handling&) = delete;
    Handling& operator=(const Handling&) = delete;

private:
    APIBase& _request;
};

// --- Out and back ----------------------------------------------------------------------------------------------------

APIBase::APIBase(Request request, Base base)
    : Errand({.kind = request.file,
              .mayOverlap = request.mayOverlap,
              .isAwaited = !request.isAsync,
              .isInSession = base != Base::Open,
              .takesTurns = base == Base::Update,
              .renewsSession = request.renews == Renews::Session}),
      _request(std::move(request)) {}
APIBase::~APIBase() = default;

bool APIBase::send() {
    if (!_request.mayOverlap && isUnderWay(_request.file)) return false;
    if (_request.hasCheckDateChanged && DateUtil::isAnotherDay()) {
        dropWaiting();
        RequestScreen::showMessage(getString("日付が変わりました。タイトルへ戻ります。"), RequestScreen::openTitle,
                                   true);
        return false;
    }
    begin();
    if (!setOut()) return false;
    if (_request.endCallback)
        DelayFrameUtil::callWhen(
            [it = weak_from_this()] {
                const auto self = std::static_pointer_cast<APIBase>(it.lock());
                return !self || self->step() == Step::Over;
            },
            _request.endCallback);
    return true;
}

// False when it cannot be sent; then it is over.
bool APIBase::setOut() {
    if (!maySetOut()) {
        waitForTurn();
    } else if (_hasSetOut) {
        setOutAgain();
    } else if (manner().takesTurns && session().nextToken.empty() && !session().id.empty() && mayRenew()) {
        renewSessionFirst(session().id);
    } else if (!isPriceKept()) {
        enter(Step::Over);
        RequestScreen::openPageAnew();
        return false;
    } else if (!identify(_request.urlVariables)) {
        enter(Step::Over);
        return false;
    } else {
        _hasSetOut = true;
        _dataVersion = session().dataVersion;
        goOnLine();
    }
    return true;
}

// Not during a change of pages: that may be the way to the title, where those that wait are dropped.
void APIBase::waitForTurn() {
    enter(Step::Waiting);
    when([this] { return maySetOut() && mayAnswer() && !RequestScreen::isPageChanging(); }, [this] { setOut(); });
}

void APIBase::setOutAgain() {
    if (!isPriceKept()) {
        // The player has not agreed to the new price, but at the old one the work may be done already. The server
        // refuses a request with so old a date, unless it is one whose work it has done: that gets its answer.
        _request.urlVariables.set("mst_timestamp", 1);
    } else if (!refresh(_request.urlVariables)) {
        enter(Step::Over);
        return RequestScreen::openTitle();
    }
    goOnLine();
}

void APIBase::goOnLine() {
    enter(Step::OnLine);
    const Settings& settings = Settings::instance();
    http::Form form{.address = CommonConstant::apiURL() + _request.file,
                    .fields = {{"file", _request.file}},
                    .headers = {{"Authorization", "Basic " + Base64::encodeUTFString(settings.basicUser + ":" +
                                                                                     settings.basicPassword)}}};
    if (_request.longest > 0) form.longest = _request.longest;
    for (const auto& [name, value] : _request.urlVariables.members()) form.fields.emplace_back(name, fieldText(value));
    http::post(form, atThisStep([this](std::string text) { completeHandler(std::move(text)); }),
               atThisStep([this](const http::Failure&) { failed(); }));
}

void APIBase::completeHandler(std::string text) {
    std::vector<std::string> keys = defaultKeys();
    keys.insert(keys.begin(), _key);
    stage::Stage::instance().work([text = std::move(text), iv = Settings::instance().answerVector,
                                   keys = std::move(keys)] { return decryptResponseData(text, iv, keys); },
                                  atThisStep([this](Value answer) { received(std::move(answer)); }));
}

void APIBase::received(Value answer) {
    const Handling handling(*this);
    _responseData = std::move(answer);
    isOfLostSession() && mayRenew() ? renewSessionFirst(sent("session_id").text()) : checkStatusCode();
}

void APIBase::failed() {
    const Handling handling(*this);
    // The server may have done the work and named another. Only this request, sent again, can still use its own.
    if (manner().takesTurns) session().nextToken.clear();
    if (!ioErrorHandler()) askForRetry(true);
}

void APIBase::askForRetry(bool locksBars) {
    _wasLost = true;
    enter(Step::Asking);
    when(RequestScreen::mayAsk,
         [this, locksBars] { RequestScreen::askForRetry(atThisStep([this] { retry(); }), locksBars); });
}

void APIBase::retry() {
    if (step() == Step::Asking || step() == Step::Renewing) retryAfter(RETRY_PAUSE);
}

bool APIBase::retryAfter(double milliseconds) {
    _isResent = true;
    enter(Step::Pausing);
    // A dialog opened by the answer would be dropped while the one that has asked is still closing.
    const auto goOn = [this] { RequestScreen::afterDialogChange(atThisStep([this] { setOut(); })); };
    SimpleTimer(atThisStep(goOn), milliseconds);
    return true;
}

void APIBase::dropWaiting() {
    dropIdle();
    giveUpDataUpdate();
}

// --- What must be renewed first --------------------------------------------------------------------------------------

// The player sees no overlay meanwhile, so another request may have asked its question. That is answered first.
std::function<void()> APIBase::onceRenewed(std::function<void()> goOn) {
    enter(Step::Renewing);
    return atThisStep([this, call = std::move(goOn)] { when([this] { return mayAnswer(); }, call); });
}

bool APIBase::mayAnswer() const {
    return !manner().isAwaited || RequestScreen::mayAnswer();
}

void APIBase::renewSessionFirst(const std::string& earlier) {
    renewSession(earlier, onceRenewed([this] { setOut(); }));
}

// The server knows only the session that was opened last, also when the answer that named it was lost.
bool APIBase::isOfLostSession() const {
    return status() == StatusCode::UNAUTHORIZED && manner().isInSession && !manner().takesTurns &&
           (sent("session_id").text() != session().id || session().nextToken.empty() || isUnderWay(START));
}

// Neither the session nor the data waits for data: that would wait for them.
bool APIBase::updateAndRetry() {
    if (_request.renews != Renews::Nothing || !mayRenew()) return false;
    updateData(onceRenewed([this] {
        if (!_wasLost) _dataVersion = session().dataVersion; // the work was not done yet
        if (isPriceKept()) return retry();
        enter(Step::Over);
        // After a lost answer the work may be done, and the page may be about what is gone.
        _wasLost ? RequestScreen::openHome() : RequestScreen::openPageAnew();
    }));
    return true;
}

// --- A success -------------------------------------------------------------------------------------------------------

void APIBase::checkStatusCode() {
    const bool isSuccess = status() == StatusCode::OK || status() == StatusCode::NO_CONTENTS;
    if (!isSuccess || !isUsable()) {
        if (isSuccess) _responseData = incomprehensible();
        if (!ngStatusProcess()) showFailure();
        return;
    }
    if (isPerhapsCounted()) return completeWithFreshData();
    okStatusProcess();
    if (step() == Step::Answered) complete();
}

// The price changed while the answer was on its way, or the data here has been renewed since the request went out, and
// may hold the work, or the data is coming just now. What this one adds or takes off would then be wrong.
bool APIBase::isPerhapsCounted() const {
    return manner().takesTurns && (!isPriceKept() || isUnderWay(APP_DATA) || _dataVersion != session().dataVersion);
}

// The server's last word stands until its next one has come.
void APIBase::completeWithFreshData() {
    UserStatusData& player = UserStatusData::instance();
    const TUserStatusModelData told = player.modelData();
    okStatusProcess();
    player.replaceData(told);
    // An update that is under way may have asked before the work was done.
    const auto renewed = onceRenewed([this] { complete(); });
    when([] { return !isUnderWay(APP_DATA) && !isUpdatingData(); }, [renewed] { updateData(renewed); });
}

void APIBase::complete() {
    const Handling handling(*this);
    const Value answer = std::exchange(_responseData, {});
    if (const std::int64_t time = answer["current_time"].toInt64(); time > 0)
        DateUtil::setCurrentTime(static_cast<double>(time));
    if (_request.renews == Renews::Data) ++session().dataVersion;
    if (_request.completeCallback) _request.completeCallback(answer);
    // Freeing an answer of some megabytes would delay a frame.
    stage::Stage::instance().work([answer] { return 0; }, [](int) {});
}

bool APIBase::brings(std::initializer_list<const char*> members) const {
    return std::ranges::none_of(members, [this](const char* name) { return data()[name].toText().empty(); });
}

void APIBase::addToData(const char* name, Value value) {
    Value data = this->data();
    data.set(name, std::move(value));
    _responseData.set("data", std::move(data));
}

// --- The ways out ----------------------------------------------------------------------------------------------------

void APIBase::showFailure() {
    switch (status()) {
    case StatusCode::REQUEST_TIMEOUT:
        askForRetry(false);
        break;
    case StatusCode::SERVICE_UNAVAILABLE:
        showMaintenance();
        break;
    case StatusCode::BAD_VERSION:
        showBadVersion();
        break;
    case StatusCode::CONTENTS_VERSION_UP:
    case StatusCode::MASTER_DATA_VERSION_UP:
        if (!updateAndRetry()) showErrorPopup();
        break;
    default:
        showErrorPopup();
    }
}

bool APIBase::showMessage(std::function<void()> confirmed, bool aboveAll) {
    RequestScreen::showMessage(message(), std::move(confirmed), aboveAll);
    return true;
}

bool APIBase::showShortage(std::function<void()> confirmed) {
    updateData(onceRenewed([this, confirmed] {
        enter(Step::Over);
        showMessage(confirmed);
    }));
    return true;
}

bool APIBase::showErrorPopup(const RequestScreen::ErrorPopup& popup) {
    if (popup.buttonLabel.empty()) dropWaiting();
    RequestScreen::showError(textOr(message(), "エラーが発生しました。アプリを再起動して下さい。"), popup);
    return true;
}

bool APIBase::showMaintenance(const char* defaultTitleKey, RequestScreen::Pages pages) {
    dropWaiting();
    RequestScreen::openMaintenance(textOr(data()["title"].toText(), defaultTitleKey),
                                   textOr(data()["message"].toText(),
                                          "現在、メンテナンス中です。 ご迷惑をお掛けし、大変申し訳ありません。 "
                                          "サービス再開までもうしばらくお待ちください。"),
                                   pages);
    return true;
}

bool APIBase::showBadVersion(bool aboveAll) {
    dropWaiting();
    RequestScreen::showBadVersion(aboveAll);
    return true;
}

// --- AuthenticateAPIBase ---------------------------------------------------------------------------------------------

std::string& AuthenticateAPIBase::sessionId() {
    return session().id;
}

bool AuthenticateAPIBase::identify(Value& urlVariables) {
    urlVariables.set("session_id", sessionId());
    return refresh(urlVariables);
}

bool AuthenticateAPIBase::refresh(Value& urlVariables) {
    const auto user = TUserBasicModel::findone();
    if (!user) return false;
    _key = Envelope::playerKey(user->unique_id);
    if (!manner().takesTurns) urlVariables.set("session_id", sessionId()); // it may have been renewed
    const auto text = [](std::int64_t time) {
        return time > 0 ? std::to_string(time) : TextUtil::fixDigit(std::to_string(time), 10);
    };
    urlVariables.set("mst_timestamp", text(user->current_mst_timestamp));
    urlVariables.set("contents_timestamp", text(user->current_contents_timestamp));
    return true;
}

// --- UpdateRequestAPIBase --------------------------------------------------------------------------------------------

std::string& UpdateRequestAPIBase::oneTimeToken() {
    return session().nextToken;
}

bool UpdateRequestAPIBase::identify(Value& urlVariables) {
    urlVariables.set("token", oneTimeToken());
    return AuthenticateAPIBase::identify(urlVariables);
}

// Also with a failure the server names the next token, of the session in which it was asked.
void UpdateRequestAPIBase::checkStatusCode() {
    if (sent("session_id").text() == sessionId()) oneTimeToken() = answer()["token"].toText();
    AuthenticateAPIBase::checkStatusCode();
}
