// Requests get in each other's way: the player spends, marches and polls while answers are late, lost or refused, the
// session ends, prices move, and questions are answered, left or swept away. Whatever comes of it, client and server
// agree in the end, nothing waits for ever, nothing is paid twice or at another price than was shown, and each request
// has ended once.
//
// A seed gives the same mixtures again, and a failure names it:
//
//     export GTEST_FILTER='*Mixtures*'
//     PLAY_SEED=7 PLAY_ALOUD=1 ./test journeys.hostile         that one, and all that happens
//     PLAY_SEED=100 PLAY_ROUNDS=500 ./test journeys.hostile    so many from that one on
#include "client/base/Settings.h"
#include "client/battleSystem/data/QuestData.h"
#include "client/database/model/friends.h"
#include "client/database/model/player.h"
#include "client/database/model/quests.h"
#include "client/database/model/shop.h"
#include "client/server/api/quest/questEnd.h"
#include "client/server/api/quest/questStart.h"
#include "client/server/api/rewards/rewards.h"
#include "client/server/api/session/GetAppDataAPI.h"
#include "client/server/api/session/GetMyPageDataAPI.h"
#include "client/server/api/shop/shop.h"
#include "client/server/data/UserStatusData.h"
#include "client/ui/shell/CommonPopupDialog.h"
#include "client/ui/shell/ConnectingView.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/shell/LoadingView.h"
#include "client/ui/shell/PageController.h"
#include "stage/loop/Lockstep.h"
#include "tests/journeys/hostile/Player.h"
#include "tests/support/Journey.h"
#include "tests/support/Roamer.h"
#include "tests/support/Server.h"
#include "tests/support/differences.h"
#include "tests/support/outages.h"

#include <fmt/format.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <list>
#include <random>
#include <set>
#include <thread>

using sample::Trouble;
using stage::Lockstep;
using stage::Value;

namespace {

// The way to the game server. Everything on it moves by frames, on the test's own thread: when a request arrives, when
// its answer does, and so which of them overtakes another. Downloads go their own way.
class Line final {
public:
    // How one exchange fares. pass() counts the frames down, before the server hears the request
    // and again before the answer leaves; the trouble is used by both hear() and reply().
    struct Course {
        Trouble trouble;
        int framesThere = 0, framesBack = 0;
    };
    Line(stage::Stage& stage, sample::SampleWorld& world) : _stage(stage), _world(world) {
        // The address can be made only here, since the socket is opened by its own initializer
        // before this body runs.
        address = fmt::format("http://127.0.0.1:{}/", listenOnLoopback(_socket));
    }
    ~Line() {
        for (const Exchange& it : _exchanges) close(it.socket);
        close(_socket);
    }
    Line(const Line&) = delete;
    Line& operator=(const Line&) = delete;

    // Moves each exchange by at most one stage a frame. With 2 frames there and 1 back, it waits
    // in two calls, is heard in the third, waits in the fourth and is answered in the fifth.
    // settle() may append exchanges during the loop; a list keeps the iterator valid, and the new
    // ones still get their turn in this call.
    void pass() {
        settle();
        for (auto it = _exchanges.begin(); it != _exchanges.end();) {
            if (it->course.framesThere-- > 0) {
                ++it;
            } else if (!it->isHeard) {
                it->isHeard = true;
                it->answer = hear(*it);
            } else if (it->course.framesBack-- > 0) {
                ++it;
            } else {
                reply(*it);
                // Erased before settling: the exchange no longer counts as held, so settle() waits
                // until the client has dealt with the answer and what follows from it is in order.
                it = _exchanges.erase(it);
                settle();
            }
        }
    }
    [[nodiscard]] bool isSilent() const { return _exchanges.empty(); }

    std::string address;
    int player = 0;
    std::function<Course(const std::string& endpoint)> course;
    // After each request that has reached the server: what it has cost, in whatever the player has.
    std::function<void(const std::string& endpoint, int cost)> heard;

private:
    // A request held between the client and the server. Its socket stays open until reply() closes
    // it, or the destructor does for those left over.
    struct Exchange {
        int socket = 0;
        std::string endpoint, authorization, form;
        Course course;
        bool isHeard = false;
        std::string answer = {};
    };

    // What can begin or end without the line does so, one thing after another.
    void settle() {
        do {
            // Whatever is under way beyond the exchanges held here can finish by itself, so it is
            // waited for. Without this the threads would decide what comes first, and a seed would
            // not give the same mixture again.
            while (_stage.underWay() > static_cast<int>(_exchanges.size())) {
                std::this_thread::yield();
                _stage.turn();
            }
            _stage.turn();
        } while (Lockstep::letBegin(Lockstep::Kind::Work) || letOut());
    }
    // Lets one waiting transfer begin and stays until it has either reached this socket or ended
    // elsewhere. True means that something has moved, so settle() goes round again.
    bool letOut() {
        if (!Lockstep::letBegin(Lockstep::Kind::Transfer)) return false;
        pollfd caller{_socket, POLLIN, 0};
        while (_stage.underWay() > static_cast<int>(_exchanges.size())) { // a download ends by itself
            // Waits a millisecond at most, so that the condition above is looked at again and a
            // download's end is noticed.
            if (::poll(&caller, 1, 1) <= 0) continue;
            take(accept(_socket, nullptr, nullptr));
            break;
        }
        return true;
    }
    void take(int caller) {
        const std::string end = "\r\n\r\n";
        std::string text;
        // Reads a header's value up to the end of its line. The name must be there, for a missing
        // one is not noticed.
        const auto field = [&](const std::string& name) {
            const std::size_t from = text.find(name + ": ") + name.size() + 2;
            return text.substr(from, text.find('\r', from) - from);
        };
        char piece[4096];
        // The length is asked for only once the blank line has come, as the headers may arrive in
        // pieces. The 4 is the length of that blank line's mark, and what follows it must reach
        // Content-Length.
        while (text.find(end) == text.npos || text.size() < text.find(end) + 4 + std::stoul(field("Content-Length"))) {
            const ssize_t got = recv(caller, piece, sizeof piece, 0);
            if (got <= 0) throw std::runtime_error("half a request");
            text.append(piece, static_cast<std::size_t>(got));
        }
        // The name starts at 6, after "POST /", and ends before the next space at 11, which gives
        // the 5 letters of "start".
        const std::string endpoint = text.substr(6, text.find(' ', 6) - 6); // of "POST /start HTTP/1.1"
        _exchanges.push_back(
            {caller, endpoint, field("Authorization"), text.substr(text.find(end) + 4), course(endpoint)});
    }

    std::string hear(const Exchange& it) {
        // A dead line never reaches the server: nothing is done, nothing is paid and heard is not
        // called. A lost answer is different, since there the work is done and only the reply is
        // missing.
        if (it.course.trouble.line == Trouble::Line::Dead) return "";
        return _world.with([&](sample::GameServer& game) {
            const auto purse = [&] {
                // Works on a copy, and brings stamina up to the present on both sides of the
                // answer, so that what time has given back is not mixed up with what the request
                // took.
                sample::Player now = game.realm.players.get(player);
                sample::recoverStamina(now, game.now());
                const TUserStatusModelData& status = now.status;
                // Bought and given orbs are one sum, so it does not matter which of them a price
                // is taken from.
                return std::array{status.orb + status.gift_orb, status.friend_point, status.medal, status.stamina};
            };
            const auto before = purse();
            const auto answer = game.answer(it.endpoint, it.authorization, it.form, it.course.trouble);
            const auto after = purse();
            int cost = 0;
            // Only losses count, each for itself: 5 orbs spent and 3 medals won cost 5, not 2.
            for (std::size_t i = 0; i < before.size(); ++i) cost += std::max(0, before[i] - after[i]);
            heard(it.endpoint, cost);
            return answer.body;
        });
    }

    static void reply(const Exchange& it) {
        using Kind = Trouble::Line;
        const Kind kind = it.course.trouble.line;
        const std::string body = kind == Kind::Garbled ? "<html>" : it.answer;
        std::string text =
            fmt::format("HTTP/1.1 200 OK\r\nConnection: close\r\nContent-Length: {}\r\n\r\n", body.size());
        // The header still promises the whole body. Of 400 bytes a cut answer sends 100 and then
        // closes, so the client can tell that it is incomplete.
        text += body.substr(0, kind == Kind::Cut ? body.size() / 4 : body.npos);
        // For these two the client sees the connection close without a single byte.
        if (kind == Kind::Lost || kind == Kind::Dead) text.clear();
        for (std::size_t sent = 0; sent < text.size();) {
            // Without MSG_NOSIGNAL, a client that has already hung up would end the test by
            // SIGPIPE.
            const ssize_t count = send(it.socket, text.data() + sent, text.size() - sent, MSG_NOSIGNAL);
            if (count <= 0) break; // nobody waits for it any more
            sent += static_cast<std::size_t>(count);
        }
        close(it.socket);
    }

    stage::Stage& _stage;
    sample::SampleWorld& _world;
    int _socket = socket(AF_INET, SOCK_STREAM, 0);
    std::list<Exchange> _exchanges;
};

// Each round makes random moves over a troubled line, then heals the line, lets everything come to
// rest and compares. An Order follows a request from the moment it is shown or sent: order()
// counts the sending and the answer, noteCost() adds what the server took, and check() weighs them
// against each other. Frames must go through pass() here, since only that moves the line as well.
class Mixtures : public Journey, public testing::WithParamInterface<int> {
protected:
    Mixtures() : Journey(0, true), _random(static_cast<unsigned>(GetParam())) {}
    // This body runs before the members are destroyed, so what still waits is dropped while the
    // line and the lockstep exist.
    ~Mixtures() override { Lockstep::dropWaiting(); }

    void SetUp() override {
        world.seed(static_cast<unsigned>(GetParam()));
        const auto takeVow = [this](sample::Call& call) {
            // Each vow carries its own number, so one that comes twice is the same request carried
            // out twice.
            EXPECT_TRUE(_vows.insert(call.fields.integer("number")).second) << "a vow is taken twice";
            return Value();
        };
        world.with([&](sample::GameServer& game) {
            game.add({.endpoints = {{"exec_vow", sample::Base::Update, {"number"}, takeVow},
                                    {"get_omen", sample::Base::Session, {}, [](sample::Call&) { return Value(); }}}});
        });
        world.changePlayer("otori", [](sample::Player& player, auto&) { player.status.max_unit = 300; });
        // The player gets home before the address is changed below, and the user's number is read
        // only after that.
        goHome("otori");
        _line.course = [this](const std::string& endpoint) { return courseOf(endpoint); };
        _line.heard = [this](const std::string& endpoint, int cost) { noteCost(endpoint, cost); };
        _line.player = UserStatusData::instance().userId();
        Settings::instance().apiProduction = _line.address;
    }

    void playRound() {
        _orders.clear();
        _isCalm = false;
        // Between 12 and 20 moves, each followed by 1 to 21 frames, so that a move often falls
        // between a request and its answer.
        for (int moves = 12 + upTo(8); moves > 0; --moves) {
            move();
            pass(1 + upTo(20));
        }
        // Spares only the requests that go out from now on. Those already on the line keep the
        // trouble they were given, and delays go on in the calm too.
        _isCalm = true;
        note("the line is well again");
        comeToRest();
        check();
        readHome(); // or the player would learn only now that the session has ended
        comeToRest();
        askAfresh();
    }

private:
    // One thing that the player has asked for.
    struct Order {
        // One request as the player knows it, shared with the callbacks that report on it. The
        // endpoint is also how noteCost() finds it.
        std::string endpoint;
        int price = 0; // as it was shown
        // One entry for each time the server took something, so a second entry is a double
        // payment.
        std::vector<int> paid = {};
        int sent = 0, answers = 0, ends = 0;
        // Set only for requests that count their end; for the others ends stays 0 and is not
        // checked.
        bool tellsEnd = false;
    };
    using OrderPtr = std::shared_ptr<Order>;

    // From 0 to most, both included. A plain remainder of mt19937 gives the same numbers for a
    // seed with any standard library, which the distributions of <random> do not promise.
    [[nodiscard]] int upTo(int most) { return static_cast<int>(_random() % static_cast<unsigned>(most + 1)); }
    [[nodiscard]] bool oneIn(int count) { return upTo(count - 1) == 0; }
    template <class List> [[nodiscard]] auto anyOf(const List& list) {
        // The list must not be empty: its last index would be -1, and upTo(-1) divides by zero.
        return list[static_cast<std::size_t>(upTo(static_cast<int>(std::size(list)) - 1))];
    }
    void note(const std::string& what) {
        _story.push_back(fmt::format("{:.2f} {}", _frames / 30.0, what));
        if (std::getenv("PLAY_ALOUD")) std::puts(_story.back().c_str());
    }

    // --- Time and the line ---

    void pass(int frames) {
        for (int i = 0; i < frames; ++i) {
            stage.frame();
            // The server's clock gains a second every 30 frames, the same scale that note()
            // prints: frame 45 reads 1.50.
            if (++_frames % 30 == 0) world.moveClock(1);
            _line.pass();
        }
    }
    Line::Course courseOf(const std::string& endpoint) {
        using Kind = Trouble::Line;
        // After these there is another attempt, or only the title.
        static const std::vector<Trouble> passing{{.status = 408},     {.status = 601},      {.status = 602},
                                                  {.line = Kind::Cut}, {.line = Kind::Lost}, {.line = Kind::Lost},
                                                  {.line = Kind::Dead}},
            grave{{.status = 401}, {.status = 500}, {.status = 503}, {.line = Kind::Garbled}, {.line = Kind::Foreign}};
        Line::Course course;
        // In the calm nothing goes wrong. Otherwise one request in three meets trouble, or one in
        // two for "start", and one trouble in six is grave: for most endpoints that is 1 in 18.
        if (!_isCalm && oneIn(endpoint == "start" ? 2 : 3)) course.trouble = anyOf(oneIn(6) ? grave : passing);
        if (oneIn(2)) course.framesThere = upTo(15);
        if (oneIn(2)) course.framesBack = upTo(30);
        note(fmt::format("    {} goes out: {}/{}, {} and {} frames", endpoint, course.trouble.status,
                         static_cast<int>(course.trouble.line), course.framesThere, course.framesBack));
        return course;
    }
    void noteCost(const std::string& endpoint, int cost) {
        note(fmt::format("    {} is heard{}", endpoint, cost > 0 ? fmt::format(" and costs {}", cost) : ""));
        if (cost == 0) return;
        // Takes the first order with this name. That is enough because buy() allows an endpoint
        // only once a round, and a request without a cost has returned above.
        const auto order = std::ranges::find(_orders, endpoint, [](const OrderPtr& it) { return it->endpoint; });
        ASSERT_NE(order, _orders.end()) << "nobody has asked for " << endpoint;
        (*order)->paid.push_back(cost);
    }

    // --- What is asked for ---

    using Send = std::function<bool(APIBase::Callback)>;
    void order(const OrderPtr& it, const Send& send, const APIBase::Callback& then = nullptr) {
        // The callback holds a share of the order. As long as the client keeps it, the count of
        // owners stays above one, and check() sees that the request is not over.
        const bool isSent = send([=, this](const Value& answer) {
            ++it->answers;
            note("    " + it->endpoint + " is answered");
            if (then) then(answer);
        });
        it->sent += isSent;
        note(it->endpoint + (isSent ? " is asked for" : " cannot be asked for"));
    }
    OrderPtr newOrder(const std::string& endpoint, int price = 0) {
        return _orders.emplace_back(std::make_shared<Order>(endpoint, price));
    }
    [[nodiscard]] bool isNew(const std::string& endpoint) const {
        return std::ranges::none_of(_orders, [&](const OrderPtr& it) { return it->endpoint == endpoint; });
    }
    // The question stays open until the answer comes, and prices may move behind it.
    void buy(const std::string& endpoint, int price, const Send& send, const APIBase::Callback& then = nullptr) {
        // One question for each endpoint in a round, even if the first was swept away unanswered;
        // otherwise a cost could not be matched with its price.
        if (!isNew(endpoint)) return;
        note(fmt::format("is shown {} for {}", endpoint, price));
        // Remembers the page on which the question was put. If that page is gone when the answer
        // comes, the dialogs then open belong to something else and are left alone.
        const auto bought = [=, page = PageController::currentPage()->life()](const Value& answer) {
            if (!page.over()) DialogController::closeAll();
            if (then) then(answer);
        };
        // The order is made in the capture, so when the question is shown and not when it is
        // agreed to. Its price is therefore the one the player saw, whatever happens to prices
        // before the tap.
        DialogController::addDialog<CommonConfirmDialog>(
            {.body = "支払いますか",
             .yesCallback = [=, this, it = newOrder(endpoint, price)] { order(it, send, bought); }});
    }

    // What has no price and no page.
    template <class Base> class Plain final : public Base {
    public:
        Plain(const std::string& file, const Value& fields, const OrderPtr& order, APIBase::Callback done, bool isAsync)
            : Base({.file = file,
                    .urlVariables = fields,
                    .completeCallback = std::move(done),
                    .isAsync = isAsync,
                    .endCallback = [order] { ++order->ends; }}) {}
    };
    template <class Base> void askPlainly(const std::string& endpoint, const Value& fields, bool isAsync) {
        const OrderPtr it = newOrder(endpoint);
        // Set before sending, so that check() expects exactly one end for each time it was sent.
        it->tellsEnd = true;
        order(it,
              [&](const APIBase::Callback& done) { return send<Plain<Base>>(endpoint, fields, it, done, isAsync); });
    }
    void vow() { askPlainly<UpdateRequestAPIBase>("exec_vow", {{"number", ++_lastVow}}, false); }
    void seekOmen(bool isPoll = false) { askPlainly<AuthenticateAPIBase>("get_omen", {}, isPoll); }

    void draw() {
        const MGachaModelData row = anyOf(MGachaModel::find());
        // A rare draw is always a single one; the others are 1 to 5. With 200 an item, 3 of them
        // are shown for 600.
        const int count = row.gacha_type == MGachaModel::GACHA_TYPE_RARE ? 1 : 1 + upTo(4);
        buy("exec_gacha", row.require_item_num * count,
            [=](const auto& done) { return send<ExecuteGachaAPI>(row, count, done); });
    }
    void exchange() {
        const MMedalShopItemModelData row = anyOf(MMedalShopItemModel::find());
        buy("exec_medal_item", row.medal_num,
            [=](const auto& done) { return send<ExecMedalItemAPI>(row, done, nullptr); });
    }
    void recover() {
        buy("exec_item_stamina_recover", 1, [](const auto& done) { return send<ExecuteItemStaminaRecoverAPI>(done); });
    }
    void extendBox() {
        buy("exec_item_box_extend", 1, [](const auto& done) { return send<ExecuteItemBoxExtendAPI>(done); });
    }
    void receiveBonus() {
        const auto missions = TUserMissionNoteModel::find({{"received", 0}});
        // Nothing left to receive means no order at all, and keeps anyOf() from an empty list.
        if (missions.empty()) return;
        order(newOrder("receive_mission_bonus"), [id = anyOf(missions).user_mission_note_id](const auto& done) {
            return send<ReceiveMissionBonusAPI>(id, done);
        });
    }
    void receivePresent() {
        const auto presents = TUserPresentBoxModel::find();
        if (presents.empty()) return;
        order(newOrder("receive_present"), [id = anyOf(presents).user_present_id](const auto& done) {
            return send<ReceivePresentAPI>(std::vector{id}, done);
        });
    }
    void march() {
        MQuestModelData row = MQuestModel::findone({{"mst_quest_id", 11}}).value();
        // The cost in force now replaces that of the row, as it is both shown and later compared
        // with what the server takes.
        row.stamina_cost = ChosenQuest{row}.staminaCostNow().value();
        const int helper = TUserFriendListModel::findone()->user_id, deck = TUserDeckModel::findone()->user_deck_id;
        buy(
            "start_quest", row.stamina_cost,
            [=](const auto& done) { return send<StartQuestAPI>(ChosenQuest{row}, helper, deck, done); },
            [=, this](const Value& answer) { _quest = StartQuestAPI::questIn(answer, ChosenQuest{row}); });
    }
    void endMarch() {
        if (!_quest) return march();
        // move() saw the home page before the first of two errands, and that one may have put a
        // question since.
        if (DialogController::currentDialog()) return; // nobody ends a quest while he is asked about it
        const auto quest = _quest;
        if (oneIn(4)) {
            // The closure shares the quest, so it is still there if the player agrees after _quest
            // has been dropped. The number grows with each question, so no two continues share
            // one.
            buy("retry_quest", 1, [quest, number = ++_continues](const auto& done) {
                return send<RetryQuestAPI>(quest->questToken, number, done);
            });
        } else if (oneIn(4)) {
            order(newOrder("giveup_quest"),
                  [=](const auto& done) { return send<GiveUpQuestAPI>(quest->questToken, 1, done); });
            // Dropped as soon as the end is asked for, whatever becomes of the request, so no
            // quest is given up or cleared by two orders.
            _quest = nullptr;
        } else {
            order(newOrder("clear_quest"), [=](const auto& done) { return send<ClearQuestAPI>(*quest, done); });
            _quest = nullptr;
        }
    }
    void readHome() {
        order(newOrder("get_mypage_data"), [](const auto& done) { return send<GetMyPageDataAPI>(done); });
    }
    void readAll() {
        order(newOrder("get_app_data"), [](const auto& done) { return send<GetAppDataAPI>(done); });
    }

    // --- What happens ---

    void move() {
        // Comes before the look at the page, so vows and polls also go out behind dialogs and page
        // changes.
        if (oneIn(3)) oneIn(2) ? vow() : seekOmen(true);
        if (oneIn(30)) {
            note("the session ends");
            world.with([this](sample::GameServer& game) { game.open(_line.player); });
        }
        if (oneIn(8)) {
            note("prices move");
            changePrices(world, oneIn(2) ? 1 : -1);
        }
        if (!_player.isAtHome()) return react();
        for (int count = 1 + upTo(1); count > 0; --count) setOut();
    }
    void setOut() {
        using Errand = void (Mixtures::*)();
        static constexpr Errand errands[] = {&Mixtures::draw,      &Mixtures::exchange,     &Mixtures::recover,
                                             &Mixtures::extendBox, &Mixtures::receiveBonus, &Mixtures::receivePresent,
                                             &Mixtures::march,     &Mixtures::endMarch,     &Mixtures::readHome,
                                             &Mixtures::readAll};
        // One in ten is a vow and one in ten an omen; the ten errands share the rest, 8 in 100
        // each.
        switch (upTo(9)) {
        case 0:
            return vow();
        case 1:
            return seekOmen();
        default:
            (this->*anyOf(errands))();
        }
    }
    // To whatever covers the home page.
    void react() {
        const bool isStill = !DialogController::isExecuting() && !PageController::isExecuting() &&
                             !ConnectingView::instance().isShowing() && !LoadingView::instance().isShowing();
        // A tap during a change could miss or hit the wrong thing, so this turn is let go by and a
        // later one reacts.
        if (!isStill) return;
        if (hand.shows("リトライ")) {
            // In the calm the player always tries again, or the round might not end. Before that,
            // leaving, a dialog and a page have one chance in ten each.
            const int choice = _isCalm ? 9 : upTo(9);
            if (choice == 0) {
                note("leaves for the title");
                _player.tryToTap("タイトルへ");
            } else if (choice == 1) {
                note("a dialog takes the question's place");
                DialogController::addDialog<CommonAlertDialog>({.body = "お知らせ"}, {.stackFlag = false});
            } else if (choice == 2) {
                note("a page takes the question's place");
                PageController::addPage("ShopPage");
            } else {
                note("tries again");
                _player.tryToTap("リトライ");
            }
        } else if (hand.shows("支払いますか")) {
            if (hand.canTap("はい")) note("agrees");
            _player.tryToTap("はい");
        } else {
            note("goes on");
            // Makes one attempt directly. Player::take() would rest after it, and the frames of
            // that rest do not move the line, so an answer held there would not come.
            const hostile::Step home = hostile::goHome();
            (void)home.attempt(_player);
        }
    }

    // --- What has to hold ---

    void comeToRest() {
        // At rest means 20 frames in a row at home with an empty line; 3600 frames, two minutes at
        // 30 a second, are the limit. Home alone is not enough, as a poll may still be out while
        // the page looks quiet.
        constexpr int CALM = 20, LIMIT = 120 * 30;
        for (int calm = 0, frames = 0; calm < CALM; ++frames) {
            if (frames > LIMIT) throw std::runtime_error("it never comes to rest");
            pass(1);
            calm = _player.isAtHome() && _line.isSilent() ? calm + 1 : 0;
            // Reacts twice a second at most, which leaves each touch some frames to take effect.
            if (frames % 15 == 14 && !_player.isAtHome()) react();
        }
    }
    void check(const std::vector<std::string>& except = LAGGING_TABLES) {
        for (const OrderPtr& it : _orders) {
            SCOPED_TRACE(it->endpoint);
            // The list itself is the one owner; a second would be a callback that the client still
            // keeps.
            EXPECT_EQ(it.use_count(), 1) << "it is still under way";
            EXPECT_TRUE(!it->tellsEnd || it->ends == it->sent) << it->ends << " ends of " << it->sent;
            EXPECT_LE(it->answers, 1);
            EXPECT_LE(it->paid.size(), 1U) << "it was paid more than once";
            // For a priced order an answer must come with a payment. The reverse is allowed: paid
            // but unanswered is what a lost reply leaves behind.
            EXPECT_TRUE(it->price == 0 || it->answers == 0 || !it->paid.empty()) << "an answer without the work";
            for (const int paid : it->paid) EXPECT_EQ(paid, it->price) << "the player was shown another price";
        }
        expectSameAsServer(except);
    }
    void askAfresh() {
        _orders.clear();
        // All four go out without waiting for each other, and the poll follows alone. The line is
        // well by now, so each must have its one answer, which shows that nothing from the round
        // blocks later requests.
        readHome(), readAll(), vow(), seekOmen();
        comeToRest();
        seekOmen(true);
        comeToRest();
        for (const OrderPtr& it : _orders) EXPECT_EQ(it->answers, 1) << it->endpoint << " has no answer";
        // The whole data has just been read again, so no table is excused this time.
        check({});
    }

protected:
    [[nodiscard]] std::string story() const {
        std::string lines;
        for (const std::string& line : _story) lines += line + "\n";
        return lines;
    }

private:
    // Declared before the line, so it is there before the first transfer can wait and is destroyed
    // after the line.
    Lockstep _lockstep;
    Line _line{stage, world};
    hostile::Player _player{stage};
    std::mt19937 _random;
    // True from the start, so what goes out before the first round meets no trouble.
    bool _isCalm = true;
    int _frames = 0;
    std::vector<OrderPtr> _orders; // of this round
    int _lastVow = 0;
    std::set<int> _vows; // that the server has taken
    // Set by the answer to a march and kept from round to round, so a quest may be ended in a
    // later round than the one it began in.
    std::shared_ptr<QuestData> _quest;
    int _continues = 0;
    std::vector<std::string> _story;
};

TEST_P(Mixtures, EndWell) {
    constexpr int ROUNDS = 4;
    try {
        // The rounds share one client and one server, so each starts from what the last has left.
        // The first failure stops them, while the end of the story still shows its cause.
        for (int round = 0; round < ROUNDS && !HasFailure(); ++round) playRound();
    } catch (const std::exception& error) {
        // Being stuck counts as a failure like any other, so that the seed and the story are still
        // printed below.
        ADD_FAILURE() << error.what();
    }
    if (HasFailure()) ADD_FAILURE() << "PLAY_SEED=" << GetParam() << ", after this:\n" << story();
}

const int firstSeed = fromEnvironment("PLAY_SEED", 1);
// The range leaves out its end: 100 with 500 plays the seeds 100 to 599, and without either
// variable 1 to 8 are played. PLAY_ROUNDS counts seeds, not the rounds within one.
INSTANTIATE_TEST_SUITE_P(Seed, Mixtures,
                         testing::Range(firstSeed,
                                        firstSeed + fromEnvironment("PLAY_ROUNDS", std::getenv("PLAY_SEED") ? 1 : 8)),
                         testing::PrintToStringParamName());

} // namespace
