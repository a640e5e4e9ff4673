// What the handlers of the hall's services do with answers and pushes.

#include "data/records/ErrorCode.h"
#include "data/records/items/ItemIds.h"
#include "engine/core/Preferences.h"
#include "engine/draw/TextMarkup.h"
#include "fixtures/Pictures.h"
#include "foundation/prefs/PreferenceKey.h"
#include "foundation/util/StringUtils.h"
#include "foundation/util/Util.h"
#include "program/GameManager.h"
#include "session/player/FriendData.h"
#include "session/player/MailData.h"
#include "session/player/MessageParts.h"
#include "session/player/fixture/Requests.h"
#include "session/player/fixture/SignedIn.h"
#include "session/player/group/GroupData.h"
#include "session/player/season/SeasonData.h"
#include "session/player/team/TeamData.h"
#include "session/service/callbacks/ActivityCallback.h"
#include "session/service/callbacks/FriendCallback.h"
#include "session/service/callbacks/GroupCallback.h"
#include "session/service/callbacks/MailCallback.h"
#include "session/service/callbacks/SeasonCallback.h"
#include "session/service/callbacks/TeamCallback.h"

using namespace Assets::Scripts::Service::Callbacks;
using Engine::Preferences;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Calls the handlers directly, with no connection between. Answering comes first and gives a
// handler its packets; then the test calls the method for the answer or push with a body written
// as protobuf text.
class HallCallbacks : public SignedIn {
protected:
    static Ptr<ServicePacket> Packet(const PacketBody& body = nullptr) {
        const auto packet = MakePtr<ServicePacket>(*ClientProtocol(), true);
        packet->Body = body;
        return packet;
    }
    // The handler, ready for the answer to this request.
    template <class Callback>
    static Callback& Answering(Callback& callback, const PacketBody& request = nullptr) {
        // The second packet stands for the answer and the third for the request. Several answers
        // have no body, so the handler must learn from the request what was changed.
        callback.Reset(nullptr, Packet(), Packet(request));
        return callback;
    }

    TeamCallback team;
    FriendCallback friends;
    SeasonCallback season;
    ActivityCallback activity;
};

} // namespace

TEST_F(HallCallbacks, TeamBeginsWithItsHistory) {
    // Records what the client asks for from here on; Take hands over the record so far, so that
    // each check sees what is new.
    Requests requests;
    EventLog events({"CheckTeamInvited", "FlushTeamMember", "TeamStateChange", "RequestTeamSuccess"});
    // Bob is named only in the request's invitation, and the last event below takes his name from
    // there.
    Answering(team, FromText<Pb::CreateTeamRequest>("invitation { player { id: 2 name: 'Bob' } }"))
        .Create(FromText<Pb::PbTeam>("id: 8 max_member_count: 3 members { id: 1001 }"));
    EXPECT_THAT(events.Take(), ElementsAre("CheckTeamInvited", "FlushTeamMember", "TeamStateChange",
                                           "RequestTeamSuccess Bob"));
    constexpr const char* kHistory = "Chat.GetMessages timestamp: 0 channel { channel: 5 channel_key: 8 }";
    // The team's id 8 is the key of its chat channel. The history is asked for twice on this path,
    // and the test holds that number fixed.
    EXPECT_THAT(requests.Take(), ElementsAre(kHistory, kHistory));
}

TEST_F(HallCallbacks, MembersDecideWhetherToGoOn) {
    // The player himself is 1001 and his team mate is 2.
    Player().TeamData->JoinedTeam(FromText<Pb::PbTeam>("id: 8 members { id: 1001 } members { id: 2 }"));
    EventLog events({"TeamTryAgain", "FlushTeamState", "FlushTeamMember", "TeamMemberExit"});
    // Status 1 means that the mate goes on and 0 that he leaves. The event carries the status
    // first and then the player, so "1 2" is mate 2 agreeing.
    Answering(team).NotifyContinueQueue(FromText<Pb::PbPlayerStatus>("player_id: 2 status: 1"));
    EXPECT_TRUE(Player().TeamData->MemberState(2));
    EXPECT_THAT(events.Take(), ElementsAre("TeamTryAgain 1 2", "FlushTeamState", "FlushTeamMember"));
    team.NotifyContinueQueue(FromText<Pb::PbPlayerStatus>("player_id: 2 status: 0"));
    EXPECT_THAT(events.Take(),
                ElementsAre("TeamTryAgain 0 2", "FlushTeamState", "FlushTeamMember", "TeamMemberExit"));
    EXPECT_EQ(Player().TeamData->GetPlayerState(2), TeamData::PlayerState::Exit);
    // A new queue begins a new round: the mate who was marked as leaving is back to waiting.
    team.NotifyQueue(nullptr);
    EXPECT_EQ(Player().TeamData->GetPlayerState(2), TeamData::PlayerState::Wait);
    // The answer comes only after the queue has begun. The player stays in the queue, and can agree again the
    // next time.
    Answering(team, FromText<Pb::PbInt32>("value: 1")).ContinueQueue(nullptr);
    // The player had agreed, as the request's value 1 says, but this late answer must not mark him
    // ready again in the round that has just begun.
    EXPECT_THAT(events.Take(), IsEmpty());
    EXPECT_FALSE(Player().TeamData->IsReady());
}

// A battle may have been found for the player alone just as he came into the team.
TEST_F(HallCallbacks, TheEndOfATeamsQueueLeavesAMateInHisOwnBattle) {
    std::vector<std::string> scenes;
    stage.world.Create("Managers")->Add<Client::GameManager>();
    // Replaces the loading of scenes with a note of their names; the empty function it returns
    // loads nothing.
    stage.world.GetScenes().SetSource([&](Engine::World&, const std::string& name) {
        scenes.push_back(name);
        return [] {};
    });
    // That this is set is what marks the player as having a battle of his own, whatever it holds.
    Player().GameGo = MakePtr<Pb::GameGo>();
    team.NotifyDequeue(FromText<Pb::PbInt64>("value: 2"));
    // The first check is that nothing happens, so there is no event to wait for. The stage runs on
    // for the same time in both cases, and the second one shows that this is long enough for a
    // scene to change.
    stage.Step(2);
    EXPECT_THAT(scenes, IsEmpty());
    Player().GameGo = nullptr; // now he has no battle of his own
    team.NotifyDequeue(FromText<Pb::PbInt64>("value: 2"));
    stage.Step(2);
    EXPECT_THAT(scenes, ElementsAre("InterimScene"));
}

TEST_F(HallCallbacks, AnswersToFriendRequestsAreToldInTheHallOnly) {
    // Both players have an open request, so that the test can see them removed.
    Player().FriendData->SetFriendRequestList(2);
    Player().FriendData->SetFriendRequestList(3);
    // Type 1 is a refusal. It comes before the player is in the hall, so no tip is shown, but the
    // request of player 2 is removed all the same.
    Answering(friends).NotifyHandleInvitation(
        FromText<Pb::NotifyHandleInvitation>("type: 1 player { id: 2 name: 'Bob' }"));
    EXPECT_EQ(Tip(), "");
    EnterHall();
    EventLog events({"UpdateLinkedPlayers", "HandleInvitation"});
    // The name looks like a placeholder of a format. It must come out as it is, so it may not be
    // treated as part of the pattern when the tip is built.
    friends.NotifyHandleInvitation(
        FromText<Pb::NotifyHandleInvitation>("type: 0 player { id: 3 name: '{0}%s' status: 3 }"));
    EXPECT_EQ(Tip(), "{0}%s accepted your request.");
    EXPECT_FALSE(Player().FriendData->IsAddInRequest(2) || Player().FriendData->IsAddInRequest(3));
    friends.HandleInvitation(
        FromText<Pb::HandleInvitationResponse>("type: 0 player { id: 4 name: 'Cleo' status: 3 }"));
    EXPECT_EQ(Tip(), "You and Cleo are friends now.");
    friends.HandleInvitation(FromText<Pb::HandleInvitationResponse>("type: 1 player { id: 5 }"));
    EXPECT_THAT(events.Take(), ElementsAre("UpdateLinkedPlayers", "UpdateLinkedPlayers", "HandleInvitation",
                                           "HandleInvitation"));
    // Player 3 accepted and 4 was accepted. Players 2 and 5, whose answers were of type 1, are not
    // friends.
    EXPECT_THAT(Player().FriendData->GetFriendData(), ElementsAre(3, 4));
}

TEST_F(HallCallbacks, FounderLeadsHisGroupAtOnce) {
    MissingPictures::Expect("gold"); // the group's screen opens, and these tables have no pictures
    GroupCallback group;
    Answering(group).CreateGroup(FromText<Pb::PbGroup>("info { id: 9 name: 'Nine' badge_id: 3 }"));
    // The group and the role are set from this answer itself, with no need for a further message.
    EXPECT_EQ(Player().GroupId(), 9);
    EXPECT_EQ(Player().Info()->joined_group().role(), 0);
    // The answer is empty, so the new name can come only from the request.
    Answering(group, FromText<Pb::UpdateGroupNameRequest>("group_id: 9 name: 'Ten'"))
        .UpdateGroupName(nullptr);
    EXPECT_EQ(Player().Info()->joined_group().group_name(), "Ten");
    // This request has a badge and no name. The name set just before must survive it.
    Answering(group, FromText<Pb::UpdateGroupRequest>("group_id: 9 badge_id: 4")).UpdateGroup(nullptr);
    EXPECT_EQ(Player().Info()->joined_group().group_icon(), 4);
    // Another member changes the group.
    Answering(group).NotifyGroupChanged(FromText<Pb::PbGroupInfo>("id: 9 name: 'Eleven' badge_id: 3"));
    // A push has no request to go by, so both values are taken from its body, and the badge goes
    // back from 4 to 3.
    EXPECT_EQ(Player().Info()->joined_group().group_name(), "Eleven");
    EXPECT_EQ(Player().Info()->joined_group().group_icon(), 3);
}

TEST_F(HallCallbacks, WhoComesIntoAGroupAsksForAllThatItHas) {
    GroupCallback group;
    Requests requests;
    // Group 9 is the key for its chat history and the value for its details. The notices are asked
    // for from 0, which is where someone new has to begin.
    Answering(group).NotifyJoinedGroupOk(FromText<Pb::PbPlayerGroup>("group_id: 9 role: 3"));
    EXPECT_THAT(requests.Take(),
                ElementsAre("Chat.GetMessages timestamp: 0 channel { channel: 4 channel_key: 9 }",
                            "Group.GetGroupDetail value: 9", "Group.GetGroupNotices value: 0"));
}

TEST_F(HallCallbacks, EditOfAGroupThatThePlayerHasLeftChangesNothing) {
    GroupCallback group;
    // Two ways of having left: the player is in no group, or already in group 10. The edits below
    // are all about group 9.
    for (const std::string now : {"", "joined_group { group_id: 10 }"}) {
        SignIn("player_data { info { " + now + " } }");
        // Comparing the whole record as text catches a change in any field, not just in the name
        // and the badge.
        const std::string before = Player().Info()->ShortDebugString();
        Answering(group, FromText<Pb::UpdateGroupNameRequest>("group_id: 9 name: 'Ten'"))
            .UpdateGroupName(nullptr);
        Answering(group, FromText<Pb::UpdateGroupRequest>("group_id: 9 badge_id: 4")).UpdateGroup(nullptr);
        Answering(group).NotifyGroupChanged(FromText<Pb::PbGroupInfo>("id: 9 name: 'Ten'"));
        EXPECT_EQ(Player().Info()->ShortDebugString(), before);
    }
}

// The player has turned to the next mail before the answer comes.
TEST_F(HallCallbacks, AnswersAboutAMailChangeNoOtherOne) {
    MailData& mails = *Player().MailData;
    const auto heads = FromText<Pb::GetMailHeadResponse>(
        "mails { id: 'a' enclosure_state: 1 } mails { id: 'b' enclosure_state: 1 } mails { id: 'c' }");
    mails.Init(PartsOf(heads, heads->mutable_mails()));
    MailCallback callback;
    // The mail on the screen is now "b", while the answer is about "a". The handler has to follow
    // the ids in the request; going by the current choice would mark "b" as taken.
    mails.TellMianRewardId("b");
    Answering(callback, FromText<Pb::MailIds>("ids: 'a'")).OpenMailEnclosure(nullptr);
    EXPECT_EQ(mails.MailHeads()[0]->enclosure_state(), Pb::EnclosureStateTaken);
    EXPECT_EQ(mails.MailHeads()[1]->enclosure_state(), Pb::EnclosureStateNew);
    // The same again for deleting: "c" is chosen, but the request names "a", so "b" and "c"
    // remain.
    mails.SetDeleteId("c");
    Answering(callback, FromText<Pb::MailIds>("ids: 'a'"))
        .DeleteMails(FromText<Pb::RemoveMailResponse>("success: true"));
    ASSERT_EQ(mails.MailHeads().size(), 2u);
    EXPECT_EQ(mails.MailHeads()[0]->id(), "b");
}

TEST_F(HallCallbacks, MarksInANameAreShownAndThoseAroundItObeyed) {
    EnterHall();
    // Gives the message a mark of its own, so the test can tell it from the marks in the name.
    // Here the player's name stands between bold marks.
    tables.I18NTranslations->insert_or_assign("GroupMsg_6", "<b>{0}</b>");
    // The single quotes belong to the protobuf text. The name itself begins by closing a bold mark
    // and opening a very large size.
    const std::string name = "'</b><size=500>Boss'";
    GroupCallback group;
    Answering(group).NotifyGroupApplyRefuse(FromText<Pb::PbPlayerGroup>("group_name: " + name));
    const auto tip = Engine::TextMarkup::Parse(Tip(), true);
    // Part of the name's mark is still there to read after parsing, so it was treated as text. How
    // its first character is written is left open.
    EXPECT_THAT(tip.shown, testing::EndsWith("size=500>Boss declined your application."));
    // This message has no marks of its own, so a span here could come only from the name.
    EXPECT_THAT(tip.spans, IsEmpty());

    std::string background;
    const auto joined = FromText<Pb::PbGroupMessage>("members { name: " + name + " }");
    const auto line = Engine::TextMarkup::Parse(
        GroupData::GroupTips(Pb::Join, joined->members(), background, ChannelKind::Group), true);
    // One span, and it reaches the end of the line. Had the "</b>" in the name been obeyed, the
    // bold would have ended before "Boss"; had the size been obeyed, there would be a second span.
    ASSERT_EQ(line.spans.size(), 1u);
    EXPECT_EQ(line.spans[0].last, std::ssize(line.shown));
}

TEST_F(HallCallbacks, ClaimsCountOnlyWhenSomethingWasGiven) {
    SignIn("season_data { season { season_id: 2 } }");
    EventLog events({"ReceiveBattlePassRewardSuccess"});
    // The answer does not say which level was claimed, so level 7 of the premium pass is read from
    // here.
    const auto request = FromText<Pb::BattlePassRewardRequest>("level: 7 premium_batle_pass: true");
    // An answer without items means that nothing was given, so the level stays open and no event
    // is sent.
    Answering(season, request).ReceiveBattlePassReward(FromText<Pb::BattlePassRewardResponse>(""));
    EXPECT_FALSE(Player().SeasonData->IsGetPremiumPassRewards(7));
    EXPECT_THAT(events.Take(), IsEmpty());
    // Reset is not called again, so the handler still holds the request for level 7.
    season.ReceiveBattlePassReward(
        FromText<Pb::BattlePassRewardResponse>("show_items { items { item_id: 3 } }"));
    EXPECT_TRUE(Player().SeasonData->IsGetPremiumPassRewards(7));
    // Here the levels come in the answer itself, in separate lists for the two passes.
    season.OneClickBattlePass(
        FromText<Pb::SeasonOneClickPassResponse>("standard_rewards: [7, 8] premium_rewards: 7"));
    EXPECT_TRUE(Player().SeasonData->IsGetStandardPassRewards(8));
    season.OneClickReceive(
        FromText<Pb::SeasonOneClickResponse>("task_counts { task_type: 3 week_of_season: 2 index: 5 }"));
    EXPECT_TRUE(Player().SeasonData->IsGetExtraAward(2, 3, 3));
    EXPECT_FALSE(Player().SeasonData->IsGetExtraAward(2, 2, 3));
}

TEST_F(HallCallbacks, PassRewardsWhoseAnswerWasLostAreNotOfferedForEver) {
    SignIn("season_data { season { season_id: 2 } }");
    // Enough experience to open several levels. The check below needs more than one reward on
    // offer, so that one less can be told from none.
    Own(ItemId::BattlePassExp, 900);
    const SeasonData& pass = *Player().SeasonData;
    const std::int32_t offered = pass.GetSeasonAwardRedDot();
    ASSERT_GT(offered, 1);
    std::int32_t level = 1;
    // A level may have no reward in the standard pass. Refusing such a level would not change the
    // number on offer, so the first one with a reward is looked for.
    while (tables.SeasonConfigMgr->GetBattlePassRewards(2, level, false).empty())
        ++level;
    // A refusal puts its error in the answer's packet and goes through Refused with the name of
    // the command, instead of through the method for the answer.
    const auto refuse = [&](const char* command, ErrorCode::Code error, const PacketBody& request) {
        const auto refusal = Packet();
        refusal->Error = error;
        season.Reset(nullptr, refusal, Packet(request));
        season.Refused(command);
    };
    // The refusal says that the reward was given before, so it counts as a claim. Otherwise the
    // red dot would go on offering a reward that can't be had.
    refuse("ReceiveBattlePassReward", ErrorCode::ErrAlreadyRewarded,
           FromText<Pb::BattlePassRewardRequest>("level: " + std::to_string(level)));
    EXPECT_EQ(pass.GetSeasonAwardRedDot(), offered - 1);
    // In the same way, a refusal because the pass is already owned counts as having bought it.
    refuse("BuyPremiumBattlePass", ErrorCode::ErrAlreadyHasPremiumBattlePass, nullptr);
    EXPECT_TRUE(pass.isBuyPremium());
    Answering(season).OneClickBattlePass(nullptr); // nothing was left
    // An empty answer to claiming everything closes all that is still on offer, also what the
    // premium pass had opened.
    EXPECT_EQ(pass.GetSeasonAwardRedDot(), 0);
}

TEST_F(HallCallbacks, ActivitiesAreKeptByTheirVersion) {
    // Leaves the config unset when the text is empty, as in an answer that names a version and
    // sends no data.
    const auto answer = [](const std::string& version, const std::string& config) {
        const auto response = MakePtr<Pb::PbActivityConfigResponse>();
        response->set_version(version);
        if (!config.empty()) response->set_config(config);
        return response;
    };
    // The config travels compressed, so the bytes have to be made the same way here.
    const std::string config = Util::CompressBytes(BytesOf<Pb::PbActivityConfig>("acts { id: 4 }"));
    Preferences& preferences = Preferences::Current();
    const auto version = [&] { return preferences.GetText(PreferenceKey::ActivityVersion, "0"); };

    EventLog events({"DownLoadActivitySuccess"});
    Answering(activity).GetActivityConfig(answer("5", config));
    EXPECT_EQ(version(), "5");
    Answering(activity).GetActivityConfig(answer("6", "no deflated bytes")); // so the service sends it again
    // The version may move on only together with data that can be read. If 6 were stored now, the
    // client would claim to have a config it never got; the activities of version 5 stay in use as
    // well.
    EXPECT_EQ(version(), "5");
    EXPECT_TRUE(tables.ActivityConfigMgr->GetActivityPrototypeById(4));

    // The next start finds it on the device.
    tables.ActivityConfigMgr = nullptr;
    // A new handler and an empty table stand for a new start. The answer has the version and no
    // data, so the activity can come only from what was stored.
    ActivityCallback next;
    Answering(next).GetActivityConfig(answer("5", ""));
    ASSERT_TRUE(tables.ActivityConfigMgr);
    EXPECT_TRUE(tables.ActivityConfigMgr->GetActivityPrototypeById(4));

    // If what it finds is damaged, it asks for all of it again.
    Requests requests;
    preferences.SetText(PreferenceKey::ActivityData, "12zz");
    ActivityCallback afterDamage;
    Answering(afterDamage).GetActivityConfig(answer("5", ""));
    // Version "0" asks for everything. The damaged data is removed as well, so it is not found
    // again at the next start.
    EXPECT_THAT(requests.Take(), ElementsAre("Activity.GetActivityConfig version: \"0\""));
    EXPECT_FALSE(preferences.Has(PreferenceKey::ActivityData));
    // Four answers have been handled, and each sent the event, including the one that could not be
    // read and the one that found damaged data.
    EXPECT_EQ(events.Take().size(), 4u);

    // It does so, too, if it finds only a version. If it finds neither, there is nothing to ask for.
    preferences.SetText(PreferenceKey::ActivityVersion, "5");
    Answering(afterDamage).GetActivityConfig(answer("5", ""));
    Answering(afterDamage).GetActivityConfig(answer("0", ""));
    // One request for two answers: the first names a version whose data is gone, while the second,
    // with "0", has nothing stored behind it.
    EXPECT_THAT(requests.Take(), ElementsAre("Activity.GetActivityConfig version: \"0\""));
}
