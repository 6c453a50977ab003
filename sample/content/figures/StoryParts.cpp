/*
 * Holds the shared pieces from which the large speaking figures are built: joints, legs, sleeves,
 * hands, hair and faces, and the scripts of their gestures. Some functions paint on a canvas at
 * once, others add painters to the puppet that run later; the functions that resize wrap those
 * painters and move the joints to match. bigFace and gestures depend on each other, since the
 * scripts pick eyes and mouths by the order in which bigFace lists them.
 */
#include "sample/content/figures/StoryParts.h"

#include "sample/content/draw/Track.h"

#include <fmt/format.h>

#include <set>
#include <sstream>

namespace sample::figures {

namespace {

constexpr Color lash = 0x35222A;

// Round the origin, one wide and one high; the outer corner is at the right.
void eye(Canvas& c, const BigFace& f, Gaze gaze) {
    // The sign of bow turns the lid over: 1 sags to 0.2 below the middle, for a shut eye, and
    // -1.15 arches to 0.23 above it, for a smile. The lashes fit only the sagging curve, so the
    // arch goes without them.
    const auto lid = [&](double bow, double width) { // a closed eye, as a line that swells
        c.fill(blob({{-0.52, -0.04 * bow, true},
                     {-0.2, 0.2 * bow},
                     {0.18, 0.21 * bow},
                     {0.56, -0.08 * bow, true},
                     {0.2, 0.21 * bow + width},
                     {-0.2, 0.2 * bow + width}}),
               lash);
        if (f.lashes > 0 && bow > 0)
            for (const auto& [x, y] : {std::pair{0.3, 0.2}, {0.44, 0.1}})
                c.fill(blob({{x - 0.05, y, true}, {x + 0.16, y + 0.14, true}, {x + 0.04, y + 0.02, true}}), lash);
    };
    if (gaze == Gaze::Shut) return lid(1, 0.11);
    if (gaze == Gaze::Smiling) return c.placed({1, 0, 0, 1, 0, 0.06}, [&] { lid(-1.15, 0.12); });

    // How far the upper lid comes down, in eye heights. Added to the upper knots, it leaves the
    // lower lid in place: with lids at 0.09, Worried gives 0.19 and the top of the white goes from
    // -0.47 to -0.28. Half and Wide ignore the figure's own lids.
    const double drop = gaze == Gaze::Half   ? 0.34
                        : gaze == Gaze::Wide ? -0.05
                                             : f.lids + (gaze == Gaze::Worried ? 0.1 : 0);
    const Shape white = blob({{-0.48, 0.1},
                              {-0.37, -0.3 + drop},
                              {0.02, -0.47 + drop},
                              {0.41, -0.31 + drop},
                              {0.5, 0.02},
                              {0.37, 0.36},
                              {0.02, 0.47},
                              {-0.34, 0.4}});
    c.fill(white, 0xFFFDF8);
    c.within(white, [&] {
        // A wide eye gets a smaller iris, 0.92 * 0.78 or about 0.72 high in a white of about 0.99,
        // so white shows above and below it.
        const double size = gaze == Gaze::Wide ? 0.78 : 1;
        c.placed({size, 0, 0, size, -0.03, gaze == Gaze::Wide ? 0.0 : 0.01}, [&] {
            const Shape iris = oval({-0.36, -0.45, 0.72, 0.92});
            c.fill(
                iris,
                Paint::linear(
                    {0, -0.45}, {0, 0.47},
                    {{0, f.iris.dim(0.72)}, {0.4, f.iris.dim(0.25)}, {0.75, f.iris.lit(0.15)}, {1, f.iris.lit(0.65)}}));
            c.within(iris, [&] {
                c.fill(oval({-0.27, 0.12, 0.54, 0.34}), f.iris.lit(0.6).faded(0.55));
                for (int i = -3; i <= 3; ++i)
                    c.line(thread({{i * 0.04, 0.05}, {i * 0.1, 0.42}}), f.iris.lit(0.8).faded(0.4), 0.025);
            });
            c.fill(oval({-0.17, -0.26, 0.34, 0.46}), f.iris.dim(0.88));
            c.line(iris, f.iris.dim(0.8), 0.06);
        });
        c.fill(blob({{-0.6, -0.7}, {0.6, -0.7}, {0.6, -0.2 + drop}, {0.02, -0.32 + drop}, {-0.6, -0.14 + drop}}),
               lash.faded(0.3)); // the lid's shadow
        c.fill(oval({-0.31, -0.34 + drop * 0.4, 0.27, 0.27}), colors::white);
        c.fill(oval({0.07, 0.17, 0.15, 0.13}), colors::white.faded(0.9));
        c.fill(circle({0.14, -0.12}, 0.035), colors::white.faded(0.9));
    });
    const double thick = f.lashes > 0 ? 0.14 : 0.1;
    // Drawn outside the clip, so that it may cover the top edge of the white and run out past the
    // corner. The tip there lengthens with lashes: at 1.2 it reaches 0.6 + 0.168 = 0.768. It takes
    // only 0.4 of the drop, so the corner stays nearly still while the lid comes down.
    c.fill(blob({{-0.55, 0.06, true},
                 {-0.41, -0.33 + drop},
                 {0.01, -0.47 - thick + drop},
                 {0.45, -0.38 + drop},
                 {0.6 + 0.14 * f.lashes, -0.12 + drop * 0.4, true},
                 {0.5, -0.13 + drop * 0.6},
                 {0.33, -0.31 + drop},
                 {0.01, -0.43 + drop},
                 {-0.34, -0.22 + drop}}),
           lash);
    if (f.lashes > 0) {
        c.fill(blob({{0.46, -0.3 + drop, true}, {0.72, -0.4 + drop, true}, {0.56, -0.18 + drop, true}}), lash);
        c.fill(blob({{0.3, -0.42 + drop, true}, {0.5, -0.58 + drop, true}, {0.44, -0.34 + drop, true}}), lash);
    }
    c.line(thread({{-0.1, 0.5}, {0.18, 0.47}, {0.4, 0.34}}), lash.faded(0.75), 0.045);
    c.line(thread({{-0.3, -0.56 + drop}, {0.04, -0.7 + drop}, {0.4, -0.56 + drop}}), lash.faded(0.45), 0.035);
}

void mouth(Canvas& c, const BigFace& f, Speech speech) { // round the origin
    const Color inside = 0x8E2F36, tongue = 0xEE8A80;
    const Finish edge{.outline = 2, .ink = f.lips.dim(0.35), .shadow = 0, .light = 0};
    const auto open = [&](const std::vector<Knot>& knots, const Rect& tip, double teeth) {
        const Shape shape = blob(knots);
        c.fill(shape, inside);
        c.within(shape, [&] {
            c.fill(oval(tip), tongue);
            if (teeth > 0) c.fill(box({-30, -20, 60, 14 + teeth}), 0xFFFCF4);
        });
        c.line(shape, edge.ink, edge.outline);
    };
    // A reserved figure still has a laughing look, so scripts can ask for it by the same number,
    // but it shows the closed smile.
    if (speech == Speech::Laughing && f.reserved) speech = Speech::Smile;
    switch (speech) {
    case Speech::Smile:
        c.fill(blob({{-13, -3.4, true}, {-3, 2.6}, {12, -2.8, true}, {-2, 5}}), edge.ink);
        c.line(thread({{-14.5, -5}, {-13, -2.6}}), edge.ink, 1.6);
        c.line(thread({{-7, 9}, {-2, 10}, {3, 9}}), f.lips.faded(0.4), 1.7);
        break;
    case Speech::Talking:
        open({{-11, -3, true}, {0, -4}, {10, -2.4, true}, {6, 7}, {-5, 8}}, {-7, 3, 14, 8}, 0);
        break;
    case Speech::Laughing:
        open({{-18, -6.6, true}, {0, -3.4}, {18, -5.6, true}, {11, 12}, {-1, 16}, {-12, 12}}, {-11, 6, 22, 13}, 2);
        break;
    case Speech::Round:
        open({{-7.5, 1}, {0, -7}, {7.5, 1}, {0, 11}}, {-6, 5, 12, 8}, 0);
        break;
    case Speech::Wavering:
        c.line(thread({{-13, 2}, {-8, -2.4}, {-2, 2}, {4, -2.4}, {11, 1.6}}), edge.ink, 2.5);
        break;
    case Speech::Small:
        c.line(thread({{-9, 1}, {-1, -1.2}, {7, 1.4}}), edge.ink, 2.4);
        c.line(thread({{-5, 8}, {2, 8}}), f.lips.faded(0.4), 1.6);
        break;
    case Speech::Lamenting: // talks with its corners down
        open({{-9, 7, true}, {-6, -1}, {-1, -4}, {5, -1}, {8, 6, true}, {0, 4.6}}, {-5, 2, 10, 8}, 0);
        break;
    }
}

// How the body stands at a moment of a gesture, only half as far: that can be kept while somebody reads.
struct Stance {
    std::string taken, kept; // as the gesture ends, and from then on

    Stance(const std::string& gesture, double moment, double end) {
        // Only these tracks of the body pass on. Others in the gesture, such as its eyes or mouth,
        // are skipped; the faces of the held motions are written out in gestures.
        const std::set<std::string> lasting{"x", "y", "lean", "head", "fa", "fb", "fh", "na", "nb", "nh"};
        std::istringstream lines(gesture);
        for (std::string line; std::getline(lines, line);) {
            std::istringstream words(line);
            std::string name, word;
            if (!(words >> name) || !lasting.contains(name)) continue;
            // A word is time:value. stod stops at the colon and so reads the time, and what
            // follows the colon is the value. Without a colon npos + 1 is 0, and the same number
            // serves as both.
            std::vector<Key> keys;
            while (words >> word) keys.push_back({std::stod(word), std::stod(word.substr(word.find(':') + 1))});
            // If head is at 8 at moment 1.7 and the end is 2.3, the value is 4: taken stays at 0
            // until 1.7 and comes to 4 at 2.3, and kept starts at 4, so the change to the held
            // motion does not jump.
            const double value = Track(keys).at(moment) / 2;
            taken += fmt::format("{} 0:0 {}:0 {}:{}\n", name, moment, end, value);
            kept += fmt::format("{} 0:{}\n", name, value);
        }
    }
};

} // namespace

void bodyJoints(Puppet& it, const Build& build) {
    joinBody(it, build);
    it.joint("inner_arm_weapon", "inner_arm_hand", it.at("inner_arm_hand"));
    // Looks are painted on a canvas of this size, x from -330 to 330 and y from -800 to 40, and
    // what lies outside is not in the picture. nearer does not enlarge the room, so the finished
    // figure has to fit into it as well.
    it.room = {-330, -800, 660, 840};
}

Draw onHead(Point at, const Draw& draw) {
    return [=](Canvas& c) { c.placed(placedAt(at), [&] { draw(c); }); };
}

Shape softHead() {
    return blob({{-55, -30},
                 {-60, -6},
                 {-60, 14},
                 {-54, 34},
                 {-40, 54},
                 {-23, 67},
                 {-12, 69},
                 {4, 63},
                 {26, 48},
                 {47, 26},
                 {57, -2},
                 {53, -34},
                 {26, -62},
                 {-6, -68},
                 {-38, -56}});
}

// Adds cheeks, eyes, mouth and brows as slots of their own, so that scripts can change one without
// the others. Face and outline arrive by reference, but the painters capture by value and keep
// copies, so a caller may pass temporaries. The boxes in f are measured from the point at, which
// onHead makes the origin.
void bigFace(Puppet& it, Point at, const BigFace& f, const Shape& outline) {
    const auto add = [&](Layer layer, const std::string& bone, std::vector<Draw> draws, const std::string& slot) {
        for (Draw& draw : draws) draw = onHead(at, draw);
        it.looks(layer, bone, std::move(draws), slot);
    };
    add(Layer::Head, "head", {[=](Canvas& c) {
            Finish skin = bold;
            skin.shadow = 0.2, skin.soft = 20;
            c.solid(outline, f.skin, skin);
            c.within(outline, [&] {
                c.fill(
                    blob({{-70, -80}, {70, -80}, {70, -20}, {40, -26}, {10, -36}, {-20, -30}, {-44, -22}, {-70, -16}}),
                    f.skin.dim(0.22).faded(0.45)); // under the fringe
                for (const Rect& r : {f.far, f.near})
                    c.placed({1, 0, 0, 0.55, r.x + r.width * (r.x < f.near.x ? 0.4 : 0.66), r.bottom() + 6}, [&] {
                        c.glow({0, 0}, 19, f.blush);
                    });
            });
            if (f.freckles)
                for (const auto& [x, y] :
                     {std::pair{-44.0, 36.0}, {-37.0, 40.0}, {-32.0, 35.0}, {16.0, 38.0}, {24.0, 42.0}, {32.0, 37.0}})
                    c.fill(circle({x, y}, 2), Color(0xA8603A, 0.75));
            else
                for (const auto& [x, y] : {std::pair{-42.0, 38.0}, {-36.0, 38.0}, {21.0, 40.0}, {28.0, 40.0}})
                    c.line(thread({{x + 2, y - 4}, {x - 2, y + 3}}), f.blush.faded(1.4), 1.6);
            c.line(thread({{-25, 27}, {-28.5, 32}, {-25, 34}}), f.skin.dim(0.55), 2.2);
        }},
        "cheeks");
    std::vector<Draw> eyes, mouths;
    // This order is the numbering that the scripts use: 0 is open, 1 half, 2 shut, 3 smiling, 4
    // wide and 5 worried. Add new ones at the end, or the eyes tracks in gestures change their
    // meaning.
    for (const Gaze gaze : {Gaze::Open, Gaze::Half, Gaze::Shut, Gaze::Smiling, Gaze::Wide, Gaze::Worried})
        eyes.push_back([=](Canvas& c) {
            // eye works in a box one wide and one high, so the scale here is the size of the eye
            // itself. A negative width mirrors the far eye, which brings its outer corner to the
            // left.
            for (const auto& [r, side] : {std::pair{f.far, -1.0}, {f.near, 1.0}})
                c.placed({r.width * side, 0, 0, r.height, r.x + r.width / 2, r.y + r.height / 2},
                         [&] { eye(c, f, gaze); });
        });
    // Numbered from 0 to 6 in the same way for the mouth tracks. Look 0 shows the figure's calm
    // mouth, which need not be a smile.
    for (const Speech speech : {Speech::Smile, Speech::Talking, Speech::Laughing, Speech::Round, Speech::Wavering,
                                Speech::Small, Speech::Lamenting})
        mouths.push_back([=](Canvas& c) {
            c.placed(placedAt({-19, 48}), [&] { mouth(c, f, speech == Speech::Smile ? f.calm : speech); });
        });
    add(Layer::Face, "head", std::move(eyes), "eyes");
    add(Layer::Face, "head", std::move(mouths), "mouth");
    const struct {
        std::string name;
        Point middle;
        double width;
    } brows[] = {{"brow_far", {f.far.x + f.far.width * 0.52, f.far.y - 13}, 27},
                 {"brow_near", {f.near.x + f.near.width * 0.5, f.near.y - 14}, 37}};
    for (const auto& [name, middle, width] : brows) {
        // Each brow has a joint at its middle, so tracks such as brow_far.y and brow_far.r can
        // move it apart from the head. The joint needs the head's place added, while the painter
        // gets that from onHead.
        it.joint(name, "head", {at.x + middle.x, at.y + middle.y});
        const double side = name == "brow_far" ? -1 : 1;
        add(Layer::Fringe, name, {[=, width = width, middle = middle](Canvas& c) {
                const double w = width / 2, t = f.browWidth;
                c.fill(blob({{middle.x - side * w, middle.y + 3, true},
                             {middle.x - side * w * 0.5, middle.y - t * 0.5},
                             {middle.x + side * w * 0.3, middle.y - t * 0.8},
                             {middle.x + side * w, middle.y + 3, true},
                             {middle.x + side * w * 0.3, middle.y + t * 0.1},
                             {middle.x - side * w * 0.5, middle.y + t * 0.5}}),
                       f.brow);
            }},
            name);
    }
}

void lock(Canvas& c, const std::vector<Knot>& outline, const Color& color,
          const std::vector<std::vector<Point>>& strands, double width) {
    const Shape shape = blob(outline);
    // No outline yet, since the strands are painted up to the edge; the ink goes on last, over
    // them.
    c.solid(shape, color, {.outline = 0, .soft = 12, .shadow = 0.3, .light = 0.34});
    c.within(shape, [&] {
        for (const auto& strand : strands) c.fill(swelling(strand, 3.4, 0.4), color.dim(0.42).faded(0.8));
    });
    c.line(shape, colors::ink, width);
}

void hand(Canvas& c, Point wrist, double degrees, const Color& skin, double size, bool mirrored) {
    // The mirror is the right-hand factor, so it acts first, in the hand's own axes about the
    // wrist. Fingers point towards positive y, and the thumb lies at negative x unless mirrored.
    const Matrix place = placedAt(wrist, degrees, size) * Matrix{mirrored ? -1.0 : 1.0, 0, 0, 1, 0, 0};
    c.placed(place, [&] {
        c.solid(blob({{-9, -6}, {9, -6}, {13, 6}, {14, 18}, {11, 32}, {4, 38}, {-6, 37}, {-12, 28}, {-13, 12}}), skin,
                mild);
        for (const auto& [x, y] : {std::pair{-5.0, 36.0}, {0.5, 38.0}, {6.0, 36.0}})
            c.line(thread({{x, y}, {x + 0.6, y - 13}}), skin.dim(0.5), 1.7);
        c.solid(blob({{-10, 4}, {-18, 9}, {-21, 20}, {-17, 27}, {-12, 24}, {-8, 14}}), skin, slight);
    });
}

void pointingHand(Canvas& c, Point wrist, double degrees, const Color& skin, double size, bool mirrored) {
    const Matrix place = placedAt(wrist, degrees, size) * Matrix{mirrored ? -1.0 : 1.0, 0, 0, 1, 0, 0};
    c.placed(place, [&] {
        c.solid(blob({{-4, 18}, {4, 18}, {5, 40}, {0, 49}, {-5, 40}}), skin, slight);
        c.solid(blob({{-9, -6}, {9, -6}, {14, 6}, {14, 20}, {8, 27}, {-3, 27}, {-11, 22}, {-13, 10}}), skin, mild);
        for (const double y : {12.0, 18.5}) c.line(thread({{4, y}, {13, y - 1}}), skin.dim(0.5), 1.7);
        c.solid(blob({{-10, 6}, {-4, 10}, {4, 15}, {2, 21}, {-8, 18}, {-13, 13}}), skin, slight);
    });
}

// more is taken by value and grows here, so the caller's list stays as it was. The body's joints,
// with the weapon joint from bodyJoints, must exist by now, because undo looks them up by name.
void undoBody(Puppet& it, double x, double y, std::vector<std::string> more) {
    for (const char* const name : {"root", "body_hip", "body_lower", "body_upper", "inner_arm_weapon"})
        more.push_back(name);
    for (const std::string side : {"inner_", "outer_"})
        for (const char* const name : {"arm_upper", "arm_lower", "arm_hand", "leg_upper", "leg_lower", "leg_foot"})
            more.push_back(side + name);
    for (const std::string& name : more) undo(it, name, x, y);
}

void undo(Puppet& it, const std::string& joint, double x, double y) {
    // Replaces an earlier factor. rig divides by it, so neither x nor y may be 0.
    it.joints[static_cast<std::size_t>(it.index(joint))].shown = {x, y};
}

void upperSleeve(Canvas& c, Point a, Point b, double width, const Color& color) {
    const double dx = b.x - a.x, dy = b.y - a.y, length = std::hypot(dx, dy), w = width / 2;
    // Turns the axes so that y runs from a to b: the point 0, length lands on b. The two points
    // must differ, since length is a divisor.
    c.placed({dy / length, -dx / length, dx / length, dy / length, a.x, a.y}, [&] {
        c.solid(blob({{-w * 1.05, 0},
                      {-w * 0.7, -w * 0.9},
                      {w * 0.7, -w * 0.9},
                      {w * 1.05, 0},
                      {w * 0.96, length * 0.5},
                      {w * 0.9, length},
                      {0, length + w},
                      {-w * 0.9, length},
                      {-w * 0.96, length * 0.5}}),
                color, bold);
    });
}

void longLegs(Puppet& it, double w, const Color& leg, const Color& boot, double height) {
    for (const std::string side : {"inner_leg_", "outer_leg_"}) {
        const Layer layer = side[0] == 'i' ? Layer::FarLeg : Layer::NearLeg;
        const Point a = it.at(side + "upper"), b = it.at(side + "lower"), d = it.at(side + "foot");
        it.part(layer, side + "upper", [=](Canvas& c) { limb(c, a, b, w, w * 0.88, leg, bold); });
        // The boot's shaft turns with the lower leg and its toe with the foot. They overlap
        // between about -38 and -20, so the ankle can bend a little without a gap. The shaft's
        // height is measured from the ground at 0, not along the leg.
        it.part(layer, side + "lower", [=](Canvas& c) {
            limb(c, b, d, w * 0.88, w * 0.72, leg, bold);
            c.solid(blob({{d.x - w * 0.58, -height, true},
                          {d.x, -height + 6},
                          {d.x + w * 0.58, -height, true},
                          {d.x + w * 0.48, -height * 0.5},
                          {d.x + w * 0.48, -20},
                          {d.x - w * 0.44, -20},
                          {d.x - w * 0.44, -height * 0.5}}),
                    boot, bold);
        });
        it.part(layer, side + "foot", [=](Canvas& c) {
            c.solid(blob({{d.x + w * 0.48, -34},
                          {d.x + w * 0.6, -8},
                          {d.x + w * 0.48, 0, true},
                          {d.x - w * 0.9, 0, true},
                          {d.x - w * 1.1, -12},
                          {d.x - w * 0.7, -26},
                          {d.x - w * 0.38, -38}}),
                    boot, bold);
        });
    }
}

void longSleeve(Puppet& it, const std::string& side, const LongSleeve& s) {
    const bool far = side[0] == 'i';
    const Point a = it.at(side + "upper"), b = it.at(side + "lower"), d = it.at(side + "hand");
    const double w = s.width;
    it.part(far ? Layer::FarArm : Layer::NearArm, side + "upper", [=](Canvas& c) { upperSleeve(c, a, b, w, s.upper); });
    it.part(far ? Layer::FarTool : Layer::NearTool, side + "hand", [=, draw = s.hand](Canvas& c) {
        draw(c, {d.x, d.y - 4});
    });
    it.part(far ? Layer::FarHand : Layer::NearHand, side + "lower", [=](Canvas& c) {
        // The sleeve stops half its width short of the wrist, and the cuff covers the rest. Flare
        // widens only the lower end: at width 32 and flare 1.5 it goes from about 30.1 to 41.3.
        limb(c, b, {d.x, d.y - w * 0.5}, w * 0.94, w * 0.86 * s.flare, s.lower, bold);
        if (s.cuff.alpha > 0)
            c.solid(blob({{d.x - w * 0.52 * s.flare, d.y - w * 0.42},
                          {d.x, d.y - w * 0.34},
                          {d.x + w * 0.52 * s.flare, d.y - w * 0.42},
                          {d.x + w * 0.54 * s.flare, d.y},
                          {d.x, d.y + w * 0.1},
                          {d.x - w * 0.54 * s.flare, d.y}}),
                    s.cuff, mild);
    });
}

void sizeHead(Puppet& it, double size) {
    const int head = it.index("head");
    const Point at = it.joints[static_cast<std::size_t>(head)].at;
    std::vector<bool> hangs(it.joints.size());
    // One pass is enough as long as parents stand before their children in the list: when a joint
    // is reached, it is already known whether its parent hangs from the head.
    for (std::size_t i = static_cast<std::size_t>(head); i < it.joints.size(); ++i) {
        Joint& joint = it.joints[i];
        hangs[i] = static_cast<int>(i) == head || (joint.parent >= 0 && hangs[static_cast<std::size_t>(joint.parent)]);
        if (hangs[i]) joint.at = {at.x + (joint.at.x - at.x) * size, at.y + (joint.at.y - at.y) * size};
    }
    // Enlarges about the head's joint, which stays where it is: with 1.1 and a joint at -600, a
    // point at -700 goes to -770 + 60 = -710. The joints above follow the same rule, so pivots and
    // pictures keep together.
    const Matrix larger{size, 0, 0, size, at.x * (1 - size), at.y * (1 - size)};
    for (Part& part : it.parts)
        if (hangs[static_cast<std::size_t>(part.joint)])
            for (Draw& draw : part.looks)
                draw = [larger, inner = std::move(draw)](Canvas& c) { c.placed(larger, [&] { inner(c); }); };
}

Puppet nearer(Puppet it, double size, double less) {
    // The legs are shortened by just the share that keeps them joined to the body. With the hip at
    // 380, less at 62 and size 1.09, the hip comes to -380 * 0.8368 * 1.09 by the legs' rule and
    // to (-380 + 62) * 1.09 by the body's, both about -346.6, while the ground stays at 0. less
    // must be smaller than the hip's height.
    const double hip = -it.at("body_hip").y, shorter = (hip - less) / hip;
    const auto isLeg = [](const std::string& joint) { return joint.find("_leg_") != std::string::npos; };
    for (Part& part : it.parts) {
        const Matrix place = isLeg(it.joints[static_cast<std::size_t>(part.joint)].name)
                                 ? Matrix{size, 0, 0, size * shorter, 0, 0}
                                 : Matrix{size, 0, 0, size, 0, less * size};
        for (Draw& draw : part.looks)
            draw = [place, inner = std::move(draw)](Canvas& c) { c.placed(place, [&] { inner(c); }); };
    }
    for (Joint& joint : it.joints) {
        if (joint.parent < 0) continue;
        joint.at = isLeg(joint.name) ? Point{joint.at.x * size, joint.at.y * size * shorter}
                                     : Point{joint.at.x * size, (joint.at.y + less) * size};
    }
    for (Loose& loose : it.hanging) loose.reach *= size;
    for (Limb& limb : it.limbs) limb.grip = {limb.grip.x * size, (limb.grip.y + less) * size};
    return it;
}

std::vector<Script> gestures(const Temper& temper) {
    // These tracks begin and end at 0 over four seconds, which lets the motions that loop over 4
    // repeat without a jolt. The text starts with a line break, because tracks are told apart by
    // lines and the faces put before it do not end with one.
    const std::string rest = R"(
        chest 0:0 1:-1.4 2:0 3:-1.4 4:0
        body_lower.y 0:0 .95:2.2 2:0 2.95:2.2 4:0
)" + temper.wait;
    // The ends at 2.3, 2.3 and 2.9 fall before those of the scripts at 2.8, 2.6 and 3.2, so the
    // stance has settled by the time the held motion takes over.
    const Stance joy(temper.joy, 1.7, 2.3), surprise(temper.surprise, 1.8, 2.3), worry(temper.worry, 2.3, 2.9);
    // Each gesture ends in the face and stance that its held motion keeps, for as long as somebody reads.
    const auto held = [&](const std::string& gesture, const std::string& face, const Stance& stance) {
        // The name built here must match the one that the gesture gives as its next, such as
        // joy_held.
        return Script{gesture + "_held", 4, true, "", face + rest, stance.kept};
    };
    // The eyes blink twice: half at 2.3, shut at 2.34, half at 2.44, open at 2.5, and again from
    // 2.7. In the gestures that follow, the last values of a face agree with the first of its held
    // motion, as with the brows of surprise at -8, so a change to one needs the same in the other.
    return {{"wait", 4, true, "", R"(
        eyes  0:0 2.3:1 2.34:2 2.44:1 2.5:0 2.7:1 2.74:2 2.84:1 2.9:0
)" + rest,
             ""},
            {"joy", 2.8, false, "joy_held", R"(
        eyes  0:2 .08:3 1.9:3 2.0:0
        mouth 0:1 .1:2 .5:1 .6:2 .74:1 .84:2 1:1 1.1:2 1.26:1 1.4:2 1.6:1 1.74:2 1.95:0
        brow_far.y  0:0 .12:-5
        brow_near.y 0:0 .12:-5
)" + temper.joy,
             joy.taken},
            {"surprise", 2.6, false, "surprise_held", R"(
        eyes  0:2 .07:4 1.5:4 1.6:2 1.68:4
        mouth 0:3 .9:1 1.02:3 1.14:1 1.26:3 1.4:1 1.52:3 1.7:1 1.82:3 2:5
        brow_far.y  0:0 .1:-11 1.9:-8
        brow_near.y 0:0 .1:-11 1.9:-8
)" + temper.surprise,
             surprise.taken},
            {"worry", 3.2, false, "worry_held", R"(
        eyes  0:1 .1:5 1.2:1 1.26:2 1.34:5 2.5:1 2.56:2 2.66:5
        mouth 0:4 .6:5 .74:6 .86:5 1:6 1.14:5 1.3:6 1.44:4 1.9:5 2.04:6 2.18:5 2.4:4
        brow_far.r  0:0 .16:-13
        brow_near.r 0:0 .16:13
        brow_far.y  0:0 .16:-3
        brow_near.y 0:0 .16:-4
)" + temper.worry,
             worry.taken},
            held("joy", R"(
        eyes  0:0 1.5:3 2.7:0
        brow_far.y  0:-5
        brow_near.y 0:-5)",
                 joy),
            held("surprise", R"(
        eyes  0:4 2.3:2 2.4:4 2.62:2 2.72:4
        mouth 0:5
        brow_far.y  0:-8
        brow_near.y 0:-8)",
                 surprise),
            held("worry", R"(
        eyes  0:5 1.9:1 1.96:2 2.06:5
        mouth 0:4
        brow_far.r  0:-13
        brow_near.r 0:13
        brow_far.y  0:-3
        brow_near.y 0:-4)",
                 worry)};
}

} // namespace sample::figures
