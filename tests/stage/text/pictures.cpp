// Draws every look of a text into build/pictures, to be judged by eye; a piece is kept to compare with.
#include "tests/support/pictures.h"

#include "Canvas.h"
#include "stage/base/Retired.h"
#include "stage/text/TextField.h"

#include <gtest/gtest.h>

namespace stage {
namespace {

using testing::Canvas;

// Decorations gives each entry a row of its own, and Boxes picks 2, 3 and 6 by index, so the order
// matters to both pictures.
constexpr TextShadow SHADOWS[] = {
    {2, 0x000000, 1, 0, 0, 2},  {0, 0x382830, 0.4, 4, 4, 0.3}, {0, 0x000000, 1, 4, 4, 5},
    {0, 0x382830, 1, 4, 4, 5},  {0, 0xC4CDB5, 1, 4, 4, 5},     {0, 0xFFFFFF, 1, 4, 4, 2},
    {0, 0x000000, 1, 6, 6, 32}, {0, 0xFBF3CD, 1, 4, 4, 50},    {0, 0x200E54, 1, 4, 4, 5},
};

// The box of 1 by 1 is a mere start: auto size makes it as large as the text.
std::shared_ptr<TextField> label(std::string text, double size, std::uint32_t color) {
    const auto field = make<TextField>(1, 1, std::move(text), "mincho", size, color);
    field->setAutoSize(AutoSize::BothDirections);
    return field;
}

// The parameter is the scale: each page is laid out in 1136 by 640 points and painted once at
// every scale.
class Pictures : public ::testing::TestWithParam<double> {
protected:
    [[nodiscard]] static Canvas canvas(std::uint32_t background) {
        const double scale = GetParam();
        Canvas result(int(1136 * scale), int(640 * scale), scale);
        // Canvas::draw applies the scale by itself, but a quad painted directly needs it in its
        // matrix; without it the background would fill a quarter of the page at scale 2.
        result.quad({{scale, 0, 0, scale, 0, 0}}, {0, 0, 1136, 640}, background);
        return result;
    }
    static void save(const Canvas& canvas, const std::string& name) {
        // The width in pixels is part of the name, 1136 or 2272, so the two runs do not overwrite
        // each other.
        canvas.save("text-" + name + "-" + std::to_string(int(1136 * GetParam())));
    }
};

TEST_P(Pictures, Sizes) {
    Canvas page = canvas(0xE5D6B5);
    double y = 4;
    for (const double size : {64, 40, 32, 24, 22, 20, 16, 12, 10}) {
        const auto body = label("剣と魔法の国へようこそ Lv.12 HP 9,999 ★→", size, 0x382830);
        const auto display = make<TextField>(1, 1, "炎の剣士 1234", "display", size, 0x605048);
        display->setAutoSize(AutoSize::BothDirections);
        page.draw(*body, 8, y);
        // Larger samples go without a neighbour: at 64 the first eleven letters alone take 704,
        // and the rest runs past 800.
        if (size < 40) page.draw(*display, 800, y);
        y += body->height();
    }
    y += 8;
    for (const double size : {20, 16, 12, 10}) {
        page.draw(
            *label(
                "「お知らせ」メンテナンスは10月24日（金）14:00〜18:00を予定しております。Waltz AVATAR file 0123456789",
                size, 0),
            8, y);
        // The step is the height of a line at these sizes, as 20 * 1.45 = 29.
        y += size * 1.45;
    }
    save(page, "sizes");
}

TEST_P(Pictures, Decorations) {
    Canvas page = canvas(0xE5D6B5);
    const DrawState state{{GetParam(), 0, 0, GetParam(), 0, 0}};
    // Three columns of 380 on different grounds: the page itself, a dark one and a light one. The
    // last reaches to 1140 and is cut at the edge.
    page.quad(state, {380, 0, 380, 640}, 0x605048);
    page.quad(state, {760, 0, 380, 640}, 0xF0F4F8);
    for (int i = 0; i < 9; ++i) {
        for (int column = 0; column < 3; ++column) {
            const auto large = label("決定する 123", 24, 0xFFFFFF), small = label("冒険へ出発 Lv.50", 16, 0xFFFFFF),
                       dark = label("合成", 32, 0x382830);
            for (const auto& it : {large, small, dark}) it->setShadow(SHADOWS[i]);
            page.draw(*large, 12 + column * 380, 12 + i * 69);
            page.draw(*small, 12 + column * 380, 46 + i * 69);
            page.draw(*dark, 220 + column * 380, 18 + i * 69);
        }
    }
    save(page, "decorations");
}

TEST_P(Pictures, Boxes) {
    Canvas page = canvas(0x605048);
    const DrawState state{{GetParam(), 0, 0, GetParam(), 0, 0}};
    const auto put = [&](TextField& field, double x, double y) {
        // The box is painted from the field's measures after auto size, so alignment and overflow
        // can be seen against it.
        page.quad(state, {x, y, field.width(), field.height()}, 0x483830);
        page.draw(field, x, y);
    };
    const std::string help = "「炎の剣士」は、敵全体に攻撃力の120%のダメージを与える。（ただし、ボスには効かない！）"
                             "Critical hits count twice…です。";
    double y = 8;
    for (const AutoSize size : {AutoSize::None, AutoSize::Vertical, AutoSize::BothDirections}) {
        double x = 8;
        for (const HAlign align : {HAlign::Left, HAlign::Center, HAlign::Right}) {
            // A field that grows in both directions does not wrap, and the long help would run
            // across the page; it gets three short lines instead, the last of which is a blank.
            const auto field = make<TextField>(
                200, 110, size == AutoSize::BothDirections ? "短い\n少し長い行\n　" : help, "mincho", 16, 0xFBF3CD);
            field->setHAlign(align);
            field->setVAlign(align == HAlign::Left ? VAlign::Top : VAlign::Center);
            field->setAutoSize(size);
            put(*field, x, y);
            x += 212;
        }
        // Without auto size the box stays 110 high and 12 remain between the rows; the growing
        // ones need more.
        y += size == AutoSize::None ? 122 : 180;
    }
    // Nested tags, an attribute that follows the last without a blank, and blanks before the
    // numbers are all on show here.
    const auto rich = make<TextField>(460, 200,
                                      "必要ゴルド：<font color='#ff3050'>  12,000</font>\n所持ゴルド：<font "
                                      "color='#30ff50'size='32'> 9,999</font> 足りません！\n"
                                      "<font size='40' color='#fbf3cd'>伝説の<font "
                                      "color='#ffb058'>剣</font></font><font size='12'>を手に入れた</font>",
                                      "mincho", 20, 0xFFFFFF);
    rich->setRich();
    rich->setShadow(SHADOWS[2]);
    put(*rich, 660, 8);
    const auto chat = make<TextField>(
        460, 99,
        "今日のユニオンバトルは21時からです！参加できる人は10分前に集まってください。よろしくお願いします(>_<) "
        "前回は惜しかったので、今回こそ勝ちましょう。攻撃は★5の水属性がおすすめですよ〜",
        "mincho", 20, 0xFFFFFF, -7);
    chat->setShadow(SHADOWS[3]);
    put(*chat, 660, 220);
    const auto display = make<TextField>(460, 90, "伝説の魔竜、ここに復活！ 鷗と饅頭と😀", "display", 32, 0xFFFF30);
    display->setShadow(SHADOWS[6]);
    display->setHAlign(HAlign::Center);
    put(*display, 660, 340);
    // The two columns must stay level: size 20 with leading -4 and size 16 with leading 1 both
    // step by 25, from lines of 29 and 24.
    const auto status = make<TextField>(1, 1, "体力\n攻撃力\n防御力\nスピード", "mincho", 20, 0xFFFFFF, -4);
    const auto bonus = make<TextField>(1, 1, " +12\n +3\n\n +450\n", "mincho", 16, 0x30FF50, 1);
    for (const auto& it : {status, bonus}) it->setAutoSize(AutoSize::BothDirections);
    put(*status, 660, 450);
    put(*bonus, 760, 450);
    save(page, "boxes");
    if (GetParam() == 1) {
        // The piece starts just before the third column and the last row of boxes, and reaches
        // over the display text and the two columns of numbers. It is compared at scale 1 alone,
        // the scale of the kept picture.
        support::expectPicture("tests/stage/text/pictures/boxes.png", support::part(page.pixels, 430, 306, 400, 270));
    }
}

INSTANTIATE_TEST_SUITE_P(Screens, Pictures, ::testing::Values(1.0, 2.0));

} // namespace
} // namespace stage
