// Figures of 20 bones and 20 pictures, as many as a battle builds and moves at once.
#include "benchmarks/limits.h"
#include "stage/base/Retired.h"
#include "stage/pack/writer.h"
#include "stage/skeletal/Armature.h"
#include "stage/skeletal/SkeletalPack.h"

#include <benchmark/benchmark.h>

namespace {

using namespace stage;

constexpr int BONES = 20;

// Builds the pack that the three benchmarks below share as input; each calls this before its loop,
// so writing it is not timed.
Bytes figure() {
    skeletal::Armature armature{.name = "figure"};
    skeletal::Motion motion{.name = "wait", .plays = 0};
    std::vector<pack::Picture> pictures;
    for (int i = 0; i < BONES; ++i) {
        const std::string name = "part_" + std::to_string(i);
        Pixels pixels(40, 60);
        std::fill(pixels.rgba.begin(), pixels.rgba.end(), std::uint8_t{255});
        pictures.push_back({.name = name, .pixels = std::move(pixels), .pivotX = 20});
        // The parent (i - 1) / 2 makes a binary tree: bones 1 and 2 hang on 0, and 19 hangs on 9,
        // then 4, 1 and 0. A parent is thus listed before its children.
        armature.bones.push_back({name, i ? "part_" + std::to_string((i - 1) / 2) : "", {.y = -20, .rotation = 0.1}});
        armature.slots.push_back({name, name, {{name}}});
        skeletal::BoneTrack track{name, {}};
        // Nine keys from 0 to 1 in steps of an eighth. The rotation goes 0, 0.05, 0.1, 0.15 and
        // starts over, so key 8 equals key 0 and a repeat has no jump.
        for (int key = 0; key <= 8; ++key) track.keys.push_back({key / 8.0, {.rotation = 0.05 * (key % 4)}});
        motion.bones.push_back(std::move(track));
    }
    armature.motions.push_back(std::move(motion));
    return pack::packSkeleton({{armature}}, pictures);
}

void readPack(benchmark::State& state) {
    const Bytes file = figure();
    for (auto _ : state) benchmark::DoNotOptimize(SkeletalPack(file));
}
BENCHMARK(readPack)->Unit(benchmark::kMicrosecond);

void buildTenArmatures(benchmark::State& state) {
    atMostMilliseconds(state, 1);
    const SkeletalPack pack(figure());
    for (auto _ : state) {
        // The pack is read once outside the loop; the reported time is for ten builds, not one.
        for (int i = 0; i < 10; ++i) benchmark::DoNotOptimize(pack.build());
    }
}
BENCHMARK(buildTenArmatures)->Unit(benchmark::kMicrosecond);

void advanceHundredArmatures(benchmark::State& state) {
    atMostMilliseconds(state, 1);
    const SkeletalPack pack(figure());
    const auto layer = make<Container>();
    SkeletalClock clock;
    for (int i = 0; i < 100; ++i) {
        const auto armature = layer->addChild(pack.build());
        armature->play("wait");
        clock.add(armature);
    }
    // One step moves 100 armatures, 2000 bones, by a thirtieth of a second.
    for (auto _ : state) clock.advance(1.0 / 30);
}
BENCHMARK(advanceHundredArmatures)->Unit(benchmark::kMicrosecond);

} // namespace
