#include "stage/testing/Hand.h"

#include "stage/base/numbers.h"
#include "stage/data/files.h"
#include "stage/pack/writer.h"

#include <cxxabi.h>

#include <chrono>
#include <cstdlib>
#include <stdexcept>
#include <typeinfo>

namespace stage::testing {
namespace {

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

} // namespace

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

void Hand::lift() {
    _stage.put({Notice::Kind::Lift, _last.x, _last.y});
    _stage.turn();
}

void Hand::drag(Point from, Point to, int frames) {
    press(from);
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
        if (object.name() == text || object.shown().find(text) != std::string::npos) found = true;
    });
    return found;
}

void Hand::tap(std::string_view text) {
    std::string obstacle = "nothing shows it";
    std::optional<Point> place; // the topmost one that answers wins
    walkAll(_stage, [&](DisplayObject& object, int) {
        if (object.name() != text && object.shown().find(text) == std::string::npos) return;
        const Point at = middle(object);
        const bool onOverlay = &object.root() == _stage.overlay().get();
        DisplayObject& root = object.root();
        DisplayObject* const hit = root.hit(root.fromGlobal(at));
        for (DisplayObject* up = &object; up; up = up->parent()) {
            if (hit == up && up != &root) {
                place = onOverlay ? at : Point{at.x + _stage.viewPort().x, at.y + _stage.viewPort().y};
                return;
            }
        }
        obstacle = hit ? "above it lies " + typeName(*hit) + " " + hit->name() : "it cannot be touched";
    });
    if (!place) throw std::runtime_error("cannot tap \"" + std::string(text) + "\": " + obstacle + "\n" + tree());
    _last = *place;
    _stage.put({Notice::Kind::Press, _last.x, _last.y});
    _stage.turn();
    lift();
}

void Hand::key(int code) {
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

void Hand::untilIdle(double limit) {
    const auto end = std::chrono::steady_clock::now() + std::chrono::duration<double>(limit);
    do {
        if (std::chrono::steady_clock::now() > end)
            throw std::runtime_error("still busy after " + numberText(limit) + " seconds");
        _stage.turn(1);
    } while (!_stage.isIdle());
}

void Hand::until(const std::function<bool()>& holds, std::string_view what, double limit) {
    for (double time = 0; !holds(); time += 1.0 / 30) {
        if (time > limit) throw std::runtime_error("waited in vain for " + std::string(what) + "\n" + tree());
        untilIdle();
        _stage.frame();
    }
}

void Hand::savePicture(const std::string& file) {
    files::write(file, pack::writePng(_stage.picture()));
}

std::string Hand::tree() const {
    std::string text;
    walkAll(_stage, [&](DisplayObject& object, int depth) {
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

} // namespace stage::testing
