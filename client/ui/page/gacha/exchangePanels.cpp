#include "client/ui/page/gacha/exchangePanels.h"

#include "client/database/model/units.h"
#include "client/filesystem/SkeletalAssetManager.h"
#include "client/language/getString.h"
#include "client/server/api/shop/shop.h"
#include "client/server/data/UserStatusData.h"
#include "client/ui/page/gacha/ExchangeMedalForItemPanel.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/shell/alerts.h"
#include "client/ui/shell/notice.h"
#include "client/ui/units/UnitFigure.h"
#include "client/ui/units/UnitIcon.h"
#include "client/ui/units/detail/UnitDetailDialog.h"
#include "client/ui/units/items.h"
#include "client/ui/units/unitMarks.h"
#include "client/ui/widgets/HTMLTextField.h"
#include "client/ui/widgets/buttons.h"
#include "client/ui/widgets/lines.h"
#include "client/ui/widgets/panels.h"
#include "client/utils/DateUtil.h"
#include "client/utils/ItemType.h"
#include "client/utils/TextUtil.h"

#include <fmt/format.h>

namespace {

constexpr stage::Rect FRAME{0, 0, 586, 258}, PICTURE{12, 10, 204, 237}, BOARD{218, 6, 362, 248}, STRIP{0, 260, 586, 76};
constexpr double TEXT_WIDTH = 269, TEXT_X = BOARD.x + (BOARD.width - TEXT_WIDTH) / 2, TEXT_MIDDLE = 132;
constexpr double FIGURE_SCALE = 0.48, ITEM_SIZE = 112;
constexpr int MOST_SHOWN = 9999;

template <class Board> void addBoard(SpriteWrapper& panel, const stage::Rect& place) {
    panel.addChild(stage::make<Board>(place.width, place.height))->setPosition(place.x, place.y);
}
using SilverFrame = CommonPanel<Scale9Image, "nomal_wire_9pts", 40, 40, 16, 16>;

std::shared_ptr<ImageWrapper> divider(double y) {
    auto line = commonImage("dividerHorizontal");
    line->setWidth(BOARD.width - 48);
    line->setPosition(BOARD.x + 24, y);
    return line;
}

std::shared_ptr<HTMLTextField> growingText(const std::string& text, double size, int color, bool useDisplayFont) {
    return TextFieldUtil::createWithHTMLText(text,
                                             {.hAlign = stage::HAlign::Center,
                                              .autoSize = stage::AutoSize::Vertical,
                                              .width = TEXT_WIDTH,
                                              .size = size,
                                              .color = color},
                                             useDisplayFont);
}

} // namespace

// --- ExchangeItemPanelBase -------------------------------------------------------------------------------------------

ExchangeItemPanelBase::ExchangeItemPanelBase(MMedalShopItemModelData row, ExchangeMedalForItemPanel& basePanel)
    : _mMedalShopItemModelData(std::move(row)), _basePanel(basePanel) {
    const MMedalShopItemModelData& offer = _mMedalShopItemModelData;
    setTouchable(true);
    addBoard<SilverFrame>(*this, FRAME);
    addBoard<CommonBasePanelB>(*this, BOARD);
    addBoard<CommonTextSpaceLScale9BasePanel>(*this, STRIP);
    addChild(TextFieldUtil::createWithHTMLText(getTimeString(offer.end_time),
                                               {.place = stage::Rect{16, STRIP.y, 270, STRIP.height},
                                                .hAlign = stage::HAlign::Center,
                                                .vAlign = stage::VAlign::Center,
                                                .size = TextFieldUtil::TEXT_SIZE_MS,
                                                .decoration = TextFieldUtil::DECORATION_TYPE_OUTLINE_BROWN}));
    const auto button = addChild(stage::make<TextFieldMountedButton>(
        ButtonStates{.upState = commonTexture("gachale_button_nomal"),
                     .downState = commonTexture("gachale_button_over")},
        ButtonLabel{.label = "　　" + std::to_string(offer.medal_num) + getString("枚で交換する"),
                    .bounds = {4, 6, 244, 44},
                    .fontSize = TextFieldUtil::TEXT_SIZE_MS,
                    .decoration = TextFieldUtil::DECORATION_TYPE_OUTLINE_BLACK}));
    button->setName("offer-" + std::to_string(offer.mst_medal_shop_item_id));
    button->setPosition(314, STRIP.y + 9);
    button->on<stage::Triggered>([this] { triggeredExchangeButtonHandler(); });
    const auto coin = button->addChild(commonImage("union_coin"));
    coin->setScale(0.4);
    coin->setPosition(16, 9);
}

std::string ExchangeItemPanelBase::getTimeString(const std::string& time) {
    const JapanDate end = DateUtil::getDateFromDateString(time);
    return fmt::format("{}{}{}{}\n    {}{}{:02}{}", end.month, getString("月"), end.day, getString("日"), end.hours,
                       getString("時"), end.minutes, getString("分まで限定"));
}

void ExchangeItemPanelBase::triggeredExchangeButtonHandler() {
    const int held = UserStatusData::instance().medal(), price = _mMedalShopItemModelData.medal_num;
    if (held < price) {
        DialogController::addDialog<CommonShortageAlertDialog>(
            {.type = CommonShortageAlertDialog::TYPE_MEDAL_SHORTAGE, .required = price});
        return;
    }
    DialogController::addDialog<CommonConfirmDialog>(
        {.body = getString("メダル交換確認文言", TextUtil::fixDigit(held, 4, "  "), price, getItemName()),
         .yesCallback = whileAlive([this] { triggeredYesButtonCallback(); })});
}

void ExchangeItemPanelBase::triggeredYesButtonCallback() {
    const std::function<void()> showMedals =
        whileAlive([this] { _basePanel.updateMedalNumText(UserStatusData::instance().medal()); });
    const auto exchanged = [this, showMedals](const stage::Value&) {
        showNotice(getString("メダル交換完了文言", getItemName()));
        showMedals();
    };
    send<ExecMedalItemAPI>(_mMedalShopItemModelData, whileAlive(exchanged), [showMedals] {
        DialogController::closeAll();
        showMedals();
    });
}

// --- ExchangeUnitPanel -----------------------------------------------------------------------------------------------

ExchangeUnitPanel::ExchangeUnitPanel(const MMedalShopItemModelData& row, ExchangeMedalForItemPanel& basePanel,
                                     MUnitModelData unit)
    : ExchangeItemPanelBase(row, basePanel), _unit(std::move(unit)), _packs(stage::make<SkeletalAssetManager>()),
      _figureArea(addChild(stage::make<SpriteWrapper>())) {
    _figureArea->setPosition(PICTURE.x, PICTURE.y);
    _figureArea->setClip(stage::Rect{0, 0, PICTURE.width, PICTURE.height});
    _figureArea->addChild(commonImage("union_chara_exchange_bg"));
    const auto frame =
        addChild(stage::make<ButtonWrapper>(ButtonStates{.upState = commonTexture("union_chara_exchange_bg_frame")}));
    frame->setScaleWhenDown(1);
    frame->setName("figure-" + std::to_string(row.mst_medal_shop_item_id));
    frame->setPosition(PICTURE.x, PICTURE.y);
    frame->on<LongTouched>([this] { showPreview(); });
    addFacts();
}

void ExchangeUnitPanel::addFacts() {
    addChild(divider(24));
    addChild(brownLine(_unit.name, {BOARD.x + 28, 22, BOARD.width - 56, 34}, TextFieldUtil::TEXT_SIZE_M,
                       stage::HAlign::Center));
    addBoard<SilverFrame>(*this, {238, 64, 136, 136});
    const auto icon = addChild(stage::make<UnitIcon>(TUserUnitModelData{.mst_unit_id = _unit.mst_unit_id}));
    icon->setPosition(246, 72);
    icon->on<LongTouched>([this] { showPreview(); });
    addChild(rarityMark(std::min(_unit.def_rarity, MUnitModel::RARITY_GALAXY)))->setPosition(384, 68);

    TextFormat format{.place = stage::Rect{386, 100, 168, 108},
                      .size = TextFieldUtil::TEXT_SIZE_MS,
                      .color = Color::BROWN,
                      .leading = -2};
    addChild(TextFieldUtil::create(getString("ＨＰ攻撃力防御力スピード"), format));
    const auto shown = [](int value) { return std::min(value, MOST_SHOWN); };
    format.hAlign = stage::HAlign::Right;
    addChild(TextFieldUtil::create(fmt::format("{}\n{}\n{}\n{}", shown(_unit.max_hp), shown(_unit.max_attack),
                                               shown(_unit.max_defense), shown(_unit.max_speed)),
                                   format));
    addChild(brownLine(getString("※レベルMAX時のステータス"), {246, 206, 308, 24}, TextFieldUtil::TEXT_SIZE_S,
                       stage::HAlign::Right));
}

void ExchangeUnitPanel::loadFigure() {
    UnitFigure::enqueue(*_packs, _unit);
    _packs->loadQueue(whileAlive([this](double progress) {
        if (progress < 1) return;
        const auto figure =
            _figureArea->addChild(stage::make<UnitFigure>(*_packs, _unit, UnitFigure::LARGE * FIGURE_SCALE));
        figure->setPosition(107 + figure->baseOffsetX() * FIGURE_SCALE, 196);
    }));
}

void ExchangeUnitPanel::showPreview() const {
    TUserUnitModelData preview{.mst_unit_id = _unit.mst_unit_id, .level = 1};
    preview.hp = _unit.def_hp;
    preview.attack = _unit.def_attack;
    preview.defense = _unit.def_defense;
    preview.speed = _unit.def_speed;
    UnitDetailDialog::show(preview);
}

void ExchangeUnitPanel::dispose() {
    _packs->dispose();
    ExchangeItemPanelBase::dispose();
}

// --- ExchangeOtherItemPanel ------------------------------------------------------------------------------------------

ExchangeOtherItemPanel::ExchangeOtherItemPanel(const MMedalShopItemModelData& row, ExchangeMedalForItemPanel& basePanel)
    : ExchangeItemPanelBase(row, basePanel),
      _itemName(row.item_type == ItemType::MEDAL ? "" : itemName(row.item_type, row.item_id)) {
    addChild(commonImage("union_item_exchange_bg"))->setPosition(PICTURE.x, PICTURE.y);
    if (row.item_type != ItemType::MEDAL) { // nothing is given for such a row
        addChild(itemPicture(row.item_type, row.item_id, ITEM_SIZE))
            ->setPosition(PICTURE.x + (PICTURE.width - ITEM_SIZE) / 2, PICTURE.y + (PICTURE.height - ITEM_SIZE) / 2);
    }
    constexpr double GAP = 24; // holds the divider
    const auto name = addChild(growingText(_itemName, TextFieldUtil::TEXT_SIZE_ML, Color::BROWN, false));
    const auto description =
        addChild(growingText(row.description, TextFieldUtil::TEXT_SIZE_MS, Color::LIGHT_BROWN, true));
    const double top = TEXT_MIDDLE - (name->height() + GAP + description->height()) / 2;
    name->setPosition(TEXT_X, top);
    addChild(divider(top + name->height() - 24));
    description->setPosition(TEXT_X, top + name->height() + GAP);
}
