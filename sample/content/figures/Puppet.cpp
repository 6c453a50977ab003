/*
 * Fills the lists that make up a puppet and keeps two orders on which drawing relies: a joint
 * comes after its parent, because the parent is looked up when the joint is added, and parts lie
 * sorted by layer. Names become indexes at once, so a wrong one throws while the figure is being
 * built. joinBody uses these methods to lay out the joints of a body on two legs.
 */
#include "sample/content/figures/Puppet.h"

#include <algorithm>
#include <stdexcept>

namespace sample::figures {

int Puppet::joint(const std::string& name, const std::string& parent, Point place) {
    joints.push_back({name, parent.empty() ? -1 : index(parent), place, {1, 1}});
    return static_cast<int>(joints.size()) - 1;
}

void Puppet::loose(const std::string& name, const std::string& parent, Point place, double reach, double stiffness) {
    hanging.push_back({joint(name, parent, place), reach, stiffness});
}

void Puppet::limb(const std::string& upper, const std::string& lower, const std::string& end, const std::string& steer,
                  double bend) {
    limbs.push_back({index(upper), index(lower), index(end), bend, steer, -1, {}});
}

void Puppet::part(Layer layer, const std::string& bone, Draw draw, const std::string& slot) {
    looks(layer, bone, {std::move(draw)}, slot);
}

void Puppet::looks(Layer layer, const std::string& bone, std::vector<Draw> draws, const std::string& slot,
                   double alpha) {
    // The new part goes before the first one of a higher layer, so parts of one layer keep the
    // order in which they were added.
    const auto front = std::find_if(parts.begin(), parts.end(), [layer](const Part& it) { return it.layer > layer; });
    // Numbered by the order of adding, not by place: the third part is part_3 even if it goes to
    // the very back. One more part earlier in a builder renames the unnamed ones after it.
    const std::string name = slot.empty() ? "part_" + std::to_string(parts.size() + 1) : slot;
    parts.insert(front, {layer, name, index(bone), std::move(draws), alpha});
}

int Puppet::find(const std::string& name) const {
    const auto found = std::find_if(joints.begin(), joints.end(), [&](const Joint& it) { return it.name == name; });
    return found == joints.end() ? -1 : static_cast<int>(found - joints.begin());
}

int Puppet::index(const std::string& name) const {
    const int found = find(name);
    if (found < 0) throw std::runtime_error("the figure has no joint " + name);
    return found;
}

void joinBody(Puppet& it, const Build& b) {
    const double small = b.splay / 2;
    it.joint("root", "", {0, 0});
    it.joint("body_hip", "root", {0, -b.hip});
    it.joint("body_lower", "body_hip", {0, -b.hip - small});
    it.joint("body_upper", "body_lower", {0, -b.waist});
    it.joint("neck", "body_upper", {-small / 2, -b.neck});
    it.joint("head", "neck", {-small / 2, -b.neck - small});
    const struct {
        std::string arm, leg, steer;
        double side;
    } sides[] = {{"inner_arm_", "inner_leg_", "ff", -1}, {"outer_arm_", "outer_leg_", "nf", 1}};
    for (const auto& [arm, leg, steer, side] : sides) {
        // With shoulder 100, upperArm 20 and splay 6 the elbow lies at y -80, 6 further out than
        // the shoulder, and the hand 8.4 further out.
        const double x = side * b.shoulders, hip = side * b.hips;
        it.joint(arm + "upper", "body_upper", {x, -b.shoulder});
        it.joint(arm + "lower", arm + "upper", {x + side * b.splay, -b.shoulder + b.upperArm});
        it.joint(arm + "hand", arm + "lower", {x + side * b.splay * 1.4, -b.shoulder + b.upperArm + b.lowerArm});
        it.joint(leg + "upper", "body_hip", {hip, -b.hip + small});
        it.joint(leg + "lower", leg + "upper", {hip, -b.knee});
        it.joint(leg + "foot", leg + "lower", {hip, -b.ankle});
        it.limb(leg + "upper", leg + "lower", leg + "foot", steer);
    }
}

} // namespace sample::figures
