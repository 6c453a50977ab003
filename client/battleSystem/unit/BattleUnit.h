// The picture of a unit: its figure, and the shadow, status panel, status armature and target circle that go with it.
// Its own place is the foot point. Without a state (a boss that is only announced) it stands there all the same.
#pragma once

#include "client/battleSystem/rules/BattleWatcher.h"
#include "client/ui/shell/layers.h"
#include "client/ui/widgets/SkeletalAnimation.h"

#include <map>

struct Battle;
class SkeletalAssetManager;
class StatusPanel;

class BattleUnit final : public SkeletalAnimation {
public:
    static constexpr int GROUND = 20, UNITS = 40, ABOVE = 60; // the layers of `unitsLayer`

    // Both outlive the unit.
    BattleUnit(std::shared_ptr<stage::Armature> armature, ILayeredContainer& unitsLayer,
               const SkeletalAssetManager& assets);

    void setState(const UnitState& state); // sized and turned as it says; shown while it lives
    [[nodiscard]] const UnitState* state() const { return _state; }

    void setX(double value) override;
    void setY(double value) override;
    void setVisible(bool value) override; // and all that goes with it, in full
    void dispose() override;

    void standAtPlace(double centerX); // where its state says, by the middle of the screen
    // What belongs to the body stands here: a figure's foot may be beside it.
    [[nodiscard]] double bodyCenterX() const { return x() - offset(); }
    [[nodiscard]] stage::Point middle() const;           // of the body
    [[nodiscard]] bool covers(stage::Point point) const; // of the units' layer, with a piece of the figure
    [[nodiscard]] double statusPanelY() const;           // its upper edge
    [[nodiscard]] bool isAbnormalStateAtRest() const;    // it neither begins, acts nor ends; the battle waits for that

    // The status armature on screen, also while it ends.
    [[nodiscard]] const std::shared_ptr<SkeletalAnimation>& abnormalStateAnimation() const { return _abnormalState; }

    void setStatusPanelVisible(bool value);
    void setTargettingCircleVisible(bool value);
    void setTurnIcon(const std::shared_ptr<ImageWrapper>& icon, int index, bool canSkillAttack);
    void removeTurnIcons();

    bool actionAbnormalState(); // true when its motion plays; its sound belongs to it

private:
    friend class BattleUnits;
    void showHitPoint();
    void showStatusIcons();
    void showAbnormalState();
    void showTargettingHistory();
    void fadeOut();
    void standUp();

    [[nodiscard]] double offset() const; // of the foot from the body
    void arrange();
    void stopFading();
    void fade(stage::FrameEvent& event);
    void letEnd(std::shared_ptr<SkeletalAnimation>& companion);
    std::shared_ptr<SkeletalAnimation> build(std::string_view pack, std::string_view armature, int layer);

    ILayeredContainer& _unitsLayer;
    const SkeletalAssetManager& _assets;
    const UnitState* _state = nullptr;
    std::shared_ptr<ImageWrapper> _shadow;
    std::shared_ptr<StatusPanel> _statusPanel;
    std::shared_ptr<SkeletalAnimation> _abnormalState, _targettingCircle;
    std::optional<stage::Listener> _fading;
};

// The pictures of a battle's units, which follow what happens to them.
class BattleUnits : public BattleWatcher {
public:
    void add(const UnitState& state, std::shared_ptr<BattleUnit> unit);
    void remove(const UnitState& state); // disposes the picture; before the state goes
    void clear();                        // the same for all
    [[nodiscard]] BattleUnit* find(const UnitState& state) const;
    // The living enemy whose figure covers a point of the units' layer; the foremost of several.
    [[nodiscard]] UnitState* getSelectedEnemyUnitInstance(const Battle& battle, stage::Point point) const;

    // Of all living units but these.
    void setUnitVisible(const Battle& battle, bool value, const std::vector<const UnitState*>& except = {}) const;
    void hideStatusPanel(const Battle& battle, bool isPlayerSide = true) const; // of that side's living units

    void hitPointChanged(const UnitState& state) override;
    void fell(const UnitState& state) override;
    void stoodUp(const UnitState& state) override;
    void abnormalStateChanged(const UnitState& state) override;
    void statusIconsChanged(const UnitState& state) override;
    void targettingHistoryChanged(const UnitState& state) override;

private:
    template <class Result> void tell(const UnitState& state, Result (BattleUnit::*what)()) const {
        if (BattleUnit* const unit = find(state)) (unit->*what)();
    }

    std::map<const UnitState*, std::shared_ptr<BattleUnit>> _units;
};
