// A unit's four skills as a row of icons, and the name and description of one of them. A tap chooses the skill on every
// panel that is shown, so that two units are compared by the same one.
//
//     put(create<UnitSkillSetPanel>(unit, master), {540, 106});
#pragma once

#include "client/ui/shell/UIContainerBase.h"
#include "client/ui/units/unitSkills.h"

class UnitSkillSetPanel final : public UIContainerBase {
public:
    // It reaches 8 points to the left of its origin and 10 above it.
    static constexpr double WIDTH = 336, HEIGHT = 148;

    UnitSkillSetPanel(const TUserUnitModelData& userUnitData, const MUnitModelData& masterUnitData);

    // 1: the leader skill; 2 and 3: the active skills; 4: the special ability. Of this panel alone.
    [[nodiscard]] int selectedIndex() const { return _selectedIndex; }
    void setSelectedIndex(int value);

    void dispose() override;

private:
    void loadAssets() override;
    void createContents() override;
    void addButton(const UnitSkill& skill);

    const UnitSkills _skills;
    const std::shared_ptr<stage::Dispatcher> _allPanels;
    stage::Listener _listener;
    std::shared_ptr<ImageWrapper> _cursor;
    std::shared_ptr<TextFieldWrapper> _nameTextField, _descriptionTextField;
    int _selectedIndex = 1;
};
