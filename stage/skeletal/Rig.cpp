/*
 * Turns a pack that has been read into rigs for armatures to play. Names become positions in lists
 * and regions become textures of one sheet, so a pose needs no look-up by name. The maker cuts the
 * sheet first; run() then makes the rigs in the pack's order, going down into nested armatures
 * where a slot holds one. The file is used up on the way.
 */
#include "stage/skeletal/Rig.h"

#include <unordered_map>

namespace stage::skeletal {
namespace {

// Where each name stands. Looking through the lists would take minutes for a hostile pack.
class Names final {
public:
    // The place is the number of names so far, which fits the list as long as its names differ.
    template <class T> explicit Names(const std::vector<T>& list) {
        for (const T& it : list) _places.emplace(it.name, _places.size());
    }
    // An unknown name throws a std::out_of_range.
    [[nodiscard]] std::size_t operator[](const std::string& name) const { return _places.at(name); }

private:
    std::unordered_map<std::string, std::size_t> _places;
};

// Tracks without keys are left out, since following a track takes at least one key.
template <class Key, class From> void addTrack(std::vector<Rig::Track<Key>>& tracks, std::size_t target, From& from) {
    if (!from.keys.empty()) tracks.push_back({target, std::move(from.keys)});
}

class Maker final {
public:
    explicit Maker(File file)
        : _pack(std::move(file.pack)), _armatures(_pack.armatures), _rigs(_pack.armatures.size()) {
        const TexturePtr sheet = Texture::fromPixels(std::move(file.sheet.pixels));
        for (const Region& it : file.sheet.regions) {
            const Rect place{double(it.x), double(it.y), double(it.width), double(it.height)};
            _looks[it.name] = {Texture::region(sheet, place), {it.pivotX, it.pivotY}};
        }
    }

    std::vector<std::shared_ptr<const Rig>> run() {
        for (std::size_t i = 0; i < _rigs.size(); ++i) make(i);
        return std::move(_rigs);
    }

private:
    // A finished rig is used again, so slots with the same armature share it. It is stored at the
    // end, so nesting must not lead back to itself.
    const std::shared_ptr<const Rig>& make(std::size_t index) {
        if (_rigs[index]) return _rigs[index];
        Armature& from = _pack.armatures[index];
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
                    slot.looks.push_back(_looks.at(display.region));
                } else {
                    // The empty look keeps display numbers right: after a region and an armature,
                    // the next region is still number 2.
                    slot.looks.emplace_back();
                    slot.child = make(_armatures[display.armature]);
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
        return _rigs[index] = rig;
    }

    // Must be declared before the members that are built from it.
    Pack _pack;
    Names _armatures;
    std::unordered_map<std::string, Rig::Look> _looks;
    std::vector<std::shared_ptr<const Rig>> _rigs;
};

} // namespace

std::vector<std::shared_ptr<const Rig>> makeRigs(File file) {
    return Maker(std::move(file)).run();
}

} // namespace stage::skeletal
