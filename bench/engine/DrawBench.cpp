#include <benchmark/benchmark.h>

#include "engine/BattleScene.h"
#include "engine/draw/PictureEffects.h"
#include "engine/draw/RenderWorld.h"
#include "engine/draw/Screen.h"

using namespace Engine;

// A whole frame of a battle: scripts, particles and the picture.
static void BattleFrame(benchmark::State& state) {
    World world;
    world.Part<Screen>().SetSize(static_cast<int>(state.range(0)), static_cast<int>(state.range(1)));
    world.Part<RenderWorld>().settings = {state.range(2) != 0, state.range(2) != 0};
    Bench::BuildBattle(world);
    for (int i = 0; i < 60; ++i)
        world.Step();
    for (auto _ : state) {
        world.Step();
        benchmark::DoNotOptimize(world.Part<Screen>().Picture().Pixels());
    }
}
BENCHMARK(BattleFrame)
    ->ArgNames({"width", "height", "smooth"})
    ->Args({1280, 720, 0})
    ->Args({1280, 720, 1})
    ->Args({2340, 1080, 0})
    ->Args({2340, 1080, 1})
    ->Unit(benchmark::kMillisecond)
    ->UseRealTime();

static void Blur(benchmark::State& state) {
    Texture picture(1280, 720);
    for (auto _ : state)
        PictureEffects::Blur(picture, 9);
}
BENCHMARK(Blur)->Unit(benchmark::kMillisecond)->UseRealTime();

// A screen of texts and sprites that are painted anew in every frame.
static void PaintInterface(benchmark::State& state) {
    Texture picture(1280, 720);
    std::vector<TextLayout> texts;
    std::vector<Ptr<Sprite>> sprites;
    for (int i = 0; i < 60; ++i) {
        texts.emplace_back("第 " + std::to_string(i) + " 行 Level up", TextStyle{.size = 24});
        sprites.push_back(Sprite::Of(MakePtr<Texture>(160, 160)));
        sprites.back()->texture->Clear(0xC0604020);
    }
    for (auto _ : state) {
        Painter painter(picture);
        painter.FillRect({0, 0, 1280, 720}, {0.1f, 0.12f, 0.14f, 1});
        for (int i = 0; i < 60; ++i) {
            const Vector2 corner(20 + i % 6 * 208, 20 + i / 6 * 70);
            painter.DrawSprite(*sprites[i], {corner.x, corner.y, 60, 60});
            painter.DrawText(texts[i], {corner.x + 66, corner.y + 44});
        }
    }
}
BENCHMARK(PaintInterface)->Unit(benchmark::kMillisecond)->UseRealTime();
