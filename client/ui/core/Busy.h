// Marks a change as under way until the scope ends, also by an error: a flag left standing would lock the game.
#pragma once

class Busy final {
public:
    explicit Busy(bool& flag) : flag_(flag) { flag_ = true; }
    ~Busy() {
        if (!goesOn_) flag_ = false;
    }
    Busy(const Busy&) = delete;
    Busy& operator=(const Busy&) = delete;

    // The change outlives this scope; whoever ends it clears the flag.
    void goOn() { goesOn_ = true; }

private:
    bool& flag_;
    bool goesOn_ = false;
};
