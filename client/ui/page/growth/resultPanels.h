// The two bars of the strengthening's result. Each calls back once when it has ended by itself; `skip` may come at any
// time, also before the start, shows the end and calls nobody.
#pragma once

#include "client/database/data/player.h"
#include "client/database/data/units.h"
#include "client/ui/page/growth/skillChance.h"

#include <functional>

// Declarations are enough here, since the panels hold these by shared pointer; the first two are
// defined in resultPanels.cpp, which creates them.
class CountUp;
class RisingEffect;
class SkeletalAnimation;
class UnitIcon;
class VantorAssetManager;

class UnitStrengthenResultLevelProgressSetPanel final : public UnitLevelProgressSetPanel {
public:
    UnitStrengthenResultLevelProgressSetPanel(const TUserUnitModelData& before, const TUserUnitModelData& after,
                                              const MUnitModelData& master,
                                              std::shared_ptr<SkeletalAnimation> levelUpSkeletalAnimation,
                                              std::shared_ptr<VantorAssetManager> assetManager,
                                              std::shared_ptr<UnitIcon> unitIcon);

    // Called again from inside after each filled bar, with the same callback, until the last level
    // is reached.
    void startAnimation(const std::function<void()>& completeAnimationCallback);
    void skip();

private:
    void showRatio(double percent);

    const std::shared_ptr<VantorAssetManager> _assetManager;
    const std::shared_ptr<UnitIcon> _unitIcon;
    // Where the run ends; `skip` jumps straight to these two.
    const int _afterLevel, _lastRatio;
    const bool _wasAtLastLevel;
    // How far the run has come, which tells `startAnimation` how to go on.
    int _currentLevel;
    double _currentRatio;
    // Once `skip` has disposed it, it marks the panel as done and blocks any further start.
    std::shared_ptr<CountUp> _countUp;
    std::shared_ptr<RisingEffect> _levelUp;
};

class UnitStrengthenResultSkillProgressSetPanel final : public SkillChancePanelBase {
public:
    UnitStrengthenResultSkillProgressSetPanel(const TUserUnitModelData& before, const TUserUnitModelData& after,
                                              const MUnitModelData& master,
                                              std::shared_ptr<SkeletalAnimation> skillLevelUpEffect,
                                              std::shared_ptr<SkeletalAnimation> bonusUpEffect);

    void startAnimation(std::function<void()> completeAnimationCallback);
    void skip();

private:
    [[nodiscard]] int nextSkill(const TUserUnitModelData& unit) const; // 0: none can rise
    // Runs from this percent to the next level or to the final bonus, and is called again with 0
    // after each level.
    void run(double from);
    void checkBonus();
    void showMaxLevel();
    void complete();

    const TUserUnitModelData _before, _after;
    const MUnitModelData _master;
    TUserUnitModelData _shown; // with the skill levels that the bar has reached
    // Empty before the start, after the end and after a skip, which limits it to one call.
    std::function<void()> _completeAnimationCallback;
    // The constructor makes one of the two. The second joins the first only when no skill can rise
    // any more.
    std::shared_ptr<SpriteWrapper> _chanceContents, _maxLevelContents;
    std::shared_ptr<CountUp> _countUp;
    std::shared_ptr<RisingEffect> _skillLevelUp, _bonusUp;
};
