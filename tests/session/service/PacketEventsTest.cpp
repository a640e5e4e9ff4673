// What the screens hear of the packets that the dispatcher brings to the real handlers.

#include <set>

#include "engine/core/EngineLog.h"
#include "session/net/ClientManager.h"
#include "session/net/fixture/Service.h"
#include "session/player/FriendData.h"
#include "session/player/fixture/SignedIn.h"
#include "session/player/season/SeasonData.h"
#include "session/player/team/TeamData.h"

using Corvane::Tidewire::Common::Net::ClientDispatcher;
using Corvane::Tidewire::Common::Net::Socket;
using Corvane::Tidewire::Common::Net::SocketThread;
using google::protobuf::Message;
using testing::ElementsAreArray;

namespace {

// One packet and the events it has to raise. Null content gives the packet no body at all, while
// an empty string still gives it one, a message with no field set.
struct Case {
    std::string command;
    const char* content;
    std::vector<std::string> events; // in their order, with their arguments; "?" stands for a message
};

// Pushes that end the session, begin or end a battle or patch the tables have tests of their own.
const std::vector<Case> kPushes = {
    {"Player.NotifyModeSlots", "slots { mode_slot_id: 1 }", {"FlushModelSelectUI"}},
    {"Player.StarTokenChanged", "mode_slot_id: 1", {}},
    {"Player.ObtainableTokensChanged", "obtainable_tokens: 5", {"FlushTokenCnt"}},
    {"Player.ItemChanged", "items { item { prototype_id: 3 count: 5 } }", {"OnItemsChanged ?"}},
    {"Player.AttributesChanged", "cups: 5", {"OnAttributesChanged"}},
    {"Player.PlayerStateChanged", R"(items: "\x08\x02")", {"UpdateLinkedPlayers"}},
    {"Player.NotifyTankCups", "id: 2000 value: 5", {"FlushMainUI"}},
    {"Player.NotifyNewbie", "value: 1", {}},
    {"Game.NotifyMatchStatistics", "player_count: 3", {"UpdateMatchStatistics ?"}},
    {"Mail.NotifyNewMail", "mails { id: 'm' }", {"OnRefreshMailRedPoint 1"}},
    {"Notice.NotifyNewNotice", "notice_id: 4 status: 1", {"NoticeCount 1"}},
    {"Chat.NotifyMessageAdded", "messages { channel { channel: 2 } }", {"ReciveChat"}},
    {"Chat.NotifyMessageAdded",
     "messages { channel { channel: 1 } sender_id: 2 receiver_id: 1001 }",
     {"CreateFriendChat 2 false", "NewMessageCount 1", "ReciveChat"}},
    {"Friend.NotifyInvitation", "player { id: 3 }", {"FlushSocialRedDot"}},
    {"Friend.NotifyHandleInvitation", "type: 0 player { id: 3 status: 3 }", {"UpdateLinkedPlayers"}},
    {"Friend.NotifyHandleInvitation", "type: 1 player { id: 3 }", {}},
    {"Friend.NotifyRemoveFriend",
     "player_id: 2",
     {"CancelTeamMemberInvite 2 false", "FlushFriendChatIcon 2", "RemoveFriendSuccess"}},
    {"Group.NotifyJoinedGroupOk", "group_id: 10", {}},
    {"Group.NotifyGroupApplyRefuse", "group_id: 10", {}},
    {"Group.NotifyNewNotices", "notices { id: 1 }", {"FlushGroupNotice", "FlushSocialRedDot"}},
    {"Group.NotifyMemberChanged", "type: 3 members { id: 2 }", {"UpdateLinkedPlayers"}},
    {"Group.NotifyMemberChanged",
     "type: 2 members { id: 1001 }",
     {"CancelTeamMemberInvite 1001 true", "QuitGroup", "FlushGroupNotice", "FlushSocialRedDot",
      "UpdateLinkedPlayers"}},
    {"Group.NotifyGroupChanged", "id: 9", {"FlushGroupInfo"}},
    {"Task.TaskChanged", "tasks { event_data { id: 7 } }", {}}, // their menu isn't shown
    {"Team.NotifyNewInvitation", "player { id: 3 }", {}},
    {"Team.NotifyInvitationFailed", "player_id: 3", {"CheckTeamInvited", "OnMemberCancelJoin 3"}},
    {"Team.NotifyMemberJoined", "id: 3", {"CheckTeamInvited", "OnMemberCancelJoin 3", "FlushTeamMember"}},
    {"Team.NotifyJoinedTeamOk",
     "id: 7 max_member_count: 3 members { id: 1001 }",
     {"CheckTeamInvited", "FlushTeamMember", "TeamStateChange", "FlushModelSelectUI"}},
    {"Team.NotifyMemberLeaved", "value: 2", {"FlushTeamMember"}},
    {"Team.NotifyMemberLeaved", "value: 1001", {"QuitTeam", "TeamStateChange", "FlushTeamMember"}},
    {"Team.NotifyMemberChanged", "id: 2", {"FlushTeamState", "FlushTeamMember"}},
    {"Team.NotifyTeamDismissed",
     "value: 8",
     {"QuitTeam", "TeamStateChange", "TeamDissolve", "NewMessageCount 0"}},
    {"Team.NotifyMemberKicked", "value: 1001", {"QuitTeam", "TeamStateChange", "TeamDissolve"}},
    {"Team.NotifyModleChanged", "model_slot_id: 2", {"FlushModelSelectUI"}},
    {"Team.NotifyNewApplicaton", "player { id: 3 }", {}},
    {"Team.NotifyApplicatonFailed", "player_id: 3", {"OnMemberCancelJoin 3"}},
    {"Team.NotifyApplicatonCancelled", "value: 3", {"OnMemberCancelJoin 3"}},
    {"Team.NotifyQueue", "battle_id: 11", {"EnterMatchUI"}}, // outside the hall
    {"Team.NotifyDequeue", "value: 2", {}},
    {"Team.NotifyContinueQueue",
     "player_id: 2 status: 0",
     {"TeamTryAgain 0 2", "FlushTeamState", "FlushTeamMember", "TeamMemberExit"}},
    {"Activity.GetActivityInfo", "activitys { activity_id: 4 }", {"FlushActivityRedDot"}},
    {"Activity.ActivityChanged", "activitys { activity_id: 4 }", {}},
};

// A message without any field set travels as nothing.
const std::vector<Case> kWithoutContent = {
    {"Player.Search", nullptr, {"OnSearchFriendResult ?"}},
    {"Player.ChangeAvatar", nullptr, {"ChangeAvatarSuccess"}},
    {"Player.GetPlayersStatistics", nullptr, {}},
    {"Player.InviteCode", nullptr, {}},
    {"Game.GetBattleReports", nullptr, {"GetBattleReportsSuccess"}},
    {"Mail.GetMailHeadList", nullptr, {"OnRefreshMailRedPoint 0", "GetMailContentCallBack"}},
    {"Mail.GetMailBody", nullptr, {"GetMailContentCallBack"}},
    {"Mail.OpenMailEnclosure", nullptr, {"RewardMailSuccess"}},
    {"Mail.DeleteMails", nullptr, {}},
    {"Chat.SendMessage", nullptr, {"ReciveChat", "SendMessageSuccess"}},
    {"Friend.GetRecommend", nullptr, {"OnRecommondFriendSucess"}},
    {"Friend.GetPlayerInfos", nullptr, {"UpdateLinkedPlayers"}},
    {"Group.GetRecommendGroups", nullptr, {"GetGroupRemommond ?"}},
    {"Group.SeachGroupByName", nullptr, {"SearchGroup ?"}},
    {"Group.GetGroupDetail", nullptr, {"GetGroupDetailSuccess"}},
    {"Group.GetGroupNotices", nullptr, {"FlushGroupNotice", "FlushSocialRedDot"}},
    {"Group.QuitGroup", nullptr, {"QuitGroup", "FlushGroupNotice", "FlushSocialRedDot"}},
    {"Group.NotifyNewNotices", nullptr, {"FlushGroupNotice", "FlushSocialRedDot"}},
    {"Season.GetSeason", nullptr, {"OnRequestSeasonSuccess"}},
    {"Season.BuyBattlePassLevel", nullptr, {"BuyBattlePassLevelSuccess"}},
    {"Team.GetTeam", nullptr, {"FlushModelSelectUI"}},
    {"Team.NotifyMemberLeaved", nullptr, {"FlushTeamMember"}},
    {"Rank.GetRank", nullptr, {"GetRankDataSuccess false 0 0"}},
    {"Activity.GetActivityConfig", nullptr, {"DownLoadActivitySuccess"}},
};

// Hands packets straight to the dispatcher, without a service that sends them. Begin lays down a
// known state, Deliver builds one packet and dispatches it, and Expect runs a table through both
// and compares the events.
class PacketEvents : public SignedIn {
protected:
    // Signs the player in with a tank, a season and an army group. Player 2 is his friend and team mate.
    void Begin() {
        // The numbers matter to the tests below: group 9 and season 2 here, and team 8 further
        // down, are what a packet without content has to leave in place.
        SignIn("player_data { info { joined_group { group_id: 9 } } } tanks { tanks { prototype_id: 2000 "
               "level: 1 } }"
               "season_data { season { season_id: 2 } season_data { season_instance_id: 2 } }");
        Player().FriendData->AddNewFriend(FromText<Pb::PlayerInfo>("id: 2 status: 3"));
        Player().TeamData->JoinedTeam(
            FromText<Pb::PbTeam>("id: 8 max_member_count: 3 members { id: 1001 } members { id: 2 }"));
    }
    // Fails when the handler throws.
    void Deliver(const ServiceFile::Command& command, const char* content) {
        const auto packet = MakePtr<ServicePacket>(*ClientProtocol(), true);
        packet->Cmd = command.FullId;
        // Answers to requests, such as Player.Search, go out as notifications too, as the test has
        // made no request that they could belong to.
        packet->MType = ServicePacket::MessageType::Notify;
        if (content) {
            // The command's model makes an empty message of the right type, which the shared
            // pointer then owns. The model must not be null here, so the last test passes over
            // commands that have none.
            const Ptr<Message> message(std::shared_ptr<Message>(command.OutputType.model->New()));
            // A text that doesn't parse ends Deliver before the dispatch, but not the caller,
            // which goes on with its checks.
            ASSERT_TRUE(google::protobuf::TextFormat::ParseFromString(content, message.Get()));
            packet->Body = message;
        }
        // Capturing starts just before the dispatch, so lines from the setup don't count. An
        // exception in a handler doesn't reach the test; the tagged line in the log is what gives
        // it away.
        const Engine::LogCapture lines;
        dispatcher.Dispath(connection, packet);
        EXPECT_FALSE(lines.Contains("[Dispath]")) << command.FullName << (content ? "" : " without content");
    }
    // Listens to every event that either table names.
    void Expect(const std::vector<Case>& cases) {
        // Neither table names OnTaskChange, so it is added by hand. Otherwise the empty list of
        // Task.TaskChanged would hold even if the event were raised.
        std::set<std::string> keys = {"OnTaskChange"};
        // Both tables feed the set whichever of them runs, so an event known from one is also
        // noticed when it wrongly turns up in the other. Arguments are cut off: "NewMessageCount
        // 1" and "NewMessageCount 0" both give NewMessageCount. A name without a space stays
        // whole, as find then returns npos.
        for (const auto* table : {&kPushes, &kWithoutContent})
            for (const Case& test : *table)
                for (const std::string& event : test.events)
                    keys.insert(event.substr(0, event.find(' ')));
        for (const Case& test : cases) {
            // A fresh state for each case, because some of them leave the team or the group and
            // the next one counts on both.
            Begin();
            // Made after Begin, so that whatever signing in and joining the team raise stays out
            // of the list.
            EventLog events({keys.begin(), keys.end()});
            Deliver(ClientProtocol()->Cmd(test.command), test.content);
            // Order and number have to match as well. An empty list therefore demands that none of
            // the events listened to was raised.
            EXPECT_THAT(events.Take(), ElementsAreArray(test.events)) << test.command;
        }
    }

    // These three last for a whole test and are shared by its cases; Begin renews the player's
    // state, not them.
    ClientDispatcher dispatcher{ClientProtocol()};
    ClientManager client{ClientProtocol()};
    Ptr<ServiceConnection> connection = MakePtr<ServiceConnection>(
        std::make_shared<Socket>(SocketThread::Shared().Context()), &client, ClientProtocol());
};

} // namespace

// The ids are chosen against the state from Begin. Team.NotifyMemberLeaved with 2 means the team
// mate and just refreshes the members, while 1001 is the player himself, so the same push makes
// him quit the team.
TEST_F(PacketEvents, OfThePushes) { Expect(kPushes); }

// A missing body has to work like a message full of default values: Mail.GetMailHeadList still
// raises OnRefreshMailRedPoint, with 0, and Rank.GetRank its event with false 0 0.
TEST_F(PacketEvents, OfPacketsWithoutContent) { Expect(kWithoutContent); }

TEST_F(PacketEvents, PacketsWithoutContentHurtNobody) {
    // Takes the commands from the protocol itself and not from a table, so a command added there
    // is tested without a change here.
    for (const auto* command : ClientProtocol()->File().Commands()) {
        // Without a model there is no message to build for the second delivery below.
        if (command->ServiceName == "Player" || command->ServiceName == "Game" || !command->OutputType.model)
            continue;
        Begin();
        Deliver(*command, nullptr);
        EXPECT_EQ(Player().SeasonData->SeasonId(), 2) << command->FullName;
        // QuitGroup needs no content to take effect; a handler that stored the default group id 0
        // for any other command would fail here.
        EXPECT_EQ(Player().GroupId(), command->Name == "QuitGroup" ? 0 : 9) << command->FullName;
        // These two end the team by their mere arrival. Team.NotifyMemberLeaved isn't among them:
        // without content it names player 0, who is neither member.
        const bool endsTeam = command->Name == "Leave" || command->Name == "NotifyTeamDismissed";
        EXPECT_EQ(Player().TeamData->TeamId(), endsTeam ? 0 : 8) << command->FullName;
        // The same command once more, now with a body that has no field set. It meets the state
        // that the first delivery left, and only the check within Deliver applies to it.
        Deliver(*command, "");
    }
}
