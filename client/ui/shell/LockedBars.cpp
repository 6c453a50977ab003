/*
 * Counts for each run how many guards lock the header and footer and how many hide them, and frees
 * the bars again when the count of that kind falls to zero.
 */
#include "client/ui/shell/LockedBars.h"

#include "client/ui/shell/Footer.h"
#include "client/ui/shell/Header.h"

#include <array>

namespace {

struct Counts {
    std::shared_ptr<int> locks = std::make_shared<int>(0), hidings = std::make_shared<int>(0);
};

std::array<SpriteWrapper*, 2> bars() {
    return {&Header::instance(), &Footer::instance()};
}

void setBars(bool isLock, bool isFree) {
    for (SpriteWrapper* const bar : bars()) isLock ? bar->setTouchable(isFree) : bar->setVisible(isFree);
}

} // namespace

BarsGuard::BarsGuard(Kind kind) : _kind(kind) {
    setBars(kind == Kind::Lock, false);
    const std::shared_ptr<int>& count = kind == Kind::Lock ? runState<Counts>().locks : runState<Counts>().hidings;
    ++*count;
    _count = count;
}

void BarsGuard::release() {
    // Emptying _count makes a repeated release() harmless to the count. With two locks, the first
    // release leaves 1 and the bars stay locked; the second frees them.
    const std::shared_ptr<int> count = std::exchange(_count, {}).lock();
    if (!count || --*count > 0) return;
    if (Header::exists() && Footer::exists()) setBars(_kind == Kind::Lock, true); // else the run is ending
}

void BarsGuard::releaseAll() {
    // The old counters die here, so the weak pointers of living guards expire and their later
    // release() cannot lower the new counts.
    runState<Counts>() = {};
    for (SpriteWrapper* const bar : bars()) {
        bar->setVisible(true);
        bar->setAlpha(1);
        bar->setTouchable(true);
    }
}
