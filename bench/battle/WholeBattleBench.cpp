// How much faster than real time a whole battle of computer tanks runs on one core, client and battle server
// together, and what takes the time. "speed" is that, by the processor's time; the others are shares of the
// frame, the rest being the server, the channel and the scene.

#include <chrono>
#include <ctime>
#include <functional>
#include <string>

#include <benchmark/benchmark.h>

#include "Rounds.h"
#include "engine/core/Format.h"
#include "engine/core/Text.h"
#include "engine/scene/HookTimes.h"
#include "fixtures/WatchedBattle.h"
#include "tank/hits/TankRadarController.h"

namespace {

double Seconds() {
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

// Adds up what a part of the frame takes.
template <class... Args>
void Measure(std::function<void(Args...)>& part, double& sum) {
    part = [inner = std::move(part), &sum](Args... args) {
        const double start = Seconds();
        inner(args...);
        sum += Seconds() - start;
    };
}

void WholeBattle(benchmark::State& state) {
    const std::int64_t aSide = state.range(0) / 2;
    WholeClient game({.sql = Engine::Format("UPDATE battles SET max_player = {0}, match_range = '[{1}, 2]'",
                                            aSide * 2, aSide),
                      .robotsFight = true});
    WatchedBattle battle(game, 201);
    battle.Run(20s); // by then the two sides have met
    double solver = 0, interface = 0;
    Measure(game.World().Hooks().solvePhysics, solver);
    Measure(game.World().Hooks().contactCallbacks, solver);
    Measure(game.World().Hooks().layOut, interface);
    const Engine::HookTimes times;
    const std::clock_t busyStart = std::clock();
    const double start = Seconds();
    for (auto _ : state)
        game.Frames(Engine::kFramesPerSecond);
    const double all = Seconds() - start;
    const double busy = static_cast<double>(std::clock() - busyStart) / CLOCKS_PER_SEC;

    const std::type_info* const radar = &typeid(Client::Tank::TankRadarController);
    double driving = 0;
    for (const auto& [type, spent] : times.hooks) {
        const std::string name = Engine::TypeName(*type);
        if (name.find("::UI::") != name.npos || name.starts_with("Engine::"))
            interface += spent;
        else if (name.find("Client::Tank::") != name.npos && type != radar)
            driving += spent;
    }
    const auto trees = times.calls.find("BehaviorTreeTick");
    const auto spotting = times.hooks.find(radar);
    state.counters["speed"] = static_cast<double>(state.iterations()) / busy;
    state.counters["physics"] = solver / all;
    state.counters["tanks"] = driving / all;
    state.counters["trees"] = trees == times.calls.end() ? 0 : trees->second / all;
    state.counters["spotting"] = spotting == times.hooks.end() ? 0 : spotting->second / all;
    state.counters["interface"] = interface / all;
}
BENCHMARK(WholeBattle)->Arg(10)->Arg(20)->Unit(benchmark::kMillisecond)->Iterations(Rounds(60));

} // namespace
