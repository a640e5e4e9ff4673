/*
 * Shows the card of any player and checks what it makes of his profile: rank, results by mode,
 * tanks, crew and group. Show() builds a profile from text and refreshes one panel that stays
 * open, so a second call also tests that nothing of the person before is left. Another test
 * follows the tap on the group, which leads to a profile request or to the player's own group
 * page.
 */
#include "engine/core/Format.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "fixtures/EmptyHall.h"
#include "fixtures/PanelPictures.h"
#include "session/player/fixture/Requests.h"
#include "session/player/fixture/SignedIn.h"
#include "ui/framework/MainUIMenuManager.h"
#include "ui/framework/MenuBaseController.h"
#include "ui/hall/crew/CrewIconController.h"
#include "ui/tanks/TankCardItemController.h"

using namespace Client::UI;
using Engine::Object;
using Engine::Ref;
using testing::ElementsAre;

namespace {

class PlayerCard : public SignedIn {
protected:
    // The first text goes inside the player's info, next to id 5, and the second beside basic_info
    // in the profile. The panel is opened once and then just refreshed.
    void Show(const std::string& info, const std::string& more = "") {
        if (!panel) panel = stage.Open("UI/Friend/PlayerInfoUI");
        Arguments args{FromText<Pb::PlayerProfile>("basic_info { info { id: 5 " + info +
                                                   " } most_cups: 640 " + "created_at: 1700000000000 } " +
                                                   more)};
        panel->Get<MenuBaseController>()->Refresh(args);
        stage.Step();
    }
    // Cards kept hidden for later use don't count; each active one adds 1.
    std::size_t CountTanks() {
        std::size_t count = 0;
        for (const auto& card : panel->GetAllInChildren<Garage::TankCardItemController>())
            count += card->GetObject()->IsActiveInScene();
        return count;
    }
    static std::string Tanks(std::initializer_list<int> ids) {
        std::string text;
        // The doubled braces become single ones in Format, and the number goes in for {0}.
        for (const int id : ids)
            text += Engine::Format("tanks {{ prototype_id: {0} level: 3 cups: 120 }} ", id);
        return text;
    }
};

} // namespace

TEST_F(PlayerCard, TellsOfAnybody) {
    // Tank 77 and crew 1 are there to be passed over: six tanks are given and five cards expected.
    Show("name: 'SergeantX' experience: 1200 cups: 150 joined_group { group_id: 8 group_name: '<b>Owls</b>' "
         "role: 1 }",
         Tanks({2000, 2101, 2502, 2003, 2201, 77}) +
             "crews { prototype_id: 70101 level: 2 } crews { prototype_id: 1 }"
             "statistics { mode_battle_data { mode_id: 1 win: 4 } mode_battle_data { mode_id: 3 mvp: 2 win: "
             "9 }"
             "mode_battle_data { mode_id: 6 win: 1 battle_id: 603 } }");
    EXPECT_EQ(Text("name"), "sergeantx");
    // 150 cups are 50 above the 100 where the rank begins, out of 300 - 100 = 200, and 50 / 200
    // gives the slider its 0.25.
    EXPECT_EQ(Text("rankCups"), "50/200"); // between 100 and 300
    EXPECT_FLOAT_EQ(panel->Descendant("way")->Get<Engine::Slider>()->GetValue(), 0.25f);
    EXPECT_EQ(Text("groupName"), "<b>Owls</b>");
    const auto result = [&](const char* mode) {
        return panel->Descendant(mode)->Descendant("number")->Get<Engine::Text>()->GetText();
    };
    // A mode missing from the statistics reads "0", as hunt does. Storm shows the 2 of its mvp,
    // not its 9 wins, while base and boss show wins.
    EXPECT_THAT(
        (std::vector{result("most"), result("base"), result("hunt"), result("storm"), result("boss")}),
        ElementsAre("640", "4", "0", "2", "1"));
    EXPECT_EQ(Text("difficulty"), "Hard");
    EXPECT_EQ(CountTanks(), 5u);
    SavePanelPictures(stage, "Friend-Card");
    stage.Tap(panel->Descendant("crew"));
    stage.Step();
    EXPECT_TRUE(panel->Descendant("crewPage")->IsActive());
    EXPECT_TRUE(panel->Descendant("crews")->GetInChildren<Crew::CrewIconController>());
    SavePanelPictures(stage, "Friend-Card-crew");
    // Taken while the crew's page is open and copied before the panel shows somebody else, so that
    // it can restore both the person and the page.
    Arguments back = *panel->Get<MenuBaseController>()->WayBack(); // from the card of his group

    // The same panel for somebody else.
    Show("name: 'B' cups: 99999", Tanks({2000}));
    EXPECT_EQ(Text("rankCups"), "Top level");
    EXPECT_EQ(CountTanks(), 1u);
    EXPECT_EQ(result("base"), "0");
    EXPECT_TRUE(panel->Descendant("noGroup")->IsActive());
    EXPECT_FALSE(panel->Descendant("crewPage")->IsActive());
    // A refresh without arguments has to leave the card as it is.
    Arguments none;
    panel->Get<MenuBaseController>()->Refresh(none);
    EXPECT_EQ(Text("name"), "b");

    panel->Get<MenuBaseController>()->Refresh(back);
    EXPECT_EQ(Text("name"), "sergeantx");
    EXPECT_TRUE(panel->Descendant("crewPage")->IsActive());
}

TEST_F(PlayerCard, LeadsToTheArmyGroup) {
    Requests requests;
    const EmptyHall hall(stage);
    // The hall's main part is hidden so that it doesn't lie in the way of the card.
    hall.main->SetActive(false);
    // The player's own group is 7. The card with group 8 therefore asks for a profile, and the one
    // with 7 opens his own group's menu.
    Player().Info()->mutable_joined_group()->set_group_id(7);
    Show("joined_group { group_id: 8 }");
    stage.Tap(panel->Descendant("group"));
    EXPECT_THAT(requests.Take(), ElementsAre("Group.GetGroupProfile value: 8"));
    Show("joined_group { group_id: 7 }");
    stage.Tap(panel->Descendant("group"));
    EXPECT_EQ(&MainUIMenuManager::Instance().CurrentMenu(), &MenuType::GroupOperateUI);
}
