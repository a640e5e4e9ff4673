/*
 * Lets computer tanks fight whole battles and looks at the outcome. WatchedBattle runs the game
 * and keeps a record for each tank of its shots and of how long it was stuck. The tests ask for a
 * report at the end, for enough tanks that really fought, for a player's seat that fights on after
 * a death, and for the same course from the same seed.
 */
#include <algorithm>

#include "battle/session/BattleManager.h"
#include "fixtures/WatchedBattle.h"
#include "fixtures/WholeBattle.h"
#include "session/player/PlayerData.h"
#include "tank/GameTank.h"

namespace {

using Client::Battle::BattleManager;

class ComputerTanks : public testing::TestWithParam<std::int32_t> {};

INSTANTIATE_TEST_SUITE_P(Battles, ComputerTanks, testing::Values(101, 201, 301, 401, 601, 701),
                         [](const auto& each) { return "Battle" + std::to_string(each.param); });

// The program fight_battles does it for all battles at their full length.
TEST_P(ComputerTanks, FightAShortBattleToItsReport) {
    // The battle is cut to 70 seconds and run for 80, which leaves time for the report to arrive.
    WholeClient game({.sql = "UPDATE battles SET battle_time = '70s'", .robotsFight = true});
    WatchedBattle battle(game, GetParam());
    battle.Run(80s);
    game.Play("picture Computer-" + std::to_string(GetParam()) + ".png");
    ASSERT_TRUE(battle.Report());
    EXPECT_EQ(battle.Report()->channel().battle_id(), GetParam());
    const auto fought = std::ranges::count_if(battle.Tanks(), [](const auto& each) {
        return each.second.shots > 0 && each.second.stuck.longest < 40;
    });
    // Two thirds, rounded down, must have fired and never been stuck for 40 or longer: of 10 tanks
    // at least 6.
    EXPECT_GE(fought, std::ssize(battle.Tanks()) * 2 / 3) << battle.Trouble();
    EXPECT_FALSE(game.log.Contains("behaviour tree"));
}

TEST(ComputerHunt, FightsOnFromThePlayersSeatAfterADeath) {
    WholeClient game({.robotsFight = true});
    WatchedBattle battle(game, 201);
    // The player's tank falls before the battle is run, so the shots counted below come from the
    // time after its death.
    WholeBattle::Destroy(game, *BattleManager::Instance->PlayerGameTank(), *WholeBattle::AnyEnemy());
    battle.Run(60s);
    EXPECT_GT(battle.Tanks().at(PlayerData::OwnId()).shots, 0);
}

// Where all tanks are and how they are, some seconds into a hunt.
std::string HuntWith(std::uint64_t seed) {
    WholeClient game({.seed = seed, .robotsFight = true});
    WatchedBattle battle(game, 201);
    battle.Run(15s);
    std::string state;
    for (const auto& tank : BattleManager::Instance->AllTanks()) {
        const Engine::Vector3 place = tank->GetObject()->Position();
        state += Engine::Format("{0} {1} {2} {3}\n", tank->PlayerId(), tank->Durability(), place.x, place.z);
    }
    return state;
}

TEST(ComputerHunt, IsTheSameWithTheSameSeed) {
    const std::string first = HuntWith(1);
    // Two empty states would be equal as well, so the first must hold something.
    ASSERT_NE(first, "");
    EXPECT_EQ(HuntWith(1), first);
}

} // namespace
