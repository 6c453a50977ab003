/*
 * Drives the way from the title to the home page for new and known players, including the troubles
 * that can come between. `world.next` prepares one trouble for the next request of a name, taps
 * lead the game into it, and the test then follows the words on the screen until home or the title
 * is reached. Because a trouble is used up by that request, trying again succeeds. The final
 * checks compare the client's tables, its files and the server's accounts. Tests that provoke
 * errors on purpose end with `forgetErrors`.
 */
#include "app/Newcomer.h"
#include "client/base/ApplicationConfig.h"
#include "client/battleSystem/data/QuestData.h"
#include "client/core/Vantor.h"
#include "client/database/model/device.h"
#include "client/database/model/player.h"
#include "client/database/model/units.h"
#include "client/server/api/session/GetAppDataAPI.h"
#include "client/server/core/codes.h"
#include "client/server/data/UserStatusData.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/shell/PageController.h"
#include "stage/data/files.h"
#include "stage/loop/Lockstep.h"
#include "stage/system/System.h"
#include "tests/support/Journey.h"
#include "tests/support/damage.h"

using sample::Trouble;

namespace {

std::size_t accounts(sample::SampleWorld& world) {
    return world.with([](auto& game) { return std::distance(game.realm.players.begin(), game.realm.players.end()); });
}

// With pictures of every page on the way.
class NewPlayer : public PicturedJourney {
protected:
    void type(stage::Point field, std::string_view text) {
        rest();
        // `field.x` counts from the middle of the stage, so one point serves both widths: 150
        // becomes 630 at 960 and 718 at 1136.
        hand.tap({stage.width() / 2 + field.x, field.y});
        hand.untilIdle();
        hand.type(text);
        goBack(); // puts the keyboard away
    }
};
AT_BOTH_WIDTHS(NewPlayer);

TEST_P(NewPlayer, SignsUpOnceWhateverComesBetween) {
    Vantor::start();
    hand.until([] { return PageController::isCurrent("SplashPage"); }, "the first page");
    hand.frames(30);
    pictureNow("splash");
    waitFor("画面をタッチしてください");
    picture("title");

    tap("画面をタッチしてください");
    picture("terms");
    tap("同意しない");
    tap("画面をタッチしてください");
    tap("同意する");
    picture("begin");
    tap("はじめてプレイする");
    picture("name");
    // Taken before the first "OK", so that the number can prove that an empty name registers
    // nobody and that the whole detour registers exactly one account.
    const std::size_t before = accounts(world);
    tap("OK");
    hand.until([] { return DialogController::currentDialog() != nullptr; }, "the request for a name");
    EXPECT_EQ(accounts(world), before);
    tap("OK");
    tap("お任せ");
    world.next("start", {.status = StatusCode::FORBIDDEN, .message = "いまは登録できません。"});
    tap("OK");
    waitFor("いまは登録できません。");
    tap("OK");
    // This time "start" goes through, so the account exists already when its name is refused.
    // Later attempts must name this account and not register another.
    world.next("chg_tutorial_data", {.error_no = ErrorCode::NG_WORD_INPUT, .message = "その名前は使えません。"});
    tap("OK");
    waitFor("その名前は使えません。");
    tap("OK");

    // Not today, then. Somebody without a name is asked for it again.
    rest();
    PageController::reset();
    tap("画面をタッチしてください");
    waitFor("名前を入力してください。");
    type({150, 280}, "みなと");
    picture("named");
    // The client cannot know whether the name has arrived. It sends it again, and that must lead
    // neither to a second account nor to another name.
    loseNextAnswer("chg_tutorial_data");
    tap("OK");
    tap("リトライ");
    Newcomer(stage).playUntil([&] { return hand.shows("チュートリアルを突破しました！"); }, "the welcome");
    EXPECT_EQ(accounts(world), before + 1);
    const int id = UserStatusData::instance().userId();
    EXPECT_EQ(world.with([&](auto& game) { return game.realm.players.find(id)->status.name; }), "みなと");
}

TEST_P(NewPlayer, BringsAnAccountAlong) {
    start();
    tap("画面をタッチしてください");
    tap("同意する");
    tap("以前のデータを");
    picture("migration");
    const stage::Point mail{150, 268}, password{150, 376};
    tap("ログイン");
    waitFor("メールアドレスを入力してください。");
    tap("OK");
    type(mail, "kayoi@kane.example");
    // A password that does not belong to this address; afterwards only the password is typed
    // again, as the address stays in its field.
    type(password, "dongdong");
    picture("migration-typed");
    tap("ログイン");
    waitFor("メールアドレスまたはパスワードが違います。");
    tap("OK");
    type(password, "dingdong");
    tap("ログイン");
    waitFor("復帰ログインが完了しました。");

    // An hour passes between the login and its confirmation, which must make the take-over expire
    // and bring the player back to the same form.
    world.moveClock(3600); // too late
    tap("OK");
    waitFor("引き継ぎの有効期限が切れました。もう一度お試しください。");
    tap("OK");
    type(password, "dingdong");
    tap("ログイン");
    tap("OK");
    waitFor("ログインボーナス");
    picture("bonus");
    tap("OK");
    waitFor("ホーム");
    rest();
    EXPECT_FALSE(hand.shows("チュートリアルを突破しました！"));
    EXPECT_EQ(UserStatusData::instance().name(), "かよい");
}

class KnownPlayer : public Journey {
protected:
    void addPacks(int count) {
        for (int i = 0; i < count; ++i)
            world.addPack("new" + std::to_string(i) + ".zip", sample::zip({{"new" + std::to_string(i), {1, 2, 3}}}));
    }
};

TEST_F(KnownPlayer, GetsWhatIsNewOnTheWayHome) {
    goHome("hajime");
    tap("閉じる");
    tap("myPage_icon_news");
    tap("閉じる");
    rest();
    goBack();
    tap("はい");
    waitFor("画面をタッチしてください");

    // The game is closed until the next day.
    killAndStartAgain();
    // The new day brings the login bonus and the report about the helper; the packs make the same
    // login pass through the download.
    world.moveClock(24 * 3600);
    addPacks(2);
    // Only the first try is cut, so "リトライ" gets this pack; the check for "new1" shows that the
    // other one arrived too.
    world.next("new0.zip", {.line = Trouble::Line::Cut});
    tap("画面をタッチしてください");
    waitFor("ダウンロード失敗");
    tap("リトライ");
    waitFor("ログインボーナス");
    EXPECT_TRUE(stage::files::exists(folder.path + "/cache/contents/new1"));
    tap("OK");
    waitFor("助っ人として活躍しました！");
    tap("OK");
    waitFor("ホーム");
    forgetErrors();
}

TEST_F(KnownPlayer, RecoversAllData) {
    addPacks(1);
    // Going home first brings the pack and the tables onto the device, so that the recovery has
    // something to erase.
    goHome("kayoi");
    PageController::reset();
    // Counted before the recovery, to be compared with what the next login fetches again.
    const std::size_t units = TUserUnitModel::find().size(), known = MUnitModel::find().size();
    tap("データ復旧");
    tap("はい");
    waitFor("ダウンロード済みのデータを消去しました。");
    // Checked before the "OK": the files must be gone by the time the message says so.
    EXPECT_FALSE(stage::files::exists(folder.path + "/cache/contents/new0"));
    tap("OK");
    goHome();
    EXPECT_TRUE(stage::files::exists(folder.path + "/cache/contents/new0"));
    EXPECT_EQ(TUserUnitModel::find().size(), units);
    EXPECT_EQ(MUnitModel::find().size(), known);
}

// Data that comes later would reach the tables of whoever begins there. A failure must not keep the title away.
TEST_F(KnownPlayer, FindsTheTitleOnceNoDataIsOnItsWay) {
    goHome("kayoi");
    // While this exists, waiting tasks begin only when they are let, which keeps the request on
    // its way for as long as the test likes.
    const stage::Lockstep slowLine;
    // First an ordinary answer, then a failure; the failure shows a dialog that has to be tapped
    // away before the title comes.
    for (const int status : {0, 500}) {
        world.next(GetAppDataAPI::FILE, {.status = status});
        send<GetAppDataAPI>();
        PageController::openAlone("TitlePage");
        for (int frame = 0; frame < 100; ++frame) {
            // Runs whatever is ready and lets only `Work` begin, until nothing more happens. A
            // title still missing after 100 such frames is therefore waiting for the data and not
            // for work of its own.
            do stage.turn(1);
            while (!stage.isIdle() || stage::Lockstep::letBegin(stage::Lockstep::Kind::Work));
            hand.frames(1);
        }
        EXPECT_FALSE(hand.shows("画面をタッチしてください"));
        if (status) tap("タイトルへ");
        waitFor("画面をタッチしてください");
        rest();
    }
}

TEST_F(KnownPlayer, ComesHomeWithADamagedStore) {
    goHome("kayoi");
    // Noted before the damage: the recovery may replace the tables, but the player must remain the
    // same account.
    const std::string account = TUserBasicModel::findone()->unique_id;
    PageController::reset();
    rest();
    damageTable("mst_unit");
    tap("データ復旧");
    tap("はい");
    tap("OK");
    goHome();
    EXPECT_EQ(TUserBasicModel::findone()->unique_id, account);
    expectSameAsServer();
}

// Each trouble says what it is, and leads by touch to a title that begins again.
struct Refusal {
    const char* name;
    Trouble trouble;
    std::vector<const char*> words; // seen, and tapped
};
// `PrintToStringParamName` builds the test names from this, so `name` has to be unique and made of
// letters, digits or underscores.
void PrintTo(const Refusal& refusal, std::ostream* out) {
    *out << refusal.name;
}
class RefusedStart : public KnownPlayer, public testing::WithParamInterface<Refusal> {};

TEST_P(RefusedStart, LeadsBackToTheTitle) {
    start();
    become("kayoi");
    world.next("start", GetParam().trouble);
    tap("画面をタッチしてください");
    for (const char* const word : GetParam().words) tap(word);
    // The trouble met only the first "start", so the same title must now lead home.
    goHome();
}
INSTANTIATE_TEST_SUITE_P(
    Way, RefusedStart,
    testing::Values(Refusal{"lost", {.line = Trouble::Line::Lost}, {"タイトルへ"}},
                    Refusal{"maintenance", {.status = StatusCode::SERVICE_UNAVAILABLE}, {"タイトルへ"}},
                    Refusal{"suspended", {.status = StatusCode::FORBIDDEN}, {"お問い合わせ", "戻る"}},
                    Refusal{"broken", {.status = StatusCode::INTERNAL_SERVER_ERROR}, {"タイトルへ"}}),
    testing::PrintToStringParamName());

TEST_F(KnownPlayer, WhoseGameIsTooOldIsSentToTheStore) {
    // Has to exist before the banner is tapped, since it collects the links that the game hands to
    // the system.
    const stage::System::Record outside;
    goHome("kayoi");
    tap("閉じる");
    tap("myPage_icon_present");
    world.next("receive_present", {.status = StatusCode::BAD_VERSION});
    tap("まとめて受け取る");
    waitFor("アプリをアップデートしてください");
    tap("storeBanner");
    EXPECT_EQ(outside.links, std::vector{ApplicationConfig::instance().storeURLAndroid});
    // The refused request must not leave the game blocked: the player can still go home from here.
    goHome();
    tap("footerCommon_icon_unit"); // the bars are free again
    waitFor("ユニット一覧");
}

// The quest is lost only when the player says so, or when nobody could go on with it.
struct Quest {
    // Without `words` no question is expected, and the login must drop the quest by itself.
    const char *name, *limit, *words; // the last: answered by a tap
    bool isDamaged = false;
};
void PrintTo(const Quest& quest, std::ostream* out) {
    *out << quest.name;
}
class InterruptedQuest : public KnownPlayer, public testing::WithParamInterface<Quest> {};

TEST_P(InterruptedQuest, CanBeGivenUp) {
    start();
    become("kayoi");
    QuestData quest;
    quest.battleDataList = {std::make_shared<QuestBattleData>(), std::make_shared<QuestBattleData>()};
    // Stored directly, as if the game had been closed during a battle; the next login finds it.
    TUserQuestResumeDataModel::save(writeQuest(quest), 1, 0, 0, GetParam().limit);
    // Replaces the stored quest by three bytes that cannot be read as one, while the row itself
    // stays.
    if (GetParam().isDamaged) TUserQuestResumeDataModel::update({}, {{"quest_data", stage::Bytes{1, 2, 3}}});
    tap("画面をタッチしてください");
    if (GetParam().words) {
        waitFor(GetParam().words);
        rest();
        if (!GetParam().isDamaged) goBack(); // means nothing here
        rest();
        // Neither the question nor the back key may delete the quest; only the tap that follows
        // does.
        EXPECT_TRUE(TUserQuestResumeDataModel::load());
        tap(GetParam().words);
    }
    tap("OK"); // the bonus of the day
    waitFor("ホーム");
    EXPECT_FALSE(TUserQuestResumeDataModel::load());
    forgetErrors();
}
INSTANTIATE_TEST_SUITE_P(Which, InterruptedQuest,
                         testing::Values(Quest{"declined", "", "いいえ"},
                                         Quest{"expired", "2015-06-10 10:00:00", nullptr},
                                         Quest{"damaged", "", "OK", true}),
                         testing::PrintToStringParamName());

} // namespace
