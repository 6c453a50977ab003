// A painter without a GPU: it draws unturned textures and quads onto pixels, and notes what was drawn.
#pragma once

#include "stage/pack/writer.h"
#include "stage/render/Painter.h"
#include "stage/render/Sheet.h"

#include <filesystem>
#include <fstream>
#include <string>

namespace stage::testing {

// The state's matrix turns points into pixels, and fill paints the upright box around the result,
// so a turning matrix would show its bounding box and not the turned shape.
class Canvas final : public Painter {
public:
    Canvas(int width, int height, double scale = 1) : pixels(width, height), _scale(scale) {}

    using Painter::image;
    void quad(const DrawState& state, const Rect& area, std::uint32_t color) override {
        const std::uint8_t rgba[4] = {std::uint8_t(color >> 16), std::uint8_t(color >> 8), std::uint8_t(color), 255};
        // The lambda hands out a pointer to the local array, which is sound because fill is done
        // with it before quad returns.
        fill(state, area, [&](double, double) { return rgba; }, {});
    }
    void image(const DrawState& state, const Rect& area, const Texture& texture, const Look& look) override {
        // Counted before the sheet is looked at, so the number says how often a picture was handed
        // over, even when no pixel changes.
        ++images;
        if (!texture.sheet()) return;
        const Pixels& from = texture.sheet()->pixels();
        const Rect& place = texture.place();
        fill(
            state, area,
            [&](double u, double v) {
                // The texel under the spot is taken without blending: in a place 10 wide at x 40,
                // u 0.25 reads column 42.
                return from.at(static_cast<int>(place.x + u * place.width),
                               static_cast<int>(place.y + v * place.height));
            },
            look);
    }
    // One clip is held, in pixels: a push replaces the one before, and a pop opens the whole
    // surface.
    void pushClip(const DrawState& state, const Rect& area) override { _clip = state.matrix.boxOf(area); }
    void popClip() override { _clip = {0, 0, 1e9, 1e9}; }
    void pushGroup(const DrawState&) override {} // for figures, which it is not shown
    void popGroup() override {}
    [[nodiscard]] bool sees(const DrawState& state, const Rect& area) const override {
        return !state.matrix.boxOf(area).cut({0, 0, double(pixels.width), double(pixels.height)}).empty();
    }
    [[nodiscard]] double pixelScale() const override { return _scale; }

    void draw(DisplayObject& object, double x, double y) {
        // The object keeps this position afterwards. It is in points: at scale 2, x 10 lands on
        // pixel 20.
        object.setPosition(x, y);
        object.draw(*this, {Matrix{_scale, 0, 0, _scale, 0, 0} * object.matrix()});
    }

    // To be looked at, in build/pictures.
    void save(const std::string& name) const {
        const std::filesystem::path folder = std::filesystem::path(SOURCE_FOLDER) / "build/pictures";
        std::filesystem::create_directories(folder);
        const Bytes png = pack::writePng(pixels);
        std::ofstream(folder / (name + ".png"), std::ios::binary)
            .write(reinterpret_cast<const char*>(png.data()), static_cast<std::streamsize>(png.size()));
    }

    Pixels pixels;
    int images = 0;

private:
    template <class Color> void fill(const DrawState& state, const Rect& area, Color color, const Look& look) {
        const Rect box = state.matrix.boxOf(area);
        const Rect seen = box.cut(_clip).cut({0, 0, double(pixels.width), double(pixels.height)});
        // A pixel is painted when its centre lies inside: from 2.3 to 4.5 these are columns 2 and
        // 3. Areas that touch therefore do not share a pixel.
        for (int y = int(std::ceil(seen.y - 0.5)); y + 0.5 < seen.bottom(); ++y) {
            for (int x = int(std::ceil(seen.x - 0.5)); x + 0.5 < seen.right(); ++x) {
                // Measured from the whole box and not from the part seen, so that a clip cuts a
                // picture without shifting it.
                const std::uint8_t* const above = color((x + 0.5 - box.x) / box.width, (y + 0.5 - box.y) / box.height);
                std::uint8_t* const below = pixels.at(x, y);
                const double rest = 1 - above[3] * state.alpha / 255;
                for (int i = 0; i < 4; ++i) {
                    // Alpha is split off because it takes no tint and its shift would be negative.
                    const int tint = i == 3 ? 255 : int(look.color >> (16 - 8 * i)) & 255;
                    // The source counts as already multiplied by its alpha: half-clear white, 128
                    // in each channel, over 255 gives 128 + 127 = 255.
                    below[i] = std::uint8_t(std::lround(above[i] * state.alpha * tint / 255 + below[i] * rest));
                }
            }
        }
    }

    double _scale;
    Rect _clip{0, 0, 1e9, 1e9};
};

} // namespace stage::testing
