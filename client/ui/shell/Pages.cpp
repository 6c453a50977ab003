/*
 * Answers from a fixed table what a page is, and makes stack entries for pages that can be opened
 * by name. Names are looked up by kind(), which throws for one without a row; isA and footerTab
 * climb from there along the bases. add() gathers the factories before main, and each run works on
 * its own copy of them, which entry() reads and replace() changes.
 */
#include "client/ui/shell/Pages.h"

#include "client/base/Run.h"

#include <algorithm>
#include <map>
#include <stdexcept>
#include <string>

namespace {

using Kind = Pages::Kind;
using enum Pages::ChatBar;
// NONE has to equal the default of Kind::footerTab, since footerTab() compares rows that leave the
// tab out with it. The others count up from HOME, 0, to OTHER, 6.
enum Tab { NONE = -1, HOME, UNIT, SHOP, GACHA, FRIEND, UNION, OTHER };

// What a row leaves out takes the defaults of Kind: QuestMapPage has no base, no tab, and keeps
// the chat bar as it is. A base has to be the name of another row, and each chain of bases has to
// end. Being constexpr, the table is ready when add() runs before main.
constexpr Kind KINDS[] = {
    // The title and the first start
    {"SplashPage"},
    {"TitlePage", "", NONE, Stop},
    {"MaintenancePage", "", NONE, Stop},
    {"InitUserPage"},
    {"InitUserNameInputPage"},
    {"InitDataMigrationPage"},
    {"DownloadPage"},
    {"LoginBonusPage"},
    // Home
    {"MyPage", "", HOME, Stop},
    {"PresentBoxPage", "", HOME},
    {"MissionNotePage", "", HOME},
    // Quests
    {"QuestMapPage"},
    {"EventQuestMainPage"},
    {"BattlePage", "", NONE, Stop},
    // Units
    {"UnitMenuPage", "", UNIT, Stop},
    {"DeckEditPage", "", UNIT},
    {"DeckEditConfirmPage", "", UNIT},
    {"DeckUnitSelectPage", "", UNIT},
    {"UnitEvolutionItemPage", "", UNIT},
    {"UnitListPage", "", UNIT},
    {"UnitSellPage", "", UNIT},
    {"UnitEvolutionAndContractPage", "", UNIT},
    {"UnitEvolutionAndContractBaseSelectPage", "", UNIT},
    {"UnitContractMaterialSelectPage"},
    {"UnitStrengthenBaseUnitSelectPage", "", UNIT},
    {"UnitStrengthenMaterialSelectPage", "", UNIT},
    {"UnitStrengthenPage", "", UNIT},
    {"UnitStrengthenResultPage"},
    // Shop and draws
    {"ShopPage", "", SHOP, Stop},
    {"GachaPage", "", GACHA, Stop},
    // Friends
    {"FriendMenuPage", "", FRIEND, Stop},
    {"FriendInvitePage", "", FRIEND},
    {"FriendListDetailPage", "", FRIEND},
    {"FriendListPage", "", FRIEND},
    {"FriendRequestPage", "", FRIEND},
    {"FriendSearchPage", "", FRIEND},
    {"FriendSearchResultPage", "", FRIEND},
    // The union
    {"UnionJoinedTopPage", "", UNION, Start},
    {"UnionDefenseDeckEditPage", "", UNION},
    {"UnionDefenseDeckEditConfirmPage"},
    {"UnionDefenseDeckPage", "", UNION},
    {"UnionDefenseDeckUnitSelectPage"},
    {"UnionDefenseUnitListPage", "", UNION},
    {"UnionDefenseUnitSelectConfirmPage", "", UNION},
    {"UnionDefenseUnitSelectPage", "", UNION},
    {"UnionFoundationPage", "", UNION},
    {"UnionJoiningApplicantPage", "", UNION},
    {"UnionMasterChangePage", "", UNION},
    {"UnionMemberInvitationPage", "", UNION},
    {"UnionMemberPage", "", UNION},
    {"UnionNotJoinedTopPage", "", UNION},
    {"UnionSearchPage", "", UNION},
    {"UnionSearchResultPage", "", UNION},
    {"UnionSettingPage", "", UNION},
    {"UnionStatusPage", "", UNION},
    {"UnionCommonErrorPage"},
    {"UnionInvitationRequest"},
    {"InvitationUnionList"},
    // All else
    {"OtherMenuPage", "", OTHER, Stop},
    {"OtherPage", "", OTHER},
    {"CampaignPage", "", OTHER},
    {"HelpCategoryListPage", "", OTHER},
    {"HelpDetailPage", "", OTHER},
    {"OptionPage", "", OTHER},
    {"ActOnSCTSignagePage", "", OTHER},
    {"ActOnSettlementSignagePage", "", OTHER},
    {"PrivacyPolicyPage", "", OTHER},
    {"PurchaseInformationPage", "", OTHER},
    {"TermsOfServicePage", "", OTHER},
    {"ProfilePage", "", OTHER},
    {"SupportMenuPage", "", OTHER},
    // The tutorial
    {"TutorialTopProloguePage"},
    {"TutorialCharaSelectPage"},
    {"TutorialBattle1Page", "BattlePage"},
    {"TutorialUnitStrengthenPage_1", "MyPage"},
    {"TutorialUnitStrengthenPage_2", "UnitMenuPage"},
    {"TutorialUnitStrengthenPage_3", "UnitStrengthenBaseUnitSelectPage"},
    {"TutorialUnitStrengthenPage_4", "UnitStrengthenPage"},
    {"TutorialUnitStrengthenPage_5", "UnitStrengthenMaterialSelectPage"},
    {"TutorialUnitStrengthenPage_6", "UnitStrengthenPage"},
    {"TutorialUnitStrengthenPage_7", "UnitStrengthenResultPage"},
    {"TutorialDeckEditPage_1", "MyPage"},
    {"TutorialDeckEditPage_2", "UnitMenuPage"},
    {"TutorialDeckEditPage_3", "DeckEditPage"},
    {"TutorialDeckEditPage_4", "DeckUnitSelectPage"},
    {"TutorialDeckEditPage_5", "DeckEditConfirmPage"},
    {"TutorialDeckEditPage_6", "DeckEditPage"},
    {"TutorialFieldPage"},
    {"TutorialBattle2Page", "BattlePage"},
    {"TutorialDownloadPage"},
    {"TutorialProloguePage1"},
    {"TutorialProloguePage2"},
};

// Pages may keep something in their parameters for when they come back; the next time one is opened it begins anew.
using Factories = std::map<std::string_view, std::function<Pages::Entry()>>;

Factories& builtIn() {
    static Factories factories; // filled before main, in no known order
    return factories;
}

// Copied when the run's state is made; what add() registers later does not reach this copy.
struct ForThisRun {
    Factories factories = builtIn();
};

} // namespace

const Kind& Pages::kind(std::string_view name) {
    const auto found = std::ranges::find(KINDS, name, &Kind::name);
    if (found == std::end(KINDS)) {
        throw std::invalid_argument("no page is called " + std::string(name) +
                                    ": a new one needs a row in client/ui/shell/Pages.cpp");
    }
    return *found;
}

// Climbs one base per call. TutorialUnitStrengthenPage_4 is a UnitStrengthenPage, as its base
// matches; asked for MyPage, the climb goes on to the empty base of UnitStrengthenPage and ends in
// false. A misspelt `base` does not throw but gives false.
bool Pages::isA(std::string_view name, std::string_view base) {
    return name == base || (!name.empty() && isA(kind(name).base, base));
}

// A row's own tab wins, and only NONE passes the question on. TutorialDeckEditPage_5 gets UNIT, 1,
// from DeckEditConfirmPage; TutorialBattle1Page ends at BattlePage, which has neither tab nor
// base, with -1.
int Pages::footerTab(std::string_view name) {
    const Kind& page = kind(name);
    return page.footerTab == NONE && !page.base.empty() ? footerTab(page.base) : page.footerTab;
}

void Pages::add(std::string_view name, std::function<Entry()> entry) {
    // The key is the table's own text, not the caller's, because the map keeps only a view of it.
    // emplace leaves an earlier factory in place and reports the clash; an exception thrown before
    // main ends the program.
    if (!builtIn().emplace(kind(name).name, std::move(entry)).second)
        throw std::logic_error("two pages are called " + std::string(name));
}

Pages::Entry Pages::entry(std::string_view name) {
    const Factories& factories = runState<ForThisRun>().factories;
    const auto found = factories.find(kind(name).name);
    if (found == factories.end()) throw std::logic_error(std::string(name) + " cannot be opened by its name");
    // The factory runs on each request; one from OpensByName gives an entry with default
    // parameters each time.
    return found->second();
}

void Pages::replace(std::string_view name, std::function<Entry()> entry) {
    // Also gives a factory to a page that had none. The built-in map, from which other runs copy,
    // stays as it is.
    runState<ForThisRun>().factories[kind(name).name] = std::move(entry);
}
