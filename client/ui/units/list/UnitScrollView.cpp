/*
 * Turns the player's units into rows, sorts them, gives each an icon and lays the icons out in a
 * scrolling grid. Rows and the array of icons share the same icon objects: a new order rearranges
 * the rows and moves the icons, while the array keeps the order in which they were added. A tap
 * passes through the grey check, changes the picks, renews the greying and only then reaches the
 * page's callback. Rows, deck marks and rulings are worked out once, while the contents are
 * created.
 */
#include "client/ui/units/list/UnitScrollView.h"

#include "client/database/model/device.h"
#include "client/database/model/player.h"
#include "client/language/getString.h"
#include "client/server/data/UnionDefenseDeckData.h"
#include "client/ui/units/detail/UnitDetailDialog.h"
#include "client/ui/widgets/buttons.h"
#include "client/ui/widgets/panels.h"
#include "client/utils/DateUtil.h"

#include <algorithm>
#include <stdexcept>
#include <tuple>

namespace {

using Row = UnitScrollView::Row;

constexpr double UNIT_ICON_PADDING = 20, PITCH = UnitIcon::UNIT_ICON_WIDTH + UNIT_ICON_PADDING;
constexpr double ROOM_BELOW = 20; // the line of advice covers the window's lower end
// A very large box fills over some frames, rather than stall the first.
constexpr std::size_t INITIAL_ADD_ICON_NUMBER = 1000, ICONS_A_FRAME = 30;

// Measures of one layout. A row of n icons has n - 1 gaps, so clipWidth takes one padding off
// again: four icons give four widths + 60 for gaps + 56 for margins.
struct Shape {
    std::size_t unitNumberPerRow;
    double horizontalMargin, iconTopMargin, clipHeight;

    [[nodiscard]] double clipWidth() const {
        return static_cast<double>(unitNumberPerRow) * PITCH - UNIT_ICON_PADDING + 2 * horizontalMargin;
    }
};
Shape shapeOf(const UnitScrollView::Options& options) {
    return std::holds_alternative<UnitScrollView::Picks>(options.kind) ? Shape{4, 28, 10, 424} : Shape{6, 42, 11, 422};
}

// Ranks sort upwards, so the sum is negated: 300 with a bonus of 20 gives -320 and stands before
// -300. Widening to 64 bits first keeps the sum from overflowing.
template <auto VALUE, auto BONUS> std::int64_t highestTotal(const Row& row) {
    return -(std::int64_t{row.unit.*VALUE} + row.unit.*BONUS);
}
template <auto VALUE> std::int64_t highest(const Row& row) {
    return -std::int64_t{row.unit.*VALUE};
}
// Upwards by default, as for attribute and type; SIGN = -1 puts the highest first, as for rarity.
// The master is dereferenced unchecked, so each row needs one.
template <auto VALUE, int SIGN = 1> std::int64_t ofMaster(const Row& row) {
    return SIGN * std::int64_t{(*row.master).*VALUE};
}

struct Order {
    std::string_view key, label;
    std::int64_t (*rank)(const Row&); // the lowest stands first
};
using Unit = TUserUnitModelData;
// _sortIndex points into this table, and its sequence is the one in which the button steps. The
// first entry also serves when the stored setting matches no key.
constexpr Order ORDERS[] = {
    {UnitScrollView::SORT_TYPE_LEVEL, "レベル", highest<&Unit::level>},
    {UnitScrollView::SORT_TYPE_HIT_POINT, "HP", highestTotal<&Unit::hp, &Unit::bonus_hp>},
    {UnitScrollView::SORT_TYPE_ATTACK, "攻撃力", highestTotal<&Unit::attack, &Unit::bonus_attack>},
    {UnitScrollView::SORT_TYPE_DEFENSE, "防御力", highestTotal<&Unit::defense, &Unit::bonus_defense>},
    {UnitScrollView::SORT_TYPE_SPEED, "スピード", highestTotal<&Unit::speed, &Unit::bonus_speed>},
    {UnitScrollView::SORT_TYPE_RARITY, "レアリティ", ofMaster<&MUnitModelData::def_rarity, -1>},
    {UnitScrollView::SORT_TYPE_CHARISMA, "カリスマ", highest<&Unit::charisma>},
    {UnitScrollView::SORT_TYPE_CREATED, "入手順", [](const Row& row) { return -row.createdUnixTime; }},
    {UnitScrollView::SORT_TYPE_ATTRIBUTE, "属性", ofMaster<&MUnitModelData::def_attribute>},
    {UnitScrollView::SORT_TYPE_UNIT_TYPE, "タイプ", ofMaster<&MUnitModelData::def_unit_type>},
};

std::optional<std::size_t> indexOf(std::string_view key) {
    const auto found = std::ranges::find(ORDERS, key, &Order::key);
    return found == std::end(ORDERS) ? std::nullopt : std::optional<std::size_t>(found - std::begin(ORDERS));
}

// Both ids must be 0. A unit with only its master id at 0 is still a real row.
bool isBlank(const Row& row) {
    return row.unit.user_unit_id == 0 && row.unit.mst_unit_id == 0;
}

// False for an empty list. That suits greying, where no condition means no grey, but addRow has to
// test for an empty list itself.
bool anyHolds(const std::vector<UnitListCondition>& conditions, const Unit& unit, const MUnitModelData& master) {
    return std::ranges::any_of(conditions, [&](const UnitListCondition& it) { return it.check(unit, master); });
}

} // namespace

// The size is worked out from the options before they are moved into the member. The units are not
// read here, because the virtual questions would not yet reach a derived class.
UnitScrollView::UnitScrollView(Options options)
    : CustomVerticalScrollView(shapeOf(options).clipWidth(), shapeOf(options).clipHeight), _options(std::move(options)),
      _sortIndex(
          indexOf(TUserGameSettingModel::getValue(&TUserGameSettingModelData::unit_list_sort_type)).value_or(0)) {}

// --- Building ---

void UnitScrollView::createContents() {
    createInitialContents();
    CustomVerticalScrollView::createContents();
}

// The order matters: decks are read before rows ask about them, rows are sorted before icons are
// made, and placing and greying need the icons.
void UnitScrollView::createInitialContents() {
    readDecks();
    if (!blankUnitLabel().empty()) addRow({});
    for (Unit& unit : listedUnits()) addRow(std::move(unit));
    sortData();
    createUnitScrollViewData();
    placeIcons();
    updateGreying();
    // Listens before the first batch is added, because addUnitIcon takes the listener off once all
    // icons are in. The other way round it would stay on for a short list.
    on(this, &UnitScrollView::addMoreIcons);
    addUnitIcon(0, INITIAL_ADD_ICON_NUMBER);
}

// userDeckId narrows the player's own decks only; the two lent units are members whichever deck is
// chosen. Ids go in as they stand, even a 0, which is why the blank unit is kept from the deck
// test later.
void UnitScrollView::readDecks() {
    for (const TUserDeckModelData& deck : TUserDeckModel::find()) {
        if (_options.userDeckId == -1 || _options.userDeckId == deck.user_deck_id)
            _deckUnitIds.insert({deck.position_1, deck.position_2, deck.position_3, deck.position_4});
    }
    const UnionDefenseDeckData& lent = UnionDefenseDeckData::instance();
    _deckUnitIds.insert({lent.position1UnitId, lent.position2UnitId});
}

std::vector<TUserUnitModelData> UnitScrollView::listedUnits() const {
    return TUserUnitModel::find();
}

bool UnitScrollView::isDeckUnit(const TUserUnitModelData& unit) const {
    return _deckUnitIds.contains(unit.user_unit_id);
}

// One match is enough. Each row's icon is asked about, the blank cell's included, so an overriding
// rule must cope with that too.
bool UnitScrollView::isUnselectable(const UnitIcon& icon) const {
    return anyHolds(_options.unselectableConditionArray, icon.userUnitData(), *icon.masterUnitData) ||
           std::ranges::any_of(_options.unselectableFunctionArray, [&](const auto& rule) { return rule.check(icon); });
}

std::string UnitScrollView::blankUnitLabel() const {
    const auto* choice = std::get_if<OneChoice>(&_options.kind);
    return choice ? choice->blankUnitLabel : "";
}

// Without a date the time is 0, which ranks behind any later time when sorting by acquisition. It
// is read before the unit is moved into the row. A unit filtered out here gets no icon, and iconOf
// finds nothing for it.
void UnitScrollView::addRow(TUserUnitModelData unit) {
    auto master = UnitIcon::masterUnit(unit.mst_unit_id);
    const auto& wanted = _options.displayConditionArray;
    if (!wanted.empty() && !anyHolds(wanted, unit, *master)) return;
    const std::int64_t created = unit.created.empty() ? 0 : DateUtil::getUnixTimeFromDateString(unit.created);
    _rows.push_back({.unit = std::move(unit), .master = std::move(master), .createdUnixTime = created});
}

// After the sort: pictures are loaded in the order in which icons ask for them, and those in view should come first.
void UnitScrollView::createUnitScrollViewData() {
    const std::string label = blankUnitLabel();
    for (Row& row : _rows) {
        row.icon = _unitIconArray.emplace_back(stage::make<UnitIcon>(row.unit, label));
        // Unknown means a real unit whose master data has id 0. The blank unit is excepted, so
        // that it can still be tapped.
        const bool isLocked = row.unit.locked != 0, isUnknown = !isBlank(row) && row.master->mst_unit_id == 0;
        row.deckUnitFlag = !isBlank(row) && isDeckUnit(row.unit);
        // Decks and locks rule a unit out only where several are picked; in a grid of one choice
        // such units keep their marks and can be tapped.
        row.isRuledOut = isUnknown || (allowsPicks() && (row.deckUnitFlag || isLocked)) || isUnselectable(*row.icon);
        if (row.deckUnitFlag) row.icon->setPartyTextImage(commonImage("iconExtra_party"));
        if (isLocked) row.icon->setFavoriteImage(commonImage("iconExtra_favorite"));
    }
}

// Adds the icons from startIndex up to, but without, endIndex, cut to the number there is. With
// 1045 icons the first call adds 1000, the next frame 30, the one after it 15, and then the frame
// listener goes.
void UnitScrollView::addUnitIcon(std::size_t startIndex, std::size_t endIndex) {
    _addedIcons = std::min(endIndex, _unitIconArray.size());
    for (std::size_t i = startIndex; i < _addedIcons; ++i) {
        const std::shared_ptr<UnitIcon>& icon = _unitIconArray[i];
        // The handler holds a plain pointer, since a shared one stored in the icon itself would
        // keep the icon alive for good. The tap below uses an index for its part, which stays
        // valid because this array is not sorted again.
        icon->on<LongTouched>([this, it = icon.get()] { longTouched(*it); });
        addContent(
            icon, [this, i] { tapped(_unitIconArray[i]); }, false, UnitIcon::UNIT_ICON_WIDTH,
            UnitIcon::UNIT_ICON_HEIHGT);
        // Marks are contents of their own next to the icon, not its children, so placeIcons has to
        // move them whenever it moves the icon.
        for (const UnitIcon::Mark& mark : {icon->getPartyTextImage(), icon->getFavoriteImage()}) {
            if (mark) addContent(mark);
        }
    }
    if (_addedIcons == _unitIconArray.size()) off(this, &UnitScrollView::addMoreIcons);
}

void UnitScrollView::addMoreIcons(stage::FrameEvent&) {
    addUnitIcon(_addedIcons, _addedIcons + ICONS_A_FRAME);
}

// Finds a unit also while its icon is still waiting to be added; the icon then has its place but
// no parent. Id 0 finds the blank cell, if there is one.
std::shared_ptr<UnitIcon> UnitScrollView::iconOf(int userUnitId) const {
    const auto found = std::ranges::find(_rows, userUnitId, [](const Row& row) { return row.unit.user_unit_id; });
    return found == _rows.end() ? nullptr : found->icon;
}

// --- The order ---

std::vector<std::string_view> UnitScrollView::sortTypeKeyArray() {
    std::vector<std::string_view> keys;
    for (const Order& order : ORDERS) keys.push_back(order.key);
    return keys;
}

std::string_view UnitScrollView::sortType() const {
    return ORDERS[_sortIndex].key;
}

std::string UnitScrollView::sortTypeLabel() const {
    return getString(ORDERS[_sortIndex].label);
}

// An unknown key returns before anything is stored or moved. Otherwise the choice goes into the
// game settings, from which the next grid takes its order.
void UnitScrollView::setSortType(std::string_view key) {
    const auto index = indexOf(key);
    if (!index) return;
    TUserGameSettingModel::setValue(&TUserGameSettingModelData::unit_list_sort_type, std::string(key));
    _sortIndex = *index;
    sortData();
    placeIcons();
    updateContentsBounds();
}

// Wraps around: after index 9, the type, (9 + 1) % 10 leads back to 0, the level.
void UnitScrollView::setNextSortIndex() {
    setSortType(ORDERS[(_sortIndex + 1) % std::size(ORDERS)].key);
}

void UnitScrollView::sortData() {
    // False sorts before true, so the blank cell leads in any order. Equal ranks fall back on the
    // master id, which keeps units of one kind together, and then on the unit's own id.
    std::ranges::stable_sort(_rows, {}, [rank = ORDERS[_sortIndex].rank](const Row& row) {
        return std::tuple(!isBlank(row), rank(row), row.unit.mst_unit_id, row.unit.user_unit_id);
    });
}

double UnitScrollView::contentHeight() const {
    return CustomVerticalScrollView::contentHeight() + ROOM_BELOW;
}

void UnitScrollView::placeIcons() {
    const Shape shape = shapeOf(_options);
    const std::string key(sortType());
    for (std::size_t i = 0; i < _rows.size(); ++i) {
        UnitIcon& icon = *_rows[i].icon;
        const std::size_t column = i % shape.unitNumberPerRow, line = i / shape.unitNumberPerRow;
        icon.setPosition(shape.horizontalMargin + PITCH * static_cast<double>(column),
                         shape.iconTopMargin + PITCH * static_cast<double>(line));
        icon.setBottomLabelType(key);
        icon.setPartyTextImagePosition();
        icon.setFavoriteImagePosition();
    }
}

// --- Touches and picks ---

void UnitScrollView::tapped(const std::shared_ptr<UnitIcon>& icon) {
    if (icon->unselectableColorFlag()) return;
    if (allowsPicks()) {
        togglePick(icon);
        updateGreying();
    }
    if (_options.touchCallback) _options.touchCallback(*icon);
}

// A blank or unknown unit has no details to show. Greying is not asked about, so grey icons answer
// a long touch as well.
void UnitScrollView::longTouched(UnitIcon& icon) const {
    if (icon.masterUnitData->mst_unit_id == 0) return;
    if (_options.longTouchCallback) {
        _options.longTouchCallback(icon);
    } else {
        UnitDetailDialog::show(icon.userUnitData());
    }
}

bool UnitScrollView::isFull() const {
    const auto* picks = std::get_if<Picks>(&_options.kind);
    return picks && std::ssize(_picks) >= picks->selectLimitNumber;
}

// Takes a picked icon out, or adds a new one while there is room; at the limit a new one is
// ignored. All are then renumbered: without the second of three, the third becomes 2. Callers
// renew the greying, once for a whole series of toggles.
void UnitScrollView::togglePick(const std::shared_ptr<UnitIcon>& icon) {
    if (std::erase(_picks, icon) > 0) {
        icon->hideSelectingImage();
    } else if (!isFull()) {
        _picks.push_back(icon);
    }
    int number = 0;
    for (const auto& picked : _picks) picked->displaySelectingImage(++number);
}

// Goes through the rows, so numbers follow the grid and not the given list, and a unit named twice
// is toggled once. What exceeds the limit is not picked.
void UnitScrollView::changeIconSelectStatus(const std::vector<TUserUnitModelData>& units) {
    if (!allowsPicks()) throw std::logic_error("this list of units has no picks");
    for (const Row& row : _rows) {
        if (std::ranges::count(units, row.unit.user_unit_id, &Unit::user_unit_id) > 0) togglePick(row.icon);
    }
    updateGreying();
}

// The list is emptied first, so isFull is already false when the greying is renewed and the icons
// greyed by the limit become free again.
void UnitScrollView::clearAllSelectingStatus() {
    for (const auto& icon : std::exchange(_picks, {})) icon->hideSelectingImage();
    updateGreying();
}

// At the limit everything without a pick number turns grey, while picked icons stay tappable so
// that they can be taken back. Icons already in the right state are skipped.
void UnitScrollView::updateGreying() {
    for (const Row& row : _rows) {
        const bool isGrey = row.isRuledOut || (isFull() && row.icon->selectingIndex() < 0);
        if (isGrey == row.icon->unselectableColorFlag()) continue;
        isGrey ? row.icon->setUnselectableColor() : row.icon->setSelectableColor();
    }
}

void UnitScrollView::dispose() {
    for (const auto& icon : _unitIconArray) {
        if (!icon->parent()) icon->dispose(); // its turn to be added has not come
    }
    CustomVerticalScrollView::dispose();
}
