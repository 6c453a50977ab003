// contact_sheets CONTENT OUT [effects]: pictures of the made content, laid out as in the game, to be looked at. The
// last word asks for the effects whose files have it in their names, and for nothing else.
#include "sample/content/scenery/Lands.h"
#include "sample/sheets/EffectSheets.h"
#include "sample/sheets/FigureSheets.h"
#include "sample/sheets/Gallery.h"

#include <cairo.h>
#include <fmt/format.h>

#include <cstdio>
#include <exception>
#include <filesystem>

using namespace sample;

namespace {

// The two base styles of all the interface sheets: an edged one for words on panels and buttons,
// and ink without an edge for words on light boards. Most calls change only size and alignment,
// through sized().
constexpr Lettering light{.size = 22, .edge = 4};
constexpr Lettering brown{.size = 22, .color = colors::ink, .edge = 0};

// Works on its own copy, so the shared styles stay as they are. The alignment is set at each call,
// even when left out: a style that came with another value goes back to 0.5.
Lettering sized(Lettering style, double size, double across = 0.5) {
    style.size = size, style.across = across;
    return style;
}

// Each public method lays out one sheet, or one numbered series, on a canvas of its own and saves
// it. The methods share nothing but the gallery, so they can run in any order, and a picture
// decoded for one sheet is reused by the next.
class Sheets final {
public:
    // The gallery reads both atlases here, so a content folder without them throws before any
    // sheet is begun. The out folder must exist by the time of the first save.
    Sheets(const std::string& content, std::string out) : _gallery(content), _out(std::move(out)) {}

    void home();
    void page();
    void dialog();
    void pieces();
    void skills();
    void battles();
    void map(int page);
    void battle();
    void draws();
    void units();
    void results();
    void files(const std::string& name, const std::vector<std::string>& paths, double width);

private:
    // The surface still belongs to the canvas and must not be destroyed here. Saving leaves the
    // canvas usable, and a picture of the same name is written over.
    void save(const Canvas& canvas, const std::string& name) {
        cairo_surface_write_to_png(cairo_get_target(canvas.cairo()), (_out + "/" + name + ".png").c_str());
    }
    // A backdrop for the sheets that have no full-size picture to lie on. Those with one, such as
    // the map and the results, start from a bare canvas instead.
    static Canvas screen() {
        Canvas canvas(1136, 640);
        canvas.fill(box({0, 0, 1136, 640}), Paint::down({0, 0, 1136, 640}, 0x7AB8DC, 0x8CC49A));
        return canvas;
    }
    void header(Canvas& c);
    void footer(Canvas& c, int chosen);
    void title(Canvas& c, const char* words);

    Gallery _gallery;
    std::string _out;
};

// Places are measured from x and y, so the whole row of panels moves with these two numbers. Only
// the strip behind it, the signboard's top and the height of the small clock are fixed on the
// screen.
void Sheets::header(Canvas& c) {
    constexpr double x = 88, y = 2;
    _gallery.stretch(c, "header_panel_base_3pt", {0, 0, 1136, 56});
    _gallery.show(c, "signboard_button_base", {x + 8, 0});
    _gallery.show(c, "headerCommon_panel_rank", {x + 131, y});
    _gallery.stretch(c, "headerCommon_bar_exp", {x + 131 + 84, y + 24, 110, 8});
    c.text("14", {x + 131 + 48, y, 34, 24}, sized(light, 20));
    c.text("あと        1280", {x + 131 + 90, y + 1, 172, 22}, sized(light, 16, 1));
    // The value sits 30 inside its panel and stops 8 short of the given width: AP with 132 starts
    // at 88 + 408 + 30 = 526 and is 94 wide, ending at 620. Width only sizes the text, while the
    // panel keeps its own size.
    const auto field = [&](const char* name, double at, const char* text, double width) {
        _gallery.show(c, std::string("headerCommon_panel_") + name, {x + at, y});
        c.text(text, {x + at + 30, y + 2, width - 38, 22}, sized(light, 20, 1));
    };
    field("AP", 408, "25/31", 132);
    // Bars come after field(), since the panel it draws would otherwise cover them.
    _gallery.stretch(c, "headerCommon_bar_AP", {x + 408 + 27, y + 24, 70, 8});
    _gallery.show(c, "cool_time_panel", {x + 440, 42});
    c.text("02:59", {x + 440, 42, 66, 20}, sized(light, 16));
    field("guildpoint", 543, "120/300", 132);
    _gallery.stretch(c, "headerCommon_bar_gp", {x + 543 + 27, y + 24, 40, 8});
    field("currency", 677, "1,234,567", 164);
    field("jewel", 845, "125", 112);
}

// Chosen is the index of the button shown as selected, from 0 to 6. With -1 none is, which the map
// uses as it belongs to no button.
void Sheets::footer(Canvas& c, int chosen) {
    _gallery.stretch(c, "bg_drop_shadw_bottom", {0, 551, 1136, 89});
    _gallery.stretch(c, "footer_panel_base_3pt", {0, 560, 1136, 80});
    _gallery.show(c, "footer_button_base_panel", {65, 557});
    const char* icons[] = {"home", "unit", "shop", "gacha", "friend", "union", "other"};
    for (int i = 0; i < 7; ++i) {
        const double x = 100 + 136 * i;
        // The test for the chosen button comes first, so the last button shows its pressed look
        // unless it is the chosen one. That way a single footer shows all three looks.
        _gallery.show(c,
                      i == chosen ? "footerCommon_buttonA_selected"
                      : i == 6    ? "footerCommon_buttonA_over"
                                  : "footerCommon_buttonA_usual",
                      {x, 560});
        // Icon, lock and badge go on after the button at the same place, each over what was drawn
        // before it.
        _gallery.show(c, std::string("footerCommon_icon_") + icons[i], {x, 560});
        if (i == 5) _gallery.show(c, "footerCommon_icon_union_lock", {x, 560});
        if (i == 4)
            _gallery.show(c, "iconMyPage_badge", {x + 72, 554}), c.text("!", {x + 68, 555, 48, 36}, sized(light, 20));
    }
}

// Call this before header(): the board starts at 30 and the header strip reaches down to 56, so
// the header has to be laid over the top of the board.
void Sheets::title(Canvas& c, const char* words) {
    _gallery.show(c, "subtitleCommon_board", {110, 30});
    _gallery.show(c, "subtitleCommon_backButton_usual", {96, 1});
    c.text(words, {223, 36, 272, 40}, sized(brown, 22, 0));
}

void Sheets::home() {
    Canvas c = screen();
    _gallery.show(c, "myPage_icon_quest", {790, 110});
    _gallery.show(c, "myPage_icon_event", {790, 290});
    _gallery.show(c, "myPage_icon_boss", {790, 410});
    _gallery.show(c, "myPage_icon_boss_disable", {540, 410});
    // The first pair is written out because it fixes the type of the whole list. The braces after
    // it could not be deduced on their own, and 100.0 makes the second member a double.
    for (const auto& [name, y] : {std::pair{"news", 100.0}, {"present", 210.0}, {"mission", 320.0}})
        _gallery.show(c, std::string("myPage_icon_") + name, {100, y});
    _gallery.show(c, "iconMyPage_badge", {170, 206});
    c.text("3", {166, 207, 48, 36}, sized(light, 20));
    // The balloon is stretched to its place, and the words get a smaller box inside it, 17 from
    // its left side and 52 from its top, clear of the rim.
    _gallery.stretch(c, "popBalloon", {240, 330, 378, 184});
    c.text("今日もいい音で\nいきましょう！", {257, 382, 344, 112},
           {.size = 24, .color = colors::ink, .edge = 0, .face = Face::Display, .across = 0, .down = 0});
    header(c);
    footer(c, 0);
    save(c, "ui-home");
}

// Puts the parts of a list page on one screen, with the different states of a part side by side
// rather than as one moment of play. The dimming and the large base come first, as everything else
// lies on them.
void Sheets::page() {
    Canvas c = screen();
    _gallery.stretch(c, "bgShop_dimming", {0, 0, 1136, 640});
    _gallery.stretch(c, "commonBaseA_9pts", {68, 60, 1000, 472});
    // Three rows, 96 apart from 124, show the usual, pressed and disabled panel. The numbers run
    // down from 3 to 1.
    for (int i = 0; i < 3; ++i) {
        const double y = 124 + i * 96;
        _gallery.show(c,
                      i == 2   ? "questMenuPanel_disable"
                      : i == 1 ? "questMenuPanel_over"
                               : "questMenuPanel_usual",
                      {520, y});
        c.text(fmt::format("Quest {}", 3 - i), {540, y + 10, 200, 22}, sized(light, 20, 0));
        _gallery.stretch(c, "textSpaceL_3pts", {534, y + 34, 376, 48});
        c.text("うたう水車", {560, y + 34, 330, 44}, sized(light, 24, 0));
        c.text("消費AP  8", {900, y + 12, 120, 24}, sized(light, 18, 1));
        _gallery.show(c, "iconItm_orb", {930, y + 40}, 0.5);
        c.text("x3", {970, y + 42, 50, 30}, sized(light, 20, 0));
        // This mark starts 8 left of and above the panel, so it comes last in the row to lie over
        // its corner.
        _gallery.show(c, i == 0 ? "iconCdt_new" : "iconCdt_clear", {512, y - 8});
    }
    _gallery.stretch(c, "partsCommon_scrollBar_rail", {1034, 124, 8, 300});
    _gallery.stretch(c, "partsCommon_scrollBar_slider", {1034, 140, 8, 100});
    _gallery.stretch(c, "textSpaceL_9pts", {110, 130, 380, 140});
    c.text("ユニオン紹介文\nはじめての方も歓迎！", {130, 140, 340, 110}, sized(light, 20, 0));
    // Buttons 92 wide stand 98 apart, which leaves gaps of 6. The comma keeps the label in the
    // loop body, where a semicolon would end the loop and leave i unknown to the second call.
    for (int i = 0; i < 4; ++i)
        _gallery.stretch(c,
                         i == 3   ? "commonButtonS_3pts_disable"
                         : i == 2 ? "commonButtonS_3pts_over"
                                  : "commonButtonS_3pts_usual",
                         {110 + i * 98.0, 290, 92, 50}),
            c.text("並べ替え", {110 + i * 98.0, 292, 92, 40}, sized(light, 20));
    // The base spans 110 to 398 and the button 154 to 354, so 44 of the base shows on either side.
    _gallery.stretch(c, "commonButtonS_base_3pts", {110, 350, 288, 72});
    _gallery.stretch(c, "commonButtonS_3pts_usual", {154, 361, 200, 50});
    c.text("選択", {154, 363, 200, 40}, light);
    _gallery.stretch(c, "plateCaptionBoard", {110, 420, 216, 64});
    c.text("助っ人", {142, 439, 104, 30}, sized(brown, 16, 1));
    _gallery.stretch(c, "infoBar_3pts", {88, 528, 960, 32});
    c.text("素材にするユニットを選択してください。", {134, 525, 888, 36}, sized(light, 20, 0));
    title(c, "鈴蘭の谷");
    header(c);
    footer(c, 1);
    save(c, "ui-page");
}

// Gathers dialogs, menus, tabs and input parts on one canvas. They are spread out so as not to
// hide each other, and there is no header or footer because the parts need the whole height.
void Sheets::dialog() {
    Canvas c = screen();
    _gallery.stretch(c, "bgShop_dimming", {0, 0, 1136, 640});
    _gallery.stretch(c, "commonBaseB_9pts", {60, 40, 656, 376});
    _gallery.show(c, "dividerHorizontal", {168, 64});
    c.text("アイテム錬成", {188, 57, 400, 44}, sized(brown, 24));
    c.text("小帝粒を10個使用して\n中帝粒を錬成します。よろしいですか？", {76, 130, 624, 120}, brown);
    const char* kinds[] = {"usual", "reject", "over"};
    // The middle button carries the refusal, to go with its own look; the two beside it share the
    // other label. They stand 200 apart, at 100, 300 and 500.
    for (int i = 0; i < 3; ++i) {
        _gallery.show(c, std::string("popupCommon_button_") + kinds[i], {100 + i * 200.0, 320});
        c.text(i == 1 ? "いいえ" : "はい", {108 + i * 200.0, 330, 152, 44}, sized(light, 24));
    }
    _gallery.show(c, "menuCommon_panelA_usual", {60, 430});
    c.text("強化合成", {62, 449, 452, 56}, sized(brown, 32));
    _gallery.show(c, "menuCommon_panelA_over", {60, 530});
    c.text("進化・契約合成", {62, 549, 452, 56}, sized(brown, 32));
    _gallery.stretch(c, "baseFriendStrip_9pts_usual", {530, 430, 590, 128});
    c.text("むぎ　Rank 28", {680, 440, 400, 40}, sized(brown, 24, 0));
    _gallery.show(c, "iconChr_0000", {536, 434}, 0.93);
    _gallery.show(c, "iconFriend_requestIn", {1000, 424});
    const char* tabs[] = {"selected", "usual", "over"};
    for (int i = 0; i < 3; ++i)
        _gallery.show(c, std::string("tab_") + tabs[i], {740, 40 + i * 56.0}),
            c.text("クエスト", {748, 40 + i * 56.0, 152, 44}, light);
    _gallery.stretch(c, "inputField_3pts", {740, 220, 360, 64});
    c.text("あたらしい名前", {764, 230, 300, 40}, sized(brown, 22, 0));
    _gallery.show(c, "pageIndex_arrow_usual", {920, 40});
    _gallery.show(c, "pageIndex_arrow_over", {1000, 40});
    _gallery.stretch(c, "pageIndex_rail_3pts", {920, 150, 180, 32});
    // The dots stand at 934, 974, 1014 and 1054. The cursor at 970 starts 4 left of and above the
    // second one, and has to follow the dots to lie over it.
    for (int i = 0; i < 4; ++i) _gallery.show(c, "pageIndex_dots", {934 + i * 40.0, 154});
    _gallery.show(c, "pageIndex_cursor", {970, 150});
    _gallery.stretch(c, "sound_slider_base", {740, 300, 356, 56});
    _gallery.show(c, "slider_button", {880, 300});
    _gallery.show(c, "checkMarkBase", {740, 360}), _gallery.show(c, "checkMark", {745, 364});
    _gallery.stretch(c, "mapTitleBar_3pts", {810, 370, 297, 40});
    c.text("呼び鐘", {810, 370, 297, 36}, light);
    save(c, "ui-dialog");
}

// Every region of the atlas at its own size, in shelves.
void Sheets::pieces() {
    // This small canvas is never saved: begin() replaces it before anything is drawn.
    Canvas c(1600, 100);
    int sheet = 0;
    double x = 0, y = 0, shelf = 0;
    // Starts a fresh sheet and goes back to its top left corner. It throws the current canvas
    // away, so whoever calls it with pieces on the canvas saves first.
    const auto begin = [&] {
        c = Canvas(1600, 1000);
        c.fill(box({0, 0, 1600, 1000}), 0x5E7488);
        x = y = 8, shelf = 0;
    };
    begin();
    for (const TextureEntry& entry : catalogueTextures()) {
        // Only names kept in an atlas can be shown by the gallery, and their files end this way.
        // Pictures with files of their own are left to the sheets made by files().
        if (!entry.file.ends_with("UI.png")) continue;
        // A cell is at least 70 wide, to leave room for the name, plus 8 of gap; 18 below the
        // piece hold the name and a gap. A piece of 40 by 40 takes 78 by 58, so 20 of them fit on
        // a shelf.
        const double width = std::max(entry.width, 70.0) + 8, height = entry.height + 18;
        // Wrapping comes before the test of the height, because it moves y down by the tallest
        // cell of the finished shelf. A piece that no longer fits below then opens the next sheet.
        if (x + width > 1600) x = 8, y += shelf, shelf = 0;
        if (y + height > 1000) save(c, fmt::format("ui-pieces-{}", ++sheet)), begin();
        _gallery.show(c, entry.name, {x, y});
        c.text(entry.name, {x, y + entry.height, width - 4, 12}, {.size = 10, .edge = 0, .across = 0});
        x += width, shelf = std::max(shelf, height);
    }
    // The loop saves a sheet only when the next piece does not fit, so the last one is still
    // unsaved here.
    save(c, fmt::format("ui-pieces-{}", ++sheet));
}

// Shows the same forty icons at two sizes, large ones with a small copy beneath each, to tell
// whether they can still be read when small.
void Sheets::skills() {
    Canvas c(1300, 700);
    c.fill(box({0, 0, 1300, 700}), 0x5E7488);
    // The whole division gives the row before the product turns into a double: i = 23 is column 3
    // of row 2, at 5 + 387 = 392 across and 5 + 348 = 353 down. Its small copy starts at 478, 5
    // below the large one.
    for (int i = 0; i < 40; ++i)
        c.picture(_gallery.file(fmt::format("skillIcon/iconSkill_force_{:04}.png", i + 1)),
                  {5 + (i % 10) * 129.0, 5 + i / 10 * 174.0, 120, 120});
    for (int i = 0; i < 40; ++i)
        c.picture(_gallery.file(fmt::format("skillIcon/iconSkill_force_{:04}.png", i + 1)),
                  {5 + (i % 10) * 129.0, 130 + i / 10 * 174.0, 40, 40});
    save(c, "ui-skills");
}

// Page runs from 1 to 3 and chooses both the background file, 2 giving bgQuest_002, and the signs
// put on it.
void Sheets::map(int page) {
    struct Sign {
        int page;
        Point at;
        const char *name, *element;
    };
    // One table serves all pages, with four, three and six signs. Each place is the top left
    // corner of the sign's base; element, name and mark are measured from it, so a sign moves as a
    // whole.
    constexpr Sign signs[] = {{1, {556, 424}, "鈴蘭の谷", "tree"},     {1, {124, 336}, "こだまの森", "tree"},
                              {1, {708, 296}, "錆びた鋳物町", "fire"}, {1, {404, 192}, "潮鳴りの入江", "water"},
                              {2, {728, 416}, "風鈴峠", "light"},      {2, {228, 368}, "霧笛の湖", "water"},
                              {2, {536, 232}, "灰ふる鉱山", "fire"},   {3, {728, 424}, "眠りの書庫", "dark"},
                              {3, {452, 400}, "月待ちの湿原", "dark"}, {3, {164, 368}, "氷の音楽堂", "water"},
                              {3, {156, 220}, "砂に沈む塔", "light"},  {3, {444, 244}, "静寂の都", "dark"},
                              {3, {724, 192}, "帝鐘の座", "all"}};
    Canvas c(1136, 640);
    c.picture(_gallery.file(fmt::format("ui/page/questPage/bgQuest_{:03}.png", page)), {0, 0, 1136, 640});
    for (const Sign& sign : signs) {
        if (sign.page != page) continue;
        _gallery.show(c, "iconEpisode_base", sign.at);
        _gallery.show(c, std::string("iconElement_") + sign.element, {sign.at.x + 6, sign.at.y + 4}, 0.7);
        c.text(sign.name, {sign.at.x, sign.at.y + 62, 240, 32}, light);
        c.text("NEW!", {sign.at.x + 150, sign.at.y + 34, 80, 24}, {.size = 20, .color = 0xFFB058, .edge = 4});
    }
    _gallery.show(c, "pageIndex_arrow_usual", {92, 260});
    title(c, "クエスト");
    header(c);
    footer(c, -1);
    save(c, fmt::format("screen-map-{}", page));
}

// Builds a fight from back to front: strips of scenery, fighters between them, then the controls
// over everything.
void Sheets::battle() {
    Canvas c(1136, 640);
    for (int layer = 1; layer <= layerCount; ++layer) {
        const Canvas& strip = _gallery.file(fmt::format("bg/bg_quest_012_{}.atf", layer));
        // The strip is drawn 2048 wide from -912, so it ends at the right edge of the screen and
        // its left part stays out of sight. One 200 high would start at 440 and stand on the
        // bottom edge.
        c.picture(strip, {1136 - 2048, 640 - strip.height(), 2048, strip.height()});
        // The fighters go in right after the third strip, so that later strips pass in front of
        // them. With fewer than three layers they would not be drawn.
        if (layer != 3) continue;
        // Each point is where a fighter stands. The two sides mirror each other about 568, as 440
        // and 696 do, with one fewer on the right. Within a side the points at 400 come before
        // those at 512, so nearer fighters overlap farther ones.
        for (const auto& [x, y] : {std::pair{440.0, 400.0},
                                   {248.0, 400.0},
                                   {344.0, 512.0},
                                   {152.0, 512.0},
                                   {696.0, 400.0},
                                   {888.0, 400.0},
                                   {792.0, 512.0}}) {
            _gallery.show(c, "shadow_circle", {x - 64, y - 20});
            // A plain rounded box takes the room of a figure, 60 wide about x and ending 2 above
            // the ground point. The panel, bar and icons are placed by the same point, so they
            // keep their distance from it.
            c.fill(box({x - 30, y - 170, 60, 168}, 26), Color(0xFFFFFF, 0.35));
            _gallery.show(c, "battleStatus_panel", {x - 75, y - 206});
            _gallery.show(c, "iconElement_fire", {x - 74, y - 205}, 0.45);
            _gallery.stretch(c, "battleStatus_bar", {x - 46, y - 202, 90, 7});
            _gallery.show(c, "icon_attack_up", {x - 46, y - 193}), _gallery.show(c, "icon_poison", {x - 20, y - 193}),
                _gallery.show(c, "icon_stun", {x + 6, y - 193});
            _gallery.show(c, "iconOrder_1st", {x + 40, y - 236});
        }
    }
    _gallery.stretch(c, "bg_drop_shadow_bottom", {0, 547, 1136, 93});
    _gallery.stretch(c, "fotter_base_battle_3pts", {0, 538, 1136, 102});
    for (int i = 0; i < 2; ++i) _gallery.show(c, "buttle_button_frame", {88 + i * 106.0, 542});
    _gallery.show(c, "auto_button_over", {96, 548}), _gallery.show(c, "pause_button", {202, 548});
    _gallery.show(c, "friendStandby_usual", {310, 521}, 0.625);
    // Three slots show icons 1, 4 and 7, and the fourth shows an empty one. The frame is drawn
    // last in each slot, over the rims of what lies inside.
    for (int i = 0; i < 4; ++i) {
        const double x = 620 + i * 104.0;
        if (i < 3)
            c.picture(_gallery.file(fmt::format("skillIcon/iconSkill_force_{:04}.png", i * 3 + 1)),
                      {x + 6, 544, 84, 84});
        else
            _gallery.show(c, "iconSkill_force_empty", {x, 538}, 0.8);
        // The icon spans x + 6 to x + 90, so this covers exactly its right half. It goes between
        // icon and frame to darken the one and not the other.
        if (i == 1) _gallery.stretch(c, "skillButtonProgressQuad", {x + 48, 542, 42, 88});
        _gallery.show(c, "force_skill_frame", {x, 538}, 0.8);
    }
    _gallery.show(c, "reward_material_panel", {0, 4});
    const char* counters[] = {"item_normal_soul", "item_rare_soul", "item_unit_material", "item_gold"};
    for (int i = 0; i < 4; ++i)
        _gallery.show(c, counters[i], {16 + i * 88.0, 6}),
            c.text("12", {56 + i * 88.0, 8, 34, 30}, sized(light, 20, 0));
    _gallery.show(c, "wave_icon", {930, 4});
    c.text("1", {978, 16, 34, 30}, sized(light, 22)), c.text("3", {1004, 32, 34, 30}, sized(light, 20));
    _gallery.show(c, "skill_info_panel", {398, 56});
    c.text("紅鐘の一打", {398, 60, 340, 30}, sized(light, 22));
    c.text("敵一体に、攻撃力の180%で打ちかかる。", {412, 94, 312, 28}, sized(light, 14, 0));
    _gallery.show(c, "kllc_icon_base", {860, 250}), _gallery.show(c, "kllc_icon_over", {860, 250});
    save(c, "screen-battle");
}

void Sheets::draws() {
    Canvas c = screen();
    _gallery.stretch(c, "bgShop_dimming", {0, 0, 1136, 640});
    _gallery.show(c, "gacha_icon_rare", {110, 110}), _gallery.show(c, "gacha_icon_nomal", {110, 230}),
        _gallery.show(c, "union_exchanger_icon", {110, 350});
    _gallery.show(c, "gacha_icon_cursor", {80, 134});
    _gallery.stretch(c, "mapTitleBar_3pts", {560, 88, 297, 40});
    c.text("レアガチャ", {560, 88, 297, 36}, light);
    // The wire reaches 10 beyond the banner on every side: 620 by 259 around 600 by 239. The
    // banner comes second and leaves only that rim in view.
    _gallery.stretch(c, "rare_wire_9pts", {406, 134, 620, 259});
    c.picture(_gallery.file("gacha/gacha_banner_001.png"), {416, 144, 600, 239});
    _gallery.show(c, "gachale_button_rare", {280, 400}), _gallery.show(c, "gachale_button_over", {280, 470});
    c.text("1回 (オーブ5個)", {280, 404, 256, 46}, light), c.text("10回 (オーブ50個)", {280, 474, 256, 46}, light);
    _gallery.show(c, "union_chara_exchange_bg", {560, 402}, 0.6),
        _gallery.show(c, "union_chara_exchange_bg_frame", {560, 402}, 0.6);
    _gallery.show(c, "union_item_exchange_bg", {690, 402}, 0.6), _gallery.show(c, "union_coin", {820, 420});
    _gallery.show(c, "menuParts_shop_buyCrystal", {930, 420});
    title(c, "ガチャ");
    header(c);
    footer(c, 3);
    save(c, "screen-draws");
}

// Party slots above, the values of one unit below, and a grid of items on the right, all on one
// screen.
void Sheets::units() {
    Canvas c = screen();
    _gallery.stretch(c, "bgShop_dimming", {0, 0, 1136, 640});
    _gallery.stretch(c, "commonBaseA_9pts", {90, 70, 740, 250});
    for (int i = 0; i < 4; ++i) {
        const double x = 130 + i * 168.0;
        // The last slot stands empty, and leaving early keeps the base, portrait and marks off it.
        if (i == 3) {
            _gallery.show(c, "slotSelectUnit", {x + 22, 128});
            continue;
        }
        _gallery.show(c, "slotBase", {x, 106});
        // The wire starts 10 left of and above the portrait, which is drawn after it and leaves
        // its rim showing. The cursor of the second slot is drawn after the portrait instead, to
        // lie on top.
        if (i == 0) _gallery.stretch(c, "rare_wire_9pts", {x + 12, 118, 140, 140});
        _gallery.show(c, "iconChr_0000", {x + 22, 128});
        _gallery.show(c, "iconExtra_party", {x + 58, 124}), _gallery.show(c, "iconExtra_favorite", {x + 113, 151});
        if (i == 1) _gallery.show(c, "iconExtra_cursorSelecting", {x + 16, 122}, 0.93);
    }
    _gallery.stretch(c, "commonBaseA_9pts", {90, 296, 515, 200});
    _gallery.show(c, "iconExtra_rare", {130, 330}), c.text("4", {160, 330, 30, 28}, sized(brown, 20));
    _gallery.show(c, "iconExtra_luck", {200, 330}), c.text("12", {230, 330, 30, 28}, sized(brown, 20));
    const char* stats[] = {"HP", "攻撃", "防御", "スピード"};
    for (int i = 0; i < 4; ++i)
        c.text(stats[i], {130, 362 + i * 24.0, 100, 22}, sized(brown, 18, 0)),
            c.text("1453", {230, 362 + i * 24.0, 60, 22}, sized(brown, 18, 1));
    _gallery.stretch(c, "paramSpace_9pts", {300, 360, 80, 105});
    c.text("↑40\n↑12", {306, 366, 70, 50}, {.size = 16, .color = 0x881010, .edge = 0});
    _gallery.stretch(c, "unitLevelProgressBar_frame_3pts", {390, 400, 180, 32});
    // The bar ends at 415 + 70 = 485, where the piece for the gain begins, so the two read as one
    // bar. Both start and end 25 or more inside the frame, which spans 390 to 570.
    _gallery.stretch(c, "unitLevelProgressBar", {415, 408, 70, 16}),
        _gallery.stretch(c, "unitLevelProgresBarDiff", {485, 408, 40, 16});
    const char* buttons[] = {"voice_button", "change_button", "lock_button_usual", "lock_button_over"};
    for (int i = 0; i < 4; ++i)
        _gallery.show(c, std::string("charactor_info_") + buttons[i], {620 + (i % 2) * 140.0, 330 + (i / 2) * 52.0});
    for (int i = 0; i < 3; ++i)
        _gallery.show(c, "skill_panel", {630 + i * 60.0, 440}),
            c.picture(_gallery.file(fmt::format("skillIcon/iconSkill_force_{:04}.png", 5 + i)),
                      {636 + i * 60.0, 446, 40, 40});
    for (int i = 1; i <= 14; ++i) {
        // The files count from 1 but the grid from 0, hence i - 1. Item 14 falls in column 1 of
        // row 4, at 850 + 92 = 942 across and 70 + 368 = 438 down.
        const double x = 850 + ((i - 1) % 3) * 92.0, y = 70 + ((i - 1) / 3) * 92.0;
        _gallery.show(c, "baseEvItem", {x - 8, y + 50}, 0.8),
            _gallery.show(c, fmt::format("iconEvItem_{:02}", i), {x, y}, 0.9);
    }
    _gallery.stretch(c, "connectArrow_3pts", {610, 470, 140, 60}), _gallery.show(c, "arrowCommonA", {753, 436});
    title(c, "編成");
    header(c);
    footer(c, 1);
    save(c, "screen-units");
}

// The background fills the whole screen, so no backdrop is painted first. Rewards and the rise in
// rank are on the left, parts of the union pages on the right.
void Sheets::results() {
    Canvas c(1136, 640);
    c.picture(_gallery.file("ui/page/gachaPage/gacha_normalBG.png"), {0, 0, 1136, 640});
    _gallery.stretch(c, "bgShop_dimming", {0, 0, 1136, 640});
    _gallery.show(c, "title_line_base", {248, 10}), c.text("クエスト報酬", {248, 18, 640, 46}, sized(light, 32));
    _gallery.stretch(c, "commonBaseB_9pts", {60, 90, 500, 470});
    _gallery.show(c, "rankup_catch", {86, 120});
    _gallery.stretch(c, "unitLevelProgressBar_frame_3pts", {126, 220, 368, 32}),
        _gallery.stretch(c, "unitLevelProgressBar", {151, 228, 200, 16});
    _gallery.show(c, "rankup_space", {90, 216}), _gallery.show(c, "rankup_space", {460, 216}),
        c.text("14", {90, 216, 72, 38}, light), c.text("15", {460, 216, 72, 38}, light);
    const char* icons[] = {"iconItm_Gold", "exp_icon", "iconItm_orb"};
    for (int i = 0; i < 3; ++i) {
        const double y = 280 + i * 60.0;
        // The experience icon is shown at its own size and the two item icons at 0.525 of theirs,
        // to fit rows 60 apart.
        _gallery.show(c, icons[i], {110, y}, i == 1 ? 1 : 0.525);
        c.text("獲得ゴルド", {166, y, 120, 42}, sized(brown, 22, 0));
        _gallery.show(c, "missionTitle_frame", {300, y}), c.text("12,345", {310, y, 176, 38}, sized(light, 22, 1));
    }
    _gallery.show(c, "dividerHorizontal", {90, 470});
    _gallery.show(c, "new_unit_fontgroup", {600, 100});
    for (int i = 0; i < 4; ++i)
        _gallery.show(c,
                      std::string("union_class_icon_") + std::array{"b", "a", "s", "ss"}[static_cast<std::size_t>(i)],
                      {600 + i * 70.0, 190}),
            _gallery.show(c,
                          std::string("uniontop_orderIndicate_") +
                              std::array{"1st", "2nd", "3rd", "4th"}[static_cast<std::size_t>(i)],
                          {600 + i * 70.0, 240});
    c.picture(_gallery.file("ui/page/unionPage/uniontop_bg.png"), {600, 300, 412, 312});
    constexpr Color tints[] = {0xFFF0E8, 0x78D0FF, 0xFFA0A0, 0xA0F0C0};
    // Card places are measured from the corner of the union background at 600, 300, and may lie
    // outside it: the second card starts at 576, 332.
    const Point cards[] = {{28, 264}, {-24, 32}, {236, -4}, {286, 228}};
    for (int i = 0; i < 4; ++i) {
        const Rect place{600 + cards[i].x, 300 + cards[i].y, 152, 68};
        // The tint goes under the frame, with rounded corners so that it does not show outside
        // those of the frame.
        c.fill(box(place, 10), tints[i]), _gallery.stretch(c, "uniontop_panel_frame_9pts", place);
        c.text("鈴の音隊", {place.x + 11, place.y + 6, 130, 28}, sized(brown, 20, 0));
    }
    _gallery.show(c, "union_yell_icon", {900, 160}), _gallery.show(c, "union_inori_icon", {1000, 160});
    save(c, "screen-results");
}

// Pictures of their own, in rows of one height.
void Sheets::files(const std::string& name, const std::vector<std::string>& paths, double width) {
    Canvas c(1600, 1300);
    c.fill(box({0, 0, 1600, 1300}), 0x5E7488);
    double x = 6, y = 6, row = 0;
    for (const std::string& path : paths) {
        const Canvas& picture = _gallery.file(path);
        const double height = picture.height() * width / picture.width();
        // At width 390 pictures start at 6, 402, 798 and 1194; the fifth would end at 1980, so it
        // opens a new row.
        if (x + width > 1600) x = 6, y += row + 6, row = 0;
        c.picture(picture, {x, y, width, height});
        x += width + 6, row = std::max(row, height);
    }
    save(c, name);
}

// Battle backgrounds as a fight begins: the strips end at the right edge of the screen.
void Sheets::battles() {
    Canvas c(1720, 980);
    const std::vector<Place> all = places();
    for (std::size_t i = 0; i < all.size(); ++i) {
        const std::size_t slot = i % 9;
        // Nine screens at half size fill a sheet, three by three. Each takes 568 by 320 in steps
        // of 573 by 326, which leaves narrow gaps. The fourteenth place, i = 13, has slot 4 and
        // lands at 573, 326 on sheet 2.
        c.placed({0.5, 0, 0, 0.5, static_cast<double>(slot % 3) * 573, static_cast<double>(slot / 3) * 326}, [&] {
            // The strips start at -912, so without this clip they would run over the screens to
            // their left.
            c.within(box({0, 0, 1136, 640}), [&] {
                for (int layer = 1; layer <= layerCount; ++layer) {
                    const Canvas& strip = _gallery.file(fmt::format("bg/{}_{}.atf", all[i].name, layer));
                    c.picture(strip, {1136 - 2048, 640 - strip.height(), 2048, strip.height()});
                }
            });
            // Outside the clip but still under the half scale, so the name comes out at 13, not
            // 26.
            c.text(all[i].name, {10, 10, 400, 30}, {.size = 26, .edge = 5, .across = 0});
        });
        // A sheet is saved when its ninth slot is filled or the places run out, so a last sheet
        // may be partly empty but none is saved twice. The new canvas keeps old screens out of its
        // free slots.
        if (slot == 8 || i + 1 == all.size()) save(c, fmt::format("battles-{}", i / 9 + 1)), c = Canvas(1720, 980);
    }
}

} // namespace

// Returns 2 for a wrong number of words, 1 when something failed and 0 when all was written.
int main(int count, char** arguments) {
    if (count != 3 && count != 4) {
        std::fputs("contact_sheets CONTENT OUT [effects]\n", stderr);
        return 2;
    }
    try {
        // Comes before anything is drawn, because writing a PNG does not create its folder. One
        // that is already there is no error.
        std::filesystem::create_directories(arguments[2]);
        effectSheets(arguments[1], arguments[2], count == 4 ? arguments[3] : "");
        // Leaves before the gallery is made, so a run for some effects does not read the atlases
        // at all.
        if (count == 4) return 0;
        Sheets sheets(arguments[1], arguments[2]);
        sheets.home();
        sheets.page();
        sheets.dialog();
        sheets.pieces();
        sheets.skills();
        sheets.battles();
        for (int page = 1; page <= 3; ++page) sheets.map(page);
        sheets.battle();
        sheets.draws();
        sheets.units();
        sheets.results();

        std::vector<std::string> screens, areas, banners{"news/news_lily_festival.png"};
        // The reverse of the choice made in pieces(): wide pictures with a file of their own.
        // Narrower ones are left out of this sheet.
        for (const TextureEntry& entry : catalogueTextures())
            if (entry.width >= 200 && !entry.file.ends_with("UI.png")) screens.push_back(entry.file);
        // These numbers are fixed, so each of the files has to be in the content folder: the first
        // one missing throws and ends the run.
        for (int id = 1; id <= 26; ++id) areas.push_back(fmt::format("quest/questlist_banner_{:03}.png", id));
        for (int id = 1; id <= 8; ++id) banners.push_back(fmt::format("quest/eventlist_banner_{:03}.png", id));
        for (int id = 1; id <= 3; ++id) banners.push_back(fmt::format("gacha/gacha_banner_{:03}.png", id));
        sheets.files("pictures-screens", screens, 390);
        // At 220 wide seven fit in a row, so the 26 areas take four rows; at 390 four fit, and the
        // 12 banners take three.
        sheets.files("pictures-areas", areas, 220);
        sheets.files("pictures-banners", banners, 390);
        figureSheets(arguments[1], arguments[2]);
        return 0;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
