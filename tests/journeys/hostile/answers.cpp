// Whatever the server answers, the player is told or goes on: no crash, no lock and no half-written table, and the next
// start with a sound server puts all right.
//
// By itself it plays each way with a few spoiled answers. The sweep plays it with the sound answer, then with each of
// its places in each form, and finds most under the sanitizers:
//
//     HOSTILE=999 test.journeys.hostile       so many places in one answer; with 1 it takes hours
//     HOSTILE_FROM=40 HOSTILE_ONLY=Lowest     from the fortieth answer of a way on; in one form
#include "client/database/LocalDB.h"
#include "client/database/model/device.h"
#include "client/database/model/player.h"
#include "client/ui/shell/PageController.h"
#include "tests/journeys/hostile/ways.h"
#include "tests/support/Journey.h"

#include <gmock/gmock.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <regex>
#include <set>

using namespace hostile;
using stage::Value;

// A count from outside must not decide how much is allocated.
extern "C" const char* __asan_default_options() { // NOLINT(bugprone-reserved-identifier): the sanitizer's own name
    return "max_allocation_size_mb=256:hard_rss_limit_mb=3000";
}

namespace {

constexpr std::int64_t DURING_A_UNION_BATTLE = 1798344000; // 13:00 in Japan on 27 December 2026

std::size_t fromEnvironment(const char* name, std::size_t usual) {
    const char* const text = std::getenv(name);
    return text ? std::strtoul(text, nullptr, 10) : usual;
}

using Tables = std::map<std::string, std::vector<Value>>;

// Those that change by answers alone.
Tables playersTables() {
    Tables tables;
    for (const char* const name : {"user_unit", "user_deck", "user_evolution_item", "user_box", "user_mission_note",
                                   "user_friend_list", "user_friend_apply", "user_friend_request"}) {
        std::vector<Value>& rows = tables[name];
        for (ARStatement each = LocalDB::model(name)->select(); each.step();) rows.push_back(each.row());
    }
    return tables;
}

// All but the downloads.
void copyStore(const std::filesystem::path& from, const std::filesystem::path& to) {
    namespace fs = std::filesystem;
    for (const auto& entry : std::vector(fs::directory_iterator(to), {}))
        if (entry.path().filename() != "cache") fs::remove_all(entry.path());
    for (const auto& entry : fs::directory_iterator(from))
        if (entry.path().filename() != "cache")
            fs::copy(entry.path(), to / entry.path().filename(), fs::copy_options::recursive);
}

class HostileAnswers : public Journey, public testing::WithParamInterface<std::size_t> {
protected:
    void SetUp() override {
        world.setClock(DURING_A_UNION_BATTLE);
        if (!_way.account.empty())
            world.changePlayer(_way.account, [](sample::Player& it, auto&) {
                it.status.unionTutorialFlg = 1;
                it.status.max_unit += 50;
            });
        if (_way.arrange) _way.arrange(world);
        start();
        if (!_way.account.empty()) {
            become(_way.account);
            if (!_way.bringsMasterData) take({hostile::goHome()});
            world.moveClock(_way.endpoint == "get_app_data" ? sample::DAY : 0); // for a bonus
        }
        copyStore(folder.path, _store.path);
        world.with([this](sample::GameServer& game) { _realm.emplace(game.realm), _time = game.now(); });
    }
    void TearDown() override {
        world.intercept(nullptr);
        Journey::TearDown();
    }

    void tryAFew() {
        constexpr Form MISSHAPEN[] = {Form::Missing, Form::Null, Form::Word, Form::Nested};
        constexpr std::size_t MANY_PLACES = 20;
        const auto playWith = [this](Form form) {
            SCOPED_TRACE(Spoiling({form, {"numbers"}}).text());
            play([form](const Value& answer) { return withNumbers(form, answer); });
        };
        playWith(MISSHAPEN[GetParam() % std::size(MISSHAPEN)]);
        if (_places.size() < MANY_PLACES) return;
        playWith(Form::Highest);
        playWith(Form::Lowest);
    }
    void sweep(std::size_t together) {
        play(nullptr);
        const char* const only = std::getenv("HOSTILE_ONLY");
        const std::vector<Spoiling> all = spoilingsOf(_places, together);
        for (std::size_t i = fromEnvironment("HOSTILE_FROM", 0); i < all.size(); ++i) {
            if (only && !all[i].text().starts_with(only)) continue;
            // Before it is played, since a crash leaves no other word.
            std::cout << "answer " << i << " of " << all.size() << ": " << all[i].text() << std::endl;
            try {
                play([it = all[i]](const Value& answer) { return it.of(answer); });
            } catch (const std::exception& error) {
                ADD_FAILURE() << error.what();
                world.intercept(nullptr);
                killAndStartAgain();
            }
        }
    }

private:
    // With none, the answers stay sound.
    void play(const std::function<Value(const Value&)>& spoiling) {
        beginAnew();
        take({_way.there.begin(), _way.there.end() - 1});
        const Tables before = playersTables();
        _answers = 0;
        world.intercept([this, spoiling](const std::string& endpoint, const sample::Fields&) {
            const auto rewrite = [this, spoiling](const Value& answer) {
                ++_answers;
                if (_isFirstPlay) notePlaces(answer, _places);
                return spoiling ? spoiling(answer) : answer;
            };
            return endpoint == _way.endpoint ? sample::Trouble{.rewrite = rewrite} : sample::Trouble();
        });
        if (spoiling) {
            (void)_player.take(_way.there.back());
            if (_player.isToldOfError() && !_afterSoundAnswer.empty()) expectNothingHalfWritten(before);
            for (const Step& step : _way.onward) (void)_player.take(step);
        } else {
            take({_way.there.back()});
            _afterSoundAnswer = playersTables();
            take(_way.onward);
        }
        world.intercept(nullptr);
        _isFirstPlay = false;
        EXPECT_GT(_answers, 0) << "the way does not lead to its endpoint\n" << hand.tree();
        if (!_player.findTheWayOut()) throw std::runtime_error("there is no way out\n" + hand.tree());
        if (spoiling || _way.endpoint == "send_client_error") {
            forgetErrors();
            // The game may ask for what only the spoiled answer has told it of, and the server complains of that.
            world.with([](auto& game) { game.complaints.clear(); });
        }
        expectAllRightAfterARestart();
    }
    void take(const Steps& steps) {
        _player.rest();
        for (const Step& step : steps)
            if (!_player.take(step)) throw std::runtime_error("stuck at " + step.name + "\n" + hand.tree());
    }
    void beginAnew() {
        if (_player.isAtHome() && !_way.account.empty()) { // much quicker than another start
            PageController::reset();
            _player.rest();
            const LocalDB::Settings settings = LocalDB::settings();
            LocalDB::disconnect();
            copyStore(_store.path, folder.path);
            LocalDB::connect(settings);
        } else {
            copyStore(_store.path, folder.path);
            killAndStartAgain();
        }
        world.with([this](sample::GameServer& game) {
            game.realm = sample::Realm(*_realm);
            game.setClock(_time);
            game.chance.seed(1);
        });
    }
    void expectNothingHalfWritten(const Tables& before) {
        for (const auto& [name, rows] : playersTables())
            EXPECT_TRUE(rows == before.at(name) || rows.size() == _afterSoundAnswer.at(name).size())
                << name << " is left with " << rows.size() << " rows";
    }
    void expectAllRightAfterARestart() {
        killAndStartAgain();
        // A master row is sent once, and a wrong one looks like any other. The title's recovery is there for that.
        if (_way.bringsMasterData) LocalDB::readyDataRestoration();
        const auto tutorial = TUserTutorialModel::findone();
        if (tutorial && tutorial->completed != 0) {
            take({hostile::goHome()});
            // By the protocol, cleared quests are only ever added: one that was told wrongly stays.
            if (_way.endpoint == "get_app_data") {
                EXPECT_FALSE(TUserQuestClearStatusModel::findone({{"mst_quest_id", 0}}));
                expectSameAsServer({"user_quest_clear_status", "user_event_quest_clear_status"});
            } else {
                expectSameAsServer();
            }
        } else {
            take({"画面をタッチしてください"});
            EXPECT_FALSE(_player.isToldOfError()) << hand.tree();
        }
        EXPECT_EQ(forgetErrors(), "");
        EXPECT_THAT(world.with([](auto& game) { return std::exchange(game.complaints, {}); }), testing::IsEmpty());
    }

    const Way& _way = allWays()[GetParam()];
    Player _player{stage};
    Places _places;
    std::atomic<bool> _isFirstPlay = true;
    TemporaryFolder _store;
    std::optional<sample::Realm> _realm;
    std::int64_t _time = 0;
    std::atomic<int> _answers = 0;
    Tables _afterSoundAnswer; // known to the sweep alone
};

TEST_P(HostileAnswers, LeaveAWayOutAndNoHarm) {
    const std::size_t together = fromEnvironment("HOSTILE", 0);
    together > 0 ? sweep(together) : tryAFew();
}

INSTANTIATE_TEST_SUITE_P(To, HostileAnswers, testing::Range<std::size_t>(0, allWays().size()), [](const auto& it) {
    const Way& way = allWays()[it.param];
    return way.endpoint + (way.variant.empty() ? "" : "_" + way.variant);
});

// As its requests spell them.
std::set<std::string> endpointsOfTheClient() {
    const std::regex naming(R"-((?:\.file = |FILE = |APIBase\(\{?)"([a-z_]+)")-");
    std::set<std::string> names;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(SOURCE_FOLDER "/client/server/api")) {
        if (!entry.is_regular_file()) continue;
        std::ifstream code(entry.path());
        std::smatch found;
        for (std::string line; std::getline(code, line);)
            if (std::regex_search(line, found, naming)) names.insert(found[1]);
    }
    return names;
}

TEST(Endpoints, EachHasAWayHereAndAnAnswerInTheSampleWorld) {
    std::set<std::string> answered, reached;
    for (const sample::Feature& feature : sample::allFeatures())
        for (const sample::Endpoint& endpoint : feature.endpoints) answered.insert(endpoint.name);
    for (const Way& way : allWays()) reached.insert(way.endpoint);
    const std::set<std::string> asked = endpointsOfTheClient();
    EXPECT_THAT(reached, testing::ContainerEq(asked));
    EXPECT_THAT(answered, testing::ContainerEq(asked));
}

} // namespace
