// contact_sheets CONTENT OUT: pictures of the made content, laid out as in the game, to be looked at.
#include "sample/content/scenery/Lands.h"
#include "sample/sheets/Gallery.h"

#include <cairo.h>
#include <fmt/format.h>

#include <cstdio>
#include <exception>
#include <filesystem>

using namespace sample;

namespace {

constexpr Lettering light{.size = 22, .edge = 4};
constexpr Lettering brown{.size = 22, .colour = colours::ink, .edge = 0};

Lettering sized(Lettering style, double size, double across = 0.5) {
    style.size = size, style.across = across;
    return style;
}

class Sheets final {
public:
    Sheets(const std::string& content, std::string out) : gallery_(content), out_(std::move(out)) {}

    void home();
    void page();
    void dialog();
    void pieces();
    void skills();
    void battles();

private:
    void save(const Canvas& canvas, const std::string& name) {
        cairo_surface_write_to_png(cairo_get_target(canvas.cairo()), (out_ + "/" + name + ".png").c_str());
    }
    static Canvas screen() {
        Canvas canvas(1136, 640);
        canvas.fill(box({0, 0, 1136, 640}), Paint::down({0, 0, 1136, 640}, 0x7AB8DC, 0x8CC49A));
        return canvas;
    }
    void header(Canvas& c);
    void footer(Canvas& c, int chosen);
    void title(Canvas& c, const char* words);

    Gallery gallery_;
    std::string out_;
};

void Sheets::header(Canvas& c) {
    constexpr double x = 88, y = 2;
    gallery_.stretch(c, "header_panel_base_3pt", {0, 0, 1136, 56});
    gallery_.show(c, "signboard_button_base", {x + 8, 0});
    gallery_.show(c, "headerCommon_panel_rank", {x + 131, y});
    gallery_.stretch(c, "headerCommon_bar_exp", {x + 131 + 82, y + 25, 110, 8});
    c.text("14", {x + 131 + 48, y, 34, 24}, sized(light, 20));
    c.text("あと        1280", {x + 131 + 90, y + 1, 172, 22}, sized(light, 16, 1));
    const auto field = [&](const char* name, double at, const char* text, double width) {
        gallery_.show(c, std::string("headerCommon_panel_") + name, {x + at, y});
        c.text(text, {x + at + 30, y + 2, width - 38, 22}, sized(light, 20, 1));
    };
    field("AP", 408, "25/31", 132);
    gallery_.stretch(c, "headerCommon_bar_AP", {x + 408 + 26, y + 25, 70, 8});
    gallery_.show(c, "cool_time_panel", {x + 440, 42});
    c.text("02:59", {x + 440, 42, 66, 20}, sized(light, 16));
    field("guildpoint", 543, "120/300", 132);
    gallery_.stretch(c, "headerCommon_bar_gp", {x + 543 + 26, y + 25, 40, 8});
    field("currency", 677, "1,234,567", 164);
    field("jewel", 845, "125", 112);
}

void Sheets::footer(Canvas& c, int chosen) {
    gallery_.stretch(c, "bg_drop_shadw_bottom", {0, 551, 1136, 89});
    gallery_.stretch(c, "footer_panel_base_3pt", {0, 560, 1136, 80});
    gallery_.show(c, "footer_button_base_panel", {65, 557});
    const char* icons[] = {"home", "unit", "shop", "gacha", "friend", "union", "other"};
    for (int i = 0; i < 7; ++i) {
        const double x = 100 + 136 * i;
        gallery_.show(c,
                      i == chosen ? "footerCommon_buttonA_selected"
                      : i == 6    ? "footerCommon_buttonA_over"
                                  : "footerCommon_buttonA_usual",
                      {x, 560});
        gallery_.show(c, std::string("footerCommon_icon_") + icons[i], {x, 560});
        if (i == 5) gallery_.show(c, "footerCommon_icon_union_lock", {x, 560});
        if (i == 4)
            gallery_.show(c, "iconMyPage_badge", {x + 72, 554}), c.text("!", {x + 68, 555, 48, 36}, sized(light, 20));
    }
}

void Sheets::title(Canvas& c, const char* words) {
    gallery_.show(c, "subtitleCommon_board", {110, 30});
    gallery_.show(c, "subtitleCommon_backButton_usual", {96, 1});
    c.text(words, {223, 36, 272, 40}, sized(brown, 22, 0));
}

void Sheets::home() {
    Canvas c = screen();
    gallery_.show(c, "myPage_icon_quest", {790, 110});
    gallery_.show(c, "myPage_icon_event", {790, 290});
    gallery_.show(c, "myPage_icon_boss", {790, 410});
    gallery_.show(c, "myPage_icon_boss_disable", {540, 410});
    for (const auto& [name, y] : {std::pair{"news", 100.0}, {"present", 210.0}, {"mission", 320.0}})
        gallery_.show(c, std::string("myPage_icon_") + name, {100, y});
    gallery_.show(c, "iconMyPage_badge", {170, 206});
    c.text("3", {166, 207, 48, 36}, sized(light, 20));
    gallery_.stretch(c, "popBalloon", {240, 330, 378, 184});
    c.text("今日もいい音で\nいきましょう！", {257, 382, 344, 112},
           {.size = 24, .colour = colours::ink, .edge = 0, .face = Face::Display, .across = 0, .down = 0});
    header(c);
    footer(c, 0);
    save(c, "ui-home");
}

void Sheets::page() {
    Canvas c = screen();
    gallery_.stretch(c, "bgShop_dimming", {0, 0, 1136, 640});
    gallery_.stretch(c, "commonBaseA_9pts", {68, 60, 1000, 472});
    for (int i = 0; i < 3; ++i) {
        const double y = 124 + i * 96;
        gallery_.show(c,
                      i == 2   ? "questMenuPanel_disable"
                      : i == 1 ? "questMenuPanel_over"
                               : "questMenuPanel_usual",
                      {520, y});
        c.text(fmt::format("Quest {}", 3 - i), {540, y + 10, 200, 22}, sized(light, 20, 0));
        gallery_.stretch(c, "textSpaceL_3pts", {534, y + 34, 376, 48});
        c.text("うたう水車", {560, y + 34, 330, 44}, sized(light, 24, 0));
        c.text("消費AP  8", {900, y + 12, 120, 24}, sized(light, 18, 1));
        gallery_.show(c, "iconItm_orb", {930, y + 40}, 0.5);
        c.text("x3", {970, y + 42, 50, 30}, sized(light, 20, 0));
        gallery_.show(c, i == 0 ? "iconCdt_new" : "iconCdt_clear", {512, y - 8});
    }
    gallery_.stretch(c, "partsCommon_scrollBar_rail", {1034, 124, 8, 300});
    gallery_.stretch(c, "partsCommon_scrollBar_slider", {1034, 140, 8, 100});
    gallery_.stretch(c, "textSpaceL_9pts", {110, 130, 380, 140});
    c.text("ユニオン紹介文\nはじめての方も歓迎！", {130, 140, 340, 110}, sized(light, 20, 0));
    for (int i = 0; i < 4; ++i)
        gallery_.stretch(c,
                         i == 3   ? "commonButtonS_3pts_disable"
                         : i == 2 ? "commonButtonS_3pts_over"
                                  : "commonButtonS_3pts_usual",
                         {110 + i * 98.0, 290, 92, 50}),
            c.text("並べ替え", {110 + i * 98.0, 292, 92, 40}, sized(light, 20));
    gallery_.stretch(c, "commonButtonS_base_3pts", {110, 350, 288, 72});
    gallery_.stretch(c, "commonButtonS_3pts_usual", {154, 361, 200, 50});
    c.text("選択", {154, 363, 200, 40}, light);
    gallery_.stretch(c, "plateCaptionBoard", {110, 420, 216, 64});
    c.text("助っ人", {142, 439, 104, 30}, sized(brown, 16, 1));
    gallery_.stretch(c, "infoBar_3pts", {88, 528, 960, 32});
    c.text("素材にするユニットを選択してください。", {134, 525, 888, 36}, sized(light, 20, 0));
    title(c, "鈴蘭の谷");
    header(c);
    footer(c, 1);
    save(c, "ui-page");
}

void Sheets::dialog() {
    Canvas c = screen();
    gallery_.stretch(c, "bgShop_dimming", {0, 0, 1136, 640});
    gallery_.stretch(c, "commonBaseB_9pts", {60, 40, 656, 376});
    gallery_.show(c, "dividerHorizontal", {168, 64});
    c.text("アイテム錬成", {188, 57, 400, 44}, sized(brown, 24));
    c.text("小帝粒を10個使用して\n中帝粒を錬成します。よろしいですか？", {76, 130, 624, 120}, brown);
    const char* kinds[] = {"usual", "reject", "over"};
    for (int i = 0; i < 3; ++i) {
        gallery_.show(c, std::string("popupCommon_button_") + kinds[i], {100 + i * 200.0, 320});
        c.text(i == 1 ? "いいえ" : "はい", {108 + i * 200.0, 330, 152, 44}, sized(light, 24));
    }
    gallery_.show(c, "menuCommon_panelA_usual", {60, 430});
    c.text("強化合成", {62, 449, 452, 56}, sized(brown, 32));
    gallery_.show(c, "menuCommon_panelA_over", {60, 530});
    c.text("進化・契約合成", {62, 549, 452, 56}, sized(brown, 32));
    gallery_.stretch(c, "baseFriendStrip_9pts_usual", {530, 430, 590, 128});
    c.text("むぎ　Rank 28", {680, 440, 400, 40}, sized(brown, 24, 0));
    gallery_.show(c, "iconChr_0000", {536, 434}, 0.93);
    gallery_.show(c, "iconFriend_requestIn", {1000, 424});
    const char* tabs[] = {"selected", "usual", "over"};
    for (int i = 0; i < 3; ++i)
        gallery_.show(c, std::string("tab_") + tabs[i], {740, 40 + i * 56.0}),
            c.text("クエスト", {748, 40 + i * 56.0, 152, 44}, light);
    gallery_.stretch(c, "inputField_3pts", {740, 220, 360, 64});
    c.text("あたらしい名前", {764, 230, 300, 40}, sized(brown, 22, 0));
    gallery_.show(c, "pageIndex_arrow_usual", {920, 40});
    gallery_.show(c, "pageIndex_arrow_over", {1000, 40});
    gallery_.stretch(c, "pageIndex_rail_3pts", {920, 150, 180, 32});
    for (int i = 0; i < 4; ++i) gallery_.show(c, "pageIndex_dots", {934 + i * 40.0, 154});
    gallery_.show(c, "pageIndex_cursor", {970, 150});
    gallery_.stretch(c, "sound_slider_base", {740, 300, 356, 56});
    gallery_.show(c, "slider_button", {880, 300});
    gallery_.show(c, "checkMarkBase", {740, 360}), gallery_.show(c, "checkMark", {745, 364});
    gallery_.stretch(c, "mapTitleBar_3pts", {810, 370, 297, 40});
    c.text("呼び鐘", {810, 370, 297, 36}, light);
    save(c, "ui-dialog");
}

// Every region of the atlas at its own size, in shelves.
void Sheets::pieces() {
    Canvas c(1600, 100);
    int sheet = 0;
    double x = 0, y = 0, shelf = 0;
    const auto begin = [&] {
        c = Canvas(1600, 1000);
        c.fill(box({0, 0, 1600, 1000}), 0x5E7488);
        x = y = 8, shelf = 0;
    };
    begin();
    for (const TextureEntry& entry : catalogueTextures()) {
        if (!entry.file.ends_with("UI.png")) continue;
        const double width = std::max(entry.width, 70.0) + 8, height = entry.height + 18;
        if (x + width > 1600) x = 8, y += shelf, shelf = 0;
        if (y + height > 1000) save(c, fmt::format("ui-pieces-{}", ++sheet)), begin();
        gallery_.show(c, entry.name, {x, y});
        c.text(entry.name, {x, y + entry.height, width - 4, 12}, {.size = 10, .edge = 0, .across = 0});
        x += width, shelf = std::max(shelf, height);
    }
    save(c, fmt::format("ui-pieces-{}", ++sheet));
}

void Sheets::skills() {
    Canvas c(1300, 700);
    c.fill(box({0, 0, 1300, 700}), 0x5E7488);
    for (int i = 0; i < 40; ++i)
        c.picture(gallery_.file(fmt::format("skillIcon/iconSkill_force_{:04}.png", i + 1)),
                  {5 + (i % 10) * 129.0, 5 + i / 10 * 174.0, 120, 120});
    for (int i = 0; i < 40; ++i)
        c.picture(gallery_.file(fmt::format("skillIcon/iconSkill_force_{:04}.png", i + 1)),
                  {5 + (i % 10) * 129.0, 130 + i / 10 * 174.0, 40, 40});
    save(c, "ui-skills");
}

// Battle backgrounds as a fight begins: the strips end at the right edge of the screen.
void Sheets::battles() {
    Canvas c(1720, 980);
    const std::vector<Place> all = places();
    for (std::size_t i = 0; i < all.size(); ++i) {
        const std::size_t slot = i % 9;
        c.placed({0.5, 0, 0, 0.5, static_cast<double>(slot % 3) * 573, static_cast<double>(slot / 3) * 326}, [&] {
            c.within(box({0, 0, 1136, 640}), [&] {
                for (int layer = 1; layer <= layerCount; ++layer) {
                    const Canvas& strip = gallery_.file(fmt::format("bg/{}_{}.atf", all[i].name, layer));
                    c.picture(strip, {1136 - 2048, 640 - strip.height(), 2048, strip.height()});
                }
            });
            c.text(all[i].name, {10, 10, 400, 30}, {.size = 26, .edge = 5, .across = 0});
        });
        if (slot == 8 || i + 1 == all.size()) save(c, fmt::format("battles-{}", i / 9 + 1)), c = Canvas(1720, 980);
    }
}

} // namespace

int main(int count, char** arguments) {
    if (count != 3) {
        std::fputs("contact_sheets CONTENT OUT\n", stderr);
        return 2;
    }
    try {
        std::filesystem::create_directories(arguments[2]);
        Sheets sheets(arguments[1], arguments[2]);
        sheets.home();
        sheets.page();
        sheets.dialog();
        sheets.pieces();
        sheets.skills();
        sheets.battles();
        return 0;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
