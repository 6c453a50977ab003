// Round figures that get about on stubs, from the smallest drop to the great toad.
#include "sample/content/figures/BeastParts.h"

namespace sample::figures {

namespace {

// What comes out of an open mouth: rings that widen.
void rings(Puppet& it, Point from, const Color& color, double size = 1) {
    // With one look in its slot, a motion sets how strongly it shows, and alpha 0 keeps it hidden
    // until then. The name fl_swing makes it a glow, which is added to what lies behind. Hung on
    // the head, the rings still leave from the mouth when the head turns.
    it.looks(Layer::Front, "head", {[=](Canvas& c) {
                 for (int i = 0; i < 4; ++i) {
                     // At size 1 the first ring stands 14 before the mouth and is 14 high, the
                     // last one 74 before it and 53 high, each half as wide as high. They fade
                     // from 0.95 to 0.35. A builder that asks for a larger size has to give the
                     // puppet a room that holds the last ring.
                     const double x = from.x - (14 + i * 20.0) * size, h = (14 + i * 13.0) * size;
                     c.line(oval({x - h * 0.25, from.y - h / 2, h * 0.5, h}), color.faded(0.95 - i * 0.2), 3.4 * size);
                 }
             }},
             "fl_swing", 0);
}

void impact(Puppet& it, Point at, const Color& color) {
    // It waits at alpha 0 under fl_swing just as the rings do, so one line of a script can show
    // either. It hangs on the body, not on the head.
    it.looks(Layer::Front, "body_upper", {[=](Canvas& c) {
                 for (int i = 0; i < 7; ++i)
                     c.placed(placedAt(at, i * 30.0 - 90), [&] {
                         // Seven spikes point to the left, turned from -90 to 90 degrees in steps
                         // of 30, which makes a half circle that is open to the rear. Every second
                         // one is longer: 46 for the outermost, 58 for the middle one, where i is
                         // 3 and the turn is 0. They start 16 from the center and leave it empty.
                         c.fill(blob({{-16, -3}, {-46.0 - (i % 2) * 12, 0, true}, {-16, 3}}), color.faded(0.9));
                     });
             }},
             "fl_swing", 0);
}

void hangingFlame(Puppet& it, Point root, const std::vector<std::vector<Knot>>& tongues,
                  const std::vector<Color>& colors, double stiffness = 2) {
    it.loose("flame", "body_upper", root, 34, stiffness);
    // The capture copies tongues and colors, since the draw is kept in the puppet and runs long
    // after these references have ended.
    it.part(Layer::BackHair, "flame", [=](Canvas& c) {
        // Each tongue takes the color of the same number, so colors must be at least as long as
        // tongues. The first is the outlined body of the flame; the others lie on it as plain
        // fills.
        for (std::size_t i = 0; i < tongues.size(); ++i) {
            if (i == 0)
                c.solid(blob(tongues[i]), colors[i], fine(2.1, 7));
            else
                c.fill(blob(tongues[i]), colors[i]);
        }
    });
}

} // namespace

// Like the other builders here, it fills an empty puppet with joints, parts and a face and hands
// it over through sized. roundJoints goes first, because loose, part and at throw when a joint is
// missing. Calls for different layers may change places, as Puppet::looks sorts them; within one
// layer the earlier call lies behind.
Puppet ember(const Coat& coat) {
    Puppet it;
    const Stub s{33, 42};
    roundJoints(it, s);
    const Point m{0, -s.height};
    // The grade picks one flame: at 0 a tail at the back with the default stiffness of 2,
    // otherwise a crown on top with 6, which gives way much less.
    if (coat.grade == 0) // a tail of flame
        hangingFlame(it, {20, -50},
                     {{{12, -34},
                       {36, -38},
                       {52, -52},
                       {50, -70},
                       {64, -88, true},
                       {66, -62},
                       {78, -66, true},
                       {70, -40},
                       {50, -22},
                       {24, -20}},
                      {{24, -32}, {42, -38}, {56, -54}, {60, -68, true}, {60, -46}, {44, -28}}},
                     {0xF28A2E, 0xFFD870});
    else // a crown
        hangingFlame(
            it, {0, -64},
            {{{-30, -54},
              {-38, -78},
              {-30, -100, true},
              {-22, -88},
              {-14, -104},
              {-2, -128, true},
              {6, -102},
              {14, -96},
              {26, -112, true},
              {28, -90},
              {40, -94, true},
              {36, -70},
              {30, -52}},
             {{-20, -60}, {-24, -80}, {-14, -86}, {-4, -108, true}, {2, -86}, {14, -84}, {20, -92, true}, {22, -62}}},
            {0xF28A2E, 0xFFE07A}, 6);
    stubFeet(it, coat.second, 9);
    it.part(Layer::Chest, "body_upper", [=](Canvas& c) {
        // The shape serves three times: it is filled, it masks the marks, and it is outlined
        // again. The marks run up to the edge and over the ink, like the soot at 30, -48, whose
        // radius of 6 takes it to 36, past the body. The last line brings the ink back. Other
        // bodies here work the same way.
        const Shape ball =
            blob({{-33, -38}, {-28, -62}, {-8, -76}, {14, -74}, {31, -60}, {35, -38}, {26, -18}, {0, -9}, {-25, -18}});
        c.solid(ball, coat.main, fine(2.2, 11));
        c.within(ball, [&] {
            c.fill(oval({-30, -42, 42, 34}), Color(0xFFE2A0, 0.75));
            for (const Point at : {Point{24, -28}, Point{18, -64}, Point{30, -48}})
                c.fill(circle(at, 6), coat.second.faded(0.55)); // soot
        });
        c.line(ball, colors::ink, 2.2);
    });
    stubArms(it, coat.main.dim(0.06), 7);
    beastFace(it, {m.x - 2, m.y - 3}, 0.86, {.iris = 0x8A3A1A, .brow = {0, 0}, .whites = false});
    // Aura is the lowest layer, so this light lies behind the whole figure. Unlike fl_swing it
    // starts at alpha 1 and shines without the help of a motion.
    it.part(
        Layer::Aura, "body_upper",
        [=](Canvas& c) {
            c.glow({4, m.y - 12}, 66, Color(0xFF8A2A, 0.35));
        },
        "fl_heat");
    impact(it, {-34, m.y}, 0xFFB050);
    // Everything has to be in place by now, since the puppet is moved away here.
    return sized(std::move(it), coat.size);
}

Puppet puddle(const Coat& coat) {
    Puppet it;
    const Stub s{31, 38};
    roundJoints(it, s);
    // The joint is called flame though water hangs on it, so a script that steers flame.r fits
    // both ember and puddle.
    it.loose("flame", "body_upper", {6, -58}, 40, 1);
    it.part(Layer::BackHair, "flame", [=](Canvas& c) {
        // The return ends this draw only, not the builder: grade 0 gets a short wisp, and higher
        // grades go on to the long veil.
        if (coat.grade == 0)
            return c.solid(blob({{-10, -60}, {8, -84}, {28, -88, true}, {26, -70}, {34, -52}, {16, -50}}),
                           coat.main.lit(0.3), fine());
        const Shape veil = blob({{-26, -56},
                                 {-8, -76},
                                 {14, -78},
                                 {36, -62},
                                 {50, -34},
                                 {64, -6, true},
                                 {50, -8},
                                 {46, 0, true},
                                 {34, -10},
                                 {26, -2, true},
                                 {16, -16},
                                 {0, -40}}); // long, of falling water
        c.solid(veil, Paint::linear({0, -76}, {50, 0}, {{0, coat.main.lit(0.35)}, {1, Color(0xF0FDFF, 0.9)}}),
                fine(2.1, 8));
        c.within(veil, [&] {
            // x both places a stream and shifts its bends: at 20 it runs from 20, -70 over 44, -40
            // to 56, -4. The mask cuts off what leaves the veil.
            for (const double x : {0.0, 10.0, 20.0})
                c.fill(swelling({{x, -70}, {24 + x, -40}, {36 + x, -4}}, 3, 0.7), Color(0xFFFFFF, 0.8));
        });
    });
    stubFeet(it, coat.main.dim(0.25), 8);
    for (const std::string arm : {"inner_arm_", "outer_arm_"}) { // fins like sleeves
        const Point from = it.at(arm + "upper");
        // The side mirrors the offsets: the tip at 28 lies 28 to the left of the far shoulder and
        // 28 to the right of the near one.
        const double side = arm[0] == 'i' ? -1 : 1;
        // The far fin takes the layer of the far leg, below Chest, so the body hides its root; the
        // near one lies over the body.
        it.part(side < 0 ? Layer::FarLeg : Layer::NearArm, arm + "upper", [=](Canvas& c) {
            const Shape fin = blob({{from.x - side * 8, from.y - 7},
                                    {from.x + side * 12, from.y - 4},
                                    {from.x + side * 26, from.y + 6},
                                    {from.x + side * 28, from.y + 22, true},
                                    {from.x + side * 17, from.y + 16},
                                    {from.x + side * 14, from.y + 24, true},
                                    {from.x + side * 4, from.y + 12},
                                    {from.x - side * 8, from.y + 6}});
            c.solid(fin, coat.main.lit(0.4), fine(2, 6));
            for (const double y : {8.0, 14.0})
                c.line(thread({{from.x + side * 2, from.y + 2}, {from.x + side * 19, from.y + y}}),
                       coat.second.faded(0.9), 1.6);
        });
    }
    it.part(Layer::Chest, "body_upper", [=](Canvas& c) {
        const Shape ball = blob({{-32, -34},
                                 {-27, -56},
                                 {-12, -68},
                                 {2, -76},
                                 {14, -70},
                                 {28, -56},
                                 {33, -34},
                                 {25, -14},
                                 {0, -6},
                                 {-25, -14}});
        c.solid(ball, Paint::linear({0, -74}, {0, -6}, {{0, coat.main.lit(0.25)}, {1, coat.main}}), fine(2.2, 11));
        c.within(ball, [&] {
            c.fill(oval({-26, -30, 46, 26}), Color(0xFFFFFF, 0.35));
            c.fill(oval({-20, -66, 18, 8}), Color(0xFFFFFF, 0.8));
            for (const Point at : {Point{20, -54}, Point{25, -44}}) c.line(circle(at, 3), Color(0xFFFFFF, 0.8), 1.4);
        });
        c.line(ball, colors::ink, 2.2);
        if (coat.grade > 0) c.solid(drop({-5, -84, 11, 17}), 0xF0FDFF, thin);
    });
    beastFace(it, {-2, -38}, 0.82, {.iris = 0x2A6AA8, .brow = {0, 0}, .whites = false});
    impact(it, {-32, -36}, 0xA8E8FF);
    return sized(std::move(it), coat.size);
}

Puppet leafling(const Coat& coat) {
    Puppet it;
    const Stub s{29, 42};
    roundJoints(it, s);
    it.loose("cloak", "body_upper", {8, -60}, 34, 3);
    it.part(Layer::BackHair, "cloak", [=](Canvas& c) { // a leaf, curled at the edge
        const Shape cloak1 =
            blob({{-14, -66}, {10, -78}, {36, -62}, {46, -34}, {58, -12, true}, {40, -14}, {22, -6}, {0, -12}});
        c.solid(cloak1, coat.main, fine(2.1, 9));
        c.within(cloak1, [&] {
            c.line(thread({{6, -72}, {30, -44}, {52, -14}}), coat.main.dim(0.35), 2.4);
            for (const double x : {16.0, 26.0})
                c.line(thread({{x, -60.0 + x}, {x + 20, -58.0 + x}}), coat.main.dim(0.35), 1.6);
        });
        c.line(cloak1, colors::ink, 2.1);
    });
    stubFeet(it, coat.second, 8);
    it.part(Layer::Chest, "body_upper", [=](Canvas& c) {
        c.solid(
            blob({{-29, -40}, {-24, -60}, {-6, -71}, {14, -69}, {27, -56}, {30, -38}, {22, -17}, {0, -9}, {-22, -17}}),
            0xF2E2B4, fine(2.2, 10));
        c.solid(blob({{-31, -34, true},
                      {-20, -24},
                      {0, -18},
                      {22, -24},
                      {33, -38, true},
                      {30, -20},
                      {18, -8},
                      {0, -4},
                      {-20, -8},
                      {-30, -20}}),
                coat.main.lit(0.12), fine(2, 6));
        c.solid(leaf({-11, -21, 10, 12}), coat.second.lit(0.2), thin);
    });
    // The arms repeat the color of the body, which is written out here and not taken from the
    // coat, so both numbers have to change together.
    stubArms(it, 0xF2E2B4, 6);
    beastFace(it, {-2, -48}, 0.76, {.iris = 0x6A8A2A, .brow = {0, 0}, .whites = false});
    // The bud hangs on the head, so it goes along with each nod and swings on top of that. Its
    // joint lies at the foot of the stalk, which therefore stays in place while the upper end
    // sways.
    it.loose("bud", "head", {2, -68}, 20, 1.5);
    it.part(Layer::Hat, "bud", [=](Canvas& c) {
        // The same thread twice: 5.6 wide in ink, then 2.8 wide in green, which leaves 1.4 of ink
        // on either side as an outline.
        c.line(thread({{2, -67}, {6, -80}, {2, -88}}), colors::ink, 5.6),
            c.line(thread({{2, -67}, {6, -80}, {2, -88}}), 0x7AA83A, 2.8);
        // Grade 0 stops here with a single leaf. The others get a flower, whose green cup comes
        // last and hides the foot of the petals.
        if (coat.grade == 0)
            return c.placed(placedAt({2, -86}, 40), [&] {
                c.solid(leaf({-9, -27, 18, 29}), coat.main, fine(1.9, 5));
                c.line(thread({{0, 0}, {0, -20}}), coat.main.dim(0.35), 1.4);
            });
        c.solid(blob({{-14, -92}, {-12, -106}, {2, -122, true}, {16, -106}, {18, -92}, {2, -85}}), coat.accent,
                fine(2, 6));
        c.solid(blob({{-6, -90}, {-4, -104}, {3, -116, true}, {9, -104}, {10, -90}, {2, -87}}), coat.accent.lit(0.4),
                thin);
        c.solid(
            blob({{-15, -94, true}, {-8, -86}, {2, -84}, {12, -86}, {19, -94, true}, {12, -80}, {2, -77}, {-8, -80}}),
            0x7AA83A, thin);
    });
    impact(it, {-30, -40}, 0xD0F080);
    return sized(std::move(it), coat.size);
}

Puppet splinter(const Coat& coat) { // a piece of the rim, with the curve of the bell still in it
    Puppet it;
    roundJoints(it, {30, 44});
    stubFeet(it, coat.main.dim(0.3), 9);
    it.part(Layer::Chest, "body_upper", [=](Canvas& c) {
        const Shape shard = blob({{-36, -14, true},
                                  {-34, -22},
                                  {-24, -40},
                                  {-20, -62},
                                  {-22, -78, true},
                                  {-10, -72, true},
                                  {-2, -96, true},
                                  {10, -78, true},
                                  {20, -86, true},
                                  {22, -62},
                                  {29, -40},
                                  {38, -24},
                                  {39, -14, true},
                                  {18, -9},
                                  {-12, -9}});
        c.solid(shard, coat.main, fine(2.3, 10));
        c.within(shard, [&] {
            // Both bands start and end outside the shard, the first at -38 and 42, so the mask
            // cuts them off right at the edge and they seem to go on round the bell.
            c.line(thread({{-38, -24}, {0, -18}, {42, -25}}), coat.second, 4),
                c.line(thread({{-34, -31}, {0, -26}, {36, -32}}), coat.main.dim(0.4), 1.8);
            c.fill(blob({{-14, -70}, {-8, -66}, {-14, -40}, {-20, -34}}), Color(0xFFE9B0, 0.25));
        });
        c.line(shard, colors::ink, 2.3);
        c.solid(polygon({{10, -78}, {5, -66}, {12, -58}, {7, -46}, {14, -60}, {9, -67}}), coat.accent,
                {.outline = 1.2, .shadow = 0, .light = 0});
    });
    // The light is a part of its own, because a slot glows as a whole or not at all. The crack
    // reaches from 5 to 14 and from -78 to -46, so its middle is about 9, -62. Collar lies right
    // above Chest: the light falls on the body but stays below the layers of face and arms.
    it.part(
        Layer::Collar, "body_upper",
        [=](Canvas& c) {
            c.glow({9, -62}, 18, coat.accent.faded(0.7));
        },
        "fl_crack");
    stubArms(it, coat.main.dim(0.15), 7);
    beastFace(it, {-4, -46}, 0.66, {.iris = coat.accent, .brow = {0, 0}, .whites = false});
    impact(it, {-34, -36}, coat.accent.lit(0.4));
    return sized(std::move(it), coat.size);
}

Puppet soundDrop(const Coat& coat) {
    Puppet it;
    roundJoints(it, {26, 32});
    stubFeet(it, coat.main.dim(0.28), 7.5);
    it.part(Layer::Chest, "body_upper", [=](Canvas& c) {
        const Shape shape = blob({{-28, -30},
                                  {-23, -47},
                                  {-12, -60},
                                  {0, -80},
                                  {8, -92, true},
                                  {10, -76},
                                  {18, -58},
                                  {27, -44},
                                  {30, -28},
                                  {21, -11},
                                  {0, -5},
                                  {-21, -11}});
        c.solid(shape,
                Paint::linear({0, -90}, {0, -5},
                              {{0, coat.main.lit(0.55)}, {0.5, coat.main.lit(0.1)}, {1, coat.main.dim(0.08)}}),
                fine(2.2, 10));
        c.within(shape, [&] {
            c.fill(oval({-17, -58, 9, 14}), Color(0xFFFFFF, 0.85));
            for (const double r : {12.0, 19.0})
                c.line(arc({14, -20}, r, -0.6, 1.6), Color(0xFFFFFF, 0.5), 1.8); // a tone inside
            if (coat.grade > 0) {                                                // moss and little lit windows
                // The moss runs from -34 to 36 and down past the lower edge; the mask keeps only
                // what lies on the body.
                c.fill(blob({{-34, 0},
                             {-32, -16},
                             {-20, -12},
                             {-10, -18},
                             {2, -11},
                             {14, -17},
                             {24, -11},
                             {36, -16},
                             {36, 2}}),
                       0x5A8A3A);
                for (const Point at : {Point{18, -52}, Point{-15, -49}})
                    c.solid(arch({at.x - 4, at.y - 5, 8, 10}), 0xFFE9A0, {.outline = 1.2, .soft = 1});
            }
        });
        c.line(shape, colors::ink, 2.2);
    });
    // Grade 0 has no joint bells_near, so asking Puppet::index for it throws there.
    if (coat.grade > 0) {
        it.loose("bells_near", "head", {14, -70}, 20, 1.2);
        it.part(Layer::Hat, "bells_near", [=](Canvas& c) {
            c.line(thread({{8, -82}, {24, -80}, {32, -66}}), 0x5A8A3A, 2);
            c.solid(blob({{26, -66}, {38, -66}, {41, -56}, {32, -49}, {23, -56}}), 0xC8E86A, fine(1.4, 3));
        });
        // Hung on the same joint, the light swings with the little bell, and added after it in the
        // same layer, it lies over it. The bell itself has to stay out of the fl_ slot, or it
        // would be added as light as well.
        it.part(
            Layer::Hat, "bells_near",
            [=](Canvas& c) {
                c.glow({32, -58}, 24, Color(0xE8FF9A, 0.7));
            },
            "fl_lantern");
    }
    beastFace(it, {-2, -30}, 0.68, {.iris = coat.main.dim(0.55), .brow = {0, 0}, .whites = false});
    impact(it, {-26, -30}, coat.main.lit(0.5));
    return sized(std::move(it), coat.size);
}

Puppet handBell(const Coat& coat) {
    Puppet it;
    roundJoints(it, {28, 34});
    stubFeet(it, coat.main.dim(0.4), 8);
    // The grade chooses a kind here and does not build up: 1 and 2 change the shape, 3 adds wings,
    // 4 a moustache and a straight mouth, 5 a pale handle, stars and a glow. Any other value gives
    // the plain bell.
    const int kind = coat.grade;
    if (kind == 3)
        for (const double side : {-1.0, 1.0}) {
            // The wings hang on the upper arms, so whatever lifts the arms beats the wings too.
            // The layer Cloak puts them behind the body.
            const std::string bone = side < 0 ? "inner_arm_upper" : "outer_arm_upper";
            it.part(Layer::Cloak, bone, [=](Canvas& c) {
                // Counting down puts the longest feather on top: with i at 2 it is 34 long and
                // turned by 86 degrees, with i at 0 it is 50 long, turned by 38 and drawn last.
                for (int i = 2; i >= 0; --i)
                    c.placed(placedAt({side * 22, -42}, side * (38.0 + i * 24)), [&] {
                        c.solid(blob({{-6, 0}, {-9, -26}, {0, -50 + i * 8.0, true}, {9, -24}, {6, 0}}), 0xFFFBF0,
                                fine(1.9, 5));
                    });
            });
        }
    it.part(Layer::Chest, "body_upper", [=](Canvas& c) {
        const Color wood = kind == 5 ? Color(0xFFF0B8) : Color(0x9A6A40);
        // The handle goes first and reaches down to -66, while the plain bell begins at -72, so
        // the body covers its lower end.
        c.solid(box({-5, -92, 10, 26}, 4), wood, fine(2, 4));
        c.solid(circle({0, -93}, 7.5), wood, fine(2, 4));
        // This is the plain bell, replaced for kinds 1 and 2. The steps below work with body,
        // whatever its shape.
        Shape body = bell({-34, -72, 68, 64});
        if (kind == 1)
            body = blob({{-34, -10, true},
                         {-30, -18},
                         {-20, -40},
                         {-8, -62},
                         {0, -76, true},
                         {8, -62},
                         {20, -40},
                         {30, -18},
                         {34, -10, true},
                         {0, -6}});
        if (kind == 2)
            body = blob({{-32, -68, true},
                         {-16, -65},
                         {0, -72},
                         {16, -65},
                         {32, -68, true},
                         {31, -40},
                         {22, -18},
                         {0, -4, true},
                         {-22, -18},
                         {-31, -40}});
        c.solid(body, coat.main, fine(2.3, 10));
        c.within(body, [&] {
            c.fill(blob({{-22, -60}, {-13, -64}, {-16, -30}, {-24, -22}}), Color(0xFFFFFF, 0.45));
            // Kind 2 gets a border that follows its outline about 7 points further in. The others
            // get a band from -40 to 40, which runs past the edges near 34 and is cut by the mask.
            if (kind != 2)
                c.line(thread({{-40, -17}, {0, -12}, {40, -17}}), coat.accent, 4.2);
            else
                c.line(blob({{-25, -61},
                             {0, -64},
                             {25, -61},
                             {24, -40},
                             {17, -22},
                             {0, -12, true},
                             {-17, -22},
                             {-24, -40}}),
                       coat.accent, 3);
        });
        c.line(body, colors::ink, 2.3);
    });
    stubArms(it, coat.main.dim(0.12), 6);
    // Kind 1 narrows toward the top and gets a smaller face; kind 2 is broadest high up and gets
    // its face 6 points higher.
    beastFace(it, {-2, kind == 2 ? -42.0 : -36.0}, kind == 1 ? 0.5 : 0.62,
              {.iris = coat.main.dim(0.6), .brow = {0, 0}, .smile = kind == 4 ? 0.0 : 1.0, .whites = false});
    if (kind == 4)
        it.part(Layer::Hat, "head", [](Canvas& c) { // the boss has a moustache
            c.solid(blob({{-8, -25, true},
                          {-18, -29},
                          {-28, -23},
                          {-36, -28, true},
                          {-30, -14},
                          {-16, -16},
                          {-8, -21, true},
                          {0, -15},
                          {16, -15},
                          {24, -28, true},
                          {12, -23},
                          {2, -29}}),
                    0x6A4A34, fine(1.8, 4));
        });
    if (kind == 5) {
        it.part(Layer::Hat, "head", [](Canvas& c) {
            for (const auto& [x, y, r] : {std::tuple{22.0, -58.0, 8.0}, {-26.0, -70.0, 6.0}, {32.0, -32.0, 5.0}})
                c.fill(star({x, y}, r, 4, 0.28), colors::white);
        });
        it.part(
            Layer::Aura, "head",
            [](Canvas& c) {
                c.glow({0, -44}, 64, Color(0xFFE070, 0.4));
            },
            "fl_gilt");
    }
    impact(it, {-30, -32}, coat.accent.lit(0.5));
    return sized(std::move(it), coat.size);
}

Puppet toad(const Coat& coat) {
    Puppet it;
    roundJoints(it, {66, 70, 0.5});
    // The smoke has a stiffness of 0.5, the lowest in these figures, so it trails furthest behind
    // a movement. Its joint lies within the chimney, and the puffs swing from there.
    it.loose("smoke", "body_upper", {46, -128}, 40, 0.5);
    it.part(Layer::BackHair, "smoke", [](Canvas& c) {
        for (const auto& [x, y, r] : {std::tuple{50.0, -178.0, 7.0}, {56.0, -163.0, 10.0}, {47.0, -149.0, 8.0}})
            c.solid(circle({x, y}, r), Color(0xB8ACAC, 0.9), {.outline = 1.6, .ink = Color(0x382830, 0.6), .soft = 4});
    });
    // It shares the layer of the smoke and is added after it, so the rim, which starts at -145,
    // covers the foot of the lowest puff, which reaches down to -141.
    it.part(Layer::BackHair, "body_upper", [=](Canvas& c) { // the chimney
        c.solid(blob({{34, -100}, {36, -138, true}, {58, -138, true}, {60, -92}}), coat.main.dim(0.35), fine(2.2, 7));
        c.solid(box({31, -145, 32, 10}, 3), coat.main.dim(0.2), fine(2.1, 4));
    });
    stubFeet(it, coat.main.dim(0.25), 24);
    it.part(Layer::Chest, "body_upper", [=](Canvas& c) {
        const Shape body = blob({{-70, -62},
                                 {-60, -100},
                                 {-36, -122},
                                 {0, -130},
                                 {36, -122},
                                 {62, -100},
                                 {74, -62},
                                 {62, -22},
                                 {30, -8},
                                 {-28, -8},
                                 {-60, -22}});
        c.solid(body, coat.main, fine(2.5, 16));
        c.within(body, [&] {
            for (const auto& [x, y, r] :
                 {std::tuple{48.0, -84.0, 9.0}, {58.0, -58.0, 7.0}, {34.0, -108.0, 6.0}, {-56.0, -78.0, 5.0}})
                c.solid(circle({x, y}, r), coat.main.dim(0.18), {.outline = 0, .soft = 3});
        });
        c.line(body, colors::ink, 2.5);
        c.solid(box({-44, -64, 66, 48}, 16), coat.main.dim(0.45), fine(2.2, 6)); // the stove: soup is on
        c.solid(box({-36, -58, 50, 36}, 11), Paint::down({-36, -58, 50, 36}, 0xFFE08A, 0xE8502A), fine(2, 6));
        // Three flames, centered at -26, -11 and 4, are laid down before the four bars at -29,
        // -17, -5 and 7, so the fire burns behind the grate.
        for (const double x : {-26.0, -11.0, 4.0}) c.fill(drop({x - 7, -48, 14, 25}), 0xFFF0B0);
        for (int i = 0; i < 4; ++i) c.line(thread({{-29 + i * 12.0, -59}, {-29 + i * 12.0, -21}}), 0x3A2A2A, 3);
        c.solid(circle({20, -40}, 3.4), colors::brass, thin);
    });
    it.part(
        Layer::Collar, "body_upper",
        [](Canvas& c) {
            c.glow({-11, -38}, 62, Color(0xFF8A3A, 0.5));
        },
        "fl_stove");
    // These mounds carry the eyes and must agree with the face below. The box of the far eye has
    // its middle at -24, -24; times 1.2 and moved by -10, -92 that is -38.8, -120.8, close to the
    // circle at -38, -120. Whoever moves or sizes the face needs new numbers here.
    it.part(Layer::Ear, "head", [=](Canvas& c) { // eyes sit high
        for (const auto& [x, r] : {std::pair{-38.0, 19.0}, {16.0, 22.0}})
            c.solid(circle({x, -120}, r), coat.main, fine(2.3, 8));
    });
    beastFace(it, {-10, -92}, 1.2,
              {.iris = 0xE8A020,
               .brow = coat.main.dim(0.5),
               .slant = 1,
               .far = {-34, -35, 20, 22},
               .near = {9, -36, 24, 25},
               .mouth = {-7, 8},
               .smile = 2.2,
               .whites = false});
    // The place of the hand is looked up while the toad is being built and kept by value, for the
    // puppet has been moved away when the draw runs. The ladle hangs on the hand joint, so it
    // follows the wrist, and its layer FarTool makes bodyOf leave it out.
    it.part(Layer::FarTool, "inner_arm_hand", [=, hand = it.at("inner_arm_hand")](Canvas& c) { // a ladle
        c.placed(placedAt({hand.x - 8, hand.y + 6}, 50), [&] {
            c.solid(box({-62, -2.6, 74, 5.2}, 2.6), 0xC8CCD4, fine(2, 3));
            c.solid(blob({{-78, -12, true}, {-54, -12, true}, {-56, 2}, {-66, 7}, {-76, 2}}), 0xC8CCD4, fine(2, 5));
        });
    });
    stubArms(it, coat.main.dim(0.08), 16);
    rings(it, {-66, -84}, 0xFF9A40, 1.5);
    // Rings of size 1.5 go beyond the default room, which begins at -170: the last one is centered
    // at -66 - 111 = -177, and half its width is about 20, which makes -197. The right and lower
    // ends stay at 170 and 30.
    it.room = {-210, -250, 380, 280};
    return sized(std::move(it), coat.size);
}

Puppet crab(const Coat& coat) {
    Puppet it;
    roundJoints(it, {44, 50, 0.4});
    // The shell lies in BackHair and not in a layer for tools, so bodyOf counts it as part of the
    // crab.
    it.part(Layer::BackHair, "body_upper", [=](Canvas& c) { // the conch, a horn that he cannot put down
        const Shape shell = blob({{-34, -56},
                                  {-30, -88},
                                  {-4, -114},
                                  {34, -120},
                                  {66, -104},
                                  {84, -74},
                                  {104, -62, true},
                                  {88, -44},
                                  {70, -28},
                                  {34, -18},
                                  {-8, -24}});
        c.solid(shell, coat.main.lit(0.35), fine(2.4, 14));
        c.within(shell, [&] {
            for (const auto& [x, y, r] : {std::tuple{22.0, -70.0, 40.0}, {34.0, -72.0, 27.0}, {42.0, -72.0, 14.0}})
                c.line(arc({x, y}, r, 1.2, 6.0), coat.main.dim(0.12), 5);
            for (int i = 0; i < 5; ++i)
                c.placed(placedAt({30, -70}, i * 30.0 - 150), [&] {
                    c.line(thread({{46, 0}, {60, 0}}), coat.second.faded(0.8), 4);
                });
        });
        c.line(shell, colors::ink, 2.4);
        // The spikes come after mask and outline because they stand out: the middle one, turned by
        // -94 degrees, ends 62 away from 30, -70, about 132 above the ground, where the shell goes
        // up to 120.
        for (int i = 0; i < 5; ++i)
            c.placed(placedAt({30, -70}, i * 27.0 - 148), [&] {
                c.solid(blob({{47, -6}, {62, 0, true}, {47, 6}}), coat.second, thin);
            });
    });
    // Four legs share two joints: the pair at -28 and -8 steps with the far foot, the pair at 16
    // and 36 with the near one. The draw below takes x = x because not every compiler captures a
    // structured binding by itself.
    for (const auto& [x, far] : {std::pair{-28.0, true}, {-8.0, true}, {16.0, false}, {36.0, false}}) {
        const std::string bone = far ? "inner_leg_foot" : "outer_leg_foot";
        it.part(far ? Layer::FarLeg : Layer::NearLeg, bone, [=, x = x](Canvas& c) {
            c.solid(blob({{x - 3, -36}, {x + 6, -36}, {x + 12, -18}, {x + 4, 0, true}, {x, -16}}), coat.main.dim(0.1),
                    fine(2.1, 5));
        });
    }
    it.part(Layer::Chest, "body_upper", [=](Canvas& c) {
        c.solid(blob({{-50, -44},
                      {-44, -62},
                      {-20, -74},
                      {10, -74},
                      {32, -62},
                      {38, -44},
                      {26, -26},
                      {-6, -20},
                      {-38, -26}}),
                coat.main, fine(2.3, 10));
        c.fill(oval({-38, -40, 58, 17}), coat.main.lit(0.5).faded(0.8));
    });
    // The stalks have to meet the eyes of the face below. At size 1 the far eye has its middle at
    // -10 - 17 = -27 and -66 - 28.5 = -94.5, and its knob sits at -26, -94.
    it.part(Layer::Ear, "head", [=](Canvas& c) {
        for (const double x : {-26.0, 2.0}) {
            c.solid(box({x - 4.5, -92, 9, 26}, 4), coat.main, fine(2, 4));
            c.solid(circle({x, -94}, 13), coat.main.lit(0.1), fine(2.1, 5));
        }
    });
    beastFace(it, {-10, -66}, 1,
              {.iris = 0x2A6AB0,
               .brow = {0, 0},
               .far = {-25, -38, 16, 19},
               .near = {3, -38, 17, 20},
               .mouth = {-5, 16},
               .smile = 1.5,
               .whites = false});
    for (const std::string arm : {"inner_arm_", "outer_arm_"}) {
        const bool far = arm[0] == 'i';
        const Point at = it.at(arm + "upper");
        const double side = far ? -1 : 1;
        // The whole claw is drawn on the upper arm, so a motion that turns only the lower arm or
        // the hand shows nothing.
        it.part(far ? Layer::FarArm : Layer::NearArm, arm + "upper", [=](Canvas& c) {
            limb(c, {at.x, at.y}, {at.x + side * 16, at.y + 4}, 12, 11, coat.main.dim(0.08));
            // The factor -1 mirrors the far claw, so one drawing serves both: its point 18, -46
            // ends up 36 to the left of the far shoulder or 36 to the right of the near one.
            c.placed({side * 1.0, 0, 0, 1, at.x + side * 18, at.y + 2}, [&] {
                c.solid(blob({{-6, 8},
                              {-10, -12},
                              {0, -34},
                              {18, -46, true},
                              {17, -28},
                              {22, -20, true},
                              {26, -34},
                              {38, -38, true},
                              {40, -14},
                              {28, 8},
                              {8, 15}}),
                        coat.main, fine(2.3, 9));
                for (const Point p : {Point{16, -29}, Point{25, -27}}) c.fill(circle(p, 2.2), colors::white);
            });
        });
    }
    it.stance = {{"na", -8}, {"fa", 8}};
    rings(it, {-54, -56}, 0x8FE0F0, 1.2);
    it.room = {-200, -230, 360, 250};
    return sized(std::move(it), coat.size);
}

Puppet seal(const Coat& coat) {
    Puppet it;
    roundJoints(it, {60, 66, 0.5});
    it.loose("tail", "body_upper", {58, -26}, 40, 3);
    // The tail starts at 42, well inside the body, whose edge is near 65 at that height, so no gap
    // opens when it swings.
    it.part(Layer::BackHair, "tail", [=](Canvas& c) {
        c.solid(blob({{42, -40},
                      {72, -36},
                      {86, -52},
                      {112, -62, true},
                      {106, -42},
                      {114, -26, true},
                      {92, -24},
                      {74, -10},
                      {44, -8}}),
                coat.main.dim(0.08), fine(2.3, 8));
    });
    it.part(Layer::Chest, "body_upper", [=](Canvas& c) {
        const Shape body = blob({{-62, -58},
                                 {-56, -96},
                                 {-34, -124},
                                 {0, -134},
                                 {32, -124},
                                 {56, -96},
                                 {68, -56},
                                 {62, -18},
                                 {30, -4},
                                 {-28, -4},
                                 {-56, -18}});
        c.solid(body, coat.main, fine(2.5, 16));
        c.within(body, [&] {
            c.fill(blob({{-58, -40}, {-40, -66}, {-8, -70}, {18, -56}, {24, -20}, {0, 4}, {-50, 4}}),
                   coat.main.lit(0.6).faded(0.85));
            for (const auto& [x, y, r] :
                 {std::tuple{44.0, -70.0, 6.0}, {52.0, -52.0, 4.0}, {38.0, -90.0, 4.5}, {50.0, -34.0, 5.0}})
                c.fill(oval({x - r, y - r * 0.8, r * 2, r * 1.6}), coat.main.dim(0.28));
        });
        c.line(body, colors::ink, 2.5);
        // The scarf is drawn outside the mask and over the renewed outline, so it seems to go
        // round the body and not to be a pattern on it.
        c.solid(blob({{-62, -66}, {-30, -60}, {10, -60}, {62, -74}, {64, -62}, {12, -46}, {-30, -46}, {-63, -54}}),
                coat.second, fine(2.1, 5)); // a helmsman's scarf
    });
    beastFace(it, {-8, -96}, 1.25,
              {.iris = 0x2A3A52,
               .brow = {0, 0},
               .far = {-28, -10, 13, 19},
               .near = {2, -10, 16, 20},
               .mouth = {-11, 25},
               .smile = 0.9,
               .whites = false});
    it.part(Layer::Fringe, "head", [=](Canvas& c) {
        c.solid(blob({{-32, -79},
                      {-42, -74},
                      {-40, -66},
                      {-28, -66},
                      {-22, -68},
                      {-14, -66},
                      {-4, -68},
                      {-4, -76},
                      {-14, -79}}),
                coat.main.lit(0.5), fine(1.9, 4));
        c.solid(blob({{-29, -82}, {-16, -82}, {-18, -74}, {-23, -72}, {-27, -74}}), 0x2A2A38, thin);
        // y counts double at the tips: the roots of two whiskers are 4 apart and their ends 8, so
        // they spread.
        for (const double y : {0.0, 4.0}) {
            c.line(thread({{-38, -70 + y}, {-58, -72 + y * 2}}), colors::ink, 1.3);
            c.line(thread({{-8, -71 + y}, {12, -73 + y * 2}}), colors::ink, 1.3);
        }
    });
    it.part(Layer::Hat, "head", [=](Canvas& c) { // a sou'wester
        c.solid(blob({{-52, -110}, {-42, -138}, {-14, -154}, {14, -154}, {40, -138}, {48, -116}, {2, -126}}),
                coat.second, fine(2.3, 9));
        c.solid(blob({{-66, -102, true},
                      {-44, -119},
                      {0, -128},
                      {46, -122},
                      {78, -92, true},
                      {60, -96},
                      {44, -106},
                      {0, -117},
                      {-42, -107}}),
                coat.second.dim(0.12), fine(2.2, 5));
        c.line(thread({{-14, -152}, {-18, -132}}), coat.second.dim(0.35), 2),
            c.line(thread({{16, -152}, {22, -131}}), coat.second.dim(0.35), 2);
    });
    const Point hand = it.at("inner_arm_hand");
    // The horn is placed by the hand but hung on the upper arm: it swings from the shoulder, and a
    // turn of elbow or wrist leaves it alone. The toad's ladle, which hangs on the hand, behaves
    // differently.
    it.part(Layer::FarTool, "inner_arm_upper", [=](Canvas& c) { // the fog horn
        c.placed(placedAt({hand.x - 6, hand.y - 2}, 12), [&] {
            c.solid(blob({{20, -5},
                          {-10, -7},
                          {-30, -12},
                          {-48, -26, true},
                          {-52, 0},
                          {-48, 26, true},
                          {-30, 12},
                          {-10, 7},
                          {20, 5}}),
                    colors::brass, fine(2.2, 7));
            c.fill(oval({-54, -22, 10, 44}), colors::brass.dim(0.55));
            c.solid(circle({22, 0}, 8), 0x9C4F32, fine(2, 4));
        });
    });
    stubArms(it, coat.main.dim(0.06), 17);
    rings(it, {-112, -50}, 0xFFE9A0, 1.3);
    // The last ring of size 1.3 is centered at about -112 - 96 = -208 and reaches some 17 further,
    // to -225, so the room has to start further left than the default.
    it.room = {-230, -230, 400, 250};
    return sized(std::move(it), coat.size);
}

Puppet scorpion(const Coat& coat) {
    Puppet it;
    roundJoints(it, {46, 52, 0.5});
    it.loose("tail", "body_upper", {60, -52}, 70, 6);
    it.part(Layer::Cloak, "tail", [=](Canvas& c) {
        const std::vector<Point> way = {{70, -56}, {92, -74}, {104, -100}, {98, -128}, {78, -148}, {52, -156}};
        // The links shrink by 1.3 each, from a radius of 16 to 9.5, and each lies over the one
        // before. Two shades take turns, which keeps neighbors apart to the eye.
        for (std::size_t i = 0; i < way.size(); ++i)
            c.solid(circle(way[i], 16.0 - static_cast<double>(i) * 1.3), coat.second.dim(i % 2 == 0 ? 0 : 0.1),
                    fine(2.2, 6));
        c.placed(placedAt({30, -150}, 62), [&] {
            littleBell(c, {0, -6}, 25, coat.second.lit(0.3));
        }); // it would ring, if it dared
    });
    for (const auto& [x, far] : {std::tuple{-30.0, true}, {-6.0, true}, {22.0, false}, {50.0, false}})
        it.part(far ? Layer::FarLeg : Layer::NearLeg, far ? "inner_leg_foot" : "outer_leg_foot", [=, x = x](Canvas& c) {
            c.solid(blob({{x - 4, -38}, {x + 6, -40}, {x + 16, -22}, {x + 7, 0, true}, {x + 2, -18}}),
                    coat.second.dim(0.2), fine(2.1, 5));
        });
    it.part(Layer::Chest, "body_upper", [=](Canvas& c) { // two glasses with one neck
        // sand is the share of the height that is filled. The right glass is 66 high, ends at -26
        // and has 0.62: its sand stands at -66.9 by the walls and 0.14 of the height higher in the
        // middle, at -76.2. The shape goes 4 beyond the glass, and the mask trims it.
        const auto glass = [&](const Rect& r, double sand) {
            const Shape bulb = oval(r);
            c.solid(bulb, Color(0xDFF2F0, 0.95), fine(2.3, 10));
            c.within(bulb, [&] {
                c.fill(blob({{r.x - 4, r.bottom() - r.height * sand},
                             {r.x + r.width * 0.5, r.bottom() - r.height * (sand + 0.14)},
                             {r.right() + 4, r.bottom() - r.height * sand},
                             {r.right() + 4, r.bottom() + 4},
                             {r.x - 4, r.bottom() + 4}}),
                       coat.main);
                c.fill(blob({{r.x + r.width * 0.14, r.y + r.height * 0.5},
                             {r.x + r.width * 0.24, r.y + r.height * 0.18},
                             {r.x + r.width * 0.34, r.y + r.height * 0.16},
                             {r.x + r.width * 0.24, r.y + r.height * 0.5}}),
                       Color(0xFFFFFF, 0.85));
            });
            c.line(bulb, colors::ink, 2.3);
        };
        // The neck goes first, the glasses over its ends, and the band last, over the place where
        // they meet.
        c.solid(box({8, -66, 26, 22}, 6), coat.second, fine(2.1, 5));
        glass({24, -92, 58, 66}, 0.62), glass({-54, -96, 74, 76}, 0.3);
        c.solid(blob({{14, -94}, {24, -92}, {27, -56}, {24, -22}, {14, -20}, {11, -56}}), coat.second, fine(2.1, 5));
    });
    beastFace(it, {-16, -64}, 0.9, {.iris = 0xA8642A, .brow = coat.second.dim(0.4), .slant = 2});
    it.part(Layer::Hat, "head", [=](Canvas& c) { // king of a tower that sinks
        c.solid(blob({{-44, -92, true},
                      {-48, -116, true},
                      {-33, -104},
                      {-18, -124, true},
                      {-4, -104},
                      {12, -116, true},
                      {8, -92, true},
                      {-18, -98}}),
                coat.second.lit(0.15), fine(2.1, 6));
        c.solid(gem({-23, -109, 10, 11}), 0x9C4F32, thin);
    });
    for (const std::string arm : {"inner_arm_", "outer_arm_"}) {
        const bool far = arm[0] == 'i';
        // Unlike the claws of the crab, these arms start at fixed points, not at their joints, and
        // both reach to the left. Other numbers for roundJoints would leave the rest drawing where
        // it is, yet the arms would turn about the moved joints.
        const Point at{far ? -46.0 : 22.0, far ? -34.0 : -22.0};
        it.part(far ? Layer::FarArm : Layer::NearArm, arm + "upper", [=](Canvas& c) {
            limb(c, at, {at.x - 24, at.y + 10}, 12, 11, coat.second.dim(0.1));
            c.placed(placedAt({at.x - 28, at.y + 8}, far ? 12 : -8), [&] {
                c.solid(blob({{8, 8},
                              {4, -12},
                              {-14, -24},
                              {-42, -18, true},
                              {-26, -8},
                              {-20, -2, true},
                              {-30, 2},
                              {-42, 8, true},
                              {-20, 18},
                              {0, 16}}),
                        coat.second, fine(2.3, 8));
            });
        });
    }
    rings(it, {-60, -60}, 0xFFE9A0, 1.2);
    it.room = {-210, -230, 370, 250};
    return sized(std::move(it), coat.size);
}

} // namespace sample::figures
