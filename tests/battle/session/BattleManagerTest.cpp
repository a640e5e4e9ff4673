#include "battle/session/BattleManager.h"

#include "battle/fixture/BattleSceneTest.h"
#include "fixtures/BattleRecords.h"
#include "session/player/PlayerData.h"

namespace {

class BattleManagerTest : public BattleSceneTest {};

TEST_F(BattleManagerTest, KnowsWhoTakesPart) {
    Assign(201, {{11, 1}, {12, 1}, {-9999, 2}, {own, 2}});
    const std::int64_t teams[] = {0, 7, 9, 7};
    for (int i = 0; i < 4; ++i)
        PlayerData::Instance().GameGo->mutable_players(i)->mutable_info()->mutable_joined_team()->set_team_id(
            teams[i]);
    Begin();
    Frame();
    std::vector<std::int32_t> numbers;
    for (const auto& [id, player] : battle->Players()) {
        numbers.push_back(player->TeamIndex);
        EXPECT_EQ(player->Point, 2); // stars
    }
    EXPECT_EQ(numbers, (std::vector{0, 1, 2, 1}));
    EXPECT_EQ(battle->RealPlayerCount, 3);
    EXPECT_EQ(battle->DefeatPlayerController, -9999);
    EXPECT_EQ(battle->GetPlayerDataListByAllience(1).size(), 2u);
    EXPECT_TRUE(battle->IsPlayersTheSameAlliacne(own, -9999));
    EXPECT_FALSE(battle->IsPlayersTheSameAlliacne(own, 99));
    EXPECT_EQ(battle->GetNpcMasterId(99), 0);
    for (const auto& [id, isNpc] :
         {std::pair{-20001, false}, {-20000, true}, {-10001, true}, {-10000, false}})
        EXPECT_EQ(BattleManager::IsNPCPlayer(id), isNpc) << id;
    const auto tank = AddTank(own);
    battle->AddTank(own, AddTank(11));
    EXPECT_EQ(battle->GetTank(own), tank);
    EXPECT_EQ(battle->AllTanks().size(), 2u);
}

// The channel can take a player's tank away. When he comes back, he has a new one.
TEST_F(BattleManagerTest, KnowsTheNextTankOfSomebody) {
    Assign(201, {{own, 1}});
    Begin();
    Frame();
    AddTank(own)->GetObject()->DestroyNow();
    const auto next = AddTank(own);
    EXPECT_EQ(battle->GetTank(own), next);
    EXPECT_EQ(battle->GetTankOrSummonNPC(own), next);
    EXPECT_EQ(battle->AllTanks().size(), 1u);
}

TEST_F(BattleManagerTest, ForgetsWhoIsHisOwnMaster) {
    Assign(201, {{own, 1}});
    Begin();
    Frame();
    Ptr<BattlePlayer> npc = MakePtr<BattlePlayer>(PlayerRecord(-10'002, 1, 2000));
    const std::weak_ptr<BattlePlayer> kept = npc.Shared();
    battle->AddNpcPlayer(npc, npc->PlayerId());
    npc = nullptr;
    world.reset();
    EXPECT_TRUE(kept.expired());
}

} // namespace
