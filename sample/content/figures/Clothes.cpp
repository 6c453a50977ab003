/*
 * Dresses people: a garment is a function that adds sleeves, legs, a hem and a torso to a Puppet
 * whose arm and leg joints exist already. What hangs on "body_upper" moves with the chest, what
 * hangs on "hem" swings with the skirt, and a part may hang on the hem and still lie in the
 * chest's layer to cover both. Colors come mostly from the person, and in several garments a
 * higher grade adds cloaks, bells or other ornaments. Within a layer, cloth is added first and its
 * trimmings after it.
 */
#include "sample/content/figures/Body.h"

namespace sample::figures {

namespace {

// Torso drawings hang on the upper body, so they tilt with it and not with the hem.
void body(Puppet& it, const Draw& draw) {
    it.part(Layer::Chest, "body_upper", draw);
}

// Bells for shoulders: the first thing that a squire is given.
void shoulders(Puppet& it, const Person& p, double size, const Color& color) {
    for (const std::string side : {"inner_arm_upper", "outer_arm_upper"}) {
        const Point at = it.at(side);
        // The bell hangs on the upper arm but goes into the hand's layer, so that it lies over the
        // sleeve. At size 20 it reaches from 11.6 above the joint to 5.6 below.
        it.part(side[0] == 'i' ? Layer::FarHand : Layer::NearHand, side, [=, edge = p.trim](Canvas& c) {
            c.solid(bell({at.x - size / 2, at.y - size * 0.58, size, size * 0.86}), color, fine(1.9, 4));
            c.line(thread({{at.x - size * 0.42, at.y + size * 0.12},
                           {at.x, at.y + size * 0.17},
                           {at.x + size * 0.42, at.y + size * 0.12}}),
                   edge.lit(0.4), 1.6);
        });
    }
}

// Two parts: a tail on a loose joint of its own in the cloak's layer, and a wrap that stays with
// the upper body. `length` changes just the tail.
void scarf(Puppet& it, const Person& p, const Color& color, double length) {
    const Frame& f = *p.frame;
    const double y = -f.shoulder - 7, h = f.chest;
    it.loose("scarf", "body_upper", {h * 0.5, y + 4}, length);
    it.part(Layer::Cloak, "scarf", [=](Canvas& c) {
        c.solid(blob({{h * 0.2, y},
                      {h * 0.9, y - 2},
                      {h * 1.5, y + length * 0.5},
                      {h * 1.4, y + length, true},
                      {h * 0.9, y + length * 0.9},
                      {h * 0.6, y + length, true},
                      {h * 0.5, y + length * 0.5}}),
                color, fine());
    });
    it.part(Layer::Collar, "body_upper", [=](Canvas& c) {
        c.solid(blob({{-h * 0.9, y + 2},
                      {-h * 0.4, y - 3},
                      {h * 0.5, y - 3},
                      {h * 0.95, y + 2},
                      {h * 0.6, y + 9},
                      {-2, y + 12},
                      {-h * 0.7, y + 9}}),
                color, fine(1.9, 5));
    });
}

} // namespace

void apron(Puppet& it, const Person& p) {
    const Frame& f = *p.frame;
    // Skin color below the elbow leaves the forearms bare. No cuff is named, so the default with
    // alpha 0 draws none.
    sleeves(it, p, {.upper = p.cloth, .lower = p.skin, .hand = leather});
    legs(it, p, {.leg = p.under, .shoe = 0x4A3228, .cuff = leather, .height = 0.5});
    skirt(it, p, 15, 1.35, p.under);
    body(it, [=, cloth = p.cloth](Canvas& c) { c.solid(torso(f), cloth, fine()); });
    // On the hem's joint but in the chest's layer: the apron covers the shirt and still swings
    // with the skirt. It needs the joint that skirt has just made.
    it.part(Layer::Chest, "hem", [=](Canvas& c) {
        // The skirt's rim lies 12 below the waist at its sides, the apron's lower edge about 19,
        // so it hangs out beneath.
        const double h = f.chest, s = -f.shoulder, low = -f.waist + 19;
        const Shape shape = blob({{-h * 0.6, s + 2, true},
                                  {h * 0.3, s + 2, true},
                                  {h * 0.55, -f.waist - 5},
                                  {h * 1.0, low - 3},
                                  {h * 0.7, low + 1},
                                  {-h * 0.1, low + 3},
                                  {-h * 0.95, low + 1},
                                  {-h * 1.2, low - 4},
                                  {-h * 0.85, -f.waist - 5}});
        c.solid(shape, leather.lit(0.1), fine());
        c.solid(box({-h * 0.75, -f.waist + 1, h * 1.1, 9}, 3), leather.dim(0.1), thin);
    });
}

void bellDress(Puppet& it, const Person& p) {
    const Frame& f = *p.frame;
    sleeves(it, p, {.upper = p.cloth, .lower = p.skin, .hand = p.skin});
    legs(it, p, {.leg = linen, .shoe = p.trim.dim(0.25), .cuff = p.cloth, .height = 0.3});
    // This dress draws its hem itself instead of calling skirt, so it must also make the joint.
    it.loose("hem", "body_hip", {0, -f.waist}, 36, 4);
    it.part(Layer::Hips, "hem", [=, cloth = p.cloth, trim = p.trim](Canvas& c) { // a lily of the valley upside down
        const double top = -f.waist - 3, low = top + 27, r = f.seat * 2.05, w = f.chest * 0.85;
        // Corners and soft knots take turns along the rim, which gives five points: two at the
        // sides and three between them.
        const Shape shape = blob({{-w, top, true},
                                  {0, top + 2},
                                  {w, top, true},
                                  {r * 0.86, top + 10},
                                  {r * 0.98, low - 4},
                                  {r * 1.12, low + 1, true},
                                  {r * 0.72, low - 1},
                                  {r * 0.5, low + 5, true},
                                  {r * 0.2, low + 1},
                                  {-r * 0.08, low + 6, true},
                                  {-r * 0.36, low + 1},
                                  {-r * 0.62, low + 5, true},
                                  {-r * 0.8, low - 1},
                                  {-r * 1.12, low + 1, true},
                                  {-r * 0.98, low - 4},
                                  {-r * 0.86, top + 10}});
        c.solid(shape, cloth, fine(2.1, 8));
        c.within(shape, [&] {
            // The folds run down to the three inner points, so these shares belong with the
            // corners at 0.5, -0.08 and -0.62.
            for (const double x : {-0.62, -0.08, 0.5})
                c.fill(swelling({{x * r * 0.4, top + 2}, {x * r * 0.85, top + 14}, {x * r, low + 4}}, 2.6, 0.7),
                       trim.faded(0.75));
        });
        // Drawn once more, since the folds have covered the inner half of the first outline.
        c.line(shape, colors::ink, 2.1);
    });
    body(it, [=, cloth = p.cloth, trim = p.trim](Canvas& c) {
        c.solid(torso(f), cloth, fine());
        c.solid(belt(f, 5), trim, thin);
        c.solid(blob({{-f.chest * 0.7, -f.shoulder - 6, true},
                      {-2, -f.shoulder + 4, true},
                      {f.chest * 0.6, -f.shoulder - 6, true},
                      {f.chest * 0.8, -f.shoulder + 2},
                      {-1, -f.shoulder + 10},
                      {-f.chest * 0.9, -f.shoulder + 2}}),
                trim, thin);
    });
}

void boatJacket(Puppet& it, const Person& p) {
    const Frame& f = *p.frame;
    sleeves(it, p, {.upper = p.cloth, .lower = p.skin, .hand = p.skin});
    legs(it, p, {.leg = p.skin, .shoe = 0xB88A4A, .cuff = {0, 0}, .height = 0});
    for (const std::string side : {"inner_leg_upper", "outer_leg_upper"}) { // rolled up, for all the good it does
        const Point at = it.at(side);
        // Added after legs and in the same layer, so the cloth lies over the bare thigh. It ends 1
        // to 3 above the knee.
        it.part(side[0] == 'i' ? Layer::FarLeg : Layer::NearLeg, side, [=](Canvas& c) {
            c.solid(blob({{at.x - f.leg * 0.58, at.y},
                          {at.x + f.leg * 0.58, at.y},
                          {at.x + f.leg * 0.66, -f.knee - 3},
                          {at.x, -f.knee - 1},
                          {at.x - f.leg * 0.66, -f.knee - 3}}),
                    linen.dim(0.12), fine());
        });
    }
    skirt(it, p, 20, 1.6, p.cloth, {{1.5, linen}});
    body(it, [=, cloth = p.cloth, skin = p.skin, trim = p.trim](Canvas& c) {
        const double h = f.chest, s = -f.shoulder, w = -f.waist;
        c.solid(torso(f), cloth, fine());
        // Skin first, then the lapels over its edges, the right one crossing the left, then the
        // belt over their lower ends.
        c.fill(blob({{-h * 0.62, s - 6, true}, {h * 0.4, s - 6, true}, {-1, w - 2, true}}), skin);
        c.solid(blob({{-h * 0.8, s - 6, true}, {-h * 0.45, s - 7, true}, {0, w - 4, true}, {-h * 0.2, w}}), linen,
                thin);
        c.solid(blob({{h * 0.35, s - 7, true}, {h * 0.68, s - 6, true}, {h * 0.25, w}, {-2, w - 2, true}}), linen,
                thin);
        c.solid(belt(f, 6.5), trim, fine(1.8, 3));
        c.solid(blob({{h * 0.3, w + 1}, {h * 0.65, w + 2}, {h * 0.7, w + 17, true}, {h * 0.4, w + 15}}), trim, thin);
    });
}

void nightCoat(Puppet& it, const Person& p) {
    const Frame& f = *p.frame;
    sleeves(it, p, {.upper = p.cloth, .lower = p.cloth, .hand = p.under, .flare = 1.35, .cuff = p.under});
    legs(it, p, {.leg = p.under.dim(0.3), .shoe = 0x5A4038, .cuff = {0, 0}, .height = 0.5});
    // About two thirds of the way from waist to ankle: 34.3 for a waist of 60 and an ankle of 8.
    const double length = (f.waist - f.ankle) * 0.66;
    skirt(it, p, length, 1.62, p.cloth, {{2, p.under}});
    body(it, [=, cloth = p.cloth](Canvas& c) { c.solid(torso(f), cloth, fine(2.1, 8)); });
    // The seam crosses torso and skirt in one line. Hung on the hem it swings with the skirt, and
    // it ends at the height of the rim, length - 3 below the waist.
    it.part(Layer::Chest, "hem", [=, trim = p.trim](Canvas& c) {
        c.line(
            thread(
                {{-f.chest * 0.25, -f.shoulder}, {-f.chest * 0.22, -f.waist}, {-f.seat * 0.3, -f.waist + length - 3}}),
            colors::ink, 1.6);
        // The spacing follows the length: at 34.3 the buttons lie 13 apart, the last one 39 below
        // the first.
        for (int i = 0; i < 4; ++i)
            c.solid(circle({-f.chest * 0.25 + 6, -f.shoulder + 12 + i * length * 0.38}, 2.8), trim, thin);
    });
    scarf(it, p, p.trim.mixed(p.under, 0.35), 34);
}

void plate(Puppet& it, const Person& p) {
    const Frame& f = *p.frame;
    // Grade 0 wears leather and a scarf, grade 1 a breastplate in the trim color and a linen
    // cloak, and higher grades a longer cloak and bells at the hips.
    const int grade = p.grade;
    sleeves(
        it, p,
        {.upper = p.cloth, .lower = grade > 0 ? p.trim.dim(0.12) : leather, .hand = leather.dim(0.25), .cuff = p.trim});
    legs(it, p, {.leg = p.under, .shoe = grade > 1 ? p.trim.dim(0.2) : leather.dim(0.2), .cuff = p.trim});
    if (grade == 0) scarf(it, p, linen, 30);
    if (grade == 1) cloak(it, p, 72, 30, linen, p.trim.dim(0.2));
    // Corners 6 to 10 below the edge are the tips of the flames, and soft knots 9 to 12 above it
    // lie between them. At width 42 the first two knots land at x = 49 and x = 40.
    if (grade > 1) // its hem burns
        cloak(it, p, 92, 42, p.cloth.dim(0.08), 0xFFB04A,
              {{0.98, -12},
               {0.8, 8, true},
               {0.62, -10},
               {0.4, 10, true},
               {0.2, -9},
               {-0.04, 9, true},
               {-0.25, -9},
               {-0.5, 6, true}});
    // Both branches name the vector's type, since a conditional cannot choose between bare braced
    // lists. The bands lie 2 and 7 above the rim.
    skirt(it, p, 23, 1.75, p.cloth,
          grade > 0 ? std::vector<std::pair<double, Color>>{{2, p.trim}, {7, p.cloth.dim(0.35)}}
                    : std::vector<std::pair<double, Color>>{{2, p.trim}});
    // Must follow skirt, which makes the joint and puts its cloth into the same layer; added
    // earlier, the bells would lie beneath it.
    if (grade > 1)
        it.part(Layer::Hips, "hem", [=, trim = p.trim](Canvas& c) {
            for (const double x : {-0.72, 0.62})
                c.solid(bell({x * f.seat - 8, -f.waist + 1, 16, 17}), trim, fine(1.7, 4));
        });
    body(it, [=, cloth = p.cloth, trim = p.trim](Canvas& c) {
        const double s = -f.shoulder, w = -f.waist, h = f.chest;
        c.solid(torso(f), cloth, fine());
        const Color metal = grade == 0 ? leather.lit(0.12) : trim;
        c.solid(blob({{-h * 0.72, s - 5, true},
                      {-2, s + 1},
                      {h * 0.62, s - 5, true},
                      {h * 0.98, s + 5},
                      {h * 0.86, w - 4},
                      {0, w},
                      {-h * 0.95, w - 4},
                      {-h * 1.06, s + 5}}),
                metal, fine(1.8, 5));
        if (grade > 0) {
            // The bell is 13 wide from -9, so the clapper hangs at its middle, -2.5, and sticks
            // out 3.5 below.
            c.solid(bell({-9, s + 5, 13, 13}), grade > 1 ? Color(0xFFF0C0) : cloth, thin);
            c.solid(circle({-2.5, s + 19.5}, 2), grade > 1 ? Color(0xFFF0C0) : cloth, {.outline = 1.2, .soft = 1});
        }
        // The belt covers the lower edges of cloth and breastplate, so it follows them, and the
        // buckle follows the belt.
        c.solid(belt(f), leather.dim(0.1), fine(1.8, 3));
        c.solid(box({-6, -f.waist - 1, 9, 7.5}, 2), colors::brass, thin);
    });
    // Grades 0, 1 and 2 get bells 19, 21.5 and 24 wide.
    shoulders(it, p, 19.0 + grade * 2.5, grade == 0 ? colors::brass : p.trim);
}

void squireCoat(Puppet& it, const Person& p) {
    const Frame& f = *p.frame;
    const int grade = p.grade;
    // Above grade 1 the flare also moves the forearms into the hand's layer, as sleeves does for a
    // flare over 1.
    sleeves(it, p, {.upper = p.cloth, .lower = p.cloth, .hand = linen, .flare = grade > 1 ? 1.5 : 1.0, .cuff = p.trim});
    legs(it, p, {.leg = p.under, .shoe = p.cloth.dim(0.4), .cuff = p.trim});
    if (grade == 1) cloak(it, p, 74, 30, linen, 0xB8C8DC);
    // None of these knots is a corner, so the edge rolls in waves, from 7 above the cloak's length
    // to 5 below it.
    if (grade > 1) // falls like water
        cloak(it, p, 98, 42, p.cloth.mixed(0x8FE0F0, 0.4), 0xE8FBFF,
              {{0.9, 4}, {0.62, -7}, {0.36, 5}, {0.08, -7}, {-0.2, 5}, {-0.5, -5}});
    skirt(it, p, grade > 1 ? 34 : 27, 1.8, p.cloth, {{2, p.trim}});
    if (grade > 0)
        it.part(Layer::Hips, "hem", [=](Canvas& c) { // a panel in front, with two ripples
            // 34 and 27 are the lengths given to skirt above and must change with them. The
            // panel's tip then ends 1.5 below the middle of the rim.
            const double w = -f.waist, low = w + (grade > 1 ? 34 : 27);
            c.solid(blob({{-7, w, true}, {6, w, true}, {8, low - 8}, {0, low + 2, true}, {-9, low - 8}}), linen, thin);
            for (const double y : {9.0, 14.0})
                c.line(thread({{-5, w + y}, {-2.5, w + y - 2.4}, {0, w + y}, {2.5, w + y + 2.4}, {5, w + y}}), 0x3F8FCF,
                       1.6);
        });
    body(it, [=, cloth = p.cloth, trim = p.trim](Canvas& c) {
        c.solid(torso(f), cloth, fine());
        const double s = -f.shoulder, h = f.chest;
        // The collar is a broad V, its inner tip 11 and its outer tip 18 below the shoulder line;
        // the button at 13 covers the inner one.
        c.solid(blob({{-h * 0.85, s - 6, true},
                      {-2, s + 11, true},
                      {h * 0.75, s - 6, true},
                      {h * 1.0, s + 4},
                      {1, s + 18, true},
                      {-h * 1.08, s + 4}}),
                linen, fine(1.7, 3));
        c.solid(circle({-1, s + 13}, 3.4), trim, thin);
        c.solid(belt(f, 5), grade > 0 ? trim : leather, fine(1.8, 3));
    });
    // Grade 0 goes without bells; grade 1 gets them 17.5 wide, grade 2 gets them 20 wide.
    if (grade > 0) shoulders(it, p, 15.0 + grade * 2.5, p.trim);
}

void leafTunic(Puppet& it, const Person& p) {
    const Frame& f = *p.frame;
    const int grade = p.grade;
    sleeves(it, p,
            {.upper = grade > 0 ? p.under : p.skin,
             .lower = p.cloth.dim(0.1),
             .hand = p.skin,
             .cuff = grade > 0 ? p.trim : leather});
    legs(it, p, {.leg = p.under, .shoe = leather, .cuff = p.cloth});
    // Corners 11 to 13 below the edge, with soft knots 6 to 8 above it, cut the cloak's hem into
    // leaf tips.
    if (grade > 0)
        cloak(it, p, grade > 1 ? 94 : 66, grade > 1 ? 40 : 28, p.cloth.dim(0.22), p.cloth.lit(0.2),
              {{0.8, -8}, {0.62, 12, true}, {0.42, -8}, {0.2, 13, true}, {0, -8}, {-0.22, 11, true}, {-0.5, -6}});
    // Leaves take the place of a skirt here, so the joint is made directly.
    it.loose("hem", "body_hip", {0, -f.waist}, 36, 4);
    it.part(Layer::Hips, "hem", [=, cloth = p.cloth, trim = p.trim](Canvas& c) { // leaves, one over the other
        const double top = -f.waist - 3;
        // The darker, longer row comes first; the shorter one, shifted to the right, leaves its
        // tips in sight. Within a row the leaves go from the sides inwards, so that the middle one
        // lies on top.
        for (const auto& [shift, tone, long1] : {std::tuple{0.0, cloth.dim(0.22), 34.0}, {0.12, cloth, 28.0}})
            for (const double x : {-0.78, 0.72, -0.3, 0.32, 0.0})
                c.placed(placedAt({(x + shift) * f.chest * 0.8, top}, 180 - (x + shift) * 34),
                         [&, tone = tone, long1 = long1] {
                             // Drawn upright above its root; a turn of about 180 degrees lets it
                             // hang, and the rest fans it outwards. In the first row the leaf at
                             // -0.78 turns by 206.5 degrees, so its tip, 34 from the root, ends 15
                             // to the left and 30 below.
                             c.solid(leaf({-8.5, -long1, 17, long1 + 3}), tone, fine(1.8, 5));
                             c.line(thread({{0, -long1 + 6}, {0, -3}}), tone.dim(0.3), 1.2);
                         });
        if (grade > 0) c.solid(belt(f, 6), trim, thin);
    });
    body(it, [=, cloth = p.cloth, trim = p.trim](Canvas& c) {
        c.solid(torso(f), cloth, fine());
        const double s = -f.shoulder, h = f.chest;
        // Corners 10, 16 and 11 below the shoulder line give the collar three leaf tips.
        c.solid(blob({{-h * 1.2, s + 1},
                      {-h * 0.6, s - 9},
                      {h * 0.6, s - 9},
                      {h * 1.2, s + 1},
                      {h * 0.85, s + 10, true},
                      {h * 0.2, s + 5},
                      {-2, s + 16, true},
                      {-h * 0.4, s + 6},
                      {-h * 0.95, s + 11, true}}),
                cloth.lit(0.28), fine(1.8, 4));
        c.solid(belt(f, 5), grade > 0 ? trim : leather, fine(1.8, 3));
        if (grade > 0) c.solid(leaf({-6, s - 3, 9, 12}), trim, thin);
    });
}

void pilgrimRobe(Puppet& it, const Person& p) {
    const Frame& f = *p.frame;
    // With an arm 10 wide, this flare opens the sleeves to 16.7 at the wrist and lays them over
    // the hands.
    sleeves(it, p, {.upper = p.cloth, .lower = p.cloth, .hand = p.skin, .flare = 1.9, .cuff = p.trim});
    legs(it, p, {.leg = p.skin, .shoe = 0xB8804A, .cuff = p.trim, .height = 0.25});
    // With waist 60 and ankle 8 this is 36.4. The stole takes 0.72 of it and ends 26 below the
    // waist, while the rim lies 33 below.
    const double length = (f.waist - f.ankle) * 0.7;
    skirt(it, p, length, 2.05, p.cloth,
          p.grade > 0 ? std::vector<std::pair<double, Color>>{{2, p.trim}, {8, 0xFFE7A8}}
                      : std::vector<std::pair<double, Color>>{{2, p.trim}});
    body(it, [=, cloth = p.cloth](Canvas& c) { c.solid(torso(f), cloth, fine()); });
    it.part(Layer::Chest, "hem", [=, trim = p.trim, grade = p.grade](Canvas& c) { // a stole down the front
        const double h = f.chest, s = -f.shoulder, low = -f.waist + length * 0.72;
        // Mirrored round x = -1, not 0: with a chest of 20 the upper outer corners lie at 18 and
        // -20, both 19 away from it.
        for (const double side : {-1.0, 1.0}) {
            const Shape stole = blob({{side * h * 0.95 - 1, s - 4, true},
                                      {side * h * 0.4 - 1, s - 7, true},
                                      {side * 2.5 - 1, s + 12},
                                      {side * 3.5 - 1, low, true},
                                      {side * 11 - 1, low, true},
                                      {side * 9 - 1, s + 14}});
            c.solid(stole, trim, fine(1.7, 4));
            // Being 8 wide and starting at 2.2 on the right, the bell has its middle at 6.2, near
            // that of the stole's end, which runs from 2.5 to 10.
            c.solid(bell({side * 7.2 - 5, low - 12, 8, 8}), grade > 0 ? 0xFFF6D0 : 0xF6E3B0,
                    {.outline = 1.1, .soft = 2});
        }
        // Drawn over both strips, so that it seems to hold them, and swinging with the hem as they
        // do.
        c.solid(belt(f, 5), 0xE8D2A0, thin);
    });
}

void tunerCoat(Puppet& it, const Person& p) {
    const Frame& f = *p.frame;
    sleeves(it, p, {.upper = p.cloth, .lower = p.cloth, .hand = p.skin, .flare = 1.25, .cuff = p.trim});
    legs(it, p, {.leg = 0x3A3444, .shoe = 0x2E2836, .cuff = p.trim});
    // The corner 30 above the edge parts the coat into two tails, whose tips are the corners at
    // 0.9 and -0.45.
    cloak(it, p, 84, 28, p.cloth.dim(0.3), p.under,
          {{0.9, 4, true}, {0.5, -22}, {0.3, -30, true}, {0.1, -22}, {-0.45, 2, true}});
    skirt(it, p, 34, 1.7, p.cloth, {{2, p.under}});
    body(it, [=, cloth = p.cloth, under = p.under, trim = p.trim](Canvas& c) {
        const double h = f.chest, s = -f.shoulder, w = -f.waist;
        c.solid(torso(f), cloth, fine());
        c.solid(blob({{-h * 0.5, s - 6, true}, {h * 0.3, s - 6, true}, {-1, w, true}}), under, thin);
        for (int i = 0; i < 3; ++i) c.fill(circle({h * 0.42, s + 7.0 + i * 7}, 1.9), trim);
        c.solid(belt(f, 4.5), 0x2E2836, thin);
    });
    // A part of its own in the collar's layer, apart from the torso's drawing. Its points rise 20
    // and 24 above the shoulder line.
    it.part(
        Layer::Collar, "body_upper",
        [=, cloth = p.cloth, under = p.under](Canvas& c) { // ears are protected up to the cheeks
            const double h = f.chest, s = -f.shoulder;
            c.solid(blob({{-h * 0.5, s - 2}, {-h * 1.2, s - 20, true}, {-h * 0.9, s + 4}}), cloth.lit(0.08), fine());
            c.solid(blob({{h * 0.3, s}, {h * 1.5, s - 24, true}, {h * 1.25, s}, {h * 0.8, s + 6}}), cloth.lit(0.08),
                    fine());
            c.fill(blob({{h * 0.5, s - 2}, {h * 1.28, s - 17, true}, {h * 1.0, s}}), under);
        });
    // Grade 0 ends here, so whatever the coat needs at every grade must be added before this line.
    if (p.grade < 1) return;
    // The sign of `side` mirrors places and angles. Either wing has its own joint, so the two can
    // swing apart.
    for (const double side : {-1.0, 1.0}) { // forks like wings
        const std::string bone = side < 0 ? "inner_wing" : "outer_wing";
        it.loose(bone, "body_upper", {side * 5, -f.shoulder + 4}, 60, 5);
        it.part(Layer::Aura, bone, [=, trim = p.trim, glow = p.under](Canvas& c) {
            // Four forks to a wing, turned outwards by 28, 53, 78 and 103 degrees and 96, 83, 70
            // and 57 long, so they get shorter the further they lean.
            for (int i = 0; i < 4; ++i)
                c.placed(placedAt({side * 5, -f.shoulder + 6}, side * (28.0 + i * 25)), [&] {
                    const double far = 96 - i * 13.0;
                    c.solid(box({-2, -far * 0.5, 4, far * 0.5}, 2), trim, fine(1.8, 3));
                    // The handle fills the lower half, up to 48 on the longest fork. The curve
                    // between the prongs dips to 46.6, so the two run into each other.
                    Shape u;
                    u.start({-6, -far})
                        .line({-6, -far * 0.56})
                        .curve({-6, -far * 0.46}, {6, -far * 0.46}, {6, -far * 0.56})
                        .line({6, -far});
                    // A thinner stroke over one of ink leaves 1.8 of ink along both edges; the
                    // path stays open, so the prongs have no line across their ends.
                    c.line(u, colors::ink, 7.2), c.line(u, trim.mixed(glow, 0.25), 3.6);
                });
        });
    }
}

void courierJacket(Puppet& it, const Person& p) {
    const Frame& f = *p.frame;
    sleeves(it, p, {.upper = p.cloth, .lower = p.cloth, .hand = leather, .cuff = p.trim});
    legs(it, p, {.leg = p.skin, .shoe = leather, .cuff = linen, .height = 0.75});
    for (const std::string side : {"inner_leg_upper", "outer_leg_upper"}) {
        const Point at = it.at(side);
        // Shorts, added after the bare legs in the same layer so that they cover them. They end 14
        // to 16 below the hip joint.
        it.part(side[0] == 'i' ? Layer::FarLeg : Layer::NearLeg, side, [=, under = p.under](Canvas& c) {
            c.solid(blob({{at.x - f.leg * 0.6, at.y - 2},
                          {at.x + f.leg * 0.6, at.y - 2},
                          {at.x + f.leg * 0.7, at.y + 14},
                          {at.x, at.y + 16},
                          {at.x - f.leg * 0.7, at.y + 14}}),
                    under, fine());
        });
    }
    if (p.grade > 0)
        for (const std::string side : {"inner_leg_foot", "outer_leg_foot"}) {
            const Point at = it.at(side);
            it.part(side[0] == 'i' ? Layer::FarLeg : Layer::NearLeg, side, [=](Canvas& c) {
                // Counting down puts the longest feather on top: they are 17, 21 and 25 long, at
                // 92, 72 and 52 degrees. The last one ends about 20 behind its root and 15 above
                // it.
                for (int i = 2; i >= 0; --i)
                    c.placed(placedAt({at.x + 5, at.y - 2}, 52 + i * 20), [&] {
                        c.solid(blob({{-3.4, 0}, {-4, -14}, {0, -25 + i * 4.0, true}, {3.6, -12}, {3, 0}}), 0xFFF8E6,
                                thin);
                    });
            });
        }
    skirt(it, p, 13, 1.5, p.cloth, {{2, p.trim}});
    body(it, [=, cloth = p.cloth, trim = p.trim](Canvas& c) {
        const double h = f.chest, s = -f.shoulder, w = -f.waist;
        c.solid(torso(f), cloth, fine());
        for (int i = 0; i < 3; ++i)
            c.solid(circle({-h * 0.45, s + 5.0 + i * 8}, 2.1), trim, {.outline = 1.1, .soft = 1});
        // The strap is drawn twice along the same points, ink below and leather on top, so both
        // lists must change together. It ends beside the bag's joint.
        c.line(thread({{-h * 0.85, s - 3}, {0, s + 12}, {h * 0.9, w + 2}}), colors::ink, 7),
            c.line(thread({{-h * 0.85, s - 3}, {0, s + 12}, {h * 0.9, w + 2}}), leather.lit(0.1), 3.6);
    });
    scarf(it, p, 0xE8A040, 24);
    // With a joint of its own at the hip, the bag swings apart from the skirt.
    it.loose("bag", "body_hip", {f.chest * 0.9, -f.waist}, 20, 3);
    it.part(Layer::Collar, "bag", [=](Canvas& c) {
        const double x = f.chest * 0.9 - 13, y = -f.waist - 1;
        c.solid(box({x, y, 30, 24}, 6), leather.lit(0.12), fine());
        c.solid(blob({{x - 1, y, true}, {x + 31, y, true}, {x + 29, y + 11}, {x + 15, y + 16}, {x + 1, y + 11}}),
                leather, fine(1.7, 3));
        c.solid(circle({x + 15, y + 13}, 3), colors::brass, thin);
        // Drawn last, the letter overlaps the bag by 1 and stands 6 to 8 out of it.
        c.solid(polygon({{x + 6, y - 6}, {x + 20, y - 8}, {x + 21, y + 1}, {x + 7, y + 1}}), 0xFFFBEE,
                thin); // somebody's letter
    });
}

void tailcoat(Puppet& it, const Person& p) {
    const Frame& f = *p.frame;
    sleeves(it, p, {.upper = p.cloth, .lower = p.cloth, .hand = linen, .cuff = p.trim});
    legs(it, p, {.leg = p.cloth, .shoe = p.cloth.dim(0.4), .cuff = {0, 0}, .height = 0.2});
    // The hem rises to a corner 38 above the edge, which splits the cloak into two tails with tips
    // 12 and 10 below it.
    cloak(it, p, 98, 24, p.cloth.dim(0.2), p.trim,
          {{0.85, 12, true}, {0.5, -20}, {0.32, -38, true}, {0.1, -20}, {-0.3, 10, true}, {-0.5, -20}});
    // A short hem, whose rim lies 7 below the waist at its sides and leaves the length to the
    // tails.
    skirt(it, p, 10, 1.3, p.cloth);
    body(it, [=, cloth = p.cloth, trim = p.trim](Canvas& c) {
        const double h = f.chest, s = -f.shoulder, w = -f.waist;
        c.solid(torso(f), cloth, fine());
        c.solid(
            blob({{-h * 0.66, s - 6, true}, {h * 0.42, s - 6, true}, {h * 0.3, w}, {-2, w + 6, true}, {-h * 0.5, w}}),
            0xF4F8FC, thin);
        // The bow tie lies over the top of the shirt front, 10 high at its ends and 2 at the knot.
        c.solid(
            blob(
                {{-h * 0.7, s - 2}, {-2, s + 3}, {h * 0.42, s - 2}, {h * 0.42, s + 8}, {-2, s + 5}, {-h * 0.7, s + 8}}),
            trim, thin);
        // Studs 6 apart; the first starts 12 below the shoulder line, clear of the tie, which ends
        // at 8.
        for (int i = 0; i < 3; ++i) c.fill(circle({-2, s + 12.0 + i * 6}, 1.6), trim);
    });
}

} // namespace sample::figures
