/*
 * Builds the joints and simple parts that round beasts share, and scales a finished puppet. The
 * joints must come first, because feet, arms and face are placed from them and keep the positions
 * read at that moment. Scaling comes last: it changes only what the puppet already holds. The
 * ground is y 0, and up is negative.
 */
#include "sample/content/figures/BeastParts.h"

namespace sample::figures {

// Radius 20 and height 24 put the body's centre at y -24, the hip at -6 and the shoulders at x
// -17.2 and 17.2, y -20.
void roundJoints(Puppet& it, const Stub& s) {
    const double r = s.radius, y = -s.height;
    it.joint("root", "", {0, 0});
    it.joint("body_hip", "root", {0, y + r * 0.9});
    it.joint("body_lower", "body_hip", {0, y + r * 0.9});
    it.joint("body_upper", "body_lower", {0, y});
    it.joint("neck", "body_upper", {0, y});
    it.joint("head", "neck", {0, y});
    for (const auto& [arm, leg, side] :
         {std::tuple{"inner_arm_", "inner_leg_", -1.0}, {"outer_arm_", "outer_leg_", 1.0}}) {
        const std::string a = arm, l = leg;
        it.joint(a + "upper", "body_upper", {side * r * 0.86, y + r * 0.2});
        it.joint(a + "lower", a + "upper", {side * r * 1.0, y + r * 0.3});
        it.joint(a + "hand", a + "lower", {side * r * 1.1, y + r * 0.4});
        // The legs hang on the root and not on the hip, so they are no children of the body's
        // joints.
        it.joint(l + "upper", "root", {side * r * s.feet, -7});
        it.joint(l + "lower", l + "upper", {side * r * s.feet, -6});
        it.joint(l + "foot", l + "lower", {side * r * s.feet, -5});
    }
    // Needs the loop above, which makes the hand it copies.
    it.joint("inner_arm_weapon", "inner_arm_hand", it.at("inner_arm_hand"));
    it.joint("fire_pos", "head", {-r * 1.05, y + r * 0.35});
}

void stubFeet(Puppet& it, const Color& color, double size) {
    for (const std::string leg : {"inner_leg_foot", "outer_leg_foot"}) {
        const Point at = it.at(leg);
        // The sole is drawn at ground level whatever the joint's height.
        it.part(leg[0] == 'i' ? Layer::FarLeg : Layer::NearLeg, leg, [=](Canvas& c) {
            c.solid(blob({{at.x + size * 0.8, at.y - size * 0.3},
                          {at.x + size * 0.8, 0, true},
                          {at.x - size, 0.2, true},
                          {at.x - size * 1.2, -size * 0.5},
                          {at.x - size * 0.3, at.y - size * 0.8}}),
                    color, fine());
        });
    }
}

void stubArms(Puppet& it, const Color& color, double size) {
    for (const std::string arm : {"inner_arm_", "outer_arm_"}) {
        const Point from = it.at(arm + "upper"), to = it.at(arm + "hand");
        // The whole arm is one shape on the upper joint, reaching half its length past the hand.
        it.part(arm[0] == 'i' ? Layer::FarArm : Layer::NearArm, arm + "upper", [=](Canvas& c) {
            c.solid(swelling({from,
                              {(from.x + to.x) / 2, (from.y + to.y) / 2},
                              {to.x + (to.x - from.x) * 0.5, to.y + size * 0.5}},
                             size * 1.7, 0.6),
                    color, fine());
        });
    }
}

void beastFace(Puppet& it, Point at, double size, const Features& features, Layer layer) {
    std::vector<Draw> looks;
    // One drawing for each look, in the order of allLooks; that order is their index in the slot.
    for (const Look look : allLooks)
        looks.push_back([=](Canvas& c) { c.placed(placedAt(at, 0, size), [&] { drawFace(c, features, look); }); });
    it.looks(layer, "head", std::move(looks), "face");
}

Puppet sized(Puppet it, double size) {
    if (size == 1) return it;
    for (Joint& joint : it.joints) joint.at = {joint.at.x * size, joint.at.y * size};
    for (Loose& loose : it.hanging) loose.reach *= size;
    for (Limb& limb : it.limbs) limb.grip = {limb.grip.x * size, limb.grip.y * size};
    // The old drawing is moved into the new one before the assignment, so it survives inside it.
    // It still uses unscaled positions, and the canvas enlarges them about the origin, just as the
    // joints were: {-22, -16} at 1.5 becomes {-33, -24}.
    for (Part& part : it.parts)
        for (Draw& draw : part.looks)
            draw = [size, inner = std::move(draw)](Canvas& c) {
                c.placed(placedAt({0, 0}, 0, size), [&] { inner(c); });
            };
    it.room = {it.room.x * size, it.room.y * size, it.room.width * size, it.room.height * size};
    return it;
}

} // namespace sample::figures
