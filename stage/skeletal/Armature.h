// A figure that moves: pictures on bones, and motions that are played by name. It moves exactly while it is a member of
// the skeletal clock, on or off the stage, seen or not. Its children are what its slots show, in their order.
#pragma once

#include "stage/display/Container.h"
#include "stage/skeletal/SkeletalClock.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace stage {

namespace skeletal {
struct Rig;
}

// Dispatched on the armature during an advance, when the new pose stands: the start of a motion, its labels, and its
// end unless another one follows. Each is a delivery of its own. Once a handler has played or stopped anything, the
// rest of the old motion is not told.
struct MotionStarted : Event {
    std::string motion;
};
struct MotionLabel : Event {
    std::string label;
};
struct MotionComplete : Event {};

class Armature final : public Container, public Advancing {
public:
    class Bone;
    class Slot;

    explicit Armature(std::shared_ptr<const skeletal::Rig> rig); // SkeletalPack::build makes them
    ~Armature() override;

    // From its beginning, also when it already runs; the first pose shows at once. An unknown name changes nothing.
    // Armatures in the slots play along; one that lacks the motion starts its own first one once and keeps it.
    void play(std::string_view motion);
    void stopAt(std::string_view motion); // its first pose, standing still
    void stop();

    [[nodiscard]] std::vector<std::string> motions() const;
    [[nodiscard]] bool has(std::string_view motion) const;
    [[nodiscard]] const std::string& motion() const; // last started, also by itself; "" before any
    [[nodiscard]] bool isComplete() const;           // it has ended, or none was ever started

    void advance(double seconds) override;
    void draw(Painter& painter, const DrawState& state) override;

    [[nodiscard]] std::vector<Bone>& bones() { return _bones; }
    [[nodiscard]] std::vector<Slot>& slots() { return _slots; }
    [[nodiscard]] Bone* bone(std::string_view name); // none when it has no such bone
    [[nodiscard]] Slot* slot(std::string_view name);

private:
    enum class State { Idle, Playing, Stopped, Complete };
    struct Happening;

    [[nodiscard]] int find(std::string_view motion) const;  // -1 when there is none
    [[nodiscard]] int known(std::string_view motion) const; // tells of an unknown one
    void start(int motion, State state);
    void playAlong(const std::string& motion, State state);
    void move(double seconds, std::vector<Happening>* happenings);
    void pose();
    void followKeys();
    void hangTogether();

    std::shared_ptr<const skeletal::Rig> _rig;
    std::vector<Bone> _bones;
    std::vector<Slot> _slots;
    State _state = State::Idle;
    int _motion = -1;
    double _time = 0;             // within the present round
    int _rounds = 0;              // ended ones
    std::size_t _nextLabel = 0;   // of the present round
    unsigned _changes = 0;        // counts starts and stops
    bool _started = false;        // and not yet told
    bool _playsOwnMotion = false; // for want of the one that its parent plays
};

class Armature::Bone final {
public:
    [[nodiscard]] const std::string& name() const { return *_name; }
    [[nodiscard]] const std::vector<Slot*>& slots() const { return _slots; }

    // Sizes what hangs on the bone and the distances to its child bones, on top of what the motions say, and through
    // all of them. Child bones do not inherit it.
    void setOffsetScale(double x, double y);

private:
    friend class Armature;
    Armature* _armature = nullptr;
    const std::string* _name = nullptr;
    std::vector<Slot*> _slots;
    double _offsetScaleX = 1, _offsetScaleY = 1;
    double _x = 0, _y = 0, _rotation = 0, _scaleX = 1, _scaleY = 1; // in the armature's space
};

class Armature::Slot final {
public:
    [[nodiscard]] const std::string& name() const { return *_name; }
    [[nodiscard]] Bone& bone() const { return *_bone; }
    [[nodiscard]] const std::shared_ptr<Armature>& child() const { return _child; } // none when it holds no armature

    // What it shows now; never none. A picture has its pivot on the bone.
    [[nodiscard]] const std::shared_ptr<DisplayObject>& display() const { return _shown; }
    // Follows the bone by its own pivot, and no motion takes it back. None gives the slot back to the motions.
    void setDisplay(std::shared_ptr<DisplayObject> display);

    // On top of what the motions say, and through all of them. Tints reach pictures only, not armatures.
    void setBlend(Blend value);
    void setTint(std::uint32_t color);

private:
    friend class Armature;
    class Picture;

    struct Look { // what the motion says
        int display = -1;
        double alpha = 1;
        std::uint32_t color = 0xFFFFFF;
    };

    void show(const Look& look);
    void choose();
    void tint();

    Armature* _armature = nullptr;
    Bone* _bone = nullptr;
    const std::string* _name = nullptr;
    std::shared_ptr<Armature> _child;
    std::shared_ptr<Picture> _picture;
    std::shared_ptr<DisplayObject> _replacement, _shown;
    Blend _blend = Blend::Normal;
    std::uint32_t _tint = 0xFFFFFF;
    Look _look, _next;
};

} // namespace stage
