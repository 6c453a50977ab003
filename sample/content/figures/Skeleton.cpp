/*
 * Turns a drawn puppet and its scripts into a packed skeleton. rig lays out bones, slots and
 * motions, with motionOf sampling one script at a time, while skeleton paints the looks of the
 * parts on canvases the size of the puppet's room and packs them together with that rig. Slots and
 * pictures find each other by the name that region builds, so both sides must go through it.
 * Offsets below the root grow by the density, and the division by density in the bones' rest scale
 * takes it back.
 */
#include "sample/content/figures/Skeleton.h"

#include "sample/content/draw/Keys.h"
#include "stage/pack/writer.h"

#include <fmt/format.h>

#include <cmath>
#include <numbers>

namespace sample::figures {

namespace {

using namespace stage::skeletal;

Motion motionOf(const Puppet& puppet, const Script& script, double density) {
    const Played played = play(puppet, script);
    Motion motion{script.name, rounded(script.seconds), script.loop ? 0 : 1, script.next, {}, {}, {}};
    for (std::size_t i = 0; i < puppet.joints.size(); ++i) {
        // The root moves in units that are not enlarged; the offsets of the other joints must grow
        // by the same density as their rest positions in rig.
        const double size = puppet.joints[i].parent < 0 ? 1 : density;
        std::vector<Transform> frames;
        double before = 0;
        for (const Pose& pose : played.frames) {
            const Turn& turn = pose.turns[i];
            // With 170 before and -170 now, the remainder of -340 is 20, so the angle runs on to
            // 190.
            const double angle = before + std::remainder(turn.degrees - before, 360); // never the long way round
            before = angle;
            frames.push_back({turn.x * size, turn.y * size, angle * std::numbers::pi / 180, turn.sx, turn.sy});
        }
        std::vector<BoneKey> keys = boneKeys(frames);
        if (!atRest(keys)) motion.bones.push_back({puppet.joints[i].name, std::move(keys)});
    }
    for (std::size_t i = 0; i < puppet.parts.size(); ++i) {
        const Part& part = puppet.parts[i];
        std::vector<SlotKey> frames;
        for (const Pose& pose : played.frames) frames.push_back({0, pose.looks[i], pose.alphas[i], 0xFFFFFF});
        std::vector<SlotKey> keys = slotKeys(frames);
        // In rig a slot starts on display 0 with the part's own alpha, so a track that stays there
        // adds nothing and is left out.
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
        // At density 2 a joint shown at 0.8 rests at 1 / 2 / 0.8 = 0.625; shown must not be 0.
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
            // The pivot is the joint in pixels from the room's corner: with the corner at -330,
            // -800 and density 2, a joint at -6, -640 gives 648, 320.
            pictures.push_back({region(part, look), canvas.pixels(), (at.x - puppet.room.x) * density,
                                (at.y - puppet.room.y) * density});
        }
    }
    // The extra slot in rig names this picture, so both stand under the same condition.
    if (puppet.find("fire_pos") >= 0) pictures.push_back({"fire_pos", stage::Pixels(1, 1), 0, 0});
    return stage::pack::packSkeleton({{rig(name, puppet, scripts, density)}}, std::move(pictures));
}

} // namespace sample::figures
