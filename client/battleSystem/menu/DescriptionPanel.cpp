/*
 * Holds three text fields on one picture, made empty and overwritten by each showText. Title and
 * note are squeezed into one line, while the description has a fixed size and a taller box. The
 * note lies within that box: it starts at 80, and the description reaches from 36 to 100, so a
 * third line of description would meet it.
 */
#include "client/battleSystem/menu/DescriptionPanel.h"

#include "client/battleSystem/rules/BattleUnitUtil.h"
#include "client/ui/widgets/TextFieldUtil.h"
#include "client/ui/widgets/panels.h"

namespace {

// A note has room under two lines of description.
constexpr stage::Rect TITLE{24, 5, 292, 30}, DESCRIPTION{14, 36, 312, 64}, NOTE{14, 80, 312, 20};
constexpr double DESCRIPTION_SIZE = 18; // three lines fit

TextFormat oneLine(stage::Rect place, double size) {
    return {.place = place,
            .hAlign = stage::HAlign::Center,
            .vAlign = stage::VAlign::Center,
            .autoSize = stage::AutoSize::Squeeze,
            .size = size};
}

} // namespace

DescriptionPanel::DescriptionPanel() {
    addChild(commonImage("skill_info_panel"));
    _titleTextField = addChild(TextFieldUtil::create("", oneLine(TITLE, TextFieldUtil::TEXT_SIZE_MS)));
    _descriptionTextField = addChild(TextFieldUtil::create("", {.place = DESCRIPTION, .size = DESCRIPTION_SIZE}));
    _optionTextField = addChild(TextFieldUtil::create("", oneLine(NOTE, TextFieldUtil::TEXT_SIZE_XS)));
}

void DescriptionPanel::showText(const std::string& title, const std::string& description, const std::string& option,
                                const std::optional<MActiveSkillModelData>& activeSkillData) {
    _titleTextField->setText(title);
    // Given skill data wins over the description that was passed, which is then ignored.
    _descriptionTextField->setText(activeSkillData ? BattleUnitUtil::replaceDescription(activeSkillData) : description);
    // The default empty option clears the note of the command shown before.
    _optionTextField->setText(option);
}
