/*
 * Makes still pictures of units: it builds the puppet, takes one pose from its motions, measures
 * what that pose covers, and draws it again at a scale that fits. inkOf does the measuring on a
 * scratch canvas. faceOf uses it for the face alone, so that thumbnail and portrait can size a
 * head, while picture and bodyOf measure the figure as a whole. A pose fits just the puppet it was
 * played on, since it holds one entry for each joint and each part.
 */
#include "sample/content/figures/Portrait.h"

#include "sample/content/figures/Brush.h"

#include <random>

namespace sample::figures {

namespace {

// The box round everything that was drawn, in points. Limbs may reach out of the room in which they were made.
Rect inkOf(const Rect& made, const std::function<void(Canvas&)>& draw) {
    // Half scale is enough to measure with, so a pixel stands for two points and the box is no
    // finer than that. The room grows by 0.3 of its width on either side, by 0.5 of its height
    // above and by 0.2 below.
    constexpr double scale = 0.5;
    const Rect room{made.x - made.width * 0.3, made.y - made.height * 0.5, made.width * 1.6, made.height * 1.7};
    Canvas canvas(room.width, room.height, scale);
    canvas.placed({1, 0, 0, 1, -room.x, -room.y}, [&] { draw(canvas); });
    const stage::Pixels pixels = canvas.pixels();
    // The edges start crossed over, so the first pixel that counts sets them. An alpha of 100 or
    // less, as in faint glows, does not count. Something must be drawn, for crossed edges give
    // negative sides.
    int left = pixels.width, top = pixels.height, right = 0, bottom = 0;
    for (int y = 0; y < pixels.height; ++y)
        for (int x = 0; x < pixels.width; ++x)
            if (pixels.at(x, y)[3] > 100)
                left = std::min(left, x), right = std::max(right, x), top = std::min(top, y), bottom = y;
    // Both end pixels belong to the box, hence the + 1: columns 10 to 19 make 10 pixels, or 20
    // points.
    return {room.x + left / scale, room.y + top / scale, (right - left + 1) / scale, (bottom - top + 1) / scale};
}

Pose poseOf(const Puppet& puppet, const Unit& unit, const std::string& motion, double share) {
    for (const Script& script : unit.motions)
        if (script.name == motion) {
            Played played = play(puppet, script);
            // A share from 0 to 1 picks the frame, rounded down: of 31 frames, 0.5 takes number
            // 15.
            return played.frames[static_cast<std::size_t>(share * static_cast<double>(played.frames.size() - 1))];
        }
    throw std::runtime_error("the unit has no motion " + motion);
}

// The parts that change their looks are eyes and mouths. Who rides has the foremost face.
Rect faceOf(const Puppet& puppet, const Pose& pose) {
    // The last part with several looks wins, and a rider's parts come after those of the mount.
    // The puppet needs at least one such part, or there is nothing to measure.
    int head = 0;
    for (const Part& part : puppet.parts)
        if (part.looks.size() > 1) head = part.joint;
    const Matrix place = placeJoints(puppet, pose)[static_cast<std::size_t>(head)].matrix;
    return inkOf(puppet.room, [&](Canvas& c) {
        for (const Part& part : puppet.parts)
            if (part.looks.size() > 1 && part.joint == head) c.placed(place, [&] { part.looks[0](c); });
    });
}

// The sign of each element, one wide and one high round the origin.
Shape sign(int element) {
    switch (element) {
    case 1:
        return drop({-0.4, -0.6, 0.8, 1.1});
    case 2:
        return leaf({-0.35, -0.5, 0.7, 1});
    case 3:
        return circle({0, 0}, 0.4);
    case 4:
        return star({0, 0}, 0.6, 4, 0.3);
    default:
        return crescent({0.1, 0}, 0.45);
    }
}

// Its metal tells the rarity: iron, copper, silver, gold, gold with rubies, and the bells' light in all its colors.
void frame(Canvas& canvas, const Shape& plate, int rarity) {
    constexpr Color metals[] = {0x726C76, 0xC07A4A, 0xC8D2DC, 0xF0BC48, 0xF0BC48, 0xFFF6DC};
    // The rarity must be from 1 to 6; thumbnail clamps it before the call.
    const Color metal = metals[rarity - 1];
    std::vector<Stop> sheen{{0, metal.lit(0.75)}, {0.4, metal}, {0.55, metal.lit(0.5)}, {1, metal.dim(0.3)}};
    if (rarity == 6) sheen = {{0, 0xFF9A8A}, {0.25, 0xFFE07A}, {0.5, 0x8AF0B0}, {0.75, 0x7AC8FF}, {1, 0xD08AFF}};
    if (rarity >= 5) canvas.shade(plate, metal.lit(0.4).faded(0.9), {0, 0}, 12);
    canvas.line(plate, colors::ink, 7.5);
    canvas.line(box({2.4, 2.4, 115.2, 115.2}, 12.6), Paint::linear({0, 0}, {118, 118}, std::move(sheen)), 4.4);
    if (rarity < 5) return;
    for (const Point at : {Point{9, 9}, Point{111, 9}, Point{9, 111}, Point{111, 111}}) {
        canvas.solid(circle(at, 7), metal, thin);
        if (rarity == 5) canvas.solid(circle(at, 4.2), 0xE0403A, thin);
    }
}

} // namespace

Canvas thumbnail(const Unit& unit) {
    const Puppet puppet = unit.build();
    const Pose pose = poseOf(puppet, unit, "wait", 0);
    const Rect face = faceOf(puppet, pose);

    Canvas canvas(128, 128);
    const Color tone = colors::element(unit.element);
    const Shape plate = box({2, 2, 116, 116}, 13);
    canvas.within(plate, [&] {
        canvas.fill(plate, Paint::radial({52, 44}, 96, {{0, tone.lit(0.62)}, {0.55, tone}, {1, tone.dim(0.55)}}));
        canvas.rings({60, 58}, 84, 5, Color(0xFFFFFF, 0.5), 2.4);
        if (unit.rarity >= 4)
            for (int ray = 0; ray < 12; ++ray)
                canvas.fill(
                    polygon({{60, 58},
                             {60 + std::cos(ray * 0.5236) * 120, 58 + std::sin(ray * 0.5236) * 120},
                             {60 + std::cos(ray * 0.5236 + 0.24) * 120, 58 + std::sin(ray * 0.5236 + 0.24) * 120}}),
                    Color(0xFFFFFF, unit.rarity >= 5 ? 0.34 : 0.2));
        // The face becomes 54 wide within these bounds: 40 points give 1.35, while 20 would give
        // 2.7 and stop at 1.9. Its middle lands at 58, 64.
        const double size = std::clamp(54 / face.width, 0.4, 1.9);
        const Point middle{face.x + face.width / 2, face.y + face.height / 2};
        canvas.placed({size, 0, 0, size, 58 - middle.x * size, 64 - middle.y * size},
                      [&] { drawPuppet(canvas, puppet, pose); });
        canvas.fill(box({0, 78, 120, 42}),
                    Paint::linear({0, 78}, {0, 118}, {{0, tone.dim(0.7).faded(0)}, {1, tone.dim(0.8).faded(0.75)}}));
    });
    frame(canvas, plate, std::clamp(unit.rarity, 1, 6));
    return canvas;
}

Canvas picture(const Unit& unit) {
    const Puppet puppet = unit.build();
    const Pose pose = poseOf(puppet, unit, unit.isColossus ? "wait" : "skill_0_1", 0);
    const Rect box1 = inkOf(puppet.room, [&](Canvas& c) { drawPuppet(c, puppet, pose); });
    Canvas canvas(512, 512);
    const Color tone = colors::element(unit.element);
    canvas.glow({256, 262}, 256, tone.lit(0.25).faded(0.85));
    canvas.rings({256, 262}, 236, 6, Color(0xFFFFFF, 0.75), 5);
    // Seeded with the id, a unit gets the same signs each time. The order of the rolls is part of
    // the result: one more or one fewer changes those that come after.
    std::mt19937 dice(static_cast<unsigned>(unit.id));
    const auto roll = [&](double from, double to) {
        return from + (to - from) * static_cast<double>(dice() % 4096) / 4096.0;
    };
    for (int i = 0; i < 22; ++i) {
        const double angle = roll(0, 6.28), far = roll(130, 230), size = roll(10, 30);
        const Matrix place = placedAt({256 + std::cos(angle) * far, 262 + std::sin(angle) * far}, roll(-50, 50), size);
        canvas.fill(sign(unit.element).placed(place), tone.lit(roll(0.3, 0.9)).faded(roll(0.5, 0.95)));
    }
    // 484 leaves at least 14 free at left and right, and the lowest ink stands at 500.
    const double size = std::min(484 / box1.width, 484 / box1.height);
    canvas.placed({size, 0, 0, size, 256 - (box1.x + box1.width / 2) * size, 500 - box1.bottom() * size},
                  [&] { drawPuppet(canvas, puppet, pose); });
    return canvas;
}

void portrait(Canvas& canvas, const Puppet& puppet, const Rect& place) {
    const Pose pose = play(puppet, {}).frames.front();
    const Rect face = faceOf(puppet, pose);
    // The width of the place alone sets the scale; its height only serves to center the face.
    const double size = place.width / face.width;
    canvas.placed(
        {size, 0, 0, size, place.x - face.x * size, place.y + place.height / 2 - (face.y + face.height / 2) * size},
        [&] { drawPuppet(canvas, puppet, pose); });
}

Rect bodyOf(const Unit& unit) {
    Puppet puppet = unit.build();
    std::erase_if(puppet.parts, [](const Part& part) {
        return glows(part) || part.layer == Layer::FarTool || part.layer == Layer::NearTool ||
               part.layer <= Layer::Cloak;
    });
    // The pose is taken after the erasing, or its looks and alphas would belong to other parts.
    const Pose pose = poseOf(puppet, unit, "wait", 0);
    return inkOf(puppet.room, [&](Canvas& c) { drawPuppet(c, puppet, pose); });
}

} // namespace sample::figures
