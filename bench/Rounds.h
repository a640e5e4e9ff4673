#pragma once

#include <benchmark/benchmark.h>
#include <cstdlib>

// The iterations of a benchmark that sets them itself: just one with BENCH_BRIEFLY, to see that it runs.
inline benchmark::IterationCount Rounds(benchmark::IterationCount usual) {
    return std::getenv("BENCH_BRIEFLY") ? 1 : usual;
}
