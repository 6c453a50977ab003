#include "stage/skeletal/SkeletalClock.h"

#include "stage/base/delivery.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace stage {

void SkeletalClock::add(std::shared_ptr<Advancing> member, Life life) {
    if (member && !has(*member)) members_.push_back({std::move(member), std::move(life)});
}

bool SkeletalClock::has(const Advancing& member) const {
    return std::any_of(members_.begin(), members_.end(), [&](const Member& it) { return it.object.get() == &member; });
}

void SkeletalClock::remove(const Advancing& member) {
    for (Member& it : members_) {
        if (it.object.get() != &member) continue;
        const std::shared_ptr<Advancing> kept = std::exchange(it.object, nullptr);
        if (!advancing_) letGo();
        return;
    }
}

// What a member owns may leave the clock as it dies, so nothing dies before the list is in order again.
void SkeletalClock::letGo() {
    std::vector<Member> gone;
    std::size_t kept = 0;
    for (Member& it : members_) {
        if (!it.object || it.life.over()) {
            gone.push_back(std::move(it));
        } else if (&it != &members_[kept++]) {
            members_[kept - 1] = std::move(it);
        }
    }
    members_.resize(kept);
}

void SkeletalClock::setTimeScale(double value) {
    timeScale_ = std::isfinite(value) && value >= 0 ? value : 1;
}

void SkeletalClock::advance(double seconds) {
    const double step = seconds * timeScale_;
    if (!(step > 0) || advancing_) return;
    advancing_ = true;
    const std::size_t count = members_.size();
    for (std::size_t i = 0; i < count; ++i) {
        const std::shared_ptr<Advancing> member = members_[i].object;
        if (member && !members_[i].life.over()) deliver(Delivery::Animation, [&] { member->advance(step); });
    }
    advancing_ = false;
    letGo();
}

} // namespace stage
