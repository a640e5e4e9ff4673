#include <benchmark/benchmark.h>

#include "Rounds.h"
#include "engine/draw/Screen.h"
#include "fixtures/WholeClient.h"

namespace {

// The way from the first frame to the hall's picture, as a second start: nothing is downloaded any more. Time
// passes as fast as the processor allows, so pauses for the player's eyes cost no more than their frames.
void StartToHall(benchmark::State& state) {
    WholeClient game;
    game.EnterHall();
    for (auto _ : state) {
        state.PauseTiming();
        game.Restart();
        state.ResumeTiming();
        game.EnterHall();
        game.World().Part<Engine::Screen>().Picture();
    }
}
BENCHMARK(StartToHall)->Unit(benchmark::kMillisecond)->Iterations(Rounds(5));

} // namespace
