// The one window and what comes from it. Nothing here calls client code: it collects, the loop delivers.
#pragma once

#include <memory>
#include <string>
#include <vector>

namespace stage {

struct Notice {
    enum class Kind {
        Press,
        Move,
        Lift, // x, y in pixels of the drawable; one pointer at a time
        KeyDown,
        KeyUp,     // code: SDL's own, but for BACK_KEY
        Text,      // text: typed or committed by the input method
        Composing, // text: not yet committed; caret: its 16-bit position
        Resized,   // x, y: the drawable's size in pixels
        Shown,
        Hidden,  // also minimised and restored; losing the focus alone is neither
        Exposed, // the system has lost what stood in the window
        FocusLost,
        Closed
    };
    Kind kind;
    double x = 0, y = 0;
    int code = 0;
    std::string text;
    int caret = 0;
    bool control = false; // the key was held; for pasting into the text field
};

class Window {
public:
    virtual ~Window() = default;
    // Waits for something to happen, at most this long, in milliseconds; `wake` ends the wait from any thread.
    [[nodiscard]] virtual std::vector<Notice> wait(double milliseconds) = 0;
    virtual void wake() = 0;
    [[nodiscard]] virtual int width() const = 0; // pixels
    [[nodiscard]] virtual int height() const = 0;
    [[nodiscard]] virtual void* handle() const = 0; // the SDL window
    // The system's text input, with the caret's place in pixels for the candidate window.
    virtual void startTextInput(double x, double y, double width, double height) = 0;
    virtual void stopTextInput() = 0;
};

// With SDL_VIDEODRIVER=offscreen it is a window that nobody sees. Throws with SDL's words when there is none to be had.
// Without a picture in the file the system shows an icon of its own.
[[nodiscard]] std::unique_ptr<Window> openWindow(const std::string& title, const std::string& iconFile, int width,
                                                 int height);

} // namespace stage
