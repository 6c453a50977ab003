// Draws every look of a text into build/pictures, to be judged by eye.
#include "Canvas.h"
#include "stage/base/Retired.h"
#include "stage/text/TextField.h"

#include <gtest/gtest.h>

namespace stage {
namespace {

using testing::Canvas;

constexpr TextShadow SHADOWS[] = {
    {2, 0x000000, 1, 0, 0, 2},  {0, 0x382830, 0.4, 4, 4, 0.3}, {0, 0x000000, 1, 4, 4, 5},
    {0, 0x382830, 1, 4, 4, 5},  {0, 0xC4CDB5, 1, 4, 4, 5},     {0, 0xFFFFFF, 1, 4, 4, 2},
    {0, 0x000000, 1, 6, 6, 32}, {0, 0xFBF3CD, 1, 4, 4, 50},    {0, 0x200E54, 1, 4, 4, 5},
};

std::shared_ptr<TextField> label(std::string text, double size, std::uint32_t colour) {
    const auto field = make<TextField>(1, 1, std::move(text), "mincho", size, colour);
    field->setAutoSize(AutoSize::BothDirections);
    return field;
}

class Pictures : public ::testing::TestWithParam<double> {
protected:
    [[nodiscard]] static Canvas canvas(std::uint32_t background) {
        const double scale = GetParam();
        Canvas result(int(1136 * scale), int(640 * scale), scale);
        result.quad({{scale, 0, 0, scale, 0, 0}}, {0, 0, 1136, 640}, background);
        return result;
    }
    static void save(const Canvas& canvas, const std::string& name) {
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
        y += size * 1.45;
    }
    save(page, "sizes");
}

TEST_P(Pictures, Decorations) {
    Canvas page = canvas(0xE5D6B5);
    const DrawState state{{GetParam(), 0, 0, GetParam(), 0, 0}};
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

INSTANTIATE_TEST_SUITE_P(Screens, Pictures, ::testing::Values(1.0, 2.0));

} // namespace
} // namespace stage
