/*
 * Makes the recipes for the banners of areas, events and draws, and for one picture of the news.
 * Names and descriptions of areas and events come from the master tables, while the texts of the
 * draws stand here. A recipe holds a painter that runs after banners() has returned, so whatever
 * it needs is copied into it. Painters lay the scenery down first, then light where they have
 * some, then the units, and the words last, since later strokes cover earlier ones.
 */
#include "sample/content/scenery/Banners.h"

#include "client/database/data/quests.h"
#include "sample/content/draw/Drawing.h"
#include "sample/content/draw/Icons.h"
#include "sample/content/scenery/Lands.h"
#include "sample/content/scenery/Props.h"
#include "sample/content/scenery/Screens.h"
#include "sample/world/Tables.h"

#include <fmt/format.h>

#include <functional>
#include <map>

namespace sample {

namespace {

// Where the finest stretch of each land begins.
constexpr double finest[] = {690, 1030, 860, 780, 60, 390, 880, 380, 1180, 1024, 330, 800, 704};

// Texts are written over the lower part, so it is dark and quiet: an area's by the game, an event's by `motto`.
void frame(Canvas& c, const std::string& name, const Color& cloth, double dusk = 262) {
    const Rect r = inset(whole(c), 5);
    const double w = r.right();
    // The shade ends at 384, so it fits the square banners. A smaller dusk lets it begin higher:
    // area passes 226 and gets 158 of shade, events keep 262 and get 122.
    c.fill(box({0, dusk, c.width(), 384 - dusk}),
           Paint::linear({0, dusk}, {0, 384},
                         {{0, Color(0x120E24, 0)}, {0.3, Color(0x120E24, 0.6)}, {1, Color(0x120E24, 0.82)}}));
    c.shade(box(r, 14), Color(0x120E24, 0.6), {0, 0}, 40);
    rod(c, box(r, 14), 0x8A5530, 8);
    fittings(c, inset(r, -4), 46);
    ribbon(c, {22, 14, w - 39, 46}, cloth, 22);
    headline(c, name, {50, 14, w - 95, 46}, 30);
}

// In two lines, broken at the first mark.
void motto(Canvas& c, std::string words) {
    const std::string_view comma = "、", stop = "。";
    // A stop that ends the text is no place for a break, so then the first comma is taken. Both
    // marks take three bytes in UTF-8, which is why comma.size() below steps past either of them.
    const std::size_t sentence = words.find(stop),
                      at = sentence + stop.size() < words.size() ? sentence : words.find(comma);
    if (at != std::string::npos) words.insert(at + comma.size(), "\n");
    c.text(words, {30, 304, 324, 62}, {.size = 21, .color = 0xFFF2D0, .edge = 5, .face = Face::Display, .leading = 2});
}

void area(Canvas& c, int id, const std::string& name) { // with its guardian, who wears black bronze by night
    // Lists 1 to 13 are the lands, 14 to 26 the same lands again, harder. List 14 gives land 1 and
    // unit 89 + 2 + 1 = 92, where list 1 gives 91. Land 13 breaks the row with 119 and 120.
    const int land = (id - 1) % 13 + 1;
    const bool hard = id > 13;
    c.within(box(inset(whole(c), 5), 14), [&] {
        // The view starts 190 right of the finest stretch and is as square as the banner, so
        // nothing is stretched.
        c.picture(view(placeOfLand(id), finest[land - 1] + 190, 640), {0, 0, 384, 384});
        unit(c, (land == 13 ? 119 : 89 + land * 2) + (hard ? 1 : 0), {116, 54, 254, 254});
    });
    frame(c, name, hard ? Color(0x4A3A7A) : Color(0xB8503C), 226);
}

void drops(Canvas& c, const std::string& name, int element, int drop, int land) {
    const Color tone = colors::element(element);
    c.picture(view({"", land, Place::Hour::Day}, finest[land - 1], 640), {0, 0, 384, 384});
    c.fill(box(whole(c)),
           Paint::radial({192, 170}, 260,
                         {{0, tone.lit(0.5).faded(0.85)}, {0.6, tone.faded(0.55)}, {1, tone.dim(0.5).faded(0.75)}}));
    burst(c, {192, 180}, 280, 18, Color(0xFFFBE0, 0.6));
    // The same unit three times: the small ones first, so that the large one in the middle
    // overlaps them.
    unit(c, drop, {16, 128, 150, 150});
    unit(c, drop, {220, 128, 150, 150});
    unit(c, drop, {82, 70, 220, 220});
    frame(c, name, tone.dim(0.15));
}

void parade(Canvas& c, const std::string& name) { // golden bells on their way to the market
    c.picture(view({"", 3, Place::Hour::Day}, 500, 640), {0, 0, 384, 384});
    c.fill(box(whole(c)), Color(0xFFC84A, 0.4));
    burst(c, {192, 170}, 290, 20, Color(0xFFFFE0, 0.75));
    // From the outside in, growing from 144 to 152 to 212, with the pairs set evenly about the
    // middle at 192.
    for (const double x : {4.0, 236.0}) unit(c, 145, {x, 136, 144, 144});
    for (const double x : {62.0, 170.0}) unit(c, 145, {x, 126, 152, 152});
    unit(c, 146, {86, 66, 212, 212});
    frame(c, name, 0xB07A2A);
}

void giant(Canvas& c, const std::string& name) { // the broken bell, on the loose
    c.picture(view({"", 2, Place::Hour::Night}, 1030, 640), {0, 0, 384, 384});
    c.fill(box(whole(c)),
           Paint::radial({192, 180}, 250,
                         {{0, Color(0xFF6A3A, 0.75)}, {0.5, Color(0x8A2438, 0.6)}, {1, Color(0x14081E, 0.75)}}));
    // Wider rings are fainter: about 0.48 at 110 and 0.19 at 184. A radius of 234 or more would
    // leave no opacity.
    for (const double r : {110.0, 146.0, 184.0})
        c.line(star({192, 186}, r, 24, 0.93), Color(0xFFC08A, 0.9 - r / 260), 4);
    unit(c, 120, {60, 54, 264, 264});
    frame(c, name, 0x8A2A34);
}

void lanternsOverLilies(Canvas& c, double top, double scale, double ground, double lilies) {
    const double w = c.width();
    // The view gets the proportions of the canvas: 640 wide for a square, 1920 for the news
    // picture of 480 by 160. It must not outgrow what view can fill from two strips.
    c.picture(view({"", 1, Place::Hour::Dusk}, 640, 640 * w / c.height()), {0, 0, w, c.height()});
    for (int row = 0; row < 2; ++row) {
        const double y = top + row * 46 * scale * scale;
        rope(c, {-10, y}, {w + 10, y}, 3, 16);
        for (double x = 26 + row * 34.0; x < w; x += 74 * scale)
            draw(c, icons::paperLantern, {x - 24 * scale, y + 6, 48 * scale, 48 * scale});
    }
    for (const double at : {0.07, 0.19, 0.81, 0.93}) lily(c, {w * at, ground}, lilies);
}

void festival(Canvas& c, const std::string& name) {
    lanternsOverLilies(c, 66, 1, 322, 120);
    unit(c, 91, {170, 122, 190, 190});
    unit(c, 2, {30, 132, 180, 180});
    frame(c, name, 0x5C9A6A);
}

// Holds only pointers to its texts, so they have to be literals or live as long as the recipes.
struct Draw {
    const char *name, *line;
    int land, left, right; // and the units that answer
    Color glow;
};

void drawBanner(Canvas& c, const Draw& draw) {
    const Rect r = inset(whole(c), 2);
    c.within(box(r, 12), [&] {
        // A view of 1200 by 640 at half size. Moved up by 50, it still covers the 239 of the
        // banner, as it ends at 270.
        c.picture(view({"", draw.land, Place::Hour::Day}, 600, 1200), {0, -50, 600, 320});
        c.fill(box(whole(c)), Paint::linear({0, 0}, {600, 0},
                                            {{0, draw.glow.dim(0.4).faded(0.75)},
                                             {0.5, draw.glow.faded(0.3)},
                                             {1, draw.glow.dim(0.4).faded(0.75)}}));
        for (const double x : {110.0, 490.0}) burst(c, {x, 100}, 220, 18, Color(0xFFF8D0, 0.7));
        unit(c, draw.left, {-4, -6, 230, 230});
        unit(c, draw.right, {374, -6, 230, 230});
        // The parameter draw hides the function of that name, hence the full name.
        sample::draw(c, icons::callBell, {246, 18, 108, 108});
        c.fill(box({0, 140, 600, 99}),
               Paint::linear({0, 140}, {0, 239}, {{0, Color(0x120E24, 0)}, {1, Color(0x120E24, 0.85)}}));
    });
    headline(c, draw.name, {90, 130, 420, 68}, 52);
    c.text(draw.line, {60, 198, 480, 28}, {.size = 20, .color = 0xFFF2D0, .edge = 4});
    rod(c, box(r, 12), colors::brass.lit(0.2), 3);
}

} // namespace

std::vector<Recipe> banners() {
    std::vector<Recipe> all;
    const auto add = [&all](const std::string& path, double width, double height, const std::string& name,
                            const std::function<void(Canvas&, const std::string& name)>& draw) {
        // [=] copies painter and name, as the references end with this call.
        all.push_back(picture(path, width, height, [=](Canvas& c) { draw(c, name); }));
        all.back().told += name;
    };
    for (const auto& row : masterRows<MQuestListModelData>())
        add(fmt::format("quest/questlist_banner_{:03}.png", row.mst_quest_list_id), 384, 384, row.name,
            [id = row.mst_quest_list_id](Canvas& c, const std::string& name) { area(c, id, name); });

    using Event = std::function<void(Canvas&, const std::string& name)>;
    const auto dropsOf = [](int element, int drop, int land) -> Event {
        return [=](Canvas& c, const std::string& name) { drops(c, name, element, drop, land); };
    };
    // For dropsOf: the element that tints the picture, the unit to win and the land behind. The
    // land must be 1 to 13, because drops looks it up in finest.
    const std::map<int, Event> events = {{1, dropsOf(1, 131, 3)},
                                         {2, dropsOf(3, 133, 4)},
                                         {3, dropsOf(2, 132, 2)},
                                         {4, parade},
                                         {5, dropsOf(4, 129, 5)},
                                         {6, dropsOf(5, 130, 9)},
                                         {7, giant},
                                         {8, festival}};
    // events.at throws if a row has no scene, and does so while the recipes are listed, not when
    // they are painted. A new event in the table needs an entry above.
    for (const auto& row : masterRows<MEventQuestListModelData>()) {
        add(fmt::format("quest/eventlist_banner_{:03}.png", row.mst_event_quest_list_id), 384, 384, row.name,
            [scene = events.at(row.mst_event_quest_list_id), words = row.description](Canvas& c,
                                                                                      const std::string& name) {
                scene(c, name);
                motto(c, words);
            });
        // Has to come before the news picture is added, or back() would be the wrong recipe.
        all.back().told += row.description;
        if (row.mst_event_quest_list_id == 8) // the news tell of it
            add("news/news_lily_festival.png", 480, 160, row.name, [](Canvas& c, const std::string& name) {
                // The lilies root at 172, below the edge at 160, so that their feet are cut off.
                lanternsOverLilies(c, 4, 0.7, 172, 88);
                headline(c, name, {90, 60, 300, 70}, 52);
                rod(c, box(inset(whole(c), 2.5), 8), colors::brass, 2.5);
            });
    }

    const Draw draws[] = {{"暁の呼び鐘", "鳴らせば、どこかで誰かが返事をする", 1, 23, 29, 0xC8605A},
                          {"とびきりの大呼び鐘", "山の向こうの、そのまた向こうまで届く音", 13, 81, 31, 0x6A4AA8},
                          {"絆の呼び鐘", "絆ポイントで、新しい友だちを", bellYard, 2, 44, 0x4E9A78}};
    // The painter takes a copy of its draw, since the array ends with this function.
    for (int id = 1; id <= 3; ++id)
        all.push_back(picture(fmt::format("gacha/gacha_banner_{:03}.png", id), 600, 239,
                              [draw = draws[id - 1]](Canvas& c) { drawBanner(c, draw); }));

    return all;
}

} // namespace sample
