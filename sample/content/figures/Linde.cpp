/*
 * Builds one figure as a puppet: joints come first, then drawing lambdas, each tied to a layer and
 * to the joint that moves it, and last the standing pose and the size. Joint positions are copied
 * into the lambdas while building, so the joints must be laid out before arms and legs are added.
 * Hair, skirt, coat, ribbon and book hang on loose joints of their own, which the pendulum step in
 * Motion.cpp swings. The soles stand at y 0, heights are negative, and the toes point to smaller
 * x.
 */
#include "sample/content/figures/StoryParts.h"

namespace sample::figures {

namespace {

constexpr Color straw = 0xF0CE7E, indigo = 0x34457E, cream = 0xF6EBD0, skin = 0xFDE2CA, brass = 0xD8AC50;

// A sleeve like a bell; the hand is its clapper.
void bellSleeve(Puppet& it, const std::string& side, double handTurn, bool points) {
    // The far arm's joints begin with "inner_", so the first letter is enough to choose the
    // layers.
    const bool far = side[0] == 'i';
    const Point a = it.at(side + "upper"), b = it.at(side + "lower"), d = it.at(side + "hand");
    // The hand takes the tool layer and the bell takes the hand layer, so that the wrist vanishes
    // into the sleeve while the lining stays behind the fingers.
    const Layer back = far ? Layer::FarArm : Layer::NearArm, middle = far ? Layer::FarTool : Layer::NearTool,
                front = far ? Layer::FarHand : Layer::NearHand;
    const double low = d.y + 2;
    it.part(back, side + "upper", [=](Canvas& c) { upperSleeve(c, a, b, 35, indigo); });
    // The lining hangs on the lower arm like the bell itself, not on the hand, so a turn of the
    // wrist leaves the mouth of the sleeve still.
    it.part(back, side + "lower", [=](Canvas& c) { c.solid(oval({d.x - 37, low - 13, 74, 24}), 0xB89A6A, mild); });
    it.part(middle, side + "hand", [=](Canvas& c) {
        points ? pointingHand(c, {d.x, d.y - 6}, handTurn, skin, 1.05, !far)
               : hand(c, {d.x, d.y - 6}, handTurn, skin, 1.05, !far);
    });
    it.part(front, side + "lower", [=](Canvas& c) {
        std::vector<Knot> sides = {{b.x - 15.5, b.y, true},   {b.x - 18, b.y + 24},      {d.x - 27, low - 26},
                                   {d.x - 41, low - 2, true}, {d.x - 20, low + 7},       {d.x, low + 9},
                                   {d.x + 20, low + 7},       {d.x + 41, low - 2, true}, {d.x + 27, low - 26},
                                   {b.x + 18, b.y + 24},      {b.x + 15.5, b.y, true}};
        // The edge is taken before the top knot is added. It stays open at the elbow, so no ink
        // line cuts across the arm there.
        const Shape edge = thread(sides);
        sides.push_back({b.x, b.y - 13});
        const Shape sleeve = blob(sides);
        // No outline here, because the trim would be painted over it; the open edge is inked last
        // instead.
        c.solid(sleeve, indigo, {.outline = 0, .soft = 14, .shadow = 0.32, .light = 0.28});
        c.within(sleeve, [&] {
            c.line(thread({{d.x - 46, low - 10}, {d.x, low + 1}, {d.x + 46, low - 10}}), brass, 8);
            c.line(thread({{d.x - 46, low - 20}, {d.x, low - 9}, {d.x + 46, low - 20}}), brass.faded(0.8), 2.4);
            c.fill(swelling({{b.x + 4, b.y + 8}, {d.x + 10, d.y - 32}, {d.x + 16, low}}, 5, 0.7), indigo.dim(0.4));
        });
        c.line(edge, colors::ink, 3.4);
    });
}

} // namespace

Puppet linde() {
    Puppet it;
    // Face, ear and fringe are placed around this point. The back hair and the nape use figure
    // coordinates, so they have to be shifted by hand if it changes.
    const Point head{-6, -600};
    bodyJoints(it, {534, 498, 412, 356, 190, 26, 47, 21, 80, 74});

    // The knot at the back, with a quill that she keeps looking for.
    it.loose("back_hair", "head", {44, -632}, 90, 6);
    it.part(Layer::BackHair, "back_hair", [](Canvas& c) {
        // The quill is drawn before the knot, whose hair then hides its lower end. Both are in one
        // part, so they swing together.
        c.placed(placedAt({66, -664}, 38), [&] {
            c.solid(blob({{-7, 30}, {-13, -10}, {-10, -44}, {4, -76, true}, {13, -40}, {10, -8}, {5, 30}}), 0xFFFBF0,
                    mild);
            c.line(thread({{-1, 36}, {0, -10}, {3, -66}}), 0xB89A6A, 2.4);
        });
        lock(c, {{40, -690}, {70, -704}, {100, -690}, {108, -660}, {94, -632}, {64, -622}, {40, -640}}, straw.dim(0.07),
             {{{50, -640}, {60, -672}, {88, -688}},
              {{62, -632}, {84, -650}, {98, -676}},
              {{48, -660}, {58, -684}, {76, -696}}},
             3.2);
        lock(c, {{92, -648}, {108, -640}, {114, -622}, {106, -600, true}, {100, -622}, {88, -634}}, straw.dim(0.1));
        lock(c, {{56, -630}, {70, -616}, {72, -594}, {62, -574, true}, {60, -600}, {48, -622}}, straw.dim(0.1));
    });
    it.loose("nape", "head", {20, -580}, 80, 3);
    it.part(Layer::BackHair, "nape", [](Canvas& c) {
        lock(c,
             {{-30, -600},
              {30, -620},
              {62, -590},
              {64, -540},
              {72, -500, true},
              {52, -516},
              {44, -492, true},
              {28, -520},
              {10, -500, true},
              {0, -530}},
             straw.dim(0.2), {{{36, -590}, {48, -550}, {46, -510}}, {{16, -580}, {26, -550}, {24, -520}}});
    });

    // Boots and stockings.
    for (const std::string leg : {"inner_leg_", "outer_leg_"}) {
        const Layer layer = leg[0] == 'i' ? Layer::FarLeg : Layer::NearLeg;
        const Point a = it.at(leg + "upper"), b = it.at(leg + "lower"), d = it.at(leg + "foot");
        // The stocking narrows from 42 to 36 here and from 36 to 30 below the knee, so the two
        // pieces match at the joint.
        it.part(layer, leg + "upper", [=](Canvas& c) { limb(c, a, b, 42, 36, 0x4A3A52, bold); });
        it.part(layer, leg + "lower", [=](Canvas& c) {
            limb(c, b, d, 36, 30, 0x4A3A52, bold);
            // The shaft follows the foot joint sideways but has fixed heights above the ground. It
            // ends at -20 and the foot begins at -38, and this overlap of 18 keeps the ankle
            // closed when the foot turns.
            c.solid(blob({{d.x - 24, -126, true},
                          {d.x, -120},
                          {d.x + 24, -126, true},
                          {d.x + 20, -60},
                          {d.x + 20, -20},
                          {d.x - 18, -20},
                          {d.x - 18, -60}}),
                    0x8A5A38, bold);
            // Laces start at -106, -86, -66 and -46. The .0 matters: a plain int expression would
            // be a narrowing conversion inside the braces.
            for (int i = 0; i < 4; ++i)
                c.line(thread({{d.x - 12, -106.0 + i * 20}, {d.x + 6, -100.0 + i * 20}}), 0xF0D8A8, 3);
        });
        it.part(layer, leg + "foot", [=](Canvas& c) {
            c.solid(blob({{d.x + 20, -34},
                          {d.x + 25, -8},
                          {d.x + 20, 0, true},
                          {d.x - 38, 0, true},
                          {d.x - 46, -12},
                          {d.x - 30, -26},
                          {d.x - 16, -38}}),
                    0x8A5A38, bold);
        });
    }

    // The skirt, then the coat over it, open in front.
    it.loose("skirt", "body_hip", {0, -400}, 200, 5);
    it.part(Layer::Hips, "skirt", [](Canvas& c) {
        const Shape skirt = blob({{-40, -410, true},
                                  {40, -410, true},
                                  {66, -330},
                                  {84, -236},
                                  {94, -206, true},
                                  {50, -196},
                                  {0, -192},
                                  {-50, -196},
                                  {-96, -206, true},
                                  {-84, -240},
                                  {-62, -330}});
        c.solid(skirt, cream, bold);
        c.within(skirt, [&] {
            // The folds fan out from the waist: the one for x = -52 passes through about -21, -47
            // and -58 on its way down.
            for (const double x : {-52.0, -22.0, 8.0, 40.0})
                c.fill(swelling({{x * 0.4, -396}, {x * 0.9, -290}, {x * 1.12, -190}}, 6, 0.75), 0xD8C49A);
            c.line(thread({{-110, -222}, {0, -208}, {110, -222}}), indigo.lit(0.25), 5);
        });
        // Inked last, since the folds and the band lie over the first outline.
        c.line(skirt, colors::ink, 3.4);
    });
    it.loose("coat", "body_hip", {0, -408}, 240, 4);
    // The inside of the back shares its loose joint with the front panels, so the coat swings as
    // one. It ends at -140, some 50 below the skirt, and shows there as a dark lining.
    it.part(Layer::Cloak, "coat", [](Canvas& c) {
        c.solid(blob({{-44, -420},
                      {44, -420},
                      {90, -300},
                      {122, -170},
                      {126, -148, true},
                      {60, -140},
                      {-60, -140},
                      {-122, -148, true},
                      {-116, -176},
                      {-84, -300}}),
                indigo.dim(0.45), bold);
    });
    it.part(Layer::Hips, "coat", [](Canvas& c) {
        for (const double side : {-1.0, 1.0}) {
            // The opening is off centre. With these offsets it runs from -18 to about 11 at the
            // waist and from -74 to 62 at the hem, while the outer edges mirror each other.
            const double in = side < 0 ? -30 : 18;
            const Shape panel = blob({{side * 42, -424, true},
                                      {side * 60, -360},
                                      {side * 92, -262},
                                      {side * 122, -172},
                                      {side * 132, -146, true},
                                      {side * 102, -136},
                                      {in + side * 44, -140, true},
                                      {in + side * 22, -250},
                                      {in + side * 2, -360},
                                      {in * 0.6, -424, true}});
            c.solid(panel, indigo, bold);
            c.within(panel, [&] {
                c.line(thread({{side * 140, -160}, {side * 100, -151}, {in + side * 36, -154}}), brass, 9);
                // These are the panel's four inner knots in reverse order. Change them together,
                // or the brass leaves the edge.
                c.line(
                    thread({{in * 0.6, -424}, {in + side * 2, -360}, {in + side * 22, -250}, {in + side * 44, -140}}),
                    brass, 7);
                c.fill(swelling({{side * 46, -400}, {side * 74, -290}, {side * 98, -150}}, 8, 0.75), indigo.dim(0.4));
            });
            c.line(panel, colors::ink, 3.4);
        }
    });

    it.part(Layer::Collar, "neck", [](Canvas& c) {
        c.solid(blob({{-22, -556}, {12, -556}, {14, -520}, {18, -500}, {-28, -500}, {-22, -520}}), skin.dim(0.12),
                mild);
    });
    it.part(Layer::Chest, "body_upper", [](Canvas& c) {
        const Shape bodice = blob({{-30, -526},
                                   {0, -522},
                                   {28, -526},
                                   {52, -512},
                                   {55, -480},
                                   {42, -440},
                                   {42, -404},
                                   {0, -398},
                                   {-44, -404},
                                   {-46, -440},
                                   {-60, -478},
                                   {-54, -512}});
        c.solid(bodice, indigo, bold);
        c.within(bodice, [&] { // blouse between the lapels
            c.fill(
                blob(
                    {{-40, -540, true}, {28, -540, true}, {12, -470}, {2, -396, true}, {-30, -396, true}, {-34, -460}}),
                0xFFFCF2);
            for (const double y : {-452.0, -432.0, -412.0}) c.fill(circle({-14, y}, 3), brass);
            // The brass follows the sides of the blouse, one or two units further out, and covers
            // the seam. Move it with the blouse.
            c.line(thread({{30, -540}, {13, -470}, {3, -396}}), brass, 6),
                c.line(thread({{-42, -540}, {-35, -460}, {-31, -396}}), brass, 6);
        });
        c.line(bodice, colors::ink, 3.4);
        // The belt comes after the ink because it has to cover the line at the waist.
        c.solid(blob({{-46, -412}, {0, -404}, {44, -412}, {45, -396}, {0, -388}, {-47, -396}}), 0x8A5A38, mild);
    });
    it.loose("bast_normal", "body_upper", {-10, -500}, 30, 5); // a ribbon and the smallest bell of the tower
    it.part(Layer::Collar, "bast_normal", [](Canvas& c) {
        for (const double side : {-1.0, 1.0})
            c.solid(blob({{-10, -498},
                          {-10 + side * 16, -512},
                          {-10 + side * 33, -506},
                          {-10 + side * 31, -486},
                          {-10 + side * 14, -488}}),
                    0xC85A48, mild);
        for (const double side : {-1.0, 1.0})
            c.solid(blob({{-13, -494, true},
                          {-7, -494, true},
                          {-8 + side * 12, -462},
                          {-10 + side * 18, -448, true},
                          {-14 + side * 10, -454}}),
                    0xB84A3C, slight);
        // The clapper goes first here: the bell reaches down to -479 and leaves only its lowest
        // part, to -476, in view.
        c.solid(circle({-10, -480}, 4), brass.dim(0.25), slight);
        c.solid(bell({-20, -500, 20, 21}), brass, slight);
    });
    it.part(Layer::Collar, "body_upper", [](Canvas& c) {
        c.solid(blob({{-34, -528, true}, {-14, -506, true}, {-32, -490, true}, {-52, -512}}), 0xFFFCF2, slight);
        c.solid(blob({{24, -528, true}, {-6, -506, true}, {14, -488, true}, {40, -510}}), 0xFFFCF2, slight);
    });

    // The record book, the third one, on a strap across her.
    it.part(Layer::Ear, "body_upper", [](Canvas& c) {
        const std::vector<Knot> strap = {{-46, -516}, {-16, -462}, {28, -410}, {52, -388}};
        // One path in three widths: the ink shows 3 on either side of the leather, and the thin
        // stroke is its shine.
        c.line(thread(strap), colors::ink, 17), c.line(thread(strap), 0x9A6840, 11), c.line(thread(strap), 0xC8945C, 2);
    });
    // The book hangs from the hip while the strap moves with the chest. The strap ends at -388, a
    // little below this joint at -398, so the two still overlap when the body bends.
    it.loose("book", "body_hip", {52, -398}, 110, 5);
    it.part(Layer::Ear, "book", [](Canvas& c) {
        c.placed(placedAt({58, -318}, 9), [&] {
            c.solid(box({-54, -74, 118, 156}, 8), 0x7A4A30, bold);
            c.solid(box({-50, -68, 110, 144}, 4), 0xF6E8C8, slight);
            // These page edges lie between 48, where the front cover ends, and 60, where the pages
            // end. A wider front cover would hide them.
            for (const double x : {50.0, 54.0, 58.0}) c.line(thread({{x, -64}, {x, 72}}), 0xCDB88C, 1.4);
            c.solid(box({-60, -78, 108, 156}, 9), 0x9C5A3A, bold);
            c.line(box({-50, -68, 88, 136}, 5), brass, 2.6);
            // The corners are 24 wide on a cover that ends at 48 and 78, which gives the 24 and 54
            // here. A cover of another size needs new ones.
            for (const Point at : {Point{-60, -78}, Point{24, -78}, Point{-60, 54}, Point{24, 54}})
                c.solid(box({at.x, at.y, 24, 24}, 7), brass, mild);
            c.solid(circle({-6, -2}, 29), 0x7A4A30, mild), c.solid(bell({-21, -22, 30, 31}), brass, mild),
                c.solid(circle({-6, 13}, 5), brass, slight);
            // The markers start at 78, the cover's lower edge. Only the first entry names
            // std::pair, because the type of the list is deduced from it.
            for (const auto& [x, tone] : {std::pair{-30.0, Color(0xC85A48)}, {-14.0, Color(0x5F9C86)}})
                c.solid(
                    blob({{x - 4, 78, true}, {x + 4, 78, true}, {x + 5, 104, true}, {x, 98, true}, {x - 5, 104, true}}),
                    tone, slight);
        });
    });

    bellSleeve(it, "inner_arm_", 0, true);
    bellSleeve(it, "outer_arm_", 8, false);

    bigFace(it, head, {.skin = skin, .iris = 0x4A78C0, .brow = 0xB88A44}, softHead());
    it.part(Layer::Ear, "head", [=](Canvas& c) {
        // The fringe uses the same placement, so ear and hair keep their fit when the head point
        // moves.
        c.placed(placedAt(head), [&] {
            c.solid(blob({{50, -4}, {62, -10}, {70, 2}, {64, 20}, {52, 24}}), skin, mild);
            c.line(thread({{57, 2}, {63, 4}, {59, 14}}), skin.dim(0.45), 2);
        });
    });
    it.part(Layer::Fringe, "head", [=](Canvas& c) {
        c.placed(placedAt(head), [&] {
            // The cap of hair, then locks that have worked loose.
            lock(c,
                 {{-58, 8, true},
                  {-70, -22},
                  {-60, -62},
                  {-28, -88},
                  {8, -94},
                  {44, -82},
                  {68, -50},
                  {70, -10},
                  {60, 26, true},
                  {54, -6},
                  {38, -34},
                  {14, -50},
                  {-10, -46},
                  {-38, -30},
                  {-52, -10}},
                 straw,
                 {{{20, -50}, {40, -58}, {56, -40}},
                  {{24, -52}, {46, -70}, {62, -44}},
                  {{10, -52}, {10, -70}, {24, -86}}},
                 3.4);
            lock(c,
                 {{14, -62},
                  {2, -84},
                  {-34, -82},
                  {-60, -52},
                  {-66, -14},
                  {-62, 24, true},
                  {-52, 6},
                  {-44, -14},
                  {-20, -36}},
                 straw, {{{4, -70}, {-36, -56}, {-54, -14}}, {{2, -64}, {-28, -48}, {-46, -18}}});
            // This lock and the next are lighter by 0.1 and 0.16, so that they stand out from the
            // hair they overlap.
            lock(c, {{16, -64}, {2, -76}, {-24, -60}, {-38, -30}, {-34, -2, true}, {-22, -20}, {-2, -36}, {14, -46}},
                 straw.lit(0.1), {{{8, -64}, {-14, -50}, {-28, -18}}});
            lock(c, {{12, -66}, {-2, -56}, {-10, -34}, {-2, -10, true}, {8, -28}, {22, -42}, {24, -58}},
                 straw.lit(0.16), {{{12, -58}, {2, -42}, {0, -20}}});
            lock(c,
                 {{14, -70},
                  {36, -66},
                  {54, -44},
                  {61, -10},
                  {60, 34},
                  {66, 62, true},
                  {50, 46},
                  {46, 12},
                  {40, -20},
                  {26, -42}},
                 straw, {{{24, -60}, {48, -30}, {54, 30}}, {{30, -58}, {54, -26}, {60, 40}}});
            for (const auto& gleam : std::vector<std::vector<Point>>{{{-54, -40}, {-44, -58}, {-28, -69}},
                                                                     {{-20, -72}, {-8, -76}, {2, -76}},
                                                                     {{24, -78}, {40, -70}, {52, -55}}})
                c.fill(swelling(gleam, 8, 0.5), straw.lit(0.75).faded(0.9));
            // The ink goes one knot further than the hair, which gives the curl a dark tip. The
            // hair starts two units lower, so it opens into the cap without a line between.
            c.line(thread({{4, -92}, {-6, -108}, {6, -118}, {0, -112}}), colors::ink, 6),
                c.line(thread({{4, -90}, {-6, -108}, {6, -118}}), straw, 3); // one always stands up
        });
    });

    sizeHead(it, 1.16);
    // Player adds these values to a motion's own, so a script that gives fa 10 turns the far upper
    // arm to 32, not to 10.
    it.stance = {{"ffx", 4}, {"nfx", -4}, {"y", 3},   {"fa", 22}, {"fb", 96},
                 {"fh", 40}, {"na", 10},  {"nb", 34}, {"nh", 10}};
    undoBody(it, 0.9, 0.9, {"neck", "bast_normal", "back_hair"});
    return nearer(std::move(it), 1.13, 74);
}

} // namespace sample::figures
