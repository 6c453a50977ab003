/*
 * Shows a unit's skills as a row of icons, with the name and description of the chosen one below.
 * Panels share a dispatcher from the run state: a touch only sends the chosen index, and every
 * listening panel, the touched one included, moves its cursor and texts in response. Thus two
 * units compared side by side always show the same slot.
 */
#include "client/ui/units/UnitSkillSetPanel.h"

#include "client/base/Run.h"
#include "client/language/getString.h"
#include "client/ui/widgets/HTMLTextField.h"
#include "client/ui/widgets/buttons.h"
#include "client/ui/widgets/panels.h"

namespace {

constexpr double LEFT = -8, PLATE_WIDTH = 344, PITCH = 88, ICON_SIZE = 60, CURSOR_MARGIN = 10;

// Counts from 1, as the buttons and setSelectedIndex do.
struct SkillChosen : stage::Event {
    int index = 1;
};

struct AllPanels {
    std::shared_ptr<stage::Dispatcher> dispatcher = std::make_shared<stage::Dispatcher>();
};

} // namespace

UnitSkillSetPanel::UnitSkillSetPanel(const TUserUnitModelData& userUnitData, const MUnitModelData& masterUnitData)
    : _skills(unitSkills(userUnitData, masterUnitData)), _allPanels(runState<AllPanels>().dispatcher) {}

// Icons must be queued before the base class goes on with loading, since addButton takes them from
// the same manager later.
void UnitSkillSetPanel::loadAssets() {
    for (const UnitSkill& skill : _skills) skill.enqueueIcon(*_assetManager);
    UIContainerBase::loadAssets();
}

void UnitSkillSetPanel::createContents() {
    // Added before the buttons so that it lies behind the icons, 60 + 2 * 10 = 80 wide and showing
    // 10 beyond them on each side.
    _cursor = addChild(commonImage("currentCursor"));
    _cursor->setWidth(ICON_SIZE + 2 * CURSOR_MARGIN);
    _cursor->setHeight(ICON_SIZE + 2 * CURSOR_MARGIN);
    _cursor->setY(-CURSOR_MARGIN);
    for (const UnitSkill& skill : _skills) addButton(skill);

    const auto divider = addChild(commonImage("dividerHorizontal"));
    divider->setWidth(PLATE_WIDTH);
    divider->setPosition(LEFT, 34);
    _nameTextField = addChild(TextFieldUtil::create("", {.place = stage::Rect{LEFT, 71, PLATE_WIDTH, 30},
                                                         .hAlign = stage::HAlign::Center,
                                                         .autoSize = stage::AutoSize::Squeeze,
                                                         .size = TextFieldUtil::TEXT_SIZE_MS,
                                                         .color = Color::BROWN,
                                                         .decoration = TextFieldUtil::DECORATION_TYPE_GLOW_BROWN}));
    addChild(stage::make<CommonTextSpaceLBasePanel>(PLATE_WIDTH, 48))->setPosition(LEFT, 100);
    _descriptionTextField = addChild(TextFieldUtil::create(
        "", {.place = stage::Rect{0, 99, 328, 50}, .vAlign = stage::VAlign::Center, .leading = -4}));

    // Needs the cursor and both text fields, so it comes after they are made.
    setSelectedIndex(1);
    _listener =
        _allPanels->on<SkillChosen>(whileAlive([this](const SkillChosen& event) { setSelectedIndex(event.index); }));
    UIContainerBase::createContents();
}

void UnitSkillSetPanel::addButton(const UnitSkill& skill) {
    const stage::TexturePtr icon = skill.icon(*_assetManager);
    // A skill without an icon gets no button, but its slot stays free because places follow the
    // kind and not a running count.
    if (!icon) return;
    const int index = skill.kind + 1;
    // Kind 1 has index 2 and stands at -8 + 10 + 88 = 90; its cursor goes to 80, one margin
    // further left.
    const double left = LEFT + CURSOR_MARGIN + PITCH * (index - 1);
    const auto button = addChild(stage::make<ButtonWrapper>(ButtonStates{.upState = icon}));
    button->setName("skill-" + std::to_string(index));
    button->setScaleWhenDown(1);
    button->setScale(0.5);
    button->setX(left);
    button->on<stage::Triggered>([this, index] { _allPanels->dispatch(SkillChosen{{}, index}); });
    // A slot without an active skill has no level to show.
    if (skill.activeSkillId == 0) return;
    addChild(TextFieldUtil::createWithHTMLText(getString("Lv.{0}", skill.level),
                                               {.place = stage::Rect{left, 40, ICON_SIZE, 24},
                                                .hAlign = stage::HAlign::Center,
                                                .decoration = TextFieldUtil::DECORATION_TYPE_OUTLINE_BLACK}));
}

// Before the contents exist, or for an index out of range, only the number is stored and the
// display stays. Buttons count by kind and this counts by position, so the skill of kind 0 must
// come first in the list, kind 1 second, and so on.
void UnitSkillSetPanel::setSelectedIndex(int value) {
    _selectedIndex = value;
    if (!_cursor || value < 1 || value > static_cast<int>(_skills.size())) return;
    const UnitSkill& skill = _skills[static_cast<std::size_t>(value - 1)];
    _cursor->setX(LEFT + PITCH * (value - 1));
    _nameTextField->setText(skill.name);
    _descriptionTextField->setText(skill.description);
}

// The dispatcher is shared and may outlive this panel, so the listener is taken off by hand.
void UnitSkillSetPanel::dispose() {
    _allPanels->off(_listener);
    UIContainerBase::dispose();
}
