// Small beasts that people carry about.
#include "sample/content/figures/Body.h"

namespace sample::figures {

void emberFriend(Puppet& it, const Person& p) {
    const Frame& f = *p.frame;
    const Point at{f.chest + 9, -f.shoulder - 14}; // on the near shoulder
    // Adding 14 back cancels the 14 taken off in at.y, so the joint sits level with the shoulder
    // while the drawing's origin floats above it. With a shoulder of 100, at.y is -114 and the
    // joint is at -100.
    it.loose("friend", "body_upper", {at.x, at.y + 14}, 24, 5);
    it.part(Layer::Front, "friend", [=](Canvas& c) {
        c.placed(placedAt(at), [&] {
            c.solid(blob({{-4, -10}, {-9, -22, true}, {0, -19}, {5, -33, true}, {10, -19}, {19, -24, true}, {14, -8}}),
                    0xFFC04A, fine(1.8, 4));
            c.solid(circle({2, 0}, 14.5), 0xF2843A, fine(2, 6));
            c.fill(oval({-9, -3, 16, 13}), Color(0xFFE09A, 0.8));
            // The comma joins both fills into one statement, so the loop without braces paints an
            // eye and its glint for each x.
            for (const double x : {-6.0, 4.0})
                c.fill(oval({x - 2, -4, 4.4, 6.6}), 0x33202A), c.fill(circle({x - 0.6, -2.4}, 1.1), colors::white);
            c.line(thread({{-3, 4.6}, {-1, 6}, {1.4, 4.6}}), 0x6A2A2A, 1.3);
        });
    });
    // The glow is a second part on the same joint, so it belongs to the beast's own bone too. It
    // is drawn outside placed(), which is why at is added by hand.
    it.part(
        Layer::Front, "friend",
        [=](Canvas& c) {
            c.glow({at.x, at.y - 6}, 30, Color(0xFF9A3A, 0.35));
        },
        "fl_friend");
}

void waterFriend(Puppet& it, const Person& p) { // winds round the near arm and up over the shoulder
    const Frame& f = *p.frame;
    const Point at{f.chest + 16, -f.shoulder - 6};
    it.loose("friend", "body_upper", {at.x - 4, at.y + 20}, 30, 2);
    it.part(Layer::Front, "friend", [=](Canvas& c) {
        c.placed(placedAt(at), [&] {
            // The ribbon goes down first because its last point, {4, 2}, lies inside the head
            // painted next, which hides the loose end.
            const Shape ribbon = swelling({{-14, 46}, {6, 42}, {16, 28}, {2, 20}, {-8, 12}, {4, 2}}, 15, 0.6);
            c.solid(ribbon, 0x9AE0F0, fine(1.9, 5));
            c.solid(blob({{-16, -6}, {-12, -17}, {2, -21}, {15, -14}, {17, 0}, {6, 9}, {-8, 7}}), 0xAEEAF6, fine(2, 6));
            c.solid(blob({{8, -16}, {16, -28}, {24, -24, true}, {20, -12}}), 0xE8FBFF, thin);
            for (const double x : {-8.0, 2.0})
                c.fill(oval({x - 2, -9, 4.4, 6.8}), 0x1F3A5A), c.fill(circle({x - 0.6, -7.4}, 1.1), colors::white);
            c.line(thread({{-5, 0}, {-3, 1.4}, {-0.6, 0}}), 0x1F4A6A, 1.3);
        });
    });
}

void leafFriend(Puppet& it, const Person& p) { // asleep on the archer's head
    // The joint is passed through headPlace, while the drawing under onHead uses plain head
    // coordinates. The pivot lies 10 below the drawing's origin, at -42 against -52.
    it.loose("friend", "head", headPlace(p) * Point{8, -42}, 20, 6);
    onHead(it, p, Layer::Hat, "friend", [](Canvas& c) {
        c.placed(placedAt({8, -52}), [&] {
            c.solid(oval({-18, -10, 36, 25}), 0xE8D8A8, fine(2, 6));
            c.solid(blob({{-22, 4, true}, {-16, -14}, {4, -22}, {24, -12}, {30, 8, true}, {14, 2}, {-4, -4}}), 0x9ACC4A,
                    fine(2, 6));
            c.line(thread({{-14, -4}, {6, -14}, {26, 4}}), 0x5A8A2A, 1.4);
            for (const double x : {-9.0, 1.0}) c.line(thread({{x - 2.6, 5}, {x, 6.8}, {x + 2.6, 5}}), 0x33202A, 1.5);
            c.line(circle({-16, -18}, 3), Color(0xFFFFFF, 0.8), 1.4),
                c.line(circle({-23, -27}, 4.4), Color(0xFFFFFF, 0.6), 1.4);
        });
    });
}

} // namespace sample::figures
