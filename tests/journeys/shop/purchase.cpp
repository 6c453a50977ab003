// No paid receipt is lost or credited twice, whatever comes between.
#include "client/base/Settings.h"
#include "client/database/model/player.h"
#include "client/native/adTrack/AdTrackManager.h"
#include "client/payment/AndroidPurchase.h"
#include "client/payment/PayLogManager.h"
#include "client/server/api/quest/questStart.h"
#include "client/ui/page/shop/ShopPage.h"
#include "client/ui/shell/ConnectingView.h"
#include "client/ui/shell/MainGpuSprite.h"
#include "sample/server/Store.h"
#include "stage/data/files.h"
#include "stage/system/System.h"
#include "tests/journeys/shop/Shopper.h"
#include "tests/support/battleScreen.h"

#include <cstdlib>
#include <random>

namespace {

constexpr const char* PAYMENT = "exec_payment";
constexpr int BOUGHT_BEFORE = 5; // kayoi's

// Steps for buying orbs with a store and a server that can both fail. A paid receipt waits in the
// pay log until the server has dealt with it, and visiting the home page or the shop sends it
// again; most mishaps below lean on that.
class Purchase : public Shopper {
public:
    void openOrbMenu() {
        visit("shop");
        tap("オーブ購入");
    }
    // Answers how many orbs were paid for.
    int expectAllSettled(int refused = 0) {
        int paid = 0;
        world.with([&](sample::GameServer& game) {
            // Counts the store's orders, not what the client believes, so a charge that the client
            // forgot still shows up in the sum.
            for (const auto& [id, order] : game.realm.shelf<sample::Order>()) paid += order->orbs;
            EXPECT_TRUE(game.clientErrors.empty());
        });
        // refused stands for orbs that were paid for but are not in the balance, be it because the
        // server turned the receipt down or because they were spent. A refused pack of 13 gives 5
        // + 13 - 13 = 5.
        EXPECT_EQ(playerOnServer().status.orb, BOUGHT_BEFORE + paid - refused);
        EXPECT_EQ(UserStatusData::instance().orb(), playerOnServer().status.orb);
        // The 1 matches the second value given to writeLog(): such entries still wait to be sent,
        // while an entry written with 0 is not listed.
        EXPECT_TRUE(PayLogManager::instance().getFileIDs(1).empty());
        EXPECT_FALSE(stage::files::exists(folder.path + "/purchase-2.dat"));
        return paid;
    }
    // The store reports another order that has been paid.
    void receiveAnother() {
        // The order is charged on the server's side directly, so the client hears of it first
        // through the status dispatched below, just as with an outcome it did not ask for.
        const stage::Value paid = world.with([](sample::GameServer& game) {
            return sample::askStore(game, "charge", sample::Fields("order_id=other&product_id=orb_005"));
        });
        PurchaseStatus status;
        status.level = PurchaseStatus::LEVEL_RESULT;
        status.code = "0;" + paid["receipt"].text() + ";;;";
        platform<PurchaseExtension>()->dispatch(status);
        // One receipt must be waiting already when this is called; the new one has to join it, not
        // replace it.
        EXPECT_EQ(PayLogManager::instance().getFileIDs(1).size(), 2U);
    }
    // Leaves the question open that offers a retry, with the receipt still in the log. The caller
    // decides whether to try again or to close it.
    void timeOutOnce() {
        refuseNext(PAYMENT, 2802);
        buyThirteen();
        waitFor("リトライ");
    }
    // The store does charge, but both the answer to the charge and the answer to the question
    // about the order are lost. The client is left not knowing, and the dialog is closed again at
    // the end.
    void loseTheStoresAnswers(const std::string& pack = "orb_013") {
        loseNextAnswer("store/charge");
        loseNextAnswer("store/order");
        tap(pack);
        tap("購入開始");
        tap("購入する");
        waitFor("購入の結果を確認できませんでした。");
        tap("OK");
    }
    void expectBought(const char* words = "購入しました") {
        waitFor(words);
        tap("OK");
        expectNothingInTheWay();
    }

protected:
    using Shopper::Shopper;
    void SetUp() override { arrive("kayoi"); }
    void TearDown() override {
        // The pretended space is not part of the fixture, so it would outlast a scenario that
        // fails halfway and spoil the tests after it.
        stage::files::pretendFreeSpace(std::nullopt);
        Shopper::TearDown();
    }
};

// paid is what the store has charged by the end, in orbs, and refused the part of it that is not
// credited. The defaults describe one pack of 13 that arrives in full.
struct Mishap {
    const char* name;
    // A plain function pointer, so the lambdas below cannot capture and do everything through the
    // fixture they are given.
    void (*happen)(Purchase&);
    int paid = 13, refused = 0;
};
// Each mishap starts in the open orb menu and must end with the footer within reach, because the
// test goes on to the home page by itself.
const Mishap MISHAPS[] = {
    {"None", [](Purchase& it) { it.buyThirteen(), it.expectBought(); }},
    {"TimeoutThenSuccess", [](Purchase& it) { it.timeOutOnce(), it.tap("リトライ"), it.expectBought(); }},
    {"FourTimeoutsOnAResend",
     [](Purchase& it) {
         it.timeOutOnce();
         // The purchase used up one refusal; these four meet the resend that the home page starts.
         // After the fourth it gives up and points to the support, but keeps the receipt, which
         // goes through on the visit to the shop.
         for (int i = 0; i < 4; ++i) it.refuseNext(PAYMENT, 2802);
         it.visit("home");
         it.waitFor("お問い合わせ");
         it.tap("閉じる");
         it.expectNothingInTheWay();
         EXPECT_EQ(PayLogManager::instance().getFileIDs(1).size(), 1U);
         it.visit("shop");
     }},
    {"ThreeTimeoutsOnAResend",
     [](Purchase& it) {
         it.timeOutOnce();
         // One refusal fewer than above: the fourth attempt of the same resend succeeds, so the
         // orbs arrive without any dialog.
         for (int i = 0; i < 3; ++i) it.refuseNext(PAYMENT, 2802);
         it.visit("home");
         it.hand.until([] { return UserStatusData::instance().orb() > BOUGHT_BEFORE; }, "the orbs");
         it.expectNothingInTheWay();
     }},
    {"Used", [](Purchase& it) { it.refuseNext(PAYMENT, 2803), it.buyThirteen(), it.tap("OK"); }, 13, 13},
    {"InvalidWithoutAWord",
     [](Purchase& it) {
         // No message comes with the refusal, so the client has to find words of its own. The
         // receipt is dropped after this number, hence the 13 refused.
         it.world.next(PAYMENT, {.error_no = 2804});
         it.buyThirteen();
         it.waitFor("購入できませんでした");
     },
     13, 13},
    {"AnotherNumber", [](Purchase& it) { it.refuseNext(PAYMENT, 7), it.buyThirteen(), it.waitFor("お断りします。"); }},
    {"RefusedWithoutAWord",
     [](Purchase& it) {
         // Unlike 2803 and 2804, this number does not finish the receipt. It stays in the log and
         // is credited on the next visit home, so nothing counts as refused.
         it.world.next(PAYMENT, {.error_no = 7});
         it.buyThirteen();
         it.waitFor("購入の結果を確認できませんでした。");
     }},
    {"WhileAnOlderOneIsOnItsWay", // nothing looks dead meanwhile, and the next purchase goes on after it
     [](Purchase& it) {
         it.timeOutOnce();
         it.tap("閉じる");
         it.world.next(PAYMENT, {.late = 3'000});
         // Tapped directly because visit() would settle, and by then the late answer would have
         // come and the connecting view would be gone.
         it.tap("footerCommon_icon_home");
         it.hand.until([] { return ConnectingView::instance().isShowing(); }, "the clean-up");
         it.openOrbMenu();
         // The older pack is credited before the next one is asked for: 5 + 13 = 18. The second
         // purchase brings the total paid to 26.
         EXPECT_EQ(UserStatusData::instance().orb(), BOUGHT_BEFORE + 13);
         it.buyThirteen();
         it.expectBought();
     },
     26},
    {"Maintenance",
     [](Purchase& it) {
         it.world.next(PAYMENT, {.status = 503});
         it.buyThirteen();
         it.tap("タイトルへ");
         it.comeBackFromTheTitle();
     }},
    {"AnotherAttemptWhileAReceiptWaits", // it is served first, and nothing else is charged
     [](Purchase& it) {
         // An interceptor stays until it is replaced, unlike next(), so the resends on the way
         // back from the title fail as well and the receipt is still waiting when the shop opens.
         it.world.intercept([](const std::string& endpoint, const sample::Fields&) {
             return sample::Trouble{.status = endpoint == PAYMENT ? 503 : 0};
         });
         it.buyThirteen();
         it.tap("タイトルへ");
         it.comeBackFromTheTitle();
         it.openOrbMenu();
         it.world.intercept(nullptr);
         // Asks for the small pack, but the waiting receipt is served in its place. The total
         // stays 13; a second charge would make it 18.
         it.tap("orb_005");
         it.tap("購入開始");
         it.expectBought("前回の購入が完了しました");
     }},
    {"StoresAnswerLost", [](Purchase& it) { it.loseNextAnswer("store/charge"), it.buyThirteen(), it.expectBought(); }},
    {"StoreSilentUntilTheNextRun", [](Purchase& it) { it.loseTheStoresAnswers(), it.restart(); }},
    {"StoreSilentUntilTheNextAttempt",
     [](Purchase& it) { it.loseTheStoresAnswers(), it.askForThirteen(), it.expectBought(); }},
    {"StoreNeverHeardOfTheLastAttempt",
     [](Purchase& it) {
         // On a dead line the questions do not reach the store, so the first attempt charges
         // nothing. The second one is a purchase of its own, and 13 orbs are paid for in all.
         for (const char* const question : {"store/charge", "store/order"})
             it.world.next(question, {.line = sample::Trouble::Line::Dead});
         it.buyThirteen(), it.tap("OK"), it.buyThirteen(), it.expectBought();
     }},
    {"TimeoutsAfterTheShopWasLeft",
     [](Purchase& it) {
         it.loseTheStoresAnswers();
         // Meant for the receipt that turns up once the shop has been left. This refusal must not
         // open a dialog over the home page; the visit to the shop sends the receipt again.
         it.refuseNext(PAYMENT, 2802);
         it.visit("home");
         it.expectNothingInTheWay();
         it.visit("shop");
     }},
    {"ChargeRefused",
     [](Purchase& it) { it.world.next("store/charge", {.status = 500}), it.buyThirteen(), it.tap("OK"); }, 0},
    {"ServersAnswerLost",
     [](Purchase& it) { it.loseNextAnswer(PAYMENT), it.buyThirteen(), it.tap("リトライ"), it.expectBought(); }},
    {"ToTheTitle",
     [](Purchase& it) {
         it.loseNextAnswer(PAYMENT);
         it.buyThirteen();
         it.tap("タイトルへ");
         it.comeBackFromTheTitle();
     }},
    {"DiskFullAfterPaying",
     [](Purchase& it) {
         it.refuseNext(PAYMENT, 2802);
         it.world.next("store/charge", {.delay = 1'000}); // or the receipt may be on the disk by then
         it.buyThirteen();
         // Falls between the request to the store and its delayed answer, so the charge goes ahead
         // and the receipt then finds no room.
         stage::files::pretendFreeSpace(0);
         it.waitFor("リトライ");
         // The receipt now exists in memory alone. The restart wipes that out, so the next run has
         // to get it from the store again.
         EXPECT_TRUE(PayLogManager::instance().getFileIDs(1).empty());
         stage::files::pretendFreeSpace(std::nullopt);
         it.restart();
     }},
    {"DiskFullUntilTheHomePage", // only the store's side still holds the receipt
     [](Purchase& it) {
         it.refuseNext(PAYMENT, 2802);
         it.world.next("store/charge", {.delay = 1'000}); // or the receipt may be on the disk by then
         it.buyThirteen();
         stage::files::pretendFreeSpace(0);
         it.waitFor("リトライ");
         // There is room again, but the client keeps running: going home must be enough to recover
         // the purchase, without a new start.
         stage::files::pretendFreeSpace(std::nullopt);
         it.visit("home");
         it.expectBought();
     }},
    {"DiskFullBeforePaying",
     [](Purchase& it) { stage::files::pretendFreeSpace(0), it.buyThirteen(), it.waitFor("購入できませんでした"); }, 0},
    {"OtherFilesBesideAGoodOne",
     [](Purchase& it) {
         const std::string damaged = it.folder.path + "/paymentlog/pay_1.log";
         // Three entries that cannot be credited: one unreadable, one that is not marked as
         // waiting, and one that waits but holds no receipt of the store.
         stage::files::write(damaged, stage::Bytes{9, 200, 1});
         PayLogManager::instance().writeLog("pay_2", {"{}", 0});
         PayLogManager::instance().writeLog("pay_3", {R"({"forged":1})", 1});
         it.timeOutOnce();
         it.visit("home");
         // The first two must be left alone, while the good receipt still gets through. The third
         // has to be gone, since the final check allows no waiting entries.
         EXPECT_TRUE(stage::files::exists(damaged) && PayLogManager::instance().readLog("pay_2"));
     }},
    {"CacheDeleted",
     [](Purchase& it) { it.timeOutOnce(), stage::files::removeAll(it.folder.path + "/cache"), it.restart(); }},
    {"SecondOutcomeDuringAPost",
     [](Purchase& it) {
         it.loseNextAnswer(PAYMENT);
         it.buyThirteen();
         it.waitFor("リトライ");
         it.receiveAnother();
         it.tap("リトライ");
         // The server had credited the 13 before its answer was lost. The retry must not add them
         // again, and the 5 of the other order follow: 5 + 18 = 23.
         it.hand.until([] { return UserStatusData::instance().orb() == BOUGHT_BEFORE + 18; }, "both");
     },
     18},
    {"SecondOutcomeBeforeTheTitle",
     [](Purchase& it) {
         it.loseNextAnswer(PAYMENT);
         it.buyThirteen();
         it.waitFor("リトライ");
         it.receiveAnother();
         it.tap("タイトルへ");
         it.waitFor("画面をタッチしてください");
         it.settle();
         // At the title the second receipt has to wait for a login. The server therefore holds 18
         // here and 23 after the return.
         EXPECT_EQ(it.playerOnServer().status.orb, BOUGHT_BEFORE + 13) << "it was posted without a session";
         it.comeBackFromTheTitle();
     },
     18},
    {"OneThatIsRefusedHoldsUpNoOther",
     [](Purchase& it) {
         it.world.intercept([](const std::string& endpoint, const sample::Fields& fields) -> sample::Trouble {
             // Picks out the large pack by the product named in its receipt, so that one receipt
             // keeps failing while others pass.
             const bool isRefused = endpoint == PAYMENT && fields["receipt"].find("orb_013") != std::string::npos;
             return isRefused ? sample::Trouble{.error_no = 7, .message = "お断りします。"} : sample::Trouble();
         });
         it.buyThirteen();
         it.waitFor("お断りします。");
         it.tap("OK");
         it.loseTheStoresAnswers("orb_005");
         it.visit("home");
         it.expectBought();
         // The small pack overtook the one that is stuck: 5 + 5 = 10. With the interceptor gone,
         // the visit to the shop brings in the other 13.
         EXPECT_EQ(it.playerOnServer().status.orb, BOUGHT_BEFORE + 5);
         it.world.intercept(nullptr);
         it.visit("shop");
     },
     18},
    {"Cancelled",
     [](Purchase& it) {
         it.askForThirteen(), it.tap("キャンセル"), it.tap("OK"), it.buyThirteen(), it.expectBought();
     }},
    {"BackKey",
     [](Purchase& it) { it.askForThirteen(), it.waitFor("購入する"), it.hand.key(stage::BACK_KEY), it.tap("OK"); }, 0},
    {"StoreOutOfReach",
     [](Purchase& it) {
         // The store is out of reach while the world is stopped, so the first attempt ends without
         // a charge and the second one pays for 13.
         it.world.stop(), it.askForThirteen(), it.tap("OK"), it.world.start(), it.buyThirteen(), it.expectBought();
     }},
    {"NoStore", [](Purchase& it) { Settings::instance().purchaseStore.clear(), it.askForThirteen(), it.tap("OK"); }, 0},
};

class Receipts : public Purchase, public testing::WithParamInterface<Mishap> {};
INSTANTIATE_TEST_SUITE_P(Mishap, Receipts, testing::ValuesIn(MISHAPS), [](const auto& it) { return it.param.name; });

TEST_P(Receipts, AreCreditedOnce) {
    openOrbMenu();
    GetParam().happen(*this);
    // Gives a receipt that still waits its last chance to be sent; rest() lets that finish before
    // the books are compared.
    visit("home");
    rest();
    EXPECT_EQ(expectAllSettled(GetParam().refused), GetParam().paid);
    expectNothingInTheWay();
}

// Whoever has paid goes on playing, however long his receipt waits.
struct Outage {
    // wayOut is the button by which the player leaves the failed purchase: to the title, or just
    // closing the dialog.
    const char* name;
    sample::Trouble trouble;
    const char* wayOut;
};
const Outage OUTAGES[] = {
    {"Maintenance", {.status = 503}, "タイトルへ"},
    {"NoSuchEndpoint", {.status = 404}, "タイトルへ"},
    {"Timeout", {.status = 408}, "タイトルへ"},
    {"Outdated", {.status = 602}, "タイトルへ"},
    {"Unreadable", {.line = sample::Trouble::Line::Garbled}, "タイトルへ"},
    {"Dead", {.line = sample::Trouble::Line::Dead}, "タイトルへ"},
    {"Lost", {.line = sample::Trouble::Line::Lost}, "タイトルへ"},
    {"Slow", {.error_no = 2802, .message = "確認中です。"}, "閉じる"},
};

class PaymentsDown : public Purchase, public testing::WithParamInterface<Outage> {};
INSTANTIATE_TEST_SUITE_P(Outage, PaymentsDown, testing::ValuesIn(OUTAGES),
                         [](const auto& it) { return it.param.name; });

TEST_P(PaymentsDown, TakeNothingElseAway) {
    constexpr int BOXES = 3;
    // Covers the payments and nothing else, and lasts through the restart below, so the receipt
    // stays unsent during all the visits.
    world.intercept([](const std::string& endpoint, const sample::Fields&) {
        return endpoint == PAYMENT ? GetParam().trouble : sample::Trouble();
    });
    // Where the store keeps the server waiting, each clean-up ends with the way to the support.
    const auto closeAlert = [this] {
        rest();
        if (hand.shows("お問い合わせ")) tap("閉じる");
    };
    openOrbMenu();
    buyThirteen();
    tap(GetParam().wayOut);
    // The std::string makes this a comparison of the text; two pointers to equal literals need not
    // be equal.
    GetParam().wayOut == std::string("タイトルへ") ? comeBackFromTheTitle() : visit("home");
    for (int visits = 0; visits < BOXES; ++visits) {
        // The first round runs in the session that paid, the later ones in a new run, where the
        // receipt has to come from what was kept.
        if (visits == 1) restart();
        closeAlert();
        expectNothingInTheWay();
        visit("shop");
        closeAlert();
        tap("ユニットBOX拡張");
        tap("はい");
        waitFor("拡張しました");
        tap("OK");
        visit("home");
    }
    world.intercept(nullptr);
    visit("shop");
    rest();
    // Each extension costs one orb, and the receipt is credited only now: 5 - 3 + 13 = 15. The
    // boxes are passed as refused to balance the sum.
    EXPECT_EQ(expectAllSettled(BOXES), 13);
    expectNothingInTheWay();
}

TEST_F(Purchase, IsTrackedOnceAndOutlivesTheShop) {
    struct Kit : TrackingKit {
        // Stands in for the platform's tracking and notes each call, so a purchase that is
        // reported twice shows up in the list.
        void sendPurchase(const Purchase& purchase) override { purchases.push_back(purchase.itemName); }
        void sendValue(int, const std::string&) override { ++values; }
        std::vector<std::string> purchases;
        int values = 0;
    };
    const auto kit = std::make_shared<Kit>();
    platform<TrackingKit>() = kit;
    openOrbMenu();
    loseTheStoresAnswers();
    visit("home");
    expectBought();
    openOrbMenu();
    loseTheStoresAnswers("orb_005");
    askForThirteen(); // and is not charged again
    // The attempt at 13 orbs completes the order for 5 that was left open. Paid in all are 13 + 5
    // = 18; a further charge would make it 31.
    expectBought("前回の購入が完了しました");
    EXPECT_EQ(kit->purchases, (std::vector<std::string>{"orb_013", "orb_005"}));
    EXPECT_EQ(kit->values, 2);
    EXPECT_EQ(expectAllSettled(), 18);
}

TEST_F(Purchase, TheStoreChargesAnOrderOnceAndNeverAfterCallingItUnpaid) {
    const auto ask = [this](const char* question, const std::string& order) {
        return world.with([&](sample::GameServer& game) {
            return sample::askStore(game, question, sample::Fields("product_id=orb_013&order_id=" + order));
        });
    };
    // The question alone settles the matter: once the store has called an order unpaid, a charge
    // under the same number must fail. Otherwise a client that gave up on it could still be made
    // to pay.
    EXPECT_FALSE(ask("order", "late").has("receipt"));
    EXPECT_FALSE(ask("charge", "late").has("receipt"));
    const stage::Value paid = ask("charge", "twice");
    EXPECT_EQ(ask("charge", "twice"), paid);

    stage::Value forged = stage::parseJson(paid["receipt"].text());
    forged.set("secret", "guessed");
    PayLogManager::instance().writeLog("pay_1", {stage::writeJson(forged), 1});
    // The same genuine receipt lies in two files beside an altered one. It may count once, so the
    // sum is 13 and not 26, and all three files must be gone.
    for (const char* const file : {"pay_2", "pay_3"})
        PayLogManager::instance().writeLog(file, {paid["receipt"].text(), 1});
    visit("shop");
    EXPECT_EQ(expectAllSettled(), 13);
}

// For longer: KILLS=100 ./test journeys.shop
TEST_F(Purchase, SurvivesAKillAtAnyStep) {
    const char* const asked = std::getenv("KILLS");
    for (int round = 0; round < (asked ? std::atoi(asked) : 6) && !HasFailure(); ++round) {
        openOrbMenu();
        buyThirteen();
        // Round 0 kills at once, round 5 after five short turns, and round 12 starts over at none.
        // Each kill thus hits another stage of the purchase.
        for (int turn = 0; turn < round % 12; ++turn) stage.turn(0.002);
        restart();
        rest();
        // The number of orbs is ignored, because a kill may come before the charge. What matters
        // is that the balance matches whatever was paid.
        expectAllSettled();
    }
}

class OverTheBattle : public Purchase {
protected:
    using Purchase::Purchase;
    void SetUp() override {
        // Has to come before the login, which brings the balance to the client. With no orbs of
        // either kind the continue cannot be paid for, and the player is sent to the shop.
        world.changePlayer("kayoi",
                           [](sample::Player& player, auto&) { player.status.orb = player.status.gift_orb = 0; });
        arrive("kayoi");
        const auto row = battles::masterRow(&MQuestModelData::mst_quest_id, 11);
        const int deck = TUserDeckModel::findone({{"primary_flg", 1}})->user_deck_id;
        send<StartQuestAPI>(ChosenQuest{*row}, 3, deck, [=](const stage::Value& answer) {
            const auto quest = std::make_shared<QuestData>();
            quest->setInitialData(QuestData::QUEST_TYPE_NORMAL, row, nullptr);
            quest->parseJSONObject(answer["data"], QuestRows::stored());
            // Makes the units so weak that the battle is soon lost. It must follow
            // parseJSONObject(), which fills them in, and skips empty places in the party.
            for (const auto& unit : quest->units())
                if (unit) unit->hitPoint = unit->attack = unit->speed = 1;
            battles::open(quest);
        });
        tap("autoBattleButton");
        hand.until([this] { return hand.shows("コンティニュー？"); }, "the defeat", 600);
        enterShop();
    }
    void enterShop() {
        tap("はい");
        tap("購入");
        waitFor("オーブ購入");
        // The battle is still there beneath the shop, but its controls must not show through.
        EXPECT_FALSE(hand.shows("autoBattleButton"));
    }
    void leaveShop() {
        rest();
        constexpr stage::Point BACK{150, 40};
        hand.tap(BACK);
        hand.tap(BACK);
        waitFor("コンティニュー？");
        // This state is not tied to one page object, so it has to be reset on leaving or the next
        // shop would open as if over a battle.
        EXPECT_FALSE(ShopPage::isOnlyOrbMenuOpen());
        EXPECT_TRUE(hand.shows("autoBattleButton"));
    }
    void goOnFighting() {
        waitFor("13個");
        tap("はい");
        hand.until([] { return battles::onScreen()->battle.retryCount == 1; }, "the fight");
        // The continue costs one orb of the 13 just bought, so 12 are left.
        EXPECT_EQ(orbs(), 12);
    }
    stage::System::Record outside;
};

class SeenOverTheBattle : public OverTheBattle {
protected:
    SeenOverTheBattle() : OverTheBattle(1136) {}
};

TEST_F(SeenOverTheBattle, APurchasePaysForTheContinue) {
    goBack();
    picture("shop-over-battle", {{"NavigatorUnit", "she is seen from the waist up"}});
    buyThirteen();
    tap("OK");
    leaveShop();
    goOnFighting();
}

TEST_F(OverTheBattle, EveryOutcomeCanBeLeftByTouch) {
    askForThirteen();
    tap("キャンセル");
    tap("OK");
    refuseNext(PAYMENT, 2803); // refills the tables
    buyThirteen();
    tap("OK");
    // One refusal for the purchase and three for the retries; after the fourth the dialog offers
    // the support. The receipt stays in the log.
    for (int i = 0; i < 4; ++i) refuseNext(PAYMENT, 2802);
    buyThirteen();
    for (int i = 0; i < 3; ++i) tap("リトライ");
    tap("お問い合わせ");
    tap("閉じる");
    leaveShop();
    // Opening the shop again sends the waiting receipt. The pack refused with 2803 adds nothing,
    // so goOnFighting() finds 13 orbs and not 26.
    enterShop(); // the receipt goes through now
    leaveShop();
    goOnFighting();
    EXPECT_TRUE(TUserQuestResumeDataModel::load());
}

TEST_F(OverTheBattle, TheTitleLeavesNothing) {
    loseNextAnswer(PAYMENT);
    buyThirteen();
    tap("タイトルへ");
    waitFor("画面をタッチしてください");
    rest();
    EXPECT_FALSE(ShopPage::isOnlyOrbMenuOpen());
    // Neither the battle nor the shop that lay over it may stay behind in this layer once the
    // title is up.
    EXPECT_EQ(MainGpuSprite::instance()->getLayerByPriority(DisplayPriorityKey::MEDIUM).numChildren(), 1U);
}

} // namespace
