/*
 * Puts together the area symbols, the difficulty panel and the buttons that lead between map and
 * events. A symbol takes its name, mark and campaign from the listed area once, when it is built,
 * and afterwards just its highlight changes with the touch. The two page buttons are holders
 * around a common button, and the pages listen for the trigger on the holder.
 */
#include "client/ui/page/quest/questControls.h"

#include "client/language/getString.h"
#include "client/ui/page/quest/questRows.h"
#include "client/ui/widgets/VantorCommonAssetManager.h"
#include "client/ui/widgets/commonButtons.h"
#include "client/ui/widgets/lines.h"
#include "client/ui/widgets/panels.h"

using stage::HAlign;

namespace {

// The label is a key for getString, while the name is a fixed one and goes to the inner button,
// not to the holder.
void fillWithButton(SpriteWrapper& holder, const char* label, const char* name) {
    holder.setTouchable(true);
    holder.addChild(stage::make<CommonBasedButtonS>(getString(label), 144))->setName(name);
}

} // namespace

QuestListSymbolButton::QuestListSymbolButton(const ListedArea& listed)
    : ButtonWrapper({.upState = commonTexture("iconEpisode_base")}),
      _highlight(addChild(commonImage("iconEpisode_cursor"))) {
    setName("area-" + std::to_string(listed.area.mst_quest_list_id));
    // A scale of 1 keeps the symbol at its size while pressed; the highlight shows the press
    // instead.
    setScaleWhenDown(1);
    _highlight->setVisible(false);
    const auto element = VantorCommonAssetManager::instance().getAttributeIconTexture(listed.area.attribute);
    addChild(stage::make<ImageWrapper>(element))->setPosition(6, 4);
    addChild(whiteLine(listed.area.name, {24, 62, 192, 36}, TextFieldUtil::TEXT_SIZE_M, HAlign::Center));
    // An area without a mark gets no line. Whatever is neither None nor New reads as cleared, so a
    // further kind of mark would need a case of its own here.
    if (listed.mark != QuestMark::None) {
        const bool isNew = listed.mark == QuestMark::New;
        addChild(coloredLine(getString(isNew ? "NEW!" : "CLEAR!"), {155, 30, 82, 26}, TextFieldUtil::TEXT_SIZE_MS,
                             HAlign::Center, isNew ? Color::ORANGE : Color::AQUA,
                             TextFieldUtil::DECORATION_TYPE_OUTLINE_BLACK));
    }
    addChild(campaignLabel(listed.campaign, {24, 98, 192, 26}, TextFieldUtil::TEXT_SIZE_MS, HAlign::Center));
}

void QuestListSymbolButton::touchHandler(stage::TouchEvent& event) {
    // Switched on before the base class handles the event, so that a reset made during that
    // handling still has the last word.
    if (event.touch.phase == stage::Phase::Began) _highlight->setVisible(true);
    ButtonWrapper::touchHandler(event);
}

void QuestListSymbolButton::resetTouchState() {
    // touchHandler has no branch that switches the highlight off, so this override is what ends
    // it.
    _highlight->setVisible(false);
    ButtonWrapper::resetTouchState();
}

DifficultySelectPanel::DifficultySelectPanel() {
    constexpr double LEFT = 42, SPACE_WIDTH = 164;
    setTouchable(true);
    addChild(stage::make<CommonButtonSBasePanel>(WIDTH));
    addChild(whiteLine(getString("難易度"), {LEFT, 8, SPACE_WIDTH, 22}, TextFieldUtil::TEXT_SIZE_S, HAlign::Center));
    addChild(stage::make<CommonTextSpaceBasePanel>(SPACE_WIDTH))->setPosition(LEFT, 30);
    // Empty until the page sets a difficulty, which QuestMapPage does in showAreas. The text fills
    // the space panel from 42 to 206, and the button follows at 212.
    _label = addChild(whiteLine("", {LEFT, 30, SPACE_WIDTH, 32}, TextFieldUtil::TEXT_SIZE_MS, HAlign::Center));
    addChild(stage::make<CommonButtonS>(getString("選択"), 96))->setPosition(212, CommonBasedButtonS::BUTTON_OFFSET_Y);
}

EventQuestButton::EventQuestButton() {
    fillWithButton(*this, "イベント", "to-events");
}

NormalQuestButton::NormalQuestButton() {
    fillWithButton(*this, "クエスト", "to-map");
}
