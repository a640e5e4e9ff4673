/*
 * Checks how the team record changes as members join and leave, and what the player is told or the
 * server is asked on the way. Join builds a team as text and hands it to JoinedTeam, just as if
 * the player had entered it, and MemberLeave takes it apart again. Events, requests and the last
 * tip show the effects. The player is 1001, so his place in the list decides whether he leads.
 */
#include "session/player/team/TeamData.h"

#include "engine/ui/Phrases.h"
#include "session/player/fixture/Requests.h"
#include "session/player/fixture/SignedIn.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class TeamDataTest : public SignedIn {
protected:
    // Members by id, the leader first.
    void Join(const std::vector<int>& members, int teamId = 8) {
        // The team plays battle 21 in mode slot 2 and is full with three members. Each is named P
        // and his id, which the tips quote.
        std::string text =
            Engine::Format("id: {0} model_slot_id: 2 battle_id: 21 max_member_count: 3", teamId);
        for (const int id : members)
            text += Engine::Format(" members {{ id: {0} name: 'P{0}' }}", id);
        Team().JoinedTeam(FromText<Pb::PbTeam>(text));
    }
    static TeamData& Team() { return *Player().TeamData; }
};

} // namespace

TEST_F(TeamDataTest, JoiningEndsAllThatWasOpen) {
    EventLog events({"CheckTeamInvited", "FlushTeamMember", "TeamStateChange"});
    Team().NewInvitation(FromText<Pb::PbTeamInvitation>("player { id: 5 }"));
    Team().AddInvilistId(FromText<Pb::PbPlayerProfile>("id: 6"), 1);
    // The same player asked for another seat: the entry is replaced, not doubled. A seat of -1
    // later means that he isn't invited.
    Team().AddInvilistId(FromText<Pb::PbPlayerProfile>("id: 6"), 0);
    EXPECT_EQ(Team().InvilistList().size(), 1u);
    EXPECT_EQ(Team().GetPlayerProfileSeat(6), 0);

    Join({1001, 2});
    EXPECT_THAT(events.Take(), ElementsAre("CheckTeamInvited", "FlushTeamMember", "TeamStateChange"));
    EXPECT_THAT(Team().InvitaList(), IsEmpty());
    EXPECT_EQ(Team().GetPlayerProfileSeat(6), -1);
    EXPECT_EQ(Player().Info()->joined_team().team_role(), 1);
    // Joins team 9 while still in team 8. The player is second in the list now, so his role goes
    // from 1 to 2.
    Join({2, 1001, 3}, 9);
    EXPECT_THAT(events.Take(),
                ElementsAre("CheckTeamInvited", "CheckTeamInvited", "FlushTeamMember", "TeamStateChange"));
    EXPECT_EQ(Player().Info()->joined_team().team_role(), 2);
}

TEST_F(TeamDataTest, WhoAsksForHisTeamAgainKeepsWhatIsOpen) {
    Join({1001, 2});
    Team().AddNewTeamApplication(FromText<Pb::PbTeamApplication>("player { id: 5 }"));
    for (const int id : {6, 7})
        Team().AddInvilistId(FromText<Pb::PbPlayerProfile>("id: " + std::to_string(id)), 1);
    // The same team id means news about the team he is in, so applications and invitations stay
    // open.
    Join({1001, 2});
    EXPECT_EQ(Team().PlayerProfiles().size(), 1u);
    EXPECT_EQ(Team().InvilistList().size(), 2u);
    Join({1001, 2, 6}); // player 6 has joined unheard, and the team is full
    EXPECT_THAT(Team().PlayerProfiles(), IsEmpty());
    EXPECT_EQ(Team().GetPlayerProfileSeat(6), -1);
}

TEST_F(TeamDataTest, NewLeaderGetsAModeThatHeHasOpened) {
    SignIn("player_data { info { cups: 0 } } extra_data { mode_slots { slots { mode_slot_id: 1 "
           "team_battle_id: 101 } } }");
    // The team's mode slot 2 must need some cups, or a player with 0 would have it open and
    // nothing would be changed.
    ASSERT_GT(tables.GetModeSlotPrototype(2)->UnlockCups, 0);
    Requests requests;
    Join({2, 1001, 3});
    Team().MemberLeave(3);
    requests.Take();
    // The leader goes and the player takes his place. Slot 2 is closed to him, so slot 1 with his
    // own battle 101 is asked for, and the team shows it at once.
    Team().MemberLeave(2);
    EXPECT_EQ(Tip(), "P2 left the team.");
    EXPECT_THAT(requests.Take(), ElementsAre("Team.ChangeModel model_slot_id: 1 battle_id: 101"));
    EXPECT_EQ(Team().BattleId(), 101);

    // The most cups ever held open a mode; the current cups are still 0. Slot 2 may stay this
    // time, and no request goes out.
    Player().Data->set_most_cups(100'000);
    Join({2, 1001});
    requests.Take();
    Team().MemberLeave(2);
    EXPECT_THAT(requests.Take(), IsEmpty());
    EXPECT_EQ(Team().BattleId(), 21);
}

TEST_F(TeamDataTest, ReadyMarksGoWhenAllWhoStayWereReady) {
    Join({1001, 2, 3});
    Team().SetMemberStatus(1001, true);
    // Player 2 still isn't ready, so the mark of 1001 stays. When 2 goes as well, everyone left is
    // ready and the marks are reset.
    Team().MemberLeave(3);
    EXPECT_TRUE(Team().IsReady());
    Team().MemberLeave(2);
    EXPECT_FALSE(Team().IsReady());
    EXPECT_EQ(Team().GetPlayerState(2), TeamData::PlayerState::Wait);
}

TEST_F(TeamDataTest, LeavesWithAWordAboutTheLeader) {
    Join({2, 1001});
    Team().MemberLeave(1001);
    EXPECT_EQ(Tip(), "You are no longer in the team of P2.");
    EXPECT_EQ(Team().TeamId(), 0);
    EXPECT_FALSE(Player().Info()->has_joined_team());
    Team().MemberLeave(1001); // once more, and outside a team
    EXPECT_EQ(Tip(), "");
}

// The lowest map above 0 wins, so with 12, 0 and 7 it is 7. A leader with 0 makes the result 0,
// whatever the others have.
TEST_F(TeamDataTest, BossMapIsTheEasiestUnlessTheLeaderHasNone) {
    const auto map = [this](int leader, int second, int third) {
        Join({1001, 2, 3});
        const int maps[] = {leader, second, third};
        for (int i = 0; i < 3; ++i)
            Team().teamMembers()[static_cast<std::size_t>(i)]->set_pve_map_id(maps[i]);
        return Team().BossMapId();
    };
    EXPECT_EQ(map(0, 12, 7), 0);
    EXPECT_EQ(map(12, 0, 7), 7);
}

TEST_F(TeamDataTest, FailedRequestsTellWhyWhenThereIsAReason) {
    struct Case {
        int invitation, application;
        const char *invited, *applied;
    };
    const auto text = [](const char* key) {
        // A reason without a phrase is expected to give no tip at all.
        return key ? Engine::Format(Engine::Phrases::Get(key), "Bob") : "";
    };
    for (const Case& test :
         {Case{1, 3, "L355-Cancle", "L381-OffLine"}, Case{4, 4, "L356-Recept", "L383-FullTeam"},
          Case{6, 5, "L358-Recept", "L382-Refuse"}, Case{7, 6, "L357-Recept", "L380-LeaveTeam"},
          Case{8, 1, nullptr, nullptr}}) {
        for (int i = 0; i < 2; ++i)
            Team().NewInvitation(FromText<Pb::PbTeamInvitation>("player { id: 5 }"));
        Team().InvitationFailed(*FromText<Pb::TeamInvitationFailed>(
            Engine::Format("reason_type: {0} player_id: 5 player_name: 'Bob'", test.invitation)));
        EXPECT_EQ(Tip(), text(test.invited));
        EXPECT_EQ(Team().InvitaList().size(), 1u);
        // Each round has to begin without invitations, or the size checked above would depend on
        // the round before.
        Team().ClearInvitation();
        Team().TeamApplicationFailed(*FromText<Pb::TeamApplicatonFailed>(
            Engine::Format("reason_type: {0} player_name: 'Bob'", test.application)));
        EXPECT_EQ(Tip(), text(test.applied));
    }
}
