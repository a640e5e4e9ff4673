/*
 * Gives dates and seeds as texts to SeedAndDate and reads the effect from the current clock and
 * random source, then tries texts that must be refused. A manual clock stands in for the machine's
 * time, so the results are exact.
 */
#include "engine/core/SeedAndDate.h"

namespace Engine {
namespace {

TEST(SeedAndDate, HoldWhileTheyLive) {
    ManualClock machine;
    const ClockScope scope(machine);
    const auto draw = [] { return RandomSource::Current().Unit(); };
    const std::pair<const char*, std::int64_t> moments[] = {{"2027-01-09", 1'799'452'800'000},
                                                            {"2027-01-09T10:30", 1'799'490'600'000},
                                                            {"2027-01-09T10:30:05", 1'799'490'605'000}};
    for (const auto& [text, moment] : moments) {
        // Each round begins with the manual clock, whatever the round before left installed.
        Clock::Install(&machine);
        SeedAndDate given;
        given.Take("--now", text);
        given.Take("--seed", "12");
        // The given moment is a start and no standstill: 250 ms on the machine are 250 ms after
        // it.
        machine.Advance(250);
        EXPECT_EQ(Clock::Current().UtcMilliseconds(), moment + 250) << text;
        EXPECT_EQ(draw(), SeededRandom(12).Unit());
    }
}

TEST(SeedAndDate, RefuseWhatIsNeither) {
    for (const char* const seed : {"", "-1", "1.5", "seven"})
        EXPECT_THROW(SeedAndDate().Take("--seed", seed), std::invalid_argument) << seed;
    // 2027-02-30 and 25:00 have the right form, so the values must be checked too.
    for (const char* const moment :
         {"", "tomorrow", "2027-02-30", "2027-01-09T25:00", "2027-01-09 x", "27-01-09"})
        EXPECT_THROW(SeedAndDate().Take("--now", moment), std::invalid_argument) << moment;
}

} // namespace
} // namespace Engine
