/*
 * Feeds kill reports, server snapshots, respawns and stays in capture circles to the one
 * BattleFieldDataManager and reads back the row it keeps for a player. Reports add to a row, while
 * a snapshot puts the server's figures in place of the old ones. The manager outlives a test, so
 * its rows have to be cleared between cases. The fixture also counts the flush notifications that
 * come with these calls.
 */
#include "session/service/OnlineManager.h"
#include "ui/battle/fixture/BattlePanels.h"
#include "ui/battle/score/BattleFieldDataManager.h"

namespace {

using Client::UI::Battle::BattleFieldDataManager;

class Score : public BattlePanels {
protected:
    Score() {
        // The handler holds a pointer to this fixture, so the destructor must take the observer
        // out before the fixture goes.
        NotificationCenter::DefaultCenter().AddObserver(this, "UI_FlushBattleFieldData",
                                                        NotificationHandler0([this] { ++posts; }));
    }
    ~Score() override {
        NotificationCenter::DefaultCenter().RemoveObserver(this);
        score.ClearBattleFieldData();
    }

    // A player without a row reads as a default one, so a missing row and an untouched one look
    // alike here.
    BattleFieldData Of(std::int64_t player) const {
        const auto row = score.GetBattleFieldDataById(player);
        return row ? *row : BattleFieldData();
    }

    BattleFieldDataManager& score = BattleFieldDataManager::Instance();
    int posts = 0;
};

TEST_F(Score, CountsDeathsAndDamageAsTheModeWants) {
    struct Case {
        std::int32_t mode, kills, deaths, bossHurt;
        std::int64_t spawnAt;
    };
    // 1 destroys 2, who had 3 points, and does 50 damage to a building or the boss.
    for (const Case& expected :
         {Case{BattleModeId::Base, 50, 0, 0, 900}, Case{BattleModeId::Hunt, 3, 1, 0, 900},
          Case{BattleModeId::SurvivalSolo, 1, 1, 0, 900}, Case{BattleModeId::Newbie, 0, 0, 0, 0},
          Case{BattleModeId::Boss, 1, 1, 50, 900}, Case{BattleModeId::Capture, 1, 1, 0, 900}}) {
        SCOPED_TRACE(expected.mode);
        posts = 0;
        // The victim's 3 points are gained in Hunt; in Boss, Capture and solo survival the same
        // kill counts as 1. Base counts damage instead, so its 50 comes from the next call.
        score.SetBattleFieldBattleReportData(expected.mode, 1, 2, 900, 3);
        score.SetBattleFieldBattleReportData(expected.mode, 1, 50);
        // Both calls post even in Newbie, where none of the checked figures changes.
        EXPECT_EQ(posts, 2);
        EXPECT_EQ(Of(1).totleKillNum, expected.kills);
        EXPECT_EQ(Of(1).bossHurt, expected.bossHurt);
        EXPECT_EQ(Of(2).totleDeadNum, expected.deaths);
        EXPECT_EQ(Of(2).spawnAt, expected.spawnAt);
        score.ClearBattleFieldData();
    }
}

// The battle server gives nothing for it either.
TEST_F(Score, GivesNothingForADestroyedMate) {
    // The pairs are player and side: 1 and 2 are mates, 3 is their enemy.
    Begin(201, {{1, 1}, {2, 1}, {3, 2}});
    for (const std::int32_t mode :
         {BattleModeId::Hunt, BattleModeId::Survival, BattleModeId::Boss, BattleModeId::Capture}) {
        score.SetBattleFieldBattleReportData(mode, 1, 2, 900, 3);
        EXPECT_EQ(Of(1).totleKillNum, 0) << mode;
        EXPECT_EQ(Of(2).totleDeadNum, 1) << mode;
        score.ClearBattleFieldData();
    }
}

TEST_F(Score, TakesSnapshotsWithWhatTheyLeaveOut) {
    struct Case {
        std::int32_t mode;
        std::vector<std::int32_t> values;
        std::int32_t kills, deaths, bossHurt, circleTime;
    };
    // What a value means depends on its place and the mode. Boss {800, 3} is damage, then kills;
    // Capture {12, 3} is seconds in circles, then kills. Both leave the old 7 deaths alone because
    // they carry none. Hunt {5} sets the deaths to 0: a value left out there counts as zero, not
    // as unchanged. The 9 in Base and Survival is ignored.
    for (const Case& expected :
         {Case{BattleModeId::Base, {700, 9}, 700, 0, 0, 0}, Case{BattleModeId::Hunt, {5, 2}, 5, 2, 0, 0},
          Case{BattleModeId::Hunt, {5}, 5, 0, 0, 0}, Case{BattleModeId::Hunt, {}, 0, 0, 0, 0},
          Case{BattleModeId::Survival, {4, 9}, 4, 0, 0, 0}, Case{BattleModeId::Boss, {800, 3}, 3, 7, 800, 0},
          Case{BattleModeId::Capture, {12, 3}, 3, 7, 0, 12}}) {
        SCOPED_TRACE(expected.mode);
        score.ServiceBattleFieldData(BattleModeId::Hunt, 1, 7, 7); // what stood there before
        google::protobuf::RepeatedPtrField<Pb::PbPlayerState> states;
        Pb::PbPlayerState& state = *states.Add();
        state.set_player_id(1);
        for (const std::int32_t value : expected.values)
            state.mutable_statistics()->add_values(value);
        posts = 0;
        score.UpdateServiceBattleFieldData(expected.mode, states);
        EXPECT_EQ(posts, 1);
        EXPECT_EQ(Of(1).totleKillNum, expected.kills);
        EXPECT_EQ(Of(1).totleDeadNum, expected.deaths);
        EXPECT_EQ(Of(1).bossHurt, expected.bossHurt);
        EXPECT_EQ(Of(1).circleTime, expected.circleTime);
        score.ClearBattleFieldData();
    }
}

TEST_F(Score, LearnsFromSnapshotsWhoWaitsAndWhoIsOut) {
    google::protobuf::RepeatedPtrField<Pb::PbPlayerState> states;
    for (const std::int64_t player : {1, 2, 3}) {
        states.Add()->set_player_id(player);
        states.rbegin()->set_destroyed(player > 1);
        states.rbegin()->set_respawn_at(player == 2 ? 900 : 0);
    }
    // Three states share spawnAt: 0 for a tank that drives, a time for one that will return, and
    // -1 for one that is destroyed and has no time to return at.
    score.UpdateServiceBattleFieldData(BattleModeId::Survival, states);
    EXPECT_EQ(Of(1).spawnAt, 0);
    EXPECT_EQ(Of(2).spawnAt, 900);
    EXPECT_EQ(Of(3).spawnAt, -1);
}

TEST_F(Score, LetsNobodyWaitWhoIsBack) {
    Begin(201, {{1, 1}, {2, 2}});
    // The wait would last 20 more seconds, so the 0 in spawnAt below can't come from time running
    // out.
    score.SetBattleFieldBattleReportData(BattleModeId::Hunt, 1, 2, Now() + 20'000, 3);
    posts = 0;
    InFrame([this] { field->battle->Respawn(2); }); // he has paid for it
    EXPECT_EQ(Of(2).spawnAt, 0);
    EXPECT_EQ(Of(2).totleDeadNum, 1);
    EXPECT_EQ(posts, 1);
}

TEST_F(Score, PutsASideOutWithItsLastTank) {
    Begin(401, {{1, 1}, {2, 1}, {3, 2}});
    Kill(1);
    score.SetBattleFieldBattleReportData(BattleModeId::Survival, 3, 1, 900, 0);
    EXPECT_EQ(Of(1).spawnAt, 900);
    EXPECT_EQ(Of(2).totleDeadNum, 0);
    Kill(2);
    score.SetBattleFieldBattleReportData(BattleModeId::Survival, 2, 2, 950, 0); // by himself
    EXPECT_EQ(Of(2).totleKillNum, 0);
    EXPECT_EQ(Of(2).spawnAt, -1);
    EXPECT_EQ(Of(2).totleDeadNum, 1);
    // The last loss takes the return from his mate too: 1's spawnAt goes from 900 to -1 and his
    // deaths from 1 to 2.
    EXPECT_EQ(Of(1).spawnAt, -1);
    EXPECT_EQ(Of(1).totleDeadNum, 2);
}

TEST_F(Score, BanksTheTimeInACircle) {
    Begin(701, {{1, 1}, {2, 2}});
    score.SetCaptureModeEnterCircleData(4, 1);
    field->clock.Advance(1000);
    score.SetCaptureModeEnterCircleData(4, 1); // begins anew
    field->clock.Advance(2300);
    score.SetCaptureModeExitCircleData(4, 1);
    EXPECT_EQ(Of(1).circleTime, 3);
    posts = 0;
    score.SetCaptureModeExitCircleData(4, 1); // isn't there any more
    EXPECT_EQ(posts, 0);

    score.SetCaptureModeEnterCircleData(5, 1);
    field->clock.Advance(3000);
    score.ServiceBattleFieldData(BattleModeId::Capture, 1, 6, 0); // the server has counted these seconds
    field->clock.Advance(1000);
    score.SetBattleFieldBattleReportData(BattleModeId::Capture, 2, 1, 900, 0);
    // The server's 6 stand in for the 3 seconds already spent, and just the second after them is
    // added: 6 + 1 = 7, not 6 + 4. Being destroyed ends the stay.
    EXPECT_EQ(Of(1).circleTime, 7);
    EXPECT_EQ(Of(1).enterCircleTime, 0);

    // He was destroyed without a report of it.
    score.SetCaptureModeEnterCircleData(5, 1);
    google::protobuf::RepeatedPtrField<Pb::PbPlayerState> states;
    states.Add()->set_player_id(1);
    states.rbegin()->set_destroyed(true);
    score.UpdateServiceBattleFieldData(BattleModeId::Capture, states);
    EXPECT_EQ(Of(1).enterCircleTime, 0);

    // Whoever was inside at the end isn't in the next battle.
    score.SetCaptureModeEnterCircleData(5, 2);
    score.ClearBattleFieldData();
    // Gives 2 a row again, so that the absent post shows a forgotten stay and not just a missing
    // row.
    score.ServiceBattleFieldData(BattleModeId::Capture, 2, 0, 0);
    posts = 0;
    score.SetCaptureModeExitCircleData(5, 2);
    EXPECT_EQ(posts, 0);
}

} // namespace
