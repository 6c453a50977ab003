/*
 * Paints a face in a given look from a set of features, round the middle of the head. drawFace
 * lays down cheeks and freckles, then the eyes, brows and mouth and, for one look, a drop beside
 * the near eye. The helpers draw an eye or a mouth round an origin of its own, and placed brings
 * it to its size and position. Line widths inside an eye are therefore fractions of the eye and
 * not head units.
 */
#include "sample/content/figures/Face.h"

namespace sample::figures {

namespace {

constexpr Color lash = 0x33202A, lips = 0x6A2A2A;

// An eye round the origin, one wide and one high; its outer corner is at the right.
void openEye(Canvas& c, const Features& f, double lid) {
    const Shape white = f.whites ? blob({{-0.46, 0.12},
                                         {-0.36, -0.32},
                                         {0.04, -0.5},
                                         {0.42, -0.3},
                                         {0.48, 0.08},
                                         {0.34, 0.4},
                                         {0, 0.5},
                                         {-0.34, 0.4}})
                                 : oval({-0.44, -0.5, 0.88, 1});
    c.fill(white, 0xFFFBF4);
    c.within(white, [&] {
        // Without whites the iris runs from -0.46 to 0.46, past the oval's -0.44 to 0.44, so it
        // fills the whole eye and the clip cuts off the excess.
        const Shape iris = f.whites ? oval({-0.42, -0.46, 0.78, 0.98}) : oval({-0.46, -0.52, 0.92, 1.04});
        c.fill(iris, Paint::linear({0, -0.46}, {0, 0.52},
                                   {{0, f.iris.dim(0.66)}, {0.42, f.iris.dim(0.2)}, {1, f.iris.lit(0.55)}}));
        c.fill(oval({-0.22, -0.28, 0.38, 0.5}), f.iris.dim(0.82));
        c.line(iris, f.iris.dim(0.75), 0.07);
        // The lid's shadow ends at -0.3 + lid, so at the full sleepy droop of 0.34 it comes down
        // to 0.04. It goes over the iris but under the two highlights, which stay bright.
        c.fill(box({-0.6, -0.6, 1.2, 0.3 + lid}), lash.faded(0.28));
        c.fill(oval({-0.34, -0.32, 0.3, 0.32}), colors::white);
        c.fill(oval({0.02, 0.2, 0.18, 0.16}), colors::white.faded(0.85));
    });
    c.fill(blob({{-0.54, 0.02, true},
                 {-0.38, -0.4 + lid},
                 {0.04, -0.64 + lid},
                 {0.46, -0.46 + lid},
                 {0.74, -0.12, true},
                 {0.5, -0.16},
                 {0.3, -0.36 + lid},
                 {0.02, -0.46 + lid},
                 {-0.3, -0.28 + lid}}),
           lash);
}

void shutEye(Canvas& c, double bow) { // bow above 0: a lowered lid, below 0: a smile
    // The curve flips with the sign of bow while the middle stays 0.15 thick: its upper edge lies
    // at about 0.28 for a bow of 1 and at about -0.24 for -1.
    c.fill(blob({{-0.56, -0.05 * bow, true},
                 {-0.2, 0.26 * bow + 0.02},
                 {0.2, 0.27 * bow + 0.02},
                 {0.62, -0.1 * bow, true},
                 {0.22, 0.27 * bow + 0.17},
                 {-0.2, 0.26 * bow + 0.17}}),
           lash);
}

void drawMouth(Canvas& c, Look look) { // round the origin
    const Finish edge{.outline = 1.3, .ink = lips, .shadow = 0, .light = 0};
    switch (look) {
    case Look::Calm:
    case Look::Blink:
        c.line(thread({{-4.5, -0.6}, {-0.8, 1.5}, {4.2, -0.4}}), lips, 1.5);
        break;
    case Look::Fierce:
        c.solid(blob({{-6, -2, true}, {0, -3}, {6, -1.6, true}, {4, 4}, {-2, 4.4}}), 0x8A2E30, edge);
        break;
    case Look::Glad:
        c.solid(blob({{-8, -2.6, true}, {0, -1.4}, {8, -2.6, true}, {5, 5}, {-3, 5.4}}), 0x9A3434, edge);
        c.fill(oval({-3, 2, 7, 3}), 0xE88070);
        break;
    case Look::Hurt:
    case Look::Sheepish:
        c.line(thread({{-6, 2}, {-3, -0.4}, {0.5, 2}, {4, -0.4}}), lips, 1.5);
        break;
    }
}

} // namespace

void drawFace(Canvas& c, const Features& f, Look look) {
    for (const Point cheek : {Point{f.far.x + 2, f.far.bottom() + 1}, Point{f.near.right() - 1, f.near.bottom() + 1}}) {
        c.placed({1, 0, 0, 0.6, cheek.x, cheek.y}, [&] {
            // The comparison leans on the order of Look: Glad and Sheepish must stay its last two
            // values. The lift of the brows below uses the same test.
            c.glow({0, 0}, 8, Color(0xF0705A, look >= Look::Glad ? 0.7 : 0.4));
        });
        if (!f.freckles) continue;
        for (const Point spot : {Point{-3, -2}, Point{1, 0.5}, Point{5, -2.5}})
            c.fill(circle({cheek.x + spot.x, cheek.y + spot.y}, 1.1), Color(0xA8603A, 0.8));
    }
    const auto eye = [&](const Rect& r, double outwards) {
        // The eye is drawn with its outer corner at the right, so a negative width mirrors it for
        // the far side. With the default far eye, 13.5 wide and centred at x -22.5, the unit point
        // 0.5 lands on -29.25, its left edge.
        c.placed({r.width * outwards, 0, 0, r.height, r.x + r.width / 2, r.y + r.height / 2}, [&] {
            switch (look) {
            case Look::Calm:
                return openEye(c, f, f.sleepy * 0.34);
            case Look::Fierce:
                return openEye(c, f, 0.08);
            case Look::Blink:
                return shutEye(c, 1);
            case Look::Glad:
            case Look::Sheepish:
                return shutEye(c, -1);
            case Look::Hurt:
                return c.line(thread({{0.42, -0.3, true}, {-0.34, 0.02, true}, {0.42, 0.3, true}}), lash, 0.15);
            }
        });
    };
    eye(f.far, -1);
    eye(f.near, 1);

    // Positive anger lowers the nose ends of the brows and raises the outer ones. On a Fierce face
    // with default features the far brow runs from about y -10.5 outside to -6.25 at the nose.
    const double anger = f.slant + (look == Look::Fierce                           ? 3
                                    : look == Look::Hurt || look == Look::Sheepish ? -3
                                                                                   : 0),
                 lift = look >= Look::Glad ? -2 : 0;
    if (f.brow.alpha > 0) { // they end at the nose side
        const double far = f.far.y - 4.5 + lift, near = f.near.y - 4.2 + lift, a = f.far.x, b = f.near.right();
        c.fill(blob({{a - 1, far - anger * 0.4, true},
                     {a + 7, far - 2.6 + anger * 0.3},
                     {a + 14, far + anger, true},
                     {a + 7, far - 0.2 + anger * 0.3}}),
               f.brow);
        c.fill(blob({{b - 19, near + anger, true},
                     {b - 10, near - 3 + anger * 0.3},
                     {b, near + 0.4 - anger * 0.5, true},
                     {b - 10, near - 0.5 + anger * 0.3}}),
               f.brow);
    }
    // The size scales the line widths along with the shape.
    if (f.smile > 0) c.placed({f.smile, 0, 0, f.smile, f.mouth.x, f.mouth.y}, [&] { drawMouth(c, look); });
    if (look == Look::Sheepish)
        c.solid(drop({f.near.right() + 4, f.near.y - 12, 8, 12}), 0xBFE4F4,
                {.outline = 1.2, .ink = 0x4A7A9A, .soft = 2});
}

} // namespace sample::figures
