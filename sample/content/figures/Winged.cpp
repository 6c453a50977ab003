/*
 * Builds four winged puppets, each from a Coat that supplies colours, size and, for the dragon, a
 * grade. Each builder first lays out the skeleton through wingJoints, then hangs drawing closures
 * on the named bones, and ends by setting room and stance and passing the puppet through sized.
 * The closures run later, when a Canvas is at hand, so those given to the puppet capture by value
 * and read joint positions at build time. Coordinates are absolute figure units with up as
 * negative y, and the faces look towards negative x.
 */
#include "sample/content/figures/BeastParts.h"

namespace sample::figures {

namespace {

// Filled by position in the builders: five points, then span, then feet. Reordering the fields
// would silently swap joints, since the five points share one type.
struct Wings {
    Point body, neck, head, far, near; // joints: the middle of the body, where the wings spring from
    // The hand ends up one full span above the shoulder and only a fraction of it to the side.
    double span = 60;
    double feet = 0; // how far the legs hang
};

// Parents are named before their children, from the root outwards. The builders rely on these
// names for their parts and for it.at, so a renamed joint has to be changed there too.
void wingJoints(Puppet& it, const Wings& w) {
    it.joint("root", "", {0, 0});
    it.joint("body_hip", "root", {w.body.x, w.body.y + 20});
    it.joint("body_lower", "body_hip", {w.body.x, w.body.y + 12});
    it.joint("body_upper", "body_lower", w.body);
    it.joint("neck", "body_upper", w.neck);
    it.joint("head", "neck", w.head);
    // The sign of the last value sends the far wing left and the near wing right; the near one
    // also reaches further, 0.7 of the span against 0.4.
    for (const auto& [arm, at, side] : {std::tuple{"inner_arm_", w.far, -0.4}, {"outer_arm_", w.near, 0.7}}) {
        // The tuple holds a plain character pointer, which cannot be added to a literal, so a
        // std::string is made first.
        const std::string a = arm;
        it.joint(a + "upper", "body_upper", at);
        // The elbow lies 60 percent of the way out but only halfway up, which bends the arm. For
        // the dragon's near wing, at {30, -114} with span 84, it lands on {65.28, -156} and the
        // hand on {88.8, -198}.
        it.joint(a + "lower", a + "upper", {at.x + w.span * side * 0.6, at.y - w.span * 0.5});
        it.joint(a + "hand", a + "lower", {at.x + w.span * side, at.y - w.span});
    }
    // Starts exactly on the hand, so the hand joint must already exist when its position is read
    // here.
    it.joint("inner_arm_weapon", "inner_arm_hand", it.at("inner_arm_hand"));
    for (const auto& [leg, side] : {std::pair{"inner_leg_", -1.0}, {"outer_leg_", 1.0}}) {
        const std::string l = leg;
        const Point hip{w.body.x + side * 11, w.body.y + 24};
        it.joint(l + "upper", "body_hip", hip);
        // The knee is halfway down a straight leg. With feet at 26 and a hip at y -60, the knee is
        // at -47 and the foot at -34; with feet at 0 all three joints coincide.
        it.joint(l + "lower", l + "upper", {hip.x, hip.y + w.feet * 0.5});
        it.joint(l + "foot", l + "lower", {hip.x, hip.y + w.feet});
    }
}

} // namespace

// Grade changes what is drawn as well as the colours: above 0 it adds wing studs, two more pipes
// with pointed caps, a chest bell and a halo.
Puppet dragon(const Coat& coat) {
    Puppet it;
    const int grade = coat.grade;
    wingJoints(it, {{14, -84}, {-18, -128}, {-44, -168}, {6, -118}, {30, -114}, 84, 26});
    // Origin for the head drawings, set apart from the head joint at {-44, -168}. Moving one does
    // not move the other.
    const Point head{-58, -182};
    it.joint("fire_pos", "head", {head.x - 50, head.y + 18});
    const Color ivory = coat.main, teal = coat.accent, metal = coat.second;

    // Introduces the name that the next part uses as its bone, so the two strings must match.
    it.loose("tail", "body_hip", {54, -62}, 90, 3);
    it.part(Layer::Cloak, "tail", [=](Canvas& c) {
        c.solid(blob({{36, -92},
                      {74, -76},
                      {104, -44},
                      {130, -40},
                      {150, -58},
                      {168, -84, true},
                      {172, -46},
                      {150, -18},
                      {112, -12},
                      {74, -26},
                      {40, -42}}),
                ivory, fine(2.4, 12));
        c.solid(blob({{156, -62}, {164, -92, true}, {174, -104, true}, {186, -80}, {184, -56, true}, {168, -48}}), teal,
                fine(2.2, 6));
    });
    // The outer lambda runs at once and may capture by reference; the one handed to part outlives
    // this function and copies the position, scale, shade and colours it needs.
    const auto wing = [&](const std::string& bone, Point at, double side, double size, double shade) {
        it.part(side < 0 ? Layer::Cloak : Layer::BackHair, bone, [=](Canvas& c) {
            // A scale and a shift in one matrix: a negative side mirrors the wing about its
            // shoulder. For the far wing the point {54, -112} goes to x = -4 - 0.85 * 54 = -49.9
            // and y = -116 - 0.85 * 112 = -211.2.
            c.placed({side * size, 0, 0, size, at.x, at.y}, [&] {
                const Shape skin = blob({{-4, 6, true},
                                         {10, -40},
                                         {30, -84},
                                         {54, -112, true},
                                         {78, -92},
                                         {110, -74, true},
                                         {98, -54},
                                         {104, -30, true},
                                         {80, -30},
                                         {74, -8, true},
                                         {52, -16},
                                         {38, 6, true},
                                         {20, 0}});
                c.solid(skin, teal.dim(shade), fine(2.4, 14));
                // Each rib starts near the top of the wing and passes a middle point pushed 8 to
                // the right, so it bows instead of running straight. For the tip {104, -72} that
                // point is {86, -88}. The ends follow the skin's outline and need moving with it.
                for (const Point tip : {Point{104, -72}, Point{98, -31}, Point{70, -10}})
                    c.line(thread({{50, -104, true}, {(52 + tip.x) / 2 + 8, (-104 + tip.y) / 2}, {tip.x, tip.y}}),
                           teal.dim(0.35 + shade), 2.6);
                c.solid(blob({{-7, 8}, {4, -42}, {24, -88}, {54, -118, true}, {38, -84}, {18, -40}, {8, 4}}),
                        ivory.dim(shade), fine(2.4, 6));
                // The studs climb along the leading edge drawn just above: t = 0.3 gives {12.4,
                // -36.8} and t = 0.8 gives {36.4, -84.8}.
                if (grade > 0)
                    for (const double t : {0.3, 0.55, 0.8})
                        c.solid(circle({-2 + 48 * t, -8 - 96 * t}, 4.2), metal, thin);
            });
        });
    };
    wing("inner_arm_upper", {-4, -116}, -1, 0.85, 0.16);
    wing("outer_arm_upper", {34, -112}, 1, 1, 0);

    it.loose("pipes", "body_upper", {32, -106}, 90, 14); // they hum in the wind
    it.part(Layer::BackHair, "pipes", [=](Canvas& c) {
        // Must stay above 1, because the loop divides by count - 1 to spread share from 0 to 1
        // inclusive.
        const int count = grade > 0 ? 9 : 7;
        for (int i = 0; i < count; ++i) {
            // The sine makes the row tallest in the middle: the factor is 0.55 at the ends and
            // about 1 at the centre. At the higher grade, heights therefore run from 52.8 up to 96
            // and back. The integer division is avoided by the cast.
            const double share = static_cast<double>(i) / (count - 1), x = -14 + share * (grade > 0 ? 84 : 72),
                         height = (grade > 0 ? 96 : 68) * (0.55 + 0.45 * std::sin(share * 3.14)),
                         top = -104 - height + share * 26;
            // Moves the origin to the foot of the pipe, so that it leans about its base. The tilt
            // fans from -8 degrees at the left to 18 at the right, while the bases sink by 26
            // along the back.
            c.placed(placedAt({x, -92 + share * 26}, -8 + share * 26), [&] {
                // The share terms cancel, leaving height + 12: 108 for the middle pipe at the
                // higher grade. From here on the pipe is drawn upwards from its own origin.
                const double h = (-92 + share * 26) - top;
                c.solid(
                    box({-6, -h, 12, h + 6}, 3),
                    Paint::linear({-6, 0}, {6, 0}, {{0, metal.dim(0.1)}, {0.35, metal.lit(0.6)}, {1, metal.dim(0.25)}}),
                    fine(2.1, 0));
                c.fill(arch({-3, -h * 0.36, 6, 10}), 0x3A2A2A);
                if (grade > 0)
                    c.solid(blob({{-7, -h + 2, true}, {0, -h - 17, true}, {7, -h + 2, true}}), metal.lit(0.2), thin);
                else
                    c.solid(oval({-6, -h - 3, 12, 6}), metal.dim(0.5), thin);
            });
        }
    });
    // Both ends are read from the skeleton now and copied into the closure, so wingJoints has to
    // come first and a later change to these joints would not reach the drawing.
    for (const std::string leg : {"inner_leg_", "outer_leg_"}) {
        const bool far = leg[0] == 'i';
        const Point a = it.at(leg + "upper"), d = it.at(leg + "foot");
        it.part(far ? Layer::FarLeg : Layer::Collar, leg + "upper", [=](Canvas& c) {
            // Runs straight from hip to foot and belongs to the upper bone as a whole, so the
            // lower and foot joints carry no drawing of their own.
            limb(c, {a.x, a.y - 4}, d, 28, 18, ivory.dim(far ? 0.14 : 0));
            c.solid(blob({{d.x + 10, d.y},
                          {d.x + 11, d.y + 12},
                          {d.x - 4, d.y + 14},
                          {d.x - 20, d.y + 13},
                          {d.x - 20, d.y + 5},
                          {d.x - 8, d.y - 2}}),
                    ivory.dim(far ? 0.14 : 0), fine(2.2, 5));
            // The claws share the foot's origin and poke 2 below its lowest edge, at d.y + 16
            // against d.y + 14.
            for (const double x : {-18.0, -9.0, 0.0})
                c.solid(blob({{d.x + x - 3, d.y + 8}, {d.x + x + 3, d.y + 8}, {d.x + x - 1, d.y + 16, true}}), metal,
                        {.outline = 1.4, .soft = 1});
        });
    }
    it.part(Layer::Chest, "neck", [=](Canvas& c) {
        const Shape neck = blob({{-26, -112},
                                 {-46, -136},
                                 {-66, -158},
                                 {-62, -184},
                                 {-34, -184},
                                 {-14, -158},
                                 {10, -134},
                                 {26, -110},
                                 {4, -92}});
        c.solid(neck, ivory, fine(2.4, 11));
        // The stripes are longer than the neck is wide, and the clip trims them to its outline.
        // Each one sits 10 further right and 12 lower, following the slope of the neck.
        c.within(neck, [&] {
            for (int i = 0; i < 5; ++i)
                c.line(thread({{-70 + i * 10.0, -152 + i * 12.0},
                               {-52 + i * 10.0, -150 + i * 11.0},
                               {-40 + i * 10.0, -158 + i * 11.0}}),
                       metal.dim(0.1), 2.6);
        });
        // Drawn again because the stripes have painted over the inner half of the first outline.
        c.line(neck, colors::ink, 2.4);
    });
    it.part(Layer::Chest, "body_upper", [=](Canvas& c) { // the chest works like bellows
        const Shape body = blob(
            {{-34, -86}, {-28, -112}, {-4, -126}, {28, -122}, {54, -100}, {60, -70}, {42, -42}, {8, -34}, {-22, -48}});
        c.solid(body, ivory, fine(2.5, 14));
        const Shape bellows =
            blob({{-37, -84}, {-32, -106}, {-18, -118}, {0, -112}, {4, -84}, {-2, -54}, {-16, -44}, {-32, -60}});
        c.solid(bellows, teal.lit(0.15), fine(2.2, 6));
        c.within(bellows, [&] {
            // Every fold is a dark line with a lighter one 3 below it, which reads as a ridge. The
            // six folds run from y -112 to -52 and are clipped to the bellows.
            for (int i = 0; i < 6; ++i) {
                const double y = -112 + i * 12.0;
                c.line(thread({{-44, y + 4}, {-16, y - 2}, {10, y + 3}}), teal.dim(0.4), 3);
                c.line(thread({{-44, y + 7}, {-16, y + 1}, {10, y + 6}}), teal.lit(0.6), 1.6);
            }
        });
        c.line(bellows, colors::ink, 2.2);
        if (grade > 0)
            c.solid(circle({-16, -82}, 9), metal, fine(1.9, 4)), c.solid(bell({-22, -89, 12, 12}), 0xFFFBF0, thin);
    });
    // Lets head drawings use coordinates around {0, 0}. The closure keeps its own copy of draw and
    // head, which matters because draw arrives as a reference to a temporary.
    const auto onHead = [&](Layer layer, const Draw& draw, const std::string& slot = "") {
        it.part(
            layer, "head", [=](Canvas& c) { c.placed(placedAt(head), [&] { draw(c); }); }, slot);
    };
    onHead(Layer::Ear, [=](Canvas& c) {
        // One horn shape serves twice; the far one is shrunk to 0.8 about its own base and set
        // further left.
        for (const auto& [x, size] : {std::pair{-8.0, 0.8}, {16.0, 1.0}})
            c.placed(placedAt({x, -22}, 0, size), [&] {
                c.solid(blob({{-7, 4}, {2, -20}, {22, -38}, {44, -42, true}, {28, -24}, {16, 2}}), metal, fine(2.3, 6));
            });
        c.solid(blob({{22, -10}, {44, -18}, {62, -6, true}, {50, 2}, {54, 16, true}, {34, 12}, {22, 12}}), teal,
                fine(2.3, 6));
    });
    onHead(Layer::Head, [=](Canvas& c) {
        c.solid(blob({{-26, -22},
                      {-4, -33},
                      {20, -27},
                      {34, -6},
                      {29, 16},
                      {10, 27},
                      {-12, 29},
                      {-34, 30},
                      {-51, 24},
                      {-55, 10},
                      {-43, 1},
                      {-34, -6}}),
                ivory, fine(2.4, 10));
        c.fill(blob({{-54, 14}, {-38, 16}, {-18, 20}, {0, 24}, {-12, 28}, {-34, 29}, {-50, 23}}), ivory.lit(0.6));
        c.fill(oval({-50, 5, 4.5, 3.6}), 0x5A4A4A), c.fill(oval({-41, 3, 4.5, 3.6}), 0x5A4A4A);
    });
    // The face takes 0.9 while the skull above is drawn at full size, so a change to this factor
    // shifts the eyes and mouth against the head.
    beastFace(it, head, 0.9,
              {.iris = teal.dim(0.1),
               .brow = metal.dim(0.3),
               .slant = 0.5,
               .far = {-30, -17, 11, 17},
               .near = {-5, -18, 16, 20},
               .mouth = {-38, 25},
               .smile = 1.3});
    // A separate part with a slot name of its own, added only for the higher grade; the lower
    // grade has no part under that name.
    if (grade > 0)
        it.part(
            Layer::Aura, "body_upper",
            [=](Canvas& c) {
                c.glow({20, -126}, 130, Color(0xFFE9A0, 0.4));
            },
            "fl_halo");
    it.looks(Layer::Front, "head", {[=](Canvas& c) {
                 // Rings travel left from the mouth, growing from 24 to 104 in height and fading
                 // from 1 to 0.36. Each is half as wide as it is high and centred on head.y + 18,
                 // the height of fire_pos.
                 for (int i = 0; i < 5; ++i) {
                     const double h = 24 + i * 20.0, x = head.x - 66 - i * 20.0;
                     c.line(oval({x - h * 0.25, head.y + 18 - h / 2, h * 0.5, h}), Color(0xFFF0B8, 1 - i * 0.16), 4);
                 }
                 c.glow({head.x - 56, head.y + 18}, 40, Color(0xFFF6D0, 0.8));
             }},
             "fl_swing", 0);
    // Read as x, y, width and height, this spans x from -250 to 220 and y from -330 to 20. The
    // outermost ring reaches about -232, so longer effects or wings need a larger room.
    it.room = {-250, -330, 470, 350};
    it.stance = {{"up", 10}};
    // Comes last, once joints, parts and room are in place; the local puppet is given up by the
    // move and must not be used afterwards.
    return sized(std::move(it), coat.size);
}

// Colours are taken from coat inside the closures. Capturing the reference parameter by value
// copies the Coat itself, so the caller's object need not outlive the puppet.
Puppet owl(const Coat& coat) {
    Puppet it;
    wingJoints(it, {{0, -70}, {-2, -106}, {-2, -108}, {-36, -92}, {40, -92}, 60, 22});
    const Point head{-6, -132};
    it.joint("fire_pos", "head", {head.x - 18, head.y + 22});
    const auto wing = [&](const std::string& bone, Layer layer, Point at, double side, double shade) {
        it.part(layer, bone, [=](Canvas& c) {
            c.placed({side, 0, 0, 1, at.x, at.y}, [&] {
                // The long, darker feathers go first and the shorter, lighter ones over them; the
                // other order would bury the short row.
                for (const auto& [length, tone] :
                     {std::pair{1.0, coat.main.dim(0.2 + shade)}, {0.68, coat.main.dim(shade)}}) {
                    const double l = length;
                    // Only the outer points scale with l. The points at the shoulder stay put, so
                    // both rows share one root while the furthest tip draws in from 80 to 54.4.
                    c.solid(blob({{-8, 10},
                                  {0, -14},
                                  {30 * l, -34 * l},
                                  {74 * l, -48 * l, true},
                                  {66 * l, -28 * l},
                                  {80 * l, -20 * l, true},
                                  {62 * l, -6 * l},
                                  {70 * l, 8 * l, true},
                                  {48 * l, 10 * l},
                                  {48 * l, 26 * l, true},
                                  {24 * l, 22 * l},
                                  {4, 24}}),
                            tone, fine(2.2, 9));
                }
                for (int i = 0; i < 3; ++i) c.fill(oval({8 + i * 9.0, -10 + i * 4.0, 6, 8}), coat.second.faded(0.9));
            });
        });
    };
    it.part(Layer::Cloak, "body_hip", [=](Canvas& c) {
        c.solid(blob({{4, -50}, {36, -44}, {62, -20, true}, {44, -18}, {42, -8, true}, {22, -20}, {4, -30}}),
                coat.main.dim(0.25), fine());
    });
    wing("inner_arm_upper", Layer::Cloak, {-34, -92}, -1, 0.12);
    wing("outer_arm_upper", Layer::BackHair, {36, -92}, 1, 0);
    // These are full joint names, not prefixes as in the dragon. The claws hang directly from the
    // upper joint, and the knee and foot joints get no drawing.
    for (const std::string leg : {"inner_leg_upper", "outer_leg_upper"}) {
        const Point at = it.at(leg);
        it.part(Layer::FarLeg, leg, [=](Canvas& c) {
            for (const double x : {-7.0, 0.0, 7.0})
                c.solid(blob({{at.x + x - 3.5, at.y + 4}, {at.x + x + 3.5, at.y + 4}, {at.x + x - 3, at.y + 22, true}}),
                        0xE8A83A, thin);
        });
    }
    it.part(Layer::Chest, "body_upper", [=](Canvas& c) {
        const Shape body =
            blob({{-44, -78}, {-36, -108}, {0, -120}, {36, -108}, {46, -78}, {36, -46}, {4, -36}, {-32, -46}});
        c.solid(body, coat.main, fine(2.4, 12));
        const Shape chest =
            blob({{-40, -80}, {-30, -104}, {-8, -108}, {14, -100}, {20, -76}, {10, -48}, {-10, -41}, {-32, -52}});
        c.fill(chest, coat.main.lit(0.6));
        c.within(chest, [&] {
            // Odd rows shift by 7, about half the spacing of 15, so the feathers overlap like
            // tiles. The grid starts left of the chest and is trimmed by the clip.
            for (int row = 0; row < 4; ++row)
                for (int i = 0; i < 4; ++i)
                    c.solid(bell({-42 + i * 15.0 + (row % 2) * 7, -96 + row * 14.0, 11, 10}), coat.second,
                            {.outline = 1.3, .soft = 2});
        });
        c.line(body, colors::ink, 2.4);
    });
    it.part(Layer::Head, "head", [=](Canvas& c) {
        // Scales about the head point. beastFace below receives the same point and the same 1.12,
        // and the two must change together or the eyes leave their discs.
        c.placed(placedAt(head, 0, 1.12), [&] {
            c.solid(blob({{-42, 4},
                          {-40, -18},
                          {-46, -44, true},
                          {-22, -36},
                          {0, -38},
                          {22, -36},
                          {48, -46, true},
                          {42, -16},
                          {42, 6},
                          {26, 26},
                          {-2, 32},
                          {-28, 26}}),
                    coat.main, fine(2.3, 11));
            for (const auto& [x, r] : {std::pair{-21.0, 18.5}, {12.0, 22.0}}) {
                c.solid(circle({x, -2}, r), coat.main.lit(0.65), fine(1.9, 5));
                c.line(circle({x, -2}, r - 4), coat.second, 2.4);
            }
        });
    });
    // The eye boxes sit on the discs drawn above: the far one spans -31 to -11, centred on -21
    // like its disc, and the near one centres on 12.5 against 12.
    beastFace(it, head, 1.12,
              {.iris = 0xE89A20,
               .brow = coat.main.dim(0.5),
               .slant = 2,
               .far = {-31, -13, 20, 23},
               .near = {0, -14, 25, 25},
               .smile = 0,
               .whites = false});
    // The beak uses absolute offsets from head outside any scaled block, so changing the head's
    // 1.12 leaves its size alone.
    it.part(Layer::Fringe, "head", [=](Canvas& c) {
        c.solid(blob({{head.x - 15, head.y + 6},
                      {head.x - 3, head.y + 5},
                      {head.x - 7, head.y + 20},
                      {head.x - 13, head.y + 26, true},
                      {head.x - 16, head.y + 16}}),
                0xF0B040, fine(2, 4));
    });
    it.looks(
        Layer::Front, "head", {[=](Canvas& c) {
            // The angles are radians around pi, so the arcs bulge to the left, the way the owl
            // faces. Radii grow from 34 to 94 while the opacity drops from 1 to 0.4.
            for (int i = 0; i < 4; ++i)
                c.line(arc({head.x - 10, head.y + 16}, 34 + i * 20.0, 2.5, 3.8), Color(0xFFE0A0, 1 - i * 0.2), 4.5);
        }},
        "fl_swing", 0);
    it.room = {-200, -250, 360, 270};
    it.stance = {{"up", 12}};
    return sized(std::move(it), coat.size);
}

// The wings are sheets of paper: four calls to one local lambda make an upper and a lower page for
// either side.
Puppet moth(const Coat& coat) {
    Puppet it;
    wingJoints(it, {{4, -76}, {-4, -102}, {-4, -104}, {-10, -92}, {16, -92}, 70, 16});
    const Point head{-8, -126};
    it.joint("fire_pos", "head", {head.x - 34, head.y + 10});
    const auto page = [&](const std::string& bone, Layer layer, Point at, double degrees, double side, double size,
                          double shade) {
        it.part(layer, bone, [=](Canvas& c) {
            // The mirror lies outside the rotation, so the same positive angle opens a page to the
            // right for side 1 and to the left for side -1. Merging the two steps the other way
            // round would turn both pages in one direction.
            c.placed({side * 1.0, 0, 0, 1, at.x, at.y}, [&] {
                c.placed(placedAt({0, 0}, degrees, size), [&] {
                    const Shape paper = blob({{-6, 4, true},
                                              {-20, -40},
                                              {-24, -92, true},
                                              {4, -98},
                                              {38, -88, true},
                                              {34, -44},
                                              {10, 2, true}});
                    c.solid(paper, coat.second.dim(shade), fine(2.3, 11));
                    c.within(paper, [&] {
                        // Lines of writing, 9 apart. Both ends move inwards as i grows, from -16
                        // and 30 on the first to -6.2 and 13.2 on the last, because the page
                        // narrows towards its root.
                        for (int i = 0; i < 8; ++i)
                            c.line(thread({{-16 + i * 1.4, -82 + i * 9.0},
                                           {8, -86 + i * 9.0},
                                           {30 - i * 2.4, -80 + i * 9.0}}),
                                   coat.main.faded(0.5), 1.7);
                        c.fill(circle({8, -66}, 10), coat.accent.dim(shade)), c.fill(circle({8, -66}, 5), coat.main);
                    });
                    // Restores the edge after the writing, whose ends may run into it inside the
                    // clip.
                    c.line(paper, colors::ink, 2.3);
                });
            });
        });
    };
    // Both pages hang on one bone and move together. The second is turned to 100 degrees, so it
    // lies almost flat, and is smaller and darker than the first.
    page("inner_arm_upper", Layer::Cloak, {-2, -88}, 34, -1, 0.9, 0.1),
        page("inner_arm_upper", Layer::Cloak, {-2, -80}, 100, -1, 0.66, 0.16);
    page("outer_arm_upper", Layer::BackHair, {12, -88}, 38, 1, 1.05, 0),
        page("outer_arm_upper", Layer::BackHair, {12, -80}, 104, 1, 0.76, 0.06);
    it.loose("tail", "body_hip", {8, -60}, 34, 2);
    it.part(Layer::Hips, "tail", [=](Canvas& c) {
        const Shape rear = blob({{-12, -72}, {24, -72}, {28, -44}, {18, -20}, {8, -10, true}, {-6, -24}, {-14, -46}});
        c.solid(rear, coat.main.lit(0.12), fine(2.2, 8));
        c.within(rear, [&] {
            for (const double y : {-54.0, -42.0, -30.0})
                c.line(thread({{-20, y - 3}, {8, y + 3}, {34, y - 3}}), coat.second, 3.6);
        });
        c.line(rear, colors::ink, 2.2);
    });
    it.part(Layer::Chest, "body_upper", [=](Canvas& c) { // a collar of fluff
        c.solid(blob({{-30, -86},
                      {-26, -98},
                      {-12, -106},
                      {8, -108},
                      {26, -100},
                      {34, -88},
                      {30, -76},
                      {34, -66, true},
                      {20, -68},
                      {14, -58, true},
                      {4, -66},
                      {-6, -56, true},
                      {-12, -66},
                      {-26, -62, true},
                      {-24, -74}}),
                coat.second, fine(2.2, 8));
    });
    // The closure copies side, so each antenna keeps its own sign after the loop has moved on.
    for (const double side : {-1.0, 1.0})
        it.part(Layer::Ear, "head", [=](Canvas& c) {
            const std::vector<Knot> stalk = {{head.x + side * 10 + 2, head.y - 24},
                                             {head.x + side * 18 + 4, head.y - 50},
                                             {head.x + side * 38 + 4, head.y - 66}};
            // The wide ink stroke under a narrower coloured one leaves a rim of 1.5 on either
            // side, which gives an open line its outline.
            c.line(thread(stalk), colors::ink, 6), c.line(thread(stalk), coat.main.lit(0.3), 3);
            for (int i = 0; i < 6; ++i) {
                // Dividing by 5.0 keeps the fraction and takes t from 0 to 1 over the six barbs.
                // They run from 12 to 36 sideways and rise by 32, roughly along the stalk above;
                // the two sets of numbers belong together.
                const double t = i / 5.0, x = head.x + 3 + side * (12 + t * 24), y = head.y - 32 - t * 32;
                c.line(thread({{x - 7, y - 3}, {x, y}, {x + 7, y - 5}}), coat.main.lit(0.3), 2.2);
            }
        });
    it.part(Layer::Head, "head", [=](Canvas& c) {
        c.placed(placedAt(head, 0, 0.92), [&] {
            c.solid(blob({{-36, 0},
                          {-34, -18},
                          {-16, -34},
                          {6, -37},
                          {28, -28},
                          {37, -6},
                          {35, 12},
                          {20, 27},
                          {-4, 32},
                          {-24, 26},
                          {-34, 14}}),
                    coat.main, fine(2.3, 10));
            c.fill(blob({{-32, 6}, {-22, -12}, {-6, -8}, {10, -13}, {28, -2}, {24, 18}, {-2, 28}, {-24, 22}}),
                   coat.second.lit(0.2));
        });
    });
    // The brow is a colour with zero opacity, so it leaves nothing visible.
    beastFace(it, head, 0.92,
              {.iris = coat.accent,
               .brow = {0, 0},
               .slant = 0,
               .far = {-30, -12, 15, 24},
               .near = {-3, -13, 20, 26},
               .mouth = {-9, 20},
               .smile = 0.8});
    it.part(Layer::Hat, "head", [=](Canvas& c) { // reading glasses
        // The lenses surround the eye boxes given to beastFace: the near eye {-3, -13, 20, 26}
        // lies inside {-6, -14, 26, 28}. They use the same 0.92, so moving or scaling the eyes
        // means changing these too.
        for (const Rect r : {Rect{-33, -13, 20, 26}, Rect{-6, -14, 26, 28}})
            c.placed(placedAt(head, 0, 0.92),
                     [&] { c.line(oval(r), colors::ink, 3.6), c.line(oval(r), colors::brass, 1.9); });
    });
    it.looks(Layer::Front, "head", {[=](Canvas& c) {
                 // Loose sheets drift left in steps of 15. The remainder sends them 22 up, level,
                 // then 22 down in turn, and every sheet is turned 37 degrees further than the one
                 // before.
                 for (int i = 0; i < 6; ++i)
                     c.placed(placedAt({head.x - 52.0 - i * 15, head.y + 18 + (i % 3 - 1) * 22.0}, i * 37.0), [&] {
                         c.fill(box({-8, -6, 16, 12}, 1), Color(0xF0E6FF, 0.9));
                     });
             }},
             "fl_swing", 0);
    it.room = {-210, -270, 380, 290};
    it.stance = {{"up", 16}};
    return sized(std::move(it), coat.size);
}

// Passes feet as 0, which stacks each leg's joints on one point, and then places the long legs by
// hand.
Puppet heron(const Coat& coat) {
    Puppet it;
    wingJoints(it, {{16, -100}, {-10, -122}, {-24, -170}, {8, -116}, {24, -112}, 60, 0});
    const Point head{-34, -184};
    it.joint("fire_pos", "head", {head.x - 70, head.y + 10});
    // Only the positions change; names and parents from wingJoints stay. This has to happen before
    // the leg loop reads the joints through it.at, or the legs would be drawn with no length.
    it.joints[static_cast<std::size_t>(it.index("inner_leg_upper"))].at = {8, -80},
    it.joints[static_cast<std::size_t>(it.index("inner_leg_lower"))].at = {9, -42},
    it.joints[static_cast<std::size_t>(it.index("inner_leg_foot"))].at = {8, -5};
    it.joints[static_cast<std::size_t>(it.index("outer_leg_upper"))].at = {18, -80},
    it.joints[static_cast<std::size_t>(it.index("outer_leg_lower"))].at = {19, -42},
    it.joints[static_cast<std::size_t>(it.index("outer_leg_foot"))].at = {18, -5};
    // Names the three joints of each leg as one chain. The prefix given here for the outer leg,
    // nf, returns in the stance keys at the end.
    it.limb("inner_leg_upper", "inner_leg_lower", "inner_leg_foot", "ff", -1),
        it.limb("outer_leg_upper", "outer_leg_lower", "outer_leg_foot", "nf", -1);
    // Unlike the dragon's legs, each segment belongs to its own bone, so the leg can bend at the
    // knee. Both segments use 5.5 at the shared joint and meet without a step.
    for (const std::string leg : {"inner_leg_", "outer_leg_"}) {
        const Point a = it.at(leg + "upper"), b = it.at(leg + "lower"), d = it.at(leg + "foot");
        const Layer layer = leg[0] == 'i' ? Layer::FarLeg : Layer::NearLeg;
        const Color shin = 0x6A5A8A;
        it.part(layer, leg + "upper", [=](Canvas& c) { limb(c, a, b, 8, 5.5, shin); });
        it.part(layer, leg + "lower", [=](Canvas& c) { limb(c, b, d, 5.5, 5, shin); });
        it.part(layer, leg + "foot", [=](Canvas& c) {
            // Ink for all the toes goes down before any colour. In a single loop the ink of a
            // later toe would cut across the colour of an earlier one where they meet at the
            // ankle.
            for (const double x : {-16.0, -6.0, 9.0}) c.line(thread({{d.x, d.y}, {d.x + x, -1}}), colors::ink, 6.4);
            for (const double x : {-16.0, -6.0, 9.0}) c.line(thread({{d.x, d.y}, {d.x + x, -1}}), shin, 3);
        });
    }
    it.part(Layer::Aura, "body_upper", [=](Canvas& c) { // the moon that he waits for
        c.solid(circle({22, -150}, 62), Color(0xFFF4CF, 0.0), {.outline = 0, .shadow = 0, .light = 0});
        // The mirror axis is the crescent's own centre x, so the shape flips in place. Fill and
        // outline build the same shape separately and need the same numbers.
        c.fill(crescent({34, -152}, 60).mirrored(34), Color(0xE8DCF8, 0.9)),
            c.line(crescent({34, -152}, 60).mirrored(34), colors::ink, 2.2);
    });
    // There is no side parameter: both wings sweep to the right, behind the bird, and differ only
    // in layer, position and shade.
    const auto wing = [&](const std::string& bone, Layer layer, Point at, double shade) {
        it.part(layer, bone, [=](Canvas& c) {
            c.placed(placedAt(at), [&] {
                for (const auto& [l, tone] : {std::pair{1.0, coat.second.dim(shade)}, {0.7, coat.main.dim(shade)}})
                    c.solid(blob({{-14, -4},
                                  {8, -18 * l},
                                  {40 * l, -14 * l},
                                  {78 * l, 8 * l},
                                  {104 * l, 34 * l, true},
                                  {78 * l, 30 * l},
                                  {80 * l, 42 * l, true},
                                  {54 * l, 32 * l},
                                  {50 * l, 42 * l, true},
                                  {22, 26},
                                  {-6, 18}}),
                            tone, fine(2.2, 9));
            });
        });
    };
    wing("inner_arm_upper", Layer::Cloak, {8, -118}, 0.16);
    it.part(Layer::Hips, "body_upper", [=](Canvas& c) {
        c.solid(
            blob({{-24, -104}, {-14, -126}, {14, -130}, {42, -114}, {64, -88, true}, {38, -80}, {10, -76}, {-14, -84}}),
            coat.main, fine(2.3, 10));
    });
    wing("outer_arm_upper", Layer::Chest, {20, -112}, 0);
    it.part(Layer::Collar, "neck", [=](Canvas& c) {
        c.solid(blob({{-22, -100},
                      {-30, -122},
                      {-16, -142},
                      {-32, -158},
                      {-42, -180},
                      {-20, -186},
                      {-8, -166},
                      {6, -144},
                      {2, -118},
                      {6, -100},
                      {-8, -92}}),
                coat.main.lit(0.2), fine(2.2, 8));
        c.solid(blob({{-26, -118},
                      {-12, -112},
                      {4, -120},
                      {0, -102},
                      {-6, -82, true},
                      {-12, -98},
                      {-18, -88, true},
                      {-20, -104}}),
                coat.main.lit(0.5), fine(1.9, 5));
    });
    it.loose("plume", "head", {head.x + 14, head.y - 14}, 40, 0.8);
    it.part(Layer::Ear, "plume", [=](Canvas& c) {
        // The second feather starts 9 lower but its tip falls by 18, so the pair spreads towards
        // the ends.
        for (const double y : {0.0, 9.0})
            c.solid(blob({{head.x + 6, head.y - 18 + y},
                          {head.x + 34, head.y - 22 + y * 1.4},
                          {head.x + 70, head.y + 2 + y * 2, true},
                          {head.x + 34, head.y - 12 + y * 1.4},
                          {head.x + 8, head.y - 6 + y}}),
                    coat.second, fine(2, 4));
    });
    it.part(Layer::Head, "head", [=](Canvas& c) {
        c.placed(placedAt(head, 0, 0.74), [&] {
            // The beak comes before the skull, which then covers its root. Scaled by 0.74, its tip
            // lands near {-111, -172}, close to fire_pos at {-104, -174}.
            c.solid(blob({{-28, 2}, {-54, 6}, {-104, 16, true}, {-60, 20}, {-26, 22}}), 0xE8B860, fine(2.6, 5)),
                c.line(thread({{-28, 13}, {-60, 13}, {-98, 16}}), 0x8A5A2A, 2);
            c.solid(
                blob({{-33, 4}, {-30, -18}, {-10, -33}, {14, -31}, {32, -14}, {33, 8}, {18, 25}, {-6, 29}, {-26, 22}}),
                coat.main.lit(0.3), fine(2.7, 10));
        });
    });
    // Uses the head point and 0.74 from the drawing above. Fields left out here, such as mouth,
    // keep their defaults.
    beastFace(it, head, 0.74,
              {.iris = 0x9A6AE0,
               .brow = coat.second.dim(0.3),
               .slant = -1,
               .far = {-28, -12, 12, 18},
               .near = {-3, -12, 17, 20},
               .smile = 0});
    it.looks(Layer::Front, "head", {[=](Canvas& c) {
                 // The crescents step 18 to the left and alternate between two heights 14 apart,
                 // while the size grows from 12 to 18 and the opacity falls from 0.95 to 0.5.
                 for (int i = 0; i < 4; ++i)
                     c.fill(crescent({head.x - 74.0 - i * 18, head.y + 14 + (i % 2) * 14.0}, 12.0 + i * 2),
                            Color(0xE8D8FF, 0.95 - i * 0.15));
             }},
             "fl_swing", 0);
    it.room = {-210, -290, 380, 310};
    // All three keys start with nf, the prefix of the outer leg's chain, so the inner leg gets no
    // values here and keeps its place on the ground.
    it.stance = {{"nfy", 26}, {"nfx", 8}, {"nfr", 30}}; // on one leg since winter
    return sized(std::move(it), coat.size);
}

} // namespace sample::figures
