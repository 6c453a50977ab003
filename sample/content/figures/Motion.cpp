/*
 * Turns a puppet and a motion script into a row of finished poses. The text becomes named tracks,
 * each name is tied once to the joint fields it moves, and a pose is worked out per frame: added
 * turns first, then limbs bent towards their targets, then looks and alphas. Hair and cloth are
 * swung only when all the frames exist, since the swing depends on neighbouring frames. Two
 * scripts can be layered, and their values add up with the puppet's stance.
 */
#include "sample/content/figures/Motion.h"

#include "sample/content/draw/Keys.h"
#include "sample/content/draw/Track.h"

#include <cmath>
#include <numbers>
#include <sstream>
#include <stdexcept>

namespace sample::figures {

namespace {

constexpr double degree = std::numbers::pi / 180;

struct Parsed {
    std::map<std::string, Track> tracks;
    std::vector<Label> labels;
};

// Reads one entry per line: "@0.5 step" is a label and "fa 0:10 0.4:30" a track with two keys.
// Blank lines are skipped. A number that cannot be read makes std::stod throw.
Parsed parse(const std::string& text) {
    Parsed result;
    std::istringstream lines(text);
    for (std::string line; std::getline(lines, line);) {
        std::istringstream words(line);
        std::string name, word;
        if (!(words >> name)) continue;
        if (name[0] == '@') {
            words >> word;
            result.labels.push_back({std::stod(name.substr(1)), word});
            continue;
        }
        std::vector<Key> keys;
        while (words >> word) {
            const std::size_t colon = word.find(':');
            if (colon == std::string::npos) throw std::runtime_error("a motion has a faulty line: " + line);
            keys.push_back({std::stod(word.substr(0, colon)), std::stod(word.substr(colon + 1))});
        }
        // emplace refuses a name that is already there, so a track given twice fails like one
        // without keys.
        if (keys.empty() || !result.tracks.emplace(name, std::move(keys)).second)
            throw std::runtime_error("a motion has a faulty line: " + line);
    }
    return result;
}

// The short names of what motions steer most.
const struct {
    const char *name, *joint;
    double Turn::*member;
    // Turns the script's direction into the puppet's: up 10 becomes -10, because y grows
    // downwards.
    double sign;
} shortNames[] = {
    {"x", "body_hip", &Turn::x, -1},
    {"y", "body_hip", &Turn::y, 1},
    {"turn", "body_hip", &Turn::degrees, -1},
    {"lean", "body_lower", &Turn::degrees, -1},
    {"chest", "body_upper", &Turn::degrees, -1},
    {"head", "head", &Turn::degrees, -1},
    {"tip", "root", &Turn::degrees, 1},
    {"up", "root", &Turn::y, -1},
    {"go", "root", &Turn::x, -1},
    {"fa", "inner_arm_upper", &Turn::degrees, 1},
    {"fb", "inner_arm_lower", &Turn::degrees, 1},
    {"fh", "inner_arm_hand", &Turn::degrees, 1},
    {"fw", "inner_arm_weapon", &Turn::degrees, 1},
    {"na", "outer_arm_upper", &Turn::degrees, 1},
    {"nb", "outer_arm_lower", &Turn::degrees, 1},
    {"nh", "outer_arm_hand", &Turn::degrees, 1},
};

// Keeps a reference to the puppet, which has to outlive it. Nothing changes after construction, so
// poses can be asked for in any order.
class Player final {
public:
    Player(const Puppet& puppet, const Script& script)
        : _puppet(puppet), _over(parse(script.text)), _under(parse(script.under)) {
        for (const Parsed* layer : {&_over, &_under})
            for (const auto& [name, track] : layer->tracks) steer(name);
        // A name that stands only in the stance must be tied as well, or the pose would ignore it.
        for (const auto& [name, value] : puppet.stance) steer(name);
    }

    [[nodiscard]] const std::vector<Label>& labels() const { return _over.labels; }

    [[nodiscard]] Pose pose(double time) const {
        Pose pose;
        pose.turns.resize(_puppet.joints.size());
        // Added, because several names can reach one field: turn 10 and body_hip.r 4 leave the hip
        // at -6.
        for (const auto& [name, joint, member, sign] : _steered)
            pose.turns[static_cast<std::size_t>(joint)].*member += value(name, time) * sign;
        // This follows the plain turns, because the targets and the limbs' upper ends depend on
        // where those put the body.
        for (const Limb& limb : _puppet.limbs) bring(limb, pose, time);
        const double squash = value("squash", time);
        if (squash != 0) {
            for (Turn& turn : pose.turns) turn.sx *= 1 + squash * 0.7, turn.sy *= 1 - squash;
        }
        for (const Part& part : _puppet.parts) {
            const auto [own, at] = find(part.slot, time);
            const bool changes = part.looks.size() > 1;
            // A track named after the slot picks the look if the part has several, and otherwise
            // sets its alpha. A part with several looks and no such track follows the shared
            // "look" track.
            const auto [face, when] = changes && !own ? find("look", time) : std::pair{own, at};
            pose.looks.push_back(changes && face ? static_cast<int>(face->last(when)) : 0);
            pose.alphas.push_back(!changes && own ? own->at(at) : part.alpha);
        }
        return pose;
    }

    [[nodiscard]] double value(const std::string& name, double time) const {
        const auto over = _over.tracks.find(name), under = _under.tracks.find(name);
        const auto start = _puppet.stance.find(name);
        return (over == _over.tracks.end() ? 0 : over->second.at(time)) +
               (under == _under.tracks.end() ? 0 : under->second.at(clock(time))) +
               (start == _puppet.stance.end() ? 0 : start->second);
    }

private:
    [[nodiscard]] double clock(double time) const {
        // Read directly, not through value: with a clock track in the lower script, value would
        // call this again without end.
        const auto track = _over.tracks.find("clock");
        return track == _over.tracks.end() ? time : track->second.at(time);
    }

    // What cannot be added up is taken from the upper script that has it.
    [[nodiscard]] std::pair<const Track*, double> find(const std::string& name, double time) const {
        if (const auto over = _over.tracks.find(name); over != _over.tracks.end()) return {&over->second, time};
        if (const auto under = _under.tracks.find(name); under != _under.tracks.end())
            return {&under->second, clock(time)};
        return {nullptr, 0};
    }

    struct Steered {
        std::string name;
        int joint;
        double Turn::*member;
        double sign;
    };

    // Ties each name once. value already sums both scripts, so a second entry would count that sum
    // twice.
    void steer(const std::string& name) {
        for (const Steered& known : _steered)
            if (known.name == name) return;
        for (const auto& known : shortNames) {
            if (name != known.name) continue;
            const int joint = _puppet.find(known.joint);
            if (joint >= 0) _steered.push_back({name, joint, known.member, known.sign});
            return;
        }
        const std::size_t dot = name.rfind('.');
        if (dot == std::string::npos) return; // feet and the like, read where they are needed
        const int joint = _puppet.find(name.substr(0, dot));
        if (joint < 0) return; // not every figure has a tail
        const std::string what = name.substr(dot + 1);
        const auto add = [&](double Turn::*member) { _steered.push_back({name, joint, member, 1}); };
        if (what == "r") add(&Turn::degrees);
        if (what == "x") add(&Turn::x);
        if (what == "y") add(&Turn::y);
        if (what == "s") add(&Turn::sx), add(&Turn::sy);
    }

    // Bends a two-part limb by the law of cosines so that its end meets a target. It overwrites
    // the turns of both parts, and for a foot that of the end too. A gripping limb keeps its
    // scripted turns while grip is below 0.5.
    void bring(const Limb& limb, Pose& pose, double time) const {
        if (limb.grips >= 0 && value("grip", time) < 0.5) return;
        const auto at = [&](int joint) -> Turn& { return pose.turns[static_cast<std::size_t>(joint)]; };
        const auto rest = [&](int joint) { return _puppet.joints[static_cast<std::size_t>(joint)].at; };
        // Placed anew for each limb, so that it sees what earlier limbs changed.
        const std::vector<Placed> placed = placeJoints(_puppet, pose);
        const auto now = [&](int joint) { return placed[static_cast<std::size_t>(joint)]; };
        Point target = limb.grip;
        if (limb.grips >= 0) {
            target = now(limb.grips).matrix * limb.grip;
        } else {
            const Point foot = rest(limb.end);
            // Feet are set against joint 0, not the hip, so they stay planted when the body sinks.
            // The offsets are subtracted: a y of 10 lifts the foot.
            target = placed[0].matrix *
                     Point{foot.x - value(limb.steer + "x", time), foot.y - value(limb.steer + "y", time)};
        }

        const auto way = [](Point from, Point to) {
            return std::pair{std::hypot(to.x - from.x, to.y - from.y),
                             std::atan2(to.y - from.y, to.x - from.x) / degree};
        };
        const auto [upper, upperRest] = way(rest(limb.upper), rest(limb.lower));
        const auto [lower, lowerRest] = way(rest(limb.lower), rest(limb.end));
        const auto [distance, direction] = way(now(limb.upper).at, target);
        // Small figures have short limbs: rather than let go, they stretch a little.
        const double stretch = std::clamp(distance / (upper + lower) * 1.002, 1.0, 1.35);
        // With both parts 100 long and the target at 220, stretch is about 1.102 and d stays 220,
        // just within reach. The limits on d keep a real triangle and keep the division by d away
        // from zero.
        const double a = upper * stretch, b = lower * stretch,
                     d = std::clamp(distance, std::abs(a - b) + 0.1, (a + b) * 0.9995);
        // bow is the angle between the upper part and the line to the target, fold how far the
        // lower part turns from straight. For a = b = 100 and d = 141.4 they are 45 and 90. The
        // inner clamps stop rounding from pushing acos out of its range.
        const double bow = std::acos(std::clamp((a * a + d * d - b * b) / (2 * a * d), -1.0, 1.0)) / degree,
                     fold = 180 - std::acos(std::clamp((a * a + b * b - d * d) / (2 * a * b), -1.0, 1.0)) / degree;
        const int above = _puppet.joints[static_cast<std::size_t>(limb.upper)].parent;
        const double inherited = now(above).degrees, thigh = direction + limb.bend * bow,
                     shin = thigh - limb.bend * fold;
        // A turn counts from the rest heading and on top of what the parent hands down, so both
        // are taken off. The upper joint must have a parent.
        at(limb.upper).degrees = std::remainder(thigh - upperRest - inherited, 360);
        at(limb.lower).degrees = std::remainder(shin - lowerRest - (thigh - upperRest), 360);
        at(limb.upper).sy *= stretch, at(limb.lower).sy *= stretch;
        // The shin's turn is taken off again, so a bent knee leaves the foot level with joint 0
        // unless the script turns it.
        if (limb.grips < 0)
            at(limb.end).degrees =
                now(0).degrees + value(limb.steer + "r", time) * -1 - std::remainder(shin - lowerRest, 360);
    }

    const Puppet& _puppet;
    Parsed _over, _under;
    std::vector<Steered> _steered;
};

// Lets hair and cloth follow the joint that they hang on, each as a pendulum of its own.
void hang(const Puppet& puppet, const Player& player, bool loop, std::vector<Pose>& frames) {
    const int count = static_cast<int>(frames.size());
    // Each joint sees the swings already written by those before it, so a piece hung on another
    // must come later in the list.
    for (const Loose& loose : puppet.hanging) {
        const auto joint = static_cast<std::size_t>(loose.joint);
        const auto above = static_cast<std::size_t>(puppet.joints[joint].parent);
        std::vector<Point> anchor;
        std::vector<double> carried;
        for (const Pose& frame : frames) {
            const std::vector<Placed> placed = placeJoints(puppet, frame);
            anchor.push_back(placed[joint].at), carried.push_back(placed[above].degrees);
        }
        // The last frame of a loop repeats the first, so with 25 frames only 24 count: -1 becomes
        // 23 and 24 becomes 0. Otherwise the end frames are held. At least two frames are needed.
        const auto frame = [&](int i) {
            if (loop) return static_cast<std::size_t>((i % (count - 1) + count - 1) % (count - 1));
            return static_cast<std::size_t>(std::clamp(i, 0, count - 1));
        };
        // A damped spring. Drag grows with the root of the stiffness, so stiffer pieces swing
        // faster but overshoot by the same share.
        const double pull = 90 * loose.stiffness, drag = 7 * std::sqrt(loose.stiffness), dt = 1 / framesPerSecond;
        // Without wind it settles at 0.4 of the parent's turn: with 50 above, it heads for 20.
        const auto goal = [&](std::size_t i) {
            return carried[i] * 0.4 - player.value("wind", static_cast<double>(i) * dt);
        };
        double angle = goal(0), speed = 0;
        const int rounds = loop ? 4 : 1; // a loop has to come round to where it began
        for (int i = 0; i < (count - 1) * rounds + 1; ++i) {
            const std::size_t here = frame(i), before = frame(i - 1), after = frame(i + 1);
            // The second difference of the anchor's x is its acceleration. Dividing by reach makes
            // long pieces answer less.
            const double push =
                (anchor[after].x - 2 * anchor[here].x + anchor[before].x) / (dt * dt) / loose.reach / degree * 0.35;
            // Only the last round is written. With 25 frames in a loop, i from 72 to 96 fills
            // frames 0 to 24.
            if (i >= (count - 1) * (rounds - 1)) {
                const auto shown = static_cast<std::size_t>(i - (count - 1) * (rounds - 1));
                // The parent's turn reaches this joint anyway, so it is taken off here.
                frames[shown].turns[joint].degrees += std::clamp(angle - carried[here], -75.0, 75.0);
            }
            // Four small steps per frame, speed before angle, keep a stiff spring steady.
            for (int step = 0; step < 4; ++step) {
                speed += (pull * (goal(here) - angle) - drag * speed + push) * dt / 4;
                angle += speed * dt / 4;
            }
        }
    }
}

} // namespace

// A length of zero still gives two frames, the least that hang can work with.
Played play(const Puppet& puppet, const Script& script) {
    const Player player(puppet, script);
    Played result;
    const int count = std::max(1, static_cast<int>(std::lround(script.seconds * framesPerSecond)));
    for (int i = 0; i <= count; ++i) result.frames.push_back(player.pose(i / framesPerSecond));
    // Made equal before hang, which treats the last frame of a loop as the first.
    if (script.loop) result.frames.back() = result.frames.front();
    hang(puppet, player, script.loop, result.frames);
    result.labels = player.labels();
    return result;
}

} // namespace sample::figures
