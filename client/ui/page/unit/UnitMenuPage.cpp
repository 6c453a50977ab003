#include "client/ui/page/unit/UnitMenuPage.h"

#include "client/language/getString.h"
#include "client/ui/shell/PageController.h"

namespace {

const OpensByName<UnitMenuPage> byName;

} // namespace

void UnitMenuPage::initialize() {
    addMenuButton(getString("編成"), "swords", "DeckEditPage");
    addMenuButton(getString("強化合成"), "star", "UnitStrengthenBaseUnitSelectPage");
    addMenuButton(getString("進化合成/幻獣契約"), "soul", "UnitEvolutionAndContractBaseSelectPage");
    addMenuButton(getString("売却"), "coin", "UnitSellPage");
    addMenuButton(getString("ユニット一覧"), "helmet", "UnitListPage");
    addMenuButton(getString("進化アイテム"), "grain", "UnitEvolutionItemPage");
    MenuPageBase::initialize();
}

void UnitMenuPage::createContents() {
    setTitleBar(getString("ユニット"));
    MenuPageBase::createContents();
}

void UnitMenuPage::touchTitleBarHandler() {
    PageController::openAlone("MyPage");
}
