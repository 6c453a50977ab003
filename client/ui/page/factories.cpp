/*
 * Maps page names to functions that make a page's entry, so that a page can be opened by its name
 * alone. The table lives in the run's state and can be changed through replace(). Both lookup and
 * replacement pass the name through kind() first, so they agree on the key.
 */
#include "client/base/Run.h"
#include "client/ui/common/CommonPopupDialog.h"
#include "client/ui/core/DialogController.h"
#include "client/ui/core/PageController.h"
#include "client/ui/page/Pages.h"
#include "client/ui/page/initUser/InitDataMigrationPage.h"
#include "client/ui/page/initUser/InitUserNameInputPage.h"
#include "client/ui/page/initUser/InitUserPage.h"
#include "client/ui/page/loginBonus/LoginBonusPage.h"
#include "client/ui/page/missionNote/MissionNotePage.h"
#include "client/ui/page/myPage/MyPage.h"
#include "client/ui/page/presentBox/PresentBoxPage.h"
#include "client/ui/page/title/SplashPage.h"
#include "client/ui/page/title/TitlePage.h"

#include <map>

namespace {

// Pages may keep something in their parameters for when they come back; the next time one is opened it begins anew.
using Factories = std::map<std::string_view, std::function<Pages::Entry()>>;

// Expands to one pair of name and function for each type in the list, so a page is added by naming
// its class.
template <class... Each> Factories all() {
    return {{Each::NAME, [] { return PageController::entry<Each>(); }}...};
}

struct Built {
    Factories factories = all<SplashPage, TitlePage, InitUserPage, InitUserNameInputPage, InitDataMigrationPage,
                              LoginBonusPage, MyPage, PresentBoxPage, MissionNotePage>();
};

} // namespace

std::optional<Pages::Entry> Pages::entry(std::string_view name) {
    const auto& factories = runState<Built>().factories;
    const auto found = factories.find(kind(name).name);
    // The function is called on each lookup, which makes a new entry every time. An unknown name
    // gives none.
    return found == factories.end() ? std::nullopt : std::optional(found->second());
}

void Pages::replace(std::string_view name, std::function<Entry()> entry) {
    // Adds the name if it is not there yet. The map's keys are views and own no text, so the name
    // that kind() returns must outlive the table.
    runState<Built>().factories[kind(name).name] = std::move(entry);
}

void Pages::tellMissing(std::string_view name) {
    DialogController::addDialog<CommonAlertDialog>({.body = std::string(name) + "は準備中です。"});
}
