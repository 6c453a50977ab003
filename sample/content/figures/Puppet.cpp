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
    const auto front = std::find_if(parts.begin(), parts.end(), [layer](const Part& it) { return it.layer > layer; });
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

} // namespace sample::figures
