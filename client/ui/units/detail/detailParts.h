// What the dialog with a unit's details is put together from. The two containers stand at the same place, the texts
// over the panels.
#pragma once

#include "client/ui/shell/UIContainerBase.h"
#include "client/ui/units/unitSkills.h"
#include "client/ui/widgets/buttons.h"

// A tap does not change it; its owner does, when the server has agreed.
class LockButton final : public ToggleButton {
public:
    LockButton();

    [[nodiscard]] bool locked() const { return isSelected(); }
    void setLocked(bool value);
};

// Three buttons, the board of the numbers, and a row for each skill.
class UnitDetailPanelContainer final : public SpriteWrapper {
public:
    UnitDetailPanelContainer(const UnitSkills& skills, const VantorAssetManager& skillIcons);

    const std::shared_ptr<ButtonWrapper> voiceButton, switchingButton;
    const std::shared_ptr<LockButton> lockButton;
};

class UnitDetailTextFieldContainer final : public SpriteWrapper {
public:
    UnitDetailTextFieldContainer(const TUserUnitModelData& userUnitData, const MUnitModelData& masterUnitData,
                                 const UnitSkills& skills);

private:
    void addNumbers(TUserUnitModelData unit, MUnitModelData master);
    void addSkill(const UnitSkill& skill);
};

// Tells that the protection has changed. The tap on its button goes up to whoever listens on the window.
class UnitDetailAlertWindow final : public UIContainerBase {
public:
    [[nodiscard]] const std::string& alertContent() const { return _bodyTextField->text(); }
    void setAlertContent(const std::string& text) { _bodyTextField->setText(text); }

private:
    void createContents() override;

    std::shared_ptr<TextFieldWrapper> _bodyTextField;
};
