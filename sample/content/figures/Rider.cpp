/*
 * Sets a person on a deer by merging two finished puppets into one. The deer keeps its root, hips
 * and legs under their own names; the rider's upper joints, parts, loose joints and gripping limbs
 * are carried over, shrunk to 0.9 and moved to the seat. The table now translates the rider's
 * joint indexes into those of the merged puppet, and it has to be full before parts and limbs are
 * moved.
 */
#include "sample/content/figures/BeastParts.h"
#include "sample/content/figures/Person.h"

#include <algorithm>

namespace sample::figures {

// The beast brings hips and legs, the rider everything above; the beast's own upper joints get other names.
Puppet rider(const Person& person, const Coat& mount) {
    Puppet it = deer(mount);
    // The renaming comes before the rider's joints are added: find returns the first match, so a
    // second "head" would not be reached.
    for (Joint& joint : it.joints)
        if (joint.name != "root" && joint.name != "body_hip" && joint.name.find("_leg_") == std::string::npos)
            joint.name = "mount_" + joint.name;
    // fl_ has to stay in front, since glows looks there: fl_heat becomes fl_mount_heat.
    for (Part& part : it.parts) part.slot = glows(part) ? "fl_mount_" + part.slot.substr(3) : "mount_" + part.slot;
    it.stance = {{"y", 2}};

    constexpr double size = 0.9;
    const Point seat{36, -38};
    Puppet upper = buildPerson(person);
    std::vector<int> now; // the joint's place among all
    for (const Joint& joint : upper.joints) {
        // The rider's root, hips and legs all become the deer's hips. Any other joint needs a
        // parent that came earlier, or now has no entry for it.
        if (joint.name == "root" || joint.name == "body_hip" || joint.name.find("_leg_") != std::string::npos) {
            now.push_back(it.index("body_hip"));
            continue;
        }
        it.joints.push_back({joint.name,
                             now[static_cast<std::size_t>(joint.parent)],
                             {joint.at.x * size + seat.x, joint.at.y * size + seat.y},
                             {1, 1}});
        now.push_back(static_cast<int>(it.joints.size()) - 1);
    }
    const auto moved = [&](int joint) { return now[static_cast<std::size_t>(joint)]; };
    for (Part& part : upper.parts) {
        const std::string& bone = upper.joints[static_cast<std::size_t>(part.joint)].name;
        if (bone.find("_leg_") != std::string::npos) continue; // a foot in the stirrup is drawn below
        for (Draw& draw : part.looks)
            draw = [=, inner = std::move(draw)](Canvas& c) { c.placed(placedAt(seat, 0, size), [&] { inner(c); }); };
        part.joint = moved(part.joint);
        part.slot = glows(part) ? part.slot : "rider_" + part.slot;
        // Appended after the whole deer, so the layers are sorted only within each of the two
        // halves.
        it.parts.push_back(std::move(part));
    }
    for (const Loose& loose : upper.hanging)
        it.hanging.push_back({moved(loose.joint), loose.reach * size, loose.stiffness});
    for (const Limb& limb : upper.limbs)
        if (limb.grips >= 0)
            it.limbs.push_back({moved(limb.upper),
                                moved(limb.lower),
                                moved(limb.end),
                                limb.bend,
                                limb.steer,
                                moved(limb.grips),
                                {limb.grip.x * size + seat.x, limb.grip.y * size + seat.y}});
    // Arms and grip keep their stance. Names with x or y, such as ffx, are dropped, as the feet
    // they would move are the deer's.
    for (const auto& [name, value] : upper.stance)
        if (name[0] == 'f' || name[0] == 'n' || name == "grip")
            if (name.find_first_of("xy") == std::string::npos) it.stance[name] = value;

    // The near leg goes right behind the first part on the hem. Without a hem nothing matches, and
    // it goes on top of everything.
    const auto hem =
        std::find_if(it.parts.begin(), it.parts.end(), [&](const Part& part) { return part.joint == it.find("hem"); });
    it.parts.insert(
        hem, {Layer::Hips,
              "stirrup",
              it.index("body_hip"),
              {[skin = person.skin, trim = person.trim](Canvas& c) {
                  limb(c, {34, -86}, {16, -58}, 15, 13, skin);
                  limb(c, {16, -58}, {22, -38}, 12.5, 11, skin);
                  c.solid(blob({{16, -44}, {28, -44}, {29, -30}, {16, -27}, {2, -28}, {3, -35}}), 0xB8804A, fine());
                  c.solid(blob({{14, -46}, {30, -46}, {29, -40}, {15, -40}}), trim, thin);
              }},
              1});
    return it;
}

} // namespace sample::figures
