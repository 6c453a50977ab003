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
    const Point inView = stage_.root() ? stage_.root()->toGlobal(point) : point;
    return {inView.x + stage_.viewPort().x, inView.y + stage_.viewPort().y};
}

void Hand::press(Point point) {
    last_ = pixel(point);
    stage_.put({Notice::Kind::Press, last_.x, last_.y});
    stage_.turn();
}

void Hand::move(Point point) {
    last_ = pixel(point);
    stage_.put({Notice::Kind::Move, last_.x, last_.y});
    stage_.turn();
}

void Hand::lift() {
    stage_.put({Notice::Kind::Lift, last_.x, last_.y});
    stage_.turn();
}

void Hand::drag(Point from, Point to, int frames) {
    press(from);
    for (int i = 1; i <= frames; ++i) {
        const double part = static_cast<double>(i) / frames;
        move({from.x + (to.x - from.x) * part, from.y + (to.y - from.y) * part});
        stage_.frame();
    }
    lift();
}

bool Hand::shows(std::string_view text) const {
    bool found = false;
    walkAll(stage_, [&](DisplayObject& object, int) {
        if (object.name() == text || object.shown().find(text) != std::string::npos) found = true;
    });
    return found;
}

void Hand::tap(std::string_view text) {
    std::string obstacle = "nothing shows it";
    std::optional<Point> place; // the topmost one that answers wins
    walkAll(stage_, [&](DisplayObject& object, int) {
        if (object.name() != text && object.shown().find(text) == std::string::npos) return;
        const Point at = middle(object);
        const bool onOverlay = &object.root() == stage_.overlay().get();
        DisplayObject& root = object.root();
        DisplayObject* const hit = root.hit(root.fromGlobal(at));
        for (DisplayObject* up = &object; up; up = up->parent()) {
            if (hit == up && up != &root) {
                place = onOverlay ? at : Point{at.x + stage_.viewPort().x, at.y + stage_.viewPort().y};
                return;
            }
        }
        obstacle = hit ? "above it lies " + typeName(*hit) + " " + hit->name() : "it cannot be touched";
    });
    if (!place) throw std::runtime_error("cannot tap \"" + std::string(text) + "\": " + obstacle + "\n" + tree());
    last_ = *place;
    stage_.put({Notice::Kind::Press, last_.x, last_.y});
    stage_.turn();
    lift();
}

void Hand::key(int code) {
    for (const auto kind : {Notice::Kind::KeyDown, Notice::Kind::KeyUp}) {
        Notice notice{kind};
        notice.code = code;
        stage_.put(notice);
    }
    stage_.turn();
}

void Hand::type(std::string_view text) {
    Notice notice{Notice::Kind::Text};
    notice.text = text;
    stage_.put(notice);
    stage_.turn();
}

void Hand::compose(std::string_view text) {
    Notice notice{Notice::Kind::Composing};
    notice.text = text;
    stage_.put(notice);
    stage_.turn();
}

void Hand::frames(int count, double seconds) {
    for (int i = 0; i < count; ++i) stage_.frame(seconds);
}

void Hand::untilIdle(double limit) {
    const auto end = std::chrono::steady_clock::now() + std::chrono::duration<double>(limit);
    do {
        if (std::chrono::steady_clock::now() > end)
            throw std::runtime_error("still busy after " + numberText(limit) + " seconds");
        stage_.turn(1);
    } while (!stage_.isIdle());
}

void Hand::until(const std::function<bool()>& holds, std::string_view what, double limit) {
    for (double time = 0; !holds(); time += 1.0 / 30) {
        if (time > limit) throw std::runtime_error("waited in vain for " + std::string(what) + "\n" + tree());
        untilIdle();
        stage_.frame();
    }
}

void Hand::savePicture(const std::string& file) {
    files::write(file, pack::writePng(stage_.picture()));
}

std::string Hand::tree() const {
    std::string text;
    walkAll(stage_, [&](DisplayObject& object, int depth) {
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
