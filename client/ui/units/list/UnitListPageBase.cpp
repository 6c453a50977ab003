/*
 * Puts together the frame shared by pages that list units: a board, a grid of icons on it, and the
 * plates above. addBoard has to run before setUnitScrollView, which places the grid relative to
 * the board and writes its order on the sort plate. The picking page does both inside addPicks,
 * and from then on each tap in the grid leads to showPicks, which reads the picks back from the
 * grid. The grid holds the picks; the page keeps only the limit and the text field.
 */
#include "client/ui/units/list/UnitListPageBase.h"

#include "client/language/getString.h"
#include "client/ui/units/list/listPanels.h"
#include "client/ui/widgets/HTMLTextField.h"
#include "client/ui/widgets/commonButtons.h"
#include "client/ui/widgets/panels.h"

namespace {

constexpr stage::Rect BOARD{-8, 82, 976, 492};
constexpr stage::Point WIDE_GRID{24, 116}, NARROW_GRID{334, 116};
constexpr double COUNT_PANEL_X = 501, SORT_PANEL_X = 669;
constexpr stage::Point DIVIDER{304, 124};
// The values end at 44 + 115 + 125 = 284, short of the divider at 304, and the narrow grid begins
// at 334.
constexpr double LABELS_X = 44, VALUES_X = LABELS_X + 115, VALUES_WIDTH = 125, COUNT_Y = 205;

} // namespace

// The tap handler tests for a grid because a page may set one long after its board, and until then
// there is no order to step.
void UnitListPageBase::addBoard(Count count) {
    _board = put(stage::make<CommonBasePanelA>(BOARD.width, BOARD.height), {BOARD.x, BOARD.y}, _entrance);
    if (count == Count::Shown) put(stage::make<UnitPossessionNumberPanel>(), {COUNT_PANEL_X, _platesY}, _entrance);
    _sortPanel = put(stage::make<SortPanel>(), {SORT_PANEL_X, _platesY}, _entrance);
    _sortPanel->on<stage::Triggered>([this] {
        if (!_unitScrollView) return;
        stepSortType();
        _sortPanel->setSortType(_unitScrollView->sortTypeLabel());
    });
}

void UnitListPageBase::setUnitScrollView(UnitScrollView::Options options) {
    setUnitScrollView(create<UnitScrollView>(std::move(options)));
}

// Also serves to replace a grid: the old one leaves the entrance animation and its parent before
// the pointer is overwritten.
void UnitListPageBase::setUnitScrollView(std::shared_ptr<UnitScrollView> grid) {
    if (_unitScrollView) {
        removeDisplayAnimation(*_unitScrollView);
        _unitScrollView->removeFromParent(true);
    }
    _unitScrollView = std::move(grid);
    put(_unitScrollView, _unitScrollView->allowsPicks() ? NARROW_GRID : WIDE_GRID, _entrance);
    // Moves the grid to just above the board, so that whatever was put on the page earlier, such
    // as the two plates, stays in front of it.
    setChildIndex(*_unitScrollView, static_cast<std::size_t>(childIndex(*_board)) + 1);
    if (_isComplete) _unitScrollView->setAlpha(1); // the page may have shown itself already
    _sortPanel->setSortType(_unitScrollView->sortTypeLabel());
}

// The flag is set before the base runs, so a grid set from inside the base's handler already
// counts as a late one.
void UnitListPageBase::creationCompleteHandler() {
    _isComplete = true;
    PageBase::creationCompleteHandler();
}

void UnitListPageBase::stepSortType() {
    _unitScrollView->setNextSortIndex();
}

// Adds up the grid's place, the scroll offset and the icon's place in the contents. For the first
// icon of a wide grid y is 116 + 11 = 127 unscrolled, and 77 with the container at -50.
std::optional<stage::Point> UnitListPageBase::placeOfUnit(int userUnitId) const {
    const auto icon = _unitScrollView ? _unitScrollView->iconOf(userUnitId) : nullptr;
    if (!icon) return std::nullopt;
    return stage::Point{_unitScrollView->x() + icon->x(),
                        _unitScrollView->y() + _unitScrollView->currentScrollContainerPosition() + icon->y()};
}

// Overwrites any kind and touchCallback in the options. It does not call showPicks, since an
// override may need fields that the page adds afterwards; createContents makes that first call.
void UnitPickPageBase::addPicks(int limit, const std::string& countLabel, UnitScrollView::Options options) {
    _limit = limit;
    addBoard();
    options.kind = UnitScrollView::Picks{limit};
    options.touchCallback = [this](UnitIcon&) { showPicks(); };
    setUnitScrollView(std::move(options));
    put(commonImage("dividerVertical"), DIVIDER);
    _selectingNumberTextField = addNumber(countLabel, COUNT_Y);
    // Clearing the grid does not call back, so the handler refreshes the number itself.
    addButton(stage::make<CommonButtonM>(getString("選択クリア")), CLEAR_BUTTON_PLACE, [this] {
        _unitScrollView->clearAllSelectingStatus();
        showPicks();
    });
}

std::shared_ptr<TextFieldWrapper> UnitPickPageBase::addNumber(const std::string& label, double top) {
    TextFormat format{.size = TextFieldUtil::TEXT_SIZE_M,
                      .color = Color::BROWN,
                      .decoration = TextFieldUtil::DECORATION_TYPE_GLOW_BROWN};
    put(TextFieldUtil::create(label, format), {LABELS_X, top});
    format.place = stage::Rect{0, 0, VALUES_WIDTH, 33};
    format.hAlign = stage::HAlign::Right;
    format.autoSize = stage::AutoSize::Squeeze;
    return put(TextFieldUtil::createWithHTMLText("", format), {VALUES_X, top});
}

void UnitPickPageBase::addDecideButton(std::shared_ptr<stage::DisplayObject> button, Callback pressed) {
    addButton(std::move(button), DECIDE_BUTTON_PLACE, std::move(pressed));
}

void UnitPickPageBase::addButton(std::shared_ptr<stage::DisplayObject> button, stage::Point place, Callback pressed) {
    onPress(*put(std::move(button), place), std::move(pressed));
}

void UnitPickPageBase::createContents() {
    showPicks();
    UnitListPageBase::createContents();
}

void UnitPickPageBase::showPicks() {
    showCount(_unitScrollView->getSelectingIconArray().size());
}

// With a limit of 5, four picks give a plain "4/5" and five a red "5/5".
void UnitPickPageBase::showCount(std::size_t count) {
    const std::string text = std::to_string(count) + "/" + std::to_string(_limit);
    _selectingNumberTextField->setText(static_cast<int>(count) >= _limit ? "<font color='RED'>" + text + "</font>"
                                                                         : text);
}

std::vector<TUserUnitModelData> UnitPickPageBase::pickedUnits() const {
    std::vector<TUserUnitModelData> units;
    for (const auto& icon : _unitScrollView->getSelectingIconArray()) units.push_back(icon->userUnitData());
    return units;
}
