/*
 * Plays the friends' screen through its pages: the ranked list, recommended players, requests
 * received and the search by name. The tests fill the player's friend data by hand, post the event
 * that would follow a server's answer, step a frame and read the rows in sight. Taps go the other
 * way and are checked by the requests they send and the tips they show. Data has to be set before
 * its event is posted, since the event makes the screen read it.
 */
#include "engine/core/Format.h"
#include "engine/ui/Image.h"
#include "engine/ui/Phrases.h"
#include "engine/ui/Text.h"
#include "engine/ui/TextInput.h"
#include "fixtures/EmptyHall.h"
#include "fixtures/PanelPictures.h"
#include "session/player/FriendData.h"
#include "session/player/fixture/Requests.h"
#include "session/player/fixture/SignedIn.h"
#include "ui/framework/MainUIMenuManager.h"
#include "ui/social/friend/FriendIconController.h"
#include "ui/social/friend/RequestIconController.h"

using namespace Client::UI;
using Engine::Format;
using Engine::Object;
using Engine::Ref;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Tap, Text and the row helpers work on panel, so Open() comes first, and a test that moves on to
// another screen has to set panel again.
class FriendsScreen : public SignedIn {
protected:
    static FriendData& Friends() { return *Player().FriendData; }
    // Gives the records of players, which are separate from the ids in the friend list: an id
    // without a record can't be shown.
    static void Know(const std::vector<std::string>& players) {
        Friends().SetFriendPlayerInfo(Binaries<Pb::PlayerInfo>(players)->items());
    }
    void Open() {
        menus.ChangeToMainTabMenu(MainTabMenu::GroupMain, MenuType::FriendUI);
        stage.Step(2);
        panel = stage.canvas->ChildByName("FriendUI");
    }
    // Hidden parts count as missing, so an empty result means that nothing of that name is in
    // sight.
    Ref<Object> Find(std::string_view part) const override { return panel->ActiveDescendant(part); }
    // The names in the rows in sight, or another text of theirs.
    template <class Row>
    std::vector<std::string> Rows(const char* text = "name") {
        // Rows that exist but are hidden are left out, and the order is the one in which the panel
        // holds them.
        std::vector<std::string> names;
        for (const Ref<Row>& row : panel->GetAllInChildren<Row>())
            if (row->GetObject()->IsActiveInScene())
                names.push_back(row->GetObject()->Descendant(text)->template Get<Engine::Text>()->GetText());
        return names;
    }
    std::vector<std::string> FriendNames() { return Rows<Friend::FriendIconController>("onlyName"); }
    std::vector<std::string> Strangers() { return Rows<Friend::RequestIconController>(); }
    static std::string Recommended(std::int64_t id) {
        Pb::PbRecommendFriend player;
        // The inner record is stored as serialized bytes, so it is built on its own first. Id 21
        // gives the name "R21".
        player.set_player(BytesOf<Pb::PlayerInfo>(Format("id: {0} name: 'R{0}' cups: 50", id)));
        player.set_battle_count(7);
        return player.SerializeAsString();
    }
    static void Recommend(const std::vector<std::int64_t>& ids) {
        const auto response = MakePtr<Pb::RecommendFriendResponse>();
        for (const std::int64_t id : ids)
            response->add_players()->ParseFromString(Recommended(id));
        Friends().SetRecommendFriendList(response);
        Post("OnRecommondFriendSucess");
    }
    // Replaces the friend list with as many made-up ids as are allowed, starting at 5000, so that
    // one more friend would be too many.
    void FillFriendList() {
        const auto friends = MakePtr<Pb::PbFriendData>();
        for (int i = 0; i < Friends().maxFriendCnt(); ++i)
            friends->add_friends(5000 + i);
        Friends().SetFriendData(friends);
    }

    EmptyHall hall{stage};
    MainUIMenuManager& menus = MainUIMenuManager::Instance();
};

} // namespace

TEST_F(FriendsScreen, WaitsForTheRecordsAndRanksThePlayerAmongHisFriends) {
    Requests requests;
    Friends().SetFriendData(FromText<Pb::PbFriendData>("friends: 5 friends: 6"));
    Player().Info()->set_cups(100);
    Open();
    // Both missing records are asked for in a single request, and the page stays hidden until they
    // have come.
    EXPECT_THAT(requests.Take(), ElementsAre("Friend.GetPlayerInfos values: 5 values: 6"));
    EXPECT_FALSE(panel->Descendant("friendPage")->IsActive());
    Know({"id: 5 name: 'Low' cups: 20 status: 1", "id: 6 name: 'High' cups: 300 status: 3"});
    Post("UpdateLinkedPlayers");
    stage.Step();
    // The order is by cups: 300, then the player's own 100, then 20.
    EXPECT_THAT(FriendNames(), ElementsAre("High", "Ann", "Low"));
    // The player is counted too: two friends and himself make 3.
    EXPECT_EQ(Text("count"), "Friends 3/100");
    SavePanelPictures(stage, "Friend-Friends");

    Friends().RemoveFriend(6);
    Post("RemoveFriendSuccess");
    stage.Step();
    EXPECT_EQ(Text("count"), "Friends 2/100");

    menus.Back();
    // The menus are compared by address, so it must be the very same object.
    EXPECT_EQ(&menus.CurrentMenu(), &MenuType::Main);
    EXPECT_FALSE(menus.OverrideBackAction);
}

TEST_F(FriendsScreen, RanksThePlayerOnlyBesideAFriend) {
    // Says that the friend data has come, since this test adds a friend without setting the whole
    // list first.
    Friends().IsInitData = true;
    Friends().AddNewFriend(FromText<Pb::PlayerInfo>("id: 5 name: 'First' cups: 20"));
    Open();
    EXPECT_THAT(FriendNames(), testing::UnorderedElementsAre("Ann", "First"));
    EXPECT_EQ(Text("count"), "Friends 2/100");

    Friends().RemoveFriend(5);
    // There is no friend left but still an invitation, so records are known without any of them
    // being a friend's.
    Friends().SetFriendData(
        FromText<Pb::PbFriendData>("recv_invitations { player_id: 31 invitation_time: 9 }"));
    Know({"id: 31 name: 'Cy'"}); // and himself, as always
    Post("UpdateLinkedPlayers");
    stage.Step();
    EXPECT_THAT(FriendNames(), IsEmpty()) << "nobody is his own friend";
    EXPECT_EQ(Text("count"), "Friends 0/100");
}

TEST_F(FriendsScreen, ShowsRecommendedPlayersWhenTheyHaveCome) {
    Open();
    EXPECT_TRUE(panel->Descendant("noFriends")->IsActiveInScene());
    EXPECT_EQ(Text("count"), "Friends 0/100");
    Requests requests;
    const Ref<Object> button = panel->Descendant("recommended");
    const auto label = button->ChildByName("Text")->Get<Engine::Text>();
    const Engine::Color plain = label->GetColor();
    // The touch is sent in two parts so that the label's colour can be looked at while the finger
    // is down.
    stage.Send(1, Engine::TouchPhase::Began, InterfaceStage::MiddleOf(button));
    stage.Step();
    EXPECT_NE(label->GetColor(), plain);
    stage.Send(1, Engine::TouchPhase::Ended, InterfaceStage::MiddleOf(button));
    stage.Step();
    EXPECT_EQ(label->GetColor(), plain);
    EXPECT_THAT(requests.Take(), ElementsAre("Friend.GetRecommend"));
    // The old page stays until the answer has come; asking alone doesn't change it.
    EXPECT_TRUE(panel->Descendant("friendPage")->IsActive());
    Recommend({21, 22});
    stage.Step();
    EXPECT_THAT(Strangers(), ElementsAre("R21", "R22"));
    EXPECT_THAT(Rows<Friend::RequestIconController>("from"), ElementsAre("Battles: 7", "Battles: 7"));
    SavePanelPictures(stage, "Friend-Recommended");

    // The first row in sight is the one tapped, hence player 21 in the request.
    Tap("request");
    EXPECT_THAT(requests.Take(), ElementsAre("Friend.SendInvitation player_id: 21 source: 3"));
    EXPECT_EQ(Tip(), "Request sent");
    EXPECT_TRUE(panel->ActiveDescendant("asked"));
    // This plays the server's answer: the player leaves the list, then the event tells the screen.
    Friends().RemoveRecommendFriend(21);
    Post("SendInvitationSuccess");
    stage.Step();
    EXPECT_THAT(Strangers(), ElementsAre("R22"));
    // R22 has moved up to where R21 was and must not take over the mark that R21 was asked.
    EXPECT_FALSE(panel->ActiveDescendant("asked"));
    Tap("request"); // at once
    EXPECT_THAT(requests.Take(), IsEmpty());
    EXPECT_FALSE(panel->ActiveDescendant("asked"));

    // With a full list the tap ends in a tip, and neither a request nor the mark may follow.
    FillFriendList();
    Tap("request");
    EXPECT_EQ(Tip(), Engine::Phrases::Get("L140-MaxFriend"));
    EXPECT_FALSE(panel->ActiveDescendant("asked"));
    EXPECT_THAT(requests.Take(), IsEmpty());
}

// Unlike its neighbours this test sets up no Requests, so the taps have nothing to answer them.
// They must end in the error's tip, and the row may not claim that the player was asked.
TEST_F(FriendsScreen, ClaimsNothingWithoutAConnection) {
    Open();
    Recommend({21});
    stage.Step();
    Tap("request");
    EXPECT_EQ(Tip(), Engine::Phrases::Get("ERROR_CODE_1"));
    EXPECT_FALSE(panel->ActiveDescendant("asked"));
    // Lets enough frames pass that the next tap isn't taken for the second of a double one.
    stage.Step(15);
    Friends().AddNewFriendInvitation(FromText<Pb::NewFriendInvitation>("player { id: 31 name: 'Cy' }"));
    Tap("requests");
    Tap("accept");
    EXPECT_EQ(Tip(), Engine::Phrases::Get("ERROR_CODE_1"));
}

TEST_F(FriendsScreen, AnswersRequestsOldestFirst) {
    // The times are 9, 5 and 7, so the order is 32, 33, 31. Player 33 has no record below: he gets
    // no row but a line in the log, while the label still counts all 3.
    Friends().SetFriendData(FromText<Pb::PbFriendData>(
        "recv_invitations { player_id: 31 invitation_time: 9 source { source: 1 } }"
        "recv_invitations { player_id: 32 invitation_time: 5 source { source: 3 data: 4 } }"
        "recv_invitations { player_id: 33 invitation_time: 7 }"));
    Know({"id: 31 name: '<b>Cy</b>' cups: 12", "id: 32 name: 'Di'"});
    Open();
    EXPECT_EQ(panel->Descendant("requests")->Descendant("label")->Get<Engine::Text>()->GetText(), "3");
    Tap("requests");
    EXPECT_THAT(Strangers(), ElementsAre("Di", "<b>Cy</b>"));
    // Source 3 shows its data as battles, here 4, and source 1 stands for the team.
    EXPECT_THAT(Rows<Friend::RequestIconController>("from"), ElementsAre("Battles: 4", "From your team"));
    EXPECT_TRUE(stage.log.Contains("查找不到，好友申请的数据:33"));
    SavePanelPictures(stage, "Friend-Requests");

    Requests requests;
    Tap("accept");
    // Type 0 accepts and type 1, further down, refuses.
    EXPECT_THAT(requests.Take(), ElementsAre("Friend.HandleInvitation player_id: 32 type: 0"));
    EXPECT_EQ(Tip(), "You and Di are friends now.");
    // The request alone leaves the row where it is; it goes when the answer is played with the
    // removal and the event.
    Friends().RemoveFriendInvitations(32);
    Post("HandleInvitation");
    stage.Step();
    EXPECT_THAT(Strangers(), ElementsAre("<b>Cy</b>"));

    Tap("accept"); // the second tap of a double one, under which the next has moved up
    EXPECT_THAT(requests.Take(), IsEmpty());
    stage.Step(15);

    // A full list stops accepting but not refusing.
    FillFriendList();
    Tap("accept");
    EXPECT_EQ(Tip(), Engine::Phrases::Get("L140-MaxFriend"));
    EXPECT_THAT(requests.Take(), IsEmpty());
    Tap("refuse");
    EXPECT_THAT(requests.Take(), ElementsAre("Friend.HandleInvitation player_id: 31 type: 1"));

    Friends().AddNewFriendInvitation(FromText<Pb::NewFriendInvitation>("player { id: 34 name: 'Ed' }"));
    Post("FlushSocialRedDot");
    stage.Step();
    // Cy is still there because no answer to the refusal was played, and the new request goes to
    // the end.
    EXPECT_THAT(Strangers(), ElementsAre("<b>Cy</b>", "Ed"));

    // Ed has accepted his request.
    Friends().AddNewFriend(FromText<Pb::PlayerInfo>("id: 34 name: 'Ed'"));
    Post("UpdateLinkedPlayers");
    stage.Step();
    EXPECT_THAT(Strangers(), ElementsAre("<b>Cy</b>"));
    EXPECT_EQ(panel->Descendant("requests")->Descendant("label")->Get<Engine::Text>()->GetText(), "2");
}

TEST_F(FriendsScreen, FindsPlayersByName) {
    Requests requests;
    Open();
    Tap("search");
    // From here on Tap and Find work on the search's own screen.
    panel = stage.canvas->ChildByName("SearchFriendUI");
    Tap("find");
    EXPECT_THAT(requests.Take(), IsEmpty()) << "nothing was typed";
    stage.Type(panel->Descendant("query"), "A b");
    Tap("find");
    EXPECT_THAT(requests.Take(), ElementsAre("Player.Search query: \"A b\" flag: false"));

    const auto found = MakePtr<Pb::SearchPlayerResponse>();
    // All three share id 41, so the invitation below names 41 whichever row is tapped. They come
    // in another order than the one expected, to show that the screen sorts them.
    for (const char* const name : {"Éa", "Abby", "Ab"})
        found->add_players(BytesOf<Pb::PlayerInfo>(Format("id: 41 name: '{0}' status: 1", name)));
    Post("OnSearchFriendResult", found);
    stage.Step();
    EXPECT_THAT(FriendNames(), ElementsAre("Ab", "Éa", "Abby"));
    SavePanelPictures(stage, "Friend-Search");
    stage.Tap(panel->GetInChildren<Friend::FriendIconController>()->GetObject());
    stage.Step();
    stage.Tap(stage.canvas->ActiveDescendant("SendRequest"));
    stage.Step();
    // An invitation from the search carries source 0, where one from the recommended players has
    // 3.
    EXPECT_THAT(requests.Take(), ElementsAre("Friend.SendInvitation player_id: 41 source: 0"));

    // Takes away the invitation's tip, so that the next one read belongs to the search.
    Tip();
    Post("OnSearchFriendResult", MakePtr<Pb::SearchPlayerResponse>());
    EXPECT_EQ(Tip(), "No player found.");
    EXPECT_TRUE(panel->Descendant("nobody")->IsActive());
    // An empty answer means that nobody was found; a null one means that the search itself failed,
    // with its own tip and page.
    Post("OnSearchFriendResult", Ptr<Pb::SearchPlayerResponse>());
    EXPECT_EQ(Tip(), "The search failed.");
    EXPECT_TRUE(panel->Descendant("failed")->IsActive());
}
