// Header and footer take no touches while it lives: as long as a dialog stands, or until a page has told its news,
// however that goes.
#pragma once

class LockedBars final {
public:
    LockedBars() { set(false); }
    ~LockedBars() { set(true); }
    LockedBars(const LockedBars&) = delete;
    LockedBars& operator=(const LockedBars&) = delete;

private:
    static void set(bool touchable);
};
