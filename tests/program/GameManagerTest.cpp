/*
 * Checks the manager that outlasts the scenes and decides where a signed-in player goes and how
 * much is drawn. The scene source only records names, so a test sees where LaunchGame leads
 * without loading anything. Quality is read back from the render settings, and the table at the
 * end covers the choice of screen height, which needs no manager.
 */
#include "program/GameManager.h"

#include "engine/draw/RenderWorld.h"
#include "engine/scene/Object.h"
#include "engine/scene/World.h"
#include "program/GameConstants.h"
#include "session/player/PlayerData.h"
#include "session/service/OnlineManager.h"

using namespace Client;

namespace {

class GameManagerTest : public testing::Test {
protected:
    GameManagerTest() {
        world.GetScenes().SetSource([this](Engine::World&, const std::string& name) {
            loaded.push_back(name);
            return [] {};
        });
        manager = world.Create("Managers")->Add<GameManager>();
    }
    // The player data is shared by the whole program and would otherwise be found by the next
    // test.
    ~GameManagerTest() override { PlayerData::Clear(); }

    // Stands before the world, whose scene source writes here, and is therefore destroyed after
    // it.
    std::vector<std::string> loaded;
    Engine::World world;
    Engine::Ref<GameManager> manager;
};

} // namespace

TEST_F(GameManagerTest, FirstOneStays) {
    manager->SetQuality(GraphicsQuality::Medium);
    const Engine::Ref<Engine::Object> second = world.Create("Copy");
    second->Add<GameManager>();
    // The object of the second manager is gone at once, before a frame has run, and the first one
    // keeps its quality.
    EXPECT_FALSE(second);
    world.Step();
    EXPECT_EQ(GameManager::Instance(), manager);
    EXPECT_EQ(GameManager::Instance()->CurrentQuality(), GraphicsQuality::Medium);
}

TEST_F(GameManagerTest, LoginLeadsIntoABattleThatStillRuns) {
    PlayerData& player = PlayerData::Instance();
    player.ExtraData = MakePtr<Pb::PlayerExtraData>();
    player.SetNewbieStep(3);
    // With 0 the battle's end has come by the time LaunchGame looks, so the way leads to
    // InterimScene. With 60'000 it still runs and is loaded.
    for (const int later : {0, 60'000}) {
        player.GameGo = MakePtr<Pb::GameGo>();
        player.GameGo->mutable_channel()->set_battle_id(101);
        player.GameGo->mutable_channel()->mutable_schedule()->set_end_at(OnlineManager::ServerNowTimestamp() +
                                                                         later);
        manager->LaunchGame();
        world.Step();
    }
    EXPECT_EQ(loaded, (std::vector<std::string>{"InterimScene", "BattleLoadingScene"}));
    EXPECT_EQ(player.BattleId, 101);
}

TEST_F(GameManagerTest, QualityDecidesWhatIsDrawn) {
    const auto& drawing = world.Part<Engine::RenderWorld>();
    manager->SetQuality(GraphicsQuality::Low);
    EXPECT_EQ(drawing.skippedDetail, 1);
    EXPECT_FALSE(drawing.drawsTrees);
    EXPECT_EQ(drawing.settings.shadowSize, 0);
    EXPECT_LT(drawing.settings.mostHeight, 720);
    manager->SetQuality(GraphicsQuality::Medium);
    EXPECT_GT(drawing.settings.shadowSize, 0);
    EXPECT_FALSE(drawing.settings.smoothEdges);
    manager->SetQuality(GraphicsQuality::High);
    EXPECT_EQ(drawing.skippedDetail, 0);
    EXPECT_TRUE(drawing.settings.smoothEdges);
    // A number without a name is kept as it is, and the edges stay smooth as with High.
    manager->SetQuality(static_cast<GraphicsQuality>(7));
    EXPECT_TRUE(drawing.settings.smoothEdges);
    EXPECT_EQ(static_cast<int>(manager->CurrentQuality()), 7);
}

TEST(GameConstants, HalvesTheScreenUntilItFits) {
    // 630 and 780 still fit and stay. 2880 is halved twice, by way of 1440, to 720, and 1370 once
    // to 685. Halving 781 gives about 390, which is too low, so it gets 768, as 600 does.
    const std::pair<int, int> heights[] = {{600, 768}, {630, 630},  {780, 780},
                                           {781, 768}, {1370, 685}, {2880, 720}};
    for (const auto& [height, physical] : heights)
        EXPECT_EQ(GameConstants::GetPhysicalScreenHeight(height), physical) << height;
}
