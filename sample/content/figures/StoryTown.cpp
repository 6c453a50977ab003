// ブロンゾ the founder, コリエ the courier and ホルン the scholar.
#include "sample/content/figures/StoryParts.h"

namespace sample::figures {

namespace {

// Shared tones: hide is used for bronzo's apron and for korie's boots, straps, bag and hat band,
// and brass turns up on all three speakers. Shades are derived with dim and lit, so a change here
// moves the highlights and shadows too.
constexpr Color hide = 0x9A6440, brass = 0xD8AC50;

} // namespace

// Builds him in one pass: joints, legs, body, arms, face, then sizes and stance. A joint has to
// exist before a part is hung on it, so the calls to loose stand ahead of the parts that name
// them. Coordinates are points on the whole figure, with y growing downwards, so higher things
// have more negative values.
Puppet bronzo() {
    Puppet it;
    // The middle of the head. The same point goes to bigFace and to each onHead, so moving it here
    // keeps face, hair and ear together. The loose beard is placed from it too.
    const Point head{-10, -604};
    // The numbers go in by position, so their order matters. This call comes first because later
    // ones name joints such as body_hip and body_upper, which this function does not make itself.
    bodyJoints(it, {536, 506, 372, 318, 178, 28, 98, 37, 96, 92});
    // The drawing functions below copy these colours with [=], so they do not depend on this
    // function's locals if they run after it has returned.
    const Color skin = 0xEDB48C, grey = 0xB4B0AE, shirt = 0xC8743E;
    longLegs(it, 64, 0x4A4048, 0x5A3E30, 104);
    it.part(Layer::Hips, "body_hip", [=](Canvas& c) {
        // The same colour as the legs given to longLegs above, so that hips and legs read as one
        // pair of trousers. Change both together.
        c.solid(
            blob({{-84, -380}, {0, -372}, {84, -380}, {90, -320}, {84, -286}, {10, -270}, {-80, -286}, {-88, -330}}),
            0x4A4048, bold);
    });
    it.part(Layer::Chest, "body_upper", [=](Canvas& c) {
        const Shape body = blob({{-60, -548},
                                 {0, -540},
                                 {58, -548},
                                 {100, -530},
                                 {112, -478},
                                 {106, -410},
                                 {98, -344},
                                 {0, -328},
                                 {-100, -344},
                                 {-112, -410},
                                 {-114, -478},
                                 {-102, -530}});
        c.solid(body, shirt, bold);
        c.within(body, [&] {
            // A fold down each side, bent inwards by scaling x: for 84 it runs through 84, 77.3
            // and 82.3. The negative side mirrors it.
            for (const double x : {-84.0, 84.0})
                c.fill(swelling({{x, -510}, {x * 0.92, -430}, {x * 0.98, -340}}, 9, 0.6), shirt.dim(0.35));
        });
    });
    // The apron is split in two. The bib is drawn on body_upper and stays with the chest, while
    // the flap below hangs on this joint and can swing by itself.
    it.loose("apron", "body_upper", {-6, -410}, 160, 7);
    it.part(Layer::Collar, "body_upper", [=](Canvas& c) {
        // Two strokes make an outlined strap: ink 19 wide, then leather 12.5 wide over it, which
        // leaves 3.25 of ink along each side. The bib comes afterwards so that it covers the lower
        // ends.
        for (const double x : {-46.0, 36.0})
            c.line(thread({{x * 1.1, -540}, {x, -470}}), colors::ink, 19),
                c.line(thread({{x * 1.1, -542}, {x, -468}}), hide.dim(0.1), 12.5);
        const Shape bib = blob({{-58, -486, true},
                                {-6, -478},
                                {48, -486, true},
                                {62, -430},
                                {88, -384},
                                {88, -352},
                                {0, -342},
                                {-96, -352},
                                {-98, -384},
                                {-70, -430}});
        c.solid(bib, hide, bold);
        for (const double x : {-48.0, 38.0}) c.solid(circle({x, -474}, 6), brass, slight);
        c.solid(box({-38, -452, 64, 46}, 9), hide.dim(0.14), mild); // full of what a founder needs
        // These come after the pocket and so lie in front of it. Boxes are x, y, width and height:
        // both tools end at -438, which is 14 below the pocket's top at -452.
        c.solid(box({-26, -482, 9, 44}, 3), 0xC8D0D8, slight), c.solid(box({-8, -474, 8, 36}, 3), 0x8A5A34, slight),
            c.solid(bell({4, -476, 18, 20}), brass, slight);
        // The light seam crosses the pocket at about the height where the two tools end, and so
        // masks their lower edges.
        c.line(thread({{-36, -440}, {-6, -436}, {24, -440}}), hide.lit(0.35), 2.2);
    });
    // The flap starts at about -362 and the bib reaches down to about -342. That overlap keeps the
    // shirt from showing between them when the flap swings.
    it.part(Layer::Collar, "apron", [=](Canvas& c) {
        const Shape flap = blob({{-98, -362},
                                 {0, -350},
                                 {90, -362},
                                 {100, -290},
                                 {104, -214},
                                 {84, -196},
                                 {0, -186},
                                 {-94, -196},
                                 {-112, -214},
                                 {-106, -290}});
        c.solid(flap, hide, bold);
        c.within(flap, [&] {
            // A burn is a wide faint spot with a smaller, darker one on the same centre, so it
            // seems to fade towards its edge.
            for (const Point at : {Point{-60, -236}, Point{46, -262}, Point{66, -222}})
                c.fill(circle(at, 9), Color(0x3A2420, 0.55)),
                    c.fill(circle(at, 4), Color(0x1A1014, 0.6)); // sparks have been here
            c.line(thread({{-106, -214}, {0, -200}, {100, -214}}), hide.lit(0.3), 3);
        });
        // The outline is drawn again because the hem line runs right up to the sides and would
        // otherwise lie on top of it. The width of 3.4 is that of the bold finish used for the
        // flap.
        c.line(flap, colors::ink, 3.4);
        // The belt spans roughly -378 to -342 and so hides the join between bib and flap. It
        // belongs to the flap's joint and moves with it.
        c.solid(blob({{-102, -378}, {0, -364}, {94, -378}, {95, -356}, {0, -342}, {-102, -356}}), 0x5A3A2A, mild);
        // The inner box has the belt's own colour, so the buckle looks open. It leaves a brass
        // frame of 9 at the sides and 8 above and below.
        c.solid(box({-24, -372, 34, 28}, 5), brass, mild), c.solid(box({-15, -364, 16, 12}, 3), 0x5A3A2A, slight);
    });
    // Both arms share this; they differ in what the hand holds. The outer lambda may capture by
    // reference because it is called just inside this function. The ones it hands on copy what
    // they need, the tool included. The side must end in an underscore, since joint names are made
    // by adding to it: "inner_arm_" gives "inner_arm_lower".
    const auto arm = [&](const std::string& side, const std::function<void(Canvas&, Point)>& tool) {
        // A lower sleeve in the colour of skin makes a bare forearm, and a cuff with opacity 0
        // leaves nothing to see at the wrist. The rolled sleeve is added separately below.
        longSleeve(it, side,
                   {.width = 52,
                    .upper = shirt,
                    .lower = skin,
                    .cuff = {0, 0},
                    .hand = [=](Canvas& c, Point at) { tool(c, at); },
                    .flare = 0.92});
        const Point b = it.at(side + "lower");
        // The first letter picks the side: 'i' of "inner_arm_" goes to the far hand's layer,
        // anything else to the near one. Another naming scheme for the arms would need another
        // test here.
        it.part(side[0] == 'i' ? Layer::FarHand : Layer::NearHand, side + "lower", [=](Canvas& c) {
            // The sleeve goes on over the elbow, and its rolled end lies round the forearm.
            limb(c, b, {b.x, b.y + 12}, 49, 52, shirt, bold);
            // The roll is up to 60 across while the sleeve is 52, so it stands out by 4 on each
            // side, and it is lighter to look like a turned edge.
            c.solid(blob({{b.x - 29, b.y + 22},
                          {b.x, b.y + 28},
                          {b.x + 29, b.y + 22},
                          {b.x + 30, b.y + 38},
                          {b.x, b.y + 46},
                          {b.x - 30, b.y + 38}}),
                    shirt.lit(0.16), mild);
        });
    };
    arm("inner_arm_", [=](Canvas& c, Point at) { // a ladle: there is always soup
        // Inside placed, the origin is 20 below the wrist, so the handle lies across the palm. The
        // ladle is drawn before the hand, which lets the fingers close over it.
        c.placed(placedAt({at.x, at.y + 20}), [&] {
            c.solid(box({-150, -5, 176, 10}, 5), 0xB8BEC8, mild);
            // The bowl reaches to x = -142 and the handle starts at -150, so they overlap by 8 and
            // no gap shows. The soup's oval is centred on the bowl, both at x = -169.
            c.solid(blob({{-196, -26, true}, {-142, -26, true}, {-144, 4}, {-158, 20}, {-180, 20}, {-194, 4}}),
                    0xC8CED8, bold);
            c.fill(oval({-192, -31, 46, 11}), 0xE8A050), c.line(oval({-192, -31, 46, 11}), colors::ink, 2.4);
        });
        hand(c, at, 0, skin, 1.45);
    });
    arm("outer_arm_", [=](Canvas& c, Point at) { hand(c, at, 0, skin, 1.45, true); });

    // Fields left out keep the defaults of BigFace, such as the lips and the smile at rest. Those
    // given must stay in the order of their declaration, or this will not compile. His eyes are
    // much smaller than the default and his brows about three times as wide.
    bigFace(it, head,
            {.skin = skin,
             .iris = 0x6A5238,
             .brow = 0x9C9896,
             .far = {-45, 0, 18, 23},
             .near = {4, 0, 23, 24},
             .lashes = 0,
             .browWidth = 17,
             .blush = {0xE8603A, 0.4}},
            blob({{-58, -30},
                  {-64, -4},
                  {-62, 22},
                  {-56, 46},
                  {-38, 66},
                  {-10, 74},
                  {24, 68},
                  {50, 44},
                  {62, 6},
                  {58, -34},
                  {28, -64},
                  {-6, -70},
                  {-40, -58}}));
    // The ear begins at x = 52, inside the head's edge, so there is no gap when it sticks out to
    // 80. The features sit to the left of the middle, so one ear is enough.
    it.part(Layer::Ear, "head", onHead(head, [=](Canvas& c) {
                c.solid(blob({{52, -8}, {68, -16}, {80, -2}, {74, 22}, {56, 28}}), skin, bold);
            }));
    it.part(Layer::BackHair, "head", onHead(head, [=](Canvas& c) {
                lock(c, {{20, -52}, {60, -52}, {88, -24}, {84, 10}, {92, 34, true}, {70, 32}, {50, 40}, {30, 0}},
                     grey.dim(0.1));
            }));
    // This pivot is in figure coordinates, unlike the drawing below, which counts from the middle
    // of the head. It comes to (-22, -568), or (-12, 36) as onHead counts, close to the beard's
    // upper edge.
    it.loose("beard", "head", {head.x - 12, head.y + 36}, 70, 5);
    // The part hangs on the beard's joint but is still drawn through onHead, so its points can be
    // compared directly with those of the face.
    it.part(Layer::Head, "beard", onHead(head, [=](Canvas& c) {
                const Shape beard = blob({{-60, 10, true},
                                          {-76, 44},
                                          {-72, 86},
                                          {-58, 112},
                                          {-44, 106},
                                          {-34, 134, true},
                                          {-18, 122},
                                          {-4, 142, true},
                                          {14, 122},
                                          {30, 128, true},
                                          {44, 104},
                                          {64, 92},
                                          {74, 50},
                                          {62, 4, true},
                                          {50, 30},
                                          {28, 36},
                                          {-12, 30},
                                          {-44, 34}});
                c.solid(beard, grey, bold);
                c.within(beard, [&] {
                    for (const auto& strand : std::vector<std::vector<Point>>{{{-52, 44}, {-58, 74}, {-48, 100}},
                                                                              {{-24, 66}, {-28, 92}, {-20, 118}},
                                                                              {{8, 66}, {8, 92}, {0, 126}},
                                                                              {{36, 50}, {40, 76}, {30, 110}}})
                        c.fill(swelling(strand, 4, 0.4), grey.dim(0.4));
                    // The shape reaches well past the beard and relies on within to trim it. The
                    // soot builds up along the gradient from (20, 60) to (70, 90): nothing at the
                    // start, 0.75 at (45, 75), 0.9 at the end.
                    c.fill(blob({{30, 150}, {20, 104}, {40, 70}, {52, 40}, {90, 20}, {100, 120}}),
                           Paint::linear({20, 60}, {70, 90},
                                         {{0, Color(0x2A1E1E, 0)},
                                          {0.5, Color(0x2A1E1E, 0.75)},
                                          {1, Color(0x2A1E1E, 0.9)}})); // the side that was nearer to the furnace
                });
                // The soot darkens the edge as well, so the outline is put back over it.
                c.line(beard, colors::ink, 3.4);
                // A wisp of smoke. It is drawn outside within because it runs down to y = 150,
                // beyond the beard.
                c.line(thread({{58, 110}, {70, 122}, {62, 136}, {72, 150}}), Color(0x8A8288, 0.7), 5);
                c.fill(blob({{-36, 44}, {-18, 37}, {2, 44}, {-2, 62}, {-18, 68}, {-34, 60}}), grey.dim(0.5));
            }));
    it.part(Layer::Fringe, "head", onHead(head, [=](Canvas& c) {
                // One half of the moustache, mirrored about x = -19 and not about 0, because the
                // face is turned. With side -1 the tip is at -75, with side 1 at 37. Every x, the
                // strands' too, must keep this form or the halves will stop matching.
                for (const double side : {-1.0, 1.0})
                    lock(c,
                         {{-19, 32, true},
                          {-19 + side * 16, 26},
                          {-19 + side * 40, 36},
                          {-19 + side * 56, 54, true},
                          {-19 + side * 34, 54},
                          {-19 + side * 12, 48},
                          {-19, 42, true}},
                         grey.lit(0.2), {{{-19 + side * 6.0, 38}, {-19 + side * 24, 40}, {-19 + side * 42, 50}}});
                // The nose comes after the moustache and reaches down to 34, so it covers the
                // place where the halves meet at 32.
                c.solid(blob({{-32, 4}, {-22, 2}, {-12, 14}, {-10, 28}, {-24, 34}, {-40, 30}, {-40, 16}}),
                        skin.mixed(0xE8704A, 0.25), bold);
                c.fill(oval({-35, 12, 9, 7}), colors::white.faded(0.55));
                c.fill(oval({-26, -62, 44, 16}), colors::white.faded(0.4)); // polished like a good bell
                lock(c, {{38, -56}, {62, -40}, {74, -12}, {66, 18, true}, {56, 0}, {46, -20}}, grey,
                     {{{52, -38}, {62, -16}, {64, 6}}});
            }));
    // Comes after the face, hair and beard have been added, as in the other two builders. Keep new
    // head parts above this call.
    sizeHead(it, 1.12);
    it.stance = {{"ffx", 18}, {"nfx", -18}, {"y", 3}, {"fa", 4}, {"fb", 76}, {"na", -34}, {"nb", 88}};
    // Just he sets a room of his own; korie and horun leave theirs as it was. Like the stance, it
    // has to be set before the puppet is moved away below.
    it.room = {-380, -800, 720, 840};
    // The puppet is moved in, so nothing may use it after this. The numbers above are those before
    // enlarging: do not correct them for the 1.08.
    return nearer(std::move(it), 1.08, 44);
}

// Built in the same order as bronzo, with two things more: loose pieces for scarf, coat and bag,
// and a correction for the sizes that the client gives to his joints.
Puppet korie() {
    Puppet it;
    const Point head{-8, -566};
    bodyJoints(it, {502, 466, 386, 334, 178, 26, 45, 20, 76, 70});
    const Color skin = 0xFBDCC0, green = 0x4A9A4E, orange = 0xE07E3C;
    // Legs in the colour of skin are bare legs. The boots go up to 120, which the socks below
    // depend on.
    longLegs(it, 38, skin, hide, 120);
    // The strings are made as std::string so that they can name joints and be tested by first
    // letter: 'i' is the far leg, 'o' the near one. The joint gives x, but the heights are fixed.
    for (const std::string leg : {"inner_leg_lower", "outer_leg_lower"}) {
        const Point at = it.at(leg);
        it.part(leg[0] == 'i' ? Layer::FarLeg : Layer::NearLeg, leg, [=](Canvas& c) {
            // The sock's turned edge lies between -134 and -110, so it covers the boot's top at
            // -120. If the height given to longLegs changes, these must follow.
            c.solid(blob({{at.x - 24, -134},
                          {at.x, -128},
                          {at.x + 24, -134},
                          {at.x + 25, -116},
                          {at.x, -110},
                          {at.x - 25, -116}}),
                    0xFFF8E8, mild);
        });
    }
    it.part(Layer::Hips, "body_hip", [=](Canvas& c) {
        // The outline goes up to (0, -300) between the two inner hems at x = 6 and -6, which parts
        // the shorts into two legs.
        const Shape shorts = blob({{-42, -392},
                                   {0, -386},
                                   {42, -392},
                                   {54, -330},
                                   {58, -262, true},
                                   {30, -254},
                                   {6, -260, true},
                                   {0, -300},
                                   {-6, -260, true},
                                   {-34, -254},
                                   {-60, -262, true},
                                   {-54, -330}});
        c.solid(shorts, 0x8A6440, bold);
    });
    // The coat's skirt swings on its own joint while the rest of the coat is drawn on the chest.
    // It starts at about -402 and the chest reaches down to -376, so they stay joined, and the
    // belt lies over the seam.
    it.loose("coat", "body_hip", {0, -392}, 70, 5);
    it.part(Layer::Hips, "coat", [=](Canvas& c) {
        const Shape hem = blob({{-42, -402, true},
                                {0, -396},
                                {42, -402, true},
                                {60, -356},
                                {74, -322, true},
                                {36, -312},
                                {-4, -316},
                                {-40, -310},
                                {-76, -322, true},
                                {-60, -356}});
        c.solid(hem, green, bold);
        // The braid runs from -80 to 80, wider than the hem, so that it reaches both edges; within
        // trims what is left over.
        c.within(hem, [&] { c.line(thread({{-80, -334}, {-40, -322}, {0, -326}, {40, -323}, {80, -334}}), brass, 6); });
    });
    it.part(Layer::Collar, "neck", [=](Canvas& c) {
        c.solid(blob({{-20, -526}, {10, -526}, {14, -486}, {-24, -486}}), skin.dim(0.12), mild);
    });
    it.part(Layer::Chest, "body_upper", [=](Canvas& c) {
        c.solid(blob({{-28, -496},
                      {0, -490},
                      {26, -496},
                      {49, -482},
                      {52, -450},
                      {42, -410},
                      {42, -384},
                      {0, -376},
                      {-44, -384},
                      {-46, -410},
                      {-58, -448},
                      {-51, -482}}),
                green, bold);
        // Two columns of three, at -464, -438 and -412. The factor is 26.0 because an int computed
        // at run time may not be narrowed to a double inside braces.
        for (int i = 0; i < 3; ++i)
            for (const double x : {-32.0, -2.0}) c.solid(circle({x, -464 + i * 26.0}, 4.6), brass, slight);
        const std::vector<Knot> strap = {{-44, -486}, {-4, -438}, {46, -388}};
        // Three strokes over the same line: ink of 16, leather of 10, which leaves 3 of ink on
        // each side, and a thin gleam. They come after the buttons so that the strap crosses over
        // them, and before the belt, which covers the strap's lower end.
        c.line(thread(strap), colors::ink, 16), c.line(thread(strap), hide.lit(0.1), 10),
            c.line(thread(strap), hide.lit(0.5), 1.8);
        c.solid(blob({{-45, -396}, {0, -387}, {43, -396}, {44, -380}, {0, -371}, {-46, -380}}), hide.dim(0.1), mild);
    });
    // This name is repeated in undoBody near the end. Rename one without the other and the scarf's
    // tail is left out of the correction.
    it.loose("back_part_2", "body_upper", {22, -484}, 90, 1.2); // a scarf for somebody who never walks
    it.part(Layer::Cloak, "back_part_2", [=](Canvas& c) {
        c.solid(blob({{10, -498},
                      {44, -494},
                      {80, -448},
                      {92, -390},
                      {110, -352, true},
                      {86, -362},
                      {72, -342, true},
                      {56, -400},
                      {30, -456}}),
                0xF2B04A, bold);
        // Two stripes near the tail's end: the second is 12 lower and moved to the right by 7 to
        // 8, to follow the slant of the cloth.
        for (const double t : {0.0, 12.0})
            c.line(thread({{66 + t * 0.6, -382 + t}, {92 + t * 0.7, -392 + t}}), 0xFFF6DC, 4);
    });
    it.part(Layer::Collar, "body_upper", [=](Canvas& c) {
        // The part round the neck has the colour of the tail, so the two look like one scarf. It
        // also covers the top of the strap and the base of the neck.
        c.solid(
            blob({{-40, -488}, {-22, -506}, {0, -500}, {26, -506}, {44, -490}, {30, -470}, {-4, -462}, {-32, -470}}),
            0xF2B04A, bold);
    });
    it.loose("bag", "body_hip", {50, -390}, 90, 4);
    // The layer is chosen for its place in the drawing order and not for its name: here it holds a
    // bag and a horn.
    it.part(Layer::Ear, "bag", [=](Canvas& c) {
        c.placed(placedAt({60, -336}, 6), [&] {
            // Each pair is a position and a tilt, so the letters fan out from -10 to 16 degrees.
            // Only the first has to spell out its type; the others take it over. They are drawn
            // before the bag, whose front hides their lower ends and leaves about 28 showing.
            for (const auto& [x, r] : {std::pair{-26.0, -10.0}, {2.0, 6.0}, {24.0, 16.0}})
                c.placed(placedAt({x, -48}, r), [&] {
                    c.solid(box({-20, -26, 40, 34}, 2), 0xFFFBEE, slight);
                    c.line(thread({{-18, -24}, {0, -10, true}, {18, -24}}), 0xC8B898, 1.8);
                    c.fill(circle({0, -9}, 3.6), 0xC84A3A);
                });
            c.solid(box({-50, -46, 104, 84}, 14), hide.lit(0.12), bold);
            c.solid(blob({{-53, -48, true}, {57, -48, true}, {54, -10}, {32, 8}, {2, 14}, {-28, 8}, {-50, -10}}), hide,
                    bold);
            c.solid(circle({2, 8}, 7), brass, slight);
        });
        // the post horn
        const auto tube = [&](const Color& tone, double width) {
            c.line(circle({112, -330}, 26), tone, width);
            c.line(thread({{92, -352}, {112, -304}, {136, -296}}), tone, width);
        };
        // The whole tube is drawn in ink first and then in brass. Doing ring and pipe one after
        // the other would leave an ink line where they cross. 15 against 9 leaves an edge of 3.
        tube(colors::ink, 15), tube(brass, 9);
        // The wide end comes last to cover the blunt end of the tube at (136, -296). Horn and tube
        // are outside the bag's placed frame, so they do not share its tilt.
        c.solid(blob({{126, -304},
                      {144, -300},
                      {162, -312, true},
                      {164, -286},
                      {152, -264, true},
                      {140, -284},
                      {126, -290}}),
                brass, mild);
    });
    longSleeve(it, "inner_arm_",
               {.width = 33,
                .upper = green,
                .lower = green,
                .cuff = brass,
                .hand = [=](Canvas& c, Point at) { // an urgent letter
                    // The letter goes under the hand, which is drawn last. Its seal is at x = -9,
                    // the middle of the envelope from -40 to 22, where the lines of the flap meet.
                    c.placed(placedAt({at.x - 6, at.y + 44}, -20), [&] {
                        c.solid(box({-40, -24, 62, 44}, 3), 0xFFFBEE, mild);
                        c.line(thread({{-38, -22}, {-9, 2, true}, {20, -22}}), 0xC8B898, 2.4);
                        c.solid(circle({-9, 3}, 7.5), 0xC84A3A, slight);
                    });
                    hand(c, at, 0, skin, 1.02);
                }});
    longSleeve(it, "outer_arm_",
               {.width = 33, .upper = green, .lower = green, .cuff = brass, .hand = [=](Canvas& c, Point at) {
                    hand(c, at, 0, skin, 1.02, true);
                }});

    // Eyes, lashes, lips and blush are left at their defaults, so changing BigFace changes him as
    // well.
    bigFace(it, head, {.skin = skin, .iris = 0x5A9A46, .brow = 0xB05E2A, .browWidth = 6.5, .freckles = true},
            softHead());
    it.part(Layer::BackHair, "head", onHead(head, [=](Canvas& c) {
                lock(c,
                     {{10, -50},
                      {60, -50},
                      {84, -24},
                      {74, -4},
                      {90, 18},
                      {76, 34},
                      {80, 56},
                      {58, 60},
                      {44, 76},
                      {26, 62},
                      {6, 40}},
                     orange.dim(0.14), {{{60, -20}, {70, 10}, {60, 40}}});
            }));
    it.part(Layer::Ear, "head", onHead(head, [=](Canvas& c) {
                c.solid(blob({{50, -4}, {62, -10}, {70, 2}, {64, 20}, {52, 24}}), skin, mild);
            }));
    it.part(Layer::Fringe, "head", onHead(head, [=](Canvas& c) {
                // The strands start on tips of the fringe, at (26, -22), (0, -28), (-24, -28) and
                // (50, -14). If a tip moves, move its strand too. The outline is 3.4 here, heavier
                // than the default 2.8.
                lock(c, {{-58, 30},       {-74, 20},        {-66, 2},        {-80, -14},       {-70, -34},
                         {-62, -60},      {-20, -80},       {30, -76},       {62, -52},        {76, -26},
                         {66, -6},        {80, 12},         {70, 30},        {58, 42, true},   {52, 10},
                         {50, -14, true}, {38, -8},         {26, -22, true}, {12, -12},        {0, -28, true},
                         {-12, -14},      {-24, -28, true}, {-36, -10},      {-46, -20, true}, {-50, 6}},
                     orange,
                     {{{26, -22}, {32, -40}, {24, -58}},
                      {{0, -28}, {2, -44}, {-4, -62}},
                      {{-24, -28}, {-28, -42}, {-22, -60}},
                      {{50, -14}, {58, -30}, {52, -46}}},
                     3.4);
                for (const auto& gleam : std::vector<std::vector<Point>>{{{-58, -34}, {-52, -46}, {-40, -54}},
                                                                         {{44, -56}, {54, -46}, {60, -34}}})
                    c.fill(swelling(gleam, 8, 0.5), orange.lit(0.7).faded(0.9));
            }));
    it.part(
        Layer::Hat, "head", onHead(head, [=](Canvas& c) {
            // The hat is stacked from the back: crown, seams, band, peak, badge and feather. The
            // seams stop at -60, just above the band, and the band covers the crown's lower edge.
            c.solid(
                blob({{-70, -36}, {-74, -78}, {-36, -108}, {20, -114}, {66, -90}, {84, -46}, {40, -58}, {-20, -58}}),
                green, bold);
            c.line(thread({{-4, -112}, {0, -84}, {-6, -60}}), green.dim(0.4), 2.6),
                c.line(thread({{40, -106}, {50, -82}, {46, -60}}), green.dim(0.4), 2.6);
            c.solid(blob({{-73, -32}, {-20, -54}, {40, -54}, {86, -38}, {85, -24}, {40, -41}, {-20, -41}, {-70, -19}}),
                    hide, mild);
            // The peak reaches far out on the left alone, the way he is facing.
            c.solid(blob({{-76, -28}, {-50, -46}, {-14, -50}, {-4, -42}, {-44, -30}, {-92, -8}, {-106, -14, true}}),
                    green.dim(0.35), bold);
            c.solid(circle({-22, -80}, 15), brass, mild), c.line(circle({-20, -82}, 5.4), hide.dim(0.2), 3),
                c.fill(polygon({{-23, -76}, {-33, -80}, {-31, -70}}), hide.dim(0.2));
            c.placed(placedAt({62, -62}, 32), [&] {
                c.solid(blob({{-7, 6}, {-15, -30}, {-4, -82, true}, {14, -36}, {7, 6}}), 0xFFF6DC, mild);
                c.line(thread({{0, 4}, {-1, -40}, {-3, -72}}), 0xC59A45, 2.4);
            });
        }));
    sizeHead(it, 1.16);
    it.stance = {{"ffx", 12}, {"nfx", -10}, {"nfr", 10}, {"y", 3},  {"fa", 36},
                 {"fb", 74},  {"fh", 10},   {"na", -30}, {"nb", 60}};
    // The client's 1.15 and 1.05 are cancelled here, so that he looks as drawn. The list adds the
    // two joints that this figure has drawings on beyond the common ones; a new joint that the
    // client sizes must be added to it.
    undoBody(it, 1.15, 1.05, {"neck", "back_part_2"});
    return nearer(std::move(it), 1.13, 70);
}

// Follows the same order as the others. His coat is in three parts: the back and the front panels
// share one loose joint and swing together, while the top stays with the chest.
Puppet horun() {
    Puppet it;
    const Point head{-6, -470};
    bodyJoints(it, {408, 374, 306, 262, 142, 22, 42, 19, 66, 60});
    const Color skin = 0xFCDFC4, brown = 0x7A4E3A, coat = 0xB89468, vest = 0x4E7A6A;
    longLegs(it, 38, 0x4E5468, 0x6A4632, 70);
    it.loose("coat", "body_hip", {0, -304}, 130, 4);
    it.part(Layer::Cloak, "coat", [=](Canvas& c) {
        // The inside of the coat's back, seen between the front panels. It is much darker than
        // they are, to give depth.
        c.solid(blob({{-44, -320},
                      {44, -320},
                      {80, -220},
                      {98, -140, true},
                      {40, -132},
                      {-40, -132},
                      {-96, -140, true},
                      {-78, -220}}),
                coat.dim(0.4), bold);
    });
    it.part(Layer::Hips, "body_hip", [=](Canvas& c) {
        c.solid(blob({{-40, -312}, {40, -312}, {46, -262}, {40, -232}, {0, -226}, {-40, -232}, {-46, -262}}), 0x4E5468,
                bold);
    });
    it.part(Layer::Hips, "coat", [=](Canvas& c) {
        for (const double side : {-1.0, 1.0}) {
            // One panel, mirrored by side. The inner edge also has -4, which moves the opening
            // left of the middle, as the body is turned: it lies between -24 and 16 at the top and
            // between -40 and 32 at the hem.
            const Shape panel = blob({{side * 42, -330, true},
                                      {side * 62, -270},
                                      {side * 88, -190},
                                      {side * 102, -138, true},
                                      {side * 66, -130},
                                      {side * 36 - 4, -134, true},
                                      {side * 30 - 4, -220},
                                      {side * 20 - 4, -330, true}});
            c.solid(panel, coat, bold);
            c.solid(box({side * 56 - 17, -236, 36, 36}, 6), coat.dim(0.1), mild); // notes, and notes on the notes
            // The papers stand 16 to 20 above the pocket, whose top is at -236, and reach 4 into
            // it so that they do not float.
            c.solid(
                polygon(
                    {{side * 56 - 12, -252}, {side * 56 + 8, -256}, {side * 56 + 12, -232}, {side * 56 - 10, -232}}),
                0xFFFBEE, slight);
        }
    });
    it.part(Layer::Collar, "neck", [=](Canvas& c) {
        c.solid(blob({{-18, -432}, {10, -432}, {12, -394}, {-22, -394}}), skin.dim(0.12), mild);
    });
    it.part(Layer::Chest, "body_upper", [=](Canvas& c) {
        const Shape body = blob({{-26, -402},
                                 {0, -398},
                                 {24, -402},
                                 {46, -390},
                                 {50, -360},
                                 {44, -300},
                                 {0, -290},
                                 {-46, -300},
                                 {-56, -358},
                                 {-48, -390}});
        c.solid(body, coat, bold);
        c.within(body, [&] {
            // The waistcoat is taller than the body at both ends and is trimmed by within. The
            // shirt's point is laid over it and narrows to -364, above the first button at -350.
            c.fill(blob({{-36, -420, true}, {24, -420, true}, {16, -286, true}, {-28, -286, true}}), vest);
            c.fill(blob({{-28, -410, true}, {14, -410, true}, {-8, -364, true}}), 0xFFFCF2);
        });
        for (int i = 0; i < 3; ++i) c.fill(circle({-8, -350 + i * 18.0}, 3.4), brass);
        // The waistcoat was painted across the outline at the top and bottom, so the outline is
        // drawn again before the neckerchief and the edges of the coat.
        c.line(body, colors::ink, 3.4);
        c.solid(blob({{-26, -396}, {-8, -390}, {10, -396}, {10, -380}, {-8, -387}, {-26, -380}}), 0xC85A48, slight);
        // These lines follow the two sides of the waistcoat and make them look like the open edges
        // of the coat. They have to move along with it.
        c.line(thread({{22, -390}, {18, -340}, {16, -292}}), coat.dim(0.4), 3),
            c.line(thread({{-36, -390}, {-31, -340}, {-30, -292}}), coat.dim(0.4), 3);
    });
    const std::vector<Color> leads = {0xE8B84A, 0xC84A3A, 0x4A8AC0, 0x5AA05A};
    // A fan of pencils for either hand. The colours are copied into this lambda, and it is copied
    // in turn into the functions that draw the hands.
    const auto pencils = [=](Canvas& c, Point at) {
        for (std::size_t i = 0; i < leads.size(); ++i)
            c.placed(placedAt({at.x - 18 + static_cast<double>(i) * 12, at.y}, 34 - static_cast<double>(i) * 23), [&] {
                c.solid(box({-4, -6, 8, 44}, 1), leads[i], slight);
                c.solid(polygon({{-4, 38}, {4, 38}, {0, 51}}), 0xF6E0B8, slight);
                // The point is 1.4 to each side at 46, where the wood is about 1.5, so it stays
                // just inside the sharpened end.
                c.fill(polygon({{-1.4, 46}, {1.4, 46}, {0, 51}}), colors::ink);
            });
    };
    longSleeve(
        it, "inner_arm_",
        {.width = 36,
         .upper = coat,
         .lower = coat,
         .cuff = coat.lit(0.3),
         .hand =
             [=](Canvas& c, Point at) { // his ear trumpet
                 // Pencils first, then the trumpet, then the hand, so that the fingers lie over
                 // both.
                 pencils(c, at);
                 c.placed(placedAt({at.x - 4, at.y + 26}), [&] {
                     const Shape horn = blob({{26, -6},
                                              {-10, -8},
                                              {-34, -16},
                                              {-52, -38},
                                              {-54, -66},
                                              {-84, -92, true},
                                              {-46, -98},
                                              {-8, -84, true},
                                              {-32, -62},
                                              {-30, -40},
                                              {-16, -18},
                                              {26, 6}});
                     c.solid(horn, 0xD8BC8A, bold);
                     c.within(horn, [&] {
                         // Rings across the trumpet, higher and shorter each time: the first goes
                         // from (-20, -30) to (-60, -20), the fifth from (-52, -86) to (-60, -84).
                         // They are not fitted to the outline, so they need within.
                         for (int i = 0; i < 5; ++i)
                             c.line(thread({{-20.0 - i * 8, -30.0 - i * 14}, {-60, -20.0 - i * 16}}), 0x9A7A50, 3);
                     });
                     // The dark oval closes the wide end and hides the top of the outline and the
                     // last rings, so it has to follow them.
                     c.fill(oval({-82, -104, 74, 20}), 0x6A4A34), c.line(oval({-82, -104, 74, 20}), colors::ink, 3);
                     c.solid(circle({28, 0}, 8), brass, slight);
                 });
                 hand(c, at, 0, skin, 0.95);
             },
         .flare = 1.3});
    longSleeve(it, "outer_arm_",
               {.width = 36,
                .upper = coat,
                .lower = coat,
                .cuff = coat.lit(0.3),
                .hand =
                    [=](Canvas& c, Point at) {
                        pencils(c, at);
                        hand(c, at, 0, skin, 0.95, true);
                    },
                .flare = 1.3});

    // The eyes lie between bronzo's and the default in size. The glasses below are fitted to these
    // two rectangles.
    bigFace(it, head,
            {.skin = skin,
             .iris = 0x7A5A3A,
             .brow = 0x5A3A2A,
             .far = {-47, -4, 23, 34},
             .near = {0, -5, 32, 36},
             .lashes = 0,
             .browWidth = 7},
            softHead());
    it.part(Layer::BackHair, "head", onHead(head, [=](Canvas& c) {
                lock(c,
                     {{10, -50},
                      {66, -44},
                      {84, -10},
                      {96, 4, true},
                      {80, 14},
                      {84, 36, true},
                      {64, 34},
                      {56, 52, true},
                      {36, 40},
                      {10, 20}},
                     brown.dim(0.2));
            }));
    it.part(Layer::Ear, "head", onHead(head, [=](Canvas& c) {
                c.solid(blob({{50, -6}, {64, -14}, {74, 0}, {67, 20}, {52, 24}}), skin, mild);
            }));
    it.part(Layer::Fringe, "head", onHead(head, [=](Canvas& c) {
                // As with korie, the strands begin on tips of the fringe, such as (24, -34) and
                // (-6, -40), and have to move with them.
                lock(c, {{-58, 8, true},   {-76, -10, true}, {-66, -26},       {-82, -48, true}, {-58, -56},
                         {-56, -84, true}, {-28, -78},       {-6, -102, true}, {10, -84},        {42, -100, true},
                         {46, -74},        {80, -70, true},  {68, -44},        {88, -20, true},  {70, -12},
                         {68, 14},         {58, 28, true},   {52, 2},          {48, -26, true},  {36, -14},
                         {24, -34, true},  {10, -20},        {-6, -40, true},  {-20, -18},       {-32, -36, true},
                         {-44, -12}},
                     brown,
                     {{{24, -34}, {30, -50}, {24, -70}},
                      {{-6, -40}, {-6, -56}, {0, -76}},
                      {{-32, -36}, {-36, -50}, {-30, -66}},
                      {{48, -26}, {56, -40}, {52, -58}}},
                     3.4);
                for (const auto& gleam : std::vector<std::vector<Point>>{{{-54, -40}, {-46, -54}, {-32, -62}},
                                                                         {{-18, -68}, {-4, -72}, {8, -72}},
                                                                         {{26, -72}, {42, -64}, {52, -52}}})
                    c.fill(swelling(gleam, 7, 0.5), brown.lit(0.5).faded(0.8));
            }));
    it.part(Layer::Hat, "head", onHead(head, [=](Canvas& c) { // round glasses, always a little crooked
                c.placed(placedAt({0, 0}, 3), [&] {
                    // The lenses leave at least 5 round the eyes given to bigFace: the far eye
                    // spans -47 to -24 and its lens -55 to -19. Move an eye and its lens must
                    // follow.
                    for (const Rect r : {Rect{-55, -10, 36, 46}, Rect{-6, -12, 46, 48}}) {
                        c.fill(oval(r), Color(0xDFF6FF, 0.12));
                        // Ink of 6.4 under brass of 3 leaves a dark edge of 1.7 on both sides of
                        // the rim. The tint beneath is nearly clear, so the eyes still show.
                        c.line(oval(r), colors::ink, 6.4), c.line(oval(r), brass, 3);
                        // The gleam is given in fractions of the lens, so it sits alike in both
                        // sizes. In the far lens its first point is at (-47.8, 6.6).
                        c.fill(blob({{r.x + r.width * 0.2, r.y + r.height * 0.36},
                                     {r.x + r.width * 0.34, r.y + r.height * 0.12},
                                     {r.x + r.width * 0.5, r.y + r.height * 0.1},
                                     {r.x + r.width * 0.3, r.y + r.height * 0.42}}),
                               colors::white.faded(0.55));
                    }
                    // The bridge joins the lenses from -19 to -6, and the side piece starts at 40,
                    // the near lens's right edge. These are fixed numbers and do not follow the
                    // rectangles above.
                    c.line(thread({{-19, 8}, {-12, 4}, {-6, 8}}), colors::ink, 5.4),
                        c.line(thread({{40, 4}, {60, 0}}), colors::ink, 5.4),
                        c.line(thread({{40, 4}, {60, 0}}), brass, 2.4);
                });
            }));
    sizeHead(it, 1.12);
    it.stance = {{"ffx", 6}, {"nfx", -6}, {"y", 3}, {"fa", 26}, {"fb", 70}, {"fh", -20}, {"na", -8}, {"nb", 44}};
    // He is the smallest of the three as drawn, with his head at -470, and he is still the
    // smallest after enlarging by 1.1.
    return nearer(std::move(it), 1.1, 40);
}

} // namespace sample::figures
