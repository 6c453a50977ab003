#include "sample/content/scenery/Banners.h"

#include "sample/content/draw/Drawing.h"
#include "sample/content/draw/Icons.h"
#include "sample/content/scenery/Lands.h"
#include "sample/content/scenery/Props.h"

#include <fmt/format.h>

namespace sample {

namespace {

const struct {
    const char* name;
    double from; // where its finest stretch begins
} areas[] = {{"鈴蘭の谷", 690},      {"こだまの森", 1030}, {"錆びた鋳物町", 860}, {"潮鳴りの入江", 780},
             {"風鈴峠", 60},         {"霧笛の湖", 390},    {"灰ふる鉱山", 880},   {"眠りの書庫", 380},
             {"月待ちの湿原", 1180}, {"氷の音楽堂", 1024}, {"砂に沈む塔", 330},   {"静寂の都", 800},
             {"帝鐘の座", 704}};

// Texts are written over the lower part, so it is dark and quiet.
void frame(Canvas& c, const char* name, const Colour& cloth) {
    const Rect r = inset(whole(c), 5);
    const double w = r.right();
    c.fill(box({0, 214, c.width(), 170}),
           Paint::linear({0, 214}, {0, 384},
                         {{0, Colour(0x120E24, 0)}, {0.3, Colour(0x120E24, 0.6)}, {1, Colour(0x120E24, 0.82)}}));
    c.shade(box(r, 14), Colour(0x120E24, 0.6), {0, 0}, 40);
    rod(c, box(r, 14), 0x8A5530, 8);
    fittings(c, inset(r, -4), 46);
    ribbon(c, {22, 14, w - 39, 46}, cloth, 22);
    headline(c, name, {50, 14, w - 95, 46}, 30);
}

void area(Canvas& c, int id) {
    const auto& [name, from] = areas[(id - 1) % 13];
    c.within(box(inset(whole(c), 5), 14), [&] { c.picture(view(placeOfLand(id), from, 640), {0, 0, 384, 384}); });
    frame(c, (id > 13 ? std::string("裏・") + name : name).c_str(), id > 13 ? Colour(0x4A3A7A) : Colour(0xB8503C));
}

void dropling(Canvas& c, const Rect& r, const Colour& tone, double lean) { // the friendly drops that events are about
    const Point m = middle(r);
    const Shape body = drop(r).turned(lean, {m.x, r.bottom()});
    c.cast(body, Colour(0x08060E, 0.35), {0, 6}, 8);
    c.solid(body, Paint::down(r, tone.lit(0.65), tone),
            {.outline = 3.2, .soft = r.width * 0.16, .shadow = 0.4, .light = 0.6});
    const double w = r.width, y = r.y + r.height * 0.64, x = m.x + std::sin(lean) * r.height * 0.36;
    for (const double side : {-0.17, 0.17}) {
        c.fill(oval({x + side * w - w * 0.05, y - w * 0.08, w * 0.1, w * 0.16}), colours::ink);
        c.fill(circle({x + side * w - w * 0.015, y - w * 0.04}, w * 0.022), 0xFFFFFF);
        c.fill(oval({x + side * w * 1.75 - w * 0.07, y + w * 0.08, w * 0.14, w * 0.08}), Colour(0xFF7A6A, 0.45));
    }
    c.line(thread({{x - w * 0.08, y + w * 0.13}, {x, y + w * 0.19}, {x + w * 0.08, y + w * 0.13}}), colours::ink, 3);
}

void drops(Canvas& c, int element, const char* name, int land) {
    const Colour tone = colours::element(element);
    c.picture(view({"", land, Place::Hour::Day}, areas[land - 1].from, 640), {0, 0, 384, 384});
    c.fill(box(whole(c)),
           Paint::radial({192, 170}, 260,
                         {{0, tone.lit(0.5).faded(0.85)}, {0.6, tone.faded(0.55)}, {1, tone.dim(0.5).faded(0.75)}}));
    burst(c, {192, 180}, 280, 18, Colour(0xFFFBE0, 0.6));
    dropling(c, {34, 150, 84, 116}, tone, -0.2);
    dropling(c, {268, 146, 86, 120}, tone, 0.2);
    dropling(c, {122, 92, 140, 190}, tone, 0);
    for (const Point p : {Point{70, 106}, {318, 112}, {104, 292}, {286, 288}}) sparkle(c, p, 15);
    frame(c, name, tone.dim(0.15));
}

void parade(Canvas& c) { // golden bells on their way to the market
    c.picture(view({"", 3, Place::Hour::Day}, 500, 640), {0, 0, 384, 384});
    c.fill(box(whole(c)), Colour(0xFFC84A, 0.4));
    burst(c, {192, 170}, 290, 20, Colour(0xFFFFE0, 0.75));
    for (const auto& [x, y, size] : {std::array{18.0, 130.0, 78.0},
                                     {292.0, 124.0, 78.0},
                                     {76.0, 128.0, 100.0},
                                     {212.0, 126.0, 100.0},
                                     {127.0, 84.0, 132.0}}) {
        for (const double side : {0.3, 0.62})
            c.solid(oval({x + size * side, y + size * 1.16, size * 0.2, size * 0.14}), 0x7A4A2C, scenic(0x4A2E24, 1));
        handBell(c, {x, y, size, size * 1.26}, 0xFFC840, 3);
        for (const double side : {0.36, 0.6})
            c.fill(oval({x + size * side, y + size * 0.56, size * 0.07, size * 0.12}), colours::ink);
        c.line(thread({{x + size * 0.42, y + size * 0.74},
                       {x + size * 0.5, y + size * 0.79},
                       {x + size * 0.6, y + size * 0.74}}),
               colours::ink, 2.6);
    }
    for (const Point p : {Point{60, 110}, {330, 106}, {192, 70}}) sparkle(c, p, 16);
    frame(c, "金ぴか鐘の行列", 0xB07A2A);
}

void giant(Canvas& c) { // the broken bell, on the loose
    c.picture(view({"", 2, Place::Hour::Night}, 1030, 640), {0, 0, 384, 384});
    c.fill(box(whole(c)),
           Paint::radial({192, 180}, 250,
                         {{0, Colour(0xFF6A3A, 0.75)}, {0.5, Colour(0x8A2438, 0.6)}, {1, Colour(0x14081E, 0.75)}}));
    for (const double r : {110.0, 146.0, 184.0})
        c.line(star({192, 186}, r, 24, 0.93), Colour(0xFFC08A, 0.9 - r / 260), 4);
    draw(c, icons::crackedBell, {76, 66, 232, 232});
    frame(c, "はぐれ割れ鐘、来たる！", 0x8A2A34);
}

void festival(Canvas& c, bool framed) {
    const double w = c.width(), h = c.height();
    c.picture(view({"", 1, Place::Hour::Dusk}, 640, 640 * w / h), {0, 0, w, h});
    const double scale = framed ? 1 : 0.8;
    for (int row = 0; row < 2; ++row) {
        const double y = framed ? 66 + row * 46.0 : 4 + row * 22.0;
        rope(c, {-10, y}, {w + 10, y}, 3, 16);
        for (double x = 26 + row * 34.0; x < w; x += 74 * scale)
            draw(c, icons::paperLantern, {x - 24 * scale, y + 6, 48 * scale, 48 * scale});
    }
    for (const double at : {0.07, 0.19, 0.81, 0.93}) lily(c, {w * at, framed ? 322 : h + 12}, framed ? 120 : 88);
    if (framed) frame(c, "鈴蘭まつり", 0x5C9A6A);
}

void drawBanner(Canvas& c, const char* name, const char* line, int land, Place::Hour hour, const Colour& glow) {
    const Rect r = inset(whole(c), 2);
    c.within(box(r, 12), [&] {
        c.picture(view({"", land, hour}, 600, 1200), {0, -130, 600, 320});
        c.fill(box(whole(c)),
               Paint::linear({0, 0}, {600, 0},
                             {{0, glow.dim(0.4).faded(0.85)}, {0.5, glow.faded(0.6)}, {1, glow.dim(0.4).faded(0.85)}}));
        burst(c, {74, 46}, 190, 18, Colour(0xFFF8D0, 0.75));
        burst(c, {530, 46}, 150, 16, Colour(0xFFF8D0, 0.55));
    });
    draw(c, icons::callBell, {30, 6, 84, 84});
    draw(c, land == bellYard ? icons::linkedRings : icons::orb, {498, 15, 64, 64});
    headline(c, name, {118, 4, 372, 58}, 40);
    c.text(line, {118, 60, 372, 26}, {.size = 18, .colour = 0xFFF2D0, .edge = 4});
    rod(c, box(r, 12), colours::brass.lit(0.2), 3);
}

} // namespace

std::vector<Recipe> banners() {
    std::vector<Recipe> all;
    for (int id = 1; id <= 26; ++id)
        all.push_back(
            picture(fmt::format("quest/questlist_banner_{:03}.png", id), 384, 384, [id](Canvas& c) { area(c, id); }));

    const Drawing events[] = {[](Canvas& c) { drops(c, 1, "火のしずく集め", 3); },
                              [](Canvas& c) { drops(c, 3, "水のしずく集め", 4); },
                              [](Canvas& c) { drops(c, 2, "木のしずく集め", 2); },
                              parade,
                              [](Canvas& c) { drops(c, 4, "光のしずく集め", 5); },
                              [](Canvas& c) { drops(c, 5, "闇のしずく集め", 9); },
                              giant,
                              [](Canvas& c) { festival(c, true); }};
    for (int id = 1; id <= 8; ++id)
        all.push_back(picture(fmt::format("quest/eventlist_banner_{:03}.png", id), 384, 384, events[id - 1]));

    const Drawing draws[] = {
        [](Canvas& c) {
            drawBanner(c, "暁の呼び鐘", "鳴らせば、どこかで誰かが返事をする", 1, Place::Hour::Day, 0xC8605A);
        },
        [](Canvas& c) {
            drawBanner(c, "一度きりの大呼び鐘", "ひとり一度だけの、とびきりの音", 13, Place::Hour::Day, 0x6A4AA8);
        },
        [](Canvas& c) {
            drawBanner(c, "絆の呼び鐘", "絆ポイントで、新しい友だちを", bellYard, Place::Hour::Day, 0x4E9A78);
        }};
    for (int id = 1; id <= 3; ++id)
        all.push_back(picture(fmt::format("gacha/gacha_banner_{:03}.png", id), 600, 96, draws[id - 1]));

    all.push_back(picture("news/news_lily_festival.png", 480, 160, [](Canvas& c) {
        festival(c, false);
        headline(c, "鈴蘭まつり", {90, 60, 300, 70}, 52);
        rod(c, box(inset(whole(c), 2.5), 8), colours::brass, 2.5);
    }));
    return all;
}

} // namespace sample
