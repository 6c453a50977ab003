/*
 * Builds two four-legged puppets, a deer and a goat, on one shared skeleton. Each first calls
 * fourLegs to place the joints, then hoofs, which reads them back to paint the legs, and adds its
 * own trunk, neck, head and swinging pieces. Bodies are given in figure coordinates, with the
 * ground at y 0 and the beast facing left. Head pieces mostly go through a local onHead, which
 * draws round the middle of the head at a reduced scale; the face and the pieces hanging from the
 * head have to fit that same middle and scale.
 */
#include "sample/content/figures/BeastParts.h"

namespace sample::figures {

namespace {

// What differs between the skeletons of the beasts; fourLegs works out the spine and the legs from
// these points.
struct Legs {
    Point hind, fore, neck, head; // the joints
    double leg = 11;
};

void fourLegs(Puppet& it, const Legs& b) {
    it.joint("root", "", {0, 0});
    it.joint("body_hip", "root", b.hind);
    // Halfway between hind and fore and 6 above the hind joint: for the deer, 22 and -14 give x 4,
    // and -50 gives y -56.
    it.joint("body_lower", "body_hip", {(b.hind.x + b.fore.x) / 2, b.hind.y - 6});
    it.joint("body_upper", "body_lower", {b.fore.x, b.fore.y - 6});
    it.joint("neck", "body_upper", b.neck);
    it.joint("head", "neck", b.head);
    // The forelegs carry arm and hand names, like the arms of a two-legged figure, and hang from
    // body_upper; the hind legs hang from body_hip. The sign of bend says to which side the middle
    // joint is set off.
    const struct {
        std::string name, end, parent, steer;
        Point from;
        double bend;
    } legs[] = {{"inner_leg_", "foot", "body_hip", "ff", {b.hind.x - 6, b.hind.y + 4}, -1},
                {"outer_leg_", "foot", "body_hip", "nf", {b.hind.x + 6, b.hind.y + 4}, -1},
                {"inner_arm_", "hand", "body_upper", "fp", {b.fore.x - 7, b.fore.y + 4}, 1},
                {"outer_arm_", "hand", "body_upper", "np", {b.fore.x + 5, b.fore.y + 4}, 1}};
    for (const auto& [name, end, parent, steer, from, bend] : legs) {
        it.joint(name + "upper", parent, from);
        // The middle joint lies at half height and one unit off the straight line, so no leg
        // starts out quite straight. The deer's far foreleg begins at {-21, -48} and gets {-22,
        // -24}, a little forward; the hind legs are set off backward.
        it.joint(name + "lower", name + "upper", {from.x - bend, from.y / 2});
        it.joint(name + end, name + "lower", {from.x, -8});
        it.limb(name + "upper", name + "lower", name + end, steer, bend);
    }
    it.joint("inner_arm_weapon", "inner_arm_hand", it.at("inner_arm_hand"));
    it.stance = {{"y", 2}};
}

// Call it after fourLegs, as it asks the puppet for the leg joints by name.
void hoofs(Puppet& it, const Color& leg, const Color& hoof, double width) {
    for (const std::string name : {"inner_arm_", "inner_leg_", "outer_leg_", "outer_arm_"}) {
        // Both prefixes begin with five letters and an underscore, so the first letter tells far
        // from near and the one at index 6 tells arm from leg. A prefix of another length would
        // break this.
        const bool far = name[0] == 'i';
        const std::string end = name[6] == 'a' ? "hand" : "foot";
        const Color tone = far ? leg.dim(0.14) : leg;
        const Layer layer = far ? Layer::FarLeg : Layer::NearLeg;
        const Point a = it.at(name + "upper"), b = it.at(name + "lower"), d = it.at(name + end);
        it.part(layer, name + "upper", [=](Canvas& c) { limb(c, a, b, width * 1.35, width, tone); });
        it.part(layer, name + "lower", [=](Canvas& c) { limb(c, b, d, width, width * 0.85, tone); });
        it.part(layer, name + end, [=](Canvas& c) {
            c.solid(blob({{d.x - width * 0.5, d.y - 2, true},
                          {d.x + width * 0.5, d.y - 2, true},
                          {d.x + width * 0.6, 0, true},
                          {d.x - width * 0.75, 0, true}}),
                    hoof, fine(1.9, 3));
        });
    }
}

} // namespace

Puppet deer(const Coat& coat) {
    Puppet it;
    // Above 0 it brings golden hoofs, a cloth on the back and paler horn; above 1 also the
    // carillon, the halo and a lighter cloth. Each step widens the antlers and enlarges their
    // bells.
    const int grade = coat.grade;
    fourLegs(it, {{22, -50}, {-14, -52}, {-20, -66}, {-26, -82}});
    // The middle of the drawn head and not the head joint, which lies lower at {-26, -82}.
    const Point head{-30, -106};
    it.joint("fire_pos", "head", {head.x - 34, head.y + 12});
    hoofs(it, coat.main, grade > 0 ? Color(0xE8B84A) : coat.second.dim(0.45), 10);

    it.loose("tail", "body_hip", {38, -66}, 20, 2);
    it.part(Layer::Cloak, "tail", [=](Canvas& c) {
        c.solid(blob({{34, -68}, {46, -78}, {56, -70, true}, {48, -58}, {36, -58}}), coat.main.lit(0.5), fine());
    });
    it.part(Layer::Hips, "body_lower", [=](Canvas& c) {
        const Shape trunk =
            blob({{-28, -58}, {-22, -76}, {-4, -76}, {16, -77}, {36, -72}, {42, -56}, {33, -42}, {8, -39}, {-16, -42}});
        c.solid(trunk, coat.main, fine(2.1, 9));
        // The pale oval of the belly reaches down to y -32, below the trunk's lowest knot at -39,
        // so it has to be clipped.
        c.within(trunk, [&] {
            c.fill(oval({-30, -50, 70, 18}), Color(0xFFFFFF, 0.55));
            for (const Point at : {Point{6, -70}, Point{17, -66}, Point{28, -69}, Point{33, -60}, Point{12, -60}})
                c.fill(circle(at, 3.2), coat.second.faded(0.85));
        });
        // Drawn again because the belly has covered the inner half of the outline.
        c.line(trunk, colors::ink, 2.1);
        if (grade < 1) return;
        const Shape cloth =
            blob({{2, -78, true}, {28, -76, true}, {34, -52}, {26, -49, true}, {18, -44}, {10, -49, true}, {0, -54}});
        c.solid(cloth, grade > 1 ? 0xF8F0DC : coat.second, fine(1.9, 5));
        c.line(thread({{1, -57}, {10, -52, true}, {18, -47.5}, {26, -52, true}, {33, -55}}), colors::brass, 2.6);
    });
    it.part(Layer::Chest, "neck", [=](Canvas& c) {
        c.solid(blob({{-30, -56}, {-40, -78}, {-42, -96}, {-16, -96}, {-8, -78}, {-6, -60}, {-18, -50}}), coat.main,
                fine());
        c.solid(blob({{-32, -54},
                      {-40, -66},
                      {-34, -74},
                      {-22, -72},
                      {-14, -64},
                      {-16, -52, true},
                      {-22, -56},
                      {-26, -46, true}}),
                coat.main.lit(0.6), fine(1.9, 4)); // a tuft of down
        c.solid(blob({{-41, -80}, {-26, -76}, {-9, -81}, {-8, -75}, {-25, -70}, {-40, -74}}), coat.second, thin);
    });
    // Only the bell hangs on this loose bone; its strap is painted with the neck above and stays
    // with it.
    it.loose("collar", "neck", {-28, -72}, 14, 1.4);
    it.part(Layer::Collar, "collar", [=](Canvas& c) { littleBell(c, {-28, -74}, 14); });

    // The helper itself takes its surroundings by reference, as it is called only while this
    // function runs, but the painter inside copies draw and head and so does not depend on them
    // later. Drawing is in head units: 10 of them become 8.4 in the figure.
    const auto onHead = [&](Layer layer, const Draw& draw, const std::string& bone = "head") {
        it.part(layer, bone, [=](Canvas& c) { c.placed(placedAt(head, 0, 0.84), [&] { draw(c); }); });
    };
    onHead(Layer::Ear, [=](Canvas& c) {
        c.solid(blob({{-20, -26}, {-42, -40}, {-54, -34, true}, {-44, -20}, {-26, -14}}), coat.main.dim(0.08), fine());
        c.fill(blob({{-26, -26}, {-40, -34}, {-48, -32, true}, {-40, -24}}), coat.second);
    });
    const double spread = 1 + grade * 0.22;
    onHead(Layer::Ear, [=](Canvas& c) {
        const Color horn = grade > 0 ? 0xE8C070 : 0xB98A55;
        const auto antler = [&](double x, double side) {
            // Both offsets grow with spread from the antler's root, and dy counts upward. The near
            // beam ends at {40, -86} for grade 0 and at about {51, -110} for grade 2.
            const auto at = [&](double dx, double dy) { return Point{x + side * dx * spread, -32 - dy * spread}; };
            const std::vector<std::vector<Knot>> branches = {
                {{at(0, 0).x, at(0, 0).y},
                 {at(6, 18).x, at(6, 18).y},
                 {at(22, 32).x, at(22, 32).y},
                 {at(26, 54).x, at(26, 54).y}},
                {{at(10, 24).x, at(10, 24).y}, {at(2, 38).x, at(2, 38).y}, {at(6, 52).x, at(6, 52).y}},
                {{at(23, 36).x, at(23, 36).y}, {at(38, 38).x, at(38, 38).y}, {at(46, 50).x, at(46, 50).y}}};
            // All the ink comes first, then all the horn. If each branch got both strokes at once,
            // the ink of the next would cut across the horn where they fork.
            for (const double pass : {0.0, 1.0})
                for (const auto& branch : branches)
                    c.line(thread(branch), pass == 0 ? colors::ink : horn, pass == 0 ? 8.6 : 4.6);
        };
        antler(-10, -1), antler(14, 1);
    });
    // The bells swing by themselves, each side as one.
    for (const double side : {-1.0, 1.0}) {
        const std::string bone = side < 0 ? "bells_far" : "bells_near";
        const double x = side < 0 ? -10 : 14;
        // The hanging point is in figure coordinates, so the head's middle and the scale of 0.84
        // are worked in by hand. For the near side at grade 0 that gives about {1.9, -166.5}.
        it.loose(bone, "head", {head.x + (x + side * 24 * spread) * 0.84, head.y + (-32 - 40 * spread) * 0.84}, 16, 1);
        onHead(
            Layer::Hat,
            [=](Canvas& c) {
                for (const auto& [dx, dy, size] : {std::tuple{42.0, 46.0, 12.0}, {20.0, 32.0, 13.0}, {5.0, 46.0, 10.0}})
                    littleBell(c, {x + side * dx * spread, -32 - dy * spread}, size + grade * 1.5,
                               grade > 1 ? 0xFFD873 : colors::brass);
            },
            bone);
    }
    if (grade > 1) { // a whole carillon between the antlers
        it.loose("carillon", "head", {head.x + 2, head.y - 94}, 26, 1.2);
        onHead(
            Layer::Ear,
            [](Canvas& c) {
                // The bar's numbers are fixed to fit grade 2: its lower edge at -111 rests on beam
                // tips at about -110. A change to spread must be carried over here, and to the
                // loose bone above, which lies near that edge once scaled.
                c.solid(box({-52, -118, 108, 7}, 3), 0xE8C070, fine(1.9, 3));
                for (int i = 0; i < 5; ++i)
                    littleBell(c, {-40 + i * 21.0, -111}, 11 + 4 * std::sin((i + 0.5) / 5 * 3.14), 0xFFD873);
            },
            "carillon");
        it.part(
            Layer::Aura, "head",
            [=](Canvas& c) {
                c.glow({head.x + 2, head.y - 46}, 86, Color(0xFFE9A0, 0.45));
            },
            "fl_halo");
    }
    onHead(Layer::Head, [=](Canvas& c) {
        c.solid(blob({{-30, -10},
                      {-24, -30},
                      {0, -38},
                      {24, -31},
                      {35, -9},
                      {31, 14},
                      {14, 27},
                      {-10, 32},
                      {-30, 31},
                      {-43, 24},
                      {-44, 12},
                      {-35, 3}}),
                coat.main, fine(2.4, 8));
        c.fill(blob({{-43, 13}, {-30, 8}, {-14, 14}, {-10, 28}, {-28, 30}, {-42, 24}}), coat.main.lit(0.7));
        c.fill(blob({{-8, -36}, {4, -36}, {0, -16}, {-6, -8}, {-10, -20}}), coat.main.lit(0.7));
        c.solid(blob({{-47, 10}, {-38, 7}, {-34, 12}, {-40, 18}}), 0x8A4A4A, {.outline = 1.8, .soft = 2});
    });
    onHead(Layer::Hat, [=](Canvas& c) {
        c.solid(blob({{18, -24}, {38, -42}, {56, -40, true}, {50, -22}, {30, -10}}), coat.main, fine(2.4, 5));
        c.fill(blob({{26, -24}, {38, -34}, {50, -36, true}, {44, -24}, {32, -17}}), coat.second);
    });
    // Takes the same middle and scale as onHead, or the face would slip on the head. The brow's
    // alpha of 0 means no brows.
    beastFace(it, head, 0.84,
              {.iris = grade > 1 ? 0xB8862A : 0x6A4A2A,
               .brow = {0, 0},
               .far = {-27, -13, 10, 18},
               .near = {-3, -13, 15, 20},
               .mouth = {-32, 24},
               .smile = 0.8,
               .whites = false});
    it.looks(
        Layer::Front, "head", {[=](Canvas& c) {
            for (int i = 0; i < 3; ++i)
                c.line(arc({head.x - 6, head.y - 10}, 46 + i * 13.0, 2.2, 4.4), Color(0xFFF0B0, 0.95 - i * 0.25), 4);
        }},
        "fl_swing", 0);
    it.room = {-190, -290, 340, 320};
    return sized(std::move(it), coat.size);
}

Puppet goat(const Coat& coat) {
    Puppet it;
    fourLegs(it, {{26, -58}, {-18, -60}, {-26, -80}, {-34, -96}});
    const Point head{-40, -122};
    it.joint("fire_pos", "head", {head.x - 34, head.y + 14});
    // Unlike the deer, the goat takes coat.second for legs, fleece and head, and coat.main for the
    // muzzle and the curls.
    hoofs(it, coat.second, 0x5A5A72, 12);
    it.loose("tail", "body_hip", {48, -84}, 16, 2);
    it.part(Layer::Cloak, "tail", [=](Canvas& c) {
        c.solid(blob({{42, -86}, {52, -98}, {62, -92, true}, {58, -78}, {46, -76}}), coat.second, fine());
    });
    it.part(Layer::Hips, "body_lower", [=](Canvas& c) { // a fleece like a cloud
        const Shape fleece = blob({{-34, -66},
                                   {-38, -82},
                                   {-28, -96},
                                   {-12, -100},
                                   {0, -108},
                                   {16, -102},
                                   {32, -104},
                                   {46, -94},
                                   {54, -80},
                                   {50, -66},
                                   {52, -52},
                                   {40, -42},
                                   {26, -44},
                                   {12, -36},
                                   {-2, -42},
                                   {-16, -38},
                                   {-28, -46},
                                   {-38, -54}});
        c.solid(fleece, coat.second, fine(2.2, 11));
        for (const Point at : {Point{-14, -78}, Point{10, -84}, Point{32, -78}, Point{0, -60}, Point{26, -60}})
            c.line(arc(at, 8, 0.4, 3.4), coat.main.dim(0.1).faded(0.7), 2.2);
    });
    it.loose("chimes", "body_lower", {8, -94}, 34, 1);
    it.part(Layer::Chest, "chimes", [=](Canvas& c) { // hung with chimes from horn to tail
        c.line(thread({{-24, -92}, {8, -86}, {44, -88}}), colors::ink, 4.6),
            c.line(thread({{-24, -92}, {8, -86}, {44, -88}}), coat.accent, 2.4);
        for (int i = 0; i < 5; ++i) {
            const double x = -18 + i * 14.0, y = -88 + (i % 2) * 2;
            // One colour for each chime. The index is not checked, so the loop must not run beyond
            // the five in the list.
            const Color glass =
                std::vector<Color>{0xA8E0F0, 0xF8D8A0, 0xB8E8C0, 0xF0B8C8, 0xC8C0F0}[static_cast<std::size_t>(i)];
            // The thread comes first: the bell then covers its middle, and the paper, which begins
            // at y + 20, covers its end at y + 24.
            c.line(thread({{x, y}, {x, y + 24}}), colors::ink, 1.4);
            c.solid(bell({x - 7, y + 3, 14, 13}), glass, fine(1.7, 4));
            c.solid(box({x - 3.4, y + 20, 6.8, 14}, 1), 0xFFFCF0,
                    {.outline = 1.3, .soft = 1}); // the paper that catches the wind
        }
    });
    it.part(Layer::Chest, "neck", [=](Canvas& c) {
        c.solid(blob({{-34, -70}, {-48, -88}, {-52, -110}, {-24, -112}, {-12, -96}, {-8, -78}, {-20, -68}}),
                coat.second, fine());
    });
    const auto onHead = [&](Layer layer, const Draw& draw, const std::string& bone = "head") {
        it.part(layer, bone, [=](Canvas& c) { c.placed(placedAt(head, 0, 0.86), [&] { draw(c); }); });
    };
    onHead(Layer::Ear, [](Canvas& c) {
        c.solid(blob({{-22, -22}, {-44, -28}, {-54, -18, true}, {-40, -10}}), 0xE0E8F0, fine());
    });
    onHead(Layer::Head, [=](Canvas& c) {
        c.solid(blob({{-30, -8},
                      {-24, -30},
                      {0, -38},
                      {24, -31},
                      {34, -9},
                      {29, 13},
                      {12, 27},
                      {-10, 35},
                      {-32, 36},
                      {-44, 28},
                      {-44, 12},
                      {-35, 3}}),
                coat.second.lit(0.3), fine(2.4, 8));
        c.fill(blob({{-44, 16}, {-30, 10}, {-14, 18}, {-12, 32}, {-30, 35}, {-43, 28}}), coat.main.lit(0.4));
        c.solid(blob({{-47, 13}, {-37, 10}, {-33, 15}, {-39, 21}}), 0x6A6A8A, {.outline = 1.8, .soft = 2});
        c.solid(blob({{-34, 33}, {-16, 32}, {-16, 46}, {-24, 60, true}, {-30, 50}, {-34, 56, true}}), coat.second,
                fine(2.2, 5));
    });
    // The scale must match onHead here as well. In drawFace the slant of 2.5 adds to the look's
    // own, so Fierce comes to 5.5.
    beastFace(it, head, 0.86,
              {.iris = 0xD0A030,
               .brow = 0x9AA8C0,
               .slant = 2.5,
               .far = {-27, -11, 10, 17},
               .near = {-3, -11, 15, 18},
               .mouth = {-30, 27},
               .smile = 0.8});
    onHead(Layer::Hat, [=](Canvas& c) { // horns like the scroll of a fiddle
        // These sizes multiply with the head's scale: the far horn ends up at 0.8 times 0.86,
        // about 0.69.
        for (const auto& [x, size] : {std::pair{-12.0, 0.8}, {20.0, 1.0}})
            c.placed(placedAt({x, -28}, 0, size), [&] {
                const Shape horn = blob({{-10, 4},
                                         {-14, -20},
                                         {0, -42},
                                         {26, -46},
                                         {46, -28},
                                         {46, -4},
                                         {30, 10},
                                         {14, 4},
                                         {14, -10, true},
                                         {24, -2},
                                         {32, -10},
                                         {30, -24},
                                         {18, -30},
                                         {6, -24},
                                         {6, -6},
                                         {8, 4}});
                c.solid(horn, coat.accent, fine(2.3, 7));
                c.within(horn, [&] {
                    // Seven ridges fan out round the middle of the scroll, 38 degrees apart from
                    // -150 to 78. They are plain straight strokes, and the clip cuts them to the
                    // horn.
                    for (int i = 0; i < 7; ++i)
                        c.placed(placedAt({18, -16}, i * 38.0 - 150), [&] {
                            c.line(thread({{12, 0}, {40, 0}}), coat.accent.dim(0.4).faded(0.7), 2);
                        });
                });
            });
        // Painted after both horns by the same painter, so the near ear lies over them.
        c.solid(blob({{24, -8}, {40, -14}, {56, -2, true}, {42, 6}, {28, 4}}), 0xF0F4F8, fine(2.2, 4));
    });
    it.looks(Layer::Front, "head", {[=](Canvas& c) {
                 // Each gust starts at x -20, above or behind the face, and sweeps left past the
                 // muzzle. They lie lower one by one and end sooner, the first at x -150 and the
                 // last at -126.
                 for (int i = 0; i < 4; ++i)
                     c.fill(swelling({{head.x + 20, head.y - 50.0 + i * 26},
                                      {head.x - 50, head.y - 56.0 + i * 28},
                                      {head.x - 110 + i * 8.0, head.y - 40.0 + i * 24}},
                                     9, 0.7),
                            Color(0xD8F4FF, 0.8));
             }},
             "fl_swing", 0);
    it.room = {-200, -290, 360, 320};
    return sized(std::move(it), coat.size);
}

} // namespace sample::figures
