// Friends, who of them is online, mail, notices and battle reports.

#include "engine/core/Preferences.h"
#include "foundation/timing/TimerManager.h"
#include "session/player/BattleReportData.h"
#include "session/player/FriendData.h"
#include "session/player/LinkedPlayerMgr.h"
#include "session/player/MailData.h"
#include "session/player/PlayerRecords.h"
#include "session/player/UiNoticeData.h"
#include "session/player/chat/ChatData.h"
#include "session/player/fixture/Requests.h"
#include "session/player/fixture/SignedIn.h"
#include "session/player/group/GroupData.h"
#include "session/player/team/TeamData.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// The signed-in player has the id 1001. Season 8 runs, and the ranking tests rely on it, because
// cups of another season count as 0.
class SocialData : public SignedIn {
protected:
    SocialData() { SignIn("season_data { season { season_id: 8 } }"); }

    FriendData& Friends() { return *Player().FriendData; }
    LinkedPlayerMgr& Linked() { return *Player().LinkedPlayerMgr; }

    // Keeps the order of the list, so the tests can check ranking as well as content.
    template <class List>
    static std::vector<std::int64_t> Ids(const List& records) {
        std::vector<std::int64_t> ids;
        for (const auto& record : records)
            ids.push_back(record->id());
        return ids;
    }
};

} // namespace

// --- friends

TEST_F(SocialData, FriendsAreRankedWithThePlayerHimself) {
    Player().Info()->set_season_id(8);
    Player().Info()->set_cups(40);
    // At first only the ids of the friends are known; their records follow in an answer of their
    // own.
    Friends().SetFriendData(FromText<Pb::PbFriendData>("friends: [2, 3, 4]"));
    const auto infos =
        Binaries<Pb::PlayerInfo>({"id: 2 season_id: 8 cups: 30 status: 1", "id: 3 season_id: 7 cups: 900",
                                  "id: 4 season_id: 8 cups: 50 status: 3"});
    // Two screens asked at the same time.
    Friends().SetFriendPlayerInfo(infos->items());
    // The same answer once more must not put anybody into the list twice.
    Friends().SetFriendPlayerInfo(infos->items());

    // Player 4 has 50 cups, the player himself 40 and player 2 has 30. Player 3 comes last: his
    // 900 are from season 7 and count as 0.
    EXPECT_THAT(Ids(Friends().GetFriendInfoList()), ElementsAre(4, 1001, 2, 3));
    EXPECT_EQ(Friends().GetPlayerInfoByPlayerId(1001), Player().Info());
    EXPECT_EQ(Friends().GetPlayerInfoByPlayerId(3)->cups(), 0); // won in the last season
    // The ranking has four entries, but the player isn't his own friend.
    EXPECT_EQ(Friends().FriendCnt(), 3);
    EXPECT_THAT(Linked().OnlinePlayersIds(), ElementsAre(2, 3)); // neither the player nor who is offline
}

// Both players see the same order: nobody comes first just because the list is his own.
TEST_F(SocialData, OfTwoWithEqualCupsOneIsFirstForBoth) {
    Player().Info()->set_season_id(8);
    Player().Info()->set_cups(40);
    Friends().SetFriendData(FromText<Pb::PbFriendData>("friends: [7, 9, 2000]"));
    // With 40 cups each, the lower id goes first: 7, 1001, 2000. Player 9 has the lowest 32-bit
    // value, for which a comparison by subtraction would overflow and could put him at the top.
    Friends().SetFriendPlayerInfo(
        Binaries<Pb::PlayerInfo>({"id: 2000 season_id: 8 cups: 40", "id: 9 season_id: 8 cups: -2147483648",
                                  "id: 7 season_id: 8 cups: 40"})
            ->items());
    EXPECT_THAT(Ids(Friends().GetFriendInfoList()), ElementsAre(7, 1001, 2000, 9));
}

TEST_F(SocialData, InvitationsComeOldestFirstAndGoWhenTheyAreAnswered) {
    Friends().SetFriendData(
        FromText<Pb::PbFriendData>("recv_invitations { player_id: 5 invitation_time: 20 } recv_invitations { "
                                   "player_id: 6 invitation_time: 10 }"));
    // Its time of 5 is the earliest, yet an invitation that arrives later is appended at the end.
    // Only the stored ones are sorted by time, 10 before 20.
    Friends().AddNewFriendInvitation(
        FromText<Pb::NewFriendInvitation>("player { id: 7 } invitation_time: 5 source { source: 2 }"));
    std::vector<std::int64_t> inviters;
    for (const auto& [id, invitation] : Friends().FriendInvitations())
        inviters.push_back(id);
    EXPECT_THAT(inviters, ElementsAre(6, 5, 7));
    // Player 7 came with a record of his own, while 5 and 6 were given as bare ids; only those two
    // are listed here.
    EXPECT_THAT(Friends().GetLinkedPlayerIds(), ElementsAre(6, 5));

    // Player 5 now has a record, too. Removal has to work for him as well as for 7, whose record
    // came with the invitation, and leave 6 alone.
    Friends().SetFriendPlayerInfo(Binaries<Pb::PlayerInfo>({"id: 5"})->items());
    Friends().RemoveFriendInvitations(5);
    Friends().RemoveFriendInvitations(7);
    EXPECT_FALSE(Friends().GetFriendInvitation(5));
    EXPECT_EQ(Friends().FriendInvitations().size(), 1u);
}

// Each has asked the other. Once they are friends nobody waits, and after that either may ask again.
TEST_F(SocialData, FriendshipEndsWhatBothHaveAsked) {
    // Player 5 stands on both sides, as one who was asked and as one who asks. Becoming friends
    // has to clear both entries.
    Friends().SetFriendData(FromText<Pb::PbFriendData>(
        "send_invitations: 5 recv_invitations { player_id: 5 invitation_time: 10 }"));
    Friends().AddNewFriend(FromText<Pb::PlayerInfo>("id: 5 status: 1"));
    EXPECT_TRUE(Friends().FriendInvitations().empty());
    EXPECT_FALSE(Friends().IsAddInRequest(5));
}

TEST_F(SocialData, RemovedFriendTakesHisUnreadLinesAlong) {
    Friends().AddNewFriend(FromText<Pb::PlayerInfo>("id: 2 status: 1"));
    const auto line = FromText<Pb::TextMessage>("sender_id: 2 receiver_id: 1001 channel { channel: 1 }");
    const auto lines = MakePtr<Pb::TextMessages>();
    *lines->add_messages() = *line;
    Player().ChatData->AddMessages(lines);
    EXPECT_EQ(Player().ChatData->GetAllNotReadDotNum(), 1);

    // Listens only from here on, so the events of the friendship and of the first line are not in
    // the log.
    EventLog events(
        {"UpdateLinkedPlayers", "NewMessageCount", "CancelTeamMemberInvite", "FlushFriendChatIcon"});
    // The unread line goes with the friend, so the message count is sent anew as 0. Open
    // invitations to the team and the chat icon are told as well.
    Friends().RemoveFriend(2);
    EXPECT_THAT(events.Take(), ElementsAre("UpdateLinkedPlayers", "NewMessageCount 0",
                                           "CancelTeamMemberInvite 2 false", "FlushFriendChatIcon 2"));
    EXPECT_THAT(Friends().GetFriendInfoList(), IsEmpty());
    Friends().RemoveFriend(2); // isn't a friend any more, but a screen may still show him
    EXPECT_THAT(events.Take(), ElementsAre("CancelTeamMemberInvite 2 false", "FlushFriendChatIcon 2"));
    // Another cached id makes this a new line and not a repeat of the first. Its sender is no
    // friend any more, so it must not count as unread.
    lines->mutable_messages(0)->set_msg_cached_id(7); // written before that, and late
    Player().ChatData->AddMessages(lines);
    EXPECT_EQ(Player().ChatData->GetAllNotReadDotNum(), 0) << "nobody could read it";
}

// --- who is online

TEST_F(SocialData, RefreshKeepsWhoIsThereAndPassesRecordsOn) {
    Friends().AddNewFriend(FromText<Pb::PlayerInfo>("id: 2 status: 1"));
    Friends().AddNewFriend(FromText<Pb::PlayerInfo>("id: 3 status: 1"));
    EventLog events({"UpdateLinkedPlayers"});
    // Player 2 drops out by his status and 4 comes in. Player 3 isn't named and therefore stays,
    // and the player himself is never listed.
    const auto news = Binaries<Pb::PlayerInfo>(
        {"id: 2 status: 2 season_id: 8 cups: 5", "id: 4 status: 6", "id: 1001 status: 1"});
    // This byte announces another one that doesn't follow, so Protobuf can't parse it. The other
    // records have to be used all the same.
    news->add_items("\xff"); // a record that can't be read
    Linked().Update(news);
    EXPECT_THAT(Linked().OnlinePlayersIds(), ElementsAre(3, 4));
    EXPECT_EQ(Friends().GetPlayerInfoByPlayerId(2)->cups(), 5);
    // One event for the whole batch, although one player left and another came.
    EXPECT_THAT(events.Take(), ElementsAre("UpdateLinkedPlayers"));
    EXPECT_TRUE(stage.log.Contains("A player's record can't be read"));
}

TEST_F(SocialData, FriendInTheSameGroupStaysWhenEitherTieEnds) {
    // Player 2 has two ties to the player, as a friend and through group 9. Player 3 has only the
    // group.
    Player().Info()->mutable_joined_group()->set_group_id(9);
    Friends().AddNewFriend(FromText<Pb::PlayerInfo>("id: 2 status: 1 joined_group { group_id: 9 }"));
    Linked().AddGroupPlayer(FromText<Pb::PlayerInfo>("id: 3 status: 3 joined_group { group_id: 9 }"));
    EventLog events({"UpdateLinkedPlayers"});
    // The friendship keeps player 2 in the list.
    Linked().RemoveGroupPlayers(9);
    EXPECT_THAT(Linked().OnlinePlayersIds(), ElementsAre(2));
    EXPECT_EQ(events.Take().size(), 1u);
    // Now the friendship ends, but both records still name group 9, so player 2 stays. Nothing has
    // changed for a screen, hence no event.
    Linked().RemoveFriend(2);
    EXPECT_THAT(Linked().OnlinePlayersIds(), ElementsAre(2));
    EXPECT_THAT(events.Take(), IsEmpty());
}

TEST_F(SocialData, SuggestsOnlyWhoIsFreeForTheTeam) {
    for (const char* text : {"id: 2 status: 1", "id: 3 status: 1", "id: 4 status: 1"})
        Friends().AddNewFriend(FromText<Pb::PlayerInfo>(text));
    // One friend is invited already and another has applied, which leaves only player 4 to be
    // suggested.
    Player().TeamData->AddInvilistId(FromText<Pb::PbPlayerProfile>("id: 2"), 0);
    Player().TeamData->AddApplyId(FromText<Pb::PbPlayerProfile>("id: 3"));
    // Asked ten times, so that a choice among several candidates would hardly give 4 each time.
    for (int i = 0; i < 10; ++i)
        EXPECT_EQ(Linked().SelectRecommendPlayer()->id(), 4);
    // With the last free friend in the team there is nobody left, and the result is null.
    Player().TeamData->AddNewMember(FromText<Pb::PbTeamMember>("id: 4"));
    EXPECT_FALSE(Linked().SelectRecommendPlayer());
}

TEST_F(SocialData, RefreshEndsWithThePlayer) {
    // Counts living timers by trying each id below a fresh one. The probe is removed before
    // counting, so it doesn't stay behind as a timer itself.
    const auto timers = [] {
        const std::int64_t newest =
            TimerManager::Instance().AddDelay(0, [] {}); // ids count on through all tests
        TimerManager::Instance().Remove(newest);
        int count = 0;
        for (std::int64_t id = 1; id < newest; ++id)
            count += TimerManager::Instance().IsTimerExist(id);
        return count;
    };
    // Other timers may be running, so the test compares with this number and not with 0.
    const int before = timers();
    Linked().InvokeRepeating(-1, 5000);
    // Starting the refresh a second time must not leave two timers running.
    Linked().InvokeRepeating(-1, 5000);
    EXPECT_EQ(timers(), before + 1);
    // Clearing the player has to take the timer along, or it would go on for a player who is gone.
    PlayerData::Clear();
    EXPECT_EQ(timers(), before);
}

TEST_F(SocialData, RefreshAsksOnceForAllTheTimeThatAPhoneHasSlept) {
    Requests requests;
    Linked().OnlinePlayers[2] = FromText<Pb::PlayerInfo>("id: 2");
    Linked().InvokeRepeating(-1, 5000);
    // The first check is due at once. Three hours hold 2160 intervals of five seconds, but a
    // single request makes up for them, and the next is due a full interval later.
    for (const std::int64_t time : {0, 10'800'000, 5000}) {
        clock.Advance(time);
        TimerManager::Instance().Check();
        EXPECT_EQ(requests.Take().size(), 1u) << time;
    }
}

// --- mail and notices

TEST_F(SocialData, MailCountsWhatIsUnreadOrWaitsToBeTaken) {
    MailData& mail = *Player().MailData;
    // A mail counts while it is unread or its enclosure waits with state 1; state 2 means taken.
    // So 'new', 'gift' and 'both' count, and 'done' doesn't.
    const auto heads = FromText<Pb::GetMailHeadResponse>(
        "mails { id: 'new' } mails { id: 'gift' read_state: 1 enclosure_state: 1 }"
        "mails { id: 'done' read_state: 1 enclosure_state: 2 } mails { id: 'both' enclosure_state: 1 }");
    EventLog events({"OnRefreshMailRedPoint", "DeleteMailSuccess", "RewardMailSuccess"});
    mail.Init(PartsOf(heads, heads->mutable_mails()));
    EXPECT_THAT(events.Take(), ElementsAre("OnRefreshMailRedPoint 3"));

    mail.ReadMail("new"); // nothing to take: looking at it is enough
    // Reading again must not lower the count a second time. 'both' is read next but still holds an
    // enclosure, so 3 goes down to 2 only.
    mail.ReadMail("new");
    mail.ReadMail("both");
    EXPECT_EQ(mail.unReadMailCount, 2);
    // A full count has to agree with the one that was kept up step by step.
    mail.UpdateUnReadMailCount();
    EXPECT_EQ(mail.unReadMailCount, 2);

    // RewardMailSuccess gets no id, so the mail must be named beforehand. SetDeleteId does the
    // same for DeleteMail.
    mail.TellMianRewardId("gift");
    mail.RewardMailSuccess();
    EXPECT_EQ(mail.unReadMailCount, 1);
    mail.SetDeleteId("both");
    // Empties the log, so that the next check sees only what the failed removal sends.
    events.Take();
    mail.DeleteMail(*FromText<Pb::RemoveMailResponse>("success: false"));
    EXPECT_THAT(events.Take(), IsEmpty());
    // 'both' still waited for its enclosure, so its removal brings the count from 1 to 0.
    mail.DeleteMail(*FromText<Pb::RemoveMailResponse>("success: true"));
    EXPECT_THAT(events.Take(), ElementsAre("OnRefreshMailRedPoint 0", "DeleteMailSuccess true"));
    EXPECT_EQ(mail.MailHeads().size(), 3u);
}

TEST_F(SocialData, NoticesAreUnreadUntilThisPlayerOpensThem) {
    UiNoticeData& notices = *Player().NoticeData;
    // The ids of opened notices are kept under a key that ends with the player's id, and they must
    // be there before Init. The part that isn't a number has to be skipped without losing the
    // others.
    Engine::Preferences::Current().SetText("notice1001", "11|broken|13");
    EventLog events({"NoticeCount"});
    // Notices 11 and 12 are shown, and 14 has no status and isn't. As 11 was opened before, only
    // 12 is unread; 15 then makes it 2, and the withdrawal of 12 makes it 1 again.
    notices.Init(FromText<Pb::NoticeDatas>(
        "n_data { notice_id: 11 status: 1 } n_data { notice_id: 12 status: 1 } n_data { notice_id: 14 }"));
    EXPECT_EQ(notices.ShowNoticeList.size(), 2u);
    notices.Add(FromText<Pb::NoticeData>("notice_id: 15 status: 1"));
    notices.Add(FromText<Pb::NoticeData>("notice_id: 12 status: 0")); // withdrawn
    EXPECT_THAT(events.Take(), ElementsAre("NoticeCount 1", "NoticeCount 2", "NoticeCount 1"));
}

// --- battle reports

TEST_F(SocialData, ReportsStayNewestFirstWithinTheLimit) {
    BattleReportData& reports = *Player().ReportData;
    const auto limit = static_cast<std::int64_t>(reports.maxReportNum());
    ASSERT_GT(limit, 1);
    const auto report = [](std::int64_t id, std::int64_t end) {
        return FromText<Pb::PbBattleReport>(
            Engine::Format("channel {{ battle_instance_id: {0} end_at: {1} }}", id, end));
    };
    // Fills the list exactly to its limit, with ends at 10, 20 and so on, so that each further
    // report pushes an old one out.
    for (std::int64_t id = 1; id <= limit; ++id)
        reports.AddPlayerBattleReport(report(id, id * 10));
    reports.AddPlayerBattleReport(report(500, 15)); // ended before the others

    const auto stored = MakePtr<Pb::GetBattleReportsResponse>();
    stored->add_reports()->set_data("\xff");
    // The same battle again: taken twice, it would push out another report and stand at ids[1] and
    // ids[2].
    stored->add_reports()->set_data(Protobuf::Serialize(*report(limit, limit * 10))); // is held already
    // This is the newest only while the limit is below 1000, because the last report above ends at
    // limit * 10.
    stored->add_reports()->set_data(Protobuf::Serialize(*report(600, 10'000)));
    reports.SetPlayerBattleReports(stored);

    const std::vector<std::int64_t> ids = reports.GetInstanceIdList();
    EXPECT_EQ(static_cast<std::int64_t>(ids.size()), limit);
    EXPECT_EQ(ids[0], 600);
    EXPECT_EQ(ids[1], limit);
    EXPECT_FALSE(reports.BattleReportExist(500));
}

TEST_F(SocialData, ResultCountsOnceEvenWhenItsReportIsNotKept) {
    BattleReportData& reports = *Player().ReportData;
    // The battle's id is remembered apart from the reports: no report 77 exists, and still the
    // second call is refused.
    EXPECT_TRUE(reports.BeginResult(77));
    EXPECT_FALSE(reports.BattleReportExist(77));
    EXPECT_FALSE(reports.BeginResult(77));
}
