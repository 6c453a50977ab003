/*
 * Steps a list of members through scaled time, in the order in which they joined. While a step
 * runs, the list can grow but not shrink: a member that leaves has its pointer emptied, and letGo
 * closes the gaps once the step is over. The _advancing flag tells remove whether it may close
 * them itself.
 */
#include "stage/skeletal/SkeletalClock.h"

#include "stage/base/delivery.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace stage {

void SkeletalClock::add(std::shared_ptr<Advancing> member, Life life) {
    if (member && !has(*member)) _members.push_back({std::move(member), std::move(life)});
}

bool SkeletalClock::has(const Advancing& member) const {
    return std::any_of(_members.begin(), _members.end(), [&](const Member& it) { return it.object.get() == &member; });
}

void SkeletalClock::remove(const Advancing& member) {
    for (Member& it : _members) {
        if (it.object.get() != &member) continue;
        // Held until the call returns, so that the member is not destroyed while the list is being
        // changed.
        const std::shared_ptr<Advancing> kept = std::exchange(it.object, nullptr);
        if (!_advancing) letGo();
        return;
    }
}

// What a member owns may leave the clock as it dies, so nothing dies before the list is in order again.
void SkeletalClock::letGo() {
    std::vector<Member> gone;
    std::size_t kept = 0;
    for (Member& it : _members) {
        if (!it.object || it.life.over()) {
            gone.push_back(std::move(it));
        } else if (&it != &_members[kept++]) {
            _members[kept - 1] = std::move(it);
        }
    }
    _members.resize(kept);
}

void SkeletalClock::setTimeScale(double value) {
    _timeScale = std::isfinite(value) && value >= 0 ? value : 1;
}

void SkeletalClock::advance(double seconds) {
    const double step = seconds * _timeScale;
    // Put this way round, a step that is no number fails too. A call from within a member's own
    // advance does nothing.
    if (!(step > 0) || _advancing) return;
    _advancing = true;
    const std::size_t count = _members.size();
    for (std::size_t i = 0; i < count; ++i) {
        // A copy, since a member that joins may move the list and one that leaves may give up the
        // last other reference.
        const std::shared_ptr<Advancing> member = _members[i].object;
        if (member && !_members[i].life.over()) deliver(Delivery::Animation, [&] { member->advance(step); });
    }
    _advancing = false;
    letGo();
}

} // namespace stage
