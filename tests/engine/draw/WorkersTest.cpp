#include "engine/draw/Workers.h"

#include <array>

// Many short rounds: helpers come late, and take the last piece just as the caller runs out of work.
TEST(Workers, DoEveryPieceOnceHoweverTheRoundsEnd) {
    Engine::Workers workers(8);
    constexpr int kRounds = 50'000;
    std::array<int, 64> done{};
    for (int round = 0; round < kRounds; ++round)
        workers.ForEach(static_cast<int>(done.size()), [&](int piece) { ++done[piece]; });
    EXPECT_THAT(done, testing::Each(kRounds));
}
