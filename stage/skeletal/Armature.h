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

    [[nodiscard]] std::vector<Bone>& bones() { return bones_; }
    [[nodiscard]] std::vector<Slot>& slots() { return slots_; }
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

    std::shared_ptr<const skeletal::Rig> rig_;
    std::vector<Bone> bones_;
    std::vector<Slot> slots_;
    State state_ = State::Idle;
    int motion_ = -1;
    double time_ = 0;             // within the present round
    int rounds_ = 0;              // ended ones
    std::size_t nextLabel_ = 0;   // of the present round
    unsigned changes_ = 0;        // counts starts and stops
    bool started_ = false;        // and not yet told
    bool playsOwnMotion_ = false; // for want of the one that its parent plays
};

class Armature::Bone final {
public:
    [[nodiscard]] const std::string& name() const { return *name_; }
    [[nodiscard]] const std::vector<Slot*>& slots() const { return slots_; }

    // Sizes what hangs on the bone and the distances to its child bones, on top of what the motions say, and through
    // all of them. Child bones do not inherit it.
    void setOffsetScale(double x, double y);

private:
    friend class Armature;
    Armature* armature_ = nullptr;
    const std::string* name_ = nullptr;
    std::vector<Slot*> slots_;
    double offsetScaleX_ = 1, offsetScaleY_ = 1;
    double x_ = 0, y_ = 0, rotation_ = 0, scaleX_ = 1, scaleY_ = 1; // in the armature's space
};

class Armature::Slot final {
public:
    [[nodiscard]] const std::string& name() const { return *name_; }
    [[nodiscard]] Bone& bone() const { return *bone_; }
    [[nodiscard]] const std::shared_ptr<Armature>& child() const { return child_; } // none when it holds no armature

    // What it shows now; never none. A picture has its pivot on the bone.
    [[nodiscard]] const std::shared_ptr<DisplayObject>& display() const { return shown_; }
    // Follows the bone by its own pivot, and no motion takes it back. None gives the slot back to the motions.
    void setDisplay(std::shared_ptr<DisplayObject> display);

    // On top of what the motions say, and through all of them. Tints reach pictures only, not armatures.
    void setBlend(Blend value);
    void setTint(std::uint32_t colour);

private:
    friend class Armature;
    class Picture;

    struct Look { // what the motion says
        int display = -1;
        double alpha = 1;
        std::uint32_t colour = 0xFFFFFF;
    };

    void show(const Look& look);
    void choose();
    void tint();

    Armature* armature_ = nullptr;
    Bone* bone_ = nullptr;
    const std::string* name_ = nullptr;
    std::shared_ptr<Armature> child_;
    std::shared_ptr<Picture> picture_;
    std::shared_ptr<DisplayObject> replacement_, shown_;
    Blend blend_ = Blend::Normal;
    std::uint32_t tint_ = 0xFFFFFF;
    Look look_, next_;
};

} // namespace stage
