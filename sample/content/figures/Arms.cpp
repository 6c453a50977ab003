/*
 * Draws hand-held tools and fits them to a puppet whose joints are already placed. A tool's
 * drawing is written round the origin, which stands for the far fist: negative x points forward,
 * negative y points up. The helpers shift that drawing to the joint "inner_arm_weapon", set
 * "fire_pos" from the same origin and, for two-handed tools, bring the near hand onto the shaft.
 * Drawings run later than the functions that make them, so they carry copies of positions, colours
 * and grade. Stance values set after a helper replace the ones it wrote, so the order of calls
 * counts.
 */
#include "sample/content/figures/Body.h"

namespace sample::figures {

namespace {

// Tools are drawn round the fist that holds them and point forward; a raised forearm lifts them.
void hold(Puppet& it, const Draw& draw, const std::string& slot = "", double alpha = 1) {
    // The joint is read once, now, and copied into the drawing along with the drawing passed in.
    // Capturing by reference would leave both dangling, since the stored lambda outlives this
    // call.
    const Point grip = it.at("inner_arm_weapon");
    it.looks(Layer::FarTool, "inner_arm_weapon", {[=](Canvas& c) { c.placed(placedAt(grip), [&] { draw(c); }); }}, slot,
             alpha);
}

// Takes the same grip-based coordinates as the drawings, so a point can be read straight off a
// tool's outline: the oar's {-100, 0} lies in its blade, which spans -66 to -118. The joint hangs
// on the weapon joint and has to be given in puppet space, hence the sum.
void muzzle(Puppet& it, Point from) {
    const Point grip = it.at("inner_arm_weapon");
    it.joint("fire_pos", "inner_arm_weapon", {grip.x + from.x, grip.y + from.y});
}

// The near hand takes hold as well, that far behind the far one.
void bothHands(Puppet& it, double behind) {
    // The lines below reach this limb through limbs.back(), so nothing may add another limb in
    // between. The bow relies on the same thing after its own call.
    it.limb("outer_arm_upper", "outer_arm_lower", "outer_arm_hand", "nh", -1);
    const Point grip = it.at("inner_arm_weapon");
    it.limbs.back().grips = it.index("inner_arm_weapon");
    // The hold point is in puppet space, 4 above the shaft's axis. With the oar's 24 it falls on
    // the wood behind the fist, as that shaft runs on to 62.
    it.limbs.back().grip = {grip.x + behind, grip.y - 4};
    it.stance["grip"] = 1;
    // Starting values for a two-handed hold; a tool that needs others must set them after this
    // call, as the bow does.
    it.stance["fa"] = 34, it.stance["fb"] = 40;
}

// Lies along the x axis, centred on y 0. The end named first must be the smaller, because to -
// from is the length: -42 to 14 gives a shaft 56 long, and width 5 reaches from -2.5 to 2.5.
void shaft(Canvas& c, double from, double to, const Color& color = 0x8A5A34, double width = 5) {
    c.solid(box({from, -width / 2, to - from, width}, width / 2), color, fine(1.9, 3));
}

void grooved(Canvas& c, const Rect& r, const Color& wood) { // a log end on
    c.solid(box(r, 6), wood, fine(2.1, 6));
    // Two grooves at 30 and 68 percent of the height, stopping 3 and 4 short of the ends. For the
    // clappers' {-30, -12, 52, 21} they run from x -27 to 18 at y -5.7 and 2.28. They come after
    // the box, which would cover them.
    for (const double y : {0.3, 0.68})
        c.line(thread({{r.x + 3, r.y + r.height * y}, {r.right() - 4, r.y + r.height * y}}), wood.dim(0.3).faded(0.6),
               1.4);
}

} // namespace

void hammer(Puppet& it, const Person& p) {
    hold(it, [](Canvas& c) {
        shaft(c, -42, 14);
        // The head reaches back to x -36 and the shaft starts at -42, so the wood runs 6 into the
        // head and has to be drawn first to vanish beneath it.
        c.solid(blob({{-56, -21}, {-38, -21}, {-36, -12}, {-36, 12}, {-38, 21}, {-56, 21}, {-58, 12}, {-58, -12}}),
                0x8E98A4, fine(2.1, 5));
        c.solid(box({-58.5, -21.5, 23, 7}, 2), colors::brass, thin);
    });
    // Just inside the lower edge of the head, which ends at y 21, so a blow lands under the hammer
    // and not at its front.
    muzzle(it, {-48, 20});
    swing(it, p.trim.lit(0.4), 90);
}

void sickle(Puppet& it, const Person& p) {
    hold(it, [](Canvas& c) {
        shaft(c, -16, 12);
        // The blade leaves the shaft near x -14, runs forward to -50 and curls up to its point at
        // y -40.
        c.solid(blob({{-14, -4},
                      {-18, 3, true},
                      {-34, 3},
                      {-48, -8},
                      {-50, -26},
                      {-38, -40, true},
                      {-42, -24},
                      {-38, -12},
                      {-28, -6}}),
                steel, fine(1.9, 4));
    });
    // On the outer curve of the blade, between its points {-48, -8} and {-50, -26}.
    muzzle(it, {-48, -12});
    it.stance["fa"] = 30, it.stance["fb"] = 2; // clear of the face
    swing(it, p.trim.lit(0.4), 84);
}

void oar(Puppet& it, const Person& p) {
    bothHands(it, 24);
    hold(it, [](Canvas& c) {
        shaft(c, -70, 62, 0xB98A55);
        // Overlaps the shaft by 4, from -70 to -66, so that no gap shows between wood and blade.
        c.solid(blob({{-66, -5}, {-78, -11}, {-112, -11}, {-118, 0}, {-112, 11}, {-78, 11}, {-66, 5}}), 0xB98A55,
                fine());
        c.line(thread({{-76, 0}, {-110, 0}}), 0x8A5A34, 1.5);
        // The pale band is 22 high, the full width of the blade from -11 to 11; widen one and the
        // other must follow.
        c.solid(box({-86, -11, 7, 22}, 1), 0xF4EEDC, thin);
    });
    muzzle(it, {-100, 0});
    // The colour is fixed, and nothing else here depends on the person. The parameter only keeps
    // the signature that the other tools have.
    swing(it, Color(0x8FD0F0), 140);
    (void)p;
}

void lanternPole(Puppet& it, const Person& p) {
    hold(it, [](Canvas& c) {
        shaft(c, -78, 50, 0x6A4A34);
        // The same line twice, 5 wide in ink and then 2.4 in brass, which leaves an ink edge of
        // 1.3 on either side.
        c.line(thread({{-76, 0}, {-90, -3}, {-96, 8}}), colors::ink, 5),
            c.line(thread({{-76, 0}, {-90, -3}, {-96, 8}}), colors::brass, 2.4);
    });
    // The end of the brass arm, {-96, 8}, carried over into puppet space. Change the arm's last
    // point and this must change too, or the lantern hangs in the air.
    const Point grip = it.at("inner_arm_weapon"), hook{grip.x - 96, grip.y + 8};
    // The lantern gets a joint of its own, made before the parts and the firing point that name
    // it.
    it.loose("lantern", "inner_arm_weapon", hook, 20, 1.5);
    it.part(Layer::FarTool, "lantern", [=, light = p.trim](Canvas& c) {
        c.placed(placedAt(hook, 0), [&] {
            c.solid(circle({0, 2}, 3), colors::brass, thin);
            c.solid(box({-9, 9, 18, 20}, 5), light.lit(0.4), fine(1.9, 4));
            c.fill(drop({-4, 13, 8, 13}), 0xFFF8E0);
            c.solid(bell({-12, 2, 24, 10}), colors::brass, fine(1.7, 3)),
                c.solid(box({-11, 27, 22, 5}, 2), colors::brass, thin);
        });
    });
    // The glow is a separate part so that it has its own slot. It is drawn straight in puppet
    // space, 19 below the hook, which is the middle of the lantern's body from 9 to 29.
    it.part(
        Layer::FarTool, "lantern",
        [=](Canvas& c) {
            c.glow({hook.x, hook.y + 19}, 40, Color(0xFFCF7A, 0.55));
        },
        "fl_lantern");
    // Set by hand instead of through muzzle, because it must hang on the lantern and not on the
    // weapon joint.
    it.joint("fire_pos", "lantern", {hook.x, hook.y + 18});
    swing(it, Color(0xFFE09A), 120);
}

void clappers(Puppet& it, const Person& p) {
    const Color wood = 0xB07A48;
    hold(it, [=](Canvas& c) { grooved(c, {-30, -12, 52, 21}, wood); });
    // Only the far clapper goes through hold. This one hangs on the near hand, 6 below its joint,
    // and uses the same rectangle so that the pair match.
    const Point hand = it.at("outer_arm_hand");
    it.part(Layer::NearTool, "outer_arm_hand", [=](Canvas& c) {
        c.placed(placedAt({hand.x, hand.y + 6}), [&] { grooved(c, {-30, -12, 52, 21}, wood); });
    });
    muzzle(it, {-24, 0});
    swing(it, p.cloth.lit(0.6), 64);
}

void swordAndShield(Puppet& it, const Person& p) {
    hold(it, [trim = p.trim, grade = p.grade](Canvas& c) {
        // Length of the blade by grade: 88 at 0, 92 at 1, and 98 from 2 upwards.
        const double tip = grade > 1 ? 98 : 88 + grade * 4.0;
        c.solid(blob({{-8, -6.5, true}, {-tip + 18, -6}, {-tip, 0, true}, {-tip + 18, 6}, {-8, 6.5, true}}),
                grade > 1 ? Color(0xFFE2B0) : steel, fine());
        // The inlay is measured from the tip as well, so it grows with the blade and ends 8 short
        // of it: at -80 when the tip is at -88.
        c.fill(blob({{-12, -1.6}, {-tip + 16, -1.3}, {-tip + 8, 0, true}, {-tip + 16, 1.3}, {-12, 1.6}}),
               Color(grade > 1 ? 0xE8683A : 0x9FB4C4));
        c.solid(box({-6, -3, 23, 6}, 2.5), leather, thin);
        c.solid(blob({{-11, -14}, {-6, -15}, {-3, 0}, {-6, 15}, {-11, 14}, {-9, 0}}), trim, fine(1.8, 3));
        if (grade == 0)
            c.solid(circle({18, 0}, 4.2), trim, thin);
        else
            c.placed(placedAt({16, 0}, -90), [&] { littleBell(c, {0, 0}, 12, trim); }); // the bell that gives the title
    });
    // Stays at 80 for every grade, which lies within even the shortest blade.
    muzzle(it, {-80, 0});
    const Point hand = it.at("outer_arm_hand");
    it.part(Layer::NearHand, "outer_arm_hand", [=, cloth = p.cloth, trim = p.trim, grade = p.grade](Canvas& c) {
        c.placed(placedAt({hand.x + 3, hand.y - 3}), [&] {
            // The shield grows by 1 in radius with each grade. The cloth disc is 5 smaller and
            // drawn over the trim disc, so the rim stays 5 wide at any size.
            const double r = 20.0 + grade;
            c.solid(circle({0, 0}, r), trim, fine());
            c.solid(circle({0, 0}, r - 5), cloth, fine(1.6));
            c.solid(circle({0, 8.5}, 2.6), trim, thin);
            c.solid(bell({-8, -10, 16, 17}), trim, fine(1.6, 4));
        });
    });
    swing(it, Color(0xFFC890), 116);
}

void greatSword(Puppet& it, const Person& p) {
    bothHands(it, 15);
    hold(it, [trim = p.trim](Canvas& c) {
        // The edges swing between about 9 and 14 from the axis, which gives the blade its
        // flame-like waves.
        const Shape blade = blob({{-8, -10, true},
                                  {-40, -9},
                                  {-56, -14, true},
                                  {-74, -9},
                                  {-92, -14, true},
                                  {-108, -7},
                                  {-130, 1, true},
                                  {-108, 9},
                                  {-90, 13, true},
                                  {-74, 9},
                                  {-54, 14, true},
                                  {-40, 9},
                                  {-8, 10, true}});
        // The gradient follows the blade from the hilt at -8 almost to the tip at -130, red
        // turning to pale yellow.
        c.solid(blade, Paint::linear({-8, 0}, {-128, 0}, {{0, 0xC83A2A}, {0.5, 0xF28A3A}, {1, 0xFFE08A}}), fine());
        c.fill(blob({{-12, -3}, {-60, -3}, {-112, 1, true}, {-60, 3}, {-12, 3}}), Color(0xFFF3C8, 0.85));
        c.solid(box({-6, -3.4, 34, 6.8}, 3), leather.dim(0.2), thin);
        c.solid(blob({{-16, -20, true}, {-7, -13}, {-2, 0}, {-7, 13}, {-16, 20, true}, {-11, 0}}), trim, fine(1.9, 4));
        c.placed(placedAt({27, 0}, -90), [&] { littleBell(c, {0, 0}, 13, trim); });
    });
    // A second hold on the same grip, so the three glows sit along the blade at -40, -74 and -106
    // while their slot stays apart from the steel.
    hold(
        it,
        [](Canvas& c) {
            for (const double x : {-40.0, -74.0, -106.0}) c.glow({x, 0}, 34, Color(0xFF7A2A, 0.5));
        },
        "fl_flame");
    muzzle(it, {-110, 0});
    swing(it, Color(0xFF9A4A), 154);
}

void spear(Puppet& it, const Person& p) {
    hold(it, [trim = p.trim, grade = p.grade](Canvas& c) {
        shaft(c, -88, 66, grade > 1 ? 0x4A6AA8 : 0x8A5A34);
        const Color blade = grade > 1 ? 0xCFF2FF : steel;
        // Grades 0 and 1 share the plain leaf-shaped head ending at -122; from 2 on, the middle
        // tine reaches -130 and the outer two -120.
        if (grade < 2) {
            c.solid(blob({{-86, -8}, {-100, -6}, {-122, 0, true}, {-100, 6}, {-86, 8}, {-91, 0}}), blade, fine());
            c.line(thread({{-92, 0}, {-114, 0}}), 0x9FB4C4, 1.5);
        } else { // three tines that curl like a breaking wave
            c.solid(blob({{-84, -5},
                          {-96, -17},
                          {-120, -19, true},
                          {-106, -12},
                          {-98, -5},
                          {-130, 0, true},
                          {-98, 5},
                          {-106, 12},
                          {-120, 19, true},
                          {-96, 17},
                          {-84, 5}}),
                    blade, fine());
        }
        // Drawn after shaft and head, so the collar from -90 to -81 hides the place where they
        // meet.
        c.solid(box({-90, -5, 9, 10}, 2), trim, thin);
        c.solid(circle({66, 0}, 3.6), trim, thin);
    });
    if (p.grade > 0) {
        // The tassel is tied at the rear edge of the collar. The point is in puppet space, and the
        // drawing below uses it directly without shifting the canvas.
        const Point grip = it.at("inner_arm_weapon"), knot{grip.x - 80, grip.y + 3};
        it.loose("tassel", "inner_arm_weapon", knot, 16, 1.2);
        it.part(Layer::FarTool, "tassel", [=, grade = p.grade](Canvas& c) {
            c.line(thread({{knot.x, knot.y}, {knot.x, knot.y + 7}}), 0x2E4A7A, 2.2);
            littleBell(c, {knot.x, knot.y + 6}, 13, grade > 1 ? Color(0xF4F6FF) : Color(0xC8D4E0));
        });
    }
    muzzle(it, {-116, 0});
    it.stance["fb"] = 52;
    // The spear brings its own thrust instead of calling swing: a streak from 20 to 150 in front
    // of the grip, past the longest tip, and two rings. The closing 0 is its alpha, so it stays
    // unseen until that is raised.
    it.looks(Layer::Front, "inner_arm_weapon", {[grip = it.at("inner_arm_weapon")](Canvas& c) {
                 c.fill(blob({{grip.x - 150, grip.y, true},
                              {grip.x - 96, grip.y - 9},
                              {grip.x - 20, grip.y - 2, true},
                              {grip.x - 20, grip.y + 2, true},
                              {grip.x - 96, grip.y + 9}}),
                        Color(0xBFEFFF, 0.8));
                 for (const double x : {-104.0, -126.0})
                     c.line(oval({grip.x + x - 5, grip.y - 17, 10, 34}), Color(0xBFEFFF, 0.8), 2);
             }},
             "fl_swing", 0);
}

void bow(Puppet& it, const Person& p) {
    // Half the span of the bow: 46, 52 or 58 for grades 0, 1 and 2. String, bells and leaves are
    // all placed from it.
    const double r = 46.0 + p.grade * 6;
    const Color wood = p.grade > 1 ? p.trim : p.grade > 0 ? Color(0xB8743A) : Color(0x9A6A3A);
    // One drawing serves both looks of the bow. Bend pulls the tips towards the archer: they lie
    // at y -25 when it is 0 and at -31 when it is 6.
    const auto wooden = [=, trim = p.trim, grade = p.grade](Canvas& c, double bend) {
        const double back = 22 + bend;
        c.solid(blob({{-r - 4, -back - 3, true},
                      {-r + 8, -7 - bend * 0.4},
                      {-20, 4},
                      {0, 1},
                      {20, 4},
                      {r - 8, -7 - bend * 0.4},
                      {r + 4, -back - 3, true},
                      {r - 5, bend * -0.3 + 1},
                      {20, 11},
                      {0, 8},
                      {-20, 11},
                      {-r + 5, bend * -0.3 + 1}}),
                wood, fine());
        c.solid(box({-7, 0, 14, 9}, 3), leather, thin);
        if (grade > 0)
            for (const double x : {-r * 0.62, r * 0.62}) littleBell(c, {x, 4}, 9, trim.lit(0.2));
        if (grade > 1)
            for (const double side : {-1.0, 1.0})
                c.placed(placedAt({side * (r - 8), -6}, side * 70), [&] {
                    c.solid(leaf({-5, -20, 10, 21}), 0x7CC88A, thin);
                });
    };
    // The bow hangs across: an outstretched arm sets it upright, with the string towards the archer.
    hold(
        it,
        [=](Canvas& c) {
            c.line(thread({{-r, -22, true}, {r, -22, true}}), colors::white, 1.4);
            wooden(c, 0);
        },
        "bow");
    // The drawn bow is a second look with its own slot and alpha 0, so at first only the resting
    // one shows. The string comes back to y -52, exactly where the arrow's shaft begins; the shaft
    // is 74 long and ends at 22, under the arrowhead.
    hold(
        it,
        [=](Canvas& c) {
            c.line(thread({{-r + 3, -30, true}, {0, -52, true}, {r - 3, -30, true}}), colors::white, 1.4);
            c.solid(box({-1.4, -52, 2.8, 74}, 1), 0xE8D2A0, {.outline = 1.3, .soft = 1});
            c.solid(blob({{-5, 18}, {0, 32, true}, {5, 18}}), steel, thin);
            c.solid(blob({{-5, -56, true}, {0, -46}, {5, -56, true}, {4, -42}, {-4, -42}}), 0xF0F6E0, thin);
            wooden(c, 6);
        },
        "bow_drawn", 0);
    hold(
        it,
        [=](Canvas& c) {
            c.glow({0, 26}, 26, Color(0xD8FFB0, 0.9));
        },
        "fl_swing", 0);
    // Close to the point of the drawn arrow, which lies at y 32.
    muzzle(it, {0, 30});
    bothHands(it, 0); // only while it draws
    // Puts the near hand 50 behind the grip (4 from bothHands and 46 here), next to the drawn
    // string at 52.
    it.limbs.back().grip.y -= 46;
    // This and the next line must follow bothHands, which sets the grip to 1 and the second angle
    // to 40.
    it.stance["grip"] = 0;
    it.stance["fa"] = 34, it.stance["fb"] = 20;
    // A quiver for the ones that will be found again.
    const Frame& f = *p.frame;
    it.part(Layer::Cloak, "body_upper", [=, trim = p.trim](Canvas& c) {
        c.placed(placedAt({f.chest * 0.9, -f.shoulder + 12}, 28), [&] {
            // The arrows come before the quiver: their shafts reach down to y -14 and the quiver's
            // top at -18 covers the ends.
            for (const double x : {-5.0, 0.0, 5.0}) {
                c.line(thread({{x, -14}, {x, -30}}), 0xE8D2A0, 2);
                c.solid(blob({{x - 3.6, -36}, {x, -32}, {x + 3.6, -36}, {x + 3, -24}, {x - 3, -24}}), 0xF0F6E0,
                        {.outline = 1.2, .soft = 1});
            }
            c.solid(box({-9, -18, 18, 42}, 6), leather, fine());
            c.solid(box({-9.5, -18, 19, 6}, 2), trim, thin);
        });
    });
}

void mallet(Puppet& it, const Person& p) {
    bothHands(it, 22);
    hold(it, [trim = p.trim, grade = p.grade](Canvas& c) {
        shaft(c, -78, 60, grade > 0 ? 0xE8C890 : 0xA87848);
        const Color wood = grade > 0 ? 0xFFE9A8 : 0xD8B888;
        grooved(c, {-104, -33, 28, 66}, wood);
        // The bands are 31 long against the head's 28, so they stand out 1.5 at either end.
        for (const double y : {-26.0, 19.0}) c.solid(box({-105.5, y, 31, 8}, 2), trim, fine(1.7, 3));
        if (grade > 0)
            c.solid(star({-90, 0}, 11, 8, 0.5), 0xFFFBE8, thin);
        else
            c.solid(bell({-97, -7, 14, 14}), trim, thin);
    });
    // Only a graded mallet gets this slot at all; the glow is centred on the head, which spans
    // -104 to -76.
    if (p.grade > 0)
        hold(
            it,
            [](Canvas& c) {
                c.glow({-90, 0}, 54, Color(0xFFD870, 0.55));
            },
            "fl_mallet");
    muzzle(it, {-96, 0});
    swing(it, Color(0xFFE9A0), 134);
}

void tuningForks(Puppet& it, const Person& p) {
    // Both hands use this one drawing, so the forks stay alike. The prongs reach 64 at grade 0 and
    // 8 further with each grade.
    const auto fork = [trim = p.trim, grade = p.grade](Canvas& c) {
        const double tip = 64 + grade * 8.0;
        shaft(c, -26, 12, trim.dim(0.1), 5);
        Shape u;
        u.start({-tip, -7}).line({-36, -7}).curve({-22, -7}, {-22, 7}, {-36, 7}).line({-tip, 7});
        // Three strokes along one outline: ink 8.6 wide, trim 4.6 wide leaving 2 of ink on either
        // side, and a thin light line moved up by 1.
        c.line(u, colors::ink, 8.6), c.line(u, trim, 4.6), c.line(u.moved(0, -1), trim.lit(0.6), 1.3);
        c.solid(circle({13, 0}, 4), trim, thin);
    };
    hold(it, fork);
    const Point hand = it.at("outer_arm_hand");
    it.part(Layer::NearTool, "outer_arm_hand", [=](Canvas& c) {
        c.placed(placedAt({hand.x, hand.y + 6}), [&] { fork(c); });
    });
    muzzle(it, {-60, 0});
    it.stance["na"] = 6, it.stance["nb"] = 30;
    swing(it, Color(0xC8A8FF), 100);
}

void postHorn(Puppet& it, const Person& p) {
    hold(it, [grade = p.grade](Canvas& c) {
        const Color metal = grade > 0 ? 0xFFD873 : colors::brass;
        // The tone is the outer loop, so coil and tube are both inked before either gets its
        // metal. The other way round, the ink of the tube would cut across the finished coil.
        for (const auto& [tone, width] : {std::pair{Color(colors::ink), 8.2}, {metal, 4.2}}) {
            c.line(circle({-6, -9}, 11), tone, width);
            c.line(thread({{16, -3}, {2, 3}, {-14, 2}, {-30, -2}}), tone, width);
        }
        c.solid(blob({{-26, -6}, {-38, -10}, {-46, -19, true}, {-50, -2}, {-44, 14, true}, {-36, 5}, {-26, 2}}), metal,
                fine(1.9, 4));
        c.fill(oval({-50, -14, 7, 23}), metal.dim(0.55));
        c.solid(circle({18, -4}, 3.4), metal, thin);
        if (grade > 0)
            c.placed(placedAt({-6, 2}), [&] {
                c.solid(blob({{-4, 0}, {4, 0}, {7, 18, true}, {0, 14}, {-7, 18, true}}), 0x3F9A5A, thin);
            });
    });
    it.looks(Layer::Front, "inner_arm_weapon", {[at = it.at("inner_arm_weapon")](Canvas& c) {
                 // Each ring stands 17 further out and is 14 taller but starts 7 higher, so all
                 // three stay centred 1 above the grip. Their alpha falls from 0.9 to 0.68 and
                 // 0.46.
                 for (int i = 0; i < 3; ++i)
                     c.line(oval({at.x - 62 - i * 17.0, at.y - 16 - i * 7.0, 12.0 + i * 4, 30.0 + i * 14}),
                            Color(0xFFF0B0, 0.9 - i * 0.22), 3);
             }},
             "fl_swing", 0);
    muzzle(it, {-52, -2});
}

void baton(Puppet& it, const Person& p) {
    hold(it, [trim = p.trim](Canvas& c) {
        c.solid(blob({{4, -2.6}, {-40, -1.8}, {-62, 0, true}, {-40, 1.8}, {4, 2.6}}), 0xD8F6FF, fine(1.8, 2));
        c.solid(circle({7, 0}, 5), trim, thin);
    });
    hold(
        it,
        [](Canvas& c) {
            c.glow({-58, 0}, 22, Color(0x9FE4FF, 0.8));
        },
        "fl_baton");
    it.looks(Layer::Front, "inner_arm_weapon", {[at = it.at("inner_arm_weapon")](Canvas& c) {
                 // Must agree with the baton's point at -62 in the drawing above, since the burst
                 // is drawn in puppet space.
                 const Point tip{at.x - 62, at.y};
                 // Six arms, 60 degrees apart, make a snowflake round the tip.
                 for (int i = 0; i < 6; ++i)
                     c.placed(placedAt(tip, i * 60), [&] {
                         c.line(thread({{0, -4}, {0, -30}}), Color(0xD8F6FF, 0.95), 2.6);
                         c.line(thread({{-6, -25, true}, {0, -19, true}, {6, -25, true}}), Color(0xD8F6FF, 0.9), 2);
                     });
             }},
             "fl_swing", 0);
    muzzle(it, {-62, 0});
}

void pick(Puppet& it, const Person& p) {
    hold(it, [](Canvas& c) {
        shaft(c, -48, 16);
        // One outline for both points of the head: it crosses the shaft near x -50, with the upper
        // point at y -46 and the lower at 40.
        c.solid(blob({{-54, -6},
                      {-44, -6},
                      {-42, 8},
                      {-36, 26},
                      {-26, 40, true},
                      {-46, 28},
                      {-56, 8},
                      {-58, -10},
                      {-50, -34},
                      {-34, -46, true},
                      {-42, -30},
                      {-46, -14}}),
                0x9AA2AE, fine(2, 5));
    });
    // Near the lower point, the one that comes down in a stroke.
    muzzle(it, {-46, 30});
    it.stance["fa"] = 34, it.stance["fb"] = -4;
    swing(it, p.trim.lit(0.4), 92);
}

void halberd(Puppet& it, const Person& p) {
    bothHands(it, 28);
    hold(it, [metal = p.cloth, trim = p.trim](Canvas& c) {
        shaft(c, -96, 76, 0x4A3A5A, 6);
        // Axe blade above, hook below and spike in front are three shapes, all lightened from the
        // cloth colour. The trim socket is drawn last and covers their roots from -94 to -68.
        c.solid(blob({{-70, -4}, {-74, -16}, {-66, -38, true}, {-92, -40}, {-108, -28, true}, {-96, -18}, {-94, -4}}),
                metal.lit(0.35), fine(2.1, 6));
        c.solid(blob({{-74, 4}, {-84, 22, true}, {-92, 4}}), metal.lit(0.35), fine(2, 4));
        c.solid(blob({{-92, -7}, {-108, -6}, {-134, 0, true}, {-108, 6}, {-92, 7}}), metal.lit(0.45), fine(2, 4));
        c.solid(box({-94, -6, 26, 12}, 3), trim, fine(1.8, 3));
    });
    muzzle(it, {-120, 0});
    swing(it, Color(0xC0A8FF), 158);
}

void lilyFists(Puppet& it, const Person& p) { // he strikes with them, and they ring
    // Nothing is held, so each flower hangs on its hand joint and not on the weapon joint. The
    // first letter of the name, i or o, picks the far or the near layer.
    for (const std::string side : {"inner_arm_hand", "outer_arm_hand"}) {
        const Point at = it.at(side);
        it.part(
            side[0] == 'i' ? Layer::FarHand : Layer::NearHand, side, [=, petal = p.cloth, green = p.trim](Canvas& c) {
                c.placed(placedAt({at.x, at.y - 4}), [&] {
                    // Drawn before the flower, whose rim lies between y 35 and 41, so only the
                    // lower part of this clapper, down to 44, peeps out.
                    c.solid(circle({0, 38}, 6), colors::brass, fine(1.8, 3));
                    const Shape flower = blob({{-8, 0},
                                               {8, 0},
                                               {18, 10},
                                               {19, 24},
                                               {27, 38, true},
                                               {14, 34},
                                               {8, 41, true},
                                               {0, 35},
                                               {-8, 41, true},
                                               {-14, 34},
                                               {-27, 38, true},
                                               {-19, 24},
                                               {-18, 10}});
                    c.solid(flower, petal, fine(2.1, 8));
                    // The veins run down to y 40, beyond the rim where it dips to 35, so they are
                    // drawn within the flower's outline.
                    c.within(flower, [&] {
                        for (const double x : {-9.0, 8.0})
                            c.fill(swelling({{x * 0.4, 4}, {x, 20}, {x * 1.4, 40}}, 3, 0.7), green.lit(0.3).faded(0.7));
                    });
                    c.solid(blob({{-11, 5, true}, {-8, -5}, {8, -5}, {11, 5, true}, {4, 3}, {0, 9, true}, {-4, 3}}),
                            green, thin);
                });
            });
    }
    muzzle(it, {0, 20});
    it.stance["fa"] = 26, it.stance["fb"] = 30;
    swing(it, p.trim.lit(0.5), 88);
}

} // namespace sample::figures
