// What a skeletal pack holds, for the writer and the reader alike. Angles are radians, clockwise on screen; times are
// seconds. Figures have their origin at the feet.
#pragma once

#include "stage/base/fields.h"

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

namespace stage::skeletal {

struct Transform {
    double x = 0, y = 0, rotation = 0, scaleX = 1, scaleY = 1;
};
FIELDS(Transform, x, y, rotation, scaleX, scaleY)

// A bone's place is relative to its parent, which stands before it in the list; "" hangs it on the armature's origin.
// Its scale sizes what hangs on it and the distances to its child bones; they do not inherit it.
struct Bone {
    std::string name, parent;
    Transform rest;
};
FIELDS(Bone, name, parent, rest)

// What a slot can show: a region of the pack's atlas, whose pivot lies on the bone, or another armature of the pack, at
// most one a slot.
struct Display {
    std::string region; // one of the two
    std::string armature;
};
FIELDS(Display, region, armature)

// Slots are drawn in order, later ones in front.
struct Slot {
    std::string name, bone;
    std::vector<Display> displays;
    int display = 0; // shown while no motion says otherwise; -1 shows none
    double alpha = 1;
};
FIELDS(Slot, name, bone, displays, display, alpha)

// Numbers run linearly from key to key and stand still before the first and after the last.
struct BoneKey {
    double time = 0;
    Transform offset; // from the rest place: added, scales multiplied
};
FIELDS(BoneKey, time, offset)
struct BoneTrack {
    std::string bone;
    std::vector<BoneKey> keys; // by time
};
FIELDS(BoneTrack, bone, keys)
struct SlotKey {
    double time = 0;
    int display = 0; // switches at its time
    double alpha = 1;
    std::uint32_t color = 0xFFFFFF; // of pictures, multiplied; runs from key to key
};
FIELDS(SlotKey, time, display, alpha, color)
struct SlotTrack {
    std::string slot;
    std::vector<SlotKey> keys; // by time
};
FIELDS(SlotTrack, slot, keys)
struct Label {
    double time = 0;
    std::string name;
};
FIELDS(Label, time, name)

struct Motion {
    std::string name;
    double seconds = 1; // 0.01 to 600
    int plays = 1;      // 0: endless
    std::string next;   // started by itself when this one has ended; then no completion is reported
    std::vector<BoneTrack> bones;
    std::vector<SlotTrack> slots;
    std::vector<Label> labels; // by time
};
FIELDS(Motion, name, seconds, plays, next, bones, slots, labels)

struct Armature {
    std::string name;
    std::vector<Bone> bones;
    std::vector<Slot> slots;
    std::vector<Motion> motions; // the first is the fallback
};
FIELDS(Armature, name, bones, slots, motions)

struct Pack {
    std::vector<Armature> armatures; // the first is built when no name is asked for
};
FIELDS(Pack, armatures)

// What keeps a pack from being built, one sentence a fault: names that are missing or stand twice, armatures that hold
// themselves, bones before their parents, keys out of order, numbers that are none. `hasRegion` knows the atlas.
[[nodiscard]] std::vector<std::string> faultsOf(const Pack& pack,
                                                const std::function<bool(const std::string&)>& hasRegion);

} // namespace stage::skeletal
