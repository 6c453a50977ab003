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

template <class Key> Between<Key> keysAt(const std::vector<Key>& keys, double time) {
    const auto next = std::upper_bound(keys.begin(), keys.end(), time + TINY,
                                       [](double moment, const Key& key) { return moment < key.time; });
    if (next == keys.begin()) return {*next, *next, 0};
    const Key& before = *(next - 1);
    if (next == keys.end()) return {before, before, 0};
    return {before, *next, std::max(0.0, (time - before.time) / (next->time - before.time))};
}

double mix(double from, double to, double part) {
    return from + (to - from) * part;
}

template <class Mix> std::uint32_t eachChannel(std::uint32_t a, std::uint32_t b, Mix mixChannels) {
    std::uint32_t colour = 0;
    for (int shift = 0; shift < 24; shift += 8) {
        const double channel = mixChannels(a >> shift & 0xFF, b >> shift & 0xFF);
        colour |= static_cast<std::uint32_t>(std::lround(channel)) << shift;
    }
    return colour;
}

std::uint32_t mixColours(std::uint32_t from, std::uint32_t to, double part) {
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

struct Armature::Happening {
    enum { Started, Label, Complete } kind;
    const std::string* name;
};

Armature::Armature(std::shared_ptr<const Rig> rig)
    : rig_(std::move(rig)), bones_(rig_->bones.size()), slots_(rig_->slots.size()) {
    setName(rig_->name);
    for (std::size_t i = 0; i < bones_.size(); ++i) {
        bones_[i].armature_ = this;
        bones_[i].name_ = &rig_->bones[i].name;
    }
    for (std::size_t i = 0; i < slots_.size(); ++i) {
        const Rig::Slot& data = rig_->slots[i];
        Slot& slot = slots_[i];
        slot.armature_ = this;
        slot.name_ = &data.name;
        slot.bone_ = &bones_[data.bone];
        slot.bone_->slots_.push_back(&slot);
        if (data.child) slot.child_ = make<Armature>(data.child);
        slot.picture_ = make<Slot::Picture>();
        slot.shown_ = addChild(slot.picture_);
    }
    pose();
}

Armature::~Armature() = default;

int Armature::find(std::string_view motion) const {
    const auto& all = rig_->motions;
    const auto found = std::find_if(all.begin(), all.end(), [&](const Rig::Motion& it) { return it.name == motion; });
    return found == all.end() ? -1 : static_cast<int>(found - all.begin());
}

int Armature::known(std::string_view motion) const {
    const int found = find(motion);
    if (found < 0) {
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
    playAlong(rig_->motions[found].name, State::Playing);
}

void Armature::stopAt(std::string_view motion) {
    const int found = isDisposed() ? -1 : known(motion);
    if (found < 0) return;
    start(found, State::Stopped);
    playAlong(rig_->motions[found].name, State::Stopped);
}

void Armature::stop() {
    ++changes_;
    if (state_ == State::Playing) state_ = State::Stopped;
    for (const Slot& it : slots_) {
        if (it.child_) it.child_->stop();
    }
}

void Armature::start(int motion, State state) {
    motion_ = motion;
    state_ = state;
    time_ = 0;
    rounds_ = 0;
    nextLabel_ = 0;
    ++changes_;
    started_ = state == State::Playing;
    playsOwnMotion_ = false;
    pose();
}

void Armature::playAlong(const std::string& motion, State state) {
    for (const Slot& slot : slots_) {
        if (!slot.child_) continue;
        Armature& child = *slot.child_;
        const int found = child.find(motion);
        const bool moves = child.state_ == State::Playing || child.state_ == State::Complete;
        if (found >= 0) {
            child.start(found, state);
        } else if (state == State::Playing && moves && (child.playsOwnMotion_ || child.motion_ == 0)) {
            child.playsOwnMotion_ = true;
        } else if (!child.rig_->motions.empty()) {
            child.start(0, state);
            child.playsOwnMotion_ = true;
        }
        child.playAlong(motion, state);
    }
}

std::vector<std::string> Armature::motions() const {
    std::vector<std::string> names;
    for (const Rig::Motion& it : rig_->motions) names.push_back(it.name);
    return names;
}

bool Armature::has(std::string_view motion) const {
    return find(motion) >= 0;
}

const std::string& Armature::motion() const {
    static const std::string none;
    return motion_ < 0 ? none : rig_->motions[motion_].name;
}

bool Armature::isComplete() const {
    return state_ == State::Idle || state_ == State::Complete;
}

Armature::Bone* Armature::bone(std::string_view name) {
    const auto found = std::find_if(bones_.begin(), bones_.end(), [&](const Bone& it) { return it.name() == name; });
    return found == bones_.end() ? nullptr : &*found;
}

Armature::Slot* Armature::slot(std::string_view name) {
    const auto found = std::find_if(slots_.begin(), slots_.end(), [&](const Slot& it) { return it.name() == name; });
    return found == slots_.end() ? nullptr : &*found;
}

void Armature::draw(Painter& painter, const DrawState& state) {
    DrawState smooth = state; // limbs that moved by whole pixels would tremble against each other
    smooth.smooth = true;
    Container::draw(painter, smooth);
}

void Armature::advance(double seconds) {
    if (isDisposed()) return;
    std::vector<Happening> happenings;
    move(std::max(0.0, orZero(seconds)), &happenings);
    if (happenings.empty()) return;

    const std::shared_ptr<DisplayObject> kept = shared_from_this();
    const unsigned changes = changes_;
    for (const Happening& it : happenings) {
        if (isDisposed() || changes_ != changes) return;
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
        for (const Slot& it : slots_) {
            if (it.child_) it.child_->move(time, nullptr);
        }
    };
    const bool moves = state_ == State::Playing;
    double passed = 0; // since the slots' armatures moved
    while (state_ == State::Playing) {
        const Rig::Motion& motion = rig_->motions[motion_];
        if (std::exchange(started_, false)) tell({Happening::Started, &motion.name});
        const double rest = motion.seconds - time_;
        const bool ends = seconds > rest - TINY;
        const double step = ends ? rest : seconds;
        time_ += step;
        passed += step;
        seconds = std::max(0.0, seconds - step);
        for (; nextLabel_ < motion.labels.size() && motion.labels[nextLabel_].time < time_ + TINY; ++nextLabel_) {
            tell({Happening::Label, &motion.labels[nextLabel_].name});
        }
        if (!ends) break;
        if (motion.plays == 0 || ++rounds_ < motion.plays) {
            time_ = 0;
            nextLabel_ = 0;
        } else if (motion.next >= 0) {
            moveChildren(std::exchange(passed, 0.0));
            start(motion.next, State::Playing);
            playAlong(this->motion(), State::Playing);
        } else {
            state_ = State::Complete;
            tell({Happening::Complete, &motion.name});
        }
    }
    moveChildren(passed + seconds);
    if (moves) pose();
}

void Armature::pose() {
    for (std::size_t i = 0; i < bones_.size(); ++i) {
        const Transform& rest = rig_->bones[i].rest;
        Bone& it = bones_[i];
        it.x_ = rest.x, it.y_ = rest.y, it.rotation_ = rest.rotation;
        it.scaleX_ = rest.scaleX * it.offsetScaleX_, it.scaleY_ = rest.scaleY * it.offsetScaleY_;
    }
    for (std::size_t i = 0; i < slots_.size(); ++i) {
        const SlotKey& rest = rig_->slots[i].rest;
        slots_[i].next_ = {rest.display, rest.alpha, rest.colour};
    }
    if (motion_ >= 0) followKeys();
    hangTogether();
    for (Slot& it : slots_) it.show(it.next_);
}

void Armature::followKeys() {
    const Rig::Motion& motion = rig_->motions[motion_];
    for (const auto& [target, keys] : motion.bones) {
        const auto [before, after, part] = keysAt(keys, time_);
        const Transform &a = before.offset, &b = after.offset;
        Bone& it = bones_[target];
        it.x_ += mix(a.x, b.x, part);
        it.y_ += mix(a.y, b.y, part);
        it.rotation_ += mix(a.rotation, b.rotation, part);
        it.scaleX_ *= mix(a.scaleX, b.scaleX, part);
        it.scaleY_ *= mix(a.scaleY, b.scaleY, part);
    }
    for (const auto& [target, keys] : motion.slots) {
        const auto [before, after, part] = keysAt(keys, time_);
        slots_[target].next_ = {before.display, mix(before.alpha, after.alpha, part),
                                mixColours(before.colour, after.colour, part)};
    }
}

// From each bone's place on its parent to its place in the armature. Parents come first.
void Armature::hangTogether() {
    for (std::size_t i = 0; i < bones_.size(); ++i) {
        if (rig_->bones[i].parent < 0) continue;
        const Bone& parent = bones_[static_cast<std::size_t>(rig_->bones[i].parent)];
        Bone& it = bones_[i];
        const double x = it.x_ * parent.scaleX_, y = it.y_ * parent.scaleY_;
        const double cos = std::cos(parent.rotation_), sin = std::sin(parent.rotation_);
        it.x_ = parent.x_ + cos * x - sin * y;
        it.y_ = parent.y_ + sin * x + cos * y;
        it.rotation_ += parent.rotation_;
    }
}

void Armature::Slot::show(const Look& look) {
    const Look before = std::exchange(look_, look);
    if (before.display != look.display) choose();
    if (before.colour != look.colour) tint();
    shown_->setPosition(bone_->x_, bone_->y_);
    shown_->setRotation(bone_->rotation_);
    shown_->setScaleX(bone_->scaleX_);
    shown_->setScaleY(bone_->scaleY_);
    shown_->setAlpha(look.alpha);
}

void Armature::Bone::setOffsetScale(double x, double y) {
    offsetScaleX_ = orZero(x);
    offsetScaleY_ = orZero(y);
    if (!armature_->isDisposed()) armature_->pose();
}

void Armature::Slot::setDisplay(std::shared_ptr<DisplayObject> display) {
    if (armature_->isDisposed()) return;
    replacement_ = std::move(display);
    choose();
    armature_->pose();
}

// Puts what is to be shown in the place of what was.
void Armature::Slot::choose() {
    const auto index = static_cast<std::size_t>(this - armature_->slots_.data());
    const std::vector<Rig::Look>& looks = armature_->rig_->slots[index].looks;
    const bool any = look_.display >= 0 && static_cast<std::size_t>(look_.display) < looks.size();
    const Rig::Look look = any ? looks[static_cast<std::size_t>(look_.display)] : Rig::Look{};
    std::shared_ptr<DisplayObject> wanted = picture_;
    if (replacement_) {
        wanted = replacement_;
    } else if (any && !look.texture) {
        wanted = child_;
    } else {
        picture_->show(look);
    }
    if (wanted == shown_) return;
    const int place = armature_->childIndex(*shown_);
    armature_->addChildAt(wanted, place < 0 ? index : static_cast<std::size_t>(place));
    const std::shared_ptr<DisplayObject> old = std::exchange(shown_, wanted);
    armature_->removeChild(*old);
    wanted->setBlend(blend_);
    if ((tint_ & look_.colour) != 0xFFFFFF) tint();
}

void Armature::Slot::setBlend(Blend value) {
    blend_ = value;
    shown_->setBlend(value);
}

void Armature::Slot::setTint(std::uint32_t colour) {
    tint_ = colour;
    tint();
}

void Armature::Slot::tint() {
    const std::uint32_t colour = eachChannel(tint_, look_.colour, [](double a, double b) { return a * b / 255; });
    picture_->setColour(colour);
    if (auto* const picture = dynamic_cast<Quad*>(replacement_.get())) picture->setColour(colour);
}

} // namespace stage
