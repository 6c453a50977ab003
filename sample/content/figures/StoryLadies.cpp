// ソルディーナ who muffles the bells, and フェルマ of the great tower.
#include "sample/content/figures/StoryParts.h"

namespace sample::figures {

namespace {

constexpr Color brass = 0xD8AC50;

} // namespace

// Joints come first, then the parts that hang on them, then the changes that reach over all that
// was added. The order at the end matters: sizeHead and nearer wrap the painters that exist when
// they are called, so a part added after them would keep its old size, and nearer also converts
// the grips set just before it.
Puppet soldina() {
    Puppet it;
    const Point head{-6, -640};
    // longLegs and longSleeve read the places of their joints from the puppet, so the body has to
    // be joined before either is called.
    bodyJoints(it, {574, 534, 440, 380, 200, 26, 50, 21, 88, 82});
    const Color skin = 0xF6E4DC, ash = 0xE6E2E6, felt = 0x85799A, dark = 0x544A6A, cloth = 0xD8D0C8;
    longLegs(it, 40, 0x3E3650, 0x4A4258, 150);
    // Places are in the puppet's own coordinates, where y is 0 at the ground and negative upwards;
    // -650 is just above the middle of the head at -640. The joint comes before the part, because
    // a part refers to its joint by index.
    it.loose("back_hair", "head", {16, -650}, 240, 1.6);
    // Painters are stored and run later, when skeleton draws the looks, so they capture the
    // colours by value. A capture by reference would point at locals that are gone by then.
    it.part(Layer::BackHair, "back_hair", [=](Canvas& c) {
        lock(c,
             {{-60, -660},
              {0, -710},
              {60, -690},
              {84, -620},
              {88, -520},
              {100, -420},
              {118, -336, true},
              {92, -360},
              {84, -318, true},
              {64, -366},
              {40, -326, true},
              {28, -380},
              {-2, -350, true},
              {-16, -440},
              {-50, -540}},
             ash.dim(0.14),
             {{{60, -600}, {76, -480}, {90, -360}},
              {{36, -600}, {54, -480}, {58, -360}},
              {{10, -580}, {26, -470}, {24, -370}}},
             3.4);
    });
    it.loose("back_part1", "body_upper", {0, -540}, 300, 6);
    it.part(Layer::Cloak, "back_part1", [=](Canvas& c) {
        c.solid(blob({{-54, -552},
                      {54, -552},
                      {100, -400},
                      {136, -200},
                      {150, -62, true},
                      {96, -46},
                      {40, -56},
                      {-20, -44},
                      {-84, -54},
                      {-140, -62, true},
                      {-126, -200},
                      {-96, -400}}),
                dark, bold);
    });
    it.part(Layer::Hips, "body_hip", [=](Canvas& c) {
        const Shape gown = blob({{-38, -440},
                                 {38, -440},
                                 {58, -330},
                                 {74, -200},
                                 {84, -110, true},
                                 {30, -100},
                                 {-34, -100},
                                 {-86, -110, true},
                                 {-74, -200},
                                 {-56, -330}});
        c.solid(gown, 0x6A6080, bold);
        c.within(gown, [&] {
            // The folds fan out towards the hem: each x is drawn in to 0.6 at the waist and spread
            // to 1.3 at the bottom, so -40 runs from -24 through -40 to -52.
            for (const double x : {-40.0, -8.0, 26.0})
                c.fill(swelling({{x * 0.6, -430}, {x, -270}, {x * 1.3, -100}}, 7, 0.7), dark);
        });
    });
    it.part(Layer::Collar, "neck", [=](Canvas& c) {
        c.solid(blob({{-18, -598}, {10, -598}, {12, -540}, {-22, -540}}), skin.dim(0.14), mild);
    });
    it.part(Layer::Chest, "body_upper", [=](Canvas& c) {
        // The bodice reaches down to -424 while the gown begins at -440, so the two parts overlap
        // and leave no gap at the waist when one bone turns against the other. The sash below
        // spans -446 to -420 and covers both edges.
        c.solid(blob({{-30, -562},
                      {0, -558},
                      {28, -562},
                      {52, -548},
                      {56, -514},
                      {44, -474},
                      {42, -432},
                      {0, -424},
                      {-44, -432},
                      {-48, -474},
                      {-62, -512},
                      {-54, -548}}),
                0x6A6080, bold);
        c.solid(blob({{-46, -446}, {0, -436}, {44, -446}, {45, -430}, {0, -420}, {-47, -430}}), cloth, mild);
    });
    // Two halves of felt, thick enough to swallow a footstep.
    for (const auto& [name, side] : {std::pair{"inner_cloak", -1.0}, {"outer_cloak", 1.0}}) {
        // side is -1 for the inner half and 1 for the outer, and multiplies the x values, so one
        // set of numbers draws both halves as mirror images. Each half has a joint of its own at
        // the shoulder and can swing apart from the other.
        it.loose(name, "body_upper", {side * 44, -544}, 260, 5);
        // The init capture gives the painter its own copy of side, which it needs after the loop
        // has ended; not every compiler lets a default capture take a structured binding.
        it.part(Layer::Ear, name, [=, side = side](Canvas& c) {
            const Shape half = blob({{side * 10, -566, true},
                                     {side * 48, -560},
                                     {side * 74, -524},
                                     {side * 92, -440},
                                     {side * 116, -300},
                                     {side * 138, -150},
                                     {side * 148, -66, true},
                                     {side * 118, -54},
                                     {side * 92, -62, true},
                                     {side * 74, -200},
                                     {side * 56, -340},
                                     {side * 40, -460},
                                     {side * 16, -530, true}});
            c.solid(half, felt, bold);
            c.within(half, [&] {
                c.fill(swelling({{side * 58, -530}, {side * 88, -330}, {side * 116, -60}}, 12, 0.7), felt.dim(0.35));
                // The seam repeats the inner edge of the outline knot for knot, from 10, -566 to
                // 92, -62. Move one and the other must follow. Being clipped, it shows only its
                // inner half, about 4.5 of its 9.
                c.line(thread({{side * 10, -566},
                               {side * 16, -530},
                               {side * 40, -460},
                               {side * 56, -340},
                               {side * 74, -200},
                               {side * 92, -62}}),
                       felt.lit(0.35), 9);
                for (int i = 0; i < 9; ++i)
                    c.line(thread({{side * (26 + i * 7.2), -500.0 + i * 48}, {side * (38 + i * 7.2), -504.0 + i * 48}}),
                           cloth, 2.6); // large stitches
            });
            c.line(half, colors::ink, 3.4);
        });
    }
    it.part(Layer::Collar, "body_upper", [=](Canvas& c) {
        c.solid(blob({{-52, -556}, {-66, -604, true}, {-34, -588}, {-14, -560}, {-8, -534}, {-30, -536}}),
                felt.lit(0.1), bold);
        c.solid(blob({{46, -556}, {74, -608, true}, {38, -590}, {10, -560}, {-4, -534}, {24, -536}}), felt.lit(0.1),
                bold);
        c.solid(bell({-20, -546, 28, 28}), 0x8A8494, mild); // a clasp whose clapper is tied up
        c.solid(blob({{-17, -522}, {5, -522}, {7, -510}, {-6, -504}, {-19, -510}}), cloth, slight);
    });
    // The sword hangs from the chest and not from a hand. The hands are made to follow it further
    // down, through the grips of the limbs, which lets two of them hold one thing.
    it.joint("inner_arm_weapon0", "body_upper", {-34, -336});
    it.part(Layer::FarArm, "inner_arm_weapon0", [=](Canvas& c) { // a sword, wrapped so that it may not sing
        // From here the joint is the origin and the sword stands along the y axis, hilt above 0
        // and blade below. Its tip at 318 comes to about -336 + 318 = -18, just clear of the
        // ground.
        c.placed(placedAt({-34, -336}, -4), [&] {
            c.solid(box({-7, -92, 14, 70}, 6), 0x4A4258, mild), c.solid(circle({0, -98}, 12), 0x9A94A8, mild);
            c.solid(blob({{-44, -28}, {0, -34}, {44, -28}, {42, -14}, {0, -18}, {-42, -14}}), 0x9A94A8, bold);
            const Shape blade =
                blob({{-17, -20}, {17, -20}, {16, 160}, {12, 280}, {0, 318, true}, {-12, 280}, {-16, 160}});
            c.solid(blade, cloth, bold);
            c.within(blade, [&] {
                // The wrappings are 26 apart and run from -24 to 24, past a blade that is 17 wide
                // to each side. The clip trims them to its shape, and the outline is then inked
                // over their cut ends.
                for (int i = 0; i < 13; ++i)
                    c.line(thread({{-24, -2.0 + i * 26}, {24, -16.0 + i * 26}}), cloth.dim(0.35), 3);
            });
            c.line(blade, colors::ink, 3.4);
            c.solid(blob({{8, 30}, {34, 40}, {40, 78, true}, {26, 70}, {20, 92, true}, {10, 56}}), cloth.lit(0.2),
                    mild);
        });
    });
    const auto fingers = [=](bool mirrored) {
        return [=](Canvas& c, Point at) { hand(c, at, 0, skin, 0.96, mirrored); };
    };
    longSleeve(it, "inner_arm_",
               {.width = 34, .upper = 0x6A6080, .lower = 0x6A6080, .cuff = cloth, .hand = fingers(false)});
    longSleeve(it, "outer_arm_",
               {.width = 34, .upper = 0x6A6080, .lower = 0x6A6080, .cuff = cloth, .hand = fingers(true)});

    // With reserved set, the laughing look is drawn as the smile. The calm mouth replaces the
    // smile in look 0, so she rests on the small line and smiles only where a script asks for
    // laughter. lids lowers the upper lids by 0.09 of the eye's height, and by 0.19 when she is
    // worried.
    bigFace(it, head,
            {.skin = skin,
             .iris = 0x8A6AB8,
             .brow = 0xB4ACB8,
             .far = {-48, -2, 23, 33},
             .near = {0, -3, 33, 35},
             .lashes = 1.2,
             .browWidth = 4.4,
             .lips = 0x9A5A6A,
             .blush = {0xC87A9A, 0.25},
             .calm = Speech::Small,
             .lids = 0.09,
             .reserved = true},
            softHead());
    // Numbers in here are measured from the middle of the head, because onHead moves the origin
    // there; -92 is the crown. The cap of hair is drawn first and the lighter locks over it.
    it.part(Layer::Fringe, "head", onHead(head, [=](Canvas& c) {
                lock(c,
                     {{-58, 40, true},
                      {-72, 0},
                      {-68, -44},
                      {-40, -80},
                      {0, -92},
                      {42, -82},
                      {68, -50},
                      {72, -6},
                      {62, 44, true},
                      {54, 4},
                      {40, -28},
                      {16, -48},
                      {-8, -58},
                      {-30, -38},
                      {-50, -12}},
                     ash, {{{20, -50}, {44, -58}, {58, -36}}, {{-20, -60}, {-44, -46}, {-58, -10}}}, 3.4);
                lock(c,
                     {{-8, -80},
                      {-36, -72},
                      {-60, -40},
                      {-68, 10},
                      {-64, 70},
                      {-72, 128, true},
                      {-52, 92},
                      {-46, 30},
                      {-38, -16},
                      {-18, -48}},
                     ash.lit(0.3), {{{-26, -58}, {-52, -16}, {-56, 70}}});
                lock(c, {{-6, -80}, {-16, -50}, {-14, -20}, {-24, 2, true}, {0, -16}, {10, -40}, {10, -68}},
                     ash.lit(0.3), {{{0, -66}, {-4, -40}, {-14, -14}}});
                lock(c,
                     {{6, -82},
                      {40, -70},
                      {62, -30},
                      {66, 24},
                      {62, 84},
                      {72, 146, true},
                      {48, 104},
                      {46, 36},
                      {38, -14},
                      {18, -46}},
                     ash.lit(0.3), {{{28, -58}, {52, -8}, {54, 90}}});
                for (const auto& gleam : std::vector<std::vector<Point>>{{{-54, -40}, {-42, -58}, {-26, -68}},
                                                                         {{18, -72}, {36, -64}, {50, -48}}})
                    c.fill(swelling(gleam, 7, 0.5), colors::white.faded(0.9));
                // Drawn twice along the same points: ink 8 wide, then the band 4.4 wide on top,
                // which leaves a dark rim of 1.8 on each side.
                c.line(thread({{-66, -34}, {-30, -52}, {4, -58}, {40, -52}, {70, -32}}), colors::ink, 8),
                    c.line(thread({{-66, -34}, {-30, -52}, {4, -58}, {40, -52}, {70, -32}}), 0xB8B0C4, 4.4);
                c.solid(drop({-8, -64, 15, 24}), 0xA88AD8, slight);
            }));
    sizeHead(it, 1.08);
    it.stance = {{"ffx", 2}, {"nfx", -2}, {"y", 2}, {"head", 3}, {"grip", 1}};
    for (const auto& [arm, below] : {std::pair{"inner_arm_", 4.0}, {"outer_arm_", -22.0}}) { // both hands on the hilt
        const std::string a = arm;
        it.limb(a + "upper", a + "lower", a + "hand", a, a[0] == 'i' ? 1 : -1); // elbows out
        it.limbs.back().grips = it.index("inner_arm_weapon0");
        // The aims are -34, -404 for the inner hand and -34, -430 for the outer, 26 apart, so the
        // hands sit one above the other on the hilt. They are in the coordinates before
        // enlargement; nearer converts them along with the joints.
        it.limbs.back().grip = {-34, -408 + below};
    }
    // rig divides by these factors, so at density 2 the named bones rest at 1 / 2 / 0.8 = 0.625
    // instead of 0.5. The head, its back hair and its brows are not named and keep the factor they
    // have.
    undoBody(it, 0.8, 0.8, {"neck", "outer_cloak", "inner_cloak", "inner_arm_weapon0", "back_part1"});
    // A body point at -640 lands at (-640 + 62) * 1.09 = -630.02.
    return nearer(std::move(it), 1.09, 62);
}

// Follows the same order as soldina, with sizeHead and nearer after the parts, but sets no grips,
// so nothing here ties her hands to an object.
Puppet ferma() {
    Puppet it;
    const Point head{-6, -624};
    bodyJoints(it, {560, 520, 430, 370, 196, 26, 50, 22, 86, 80});
    const Color skin = 0xFADFCC, silver = 0xD4DCE8, night = 0x28345C, gown = 0x4A4A82;
    longLegs(it, 40, night, 0x1F2A44, 100);
    it.loose("back_hair", "head", {20, -630}, 180, 2);
    it.part(Layer::BackHair, "back_hair", [=](Canvas& c) {
        lock(c,
             {{-50, -650},
              {0, -700},
              {56, -684},
              {84, -620},
              {90, -540},
              {112, -470},
              {104, -412, true},
              {84, -440},
              {66, -404, true},
              {48, -446},
              {22, -420, true},
              {0, -480},
              {-36, -560}},
             silver.dim(0.16), {{{58, -600}, {76, -510}, {90, -440}}, {{32, -600}, {48, -510}, {58, -430}}}, 3.4);
    });
    it.loose("back_part1", "body_upper", {0, -530}, 300, 5);
    // Hangs eight bells between two x values, their tops on half a sine wave, so the ends sit at y
    // and the middle sags. With -148, 158, -54 and 14 they are about 43.7 apart, and the fourth is
    // at x -16.9 with its top at about -40.4.
    const auto bells = [=](Canvas& c, double from, double to, double y, double sag) { // a hem that announces her
        for (int i = 0; i <= 7; ++i) {
            const double t = i / 7.0, x = from + (to - from) * t, h = y + sag * std::sin(t * 3.14);
            // The clapper comes first and the bell over it: the clapper's middle is at h + 19 and
            // the bell ends at h + 18, so just the lower part shows.
            c.solid(circle({x, h + 19}, 3.4), brass.dim(0.3), {.outline = 1.6, .soft = 1}),
                c.solid(bell({x - 8.5, h, 17, 18}), brass, slight);
        }
    };
    it.part(Layer::Cloak, "back_part1", [=](Canvas& c) {
        const Shape back = blob({{-54, -540},
                                 {54, -540},
                                 {104, -390},
                                 {146, -200},
                                 {166, -56, true},
                                 {100, -44},
                                 {0, -40},
                                 {-100, -44},
                                 {-156, -56, true},
                                 {-136, -200},
                                 {-98, -390}});
        c.solid(back, night.dim(0.3), bold), bells(c, -148, 158, -54, 14);
    });
    it.part(Layer::Hips, "body_hip", [=](Canvas& c) {
        const Shape dress = blob({{-38, -432},
                                  {38, -432},
                                  {62, -320},
                                  {82, -190},
                                  {96, -84, true},
                                  {40, -72},
                                  {-40, -72},
                                  {-98, -84, true},
                                  {-82, -190},
                                  {-60, -320}});
        c.solid(dress, gown, bold);
        // The hem band runs from -110 to 110, wider than the dress, and is clipped, so it meets
        // both sides whatever their curve.
        c.within(dress, [&] {
            for (const double x : {-44.0, -10.0, 26.0})
                c.fill(swelling({{x * 0.6, -420}, {x, -260}, {x * 1.4, -70}}, 7, 0.7), gown.dim(0.4));
            c.line(thread({{-110, -104}, {0, -90}, {110, -104}}), silver, 5);
            for (const auto& [x, y, r] : {std::tuple{-50.0, -180.0, 5.0},
                                          {20.0, -230.0, 4.0},
                                          {46.0, -150.0, 5.5},
                                          {-18.0, -140.0, 4.0},
                                          {-36.0, -270.0, 3.5},
                                          {4.0, -310.0, 3.0}})
                c.fill(star({x, y}, r * 1.8, 4, 0.3), silver.lit(0.4));
        });
    });
    it.part(Layer::Collar, "neck", [=](Canvas& c) {
        c.solid(blob({{-17, -584}, {10, -584}, {12, -526}, {-21, -526}}), skin.dim(0.12), mild);
    });
    it.part(Layer::Chest, "body_upper", [=](Canvas& c) {
        const Shape bodice = blob({{-30, -548},
                                   {0, -544},
                                   {28, -548},
                                   {52, -534},
                                   {56, -500},
                                   {44, -462},
                                   {42, -424},
                                   {0, -416},
                                   {-44, -424},
                                   {-48, -462},
                                   {-62, -498},
                                   {-54, -534}});
        c.solid(bodice, gown, bold);
        c.within(bodice, [&] {
            // The skin starts at -560, above the bodice's edge at -548, so no strip of cloth is
            // left over the neckline. The silver line follows its lower edge, and the ink comes
            // after both because they reach the outline.
            c.fill(blob({{-40, -560, true}, {34, -560, true}, {22, -524}, {-8, -504}, {-34, -524}}), skin);
            c.line(thread({{-42, -548}, {-34, -522}, {-8, -502}, {22, -522}, {34, -548}}), silver, 5);
        });
        c.line(bodice, colors::ink, 3.4);
        c.solid(blob({{-46, -436}, {0, -426}, {44, -436}, {45, -420}, {0, -410}, {-47, -420}}), silver.dim(0.1), mild);
    });
    // Chain, bell and clapper are one part that turns about the point where the chain meets the
    // bell, so they swing as one piece.
    it.loose("bast_normal", "body_upper", {-8, -514}, 24, 5);
    it.part(Layer::Collar, "bast_normal", [=](Canvas& c) {
        c.line(thread({{-26, -548}, {-8, -514}, {18, -548}}), brass, 2.4),
            c.solid(bell({-19, -520, 22, 23}), brass, slight), c.solid(circle({-8, -494}, 4.4), brass.dim(0.2), slight);
    });
    for (const auto& [name, side] : {std::pair{"inner_cloak", -1.0}, {"outer_cloak", 1.0}}) {
        it.loose(name, "body_upper", {side * 46, -530}, 260, 5);
        it.part(Layer::Ear, name, [=, side = side](Canvas& c) {
            // Starts 26 from the middle, against 10 in soldina's cloak, which leaves more of the
            // bodice in view. The brass edge below repeats the inner knots of this outline and has
            // to change with them.
            const Shape half = blob({{side * 26, -552, true},
                                     {side * 52, -546},
                                     {side * 78, -506},
                                     {side * 100, -410},
                                     {side * 132, -260},
                                     {side * 156, -130},
                                     {side * 166, -56, true},
                                     {side * 136, -44},
                                     {side * 112, -52, true},
                                     {side * 92, -190},
                                     {side * 72, -330},
                                     {side * 56, -450},
                                     {side * 36, -520, true}});
            c.solid(half, night, bold);
            c.within(half, [&] {
                c.fill(swelling({{side * 60, -520}, {side * 96, -320}, {side * 130, -56}}, 12, 0.7), night.dim(0.5));
                c.line(thread({{side * 26, -552},
                               {side * 36, -520},
                               {side * 56, -450},
                               {side * 72, -330},
                               {side * 92, -190},
                               {side * 112, -52}}),
                       brass, 7);
                for (const auto& [x, y, r] : {std::tuple{88.0, -380.0, 4.0},
                                              {104.0, -280.0, 5.0},
                                              {126.0, -180.0, 4.0},
                                              {114.0, -110.0, 5.5},
                                              {138.0, -96.0, 4.0}})
                    c.fill(star({side * x, y}, r * 1.7, 4, 0.3), 0xE8EEFF);
            });
            c.line(half, colors::ink, 3.4);
        });
    }
    it.part(Layer::Collar, "body_upper", [=](Canvas& c) {
        // The inner corners are at side * 24 - 4, that is -28 and 20, because the neck stands a
        // little left of the middle; the other corners are even.
        for (const double side : {-1.0, 1.0})
            c.solid(blob({{side * 24 - 4, -556},
                          {side * 54, -556},
                          {side * 76, -524},
                          {side * 64, -508},
                          {side * 40, -526}}),
                    brass, bold);
    });
    longSleeve(it, "inner_arm_",
               {.width = 32,
                .upper = gown,
                .lower = gown,
                .cuff = silver,
                .hand =
                    [=](Canvas& c, Point at) { // her cards; one more is up the sleeve
                        // The cards are fanned at -152, -135, -118 and -101 degrees, each painted
                        // over the one before. Cards 0 and 2 bear a bell, 1 and 3 a star, and the
                        // last, which no other card covers, is a little lighter.
                        for (int i = 0; i < 4; ++i)
                            c.placed(placedAt({at.x - 2, at.y + 22}, -152 + i * 17.0), [&] {
                                c.solid(box({-19, -72, 38, 54}, 5), i == 3 ? Color(0xFFFCF2) : Color(0xF2ECDC), mild);
                                i % 2 == 0 ? c.fill(bell({-8, -54, 16, 17}), 0xB84A3C)
                                           : c.fill(star({0, -45}, 10, 4, 0.4), 0x3A4A7A);
                            });
                        // The hand is drawn after the cards, so that its fingers lie over them.
                        hand(c, at, 0, skin, 0.96);
                    },
                .flare = 1.5});
    longSleeve(it, "outer_arm_",
               {.width = 32,
                .upper = gown,
                .lower = gown,
                .cuff = silver,
                .hand = [=](Canvas& c, Point at) { hand(c, at, 0, skin, 0.96, true); },
                .flare = 1.5});

    bigFace(it, head,
            {.skin = skin,
             .iris = 0x3F6AA0,
             .brow = 0x9AA4B8,
             .far = {-48, -1, 23, 32},
             .near = {0, -2, 33, 34},
             .lashes = 1.3,
             .browWidth = 4.6,
             .lips = 0xB8485A,
             .blush = {0xE0707A, 0.3},
             .reserved = true},
            softHead());
    it.part(Layer::Ear, "head", onHead(head, [=](Canvas& c) { c.solid(bell({56, 26, 14, 15}), brass, slight); }));
    it.part(Layer::Fringe, "head", onHead(head, [=](Canvas& c) {
                lock(c,
                     {{-58, 34, true},
                      {-72, -4},
                      {-66, -48},
                      {-36, -82},
                      {4, -92},
                      {46, -80},
                      {70, -48},
                      {74, -4},
                      {66, 50, true},
                      {55, 8},
                      {44, -26},
                      {24, -46},
                      {-6, -54},
                      {-34, -36},
                      {-50, -10}},
                     silver, {{{30, -50}, {50, -54}, {62, -30}}}, 3.4);
                lock(c,
                     {{26, -80},
                      {50, -66},
                      {66, -32},
                      {68, 20},
                      {62, 70},
                      {68, 118, true},
                      {48, 88},
                      {48, 30},
                      {44, -10},
                      {32, -46}},
                     silver.lit(0.25), {{{36, -62}, {56, -16}, {56, 70}}});
            }));
    // A joint is given in the puppet's coordinates, while the painter below is measured from the
    // head, so head.x and head.y are added here: the pivot is at 14, -702, near the root of the
    // lock. Made before sizeHead, it moves outwards with the rest of the head.
    it.joint("front_hair3", "head", {head.x + 20, head.y - 78});
    it.part(Layer::Hat, "front_hair3", onHead(head, [=](Canvas& c) { // what it hides, she alone knows
                // Near y 30 the lock spans from about -66 to -18, right across the far eye's box
                // from -48 to -25.
                lock(c,
                     {{30, -84},
                      {-2, -88},
                      {-38, -74},
                      {-64, -36},
                      {-70, 14},
                      {-60, 56},
                      {-46, 88, true},
                      {-38, 62},
                      {-26, 70, true},
                      {-18, 30},
                      {-6, -8},
                      {14, -42},
                      {30, -62}},
                     silver.lit(0.25),
                     {{{20, -70}, {-30, -30}, {-44, 60}},
                      {{24, -66}, {-14, -26}, {-30, 40}},
                      {{10, -76}, {-44, -40}, {-58, 30}}},
                     3);
                c.fill(swelling({{-50, -40}, {-36, -56}, {-16, -68}}, 8, 0.5), colors::white.faded(0.9));
            }));
    it.part(Layer::Hat, "head", onHead(head, [=](Canvas& c) { // a comb like a rising moon
                c.solid(crescent({50, -80}, 24).turned(2.3, {50, -80}), brass, mild);
                c.solid(circle({40, -66}, 5), 0xE8EEFF, slight);
            }));
    sizeHead(it, 1.1);
    it.stance = {{"ffx", 2}, {"nfx", -2}, {"y", 2}, {"fa", 20}, {"fb", 92}, {"na", 16}, {"nb", 52}};
    // undo sets a factor and does not multiply it, so the neck and the front lock, which are not
    // in this list, get values of their own in the next line. At density 2 rig then gives the neck
    // 0.5 across and 1 / 2 / 1.2, about 0.417, in height.
    undoBody(it, 0.9, 0.9, {"outer_cloak", "inner_cloak", "bast_normal", "back_part1"});
    undo(it, "neck", 1, 1.2), undo(it, "front_hair3", 0.8, 0.8);
    return nearer(std::move(it), 1.1, 62);
}

} // namespace sample::figures
