// Memory that outlives the running event. Objects lose their last owner inside their own handlers all the time: a
// dialog in its button's tap, an effect in its last frame. They are freed when the outermost delivery has ended.
#pragma once

#include <memory>
#include <utility>

namespace stage {

class Retired final {
public:
    // Frees at once when no delivery is running.
    static void keep(void* object, void (*free)(void*));
    static void freeAll();

    Retired() = delete;

private:
    friend class DeliveryScope;
    static inline int _running = 0; // deliveries under way; only tests that call by hand nest them
};

// The deleter of all that lives on the stage. A container refuses a child without it: its memory would go in the middle
// of its own handler.
struct Retire final {
    template <class T> void operator()(T* gone) const {
        Retired::keep(gone, [](void* it) { delete static_cast<T*>(it); });
    }
};

// Takes over what was made with new; for classes whose constructor is private.
template <class T> [[nodiscard]] std::shared_ptr<T> own(T* object) {
    return std::shared_ptr<T>(object, Retire());
}

// Makes what lives on the stage.
template <class T, class... Args> [[nodiscard]] std::shared_ptr<T> make(Args&&... args) {
    return own(new T(std::forward<Args>(args)...));
}

} // namespace stage
