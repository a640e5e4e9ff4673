/*
 * Checks the title of a tank: whose it is, how its cups and honour bar move to a new value, and
 * whom its parts call when pressed. The fixture puts the player into a team before it creates the
 * title, so that Member has somebody to hand over. Animation and presses work on the data that was
 * set before them.
 */
#include "engine/draw/Screen.h"
#include "engine/sound/Sounds.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "session/player/fixture/SignedIn.h"
#include "session/player/team/TeamData.h"
#include "ui/social/team/TankTitleController.h"

using namespace Client::UI::Team;
using Engine::Object;
using Engine::Ref;
using testing::ElementsAre;

namespace {

class TankTitle : public SignedIn {
protected:
    TankTitle() {
        // Bo is listed first and is ready, the player 1001 comes second and is not; the checks of
        // leader, member and state rest on this.
        Player().TeamData->JoinedTeam(
            FromText<Pb::PbTeam>("id: 8 members { id: 2 name: 'Bo' is_ready: true } members { id: 1001 }"));
        title = TankTitleController::CreateTankTitle(stage.canvas);
        panel = title->GetObject();
    }

    Ptr<Pb::PbTeamMember> Member(std::int64_t id) { return Player().TeamData->GetPbTeamMember(id); }
    float Progress() { return panel->Descendant("fill")->Get<Engine::Image>()->Fill(); }
    // Empty when the post is hidden, otherwise the name of its sprite, such as "leader".
    std::string Post() {
        return Shows("post") ? panel->Descendant("post")->Get<Engine::Image>()->GetSprite()->name : "";
    }
    void Picture(const char* name) {
        Engine::Screen& screen = stage.world.Part<Engine::Screen>();
        // The picture is taken at about half the width and height. The larger size is put back
        // afterwards, with a frame to take it in, so that later steps do not run at the small one.
        screen.SetSize(1218, 685);
        stage.Step();
        screen.SavePicture(PanelPicture(name));
        screen.SetSize(2435, 1370);
        stage.Step();
    }

    Ref<TankTitleController> title;
};

} // namespace

TEST_F(TankTitle, TellsWhoseTankItIs) {
    title->SetDataWithoutPlayerName(2502, 120, 3);
    EXPECT_EQ(Text("name"), tables.GetLocalization(tables.GetTank(2502)->GetI18NName(3)));
    EXPECT_EQ(Text("cups"), "120");
    EXPECT_EQ(Post(), "");
    EXPECT_FALSE(Shows("state"));
    EXPECT_FALSE(Shows("head"));

    title->SetDataWithoutPlayerName(2502, 120, 3, Member(2));
    EXPECT_EQ(Post(), "leader");
    EXPECT_EQ(Text("stateText"), "<color=#75f560>Ready</color>");
    Picture("Team-TankTitle-ready");
    title->SetDataWithoutPlayerName(2502, 120, 3, Member(1001));
    EXPECT_EQ(Post(), "member");
    EXPECT_FALSE(Shows("state"));

    title->SetDataWithPlayerName(*FromText<Pb::PbEquipedTank>("tank_id: 2000 level: 12 cups: 980"),
                                 *Member(2), 0, nullptr);
    EXPECT_EQ(Text("player"), "Bo");
    EXPECT_TRUE(Shows("head"));
    Picture("Team-TankTitle-member");

    // A tank that the tables lack changes nothing.
    title->SetDataWithoutPlayerName(77, 1, 1);
    EXPECT_EQ(Text("cups"), "980");
    EXPECT_TRUE(stage.log.Contains("查找不到tank数据：77"));
}

TEST_F(TankTitle, CountsOnToNewCupsAndRaisesTheHonour) {
    const std::int32_t next = tables.GetTankHonorRankCups(3); // where rank 3 begins
    // Halfway through rank 3: were it to begin at 500 and rank 4 at 700, this would give 600,
    // clear of both ends.
    const std::int32_t within = next + (tables.GetTankHonorRankCups(4) - next) / 2;
    ASSERT_EQ(tables.GetTankHonorRank(next - 1), 2);
    title->SetDataWithoutPlayerName(2000, next - 1, 5);
    ASSERT_EQ(Text("honor"), "2");
    title->SetTankAnim(within);
    // The steps add up: after 6 the bar is still filling in rank 2, after 9 it is in rank 3, and
    // after 19 it has come to rest.
    stage.Step(6);
    EXPECT_EQ(Text("honor"), "2");
    EXPECT_GT(Progress(), tables.GetHonorProcess(next - 1));
    stage.Step(3);
    EXPECT_EQ(Text("honor"), "3");
    EXPECT_LT(Progress(), 0.5f); // it has begun anew
    stage.Step(10);
    EXPECT_EQ(Text("cups"), std::to_string(within));
    EXPECT_FLOAT_EQ(Progress(), tables.GetHonorProcess(within));

    title->SetTankAnim(next); // back within the same rank: straight there
    stage.Step(16);
    EXPECT_EQ(Text("honor"), "3");
    EXPECT_FLOAT_EQ(Progress(), tables.GetHonorProcess(next));

    title->SetTankAnim(next - 1); // a defeat
    stage.Step(16);
    EXPECT_EQ(Text("honor"), "2");
    EXPECT_FLOAT_EQ(Progress(), tables.GetHonorProcess(next - 1));
}

TEST_F(TankTitle, PressesReachWhoSetItUp) {
    std::vector<std::string> calls;
    title->RegestTankTitleClickEvent([&] { calls.push_back("honour"); }, [&] { calls.push_back("quality"); });
    title->SetDataWithPlayerName(*FromText<Pb::PbEquipedTank>("tank_id: 2000 level: 1"), *Member(2), 1,
                                 [&](std::int64_t player, const Engine::Vector3& place) {
                                     calls.push_back("player " + std::to_string(player));
                                     EXPECT_EQ(place, panel->Position());
                                 });
    stage.Step();
    for (const char* const part : {"medal", "frame", "name"})
        stage.Tap(panel->Descendant(part));
    // Three taps make five calls. The medal and the frame tell the player's callback first and
    // then their own; the name tells the player's alone.
    EXPECT_THAT(calls, ElementsAre("player 2", "honour", "player 2", "quality", "player 2"));
    title->SetDataWithoutPlayerName(2000, 0, 1); // takes the callback away
    stage.Tap(panel->Descendant("medal"));
    // One more than the five before: the medal still reports the honour, but no player.
    EXPECT_EQ(calls.size(), 6u);
}
