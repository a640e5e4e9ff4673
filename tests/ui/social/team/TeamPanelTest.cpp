/*
 * Runs the team panel in a hall with the service's answers played by hand: the tests change
 * TeamData or post the events that an answer would bring, then read the seats, the recommendation
 * and the dialog for requests. What the panel sends is collected by Requests and compared as text.
 * Where both the data and an event are needed, the data comes first, so that the panel finds it
 * when the event arrives.
 */
#include "engine/core/Format.h"
#include "engine/ui/Text.h"
#include "fixtures/EmptyHall.h"
#include "fixtures/PanelPictures.h"
#include "session/player/LinkedPlayerMgr.h"
#include "session/player/fixture/Requests.h"
#include "session/player/fixture/SignedIn.h"
#include "session/player/team/TeamData.h"
#include "session/service/callbacks/TeamCallback.h"
#include "ui/framework/MainUIMenuManager.h"
#include "ui/social/team/MatchTeamController.h"
#include "ui/social/team/TeamInvitedController.h"

using namespace Client::UI;
using Client::UI::Team::MatchTeamController;
using Client::UI::Team::TeamInvitedController;
using Engine::Format;
using Engine::Object;
using Engine::Ref;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// The team panel in a hall.
class TeamPanel : public SignedIn {
protected:
    TeamPanel() {
        // The tank of level 4 with 75 cups comes back later, in the test of the own cups and in
        // the record that goes out with an agreed invitation.
        SignIn("player_data { equiped_tank { tank_id: 2000 } } tanks { tanks { id: 123456789012 "
               "prototype_id: 2000 level: 4 cups: 75 } }");
        EnterHall();
        panel = stage.Open("UI/Team/MatchTeam");
        stage.Step(2);
    }

    static TeamData& Team() { return *Player().TeamData; }
    static Ptr<Pb::PbTeamMember> Member(int id) {
        // A member is called M11, a profile P11 and somebody met online O11, so the text in a seat
        // tells which kind of record filled it. Doubled braces come out of Format as single ones.
        return FromText<Pb::PbTeamMember>(Format(
            "id: {0} name: 'M{0}' avatar: 15001 is_online: true tank {{ tank_id: 2502 level: 2 cups: {0} }}",
            id));
    }
    static Ptr<Pb::PbPlayerProfile> Profile(int id) {
        return FromText<Pb::PbPlayerProfile>(Format("id: {0} name: 'P{0}' cups: {0} avatar: 15001", id));
    }
    // The player leads it.
    void FoundTeam() {
        // Three places, of which the player takes one, leave seats 0 and 1 for others.
        const auto team = FromText<Pb::PbTeam>("id: 8 max_member_count: 3");
        *team->add_members() = *Member(1001);
        Team().JoinedTeam(team);
    }
    // Invites a player, as the answer to an invitation tells it.
    void Invite(int id) {
        Post("RequestTeamSuccess", Profile(id));
        stage.Step();
    }
    void Join(int id) {
        // The member is in the team before either event goes out. The first event names the player
        // who is no longer awaited, the second has the seats filled anew.
        Team().AddNewMember(Member(id));
        Post("OnMemberCancelJoin", std::int64_t{id});
        Post("FlushTeamMember");
        stage.Step();
    }
    void MeetOnline(int id) {
        Player().LinkedPlayerMgr->Update(
            {FromText<Pb::PlayerInfo>(Format("id: {0} name: 'O{0}' status: 1 cups: 33 avatar: 15001", id))});
        Post("UpdateLinkedPlayers");
        stage.Step();
    }
    // What a seat shows, and of whom.
    std::string Seat(int seat) {
        const std::string number = std::to_string(seat);
        const auto text = [&](const std::string& part, const char* name) {
            return panel->Descendant(part + number)->Descendant(name)->Get<Engine::Text>()->GetText();
        };
        // The first part that is active decides, so a seat reads for example "title M11", "Invited
        // P12" or "free", and "nothing" if none of the three is shown.
        if (panel->Descendant("title" + number)->IsActive()) return "title " + text("title", "player");
        if (panel->Descendant("asked" + number)->IsActive())
            return text("asked", "state") + " " + text("asked", "name");
        return panel->Descendant("free" + number)->IsActive() ? "free" : "nothing";
    }
    bool Recommends() { return panel->Descendant("recommended")->IsActive(); }
    std::string Asked() {
        const Ref<Object> dialog = stage.canvas->ActiveDescendant("TeamInvited");
        return dialog ? dialog->Descendant("title")->Get<Engine::Text>()->GetText() + ": " +
                            dialog->Descendant("name")->Get<Engine::Text>()->GetText()
                      : "";
    }
    void Answer(const char* button) {
        // Needs an open dialog, since the button is looked up inside it.
        Tap(stage.canvas->ActiveDescendant("TeamInvited")->Descendant(button));
    }

    // Built before the constructor's body runs, so the hall is there when EnterHall is called.
    EmptyHall hall{stage};
    MainUIMenuManager& menus = MainUIMenuManager::Instance();
};

} // namespace

TEST_F(TeamPanel, SeatsThoseWhoCameBeforeThoseWhoAreAwaited) {
    FoundTeam();
    // With nobody online there would be nobody to recommend, and the checks for a hidden
    // recommendation would prove nothing.
    MeetOnline(50);
    EXPECT_TRUE(Recommends());
    Invite(11);
    Invite(12);
    EXPECT_EQ(Seat(0), "Invited P11");
    EXPECT_EQ(Seat(1), "Invited P12");
    EXPECT_FALSE(Recommends());
    SavePanelPictures(stage, "Team-Panel-invited");
    Join(11);
    EXPECT_EQ(Seat(0), "title M11");
    EXPECT_EQ(Seat(1), "Invited P12");
    EXPECT_FALSE(Recommends());
    EXPECT_EQ(Team().GetPlayerProfileSeat(12), 1);
    Join(12);
    EXPECT_EQ(Seat(1), "title M12");
    SavePanelPictures(stage, "Team-Panel-full");

    Team().MemberLeave(11);
    Post("FlushTeamMember");
    // M12 moves up from seat 1 into the one that M11 left. That frees a seat, and the
    // recommendation returns.
    EXPECT_EQ(Seat(0), "title M12");
    EXPECT_TRUE(Recommends());
    Team().TeamDismissed();
    Post("TeamDissolve");
    EXPECT_EQ(Seat(0), "free");
    EXPECT_FALSE(panel->Descendant("leave")->IsActive());
}

// The third player has come in without an invitation.
TEST_F(TeamPanel, InvitesNobodyAnyMoreWhenItIsFull) {
    FoundTeam();
    Join(11);
    Invite(12);
    // The player and 11 leave one seat, and the invitation to 12 gives way when 13 sits down in
    // it.
    Join(13);
    EXPECT_EQ(Seat(0), "title M11");
    EXPECT_EQ(Seat(1), "title M13");
}

TEST_F(TeamPanel, ShowsItsOwnApplicationFirst) {
    Invite(12);
    Post("ApplyJoinTeam", Profile(13));
    Post("FlushTeamMember"); // outside a team all seats are free until the panel is shown again
    // Hiding and showing the panel makes it fill its seats again: the application to 13 takes the
    // first one, and the earlier invitation to 12 is no longer shown.
    panel->SetActive(false);
    panel->SetActive(true);
    EXPECT_EQ(Seat(0), "Application sent P13");
    EXPECT_EQ(Seat(1), "free");

    Requests requests;
    Tap(panel->Descendant("asked0")->Descendant("close"));
    EXPECT_EQ(Seat(0), "Application sent P13") << "until the server has answered";
    EXPECT_THAT(requests.Take(), ElementsAre("Team.CancelApplicaton value: 13"));
    Post("CancleApplyJoinTeam", std::int64_t{13});
    EXPECT_EQ(Seat(0), "free");
}

// Each has asked the other, and one of them thinks better of it.
TEST_F(TeamPanel, KeepsItsOwnRequestWhenTheOtherOnesEnds) {
    Assets::Scripts::Service::Callbacks::TeamCallback service;
    Post("ApplyJoinTeam", Profile(13));
    // The failed invitation and the player's application carry the same id, 13, so the end of one
    // must not free the seat of the other.
    service.NotifyInvitationFailed(FromText<Pb::TeamInvitationFailed>("reason_type: 1 player_id: 13"));
    EXPECT_EQ(Seat(0), "Application sent P13");
    service.NotifyApplicatonFailed(FromText<Pb::TeamApplicatonFailed>("reason_type: 5 player_id: 13"));
    EXPECT_EQ(Seat(0), "free");

    // The same the other way round: 11 cancels his application, and the invitation to him stays
    // until it fails itself.
    FoundTeam();
    Invite(11);
    service.NotifyApplicatonCancelled(FromText<Pb::PbInt64>("value: 11"));
    EXPECT_EQ(Seat(0), "Invited P11");
    service.NotifyInvitationFailed(
        FromText<Pb::TeamInvitationFailed>("reason_type: 7 player_id: 11 notify_inviter: true"));
    EXPECT_EQ(Seat(0), "free");
}

TEST_F(TeamPanel, RecommendsSomebodyElseThanWhomItInvited) {
    MeetOnline(50);
    const auto name = [&] { return panel->Descendant("suggested")->Get<Engine::Text>()->GetText(); };
    EXPECT_EQ(name(), "O50");
    SavePanelPictures(stage, "Team-Panel-alone");
    Player().LinkedPlayerMgr->Update({FromText<Pb::PlayerInfo>("id: 51 name: 'O51' status: 1")});
    Invite(50);
    EXPECT_EQ(name(), "O51");
    EXPECT_TRUE(Recommends());
    Player().LinkedPlayerMgr->Update({FromText<Pb::PlayerInfo>("id: 51 status: 3")});
    // No event is posted for the new status, so the panel has to find out by itself that 51 can no
    // longer be recommended; 150 steps give it time.
    stage.Step(5 * 30);
    EXPECT_FALSE(Recommends());
}

TEST_F(TeamPanel, ShowsTheCupsThatASeasonLeavesToTheOwnTank) {
    const auto cups = [&] {
        return panel->Descendant("own")->Descendant("cups")->Get<Engine::Text>()->GetText();
    };
    EXPECT_EQ(cups(), "75");
    Player().CurrentTankEntity()->Cups(60);
    Post("OnRequestSeasonSuccess");
    EXPECT_EQ(cups(), "60");
}

TEST_F(TeamPanel, OffersWhatCanBeDoneWithAMember) {
    FoundTeam();
    Join(11);
    Requests requests;
    Tap(panel->Descendant("title0")->Descendant("name"));
    Tap(stage.canvas->ActiveDescendant("DeleteFriend"));
    EXPECT_THAT(requests.Take(), ElementsAre("Team.KickMember value: 11"));
    Post("KickMemberSuccess", std::int64_t{11});

    // Reads off whatever tip is there, so that the one compared below comes from leaving.
    Tip();
    Tap(panel->Descendant("leave"));
    EXPECT_THAT(requests.Take(), ElementsAre("Team.Leave"));
    EXPECT_EQ(Tip(), "You left the team.");
}

TEST_F(TeamPanel, AsksNobodyAboutATeamThatHasEnded) {
    FoundTeam();
    const auto application = MakePtr<Pb::PbTeamApplication>();
    *application->mutable_player() = *Profile(23);
    Team().AddNewTeamApplication(application);
    stage.Step(2);
    EXPECT_EQ(Asked(), "Join team: P23");
    // The application goes with the team, and a step later the dialog is closed without an answer.
    Team().TeamDismissed();
    stage.Step();
    EXPECT_EQ(Asked(), "");
}

// The tap was meant for the player whose place the new one takes.
TEST_F(TeamPanel, AnswersNobodyWhoHasJustComeInAnothersPlace) {
    FoundTeam();
    const auto apply = [&](int id) {
        const auto application = MakePtr<Pb::PbTeamApplication>();
        *application->mutable_player() = *Profile(id);
        Team().AddNewTeamApplication(application);
        stage.Step();
    };
    apply(21);
    apply(22);
    // Gives the dialog time to accept an answer about 21, so that the tap ignored below is due to
    // the change of player.
    stage.Step(30);
    Requests requests;
    EXPECT_EQ(Asked(), "Join team: P21");
    Team().RemoveTeamApplication(21); // takes it back
    EXPECT_EQ(Asked(), "Join team: P22");
    Answer("Agree");
    // A player newly shown takes no answer yet; 15 steps later the same tap goes through.
    EXPECT_THAT(requests.Take(), IsEmpty());
    stage.Step(15);
    Answer("Agree");
    EXPECT_THAT(requests.Take(), ElementsAre("Team.HandleApplicaton player_id: 22 agree: true"));
}

TEST_F(TeamPanel, AsksTheOldestApplicationThenTheOldestInvitation) {
    const auto invited = [&](int id) {
        const auto invitation = MakePtr<Pb::PbTeamInvitation>();
        *invitation->mutable_player() = *Profile(id);
        Team().NewInvitation(invitation);
        stage.Step();
    };
    invited(21);
    const auto canShield = [&] { return bool(stage.canvas->ActiveDescendant("Shield")); };
    EXPECT_EQ(Asked(), "Team invitation: P21");
    EXPECT_TRUE(canShield());
    invited(22);
    const auto application = MakePtr<Pb::PbTeamApplication>();
    *application->mutable_player() = *Profile(23);
    Team().AddNewTeamApplication(application);
    stage.Step();
    // 23 asked last but is shown first, since an application goes before invitations; 21 and 22
    // then follow in the order in which they came.
    EXPECT_EQ(Asked(), "Join team: P23");
    EXPECT_FALSE(canShield());
    SavePanelPictures(stage, "Team-Request");

    Answer("Agree");
    EXPECT_EQ(Asked(), "Join team: P23") << "nothing was sent";
    stage.Step(15);
    Requests requests;
    Answer("Agree");
    EXPECT_THAT(requests.Take(), ElementsAre("Team.HandleApplicaton player_id: 23 agree: true"));
    EXPECT_EQ(Asked(), "Team invitation: P21");
    Answer("Agree"); // the second tap of a double one
    EXPECT_EQ(Asked(), "Team invitation: P21");
    EXPECT_THAT(requests.Take(), IsEmpty());
    stage.Step(15);
    // Shield sends no request of its own: it goes out with the refusal, as add_blocking_list:
    // true.
    Answer("Shield");
    Answer("Refuse");
    EXPECT_THAT(requests.Take(), ElementsAre("Team.RefuseInvitation player_id: 21 add_blocking_list: true"));
    EXPECT_EQ(Asked(), "Team invitation: P22");
    stage.Step(15);
    Answer("Agree");
    EXPECT_THAT(
        requests.Take(),
        ElementsAre("Team.AgreeInvitation inviter_id: 22 player { id: 0 avatar: 0 tank { tank_id: 2000 "
                    "level: 4 cups: 75 decoration: 0 } is_online: false is_ready: false pve_map_id: 0 }"));
    EXPECT_EQ(Asked(), "");
}
