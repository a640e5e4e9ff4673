// What spotting costs in a frame: 20 tanks on a map, ten a side, all simulated here and with the enemy in
// range. "worst" is what one frame in a hundred exceeds, in ms.
#include <algorithm>
#include <ctime>

#include <benchmark/benchmark.h>

#include "Rounds.h"
#include "engine/core/EngineLog.h"
#include "engine/reflect/Registry.h"
#include "fixtures/BattleField.h"
#include "fixtures/GameTables.h"
#include "tank/hits/TankRadarController.h"

namespace {

constexpr int kTanks = 20;

// The processor time of this thread, so that other programs don't count.
double ProcessorMilliseconds() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) * 1000 + static_cast<double>(time.tv_nsec) / 1e6;
}

void Spotting(benchmark::State& state) {
    const Engine::LogCapture quiet;
    GameTables tables;
    tables.Load();
    std::vector<BattleField::Seat> seats;
    for (int i = 0; i < kTanks; ++i)
        seats.push_back({i == 0 ? 1 : -100 - i, 1 + i % 2});
    BattleField field(seats, 101, "SnowStation");
    std::vector<Engine::Ref<TankRadarController>> radars;
    for (int i = 0; i < kTanks; ++i) {
        const auto tank = field.Place(seats[i].player, {210 + i / 2 * 20, 0, 250 + i % 2 * 100});
        if (!tank || !tank->Radar()) {
            state.SkipWithError("there is no tank");
            return;
        }
        tank->TankObject()->Turret->OverridedProperty(TankPropertyId::ViewRange, 500);
        tank->ApplyRadarProperties();
        radars.push_back(tank->Radar());
    }
    field.Run(1);
    field.battle->GameStart = true;
    field.Run(1);
    for (const auto& radar : radars)
        radar->SetEnabled(false); // their frames are run below

    std::vector<double> frames;
    for (auto _ : state) {
        field.Frame();
        const double start = ProcessorMilliseconds();
        for (const auto& radar : radars)
            Engine::Reflect::CallMethod(Engine::Reflect::Instance::Of(radar), "OnFrame");
        frames.push_back(ProcessorMilliseconds() - start);
        state.SetIterationTime(frames.back() / 1000);
    }
    std::ranges::sort(frames);
    state.counters["worst"] = frames[frames.size() * 99 / 100];
    int seen = 0;
    for (const auto& radar : radars)
        for (const auto& object : field.battle->AllGameObjects())
            if (object->Alliance() != radar->tank()->Alliance()) seen += radar->CanSee(*object);
    state.counters["seen"] = seen; // of 200
}
BENCHMARK(Spotting)->UseManualTime()->Unit(benchmark::kMillisecond)->Iterations(Rounds(900));

} // namespace
