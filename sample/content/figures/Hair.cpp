/*
 * Builds hairstyles and headwear by hanging draw callbacks on a puppet's head. A style typically
 * puts its front hair through fringe, which draws on the "head" bone, and its hanging hair through
 * tail, which first makes a joint and then draws on it; ears, hats and ornaments go straight to
 * onHead on other layers. Outlines are in head coordinates, with y growing downward. The callbacks
 * run later, so they copy the colours, grade and points they need instead of keeping the Person.
 * In several styles the grade lengthens the hair or adds ornaments.
 */
#include "sample/content/figures/Body.h"

namespace sample::figures {

namespace {

using Strands = std::vector<std::vector<Point>>;

// Callers pass knots and strands as braced temporaries that die when the call ends. The [=]
// capture copies the vectors themselves, not the references, so the callback still owns its points
// when it runs. Capturing by reference would leave it reading freed memory.
void fringe(Puppet& it, const Person& p, const std::vector<Knot>& knots, const Strands& strands,
            const Strands& shine = crown) {
    onHead(it, p, Layer::Fringe, "head",
           [=, color = p.hair](Canvas& c) { hair(c, blob(knots), color, strands, shine); });
}

// Hair that hangs behind, on a joint of its own.
void tail(Puppet& it, const Person& p, Point from, double reach, const std::vector<Knot>& knots, const Strands& strands,
          const std::string& bone = "back_hair", Layer layer = Layer::BackHair) {
    // The joint must carry the same name as the bone given to onHead below, or the hair would not
    // hang from it. The start point goes through headPlace because loose is not given head
    // coordinates, while the knots stay in them. The colour is dimmed by 0.08, so hanging hair
    // reads slightly darker than the fringe.
    it.loose(bone, "head", headPlace(p) * from, reach);
    onHead(it, p, layer, bone, [=, color = p.hair.dim(0.08)](Canvas& c) { hair(c, blob(knots), color, strands); });
}

} // namespace

// Grade 0 gets hair alone, grade 1 adds the headband, and from grade 2 the bell joins it. The mass
// behind is dimmed by 0.3 and drawn as a plain solid without strands, which sets it back from the
// bright spikes in front.
void spikyHair(Puppet& it, const Person& p) {
    onHead(it, p, Layer::BackHair, "head", [color = p.hair.dim(0.3)](Canvas& c) {
        c.solid(blob({{10, 0}, {46, -6}, {56, 6, true}, {45, 8}, {50, 20, true}, {38, 17}, {38, 29, true}, {24, 20}}),
                color, fine());
    });
    // The four strands start exactly on notches of the lower edge, such as {15, -18} between the
    // lock tips {25, 6} and {7, -5}. Move a notch and its strand has to move with it, or the line
    // will start in mid-lock or outside the hair.
    fringe(it, p, {{-36, 13, true},  {-41, -4},  {-49, -13, true}, {-42, -22},      {-45, -36, true}, {-31, -38},
                   {-27, -53, true}, {-11, -47}, {0, -62, true},   {12, -50},       {29, -59, true},  {30, -42},
                   {51, -43, true},  {43, -27},  {59, -18, true},  {44, -10},       {50, 5, true},    {40, 5},
                   {38, 22, true},   {32, 10},   {30, -5, true},   {25, 6, true},   {18, -5},         {15, -18, true},
                   {7, -5, true},    {-1, -10},  {-5, -21, true},  {-12, -6, true}, {-19, -12},       {-22, -21, true},
                   {-29, -5, true},  {-33, -3}},
           {{{15, -18}, {17, -28}, {14, -40}},
            {{-5, -21}, {-6, -31}, {-2, -43}},
            {{-22, -21}, {-24, -28}, {-20, -38}},
            {{30, -5}, {34, -16}, {31, -30}}});
    // Leaving here means that no headband part is registered at all for grade 0, rather than one
    // that draws nothing.
    if (p.grade < 1) return;
    onHead(it, p, Layer::Hat, "head",
           [trim = p.trim, grade = p.grade](Canvas& c) { // a headband, later a bell keeper's circlet
               c.solid(blob({{-40, -15},
                             {-24, -23},
                             {0, -27},
                             {24, -24},
                             {42, -16},
                             {41, -9},
                             {24, -17},
                             {0, -20},
                             {-24, -16},
                             {-39, -8}}),
                       trim, thin);
               if (grade > 1) littleBell(c, {-9, -33}, 12, 0xFFD873);
           });
}

void singedHair(Puppet& it, const Person& p) {
    fringe(it, p, {{-36, 8, true}, {-42, -8},        {-40, -30},      {-24, -46},       {-8, -50},      {-4, -60, true},
                   {6, -51},       {26, -46},        {40, -30},       {43, -8},         {40, 10},       {36, 20, true},
                   {31, 8},        {30, -8, true},   {22, -2, true},  {18, -12, true},  {9, -3, true},  {3, -14, true},
                   {-6, -5, true}, {-11, -16, true}, {-20, -5, true}, {-24, -14, true}, {-31, -4, true}},
           {{{18, -12}, {20, -26}, {16, -40}}, {{-11, -16}, {-10, -28}, {-6, -42}}});
    onHead(it, p, Layer::Fringe, "head", [](Canvas& c) {
        // The last eight knots repeat the fringe's own lower edge, from {22, -2} to {-24, -14}, so
        // that the scorching ends where the hair does. Change those points in both lists together.
        const Shape burnt = blob({{-34, -3, true},
                                  {-28, -18},
                                  {-8, -24},
                                  {14, -20},
                                  {26, -10},
                                  {22, -2, true},
                                  {18, -12, true},
                                  {9, -3, true},
                                  {3, -14, true},
                                  {-6, -5, true},
                                  {-11, -16, true},
                                  {-20, -5, true},
                                  {-24, -14, true}});
        // Both stops share one colour and differ in opacity alone, so the char fades in without a
        // visible upper border: clear at y -26, about 0.43 at -17, and 0.85 from -8 down to the
        // tips.
        c.fill(burnt, Paint::linear({0, -26}, {0, -8}, {{0, Color(0x241A1E, 0)}, {1, Color(0x241A1E, 0.85)}}));
        c.line(thread({{-10, -52}, {-15, -60}, {-8, -66}, {-13, -75}}), Color(0x8A8288, 0.8), 3); // it still smokes
    });
    onHead(it, p, Layer::Hat, "head", [](Canvas& c) { // a founder's goggles
        c.solid(blob({{-41, -22}, {0, -36}, {42, -24}, {42, -17}, {0, -28}, {-41, -14}}), leather, thin);
        // The rim and the lens share a centre: for x = 8 the rim spans -2 to 18 and the lens 1.5
        // to 14.5, both centred on 8 and on y -31. The strap is drawn before them, so the rims
        // cover it.
        for (const double x : {-19.0, 8.0}) {
            c.solid(oval({x - 10, -40, 20, 18}), colors::brass, fine(1.8, 3));
            c.solid(oval({x - 6.5, -36.5, 13, 11}), 0x8FC7CF, {.outline = 1.3, .soft = 3});
            c.fill(oval({x - 4, -35, 5, 3.4}), Color(0xFFFFFF, 0.8));
        }
    });
}

void braids(Puppet& it, const Person& p) {
    // Each row gives one braid its own bone, so the two get separate joints. The first row spells
    // out std::tuple to fix the element type for the list; the second is converted to it.
    for (const auto& [bone, x, layer] :
         {std::tuple{"back_hair", 34.0, Layer::Hat}, {"front_hair", -34.0, Layer::BackHair}}) {
        // The sign of x makes both braids lean away from the face: positive offsets on the right,
        // negative on the left.
        const double side = x > 0 ? 1 : -1;
        it.loose(bone, "head", headPlace(p) * Point{x, 14}, 26);
        // x is copied by name because a structured binding can be captured directly only from
        // C++20 on. The copy also outlives the loop, which the callback needs.
        onHead(it, p, layer, bone, [=, color = p.hair, trim = p.trim, x = x](Canvas& c) {
            // Counting down paints the lowest link first, so the upper ones overlap it like a
            // plait. Links are 13 tall but 9 apart, which leaves 4 of overlap. Their width shrinks
            // from 14 to 9.2 while the i * 0.8 keeps them centred: for x = 34 and i = 3 the link
            // runs from 33.6 to 42.8 around 38.2. Writing 10.0 keeps the sum a double, as braces
            // reject narrowing from int.
            for (int i = 3; i >= 0; --i)
                hair(c, oval({x + side * i * 1.4 - 7 + i * 0.8, 10.0 + i * 9, 14 - i * 1.6, 13}), color,
                     {{{x, 12.0 + i * 9}, {x + 2, 16.0 + i * 9}, {x, 21.0 + i * 9}}});
            // The lowest link ends at 37 + 13 = 50, just where this tuft starts. The tie is drawn
            // last, around y 49 with radius 4, and so covers the seam.
            c.solid(blob({{x + side * 5 - 5, 50}, {x + side * 5 + 5, 50}, {x + side * 7, 61, true}}), color,
                    fine(1.8, 2));
            c.solid(circle({x + side * 5, 49}, 4), trim, thin);
        });
    }
    fringe(it, p,
           {{-36, 16, true},
            {-42, -8},
            {-38, -30},
            {-20, -45},
            {4, -49},
            {26, -43},
            {41, -26},
            {42, -6},
            {37, 20, true},
            {32, 4},
            {24, -12},
            {8, -20},
            {-8, -26, true},
            {-22, -16},
            {-31, -4}},
           {{{-8, -26}, {-7, -36}, {-2, -46}}, {{14, -18}, {24, -26}, {26, -38}}});
}

// A single fringe on the head bone, with no joint and nothing that depends on grade. Its strands
// begin on the notches {16, -14}, {-2, -18} and {-20, -20}, so those points are shared between the
// two lists.
void shortHair(Puppet& it, const Person& p) {
    fringe(it, p, {{-36, 12, true},  {-42, -8},       {-38, -30},      {-20, -45},    {4, -49},        {26, -43},
                   {41, -26},        {44, -4},        {46, 14, true},  {38, 12},      {36, 24, true},  {31, 10},
                   {29, -6, true},   {22, 0, true},   {16, -14, true}, {6, -6, true}, {-2, -18, true}, {-12, -8, true},
                   {-20, -20, true}, {-28, -6, true}, {-32, -6}},
           {{{16, -14}, {20, -26}, {16, -40}}, {{-2, -18}, {-2, -30}, {2, -44}}, {{-20, -20}, {-22, -28}, {-18, -38}}});
}

void sideTail(Puppet& it, const Person& p) {
    // The extra length is added to the lower knots and strand ends but not to the root, so the
    // tail grows without shifting where it is tied. At grade 2 it is 18, which takes the lowest
    // tip from 56 to 74.
    const double more = p.grade * 9.0;
    tail(it, p, {30, -24}, 44,
         {{20, -30},
          {34, -38},
          {54, -30},
          {65, -6},
          {64, 20 + more},
          {72, 48 + more, true},
          {57, 40 + more},
          {54, 56 + more, true},
          {42, 32 + more},
          {37, 6},
          {26, -10}},
         {{{36, -26}, {51, -6}, {55, 24 + more}}, {{44, -29}, {59, -6}, {62, 28 + more}}});
    fringe(
        it, p,
        {{-37, 20, true}, {-42, -6},       {-38, -28},     {-22, -43},       {2, -49},   {25, -43},       {40, -26},
         {42, -4},        {41, 16},        {35, 28, true}, {31, 8},          {27, -6},   {22, -17, true}, {10, -7},
         {-8, -1},        {-25, -3, true}, {-16, -12},     {-12, -23, true}, {-26, -10}, {-32, 2}},
        {{{-12, -23}, {2, -31}, {12, -42}}, {{22, -17}, {26, -28}, {20, -42}}, {{-24, -20}, {-22, -30}, {-12, -40}}});
    // The clasp lies over the tail's joint at {30, -24} but is drawn on "head", so it stays put on
    // the skull while the tail moves on its own bone.
    onHead(it, p, Layer::Hat, "head", [trim = p.trim, grade = p.grade](Canvas& c) {
        c.solid(blob({{30, -34}, {40, -36}, {44, -26}, {42, -16}, {33, -18}, {28, -26}}), trim,
                thin); // the clasp of the tail
        // The test sits inside the callback, after the clasp, because the clasp is worn at every
        // grade. Returning before onHead would lose it at grade 0.
        if (grade < 1) return;
        c.solid(blob({{-40, -13},
                      {-24, -22},
                      {0, -26},
                      {24, -24},
                      {36, -20},
                      {35, -15},
                      {24, -19},
                      {0, -21},
                      {-24, -16},
                      {-39, -8}}),
                0xE6ECF4, thin);
        c.solid(drop({-15, -36, 11, 18}), grade > 1 ? 0xBFEFFF : 0x6FB4E8, {.outline = 1.4, .soft = 3});
        // The pearls follow the sag of the circlet: the further from the middle, the lower. At x =
        // 8 the y is -23.2, at x = -28 it is -21.2.
        if (grade > 1)
            for (const double x : {-28.0, 8.0, 22.0})
                c.solid(circle({x, -24 + std::abs(x) * 0.1}, 3.2), 0xFDF6FF, {.outline = 1.2, .soft = 2});
    });
}

void elfHair(Puppet& it, const Person& p) {
    // Lengthens the lower tips and strand ends while the crown, {0, 50} and {-24, 20} stay fixed.
    // At grade 2 it is 14, so the longest tip drops from 84 to 98.
    const double more = p.grade * 7.0;
    tail(it, p, {10, -10}, 62,
         {{-20, -20},
          {10, -40},
          {40, -24},
          {48, 10},
          {52, 46 + more},
          {58, 74 + more, true},
          {42, 70 + more},
          {34, 84 + more, true},
          {20, 74 + more},
          {6, 82 + more, true},
          {0, 50},
          {-24, 20}},
         {{{36, 0}, {42, 30}, {42, 66 + more}}, {{22, 20}, {26, 44}, {24, 68 + more}}});
    // This ear, pointing left, has a layer of its own. The other one is drawn in the Hat callback
    // further down, so a change to skin or ear shape has to be made in both places.
    onHead(it, p, Layer::Ear, "head", [skin = p.skin](Canvas& c) {
        c.solid(blob({{-30, 8}, {-34, -4}, {-58, -13, true}, {-47, 6}}), skin, fine());
    });
    fringe(
        it, p,
        {{-36, 36, true},
         {-42, 10},
         {-41, -14},
         {-30, -37},
         {-8, -48},
         {18, -46},
         {36, -32},
         {42, -10},
         {41, 18},
         {37, 46, true},
         {30, 24},
         {30, 2},
         {22, -12},
         {4, -20},
         {-8, -27, true},
         {-16, -14},
         {-28, -6},
         {-32, 10}},
        {{{-8, -27}, {-8, -36}, {-2, -46}}, {{10, -20}, {24, -26}, {28, -36}}, {{-18, -16}, {-26, -24}, {-24, -36}}});
    onHead(it, p, Layer::Hat, "head", [skin = p.skin, grade = p.grade, leaf1 = p.cloth](Canvas& c) {
        // The ear comes first in this callback so that its inner tint and the leaves are painted
        // over it. It must also precede the early return for grade 0, since the ear does not
        // depend on grade.
        c.solid(blob({{24, 12}, {22, 0}, {34, -9}, {66, -24, true}, {57, -2}, {41, 14}}), skin, fine());
        c.fill(blob({{30, 6}, {36, -2}, {57, -16, true}, {48, 1}, {38, 9}}), Color(0xE89A7A, 0.55));
        // The leaves take their green from the cloth colour, so they change with the clothes.
        const Color green = leaf1.lit(0.2);
        if (grade == 0) { // a leaf behind the ear
            c.placed(placedAt({27, -14}, -50), [&] { c.solid(leaf({-5, -18, 10, 20}), green, thin); });
            return;
        }
        for (int i = 0; i < 7; ++i) { // a wreath
            const double x = -36 + i * 11.5;
            // The sine lifts the leaves into an arch over the brow. x runs from -36 to 33, and y
            // goes from about -17 at the first leaf to -29 at the middle one and back to -19 at
            // the last. Even and odd leaves differ in angle and shade, so neighbours stay
            // distinct.
            c.placed(placedAt({x, -15 - 14 * std::sin((x + 40) / 80 * 3.1)}, i % 2 == 0 ? 60 : 115), [&] {
                c.solid(leaf({-4.5, -16, 9, 18}), i % 2 == 0 ? green : green.dim(0.2), thin);
            });
        }
        if (grade > 1)
            for (const Point at : {Point{-20, -27}, Point{2, -31}, Point{22, -28}}) {
                // Five petals 72 degrees apart close the circle. The petal oval lies off the
                // origin, from y -7.5 to -1, so turning the canvas swings it round the flower's
                // middle instead of spinning it in place.
                for (int petal = 0; petal < 5; ++petal)
                    c.placed(placedAt(at, petal * 72), [&] {
                        c.solid(oval({-2.6, -7.5, 5.2, 6.5}), 0xFFF3D0, {.outline = 1, .soft = 1});
                    });
                // Drawn after the petals to cover their inner ends, and outside placed(), so it
                // uses the flower's position directly.
                c.fill(circle(at, 2.4), colors::brass);
            }
    });
}

void sunHair(Puppet& it, const Person& p) {
    tail(it, p, {26, 6}, 30,
         {{14, -10}, {36, -12}, {50, 4}, {58, 20, true}, {47, 20}, {52, 34, true}, {36, 30}, {20, 28}},
         {{{34, -2}, {44, 10}, {46, 24}}});
    fringe(it, p,
           {{-38, 26, true},
            {-46, 22, true},
            {-42, -6},
            {-38, -29},
            {-20, -45},
            {4, -49},
            {26, -43},
            {41, -26},
            {43, -2},
            {46, 22, true},
            {36, 28, true},
            {31, 8},
            {28, -8},
            {18, -16},
            {4, -12},
            {-2, -22, true},
            {-10, -10},
            {-24, -8},
            {-32, 4}},
           {{{-2, -22}, {0, -32}, {6, -44}}, {{18, -16}, {26, -26}, {22, -40}}, {{-24, -10}, {-28, -22}, {-20, -38}}});
    onHead(it, p, Layer::Hat, "head", [trim = p.trim, grade = p.grade](Canvas& c) { // a pin like the rising sun
        const Point at{28, -30};
        // Eight rays 45 degrees apart fill the turn. Their bases lie 9 from the centre, just past
        // the disc's radius of 8.5, and their tips reach 17 at grade 0 and 21 at grade 2.
        for (int ray = 0; ray < 8; ++ray)
            c.placed(placedAt(at, ray * 45), [&] {
                c.solid(blob({{-2.6, -9}, {0, -17.0 - grade * 2, true}, {2.6, -9}}), trim, {.outline = 1.3, .soft = 1});
            });
        c.solid(circle(at, 8.5), trim, fine(1.7, 3));
        c.fill(circle({at.x - 2, at.y - 2}, 3), trim.lit(0.7));
    });
    // The pin above is worn at any grade; the rim behind the head is registered from grade 1 on.
    if (p.grade < 1) return;
    onHead(it, p, Layer::Aura, "head", [trim = p.trim](Canvas& c) { // the rim of a bell behind the head, like a morning
        // The same circle is stroked twice, wide ink and then narrower trim, which leaves (7.4 -
        // 4) / 2 = 1.7 of ink showing on either side. Swapping the two lines would hide the trim.
        c.line(circle({4, -8}, 62), colors::ink, 7.4);
        c.line(circle({4, -8}, 62), trim, 4);
        // Twelve spikes 30 degrees apart, alternately 82 and 74 long from the centre. Their bases
        // at 63 fall within the ring's stroke, which reaches 65.7, so no gap shows between ring
        // and spike.
        for (int i = 0; i < 12; ++i)
            c.placed(placedAt({4, -8}, i * 30), [&] {
                c.solid(blob({{-4, -63}, {0, i % 2 == 0 ? -82.0 : -74.0, true}, {4, -63}}), trim, thin);
            });
    });
}

// The length is the same at every grade. The tail hangs from {12, 4}, and the long lock in front
// belongs to the fringe: it dips to {17, 25}, where one of the strands also starts, so it stays
// with the head instead of swinging.
void veilHair(Puppet& it, const Person& p) {
    tail(it, p, {12, 4}, 50,
         {{-22, -10},
          {10, -30},
          {40, -20},
          {47, 10},
          {50, 40},
          {60, 58, true},
          {44, 56},
          {40, 70, true},
          {22, 56},
          {6, 62, true},
          {-4, 40},
          {-26, 22}},
         {{{36, 6}, {42, 28}, {42, 52}}, {{20, 20}, {24, 38}, {22, 54}}});
    fringe(it, p, // one eye is always behind it
           {{-36, 30, true}, {-42, 6}, {-41, -16},       {-29, -38}, {-6, -49}, {18, -46}, {37, -31},
            {43, -8},        {42, 20}, {38, 40, true},   {31, 22},   {30, 4},   {26, 14},  {17, 25, true},
            {0, 12},         {-8, -8}, {-13, -26, true}, {-20, -14}, {-29, -6}, {-32, 8}},
           {{{-13, -26}, {-11, -36}, {-4, -46}}, {{17, 25}, {12, -6}, {2, -32}}, {{26, 14}, {24, -10}, {14, -36}}});
}

// The curls come from the outline itself, whose left side steps in and out (x -45, -40, -47, -40)
// through unflagged knots. The flagged ones are kept to the lower edge, where the locks end.
void curls(Puppet& it, const Person& p) {
    onHead(it, p, Layer::BackHair, "head", [color = p.hair.dim(0.15)](Canvas& c) {
        hair(c, blob({{20, -20}, {42, -20}, {52, -6}, {46, 4}, {54, 14}, {46, 26}, {34, 24}, {26, 32}, {14, 22}}),
             color);
    });
    fringe(it, p, {{-36, 20},  {-45, 12},        {-40, 0},  {-47, -12},     {-40, -24}, {-34, -38},
                   {-18, -44}, {-4, -51},        {14, -47}, {30, -42},      {39, -28},  {48, -16},
                   {43, -4},   {49, 8},          {42, 18},  {35, 22, true}, {31, 8},    {32, -4, true},
                   {25, 0},    {18, -8, true},   {10, -3},  {3, -12, true}, {-6, -5},   {-13, -14, true},
                   {-21, -6},  {-28, -12, true}, {-30, 4}},
           {{{18, -8}, {22, -20}, {16, -32}}, {{3, -12}, {4, -24}, {0, -36}}, {{-13, -14}, {-16, -24}, {-10, -36}}});
}

// The mass behind is a polygon, not a blob, so its edges are straight and its corners hard, unlike
// the other styles.
void iceHair(Puppet& it, const Person& p) {
    onHead(it, p, Layer::BackHair, "head", [color = p.hair.dim(0.2)](Canvas& c) {
        c.solid(polygon({{10, -30}, {66, -34}, {44, -14}, {68, -6}, {42, 6}, {56, 24}, {26, 20}}), color, fine());
    });
    fringe(it, p, // swept back, and frozen there
           {{-36, 4, true},
            {-41, -14},
            {-34, -36, true},
            {-22, -42, true},
            {-16, -56, true},
            {2, -48, true},
            {22, -60, true},
            {28, -44, true},
            {54, -50, true},
            {44, -28, true},
            {42, 0},
            {36, 20, true},
            {31, 2},
            {24, -18},
            {0, -26},
            {-22, -24},
            {-32, -10}},
           {{{0, -26}, {10, -36}, {24, -44}}, {{24, -18}, {34, -28}, {42, -32}}, {{-22, -24}, {-18, -34}, {-8, -42}}});
    onHead(it, p, Layer::Hat, "head", [](Canvas& c) { // an eyeglass on a chain
        c.line(thread({{14, 14}, {24, 26}, {32, 24}}), colors::brass, 1.6);
        // Ink at 3.4 under a paler 1.8 leaves 0.8 of dark edge on both sides of the rim. The chain
        // is drawn earlier, so the rim passes over it.
        c.line(oval({-5, -6, 23, 25}), colors::ink, 3.4);
        c.line(oval({-5, -6, 23, 25}), 0xE8D8A0, 1.8);
    });
}

// Adds headwear alone, with no fringe or tail. The stalk is painted first because its foot at {2,
// -58} lies inside the flower, which then hides it.
void lilyBonnet(Puppet& it, const Person& p) {
    onHead(it, p, Layer::Hat, "head", [color = p.cloth, leaf1 = p.trim](Canvas& c) {
        c.line(thread({{2, -58}, {6, -68}, {18, -72}}), colors::ink, 5.4);
        c.line(thread({{2, -58}, {6, -68}, {18, -72}}), leaf1, 2.6);
        c.placed(placedAt({16, -70}, 100), [&] { c.solid(leaf({-5, -19, 10, 20}), leaf1, thin); });
        const Shape flower = blob({{-46, -14, true},
                                   {-42, -30},
                                   {-30, -50},
                                   {0, -62},
                                   {30, -52},
                                   {44, -32},
                                   {50, -14, true},
                                   {40, -20},
                                   {32, -15, true},
                                   {22, -23},
                                   {12, -20, true},
                                   {0, -27},
                                   {-12, -21, true},
                                   {-22, -23},
                                   {-32, -15, true},
                                   {-40, -19}});
        c.solid(flower, color, fine(2.1, 8));
        c.within(flower, [&] {
            // Scaling x by 0.3, 0.8 and 1 makes the streaks fan out from the top: for x = 26 they
            // pass 7.8, 20.8 and 26.
            for (const double x : {-22.0, 2.0, 26.0})
                c.fill(swelling({{x * 0.3, -58}, {x * 0.8, -42}, {x, -20}}, 3, 0.7), color.mixed(leaf1, 0.45));
        });
    });
}

// Its colours are fixed, so p matters here just for placing the hat on the head.
void strawHat(Puppet& it, const Person& p) {
    onHead(it, p, Layer::Hat, "head", [](Canvas& c) {
        const Color straw = 0xE2BE72;
        const Shape hat = blob({{-58, -10, true},
                                {-36, -32},
                                {-10, -54},
                                {2, -60},
                                {14, -54},
                                {40, -34},
                                {62, -12, true},
                                {40, -16},
                                {2, -20},
                                {-36, -15}});
        c.solid(hat, straw, fine(2.2, 9));
        c.within(hat, [&] {
            // Eleven straws run from the crown at {2, -60} to the brim. The outermost, i = -5 and
            // 5, end at x -58 and 62, the two corners of the outline, so reshaping the brim means
            // changing the factor 12 too.
            for (int i = -5; i <= 5; ++i)
                c.line(thread({{2, -60}, {2 + i * 6.0, -40}, {2 + i * 12.0, -10}}), straw.dim(0.3).faded(0.55), 1.2);
            c.line(thread({{-26, -36}, {2, -43}, {31, -37}}), 0x2E4A7A, 4);
        });
        // The outline is stroked again because the straws and the band run up to the edge and
        // paint over the first one.
        c.line(hat, colors::ink, 2.2);
    });
}

void hood(Puppet& it, const Person& p) {
    onHead(it, p, Layer::BackHair, "head", [color = p.cloth.dim(0.3)](Canvas& c) {
        c.solid(oval({-42, -44, 92, 88}), color, fine());
    });
    onHead(it, p, Layer::Hat, "head", [color = p.cloth, trim = p.trim](Canvas& c) {
        const Shape cap = blob({{-40, 22, true},
                                {-48, -4},
                                {-44, -32},
                                {-26, -50},
                                {0, -56},
                                {20, -60},
                                {44, -72, true},
                                {46, -50},
                                {50, -26},
                                {52, 2},
                                {44, 32, true},
                                {34, 30},
                                {38, 6},
                                {32, -18},
                                {14, -32},
                                {-8, -35},
                                {-26, -28},
                                {-36, -8}});
        c.solid(cap, color, fine(2.1, 8));
        c.within(cap, [&] {
            // The trim follows the face opening of the cap about 2 units out from its knots, for
            // example {40, 6} beside {38, 6}. At width 5 it would spill over the edge, hence the
            // within scope. Move both lists together when changing the opening.
            c.line(thread({{-38, 24}, {-38, -8}, {-26, -30}, {-8, -37}, {15, -34}, {34, -18}, {40, 6}, {36, 32}}), trim,
                   5);
        });
        c.line(cap, colors::ink, 2.1);
    });
    // Just the bell hangs on this joint, placed by the peak of the cap at {44, -72}; the cloth
    // stays on "head". The joint is made before the part that names it.
    it.loose("hood_tip", "head", headPlace(p) * Point{44, -70}, 16);
    onHead(it, p, Layer::Hat, "hood_tip", [](Canvas& c) { littleBell(c, {45, -72}, 13); });
}

void nightcap(Puppet& it, const Person& p) {
    it.loose("hood_tip", "head", headPlace(p) * Point{34, -46}, 34);
    // Unlike the hood, the drooping cloth itself moves on the joint, with its bell. Its root, from
    // {14, -56} to {26, -36}, lies within the outline of the cap, so the two overlap and no gap
    // opens as the tip swings.
    onHead(it, p, Layer::Hat, "hood_tip", [color = p.cloth](Canvas& c) {
        c.solid(blob({{14, -56}, {38, -60}, {58, -40}, {62, -16}, {54, -10, true}, {44, -28}, {26, -36}}), color,
                fine());
        littleBell(c, {58, -14}, 15);
    });
    // What is called trim here is p.under, not p.trim, so stripes and brim take the colour of the
    // undergarment.
    onHead(it, p, Layer::Hat, "head", [color = p.cloth, trim = p.under](Canvas& c) {
        const Shape cap = blob({{-42, -16}, {-36, -40}, {-12, -56}, {18, -62}, {42, -48}, {46, -18}});
        c.solid(cap, color, fine(2.1, 8));
        c.within(cap, [&] {
            for (const double x : {-20.0, 4.0, 28.0})
                c.line(thread({{x, -10}, {x + 4, -36}, {x + 14, -64}}), trim.faded(0.5), 4);
        });
        c.line(cap, colors::ink, 2.1);
        // The brim comes last, to lie over the lower edge of the cap and the ends of the stripes.
        c.solid(blob({{-45, -19},
                      {-20, -29},
                      {4, -32},
                      {28, -29},
                      {49, -20},
                      {49, -10},
                      {28, -19},
                      {4, -22},
                      {-20, -19},
                      {-44, -9}}),
                trim, fine(2, 4));
    });
}

void courierCap(Puppet& it, const Person& p) {
    onHead(it, p, Layer::Hat, "head", [color = p.cloth, trim = p.trim, grade = p.grade](Canvas& c) {
        c.solid(blob({{-40, -20}, {-40, -42}, {-16, -58}, {16, -60}, {40, -46}, {46, -24}, {20, -32}, {-14, -31}}),
                color, fine(2.1, 8));
        c.solid(blob({{-41, -18}, {-14, -29}, {20, -30}, {46, -21}, {46, -14}, {20, -23}, {-14, -22}, {-40, -11}}),
                trim, thin);
        // The peak is painted after the band so that it overlaps the band's left end, and it is
        // darkened by 0.35 to stand apart from the cap in the same cloth.
        c.solid(blob({{-42, -16}, {-30, -24}, {-10, -27}, {-4, -23}, {-24, -17}, {-50, -6}, {-58, -8, true}}),
                color.dim(0.35), fine());
        c.placed(placedAt({-12, -44}), [&] { // the badge: a little horn
            c.solid(circle({0, 0}, 8), grade > 0 ? Color(0xFFD873) : colors::brass, thin);
            c.line(circle({1, -0.6}, 2.8), 0x7A4E30, 1.6), c.fill(polygon({{-1, 2}, {-6, 0.4}, {-5, 5}}), 0x7A4E30);
        });
        if (grade > 0) { // a feather of the far roads
            // The quill starts at the origin, so the turn of 40 pivots the feather about its foot
            // at {34, -38}, where it meets the cap. Moving the foot off the origin would swing it
            // away from there.
            c.placed(placedAt({34, -38}, 40), [&] {
                c.solid(blob({{-4, 2}, {-9, -18}, {-2, -44, true}, {8, -20}, {4, 2}}), 0xFFF6DC, thin);
                c.line(thread({{0, 0}, {-1, -38}}), 0xC59A45, 1.3);
            });
        }
    });
}

} // namespace sample::figures
