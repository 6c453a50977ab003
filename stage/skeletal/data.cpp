/*
 * Looks through a pack and collects sentences about what would keep it from being built. Check
 * first turns away packs with too many armatures, none, or overlong names, then enters the
 * armatures by name, so that a slot may show one that comes later in the list. After that it
 * checks each armature with its bones, slots and motions, and last counts its size through what
 * its slots hold. These steps go on after a fault, so they must cope with names that lead nowhere.
 * An empty result means that nothing was found.
 */
#include "stage/skeletal/data.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <type_traits>
#include <unordered_map>
#include <unordered_set>

namespace stage::skeletal {
namespace {

// Armatures hold armatures: a few lines of data could otherwise build millions of objects. And a frame draws each
// of them, perhaps over the whole screen.
constexpr std::size_t MOST_PIECES = 5'000, MOST_ARMATURES = 1'000;
constexpr std::size_t MOST_FAULTS = 100; // a damaged pack may have millions
constexpr std::size_t LONGEST_NAME = 200;
constexpr double SHORTEST_MOTION = 0.01, LONGEST_MOTION = 600;

using Names = std::unordered_set<std::string>;

// Names are compared and copied while a figure moves, and quoted here.
template <class T> bool hasLongName(const T& part) {
    bool found = false;
    // Strings come first because they have begin() as well and would be taken for lists of
    // letters.
    if constexpr (std::is_same_v<T, std::string>) {
        found = part.size() > LONGEST_NAME;
    } else if constexpr (requires { part.begin(); }) {
        found = std::any_of(part.begin(), part.end(), [](const auto& it) { return hasLongName(it); });
    } else if constexpr (std::is_class_v<T>) {
        // Goes down through lists and structs alike, so one call on the pack reaches the names in
        // its tracks and labels too.
        eachField(part, [&](std::string_view, const auto& field) { found = found || hasLongName(field); });
    }
    return found;
}

class Check final {
public:
    Check(const Pack& pack, const std::function<bool(const std::string&)>& hasRegion)
        : _pack(pack), _hasRegion(hasRegion) {}

    std::vector<std::string> run() {
        if (_pack.armatures.empty() || _pack.armatures.size() > MOST_ARMATURES) {
            fault("the pack holds {} armatures", _pack.armatures.size());
            return std::move(_faults);
        }
        if (hasLongName(_pack)) {
            fault("a name has more than {} letters", LONGEST_NAME);
            return std::move(_faults);
        }
        for (const Armature& it : _pack.armatures) {
            if (!_armatures.emplace(it.name, &it).second) fault("the armature \"{}\" stands twice", it.name);
        }
        for (const Armature& it : _pack.armatures) check(it);
        for (const Armature& it : _pack.armatures) {
            if (pieces(it) > MOST_PIECES) fault("the armature \"{}\" holds itself, or far too much", it.name);
        }
        return std::move(_faults);
    }

private:
    template <class... Args> void fault(fmt::format_string<Args...> text, Args&&... args) {
        // Beyond the limit a fault is dropped before its text is made.
        if (_faults.size() < MOST_FAULTS) _faults.push_back(fmt::format(text, std::forward<Args>(args)...));
    }

    // Reports empty and doubled names, yet keeps them in the set, so that lookups by name still
    // work after a fault.
    template <class T> Names names(const std::vector<T>& list, const char* kind) {
        Names result;
        for (const T& it : list) {
            if (it.name.empty()) fault("{}: a {} without a name", _where, kind);
            if (!result.insert(it.name).second) fault("{}: the {} \"{}\" stands twice", _where, kind, it.name);
        }
        return result;
    }

    void check(const Armature& armature) {
        _where = "armature \"" + armature.name + "\"";
        Names earlier;
        for (const Bone& it : armature.bones) {
            // The set holds just the bones already passed, so a bone that names itself or a later
            // one fails. Its own name must therefore go in after this test.
            if (!it.parent.empty() && !earlier.contains(it.parent)) {
                fault("{}: the bone \"{}\" hangs on \"{}\", which does not stand before it", _where, it.name,
                      it.parent);
            }
            earlier.insert(it.name);
            finite(sum(it.rest), it.name);
        }
        const Names bones = names(armature.bones, "bone"), slots = names(armature.slots, "slot"),
                    motions = names(armature.motions, "motion");
        std::unordered_map<std::string, int> shows;
        for (const Slot& it : armature.slots) {
            // Kept for the keys of the motions, which name a display by number. Of two slots with
            // one name, the later one counts.
            shows[it.name] = static_cast<int>(it.displays.size());
            if (!bones.contains(it.bone)) fault("{}: the slot \"{}\" has no bone \"{}\"", _where, it.name, it.bone);
            if (std::count_if(it.displays.begin(), it.displays.end(), [](auto& d) { return !d.armature.empty(); }) >
                1) {
                fault("{}: the slot \"{}\" holds more than one armature", _where, it.name);
            }
            for (const Display& display : it.displays) {
                // Equal when both are empty and when both are set; exactly one must be given.
                if (display.region.empty() == display.armature.empty()) {
                    fault("{}: the slot \"{}\" needs a region or an armature", _where, it.name);
                } else if (!display.region.empty() && !_hasRegion(display.region)) {
                    fault("{}: the slot \"{}\" shows \"{}\", which is no picture", _where, it.name, display.region);
                } else if (!display.armature.empty() && !_armatures.contains(display.armature)) {
                    fault("{}: the slot \"{}\" shows \"{}\", which is no armature", _where, it.name, display.armature);
                }
            }
            showable(it.display, shows[it.name], it.name);
            finite(it.alpha, it.name);
        }
        // Put aside because each motion writes its own place into _where, built on this text.
        const std::string armatureName = std::move(_where);
        for (const Motion& it : armature.motions) {
            _where = armatureName + ", motion \"" + it.name + "\"";
            check(it, bones, motions, shows);
        }
    }

    void check(const Motion& motion, const Names& bones, const Names& motions,
               const std::unordered_map<std::string, int>& shows) {
        // Asked as a range that must hold, so that a length that is no number fails too.
        if (!(motion.seconds >= SHORTEST_MOTION && motion.seconds <= LONGEST_MOTION)) {
            fault("{}: it lasts {} seconds", _where, motion.seconds);
        }
        if (motion.plays < 0) fault("{}: it plays {} times", _where, motion.plays);
        if (!motion.next.empty() && !motions.contains(motion.next)) {
            fault("{}: \"{}\", which follows, is no motion", _where, motion.next);
        }
        for (const BoneTrack& it : motion.bones) {
            if (!bones.contains(it.bone)) fault("{}: there is no bone \"{}\"", _where, it.bone);
            inOrder(it.keys, it.bone);
            for (const BoneKey& key : it.keys) finite(sum(key.offset), it.bone);
        }
        for (const SlotTrack& it : motion.slots) {
            inOrder(it.keys, it.slot);
            const auto slot = shows.find(it.slot);
            if (slot == shows.end()) {
                fault("{}: there is no slot \"{}\"", _where, it.slot);
                // Without the slot there is no count to hold the displays of its keys against.
                continue;
            }
            for (const SlotKey& key : it.keys) {
                showable(key.display, slot->second, it.slot);
                finite(key.alpha, it.slot);
            }
        }
        inOrder(motion.labels, "labels");
        // The last label stands for all, since they are in order or have just been reported. In a
        // motion of 2 seconds, labels at 0.5 and 2 pass, one at 2.1 does not.
        if (!motion.labels.empty() && motion.labels.back().time > motion.seconds) {
            fault("{}: the label \"{}\" comes after its end", _where, motion.labels.back().name);
        }
    }

    // A part that is infinite or no number leaves the sum so as well, and infinities of opposite
    // sign add up to no number, so one test covers the five.
    static double sum(const Transform& it) { return it.x + it.y + it.rotation + it.scaleX + it.scaleY; }
    void finite(double value, const std::string& name) {
        if (!std::isfinite(value)) fault("{}: \"{}\" has a number that is none", _where, name);
    }

    void showable(int display, int count, const std::string& name) {
        // Display 0 passes even for a slot without displays, where it is the default. With two
        // displays -1, 0 and 1 pass, -2 and 2 do not.
        if (display < -1 || (display > 0 && display >= count)) {
            fault("{}: \"{}\" has no display {}", _where, name, display);
        }
    }

    template <class Key> void inOrder(const std::vector<Key>& keys, const std::string& name) {
        double last = 0;
        for (const Key& it : keys) {
            // Times begin at 0 or later and may repeat: 0, 0.5, 0.5 passes, while 0, 1, 0.5 fails
            // at the third key. The upper bound is that of the longest motion, not of this one, so
            // a key may lie beyond the end of its own motion.
            if (!(it.time >= last && it.time <= LONGEST_MOTION)) {
                fault("{}: the times of \"{}\" are not in order", _where, name);
                return;
            }
            last = it.time;
        }
    }

    // Everything that building this armature makes, and that a frame of it goes through. What a slot holds counts
    // twice: it starts a motion of its own whenever its owner does.
    std::size_t pieces(const Armature& armature) {
        const auto [known, isNew] = _pieces.emplace(&armature, MOST_PIECES + 1); // what an armature inside itself finds
        if (!isNew) return known->second;
        std::size_t fullest = 0;
        for (const Motion& it : armature.motions)
            fullest = std::max(fullest, it.bones.size() + it.slots.size() + it.labels.size());
        // Of the motions, just the fullest adds its tracks and labels. One bone, one slot and one
        // motion with two tracks make 1 + 1 + 1 + 2 + 1 = 6, and a region in the slot makes 7. An
        // armature of one bone and one slot that shows this one comes to 3 + 2 * 7 = 17.
        std::size_t sum = armature.bones.size() + armature.slots.size() + armature.motions.size() + fullest + 1;
        for (const Slot& slot : armature.slots) {
            for (const Display& display : slot.displays) {
                const auto child = _armatures.find(display.armature);
                sum += child == _armatures.end() ? 1 : 2 * pieces(*child->second);
                // Leaves the entry at its first value, above the limit, so that whatever holds
                // this armature exceeds it too: an armature inside itself adds 2 * 5,001. Stopping
                // here also keeps the sum from overflowing.
                if (sum > MOST_PIECES) return MOST_PIECES + 1;
            }
        }
        // Looked up anew, because the calls above may have added entries and made the iterator
        // invalid.
        return _pieces[&armature] = sum;
    }

    const Pack& _pack;
    const std::function<bool(const std::string&)>& _hasRegion;
    std::unordered_map<std::string, const Armature*> _armatures;
    std::unordered_map<const Armature*, std::size_t> _pieces;
    std::string _where;
    std::vector<std::string> _faults;
};

} // namespace

// Check keeps references to both arguments, which is enough since it is gone before this call
// returns.
std::vector<std::string> faultsOf(const Pack& pack, const std::function<bool(const std::string&)>& hasRegion) {
    return Check(pack, hasRegion).run();
}

} // namespace stage::skeletal
