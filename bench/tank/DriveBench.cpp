// A whole physics step of a battle on a real map, with all that the game's tanks do in it, and the solver's
// share of it. "median" is that of a single step, in microseconds.

#include <algorithm>
#include <chrono>
#include <optional>

#include <benchmark/benchmark.h>

#include "Rounds.h"
#include "engine/core/EngineLog.h"
#include "fixtures/BattleField.h"
#include "fixtures/GameTables.h"
#include "tank/drive/DriveEngineBaseController.h"

namespace {

using Clock = std::chrono::steady_clock;

constexpr int kSteps = 2000;

double Median(std::vector<double>& times) {
    std::ranges::nth_element(times, times.begin() + static_cast<std::ptrdiff_t>(times.size() / 2));
    return times[times.size() / 2];
}

// Half of the tanks are simulated here, as in a battle of two players; the others follow their last input.
void DrivingTanks(benchmark::State& state) {
    const Engine::LogCapture quiet;
    GameTables tables;
    tables.Load();
    const auto count = static_cast<int>(state.range(0));
    std::vector<BattleField::Seat> seats{{1, 1}};
    for (int i = 1; i < count; ++i)
        seats.push_back({-10000 + i, i % 2 + 1, i % 3 ? 2000 : 2101});
    std::optional<BattleField> field(std::in_place, seats, 101, "AmberSteppe");
    std::vector<Engine::Ref<GameTank>> tanks;
    for (int i = 0; i < count; ++i) {
        const float x = 220 + 40.0f * static_cast<float>(i % 5), z = 220 + 40.0f * static_cast<float>(i / 5);
        tanks.push_back(
            field->Place(seats[static_cast<std::size_t>(i)].player, {x, 0, z}, 90.0f * i, i % 2 ? 2 : 1));
    }
    field->Run(1);

    // The step is the first thing in a frame; the callbacks of its contacts are its end.
    std::vector<double> whole, solver;
    Clock::time_point begin, solved;
    auto& hooks = field->world.Hooks();
    hooks.solvePhysics = [&, solve = hooks.solvePhysics](float seconds) {
        const Clock::time_point start = Clock::now();
        solve(seconds);
        solved = Clock::now();
        solver.push_back(std::chrono::duration<double, std::micro>(solved - start).count());
    };
    hooks.contactCallbacks = [&, tell = hooks.contactCallbacks] {
        tell();
        whole.push_back(std::chrono::duration<double, std::micro>(Clock::now() - begin).count());
    };
    int step = 0;
    float way = 0;
    for (auto _ : state) {
        for (int i = 0; i < count; ++i)
            tanks[static_cast<std::size_t>(i)]->Engine()->SetValues((step / 50 + i) % 4 == 0 ? 0.7f : 0,
                                                                    step / 250 % 2 == 0 ? 1.0f : -1.0f);
        ++step;
        begin = Clock::now();
        field->Frame(Engine::kPhysicsStep);
        state.SetIterationTime(std::chrono::duration<double>(Clock::now() - begin).count());
        for (const Engine::Ref<GameTank>& tank : tanks)
            way += glm::length(tank->Rigid()->Velocity());
    }
    state.counters["median_us"] = Median(whole);
    state.counters["solver_us"] = Median(solver);
    state.counters["speed"] =
        way / static_cast<float>(count * kSteps); // on average, as a sign that they drive
}
BENCHMARK(DrivingTanks)->ArgName("tanks")->Arg(10)->Arg(20)->Iterations(Rounds(kSteps))->UseManualTime();

} // namespace
