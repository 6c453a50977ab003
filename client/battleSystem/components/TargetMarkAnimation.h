// The mark over a unit that the chosen command can reach. It puts its pieces on the HUD, and takes them away again.
#pragma once

#include "client/battleSystem/rules/Battle.h"
#include "client/ui/widgets/SkeletalAnimation.h"

class BattleContext;
class BattleUnit;

class TargetMarkAnimation final {
public:
    // With a factor it has the killer's circle and label.
    TargetMarkAnimation(BattleContext& context, const Reach& reach, std::optional<double> killerFactor);

    [[nodiscard]] UnitState& unit() const { return _unit; }
    [[nodiscard]] SkeletalAnimation& animation() const { return *_animation; }
    [[nodiscard]] QuadWrapper& touchArea() const { return *_touchArea; } // named "mark enemy 1" to "mark ally 4"
    // The areas of neighbours overlap. The higher, the more surely a finger at this point of the HUD means the unit:
    // one that is on the figure, then one that is nearer to the ring. 0: it does not.
    [[nodiscard]] double sureness(stage::Point touch) const;

    // It takes no more touches, and disposes itself after the motion, whether or not anybody still holds it.
    void hide();
    void selected();
    void dispose(); // at once

private:
    void leave(std::string_view motion);

    UnitState& _unit;
    BattleUnit& _figure;
    std::shared_ptr<SkeletalAnimation> _animation, _killerAnimation;
    std::shared_ptr<SpriteWrapper> _killerScaleFactorImage;
    std::shared_ptr<QuadWrapper> _touchArea;
};
