/*
 * Builds the inputs that describe a union: a name field and two selectors, filled from an existing
 * union or, without one, with an empty name and value 1. A page may add longer text fields through
 * addLongText and gets each one back, since the form itself keeps only the first three. The
 * results are read as texts and labels, not numbers. Where check() is used, it must come before
 * the texts are read, because it writes the masked words back into the fields.
 */
#include "client/ui/page/union/common/UnionUserInputForm.h"

#include "client/language/getString.h"
#include "client/server/data/UnionData.h"
#include "client/ui/page/union/common/SelectPanel.h"
#include "client/ui/page/union/common/UnionUtil.h"
#include "client/ui/page/union/common/unionParts.h"
#include "client/ui/shell/CommonPopupDialog.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/shell/InputTextManager.h"
#include "client/utils/TextUtil.h"

namespace {

// The fields are centred in the 960 points: 480 - 600 / 2 puts their left edge at 180 and their
// right edge at 780.
constexpr double CENTER = 480, FIELD_WIDTH = 600, LEFT = CENTER - FIELD_WIDTH / 2, CAPTION_HEIGHT = 24;
constexpr int NAME_LENGTH = 7, TEXT_LENGTH = 100;

// The key is translated before unionLine cuts it to one line, so the cut applies to the wording
// that the player sees.
std::shared_ptr<TextFieldWrapper> captionAt(std::string_view key, double y) {
    return unionLine(getString(key), {LEFT, y, FIELD_WIDTH, CAPTION_HEIGHT}, TextFieldUtil::TEXT_SIZE_S);
}

} // namespace

UnionUserInputForm::UnionUserInputForm(const UnionData* unionData, Layout layout, bool defaultSkip) {
    setTouchable(true);
    addChild(captionAt("▼ユニオン名(7文字まで)", layout.unionNameTitleY));
    addAt(*this, stage::make<CommonInputBasePanel>(FIELD_WIDTH, 55), {LEFT, layout.unionNameBgY});
    // The area is 40 high in a plate of 55 and starts 7 below its top, which leaves 8 beneath it.
    _inputTextDisplayArea =
        addAt(*this,
              InputTextManager::instance().createTextArea(
                  unionData ? unionData->unionName : "",
                  {.width = FIELD_WIDTH, .height = 40, .maxChars = NAME_LENGTH, .vAlign = stage::VAlign::Center}),
              {LEFT, layout.unionNameBgY + 7});
    _inputTextDisplayArea->setName("unionName");

    constexpr double OVERLAP = 16; // of the plates' pointed ends
    // Measured by SelectPanel::WIDTH, the left plate ends at 480 + 16 = 496 and the right one
    // starts at 480 - 16 = 464, so they share 32 points.
    _policySelectPanel = addAt(*this,
                               stage::make<SelectPanel>("ユニオン方針", UnionUtil::POLICY_LIST,
                                                        unionData ? unionData->policy : 1, defaultSkip),
                               {CENTER - SelectPanel::WIDTH + OVERLAP, layout.policySelectPanelY});
    _joiningLimit = addAt(*this,
                          stage::make<SelectPanel>("加入制限", UnionUtil::JOINING_LIMIT_LIST,
                                                   unionData ? unionData->joiningLimit : 1, defaultSkip),
                          {CENTER - OVERLAP, layout.policySelectPanelY});
}

const std::string& UnionUserInputForm::unionNameText() const {
    return _inputTextDisplayArea->text();
}

void UnionUserInputForm::setUnionNameText(std::string_view text) {
    _inputTextDisplayArea->setText(text);
}

// UnionUtil::getPolicyNum turns this label back into its number.
const std::string& UnionUserInputForm::policySelectedLabel() const {
    return _policySelectPanel->selectedLabel();
}

const std::string& UnionUserInputForm::joiningLimitSelectedLabel() const {
    return _joiningLimit->selectedLabel();
}

std::shared_ptr<InputTextDisplayArea> UnionUserInputForm::addLongText(const LongText& field) {
    // With y = 300 and height = 100 the caption takes 300 to 324 and the panel 324 to 424; the
    // text area starts at 337 and is 84 high, so it ends 3 above the panel's edge.
    const double top = field.y + CAPTION_HEIGHT;
    addChild(captionAt(field.caption, field.y));
    // Cut both ways, or its frame would grow thick with its height.
    using TallInputPanel = CommonPanel<Scale9Image, "inputField_3pts", 48, 24, 8, 16>;
    addAt(*this, stage::make<TallInputPanel>(FIELD_WIDTH, field.height), {LEFT, top});
    const auto area = InputTextManager::instance().createTextArea(field.text, {.width = FIELD_WIDTH - 32,
                                                                               .height = field.height - 16,
                                                                               .maxChars = TEXT_LENGTH,
                                                                               .hAlign = stage::HAlign::Left,
                                                                               .size = field.size,
                                                                               .leading = -10});
    area->setName(field.name);
    // Nothing in the form remembers this area. The caller has to hold it to read the text, or to
    // hand it to check().
    return addAt(*this, area, {LEFT + 16, top + 13});
}

// The name is tested first, so on false both fields stay as the player typed them.
bool UnionUserInputForm::check(InputTextDisplayArea& introduction) {
    if (unionNameText().empty()) {
        DialogController::addDialog<CommonAlertDialog>({.body = getString("ユニオン名が入力されていません")},
                                                       {.stackFlag = false});
        return false;
    }
    setUnionNameText(TextUtil::replaceNGWords(unionNameText()));
    introduction.setText(TextUtil::replaceNGWords(introduction.text()));
    return true;
}
