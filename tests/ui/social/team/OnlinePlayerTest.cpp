/*
 * Checks what the button beside an online player offers, for various mixes of the own team, the
 * other one's team and the requests still open. Offer puts the whole answer into one string, so
 * that text, greyness and the type handed over are compared together.
 */
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "fixtures/PanelPictures.h"
#include "session/player/chat/ChatData.h"
#include "session/player/fixture/SignedIn.h"
#include "session/player/team/TeamData.h"
#include "ui/social/team/TeamIconController.h"

using namespace Client::UI::Team;

namespace {

class OnlinePlayer : public SignedIn {
protected:
    // The button's text with a star when it is grey, and what a press on it hands over.
    std::string Offer(const std::string& record) {
        // Starts as None, so a press that hands over nothing still has a type to print. A grey
        // button then reads like "Invite* 0".
        TeamType type = TeamType::None;
        cell->SetTeamIconData(FromText<Pb::PlayerInfo>("id: 5 name: 'Bo' status: 1 " + record),
                              [&](const auto& player, TeamType offered) {
                                  EXPECT_EQ(player->id(), 5);
                                  type = offered;
                              });
        stage.Step();
        stage.Tap(button);
        return button->ChildByName("label")->Get<Engine::Text>()->GetText() +
               (button->Get<Engine::Image>()->IsGrey() ? "*" : "") + " " +
               std::to_string(static_cast<int>(type));
    }
    void Join(const std::string& members) {
        Player().TeamData->JoinedTeam(FromText<Pb::PbTeam>("id: 8 max_member_count: 3 " + members));
    }

    // The cell and the button are looked up through this object, so it has to be declared before
    // them: members are initialised in the order of their declaration.
    Engine::Ref<Engine::Object> shown = stage.Open("UI/Team/TeamIcon");
    Engine::Ref<TeamIconController> cell = shown->Get<TeamIconController>();
    Engine::Ref<Engine::Object> button = shown->Descendant("ask");
};

constexpr char kAlone[] = "";
constexpr char kInTeam[] = "joined_team { team_id: 3 member_count: 2 max_member_count: 3 }";
constexpr char kInFullTeam[] = "joined_team { team_id: 3 member_count: 3 max_member_count: 3 }";

} // namespace

TEST_F(OnlinePlayer, CanBeInvitedOrJoinedWhenBothAreFree) {
    EXPECT_EQ(Offer(kAlone), "Invite* 0") << "over the queue nothing can be done";
    Player().ChatData->Operation = true;
    EXPECT_EQ(Offer(kAlone), "Invite 2");
    EXPECT_EQ(Offer(kInTeam), "Join team 3");
    EXPECT_EQ(Offer(kInFullTeam), "In a team* 0");
    SavePanelPictures(stage, "Team-Online");

    // An invitation to somebody else, 9, leaves inviting open but closes joining; one to 5 himself
    // turns the text to "Invited".
    const auto somebody = FromText<Pb::PbPlayerProfile>("id: 9");
    Player().TeamData->AddInvilistId(somebody, 0);
    EXPECT_EQ(Offer(kAlone), "Invite 2");
    EXPECT_EQ(Offer(kInTeam), "Join team* 0");
    Player().TeamData->AddInvilistId(FromText<Pb::PbPlayerProfile>("id: 5"), 1);
    EXPECT_EQ(Offer(kAlone), "Invited* 0");
    Player().TeamData->RemoveAllInvilist();
    // An application of the player's own closes both ways.
    Player().TeamData->AddApplyId(somebody);
    EXPECT_EQ(Offer(kInTeam), "Join team* 0");
    EXPECT_EQ(Offer(kAlone), "Invite* 0");
}

TEST_F(OnlinePlayer, CanBeInvitedByTheLeaderWhileThereIsRoom) {
    Player().ChatData->Operation = true;
    // The member listed first leads. Further down 1001 comes second, and can no longer invite.
    Join("members { id: 1001 }");
    EXPECT_EQ(Offer(kAlone), "Invite 2");
    EXPECT_EQ(Offer(kInTeam), "Invite* 0");
    EXPECT_EQ(Offer(kInFullTeam), "In a team* 0");
    Join("members { id: 1001 } members { id: 2 } members { id: 3 }");
    EXPECT_EQ(Offer(kAlone), "Invite* 0");
    Player().TeamData->MemberLeave(3);
    EXPECT_EQ(Offer(kAlone), "Invite 2");
    // Somebody invited takes up a seat as well: two members and player 9 make three of three.
    Player().TeamData->AddInvilistId(FromText<Pb::PbPlayerProfile>("id: 9"), 0);
    EXPECT_EQ(Offer(kAlone), "Invite* 0");
    Join("members { id: 2 } members { id: 1001 }");
    EXPECT_EQ(Offer(kAlone), "Invite* 0");
    Join("members { id: 5 } members { id: 1001 }");
    EXPECT_EQ(Offer(kAlone), "In a team* 0");
}
