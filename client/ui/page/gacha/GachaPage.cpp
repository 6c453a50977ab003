#include "client/ui/page/gacha/GachaPage.h"

#include "client/database/model/shop.h"
#include "client/language/getString.h"
#include "client/server/data/UnionStatusData.h"
#include "client/ui/page/gacha/ExchangeMedalForItemPanel.h"
#include "client/ui/page/gacha/GachaPanel.h"
#include "client/ui/shell/PageController.h"
#include "client/ui/shell/alerts.h"
#include "client/ui/widgets/HTMLTextField.h"
#include "client/ui/widgets/VantorCommonAssetManager.h"
#include "client/ui/widgets/VerticalScrollView.h"
#include "client/ui/widgets/buttons.h"
#include "client/ui/widgets/panels.h"
#include "client/utils/DateUtil.h"

namespace {

const OpensByName<GachaPage> byName;

constexpr stage::Rect LIST{165, 126, 630, 435}, TITLE{331, 84, 297, 40};
constexpr double PANEL_STEP = 425, TAB_Y = 134, TAB_STEP = 103, CURSOR_BELOW_TAB = 24;

struct TabButton {
    GachaPage::Tab tab;
    const char* texture;
    stage::Point place;
};
constexpr TabButton TABS[] = {{GachaPage::TYPE_RARE_GACHA, "gacha_icon_rare", {28, TAB_Y}},
                              {GachaPage::TYPE_FRIEND_GACHA, "gacha_icon_nomal", {28, TAB_Y + TAB_STEP}},
                              {GachaPage::TYPE_EXCHANGE_GAME_ITEM, "union_exchanger_icon", {800, TAB_Y}}};

// A category is listed once for each run of its rows.
std::vector<int> openCategories(int gachaType) {
    std::vector<int> ids;
    for (const MGachaModelData& row : MGachaModel::find({{"gacha_type", gachaType}})) {
        if (DateUtil::isRunning(row) && row.mst_gacha_category_id != (ids.empty() ? 0 : ids.back()))
            ids.push_back(row.mst_gacha_category_id);
    }
    return ids;
}

} // namespace

void GachaPage::initialize() {
    _rare.categoryIds = openCategories(MGachaModel::GACHA_TYPE_RARE);
    _friend.categoryIds = openCategories(MGachaModel::GACHA_TYPE_FRIEND_POINT);
    PageBase::initialize();
}

void GachaPage::loadAssets() {
    for (const Draws* const draws : {&_rare, &_friend})
        for (const int id : draws->categoryIds) _assetManager->enqueue("gacha/" + GachaPanel::bannerName(id) + ".png");
    _assetManager->enqueue("sound/bgm/bgm_26.mp3");
    PageBase::loadAssets();
}

void GachaPage::createContents() {
    _assetManager->playBGM("bgm_26");
    setTouchable(!isUnitBoxOver());
    addAnimated(VantorCommonAssetManager::instance().createQuadImage());
    _gachaTitleBase = put(stage::make<CommonPanel<Scale3Image, "mapTitleBar_3pts", 40, 56>>(TITLE.width, TITLE.height),
                          {TITLE.x, TITLE.y});
    addDraws(true);
    addDraws(false);
    _exchangeGameItemView = put(stage::make<ExchangeMedalForItemPanel>(), {160, TITLE.y});
    _gachaTitleTextField =
        put(TextFieldUtil::createWithHTMLText("", {.place = stage::Rect{0, 0, TITLE.width, TITLE.height + 4},
                                                   .hAlign = stage::HAlign::Center,
                                                   .vAlign = stage::VAlign::Center,
                                                   .size = TextFieldUtil::TEXT_SIZE_L,
                                                   .decoration = TextFieldUtil::DECORATION_TYPE_OUTLINE_BLACK}),
            {TITLE.x, TITLE.y - 3});
    addTabs();
    selectTab(TYPE_RARE_GACHA);
    setTitleBar(getString("ガチャ"));
    PageBase::createContents();
}

void GachaPage::addDraws(bool isRareGacha) {
    Draws& draws = isRareGacha ? _rare : _friend;
    draws.list = put(create<VerticalScrollView>(LIST.width, LIST.height), {LIST.x, LIST.y});
    for (const int id : draws.categoryIds) {
        const auto panel = stage::make<GachaPanel>(
            *_assetManager, [this](bool isRare) { completeGachaCallback(isRare); }, isRareGacha ? id : 0, id);
        panel->setY(PANEL_STEP * static_cast<double>(draws.panels.size()));
        draws.panels.push_back(draws.list->addContent(panel));
    }
}

void GachaPage::addTabs() {
    _leftGachaSelectCursor = put(commonImage("gacha_icon_cursor"), {0, 0});
    _rightGachaSelectCursor = commonImage("gacha_icon_cursor");
    _rightGachaSelectCursor->setScaleX(-1);
    put(_rightGachaSelectCursor, {960, TAB_Y + CURSOR_BELOW_TAB});
    for (const TabButton& it : TABS) {
        const auto button = stage::make<ButtonWrapper>(ButtonStates{.upState = commonTexture(it.texture)});
        button->setName(it.texture);
        button->on<stage::Triggered>([this, tab = it.tab] { selectTab(tab); });
        _tabButtons.push_back(put(button, it.place));
    }
    _tabButtons.back()->setVisible(!UnionStatusData::instance().isLocked());
}

void GachaPage::selectTab(Tab tab) {
    const bool isExchange = tab == TYPE_EXCHANGE_GAME_ITEM;
    for (const TabButton& it : TABS) _tabButtons[it.tab - 1]->setEnabled(it.tab != tab);
    _rare.list->setVisible(tab == TYPE_RARE_GACHA);
    _friend.list->setVisible(tab == TYPE_FRIEND_GACHA);
    if (isExchange) _exchangeGameItemView->createContents();
    _exchangeGameItemView->setVisible(isExchange);
    _gachaTitleBase->setVisible(!isExchange);
    _gachaTitleTextField->setVisible(!isExchange);
    _gachaTitleTextField->setText(getString(tab == TYPE_RARE_GACHA ? "レアガチャ" : "ノーマルガチャ"));
    _leftGachaSelectCursor->setVisible(!isExchange);
    _leftGachaSelectCursor->setY(TABS[tab - 1].place.y + CURSOR_BELOW_TAB);
    _rightGachaSelectCursor->setVisible(isExchange);
    // The exchange gives orbs and friend points too.
    for (const bool isRareGacha : {true, false}) completeGachaCallback(isRareGacha);
}

void GachaPage::completeGachaCallback(bool isRareGacha) {
    for (const auto& panel : (isRareGacha ? _rare : _friend).panels) panel->updateGachaPanelLayout();
}

void GachaPage::creationCompleteHandler() {
    UIContainerBase::creationCompleteHandler();
    startDisplayAnimation(alertIfUnitBoxOver);
}

void GachaPage::touchTitleBarHandler() {
    PageController::displayDefaultPage();
}

void GachaPage::dispose() {
    _rare = _friend = {};
    _tabButtons.clear();
    PageBase::dispose();
}
