#include "sample/content/figures/Skeleton.h"

#include "stage/pack/writer.h"

#include <fmt/format.h>

#include <cmath>
#include <numbers>

namespace sample::figures {

namespace {

using namespace stage::skeletal;

// Fractions of a power of two take few digits in the file, and so pack well.
double rounded(double value) {
    return std::round(value * 1024) / 1024;
}

struct Member {
    double Transform::*value;
    double tolerance; // what nobody sees
};
constexpr Member members[] = {{&Transform::x, 0.15},
                              {&Transform::y, 0.15},
                              {&Transform::rotation, 0.004},
                              {&Transform::scaleX, 0.004},
                              {&Transform::scaleY, 0.004}};

// Leaves out every frame that the way from one key to another passes anyway.
template <class Fits> std::vector<std::size_t> keysOf(std::size_t count, const Fits& fits) {
    std::vector<std::size_t> keys = {0};
    while (keys.back() + 1 < count) {
        std::size_t next = keys.back() + 1;
        while (next + 1 < count && fits(keys.back(), next + 1)) ++next;
        keys.push_back(next);
    }
    return keys;
}

std::vector<BoneKey> boneKeys(const std::vector<Transform>& frames) {
    std::vector<BoneKey> keys;
    const auto fits = [&](std::size_t from, std::size_t to) {
        for (std::size_t i = from + 1; i < to; ++i) {
            const double share = static_cast<double>(i - from) / static_cast<double>(to - from);
            for (const auto& [value, tolerance] : members)
                if (std::abs(std::lerp(frames[from].*value, frames[to].*value, share) - frames[i].*value) > tolerance)
                    return false;
        }
        return true;
    };
    for (const std::size_t i : keysOf(frames.size(), fits)) {
        BoneKey key{rounded(static_cast<double>(i) / framesPerSecond), frames[i]};
        for (const auto& [value, tolerance] : members) key.offset.*value = rounded(key.offset.*value);
        keys.push_back(key);
    }
    const auto still = [&](const BoneKey& key) {
        for (const auto& [value, tolerance] : members)
            if (std::abs(key.offset.*value - keys.front().offset.*value) > tolerance) return false;
        return true;
    };
    if (std::all_of(keys.begin(), keys.end(), still)) keys.resize(1);
    return keys;
}

bool atRest(const std::vector<BoneKey>& keys) {
    const Transform &it = keys.front().offset, rest;
    for (const auto& [value, tolerance] : members)
        if (std::abs(it.*value - rest.*value) > tolerance) return false;
    return keys.size() == 1;
}

Motion motionOf(const Puppet& puppet, const Script& script, double density) {
    const Played played = play(puppet, script);
    Motion motion{script.name, rounded(script.seconds), script.loop ? 0 : 1, script.next, {}, {}, {}};
    for (std::size_t i = 0; i < puppet.joints.size(); ++i) {
        const double size = puppet.joints[i].parent < 0 ? 1 : density;
        std::vector<Transform> frames;
        double before = 0;
        for (const Pose& pose : played.frames) {
            const Turn& turn = pose.turns[i];
            const double angle = before + std::remainder(turn.degrees - before, 360); // never the long way round
            before = angle;
            frames.push_back({turn.x * size, turn.y * size, angle * std::numbers::pi / 180, turn.sx, turn.sy});
        }
        std::vector<BoneKey> keys = boneKeys(frames);
        if (!atRest(keys)) motion.bones.push_back({puppet.joints[i].name, std::move(keys)});
    }
    for (std::size_t i = 0; i < puppet.parts.size(); ++i) {
        const Part& part = puppet.parts[i];
        const auto look = [&](std::size_t frame) { return played.frames[frame].looks[i]; };
        const auto alpha = [&](std::size_t frame) { return played.frames[frame].alphas[i]; };
        const auto fits = [&](std::size_t from, std::size_t to) {
            for (std::size_t f = from + 1; f <= to; ++f) {
                const double share = static_cast<double>(f - from) / static_cast<double>(to - from);
                if (look(f) != look(from) || std::abs(std::lerp(alpha(from), alpha(to), share) - alpha(f)) > 0.02)
                    return false;
            }
            return true;
        };
        std::vector<SlotKey> keys;
        for (const std::size_t f : keysOf(played.frames.size(), fits))
            keys.push_back({rounded(static_cast<double>(f) / framesPerSecond), look(f), rounded(alpha(f)), 0xFFFFFF});
        const bool still = std::all_of(keys.begin(), keys.end(),
                                       [&](const SlotKey& key) { return key.display == 0 && key.alpha == part.alpha; });
        if (!still) motion.slots.push_back({part.slot, std::move(keys)});
    }
    for (const auto& [time, name] : played.labels) motion.labels.push_back({rounded(time), name});
    return motion;
}

std::string region(const Part& part, std::size_t look) {
    return fmt::format("{}_{}", part.slot, look);
}

} // namespace

Armature rig(const std::string& name, const Puppet& puppet, const std::vector<Script>& scripts, double density) {
    Armature armature{name, {}, {}, {}};
    for (const Joint& joint : puppet.joints) {
        Bone bone{
            joint.name, "", {joint.at.x, joint.at.y, 0, 1 / density / joint.shown.x, 1 / density / joint.shown.y}};
        if (joint.parent >= 0) {
            const Joint& parent = puppet.joints[static_cast<std::size_t>(joint.parent)];
            bone.parent = parent.name;
            bone.rest.x = rounded((joint.at.x - parent.at.x) * density),
            bone.rest.y = rounded((joint.at.y - parent.at.y) * density);
        }
        // Shots leave from the corner of its picture, moved by the pivot as it stands.
        if (joint.name == "fire_pos") bone.rest.scaleX = bone.rest.scaleY = 1;
        armature.bones.push_back(std::move(bone));
    }
    for (const Part& part : puppet.parts) {
        Slot slot{part.slot, puppet.joints[static_cast<std::size_t>(part.joint)].name, {}, 0, part.alpha};
        for (std::size_t look = 0; look < part.looks.size(); ++look) slot.displays.push_back({region(part, look), ""});
        armature.slots.push_back(std::move(slot));
    }
    if (puppet.find("fire_pos") >= 0) armature.slots.push_back({"fire_pos", "fire_pos", {{"fire_pos", ""}}, 0, 1});
    for (const Script& script : scripts) armature.motions.push_back(motionOf(puppet, script, density));
    return armature;
}

stage::Bytes skeleton(const std::string& name, const Puppet& puppet, const std::vector<Script>& scripts,
                      double density) {
    std::vector<stage::pack::Picture> pictures;
    for (const Part& part : puppet.parts) {
        const Point at = puppet.joints[static_cast<std::size_t>(part.joint)].at;
        for (std::size_t look = 0; look < part.looks.size(); ++look) {
            Canvas canvas(puppet.room.width, puppet.room.height, density);
            canvas.placed({1, 0, 0, 1, -puppet.room.x, -puppet.room.y}, [&] { part.looks[look](canvas); });
            pictures.push_back({region(part, look), canvas.pixels(), (at.x - puppet.room.x) * density,
                                (at.y - puppet.room.y) * density});
        }
    }
    if (puppet.find("fire_pos") >= 0) pictures.push_back({"fire_pos", stage::Pixels(1, 1), 0, 0});
    return stage::pack::packSkeleton({{rig(name, puppet, scripts, density)}}, std::move(pictures));
}

} // namespace sample::figures
