/*
 * Builds a person: joints first, then a stance, then head and clothes, which hang their drawings
 * on those joints. The ground is at y = 0 and up is negative, so heights from the frame appear
 * with a minus sign; toes point to the left. The drawings run later than the code that adds them,
 * so they capture copies of the frame, colors and points. Where parts share a layer, the order in
 * which they are added decides what covers what.
 */
#include "sample/content/figures/Body.h"

#include <numbers>

namespace sample::figures {

// Maps head drawings into the figure: at size 1 the point (0, -37) lands at x = -2, 37 above the
// frame's head height.
Matrix headPlace(const Person& p) {
    return placedAt({-2, -p.frame->head}, 0, p.frame->size);
}

void humanHead(Puppet& it, const Person& p) {
    const Matrix place = headPlace(p);
    const Frame& f = *p.frame;
    it.part(Layer::Collar, "neck", [=, skin = p.skin](Canvas& c) {
        c.solid(box({-7, -f.neck - 12, 12, 16}, 4), skin.dim(0.14), fine());
    });
    it.part(Layer::Head, "head", [=, skin = p.skin](Canvas& c) {
        c.placed(place, [&] {
            c.solid(blob({{-33, -14},
                          {-35.5, 3},
                          {-32, 17},
                          {-21, 28},
                          {-9, 33},
                          {6, 31},
                          {22, 22},
                          {32, 6},
                          {34, -12},
                          {22, -30},
                          {0, -37},
                          {-22, -30}}),
                    skin, fine());
        });
    });
    std::vector<Draw> looks;
    // One drawing for each entry of allLooks, in the same order.
    for (const Look look : allLooks)
        looks.push_back([=, face = p.face](Canvas& c) { c.placed(place, [&] { drawFace(c, face, look); }); });
    it.looks(Layer::Face, "head", std::move(looks), "face");
}

void onHead(Puppet& it, const Person& p, Layer layer, const std::string& bone, const Draw& draw,
            const std::string& slot) {
    // The place is worked out now and kept in the part together with a copy of `draw`.
    it.part(
        layer, bone, [=, place = headPlace(p)](Canvas& c) { c.placed(place, [&] { draw(c); }); }, slot);
}

void sleeves(Puppet& it, const Person& p, const Sleeve& s) {
    const Frame& f = *p.frame;
    for (const std::string side : {"inner_arm_", "outer_arm_"}) {
        const bool far = side[0] == 'i';
        const Layer arm = far ? Layer::FarArm : Layer::NearArm;
        // These joints must exist already, which is why buildPerson joins the body before it
        // dresses it.
        const Point a = it.at(side + "upper"), b = it.at(side + "lower"), d = it.at(side + "hand");
        it.part(far ? Layer::FarHand : Layer::NearHand, side + "hand", [=](Canvas& c) {
            // For an arm 10 wide, r is 6.2, and the hand's knots reach from 3.1 above the joint to
            // 9.3 below.
            const double r = f.arm * 0.62;
            c.solid(blob({{d.x - r, d.y + r * 0.5},
                          {d.x - r * 0.7, d.y - r * 0.5},
                          {d.x + r * 0.7, d.y - r * 0.5},
                          {d.x + r, d.y + r * 0.6},
                          {d.x + r * 0.6, d.y + r * 1.5},
                          {d.x - r * 0.6, d.y + r * 1.5}}),
                    s.hand, fine(1.9, 4));
        });
        it.part(arm, side + "upper", [=](Canvas& c) { limb(c, a, b, f.arm, f.arm * 0.94, s.upper); });
        // A wide cuff hides the wrist, so it lies before the hand.
        it.part(s.flare > 1 ? (far ? Layer::FarHand : Layer::NearHand) : arm, side + "lower", [=](Canvas& c) {
            // A flaring sleeve stops above the hand joint because its round end reaches further
            // down by itself. With an arm of 10 and a flare of 1.9 that end has a radius of 8.4,
            // so it comes to 4.9 below the joint and leaves the fingertips in sight.
            limb(c, b, s.flare > 1 ? Point{d.x, d.y - f.arm * 0.35} : d, f.arm * 0.94, f.arm * 0.88 * s.flare, s.lower);
            if (s.cuff.alpha > 0) {
                // At least 1.06, so that a cuff stands out on a straight sleeve too: for an arm 10
                // wide it reaches 5.3 to either side, the wrist 4.4.
                const double w = f.arm * 0.5 * std::max(1.06, s.flare), y = d.y - f.arm * 0.3;
                c.solid(blob({{d.x - w, y - 2},
                              {d.x, y - 1},
                              {d.x + w, y - 2},
                              {d.x + w, y + 3},
                              {d.x, y + 4.5},
                              {d.x - w, y + 3}}),
                        s.cuff, thin);
            }
        });
    }
}

void legs(Puppet& it, const Person& p, const Legwear& wear) {
    const Frame& f = *p.frame;
    for (const std::string side : {"inner_leg_", "outer_leg_"}) {
        const Layer layer = side[0] == 'i' ? Layer::FarLeg : Layer::NearLeg;
        const Point a = it.at(side + "upper"), b = it.at(side + "lower"), d = it.at(side + "foot");
        // Upper edge of the shoe: height 1 ends 4 below the knee, height 0 ends 3 above the ankle.
        // With knee 50 and ankle 10, height 0.5 gives -10 - 3 - 16.5 = -29.5.
        const double w = f.leg, top = -f.ankle - 3 - (f.knee - f.ankle - 7) * wear.height;
        it.part(layer, side + "upper", [=](Canvas& c) { limb(c, a, b, w, w * 0.94, wear.leg); });
        it.part(layer, side + "foot", [=](Canvas& c) {
            c.solid(blob({{d.x + w * 0.5, -f.ankle - 4},
                          {d.x + w * 0.64, -3},
                          {d.x + w * 0.5, 0, true},
                          {d.x - w * 0.2, 0.2},
                          {d.x - w * 0.98, 0.2, true},
                          {d.x - w * 1.18, -4},
                          {d.x - w * 0.8, -f.ankle + 1},
                          {d.x - w * 0.4, -f.ankle - 4}}),
                    wear.shoe, fine());
        });
        // Added after thigh and foot: the cap of the shin hides the thigh's lower outline, and the
        // shaft hides the top of the foot.
        it.part(layer, side + "lower", [=](Canvas& c) {
            limb(c, b, d, w * 0.94, w * 0.82, wear.leg);
            const double r = w * 0.49;
            c.solid(blob({{d.x - r, top, true},
                          {d.x, top + 2},
                          {d.x + r, top, true},
                          {d.x + r * 0.92, d.y - 2},
                          {d.x, d.y + r},
                          {d.x - r * 0.92, d.y - 2}}),
                    wear.shoe, fine(1.9));
            if (wear.cuff.alpha > 0)
                c.solid(blob({{d.x - r - 1.6, top - 1},
                              {d.x, top + 1},
                              {d.x + r + 1.6, top - 1},
                              {d.x + r + 1, top + 4.5},
                              {d.x, top + 6},
                              {d.x - r - 1, top + 4.5}}),
                        wear.cuff, thin);
        });
    }
}

// Ends 2 to 5 below the waist. A belt of the default width reaches 3 below it at the sides and 6
// in the middle, and so hides that edge.
Shape torso(const Frame& f) {
    const double c = f.chest, s = -f.shoulder, w = -f.waist;
    return blob({{-c * 0.55, s - 8},
                 {c * 0.55, s - 8},
                 {c * 1.02, s - 2},
                 {c * 1.04, s + 9},
                 {c * 0.88, w + 2},
                 {0, w + 5},
                 {-c * 0.94, w + 2},
                 {-c * 1.1, s + 9},
                 {-c * 1.02, s - 2}});
}

Shape belt(const Frame& f, double width) {
    const double h = f.chest, w = -f.waist - 3;
    return blob(
        {{-h * 0.98, w}, {0, w + 3}, {h * 0.93, w}, {h * 0.93, w + width}, {0, w + 3 + width}, {-h * 0.98, w + width}});
}

// Half the rim's width is seat times flare, and the rim sags by 3.5 in the middle. With waist 60
// and length 20 the top is at -63 and the rim near -43.
Shape bellHem(const Frame& f, double length, double flare) {
    const double top = -f.waist - 3, low = top + length, w = f.chest * 0.9, r = f.seat * flare;
    return blob({{-w, top, true},
                 {0, top + 2},
                 {w, top, true},
                 {w * 1.1, top + length * 0.45},
                 {r * 0.95, low - 4},
                 {r, low - 1, true},
                 {r * 0.5, low + 2.5},
                 {0, low + 3.5},
                 {-r * 0.5, low + 2.5},
                 {-r, low - 1, true},
                 {-r * 0.95, low - 4},
                 {-w * 1.12, top + length * 0.45}});
}

void skirt(Puppet& it, const Person& p, double length, double flare, const Color& color,
           const std::vector<std::pair<double, Color>>& bands) {
    const Frame& f = *p.frame;
    // A hem joint that is already there stays as it was made. Garments that hang more parts on the
    // hem call this first.
    if (it.find("hem") < 0) it.loose("hem", "body_hip", {0, -f.waist}, length + 10, 4);
    it.part(Layer::Hips, "hem", [=](Canvas& c) {
        const Shape hem = bellHem(f, length, flare);
        Finish inner = fine();
        // The outline comes last, or the folds and bands, clipped at the edge of the shape, would
        // cover its inner half.
        inner.outline = 0;
        c.solid(hem, color, inner);
        c.within(hem, [&] {
            const double r = f.seat * flare, low = -f.waist - 3 + length;
            for (const double x : {-0.55, 0.1, 0.6}) // folds
                c.fill(
                    swelling({{x * r * 0.6, low - length * 0.6}, {x * r * 0.85, low - length * 0.25}, {x * r, low + 4}},
                             2.4, 0.8),
                    color.dim(0.4).faded(0.7));
            // `above` lifts a band off the rim and keeps the sag: 2 puts its middle at low + 0.5,
            // where the rim is at low + 3.5.
            for (const auto& [above, band] : bands)
                c.line(thread({{-r - 2, low - 2 - above},
                               {-r * 0.5, low + 1.5 - above},
                               {0, low + 2.5 - above},
                               {r * 0.5, low + 1.5 - above},
                               {r + 2, low - 2 - above}}),
                       band, 3.4);
        });
        c.line(hem, colors::ink, 2.1);
    });
}

void cloak(Puppet& it, const Person& p, double length, double width, const Color& color, const Color& lining,
           const std::vector<Knot>& hem) {
    const Frame& f = *p.frame;
    const double top = -f.shoulder - 5, low = top + length;
    it.loose("cloak", "body_upper", {4, top + 4}, length * 0.8, 1.6);
    // buildPerson sets the stance as a whole, so this must come afterwards or it would be lost.
    it.stance["cloak.r"] = -9; // a little wind, so that it is seen behind them
    it.part(Layer::Cloak, "cloak", [=](Canvas& c) {
        std::vector<Knot> knots = {{-f.chest * 0.7, top, true},
                                   {f.chest * 0.9, top, true},
                                   {f.chest * 1.5, top + length * 0.3},
                                   {width * 0.75 + 6, low - length * 0.25},
                                   {width + 8, low, true}};
        if (hem.empty()) {
            knots.insert(knots.end(), {{width * 0.6, low + 3},
                                       {width * 0.2 + 4, low - 1, true},
                                       {-width * 0.15, low + 3},
                                       {-width * 0.5, low - 1, true}});
        } else {
            // x is a share of the width and y a distance from the lower edge, positive further
            // down. At width 42, {0.8, 8} lands at x = 33.6 + 6.4 = 40, 8 below. The knots must
            // run from right to left, since the outline comes down the right side.
            for (const Knot& k : hem) knots.push_back({k.x * width + 8 * k.x, low + k.y, k.corner});
        }
        knots.push_back({-f.chest * 1.05, top + length * 0.4});
        const Shape shape = blob(knots);
        c.solid(shape, color, fine(2.1, 8));
        c.within(shape, [&] {
            c.fill(swelling({{f.chest * 0.6, top + 8}, {width * 0.6, top + length * 0.5}, {width * 0.66, low + 2}}, 5,
                            0.7),
                   color.dim(0.35));
            c.fill(swelling({{0, top + 20}, {width * 0.2, top + length * 0.6}, {width * 0.18, low + 2}}, 5, 0.7),
                   lining.faded(0.6));
        });
        c.line(shape, colors::ink, 2.1);
    });
}

void swing(Puppet& it, const Color& color, double radius) {
    const Point middle{-14, it.at("inner_arm_upper").y};
    it.looks(
        Layer::Front, "root", {[=](Canvas& c) {
            // A sickle of light from behind the head down to the ground, broadest where the blade has just been.
            for (const auto& [width, strength] : {std::pair{0.36, 0.28}, {0.24, 0.35}, {0.1, 0.7}}) {
                std::vector<Knot> outer, inner;
                for (int i = 0; i <= 8; ++i) {
                    // Sweeps from 118 to -34 degrees: from above and behind the shoulder, over the
                    // front, to below it.
                    const double share = i / 8.0, angle = (118 - 152 * share) * std::numbers::pi / 180;
                    // Nothing at both ends and broadest at a share of about 0.63. At the default
                    // radius the widest band grows to 0.36 * 78 = 28.
                    const double thick = radius * width * std::sin(std::pow(share, 1.5) * std::numbers::pi);
                    const auto at = [&](double r) {
                        return Knot{middle.x - std::cos(angle) * r, middle.y - std::sin(angle) * r, i == 0 || i == 8};
                    };
                    outer.push_back(at(radius));
                    // Put in at the front, the inner edge runs backwards and closes the outline.
                    // The two ends are left out, as both edges meet there.
                    if (i > 0 && i < 8) inner.insert(inner.begin(), at(radius - thick));
                }
                outer.insert(outer.end(), inner.begin(), inner.end());
                // The narrower the band, the more white is mixed in: 0.14 for the broadest, 0.4
                // for the thinnest.
                c.fill(blob(outer), color.mixed(colors::white, 0.5 - width).faded(strength));
            }
        }},
        "fl_swing", 0);
}

// The person must bring a frame and a head. Wears may be empty; they are put on in their order, so
// a later one can build on joints and parts of an earlier one.
Puppet buildPerson(const Person& p) {
    Puppet it;
    const Frame& f = *p.frame;
    joinBody(it, {f.neck, f.shoulder - f.arm * 0.35, f.waist, f.hip, f.knee, f.ankle, f.chest - f.arm * 0.1,
                  f.seat * 0.56, f.upperArm, f.lowerArm, 2});
    const Point hand = it.at("inner_arm_hand");
    // Hangs 0.45 arm widths below the hand's joint, so the body must be joined first.
    it.joint("inner_arm_weapon", "inner_arm_hand", {hand.x, hand.y + f.arm * 0.45});
    it.stance = {{"ffx", 7}, {"nfx", -7}, {"y", 3}, {"fa", 20}, {"fb", 45}, {"na", -14}, {"nb", 38}};
    p.head(it, p);
    for (const Wear wear : p.wears) wear(it, p);
    return it;
}

} // namespace sample::figures
