/*
 * Tests the screen of the player's own group: the members and what may be done with them, the
 * notices and applications, and leaving. Join sets up the group and the player's role, Open shows
 * the screen, and the tests then change the session data behind its back and post the event that
 * reports it. Several tests change the data between a tap and its confirmation, since menu and
 * question may be out of date by then. Requests aren't carried out here: the data changes only
 * when a test changes it.
 */
#include "ui/social/group/GroupScreen.h"

#include "data/config/ConfigManager.h"
#include "engine/ui/ScrollView.h"
#include "session/player/MessageParts.h"
#include "ui/social/friend/FriendIconController.h"
#include "ui/social/group/BaseNotice.h"

using Client::UI::ArmyGroup::BaseNotice;
using Client::UI::Friend::FriendIconController;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class OwnGroup : public GroupScreen {
protected:
    // Hides the Open of the base class under the same name, hence the qualified call.
    void Open() { GroupScreen::Open(MainTabMenu::GroupOperate, MenuType::GroupOperateUI); }
    Node Row(const std::string& name) {
        // Looks for the name shown in the row, not for an id, and gives null when no row shows it.
        for (const auto& row : Find("members")->GetAllInChildren<FriendIconController>())
            if (TextOf(row->GetObject()->Descendant("name")) == name) return row->GetObject();
        return nullptr;
    }
    // What can be done with a member.
    std::vector<std::string> Offers(const std::string& name) {
        Tap(Row(name));
        std::vector<std::string> offers;
        if (const Node buttons = Find("buttons"))
            for (const Node& button : buttons->Children())
                if (button->IsActive()) offers.push_back(button->Name());
        Tap("card"); // closes the menu, which may lie over the next row
        return offers;
    }
    void Tell(const std::string& notices, bool isNew = true) {
        const auto message = FromText<Pb::PbGroupNotices>(notices);
        // A single new notice is added to the list, while a whole list takes its place. Both are
        // followed by the same event, so the screen has to tell from the data what is new.
        if (isNew)
            Player().GroupData->AddGroupNotice(message);
        else
            Player().GroupData->SetGroupNotices(message);
        Post("FlushGroupNotice");
        stage.Step();
    }
    std::vector<Node> Lines() {
        std::vector<Node> lines;
        // Lines may remain from an earlier showing, so the inactive ones are left out.
        for (const auto& line : Find("content")->GetAllInChildren<BaseNotice>())
            if (line->GetObject()->IsActive()) lines.push_back(line->GetObject());
        return lines;
    }
};

constexpr const char* kApplication =
    "notices { id: 9 type: 3 status: 1 text: 'Let me in' created_at: 1 members { id: 5 name: 'Bo' } }";

} // namespace

TEST_F(OwnGroup, OffersWhatThePostAllows) {
    Join(Pb::Leader);
    Open();
    EXPECT_THAT(Offers("Ann"), ElementsAre("PlayerInfo"));
    // DeleteFriend is the button that demotes here. Leave, the removal, is offered only for M3,
    // who has the lowest post of the three.
    EXPECT_THAT(Offers("M1"), ElementsAre("PlayerInfo", "SendRequest", "Promote", "DeleteFriend"));
    EXPECT_THAT(Offers("M3"), ElementsAre("PlayerInfo", "SendRequest", "Promote", "Leave"));
    EXPECT_TRUE(IsShown("setting"));
    Join(Pb::DeputyLeader);
    Open();
    // M1 is a deputy like the player now, and nothing of the group is offered among equals.
    EXPECT_THAT(Offers("M1"), ElementsAre("PlayerInfo", "SendRequest"));
    EXPECT_THAT(Offers("M2"), ElementsAre("PlayerInfo", "SendRequest", "Promote", "DeleteFriend"));
    Join(Pb::Member);
    Open();
    EXPECT_THAT(Offers("M3"), ElementsAre("PlayerInfo", "SendRequest"));
    EXPECT_FALSE(IsShown("setting"));
    EXPECT_FALSE(IsShown("write"));
}

TEST_F(OwnGroup, FollowsThePlayersPostWhileItIsOpen) {
    Join(Pb::Member);
    Open();
    // Goes up from member to deputy and then down again, so the buttons have to appear and also
    // vanish while the screen stays open.
    for (const int role : {Pb::DeputyLeader, Pb::Senior}) {
        // The id 1001 is the player himself, so the message changes his own role and not that of
        // another member.
        Player().GroupData->NotifyMemberChanged(FromText<Pb::PbGroupMemberChanged>(Engine::Format(
            "type: 3 members {{ id: 1001 name: 'Ann' joined_group {{ group_id: 77 role: {0} }} }}", role)));
        Post("UpdateLinkedPlayers");
        EXPECT_EQ(IsShown("setting"), role == Pb::DeputyLeader);
        EXPECT_EQ(IsShown("write"), role == Pb::DeputyLeader);
        // The notices are asked for anew, with the applications or without them.
        EXPECT_THAT(requests.Take(), ElementsAre("Group.GetGroupNotices value: 0"));
    }
}

TEST_F(OwnGroup, AppointsAfterAQuestion) {
    const std::string appoint = "Group.AppointGroupMember type: ";
    Join(Pb::Leader);
    Open();
    // M2 has the role 2, so Promote asks for 1 and DeleteFriend for 3. The latter shows that the
    // promotion before it wasn't entered by the client itself, or M2 would go from 1 to 2.
    // Promoting M1 would reach 0, which hands over the lead and has its own question. The plain
    // text of the last request is made a std::string because the tuples in the list need one
    // common type.
    for (const auto& [member, button, question, request, tip] :
         {std::tuple("M1", "Promote", "Hand the post of Leader to M1?",
                     appoint + "11 group_id: 77 member_id: 2002 role: 0", "M1 now leads the army group."),
          std::tuple("M2", "Promote", "Make M2 Deputy?", appoint + "9 group_id: 77 member_id: 2003 role: 1",
                     "M2 is now Deputy."),
          std::tuple("M2", "DeleteFriend", "Make M2 Member?",
                     appoint + "10 group_id: 77 member_id: 2003 role: 3", "M2 is now Member."),
          std::tuple("M3", "Leave", "Remove M3 from the army group?",
                     std::string("Group.KickGroupMember value: 2004"),
                     "M3 was removed from the army group.")}) {
        Tap(Row(member));
        Tap(button);
        EXPECT_EQ(Question(), question);
        EXPECT_THAT(requests.Take(), IsEmpty());
        Confirm();
        EXPECT_THAT(requests.Take(), ElementsAre(request));
        EXPECT_EQ(Tip(), tip);
    }
}

// The question was about another post, or the member has left meanwhile.
TEST_F(OwnGroup, DoesNothingToWhomItCannotMeanAnyMore) {
    Join(Pb::Leader);
    Open();
    Tap(Row("M2"));
    Tap("Promote");
    Player().GroupData->ModifyPlayerRole(2003, Pb::DeputyLeader); // confirming would now give the lead away
    Confirm();
    Tap(Row("M3"));
    Tap("Leave");
    // The question about M3 is already open, so the confirmation has to check that he is still a
    // member.
    Player().GroupData->RemoveGroupPlayerInfo(2004);
    Confirm();
    Tap(Row("M1"));
    // Here he goes one step earlier, while only the menu is open, so the button itself has to
    // notice. The checks at the end cover all three cases.
    Player().GroupData->RemoveGroupPlayerInfo(2002);
    Tap("Promote");
    EXPECT_THAT(requests.Take(), IsEmpty());
    EXPECT_EQ(Tip(), "");
}

TEST_F(OwnGroup, WaitsForItsDetailsAlsoInTheNextGroup) {
    SignIn("player_data { info { joined_group { group_id: 78 role: 3 } } }");
    // Doesn't use Open, which would discard the request for the details that is expected here.
    menus.ChangeToMainTabMenu(MainTabMenu::GroupOperate, MenuType::GroupOperateUI);
    stage.Step(2);
    EXPECT_THAT(requests.Take(), ElementsAre("Group.GetGroupDetail value: 78"));
    EXPECT_EQ(Text("name"), "");

    Join(Pb::Member);
    Player().GroupData->QuitGroup();
    // Another group without details. What was known of group 77 must not pass for it, so the
    // details have to be asked for again.
    Player().Info()->mutable_joined_group()->set_group_id(79);
    menus.ChangeToMainTabMenu(MainTabMenu::GroupOperate, MenuType::GroupOperateUI);
    EXPECT_THAT(requests.Take(), testing::Contains("Group.GetGroupDetail value: 79"));
    Player().GroupData->SetPlayerGroupData(FromText<Pb::PbGroup>("info { id: 79 name: 'Bats' limit: 20 }"));
    Post("GetGroupDetailSuccess");
    EXPECT_EQ(TextOf(Find("card")->ChildByName("name")), "Bats");
    // The answer names no members, and still one is counted: the player himself.
    EXPECT_EQ(TextOf(Find("member")->ChildByName("label")), "Members 1/20");
}

TEST_F(OwnGroup, CountsNoticesUntilTheyWereSeen) {
    Join(Pb::Leader);
    // Starts from a known, empty list, so the dot later counts just the two notices that follow.
    Tell("", false);
    Open();
    EXPECT_FALSE(IsShown("dot"));
    Tell("notices { id: 8 type: 1 text: 'Tonight!' created_at: 2 members { id: 2002 name: 'M1' } }");
    Tell(kApplication);
    EXPECT_EQ(TextOf(Find("dot")->ChildByName("label")), "2");

    Tap("notice");
    // Looking at the list settles the plain notice but not the application, which waits for an
    // answer. Of 2 only 1 is left.
    EXPECT_EQ(TextOf(Find("dot")->ChildByName("label")), "1") << "somebody still wants to be let in";
    ASSERT_EQ(Lines().size(), 2u);
    EXPECT_TRUE(Shows(Lines()[0], "new")); // the marks of this showing stay
    EXPECT_TRUE(Shows(Lines()[0], "words"));
    EXPECT_FALSE(Shows(Lines()[0], "accept"));
    EXPECT_TRUE(Shows(Lines()[1], "accept"));
    EXPECT_EQ(TextOf(Lines()[1]->Descendant("request")), "Let me in");

    // What comes now is seen at once, and its line may be one that showed something else.
    Tell("notices { id: 10 type: 6 created_at: 3 members { id: 6 name: 'Cy<b>' } }");
    Tell("notices { id: 9 type: 3 status: 2 }"); // another officer has let him in
    // Three notices have come and two lines remain: 10 on top and 8 below it. Number 9 has status
    // 2 now and is gone, and with it the last reason for the dot.
    ASSERT_EQ(Lines().size(), 2u);
    EXPECT_EQ(TextOf(Lines()[0]->Descendant("said")),
              Engine::TextLayout::Escaped("Cy<b>") + " joined the army group.");
    EXPECT_FALSE(IsShown("dot"));
}

TEST_F(OwnGroup, ANoticeThatComesBehindAnotherPageIsNew) {
    Join(Pb::Member);
    std::string old;
    // Twenty notices make the list long enough to scroll. The number is both the id and the time,
    // so the order is clear.
    for (int i = 1; i <= 20; ++i)
        old += Engine::Format(
            "notices {{ id: {0} type: 1 text: 'Old' created_at: {0} members {{ id: 2002 }} }}", i);
    Tell(old, false);
    Open();
    Tap("notice");
    const auto list = Lines()[0]->GetInParents<Engine::ScrollView>();
    // 0 is the far end of the list, away from the newest notice, and 1 is the top.
    list->SetVerticalPosition(0); // he reads on
    stage.Step();
    menus.ChangeToMainTabMenu(MainTabMenu::Info, MenuType::MailUI);
    // The event reaches a screen that lies hidden behind the mail. It must not count the notice as
    // seen just because its list was open last.
    Tell("notices { id: 30 type: 1 text: 'Tonight!' created_at: 30 members { id: 2002 name: 'M1' } }");
    EXPECT_EQ(Player().GroupData->GetNewNoticeCount(), 1);
    Open();
    EXPECT_EQ(TextOf(Find("dot")->ChildByName("label")), "1");
    Tap("notice");
    stage.Step();
    EXPECT_NEAR(list->VerticalPosition(), 1, 1e-3f) << "where the new one stands";
}

TEST_F(OwnGroup, AnswersApplications) {
    Join(Pb::DeputyLeader);
    Tell(kApplication, false);
    Open();
    Tap("notice");
    const std::string request = "Group.HandleGroupApply group_id: 77 group_msg_id: 9 member_id: 5 result: ";
    Tap("accept");
    EXPECT_THAT(requests.Take(), ElementsAre(request + "true"));
    EXPECT_EQ(Tip(), "Bo is now in the army group.");
    Tap("refuse"); // the second tap of a double one
    EXPECT_THAT(requests.Take(), IsEmpty());
    // No answer was posted, so the application still stands there. After these steps the buttons
    // work again and the refusal is sent, which shows that only the quick second tap was
    // swallowed.
    stage.Step(15);
    Tap("refuse");
    EXPECT_THAT(requests.Take(), ElementsAre(request + "false"));
    EXPECT_EQ(Tip(), "You declined the application of Bo.");
    // The icon of the applicant opens the menu for player 5, though he is no member of the group.
    Tap(Lines().front()->Descendant("icon"));
    Tap("PlayerInfo");
    EXPECT_THAT(requests.Take(), ElementsAre("Player.GetPlayerProfile value: 5"));
}

TEST_F(OwnGroup, TellsEverybodySomethingOrNothing) {
    Join(Pb::DeputyLeader);
    Open();
    // The button lies on the screen, but the field and the send button lie on the overlay. What is
    // returned are the requests of this one attempt.
    const auto send = [&](const char* text) {
        Tap("write");
        stage.Type(stage.overlay->ActiveDescendant("input"), text);
        Tap(stage.overlay->ActiveDescendant("send"));
        return requests.Take();
    };
    EXPECT_THAT(send("  "), IsEmpty());
    EXPECT_EQ(Tip(), "Please enter a text.");
    EXPECT_THAT(send("Tonight!"), ElementsAre("Group.SendGroupNotice value: \"Tonight!\""));
}

TEST_F(OwnGroup, IsLeftByItsLeaderOnlyWhenNobodyElseIsThere) {
    Join(Pb::Leader);
    Open();
    Tap("exit");
    EXPECT_EQ(Tip(), "Hand over the lead before you leave.");
    // With the three others gone the leader is alone, and the same button now leads to the
    // question instead of the tip.
    for (const std::int64_t member : {2002, 2003, 2004})
        Player().GroupData->RemoveGroupPlayerInfo(member);
    Tap("exit");
    // Covers both taps on the button: neither the refused one nor the one that asks has sent
    // anything.
    EXPECT_THAT(requests.Take(), IsEmpty());
    Confirm();
    EXPECT_THAT(requests.Take(), ElementsAre("Group.QuitGroup value: 77"));
    EXPECT_EQ(Tip(), "You left the army group.");
}

TEST_F(OwnGroup, IsNotThereAnyMoreForWhoWasSentAwayMeanwhile) {
    Join(Pb::Member);
    Open();
    Tap("search");
    // This happens while he looks at the search, and no event reports it. Going back would lead to
    // the screen of a group he no longer has, so he has to end at the menu for those without one.
    Player().GroupData->QuitGroup();
    menus.Back(true);
    stage.Step(2);
    EXPECT_EQ(&menus.CurrentMenu(), &MenuType::GroupMainUI);
}
