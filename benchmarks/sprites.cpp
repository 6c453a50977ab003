// What drawing costs, against SDL's own renderer with the same pieces from a flat list. With LP_NUM_THREADS=0 all the
// work of a software GPU counts too.
#include "benchmarks/limits.h"
#include "stage/Stage.h"
#include "stage/base/Retired.h"
#include "stage/display/Container.h"
#include "stage/display/Image.h"
#include "stage/render/Renderer.h"
#include "stage/system/Window.h"
#include "stage/text/TextField.h"

#include <SDL.h>
#include <benchmark/benchmark.h>
#include <epoxy/gl.h>

#include <numbers>

namespace {

// An atlas is SIDE * PER_ROW = 384 pixels wide and high and holds 16 * 16 = 256 different pieces.
constexpr int WIDTH = 1136, HEIGHT = 640, SIDE = 24, PER_ROW = 16;

stage::Pixels noise(int width, int height) {
    stage::Pixels pixels(width, height);
    for (std::size_t i = 0; i < pixels.rgba.size(); ++i) {
        // Every fourth byte is alpha and stays 255, so the noise is fully opaque and any
        // transparency comes from the display objects.
        pixels.rgba[i] = i % 4 == 3 ? 255 : static_cast<std::uint8_t>(i * 7 % 251);
    }
    return pixels;
}

stage::Rect regionOf(int sprite) {
    // Counts along the rows and wraps after 256 pieces: sprite 300 is column 12 and row 18 % 16 =
    // 2, so it starts at (288, 48).
    return {1.0 * (sprite % PER_ROW * SIDE), 1.0 * (sprite / PER_ROW % PER_ROW * SIDE), SIDE, SIDE};
}

class Ours final {
public:
    void draw(stage::Container& root) {
        _renderer->begin();
        _renderer->draw({{0, 0, WIDTH, HEIGHT}, 0, true},
                        [&](stage::Painter& painter, const stage::DrawState& from) { root.draw(painter, from); });
        _renderer->finish();
        // Waits until the GL commands are carried out; without it the time would cover little more
        // than handing them over. Plain::finish ends the same way, so both sides are measured
        // alike.
        glFinish();
    }

private:
    // Must stay above the renderer, which is created from its handle and has to be destroyed
    // before it.
    std::unique_ptr<stage::Window> _window = stage::openWindow("sprites", "", WIDTH, HEIGHT);
    std::unique_ptr<stage::Renderer> _renderer = stage::createRenderer(_window->handle(), WIDTH, HEIGHT);
};

class Plain final {
public:
    Plain() {
        SDL_InitSubSystem(SDL_INIT_VIDEO);
        // The hints come first because SDL reads the driver when it creates the renderer, and the
        // scale quality when it creates a texture.
        SDL_SetHint(SDL_HINT_RENDER_DRIVER, "opengles2");
        SDL_SetHint(SDL_HINT_RENDER_SCALE_QUALITY, "linear");
        _window = SDL_CreateWindow("sprites", 0, 0, WIDTH, HEIGHT, SDL_WINDOW_OPENGL);
        _renderer = SDL_CreateRenderer(_window, -1, SDL_RENDERER_ACCELERATED);
    }
    ~Plain() {
        SDL_DestroyRenderer(_renderer); // and its textures
        SDL_DestroyWindow(_window);
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
    }
    // The class owns raw SDL pointers, and a copy would destroy them a second time.
    Plain(const Plain&) = delete;
    Plain& operator=(const Plain&) = delete;

    // The texture belongs to the renderer and goes with it, so callers keep the pointer but do not
    // destroy it.
    SDL_Texture* texture(const stage::Pixels& pixels) {
        SDL_Texture* const result =
            SDL_CreateTexture(_renderer, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_STATIC, pixels.width, pixels.height);
        SDL_UpdateTexture(result, nullptr, pixels.rgba.data(), pixels.width * 4);
        SDL_SetTextureBlendMode(result, SDL_BLENDMODE_BLEND);
        return result;
    }
    void begin() {
        SDL_SetRenderDrawColor(_renderer, 0, 0, 0, 255);
        SDL_RenderClear(_renderer);
    }
    void draw(SDL_Texture* texture, const stage::Rect& region, const stage::Rect& place, double radians) {
        const SDL_Rect from{static_cast<int>(region.x), static_cast<int>(region.y), static_cast<int>(region.width),
                            static_cast<int>(region.height)};
        const SDL_FRect to{static_cast<float>(place.x), static_cast<float>(place.y), static_cast<float>(place.width),
                           static_cast<float>(place.height)};
        // SDL wants degrees, and with no centre given it turns the piece about the middle of its
        // target rectangle.
        SDL_RenderCopyExF(_renderer, texture, &from, &to, radians * 180 / std::numbers::pi, nullptr, SDL_FLIP_NONE);
    }
    void finish() {
        // SDL collects copies into batches; they must be passed on to GL before glFinish has
        // anything to wait for.
        SDL_RenderFlush(_renderer);
        glFinish();
    }

private:
    SDL_Window* _window;
    SDL_Renderer* _renderer;
};

// Thousands of small sprites that move and turn in every frame; ours hang in nested containers.
constexpr int GROUPS = 40, PER_GROUP = 100;

struct Place {
    double x, y, angle;
};
// Both sides take their places from here, so they draw the same picture. Sprite 40 in frame 2 lies
// at x = 1486 % 1136 + 0.25 = 350.25, y = 2122 % 640 + 0.5 = 202.5, turned by 4.1 radians. The
// fractions keep it off whole pixels.
Place placeOf(int sprite, int frame) {
    return {(sprite * 37 + frame * 3) % WIDTH + 0.25, (sprite * 53 + frame) % HEIGHT + 0.5,
            sprite * 0.1 + frame * 0.05};
}

void spritesOurs(benchmark::State& state) {
    atMostTimesPlain(state, 1.2);
    Ours ours;
    const auto texture = stage::Texture::fromPixels(noise(SIDE * PER_ROW, SIDE * PER_ROW));
    const auto root = stage::make<stage::Container>();
    root->setAlpha(0.9999);
    std::vector<std::shared_ptr<stage::Image>> sprites;
    for (int group = 0; group < GROUPS; ++group) {
        // addChild returns the child, so the chain yields the inner of two nested containers, and
        // each sprite hangs three levels below the root.
        const auto inner = root->addChild(stage::make<stage::Container>())->addChild(stage::make<stage::Container>());
        for (int i = 0; i < PER_GROUP; ++i) {
            const auto region = stage::Texture::region(texture, regionOf(group * PER_GROUP + i));
            sprites.push_back(inner->addChild(stage::make<stage::Image>(region)));
            // Positions now mean the middle of the sprite. The plain side has no pivot and
            // subtracts half a side instead: a centre at 350.25 gives a left edge at 338.25.
            sprites.back()->setPivot(SIDE / 2.0, SIDE / 2.0);
        }
    }
    int frame = 0;
    for (auto step : state) {
        ++frame;
        // The moving is timed along with the drawing. The flat index matches the order of
        // creation, so sprite 307 is number 7 of group 3.
        for (int i = 0; i < GROUPS * PER_GROUP; ++i) {
            const auto [x, y, angle] = placeOf(i, frame);
            sprites[i]->setPosition(x, y);
            sprites[i]->setRotation(angle);
        }
        ours.draw(*root);
    }
}

void spritesPlain(benchmark::State& state) {
    Plain plain;
    SDL_Texture* const texture = plain.texture(noise(SIDE * PER_ROW, SIDE * PER_ROW));
    int frame = 0;
    for (auto step : state) {
        ++frame;
        plain.begin();
        for (int i = 0; i < GROUPS * PER_GROUP; ++i) {
            const auto [x, y, angle] = placeOf(i, frame);
            // Places and regions are worked out inside the loop, as the other side also computes
            // its places there.
            plain.draw(texture, regionOf(i), {x - SIDE / 2.0, y - SIDE / 2.0, SIDE, SIDE}, angle);
        }
        plain.finish();
    }
}

// A page that stands still but for one piece, and so is drawn again: icons from an atlas, and every fifth has a
// caption.
constexpr int ICONS = 500, ICONS_PER_ROW = 25, PITCH = 44;

std::shared_ptr<stage::Container> page() {
    const auto texture = stage::Texture::fromPixels(noise(SIDE * PER_ROW, SIDE * PER_ROW));
    auto root = stage::make<stage::Container>();
    for (int i = 0; i < ICONS; ++i) {
        const auto cell = root->addChild(stage::make<stage::Container>());
        // 25 columns of 44 pixels take 1100 of the 1136, and 20 rows of 32 fill the height of 640.
        // Icon 30 sits in column 5, row 1, at (220, 32).
        cell->setPosition(i % ICONS_PER_ROW * PITCH, i / ICONS_PER_ROW * 32);
        cell->addChild(stage::make<stage::Image>(stage::Texture::region(texture, regionOf(i))));
        if (i % 5 == 0) cell->addChild(stage::make<stage::TextField>(90, 24, "Lv " + std::to_string(i)));
    }
    return root;
}

void pageOurs(benchmark::State& state) {
    Ours ours;
    const auto root = page();
    for (auto step : state) {
        // Turns the last cell, icon 499, which has no caption; the other 499 stay as they are.
        root->children().back()->setRotation(root->children().back()->rotation() + 0.1);
        ours.draw(*root);
    }
}

// Every turn of the loop is a frame, and nothing in it changes.
void stillPageOurs(benchmark::State& state) {
    atMostTimesPlain(state, 0.1);
    stage::Stage stage({.width = WIDTH, .height = HEIGHT});
    stage.start(page, [] {});
    stage.setFrameRate(0);
    stage.turn();
    // A rate of 1e9 makes a frame due after a nanosecond, so a turn need not wait for one.
    stage.setFrameRate(1e9);
    // Taken before the loop so that the page's first frames stay out of the timing.
    stage.turn();
    for (auto step : state) stage.turn();
}

void pagePlain(benchmark::State& state) {
    Plain plain;
    SDL_Texture* const texture = plain.texture(noise(SIDE * PER_ROW, SIDE * PER_ROW));
    std::vector<SDL_Texture*> captions;
    // One texture for each caption, 500 / 5 = 100 in all, made before the loop; icon 35 uses
    // number 7.
    for (int i = 0; i < ICONS / 5; ++i) captions.push_back(plain.texture(noise(45, 24)));
    for (auto step : state) {
        plain.begin();
        for (int i = 0; i < ICONS; ++i) {
            const double x = i % ICONS_PER_ROW * PITCH, y = i / ICONS_PER_ROW * 32;
            plain.draw(texture, regionOf(i), {x, y, SIDE, SIDE}, 0);
            if (i % 5 == 0) plain.draw(captions[i / 5], {0, 0, 45, 24}, {x, y, 45, 24}, 0);
        }
        plain.finish();
    }
}

// Six figures of twenty limbs, half transparent: each as one picture, against each limb by itself.
class Figure final : public stage::Container {
public:
    explicit Figure(bool isOne) : _isOne(isOne) {}
    // As one picture, the limbs are drawn opaque into a group and the fade is given to the group.
    // Faded singly at 0.5, two overlapping limbs would cover 1 - 0.5 * 0.5 = 75 percent and show
    // through each other.
    void draw(stage::Painter& painter, const stage::DrawState& state) override {
        if (!_isOne) return Container::draw(painter, state);
        // The incoming state is const and still needed with its own alpha for the group, hence the
        // copy.
        stage::DrawState opaque = state;
        opaque.alpha = 1;
        painter.pushGroup(state);
        Container::draw(painter, opaque);
        painter.popGroup();
    }

private:
    bool _isOne;
};

// Both variants draw through Ours; the flag decides how a figure fades, and the limit is set for
// the grouped one alone.
void fades(benchmark::State& state, bool isOne) {
    if (isOne) atMostTimesPlain(state, 1.5);
    Ours ours;
    const auto root = stage::make<stage::Container>();
    root->addChild(stage::make<stage::Image>(stage::Texture::fromPixels(noise(WIDTH, HEIGHT))));
    const auto texture = stage::Texture::fromPixels(noise(100, 100));
    for (int i = 0; i < 6; ++i) {
        const auto figure = root->addChild(stage::make<Figure>(isOne));
        // Three figures in each of two rows: figure 4 stands at (460, 340).
        figure->setPosition(100 + i % 3 * 360, 20 + i / 3 * 320);
        figure->setAlpha(0.5);
        for (int limb = 0; limb < 20; ++limb) {
            const auto image = figure->addChild(stage::make<stage::Image>(texture));
            // Limbs are 100 pixels wide but 40 apart, in four columns and five rows, so they
            // overlap heavily and the two ways of fading differ.
            image->setPosition(limb % 4 * 40, limb / 4 * 40);
            image->setRotation(0.1 * limb);
        }
    }
    for (auto step : state) ours.draw(*root);
}

BENCHMARK(spritesOurs)->Name("4000 turning sprites/ours")->Unit(benchmark::kMillisecond);
BENCHMARK(spritesPlain)->Name("4000 turning sprites/plain")->Unit(benchmark::kMillisecond);
BENCHMARK(pageOurs)->Name("page of 500 icons and 100 texts/ours")->Unit(benchmark::kMillisecond);
BENCHMARK(pagePlain)->Name("page of 500 icons and 100 texts/plain")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(fades, ours, true)->Name("6 fading figures/ours")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(fades, plain, false)->Name("6 fading figures/plain")->Unit(benchmark::kMillisecond);
BENCHMARK(stillPageOurs)->Name("the same page, nothing moves/ours")->Unit(benchmark::kMillisecond);
// The plain page is registered a second time so that the still page has a counterpart under its
// own name; it still draws every piece in every frame.
BENCHMARK(pagePlain)->Name("the same page, nothing moves/plain")->Unit(benchmark::kMillisecond);

} // namespace
