// The player's choice of a command and its target, for the unit whose turn it is. The script has a say in every touch.
#pragma once

#include "client/battleSystem/action/ActionBase.h"
#include "client/battleSystem/rules/Battle.h"

class ActiveSkillPanel;
class DescriptionPanel;
class SkeletalAnimation;
namespace stage {
struct Touch;
}

class InBattleUserInputAction final : public ActionBase {
public:
    // What was touched; the battle has not been told yet. None: the automatic battle takes over.
    using Chosen = std::function<void(std::optional<Command> command)>;

    InBattleUserInputAction(BattleContext& context, UnitState& unit, Chosen chosen);
    void advanceTime(double passedTime) override;
    void dispose() override;

private:
    enum class Step { ChangeActiveUnit, CreateSkillPanel, Waiting };

    void setActiveCircle();
    void removeActiveCircle();
    void createActiveSkillPanel();
    void showDescriptionPanel(int command); // and the frame on its button

    void showTargettingMark();
    void deleteTargettingMark();
    void hideFallen() const;

    void touchPanel(const stage::Touch& touch);
    void touchMark(const stage::Touch& touch);

    UnitState& _currentUnit;
    Step _step = Step::ChangeActiveUnit;
    int _selectedCommand = 0;
    std::optional<Command> _chosen;
    std::shared_ptr<SkeletalAnimation> _activeCircle;
    std::shared_ptr<ActiveSkillPanel> _activeSkillPanel;
    std::shared_ptr<DescriptionPanel> _descriptionPanel;
};
