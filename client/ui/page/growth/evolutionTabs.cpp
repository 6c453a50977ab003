/*
 * Draws one recipe tab and carries its transaction through to the end. The base class lays out
 * boards, units, gold and button, and asks the subclass for what differs: the materials, the
 * request and the show. A press on the button leads through the confirm dialog to execute(), which
 * sends the request; its answer starts the show, then come the acquisition effect, the details of
 * the new unit and the page for choosing a base. The later steps are handed on as callbacks that
 * lapse when the page is being left.
 */
#include "client/ui/page/growth/evolutionTabs.h"

#include "client/database/model/player.h"
#include "client/language/getString.h"
#include "client/server/api/units/growth.h"
#include "client/server/data/UserStatusData.h"
#include "client/ui/page/growth/evolutionPages.h"
#include "client/ui/page/growth/growthAnimations.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/shell/PageController.h"
#include "client/ui/units/UnitAcquisitionEffectBase.h"
#include "client/ui/units/UnitIcon.h"
#include "client/ui/units/UnitSkillSetPanel.h"
#include "client/ui/units/detail/UnitDetailDialog.h"
#include "client/ui/units/items.h"
#include "client/ui/units/parameterPanels.h"
#include "client/ui/widgets/TabImage.h"
#include "client/ui/widgets/commonButtons.h"
#include "client/ui/widgets/lines.h"
#include "client/utils/TextUtil.h"

#include <algorithm>
#include <numbers>
#include <stdexcept>

namespace {

constexpr stage::Rect BOARDS[] = {{0, 79, 211, 211}, {175, 181, 827, 241}, {0, 341, 823, 231}};
constexpr stage::Point BASE_ICON{45, 123}, AFTER_ICON{45, 402}, AFTER_PARAMETERS{175, 399}, AFTER_SKILLS{435, 382};
constexpr stage::Point MATERIAL_CAPTION{178, 177}, AFTER_CAPTION{1, 340}, DIVIDER{783, 233}, START_BUTTON{800, 438};
constexpr stage::Rect GOLD_LABEL{813, 267, 146, 30}, GOLD{801, 300, 146, 30};
constexpr int START_BUTTON_WIDTH = 167;

struct Tab {
    const char* label;
    stage::Point place;
};
// Indexed by Kind::tab, so the order must stay: 0 is evolution and 1 is contract.
constexpr Tab TABS[] = {{"進化合成", {621, 164}}, {"幻獣契約", {795, 164}}};

constexpr std::size_t ITEM_SLOTS = 6, ITEM_COLUMNS = 3, BEAST_SLOTS = 4;
constexpr stage::Point FIRST_ITEM{233, 233}, ITEM_STEP{185, 73}, FIRST_BEAST{233, 236};
constexpr double ITEM_SLOT = 60, ITEM_OVERHANG = 5, BEAST_STEP = 135;
constexpr int MOST_SHOWN_ITEMS = 999;

// Those that were chosen before the recipe has changed would be refused.
std::vector<ContractSlot> slotsFor(const MContractCostModelData& recipe, const std::vector<ContractSlot>& chosen) {
    // Slots match when master unit and needed charisma agree in the same order; the units put into
    // them are not compared. A list of another length does not match, so an empty one gives way to
    // the filled slots.
    const auto wanted = [](const ContractSlot& it) { return std::pair(it.master.mst_unit_id, it.necessaryCharisma); };
    std::vector<ContractSlot> filled = fillContractSlots(recipe);
    return std::ranges::equal(chosen, filled, {}, wanted, wanted) ? chosen : filled;
}

// Owning 3 of 5 gives a text ending in 2, the number still missing. Owning 1200 with 5 needed
// shows 999 on both sides of the arrow, as 1200 and 1195 are both clamped.
std::string countText(const RequiredItem& item) {
    if (item.owned < item.needed) return getString("あと") + std::to_string(item.needed - item.owned);
    const auto shown = [](int count) { return std::to_string(std::clamp(count, 0, MOST_SHOWN_ITEMS)); };
    return shown(item.owned) + " → " + shown(item.owned - item.needed);
}

} // namespace

// _preview is computed from the _parameter member, since the argument has been moved from by then;
// _parameter must therefore stay declared before _preview. The kind is kept as a reference and has
// to outlive the tab, as the static KIND of each subclass does.
UnitRecipeContentsBase::UnitRecipeContentsBase(const Kind& kind, Parameter parameter, const Recipe& recipe, int gold)
    : _parameter(std::move(parameter)), _gold(gold), _kind(kind),
      _preview(previewOf(_parameter.base, recipe, _parameter.after)) {}

void UnitRecipeContentsBase::createContents() {
    for (const stage::Rect& board : BOARDS)
        place(stage::make<CommonBasePanelA>(board.width, board.height), {board.x, board.y});
    // The base must have reached the highest level of its master: at 39 of 40 the button says so
    // and stays disabled, whatever else is at hand.
    const bool hasLevel = _parameter.base.level >= _parameter.master.max_level;
    // These two calls draw their part and also answer whether it is covered. Called inside the
    // condition for the button, a lack of materials would skip addGold() and leave the gold
    // undrawn.
    const bool hasMaterials = addMaterials();
    const bool hasGold = addGold();
    if (_parameter.touchOtherTabCallback) addTabs();
    place(stage::make<PlateCaptionBoard>(getString("必要素材"), PlateCaptionBoard::MIRRORED), MATERIAL_CAPTION);
    place(stage::make<PlateCaptionBoard>(getString(_kind.afterCaption), PlateCaptionBoard::MIRRORED), AFTER_CAPTION);

    const auto start =
        place(stage::make<CommonButtonS>(getString(hasLevel ? _kind.startLabel : "Lv不足"), START_BUTTON_WIDTH),
              START_BUTTON);
    start->setName("start-recipe");
    start->setEnabled(hasLevel && hasMaterials && hasGold);
    onPress(*start, [this] {
        DialogController::addDialog<UnitEvolutionAndContractConfirmPopupDialog>(
            {_parameter.base, _preview, getString(_kind.question), whileHere([this] { execute(); })});
    });
    addArrows();
    addUnits();
    UIContainerBase::createContents();
}

bool UnitRecipeContentsBase::addGold() {
    const bool canPay = UserStatusData::instance().gold() >= _gold;
    place(commonImage("dividerVertical"), DIVIDER)->setScaleY(0.33);
    addChild(brownLine(getString("必要ゴルド") + " : ", GOLD_LABEL, TextFieldUtil::TEXT_SIZE_MS));
    addChild(coloredLine(TextUtil::formatToCurrencyString(_gold), GOLD, TextFieldUtil::TEXT_SIZE_MS,
                         stage::HAlign::Right, canPay ? Color::BROWN : Color::RED,
                         TextFieldUtil::DECORATION_TYPE_GLOW_BROWN));
    return canPay;
}

void UnitRecipeContentsBase::addTabs() {
    for (const Tab& tab : TABS) {
        // Compares addresses, so the loop must go by reference; a copied Tab would match no entry
        // and neither tab would be selected.
        const bool isOwn = &tab == &TABS[_kind.tab];
        const auto image = place(stage::make<TabImage>(getString(tab.label)), tab.place);
        image->setSelected(isOwn);
        image->setTouchable(!isOwn);
        onPress(*image, _parameter.touchOtherTabCallback);
    }
}

void UnitRecipeContentsBase::addArrows() {
    if (_parameter.touchOtherTabCallback) {
        place(stage::make<ConnectArrowScale3Image>(_kind.arrowToTabs), {176, 106});
    } else {
        place(stage::make<ConnectArrowScale3Image>(444), {176, 154});
    }
    place(stage::make<ConnectArrowScale3Image>(136), {211, 298})->setScaleX(-1);
}

void UnitRecipeContentsBase::addUnits() {
    const auto base = place(stage::make<UnitIcon>(_parameter.base), BASE_ICON);
    base->setBottomLabelType("level");
    base->on<LongTouched>([this] {
        // As it is stored: it may have been protected or released since the page was opened.
        const auto unit = TUserUnitModel::findone({{"user_unit_id", _parameter.base.user_unit_id}});
        // A unit that is no longer stored is shown from the copy that the page was opened with.
        DialogController::addDialog<UnitDetailDialog>(
            {.userUnitData = unit.value_or(_parameter.base), .isShowLockButton = _kind.showsLockButton});
    });
    const auto after = place(stage::make<UnitIcon>(_preview), AFTER_ICON);
    after->setName("preview");
    after->setBottomLabelType("level");
    UnitDetailDialog::showOnLongTouch(*after);
    place(stage::make<UnitParameterPanel>(_preview, _parameter.after), AFTER_PARAMETERS);
    place(create<UnitSkillSetPanel>(_preview, _parameter.after), AFTER_SKILLS);
}

// The footer can be touched while the question closes and while the new unit fades. The road ends there then.
UIContainerBase::Callback UnitRecipeContentsBase::whileHere(Callback call) {
    // The test runs when the step is due, not when it is wrapped. A step that comes too late is
    // dropped without any notice to its caller.
    return whileAlive([step = std::move(call)] {
        if (!PageController::currentPage()->isLeaving()) step();
    });
}

// The tab is locked against touches so that a second press cannot send the recipe twice. The lock
// stays after an accepted request, because the tab still describes the base as it was; it is
// lifted when request() answers false or calls refused.
void UnitRecipeContentsBase::execute() {
    setTouchable(false);
    const auto done = whileAlive([this](const stage::Value& answer) {
        const int id = UnitGrowthAPIBase::unitIn(answer).user_unit_id;
        // This page's records are stale now: a way back from any page that opens above it must not build it again.
        if (!PageController::isExecuting())
            PageController::getStack().back() = PageController::entry<UnitEvolutionAndContractBaseSelectPage>();
        playShow(whileHere([this, id] { present(id); }));
    });
    const Callback refused = whileAlive([this] { setTouchable(true); });
    if (!request(done, refused)) refused();
}

// Read it from the bottom up: the effect ends, showDetails opens the dialog, and the dialog gets
// leave as its completion callback. They are built in reverse because each captures the next. Each
// has its own whileHere, as the page can be left between any two of them.
void UnitRecipeContentsBase::present(int newUserUnitId) {
    const Callback leave = whileHere([] { PageController::openAlone<UnitEvolutionAndContractBaseSelectPage>(); });
    const Callback showDetails = whileHere([newUserUnitId, leave] {
        // Shows the record stored under the id from the answer, not the preview. Without such a
        // record there is nothing to show, and the player goes straight back to the choice of a
        // base.
        const auto unit = TUserUnitModel::findone({{"user_unit_id", newUserUnitId}});
        if (!unit) return leave();
        DialogController::addDialog<UnitDetailDialog>(
            {.userUnitData = *unit, .isShowLockButton = false, .completeCallback = leave}, {.stackFlag = false});
    });
    UnitAcquisitionEffectBase::show(
        {.masterUnitData = _parameter.after,
         .effectEndedCallback = [showDetails] { DialogController::afterChange(showDetails); },
         .footerAndHeaderAndPageDisableFlag = true});
}

UnitEvolutionInformationContents::UnitEvolutionInformationContents(Parameter parameter,
                                                                   const MEvolutionCostModelData& recipe)
    : UnitRecipeContentsBase(KIND, std::move(parameter), recipe, goldFor(recipe)), _recipe(recipe),
      _items(requiredItems(recipe)) {
    // The grid has six places. A seventh item would count towards the price without being drawn,
    // so such a recipe is refused at once.
    if (_items.size() > ITEM_SLOTS) throw std::runtime_error("不正なインデックスが指定されています。");
}

bool UnitEvolutionInformationContents::addMaterials() {
    for (std::size_t i = 0; i < ITEM_SLOTS; ++i) {
        // Fills row by row: item 4 lands in column 1 of row 1, at x 233 + 185 = 418 and y 233 + 73
        // = 306.
        const std::size_t column = i % ITEM_COLUMNS, row = i / ITEM_COLUMNS;
        const stage::Point slot{FIRST_ITEM.x + ITEM_STEP.x * static_cast<double>(column),
                                FIRST_ITEM.y + ITEM_STEP.y * static_cast<double>(row)};
        place(stage::make<UnitEvolutionMaterialSlot9ScaleImage>(ITEM_SLOT, ITEM_SLOT), slot);
        if (i >= _items.size()) continue;
        const RequiredItem& item = _items[i];
        const auto image = place(evolutionItemImage(item.master.mst_evolution_item_id),
                                 {slot.x - ITEM_OVERHANG, slot.y - ITEM_OVERHANG});
        image->setWidth(ITEM_SLOT + 2 * ITEM_OVERHANG);
        image->setHeight(ITEM_SLOT + 2 * ITEM_OVERHANG);
        const auto addLine = [&](const std::string& text, double below) {
            addChild(brownLine(text, {slot.x + 62, slot.y + below, 116, 30}, TextFieldUtil::TEXT_SIZE_S,
                               stage::HAlign::Center));
        };
        addLine(countText(item), 0);
        if (item.owned >= item.needed) addLine("(OK)", 30);
    }
    // True for a recipe without items too, as all_of holds for an empty list.
    return std::ranges::all_of(_items, [](const RequiredItem& it) { return it.owned >= it.needed; });
}

bool UnitEvolutionInformationContents::request(APIBase::Callback done, Callback /*refused*/) {
    return send<ExecuteEvolutionUnitAPI>(_parameter.base.user_unit_id, _recipe, _gold, std::move(done));
}

void UnitEvolutionInformationContents::playShow(Callback ended) {
    std::vector<MEvolutionItemModelData> items;
    for (const RequiredItem& item : _items) items.push_back(item.master);
    LayerViewBase::open<UnitEvolutionAnimationBase>(_parameter.master, std::move(items), std::move(ended));
}

UnitContractInformationContents::UnitContractInformationContents(Parameter parameter,
                                                                 const MContractCostModelData& recipe,
                                                                 const std::vector<ContractSlot>& slots)
    : UnitRecipeContentsBase(KIND, std::move(parameter), recipe, goldFor(recipe)), _recipe(recipe),
      _slots(slotsFor(recipe, slots)) {}

// Draws four places from x 233 in steps of 135: 233, 368, 503, 638. With a recipe of two beasts
// the last two are empty frames. A slot with a unit gets an icon that opens the choice of another;
// a slot without one shows the wanted beast in gray with the charisma it needs, and keeps the
// button disabled.
bool UnitContractInformationContents::addMaterials() {
    for (std::size_t i = 0; i < BEAST_SLOTS; ++i) {
        const stage::Point point{FIRST_BEAST.x + BEAST_STEP * static_cast<double>(i), FIRST_BEAST.y};
        if (i >= _slots.size()) {
            place(stage::make<UnitEvolutionMaterialSlot9ScaleImage>(UnitIcon::UNIT_ICON_WIDTH,
                                                                    UnitIcon::UNIT_ICON_HEIHGT),
                  point);
        } else if (const ContractSlot& slot = _slots[i]; slot.unit) {
            const auto icon = place(stage::make<UnitIcon>(*slot.unit), point);
            icon->setBottomLabelType("charisma");
            icon->on<stage::Triggered>([this, i] {
                // The choice page gets the whole list and the index, so the picks in the other
                // slots survive the way back.
                PageController::addPage<UnitContractMaterialSelectPage>({_parameter.base, _slots, i});
            });
        } else {
            const auto icon = place(stage::make<IrregularUnitIcon>(slot.master.mst_unit_id), point);
            icon->setGrayScaleColor();
            icon->displayCharismaBottomText(slot.necessaryCharisma);
        }
    }
    return std::ranges::all_of(_slots, [](const ContractSlot& it) { return it.unit.has_value(); });
}

bool UnitContractInformationContents::request(APIBase::Callback done, Callback refused) {
    std::vector<int> ids;
    for (const ContractSlot& slot : _slots) {
        // The button stays disabled while a slot is empty and _slots is const, so this throws only
        // if that link is broken.
        if (!slot.unit) throw std::logic_error("正常な素材データの取得に失敗しました。");
        ids.push_back(slot.unit->user_unit_id);
    }
    return send<ExecuteContractUnitAPI>(_parameter.base.user_unit_id, _recipe, _gold, ids, std::move(done),
                                        std::move(refused));
}

void UnitContractInformationContents::playShow(Callback ended) {
    std::vector<MUnitModelData> beasts;
    for (const ContractSlot& slot : _slots) beasts.push_back(slot.master);
    LayerViewBase::open<UnitContractAnimationBase>(_parameter.master, beasts, std::move(ended));
}

void UnitEvolutionAndContractConfirmPopupDialog::createContents() {
    constexpr stage::Point BEFORE{160, 54}, AFTER{365, 54}, ARROW{385, 57}, YES{134, 264}, NO{337, 264};
    const auto add = [this](auto content, stage::Point point) {
        content->setPosition(point.x, point.y);
        return addPopupContent(std::move(content));
    };
    const auto board = add(stage::make<CommonBasePanelB>(), {});
    add(stage::make<UnitIcon>(_parameter->before), BEFORE)->setBottomLabelType("def_rarity");
    add(stage::make<UnitIcon>(_parameter->after), AFTER)->setBottomLabelType("def_rarity");
    add(commonImage("arrowCommonA"), ARROW)->setRotation(std::numbers::pi / 2);
    addPopupContent(brownLine(_parameter->question, {0, 200, board->stretchedWidth(), 36}, TextFieldUtil::TEXT_SIZE_MS,
                              stage::HAlign::Center));

    add(stage::make<CommonButtonM>(getString("はい")), YES)->on<stage::Triggered>([this] {
        // The callback is handed to closeDialog instead of being called here, so that execute()
        // does not start under a dialog that is still open.
        DialogController::closeDialog(0, _parameter->yesCallback);
    });
    // The device's back key and the negative button share this handler, so it must be set before
    // the button is given it. It passes no callback on, so backing out sends nothing.
    _onTriggeredDeviceBackKey = [] { DialogController::closeDialog(); };
    add(stage::make<CommonButtonM>(getString("いいえ"), CommonButtonM::NEGATIVE), NO)
        ->on<stage::Triggered>(_onTriggeredDeviceBackKey);
    PopupDialogBase::createContents();
}
