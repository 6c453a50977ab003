// All running tweens of a stage, in the order in which they were added.
#pragma once

#include "stage/loop/Tween.h"

#include <memory>
#include <vector>

namespace stage {

class Tweens final {
public:
    Tweens() = default;
    ~Tweens();
    Tweens(const Tweens&) = delete;
    Tweens& operator=(const Tweens&) = delete;

    void add(std::shared_ptr<Tween::Run> run) { running_.push_back(std::move(run)); }
    void beginFrame() { old_ = running_.size(); } // what is added from here on begins with the next frame
    void step(double seconds);

private:
    std::vector<std::shared_ptr<Tween::Run>> running_;
    std::size_t old_ = 0;
};

} // namespace stage
