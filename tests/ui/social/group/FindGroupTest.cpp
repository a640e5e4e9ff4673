/*
 * Tests how a player without a group finds one: the recommended groups, the search by name, a
 * group's card with its button, and the way to his own group once he is let in. The server's part
 * is played by posting an event with parsed records, after which the test reads the rows, labels
 * and tips. Opening a menu through Open discards the requests made by the opening, so the
 * comparisons see only what the player did afterwards.
 */
#include "ui/social/group/GroupScreen.h"

#include "engine/ui/TextInput.h"
#include "session/service/OnlineManager.h"
#include "ui/social/group/GroupIconController.h"

using Client::UI::ArmyGroup::GroupIconController;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class FindGroup : public GroupScreen {
protected:
    // An empty text makes a message without groups, which is the answer of a server that found
    // none.
    void Answer(const char* event, const std::string& groups) {
        NotificationCenter::DefaultCenter().PostNotification(event, FromText<Pb::PbGroupAbstracts>(groups));
        stage.Step();
    }
    std::vector<std::string> Names() {
        std::vector<std::string> names;
        // Rows that aren't active are left out, so it doesn't matter whether a shorter answer
        // removes the spare rows or hides them.
        for (const auto& row : stage.canvas->GetAllInChildren<GroupIconController>())
            if (row->GetObject()->IsActiveInScene())
                names.push_back(TextOf(row->GetObject()->Descendant("name")));
        return names;
    }
    // The given fields become part of the group's info. With none of them the button says "Join",
    // status 1 makes it "Apply", and status 2 takes it away.
    void ShowCard(const std::string& info) {
        const auto profile = FromText<Pb::PbGroupProfile>(
            "info { id: 8 name: 'Owls' badge_id: 120001 " + info +
            " } members { id: 5 name: 'Low' cups: 3 } members { id: 6 name: 'High' cups: 9 }");
        Open(MainTabMenu::GroupInfoUI, MenuType::GroupInfoUI, {profile});
    }
    std::string Label() { return TextOf(Find("enter")->ChildByName("label")); }
    void Apply() {
        Tap("enter");
        // The question with the send button lies on the overlay, where Find, which searches the
        // canvas, would not see it.
        Tap(stage.overlay->ActiveDescendant("send"));
    }
};

} // namespace

TEST_F(FindGroup, AmongThoseThatTakeMembers) {
    Open(MainTabMenu::GroupMain, MenuType::GroupMainUI);
    Answer("GetGroupRemommond", "");
    EXPECT_TRUE(IsShown("empty"));
    // The rows shorten a text after 80 characters, and show dots even when it ends there.
    const std::string about(80, 'x');
    Answer("GetGroupRemommond",
           "groups { id: 8 name: 'B' detail: '" + about + "' } groups { id: 9 name: 'A' detail: 'Owls' }");
    EXPECT_FALSE(IsShown("empty"));
    EXPECT_THAT(Names(), ElementsAre("B", "A"));
    EXPECT_EQ(Text("about"), about + "...");
    Tap("name");
    Tap("flush");
    // The rows keep the order of the answer, B before A. The tap on "name" therefore reached the
    // first row, which is group 8.
    EXPECT_THAT(requests.Take(), ElementsAre("Group.GetGroupProfile value: 8", "Group.GetRecommendGroups"));
}

// The screen has just been made.
TEST_F(FindGroup, AlsoWhenTheyAreToldBeforeItsFirstFrame) {
    // Open isn't used here, because it lets two frames pass and the answer would then come too
    // late for this case.
    menus.ChangeToMainTabMenu(MainTabMenu::GroupMain, MenuType::GroupMainUI);
    Answer("GetGroupRemommond", "groups { id: 8 name: 'Owls' }");
    EXPECT_THAT(Names(), ElementsAre("Owls"));
}

TEST_F(FindGroup, ByNameTheShortestFirst) {
    Open(MainTabMenu::SearchGroupUI, MenuType::SearchGroupUI);
    Tap("search");
    // Nothing has been typed yet, so the tap must not send an empty name.
    EXPECT_THAT(requests.Take(), IsEmpty());
    stage.Type(Find("field"), "ow");
    EXPECT_FALSE(Find("search")->Get<Engine::Image>()->IsGrey());
    Tap("search");
    EXPECT_THAT(requests.Take(), ElementsAre("Group.SeachGroupByName value: \"ow\""));
    Answer("SearchGroup", "groups { name: 'Owls' } groups { name: '夜猫子' } groups { name: 'Ow' }");
    // The last name has three characters against the four of "Owls" and still comes behind it.
    // Length is thus not the number of characters: the name has nine bytes in UTF-8, or a width of
    // six if each character counts two.
    EXPECT_THAT(Names(), ElementsAre("Ow", "Owls", "夜猫子"));
    Answer("SearchGroup", "");
    EXPECT_EQ(Tip(), "No army group found.");
    EXPECT_TRUE(IsShown("empty"));
}

TEST_F(FindGroup, AndApplyWithAWord) {
    SignIn("player_data { info { cups: 100 } }");
    // The player has 100 cups. Asked for 101 he is turned away with a tip, and asked for exactly
    // 100 further down he may apply.
    ShowCard("status: 1 member_cups: 101");
    Tap("enter");
    EXPECT_EQ(Tip(), "You need more cups for this army group.");
    ShowCard("status: 2");
    EXPECT_FALSE(IsShown("enter"));
    ShowCard("status: 1 member_cups: 100");
    EXPECT_EQ(Label(), "Apply");
    Apply();
    // Requests are written in the text format of protobuf, which escapes the apostrophe.
    EXPECT_THAT(
        requests.Take(),
        ElementsAre("Group.ApplyJoinGroup group_id: 8 detail: \"I\\'d like to join your army group.\""));
    EXPECT_EQ(Label(), "Applied");
    EXPECT_TRUE(Find("enter")->Get<Engine::Image>()->IsGrey());
    Tap("enter");
    EXPECT_THAT(requests.Take(), IsEmpty());
    // The application is removed before the event is posted, since the open card reads its label
    // anew when it is told.
    Player().GroupData->RemoveGroupApplyId(8);
    Post("GroupApplyRefused");
    EXPECT_EQ(Label(), "Apply");
    ShowCard("");
    EXPECT_EQ(Label(), "Join");
}

TEST_F(FindGroup, IsntToldOfAnApplicationThatWasNeverSent) {
    ShowCard("");
    // From here on the application doesn't get out, though the dialog works as usual. Neither the
    // label nor the session may then claim that he applied, and any tip but the one of success
    // will do.
    OnlineManager::Clear();
    SignIn("");
    Apply();
    EXPECT_EQ(Label(), "Join");
    EXPECT_FALSE(Player().GroupData->CheckIsEnterGroup(8));
    EXPECT_NE(Tip(), "You joined the army group.");
}

TEST_F(FindGroup, LeadsOnOnceTheyHaveLetHimIn) {
    for (const bool looksAtCard : {true, false}) {
        SignIn("");
        Open(MainTabMenu::GroupMain, MenuType::GroupMainUI);
        if (looksAtCard) ShowCard("");
        Join(Pb::Member);
        Post("GetGroupDetailSuccess");
        // Menus are compared by address: a menu type is one particular object, not a value.
        EXPECT_EQ(&menus.CurrentMenu(), &MenuType::GroupOperateUI) << looksAtCard;
    }
}

TEST_F(FindGroup, LeadsOnAlsoWhenTheyLetHimInWhileHeLooksAtHisFriends) {
    // Pointers, so that the pairs refer to the menu objects themselves. Copies would have other
    // addresses and fail the comparisons below.
    for (const auto& [group, tab] : {std::pair(&MainTabMenu::GroupMain, &MenuType::GroupMainUI),
                                     std::pair(&MainTabMenu::CreateGroup, &MenuType::CreateGroupUI)}) {
        SignIn("");
        Open(*group, *tab);
        menus.ChangeToTab(*group, MenuType::FriendUI);
        Join(Pb::Member);
        Post("GetGroupDetailSuccess");
        // He isn't torn away from his friends. The change to his own group waits until he returns
        // to the tab.
        EXPECT_EQ(&menus.CurrentMenu(), &MenuType::FriendUI);
        menus.ChangeToTab(*group, *tab);
        stage.Step(2);
        EXPECT_EQ(&menus.CurrentMenu(), &MenuType::GroupOperateUI) << tab->ToString();
    }
}
