/*
 * Tests how a session begins and what the client tells the server, against the sample world that
 * PlayerTest starts. Most tests send StartAPI through ask or send and then look at the row it
 * leaves in TUserBasicModel. Where a fault is wanted, world.next prepares the coming answer of one
 * endpoint before the request is sent. At the end the base class waits for rest and demands that
 * the world has no complaints, so a test that provokes some must clear them.
 */
#include "client/database/model/device.h"
#include "client/error/ErrorLogger.h"
#include "client/native/adTrack/AdTrackManager.h"
#include "client/native/androidextension/AndroidCapabilities.h"
#include "client/native/androidextension/AndroidExtensionManager.h"
#include "client/native/pushnotification/NotificationManager.h"
#include "client/server/api/session/ExecuteDataMigrationAPI.h"
#include "client/server/core/codes.h"
#include "client/utils/DateUtil.h"
#include "tests/client/server/Player.h"

namespace {

class SessionTest : public PlayerTest {
protected:
    // The number with which the server refuses to start, and nothing else is shown.
    int refusedStart(const std::optional<TUserBasicModelData>& as) {
        // The callback writes into this local, so the function must not return before the answer
        // has come.
        Value refusal;
        EXPECT_TRUE(send<StartAPI>(
            as, nullptr, [&](const Value& answer) { refusal = answer; }, StartAPI::Place::Title));
        hand.until([&] { return !refusal.isNone(); }, "a refusal");
        EXPECT_EQ(DialogController::currentDialog(), nullptr);
        // error_no comes first; if it is 0, the status is given instead. So one function serves
        // both the expired token and the suspended account.
        return refusal["error_no"].toInt32() ? refusal["error_no"].toInt32() : refusal["status"].toInt32();
    }
};

TEST_F(SessionTest, AccountsMoveToAnotherDevice) {
    signUp();
    const std::string mail = "kanon@kane.example", password = "geheim123";
    ask<Change>("put_user_mail_pass", Value{{"mail", mail}, {"pass", password}});
    const std::string player = UserStatusData::instance().userCustomerId();
    // A copy of the old identity, kept because the table is emptied next and the new one has to
    // differ from it.
    const TUserBasicModelData old = user();

    TUserBasicModel::delAll(); // another device
    std::string message;
    EXPECT_TRUE(send<ExecuteDataMigrationAPI>(mail, "falsch123", nullptr, [&](const auto& text) { message = text; }));
    hand.until([&] { return !message.empty(); }, "the refusal");
    EXPECT_EQ(message, "メールアドレスまたはパスワードが違います。");

    // Put there only so that it can vanish: the refused start below must clear this table as well
    // as the basic one.
    TUserTutorialModel::insert({.completed = 1});
    ask<ExecuteDataMigrationAPI>(mail, password);
    // The clock counts in seconds, so this is a little under three hours, enough for the token
    // just received to run out.
    world.moveClock(10'000);
    EXPECT_EQ(refusedStart(user()), ErrorCode::DATA_MIGRATION_TOKEN_TIMEOUT);
    EXPECT_FALSE(TUserBasicModel::findone() || TUserTutorialModel::findone());

    // Moves the account once more, since the refusal wiped the device and the first token is too
    // old. This time the start follows at once. It uses up the token and brings a new sha1_id,
    // while the customer id stays the same.
    ask<ExecuteDataMigrationAPI>(mail, password);
    ask<StartAPI>(user());
    EXPECT_TRUE(user().migration_token.empty());
    EXPECT_NE(user().sha1_id, old.sha1_id);
    ask<GetAppDataAPI>();
    EXPECT_EQ(UserStatusData::instance().userCustomerId(), player);
    EXPECT_EQ(user().mail, mail);
}

TEST_F(SessionTest, ARefusedStartAlwaysTellsThePlayer) {
    const auto [unique_id, sha1_id] = world.login("kayoi");
    TUserBasicModel::insert({.unique_id = unique_id, .sha1_id = sha1_id});
    world.suspend("kayoi", true);
    EXPECT_EQ(refusedStart(user()), StatusCode::FORBIDDEN);
    // Without a callback for the refusal the client itself has to speak, so now the server's words
    // must appear. Above, with a callback, no dialog was allowed.
    EXPECT_TRUE(send<StartAPI>(user()));
    hand.until([&] { return hand.shows("このアカウントは停止されています。"); }, "the server's words");
}

TEST_F(SessionTest, AStartWithoutATimeBeginsOnTheDayOfTheNextAnswer) {
    // Applies to the next answer of start. Without its time the client has no first day yet, so
    // isAnotherDay has nothing to compare and says no.
    world.next("start", {.rewrite = [](const Value& answer) { return without("current_time", answer); }});
    ask<StartAPI>(std::nullopt);
    EXPECT_FALSE(DateUtil::isAnotherDay());
    ask<GetMasterDataAPI>();
    EXPECT_EQ(DateUtil::startDate(), DateUtil::getCurrentDateString());
    // The new day is noticed only when an answer brings it, which is why another request follows
    // before the check.
    world.moveClock(24 * 3600);
    ask<GetMasterDataAPI>();
    EXPECT_TRUE(DateUtil::isAnotherDay());
}

TEST_F(SessionTest, ADeviceWhoseCalendarIsACenturyOffIsServed) {
    // One frame that lasts 80 years, or 2,524,608,000 seconds. That is more than a signed 32-bit
    // number can hold.
    hand.frames(1, 80 * 365.25 * 24 * 3600);
    ask<StartAPI>(std::nullopt);
    EXPECT_NE(user().unique_id, "");
}

TEST_F(SessionTest, ReportsTheDevice) {
    struct Service final : AndroidExtension {
        std::string GetRegistrationId(const std::string& sender) override { return sender == "5" ? "first" : "null"; }
    };
    const auto service = std::make_shared<Service>();
    // The fixture has already started the client, so that run ends first. Platform, properties
    // file and service are then set before start(), so that the new run finds them.
    Run::end();
    Settings::instance().platform = "Linux";
    world.introduce(Settings::instance());
    Settings::instance().propertiesFile = folder.path + "/properties";
    platform<AndroidExtension>() = service;
    start();
    EXPECT_EQ(AndroidExtensionManager::instance().GetRegistrasionId(), "") << "\"null\" is none";
    AndroidExtensionManager::instance().RequestRegistrationId("5");

    AndroidCapabilities& device = AndroidCapabilities::instance();
    EXPECT_FALSE(device.isSuccess());
    ask<StartAPI>(std::nullopt);
    // Three fields in one comparison: null for the device and -1 for the version, as there is no
    // properties file yet, then the id from the service.
    EXPECT_EQ(user().device_info + user().os_version + user().device_token, "null-1first");

    // Mixes all three kinds of line ending and has keys that begin like others, so a key must
    // match as a whole. Of a=b only the a is kept, as the last check shows.
    const std::string text = "ro.build.date.utc=5\r\nro.build.date=Mon\rro.product.device=a=b\n"
                             "ro.build.version.release=13\nro.build.version.release_or_codename=T\n#\n";
    stage::files::write(folder.path + "/properties", stage::Bytes(text.begin(), text.end()));
    device.reload();
    EXPECT_TRUE(device.isSuccess());
    EXPECT_EQ(device.build_date + device.build_date_utc, "Mon5");
    // An id can also arrive later as an event. It replaces the first one, and the next start
    // reports it.
    PushStatus status;
    status.level = "RECIEVE_REGISTRATION_ID";
    status.code = "second";
    service->dispatch(status);
    ask<StartAPI>(user());
    EXPECT_EQ(user().device_info + user().os_version + user().device_token, "a13second");
}

TEST_F(SessionTest, AnotherPlatformReportsTheTokenOfItsNotifier) {
    Settings::instance().platform = "iPhone OS";
    NotificationManager& notices = NotificationManager::manager();
    int told = 0;
    notices.subscribe([&] { ++told; });
    for (const char* const text : {"token", "", "0", "null"}) { // only the first is one
        NotificationToken event;
        event.token = text;
        platform<RemoteNotifier>()->dispatch(event);
    }
    // A token alone calls nobody. The status that follows calls the first subscriber, and the
    // second is called while subscribing, which makes two.
    EXPECT_EQ(told, 0);
    platform<RemoteNotifier>()->dispatch(NotificationStatus{});
    notices.subscribe([&] { ++told; }); // at once, now
    EXPECT_EQ(told, 2);
    // The subscribers hold a reference to a local variable, so they must be gone before the test
    // ends.
    notices.unsubscribe();
    ask<StartAPI>(std::nullopt);
    EXPECT_EQ(user().device_token, "token");
}

TEST_F(SessionTest, ErrorsReachTheServerAndNobodyElse) {
    const auto reported = [&] { return world.with([](auto& game) { return game.clientErrors; }); };
    // The server fails to take the report, once with each status. The player must notice neither:
    // no dialog opens and the title page stays.
    for (const int status : {503, 601}) {
        world.next("send_client_error", {.status = status});
        ErrorLogger::logError(GameError("erster " + std::to_string(status), 1));
        hand.untilIdle();
        hand.frames(1, 2);
        EXPECT_TRUE(PageController::isCurrent("TitlePage") && !DialogController::currentDialog());
    }
    EXPECT_THAT(reported(), testing::IsEmpty());
    ErrorLogger::logError(GameError("zweiter", 2));
    hand.until([&] { return errorLog().empty(); }, "an empty log");
    // Exactly one report arrives, and it carries the earlier error along with the new one. So what
    // could not be sent was kept, and the log empties only after a delivery.
    EXPECT_THAT(reported(),
                testing::ElementsAre(testing::AllOf(testing::HasSubstr("erster 601"), testing::HasSubstr("zweiter"))));
}

TEST_F(SessionTest, SecretsStandInNoLog) {
    // Capturing begins before the sign-up, so that its output is searched too.
    testing::internal::CaptureStderr();
    testing::internal::CaptureStdout();
    signUp();
    // Read after the sign-up, as the ids do not exist before. None may be empty, because an empty
    // text is found in every log and would fail the check.
    const std::vector<std::string> secrets{"geheim123", user().unique_id, user().sha1_id, user().session_id,
                                           Settings::instance().basicPassword};
    for (const auto line : {Trouble::Line::Garbled, Trouble::Line::Lost}) {
        world.next("exec_data_migration", {.line = line});
        send<ExecuteDataMigrationAPI>("a@b.example", "geheim123");
        hand.until([] { return DialogController::currentDialog() != nullptr; }, "the failure");
        hand.frames(20);
        DialogController::closeDialog(0);
        hand.frames(20);
    }
    // This request is under way when the server stops, so a failure in the middle of the
    // connection gets logged as well.
    EXPECT_TRUE(send<Change>("receive_present", Value{{"user_present_id", "1"}}, [](const Value&) {}));
    world.stop();
    hand.untilIdle();
    const std::string logs =
        testing::internal::GetCapturedStderr() + testing::internal::GetCapturedStdout() + errorLog();
    for (const std::string& secret : secrets) EXPECT_THAT(logs, testing::Not(testing::HasSubstr(secret)));
    // The faults were provoked, so the complaints are dropped before TearDown looks for them.
    world.with([](auto& game) { game.complaints.clear(); });
}

TEST_F(SessionTest, MilestonesAreReported) {
    // Writes down the calls in their order: each parameter as name=value with a space, then the
    // tag and the user. A purchase for 120 gives _sku=orb _price=120 3835 K1.
    struct Recorder final : TrackingKit {
        std::string log;
        void addParameter(const std::string& name, const std::string& value) override {
            log += name + "=" + value + " ";
        }
        void sendValue(int tag, const std::string& userId) override { log += std::to_string(tag) + " " + userId; }
    };
    const auto recorder = std::make_shared<Recorder>();
    platform<TrackingKit>() = recorder;
    UserStatusData::instance().setUserCustomerId("K1");
    // A price of 0 leaves out _price, and an unknown scene sends nothing at all.
    const struct {
        std::string_view scene;
        int price;
        const char* log;
    } cases[] = {{AdTrackManager::LTV_PURCHASE, 120, "_sku=orb _price=120 3835 K1"},
                 {AdTrackManager::LTV_PURCHASE, 0, "_sku=orb 3835 K1"},
                 {AdTrackManager::LTV_TUTORIAL_CLEAR, 1, "3834 K1"},
                 {AdTrackManager::LTV_TUTORIAL_NAME_INPUT, 1, "Name=カノン 3847 K1"},
                 {AdTrackManager::LTV_TUTORIAL_ACHIEVEMENT_LV, 1, "Lv=7 3836 K1"},
                 {"other", 1, ""}};
    for (const auto& it : cases) {
        AdTrackManager::instance().sendLtvWithAdid(it.scene, "orb", it.price, "カノン", 7);
        // exchange empties the log while reading it, so each case starts afresh.
        EXPECT_EQ(std::exchange(recorder->log, ""), it.log) << it.scene;
    }
}

} // namespace
