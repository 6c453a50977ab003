/*
 * Draws the board of a unit's details in two layers, and the window that reports a change of the
 * lock. The panels and the texts are separate containers that take their places from the same
 * constants, so they fit together only when both stand at the same point. The row of a skill
 * follows from its kind and not from its place in the list, so a missing skill leaves its row
 * empty and does not move the others.
 */
#include "client/ui/units/detail/detailParts.h"

#include "client/database/data/player.h"
#include "client/database/model/units.h"
#include "client/language/getString.h"
#include "client/ui/units/parameterPanels.h"
#include "client/ui/widgets/HTMLTextField.h"
#include "client/ui/widgets/commonButtons.h"
#include "client/ui/widgets/panels.h"

#include <fmt/format.h>

namespace {

constexpr double BUTTONS_X = 34, BUTTONS_Y = 18, BUTTON_PITCH = 144;
constexpr stage::Rect BOARD{-20, 46, 515, 200};
constexpr stage::Point NUMBERS{18, 80};
constexpr stage::Point FIRST_ICON{40, 249}; // of the skills
constexpr double ROW_PITCH = 70, ICON_SCALE = 0.33, FRAME_MARGIN = 6;
constexpr double TEXT_X = 92, TEXT_WIDTH = 344, CAPTION_WIDTH = 176;
// Indexed by the kind of a skill, so the order here has to be that of the kinds.
constexpr const char* CAPTIONS[] = {"リーダースキル", "フォーススキル1", "フォーススキル2", "特殊能力"};

// The top of the icon, from which the rest of the row is measured in both containers. Kind 0
// stands at 249, and kind 3 at 249 + 3 * 70 = 459.
double iconY(const UnitSkill& skill) {
    return FIRST_ICON.y + ROW_PITCH * static_cast<int>(skill.kind);
}

std::shared_ptr<ButtonWrapper> pictureButton(std::string_view picture) {
    return stage::make<ButtonWrapper>(ButtonStates{.upState = commonTexture(picture)});
}

} // namespace

LockButton::LockButton()
    : ToggleButton(ButtonStates{.upState = commonTexture("charactor_info_lock_button_usual"),
                                .selectedState = commonTexture("charactor_info_lock_button_over")}) {}

void LockButton::setLocked(bool value) {
    setSelected(value);
    // The down picture is taken from upTexture() after the selection has been set. A press then
    // shows the same picture as the button at rest, and does not look like a change that the
    // server has yet to confirm.
    setDownTexture(upTexture());
}

UnitDetailPanelContainer::UnitDetailPanelContainer(const UnitSkills& skills, const VantorAssetManager& skillIcons)
    : voiceButton(pictureButton("charactor_info_voice_button")),
      switchingButton(pictureButton("charactor_info_change_button")), lockButton(stage::make<LockButton>()) {
    setTouchable(true);
    addChild(stage::make<CommonBasePanelA>(BOARD.width, BOARD.height))->setPosition(BOARD.x, BOARD.y);
    // Places count from 0, which puts the three buttons at x = 34, 178 and 322.
    const auto addButton = [this](const std::shared_ptr<ButtonWrapper>& button, const char* called, int place) {
        addChild(button)->setPosition(BUTTONS_X + BUTTON_PITCH * place, BUTTONS_Y);
        button->setName(called);
    };
    addButton(voiceButton, "voice", 0);
    addButton(switchingButton, "switch", 1);
    addButton(lockButton, "lock", 2);

    // From the last one up, so that each row's plate is tucked under the row above.
    for (auto skill = skills.rbegin(); skill != skills.rend(); ++skill) {
        // The rows overlap: the text board of the first row reaches down to 247 + 48 = 295, while
        // the plate of the second begins at 319 - 38 = 281. Those 14 points are covered because
        // the upper row is added later.
        const double top = iconY(*skill);
        const auto plate = addChild(commonImage("plateCaptionBoard"));
        // A negative width mirrors the plate, which then extends to the left of its position. That
        // is why the x below is its right edge: 92 - 32 + 176 = 236, with the left edge at 60.
        plate->setWidth(-CAPTION_WIDTH);
        plate->setHeight(50);
        plate->setPosition(TEXT_X - 32 + CAPTION_WIDTH, top - 38);
        addChild(stage::make<CommonTextSpaceLBasePanel>(TEXT_WIDTH, 48))->setPosition(TEXT_X, top - 2);
        addChild(commonImage("skill_panel"))->setPosition(FIRST_ICON.x - FRAME_MARGIN, top - FRAME_MARGIN);
        // If the texture of the icon is not there, the row keeps its empty frame.
        if (const stage::TexturePtr texture = skill->icon(skillIcons)) {
            const auto icon = addChild(stage::make<ImageWrapper>(texture));
            icon->setScale(ICON_SCALE);
            icon->setPosition(FIRST_ICON.x, top);
        }
    }
}

UnitDetailTextFieldContainer::UnitDetailTextFieldContainer(const TUserUnitModelData& userUnitData,
                                                           const MUnitModelData& masterUnitData,
                                                           const UnitSkills& skills) {
    addNumbers(userUnitData, masterUnitData);
    for (const UnitSkill& skill : skills) addSkill(skill);
}

// Both records are taken by value, because the numbers are raised in them and the caller's must
// stay as they are. A hp of 0 appears as 1, and both panels below get the raised numbers.
void UnitDetailTextFieldContainer::addNumbers(TUserUnitModelData unit, MUnitModelData master) {
    // Here, unlike on other boards, no number is less than 1.
    for (int* number : {&master.def_rarity, &unit.charisma, &unit.hp, &unit.attack, &unit.defense, &unit.speed})
        *number = std::max(*number, 1);
    addChild(stage::make<UnitParameterPanel>(unit, master))->setPosition(NUMBERS.x, NUMBERS.y);
    addChild(stage::make<UnitParameterBonusPanel>(unit, master, 105))
        ->setPosition(NUMBERS.x + UnitParameterPanel::BESIDE, NUMBERS.y);

    // Two text fields share this rectangle, the labels at the left and the values at the right.
    // They have the same size and height, so that their lines stand level.
    TextFormat column{.place = stage::Rect{286, NUMBERS.y + 28, 172, 92},
                      .size = TextFieldUtil::TEXT_SIZE_MS,
                      .color = Color::BROWN,
                      .decoration = TextFieldUtil::DECORATION_TYPE_GLOW_BROWN};
    addChild(TextFieldUtil::create(getString("Lv.タイプ"), column));
    column.hAlign = stage::HAlign::Right;
    const auto type = MUnitTypeModel::findone({{"mst_unit_type_id", master.def_unit_type}});
    // Level 12 of 60 gives "12/60", then an empty line, then the name of the type. An unknown type
    // leaves the last line blank.
    addChild(TextFieldUtil::create(fmt::format("{}/{}\n\n{}", unit.level, master.max_level, type ? type->name : ""),
                                   column));
}

void UnitDetailTextFieldContainer::addSkill(const UnitSkill& skill) {
    // The name starts at 92 + 176 - 24 = 244, a little past the right edge of the caption's plate.
    // Its field is 276 wide but drawn at 0.88, thus about 243, and ends near 487, within the right
    // edge of the board of numbers at 495.
    constexpr double NAME_X = TEXT_X + CAPTION_WIDTH - 24, NAME_SCALE = 0.88;
    const double top = iconY(skill);
    addChild(TextFieldUtil::create(getString(CAPTIONS[skill.kind]),
                                   {.place = stage::Rect{TEXT_X, top - 25, 136, 24},
                                    .color = Color::BROWN,
                                    .decoration = TextFieldUtil::DECORATION_TYPE_OUTLINE_WHITE}));
    addChild(TextFieldUtil::create(skill.name, {.place = stage::Rect{NAME_X, top - 28, 276, 30},
                                                .autoSize = stage::AutoSize::Squeeze,
                                                .size = TextFieldUtil::TEXT_SIZE_MS,
                                                .decoration = TextFieldUtil::DECORATION_TYPE_GLOW_BROWN}))
        ->setScaleX(NAME_SCALE);
    // The negative leading draws the lines together, to get more of a long description into the 50
    // points of the row.
    addChild(TextFieldUtil::create(skill.description, {.place = stage::Rect{TEXT_X + 8, top - 3, 328, 50},
                                                       .vAlign = stage::VAlign::Center,
                                                       .leading = -4,
                                                       .decoration = TextFieldUtil::DECORATION_TYPE_GLOW_BROWN}));
    // A skill with no level of its own gets no mark. Otherwise the level is written across the
    // lower part of the icon, from 26 points below its top.
    if (skill.level <= 0) return;
    addChild(TextFieldUtil::createWithHTMLText(getString("Lv.{0}", skill.level),
                                               {.place = stage::Rect{FIRST_ICON.x - 10, top + 26, 60, 24},
                                                .hAlign = stage::HAlign::Center,
                                                .decoration = TextFieldUtil::DECORATION_TYPE_OUTLINE_BLACK}));
}

// The text field exists only from here on. alertContent() and setAlertContent() use it without a
// test, so they may be called only once the contents have been created.
void UnitDetailAlertWindow::createContents() {
    addChild(stage::make<CommonBasePanelB>());
    _bodyTextField =
        addChild(TextFieldUtil::createWithHTMLText("", {.place = stage::Rect{16, 48, 624, 200},
                                                        .hAlign = stage::HAlign::Center,
                                                        .vAlign = stage::VAlign::Center,
                                                        .size = TextFieldUtil::TEXT_SIZE_M,
                                                        .color = Color::LIGHT_BROWN,
                                                        .decoration = TextFieldUtil::DECORATION_TYPE_GLOW_BROWN}));
    addChild(stage::make<CommonButtonM>(getString("OK")))->setPosition(244, 272);
    UIContainerBase::createContents();
}
