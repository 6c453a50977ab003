// Objects that are disposed before their memory is freed, and callbacks that expire with them.
#pragma once

#include <memory>
#include <utility>

namespace stage {

// Tells whether an object still lives. Works from its constructor on, when no weak pointer exists yet.
class Life final {
public:
    Life() = default; // nobody's: always alive
    [[nodiscard]] bool over() const { return _ended && *_ended; }

private:
    friend class Disposable;
    explicit Life(std::shared_ptr<const bool> ended) : _ended(std::move(ended)) {}
    std::shared_ptr<const bool> _ended;
};

class Disposable {
public:
    Disposable() = default;
    Disposable(const Disposable&) = delete;
    Disposable& operator=(const Disposable&) = delete;
    virtual ~Disposable() { end(); }

    // May come at any moment, also from a handler of the object itself, and may be repeated.
    virtual void dispose() { end(); }
    [[nodiscard]] bool isDisposed() const { return _disposed; }

    [[nodiscard]] Life life() const {
        if (!_ended) _ended = std::make_shared<bool>(_disposed);
        return Life(_ended);
    }

    // Wraps a late call: it does nothing once this object has been disposed.
    template <class Function> [[nodiscard]] auto whileAlive(Function function) const {
        return [mine = life(), call = std::move(function)](auto&&... args) mutable {
            if (!mine.over()) call(std::forward<decltype(args)>(args)...);
        };
    }

private:
    void end() {
        _disposed = true;
        if (_ended) *_ended = true;
    }

    mutable std::shared_ptr<bool> _ended;
    bool _disposed = false;
};

} // namespace stage
