// The share of a battle's frame that goes into the interface, with ten tanks in view at 1280x720: painting
// all canvases, and a frame's work without the picture, with and without them.

#include <memory>

#include <benchmark/benchmark.h>

#include "Rounds.h"
#include "engine/core/EngineLog.h"
#include "engine/draw/PaintedLayer.h"
#include "engine/draw/Screen.h"
#include "engine/templates/Template.h"
#include "engine/ui/Canvas.h"
#include "fixtures/BattleField.h"
#include "fixtures/GameTables.h"
#include "foundation/events/NotificationCenter.h"
#include "session/player/PlayerData.h"
#include "ui/battle/overhead/HUDCanvas.h"

namespace {

// The field and PlayerData both get this number, so that the interface and the simulation speak of
// the same battle.
constexpr std::int32_t kBattle = 201;

// The own tank, and nine others in an arc before it.
class TenTanks {
public:
    TenTanks() {
        tables.Load();
        // The own seat comes first, as player 1 on side 1. The others get the ids -9999 to -9991
        // and alternate between the sides, odd ones on side 2, which makes five against five.
        // Every third of them (3, 6 and 9) has 2101 as its last value instead of 2000.
        std::vector<BattleField::Seat> seats{{1, 1}};
        for (int i = 1; i < 10; ++i)
            seats.push_back({-10000 + i, i % 2 + 1, i % 3 ? 2000 : 2101});
        field = std::make_unique<BattleField>(seats, kBattle, "AmberSteppe");
        PlayerData::Instance().BattleId = kBattle;
        screen().SetSize(1280, 720);
        field->AddCamera();
        overhead = AddCanvas("HudCanvas");
        overhead->Add<HUDCanvas>();
        panels = AddCanvas("GameSceneCanvas");
        Engine::Instantiate(Engine::Template::Load("UI/GameScene/Hud"), panels);
        field->Frame();

        field->Place(1, {300, 0, 200});
        // The x runs from 264 to 336 around the own tank's 300, and the z cycles through 240, 246
        // and 252, all beyond the own tank's 200.
        for (int i = 1; i < 10; ++i)
            field->Place(seats[static_cast<std::size_t>(i)].player,
                         {300 + 9.0f * static_cast<float>(i - 5), 0, 240 + 6.0f * static_cast<float>(i % 3)},
                         90);
        const auto schedule = MakePtr<Pb::ChannelSchedule>();
        schedule->set_end_at(Engine::Clock::Current().UtcMilliseconds() + 300'000);
        // The schedule is captured by value, so the shared message outlives this constructor's
        // local variable. The tanks are marked as spotted last, after the battle has started and
        // its HUD was asked for.
        field->battle->CallLater("Begin", 0, [schedule] {
            NotificationCenter::DefaultCenter().PostNotification("GameStart", schedule);
            BattleManager::Instance->StartBattle();
            NotificationCenter::DefaultCenter().PostNotification("ShowTankHUD");
            for (const auto& tank : BattleManager::Instance->AllTanks())
                tank->Spoted(true);
        });
        field->Run(2);
    }

    Engine::Screen& screen() { return field->world.Part<Engine::Screen>(); }

    Engine::LogCapture log;
    GameTables tables;
    // A pointer, because the field can only be built once the constructor has loaded the tables.
    std::unique_ptr<BattleField> field;
    Engine::Ref<Engine::Object> overhead, panels;

private:
    Engine::Ref<Engine::Object> AddCanvas(const char* name) {
        const auto canvas = field->world.Create(name);
        canvas->Add<Engine::Canvas>();
        return canvas;
    }
};

// Paints as a window does: what looks as before isn't painted again.
void BattleScreenPaint(benchmark::State& state) {
    TenTanks battle;
    Engine::PaintedLayer layer;
    for (auto _ : state) {
        // The battle moves on outside the measured time, so only the painting counts.
        state.PauseTiming();
        battle.field->Frame();
        state.ResumeTiming();
        layer.Update(1280, 720, [&](Engine::Painter& painter) { battle.screen().PaintCanvases(painter); });
    }
    // Adds up the areas after the last frame: a single part of 640x360 gives 230,400 of 921,600
    // pixels, which is 0.25. Parts that overlap would count twice.
    double pixels = 0;
    for (const auto& part : layer.Filled())
        pixels += static_cast<double>(part.width) * part.height;
    state.counters["covered"] = pixels / (1280 * 720); // of the screen
}
BENCHMARK(BattleScreenPaint)->Unit(benchmark::kMillisecond)->Iterations(Rounds(300));

void BattleScreenFrame(benchmark::State& state, bool withInterface) {
    TenTanks battle;
    // Switched only after the whole setup, so both variants run the same battle and their
    // difference is the interface's share.
    for (const auto& canvas : {battle.overhead, battle.panels})
        canvas->SetActive(withInterface);
    for (auto _ : state)
        battle.field->Frame();
}
BENCHMARK_CAPTURE(BattleScreenFrame, WithInterface, true)
    ->Unit(benchmark::kMillisecond)
    ->Iterations(Rounds(300));
BENCHMARK_CAPTURE(BattleScreenFrame, Without, false)->Unit(benchmark::kMillisecond)->Iterations(Rounds(300));

} // namespace
