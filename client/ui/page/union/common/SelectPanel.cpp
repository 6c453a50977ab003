/*
 * Draws a title, the current label and a button, and steps through the labels in a ring. The
 * button calls a virtual handler, so a derived panel can add its own action to the step.
 */
#include "client/ui/page/union/common/SelectPanel.h"

#include "client/language/getString.h"
#include "client/ui/page/union/common/unionParts.h"
#include "client/ui/widgets/commonButtons.h"

namespace {

// Static, because the panel keeps only a view of its labels.
constexpr std::string_view SELECT_LIST[] = {"全て表示", "指定しない", "まったり", "ほどほど", "がっつり", "本気モード"};

} // namespace

// An index of -1, or of 6 in a list of six, becomes 1, so the list must hold at least two labels.
SelectPanel::SelectPanel(std::string_view title, Labels selectLabel, int index, bool defaultSkip,
                         std::string_view buttonLabel, Look look)
    : _selectLabel(selectLabel),
      _currentIndex(index >= 0 && index < std::ssize(selectLabel) ? static_cast<std::size_t>(index) : 1),
      _defaultSkip(defaultSkip) {
    constexpr double LEFT = 44, BUTTON_FROM_RIGHT = 142;
    // The default width of 352 leaves 352 - 142 - 44 - 2 = 164 for the text, the narrow 285 leaves
    // 97.
    const double space = look.width - BUTTON_FROM_RIGHT - LEFT - 2;
    const auto addLine = [this](std::string_view text, stage::Rect place, double size) {
        return addChild(unionLine(text, place, size, Color::WHITE, stage::HAlign::Center,
                                  TextFieldUtil::DECORATION_TYPE_DROP_SHADOW_BLACK));
    };
    setTouchable(true);
    addChild(stage::make<CommonButtonSBasePanel>(look.width));
    addLine(getString(title), {LEFT, 8, space, 24}, TextFieldUtil::TEXT_SIZE_S);
    addAt(*this, stage::make<CommonTextSpaceBasePanel>(space), {LEFT, 30});
    _selectedLabelTF = addLine(_selectLabel[_currentIndex], {LEFT + 4, 30, space - 8, 32}, look.textSize);
    const auto button = addAt(*this, stage::make<CommonButtonS>(getString(buttonLabel), 96),
                              {look.width - BUTTON_FROM_RIGHT, CommonBasedButtonS::BUTTON_OFFSET_Y});
    button->setName("select-" + std::string(title));
    button->on<stage::Triggered>([this] { buttonHandler(); });
}

void SelectPanel::buttonHandler() {
    // With six labels, 5 steps to 6 and wraps to 0, or to 1 when the first is skipped.
    if (++_currentIndex == _selectLabel.size()) _currentIndex = _defaultSkip ? 1 : 0;
    _selectedLabelTF->setText(std::string(_selectLabel[_currentIndex]));
}

UnionPolicyFilterSelectPanel::UnionPolicyFilterSelectPanel(std::function<void()> buttonCallBack)
    : SelectPanel("表示順", SELECT_LIST, 0, false, "表示", {285, TextFieldUtil::TEXT_SIZE_S}),
      _buttonCallBack(std::move(buttonCallBack)) {}

void UnionPolicyFilterSelectPanel::buttonHandler() {
    // The step comes first, so the callback already reads the new label.
    SelectPanel::buttonHandler();
    _buttonCallBack();
}
