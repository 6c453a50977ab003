/*
 * Poses a figure of bones and slots from a shared rig and plays its motions. An advance runs time
 * through move(), which notes starts, labels and ends, moves the slots' armatures and then calls
 * pose(); after that the notes go out as events. pose() works from the rest pose: keys are
 * applied, bones placed from parent to child, and then the slots pass the result to their display
 * objects. Starting or stopping raises _changes, by which a running advance sees that its
 * remaining notes are out of date.
 */
#include "stage/skeletal/Armature.h"

#include "stage/base/Retired.h"
#include "stage/base/delivery.h"
#include "stage/base/numbers.h"
#include "stage/display/Image.h"
#include "stage/render/Painter.h"
#include "stage/skeletal/Rig.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <set>

namespace stage {

using skeletal::Rig;
using skeletal::SlotKey;
using skeletal::Transform;

namespace {

// Frames of a thirtieth add up to a little more or less than the length of a motion.
constexpr double TINY = 1e-9;

template <class Key> struct Between {
    const Key& before;
    const Key& after;
    double part; // of the way
};

// Finds the keys on both sides of a moment and the way between them: with keys at 0, 0.5 and 1, a
// time of 0.75 gives the second, the third and 0.5. The keys must be sorted, not empty, and
// outlive the result, which refers to them. Before the first key and after the last one, that key
// holds.
template <class Key> Between<Key> keysAt(const std::vector<Key>& keys, double time) {
    const auto next = std::upper_bound(keys.begin(), keys.end(), time + TINY,
                                       [](double moment, const Key& key) { return moment < key.time; });
    if (next == keys.begin()) return {*next, *next, 0};
    const Key& before = *(next - 1);
    if (next == keys.end()) return {before, before, 0};
    // A time just short of a key already counts as having reached it, which would make the part
    // slightly negative.
    return {before, *next, std::max(0.0, (time - before.time) / (next->time - before.time))};
}

double mix(double from, double to, double part) {
    return from + (to - from) * part;
}

// Works on the three low bytes. The mixer has to stay within 0 and 255, or a channel would spill
// into the next.
template <class Mix> std::uint32_t eachChannel(std::uint32_t a, std::uint32_t b, Mix mixChannels) {
    std::uint32_t color = 0;
    for (int shift = 0; shift < 24; shift += 8) {
        const double channel = mixChannels(a >> shift & 0xFF, b >> shift & 0xFF);
        color |= static_cast<std::uint32_t>(std::lround(channel)) << shift;
    }
    return color;
}

std::uint32_t mixColors(std::uint32_t from, std::uint32_t to, double part) {
    if (from == to) return from;
    return eachChannel(from, to, [part](double a, double b) { return mix(a, b, part); });
}

} // namespace

// Stays in its place when it shows nothing, so that a bone's point can always be asked for.
class Armature::Slot::Picture final : public Image {
public:
    Picture() : Image(nullptr) {}

    void show(const Rig::Look& look) {
        setTexture(look.texture);
        setArea(look.texture ? look.texture->width() : 0, look.texture ? look.texture->height() : 0);
        setPivot(look.pivot.x, look.pivot.y);
    }

    [[nodiscard]] std::optional<Rect> content() const override { return texture() ? Image::content() : std::nullopt; }
    void draw(Painter& painter, const DrawState& state) override {
        if (texture()) Image::draw(painter, state);
    }
};

// The name points into the rig, which the armature holds, so it stays good until the events are
// sent.
struct Armature::Happening {
    enum { Started, Label, Complete } kind;
    const std::string* name;
};

// Bones and slots point at each other, and a slot finds its number by its address, so both lists
// must keep the size they get here. With no motion set yet, the last step shows the rest pose.
Armature::Armature(std::shared_ptr<const Rig> rig)
    : _rig(std::move(rig)), _bones(_rig->bones.size()), _slots(_rig->slots.size()) {
    setName(_rig->name);
    for (std::size_t i = 0; i < _bones.size(); ++i) {
        _bones[i]._armature = this;
        _bones[i]._name = &_rig->bones[i].name;
    }
    for (std::size_t i = 0; i < _slots.size(); ++i) {
        const Rig::Slot& data = _rig->slots[i];
        Slot& slot = _slots[i];
        slot._armature = this;
        slot._name = &data.name;
        slot._bone = &_bones[data.bone];
        slot._bone->_slots.push_back(&slot);
        if (data.child) slot._child = make<Armature>(data.child);
        slot._picture = make<Slot::Picture>();
        slot._shown = addChild(slot._picture);
    }
    pose();
}

Armature::~Armature() = default;

int Armature::find(std::string_view motion) const {
    const auto& all = _rig->motions;
    const auto found = std::find_if(all.begin(), all.end(), [&](const Rig::Motion& it) { return it.name == motion; });
    return found == all.end() ? -1 : static_cast<int>(found - all.begin());
}

int Armature::known(std::string_view motion) const {
    const int found = find(motion);
    if (found < 0) {
        // Shared by the armatures, so the same text is told once, however often the motion is
        // asked for.
        static std::set<std::string> told;
        const std::string text = name() + "\" has no motion \"" + std::string(motion);
        if (told.insert(text).second) std::fprintf(stderr, "the armature \"%s\"\n", text.c_str());
    }
    return found;
}

void Armature::play(std::string_view motion) {
    const int found = isDisposed() ? -1 : known(motion);
    if (found < 0) return;
    start(found, State::Playing);
    playAlong(_rig->motions[found].name, State::Playing);
}

void Armature::stopAt(std::string_view motion) {
    const int found = isDisposed() ? -1 : known(motion);
    if (found < 0) return;
    start(found, State::Stopped);
    playAlong(_rig->motions[found].name, State::Stopped);
}

void Armature::stop() {
    // Counts even when nothing was playing, so that a handler that stops the armature silences the
    // rest of the advance.
    ++_changes;
    if (_state == State::Playing) _state = State::Stopped;
    for (const Slot& it : _slots) {
        if (it._child) it._child->stop();
    }
}

// Puts a motion at its first moment and shows it. It clears the mark for an own motion, so
// playAlong() has to set that afterwards.
void Armature::start(int motion, State state) {
    _motion = motion;
    _state = state;
    _time = 0;
    _rounds = 0;
    _nextLabel = 0;
    ++_changes;
    _started = state == State::Playing;
    _playsOwnMotion = false;
    pose();
}

// Hands a motion down through the slots' armatures. One that lacks it begins its first motion, or
// goes on undisturbed if that is already running or complete: when the parent plays walk and then
// run, a child that has just blink starts it once. An armature without motions keeps its pose, yet
// the name still goes on to its own slots.
void Armature::playAlong(const std::string& motion, State state) {
    for (const Slot& slot : _slots) {
        if (!slot._child) continue;
        Armature& child = *slot._child;
        const int found = child.find(motion);
        const bool moves = child._state == State::Playing || child._state == State::Complete;
        if (found >= 0) {
            child.start(found, state);
        } else if (state == State::Playing && moves && (child._playsOwnMotion || child._motion == 0)) {
            child._playsOwnMotion = true;
        } else if (!child._rig->motions.empty()) {
            child.start(0, state);
            child._playsOwnMotion = true;
        }
        child.playAlong(motion, state);
    }
}

std::vector<std::string> Armature::motions() const {
    std::vector<std::string> names;
    for (const Rig::Motion& it : _rig->motions) names.push_back(it.name);
    return names;
}

bool Armature::has(std::string_view motion) const {
    return find(motion) >= 0;
}

const std::string& Armature::motion() const {
    static const std::string none;
    return _motion < 0 ? none : _rig->motions[_motion].name;
}

bool Armature::isComplete() const {
    return _state == State::Idle || _state == State::Complete;
}

Armature::Bone* Armature::bone(std::string_view name) {
    const auto found = std::find_if(_bones.begin(), _bones.end(), [&](const Bone& it) { return it.name() == name; });
    return found == _bones.end() ? nullptr : &*found;
}

Armature::Slot* Armature::slot(std::string_view name) {
    const auto found = std::find_if(_slots.begin(), _slots.end(), [&](const Slot& it) { return it.name() == name; });
    return found == _slots.end() ? nullptr : &*found;
}

// A transparent figure is put together first, since its limbs overlap. Lights need no such care.
void Armature::draw(Painter& painter, const DrawState& state) {
    // Above this, alpha rounds to 255 in eight bits: 0.999 makes 254.7.
    constexpr double OPAQUE = 1 - 0.5 / 255;
    const auto covers = [](const std::shared_ptr<DisplayObject>& limb) {
        return limb->visible() && limb->alpha() > 0 && limb->blend() == Blend::Normal && !limb->bounds().empty();
    };
    const bool isLimb = state.smooth; // in a slot of another figure, which asks for that below
    const bool isGroup =
        !isLimb && state.alpha < OPAQUE && state.blend == Blend::Normal && std::ranges::any_of(children(), covers);
    DrawState inner = state;
    inner.smooth = true; // limbs that moved by whole pixels would tremble against each other
    if (!isGroup) return Container::draw(painter, inner);
    // The group gets the alpha as a whole; limbs that kept it too would be faded twice.
    inner.alpha = 1;
    painter.pushGroup(state);
    Container::draw(painter, inner);
    painter.popGroup();
}

void Armature::advance(double seconds) {
    if (isDisposed()) return;
    std::vector<Happening> happenings;
    move(std::max(0.0, orZero(seconds)), &happenings);
    if (happenings.empty()) return;

    // A handler may let go of the last other owner while the loop still needs the armature.
    const std::shared_ptr<DisplayObject> kept = shared_from_this();
    // Read after move(), which counts a change itself when one motion follows another.
    const unsigned changes = _changes;
    for (const Happening& it : happenings) {
        if (isDisposed() || _changes != changes) return;
        deliver(Delivery::Animation, [&] {
            switch (it.kind) {
            case Happening::Started:
                return dispatch(MotionStarted{{}, *it.name});
            case Happening::Label:
                return dispatch(MotionLabel{{}, *it.name});
            case Happening::Complete:
                return dispatch(MotionComplete{});
            }
        });
    }
}

// The slots' armatures tell nothing, so they pass no list.
void Armature::move(double seconds, std::vector<Happening>* happenings) {
    const auto tell = [&](const Happening& it) {
        if (happenings) happenings->push_back(it);
    };
    const auto moveChildren = [&](double time) {
        for (const Slot& it : _slots) {
            if (it._child) it._child->move(time, nullptr);
        }
    };
    // The loop may end in Complete, and the last pose still has to be shown then.
    const bool moves = _state == State::Playing;
    double passed = 0; // since the slots' armatures moved
    // A turn goes to the end of a round or uses up the step. In an endless motion of 1 second at
    // 0.9, a step of 0.3 first takes 0.1 to the end, then 0.2 from the beginning.
    while (_state == State::Playing) {
        const Rig::Motion& motion = _rig->motions[_motion];
        if (std::exchange(_started, false)) tell({Happening::Started, &motion.name});
        const double rest = motion.seconds - _time;
        const bool ends = seconds > rest - TINY;
        const double step = ends ? rest : seconds;
        _time += step;
        passed += step;
        seconds = std::max(0.0, seconds - step);
        // Labels must be in order of time. One at the very end is told before the round starts
        // over.
        for (; _nextLabel < motion.labels.size() && motion.labels[_nextLabel].time < _time + TINY; ++_nextLabel) {
            tell({Happening::Label, &motion.labels[_nextLabel].name});
        }
        if (!ends) break;
        // Zero plays means without end. With three, the first two ends start over and the third
        // goes on below.
        if (motion.plays == 0 || ++_rounds < motion.plays) {
            _time = 0;
            _nextLabel = 0;
        } else if (motion.next >= 0) {
            // The slots' armatures get the time up to this moment first, since playAlong() may
            // restart them; given later, it would carry them too far into the new motion.
            moveChildren(std::exchange(passed, 0.0));
            start(motion.next, State::Playing);
            playAlong(this->motion(), State::Playing);
        } else {
            _state = State::Complete;
            tell({Happening::Complete, &motion.name});
        }
    }
    // When this armature stands still or has just completed, the remaining time still goes to the
    // slots' armatures, which may have motions of their own.
    moveChildren(passed + seconds);
    if (moves) pose();
}

// Starts from the rest pose at each call, so nothing adds up from frame to frame. Slots are shown
// last, since they read the finished places of their bones.
void Armature::pose() {
    for (std::size_t i = 0; i < _bones.size(); ++i) {
        const Transform& rest = _rig->bones[i].rest;
        Bone& it = _bones[i];
        it._x = rest.x, it._y = rest.y, it._rotation = rest.rotation;
        it._scaleX = rest.scaleX * it._offsetScaleX, it._scaleY = rest.scaleY * it._offsetScaleY;
    }
    for (std::size_t i = 0; i < _slots.size(); ++i) {
        const SlotKey& rest = _rig->slots[i].rest;
        _slots[i]._next = {rest.display, rest.alpha, rest.color};
    }
    if (_motion >= 0) followKeys();
    hangTogether();
    for (Slot& it : _slots) it.show(it._next);
}

// Bone keys are offsets from the rest pose: with a rest x of 10 and keys of 0 and 4, halfway gives
// 12. Slot keys replace the rest values instead.
void Armature::followKeys() {
    const Rig::Motion& motion = _rig->motions[_motion];
    for (const auto& [target, keys] : motion.bones) {
        const auto [before, after, part] = keysAt(keys, _time);
        const Transform &a = before.offset, &b = after.offset;
        Bone& it = _bones[target];
        it._x += mix(a.x, b.x, part);
        it._y += mix(a.y, b.y, part);
        it._rotation += mix(a.rotation, b.rotation, part);
        it._scaleX *= mix(a.scaleX, b.scaleX, part);
        it._scaleY *= mix(a.scaleY, b.scaleY, part);
    }
    for (const auto& [target, keys] : motion.slots) {
        const auto [before, after, part] = keysAt(keys, _time);
        // The display switches at its key, while alpha and color glide.
        _slots[target]._next = {before.display, mix(before.alpha, after.alpha, part),
                                mixColors(before.color, after.color, part)};
    }
}

// From each bone's place on its parent to its place in the armature. Parents come first.
void Armature::hangTogether() {
    for (std::size_t i = 0; i < _bones.size(); ++i) {
        if (_rig->bones[i].parent < 0) continue;
        const Bone& parent = _bones[static_cast<std::size_t>(_rig->bones[i].parent)];
        Bone& it = _bones[i];
        // With a parent at 100, 50, turned by a quarter and twice as wide, a child 10 along its x
        // axis is first stretched to 20, then turned to 100, 70.
        const double x = it._x * parent._scaleX, y = it._y * parent._scaleY;
        const double cos = std::cos(parent._rotation), sin = std::sin(parent._rotation);
        it._x = parent._x + cos * x - sin * y;
        it._y = parent._y + sin * x + cos * y;
        it._rotation += parent._rotation;
    }
}

void Armature::Slot::show(const Look& look) {
    // Taken over first, as choose() and tint() read the look from the member.
    const Look before = std::exchange(_look, look);
    if (before.display != look.display) choose();
    if (before.color != look.color) tint();
    _shown->setPosition(_bone->_x, _bone->_y);
    _shown->setRotation(_bone->_rotation);
    _shown->setScaleX(_bone->_scaleX);
    _shown->setScaleY(_bone->_scaleY);
    _shown->setAlpha(look.alpha);
    if (_shown != _replacement) _shown->setTouchable(look.alpha > 0); // nobody means a piece that cannot be seen
}

void Armature::Bone::setOffsetScale(double x, double y) {
    _offsetScaleX = orZero(x);
    _offsetScaleY = orZero(y);
    if (!_armature->isDisposed()) _armature->pose();
}

void Armature::Slot::setDisplay(std::shared_ptr<DisplayObject> display) {
    if (_armature->isDisposed()) return;
    _replacement = std::move(display);
    // The pose calls this just when the display number changes, so a new replacement needs it
    // here; the pose then gives the object its place and alpha.
    choose();
    _armature->pose();
}

// Replaces the slot's display object by the one that is to be shown now.
void Armature::Slot::choose() {
    const auto index = static_cast<std::size_t>(this - _armature->_slots.data());
    const std::vector<Rig::Look>& looks = _armature->_rig->slots[index].looks;
    // A number outside the looks, such as -1, shows the empty picture. A look without a texture
    // stands for the slot's armature.
    const bool any = _look.display >= 0 && static_cast<std::size_t>(_look.display) < looks.size();
    const Rig::Look look = any ? looks[static_cast<std::size_t>(_look.display)] : Rig::Look{};
    std::shared_ptr<DisplayObject> wanted = _picture;
    if (_replacement) {
        wanted = _replacement;
    } else if (any && !look.texture) {
        wanted = _child;
    } else {
        _picture->show(look);
    }
    if (wanted == _shown) return;
    // The new object goes in at the old one's place and pushes it up by one, so the order of the
    // slots holds. If the old one is no longer a child, the slot's own number serves.
    const int place = _armature->childIndex(*_shown);
    _armature->addChildAt(wanted, place < 0 ? index : static_cast<std::size_t>(place));
    const std::shared_ptr<DisplayObject> old = std::exchange(_shown, wanted);
    _armature->removeChild(*old);
    wanted->setBlend(_blend);
    // When both are white, a replacement keeps the color it came with.
    if ((_tint & _look.color) != 0xFFFFFF) tint();
}

void Armature::Slot::setBlend(Blend value) {
    _blend = value;
    _shown->setBlend(value);
}

void Armature::Slot::setTint(std::uint32_t color) {
    _tint = color;
    tint();
}

void Armature::Slot::tint() {
    // White changes nothing; 128 on 128 gives 64.
    const std::uint32_t color = eachChannel(_tint, _look.color, [](double a, double b) { return a * b / 255; });
    _picture->setColor(color);
    if (auto* const picture = dynamic_cast<Quad*>(_replacement.get())) picture->setColor(color);
}

} // namespace stage
