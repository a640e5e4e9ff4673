/*
 * Plays battles with troubles drawn from a seed and expects an empty list of complaints about what
 * the screens show. Environment variables choose the seed and the number of players.
 */
#include <cstdlib>

#include "engine/core/EngineLog.h"
#include "fixtures/TroubledBattle.h"

namespace {

int Given(const char* name, int otherwise) {
    // Text that isn't a number becomes 0 and not the default, so such a seed counts as none given.
    const char* const text = std::getenv(name);
    return text ? std::atoi(text) : otherwise;
}

class AnyTrouble : public testing::TestWithParam<std::int32_t> {};

INSTANTIATE_TEST_SUITE_P(Battles, AnyTrouble, testing::Values(101, 201, 301, 401, 601, 701),
                         testing::PrintToStringParamName());

// The first seconds of each battle; TROUBLE_SEED=7 TROUBLE_PLAYERS=5 for a whole one, with its log in
// build/test/panels.
TEST_P(AnyTrouble, LeavesAllScreensTellingTheTruth) {
    const int seed = Given("TROUBLE_SEED", 0);
    if (seed > 0) {
        const std::string name =
            "Trouble-" + std::to_string(GetParam()) + "-" + std::to_string(seed) + ".log";
        Engine::EngineLog::SetFile(PanelPicture("").parent_path() / name);
    }
    TroubledBattle battle({.battle = GetParam(),
                           .players = Given("TROUBLE_PLAYERS", 3),
                           .seed = static_cast<std::uint64_t>(std::max(seed, 1))});
    // Without a seed the battle runs briefly with seed 1. A given one makes it long.
    EXPECT_EQ(battle.Run(seed > 0 ? 1000 : 2), "");
}

} // namespace
