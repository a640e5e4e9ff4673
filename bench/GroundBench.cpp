/*
 * These benchmarks set a mechanism beside a cheaper baseline: notifications beside plain function
 * calls, a method with an empty or a patched slot beside one without, and frames with components
 * beside an empty frame. The setup stays outside the timed loops, so that the differences between
 * rows of the report are the prices.
 */
#include <functional>

#include <benchmark/benchmark.h>

#include "engine/reflect/Registry.h"
#include "engine/scene/World.h"
#include "engine/script/ScriptEnvironment.h"
#include "foundation/events/NotificationCenter.h"
#include "ground/Patched.h"

namespace {

// What posting an event costs, beside plain calls of as many functions.
void CallFunctions(benchmark::State& state) {
    int sum = 0;
    // The copies of the lambda share one counter by reference, which makes the work the same as
    // that of the observers in PostEvent.
    const std::vector<std::function<void()>> functions(static_cast<std::size_t>(state.range(0)),
                                                       [&] { ++sum; });
    for (auto _ : state) {
        for (const std::function<void()>& function : functions)
            function();
        benchmark::DoNotOptimize(sum);
    }
}
BENCHMARK(CallFunctions)->Arg(1)->Arg(10);

void PostEvent(benchmark::State& state) {
    NotificationCenter center;
    // Just the addresses of the array's elements are used, to tell the observers apart. It has
    // room for the largest argument, 10; a larger one needs a larger array.
    int sum = 0, observers[10];
    for (int i = 0; i < state.range(0); ++i)
        center.AddObserver(&observers[i], "OnItemsChanged", [&] { ++sum; });
    for (auto _ : state) {
        center.PostNotification("OnItemsChanged");
        benchmark::DoNotOptimize(sum);
    }
}
BENCHMARK(PostEvent)->Arg(1)->Arg(10);

// A method with and without a slot; the difference is what an empty slot costs.
void CallWithoutSlot(benchmark::State& state) {
    Client::Battle::Patched object;
    for (auto _ : state)
        benchmark::DoNotOptimize(object.Plain(3));
}
BENCHMARK(CallWithoutSlot);

void CallWithEmptySlot(benchmark::State& state) {
    Client::Battle::Patched object;
    for (auto _ : state)
        benchmark::DoNotOptimize(object.Slotted(3));
}
BENCHMARK(CallWithEmptySlot);

void CallPatched(benchmark::State& state) {
    Engine::ScriptEnvironment scripts;
    scripts.Run("patch('Client.Battle.Patched', 'Slotted', function(self, a) return a + 1 end)", "bench");
    Client::Battle::Patched object;
    // The patch turns 3 into 4. Without this check a patch that didn't take would be timed as if
    // it had.
    if (object.Slotted(3) != 4) return state.SkipWithError("the patch doesn't run");
    for (auto _ : state)
        benchmark::DoNotOptimize(object.Slotted(3));
}
BENCHMARK(CallPatched);

// It overrides no hook, unlike Worker, whose OnFrame has something to do in a frame.
class Sleeper : public Engine::Component {};
class Worker : public Engine::Component {
public:
    int frames = 0;

protected:
    void OnFrame() override { ++frames; }
};

// One frame with this many components that sleep and that work.
void Frame(benchmark::State& state) {
    Engine::World world;
    for (int i = 0; i < state.range(0); ++i)
        world.Create("sleeper")->Add<Sleeper>();
    for (int i = 0; i < state.range(1); ++i)
        world.Create("worker")->Add<Worker>();
    // The first step after the components are added isn't timed, so work done once for new ones
    // stays out.
    world.Step();
    for (auto _ : state)
        world.Step();
}
// The second row less the first is the price of 10000 sleepers, the third less the second that of
// 1000 workers.
BENCHMARK(Frame)->Args({0, 0})->Args({10'000, 0})->Args({10'000, 1'000})->Unit(benchmark::kMicrosecond);

} // namespace
