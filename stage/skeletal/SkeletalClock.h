// The time in which figures move. One frame handler advances it; battles slow it down and stop it.
#pragma once

#include "stage/base/Disposable.h"

#include <concepts>
#include <memory>
#include <vector>

namespace stage {

// What can be a member: armatures, and whatever else runs in their time.
class Advancing {
public:
    virtual ~Advancing() = default;
    virtual void advance(double seconds) = 0;
};

class SkeletalClock final {
public:
    // Members advance in the order in which they joined; adding one again changes nothing. One that joins during an
    // advance waits for the next, one that leaves or is disposed gets nothing more.
    template <std::derived_from<Advancing> T> void add(const std::shared_ptr<T>& member) {
        if constexpr (std::derived_from<T, Disposable>) {
            add(member, member->life());
        } else {
            add(member, Life());
        }
    }
    void remove(const Advancing& member);
    [[nodiscard]] bool has(const Advancing& member) const;
    [[nodiscard]] std::size_t size() const { return _members.size(); } // exact after an advance

    [[nodiscard]] double timeScale() const { return _timeScale; }
    void setTimeScale(double value); // at 0 everything stands still; 1 for what is no number or below 0

    // Each member in a delivery of its own, so that one that fails stops no other.
    void advance(double seconds);

private:
    struct Member {
        std::shared_ptr<Advancing> object; // none once it has left during an advance
        Life life;
    };
    void add(std::shared_ptr<Advancing> member, Life life);
    void letGo();

    std::vector<Member> _members;
    double _timeScale = 1;
    bool _advancing = false;
};

} // namespace stage
