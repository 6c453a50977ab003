// A thousand texts that nobody has shown before, laid out and drawn: ours, and what Pango and Cairo take by themselves.
#include "benchmarks/limits.h"
#include "stage/base/Retired.h"
#include "stage/render/Painter.h"
#include "stage/text/TextField.h"

#include <benchmark/benchmark.h>
#include <pango/pangocairo.h>

#include <memory>
#include <random>
#include <string>
#include <vector>

namespace {

// Names, amounts and sentences as they stand on a page.
std::vector<std::string> texts() {
    constexpr const char* WORDS[] = {"炎の剣士",   "ゴルド",     "スキル",           "Lv.",  "攻撃力が上昇する",
                                     "を強化する", "プレゼント", "があります。",     "HP",   "ユニット",
                                     "冒険へ出発", "の証",       "メンテナンス",     "回復", "残り時間",
                                     "です！",     "伝説の",     "今すぐ受け取ろう", "＋",   "ボーナス"};
    // A fixed seed: std::mt19937 gives the same numbers everywhere, so ours and plain get the same
    // thousand texts in every run.
    std::mt19937 random(7);
    std::vector<std::string> result;
    for (int i = 0; i < 1000; ++i) {
        // The number in front makes each text different, since no word begins with a digit. No
        // layout can be reused from another text of the list.
        std::string text = std::to_string(i);
        // One to five words, as the remainder is 0 to 4.
        for (auto words = 1 + random() % 5; words > 0; --words) text += WORDS[random() % std::size(WORDS)];
        result.push_back(std::move(text));
    }
    return result;
}

// The GPU's part is measured elsewhere; here it ends with the pixels.
class NoPainter final : public stage::Painter {
public:
    using Painter::image;
    void quad(const stage::DrawState&, const stage::Rect&, std::uint32_t) override {}
    // The using line above keeps the base's other image overloads visible, which this override
    // would otherwise hide. Fetching the sheet is the one thing this painter does; DoNotOptimize
    // keeps the compiler from dropping it.
    void image(const stage::DrawState&, const stage::Rect&, const stage::Texture& texture, const Look&) override {
        benchmark::DoNotOptimize(texture.sheet().get());
    }
    void pushClip(const stage::DrawState&, const stage::Rect&) override {}
    void popClip() override {}
    void pushGroup(const stage::DrawState&) override {}
    void popGroup() override {}
    // Everything counts as visible, so no text is passed over for lying outside the view.
    [[nodiscard]] bool sees(const stage::DrawState&, const stage::Rect&) const override { return true; }
    // One pixel per unit, to match the 20 pixels of the plain side.
    [[nodiscard]] double pixelScale() const override { return 1; }
};

void ours(benchmark::State& state) {
    atMostTimesPlain(state, 1.3);
    const std::vector<std::string> all = texts();
    NoPainter painter;
    std::vector<std::shared_ptr<stage::TextField>> page;
    for (auto _ : state) {
        // Drops the fields of the round before, within the measured time, as plain also frees its
        // layouts and surfaces there. Until then all thousand stay alive together.
        page.clear();
        for (const std::string& text : all) {
            const auto& field = page.emplace_back(stage::make<stage::TextField>(1, 1, text, "mincho", 20, 0x382830));
            field->setAutoSize(stage::AutoSize::BothDirections);
            // Asks for the measured size, as plain does with pango_layout_get_pixel_size.
            benchmark::DoNotOptimize(field->width());
            field->draw(painter, {});
        }
    }
}

void plain(benchmark::State& state) {
    const std::vector<std::string> all = texts();
    // The default font map belongs to Pango and isn't released here; the context made from it is
    // ours and is released at the end.
    PangoContext* const context = pango_font_map_create_context(pango_cairo_font_map_get_default());
    PangoFontDescription* const font = pango_font_description_from_string("BIZ UDPMincho");
    // An absolute size is in device units and not in points, so the screen's resolution has no say
    // in it. Pango counts in 1/1024 units: 20 becomes 20480.
    pango_font_description_set_absolute_size(font, 20 * PANGO_SCALE);
    for (auto _ : state) {
        for (const std::string& text : all) {
            PangoLayout* const layout = pango_layout_new(context);
            // The layout takes its own copy of the description, so one font serves all layouts and
            // is freed once after the loop.
            pango_layout_set_font_description(layout, font);
            pango_layout_set_text(layout, text.c_str(), -1);
            int width = 0, height = 0;
            pango_layout_get_pixel_size(layout, &width, &height);
            // Just as large as the text, which is why the layout must be measured first.
            cairo_surface_t* const surface = cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, height);
            cairo_t* const cairo = cairo_create(surface);
            // The colour 0x382830 of the other side as fractions: 0x38 is 56, and 56 / 255 is
            // 0.22; 40 / 255 is 0.16 and 48 / 255 is 0.19.
            cairo_set_source_rgb(cairo, 0.22, 0.16, 0.19);
            pango_cairo_show_layout(cairo, layout);
            cairo_destroy(cairo);
            cairo_surface_destroy(surface);
            g_object_unref(layout);
        }
    }
    pango_font_description_free(font);
    g_object_unref(context);
}

BENCHMARK(ours)->Name("Text/ours")->Unit(benchmark::kMillisecond);
BENCHMARK(plain)->Name("Text/plain")->Unit(benchmark::kMillisecond);

} // namespace
