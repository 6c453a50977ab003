/*
 * Builds a bell-bodied giant as a Puppet: the joints are placed first, then painters are handed
 * over, each bound to a joint and a layer. They draw in figure coordinates, with the ground at y 0
 * and up being negative. The points and colours they need are copied into them, because the
 * returned puppet carries them beyond the life of the locals. Limb painters read their points back
 * from the joints, so those must be placed before. Scaling to the coat's size comes last, over
 * everything.
 */
#include "sample/content/figures/BeastParts.h"

namespace sample::figures {

namespace {

// Light from within, wherever the bronze has split.
void crack(Canvas& c, const std::vector<Knot>& way, const Color& light, double width) {
    // Three strokes on one path, widest first, since each must cover only the middle of the one
    // before. At width 8 they are 12, 8 and 3.2 wide, which leaves an ink edge of 2 on either side
    // and a paler core.
    c.line(thread(way), colors::ink, width + 4);
    c.line(thread(way), light, width);
    c.line(thread(way), light.lit(0.7), width * 0.4);
}

} // namespace

Puppet colossus(const Coat& coat) {
    Puppet it;
    const Color bronze = coat.main, rim = coat.second, light = coat.accent;
    const Finish heavy = {.outline = 3, .soft = 20, .shadow = 0.42, .light = 0.34};
    it.joint("root", "", {0, 0});
    it.joint("body_hip", "root", {0, -96});
    it.joint("body_lower", "body_hip", {0, -104});
    it.joint("body_upper", "body_lower", {0, -190});
    it.joint("neck", "body_upper", {-24, -336});
    it.joint("head", "neck", {-28, -344});
    // Name prefixes and a mirroring sign: side -1 is the far half, at the left, and 1 the near
    // half. The shoulders come out at x -98 and 86, as the -6 shifts both the same way.
    const struct {
        std::string arm, leg;
        double side;
    } sides[] = {{"inner_arm_", "inner_leg_", -1}, {"outer_arm_", "outer_leg_", 1}};
    for (const auto& [arm, leg, side] : sides) {
        it.joint(arm + "upper", "body_upper", {side * 92 - 6, -288});
        it.joint(arm + "lower", arm + "upper", {side * 128 - 6, -190});
        it.joint(arm + "hand", arm + "lower", {side * 138 - 6, -96});
        it.joint(leg + "upper", "body_hip", {side * 46, -92});
        it.joint(leg + "lower", leg + "upper", {side * 48, -54});
        it.joint(leg + "foot", leg + "lower", {side * 48, -18});
        it.limb(leg + "upper", leg + "lower", leg + "foot", side < 0 ? "ff" : "nf");
    }
    // Sits exactly on the hand, so its place is read back from the joint made in the loop above.
    it.joint("inner_arm_weapon", "inner_arm_hand", it.at("inner_arm_hand"));
    const Point mouth{-66, -352};
    it.joint("fire_pos", "head", mouth);

    for (const auto& [arm, leg, side] : sides) {
        const bool far = side < 0;
        const Layer legs = far ? Layer::FarLeg : Layer::NearLeg, arms = far ? Layer::FarArm : Layer::NearArm;
        const Color tone = far ? bronze.dim(0.14) : bronze;
        const Point a = it.at(leg + "upper"), b = it.at(leg + "lower");
        it.part(legs, leg + "upper", [=](Canvas& c) { limb(c, a, b, 52, 44, tone.dim(0.2), heavy); });
        it.part(legs, leg + "lower", [=](Canvas& c) {
            // With this joint at y -54 the box runs from -66 down to 0, so the bell's mouth stands
            // on the ground. Moving the joint alone would lift it off or sink it.
            c.solid(bell({b.x - 35, b.y - 12, 70, 66}), tone, heavy);
            c.line(thread({{b.x - 30, -14}, {b.x, -10}, {b.x + 30, -14}}), rim, 5);
        });
        const Point s = it.at(arm + "upper"), e = it.at(arm + "lower"), h = it.at(arm + "hand");
        it.part(arms, arm + "upper", [=](Canvas& c) { limb(c, s, e, 44, 38, tone.dim(0.25), heavy); });
        it.part(arms, arm + "lower", [=, side = side](Canvas& c) { // each piece was a bell of its own
            // Inside placed the elbow is the origin, so one set of numbers serves both arms, and
            // the sign of side tilts them opposite ways.
            c.placed(placedAt(e, side * -6), [&] {
                c.solid(bell({-37, -20, 74, 98}), tone, heavy);
                c.line(thread({{-33, 62}, {0, 68}, {33, 62}}), rim, 6);
            });
            crack(c,
                  {{e.x - 8, e.y + 12, true},
                   {e.x + 4, e.y + 26, true},
                   {e.x - 6, e.y + 40, true},
                   {e.x + 4, e.y + 56, true}},
                  light, 4);
        });
        it.part(far ? Layer::FarHand : Layer::NearHand, arm + "hand", [=](Canvas& c) {
            const Shape fist = blob({{h.x - 46, h.y + 26},
                                     {h.x - 44, h.y},
                                     {h.x - 20, h.y - 20},
                                     {h.x + 22, h.y - 20},
                                     {h.x + 46, h.y + 2},
                                     {h.x + 48, h.y + 34},
                                     {h.x + 34, h.y + 62},
                                     {h.x, h.y + 70},
                                     {h.x - 36, h.y + 60}});
            c.solid(fist, tone, heavy);
            for (const double x : {-20.0, 2.0, 24.0})
                c.line(thread({{h.x + x, h.y + 32}, {h.x + x + 2, h.y + 62}}), colors::ink, 3);
            c.line(thread({{h.x - 40, h.y + 30}, {h.x, h.y + 26}, {h.x + 42, h.y + 32}}), colors::ink, 3);
            crack(c, {{h.x - 6, h.y - 14, true}, {h.x + 6, h.y, true}, {h.x - 2, h.y + 14, true}}, light, 4);
        });
        it.part(far ? Layer::FarHand : Layer::NearHand, arm + "upper", [=, side = side](Canvas& c) {
            c.placed(placedAt({s.x, s.y}, side * -14), [&] {
                c.solid(bell({-50, -50, 100, 88}), tone, heavy);
                c.line(thread({{-45, 24}, {0, 31}, {45, 24}}), rim, 7);
            });
        });
    }
    // The broken Bell itself: one looks up into its hollow, where the clapper has gone.
    it.part(Layer::Hips, "body_lower", [=](Canvas& c) {
        const Shape hollow =
            blob({{-116, -112}, {-80, -96}, {0, -84}, {84, -96}, {122, -114}, {90, -136}, {0, -146}, {-84, -136}});
        c.solid(hollow, 0x140E16, heavy);
        // The glow's radius of 110 is far more than the hollow's height of 62, so without the clip
        // the light would spill out of it.
        c.within(hollow, [&] { c.glow({0, -118}, 110, light.faded(0.8)); });
    });
    it.part(Layer::Chest, "body_upper", [=](Canvas& c) {
        // The outline runs clockwise from the lower left. Knots marked true are sharp corners and
        // make the jagged lower edge, where the notches at {4, -118} and {-60, -132} are also the
        // starting points of cracks below.
        const Shape body =
            blob({{-126, -112, true}, {-112, -136},      {-98, -180},       {-92, -240},     {-84, -300},
                  {-56, -336},        {0, -348},         {52, -336},        {84, -300},      {92, -240},
                  {100, -180},        {116, -136},       {130, -114, true}, {108, -104},     {86, -98, true},
                  {74, -122, true},   {58, -94, true},   {20, -90},         {4, -118, true}, {-14, -89, true},
                  {-48, -94, true},   {-60, -132, true}, {-78, -99, true},  {-104, -104}});
        c.solid(body, bronze, heavy);
        c.within(body, [&] {
            c.line(thread({{-110, -150}, {-40, -136}, {40, -136}, {118, -152}}), rim, 9);
            c.line(thread({{-104, -168}, {-40, -155}, {40, -155}, {108, -169}}), rim.dim(0.3), 4);
            c.line(thread({{-90, -290}, {0, -276}, {90, -290}}), rim, 7);
            // Steps of 29 carry the six bells from x -84 to 61. The cosine is largest in the
            // middle and y grows downward, so the row sags: the end bells start at about y -218,
            // the middle two at about -208.
            for (int i = 0; i < 6; ++i)
                c.solid(bell({-84 + i * 29.0, -214 + 7 * std::cos((i - 2.5) * 0.9), 20, 22}), rim.dim(0.12),
                        {.outline = 2, .soft = 4}); // a frieze of the thirteen
            c.fill(blob({{-76, -300}, {-58, -318}, {-64, -220}, {-82, -190}}), Color(0xFFE9B0, 0.2));
            c.fill(blob({{30, -340}, {60, -326}, {66, -300}, {40, -310}}), colors::verdigris.faded(0.35)),
                c.fill(blob({{70, -230}, {96, -236}, {104, -180}, {82, -190}}), colors::verdigris.faded(0.35));
        });
        // The bands have painted over the inner half of the outline, so it is drawn again at its
        // width of 3.
        c.line(body, colors::ink, 3);
        // Climbs from a notch in the broken edge. The next two cracks branch off at knots of this
        // one, {10, -182} and {-16, -216}, so a change here must be made there too.
        crack(c,
              {{4, -118, true},
               {-14, -150, true},
               {10, -182, true},
               {-16, -216, true},
               {8, -246, true},
               {-10, -284, true},
               {2, -306, true}},
              light, 8);
        crack(c, {{10, -182, true}, {40, -196, true}, {56, -226, true}, {72, -232, true}}, light, 5);
        crack(c, {{-16, -216, true}, {-44, -226, true}, {-56, -254, true}}, light, 5);
        crack(c, {{-60, -132, true}, {-52, -154, true}, {-64, -172, true}}, light, 5);
    });
    it.part(
        Layer::Collar, "body_upper",
        [=](Canvas& c) {
            for (const Point at : {Point{0, -180}, Point{-4, -250}, Point{50, -214}}) c.glow(at, 66, light.faded(0.5));
        },
        "fl_cracks");
    it.part(Layer::Head, "head", [=](Canvas& c) { // tiny, and not much in it
        c.solid(
            blob({{-64, -342}, {-62, -372}, {-44, -394}, {-20, -398}, {2, -384}, {10, -358}, {12, -338}, {-24, -330}}),
            bronze, {.outline = 2.8, .soft = 10, .shadow = 0.4, .light = 0.36});
        c.solid(blob({{-40, -392}, {-36, -410}, {-24, -414}, {-12, -408}, {-10, -392}}), rim,
                {.outline = 2.6, .soft = 5});
        c.line(thread({{-63, -346}, {-26, -339}, {11, -345}}), rim, 5);
        c.solid(blob({{-62, -376}, {-40, -382}, {-10, -378}, {-8, -362}, {-34, -358}, {-63, -362}}), 0x140E16,
                {.outline = 2.2, .shadow = 0, .light = 0});
        c.line(thread({{-62, -352}, {-48, -349}, {-34, -352}}), colors::ink, 3);
    });
    std::vector<Draw> looks;
    for (const Look look : allLooks)
        looks.push_back([=](Canvas& c) {
            // Lids of bronze give two round lights their temper.
            for (const auto& [x, side] : {std::pair{-52.0, -1.0}, {-24.0, 1.0}}) {
                c.glow({x, -369}, 17, light.faded(0.9));
                if (look == Look::Calm || look == Look::Fierce) {
                    const double tilt = look == Look::Fierce ? 5 : -2.5;
                    const Shape open = polygon(
                        {{x - 9, -371 - tilt * side}, {x + 9, -371 + tilt * side}, {x + 9, -358}, {x - 9, -358}});
                    // The opening is wider than the light and ends below it, at -358 against
                    // -362.5, so only the slanted upper edge cuts into the circle.
                    c.within(open, [&, x = x] { c.fill(circle({x, -369}, 6.5), light.lit(0.75)); });
                } else {
                    // The four other looks have no open eye. From ends at -368 a blink dips to
                    // -366, while the rest arch up to -372.
                    c.line(thread({{x - 6, -368}, {x, look == Look::Blink ? -366.0 : -372.0}, {x + 6, -368}}),
                           light.lit(0.75), 3);
                }
            }
            if (look == Look::Fierce)
                c.solid(blob({{-63, -355}, {-48, -357}, {-33, -354}, {-36, -342}, {-48, -338}, {-60, -343}}), 0x140E16,
                        {.outline = 2.4, .shadow = 0, .light = 0});
        });
    it.looks(Layer::Face, "head", std::move(looks), "face");
    it.looks(Layer::Front, "head", {[=](Canvas& c) { // all it can do is roar
                 for (int i = 0; i < 5; ++i) {
                     // The rings grow as they leave the mouth to the left: h goes from 40 to 176
                     // and x from -92 to -196, while the fading factor falls from 1 to 0.36.
                     const double h = 40 + i * 34.0, x = mouth.x - 26 - i * 26.0;
                     c.line(oval({x - h * 0.22, mouth.y - h / 2, h * 0.44, h}), light.lit(0.5).faded(1 - i * 0.16), 6);
                 }
             }},
             "fl_swing", 0);
    // The space must hold the largest ring too, which reaches up to y -440 and left to about -235.
    it.room = {-290, -450, 560, 480};
    return sized(std::move(it), coat.size);
}

} // namespace sample::figures
