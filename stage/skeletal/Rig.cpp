#include "stage/skeletal/Rig.h"

#include <unordered_map>

namespace stage::skeletal {
namespace {

// Where each name stands. Looking through the lists would take minutes for a hostile pack.
class Names final {
public:
    template <class T> explicit Names(const std::vector<T>& list) {
        for (const T& it : list) places_.emplace(it.name, places_.size());
    }
    [[nodiscard]] std::size_t operator[](const std::string& name) const { return places_.at(name); }

private:
    std::unordered_map<std::string, std::size_t> places_;
};

template <class Key, class From> void addTrack(std::vector<Rig::Track<Key>>& tracks, std::size_t target, From& from) {
    if (!from.keys.empty()) tracks.push_back({target, std::move(from.keys)});
}

class Maker final {
public:
    explicit Maker(File file)
        : pack_(std::move(file.pack)), armatures_(pack_.armatures), rigs_(pack_.armatures.size()) {
        const TexturePtr sheet = Texture::fromPixels(std::move(file.sheet.pixels));
        for (const Region& it : file.sheet.regions) {
            const Rect place{double(it.x), double(it.y), double(it.width), double(it.height)};
            looks_[it.name] = {Texture::region(sheet, place), {it.pivotX, it.pivotY}};
        }
    }

    std::vector<std::shared_ptr<const Rig>> run() {
        for (std::size_t i = 0; i < rigs_.size(); ++i) make(i);
        return std::move(rigs_);
    }

private:
    const std::shared_ptr<const Rig>& make(std::size_t index) {
        if (rigs_[index]) return rigs_[index];
        Armature& from = pack_.armatures[index];
        const auto rig = std::make_shared<Rig>();
        rig->name = from.name;
        const Names bones(from.bones), slots(from.slots), motions(from.motions);
        for (Bone& it : from.bones) {
            rig->bones.push_back({it.name, it.parent.empty() ? -1 : static_cast<int>(bones[it.parent]), it.rest});
        }
        for (Slot& it : from.slots) {
            Rig::Slot slot{.name = it.name, .bone = bones[it.bone], .rest = {.display = it.display, .alpha = it.alpha}};
            for (const Display& display : it.displays) {
                if (display.armature.empty()) {
                    slot.looks.push_back(looks_.at(display.region));
                } else {
                    slot.looks.emplace_back();
                    slot.child = make(armatures_[display.armature]);
                }
            }
            rig->slots.push_back(std::move(slot));
        }
        for (Motion& it : from.motions) {
            Rig::Motion motion{.name = it.name,
                               .seconds = it.seconds,
                               .plays = it.plays,
                               .next = it.next.empty() ? -1 : static_cast<int>(motions[it.next]),
                               .labels = std::move(it.labels)};
            for (BoneTrack& track : it.bones) addTrack(motion.bones, bones[track.bone], track);
            for (SlotTrack& track : it.slots) addTrack(motion.slots, slots[track.slot], track);
            rig->motions.push_back(std::move(motion));
        }
        return rigs_[index] = rig;
    }

    Pack pack_;
    Names armatures_;
    std::unordered_map<std::string, Rig::Look> looks_;
    std::vector<std::shared_ptr<const Rig>> rigs_;
};

} // namespace

std::vector<std::shared_ptr<const Rig>> makeRigs(File file) {
    return Maker(std::move(file)).run();
}

} // namespace stage::skeletal
