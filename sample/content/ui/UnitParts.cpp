/*
 * Paints the buttons, bars, panels, slots and lettering that go with a unit, as a table from a
 * texture's name to a function that draws on a canvas. Some entries hold their own strokes, while
 * similar ones come from small helpers that take words and colours. In recipes.cpp, allDrawings()
 * merges this table with others, and atlas() hands each function a canvas of the size the
 * catalogue states. Nothing is kept between drawings, so only the order of strokes within one
 * matters: later ones cover earlier ones.
 */
#include "sample/content/ui/Drawings.h"

namespace sample {

namespace {

// Buttons above a unit's details: a picture at the left, a word beside it.
auto labelled(Icon icon, const char* word, const Color& face, State state = State::Usual) {
    // The function runs long after this call has ended, so it captures by value. Of the word only
    // the pointer is copied: the text must outlive the table, as a literal does.
    return [=](Canvas& c) {
        button(c, {3, 3, c.width() - 6, c.height() - 10}, face, state, 15);
        draw(c, icon, {12, 8, 28, 28});
        // The picture spans 12 to 40 across, so the word starts at 40; it ends 12 short of the
        // right edge.
        c.text(word, {40, 3, c.width() - 52, 37}, {.size = 19, .edge = 4, .face = Face::Display});
    };
}

void swap(Canvas& c, double px) { // two arrows that chase each other
    // The second pass is a half turn about (50, 50), which takes (10, 50) to (90, 50), so one
    // outline serves both arrows.
    for (const bool second : {false, true})
        c.placed(second ? Matrix{-1, 0, 0, -1, 100, 100} : Matrix{}, [&] {
            const Shape arrow = blob({{10, 50, true},
                                      {22, 22},
                                      {52, 12},
                                      {66, 16, true},
                                      {72, 2, true},
                                      {94, 30, true},
                                      {60, 42, true},
                                      {63, 30, true},
                                      {40, 32},
                                      {28, 50, true}});
            c.solid(arrow, 0xFFE9A8, {.outline = 2.4 * px, .soft = 8, .shadow = 0.3, .light = 0.5});
        });
}

auto bar(const Color& light, const Color& deep) { // even along its length
    return [=](Canvas& c) {
        // The gradient runs straight down: at a height of 20 the light colour is reached at 7 and
        // the deep one at 20.
        c.fill(box(whole(c)), Paint::linear({0, 0}, {0, c.height()}, {{0, light.lit(0.55)}, {0.35, light}, {1, deep}}));
    };
}

void lettering(Canvas& c, const char* words, double size) {
    const Rect r = whole(c);
    // The band comes first, since the words stand on it; at a height of 100 it covers 20 to 86.
    band(c, {0, r.height * 0.2, r.width, r.height * 0.66}, Color(0xB8442E, 0.92), colors::lamp);
    headline(c, words, r, size);
    sparkle(c, {r.width * 0.14, r.height * 0.3}, 12);
    sparkle(c, {r.width * 0.87, r.height * 0.68}, 14);
}

} // namespace

// The keys must match the catalogue's names letter for letter, odd spellings included, or atlas()
// throws for want of a drawing.
Drawings unitParts() {
    return {
        {"skill_panel",
         [](Canvas& c) {
             const Rect r = inset(whole(c), 2);
             metal(c, box(r, 9), r);
             sunk(c, inset(r, 4), 6, 0x3A3650, 0.6);
         }},
        {"charactor_info_voice_button", labelled(icons::speaker, "ボイス", colors::verdigris)},
        {"charactor_info_change_button", labelled(swap, "切りかえ", 0x4A78B4)},
        {"charactor_info_lock_button_usual", labelled(icons::padlock, "保護なし", 0x7A6E74)},
        {"charactor_info_lock_button_over", labelled(icons::padlock, "保護中", 0xE08A3A)},
        {"new_unit_fontgroup", [](Canvas& c) { lettering(c, "新しい仲間！", 42); }},
        {"rankup_catch", [](Canvas& c) { lettering(c, "ランクアップ！", 48); }},
        {"rankup_space",
         [](Canvas& c) {
             const Rect r = inset(whole(c), 2.5);
             metal(c, box(r, 11), r);
             sunk(c, inset(r, 4), 8, 0x3A3650, 0.6);
         }},
        {"unitLevelProgressBar_frame_3pts",
         [](Canvas& c) {
             const Rect r{6, 3, c.width() - 12, 26};
             metal(c, box(r, 13), r);
             const Rect groove{20, 6.5, c.width() - 40, 19};
             c.fill(box(groove, 5), 0x2A2238);
             c.line(box(groove, 5), colors::ink, 1.5);
             // Each rivet sits midway between the metal's end at 6 and the groove's at 20, and at
             // 16 down, the middle of both. Only the width follows the canvas; the heights are
             // fixed.
             for (const double x : {13.0, c.width() - 13}) rivet(c, {x, 16}, 3);
         }},
        {"unitLevelProgressBar", bar(0x7ED04E, 0x3A8E34)},
        {"unitLevelProgresBarDiff", bar(0xFFD24A, 0xE0822A)},
        {"skillUpBonusBar_carryOver", bar(0x5CB4F0, 0x2C62B4)},
        {"skillUpBonusBar_material", bar(0xFF9ABE, 0xD0487E)},
        {"slotBase",
         [](Canvas& c) {
             const Rect r = inset(whole(c), 9);
             // The shadow goes down before the wood that covers it, and the margin of 9 gives it
             // room, as it falls 4 lower.
             c.cast(box(r, 16), Color(0x08060E, 0.5), {0, 4}, 6);
             wood(c, r, 16);
             sunk(c, inset(r, 9), 10, Paint::radial(middle(r), 90, {{0, 0x6A7EA0}, {1, 0x2E3854}}), 0.7);
             fittings(c, r, 34);
         }},
        {"slotSelectUnit",
         [](Canvas& c) {
             sunk(c, inset(whole(c), 3), 14, Paint::down(whole(c), 0xCDB88C, 0xE8D8B0), 0.5);
             c.line(box(inset(whole(c), 9), 10), Color(0x8A5A2C, 0.55), 2);
             // The corners run from 34 to 86 both ways, so the plus is centred on (60, 60) and
             // sits in the middle only of a canvas of 120 by 120.
             const Shape plus = polygon({{52, 34},
                                         {68, 34},
                                         {68, 52},
                                         {86, 52},
                                         {86, 68},
                                         {68, 68},
                                         {68, 86},
                                         {52, 86},
                                         {52, 68},
                                         {34, 68},
                                         {34, 52},
                                         {52, 52}});
             // The gradient starts at 34 and is 52 high, which is just the height of the plus.
             c.solid(plus, Paint::down({0, 34, 0, 52}, 0xFFE08A, 0xE8963A),
                     {.outline = 3, .soft = 6, .shadow = 0.35, .light = 0.7});
         }},
        {"title_line_base",
         [](Canvas& c) {
             const double w = c.width();
             band(c, {0, 8, w, 47}, Color(0x2B3A63, 0.95), colors::lamp);
             // Taking 14 off centres a bell 28 wide: at a width of 600 the first spans 88 to 116,
             // around 102.
             for (const double x : {w * 0.17, w * 0.83}) handBell(c, {x - 14, 13, 28, 36}, 0xF0BE54, 2);
         }},
        {"missionTitle_frame",
         [](Canvas& c) {
             const Rect r = inset(whole(c), 2);
             c.fill(box(r, 12), Paint::down(r, 0x2A2640, 0x48425E));
             c.shade(box(r, 12), Color(0x08060E, 0.6), {0, 3}, 5);
             c.line(box(inset(r, 2.5), 10), colors::brass, 1.4);
             c.line(box(r, 12), colors::ink, 2.2);
         }},
    };
}

} // namespace sample
