// The caption in the middle of the screen while the friend comes in.
#pragma once

#include <memory>

class BattleContext;
class SkeletalAnimation;

class FriendTelopAnimation final {
public:
    explicit FriendTelopAnimation(BattleContext& context) : _context(context) {}

    void startAnimation(); // it stays until it is ended
    void endAnimation();   // then it removes itself, also when this object has gone

private:
    BattleContext& _context;
    std::shared_ptr<SkeletalAnimation> _animation;
};
