// A figure made of flat parts on joints, as a maker of paper puppets would cut it: everything is drawn where it lies
// when the figure stands at rest, facing left, with its feet on the ground at the origin.
#pragma once

#include "sample/content/draw/Canvas.h"

#include <functional>
#include <map>
#include <string>
#include <vector>

namespace sample::figures {

// Back to front. "Far" is the side away from the onlooker. Both arms lie before the body and the head, so that what
// they lift is always seen.
enum class Layer {
    Aura,
    Cloak,
    BackHair,
    FarLeg,
    NearLeg,
    Hips,
    Chest,
    Collar,
    Ear,
    Head,
    Face,
    Fringe,
    Hat,
    FarArm,
    FarTool,
    FarHand,
    NearArm,
    NearTool,
    NearHand,
    Front
};

using Draw = std::function<void(Canvas&)>;

struct Joint {
    std::string name;
    int parent = -1;
    Point at;
    Point shown{1, 1}; // the size that the client gives it, on top of everything here
};

struct Part {
    Layer layer = Layer::Chest;
    std::string slot;
    int joint = 0;
    std::vector<Draw> looks;
    double alpha = 1; // while no motion says otherwise
};

// The stage adds the colors of such slots to what lies behind them.
[[nodiscard]] inline bool glows(const Part& part) {
    return part.slot.starts_with("fl_");
}

// A joint that hangs loosely, like hair or cloth: it follows late, swings over and comes to rest.
struct Loose {
    int joint = 0;
    double reach = 30;    // how far below the joint its weight hangs
    double stiffness = 1; // 1: long hair; more: cloth, metal
};

// Two joints that bring a third one to a place: legs, and arms that hold something with both hands.
struct Limb {
    int upper = 0, lower = 0, end = 0;
    double bend = 1;   // 1: knees, forward; -1: elbows, backward
    std::string steer; // the name under which motions move its end
    int grips = -1;    // the joint that the end holds on to, if any
    Point grip;        // where, at rest
};

class Puppet final {
public:
    int joint(const std::string& name, const std::string& parent, Point at);
    void loose(const std::string& name, const std::string& parent, Point at, double reach, double stiffness = 1);
    void limb(const std::string& upper, const std::string& lower, const std::string& end, const std::string& steer,
              double bend = 1);
    void part(Layer layer, const std::string& bone, Draw draw, const std::string& slot = "");
    void looks(Layer layer, const std::string& bone, std::vector<Draw> draws, const std::string& slot,
               double alpha = 1);

    [[nodiscard]] int find(const std::string& joint) const; // -1: there is none
    [[nodiscard]] int index(const std::string& joint) const;
    [[nodiscard]] Point at(const std::string& joint) const { return joints[static_cast<std::size_t>(index(joint))].at; }

    Rect room{-170, -270, 340, 300}; // everything is drawn within
    std::vector<Joint> joints;
    std::vector<Part> parts; // in the order of their layers
    std::vector<Loose> hanging;
    std::vector<Limb> limbs;
    std::map<std::string, double> stance; // what its motions start from, see Motion.h
};

// Where the joints of somebody on two legs lie: heights above the ground, and how far from the middle.
struct Build {
    double neck, shoulder, waist, hip, knee, ankle;
    double shoulders, hips;
    double upperArm, lowerArm;
    double splay = 6; // how far the elbows stand off
};
void joinBody(Puppet& it, const Build& build);

} // namespace sample::figures
