/*
 * Plays a career of ninety days for each of three sets of habits and then judges the log it
 * leaves: mode slots must open in time, the pass must not fill too soon, upgrades must come often
 * in the first fortnight, and parts and gold must still run short near the end.
 */
#include "fixtures/Career.h"

#include <algorithm>

#include "localworld/fixture/WorldTest.h"

namespace {

class CareerTest : public WorldTest, public testing::WithParamInterface<Career::Habits> {};

} // namespace

// The numbers of tables and services may change, but not so far that players have nothing left to win:
// `live_months` shows what they do.
TEST_P(CareerTest, WhoStaysForMonthsStillHasSomethingToWin) {
    Career career(services.world, clock, GetParam());
    career.Live(90);

    for (const auto& slot : BaseConfigManager::Instance()->BattleConfigMgr->BattleModeSlotList)
        EXPECT_TRUE(career.slotsOpened.contains(slot->Id) && career.slotsOpened.at(slot->Id) <= 45)
            << "mode slot " << slot->Id;
    for (const auto& [season, day] : career.passFull)
        EXPECT_GE(day, 45) << "from then on the tasks of season " << season << " bring nothing";

    int upgrades = 0, withoutParts = 0, withoutGold = 0;
    for (int i = 0; i < 14; ++i)
        upgrades += career.days[i].upgrades;
    EXPECT_GE(upgrades, 70) << "in the first two weeks";
    for (int i = 60; i < 90; ++i) {
        // An evening without this tank in the log makes at() throw and fails the test. Each
        // evening adds 0 or 1 to either count.
        const Career::Stock& own = career.days[i].tanks.at(GetParam().tank);
        withoutParts += own.LacksParts();
        withoutGold += own.LacksGold();
    }
    EXPECT_GE(withoutParts, 5) << "evenings of the last thirty";
    EXPECT_GE(withoutGold, 5);
    // A tank that needs 50 parts may have 1000 in stock at most on the last day.
    for (const auto& [tank, stock] : career.days.back().tanks)
        EXPECT_LE(stock.parts, 20 * stock.partsNeeded) << "of tank " << tank;
}

INSTANTIATE_TEST_SUITE_P(Players, CareerTest,
                         testing::Values(Career::Habits{.wins = 0.3, .battles = 7},
                                         Career::Habits{.wins = 0.5, .battles = 8, .tank = 2303},
                                         Career::Habits{.wins = 0.75, .battles = 9}));
