// A hand for tests: touches and keys by script, frames stepped, results waited for, pictures taken.
#pragma once

#include "stage/Stage.h"
#include "stage/loop/Touch.h"

#include <deque>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace stage::testing {

// Where a function is called that ends in `Caller caller = {}`. A helper takes one, too, and passes it on.
struct Caller {
    const char* file = __builtin_FILE();
    int line = __builtin_LINE();
};

class Hand final {
public:
    explicit Hand(Stage& stage) : _stage(stage) {}

    // Places are points of the main tree's root, as the player sees them. Each call is delivered before it returns.
    void press(Point point);
    void move(Point point);
    void lift();
    void tap(Point point, Caller caller = {});
    void drag(Point from, Point to, int frames, Caller caller = {}); // in even steps, one a frame, then lifts

    // Presses and lifts in the middle of the topmost touchable thing that shows this text or has this name. Throws when
    // nothing does or when something else lies above it. As people do, it looks first: it lets frames pass until the
    // touch counts.
    void tap(std::string_view text, Caller caller = {});
    void press(std::string_view text, Caller caller = {});                    // the same, and the finger stays down
    void hold(std::string_view text, double seconds = 1, Caller caller = {}); // with frames between press and lift
    [[nodiscard]] bool shows(std::string_view text) const;                    // the same, visible anywhere on the stage
    [[nodiscard]] bool canTap(std::string_view text) const;                   // and it would count
    [[nodiscard]] bool canTap(Point point) const;                             // whatever lies there would hear of it

    void key(int code, Caller caller = {}); // down and up
    void type(std::string_view text);
    void compose(std::string_view text); // by the input method, not yet committed

    void frames(int count, double seconds = 1.0 / 30);
    // Turns until loads, requests and workers have ended; throws after the limit, in real seconds.
    void untilIdle(double limit = 120);
    // Steps frames until it holds, waiting for real work between them; throws after the limit of stage time.
    void until(const std::function<bool()>& holds, std::string_view what, double limit = PATIENCE, Caller caller = {});
    static constexpr double PATIENCE = 60;

    void savePicture(const std::string& file); // PNG; folders are made

    // A flaw that is none: a part of its description, such as a type, a name or some of the text, and the reason.
    struct Meant {
        std::string what, why;
    };
    // What a picture should not show, one line each: visible texts that have lost lines to their boxes, and controls
    // that reach out of the visible stage. Those in a clipped list, and those that span the whole stage, may.
    [[nodiscard]] std::vector<std::string> flaws(const std::vector<Meant>& meant = {}) const;
    [[nodiscard]] std::vector<std::string> cutTexts(const std::vector<Meant>& meant = {}) const; // only the former

    // The tree as text, one object a line: type, name, place, what it shows.
    [[nodiscard]] std::string tree() const;
    // For a test that has failed: the last ten touches and waits of this hand with their lines, and the tree. The
    // picture is saved when the stage is drawn.
    [[nodiscard]] std::string account(const std::string& picture);

private:
    void note(std::string_view does, std::string_view what, Caller caller);
    [[nodiscard]] Point pixel(Point point) const;
    struct Aim {
        Point pixel;
        bool counts; // a press there would be told now
    };
    [[nodiscard]] std::optional<Aim> aimAt(std::string_view text, std::string& obstacle) const;

    Stage& _stage;
    Point _last;
    std::deque<std::string> _noted;
};

} // namespace stage::testing
