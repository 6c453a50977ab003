#include "client/core/Run.h"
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

template <class... Each> std::map<std::string_view, Pages::Factory> all() {
    return {{Each::NAME, PageController::entry<Each>().make}...};
}

struct Built {
    std::map<std::string_view, Pages::Factory> factories =
        all<SplashPage, TitlePage, InitUserPage, InitUserNameInputPage, InitDataMigrationPage, LoginBonusPage, MyPage,
            PresentBoxPage, MissionNotePage>();
};

} // namespace

const Pages::Factory* Pages::factory(std::string_view name) {
    const auto& factories = runState<Built>().factories;
    const auto found = factories.find(name);
    return found == factories.end() ? nullptr : &found->second;
}

void Pages::replace(std::string_view name, Factory factory) {
    runState<Built>().factories[kind(name).name] = std::move(factory);
}

void Pages::tellMissing(std::string_view name) {
    DialogController::addDialog<CommonAlertDialog>({.body = std::string(name) + "は準備中です。"});
}
