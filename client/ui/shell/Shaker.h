// Shakes the screen, or one thing on it, and leaves it where it was. Meanwhile nothing on the stage takes touches.
//
//     Shaker::shake({.duration = 85});
#pragma once

#include <memory>

namespace stage {
class DisplayObject;
}

struct Shake {
    int duration = 15;            // frames; every other one stands at the starting place
    int powerX = 80, powerY = 50; // points: left and right in turn, and down
    int minPowerX = 0, minPowerY = 0;
};

class Shaker final {
public:
    // Without a target, everything.
    static void shake(const Shake& shake = {}, std::shared_ptr<stage::DisplayObject> target = nullptr);
    Shaker() = delete;
};
