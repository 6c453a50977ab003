// Whatever comes over the line, or does not.
#include "client/server/api/battle/unionAttackEnd.h"
#include "client/server/api/rewards/rewards.h"
#include "client/server/api/session/GetMyPageDataAPI.h"
#include "client/server/core/Envelope.h"
#include "client/server/data/UnionStatusData.h"
#include "client/ui/shell/Footer.h"
#include "client/ui/shell/Header.h"
#include "tests/client/server/Player.h"
#include "tests/support/Server.h"

#include <random>

namespace {

class BadLineTest : public PlayerTest {
protected:
    // Everything below works on a player whom both the device and the server know.
    BadLineTest() { signUp(); }

    // Gives 0 to end - 1. The end must not be 0, as it is the divisor.
    std::size_t below(std::size_t end) { return random() % end; }

    // The seed is fixed, so the same draws come in the same order in another run and a failing
    // round can be repeated.
    std::mt19937 random{1};
};

// Draws the troubles at random and plays a player who taps through whatever they lead to.
class LossesTest : public BadLineTest {
protected:
    Trouble trouble() {
        using Line = Trouble::Line;
        // The first entry is no trouble at all, so one draw in 14 lets a request pass unharmed.
        const Trouble troubles[] = {{},
                                    {.status = 401},
                                    {.status = 408},
                                    {.status = 500},
                                    {.status = 503},
                                    {.status = 600},
                                    {.status = 601},
                                    {.status = 602},
                                    {.status = 777},
                                    {.line = Line::Lost},
                                    {.line = Line::Lost, .delay = 20},
                                    {.line = Line::Cut},
                                    {.line = Line::Garbled},
                                    {.line = Line::Foreign}};
        return troubles[below(std::size(troubles))];
    }
    // Answers every dialog until nothing happens any more.
    void tapOn() {
        // Ends after 15 frames at rest in a row with nothing asked. If a dialog or the maintenance
        // page is there at the fifteenth, it is tapped and the count starts again from 0, because
        // the tap may set off new requests.
        for (int quiet = 0; quiet < 15;) {
            hand.frames(1);
            hand.untilIdle();
            quiet = isAtRest() ? quiet + 1 : 0;
            const bool isAsked = DialogController::currentDialog() || PageController::isCurrent("MaintenancePage");
            if (quiet < 15 || !isAsked) continue;
            quiet = 0;
            if (hand.shows("GooglePlay")) {
                hand.tap(stage::Point{568, 475});
            } else if (hand.shows("リトライ") && (below(3) != 0 || !hand.shows("タイトルへ"))) {
                // Where the title is offered too, a retry is chosen two times out of three; where
                // it is not, the retry is the sole choice. It skips the line that notes a
                // surrender, since an answer is still due after it.
                hand.tap("リトライ");
                continue;
            } else {
                hand.tap(hand.shows("タイトルへ") ? "タイトルへ" : "OK");
            }
            // Any tap but a retry may end a request without its answer, so the test no longer
            // insists on the full number.
            hasGivenUp = true;
        }
    }

    bool hasGivenUp = false;
};

TEST_F(LossesTest, SpendNothingTwiceLoseNothingAndLockNobodyOut) {
    // The ids are read once and serve all rounds, since each round marks the server's rows as not
    // received again.
    const int id = UserStatusData::instance().userId();
    const int mission = TUserMissionNoteModel::findone()->user_mission_note_id;
    const std::vector present{TUserPresentBoxModel::findone()->user_present_id};
    const char* const kinds[] = {"receive_mission_bonus", "receive_present", "get_mypage_data", "get_app_data",
                                 "packs/new.zip"};
    // The first failing round ends the loop, so its story is the last one reported.
    for (int round = 0; round < 40 && !HasFailure(); ++round) {
        std::string story = "round " + std::to_string(round);
        // The round before may have ended at the title or with a session of which one side has not
        // heard. A new start puts both on common ground.
        ask<StartAPI>(user());
        world.with([&](auto& game) {
            game.change([&] {
                for (auto& it : game.realm.players.change(id).missions) it.received = 0;
                for (auto& it : game.realm.players.change(id).presents) it.received = 0;
            });
        });
        // In about one round of three there is a new pack to fetch, so that a trouble drawn for
        // its name has something to hit.
        if (below(3) == 0) world.addPack("packs/new.zip", sample::zip({{"item/new", stage::Bytes(5000, 1)}}));
        // Queues 0 to 3 troubles. The same kind may be drawn more than once, and then a retry can
        // run into trouble as well.
        for (std::size_t i = below(4); i > 0; --i) {
            const char* const kind = kinds[below(std::size(kinds))];
            const Trouble it = trouble();
            world.next(kind, it);
            story += std::string(", ") + kind + " " + std::to_string(it.status) + "/" + std::to_string(int(it.line));
        }
        SCOPED_TRACE(story);
        int sent = 0, answers = 0;
        const auto count = [&](const Value&) { ++answers; };
        hasGivenUp = false;
        // A send yields true if the request was accepted, which adds 1. One that is turned away
        // owes no answer and is not counted.
        sent += below(2) ? send<ReceiveMissionBonusAPI>(mission, count) : send<ReceivePresentAPI>(present, count);
        if (below(2)) sent += send<GetMyPageDataAPI>(count);
        tapOn();
        // Equality catches both directions: an answer that got lost and one that was handled
        // twice.
        EXPECT_TRUE(hasGivenUp || answers == sent) << answers << " of " << sent;
        // Failures lock the header, the footer and the whole stage in turn; one lock left behind
        // would shut the player out for good.
        EXPECT_TRUE(Header::instance().touchable() && Footer::instance().touchable() && stage.root()->touchable());

        answers = 0;
        // The comparison below needs fresh data, but troubles left over from the round can hit
        // this request too, and the player may choose the title. So it is sent again until one is
        // answered.
        while (answers == 0) {
            send<GetAppDataAPI>(count);
            tapOn();
        }
        const TUserStatusModelData books = world.with([&](auto& game) { return game.realm.players.find(id)->status; });
        // The stored row and the status object are compared separately with the server's books, as
        // either could be out of step: a reward added twice or a lost one would show here.
        EXPECT_EQ(TUserStatusModel::findone()->gift_orb, books.gift_orb);
        EXPECT_EQ(UserStatusData::instance().gold(), books.gold);
    }
    forgetErrors();
}

// Well written, but members are missing or of another kind, numbers out of range, lists none.
class NonsenseTest : public BadLineTest {
protected:
    // Some of these have the right shape but the wrong content. The map, for one, has the member
    // "up" that master data uses for a list, but with a number in it; 9e300 fits no integer type,
    // and 1 << 62 does not fit 32 bits.
    Value nonsense() {
        const Value values[] = {nullptr,
                                true,
                                -1,
                                9e300,
                                "",
                                "../x",
                                Value::list(),
                                Value::list({1, "2", nullptr}),
                                Value{{"0", 5}, {"up", 3}},
                                std::int64_t{1} << 62,
                                std::string(70'000, 'x')};
        return values[below(std::size(values))];
    }
    // Copies a value and swaps each part it visits for nonsense with a chance of 1 in rarity, the
    // root included. What has been swapped is not entered any further. A rarity of 10 spoils about
    // every tenth part; one of 400 leaves many answers whole. The rarity must not be 0.
    Value changed(const Value& value, std::size_t rarity) {
        if (below(rarity) == 0) return nonsense();
        // A plain value has no members to go through and stays as this copy.
        Value result = value;
        if (value.isList()) {
            // Items are appended, so a list has to begin empty or it would hold the old items and
            // the new ones. Members of a map are set by name and replace those of the copy.
            result = Value::list();
            for (const Value& item : value.items()) result.add(changed(item, rarity));
        } else {
            for (const auto& [name, member] : value.members()) result.set(name, changed(member, rarity));
        }
        return result;
    }
};

// Every request gets the same answer, as it is written here.
class WrittenAnswerTest : public BadLineTest {
protected:
    // May be called repeatedly within a test; the newest answer counts. It is encoded with the
    // common key and not with that of a player.
    void answerWith(const Value& answer) {
        Settings& settings = Settings::instance();
        const std::string body =
            Envelope::encode(answer, settings.answerVector, Envelope::defaultKey(2024, settings.answerKey));
        // The body is captured by value because the server goes on answering after this method has
        // returned. Replacing the server ends the one before, so the address has to be set anew
        // afterwards.
        server.emplace([body](const std::string&) {
            return std::vector{"HTTP/1.1 200 OK\r\nContent-Length: " + std::to_string(body.size()) + "\r\n\r\n" + body};
        });
        settings.apiProduction = server->address();
    }

    // Empty until the first written answer; until then requests go to the usual test server.
    std::optional<Server> server;
};

TEST_F(WrittenAnswerTest, ASuccessThatLacksWhatIsToBeStoredChangesNothing) {
    const TUserBasicModelData before = user();
    const auto never = [](const Value&) { FAIL(); };
    const std::function<void()> start = [&] { send<StartAPI>(std::nullopt, never); };
    // Pairs the data of an answer with the request that gets it. The status is 200 throughout, so
    // nothing but the content can give the failure away. The second and third have all three
    // members, but with a unique_id that is empty or a list.
    const std::pair<Value, std::function<void()>> cases[] = {
        {{}, start},
        {Value{{"session_id", "s"}, {"unique_id", ""}, {"sha1_id", "x"}}, start},
        {Value{{"session_id", "s"}, {"unique_id", Value::list({1})}, {"sha1_id", "x"}}, start},
        {{}, [&] { send<GetAppDataAPI>(never); }},
        {{}, [&] { send<ReceiveMissionBonusAPI>(TUserMissionNoteModel::findone()->user_mission_note_id, never); }},
        {{}, [&] { send<ClearUnionAttackAPI>("a token", never); }}};
    for (const auto& it : cases) {
        answerWith({{"status", 200}, {"data", it.first}});
        it.second();
        hand.until([&] { return hand.shows("通信内容の認識に失敗しました。"); }, "the error");
        tapSoon("タイトルへ");
        hand.until(isAtRest, "the title");
        // A start without a known player registers a new one. Were its broken answer stored, it
        // would replace the identity by which the present player gets back to his game.
        EXPECT_EQ(user().unique_id, before.unique_id);
        EXPECT_EQ(AuthenticateAPIBase::sessionId(), before.session_id);
        EXPECT_EQ(TUserUnitModel::find().size(), 4U);
    }
}

// It would be dated as complete, and no battle could ever be fought here.
TEST_F(WrittenAnswerTest, WhoHasNoMasterDataIsNotSatisfiedWithNone) {
    // Puts the device back to having no master data.
    TUserBasicModel::update({}, {{"current_mst_timestamp", 0}});
    // This answer has a time to be dated with and data that is not empty, so neither of these may
    // be taken as a sign that master data has come.
    answerWith({{"status", 200}, {"current_time", 1'700'000'000}, {"data", Value{{"app_config", Value{{"a", 1}}}}}});
    send<GetMasterDataAPI>([](const Value&) { FAIL(); });
    hand.until([&] { return hand.shows("通信内容の認識に失敗しました。"); }, "the error");
    EXPECT_EQ(user().current_mst_timestamp, 0);
    tapSoon("タイトルへ");
}

TEST_F(WrittenAnswerTest, AMasterWhoIsNewOnThisDeviceLeadsTheUnion) {
    // The leader's id and the user's id arrive together. The player counts as master only if the
    // two new ids are compared with each other, and not the leader's with the id known before.
    answerWith({{"status", 200},
                {"data", Value{{"union_status", Value{{"leader_user_id", 77001}}},
                               {"user_status", Value::list({Value{{"user_id", 77001}}})}}}});
    ask<GetAppDataAPI>();
    EXPECT_EQ(UnionStatusData::instance().status(), UnionStatusData::STATUS_MASTER);
}

TEST_F(NonsenseTest, DoesNoHarm) {
    // Kept in memory because the nonsense may overwrite the stored row, which is put back from
    // here at the end.
    const auto known = std::optional(user());
    const std::string api = Settings::instance().apiProduction, vector = Settings::instance().answerVector;
    const std::string common = Envelope::defaultKey(2024, Settings::instance().answerKey);
    // Each case holds a genuine answer, fetched from the usual test server before the address is
    // changed, and the request to which its spoiled copies are given.
    const struct {
        Value answer;
        std::function<void(APIBase::Callback)> ask;
    } cases[] = {{ask<GetAppDataAPI>(), [](auto done) { send<GetAppDataAPI>(done); }},
                 {ask<GetMyPageDataAPI>(), [](auto done) { send<GetMyPageDataAPI>(done); }},
                 {ask<ReceiveMissionBonusAPI>(TUserMissionNoteModel::findone()->user_mission_note_id),
                  [](auto done) { send<ReceiveMissionBonusAPI>(1, done); }},
                 {ask<StartAPI>(known), [&](auto done) { send<StartAPI>(known, done, done); }}};
    // The server reads this by reference, so one server gives a different answer in each round.
    std::string body;
    Server server([&](const std::string&) {
        return std::vector{"HTTP/1.1 200 OK\r\nContent-Length: " + std::to_string(body.size()) + "\r\n\r\n" + body};
    });
    int stored = 0;
    constexpr int ROUNDS = 100;
    for (int round = 0; round < ROUNDS; ++round) {
        const auto& it = cases[below(std::size(cases))];
        // The rarity lies between 10 and 409, which mixes badly spoiled answers with nearly whole
        // ones.
        Value answer = changed(it.answer, 10 + below(400));
        // Without a good status the content would not be looked at. If the root itself was swapped
        // for something that is no map, it stays so.
        if (answer.isMap()) answer.set("status", 200);
        body = Envelope::encode(answer, vector, common);
        Settings::instance().apiProduction = server.address();
        bool isDone = false;
        it.ask([&](const Value&) { isDone = true; });
        hand.until([&] { return isDone || DialogController::currentDialog(); }, "an end");
        stored += isDone;
        // Drops an error dialog that is still open, so that the next round is not taken for ended
        // by it.
        PageController::reset("SplashPage");
        hand.until(isAtRest, "a page");
    }
    // Both outcomes have to occur. If all were refused, nothing spoiled would ever have reached
    // the storage; if none were, the changes would be too mild to test the refusal.
    EXPECT_TRUE(stored > 0 && stored < ROUNDS);
    forgetErrors();
    // The address comes first, since the two requests below need the real answers. The user's row
    // is then replaced as a whole, and the full data overwrites what nonsense was stored.
    Settings::instance().apiProduction = api;
    TUserBasicModel::delAll();
    TUserBasicModel::replace(*known);
    ask<StartAPI>(known);
    ask<GetAppDataAPI>();
    EXPECT_EQ(UserStatusData::instance().name(), "カノン");
}

} // namespace
