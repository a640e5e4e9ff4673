/*
 * Measures drawing from the whole down to its parts: complete frames of a loaded scene, one blur,
 * and the painting of texts and sprites. FieldFrame is registered twice, for memory and for a
 * window, and SizesAndQualities gives both the same sizes, qualities and iterations, so that their
 * rows can be compared.
 */
#include <optional>
#include <stdexcept>

#include <benchmark/benchmark.h>

#include "Rounds.h"
#include "engine/core/Files.h"
#include "engine/draw/PictureEffects.h"
#include "engine/draw/RenderWorld.h"
#include "engine/draw/Screen.h"
#include "engine/templates/Template.h"
#include "engine/window/Window.h"
#include "fixtures/Paths.h"
#include "program/GameManager.h"

using namespace Engine;

// A whole frame of a battlefield with its HUD: scripts, particles and the picture, which goes into memory or
// into a window. The processor time is that of all threads.
static void FieldFrame(benchmark::State& state, bool inWindow) {
    // Declared before the world, so the folder outlasts what the world may keep open in it.
    const TemporaryFolder folder;
    Folders::Install({ProjectDir() / "assets", folder / "data", folder / "scratch"});
    Template::ForgetAll();
    World world;
    Screen& screen = world.Part<Screen>();
    const int height = static_cast<int>(state.range(0));
    // Multiplied before the division, so that the integers come out whole: 720 gives 1280 and 1080
    // gives 1920.
    screen.SetSize(height * 16 / 9, height);
    ReadScenesFromFiles(world);
    world.GetScenes().Load("Demo/Field");
    for (int i = 0; i < 150; ++i) // until the smoke has risen
        world.Step();
    const auto manager = world.Create("Manager")->Add<Client::GameManager>();
    manager->SetQuality(static_cast<Client::GraphicsQuality>(state.range(1)));

    std::optional<Window> window;
    // Where no window can be opened, the run is reported as skipped and the other benchmarks go
    // on.
    try {
        if (inWindow) window.emplace(world, "Benchmark");
    } catch (const std::runtime_error& error) {
        return state.SkipWithError(error.what());
    }
    const auto frame = [&] {
        world.Step();
        // Without a window the picture has to be asked for here, so that fetching it belongs to
        // the frame.
        if (!window) benchmark::DoNotOptimize(screen.Picture().Pixels());
    };
    frame(); // compiles the shaders
    for (auto _ : state)
        frame();
}
static void SizesAndQualities(benchmark::internal::Benchmark* runs) {
    // Six runs: range(0) is the height and range(1) the quality.
    runs->ArgNames({"height", "quality"})->ArgsProduct({{720, 1080}, {0, 1, 2}})->Iterations(Rounds(100));
    // Work on several threads makes processor time differ from elapsed time, so both are taken and
    // the elapsed one is the measure.
    runs->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();
}
BENCHMARK_CAPTURE(FieldFrame, Headless, false)->Apply(SizesAndQualities);
BENCHMARK_CAPTURE(FieldFrame, Window, true)->Apply(SizesAndQualities);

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
        // The layouts are made once, before the loop, so that what is timed is painting them.
        texts.emplace_back("第 " + std::to_string(i) + " 行 Level up", TextStyle{.size = 24});
        sprites.push_back(Sprite::Of(MakePtr<Texture>(160, 160)));
        sprites.back()->texture->Clear(0xC0604020);
    }
    for (auto _ : state) {
        // The painter is made and destroyed within the iteration, so both count.
        Painter painter(picture);
        painter.FillRect({0, 0, 1280, 720}, {0.1f, 0.12f, 0.14f, 1});
        for (int i = 0; i < 60; ++i) {
            // Six columns and ten rows. The last, i = 59, starts at (1060, 650), and its sprite
            // ends at 710, inside the picture's 720.
            const Vector2 corner(20 + i % 6 * 208, 20 + i / 6 * 70);
            painter.DrawSprite(*sprites[i], {corner.x, corner.y, 60, 60});
            painter.DrawText(texts[i], {corner.x + 66, corner.y + 44});
        }
    }
}
BENCHMARK(PaintInterface)->Unit(benchmark::kMillisecond)->UseRealTime();
