// The chat window: its tabs, what it sends, and what it offers about players.

#include "data/records/items/ItemIds.h"
#include "engine/core/Preferences.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/TextInput.h"
#include "fixtures/PanelPictures.h"
#include "session/player/LinkedPlayerMgr.h"
#include "session/player/group/GroupData.h"
#include "session/player/team/TeamData.h"
#include "session/service/callbacks/TeamCallback.h"
#include "ui/social/chat/fixture/ChatStage.h"
#include "ui/social/friend/OperationUIController.h"

using namespace Client::UI::Chat;
using Assets::Scripts::Service::Callbacks::TeamCallback;
using Client::UI::Friend::OperationUIController;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Plays the chat window as a player would, by taps and typing, and checks the texts it shows, the
// tips it gives and the requests that leave it. Each test gets a fresh fixture on top of
// ChatStage: it enters, fills in group, team or lines with calls such as Gather and Hear, opens a
// tab and then acts on it. Order matters, because a line is refused for lack of a connection
// unless a Requests object exists when it is sent. After new lines or a scroll, many tests step
// the stage before they look at the result.
class ChatWindow : public ChatStage {
protected:
    std::string Typed(const char* tab) { return In(tab, "input")->Get<Engine::TextInput>()->GetText(); }
    // The text is typed before the tap and isn't taken back if the tap is refused, so a test can
    // read with Typed what a refused line leaves in the field.
    void Say(const char* tab, const char* text) {
        stage.Type(In(tab, "input"), text);
        stage.Tap(In(tab, "send"));
    }
    // Members of the group with their roles.
    void Gather(const std::vector<std::pair<int, int>>& members) {
        // Builds a whole new group on each call, so a test can call it again to bring back members
        // who were removed. Names follow from the ids: member 7 is called P7, which is the name
        // that the tip about a removed member repeats. In the roles a smaller number stands
        // higher, and 0 may remove a member with role 1.
        const auto group = MakePtr<Pb::PbGroup>();
        for (const auto& [id, role] : members) {
            Pb::PlayerInfo& member = *group->add_members();
            member.set_id(id);
            member.set_name("P" + std::to_string(id));
            member.mutable_joined_group()->set_group_id(9);
            member.mutable_joined_group()->set_role(role);
        }
        Player().GroupData->SetPlayerGroupData(group);
    }
    // Gives the labels in the order in which the buttons stand, without those that are switched
    // off. A closed menu gives an empty list, so IsEmpty serves as the check that no menu is open.
    std::vector<std::string> MenuTexts() {
        std::vector<std::string> texts;
        if (!OperationUIController::CheckUIActive()) return texts;
        for (const auto& button : stage.canvas->Descendant("buttons")->Children())
            if (button->IsActive()) texts.push_back(TextOf(button->Descendant("label")));
        return texts;
    }
    // Taps the first visible text that equals the given one, so two visible lines with the same
    // words can't be told apart. FAIL ends only this helper: the test goes on after it, and later
    // checks may fail as a consequence.
    void TapLine(const char* tab, const std::string& text) {
        for (const auto& words : Find(tab)->GetAllInChildren<Engine::Text>())
            if (words->GetText() == text && words->GetObject()->IsActiveInScene())
                return stage.Tap(words->GetObject());
        FAIL() << text;
    }
};

} // namespace

TEST_F(ChatWindow, ALineToEverybodyCostsATrumpet) {
    Enter();
    Open(ChatBtnType::WorldChat);
    Requests requests;
    // There is neither a trumpet nor a text yet, and the tip speaks of the trumpet: that is
    // checked first.
    stage.Tap(Find("worldSend"));
    EXPECT_EQ(Tip(), "You have no trumpets.");
    Own(ItemId::Trumpet, 1);
    Open(ChatBtnType::WorldChat);
    EXPECT_EQ(TextOf(Find("trumpets")), "1/1");
    // Blanks alone count as no text, even now that the trumpet is there.
    stage.Type(Find("worldInput"), "  ");
    stage.Tap(Find("worldSend"));
    EXPECT_EQ(Tip(), "Please enter a text.");
    stage.Type(Find("worldInput"), "Hi ");
    stage.Tap(Find("worldSend"));

    const std::vector<std::string> sent = requests.Take();
    // The recorder has been running since before the two refused taps, so a single request also
    // proves that those sent nothing.
    ASSERT_EQ(sent.size(), 1u);
    const std::string name = "Chat.SendMessage ";
    ASSERT_TRUE(sent[0].starts_with(name));
    // The recorded text is read back into a message and serialized again, so the comparison covers
    // the whole message and not just chosen fields. A new field that is filled in will change this
    // string.
    EXPECT_EQ(Protobuf::SerializeToHexString(*FromText<Pb::TextMessage>(sent[0].substr(name.size()))),
              "08001204080210001"
              "8E9072212"
              "08E9071203416E6E180520B009280030D402"
              "280032040A02486938004000");
    // For this tab the field is looked at only after the answer has come. The group and team tabs
    // below are expected to empty theirs at the tap.
    Player().ChatData->SendMessageSuccess(MakePtr<Pb::TextMessages>());
    EXPECT_EQ(Find("worldInput")->Get<Engine::TextInput>()->GetText(), "");
}

TEST_F(ChatWindow, LinesOfGroupAndTeamAreSentWithAPauseAndKeptWhileThereIsNoConnection) {
    for (const auto& [tab, name, channel] :
         {std::tuple(ChatBtnType::GroupChat, "group", "channel { channel: 4 channel_key: 9 }"),
          std::tuple(ChatBtnType::TeamChat, "team", "channel { channel: 5 channel_key: 8 }")}) {
        // Both tabs go through the same steps. The recorder is created inside the loop, so the
        // second round starts without a connection again.
        EnterGroupAndTeam();
        Gather({{1001, 3}});
        Open(tab);
        Say(name, "Hello there ");
        EXPECT_EQ(Tip(), "No connection. Please try again.");
        // The refused line stays as it was typed, with the blank at its end.
        EXPECT_EQ(Typed(name), "Hello there ");

        Requests requests;
        stage.Tap(In(name, "send")); // at once: there was no pause
        EXPECT_EQ(Typed(name), "");
        EXPECT_EQ(TextOf(In(name, "send")->Descendant("label")), "3 s");
        EXPECT_TRUE(In(name, "send")->Get<Engine::Image>()->IsGrey());
        // This tap falls into the pause of 3 s. The text stays in the field and isn't queued,
        // which the single request below confirms.
        Say(name, "Too early");
        // The answer belongs to the line before. If it emptied the field, it would wipe out what
        // was typed since.
        Player().ChatData->SendMessageSuccess(MakePtr<Pb::TextMessages>());
        EXPECT_EQ(Typed(name), "Too early"); // typed while the answer was on its way
        const std::vector<std::string> sent = requests.Take();
        ASSERT_EQ(sent.size(), 1u);
        EXPECT_THAT(sent[0], testing::HasSubstr(channel));
        // The escaped quote directly after the last letter shows that the blank at the end was cut
        // off before sending.
        EXPECT_THAT(sent[0], testing::HasSubstr("Hello there\""));
        // Long enough for the 3 s to run out. The button then has its label back, and the next tap
        // sends the waiting text without typing it again.
        stage.Step(95);
        EXPECT_EQ(TextOf(In(name, "send")->Descendant("label")), "Send");
        stage.Tap(In(name, "send"));
        EXPECT_EQ(requests.Take().size(), 1u);
        // The tap before has just started another pause, and still the tip is about the empty
        // text: that check doesn't wait for the pause to end.
        Say(name, "  ");
        EXPECT_EQ(Tip(), "Please enter a text.");
    }
}

TEST_F(ChatWindow, ShowsTheWayInToThoseWithoutGroupTeamOrFriends) {
    Enter();
    // The name of the panel also becomes part of the picture's name, such as Chat-noGroup.
    for (const auto& [tab, shown] :
         {std::pair(ChatBtnType::GroupChat, "noGroup"), std::pair(ChatBtnType::TeamChat, "noTeam"),
          std::pair(ChatBtnType::OnLinePlayer, "nobody")}) {
        Open(tab);
        EXPECT_TRUE(Shows(shown));
        SavePanelPictures(stage, std::string("Chat-") + shown);
    }
    Open(ChatBtnType::TeamChat);
    stage.Tap(In("noTeam", "button"));
    EXPECT_TRUE(Shows("nobody")); // there is nobody whom he could ask
    EXPECT_TRUE(ChatUIController::isOpen);
    Open(ChatBtnType::GroupChat);
    // This button leaves the chat for the group's menu, while the one for teams stays inside the
    // window and only changes the tab.
    stage.Tap(In("noGroup", "button"));
    EXPECT_FALSE(ChatUIController::isOpen);
    // Compares addresses, so it has to be the very same menu object and not just an equal one.
    EXPECT_EQ(&menus.CurrentMenu(), &MenuType::GroupMainUI);
}

TEST_F(ChatWindow, MarksLinesReadThatItShowsAndForgetsThoseOfAGroupThatIsLeft) {
    EnterGroupAndTeam();
    Gather({{1001, 3}});
    // Heard before the window is opened, so the line has to wait as unread and show up in the
    // label of the tab.
    Hear({Line(ChannelKind::Group, 5, "old", 10)});
    EXPECT_EQ(Player().ChatData->GetGroupNotRead().size(), 1u);
    Open(ChatBtnType::TeamChat);
    EXPECT_EQ(TextOf(Find("Group")->Descendant("label")), "1");
    // One line for the open tab and one for a tab behind it: the first is read as soon as it is
    // shown, the second isn't.
    Hear({Line(ChannelKind::Team, 5, "go", 20), Line(ChannelKind::Group, 5, "new", 30)});
    stage.Step(2);
    EXPECT_FALSE(Find("Team")->Descendant("dot")->IsActive());
    EXPECT_THAT(Shown("team"), ElementsAre("go"));
    // Two lines wait, \"old\" and \"new\", but both come from player 5 and count as one.
    EXPECT_EQ(Player().ChatData->GroupNotReadNum(), 1) << "both by one writer";
    stage.Tap(Find("Group"));
    stage.Step(2);
    EXPECT_FALSE(Find("Group")->Descendant("dot")->IsActive());

    // A list that has become empty is shown so.
    Player().ChatData->ClearGroupData();
    Open(ChatBtnType::GroupChat);
    EXPECT_THAT(Shown("group"), IsEmpty());

    stage.Tap(Find("close"));
    Hear({Line(ChannelKind::Group, 5, "unseen", 40)});
    // The window is closed here. The notification may refresh it, but mustn't mark a line as read
    // that nobody has seen.
    NotificationCenter::DefaultCenter().PostNotification("GetGroupDetailSuccess"); // on the group's screen
    EXPECT_EQ(Player().ChatData->GetGroupNotRead().size(), 1u);
}

// Three talk, and what one of them says in a row is one long line.
TEST_F(ChatWindow, FollowsNewLinesOnlyAtTheEnd) {
    EnterGroupAndTeam();
    Gather({{1001, 3}});
    for (const auto& [tab, name, channel] :
         {std::tuple("Group", "group", ChannelKind::Group), std::tuple("Team", "team", ChannelKind::Team)}) {
        SCOPED_TRACE(name);
        std::int64_t time = 0;
        // Numbers the lines by their time, so the text of the newest one is known: it is the
        // current value of time.
        const auto say = [&, channel = channel](int sender, int rows = 1) {
            for (int row = 0; row < rows; ++row) {
                ++time;
                Hear({Line(channel, sender, std::to_string(time), time)});
                stage.Step(2);
            }
        };
        // Turns of one line each, except the fourth with five in a row: 6 * 3 + 3 * 5 = 33 lines,
        // in 21 changes of speaker.
        for (int turn = 0; turn < 7; ++turn)
            for (const int sender : {5, 6, 1001})
                say(sender, turn == 3 ? 5 : 1);
        // Goes by way of another tab, so that the tab under test is opened anew with all its lines
        // present.
        Open(ChatBtnType::WorldChat);
        stage.Tap(Find(tab));
        const auto scroll = In(name, "lines")->Get<Engine::ScrollView>();
        // The scroll position is a share of the height and shifts when lines are added below. The
        // offset of the content doesn't, so it tells whether the reader was moved. For the share,
        // 0 is the end.
        const auto place = [&] { return scroll->Content()->AnchoredPosition().y; };
        const auto isAtEnd = [&] { return std::abs(scroll->VerticalPosition()) < 0.001f; };
        EXPECT_TRUE(isAtEnd());
        for (const int sender : {5, 1001}) {
            say(sender, 30); // higher than the view
            EXPECT_TRUE(isAtEnd()) << sender;
            // Lines in a row are joined by line breaks. After 33 lines, player 5 adds 34 to 63, so
            // the last cell has to end with a break and 63.
            EXPECT_THAT(Shown(name).back(), testing::EndsWith("\n" + std::to_string(time)));
        }

        scroll->SetVerticalPosition(0.5f);
        stage.Step(2);
        const float before = place();
        // The newest line of this tab is the player's own. News from another channel mustn't be
        // taken for a new own line, which would lead to the end.
        Hear({Line(ChannelKind::World, 5, "Hi", 10'000)}); // while the last line is his own
        stage.Step(2);
        say(5, 20);
        say(6);
        EXPECT_EQ(place(), before);
        EXPECT_TRUE(In(name, "end")->IsActive());
        // His own line leads back to the end even from the middle, unlike those of others.
        say(1001);
        EXPECT_TRUE(isAtEnd());

        scroll->SetVerticalPosition(0.5f);
        stage.Step(2);
        // Leaves while the list stands in the middle and lets a line arrive meanwhile. The old
        // place mustn't come back with the tab.
        stage.Tap(Find("World"));
        say(5);
        stage.Tap(Find(tab));
        stage.Step(2);
        EXPECT_TRUE(isAtEnd()) << "a tab begins with its newest lines";
    }
}

TEST_F(ChatWindow, FollowsThePlayerIntoGroupAndTeamAndOutOfThem) {
    EnterGroupAndTeam();
    TeamCallback team;
    team.Reset(nullptr, nullptr, nullptr);
    const auto join = [&] {
        Player().TeamData->JoinedTeam(
            FromText<Pb::PbTeam>("id: 8 max_member_count: 3 members { id: 1001 } members { id: 2 }"));
    };
    join();
    Open(ChatBtnType::TeamChat);
    stage.Type(In("team", "input"), "I am ty");
    // The same team arrives a second time. Setting up the tab again mustn't empty the field.
    join(); // after a cut it is asked for again
    EXPECT_EQ(Typed("team"), "I am ty");
    team.NotifyTeamDismissed(nullptr);
    EXPECT_TRUE(Shows("noTeam"));
    EXPECT_FALSE(In("team", "input")->IsActiveInScene());
    join();
    EXPECT_FALSE(Shows("noTeam"));
    EXPECT_TRUE(In("team", "input")->IsActiveInScene());

    Open(ChatBtnType::GroupChat);
    Player().GroupData->QuitGroup();
    EXPECT_TRUE(Shows("noGroup"));
    // The player's own record names the group and the members are filled in before the
    // notification goes out, so both are in place when the window looks.
    Player().Info()->mutable_joined_group()->set_group_id(10);
    Gather({{1001, 3}});
    NotificationCenter::DefaultCenter().PostNotification("GetGroupDetailSuccess");
    EXPECT_FALSE(Shows("noGroup"));
    EXPECT_TRUE(In("group", "input")->IsActiveInScene());
}

TEST_F(ChatWindow, OffersWhatCanBeDoneWithTheSenderOfALine) {
    struct Case {
        int role; // of the player
        int sender;
        std::vector<std::string> offers;
    };
    // Members are 5 with role 1 and 7 with role 3. Role 0 may remove 5, role 1 may remove 7 but
    // not his equal 5, and role 2 may not even remove 7. Player 8 isn't in the group, so blocking
    // isn't offered either.
    for (const Case& each :
         {Case{0, 5, {"Player card", "Add friend", "Kick out", "Block"}},
          Case{1, 5, {"Player card", "Add friend", "Block"}}, // a deputy, too
          Case{1, 7, {"Player card", "Add friend", "Kick out", "Block"}},
          Case{2, 7, {"Player card", "Add friend", "Block"}}, Case{0, 8, {"Player card", "Add friend"}}}) {
        EnterGroupAndTeam(each.role);
        Gather({{1001, each.role}, {5, 1}, {7, 3}});
        // Each case uses the same words, and TapLine takes the first match. A line left over from
        // the case before could be tapped instead.
        Player().ChatData->ClearGroupData();
        Hear({Line(ChannelKind::Group, each.sender, "Who is there?", 10)});
        Open(ChatBtnType::GroupChat);
        TapLine("group", "Who is there?");
        EXPECT_EQ(MenuTexts(), each.offers) << each.role << " to " << each.sender;
        // A second tap on the line closes the menu, which also gives the next case a clean start.
        TapLine("group", "Who is there?");
        EXPECT_THAT(MenuTexts(), IsEmpty());
    }
    // An event offers the same for the player whom it is about.
    EnterGroupAndTeam(0);
    Gather({{1001, 0}, {7, 3}});
    // The line names 1 as its sender, but the menu has to be about member 7 from the content. The
    // shown sentence is made from that content too, as the text itself is empty.
    Pb::TextMessage event = Line(ChannelKind::Group, 1, "", 15);
    event.set_content(BytesOf<Pb::PbGroupMessage>("type: 6 members { id: 7 name: 'Cy' }"));
    Hear({event});
    Open(ChatBtnType::GroupChat);
    TapLine("group", "Cy joined the army group.");
    EXPECT_THAT(MenuTexts(), ElementsAre("Player card", "Add friend", "Kick out", "Block"));
    TapLine("group", "Cy joined the army group.");

    Hear({Line(ChannelKind::Group, 1001, "Me", 20)});
    stage.Step(2);
    TapLine("group", "Me");
    EXPECT_EQ(Tip(), "That's you.");
    Player().ChatData->Operation = false; // as while a battle is waited for
    // This line by player 8 is left from the last case above, where the same tap did open a menu.
    TapLine("group", "Who is there?");
    EXPECT_THAT(MenuTexts(), IsEmpty());
}

TEST_F(ChatWindow, KicksOnlyWhoIsStillThereAndBlocksForATime) {
    EnterGroupAndTeam(0);
    Gather({{1001, 0}, {5, 3}, {7, 3}});
    Hear({Line(ChannelKind::Group, 5, "noise", 10), Line(ChannelKind::Group, 7, "word", 20),
          Line(ChannelKind::Team, 5, "more noise", 30)});
    Open(ChatBtnType::GroupChat);
    Requests requests;
    TapLine("group", "noise");
    // He leaves while the menu about him is open. The button is still there to be tapped, but must
    // neither send a request nor claim a success.
    Player().GroupData->RemoveGroupPlayerInfo(5);
    stage.Tap(stage.canvas->Descendant("DeleteFriend"));
    EXPECT_THAT(requests.Take(), IsEmpty());
    EXPECT_EQ(Tip(), "");
    TapLine("group", "word");
    stage.Tap(stage.canvas->Descendant("DeleteFriend"));
    EXPECT_THAT(requests.Take(), ElementsAre("Group.KickGroupMember value: 7"));
    EXPECT_EQ(Tip(), "P7 was removed from the army group.");

    // Brings 5 and 7 back, since a player outside the group isn't offered for blocking.
    Gather({{1001, 0}, {5, 3}, {7, 3}});
    TapLine("group", "noise");
    stage.Tap(stage.canvas->Descendant("Kit"));
    EXPECT_TRUE(Shows("block"));
    SavePanelPictures(stage, "Chat-Block");
    stage.Tap(Find("block")->Descendant("tenMinutes"));
    EXPECT_FALSE(Shows("block"));
    // Blocks are stored under the player's own id as a map from the blocked id to the end of the
    // block in milliseconds: 10 * 60 * 1000 = 600'000 from now.
    EXPECT_EQ(Engine::Preferences::Current().GetText("1001"),
              "{\"5\":\"" + std::to_string(Now() + 600'000) + "\"}");
    EXPECT_THAT(Shown("group"), ElementsAre("word"));
    // The block was set from a line of the group but holds for the team's lines too.
    Open(ChatBtnType::TeamChat);
    EXPECT_THAT(Shown("team"), IsEmpty());
    // Moves exactly to the stored end, at which the block no longer holds. The lines come back in
    // their old order: they were hidden, not deleted.
    clock.Advance(600'000);
    Open(ChatBtnType::GroupChat);
    EXPECT_THAT(Shown("group"), ElementsAre("noise", "word"));
}

TEST_F(ChatWindow, LiesOverTheQueueAndOffersNothingThere) {
    Enter();
    Befriend({5});
    Open(ChatBtnType::FriendChat);
    EXPECT_EQ(window->Parent()->Name(), "topmenue");
    EXPECT_TRUE(Player().ChatData->Operation);
    stage.Tap(Find("close"));
    EXPECT_FALSE(ChatUIController::isOpen);
    // Closing only hides the window, so the same object can be opened again further down.
    EXPECT_FALSE(window->IsActive());
    menus.ChangeToMainTabMenu(Client::UI::MainTabMenu::MatchUI);
    Open(ChatBtnType::FriendChat);
    EXPECT_EQ(window->Parent(), stage.overlay);
    // With this flag off, a tap on a line opens no menu.
    EXPECT_FALSE(Player().ChatData->Operation);
}

TEST_F(ChatWindow, AsksWhoIsOnlineIntoATeam) {
    // The equipped tank is named only by its kind, 2000. Level, cups and decoration stand in the
    // list of tanks, in the entry whose prototype_id is the same, and the request has to bring the
    // two together. The entry's own id, 123, isn't expected in it.
    SignIn("player_data { info { avatar: 5 } equiped_tank { tank_id: 2000 } } tanks { tanks { id: 123 "
           "prototype_id: 2000 "
           "level: 4 cups: 75 decoration: 600001 } }");
    Player().LinkedPlayerMgr->AddFriend(
        FromText<Pb::PlayerInfo>("id: 5 name: 'P5' avatar: 6 cups: 70 status: 1"));
    Open(ChatBtnType::OnLinePlayer);
    Requests requests;
    stage.Tap(Find("onlineList")->ActiveDescendant("ask"));
    std::vector<std::string> sent = requests.Take();
    ASSERT_EQ(sent.size(), 1u);
    EXPECT_THAT(sent[0], testing::HasSubstr("Team.Create"));
    // The brace right after the cups shows that the friend's status isn't sent along.
    EXPECT_THAT(sent[0], testing::HasSubstr("player { id: 5 name: \"P5\" avatar: 6 cups: 70 }"));
    EXPECT_THAT(sent[0], testing::HasSubstr("tank { tank_id: 2000 level: 4 cups: 75 decoration: 600001 }"));
    EXPECT_THAT(sent[0], testing::HasSubstr("max_member_count: 3"));
    EXPECT_FALSE(ChatUIController::isOpen);
}
