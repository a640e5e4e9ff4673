/*
 * Runs the benchmark program briefly, without a visible window, and checks that it ends well.
 */
#include <cstdio>
#include <cstdlib>
#include <string>

#include "fixtures/Paths.h"

namespace {

// Runs each benchmark once.
TEST(Benchmarks, Run) {
    const std::string command = "BENCH_BRIEFLY=1 SDL_VIDEODRIVER=offscreen '" +
                                (BuildDir() / "client_bench").string() + "' --benchmark_min_time=0.001 2>&1";
    FILE* const program = popen(command.c_str(), "r");
    std::string output;
    char part[4096];
    // Everything is read before pclose, as a full pipe would keep the program from ending.
    while (const std::size_t size = std::fread(part, 1, sizeof part, program))
        output.append(part, size);
    EXPECT_EQ(pclose(program), 0) << output;
    // A benchmark may report an error in its output while the program still exits with 0.
    EXPECT_EQ(output.find("ERROR OCCURRED"), output.npos) << output;
}

} // namespace
