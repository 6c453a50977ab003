// What can end before its memory goes, and calls that end with it.
#pragma once

#include <memory>
#include <utility>

namespace stage {

// Tells whether an object still lives. Works from its constructor on, when no weak pointer exists yet.
class Life final {
public:
    Life() = default; // nobody's: always alive
    [[nodiscard]] bool over() const { return ended_ && *ended_; }

private:
    friend class Disposable;
    explicit Life(std::shared_ptr<const bool> ended) : ended_(std::move(ended)) {}
    std::shared_ptr<const bool> ended_;
};

class Disposable {
public:
    Disposable() = default;
    Disposable(const Disposable&) = delete;
    Disposable& operator=(const Disposable&) = delete;
    virtual ~Disposable() { end(); }

    // May come at any moment, also from a handler of the object itself, and may be repeated.
    virtual void dispose() { end(); }
    [[nodiscard]] bool isDisposed() const { return disposed_; }

    [[nodiscard]] Life life() const {
        if (!ended_) ended_ = std::make_shared<bool>(disposed_);
        return Life(ended_);
    }

    // Wraps a late call: it does nothing once this object has been disposed.
    template <class Function> [[nodiscard]] auto whileAlive(Function function) const {
        return [mine = life(), call = std::move(function)](auto&&... args) mutable {
            if (!mine.over()) call(std::forward<decltype(args)>(args)...);
        };
    }

private:
    void end() {
        disposed_ = true;
        if (ended_) *ended_ = true;
    }

    mutable std::shared_ptr<bool> ended_;
    bool disposed_ = false;
};

} // namespace stage
