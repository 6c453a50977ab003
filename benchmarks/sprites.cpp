// Thousands of small sprites that move and turn in every frame, drawn by the stage from nested containers, and by SDL's
// own renderer from a flat list. With LP_NUM_THREADS=0 all the work of a software GPU counts too.
#include "stage/base/Retired.h"
#include "stage/display/Container.h"
#include "stage/display/Image.h"
#include "stage/render/Renderer.h"
#include "stage/system/Window.h"

#include <SDL.h>
#include <benchmark/benchmark.h>
#include <epoxy/gl.h>

#include <numbers>

namespace {

constexpr int WIDTH = 1136, HEIGHT = 640, SIDE = 24, PER_ROW = 16, GROUPS = 40, PER_GROUP = 100;

stage::Pixels atlas() {
    stage::Pixels pixels(SIDE * PER_ROW, SIDE * PER_ROW);
    for (std::size_t i = 0; i < pixels.rgba.size(); ++i) pixels.rgba[i] = static_cast<std::uint8_t>(i * 7 % 251 | 4);
    for (std::size_t i = 3; i < pixels.rgba.size(); i += 4) pixels.rgba[i] = 255;
    return pixels;
}

struct Place {
    double x, y, angle;
};
Place placeOf(int sprite, int frame) {
    return {(sprite * 37 + frame * 3) % WIDTH + 0.25, (sprite * 53 + frame) % HEIGHT + 0.5,
            sprite * 0.1 + frame * 0.05};
}

stage::Rect regionOf(int sprite) {
    return {static_cast<double>(sprite % PER_ROW * SIDE), static_cast<double>(sprite / PER_ROW % PER_ROW * SIDE), SIDE,
            SIDE};
}

void stageDraws(benchmark::State& state) {
    const auto window = stage::openWindow("sprites", WIDTH, HEIGHT);
    const auto renderer = stage::createRenderer(window->handle(), WIDTH, HEIGHT);
    const auto texture = stage::Texture::fromPixels(atlas());
    const auto root = stage::make<stage::Container>();
    root->setAlpha(0.9999);
    std::vector<std::shared_ptr<stage::Image>> sprites;
    for (int group = 0; group < GROUPS; ++group) {
        const auto outer = root->addChild(stage::make<stage::Container>());
        const auto inner = outer->addChild(stage::make<stage::Container>());
        for (int i = 0; i < PER_GROUP; ++i) {
            const int sprite = group * PER_GROUP + i;
            sprites.push_back(
                inner->addChild(stage::make<stage::Image>(stage::Texture::region(texture, regionOf(sprite)))));
            sprites.back()->setPivot(SIDE / 2.0, SIDE / 2.0);
        }
    }
    int frame = 0;
    for (auto step : state) {
        ++frame;
        for (int i = 0; i < GROUPS * PER_GROUP; ++i) {
            const auto [x, y, angle] = placeOf(i, frame);
            sprites[i]->setPosition(x, y);
            sprites[i]->setRotation(angle);
        }
        renderer->begin();
        renderer->draw({{0, 0, WIDTH, HEIGHT}, 0, true},
                       [&](stage::Painter& painter, const stage::DrawState& from) { root->draw(painter, from); });
        renderer->finish();
        glFinish();
    }
}
BENCHMARK(stageDraws)->Name("4000 turning sprites/ours")->Unit(benchmark::kMillisecond);

void sdlDraws(benchmark::State& state) {
    SDL_InitSubSystem(SDL_INIT_VIDEO);
    SDL_SetHint(SDL_HINT_RENDER_DRIVER, "opengles2");
    SDL_SetHint(SDL_HINT_RENDER_SCALE_QUALITY, "linear");
    SDL_Window* const window = SDL_CreateWindow("sprites", 0, 0, WIDTH, HEIGHT, SDL_WINDOW_OPENGL);
    SDL_Renderer* const renderer = SDL_CreateRenderer(window, -1, SDL_RENDERER_ACCELERATED);
    const stage::Pixels pixels = atlas();
    SDL_Texture* const texture =
        SDL_CreateTexture(renderer, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_STATIC, pixels.width, pixels.height);
    SDL_UpdateTexture(texture, nullptr, pixels.rgba.data(), pixels.width * 4);
    SDL_SetTextureBlendMode(texture, SDL_BLENDMODE_BLEND);
    int frame = 0;
    for (auto step : state) {
        ++frame;
        SDL_SetRenderDrawColor(renderer, 0, 0, 0, 255);
        SDL_RenderClear(renderer);
        for (int i = 0; i < GROUPS * PER_GROUP; ++i) {
            const auto [x, y, angle] = placeOf(i, frame);
            const stage::Rect region = regionOf(i);
            const SDL_Rect from{static_cast<int>(region.x), static_cast<int>(region.y), SIDE, SIDE};
            const SDL_FRect to{static_cast<float>(x - SIDE / 2.0), static_cast<float>(y - SIDE / 2.0), SIDE, SIDE};
            SDL_RenderCopyExF(renderer, texture, &from, &to, angle * 180 / std::numbers::pi, nullptr, SDL_FLIP_NONE);
        }
        SDL_RenderFlush(renderer);
        glFinish();
    }
    SDL_DestroyTexture(texture);
    SDL_DestroyRenderer(renderer);
    SDL_DestroyWindow(window);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}
BENCHMARK(sdlDraws)->Name("4000 turning sprites/plain")->Unit(benchmark::kMillisecond);

} // namespace
