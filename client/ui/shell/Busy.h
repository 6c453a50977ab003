// Marks a change as under way until the scope ends, also by an error: a flag left standing would lock the game.
#pragma once

class Busy final {
public:
    explicit Busy(bool& flag) : _flag(flag) { _flag = true; }
    ~Busy() {
        if (!_goesOn) _flag = false;
    }
    Busy(const Busy&) = delete;
    Busy& operator=(const Busy&) = delete;

    // The change outlives this scope; whoever ends it clears the flag.
    void goOn() { _goesOn = true; }

private:
    bool& _flag;
    bool _goesOn = false;
};
