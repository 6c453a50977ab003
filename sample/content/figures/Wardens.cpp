// Heads, armour and arms of guardians who go on two legs but are no people.
#include "sample/content/figures/Body.h"

namespace sample::figures {

namespace {

// Makes one drawing for each look, in the order of allLooks, and hands them over as the variants
// of a single part. Place and face are copied into each drawing, because it runs after this call,
// when p may be gone.
void faceOf(Puppet& it, const Person& p) {
    std::vector<Draw> looks;
    for (const Look look : allLooks)
        looks.push_back(
            [=, place = headPlace(p), face = p.face](Canvas& c) { c.placed(place, [&] { drawFace(c, face, look); }); });
    it.looks(Layer::Face, "head", std::move(looks), "face");
}

// Two lights in the dark of a helmet stand for a face.
void lights(Puppet& it, const Person& p, const Rect& far, const Rect& near, const Color& color) {
    // Registers its variants under the same layer, bone and name as faceOf, so a head uses one or
    // the other. The far light must lie left of the near one, because the slant of the lids is
    // chosen by comparing their x.
    std::vector<Draw> looks;
    for (const Look look : allLooks)
        looks.push_back([=, place = headPlace(p)](Canvas& c) {
            c.placed(place, [&] {
                for (const Rect& r : {far, near}) {
                    const Point m{r.x + r.width / 2, r.y + r.height / 2};
                    // The glow is wider than the light and comes first, so the light itself is
                    // painted over it. A light 10 wide gets a glow of 13.
                    c.glow(m, r.width * 1.3, color.faded(0.6));
                    // Calm and Fierce show open lights; all other looks show a single curved
                    // stroke.
                    if (look == Look::Calm || look == Look::Fierce) {
                        // A cut of 0 leaves the upper edge level with the top of the light, so
                        // Calm shows the whole oval.
                        const double cut = look == Look::Fierce ? 0.3 : 0;
                        // The lid falls toward the middle of the face. For a Fierce far light 15
                        // high, the left end drops by 15 * 0.3 * 0.3 = 1.35 and the right end by
                        // 15 * 0.3 * 1.2 = 5.4; the near light mirrors this. The margin of 4 at
                        // the sides and below keeps the clip from trimming the oval there.
                        c.within(polygon({{r.x - 4, r.y + r.height * cut * (r.x < near.x ? 0.3 : 1.2)},
                                          {r.right() + 4, r.y + r.height * cut * (r.x < near.x ? 1.2 : 0.3)},
                                          {r.right() + 4, r.bottom() + 4},
                                          {r.x - 4, r.bottom() + 4}}),
                                 [&] { c.fill(oval(r), color.lit(0.5)); });
                    } else {
                        // Since y grows downward, a positive bow sags and a negative one arches.
                        // Blink puts the ends 1.5 above the centre and the middle 1.5 below, Hurt
                        // is a flat line, and the remaining looks rise by 2 in the middle.
                        const double bow = look == Look::Blink ? 3 : look == Look::Hurt ? 0 : -4;
                        c.line(thread({{r.x, m.y - bow / 2}, {m.x, m.y + bow / 2}, {r.right(), m.y - bow / 2}}),
                               color.lit(0.5), 3);
                    }
                }
            });
        });
    it.looks(Layer::Face, "head", std::move(looks), "face");
}

} // namespace

// Colors are copied out of p for each drawing. Unlike the two helmets, this head has a true face,
// taken from the person's features by faceOf.
void moleHead(Puppet& it, const Person& p) {
    onHead(it, p, Layer::Head, "head", [skin = p.skin, fur = p.hair](Canvas& c) {
        c.solid(blob({{-38, 2},
                      {-34, -20},
                      {-16, -36},
                      {6, -40},
                      {28, -30},
                      {40, -8},
                      {40, 14},
                      {26, 30},
                      {0, 36},
                      {-24, 30},
                      {-36, 16}}),
                fur, fine(2.1, 8));
        c.fill(blob({{-34, 8}, {-22, -2}, {2, 2}, {10, 16}, {2, 30}, {-22, 28}}), fur.lit(0.35));
        // The snout reaches x = -56, well past the edge of the fur at -38, so it breaks the
        // outline of the head on the left, the way the figure faces.
        c.solid(blob({{-28, 4}, {-44, -2}, {-56, 4}, {-54, 15}, {-40, 20}, {-26, 18}}), skin, fine(2, 5));
        c.solid(oval({-60, 0, 13, 12}), 0xE87A6A, fine(1.8, 3)), c.fill(oval({-57, 2, 5, 3}), colors::white.faded(0.7));
        for (const double y : {14.0, 19.0}) c.line(thread({{-24, y}, {-6, y + 4}}), fur.dim(0.5), 1.2);
        // The boxes are 6.5 wide but stand 6 apart, so the second overlaps the first by 0.5 and no
        // gap shows between them.
        for (const double x : {-36.0, -30.0}) c.solid(box({x, 19, 6.5, 8}, 1.5), 0xFFFBF0, {.outline = 1.3, .soft = 1});
    });
    faceOf(it, p);
    onHead(it, p, Layer::Hat, "head", [trim = p.trim](Canvas& c) { // the miner's lamp
        c.solid(blob({{-38, -16}, {-32, -36}, {-8, -50}, {18, -48}, {38, -32}, {44, -14}, {20, -24}, {-14, -25}}), trim,
                fine(2.1, 7));
        c.solid(blob({{-46, -12}, {-16, -27}, {22, -26}, {50, -12}, {46, -7}, {20, -18}, {-16, -19}, {-42, -7}}),
                trim.dim(0.2), fine(1.9, 3));
        // The bright disc sits 2 to the left of its brass ring, which leaves more brass showing on
        // the right.
        c.solid(circle({-16, -36}, 10.5), colors::brass, fine(1.9, 3)), c.solid(circle({-18, -36}, 7), 0xFFF0B0, thin);
    });
    // The shine is a part of its own with its own name, apart from the hat, and is centred a
    // little left of the lamp.
    onHead(
        it, p, Layer::Hat, "head",
        [](Canvas& c) {
            c.glow({-20, -36}, 36, Color(0xFFD070, 0.6));
        },
        "fl_lamp");
}

// Builds from the inside out: a dark hollow, the two lights in it, then the flower whose lower
// edge frames them.
void lilyHelmet(Puppet& it, const Person& p) {
    onHead(it, p, Layer::Head, "head", [](Canvas& c) { c.solid(oval({-32, -24, 66, 58}), 0x2A3A30, fine()); });
    lights(it, p, {-22, 0, 10, 15}, {0, 0, 13, 16}, 0xC8FF9A);
    onHead(it, p, Layer::Fringe, "head", [petal = p.cloth, green = p.trim](Canvas& c) {
        const Shape flower = blob({{-50, 12, true},
                                   {-44, -12},
                                   {-34, -34},
                                   {-12, -50},
                                   {4, -54},
                                   {22, -48},
                                   {40, -30},
                                   {48, -8},
                                   {54, 16, true},
                                   {42, 8},
                                   {30, 14, true},
                                   {20, -2},
                                   {8, -5, true},
                                   {-4, -10},
                                   {-14, -4, true},
                                   {-26, 0},
                                   {-34, 12, true},
                                   {-42, 6}});
        c.solid(flower, petal, fine(2.2, 10));
        // The clip is needed because the veins run down to y = 8, below the petal edge in places,
        // and would otherwise cross the dark hollow.
        c.within(flower, [&] {
            // The factors spread the veins like a fan: the one for x = -32 starts at -6.4, passes
            // -25.6 and ends at -32.
            for (const double x : {-32.0, -8.0, 16.0, 38.0})
                c.fill(swelling({{x * 0.2, -52}, {x * 0.8, -28}, {x, 8}}, 4, 0.7), green.lit(0.3).faded(0.7));
        });
        // Painted last, so that it covers the upper ends of the veins, which crowd together near y
        // = -52.
        c.solid(blob({{-16, -48},
                      {-24, -62, true},
                      {-8, -58},
                      {2, -74, true},
                      {10, -58},
                      {28, -64, true},
                      {20, -48},
                      {2, -43}}),
                green, fine(2, 5));
    });
}

void emptyHelmet(Puppet& it, const Person& p) {
    onHead(it, p, Layer::Head, "head", [metal = p.cloth, trim = p.trim](Canvas& c) { // like a bell, with a slit
        c.solid(bell({-38, -52, 78, 92}), metal, fine(2.2, 10));
        // With shadow and light at 0 the opening stays flat and dark, unlike the rounded metal
        // around it. It must span both lights placed below, which lie between x = -22 and 11 and y
        // = 1 and 11.
        c.solid(blob({{-33, -4},
                      {-16, -8},
                      {18, -8},
                      {26, -2},
                      {24, 14},
                      {6, 13},
                      {-2, 34, true},
                      {-8, 34, true},
                      {-8, 13},
                      {-30, 14}}),
                0x15121E, {.outline = 2, .shadow = 0, .light = 0});
        c.line(thread({{-32, -12}, {0, -18}, {34, -12}}), trim, 4);
    });
    lights(it, p, {-22, 1, 9, 9}, {-1, 1, 12, 10}, 0xB890FF);
    // The bone has to exist before the plume is drawn on it. The point is given in head
    // coordinates, at the top of the bell, and headPlace carries it over to those of the figure.
    it.loose("plume", "head", headPlace(p) * Point{2, -52}, 50);
    // Hangs on the plume bone but is still drawn in head coordinates. Its lowest points reach y =
    // -46, inside the helmet, so no gap opens at the root.
    onHead(it, p, Layer::Hat, "plume", [tone = p.under](Canvas& c) {
        c.solid(blob({{-4, -50},
                      {0, -70},
                      {20, -80},
                      {46, -70},
                      {62, -44},
                      {64, -16, true},
                      {52, -30},
                      {50, -16, true},
                      {38, -40},
                      {22, -50},
                      {8, -46}}),
                tone, fine(2, 7));
    });
}

void petalArmour(Puppet& it, const Person& p) {
    const Frame& f = *p.frame;
    sleeves(it, p, {.upper = p.under, .lower = p.trim, .hand = p.under});
    legs(it, p, {.leg = p.under, .shoe = p.cloth, .cuff = p.trim});
    // The longer, wider layer comes first and the shorter one covers it, so that only its lower
    // part shows, in a tone mixed with the trim.
    for (const auto& [length, flare, tone] :
         {std::tuple{42.0, 2.05, p.cloth.mixed(p.trim, 0.35)}, {30.0, 1.8, p.cloth}}) {
        // Both layers hang from one bone, so it is made on the first pass only and they swing
        // together.
        if (it.find("hem") < 0) it.loose("hem", "body_hip", {0, -f.waist}, 50, 6);
        // The capture copies the frame along with the values of this pass, so the drawing depends
        // on neither p nor the loop.
        it.part(Layer::Hips, "hem", [=, flare = flare, length = length, tone = tone](Canvas& c) {
            // The skirt starts 3 above the waist. The layer of length 42 ends 39 below it, with
            // two petal tips 7 lower at 46; the one of length 30 has those tips at 34.
            const double top = -f.waist - 3, low = top + length, r = f.seat * flare, w = f.chest * 0.9;
            c.solid(blob({{-w, top, true},
                          {0, top + 2},
                          {w, top, true},
                          {r * 0.9, top + length * 0.5},
                          {r * 1.1, low, true},
                          {r * 0.74, low - 4},
                          {r * 0.4, low + 7, true},
                          {r * 0.1, low - 2},
                          {-r * 0.3, low + 7, true},
                          {-r * 0.66, low - 4},
                          {-r * 1.1, low, true},
                          {-r * 0.9, top + length * 0.5}}),
                    tone, fine(2.1, 8));
        });
    }
    // Heights in the frame are positive, but y grows downward, hence the minus signs. The belt
    // goes on last, over the point of the breastplate that dips 5 below the waist.
    it.part(Layer::Chest, "body_upper", [=, cloth = p.cloth, trim = p.trim](Canvas& c) {
        const double h = f.chest, s = -f.shoulder, w = -f.waist;
        c.solid(torso(f), trim, fine());
        c.solid(blob({{-h * 0.9, s - 4},
                      {0, s - 6},
                      {h * 0.9, s - 4},
                      {h * 0.98, s + 14},
                      {h * 0.5, w - 2},
                      {0, w + 5, true},
                      {-h * 0.55, w - 2},
                      {-h * 1.04, s + 14}}),
                cloth, fine(2, 8));
        c.solid(bell({-10, s + 8, 18, 18}), colors::brass, fine(1.7, 4));
        c.solid(belt(f), trim.dim(0.2), thin);
    });
    // The first letter tells the arms apart: inner goes to the far layer, outer to the near one.
    // Renaming these bones would quietly change the layer.
    for (const std::string side : {"inner_arm_upper", "outer_arm_upper"}) {
        // The joint is read once, and the petal is drawn around it in the figure's own
        // coordinates, not relative to the bone.
        const Point at = it.at(side);
        it.part(side[0] == 'i' ? Layer::FarHand : Layer::NearHand, side, [=, cloth = p.cloth](Canvas& c) {
            c.solid(blob({{at.x - 17, at.y + 9, true},
                          {at.x - 15, at.y - 10},
                          {at.x, at.y - 18},
                          {at.x + 15, at.y - 10},
                          {at.x + 17, at.y + 9, true},
                          {at.x + 8, at.y + 5},
                          {at.x, at.y + 11, true},
                          {at.x - 8, at.y + 5}}),
                    cloth, fine(2, 6));
        });
    }
}

// Nearly every metal part is a dimmed shade of the one cloth color, so a single value in the row
// recolours the whole suit while its contrasts stay.
void guardArmour(Puppet& it, const Person& p) {
    const Frame& f = *p.frame;
    sleeves(it, p,
            {.upper = p.cloth.dim(0.35), .lower = p.cloth, .hand = p.cloth.dim(0.2), .flare = 1.2, .cuff = p.trim});
    legs(it, p, {.leg = p.cloth.dim(0.45), .shoe = p.cloth, .cuff = p.trim});
    cloak(it, p, 100, 36, 0x2E2A44, p.under);
    skirt(it, p, 32, 1.8, p.cloth.dim(0.12), {{2, p.trim}, {9, p.cloth.dim(0.5)}});
    it.part(Layer::Chest, "body_upper", [=, cloth = p.cloth, trim = p.trim, under = p.under](Canvas& c) {
        const double h = f.chest, s = -f.shoulder, w = -f.waist;
        c.solid(torso(f), cloth.dim(0.4), fine());
        // The height is chosen so that the plate ends 4 below the waist. With shoulder 100 and
        // waist 60, it starts at -106, is 50 high and ends at -56, where the belt drawn later
        // crosses it.
        c.solid(bell({-h * 1.04, s - 6, h * 2.02, w - s + 10}), cloth, fine(2.1, 8));
        c.solid(circle({-2, s + 14}, 8.5), trim, thin), c.solid(crescent({-1, s + 14}, 5.5), under, thin);
        c.solid(belt(f), 0x2A2636, thin);
    });
    for (const std::string side : {"inner_arm_upper", "outer_arm_upper"}) {
        const Point at = it.at(side);
        it.part(side[0] == 'i' ? Layer::FarHand : Layer::NearHand, side,
                [=, cloth = p.cloth, trim = p.trim](Canvas& c) {
                    // Centred on the joint, from 19 above to 11 below, which leaves room for the
                    // trim line at 5 to 7 below.
                    c.solid(bell({at.x - 16, at.y - 19, 32, 30}), cloth, fine(2.1, 7));
                    c.line(thread({{at.x - 14, at.y + 5}, {at.x, at.y + 7}, {at.x + 14, at.y + 5}}), trim, 2.6);
                });
    }
}

} // namespace sample::figures
