/*
 * Builds three small panels of unit figures: the values themselves, the bonuses alone, and the
 * differences between two units. All of them run through the same table of stats with lines(),
 * which yields one line of text per stat, so the rows mean the same in each panel. Only the way a
 * single line is worded differs.
 */
#include "client/ui/units/parameterPanels.h"

#include "client/database/data/player.h"
#include "client/database/data/units.h"
#include "client/language/getString.h"
#include "client/ui/widgets/HTMLTextField.h"
#include "client/ui/widgets/TextFieldUtil.h"
#include "client/ui/widgets/panels.h"

#include <fmt/format.h>

namespace {

// Four lines at a pitch of 25 take 100 of the height of 104.
constexpr double LINES_Y = 28, LINES_HEIGHT = 104, LINE_PITCH = 25, PLATE_WIDTH = 80;

struct Stat {
    int TUserUnitModelData::*value, TUserUnitModelData::*bonus;
    int MUnitModelData::*mostBonus;
};
// The sequence has to match the label in UnitParameterPanel, which names HP, attack, defense and
// speed in one text.
constexpr Stat STATS[] = {
    {&TUserUnitModelData::hp, &TUserUnitModelData::bonus_hp, &MUnitModelData::max_bonus_hp},
    {&TUserUnitModelData::attack, &TUserUnitModelData::bonus_attack, &MUnitModelData::max_bonus_attack},
    {&TUserUnitModelData::defense, &TUserUnitModelData::bonus_defense, &MUnitModelData::max_bonus_defense},
    {&TUserUnitModelData::speed, &TUserUnitModelData::bonus_speed, &MUnitModelData::max_bonus_speed},
};

// A stat with nothing to say must still return a string, even an empty one: its line break keeps
// the later stats at their height.
template <class LineOf> std::string lines(LineOf lineOf) {
    std::vector<std::string> all;
    for (const Stat& stat : STATS) all.push_back(lineOf(stat));
    return fmt::format("{}", fmt::join(all, "\n"));
}

// Compares the bonus as it is shown, cut to MOST_STATUS. Where the master allows no bonus, a bonus
// of 0 counts as full, so callers that draw something for it test for more than 0 as well.
bool isFull(const Stat& stat, const TUserUnitModelData& unit, const MUnitModelData& master) {
    return std::min(unit.*stat.bonus, UnitParameterPanel::MOST_STATUS) >= master.*stat.mostBonus;
}

// The text goes into the markup unescaped; callers here pass only digits, signs and spaces.
std::string colored(std::string_view color, const std::string& text) {
    return fmt::format("<font color='{}'>{}</font>", color, text);
}

void addNumber(SpriteWrapper& panel, std::string_view icon, double x, int number, int color) {
    panel.addChild(commonImage(icon))->setX(x);
    panel.addChild(
        TextFieldUtil::create(std::to_string(number), {.place = stage::Rect{x + 32, 2, 48, 26},
                                                       .color = color,
                                                       .decoration = TextFieldUtil::DECORATION_TYPE_OUTLINE_BROWN}));
}

// Centres the plate on the block of lines, whatever its height: 109 gives y = 28 - 2.5 = 25.5, so
// it stands out equally above and below. The text does not move with it. Plate and text become the
// next two children, in that order.
void addPlate(SpriteWrapper& panel, const std::string& text, double height) {
    using Plate = CommonPanel<Scale9Image, "paramSpace_9pts", 32, 32, 16, 16>;
    panel.addChild(stage::make<Plate>(PLATE_WIDTH, height))->setY(LINES_Y + (LINES_HEIGHT - height) / 2);
    panel.addChild(TextFieldUtil::createWithHTMLText(text, {.place = stage::Rect{6, LINES_Y + 2, 72, LINES_HEIGHT},
                                                            .leading = 1,
                                                            .decoration = TextFieldUtil::DECORATION_TYPE_GLOW_BROWN}));
}

} // namespace

UnitParameterPanel::UnitParameterPanel(const TUserUnitModelData& userUnitData, const MUnitModelData& masterUnitData,
                                       bool isIncludeBonusParams) {
    addNumber(*this, "iconExtra_rare", 0, std::min(masterUnitData.def_rarity, MOST_RARITY), Color::YELLOW);
    addNumber(*this, "iconExtra_luck", WIDTH / 2, std::min(userUnitData.charisma, MOST_CHARISMA), Color::AQUA);

    TextFormat column{.place = stage::Rect{0, LINES_Y, WIDTH, LINES_HEIGHT},
                      .size = TextFieldUtil::TEXT_SIZE_MS,
                      .color = Color::BROWN,
                      .leading = -4,
                      .decoration = TextFieldUtil::DECORATION_TYPE_GLOW_BROWN};
    addChild(TextFieldUtil::create(getString("ＨＰ攻撃力防御力スピード"), column));
    column.hAlign = stage::HAlign::Right;
    const std::string values = lines([&](const Stat& stat) {
        // The cap applies to the value before the bonus is added, so the sum may exceed it. Below
        // the cap, 300 with a bonus of 20 shows a green 320, or a plain 300 when bonuses are left
        // out.
        const std::int64_t value = std::min(userUnitData.*stat.value, MOST_STATUS), bonus = userUnitData.*stat.bonus;
        return isIncludeBonusParams && bonus > 0 ? colored("DARK_GREEN", std::to_string(value + bonus))
                                                 : std::to_string(value);
    });
    addChild(TextFieldUtil::createWithHTMLText(values, column));
}

// A bonus of 20 reads " +20", in the brighter green once it is full. Without a bonus the line
// holds just a space, so the colour does not show.
std::string UnitParameterBonusPanel::bonusLines(const TUserUnitModelData& userUnitData,
                                                const MUnitModelData& masterUnitData) {
    return lines([&](const Stat& stat) {
        const int bonus = std::min(userUnitData.*stat.bonus, UnitParameterPanel::MOST_STATUS);
        return colored(isFull(stat, userUnitData, masterUnitData) ? "GREEN" : "DARK_GREEN",
                       bonus > 0 ? " +" + std::to_string(bonus) : " ");
    });
}

UnitParameterBonusPanel::UnitParameterBonusPanel(const TUserUnitModelData& userUnitData,
                                                 const MUnitModelData& masterUnitData, double plateHeight) {
    addPlate(*this, bonusLines(userUnitData, masterUnitData), plateHeight);
    // No one ground suits both greens: the bright one gets a dark strip, between the plate and the text.
    double top = LINES_Y + 3;
    // Index 1 lies right above the plate, which addPlate has put at 0, and each strip inserted
    // there pushes the text further up. The top moves on for skipped stats too: 31, 56, 81, 106,
    // so defense gets its strip at 81 whatever the others do.
    for (const Stat& stat : STATS) {
        if (userUnitData.*stat.bonus > 0 && isFull(stat, userUnitData, masterUnitData))
            addChildAt(stage::make<CommonTextSpaceBasePanel>(PLATE_WIDTH - 4, LINE_PITCH), 1)->setPosition(2, top);
        top += LINE_PITCH;
    }
}

// Shows the change from A to B, bonuses included and uncapped: totals of 320 and 350 give "↑30",
// the reverse "↓30". Equal totals leave their line empty. The sums are 64 bits wide, so neither
// adding nor subtracting overflows.
UnitStatusDiffPanel::UnitStatusDiffPanel(const TUserUnitModelData& userUnitDataA,
                                         const TUserUnitModelData& userUnitDataB) {
    const std::string differences = lines([&](const Stat& stat) {
        const auto total = [&](const TUserUnitModelData& it) { return std::int64_t{it.*stat.value} + it.*stat.bonus; };
        const std::int64_t rise = total(userUnitDataB) - total(userUnitDataA);
        if (rise == 0) return std::string();
        return rise > 0 ? colored("DARK_RED", "↑" + std::to_string(rise))
                        : colored("DARK_BLUE", "↓" + std::to_string(-rise));
    });
    addPlate(*this, differences, 109);
}
