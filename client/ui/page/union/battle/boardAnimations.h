// What moves on the battle board. Both play from packs that the board has loaded, and the board ends them.
#pragma once

#include "stage/base/Disposable.h"
#include "stage/base/geometry.h"
#include "stage/skeletal/SkeletalClock.h"

#include <string>

class SkeletalAnimation;
class SkeletalAssetManager;
class TacticalSituationBasePanel;

// One attack, replayed: the attacker's leader walks up to another union, strikes for half a minute, cheers or reels,
// and fades. It moves once it is on the skeletal clock, and disposes itself at its end.
class TacticalSituationUnitFactory final : public stage::Disposable, public stage::Advancing {
public:
    static constexpr const char* HIT_PACK = "hitEffect";

    TacticalSituationUnitFactory(const std::string& unitFileId, int fromPos, int toPos, int result,
                                 TacticalSituationBasePanel& base, const SkeletalAssetManager& skelAssetManager);
    void advance(double seconds) override;
    void dispose() override;

private:
    enum class Process { Wait, Move, Attack, Result, Fade };
    void enter(Process process, const char* motion);
    void blowEnded();
    void fade();

    TacticalSituationBasePanel& _base;
    const SkeletalAssetManager& _packs;
    const stage::Point _start, _mark, _target;
    const bool _hasWon;
    std::shared_ptr<SkeletalAnimation> _unit;
    Process _process = Process::Wait;
    double _passedTime = 0; // in the process
};

// The effect of a union's yells, then that of its prayers; the more there were, the larger. It goes with the board.
struct ExecuteSupportEffect final {
    static constexpr const char* PACK = "guildSuportEffect";

    static void play(int pos, TacticalSituationBasePanel& base, const SkeletalAssetManager& skelAssetManager,
                     int yellCount, int prayCount);
    [[nodiscard]] static std::string getEffectArmatureName(int command, int count);
    ExecuteSupportEffect() = delete;
};
