// What all armatures of one name share: the data of a pack, with names turned into places in its lists.
#pragma once

#include "stage/base/geometry.h"
#include "stage/render/Texture.h"
#include "stage/skeletal/format.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace stage::skeletal {

struct Rig {
    struct Bone {
        std::string name;
        int parent = -1; // always an earlier one
        Transform rest;
    };
    struct Look {
        TexturePtr texture; // none: the slot's armature is shown
        Point pivot;
    };
    struct Slot {
        std::string name;
        std::size_t bone = 0;
        std::vector<Look> looks;
        std::shared_ptr<const Rig> child;
        SlotKey rest;
    };
    template <class Key> struct Track {
        std::size_t target; // which bone or slot
        std::vector<Key> keys;
    };
    struct Motion {
        std::string name;
        double seconds = 1;
        int plays = 1;
        int next = -1;
        std::vector<Track<BoneKey>> bones;
        std::vector<Track<SlotKey>> slots;
        std::vector<Label> labels;
    };

    std::string name;
    std::vector<Bone> bones;
    std::vector<Slot> slots;
    std::vector<Motion> motions;
};

// In the order of the pack, which must be free of faults.
[[nodiscard]] std::vector<std::shared_ptr<const Rig>> makeRigs(File file);

} // namespace stage::skeletal
