// One request to the game server. An endpoint is a class that says what only it knows: its name and fields, what a
// success changes here, and the failures that it expects.
//
//     // Puts units up for sale.
//     class ExecuteSellUnitAPI final : public UpdateRequestAPIBase {
//     public:
//         ExecuteSellUnitAPI(const std::vector<int>& ids, Callback completed, std::function<void()> refused)
//             : UpdateRequestAPIBase({.file = "exec_sell_unit",
//                                     .urlVariables = {{"user_unit_ids", Value::list({ids.begin(), ids.end()})}},
//                                     .completeCallback = std::move(completed)}),
//               _errorCallback(std::move(refused)) {}
//
//     private:
//         bool isUsable() const override { return brings({"gold"}); }
//         void okStatusProcess() override {
//             TUserUnitModel::del({{"user_unit_id", sent("user_unit_ids")}});
//             UserStatusData::instance().setGold(data()["gold"].toInt32());
//         }
//         bool ngStatusProcess() override {
//             if (errorNo() != ErrorCode::LOCKED_UNIT_NOT_SALE) return false; // as with every other request
//             if (_errorCallback) _errorCallback();
//             return showMessage();
//         }
//
//         std::function<void()> _errorCallback;
//     };
//
//     send<ExecuteSellUnitAPI>(ids, whileAlive([this](const Value& answer) { … }), …);
//
// All else is done once for all of them: the session, the cipher, the overlay while the player waits, one request of a
// kind at a time, update requests one after another, the ways out of every failure, and sending again what may have
// been lost. Nothing here is ever logged: fields and answers hold passwords and keys.
#pragma once

#include "client/server/core/Errand.h"
#include "client/server/core/RequestScreen.h"
#include "stage/base/Retired.h"
#include "stage/data/Value.h"

#include <initializer_list>

class APIBase : public Errand {
public:
    // Takes the whole answer. Nobody else keeps it.
    using Callback = std::function<void(const stage::Value& answer)>;

    enum class Renews { Nothing, Data, Session }; // what others wait for when the server calls theirs old

    struct Request {
        std::string file;                 // the endpoint's name
        stage::Value urlVariables = {};   // its fields; a list is sent with commas between its items
        Callback completeCallback = {};   // on success, when everything has been stored
        bool isAsync = false;             // no overlay: the player goes on. Failures are shown all the same
        bool hasCheckDateChanged = false; // refused on another day than the one on which the session began
        bool mayOverlap = false;          // can be sent while an earlier one of its kind is under way
        Renews renews = Renews::Nothing;
        int longest = 0; // seconds for the whole exchange; 0: for as long as it goes on
        // Called once when the request is over, however it ended: answered, refused, given up or dropped. When
        // `completeCallback` has not been called before, nothing came of it.
        std::function<void()> endCallback = {};
    };

    virtual ~APIBase();

    // False when it cannot be sent: one of its kind is under way (`whenFree` waits for that), another day has begun, or
    // there is no account. Then nothing is called back. An update request may have to wait for its turn, and is under
    // way meanwhile.
    bool send();
    // The same request once more, while the player is asked or something is renewed; else it does nothing.
    void retry();

    // On the way to the title: whatever waits for its turn, an answer of the player's, or fresh data never goes out.
    static void dropWaiting();

protected:
    enum class Base { Open, Session, Update }; // as the three classes below
    explicit APIBase(Request request, Base base = Base::Open);

    // --- What an endpoint says ---
    // Whether a success holds all that is to be stored. If not, nothing is stored and it fails as an answer that cannot
    // be read.
    [[nodiscard]] virtual bool isUsable() const { return true; }
    virtual void okStatusProcess() {} // what a success changes here, before the caller hears of it
    // Of what costs something: whether the price that the player was asked holds, by the data here. It goes out at that
    // price or not at all: else the question closes, and its page is built anew.
    [[nodiscard]] virtual bool isPriceKept() const { return true; }
    // An answer that is no success, also for old data or maintenance; and none at all. Both say whether the endpoint
    // has dealt with that: then the request is over, unless it tries again. If not, the player is shown the way out.
    virtual bool ngStatusProcess() { return false; }
    virtual bool ioErrorHandler() { return false; }

    // --- What it may ask ---
    [[nodiscard]] const stage::Value& answer() const { return _responseData; }
    [[nodiscard]] const stage::Value& data() const { return _responseData["data"]; }
    [[nodiscard]] int status() const { return _responseData["status"].toInt32(); }
    [[nodiscard]] int errorNo() const { return _responseData["error_no"].toInt32(); }
    [[nodiscard]] std::string message() const { return _responseData["message"].toText(); }
    [[nodiscard]] const stage::Value& sent(const char* field) const { return _request.urlVariables[field]; }
    [[nodiscard]] bool isAsync() const { return _request.isAsync; }
    [[nodiscard]] bool isResent() const { return _isResent; } // an earlier answer may have been lost
    // Whether `data` has all of these, each a number or a text that is not empty.
    [[nodiscard]] bool brings(std::initializer_list<const char*> members) const;
    [[nodiscard]] bool bringsAnything() const { return !data().members().empty(); }

    // --- What it may do ---
    void addToData(const char* name, stage::Value value); // for the caller, who takes the whole answer
    using Errand::makeWay;                                // before its callbacks, which may then send another
    // For an endpoint whose processing takes longer than one frame may: said in `okStatusProcess`, it calls `complete`
    // itself. Until then it counts as under way.
    void completeLater() { enter(Step::Storing); }
    void complete();
    using Errand::dropSession; // when another game begins: no answer to the last one counts any more

    // --- What it may do about a failure. Each answers that this has been dealt with. ---
    // The server's own words, in place of all open dialogs. "OK" closes them, or calls this instead.
    bool showMessage(std::function<void()> confirmed = nullptr, bool aboveAll = false);
    // The same once the player's data is the server's: for a refusal that shows it to be wrong.
    bool showShortage(std::function<void()> confirmed = nullptr);
    // The common ways out, for an endpoint that wants them a little different.
    bool showErrorPopup(const RequestScreen::ErrorPopup& popup = {});
    bool showMaintenance(const char* defaultTitleKey = "メンテナンス",
                         RequestScreen::Pages pages = RequestScreen::Pages::Close);
    bool showBadVersion(bool aboveAll = true);
    // For what is refused because the data here is old: renews that and tries again. False when it has not helped.
    bool updateAndRetry();
    // For a refusal that passes by itself: tries again without a question. The endpoint counts how often. Meanwhile it
    // is under way, with its overlay. Not for an update request: the same token would bring the same refusal.
    bool retryAfter(double milliseconds);

    // --- For the bases below ---
    virtual bool identify(stage::Value& /*urlVariables*/) { return true; } // false: it cannot be sent
    virtual bool refresh(stage::Value& /*urlVariables*/) { return true; }  // before it is sent again
    virtual void checkStatusCode();

    std::string _key; // of the answer; empty: the one for everybody

private:
    class Handling;
    using Errand::enter; // not for endpoints: a step without what leads on from it ends the request unseen

    bool setOut();
    void setOutAgain();
    void waitForTurn();
    void goOnLine();
    void completeHandler(std::string text);
    void received(stage::Value answer);
    void failed();
    void askForRetry(bool locksBars);
    void showFailure();

    [[nodiscard]] bool mayRenew() { return ++_renewals <= MOST_RENEWALS; }
    [[nodiscard]] std::function<void()> onceRenewed(std::function<void()> goOn); // enters `Renewing`
    [[nodiscard]] bool mayAnswer() const;
    void renewSessionFirst(const std::string& earlier);
    [[nodiscard]] bool isOfLostSession() const;
    [[nodiscard]] bool isPerhapsCounted() const;
    void completeWithFreshData();

    static constexpr int MOST_RENEWALS = 3; // a server that is never satisfied would hold the player for ever

    Request _request;
    stage::Value _responseData;
    bool _hasSetOut = false, _isResent = false;
    bool _wasLost = false; // an answer, so the work may be done
    int _renewals = 0;     // of the session and of the data, for this request
    int _dataVersion = 0;  // the last one before the work can have been done
};

// A request inside a session. It says which data the client has, and is answered with the player's own key.
class AuthenticateAPIBase : public APIBase {
public:
    [[nodiscard]] static std::string& sessionId(); // of this run

protected:
    explicit AuthenticateAPIBase(Request request, Base base = Base::Session) : APIBase(std::move(request), base) {}
    bool identify(stage::Value& urlVariables) override;
    bool refresh(stage::Value& urlVariables) override;
};

// A request that changes something on the server. It carries a token that serves once: sent again after its answer was
// lost, it has no second effect. Each answer brings the next token, so these requests go out one after another.
class UpdateRequestAPIBase : public AuthenticateAPIBase {
public:
    // For the next one. Empty when the answer that named it was lost: then a new session brings one first.
    [[nodiscard]] static std::string& oneTimeToken();

protected:
    explicit UpdateRequestAPIBase(Request request) : AuthenticateAPIBase(std::move(request), Base::Update) {}
    bool identify(stage::Value& urlVariables) override;
    void checkStatusCode() override;
};

// Answers as `APIBase::send` does.
template <class API, class... Args> bool send(Args&&... args) {
    return stage::make<API>(std::forward<Args>(args)...)->send();
}
