#pragma once

#include <benchmark/benchmark.h>
#include <cstdlib>

// How often a benchmark that sets this itself runs: once when only that it runs is of interest.
inline benchmark::IterationCount Rounds(benchmark::IterationCount usual) {
    return std::getenv("BENCH_BRIEFLY") ? 1 : usual;
}
