/*
 * Animates replayed attacks and the effects of support on the board. A replayed figure is a small
 * state machine with two drivers: advance() times the wait, the walk and the limits, while the end
 * of each motion reaches blowEnded(), which repeats the blow or settles the result. Both lead to
 * fade(), which dims the figure frame by frame and then disposes it. The support effect keeps no
 * object of its own: play() chains a second call to itself from the end of the first motion.
 * Places come from tables indexed by board position.
 */
#include "client/ui/page/union/battle/boardAnimations.h"

#include "client/filesystem/SkeletalAssetManager.h"
#include "client/server/data/TacticalSituationUtil.h"
#include "client/ui/page/union/battle/boardParts.h"
#include "client/ui/widgets/SkeletalSimpleEffectAnimation.h"

#include <algorithm>

using stage::Point;

namespace {

// Positions start at 1, so the index is shifted here and 0 must not be passed.
template <class T> struct ByPosition {
    T values[TacticalSituation::POSITIONS];
    [[nodiscard]] constexpr const T& operator[](int position) const { return values[position - 1]; }
};

constexpr ByPosition<Point> UNION_POSITION{{{235, 335}, {70, 220}, {235, 110}, {390, 220}}};
constexpr ByPosition<Point> EFFECT_POSITION{{{235, 320}, {73, 208}, {235, 110}, {390, 208}}};

// By from and to: where the unit stops, and the sign of its horizontal scale
constexpr ByPosition<ByPosition<Point>> MARK_POSITION{{
    {{{}, {85, 250}, {235, 135}, {370, 255}}},
    {{{183, 310}, {}, {190, 125}, {350, 220}}},
    {{{220, 290}, {110, 200}, {}, {350, 185}}},
    {{{285, 305}, {120, 220}, {285, 135}, {}}},
}};
// Positive where the target lies to the left: from 1 at x 235, going to 2 at x 70 gives 1 and to 4
// at x 390 gives -1. The diagonal is 0, as no union attacks itself.
constexpr ByPosition<ByPosition<int>> UNIT_DIRECTION{{
    {{0, 1, 1, -1}},
    {{-1, 0, -1, -1}},
    {{-1, 1, 0, -1}},
    {{1, 1, 1, 0}},
}};

// From full opacity a fade takes 15 frames, since 14 * 0.07 is only 0.98.
constexpr double UNIT_SCALE = 0.2, FADE_A_FRAME = 0.07;
constexpr double WAIT_DURATION = 1, MOVING_DURATION = 0.5, ATTACK_DURATION = 28, WIN_DURATION = 5; // seconds
constexpr const char* BLOW = "atk_normal_0_1";

// An effect comes in three sizes.
const char* getIndex(int count) {
    // So 3 still gives the smallest, 4 and 10 the middle one, and 11 the largest.
    return count <= 3 ? "1" : count <= 10 ? "2" : "3";
}

} // namespace

// The figure's armature is built from _packs, so _packs must stay declared before _unit. A result
// of 1 is a win, and anything else counts as a loss.
TacticalSituationUnitFactory::TacticalSituationUnitFactory(const std::string& unitFileId, int fromPos, int toPos,
                                                           int result, TacticalSituationBasePanel& base,
                                                           const SkeletalAssetManager& skelAssetManager)
    : _base(base), _packs(skelAssetManager), _start(UNION_POSITION[fromPos]), _mark(MARK_POSITION[fromPos][toPos]),
      _target(UNION_POSITION[toPos]), _hasWon(result == 1),
      _unit(base.unionLayer(fromPos).addChild(stage::make<SkeletalAnimation>(_packs.buildArmature(unitFileId)))) {
    _unit->setName("replay");
    _unit->setScaleX(UNIT_SCALE * UNIT_DIRECTION[fromPos][toPos]);
    _unit->setScaleY(UNIT_SCALE);
    _unit->setPosition(_start.x, _start.y);
    _unit->armature()->on<stage::MotionComplete>(whileAlive([this](stage::MotionComplete&) { blowEnded(); }));
    enter(Process::Wait, "wait");
}

// The time starts again at 0, so each duration is measured from the entry into its process.
void TacticalSituationUnitFactory::enter(Process process, const char* motion) {
    _process = process;
    _passedTime = 0;
    _unit->armature()->play(motion);
}

void TacticalSituationUnitFactory::advance(double seconds) {
    _passedTime += seconds;
    if (_process == Process::Wait && _passedTime > WAIT_DURATION) {
        enter(Process::Move, "step_f");
    } else if (_process == Process::Move) {
        const double progress = std::min(_passedTime / MOVING_DURATION, 1.0);
        // A straight line from start to mark. From 1 to 2, after 0.25 seconds, progress is 0.5 and
        // the figure stands at (160, 292.5).
        _unit->setPosition(_start.x + (_mark.x - _start.x) * progress, _start.y + (_mark.y - _start.y) * progress);
        // The cap above makes progress exactly 1, so the comparison is reliable.
        if (progress == 1) enter(Process::Attack, BLOW);
    } else if ((_process == Process::Result && _passedTime > WIN_DURATION) ||
               (_process == Process::Attack && _passedTime > 2 * ATTACK_DURATION)) {
        // Reached after 5 seconds of cheering, or after 56 seconds in the attack process.
        fade(); // also a figure whose blow never ends must not stay for good
    }
}

void TacticalSituationUnitFactory::blowEnded() {
    // The waiting, walking and winning motions can report their end here too, and must not count
    // as blows.
    if (_process != Process::Attack) return;
    SkeletalSimpleEffectAnimation::play(_packs, _base, HIT_PACK, "hit_1_1", _target);
    // The blow is replayed directly and not through enter(), which would reset the time and keep
    // the strikes going. The blow under way at 28 seconds is still finished.
    if (_passedTime <= ATTACK_DURATION) {
        _unit->armature()->play(BLOW);
    } else if (_hasWon) {
        enter(Process::Result, "win_0_1");
    } else {
        // The loser has no Result process: it starts to fade while the damage motion plays.
        _unit->armature()->play("damage");
        fade();
    }
}

void TacticalSituationUnitFactory::fade() {
    // No branch of advance() matches this process, so the fade cannot be started a second time
    // from there.
    _process = Process::Fade;
    _unit->on<stage::FrameEvent>(whileAlive([this](stage::FrameEvent&) {
        _unit->setAlpha(std::max(_unit->alpha() - FADE_A_FRAME, 0.0));
        if (_unit->alpha() <= 0) dispose();
    }));
}

void TacticalSituationUnitFactory::dispose() {
    Disposable::dispose(); // the clock lets go of what is disposed
    if (const auto unit = std::exchange(_unit, nullptr)) unit->removeFromParent(true);
}

// With 5 yells the name is yellEffect_2. Any command other than the yell gives a prayer's name.
std::string ExecuteSupportEffect::getEffectArmatureName(int command, int count) {
    return std::string(command == TacticalSituationUtil::COMMAND_YELL ? "yellEffect_" : "prayerEffect_") +
           getIndex(count);
}

void ExecuteSupportEffect::play(int pos, TacticalSituationBasePanel& base, const SkeletalAssetManager& skelAssetManager,
                                int yellCount, int prayCount) {
    // Also ends the chain when the follow-up call has no prayers to show.
    if (yellCount <= 0 && prayCount <= 0) return;
    const std::string name = yellCount > 0 ? getEffectArmatureName(TacticalSituationUtil::COMMAND_YELL, yellCount)
                                           : getEffectArmatureName(TacticalSituationUtil::COMMAND_PRAY, prayCount);
    const auto armature = skelAssetManager.buildArmature(PACK, name);
    if (!armature) return;
    const auto effect = base.effectLayer().addChild(stage::make<SkeletalAnimation>(armature));
    effect->setName(name);
    effect->setPosition(EFFECT_POSITION[pos].x, EFFECT_POSITION[pos].y);
    armature->on<stage::MotionComplete>([=, &base, &skelAssetManager, it = effect.get()] {
        // With 5 yells and 2 prayers, yellEffect_2 plays first, then the call with 0 and 2 plays
        // prayerEffect_1, whose own end starts nothing more.
        if (yellCount > 0) play(pos, base, skelAssetManager, 0, prayCount);
        // Comes last, because removing the effect may destroy the armature that holds this very
        // handler and its captures.
        it->removeFromParent(true);
    });
    armature->play("start");
}
