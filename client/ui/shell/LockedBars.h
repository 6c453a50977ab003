// Two guards over header and footer; nothing else locks or hides them. Guards count: the bars come back when the last
// one has ended, however that goes, or on the way to the title.
//
//     std::optional<HiddenBars> _hiddenBars;   // emplace() when the show begins, reset() in dispose()
#pragma once

#include <memory>

class BarsGuard {
public:
    BarsGuard(const BarsGuard&) = delete;
    BarsGuard& operator=(const BarsGuard&) = delete;

    void release(); // before its end; may be repeated
    // For the title: the bars are touchable, visible and opaque, and the guards that still live count no more.
    static void releaseAll();

protected:
    enum class Kind { Lock, Hide };
    explicit BarsGuard(Kind kind);
    ~BarsGuard() { release(); }

private:
    Kind _kind;
    std::weak_ptr<int> _count; // of the guards of its kind; expired when this one counts no more
};

// They take no touches while it lives.
class LockedBars final : public BarsGuard {
public:
    LockedBars() : BarsGuard(Kind::Lock) {}
};

// They are not seen while it lives.
class HiddenBars final : public BarsGuard {
public:
    HiddenBars() : BarsGuard(Kind::Hide) {}
};
