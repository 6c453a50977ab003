// Every page of the game: how long after the page before has gone its first frame is drawn, and what the frames of its
// first two seconds take. The pages are visited on a few tours, each on an empty device, so the wait includes what a
// page downloads.
#include "app/Newcomer.h"
#include "benchmarks/PlayedGame.h"
#include "client/core/Vantor.h"
#include "client/database/model/friends.h"
#include "client/database/model/information.h"
#include "client/database/model/player.h"
#include "client/database/model/units.h"
#include "client/ui/page/deck/DeckEditConfirmPage.h"
#include "client/ui/page/deck/DeckUnitSelectPage.h"
#include "client/ui/page/friend/cardPages.h"
#include "client/ui/page/growth/UnitStrengthenMaterialSelectPage.h"
#include "client/ui/page/growth/UnitStrengthenPage.h"
#include "client/ui/page/growth/UnitStrengthenResultPage.h"
#include "client/ui/page/growth/evolutionPages.h"
#include "client/ui/page/maintenance/MaintenancePage.h"
#include "client/ui/page/other/HelpDetailPage.h"
#include "client/ui/page/union/defense/defenseChoice.h"
#include "client/ui/shell/LoadingView.h"
#include "tests/support/battleScreen.h"

#include <map>
#include <set>

namespace {

using Clock = std::chrono::steady_clock;
using Way = std::function<void(PlayedGame&)>; // from the page before; it ends no later than that page has gone

// One page of a tour and how to get there from the stop before it, so the order of the stops
// counts.
struct Stop {
    std::string_view page;
    Way way = nullptr;        // none: it is opened by its name
    bool beginsBlack = false; // it is seen, black on purpose, for a while before it calls itself complete
};

struct Tour {
    const char* account; // it begins on the home page of this one; none: before the game has started
    std::vector<Stop> stops;
};

// The function keeps the list but not the characters, so the texts must outlive it, as literals
// do.
Way taps(std::vector<std::string_view> texts) {
    return [texts = std::move(texts)](PlayedGame& game) {
        for (const std::string_view text : texts) game.tap(text);
    };
}
void back(PlayedGame& game) {
    game.rest();
    game.goBack();
}
// For a page that the game opens without a touch.
void byItself(PlayedGame&) {}
// Gives the download pages something to fetch: three packs of 4,000,000 bytes each. Has to run
// before the touch that leads to the download.
void offerPacks(PlayedGame& game) {
    for (const std::string file : {"first", "second", "third"})
        game.world.addPack(file + ".zip", sample::zip({{file, stage::Bytes(4'000'000)}}));
}

// The parameter is made when the page is due: before that there is no store to read it from.
template <class Page> Stop with(typename Page::Parameter (*parameter)()) {
    // Holds a plain function, which is called again on each visit. The name comes from the page's
    // type, so the two cannot differ.
    return {Page::NAME, [parameter](PlayedGame&) { PageController::addPage<Page>(parameter()); }};
}
Stop guidedTo(std::string_view page) {
    return {page, [page](PlayedGame& game) {
                // Looks at the top of the stack and not at isCurrent(), so the newcomer stops as
                // soon as the page is due. Waiting until it is current could let the page before
                // go unnoticed, and its going is where the clock starts.
                Newcomer(game.stage).playUntil([page] { return PageController::getStack().back().name == page; }, page);
            }};
}

// Sorted by number, so that an index means the same unit each time. at() throws when the account
// has too few.
TUserUnitModelData unit(int index = 0) {
    return TUserUnitModel::find({}, "user_unit_id").at(static_cast<std::size_t>(index));
}
// Starts at 10, clear of the units 0 and 1 that the tours use as base and result. The account
// needs at least 15 units.
Materials fiveUnits() {
    return {unit(10), unit(11), unit(12), unit(13), unit(14)};
}
// The account must own this unit at this level, or value() throws.
TUserUnitModelData withBothRecipes() {
    return TUserUnitModel::findone({{"mst_unit_id", 30}, {"level", 50}}).value();
}
TUserDeckModelData deck() {
    return TUserDeckModel::findone().value();
}
TUserFriendListModelData aFriend() {
    return TUserFriendListModel::findone().value();
}

// Describes the tours without touching the game: this runs at registration, long before anything
// has started. What needs a running game is therefore wrapped in a function. Within a tour a page
// may come twice, as a way station to the next.
std::vector<Tour> tours() {
    constexpr const char* TITLE = "画面をタッチしてください";
    constexpr const char* UNION = "footerCommon_icon_union";
    const Way start = [](PlayedGame&) { Vantor::start(); };
    // clang-format off
    return {
        {nullptr, {
            {"SplashPage", start},
            {"TitlePage", byItself},
            {"DownloadPage", [=](PlayedGame& game) {
                 offerPacks(game);
                 // The account is chosen before the title is touched, since that touch leads into
                 // the game.
                 game.become("otori");
                 game.tap(TITLE);
             }},
            {"LoginBonusPage", byItself},
            {"MyPage", [](PlayedGame&) { PageController::displayDefaultPage(); }},
            with<MaintenancePage>([] { return MaintenancePage::Parameter{"メンテナンス", "しばらくお待ちください。"}; }),
        }},
        {"otori", {
            {"PresentBoxPage"}, {"MissionNotePage"}, {"QuestMapPage"}, {"EventQuestMainPage"}, {"ShopPage"},
            {"GachaPage"}, {"MyPage"},
            {"BattlePage", [](PlayedGame&) { battles::open(battles::shownQuest(134, {{51, 20}, {46, 30}})); }},
        }},
        {"otori", {
            {"UnitMenuPage"}, {"UnitListPage"}, {"UnitSellPage"}, {"UnitEvolutionItemPage"}, {"DeckEditPage"},
            with<DeckUnitSelectPage>([] { return DeckUnitSelectPage::Parameter{deck(), 0, 0, unit()}; }),
            with<DeckEditConfirmPage>([] { return DeckEditConfirmPage::Parameter{deck(), 0, unit(), unit(10)}; }),
        }},
        {"otori", {
            {"UnitStrengthenBaseUnitSelectPage"},
            with<UnitStrengthenMaterialSelectPage>([] { return UnitStrengthenMaterialSelectPage::Parameter{unit()}; }),
            with<UnitStrengthenPage>([] { return UnitStrengthenPage::Parameter{unit(), fiveUnits()}; }),
            with<UnitStrengthenResultPage>([] { return UnitStrengthenResultPage::Parameter{unit(1), unit(1), true}; }),
            {"UnitEvolutionAndContractBaseSelectPage"},
            with<UnitEvolutionAndContractPage>([] { return UnitEvolutionAndContractPage::Parameter{withBothRecipes()}; }),
            with<UnitContractMaterialSelectPage>([] {
                // The recipe is looked up by the same unit that is handed to the page, so that the
                // slots fit it.
                const auto recipe = MContractCostModel::findone({{"mst_unit_id", withBothRecipes().mst_unit_id}});
                return UnitContractMaterialSelectPage::Parameter{withBothRecipes(), fillContractSlots(recipe.value())};
            }),
        }},
        {"otori", {
            {"FriendMenuPage"}, {"FriendInvitePage"}, {"FriendRequestPage"}, {"FriendSearchPage"}, {"FriendListPage"},
            with<FriendListDetailPage>([] { return FriendCardPage::Parameter{aFriend()}; }),
            with<FriendSearchResultPage>([] { return FriendCardPage::Parameter{aFriend()}; }),
            {"OtherMenuPage"}, {"ProfilePage"}, {"OptionPage"}, {"CampaignPage"}, {"SupportMenuPage"}, {"OtherPage"},
            {"TermsOfServicePage"}, {"PrivacyPolicyPage"}, {"ActOnSettlementSignagePage"}, {"ActOnSCTSignagePage"},
            {"PurchaseInformationPage"}, {"HelpCategoryListPage"},
            with<HelpDetailPage>([] { return HelpDetailPage::Parameter{MHelpModel::findone().value().head}; }),
        }},
        {"otori", {
            {"UnionJoinedTopPage", taps({UNION})},
            {"UnionStatusPage", taps({"ユニオンステータス"})},
            {"UnionSettingPage", taps({"設定"})},
            {"UnionStatusPage", back},
            {"UnionMasterChangePage", taps({"マスター交代"})},
            {"UnionJoinedTopPage", taps({UNION})},
            {"UnionMemberPage", taps({"ユニオンメンバー"})},
            {"UnionJoinedTopPage", back},
            {"UnionJoiningApplicantPage", taps({"ユニオン加入希望者"})},
            {"UnionJoinedTopPage", back},
            {"UnionMemberInvitationPage", [](PlayedGame& game) {
                 // The entry is tapped after the finger has dragged the page up by 250 points.
                 game.rest();
                 game.hand.drag({700, 450}, {700, 200}, 3);
                 game.tap("ユニオンメンバー勧誘");
             }},
            {"UnionDefenseDeckPage"},
            {"UnionDefenseUnitListPage", taps({"派兵一覧"})},
            with<UnionDefenseUnitSelectPage>([] { return UnionDefenseUnitSelectPage::Parameter{}; }),
            with<UnionDefenseUnitSelectConfirmPage>([] { return UnionDefenseUnitSelectConfirmPage::Parameter{unit(), unit(1)}; }),
            {"UnionDefenseDeckPage"},
            {"UnionDefenseDeckEditPage", taps({"編成"})},
            {"UnionDefenseDeckUnitSelectPage", taps({"defense-2"})},
            with<UnionDefenseDeckEditConfirmPage>([] { return UnionDefenseDeckEditConfirmPage::Parameter{2, unit(), unit(1)}; }),
        }},
        {"itadaki", { // who has no union
            {"UnionNotJoinedTopPage"},
            {"UnionCommonErrorPage", taps({"勧誘ユニオン一覧"})},
            {"UnionNotJoinedTopPage", back},
            {"UnionInvitationRequest", taps({"勧誘依頼"})},
            {"UnionNotJoinedTopPage", [](PlayedGame& game) {
                 // taps() only makes the function; the second pair of brackets runs it at once.
                 taps({"この条件で設定する", "OK"})(game);
                 game.world.moveClock(10); // the masters answer
                 back(game);
             }},
            {"InvitationUnionList", taps({"勧誘ユニオン一覧"})},
            {"UnionNotJoinedTopPage", back},
            {"UnionFoundationPage", taps({"ユニオン結成（ランク15以上）"})},
            {"UnionNotJoinedTopPage", back},
            {"UnionSearchPage", taps({"ユニオン検索"})},
            {"UnionSearchResultPage", taps({"検索する"})},
        }},
        {nullptr, {
            {"SplashPage", start},
            {"TitlePage", byItself},
            {"InitUserPage", taps({TITLE})},
            {"InitUserPage", taps({"同意する"})},
            {"InitDataMigrationPage", taps({"以前のデータを"})},
            {"InitUserPage", back},
            {"InitUserNameInputPage", taps({"はじめてプレイする"})},
            {"TutorialDownloadPage", [](PlayedGame& game) {
                 // The packs must be on offer before the name is confirmed, as the download
                 // follows from that.
                 offerPacks(game);
                 taps({"お任せ", "OK"})(game);
             }},
            {"TutorialTopProloguePage", byItself, true},
            guidedTo("TutorialCharaSelectPage"), guidedTo("TutorialBattle1Page"),
            guidedTo("TutorialUnitStrengthenPage_1"), guidedTo("TutorialUnitStrengthenPage_2"),
            guidedTo("TutorialUnitStrengthenPage_3"), guidedTo("TutorialUnitStrengthenPage_4"),
            guidedTo("TutorialUnitStrengthenPage_5"), guidedTo("TutorialUnitStrengthenPage_6"),
            guidedTo("TutorialUnitStrengthenPage_7"),
            guidedTo("TutorialDeckEditPage_1"), guidedTo("TutorialDeckEditPage_2"), guidedTo("TutorialDeckEditPage_3"),
            guidedTo("TutorialDeckEditPage_4"), guidedTo("TutorialDeckEditPage_5"), guidedTo("TutorialDeckEditPage_6"),
            guidedTo("TutorialFieldPage"), guidedTo("TutorialBattle2Page"),
            guidedTo("TutorialProloguePage1"), guidedTo("TutorialProloguePage2"),
        }},
    };
    // clang-format on
}

// Both in seconds: the wait from the going of the page before to the first picture, and the frame
// at the 0.9 quantile.
struct Seconds {
    double wait = 0, frame = 0;
};

// Has three parts: go there and wait until the page before has gone, run the stage in real time
// until the new page is built, then measure its frames. The page before must still be on stage at
// the call, or its going would not be noticed.
Seconds visit(PlayedGame& game, const Stop& stop) {
    constexpr auto FRAME = std::chrono::microseconds(33'333);
    constexpr auto PATIENCE = std::chrono::seconds(10);
    constexpr int FRAMES = 60;
    // Null at the first stop of a tour that begins before the game has started.
    const auto before = PageController::currentPage();
    // Shared with the listener, which belongs to the old page and may live longer than this call.
    const auto gone = std::make_shared<std::optional<Clock::time_point>>();
    if (before) before->on<stage::RemovedFromStage>([gone] { *gone = Clock::now(); });
    (void)game.stage.picture(); // the pictures that both pages share are on the GPU, as in play
    stop.way ? stop.way(game) : PageController::addPage(stop.page);
    if (before) game.hand.until([&] { return gone->has_value(); }, stop.page);

    // From here on the stage keeps real time, as in play: thirty frames a second, with timers and loads between them.
    const auto isBuilt = [&] {
        // A page counts as built once it is current and the loading view is gone. One that begins
        // black is not held to the second part, as it is already seen by then.
        return PageController::isCurrent(stop.page) && (stop.beginsBlack || !LoadingView::instance().isShowing());
    };
    // With no page before, the clock starts here, after the way has been gone.
    const auto began = gone->value_or(Clock::now());
    auto now = began;
    // The next frame is due 33 milliseconds after the last, but not before now. If a stall leaves
    // now at 533 and due at 66, the next is due at 533 and not at 99, so missed frames are not
    // made up one by one.
    for (auto due = began + FRAME; !isBuilt(); due = std::max(due + FRAME, now)) {
        // Checked once a frame. The exception ends the tour, and with it the later stops.
        if (now - began > PATIENCE) throw std::runtime_error(std::string(stop.page) + " has not come");
        while (now < due) {
            game.stage.turn(1);
            // Puts the new time into now and returns the old one, so each stretch of time is
            // handed to the stage exactly once, that of drawing a frame included.
            const auto last = std::exchange(now, Clock::now());
            game.stage.advance(std::chrono::duration<double, std::milli>(now - last).count());
        }
        // Zero, because advance() has already moved the time on.
        game.stage.frame(0);
    }
    // Drawn before the clock is read, so that the wait includes the first picture with its new
    // textures.
    benchmark::DoNotOptimize(game.stage.picture());
    const std::chrono::duration<double> wait = Clock::now() - began;

    // A page that ends by itself is measured until it begins to leave.
    const auto page = PageController::currentPage();
    // Up to 60 frames, two seconds in play. The condition is asked after each frame, so there is
    // at least one time to sort. Of 60, index 53 counts (0.9 times 59, cut off), which leaves six
    // slower ones out.
    int frames = 0;
    const double frame =
        game.secondsOf({.quantile = 0.9, .until = [&] { return ++frames == FRAMES || page->isLeaving(); }});
    return {wait.count(), frame};
}

using Times = std::map<std::string_view, Seconds>; // of a page that is met more than once, the worst

// One game serves the whole tour, so each stop finds what the earlier ones have loaded.
Times walk(const Tour& tour) {
    const auto game = tour.account ? std::make_unique<PlayedGame>(tour.account) : std::make_unique<PlayedGame>();
    Times times;
    for (const Stop& stop : tour.stops) {
        const Seconds seen = visit(*game, stop);
        // A page met for the first time starts with zeros here, so its first times are taken as
        // they are; later ones only replace them when they are worse.
        Seconds& worst = times[stop.page];
        worst = {std::max(worst.wait, seen.wait), std::max(worst.frame, seen.frame)};
    }
    return times;
}

// A tour is walked when the first of its times is asked for.
const bool REGISTERED = [] {
    // Spans all tours: a page is registered with the first tour that has it, and no second
    // benchmark gets the same name. Where a later tour passes it again, it is only a step on the
    // way.
    std::set<std::string_view> named;
    for (const Tour& tour : tours()) {
        // One table for all reports of a tour. It starts empty, and whichever report runs first
        // fills it for the others.
        const auto times = std::make_shared<Times>();
        for (const Stop& stop : tour.stops) {
            if (!named.insert(stop.page).second) continue;
            const auto add = [&](const char* what, double Seconds::*time, auto limit, double most) {
                // Copies what it uses, the tour included, because it runs long after this loop and
                // the list of tours have gone. The page is copied by name, as stop is only a
                // reference into that list.
                const auto report = [=, page = stop.page](benchmark::State& state) {
                    if (times->empty()) *times = walk(tour);
                    // Reports the time measured on the walk as manual time; once() allows a single
                    // iteration, so nothing is averaged.
                    for (auto _ : state) state.SetIterationTime(times->at(page).*time);
                    limit(state, most);
                };
                benchmark::RegisterBenchmark((std::string(stop.page) + what).c_str(), report)->Apply(PlayedGame::once);
            };
            // The splash page comes first, so there is no page before it whose going could start
            // the clock. The others have 300 milliseconds.
            if (stop.page != "SplashPage") add(", first frame", &Seconds::wait, atMostMilliseconds, 300);
            add(", 9 of 10 frames", &Seconds::frame, atMostFrames, 0.5);
        }
    }
    // The value itself says nothing; the constant exists so that the registration runs before
    // main() does.
    return true;
}();

} // namespace
