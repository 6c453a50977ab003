/*
 * Fills the menu with the unit pages, each button pairing a translated label with the name of the
 * page it opens, and leads from the title bar back to MyPage. The names are plain strings, so the
 * compiler does not check them.
 */
#include "client/ui/page/unit/UnitMenuPage.h"

#include "client/language/getString.h"
#include "client/ui/shell/PageController.h"

namespace {

const OpensByName<UnitMenuPage> byName;

} // namespace

void UnitMenuPage::initialize() {
    addMenuButton(getString("編成"), "DeckEditPage");
    addMenuButton(getString("強化合成"), "UnitStrengthenBaseUnitSelectPage");
    addMenuButton(getString("進化合成/幻獣契約"), "UnitEvolutionAndContractBaseSelectPage");
    addMenuButton(getString("売却"), "UnitSellPage");
    addMenuButton(getString("ユニット一覧"), "UnitListPage");
    addMenuButton(getString("進化アイテム"), "UnitEvolutionItemPage");
    MenuPageBase::initialize();
}

void UnitMenuPage::createContents() {
    setTitleBar(getString("ユニット"));
    MenuPageBase::createContents();
}

void UnitMenuPage::touchTitleBarHandler() {
    PageController::openAlone("MyPage");
}
