// What the system reports becomes what the loop delivers; the events are those that SDL would send.
#include "stage/system/Window.h"

#include "stage/loop/Touch.h"

#include <SDL.h>
#include <gtest/gtest.h>

#include <chrono>
#include <cstring>
#include <thread>

using namespace stage;
using Kind = Notice::Kind;

namespace {

// Puts events into SDL's queue as the system would and reads back what the window makes of them as
// one line of text. A test pushes its whole sequence first and then calls notices(), which also
// empties the queue for the next part.
class WindowTest : public testing::Test {
protected:
    static SDL_Event event(std::uint32_t type) {
        SDL_Event result{};
        result.type = type;
        return result;
    }
    static void mouse(std::uint32_t type, int x, int y, int button = SDL_BUTTON_LEFT) {
        SDL_Event it = event(type);
        // Motion and button events use different members of the same union, so only the one that
        // fits the type may be filled.
        if (type == SDL_MOUSEMOTION) {
            it.motion.x = x, it.motion.y = y;
        } else {
            it.button.x = x, it.button.y = y, it.button.button = static_cast<std::uint8_t>(button);
        }
        SDL_PushEvent(&it);
    }
    // SDL gives fingers as fractions of the window: 0.5, 0.5 in this window of 200 by 100 is the
    // point 100,50.
    static void finger(std::uint32_t type, int id, float x, float y) {
        SDL_Event it = event(type);
        it.tfinger.fingerId = id, it.tfinger.x = x, it.tfinger.y = y;
        SDL_PushEvent(&it);
    }
    static void windowEvent(int what) {
        SDL_Event it = event(SDL_WINDOWEVENT);
        it.window.event = static_cast<std::uint8_t>(what);
        SDL_PushEvent(&it);
    }
    static void key(std::uint32_t type, SDL_Keycode code, int held = 0) {
        SDL_Event it = event(type);
        it.key.keysym.sym = code, it.key.keysym.mod = static_cast<std::uint16_t>(held);
        SDL_PushEvent(&it);
    }

    std::string notices() {
        std::string text;
        for (const Notice& it : _window->wait(0)) {
            // Indexed by the kind's number, so the order must be that of Notice::Kind. The first
            // three are the ones with a position.
            constexpr const char* names[] = {"press", "move",  "lift",   "down",    "up",        "text",  "composing",
                                             "size",  "shown", "hidden", "exposed", "focuslost", "closed"};
            text += names[static_cast<int>(it.kind)];
            if (it.kind <= Kind::Lift)
                text += " " + std::to_string(std::lround(it.x)) + "," + std::to_string(std::lround(it.y));
            if (it.code) text += " " + std::to_string(it.code) + (it.control ? " with control" : "");
            if (!it.text.empty()) text += " " + it.text + " " + std::to_string(it.caret);
            text += "; ";
        }
        return text;
    }

    // The window is a member with an initialiser, so it is already open when this body runs.
    WindowTest() { (void)_window->wait(0); } // what comes with opening it
    std::unique_ptr<Window> _window = openWindow("test", "", 200, 100);
};

// The first finger owns the touch until it is lifted. The second finger and the mouse events in
// between are dropped, including the mouse's release, which would otherwise end the touch too
// early. Of the mouse only the left button counts.
TEST_F(WindowTest, OnePointerAtATime) {
    mouse(SDL_MOUSEMOTION, 1, 1); // nothing is pressed
    finger(SDL_FINGERDOWN, 4, 0.5F, 0.5F);
    mouse(SDL_MOUSEBUTTONDOWN, 100, 50); // the same finger once more, as some systems send it
    finger(SDL_FINGERDOWN, 5, 0.1F, 0.1F);
    finger(SDL_FINGERMOTION, 5, 0.2F, 0.2F);
    finger(SDL_FINGERMOTION, 4, 0.25F, 0.5F);
    mouse(SDL_MOUSEBUTTONUP, 100, 50);
    finger(SDL_FINGERUP, 4, 0.25F, 1);
    finger(SDL_FINGERUP, 5, 0.2F, 0.2F);
    EXPECT_EQ(notices(), "press 100,50; move 50,50; lift 50,100; ");
    mouse(SDL_MOUSEBUTTONDOWN, 3, 4, SDL_BUTTON_RIGHT);
    mouse(SDL_MOUSEBUTTONDOWN, 5, 6);
    mouse(SDL_MOUSEMOTION, 7, 8);
    mouse(SDL_MOUSEBUTTONUP, 3, 4, SDL_BUTTON_RIGHT);
    mouse(SDL_MOUSEBUTTONUP, 9, 10);
    EXPECT_EQ(notices(), "press 5,6; move 7,8; lift 9,10; ");
}

// The system reports some changes twice: minimized and hidden, shown and restored, close and quit.
// Each pair gives one notice. The lift comes before "hidden" at the last known place, and the
// button's real release afterwards adds no second one.
TEST_F(WindowTest, HidingEndsTheTouchAndIsToldOnce) {
    mouse(SDL_MOUSEBUTTONDOWN, 5, 6);
    windowEvent(SDL_WINDOWEVENT_FOCUS_LOST);
    windowEvent(SDL_WINDOWEVENT_MINIMIZED);
    windowEvent(SDL_WINDOWEVENT_HIDDEN);
    mouse(SDL_MOUSEBUTTONUP, 5, 6);
    windowEvent(SDL_WINDOWEVENT_SHOWN);
    windowEvent(SDL_WINDOWEVENT_EXPOSED);
    windowEvent(SDL_WINDOWEVENT_RESTORED);
    windowEvent(SDL_WINDOWEVENT_CLOSE);
    SDL_Event quit = event(SDL_QUIT);
    SDL_PushEvent(&quit);
    EXPECT_EQ(notices(), "press 5,6; focuslost; lift 5,6; hidden; shown; exposed; closed; ");
}

TEST_F(WindowTest, KeysAndTexts) {
    // Escape and the back key of a device arrive as the same code.
    for (const SDL_Keycode code : {SDLK_ESCAPE, SDLK_AC_BACK}) key(SDL_KEYDOWN, code);
    key(SDL_KEYUP, SDLK_v, KMOD_LCTRL);
    SDL_Event typed = event(SDL_TEXTINPUT), composing = event(SDL_TEXTEDITING), longer = event(SDL_TEXTEDITING_EXT);
    std::strcpy(typed.text.text, "漢");
    std::strcpy(composing.edit.text, "か𠮷な");
    // The caret is told in UTF-16 units: one for the first character and two for the second make
    // 3.
    composing.edit.start = 2; // characters; the second takes two units
    // SDL leaves it to the receiver to free this longer text, so it has to come from SDL's own
    // allocation.
    longer.editExt.text = SDL_strdup("ながいよみ");
    longer.editExt.start = 5;
    for (SDL_Event* const it : {&typed, &composing, &longer}) SDL_PushEvent(it);
    EXPECT_EQ(notices(), "down 16777238; down 16777238; up 118 with control; text 漢 0; composing か𠮷な 3; "
                         "composing ながいよみ 5; ");
}

// A wake ends the wait early and brings no notice. The waits would last 20 seconds, so staying
// under 10 shows that they were woken and did not run out.
TEST_F(WindowTest, WakesFromAnotherThread) {
    const auto start = std::chrono::steady_clock::now();
    std::thread other([this] {
        std::this_thread::sleep_for(std::chrono::milliseconds(20));
        for (int i = 0; i < 100'000; ++i) _window->wake(); // more than the system's queue would hold
    });
    EXPECT_TRUE(_window->wait(20'000).empty());
    EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(10));
    // Joined before the rest is cleared, so no late wake can end the second wait in place of the
    // one sent below.
    other.join();
    (void)_window->wait(0);
    // Sent before the wait begins: it must not be lost, and the flood before must not have left
    // waking stuck.
    _window->wake();
    EXPECT_TRUE(_window->wait(20'000).empty());
    EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(10));
}

} // namespace
