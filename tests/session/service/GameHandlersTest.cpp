/*
 * Feeds pushes and answers of the game service to a player who is logged in, and checks the
 * events, scenes, cups and acknowledgements that follow. Messages are handled some time after they
 * are pushed, so each test waits with Until for a visible effect before it compares. For battle
 * reports that effect is the acknowledgement, which Summarize waits for, so the tallies can be
 * read as soon as it returns.
 */
#include "battle/session/BattleManager.h"
#include "data/records/items/ItemIds.h"
#include "engine/scene/Object.h"
#include "proto/battle_report.pb.h"
#include "proto/match.pb.h"
#include "session/player/BattleReportData.h"
#include "session/service/ServiceUtil.h"
#include "session/service/fixture/SessionStage.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class GameHandlersTest : public testing::Test, protected SessionStage {
protected:
    GameHandlersTest() {
        LogIn();
        // Drops the scenes that logging in led to, so tests count from zero.
        scenes.clear();
    }

    static BattleReportData& Reports() { return *PlayerData::Instance().ReportData; }
    static std::int32_t TankCups() { return PlayerData::Instance().ItemEntities->GetTank(kTank)->Cups(); }
    static Ptr<Pb::GameGo> Go(int battle, std::int64_t instance) {
        return Filled<Pb::GameGo>([&](auto& go) {
            go.mutable_channel()->set_battle_id(battle);
            go.mutable_channel()->set_battle_instance_id(instance);
        });
    }
    // A report with one member, 30 cups and three items. Tokens are listed twice, as 4 and 40, to
    // show which entry is used. With another player id, the report is about a battle the player
    // was not in.
    static Ptr<Pb::PbBattleReport> Report(std::int64_t instance, std::int64_t player = kPlayer) {
        return Filled<Pb::PbBattleReport>([&](auto& report) {
            report.mutable_channel()->set_battle_instance_id(instance);
            auto& member = *report.mutable_channel()->add_members();
            member.set_player_id(player);
            member.set_tank_id(kTank);
            auto& rewards = *report.mutable_personal()->mutable_rewards();
            rewards.set_cups(30);
            for (const auto& [id, count] :
                 {std::pair(+ItemId::Tokens, 4), {+ItemId::Tokens, 40}, {+ItemId::StarTokens, 6}}) {
                rewards.add_items()->set_id(id);
                rewards.mutable_items()->rbegin()->set_value(count);
            }
        });
    }
    // Delivers it and waits for the acknowledgement.
    void Summarize(const Ptr<Pb::PbBattleReport>& report) {
        // Acknowledgements of earlier reports stay in the list, so the wait is for one more than
        // before.
        const std::size_t before = Asked().size();
        Push("Game.NotifySummarize", report);
        ASSERT_TRUE(Until([&] { return Asked().size() > before; }));
    }
};

TEST_F(GameHandlersTest, TellsHowManyWait) {
    Listen({"UpdateMatchStatistics"});
    Pb::BattleMatchStatistics statistics;
    // The answer to Queue carries the statistics as bytes inside it, while the push is the message
    // itself. Both must end in the same event.
    statistics.set_player_count(12);
    Answer("Game.Queue", Filled<Pb::QueueResponse>([&](auto& reply) {
               reply.set_match_statistics_bytes(statistics.SerializeAsString());
           }));
    ServiceUtil::Queue(1, 2);
    ASSERT_TRUE(Until([this] { return !events.empty(); }));
    // Reads the arguments afresh on each call, so it can be used to wait for the second event.
    const auto count = [this] {
        return arguments["UpdateMatchStatistics"].at(0).As<Ptr<Pb::BattleMatchStatistics>>()->player_count();
    };
    EXPECT_EQ(count(), 12);
    statistics.set_player_count(13);
    Push("Game.NotifyMatchStatistics", MakePtr<Pb::BattleMatchStatistics>(statistics));
    EXPECT_TRUE(Until([&] { return count() == 13; }));
}

TEST_F(GameHandlersTest, EntersTheBattleThatThePlayerIsAssignedTo) {
    // Battle 501 opens the tutorial's scene and battle 3 the ordinary one.
    Push("Game.NotifyGo", Go(501, 1));
    ASSERT_TRUE(Until([this] { return scenes.size() == 1; }));
    Push("Game.NotifyGo", Go(3, 2));
    ASSERT_TRUE(Until([this] { return scenes.size() == 2; }));
    Push("Game.NotifyGo", Go(3, 2)); // told again after a lost connection
    // A repeated push leaves no trace to wait for. This report is sent after it, so its
    // acknowledgement shows that the repeat has been dealt with too.
    Push("Game.NotifySummarize", Report(1));
    ASSERT_TRUE(Until([this] { return IsAsked("Game.AckSummarize"); }));
    EXPECT_THAT(scenes, ElementsAre("BattleTutorialLoadingScene", "BattleLoadingScene"));
    EXPECT_EQ(PlayerData::Instance().GameGo->channel().battle_instance_id(), 2);
}

TEST_F(GameHandlersTest, CountsAResultOnceAndAcknowledgesItEveryTime) {
    Summarize(Report(5));
    Summarize(Report(5));
    EXPECT_THAT(Asked(), ElementsAre("Game.AckSummarize 5", "Game.AckSummarize 5"));
    // The tank starts with 100 cups, and the report adds its 30 once.
    EXPECT_EQ(TankCups(), 130);
    EXPECT_EQ(Reports().TankCups, 30);
    // Of the two entries for tokens the first counts, so this is 4 and not 40 or 44. The 6 below
    // are the star tokens.
    EXPECT_EQ(Reports().ShowAwardCups, 4);
    EXPECT_EQ(Reports().FirstAward, 6);
    EXPECT_EQ(Reports().GetPlayerBattleReport().size(), 1u);

    // The report is kept in the list, but its cups are not added.
    Summarize(Report(6, 999)); // a battle of others
    EXPECT_EQ(TankCups(), 130);
    EXPECT_EQ(Reports().GetPlayerBattleReport().size(), 2u);
}

TEST_F(GameHandlersTest, CupsOfABattleThatEndedBeforeTheSignInCameWithIt) {
    // The cups loaded at a sign-in at 1000 already include a battle that ended at 999, so adding
    // them would count them twice. One that ended at 1001 is added.
    PlayerData::Instance().Info()->set_last_login_at(1000);
    const Ptr<Pb::PbBattleReport> report = Report(5);
    report->mutable_channel()->set_end_at(999);
    Summarize(report);
    EXPECT_EQ(TankCups(), 100);
    EXPECT_EQ(Reports().TankCups, 30) << "they are shown all the same";

    const Ptr<Pb::PbBattleReport> next = Report(6);
    next->mutable_channel()->set_end_at(1001);
    Summarize(next);
    EXPECT_EQ(TankCups(), 130);
}

TEST_F(GameHandlersTest, CountsUpToTheLargestNumber) {
    // Two different battles, so the second is no repeat. The tank's 100 cups and the report total
    // would both overflow; they must stop at INT32_MAX.
    for (const std::int64_t battle : {5, 6}) {
        const Ptr<Pb::PbBattleReport> report = Report(battle);
        report->mutable_personal()->mutable_rewards()->set_cups(INT32_MAX);
        Summarize(report);
    }
    EXPECT_EQ(TankCups(), INT32_MAX);
    EXPECT_EQ(Reports().TankCups, INT32_MAX);
}

TEST_F(GameHandlersTest, CountsAResultOnceAlsoWhenNoReportsAreKept) {
    // With a limit of 0 there is no kept report to compare with, so a repeat has to be recognised
    // in another way.
    tables.Change("UPDATE common_options SET value = 0 WHERE keyname = 'battle_report_limit'");
    tables.Load();
    Summarize(Report(5));
    Summarize(Report(5));
    EXPECT_EQ(TankCups(), 130);
}

TEST_F(GameHandlersTest, EndsTheBattleThatIsPlayed) {
    Listen({"BattleEnd"});
    using Client::Battle::BattleManager;
    BattleManager::Instance = stage.world.Create("Battle")->Add<BattleManager>();
    // A report may also come while no battle is assigned to the player.
    Summarize(Report(4));
    // The battle is matched by its instance, here 5, and not by its battle id 3. Report 6
    // therefore leaves it running, and report 5 ends it.
    PlayerData::Instance().GameGo = Go(3, 5);
    Summarize(Report(6));
    EXPECT_FALSE(BattleManager::Instance->GameEnd);
    EXPECT_THAT(events, IsEmpty());
    Summarize(Report(5));
    EXPECT_TRUE(BattleManager::Instance->GameEnd);
    EXPECT_THAT(events, ElementsAre("BattleEnd"));
    // The pointer is global and would outlive the object that the stage's world owns.
    BattleManager::Instance = nullptr;
}

} // namespace
