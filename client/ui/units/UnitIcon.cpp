/*
 * Draws a unit as a touchable thumbnail with a caption that follows the list's order, and adds a
 * cursor and marks on demand. Master rows and type names come from a cache shared through the run
 * state, which icons fill as they need it and which disposing an icon empties. The thumbnail image
 * is kept off the display list and passes its texture on to the button. A simpler icon shows just
 * the picture, with an optional charisma caption.
 */
#include "client/ui/units/UnitIcon.h"

#include "client/base/Run.h"
#include "client/database/model/units.h"
#include "client/ui/units/UnitThumbnailAssetManager.h"
#include "client/ui/widgets/PictogramText.h"
#include "client/ui/widgets/buttons.h"
#include "client/ui/widgets/panels.h"
#include "client/utils/amounts.h"

#include <map>

namespace {

using Master = std::shared_ptr<const MUnitModelData>;

// Lists build icons by the hundred, many of them of the same unit.
struct Known {
    // A row that was not found is kept as a blank one, so the table is not asked for it again.
    std::map<int, Master> units;
    std::vector<MUnitTypeModelData> types;
};
Known& known() {
    return runState<Known>();
}

// Reads the whole type table on first use and searches it in memory afterwards. An unknown id
// gives no name.
std::string unitTypeName(int id) {
    std::vector<MUnitTypeModelData>& types = known().types;
    if (types.empty()) types = MUnitTypeModel::find();
    const auto type = std::ranges::find(types, id, &MUnitTypeModelData::mst_unit_type_id);
    return type == types.end() ? "" : type->name;
}

std::shared_ptr<ImageWrapper> thumbnail(int mstUnitId) {
    return mstUnitId > 0 ? UnitThumbnailAssetManager::instance().createThumbnail(mstUnitId)
                         : commonImage("iconChr_0000");
}

std::shared_ptr<TextFieldWrapper> caption(const stage::Rect& place, double size, const std::string& text = "") {
    return TextFieldUtil::createWithMinchoOutlinedBitmapFont(
        text, {.place = place, .hAlign = stage::HAlign::Center, .vAlign = stage::VAlign::Center, .size = size});
}

struct Caption {
    std::string text;
    int color = Color::WHITE;
};

// None for what is no such order.
std::optional<Caption> captionOf(const TUserUnitModelData& unit, const MUnitModelData& master, std::string_view type) {
    // The four values include their bonus, so the caption shows the total and not the bare record.
    if (type == "hp") return Caption{std::to_string(boundedSum(unit.hp, unit.bonus_hp))};
    if (type == "attack") return Caption{std::to_string(boundedSum(unit.attack, unit.bonus_attack))};
    if (type == "defense") return Caption{std::to_string(boundedSum(unit.defense, unit.bonus_defense))};
    if (type == "speed") return Caption{std::to_string(boundedSum(unit.speed, unit.bonus_speed))};
    if (type == "level") return Caption{"Lv " + std::to_string(unit.level)};
    if (type == "def_unit_type") return Caption{unitTypeName(master.def_unit_type)};
    if (type == "charisma")
        return Caption{PictogramText::CHARISMA_PICTOGRAM_TEXT + std::to_string(unit.charisma), Color::AQUA};
    if (type == "def_rarity")
        return Caption{PictogramText::RARITY_PICTOGRAM_TEXT + std::to_string(master.def_rarity), Color::YELLOW};
    // These are valid orders without a value to show: an empty caption clears the text, whereas
    // nullopt leaves the old one standing.
    if (type == "created" || type == "def_attribute") return Caption{};
    return std::nullopt;
}

constexpr stage::Rect CAPTION{0, 93, 120, 30};

} // namespace

SelectingCursor::SelectingCursor() {
    setTouchable(true);
    addChild(commonImage("iconExtra_cursorSelecting"));
    _text = addChild(caption({114, 60, 24, 24}, 24));
}

void SelectingCursor::setSelectingUnitCount(int value) {
    _selectingUnitCount = value;
    _text->setText(std::to_string(value));
}

// The reference points into the map, so filling it also fills the cache. Id 0 skips the query and
// gets a blank row, hence callers may dereference the result without a check.
Master UnitIcon::masterUnit(int mstUnitId) {
    Master& unit = known().units[mstUnitId];
    if (!unit) {
        auto row = mstUnitId == 0 ? std::nullopt : MUnitModel::findone({{"mst_unit_id", mstUnitId}});
        unit = std::make_shared<const MUnitModelData>(std::move(row).value_or(MUnitModelData()));
    }
    return unit;
}

// Members are initialised in the order of their declaration: the master row must be fetched before
// the record is moved away, and the thumbnail reads the record from its new place.
UnitIcon::UnitIcon(TUserUnitModelData userUnitData, const std::string& zeroIdLabel)
    : masterUnitData(masterUnit(userUnitData.mst_unit_id)), _userUnitData(std::move(userUnitData)),
      _unitIconImage(thumbnail(_userUnitData.mst_unit_id)),
      _innerButton(addChild(stage::make<ButtonWrapper>(ButtonStates{.upState = _unitIconImage->texture()}))),
      _bottomLabelTextField(addChild(caption(CAPTION, 26))) {
    setTouchable(true);
    setName("unit-" + std::to_string(_userUnitData.user_unit_id));
    _innerButton->setScaleWhenDown(1);
    // The button copied the texture that was there at construction, so both of its states must be
    // given the new one when the picture changes.
    _unitIconImage->on<ThumbnailChanged>([this] {
        _innerButton->setOriginalUpState(_unitIconImage->texture());
        _innerButton->setDownTexture(_unitIconImage->texture());
    });
    // An empty place hides the caption and shows the holder's label across the middle instead, at
    // y 50 rather than 93. Later caption changes stay invisible.
    if (_userUnitData.mst_unit_id != 0) return;
    _bottomLabelTextField->setVisible(false);
    addChild(caption({1, 50, 120, 30}, 26, zeroIdLabel));
}

// The type is remembered even if it is no known order; then the colour goes back to white and the
// former text remains.
void UnitIcon::setBottomLabelType(const std::string& value) {
    _bottomLabelType = value;
    const auto shown = captionOf(_userUnitData, *masterUnitData, value);
    _bottomLabelTextField->setColor(static_cast<std::uint32_t>(shown ? shown->color : Color::WHITE));
    if (shown) _bottomLabelTextField->setText(shown->text);
}

// Goes through setBottomLabelType first, so that type and colour are right, then overwrites the
// text from a throwaway record: 12 gives "Lv 12".
void UnitIcon::showLevel(int level) {
    setBottomLabelType("level");
    _bottomLabelTextField->setText(captionOf({.level = level}, *masterUnitData, "level")->text);
}

// Changes the flag and the tint only; refusing a touch is left to the holder.
void UnitIcon::setSelectable(bool value) {
    _unselectableColorFlag = !value;
    _innerButton->setColor(value ? Color::WHITE : 0x999999);
}

// The button is child 0 and the caption child 1; inserting at 1 puts the cursor over the picture
// and under the caption. It is built once and then just hidden and shown.
void UnitIcon::displaySelectingImage(int selectIndex) {
    if (!_selectingImage) {
        _selectingImage = addChildAt(stage::make<SelectingCursor>(), 1); // its frame would hide half the caption
        _selectingImage->setScale(0.93);
        _selectingImage->setPosition(-6, -6);
    }
    _selectingImage->setSelectingUnitCount(selectIndex);
    _selectingImage->setVisible(true);
}

void UnitIcon::hideSelectingImage() {
    if (_selectingImage) _selectingImage->setVisible(false);
}

// The hidden cursor keeps its last number, so visibility has to be checked too.
int UnitIcon::selectingIndex() const {
    return _selectingImage && _selectingImage->visible() ? _selectingImage->selectingUnitCount() : -1;
}

void UnitIcon::setPartyTextImage(Mark image) {
    _partyTextImage = std::move(image);
    setPartyTextImagePosition();
}
void UnitIcon::setPartyTextImagePosition() const {
    place(_partyTextImage, 36, -4);
}
void UnitIcon::setFavoriteImage(Mark image) {
    _favoriteImage = std::move(image);
    setFavoriteImagePosition();
}
void UnitIcon::setFavoriteImagePosition() const {
    place(_favoriteImage, 91, 23);
}

// Marks live in the parent's coordinates, so the icon's own position is added: at (200, 100) the
// party mark goes to (236, 96) and the favourite one to (291, 123). On a record without a user
// unit id the mark is made transparent instead.
void UnitIcon::place(const Mark& mark, double x, double y) const {
    if (!mark) return;
    if (_userUnitData.user_unit_id == 0) {
        mark->setAlpha(0);
    } else {
        mark->setPosition(this->x() + x, this->y() + y);
    }
}

// Empties the cache for all icons, not just this one. Those still alive hold their row through
// their own shared pointer, and the next icon built reads afresh. The image is no child of the
// icon, so it is disposed of by hand.
void UnitIcon::dispose() {
    known() = {}; // the cached rows may change while no list is open
    _unitIconImage->dispose();
    SpriteWrapper::dispose();
}

IrregularUnitIcon::IrregularUnitIcon(int mstUnitId)
    : _image(addChild(UnitThumbnailAssetManager::instance().createThumbnail(mstUnitId))) {
    setTouchable(true);
    _image->setTouchable(true);
}

// The text field is made on the first call and reused, so calling again replaces the number.
void IrregularUnitIcon::displayCharismaBottomText(int charisma) {
    if (!_bottomLabelTextField) _bottomLabelTextField = addChild(caption(CAPTION, 24));
    _bottomLabelTextField->setText(PictogramText::CHARISMA_PICTOGRAM_TEXT + std::to_string(charisma));
}

void IrregularUnitIcon::setGrayScaleColor() {
    _image->setGrey(true);
}
