// Whose turn it is, what is chosen, and who can be reached.
#include "sample/content/effects/Effects.h"
#include "sample/content/effects/Pieces.h"

#include <fmt/format.h>

#include <cmath>
#include <numbers>

namespace sample::effects {

namespace {

constexpr double pi = std::numbers::pi;

// A ring on the ground with small bells let into it. Bones that are squeezed cannot turn, so the bells themselves go
// round.
Effect groundRing(const char* name, const Color& tone, double radius, int signs, const Piece& sign) {
    const Piece ring = pieces::ring(radius, 3.5, tone), inner = pieces::ring(radius * 0.78, 1.6, tone),
                light = pieces::glow(radius * 1.3, tone.faded(0.7));
    // What lies on the ground is squeezed to about a third of its height, and the way of the signs
    // with it, so that they stay on the ring.
    constexpr double flat = 0.34, period = 2;
    // Shared by both actions; `move` acts on ring, light and signs together, so "end" can widen
    // and fade them as one.
    const auto lie = [=](Act& it, const Move& move) {
        it.within(move, [&] {
            it.show(light, {.every = period, .high = flat, .alpha = Curve(0.7) + wave(0.2, period)});
            it.rings(ring, {.lasts = period, .every = period, .from = 0.75, .to = 1.35, .flat = flat, .alpha = 0.7});
            it.show(ring, {.high = flat});
            it.show(inner, {.high = flat});
            for (int i = 0; i < signs; ++i) {
                // In one period each sign goes only as far as the place of the next. All look
                // alike, so the loop closes unseen: with 8 signs each goes 45 degrees in 2
                // seconds, and a full round would take 16.
                const double start = static_cast<double>(i) / signs,
                             turn = 1.0 / signs; // the next one's place after one period
                const auto at = [=](double t) { return (start + turn * t / period) * 2 * pi; };
                // Only the place is squeezed, not the sign. It is largest, 1.05, at the lowest
                // point of the ring, which seems nearest, and smallest, 0.65, at the far side.
                it.show(sign, {.every = period,
                               .x = Curve([=](double t) { return std::cos(at(t)) * radius; }),
                               .y = Curve([=](double t) { return std::sin(at(t)) * radius * flat; }),
                               .size = Curve([=](double t) { return 0.85 + 0.2 * std::sin(at(t)); })});
            }
        });
    };
    return {name,
            {{"start", period, [=](Act& it) { lie(it, {}); }, "start"},
             {"end", 0.25, [=](Act& it) {
                  // Grows and fades out within the length of the action, and no other follows.
                  lie(it, {.size = {{0, 1}, {0.25, 1.5}}, .alpha = {{0, 1}, {0.25, 0}}});
              }}}};
}

std::vector<Effect> activeCircle() {
    return {groundRing("activeCircle", 0xFFE08A, 74, 8, pieces::twinkle(13, 0xFFF6D0))};
}

std::vector<Effect> targettingCircle() {
    const Piece hook = pieces::solid("hook", 24, 24, [](Canvas& c) {
        c.solid(polygon({{0, 9}, {-9, -7}, {0, -3}, {9, -7}}), 0xFF5A4A,
                {.outline = 2, .soft = 3, .shadow = 0.2, .light = 0.4});
    });
    return {groundRing("targettingCircle", 0xFF7A5A, 70, 4, hook)};
}

// A light runs round the frame of what is chosen.
Effect frame(const char* name, const Shape& outline, Point middle, const std::function<Point(double)>& way) {
    const Rect room = outline.box();
    const double period = 1.5;
    // The 20 to spare on each side hold the widest line, which reaches 8 beyond the outline. As
    // the piece is centred, `middle` must be the middle of the outline's box.
    const Piece glowing{std::string(name) + "_light", room.width + 40, room.height + 40,
                        [=](Canvas& c) {
                            const Shape line = outline.moved(-middle.x, -middle.y);
                            // From wide and faint to narrow and bright, one over the other, which
                            // gives a soft glow. The narrow one has to come last.
                            c.line(line, colors::lamp.faded(0.25), 16), c.line(line, colors::lamp.faded(0.5), 8),
                                c.line(line, 0xFFF3C8, 3.5);
                        },
                        true};
    return {name,
            {{"start", period,
              [=](Act& it) {
                  it.show(glowing, {.x = middle.x, .y = middle.y, .alpha = Curve(0.75) + wave(0.25, period / 2)});
                  // Two lights run half a round apart, each with five stars 0.02 of a round behind
                  // one another, ever smaller and paler, as a tail.
                  for (int i = 0; i < 2; ++i)
                      for (int tail = 0; tail < 5; ++tail) {
                          const double start = i * 0.5 - tail * 0.02;
                          // The 1 keeps the share from going below zero, as fmod keeps the sign:
                          // the last star of the first tail starts at -0.08, which becomes 0.92.
                          const auto at = [=](double t) { return way(std::fmod(t / period + start + 1, 1)); };
                          it.show(pieces::twinkle(20, 0xFFF6D8), {.x = Curve([=](double t) { return at(t).x; }),
                                                                  .y = Curve([=](double t) { return at(t).y; }),
                                                                  .size = 1 - tail * 0.17,
                                                                  .alpha = 1 - tail * 0.18});
                      }
              },
              "start"}}};
}

std::vector<Effect> activeFrames() {
    constexpr double side = 114, from = 3; // its slot is as large as a skill's icon
    const auto square = [](double share) {
        // Four edges, one quarter of the round each. A share of 0.3 gives 1.2: edge 1, the right
        // one, and 0.2 of its 114, so the point is {117, 25.8}.
        const double at = share * 4, rest = (at - std::floor(at)) * side;
        const int edge = static_cast<int>(at) % 4;
        return edge == 0   ? Point{from + rest, from}
               : edge == 1 ? Point{from + side, from + rest}
               : edge == 2 ? Point{from + side - rest, from + side}
                           : Point{from, from + side - rest};
    };
    // The radii 41 and 38 are half of the oval given below; change both together, or the lights
    // leave the line.
    const auto round = [](double share) {
        return Point{44 + std::cos(share * 2 * pi) * 41, 40 + std::sin(share * 2 * pi) * 38};
    };
    return {frame("activeFrameAuto", oval({3, 2, 82, 76}), {44, 40}, round),
            frame("activeFrameSkill", box({from, from, side, side}, 12), {60, 60}, square)};
}

// Weak, even, strong, and one of us: told apart by shape as well as by color.
struct Mark {
    const char* name;
    Color tone;
    int hands;      // that point at the middle
    double outward; // or away from it
};

Piece hand(const Color& tone, bool outward) {
    return pieces::solid("hand_" + pieces::code(tone), 44, 40, [=](Canvas& c) {
        const Shape tip = blob({{0, 17, true}, {-17, -9}, {-13, -15, true}, {0, -8}, {13, -15, true}, {17, -9}});
        // The tip points down as drawn. Since it stands above the middle, down is inwards, and
        // turning it upside down makes it point away.
        c.solid(outward ? tip.scaled(1, -1) : tip, Paint::down({0, -15, 0, 30}, tone.lit(0.55), tone),
                {.outline = 3, .soft = 5, .shadow = 0.3, .light = 0.5});
    });
}

Effect mark(const Mark& it) {
    const double radius = 58, period = 1.2;
    const Piece ring = pieces::solid(fmt::format("ring_{}", it.name), 140, 140, [=](Canvas& c) {
        // The dark line is wider by 2.25 on either side and so stays visible as an edge round the
        // colored one. It must be drawn first.
        c.line(circle({0, 0}, radius), colors::ink.faded(0.8), 10);
        c.line(circle({0, 0}, radius), it.tone, 5.5);
        c.line(arc({0, 0}, radius, pi, 1.6 * pi), it.tone.lit(0.7), 2.5);
    });
    const Piece light = pieces::ring(radius, 6, it.tone.lit(0.2)), tip = hand(it.tone, it.outward > 0),
                flash = pieces::glow(90, it.tone.lit(0.4));
    // `reach` is added to -58, so above zero it pulls the hands to the middle and below zero
    // pushes them out.
    const auto stand = [=](Act& act, const Curve& reach) {
        act.show(ring, {});
        act.show(light,
                 {.every = period, .size = Curve(1) + wave(0.03, period), .alpha = Curve(0.4) + wave(0.3, period)});
        for (int i = 0; i < it.hands; ++i) {
            // None at the top, where a small unit has its order icon.
            const double angle = 360.0 * i / it.hands + (it.hands % 2 == 0 ? 45 : 180);
            act.within({.turn = angle}, [&] { act.show(tip, {.y = Curve(-radius) + reach}); });
        }
    };
    return {it.name,
            {{"start", period, [=](Act& act) { act.within({.turn = 0}, [&] { stand(act, wave(6, period / 2)); }); },
              "start"},
             {"hide", 0.2,
              [=](Act& act) {
                  act.within({.size = {{0, 1}, {0.2, 0.6}}, .alpha = {{0, 1}, {0.2, 0}}}, [&] { stand(act, 0); });
              }},
             {"selected", 0.4, [=](Act& act) {
                  act.show(flash, {.size = {{0, 0.4}, {0.1, 1.2}, {0.4, 0.7}}, .alpha = {{0, 1}, {0.4, 0}}});
                  act.within({.turn = {{0, 0}, {0.4, 90}},
                              .size = {{0, 1}, {0.08, 0.8}, {0.4, 1.5}},
                              .alpha = {{0, 1}, {0.2, 1}, {0.4, 0}}},
                             [&] {
                                 // The hands first close in to 36 from the middle, then fly out to
                                 // 78 while the whole mark turns, grows and fades.
                                 stand(act, {{0, 0}, {0.1, 22}, {0.4, -20}});
                             });
                  // Starts at 0.04 and lasts 0.36, so it ends with the action.
                  act.rings(light, {.at = 0.04, .lasts = 0.36, .from = 0.6, .to = 1.9});
              }}}};
}

std::vector<Effect> targetMarks() {
    std::vector<Effect> all;
    for (const Mark& it : {Mark{"targetMark_1", 0x4A9CE8, 2, 0},
                           {"targetMark_2", 0xF6C23A, 3, 0},
                           {"targetMark_3", 0xF0503A, 4, 0},
                           {"targetMark_4", 0x5AC878, 4, 1}})
        all.push_back(mark(it));

    // Round a favourite enemy, wider than the mark itself.
    const Piece wheel = pieces::jaggedRing(84, 3.5, 0xFF9A5A);
    // A seventh of a round in each 2 seconds. The loop joins only as long as the wheel looks the
    // same after that turn.
    const auto turn = [=](Act& act, const Move& move) {
        act.within(move, [&] { act.show(wheel, {.every = 2, .turn = {{0, 0}, {2, 360.0 / 7}}}); });
    };
    // Four beats of 0.5 seconds fit into the 2 of the action.
    all.push_back({"killerCircle",
                   {{"start", 2, [=](Act& act) { turn(act, {.size = Curve(1) + wave(0.05, 0.5)}); }, "start"},
                    {"hide", 0.2,
                     [=](Act& act) {
                         turn(act, {.alpha = {{0, 1}, {0.2, 0}}});
                     }},
                    {"selected", 0.4, [=](Act& act) {
                         turn(act, {.size = {{0, 1}, {0.4, 1.8}}, .alpha = {{0, 1}, {0.4, 0}}});
                     }}}});
    return all;
}

} // namespace

Packs markPacks() {
    const std::string folder = "animation/battle/";
    return {{folder + "activeCircle.skel", activeCircle},
            {folder + "targettingCircle.skel", targettingCircle},
            {folder + "activeFrame.skel", activeFrames},
            {folder + "targetMark.skel", targetMarks}};
}

} // namespace sample::effects
