// Accounts move from device to device, and the next player finds a clean one.
#include "app/Newcomer.h"
#include "client/database/model/device.h"
#include "client/database/model/player.h"
#include "client/server/data/UnionStatusData.h"
#include "client/server/data/UserStatusData.h"
#include "tests/support/Steps.h"

#include <filesystem>

namespace {

constexpr const char *TITLE = "画面をタッチしてください", *MOVED = "このデータは、別の端末で使われています。";

class Devices : public Steps {
protected:
    // The device at hand is laid aside, and the other one switched on.
    void change(const TemporaryFolder& aside, const TemporaryFolder& other) {
        // Laying aside comes first, since the second copy empties the game's folder. If `other` is
        // still empty, only the cache remains there and the game starts as on a new device.
        put(folder.path, aside.path);
        put(other.path, folder.path);
        killAndStartAgain();
    }
    // This way fits only a device without an account, because it expects the terms after the
    // title.
    void begin(std::string_view way) {
        for (const std::string_view text : {std::string_view(TITLE), std::string_view("同意する"), way}) tap(text);
    }
    void logIn(const std::string& name, std::string_view password) {
        type(name + "@kane.example", 0);
        type(password, 1);
        tap("ログイン");
        waitFor("復帰ログインが完了しました。");
    }
    void arrive() {
        // The bonus page does not come at every login, so either page counts as arrival, and "OK"
        // is tapped until home is reached.
        hand.until([] { return PageController::isCurrent("LoginBonusPage") || PageController::isCurrent("MyPage"); },
                   "home");
        while (!PageController::isCurrent("MyPage")) tap("OK"), rest();
        tap("閉じる"); // the news
        rest();
    }
    void takeOver(const std::string& name, std::string_view password) {
        begin("以前のデータを");
        logIn(name, password);
        tap("OK");
        arrive();
    }
    void learnThatItHasMoved() {
        tap(TITLE);
        waitFor(MOVED);
    }
    void fightAQuest() {
        openQuest(13, 131);
        march();
        untilPage("BattlePage");
        // The battle page may be there before the quest is stored; killing the game in between
        // would leave nothing to resume.
        hand.until([] { return TUserQuestResumeDataModel::load().has_value(); }, "the stored quest");
    }

private:
    // Replaces the contents of `to` by those of `from`. The "cache" folder is neither removed nor
    // copied, so it stays with the game's folder whichever device is switched on.
    static void put(const std::filesystem::path& from, const std::filesystem::path& to) {
        const auto copy = std::filesystem::copy_options::recursive;
        for (const auto& it : std::filesystem::directory_iterator(to))
            if (it.path().filename() != "cache") std::filesystem::remove_all(it.path());
        for (const auto& it : std::filesystem::directory_iterator(from))
            if (it.path().filename() != "cache") std::filesystem::copy(it.path(), to / it.path().filename(), copy);
    }
};

// Two devices and two accounts, there and back.
TEST_F(Devices, TakeTheirAccountsFromEachOther) {
    const TemporaryFolder first, second;
    goHome("otori");
    closeNews();
    // Leaves an unfinished quest on the first device, which must not get in the way when the
    // account comes back to it.
    fightAQuest();
    change(first, second);
    takeOver("otori", "bigdong");
    expectSameAsServer();

    change(second, first);
    learnThatItHasMoved();
    // `takeOver` expects the terms again, so the old account must have left the device as soon as
    // the message appeared, even though nobody confirmed it.
    killAndStartAgain(); // before the "OK"
    takeOver("otori", "bigdong");
    expectSameAsServer();

    change(first, second);
    learnThatItHasMoved();
    tap("OK");
    takeOver("kayoi", "dingdong");
    EXPECT_EQ(UserStatusData::instance().name(), "かよい");
    // Equal numbers show that no cleared quests of the first account remain among those of the
    // second.
    EXPECT_EQ(TUserQuestClearStatusModel::find().size(), playerOnServer().quests.size());
    EXPECT_LT(UnionStatusData::instance().status(), UnionStatusData::STATUS_MEMBER);
    expectSameAsServer();

    change(second, first);
    // The first device was the last to take this account over, and the second has since gone on
    // with another one, so it gets home without a new login.
    goHome();
    EXPECT_EQ(UserStatusData::instance().name(), "おおとり");
    expectSameAsServer();
}

TEST_F(Devices, LeaveNothingOfTheOldPlayerToANewOne) {
    goHome("otori");
    closeNews();
    // The volume belongs to the device and must outlive the change of player; the note and the
    // quest below belong to the player and must not.
    TUserGameSettingModel::setValue(&TUserGameSettingModelData::bgm_volume, 0.25);
    TUserMissionNoteClientDataModel::insert({.mst_mission_note_id = 1, .is_read = 1});
    fightAQuest();
    // A login from elsewhere makes this device lose the account; the result itself is not needed.
    static_cast<void>(world.login("otori")); // somebody has taken it over
    killAndStartAgain();
    learnThatItHasMoved();
    tap("OK");
    begin("はじめてプレイする");
    tap("お任せ");
    // The name is sent after the registration, so losing this answer and killing the game leaves
    // an account whose naming was never confirmed. The next start goes from the title straight to
    // the name, without the terms.
    loseNextAnswer("chg_tutorial_data");
    tap("OK");
    waitFor("リトライ");
    killAndStartAgain(); // registered, and nameless
    tap(TITLE);
    tap("お任せ");
    tap("OK");
    Newcomer(stage).playUntil([&] { return hand.shows("チュートリアルを突破しました！"); }, "the welcome");
    rest();
    EXPECT_FALSE(TUserQuestResumeDataModel::load());
    EXPECT_TRUE(TUserQuestClearStatusModel::find().empty());
    EXPECT_TRUE(TUserMissionNoteClientDataModel::find().empty());
    EXPECT_TRUE(UnionStatusData::instance().isLocked());
    EXPECT_EQ(TUserGameSettingModel::getValue(&TUserGameSettingModelData::bgm_volume), 0.25);
    expectSameAsServer();
}

// One receipt that the server would not take yet, and one order that the store has not explained.
TEST_F(Devices, KeepPaidOrbsForWhoHasPaid) {
    goHome("hajime");
    closeNews();
    for (const std::string_view text : {"footerCommon_icon_shop", "オーブ購入"}) tap(text);
    const auto buyThirteen = [this] {
        for (const std::string_view text : {"orb_013", "購入開始", "購入する", "OK"}) tap(text);
    };
    // Holds for one request only: the first purchase is refused by the server after the store has
    // taken it, and the second one meets the lost answers below.
    world.next("exec_payment", {.error_no = 7, .message = "お断りします。"});
    buyThirteen();
    for (const char* const question : {"store/charge", "store/order"}) loseNextAnswer(question);
    buyThirteen();

    // Another login takes the account away, and the game notices at its next start. The purchases
    // still open have to survive this change.
    const auto moveAway = [this](const char* account) {
        static_cast<void>(world.login(account));
        killAndStartAgain();
        learnThatItHasMoved();
        tap("OK");
    };
    moveAway("hajime");
    takeOver("otori", "bigdong");
    rest();
    // The other player is logged in on the device with the open purchases and must get none of
    // their orbs.
    EXPECT_EQ(playerOnServer().status.orb, 120);
    moveAway("otori");
    takeOver("hajime", "dongdong");
    // 26 is two purchases of 13, each credited once. They are settled after the arrival, hence the
    // waiting.
    hand.until([&] { return UserStatusData::instance().orb() == 26; }, "the orbs");
    expectSameAsServer();
}

// Whoever cannot bring an account along can begin anew, and a take-over that was cut off goes on.
TEST_F(Devices, AreFreeAgainAfterATakeOverThatFails) {
    start();
    begin("以前のデータを");
    logIn("oyasumi", "lastdong"); // suspended
    tap("OK");
    waitFor("お問い合わせ");
    killAndStartAgain();
    // `begin` does not fit here: the terms were accepted before the restart and are not shown
    // again.
    tap(TITLE);
    tap("以前のデータを");
    logIn("kayoi", "dingdong");
    // The login is complete but its "OK" was never tapped. The next start must go on with the new
    // account, even when the answer to "start" is lost as well.
    killAndStartAgain();
    loseNextAnswer("start");
    tap(TITLE);
    waitFor("リトライ");
    killAndStartAgain();
    tap(TITLE);
    arrive();
    EXPECT_EQ(UserStatusData::instance().name(), "かよい");
    expectSameAsServer();
}

} // namespace
