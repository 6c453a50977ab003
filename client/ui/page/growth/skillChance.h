// The chance that a strengthening raises one of a unit's two active skills.
#pragma once

#include "client/ui/units/UnitLevelProgressSetPanel.h"

// What the unit has carried over, and beneath it what materials add. 1 is full.
class SkillLevelProgressBar final : public SpriteWrapper {
public:
    explicit SkillLevelProgressBar(double ratio, double addRatio = 0);

    void showPercent(double percent); // of the carried-over layer, in whole points of length
    void startDifferentRatioImageAlphaAnimation();

    std::shared_ptr<Scale3Image> bar, addBar;

private:
    void pulse(stage::FrameEvent& event);

    BarPulse _pulse;
};

// A title that names the skill, and under it either a bar with its numbers or the word that no skill can rise.
class SkillChancePanelBase : public SpriteWrapper {
public:
    std::shared_ptr<SkillLevelProgressBar> progressBar; // none when no skill can rise

protected:
    SkillChancePanelBase(const TUserUnitModelData& unit, const MUnitModelData& master, stage::HAlign titleHAlign,
                         const stage::TextShadow& titleDecoration);

    void showTitle(int skillNumber);
    // Both give what they have added, as one piece.
    std::shared_ptr<SpriteWrapper> addChance(const std::string& text, double ratio, double addRatio = 0);
    std::shared_ptr<SpriteWrapper> makeMaxLevelContents();

    std::shared_ptr<TextFieldWrapper> _skillTitleTextField;
};

class SkillLevelProbabilitySetPanel final : public SkillChancePanelBase {
public:
    static constexpr int NO_MATERIALS = -1;

    // `addValue` is the materials' share, in percent.
    SkillLevelProbabilitySetPanel(const TUserUnitModelData& userUnitData, const MUnitModelData& masterUnitData,
                                  int addValue = NO_MATERIALS, stage::HAlign titleHAlign = stage::HAlign::Center);
};
