// The controls of the map and of the event page. The taps of their buttons arrive at them.
#pragma once

#include "client/ui/page/quest/questRules.h"
#include "client/ui/widgets/buttons.h"

// One area on the map. Its name is "area-" and the area's id.
class QuestListSymbolButton final : public ButtonWrapper {
public:
    explicit QuestListSymbolButton(const ListedArea& listed);

private:
    void touchHandler(stage::TouchEvent& event) override;
    void resetTouchState() override;

    std::shared_ptr<ImageWrapper> _highlight;
};

// Shows a difficulty, and has a button for the next. Which that is, is up to its owner.
class DifficultySelectPanel final : public SpriteWrapper {
public:
    static constexpr double WIDTH = 352;
    DifficultySelectPanel();

    [[nodiscard]] const std::string& difficultyType() const { return _label->text(); }
    void setDifficultyType(const std::string& text) { _label->setText(text); }

private:
    std::shared_ptr<TextFieldWrapper> _label;
};

// From the map to the events, and back.
class EventQuestButton final : public SpriteWrapper {
public:
    EventQuestButton();
};
class NormalQuestButton final : public SpriteWrapper {
public:
    NormalQuestButton();
};
