// Every call from the stage into the client goes through here: one catch round each, and memory freed at its end.
#pragma once

#include <exception>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>

namespace stage {

enum class Delivery { Start, System, Key, Touch, Timer, Result, Frame, Tween, Animation, Text, Leaving };
[[nodiscard]] std::string_view nameOf(Delivery kind);

struct UncaughtError {
    std::exception_ptr error; // of any type
    std::string message;      // what() or the text thrown, else the type's name
    std::string stack;        // where it was thrown; the same error gives the same text each time
    Delivery during;
};

// One handler for the whole run; without one, errors go to standard error.
void setErrorHandler(std::function<void(const UncaughtError&)> handler);

// Runs the function, hands an error to the handler, then frees what was retired. Answers whether it ended well.
bool deliver(Delivery kind, void* function, void (*call)(void*));
template <class Function> bool deliver(Delivery kind, Function&& function) {
    return deliver(kind, static_cast<void*>(std::addressof(function)),
                   [](void* it) { (*static_cast<std::remove_reference_t<Function>*>(it))(); });
}

// The calls that led here, one a line, innermost first.
[[nodiscard]] std::string stackText(int skip = 0);

} // namespace stage
