// Most of the time nothing moves: then a frame is not drawn, and costs next to nothing.
#include "stage/Stage.h"
#include "stage/base/Retired.h"
#include "stage/display/Quad.h"
#include "stage/text/TextField.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <new>

namespace {

thread_local std::size_t allocations = 0; // the GPU's driver has threads of its own

} // namespace

#ifndef __SANITIZE_ADDRESS__ // the sanitizer keeps these for itself
// Not inlined: the compiler would see new and free mixed up.
[[gnu::noinline]] void* operator new(std::size_t size) {
    ++allocations;
    if (void* const memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
[[gnu::noinline]] void operator delete(void* memory) noexcept {
    std::free(memory);
}
[[gnu::noinline]] void operator delete(void* memory, std::size_t) noexcept {
    std::free(memory);
}
#endif

using namespace stage;

namespace {

struct Probe final : Quad {
    int drawn = 0;
    bool fails = false;
    Probe() : Quad(10, 10) {}
    void draw(Painter& painter, const DrawState& state) override {
        ++drawn;
        if (fails) throw std::runtime_error("a faulty page");
        Quad::draw(painter, state);
    }
};

TEST(StillPage, IsDrawnOnceAndTakesNoMemory) {
    Stage stage({.width = 200, .height = 100});
    const auto probe = make<Probe>();
    stage.start([] { return make<Container>(); }, [&] { stage.root()->addChild(probe); });
    stage.setFrameRate(0);
    stage.turn();
    stage.setFrameRate(1e9); // each turn is a frame
    int frames = 0;
    stage.root()->on<FrameEvent>([&] { ++frames; });
    const auto page = stage.root()->addChild(make<Container>());
    for (int i = 0; i < 100; ++i) page->addChild(make<TextField>(50, 20, std::to_string(i)))->setPosition(i, i);
    const auto turn = [&] {
        for (int i = 0; i < 20; ++i) stage.turn();
    };
    turn();
    const int drawn = probe->drawn;
    const std::size_t before = allocations;
    frames = 0;
    turn();
    EXPECT_EQ(frames, 20);
    EXPECT_EQ(probe->drawn, drawn);
    EXPECT_EQ(allocations, before);

    page->setVisible(false);
    turn();
    page->children()[5]->setX(300); // nobody can see that
    turn();
    EXPECT_EQ(probe->drawn, drawn + 1);

    std::string error;
    setErrorHandler([&](const UncaughtError& it) { error = it.message; });
    probe->fails = true;
    probe->setX(5);
    turn();
    EXPECT_EQ(error, "a faulty page");
    EXPECT_EQ(frames, 80) << "the loop goes on";
    setErrorHandler(nullptr);
}

} // namespace
