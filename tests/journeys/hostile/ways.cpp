/*
 * Builds the table of journeys through the client, in which a row names a request to the server,
 * the steps that lead up to it and the steps that use what came back. Small helpers make the
 * steps, such as choosing a unit in a list or setting out from home, and others arrange the sample
 * world so that the request can be made at all. makeWays joins these into shared stretches and
 * then into rows; allWays builds the table once and hands it out. Building it plays nothing: steps
 * and arrangements are stored, to be run later.
 */
#include "tests/journeys/hostile/ways.h"

#include "client/database/model/player.h"
#include "client/error/ErrorLogger.h"
#include "client/server/api/session/GetMyPageDataAPI.h"
#include "client/ui/shell/PageController.h"
#include "client/ui/units/UnitIcon.h"
#include "client/ui/units/list/UnitListPageBase.h"
#include "client/ui/units/list/UnitScrollView.h"
#include "client/utils/ItemType.h"
#include "sample/server/SampleWorld.h"
#include "sample/server/unionRules.h"
#include "sample/world/values.h"

using sample::SampleWorld;

namespace hostile {

namespace {

constexpr const char* TITLE = "画面をタッチしてください";
// These ids address the realm directly, while changePlayer goes by name, so "kayoi" and KAYOI, or
// "otori" and OTORI, must go on meaning the same player.
constexpr int KAYOI = 2, OTORI = 3, OTORIS_UNION = 7;
constexpr int HINOKO = 121, PORON = 129; // kinds of unit

// In the list on show, the first of this kind that can be chosen; with 0, of any kind.
Step unit(int kind = 0, int level = 0) {
    // The lambda copies kind and level, because the step is run long after this call has returned.
    // It gives false when the page is no unit list, when the list is not there, or when no row
    // fits.
    return {"a unit", [=](Player& player) {
                const auto* const page = dynamic_cast<UnitListPageBase*>(PageController::currentPage().get());
                if (!page || !page->unitScrollView()) return false;
                UnitScrollView& list = *page->unitScrollView();
                for (const UnitScrollView::Row& row : list.userUnitDataListArray()) {
                    // Rows without a unit carry the id 0, and units greyed out cannot be chosen;
                    // both are passed over before kind and level are compared.
                    if (row.unit.user_unit_id == 0 || row.icon->unselectableColorFlag()) continue;
                    // Zero switches a condition off. unit(30, 50) passes over a unit of kind 30 at
                    // level 49, while unit(30) would take it.
                    if ((kind != 0 && row.unit.mst_unit_id != kind) || (level != 0 && row.unit.level != level))
                        continue;
                    // Copied before the list moves, so that the tap does not depend on the row
                    // being unchanged after the scrolling and the rest.
                    const std::string name = row.icon->name();
                    // Brings the icon near the edge of the view, since a row further down may not
                    // be within reach of a tap: an icon at y 400 sets the position to -390. The
                    // rest comes before the tap so that the move can take effect.
                    list.setCurrentScrollContainerPosition(10 - row.icon->y());
                    player.rest();
                    return player.tryToTap(name);
                }
                return false;
            }};
}

// Setting out from home makes a stretch independent of the page the player was on before. The
// given steps follow once the page has been opened.
Steps from(const char* page, const Steps& steps = {}) {
    return Steps{goHome(), open(page)} + steps;
}
// Enters by the icon in the footer and not by opening a page by name, so the same stretch serves
// players with a union and those without one.
Steps inUnion(const Steps& steps = {}) {
    return Steps{goHome(), "footerCommon_icon_union"} + steps;
}

// --- What is arranged on the server ---

void tire(SampleWorld& world) {
    // Used for the journey that buys back stamina, which has to start with some of it gone.
    world.changePlayer("kayoi", [](sample::Player& player, auto&) { player.status.stamina = 0; });
}
void giveRipeUnit(SampleWorld& world) {
    // The 30 is the level by which the evolution journey looks for this unit, with unit(HINOKO,
    // 30); change the two together.
    world.changePlayer("kayoi", [](sample::Player& player, sample::GameServer& game) {
        sample::addUnit(player, game.master.get<MUnitModelData>(HINOKO), 30, game.now());
    });
}
void givePresentOfEachKind(SampleWorld& world) {
    world.changePlayer("otori", [](sample::Player& player, auto&) {
        const std::pair<int, int> kinds[] = {{ItemType::UNIT, 22}, {ItemType::EVOLUTION_ITEM, 3}, {ItemType::GOLD, 0}};
        // Needs at least one present, since at(0) throws on an empty box. The first one serves as
        // the pattern for those added, and presents beyond the third are cut off.
        player.presents.resize(std::size(kinds), player.presents.at(0));
        for (std::size_t i = 0; i < std::size(kinds); ++i) {
            TUserPresentBoxModelData& present = player.presents[i];
            // Sets type and id together from the pair. The other fields, apart from the two set
            // below, remain those of the present that was there or of the copied pattern.
            std::tie(present.item_type, present.item_id) = kinds[i];
            // The copies would otherwise all bear the id of the first present; this numbers them
            // 1, 2 and 3.
            present.user_present_id = static_cast<int>(i) + 1;
            present.item_num = 1;
        }
    });
}
// A rise in rank, all drops, a bonus, and a first clear.
void makeClearRich(SampleWorld& world) {
    world.fix("drop", 0);
    world.fix("charisma bonus", true);
    world.changePlayer("kayoi", [](sample::Player& player, auto&) {
        // Quest 11 is the one the journeys enter by "quest-11", so it must not be on the player's
        // list if clearing it is to be a first clear.
        std::erase(player.quests, 11);
        player.status.exp += 5000;
    });
}
void fillBoard(SampleWorld& world) {
    world.with([](sample::GameServer& game) {
        // The report of the attack carries a unit of the player's own, taken from the realm and
        // turned into a Value; at(0) requires that the player has one.
        const stage::Value units = stage::Value::list({sample::toValue(game.realm.players.get(OTORI).units.at(0))});
        sample::writeOnBoard(game.realm, OTORIS_UNION,
                             {168, sample::Chat::ATTACK_WON, "勝った", game.now(), {{"units", units}}});
        // This post is in the player's own name, unlike the one above, so that the board holds
        // entries from two different senders.
        sample::writeOnBoard(game.realm, OTORIS_UNION, {OTORI, sample::Chat::POST, "こんにちは", game.now()});
        // Three kinds of item lie in one reward, so taking it once covers a unit, an evolution
        // item and gold. Gold is given without an item_id.
        sample::leaveReward(game.realm, OTORI, "どうぞ",
                            {{.item_type = ItemType::UNIT, .item_id = 22, .item_num = 1},
                             {.item_type = ItemType::EVOLUTION_ITEM, .item_id = 3, .item_num = 2},
                             {.item_type = ItemType::GOLD, .item_num = 100}},
                            game.now());
    });
}
void invite(SampleWorld& world) {
    // The invitation must be there before the list of inviting unions is opened, or the steps that
    // follow, details and joining, would find nothing to tap.
    world.with([](sample::GameServer& game) {
        game.realm.of<sample::Membership>(KAYOI).invitations.push_back({1, game.now()});
    });
}
void makeMember(SampleWorld& world) {
    // The player has no union to begin with, as the journeys of searching and applying require;
    // those that play inside a union ask for this. The joining is dated one day before the game's
    // clock.
    world.with([](sample::GameServer& game) { sample::join(game.realm, KAYOI, 1, game.now() - sample::DAY); });
}
void giveSomeOfEverything(SampleWorld& world) {
    // Each part serves a stop on the tour: membership the page of the joined union, the ripe unit
    // the choice on the evolution page, and the present the box that is emptied there.
    makeMember(world);
    giveRipeUnit(world);
    world.changePlayer("kayoi", [](sample::Player& player, auto&) {
        player.presents.push_back({.user_present_id = 9001, .item_type = ItemType::FRIEND_POINT, .item_num = 10});
    });
}

std::vector<Way> makeWays() {
    // Rows for a new player begin with this and name no player. The same stretch serves several
    // requests, because signing up makes them one after another.
    const Steps signUp{TITLE, "同意する", "はじめてプレイする", "お任せ", "OK"};
    // Stops at the login button. The row for the migration itself goes on with "OK" as a step
    // after the request, while the row for the start after a move has that "OK" among the steps
    // leading to it.
    const Steps takeOver{TITLE,     "同意する", "以前のデータを", type("kayoi@kane.example"), type("dingdong", 1),
                         "ログイン"};
    // Visits the pages that show the player's units. It is added after requests that change them,
    // such as strengthening, selling a draw's result on to the list or clearing a quest, so that
    // what came back is really read.
    const Steps unitPages{open("UnitListPage"), unit(), back(), open("DeckEditPage"), open("UnitEvolutionItemPage")};
    // Also follows get_mypage_data, where the time of the last fetch is first set to 0 so that
    // opening the home page asks the server again.
    const Steps homePages{
        open("PresentBoxPage"),    open("MissionNotePage"), open("FriendRequestPage"), open("FriendListPage"), "すみれ",
        open("UnionJoinedTopPage")};
    // Strengthening, evolution and sale are entered and a unit is chosen, but the final button is
    // never pressed, so these stops use up no unit that a later one needs. The presents, however,
    // are really received. The battle comes last, as it leads away from the pages.
    const Steps tour = Steps{goHome()} + unitPages + homePages +
                       Steps{open("UnitStrengthenBaseUnitSelectPage"),
                             unit(22),
                             "これにする",
                             "slot-1",
                             unit(PORON),
                             "OK",
                             open("UnitEvolutionAndContractBaseSelectPage"),
                             unit(HINOKO),
                             open("PresentBoxPage"),
                             "まとめて受け取る",
                             "OK",
                             open("UnitSellPage"),
                             unit(),
                             open("ProfilePage"),
                             open("ShopPage"),
                             open("GachaPage"),
                             open("EventQuestMainPage"),
                             open("QuestMapPage"),
                             "area-1",
                             "quest-11",
                             first("accompany-"),
                             "進軍する",
                             awaitCommand(),
                             "autoBattleButton",
                             pass(8)};
    // Ends with the search itself, so the search journey can use it as it stands, and those of
    // applying and withdrawing add their own taps behind it.
    const Steps search = from("FriendSearchPage", {type("300815657"), "検索する"});
    // Tapping the quest is what asks for the list of helpers, so this stops there; the next
    // stretch goes on to choose one and set out.
    const Steps helpers = from("QuestMapPage", {"area-1", "quest-11"});
    const Steps quest = helpers + Steps{first("accompany-"), "進軍する"};
    // The same cut as with quests: foes ends where the helpers are asked for, and attack goes on
    // to pick a place on the screen and set out.
    const Steps foes = inUnion({"union-card-2"});
    const Steps attack = foes + Steps{at(640, 180), "進軍する"};
    // Steps(4, ...) is one step four times over, so the first choice is tapped four times and the
    // second twice before the search is sent.
    const Steps unions =
        inUnion({"ユニオン検索"}) + Steps(4, "select-ユニオン方針") + Steps(2, "select-加入制限") + Steps{"検索する"};
    const Steps members = inUnion({"ユニオンメンバー"});
    const Steps board = inUnion({"掲示板"});
    const Steps defense = inUnion({"ユニオン防衛パーティ"});
    // Shared by evolution and contract, which both end in showing a unit: touch until "voice"
    // appears, then go back.
    const Steps newUnit{touchUntil("voice"), back()};
    // Fights until the question whether to continue appears. The retry journeys of quest and union
    // attack answer it with "はい", while the giving up of either goes through the back button
    // instead.
    const Step lose = fightUntil("コンティニュー？", false);

    // A row holds the request, the player, the steps up to the request, the steps after it, and
    // then, where needed, the arrangement of the world, a suffix and a flag. For search_friend the
    // first steps end by pressing search, and the second apply to the one found. Where a request
    // has several rows, as start and get_app_data do, the suffix tells them apart. A step belongs
    // before or after according to whether the request has been made by then, so moving one across
    // changes what the row covers.
    return {
        // The session
        {"start", "kayoi", {TITLE}, {goHome()}},
        {"start", "", signUp, {}, nullptr, "of_a_newcomer"},
        {"start", "", takeOver + Steps{"OK"}, {goHome()}, nullptr, "after_a_move"},
        {"exec_data_migration", "", takeOver, {"OK", goHome()}},
        {"chg_tutorial_data", "", signUp},
        {"get_master_data", "", signUp},
        {"chg_tutorial_status", "", signUp + Steps{pass(60)}},
        {"get_app_data", "kayoi", {TITLE}, tour, giveSomeOfEverything},
        {"get_app_data", "kayoi", {TITLE}, tour, giveSomeOfEverything, "with_master_data", true},
        {"get_mypage_data", "kayoi",
         from("ShopPage", {act("its age", [] { GetMyPageDataAPI::lastGetDataTime() = 0; }), open("MyPage")}), homePages,
         makeMember},
        {"send_client_error",
         "kayoi",
         {act("an error",
              [] {
                  // Wraps a plain int as the exception, so nothing is thrown and the error carries
                  // no message of its own beyond "a test".
                  ErrorLogger::logError(stage::UncaughtError{std::make_exception_ptr(1), "a test"});
              })}},

        // Rewards and settings
        {"receive_present", "otori", from("PresentBoxPage", {"まとめて受け取る"}), Steps{"OK"} + unitPages,
         givePresentOfEachKind},
        {"receive_mission_bonus",
         "hajime",
         from("MissionNotePage", {"チュートリアル突破・オーブ", "受け取る"}),
         {"OK"}},
        {"chg_profile",
         "kayoi",
         from("ProfilePage", {"名前変更", type("かね"), "OK"}),
         {"メッセージ変更", type("やあ"), "OK"}},
        {"chg_push_notification", "kayoi", from("OptionPage", {"プッシュ通知", "ユニオンバトル開始前"})},
        {"put_user_mail_pass", "kayoi",
         from("OptionPage", {"アカウント登録", "開始", type("new@kane.example"), type("Himitsu42", 1), "登録"})},
        {"set_serial_code", "kayoi", from("CampaignPage", {"鈴蘭まつりの合言葉", type("SUZURAN"), "送信"}), {"OK"}},
        {"set_invitation", "kayoi", from("CampaignPage", {"おさそいの鐘", type("300007919"), "送信"}), {"OK"}},

        // Friends
        {"search_friend", "kayoi", search, {"申請する", "OK", open("FriendRequestPage")}},
        {"create_friend_apply", "kayoi", search + Steps{"申請する"}, {"OK", open("FriendRequestPage")}},
        {"put_friend_request", "kayoi", from("FriendRequestPage", {"承認", "はい"}), {"OK"}},
        {"cancel_friend_apply",
         "kayoi",
         search + Steps{"申請する", "OK", open("FriendRequestPage"), "撤回", "はい"},
         {"OK"}},
        {"delete_friend", "kayoi", from("FriendListPage", {"すみれ", "削除", "はい"}), {"OK"}},

        // Units
        {"chg_deck", "kayoi", from("DeckEditPage", {first("unit-"), unit(PORON), "これにする"})},
        {"lock_unit", "kayoi", from("UnitListPage", {unit(PORON), "lock"}), {"OK"}},
        {"exec_sell_unit", "kayoi", from("UnitSellPage", {unit(), "sell", "はい"})},
        {"exec_evolution_item", "kayoi", from("UnitEvolutionItemPage", {"craft-1", "はい"}), {"OK"}},
        {"exec_strengthen_unit", "kayoi",
         from("UnitStrengthenBaseUnitSelectPage", {unit(22), "これにする", "slot-1", unit(PORON), "OK", "合成開始"}),
         Steps{see("OK"), "OK", see("合成開始")} + unitPages},
        {"exec_evolution_unit", "kayoi",
         from("UnitEvolutionAndContractBaseSelectPage", {unit(HINOKO, 30), "start-recipe", "はい"}), newUnit,
         giveRipeUnit},
        {"exec_contract_unit", "otori",
         from("UnitEvolutionAndContractBaseSelectPage", {unit(30, 50), "幻獣契約", "start-recipe", "はい"}), newUnit},

        // Shop and draws
        {"exec_gacha", "kayoi", from("GachaPage", {"gacha_icon_nomal", "連でガチャる", "はい"}),
         Steps{see("オーブに触れよ！"), at(480, 540), pass(12), goHome()} + unitPages},
        {"exec_medal_item", "otori", from("GachaPage", {"union_exchanger_icon", "offer-10", "はい"}),
         Steps{"OK"} + unitPages},
        {"exec_item_stamina_recover", "kayoi", from("ShopPage", {"AP回復", "はい"}), {"OK"}, tire},
        {"exec_item_box_extend", "kayoi", from("ShopPage", {"ユニットBOX拡張", "はい"}), {"OK", "ユニットBOX拡張"}},
        {"exec_payment", "kayoi", from("ShopPage", {"オーブ購入", "orb_013", "購入開始", "購入する"}), {"OK"}},

        // Quests
        {"get_accompany_list",
         "kayoi",
         helpers,
         {first("leader-", true), back(), first("accompany-"), "進軍する", awaitCommand(), "autoBattleButton",
          pass(10)}},
        {"start_quest", "kayoi", quest, {fightUntil("クリアボーナス")}, makeClearRich},
        {"clear_quest", "kayoi", quest + Steps{fightUntil("result-board")}, Steps{goHome()} + unitPages, makeClearRich},
        {"retry_quest", "kayoi", quest + Steps{lose, "はい"}},
        {"giveup_quest", "kayoi", quest + Steps{awaitCommand(), back(), "リタイア", "はい"}},

        // Without a union
        {"search_union", "kayoi", unions, {"詳細", back(), first("join-")}},
        {"create_union_member_apply", "kayoi", unions + Steps{first("join-"), "はい"}, {"OK"}},
        {"create_union",
         "tamekomi",
         inUnion({"ユニオン結成（ランク15以上）", type("蔵の会"), "結成する", "OK"}),
         {"OK"}},
        {"set_union_invitation", "kayoi", inUnion({"勧誘依頼", "この条件で設定する"}), {"OK"}},
        {"get_union_member_invitation_list",
         "kayoi",
         inUnion({"勧誘ユニオン一覧"}),
         {"詳細", back(), first("join-")},
         invite},

        // In a union
        {"chg_gvg_tutorial_status",
         "kayoi",
         {goHome(), "footerCommon_icon_union", goHome()},
         {},
         [](SampleWorld& world) {
             // Membership comes first, so that the flag set next stands at 0 whatever the joining
             // may have done to the player.
             makeMember(world);
             world.changePlayer("kayoi", [](sample::Player& player, auto&) { player.status.unionTutorialFlg = 0; });
         }},
        {"get_union_status", "otori", inUnion({"ユニオンステータス"}), {"設定", "select-ユニオン方針", "OK"}},
        {"chg_union", "otori", inUnion({"ユニオンステータス", "設定", "OK"}), {"OK"}},
        {"get_union_member_list", "otori", members, {first("unit-", true), back(), first("除名-")}},
        {"secession_union", "kayoi", members + Steps{reach("脱退-2"), "はい"}, {}, makeMember},
        {"delete_union_member", "otori", members + Steps{"除名-168", "はい"}, {"OK"}},
        {"cancel_delete_union_member",
         "otori",
         members + Steps{"除名-168", "はい", "OK", "ユニオンメンバー", "取消-168", "はい"},
         {"OK"}},
        {"chg_union_leader",
         "otori",
         inUnion({"ユニオンステータス", "マスター交代", reach("交代-168"), "はい"}),
         {"OK"}},
        {"get_union_member_request_list", "otori", inUnion({"ユニオン加入希望者"}), {first("承認-")}},
        {"put_union_member_request", "otori", inUnion({"ユニオン加入希望者", first("承認-"), "はい"}), {"OK"}},
        {"search_union_member",
         "otori",
         inUnion({reach("ユニオンメンバー勧誘")}),
         {first("勧誘-"), "いいえ", "select-表示順"}},
        {"exec_union_member_invitation",
         "otori",
         inUnion({reach("ユニオンメンバー勧誘"), first("勧誘-"), "はい"}),
         {"OK"}},

        // Its board
        {"get_union_chat",
         "otori",
         inUnion(),
         {"掲示板", "戦歴", "お知らせ", "メンバー", "助っ人", pass(10), "受け取る", "OK"},
         fillBoard},
        {"exec_union_chat", "otori", board + Steps{type("やあ"), "送信"}},
        {"delete_union_chat", "otori", board + Steps{"メンバー", first("delete-"), "はい"}, {"OK"}, fillBoard},
        {"receive_union_attack_charisma_items", "otori", board + Steps{"助っ人", "受け取る"},
         Steps{"OK", "closeBoard"} + unitPages, fillBoard},

        // Its defense
        {"get_defense_union_deck", "otori", defense, {"編成", "defense-2", unit(), "これにする"}},
        {"get_defense_union_deck_list", "otori", defense + Steps{"編成", "defense-2"}, {unit(), "これにする"}},
        {"chg_defense_union_deck", "otori", defense + Steps{"編成", "defense-2", unit(), "これにする"}},
        {"chg_request_defense_union_deck", "kayoi", defense + Steps{"変更", unit(PORON), "これにする"}, {}, makeMember},

        // Its battle
        {"get_union_battle_status",
         "otori",
         inUnion(),
         {pass(35), "union-card-1", back(), "union-card-2", at(640, 180), see("進軍する")}},
        {"exec_union_yell", "otori", inUnion({"union-card-1", at(467, 480)}), {pass(6)}},
        {"exec_union_pray", "otori", inUnion({"union-card-1", at(670, 480)}), {pass(6)}},
        {"get_union_attack_accompany_list",
         "otori",
         foes,
         {at(640, 180), "進軍する", awaitCommand(), "autoBattleButton", pass(10)}},
        {"start_union_attack", "otori", attack, {fightUntil("result-board")}},
        {"clear_union_attack", "otori", attack + Steps{fightUntil("result-board")},
         Steps{pass(4), goHome()} + unitPages},
        {"retry_union_attack", "otori", attack + Steps{lose, "はい"}},
        {"giveup_union_attack", "otori", attack + Steps{awaitCommand(), back(), "リタイア", "はい"}},
    };
}

} // namespace

// The table is built at the first call and kept until the program ends, so the reference and the
// rows behind it stay valid for callers. It is const, as all of them share it.
const std::vector<Way>& allWays() {
    static const std::vector<Way> ways = makeWays();
    return ways;
}

} // namespace hostile
