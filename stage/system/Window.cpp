/*
 * Turns SDL's event queue into a list of notices, with pointer places in drawable pixels. A wait
 * drains the queue, the take overloads sort the events and append to one shared list, and that
 * list goes to the caller. Between waits the window remembers which pointer is down, whether it is
 * shown and how many pixels make a unit. This state has no lock, so it belongs to the thread that
 * waits; wake touches just an atomic flag and SDL's queue.
 */
#include "stage/system/Window.h"

#include "stage/base/text16.h"
#include "stage/loop/Touch.h"

#include <SDL.h>
#include <SDL_image.h>

#include <algorithm>
#include <atomic>
#include <cmath>
#include <optional>
#include <stdexcept>

namespace stage {
namespace {

using Kind = Notice::Kind;

// Escape and the back key of a phone arrive as one code, so the receiver handles both alike.
int codeOf(SDL_Keycode key) {
    return key == SDLK_ESCAPE || key == SDLK_AC_BACK ? BACK_KEY : key;
}

class SdlWindow final : public Window {
public:
    SdlWindow(const std::string& title, const std::string& iconFile, int width, int height) {
        // Each finger would come a second time as a mouse, and each mouse as a finger.
        SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
        SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
        // With this hint SDL may send long compositions as SDL_TEXTEDITING_EXT, which take handles
        // beside the plain event.
        SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");
        SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0"); // the desktop keeps pictures from tearing
        loadDriver();
        // The driver outlives a window, so events meant for an earlier one may still be queued; a
        // leftover SDL_QUIT would close the new window at once.
        SDL_FlushEvents(SDL_FIRSTEVENT, SDL_LASTEVENT);
        _window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height,
                                   SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
        if (!_window) fail();
        // A picture that cannot be loaded is passed over. SDL keeps its own copy of the icon, so
        // the surface can go right away.
        if (SDL_Surface* const icon = IMG_Load(iconFile.c_str())) {
            SDL_SetWindowIcon(_window, icon);
            SDL_FreeSurface(icon);
        }
        SDL_StopTextInput(); // SDL starts with text input on
        measure();
    }
    ~SdlWindow() override { SDL_DestroyWindow(_window); }
    SdlWindow(const SdlWindow&) = delete;
    SdlWindow& operator=(const SdlWindow&) = delete;

    std::vector<Notice> wait(double milliseconds) override {
        _notices.clear();
        // 0.2 becomes 1, while 0 or less just polls. The upper bound keeps the cast within int.
        SDL_Event event;
        // Whole milliseconds, rounded up: a turn that comes a little too early would only wait again.
        const int longest = static_cast<int>(std::ceil(std::clamp(milliseconds, 0.0, 1e6)));
        if (longest > 0 ? SDL_WaitEventTimeout(&event, longest) : SDL_PollEvent(&event)) {
            do {
                take(event);
            } while (SDL_PollEvent(&event));
        }
        return std::move(_notices);
    }

    void wake() override {
        // The exchange lets a single caller through when several threads wake at once.
        if (_woken.exchange(true)) return; // one such event is enough
        SDL_Event event{};
        event.type = SDL_USEREVENT;
        // Without an event in the queue nobody would clear the flag, and later calls would be
        // swallowed.
        if (SDL_PushEvent(&event) != 1) _woken = false;
    }

    [[nodiscard]] int width() const override { return _width; }
    [[nodiscard]] int height() const override { return _height; }
    [[nodiscard]] void* handle() const override { return _window; }

    // SDL wants window units: at 2 pixels a unit, x 300 becomes 150. The place is set even when
    // input is already on, so that the candidate window can follow the caret.
    void startTextInput(double x, double y, double width, double height) override {
        const SDL_Rect place{static_cast<int>(x / _scale), static_cast<int>(y / _scale),
                             static_cast<int>(width / _scale), static_cast<int>(height / _scale)};
        SDL_SetTextInputRect(&place);
        if (!SDL_IsTextInputActive()) SDL_StartTextInput();
    }
    void stopTextInput() override { SDL_StopTextInput(); }

private:
    [[noreturn]] static void fail() { throw std::runtime_error(std::string("no window: ") + SDL_GetError()); }

    // Stays loaded when the window goes: loading takes most of the time that a window needs, and each unloading loses
    // some of the driver's memory.
    static void loadDriver() {
        if (SDL_WasInit(SDL_INIT_VIDEO)) return;
        if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) fail();
        // Where no display answers the library draws off screen by itself, and nobody would ever see the game.
        if (SDL_GetCurrentVideoDriver() == std::string_view("offscreen") && !SDL_GetHint(SDL_HINT_VIDEODRIVER)) {
            // Undone before throwing, or the next attempt would find the subsystem running and
            // skip this check.
            SDL_QuitSubSystem(SDL_INIT_VIDEO);
            throw std::runtime_error("no window: no display answers. SDL_VIDEODRIVER=offscreen draws without one");
        }
        // These take effect when a window is created, so they must be set before SDL_CreateWindow.
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 2);
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
        SDL_GL_LoadLibrary(nullptr);
    }

    // A window 800 units wide with 1600 pixels gives a scale of 2, used for both axes. A width of
    // zero falls back to 1, since startTextInput divides by it.
    void measure() {
        int units = 1;
        SDL_GetWindowSize(_window, &units, nullptr);
        SDL_GL_GetDrawableSize(_window, &_width, &_height);
        _scale = units > 0 && _width > 0 ? static_cast<double>(_width) / units : 1;
    }

    void add(Kind kind, double x = 0, double y = 0) { _notices.push_back({.kind = kind, .x = x, .y = y}); }

    // One pointer at a time, mouse or finger; the others are ignored until it is lifted.
    void point(Kind kind, std::int64_t pointer, double x, double y) {
        // A press needs that no pointer is down; a move or lift must come from the one that is. An
        // empty _pointer equals no number, so a mouse moving without its button gives no notice.
        if (kind == Kind::Press ? _pointer.has_value() : _pointer != pointer) return;
        _pointer = kind == Kind::Lift ? std::nullopt : std::optional(pointer);
        _x = x, _y = y;
        add(kind, x, y);
    }

    void key(Kind kind, const SDL_KeyboardEvent& event) {
        Notice notice{.kind = kind, .code = codeOf(event.keysym.sym)};
        notice.control = event.keysym.mod & KMOD_CTRL;
        _notices.push_back(std::move(notice));
    }

    // Turns a caret counted in characters into 16-bit units. For an "a" and an emoji with start 2,
    // at stops at byte 5 and the caret is 3. A start beyond the text ends at its end.
    void composing(const char* text, int start) {
        Notice notice{.kind = Kind::Composing, .text = text};
        std::size_t at = 0; // the system counts characters
        for (int i = 0; i < start && at < notice.text.size(); ++i) (void)nextCodePoint(notice.text, at);
        notice.caret = static_cast<int>(length16(std::string_view(notice.text).substr(0, at)));
        _notices.push_back(std::move(notice));
    }

    void show(bool shown) {
        // SDL may report one change by several events, such as shown and then restored; the first
        // one counts.
        if (_shown == shown) return;
        _shown = shown;
        if (!shown && _pointer) point(Kind::Lift, *_pointer, _x, _y); // the release would go to another window
        add(shown ? Kind::Shown : Kind::Hidden);
    }

    void take(const SDL_WindowEvent& event) {
        switch (event.event) {
        case SDL_WINDOWEVENT_SIZE_CHANGED:
            // Measured first, so that the notice, width() and the pointer events after it agree on
            // the new size.
            measure();
            add(Kind::Resized, _width, _height);
            break;
        case SDL_WINDOWEVENT_EXPOSED:
            add(Kind::Exposed);
            break;
        case SDL_WINDOWEVENT_SHOWN:
        case SDL_WINDOWEVENT_RESTORED:
        case SDL_WINDOWEVENT_MAXIMIZED:
            show(true);
            break;
        case SDL_WINDOWEVENT_HIDDEN:
        case SDL_WINDOWEVENT_MINIMIZED:
            show(false);
            break;
        case SDL_WINDOWEVENT_FOCUS_LOST:
            add(Kind::FocusLost);
            break;
        }
    }

    void take(const SDL_Event& event) {
        // Shares _pointer with SDL's finger ids.
        constexpr std::int64_t mouse = -1;
        const auto finger = [&](Kind kind) {
            // SDL gives fingers as fractions of the window: 0.5 of 1600 pixels is 800.
            point(kind, event.tfinger.fingerId, double{event.tfinger.x} * _width, double{event.tfinger.y} * _height);
        };
        switch (event.type) {
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP:
            if (event.button.button != SDL_BUTTON_LEFT) break;
            point(event.type == SDL_MOUSEBUTTONDOWN ? Kind::Press : Kind::Lift, mouse, event.button.x * _scale,
                  event.button.y * _scale);
            break;
        case SDL_MOUSEMOTION:
            point(Kind::Move, mouse, event.motion.x * _scale, event.motion.y * _scale);
            break;
        case SDL_FINGERDOWN:
            finger(Kind::Press);
            break;
        case SDL_FINGERMOTION:
            finger(Kind::Move);
            break;
        case SDL_FINGERUP:
            finger(Kind::Lift);
            break;
        case SDL_KEYDOWN:
            key(Kind::KeyDown, event.key);
            break;
        case SDL_KEYUP:
            key(Kind::KeyUp, event.key);
            break;
        case SDL_TEXTINPUT:
            _notices.push_back({.kind = Kind::Text, .text = event.text.text});
            break;
        case SDL_TEXTEDITING:
            composing(event.edit.text, event.edit.start);
            break;
        case SDL_TEXTEDITING_EXT:
            composing(event.editExt.text, event.editExt.start);
            // SDL leaves this text to the receiver to free; composing has copied it by now.
            SDL_free(event.editExt.text);
            break;
        case SDL_WINDOWEVENT:
            take(event.window);
            break;
        case SDL_QUIT: // also after the only window was closed
            add(Kind::Closed);
            break;
        case SDL_USEREVENT:
            // Cleared before the notices are handed out, so a wake during their delivery queues a
            // new event and ends the next wait.
            _woken = false;
            break;
        }
    }

    SDL_Window* _window = nullptr;
    std::atomic<bool> _woken = false;
    std::vector<Notice> _notices;
    // The pointer that is down; empty when none is.
    std::optional<std::int64_t> _pointer;
    // Its last place, kept for the lift that show makes up when the window disappears.
    double _x = 0, _y = 0; // of the pointer
    int _width = 0, _height = 0;
    double _scale = 1; // pixels for one unit of the window
    bool _shown = true;
};

} // namespace

std::unique_ptr<Window> openWindow(const std::string& title, const std::string& iconFile, int width, int height) {
    return std::make_unique<SdlWindow>(title, iconFile, width, height);
}

} // namespace stage
