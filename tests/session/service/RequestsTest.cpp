/*
 * Calls the operations of ServiceUtil and compares what the test service receives with the
 * expected commands and their contents as text. The fixture's constructor logs in, and SentBy runs
 * an action and returns the requests that came of it, in order. An empty result means that nothing
 * was sent, which is the expected outcome for closed features, a full list of friends or a hall
 * that is already ready. Whatever an operation looks at, such as friends, group, preferences or
 * tables, has to be set before the call.
 */
#include "data/config/ConfigManager.h"
#include "foundation/util/Protobuf.h"
#include "proto/chat.pb.h"
#include "proto/friend.pb.h"
#include "proto/mail.pb.h"
#include "proto/shop.pb.h"
#include "session/player/FriendData.h"
#include "session/player/MailData.h"
#include "session/service/ServiceUtil.h"
#include "session/service/fixture/SessionStage.h"

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class RequestsTest : public testing::Test, protected SessionStage {
protected:
    RequestsTest() { LogIn(); }

    // What the service got from it, joined by line breaks.
    std::string SentBy(const std::function<void()>& action) {
        // Forgetting has to come before the action, or its own requests would be lost. Without the
        // wait behind it the list could be read before the requests have reached the service.
        Forget();
        action();
        AwaitService();
        std::string sent;
        // A line is the command, a space and the fields of the request. A request without fields
        // therefore ends in the space, as in "Player.Share ".
        for (const std::string& line : Asked())
            sent += (sent.empty() ? "" : "\n") + line;
        return sent;
    }
    // The friends get the ids from 500 upwards, so Befriend(1) gives friend 500, who turns up in
    // the ranking test.
    static void Befriend(int count) {
        PlayerData::Instance().FriendData->SetFriendData(Filled<Pb::PbFriendData>([&](auto& data) {
            for (int i = 0; i < count; ++i)
                data.add_friends(500 + i);
        }));
    }
};

TEST_F(RequestsTest, EveryOperationSendsItsCommand) {
    using S = ServiceUtil;
    // The messages up to the table must live as long as it does: some of its functions hold
    // references to them and run only in the loop at the end.
    const auto mails = Filled<Pb::MailIds>([](auto& ids) { ids.add_ids("m"); });
    const auto line = Filled<Pb::TextMessage>([](auto& text) { text.set_content("hi"); });
    Pb::PbTeamModle model;
    model.set_battle_id(4);
    Pb::PbTeamMember member;
    member.set_id(5);
    Pb::PbEquipedTank tank;
    tank.set_tank_id(6);
    Pb::PlayerSeasonData season;
    season.set_season_instance_id(8);

    // The arguments of a call mostly differ from each other, so that a mix-up shows in the text.
    // EquipDecoration(1, 2), for example, has to give tank_id 2 and decoration 1, and
    // GetExtraBoxAward(1, 2, 3) has to give task_type 3, week_of_season 1 and index 2.
    const struct {
        std::function<void()> call;
        // Null and the empty string differ. Null accepts any request as long as there is one, for
        // contents that the test doesn't pin down; the empty string demands that nothing is sent,
        // as for the notices of a player in no group.
        const char* sent;
    } operations[] = {
        {[] { S::UpgradeItem(5); }, "Player.UpgradeItem item_id: 5"},
        {[] { S::SetEquippedTank(5); }, "Player.SetEquippedTank tank_id: 5"},
        {[] { S::UpdateNickName("Bo"); }, "Player.UpdateNickName name: \"Bo\" nation: \"\""},
        {[] { S::EquipEquipment(1, 2, 3); }, "Player.EquipEquipment item { ship_id: 1 index: 2 item_id: 3 }"},
        {[] { S::SetCrewOffice(1, 2); }, "Player.SetCrewOffice office: true tank_id: 1 crew_id: 2"},
        {[] { S::ReceiveGrowthReward(5); }, "Player.ReceiveGrowthReward reward_id: 5"},
        {[] { S::SetBattleExpression(1, {3, 2}); },
         "Player.SetBattleExpression tank_id: 1 expressions: 3 expressions: 2"},
        {[] { S::ShareSuccess(); }, "Player.Share "},
        {[] { S::OpenNewModel(5); }, "Player.RefreshModeSlot mode_slot_id: 5"},
        {[] { S::ModeSlotRewardRequest(5); }, "Player.ReceiveModeSlotReward mode_slot_id: 5"},
        {[] { S::ChangePlayerAvatar(5); }, "Player.ChangeAvatar avatar_id: 5"},
        {[] { S::OpenBattleBox(5); }, "Player.OpenChest item_id: 5"},
        {[] { S::OpenTokenBox(5); }, "Player.OpenTokenChest index: 5"},
        {[] { S::GetPlayersStatistics(); }, "Player.GetPlayersStatistics "},
        {[] { S::SendSearchFriend("Bo"); }, "Player.Search query: \"Bo\" flag: false"},
        {[] { S::RequestFriendInfo(5); }, "Player.GetPlayerProfile value: 5"},
        {[] { S::GetPlayersInfo({3, 2}); }, "Player.GetPlayersInfo player_ids: 3 player_ids: 2"},
        {[] { S::EquipDecoration(1, 2); }, "Player.SetDecoration tank_id: 2 decoration: 1"},
        {[] { S::BuyGoods(40001, 3); }, "Player.BuyGood good_id: 40001 count: 3"},
        {[] { S::ChangeHallScene(5); }, "Player.ChangeHallScene value: 5"},
        {[] { S::SendGiftCode("c"); }, "Player.GiftCode code: \"c\""},
        {[] { S::GetShopInfo({3, 2}); }, "Player.GetShopInfo shop_ids: 3 shop_ids: 2"},
        {[] { S::GetInviteCodeAward("c"); }, "Player.InviteCode code: \"c\""},

        {[] { S::HotfixConfig(); }, "System.GetHotfixConfig 0"},
        {[] { S::DoNewbieStep(5); }, "System.DoNewbieStep step: 5 data: \"\""},
        {[] { S::DoNewbieStep(1, Filled<Pb::NameNation>([](auto& name) { name.set_name("Bo"); })); },
         "System.DoNewbieStep step: 1 data: \"\\n\\002Bo\""},
        {[] { S::SendGameFeedBack(5, "good"); }, nullptr},

        {[] { S::Queue(1, 2); }, "Game.Queue model_slot_id: 1 battle_id: 2 player_tank_id: 77"},
        {[] { S::Dequeue(); }, "Game.Dequeue "},
        {[] { S::AckSummarize(12345678901); }, "Game.AckSummarize 12345678901"},
        {[] { S::RequestBattleReports({3, 2}); },
         "Game.GetBattleReports battle_instance_ids: 3 battle_instance_ids: 2"},

        {[] { S::GetMailHeadList(); }, "Mail.GetMailHeadList "},
        {[] { S::GetMailBodyList({"b", "a"}); }, "Mail.GetMailBody ids: \"b\" ids: \"a\""},
        {[] { S::DeleteMail("a"); }, "Mail.DeleteMails ids: \"a\""},
        {[] { S::OpenMailEnclosure("a"); }, "Mail.OpenMailEnclosure ids: \"a\""},
        {[&] { S::ReceivedMail(mails); }, "Mail.ReceivedMail ids: \"m\""},
        {[] { S::GetAllNoticeList(); }, "Notice.GetNoticeList "},
        {[] { S::GetChatMessages(ChannelKind::Team, 2, 3); },
         "Chat.GetMessages timestamp: 3 channel { channel: 5 channel_key: 2 }"},
        {[&] { S::SendChatMessage(line); }, nullptr},
        {[] { S::SendGetFriends(); }, "Friend.GetFriends "},
        {[] { S::SendInvitation(5, Pb::Combat); }, "Friend.SendInvitation player_id: 5 source: 3"},
        {[] { S::SendHandleInvitation(5, Pb::Reject); }, "Friend.HandleInvitation player_id: 5 type: 1"},
        {[] { S::SendRemoveFriend(5); }, "Friend.RemoveFriend player_id: 5"},
        {[] { S::SendRecommendFriend(); }, "Friend.GetRecommend "},
        {[] { S::GetFrindPlayersInfo({3, 2}); }, "Friend.GetPlayerInfos values: 3 values: 2"},

        {[] { S::GetRecommendGroups(); }, "Group.GetRecommendGroups "},
        {[] { S::GetGroupApplyList(); }, "Group.GetGroupApplyList "},
        {[] { S::SeachGroup("g"); }, "Group.SeachGroupByName value: \"g\""},
        {[] { S::GetGroupDetail(5); }, "Group.GetGroupDetail value: 5"},
        {[] { S::CreateGroup("g", 1, "d", 2, 3); },
         "Group.CreateGroup name: \"g\" badge_id: 1 detail: \"d\" status: 2 member_cups: 3 group_id: 0"},
        {[] { S::ModifyGroupData(1, 2, "d", 3, 4); },
         "Group.UpdateGroup group_id: 1 badge_id: 2 detail: \"d\" status: 3 member_cups: 4"},
        {[] { S::ModifyGroupName(1, "g", 2); },
         "Group.UpdateGroupName group_id: 1 name: \"g\" update_times: 2"},
        {[] { S::ApplyJoinGroup(1, "d"); }, "Group.ApplyJoinGroup group_id: 1 detail: \"d\""},
        {[] { S::HandleGroupApply(1, 2, 3, true); },
         "Group.HandleGroupApply group_id: 1 group_msg_id: 2 member_id: 3 result: true"},
        {[] { S::KickGroupMember(5); }, "Group.KickGroupMember value: 5"},
        {[] { S::QuitGroup(5); }, "Group.QuitGroup value: 5"},
        {[] { S::AppointGroupMember(9, 1, 2, 3); },
         "Group.AppointGroupMember type: 9 group_id: 1 member_id: 2 role: 3"},
        {[] { S::GetGroupNotices(); }, ""}, // in no group
        {[] { S::SendGroupNotice("d"); }, "Group.SendGroupNotice value: \"d\""},
        {[] { S::GetGroupProfile(5); }, "Group.GetGroupProfile value: 5"},

        {[&] { S::GetItemRankRequest(1, season, 2, 3); },
         "Rank.GetItemRank rank_id: 1 params: 8 params: 2 item_id: 3"},
        {[] { S::GetSeasonInfo(); }, "Season.GetSeason "},
        {[] { S::ReceiveBattlePassReward(true, 2); },
         "Season.ReceiveBattlePassReward premium_batle_pass: true level: 2 season_id: 0"},
        {[] { S::BuyPremiumBattlePass(); }, "Season.BuyPremiumBattlePass "},
        {[] { S::BuyBattlePassLevel(5); }, "Season.BuyBattlePassLevel level: 5"},
        {[] { S::GetExtraBoxAward(1, 2, 3); },
         "Season.ReceiveTaskCountReward task_type: 3 week_of_season: 1 index: 2"},
        {[] { S::OneClickBattlePass(5); }, "Season.OneClickBattlePass value: 5"},
        {[] { S::SeasonTaskOneKeyGet(); }, "Season.OneClickReceive "},
        {[] { S::GetTaskInfo(); }, "Task.GetTaskInfo "},
        {[] { S::ReceiveTaskReward(5); }, "Task.ReceiveTaskReward value: 5"},

        {[&] { S::CreateTeam(model, nullptr, member); },
         "Team.Create model { model_slot_id: 0 battle_id: 4 } leader { id: 5 avatar: 0 is_online: false "
         "is_ready: false pve_map_id: 0 } max_member_count: 3"},
        {[] { S::SendTeamInvitation(1, "Bo", 2, 3, 4); },
         "Team.SendInvitation player { id: 1 name: \"Bo\" avatar: 3 cups: 4 } invited_at: 2"},
        {[] { S::CancelTeamInvitation(5); }, "Team.CancelInvitation value: 5"},
        {[] { S::RefuseTeamInvitation(5, true); },
         "Team.RefuseInvitation player_id: 5 add_blocking_list: true"},
        {[&] { S::AgreeTeamInvitation(5, tank); }, nullptr},
        {[] { S::KickTeamMember(5); }, "Team.KickMember value: 5"},
        {[] { S::LeaveTeam(); }, "Team.Leave "},
        {[] { S::SetTeamStatus(1); }, "Team.SetStatus value: 1"},
        {[] { S::ChangeTeamModel(1, 2); }, "Team.ChangeModel model_slot_id: 1 battle_id: 2"},
        {[] { S::ApplyTeamJoin(1, "Bo", 2, 3, 4); },
         "Team.ApplyJoin player { id: 1 name: \"Bo\" avatar: 3 cups: 4 } apply_at: 2"},
        {[] { S::HandleTeamApplicaton(5, true); }, "Team.HandleApplicaton player_id: 5 agree: true"},
        {[] { S::CancelTeamApplicaton(5); }, "Team.CancelApplicaton value: 5"},
        {[] { S::GetTeamInfo(); }, "Team.GetTeam "},
        {[] { S::TeamDequeue(); }, "Team.Dequeue "},
        {[] { S::ContinueQueue(1); }, "Team.ContinueQueue value: 1"},

        {[] { S::GetActivityConfig(); }, "Activity.GetActivityConfig version: \"0\""},
        {[] { S::GetActivityReward(1, 2); },
         "Activity.ReceiveActivityReward activity_id: 1 activity_sub_id: 2"},
        {[] { S::BuyGrowthFund(); }, "Activity.BuyGrowthFund "},
    };
    // All operations run in one session. Were they answered, the handlers could change the
    // player's state in between, say by putting him into a group, and later lines of the table
    // would no longer fit.
    AnswerNothing();
    for (const auto& operation : operations) {
        // Taken separately for each operation, so a request too many counts against the operation
        // that made it.
        const std::string sent = SentBy(operation.call);
        // The text has to match as a whole, so an additional field or a second request fails as
        // well.
        if (operation.sent)
            EXPECT_EQ(sent, operation.sent);
        else
            EXPECT_NE(sent, "");
    }
}

TEST_F(RequestsTest, APurchaseTakesSixBytes) {
    std::string bytes;
    service.Run([&] {
        // The service hands over the request already parsed, and the test serializes it again to
        // see its size on the wire. The handler writes to a local variable of the test, which is
        // read after SentBy has waited for the service.
        service.commands.On<Pb::BuyGoodRequest>("Player.BuyGood",
                                                [&](auto&, const Pb::BuyGoodRequest& request) {
                                                    bytes = Protobuf::SerializeToHexString(request);
                                                    return Reply();
                                                });
    });
    SentBy([] { ServiceUtil::BuyGoods(40001, 3); });
    // A number takes one byte for every seven bits: 40001 is above 16383, the most that two bytes
    // hold, so it needs three, and the count of 3 needs one. With a tag byte in front of each of
    // the two fields that makes six.
    EXPECT_EQ(bytes, "08C1B8021003");
}

TEST_F(RequestsTest, AsksForWhatLightsTheRedDotsUntilTheHallIsReady) {
    Pb::PlayerInfo& info = *PlayerData::Instance().Info();
    // Being in group 8 is what the group's chat needs: the expected list asks for channel 4 with
    // the key 8.
    info.mutable_joined_group()->set_group_id(8);
    // The time up to which the group's chat was read, under a key that ends in the player's id. It
    // has to come back as the timestamp of the group's request, while the other channel has
    // nothing stored and asks from 0.
    Engine::Preferences::Current().SetText("groupchattime_10203", "1700000000000");
    Befriend(1);
    // Without an answer the player doesn't become ready, so the next SendReady has to ask for
    // everything again.
    Answer("Player.Ready", Reply::Drop());
    Answer("Chat.GetMessages", Reply::Drop()); // an empty history would change the read mark
    const char* const all =
        "Player.Ready \n"
        "Group.GetGroupNotices value: 0\n"
        "Chat.GetMessages timestamp: 1700000000000 channel { channel: 4 channel_key: 8 }\n"
        "Chat.GetMessages timestamp: 0 channel { channel: 1 channel_key: 10203 }";
    EXPECT_EQ(SentBy(&ServiceUtil::SendReady), all);
    Answer("Player.Ready", MakePtr<Pb::ReadyResponse>());
    // Still the full list: the answer that makes the player ready comes only after these requests
    // have gone out.
    EXPECT_EQ(SentBy(&ServiceUtil::SendReady), all);
    // SentBy waits for the service and not for the client's handler, so the flag needs a wait of
    // its own before the last call.
    EXPECT_TRUE(Until([] { return PlayerData::Instance().Ready; }));
    // Once the player is ready, the call sends nothing, not even the requests for chats and
    // notices.
    EXPECT_EQ(SentBy(&ServiceUtil::SendReady), "");
}

TEST_F(RequestsTest, InvitesFriendsWhileThereIsRoom) {
    const auto invite = [] { ServiceUtil::SendInvitation(5, Pb::Invalid); };
    FriendData& friends = *PlayerData::Instance().FriendData;
    // One below the limit, so there is just room for the player who is invited next.
    Befriend(friends.maxFriendCnt() - 1);
    EXPECT_EQ(SentBy(invite), "Friend.SendInvitation player_id: 5 source: 0");
    EXPECT_EQ(Toast(), Text("L257-SendRequest"));
    // Noted when the request is sent; nobody has accepted yet.
    EXPECT_TRUE(friends.IsAddInRequest(5));

    // Now player 5 has sent an invitation himself. The same call then has to accept it, with type
    // 0, and not send a second one, although his id is still noted as requested.
    friends.AddNewFriendInvitation(
        Filled<Pb::NewFriendInvitation>([](auto& pushed) { pushed.mutable_player()->set_id(5); }));
    EXPECT_EQ(SentBy(invite), "Friend.HandleInvitation player_id: 5 type: 0");

    // With the list full, an invitation to somebody new is held back and a toast gives the reason.
    // Player 6 is used because 5 already has a request and an invitation.
    Befriend(friends.maxFriendCnt());
    EXPECT_EQ(SentBy([] { ServiceUtil::SendInvitation(6, Pb::Invalid); }), "");
    EXPECT_EQ(Toast(), Text("L140-MaxFriend"));
}

TEST_F(RequestsTest, RanksTheRightPlayers) {
    constexpr int kAll = 110, kFriends = 111; // the season's boards of players
    const auto ask = [this](int board, int tank) {
        const std::string sent = SentBy([&] { ServiceUtil::GetRank(board, tank); });
        // Cuts off the command and the board, which leaves the part that differs. If there are no
        // params at all, find returns npos and substr throws, so the test fails and doesn't
        // compare nonsense.
        return sent.substr(sent.find("params"));
    };
    // Tank 0 stands for no particular tank and is left out; tank 2000 below becomes a second
    // parameter.
    EXPECT_EQ(ask(kAll, 0), "params: 0 time: 0");
    EXPECT_EQ(ask(kAll, 2000), "params: 0 params: 2000 time: 0");
    // The board of friends has to name its players. The player's own id is among them even when he
    // has no friends, so that he can find himself on it.
    EXPECT_EQ(ask(kFriends, 0), "params: 0 ids: 10203 time: 0");
    Befriend(1);
    // Friends come first and the player himself last.
    EXPECT_EQ(ask(kFriends, 0), "params: 0 ids: 500 ids: 10203 time: 0");
}

TEST_F(RequestsTest, KeepsRequestsOfClosedFeaturesToItself) {
    // Closes four features, one with "Lock" and the others with "Off"; both values have to keep
    // requests back.
    tables.Change(
        "UPDATE common_string_options SET value = '[[\"FriendUI\", \"Off\"], [\"Season\", \"Lock\"], "
        "[\"GroupMainUI\", \"Off\"], [\"MailUI\", \"Off\"]]' WHERE keyname = 'model_switch'");
    // The changed row takes effect by loading the tables again, so this has to come before the
    // calls.
    tables.Load();
    // One call for each of the closed features, gathered in one go, so a single request that slips
    // through already fails the check.
    const std::string sent = SentBy([] {
        ServiceUtil::SendGetFriends();
        ServiceUtil::GetSeasonInfo();
        ServiceUtil::GetGroupDetail(5);
        ServiceUtil::GetMailHeadList();
    });
    EXPECT_EQ(sent, "");
    // These four are held back without a word to the player.
    EXPECT_EQ(Toast(), "");
    // An invitation is held back as well, but here the player is told by a toast that the feature
    // isn't open.
    EXPECT_EQ(SentBy([] { ServiceUtil::SendInvitation(5, 0); }), "");
    EXPECT_EQ(Toast(), Text("L282-NotOpen"));
}

} // namespace
