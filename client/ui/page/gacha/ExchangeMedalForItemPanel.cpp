/*
 * Shows the medal shop as two tabs over one scroll view. The constructor builds the frame, the
 * tabs and the medal count; createContents() later sorts the running offers into two panel lists
 * and opens the unit tab. selectTab() then moves the panels of one list into the scroll view, so
 * the panels are built once and shown again on each change of tab.
 */
#include "client/ui/page/gacha/ExchangeMedalForItemPanel.h"

#include "client/database/model/shop.h"
#include "client/database/model/units.h"
#include "client/language/getString.h"
#include "client/server/data/UserStatusData.h"
#include "client/ui/page/gacha/exchangePanels.h"
#include "client/ui/widgets/TabImage.h"
#include "client/ui/widgets/VerticalScrollView.h"
#include "client/ui/widgets/lines.h"
#include "client/ui/widgets/panels.h"
#include "client/utils/DateUtil.h"
#include "client/utils/ItemType.h"

namespace {

// Caps the display, not the medals held: 12000 is written as 9999.
constexpr int MOST_SHOWN = 9999;
constexpr stage::Rect BOARD{-14, 34, 668, 452};
constexpr stage::Point LIST{14, 68}, FIRST_PANEL{7, 25};
constexpr double LIST_WIDTH = 602, PANEL_STEP = 365;

} // namespace

ExchangeMedalForItemPanel::ExchangeMedalForItemPanel() {
    setTouchable(true);
    addChild(stage::make<CommonBasePanelA>(BOARD.width, BOARD.height))->setPosition(BOARD.x, BOARD.y);
    for (const int tabType : {TAB_TYPE_UNIT, TAB_TYPE_ITEM}) {
        const auto tab = addChild(
            stage::make<TabImage>(tabType == TAB_TYPE_UNIT ? "ユニット" : "アイテム", TextFieldUtil::TEXT_SIZE_ML));
        tab->tabType = tabType;
        tab->setName("medal-tab-" + std::to_string(tabType));
        // The tab types start at 1 and also set the place: x is 32 for units and 204 for items.
        tab->setPosition(32 + 172 * (tabType - 1), 2);
        tab->on<stage::Triggered>([this, tabType] { selectTab(tabType); });
        _tabs.push_back(tab);
    }
    addChild(stage::make<CommonTextSpaceBasePanel>(140))->setPosition(472, 8);
    const auto coin = addChild(commonImage("union_coin"));
    coin->setScale(0.4);
    coin->setPosition(452, 4);
    _medalNumText = addChild(whiteLine("", {496, 8, 100, 32}, TextFieldUtil::TEXT_SIZE_ML, stage::HAlign::Right));
    updateMedalNumText(UserStatusData::instance().medal());

    _scrollView = addChild(create<VerticalScrollView>(LIST_WIDTH, SCROLL_WINDOW_HEIGHT));
    _scrollView->setPosition(LIST.x, LIST.y);
    _emptyText = addChild(brownLine("", BOARD, TextFieldUtil::TEXT_SIZE_ML, stage::HAlign::Center));
}

// The flag is raised before anything is built, so a repeated call returns at once. Offers that
// open after the first call are therefore not added.
void ExchangeMedalForItemPanel::createContents() {
    if (std::exchange(_isInitialized, true)) return;
    // Higher shop IDs come first, and both tabs keep that order.
    for (const MMedalShopItemModelData& row : MMedalShopItemModel::find({}, "mst_medal_shop_item_id DESC")) {
        if (!DateUtil::isRunning(row)) continue;
        if (row.item_type == ItemType::UNIT) {
            // A unit offer without a master row is left out, since its panel is built from that
            // row.
            if (auto unit = MUnitModel::findone({{"mst_unit_id", row.item_id}})) {
                const auto panel = stage::make<ExchangeUnitPanel>(row, *this, std::move(*unit));
                panel->loadFigure();
                _unitPanels.push_back(panel);
            }
        } else if (row.item_type != ItemType::EVOLUTION_ITEM ||
                   MEvolutionItemModel::findone({{"mst_evolution_item_id", row.item_id}})) {
            _itemPanels.push_back(stage::make<ExchangeOtherItemPanel>(row, *this));
        }
    }
    selectTab(TAB_TYPE_UNIT);
}

// Empties the view before filling it, because both tabs share it, and returns to the top so that
// the scroll position of one tab does not carry over.
void ExchangeMedalForItemPanel::selectTab(int tabType) {
    for (const auto& tab : _tabs) tab->setSelected(tab->tabType == tabType);
    _scrollView->removeContents();
    const bool showsItems = tabType == TAB_TYPE_ITEM;
    const Panels& panels = showsItems ? _itemPanels : _unitPanels;
    for (const auto& panel : panels) {
        // The count is read before the panel is added, so panels stand at y 25, 390, 755 and so
        // on.
        panel->setPosition(FIRST_PANEL.x, FIRST_PANEL.y + PANEL_STEP * _scrollView->numContents());
        _scrollView->addContent(panel);
    }
    _scrollView->setCurrentScrollContainerPosition(0);
    _emptyText->setText(
        getString(showsItems ? "交換できるアイテムがありません。" : "交換できるユニットがありません。"));
    _emptyText->setVisible(panels.empty());
}

void ExchangeMedalForItemPanel::updateMedalNumText(int medalNum) {
    _medalNumText->setText(std::to_string(std::min(medalNum, MOST_SHOWN)));
}

// Goes through both lists, because the panels of the tab not on show are outside the scroll view
// and would not be reached through it. Each list is emptied before its panels are removed.
void ExchangeMedalForItemPanel::dispose() {
    for (Panels* const panels : {&_unitPanels, &_itemPanels})
        for (const auto& panel : std::exchange(*panels, {})) panel->removeFromParent(true);
    _tabs.clear();
    SpriteWrapper::dispose();
}
