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

    void add(std::shared_ptr<Tween::Run> run) { _running.push_back(std::move(run)); }
    void beginFrame() { _old = _running.size(); } // what is added from here on begins with the next frame
    void step(double seconds);
    [[nodiscard]] std::size_t size() const { return _running.size(); }

private:
    std::vector<std::shared_ptr<Tween::Run>> _running;
    std::size_t _old = 0;
};

} // namespace stage
