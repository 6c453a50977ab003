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
#include <deque>
#include <map>
#include <set>
#include <vector>

namespace http = stage::http;
using stage::Value;

namespace {

constexpr double RETRY_PAUSE = 200;              // milliseconds
constexpr int LONGEST_NOTE = 15;                 // seconds: the player may have to wait behind it
constexpr int MOST_UPDATES = 3;                  // a server that is never satisfied would hold the player for ever
constexpr const char* START = "start";           // opens a session
constexpr const char* APP_DATA = "get_app_data"; // brings the player's figures

struct State {
    std::map<std::string, std::weak_ptr<const void>> underWay; // by kind; held by the requests
    std::weak_ptr<const APIBase> turn;                         // the update request that has the token
    std::deque<std::shared_ptr<APIBase>> waiting;              // for their turn
    int drops = 0;                                             // how often all that waited was given up
    int dataVersion = 0;                                       // grows whenever the data here is renewed
    std::string sessionId, oneTimeToken;
    std::set<std::string> renewedSessions; // earlier ones of the same game
    bool isSessionDoubtful = false;        // another was asked for, and no answer has come
};
State& state() {
    return runState<State>();
}

bool isUnderWay(const std::string& file) {
    return !state().underWay[file].expired();
}

// A late call, which does nothing when the player has left for the title meanwhile.
template <class Call> auto unlessDropped(Call call) {
    return [drops = state().drops, call = std::move(call)] {
        if (drops == state().drops) call();
    };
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

// The answer, or the failure, has come. The next update request may follow at once, also from the callbacks. Another
// of its kind may be sent once this one has been handled, also when an error ends the handling.
class APIBase::Ended final {
public:
    explicit Ended(APIBase& request) : _request(request) {
        if (!request._request.isAsync) RequestScreen::setConnecting(false);
        if (state().turn.lock().get() == &request) state().turn.reset();
    }
    ~Ended() {
        if (!_request._completesLater && !_request._awaitsResend) _request._posting.reset();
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
    DelayFrameUtil::callWhen([file] { return !isUnderWay(file); }, call);
}

void APIBase::dropWaiting() {
    ++state().drops;
    if (!state().waiting.empty()) RequestScreen::setConnecting(false);
    state().waiting.clear();
    state().renewedSessions.clear();
    state().isSessionDoubtful = false;
    giveUpDataUpdate();
}

bool APIBase::sendQuietly(std::function<void()> givenUp) {
    _isQuiet = true;
    _givenUp = std::move(givenUp);
    return send();
}

bool APIBase::send() {
    if (!_request.mayOverlap && isUnderWay(_request.file)) return false;
    if (_request.hasCheckDateChanged && DateUtil::isAnotherDay()) {
        dropWaiting();
        RequestScreen::showMessage(getString("日付が変わりました。タイトルへ戻ります。"), RequestScreen::openTitle,
                                   true);
        return false;
    }
    if (takesTurns() && (isTurnTaken() || !state().waiting.empty())) {
        markUnderWay();
        state().waiting.push_back(shared_from_this());
        showWait();
        sendNextInTurn();
    } else if (!goOut()) {
        return false;
    }
    // It ends by being let go of, where nothing may be called.
    if (_request.endCallback)
        DelayFrameUtil::callWhen([self = weak_from_this()] { return self.expired(); }, _request.endCallback);
    return true;
}

// What is still on its way from an earlier game has another token.
bool APIBase::isTurnTaken() {
    const auto first = state().turn.lock();
    return first && !first->isOfEarlierGame();
}

// Not during a change of pages: that may be the way to the title, where those that wait are dropped.
void APIBase::sendNextInTurn() {
    DelayFrameUtil::callWhen(
        [] { return state().waiting.empty() || (!isTurnTaken() && !RequestScreen::isPageChanging()); },
        [] {
            if (state().waiting.empty()) return;
            const std::shared_ptr<APIBase> next = std::move(state().waiting.front());
            state().waiting.pop_front();
            if (!next->goOut() && !next->_request.isAsync) RequestScreen::setConnecting(false);
        });
}

// What the player has asked for may have to wait behind a quiet request, of which he sees nothing. Without the overlay
// he would go elsewhere meanwhile, and pay or march from there. Behind any other there may be a question, which must
// stay in reach.
void APIBase::showWait() {
    const auto first = state().turn.lock();
    const auto isAwaited = [](const std::shared_ptr<APIBase>& it) { return !it->_request.isAsync; };
    if (first && first->_isQuiet && !isUpdatingData() && std::ranges::any_of(state().waiting, isAwaited))
        RequestScreen::setConnecting(true);
}

bool APIBase::goOut() {
    const bool hasToken = !takesTurns() || !state().oneTimeToken.empty();
    if (hasToken || state().sessionId.empty()) return sendNow();
    markUnderWay();
    state().turn = weak_from_this();
    renew([self = shared_from_this()] { self->sendNow(); });
    return true;
}

void APIBase::renew(std::function<void()> renewed) {
    const auto opened = [earlier = state().sessionId, renewed = std::move(renewed)] {
        state().isSessionDoubtful = false;
        state().renewedSessions.insert(earlier);
        renewed();
    };
    state().isSessionDoubtful = true;
    renewSession(unlessDropped(opened),
                 _isQuiet ? unlessDropped([self = shared_from_this()] { self->giveUp(); }) : std::function<void()>());
}

bool APIBase::sendNow() {
    if (!isPriceKept()) {
        RequestScreen::openPageAnew();
        return false;
    }
    if (!identify(_request.urlVariables)) return false;
    _dataVersion = state().dataVersion;
    begin();
    post();
    return true;
}

bool APIBase::mustWait() const {
    const bool isKindTaken = !_request.mayOverlap && !_posting && isUnderWay(_request.file);
    return isKindTaken || (takesTurns() && isTurnTaken() && state().turn.lock().get() != this);
}

void APIBase::retry() {
    if (!_hasFailed || isOfEarlierGame()) return;
    if (mustWait()) {
        DelayFrameUtil::callWhen([self = shared_from_this()] { return !self->mustWait(); },
                                 unlessDropped([self = shared_from_this()] { self->retry(); }));
        return;
    }
    _hasFailed = _awaitsResend = false;
    begin();
    _isResent = true;
    SimpleTimer(
        [self = shared_from_this(), drops = state().drops] {
            if (drops == state().drops) return self->postAgain();
            const Ended ended(*self); // the player has left for the title
        },
        RETRY_PAUSE);
}

void APIBase::postAgain() {
    if (!isPriceKept()) {
        // The player has not agreed to the new price, but at the old one the work may be done already. The server
        // refuses a request with so old a date, unless it is one whose work it has done: that gets its answer.
        _request.urlVariables.set("mst_timestamp", 1);
    } else if (!refresh(_request.urlVariables)) {
        const Ended ended(*this);
        return RequestScreen::openTitle();
    }
    // A dialog opened by the answer would be dropped while this one is still closing.
    RequestScreen::afterDialogChange([self = shared_from_this()] { self->post(); });
}

void APIBase::markUnderWay() {
    std::weak_ptr<const void>& underWay = state().underWay[_request.file];
    _posting = underWay.lock();
    if (!_posting) underWay = _posting = std::make_shared<const char>();
}

void APIBase::begin() {
    markUnderWay();
    if (takesTurns()) state().turn = weak_from_this();
    _request.isAsync ? showWait() : RequestScreen::setConnecting(true);
}

void APIBase::post() {
    const Settings& settings = Settings::instance();
    http::Form form{.address = CommonConstant::apiURL() + _request.file,
                    .fields = {{"file", _request.file}},
                    .headers = {{"Authorization", "Basic " + Base64::encodeUTFString(settings.basicUser + ":" +
                                                                                     settings.basicPassword)}}};
    if (_isQuiet) form.longest = LONGEST_NOTE;
    for (const auto& [name, value] : _request.urlVariables.members()) form.fields.emplace_back(name, fieldText(value));
    http::post(
        form, [self = shared_from_this()](std::string text) { self->completeHandler(std::move(text)); },
        [self = shared_from_this()](const http::Failure&) { self->failed(); });
}

void APIBase::completeHandler(std::string text) {
    std::vector<std::string> keys = defaultKeys();
    keys.insert(keys.begin(), _key);
    stage::Stage::instance().work([text = std::move(text), iv = Settings::instance().answerVector,
                                   keys = std::move(keys)] { return decryptResponseData(text, iv, keys); },
                                  [self = shared_from_this()](Value answer) { self->received(std::move(answer)); });
}

// What was asked before the player started anew concerns nobody any more, and its token is of no use.
bool APIBase::isOfEarlierGame() const {
    const Value& session = sent("session_id");
    return !session.isNone() && session.text() != state().sessionId &&
           !state().renewedSessions.contains(session.text());
}

// The server knows only the session that was opened meanwhile, also when the answer that named it was lost.
bool APIBase::wasOvertaken() const {
    return status() == StatusCode::UNAUTHORIZED && !takesTurns() && !sent("session_id").isNone() &&
           (sent("session_id").text() != state().sessionId || isUnderWay(START) || state().isSessionDoubtful);
}

void APIBase::received(Value answer) {
    const Ended ended(*this);
    if (isOfEarlierGame()) return;
    _responseData = std::move(answer);
    if (!wasOvertaken()) return checkStatusCode();
    _hasFailed = true;
    const auto again = [self = shared_from_this()] { self->retry(); };
    whenFree(START, unlessDropped([self = shared_from_this(), again] {
                 state().isSessionDoubtful ? self->renew(again) : again();
             }));
}

void APIBase::failed() {
    const Ended ended(*this);
    if (isOfEarlierGame()) return;
    _hasFailed = true;
    // The server may have done the work and named another. Only this request, sent again, can still use its own.
    if (takesTurns()) state().oneTimeToken.clear();
    if (!isUnwanted() && !ioErrorHandler()) showRetryDialog(true);
}

void APIBase::checkStatusCode() {
    const bool isSuccess = status() == StatusCode::OK || status() == StatusCode::NO_CONTENTS;
    if (!isSuccess || !isUsable()) {
        if (isSuccess) _responseData = incomprehensible();
        _hasFailed = true;
        if (!isUnwanted() && !ngStatusProcess()) showFailure();
        return;
    }
    if (isPerhapsCounted()) return completeWithTrueFigures();
    okStatusProcess();
    if (!_completesLater) complete();
}

// The price changed while the answer was on its way, or the data here has been renewed since the request went out, and
// may hold the work, or the data is coming just now. What this one adds or takes off would then be wrong.
bool APIBase::isPerhapsCounted() const {
    return takesTurns() && (!isPriceKept() || isUnderWay(APP_DATA) || _dataVersion != state().dataVersion);
}

// The server's last word stands until its next one has come.
void APIBase::completeWithTrueFigures() {
    UserStatusData& player = UserStatusData::instance();
    const TUserStatusModelData told = player.modelData();
    okStatusProcess();
    player.replaceData(told);
    completeLater();
    // An update that is under way may have asked before the work was done.
    DelayFrameUtil::callWhen([] { return !isUnderWay(APP_DATA) && !isUpdatingData(); },
                             unlessDropped([self = shared_from_this()] { updateData([self] { self->complete(); }); }));
}

void APIBase::complete() {
    Value answer = std::exchange(_responseData, {});
    if (const std::int64_t time = answer["current_time"].toInt64(); time > 0)
        DateUtil::setCurrentTime(static_cast<double>(time));
    if (_request.bringsData) ++state().dataVersion;
    if (_request.completeCallback) _request.completeCallback(answer);
    _posting.reset();
    // Freeing an answer of some megabytes would delay a frame.
    stage::Stage::instance().work([answer = std::move(answer)] { return 0; }, [](int) {});
}

void APIBase::showFailure() {
    switch (status()) {
    case StatusCode::REQUEST_TIMEOUT:
        showRetryDialog(false);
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

bool APIBase::giveUp() {
    if (_isQuiet && _givenUp) std::exchange(_givenUp, nullptr)();
    return _isQuiet;
}

bool APIBase::updateAndRetry() {
    if (_request.bringsData || ++_updates > MOST_UPDATES) return false;
    awaitResend();
    updateData([self = shared_from_this()] {
        if (!self->_wasLost) self->_dataVersion = state().dataVersion; // the work was not done yet
        if (self->isPriceKept()) return self->retry();
        // After a lost answer the work may be done, and the page may be about what is gone.
        self->_wasLost ? RequestScreen::openHome() : RequestScreen::openPageAnew();
    });
    return true;
}

bool APIBase::brings(std::initializer_list<const char*> members) const {
    return std::ranges::none_of(members, [this](const char* name) { return data()[name].toText().empty(); });
}

void APIBase::addToData(const char* name, Value value) {
    Value data = this->data();
    data.set(name, std::move(value));
    _responseData.set("data", std::move(data));
}

void APIBase::makeWay() {
    _posting.reset();
}

bool APIBase::showMessage(std::function<void()> confirmed, bool aboveAll) {
    if (giveUp()) return true;
    RequestScreen::showMessage(message(), std::move(confirmed), aboveAll);
    return true;
}

bool APIBase::showShortage(std::function<void()> confirmed) {
    updateData([self = shared_from_this(), kind = _posting, confirmed] { self->showMessage(confirmed); });
    return true;
}

bool APIBase::showErrorPopup(const RequestScreen::ErrorPopup& popup) {
    if (giveUp()) return true;
    if (popup.buttonLabel.empty()) dropWaiting();
    RequestScreen::showError(textOr(message(), "エラーが発生しました。アプリを再起動して下さい。"), popup);
    return true;
}

bool APIBase::showMaintenance(const char* defaultTitleKey, RequestScreen::Pages pages) {
    if (giveUp()) return true;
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

// Another dialog or a page may sweep the question away unanswered. The request then tries again by itself: its page
// waits for it, and only its answer tells what the server has done and brings the next token.
void APIBase::showRetryDialog(bool locksBars) {
    if (giveUp()) return;
    _wasLost = true;
    awaitResend();
    if (_request.file == START) _awaitsResend = true; // another would end a session that was opened meanwhile
    const auto retryOnce = [self = shared_from_this(), isSpent = std::make_shared<bool>(false)] {
        if (!std::exchange(*isSpent, true)) self->retry();
    };
    const auto question = std::make_shared<const char>(); // lives as long as the dialog, also beneath others
    RequestScreen::askForRetry([retryOnce, question] { retryOnce(); }, locksBars);
    DelayFrameUtil::callWhen(
        [asked = std::weak_ptr(question)] { return asked.expired() && !RequestScreen::isPageChanging(); },
        unlessDropped(retryOnce));
}

// An update request keeps its token and its kind until it is sent again: a second one would pay twice. A poll keeps its
// kind while the data is renewed for it.
void APIBase::awaitResend() {
    if (takesTurns() && state().turn.expired()) state().turn = weak_from_this();
    _awaitsResend = takesTurns() || _request.isAsync;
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
    if (!takesTurns()) urlVariables.set("session_id", sessionId()); // it may have been renewed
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
