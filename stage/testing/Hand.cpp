/*
 * Plays a user's part in tests: it finds objects by name or shown text, puts notices into the
 * stage and runs a turn to deliver them. Searches, flaw reports and the printed tree share one
 * walk over what is visible, the root's tree first and the overlay after it. Touches by text go
 * through aimAt, which confirms the place by a hit test. The place of the last press or move is
 * kept for the lift, and touches and waits are noted for the account of a failed test.
 */
#include "stage/testing/Hand.h"

#include "stage/base/numbers.h"
#include "stage/data/files.h"
#include "stage/loop/Lockstep.h"
#include "stage/pack/writer.h"
#include "stage/text/TextField.h"

#include <cxxabi.h>

#include <algorithm>
#include <chrono>
#include <cmath>
#include <cstdlib>
#include <stdexcept>
#include <typeinfo>

namespace stage::testing {
namespace {

// Shared by until, which notes a wait with it, and note, which recognises that wait by it.
constexpr const char* WAITS = "waits for";

// "game::List<game::Row>" is cut to "game::List" and then to "List". The arguments must go first,
// or the search for the last colon would end inside them. A name without a colon stays whole, as
// npos + 1 is 0.
std::string typeName(const DisplayObject& object) {
    int status = 0;
    char* const text = abi::__cxa_demangle(typeid(object).name(), nullptr, nullptr, &status);
    std::string name = text ? text : "?";
    std::free(text);
    name.resize(std::min(name.size(), name.find('<'))); // a template's arguments say little, at length
    return name.substr(name.rfind(':') + 1);
}

// In drawing order, what nobody sees left out.
void walk(DisplayObject& object, int depth, const std::function<void(DisplayObject&, int)>& visit) {
    // A hidden or disposed container takes its whole branch out of the walk.
    if (!object.visible() || object.isDisposed()) return;
    visit(object, depth);
    if (const auto* const container = dynamic_cast<const Container*>(&object)) {
        for (const auto& child : container->children()) walk(*child, depth + 1, visit);
    }
}

void walkAll(const Stage& stage, const std::function<void(DisplayObject&, int)>& visit) {
    if (stage.root()) walk(*stage.root(), 0, visit);
    walk(*stage.overlay(), 0, visit);
}

Point middle(const DisplayObject& object) {
    const Rect box = object.bounds();
    return object.toGlobal({box.x + box.width / 2, box.y + box.height / 2});
}

// An object counts as within itself.
bool isWithin(const DisplayObject& object, const DisplayObject& other) {
    return &object == &other || (object.parent() && isWithin(*object.parent(), other));
}

// One ancestor with an alpha of 0 is enough to hide it.
bool isOpaque(const DisplayObject& object) { // at least a little
    return object.alpha() > 0 && (!object.parent() || isOpaque(*object.parent()));
}

// Looks at the ancestors alone; a clip of the object's own does not count.
bool isClipped(const DisplayObject& object) {
    return object.parent() && (object.parent()->clip() || isClipped(*object.parent()));
}

// It takes touches as one thing. A container that only hears those of its children is none.
bool isControl(const DisplayObject& object) {
    const auto* const container = dynamic_cast<const Container*>(&object);
    return object.hears<TouchEvent>() && (!container || container->touchGroup() || container->clip());
}

// Along one axis, in pixels. What covers all of it is a backdrop.
bool sticksOut(double begin, double end, double first, double last) {
    // On a stage from 0 to 800, a control from 790 to 820 sticks out, one from -10 to 810 is a
    // backdrop, and one from -0.5 to 100 passes by the tolerance.
    constexpr double TOLERANCE = 1;
    if (begin <= first + TOLERANCE && end >= last - TOLERANCE) return false;
    return begin < first - TOLERANCE || end > last + TOLERANCE;
}

// Its type, name and words, and the types of what holds it.
std::string describe(DisplayObject& object) {
    std::string text = typeName(object);
    walk(object, 0, [&](DisplayObject& part, int) {
        if (!part.name().empty()) text += " \"" + part.name() + "\"";
        if (const std::string shown = part.shown(); !shown.empty()) text += " [" + shown + "]";
    });
    // Stops before the topmost object, so the root itself is not named.
    for (const DisplayObject* up = object.parent(); up && up->parent(); up = up->parent())
        text += " in " + typeName(*up);
    return text;
}

void addFlaw(std::vector<std::string>& flaws, std::string flaw, const std::vector<Hand::Meant>& meant) {
    // Both parts are required: an empty what would be found in any flaw, and an excuse without a
    // reason does not count.
    const auto excuses = [&](const Hand::Meant& it) {
        return !it.what.empty() && !it.why.empty() && flaw.find(it.what) != std::string::npos;
    };
    if (std::ranges::none_of(meant, excuses)) flaws.push_back(std::move(flaw));
}

std::string textOf(Caller caller) {
    return std::string(caller.file) + ":" + std::to_string(caller.line);
}

std::string textOf(Point point) {
    return numberText(std::round(point.x)) + "," + numberText(std::round(point.y));
}

} // namespace

void Hand::note(std::string_view does, std::string_view what, Caller caller) {
    constexpr std::size_t MOST = 10;
    const auto text = [&](std::string_view verb) {
        return textOf(caller) + ": " + std::string(verb) + " " + std::string(what);
    };
    // A step that repeats itself is told once, and so are the wait for a thing and the touch that follows.
    if (!_noted.empty() && (_noted.back() == text(does) || _noted.back() == text(WAITS))) _noted.pop_back();
    _noted.push_back(text(does));
    if (_noted.size() > MOST) _noted.pop_front();
}

// Takes a point of the root to a window pixel. If toGlobal gives x 40 and the view port begins at
// 100, the pixel is 140. Without a root the point is taken as already in the view.
Point Hand::pixel(Point point) const {
    const Point inView = _stage.root() ? _stage.root()->toGlobal(point) : point;
    return {inView.x + _stage.viewPort().x, inView.y + _stage.viewPort().y};
}

void Hand::press(Point point) {
    _last = pixel(point);
    _stage.put({Notice::Kind::Press, _last.x, _last.y});
    _stage.turn();
}

void Hand::move(Point point) {
    _last = pixel(point);
    _stage.put({Notice::Kind::Move, _last.x, _last.y});
    _stage.turn();
}

// Goes to the place of the last press or move, so a tap ends where it began.
void Hand::lift() {
    _stage.put({Notice::Kind::Lift, _last.x, _last.y});
    _stage.turn();
}

void Hand::tap(Point point, Caller caller) {
    note("taps", textOf(point), caller);
    press(point);
    lift();
}

void Hand::drag(Point from, Point to, int frames, Caller caller) {
    note("drags", textOf(from) + " to " + textOf(to), caller);
    press(from);
    // Four frames from 0 to 100 move to 25, 50, 75 and 100; the last step lands on the target
    // itself. With no frames it lifts where it pressed.
    for (int i = 1; i <= frames; ++i) {
        const double part = static_cast<double>(i) / frames;
        move({from.x + (to.x - from.x) * part, from.y + (to.y - from.y) * part});
        _stage.frame();
    }
    lift();
}

bool Hand::shows(std::string_view text) const {
    bool found = false;
    walkAll(_stage, [&](DisplayObject& object, int) {
        // A name must match as a whole, while a part of the shown text is enough. aimAt uses the
        // same rule.
        if (object.name() == text || object.shown().find(text) != std::string::npos) found = true;
    });
    return found;
}

void Hand::tap(std::string_view text, Caller caller) {
    press(text, caller);
    lift();
}

void Hand::hold(std::string_view text, double seconds, Caller caller) {
    press(text, caller);
    // Counts 30 frames to the second and rounds up: 0.51 seconds are 16 frames.
    frames(static_cast<int>(std::ceil(seconds * 30)));
    lift();
}

// Later matches lie higher and replace the aim. One that is blocked just fills in the obstacle and
// leaves an earlier aim standing, so the obstacle matters only when no aim comes back.
std::optional<Hand::Aim> Hand::aimAt(std::string_view text, std::string& obstacle) const {
    std::optional<Aim> aim; // the topmost one that answers wins
    walkAll(_stage, [&](DisplayObject& object, int) {
        if (object.name() != text && object.shown().find(text) == std::string::npos) return;
        const Point at = middle(object);
        const bool onOverlay = &object.root() == _stage.overlay().get();
        DisplayObject& root = object.root();
        // The hit test runs in the object's own tree, either the main one or the overlay, at the
        // object's middle.
        DisplayObject* const hit = root.hit(root.fromGlobal(at));
        // It answers itself, through the button that it lies on, or through a part of its own.
        if (hit && hit != &root && (isWithin(object, *hit) || isWithin(*hit, object))) {
            // Places on the overlay are window pixels already; those of the main tree lack the
            // view port's offset.
            const Point pixel = onOverlay ? at : Point{at.x + _stage.viewPort().x, at.y + _stage.viewPort().y};
            aim = {pixel, _stage.wouldTell(*hit, pixel)};
            return;
        }
        obstacle = hit ? "above it lies " + typeName(*hit) + " " + hit->name() : "it cannot be touched";
    });
    return aim;
}

// Answers for this moment and lets no frame pass, unlike press, which may wait.
bool Hand::canTap(std::string_view text) const {
    std::string obstacle;
    const std::optional<Aim> aim = aimAt(text, obstacle);
    return aim && aim->counts;
}

// Needs a root on the stage. Where nothing is hit, the root itself is asked.
bool Hand::canTap(Point point) const {
    DisplayObject* const hit = _stage.root()->hit(point);
    return _stage.wouldTell(hit ? *hit : *_stage.root(), pixel(point));
}

void Hand::press(std::string_view text, Caller caller) {
    constexpr int LONGEST_LOOK = 45; // frames
    note("touches", text, caller);
    std::string obstacle = "nothing shows it";
    std::optional<Aim> aim = aimAt(text, obstacle);
    // Aims anew after each frame, since things may move or vanish meanwhile. Only a touch that
    // would not count yet is waited for, up to 45 frames; a text that is missing or covered fails
    // at once.
    for (int looked = 0; aim && !aim->counts; aim = aimAt(text, obstacle)) {
        if (++looked > LONGEST_LOOK) {
            obstacle = "nobody would hear of it";
            aim.reset();
            break;
        }
        _stage.frame();
    }
    if (!aim) throw std::runtime_error(textOf(caller) + ": cannot tap \"" + std::string(text) + "\": " + obstacle);
    // The aim is in window pixels already, so press(Point), which would convert it again, is not
    // used.
    _last = aim->pixel;
    _stage.put({Notice::Kind::Press, _last.x, _last.y});
    _stage.turn();
}

void Hand::key(int code, Caller caller) {
    note("presses the key", std::to_string(code), caller);
    // Down and up are both queued before the one turn that delivers them.
    for (const auto kind : {Notice::Kind::KeyDown, Notice::Kind::KeyUp}) {
        Notice notice{kind};
        notice.code = code;
        _stage.put(notice);
    }
    _stage.turn();
}

void Hand::type(std::string_view text) {
    Notice notice{Notice::Kind::Text};
    notice.text = text;
    _stage.put(notice);
    _stage.turn();
}

void Hand::compose(std::string_view text) {
    Notice notice{Notice::Kind::Composing};
    notice.text = text;
    _stage.put(notice);
    _stage.turn();
}

void Hand::frames(int count, double seconds) {
    for (int i = 0; i < count; ++i) _stage.frame(seconds);
}

// Measures real time, because workers and transfers do not follow the stage's clock. At least one
// turn runs, even on an idle stage.
void Hand::untilIdle(double limit) {
    const auto end = std::chrono::steady_clock::now() + std::chrono::duration<double>(limit);
    do {
        if (std::chrono::steady_clock::now() > end)
            throw std::runtime_error("still busy after " + numberText(limit) + " seconds");
        _stage.turn(1);
    } while (!_stage.isIdle() || Lockstep::letBegin(Lockstep::Kind::Work) ||
             Lockstep::letBegin(Lockstep::Kind::Transfer));
}

void Hand::until(const std::function<bool()>& holds, std::string_view what, double limit, Caller caller) {
    note(WAITS, what, caller);
    // The condition is tested before the first step, so one that holds already costs no frame.
    // Each step counts as a thirtieth of a second, so the default limit allows about 1800. The
    // real time spent in untilIdle has its own limit.
    for (double time = 0; !holds(); time += 1.0 / 30) {
        if (time > limit) throw std::runtime_error(textOf(caller) + ": waited in vain for " + std::string(what));
        untilIdle();
        _stage.frame();
    }
}

void Hand::savePicture(const std::string& file) {
    files::write(file, pack::writePng(_stage.picture()));
}

std::vector<std::string> Hand::cutTexts(const std::vector<Meant>& meant) const {
    std::vector<std::string> found;
    walkAll(_stage, [&](DisplayObject& object, int) {
        const auto* const field = dynamic_cast<const TextField*>(&object);
        // Fully transparent texts are left out, since their lost lines could not be seen.
        if (field && field->lostLines() > 0 && isOpaque(object))
            addFlaw(found, std::to_string(field->lostLines()) + " lines are lost of " + describe(object), meant);
    });
    return found;
}

std::vector<std::string> Hand::flaws(const std::vector<Meant>& meant) const {
    std::vector<std::string> found = cutTexts(meant);
    const Rect window{0, 0, static_cast<double>(_stage.width()), static_cast<double>(_stage.height())};
    walkAll(_stage, [&](DisplayObject& object, int) {
        if (!isControl(object) || !isOpaque(object) || isClipped(object)) return;
        const Rect own = object.bounds();
        if (own.empty()) return;
        // The overlay is measured against the window, the main tree against its view port.
        const Rect area = &object.root() == _stage.overlay().get() ? window : _stage.viewPort();
        const Point a = object.toGlobal({own.x, own.y}), b = object.toGlobal({own.x + own.width, own.y + own.height});
        // Sorted by min and max, because a mirrored or turned object may swap its corners.
        const Point from{area.x + std::min(a.x, b.x), area.y + std::min(a.y, b.y)};
        const Point to{area.x + std::max(a.x, b.x), area.y + std::max(a.y, b.y)};
        // The limits are the part of the area inside the window: a view port from -50 to 850 in a
        // window of 800 gives 0 to 800. Sticking out along one axis is enough.
        if (!sticksOut(from.x, to.x, std::max(area.x, 0.0), std::min(area.x + area.width, window.width)) &&
            !sticksOut(from.y, to.y, std::max(area.y, 0.0), std::min(area.y + area.height, window.height)))
            return;
        addFlaw(found, "outside the stage, from " + textOf(from) + " to " + textOf(to) + ", is " + describe(object),
                meant);
    });
    return found;
}

std::string Hand::tree() const {
    std::string text;
    walkAll(_stage, [&](DisplayObject& object, int depth) {
        // Two spaces for each level; the overlay begins again at the margin, after the main tree.
        text += std::string(static_cast<std::size_t>(depth) * 2, ' ') + typeName(object);
        if (!object.name().empty()) text += " \"" + object.name() + "\"";
        text += " " + numberText(std::round(object.x())) + "," + numberText(std::round(object.y()));
        text += " " + numberText(std::round(object.width())) + "x" + numberText(std::round(object.height()));
        if (object.alpha() < 1) text += " alpha " + numberText(object.alpha());
        if (const std::string shown = object.shown(); !shown.empty()) text += " [" + shown + "]";
        text += "\n";
    });
    return text;
}

std::string Hand::account(const std::string& picture) {
    std::string text = "The last touches and waits:\n";
    for (const std::string& it : _noted) text += "  " + it + "\n";
    if (_stage.window()) {
        savePicture(picture);
        text += "What could be seen: " + picture + "\n";
    }
    return text + tree();
}

} // namespace stage::testing
