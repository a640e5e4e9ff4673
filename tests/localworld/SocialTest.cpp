/*
 * Runs the social side of the local world through real guest connections: friends, chat, groups,
 * teams and the battle queue. A guest sends a named request, its answer or error code is checked,
 * and then the pushes that the other guests receive. Several pushes share one name, so tests drop
 * old ones with ForgetPushes before they count or wait for a new one. What no client can see, such
 * as the queue or a stored player, is read or set inside With. Battles are found by letting time
 * pass with Wait and then calling Tick.
 */
#include "data/records/ErrorCode.h"
#include "foundation/util/Protobuf.h"
#include "localworld/fixture/WorldTest.h"
#include "localworld/world/Residents.h"
#include "localworld/world/Topics.h"
#include "proto/match.pb.h"

using testing::ElementsAre;

namespace {

// Two players are connected before each test body starts, and a third enters where a test needs
// one. The guests are held by pointers so that a test can end a connection with reset() or put a
// new one in its place.
class SocialTest : public WorldTest {
protected:
    std::unique_ptr<Guest> ann = Enter(1);
    std::unique_ptr<Guest> bob = Enter(2);

    // Takes both steps of a friendship, the invitation by one and its acceptance by the other, and
    // checks neither answer. Both guests may hold pushes from it afterwards, so callers that count
    // or wait for pushes clear them first.
    static void Befriend(Guest& one, std::int64_t oneId, Guest& other, std::int64_t otherId) {
        one.Send("Friend.SendInvitation",
                 Make<Pb::SendInvitationRequest>([&](auto& request) { request.set_player_id(otherId); }));
        other.Send("Friend.HandleInvitation", Make<Pb::HandleInvitationRequest>([&](auto& request) {
                       request.set_player_id(oneId);
                       request.set_type(Pb::Accept);
                   }));
    }
    // The content of a line is itself a serialized PbString, not plain text, so it has to be
    // parsed before it can be compared.
    static std::string TextOf(const Pb::TextMessage& line) {
        return Protobuf::Deserialize<Pb::PbString>(line.content())->value();
    }
    // Statistics travel as serialized bytes inside another message, both in the push to a team and
    // in the answer to a single player who queues.
    static std::int32_t PlayersIn(const std::string& statistics) {
        return Protobuf::Deserialize<Pb::BattleMatchStatistics>(statistics)->player_count();
    }
};

} // namespace

TEST_F(SocialTest, PlayersBecomeFriendsAndSeeEachOther) {
    // Must come before the invitation: the 12 comes back below as the source data that Bob is
    // shown.
    Stock(1, ItemId::BattleCount, 12);
    const auto invite = Make<Pb::SendInvitationRequest>([](auto& request) {
        request.set_player_id(2);
        request.set_source(Pb::Combat);
    });
    ann->Ask<Pb::SendInvitationResponse>("Friend.SendInvitation", invite);
    // The same request again, while the first invitation is still open, is an error and not a
    // second invitation.
    EXPECT_EQ(ann->ErrorOf("Friend.SendInvitation", invite), ErrorCode::ErrFriendAlreadyInvite);
    const auto told = bob->Pushed<Pb::NewFriendInvitation>("Friend.NotifyInvitation");
    EXPECT_EQ(told->player().id(), 1);
    EXPECT_EQ(told->source().data(), 12) << "battles, which the recommendation named";
    const auto accept = Make<Pb::HandleInvitationRequest>([](auto& request) {
        request.set_player_id(1);
        request.set_type(Pb::Accept);
    });
    EXPECT_EQ(bob->Ask<Pb::HandleInvitationResponse>("Friend.HandleInvitation", accept)->player().id(), 1);
    // Accepting uses the invitation up, so the very same answer finds nothing to accept the second
    // time.
    EXPECT_EQ(bob->ErrorOf("Friend.HandleInvitation", accept), ErrorCode::ErrFriendInvalidInvite);
    EXPECT_EQ(ann->Pushed<Pb::NotifyHandleInvitation>("Friend.NotifyHandleInvitation")->player().id(), 2);
    EXPECT_THAT(ann->Ask<Pb::PbFriendData>("Friend.GetFriends")->friends(), ElementsAre(2));

    // Bob's state may have been pushed before. With the old pushes gone, the next one can only
    // come from his leaving.
    ann->ForgetPushes();
    bob.reset();
    // Each item of this push is a serialized PlayerInfo, hence the second parsing step.
    const auto gone = ann->Pushed<Pb::Binaries>("Player.PlayerStateChanged");
    EXPECT_EQ(Protobuf::Deserialize<Pb::PlayerInfo>(gone->items(0))->status(),
              static_cast<std::int32_t>(PlayerStatus::Offline));

    ann->Ask<Pb::RemoveFriendResponse>(
        "Friend.RemoveFriend",
        Make<Pb::RemoveFriendRequest>([](auto& request) { request.set_player_id(2); }));
    // Ann removed him while he was offline, and the friendship must be gone from his side as well.
    With(2, [](auto& player) { EXPECT_EQ(player.friends.friends_size(), 0); });
}

TEST_F(SocialTest, ALineReachesItsChannelUnderItsSendersName) {
    const auto cyd = Enter(3);
    Befriend(*ann, 1, *bob, 2);
    // Entering and making friends cause pushes of their own. Without this the counts below would
    // not start from nothing.
    for (Guest* guest : {ann.get(), bob.get(), cyd.get()})
        guest->ForgetPushes();

    // Cyd is nobody's friend, so her private line is refused. It must not reach Ann either.
    EXPECT_EQ(cyd->ErrorOf("Chat.SendMessage", Line(ChannelKind::P2P, 3, 1, "hi")),
              ErrorCode::ErrFriendInvalidPlayerId);
    // The sender gets her line back as the answer to her request, while the receiver gets it as a
    // push.
    const auto echo = ann->Ask<Pb::TextMessages>("Chat.SendMessage", Line(ChannelKind::P2P, 1, 2, "hi"));
    EXPECT_EQ(TextOf(echo->messages(0)), "hi");
    const auto heard = bob->Pushed<Pb::TextMessages>("Chat.NotifyMessageAdded")->messages(0);
    EXPECT_EQ(heard.sender_id(), 1);
    EXPECT_EQ(Protobuf::Deserialize<Pb::MessageSender>(heard.sender_info())->name(), "Player1");
    EXPECT_EQ(cyd->PushCount("Chat.NotifyMessageAdded"), 0u);

    // Read before sending, since the test is about the difference: one line to the world costs
    // exactly one trumpet.
    const std::int32_t trumpets = CountOf(1, ItemId::Trumpet);
    ann->Send("Chat.SendMessage", Line(ChannelKind::World, 0, 0, "all"));
    EXPECT_EQ(CountOf(1, ItemId::Trumpet), trumpets - 1);
    EXPECT_EQ(TextOf(cyd->Pushed<Pb::TextMessages>("Chat.NotifyMessageAdded")->messages(0)), "all");
    Stock(1, ItemId::Trumpet, 0);
    // Without a trumpet the line is refused. It must not be stored either, which the count of one
    // message below confirms.
    EXPECT_NE(ann->ErrorOf("Chat.SendMessage", Line(ChannelKind::World, 0, 0, "again")), 0);

    const auto all = ann->Ask<Pb::TextMessages>("Chat.GetMessages", Pull(ChannelKind::World, 0));
    // An assertion that ends the test, because messages(0) below would be out of range in an empty
    // answer.
    ASSERT_EQ(all->messages_size(), 1);
    // The time in a pull excludes lines of that very moment: asking from the timestamp of the last
    // known line gives none, so a client doesn't get it twice.
    const auto newer = Pull(ChannelKind::World, all->messages(0).timestamp());
    EXPECT_EQ(ann->Ask<Pb::TextMessages>("Chat.GetMessages", newer)->messages_size(), 0);
    // Bob is in no group, so there is no group channel that he could read.
    EXPECT_NE(bob->ErrorOf("Chat.GetMessages", Pull(ChannelKind::Group, 0)), 0);
}

TEST_F(SocialTest, NobodyTakesANameOfBlanks) {
    // The last one is the ideographic space U+3000, which a check for ASCII blanks alone would let
    // through. Players and groups are held to the same rule.
    for (const char* const blanks : {"", "  ", "\u3000"}) {
        const auto name = Make<Pb::NameNation>([&](auto& request) { request.set_name(blanks); });
        EXPECT_EQ(ann->ErrorOf("Player.UpdateNickName", name), ErrorCode::ErrInvalidNameLen) << blanks;
        const auto group = Make<Pb::CreateGroupRequest>([&](auto& request) { request.set_name(blanks); });
        EXPECT_EQ(ann->ErrorOf("Group.CreateGroup", group), ErrorCode::ErrInvalidNameLen) << blanks;
    }
}

// A push may go into a connection that is gone. The client knows what it has heard already.
TEST_F(SocialTest, LinesOfFriendsWaitUntilTheyAreAskedFor) {
    // Pulls the private lines from time 0 and returns their texts in the order of the answer, so
    // that order is tested too.
    const auto pulled = [](Guest& guest) {
        std::vector<std::string> texts;
        const auto lines = guest.Ask<Pb::TextMessages>("Chat.GetMessages", Pull(ChannelKind::P2P, 0));
        for (const Pb::TextMessage& line : lines->messages())
            texts.push_back(TextOf(line));
        // The pull has an effect on the server: what one connection has been given decides what a
        // later one gets. Calling this once more for a check would change the results after it.
        return texts;
    };
    Befriend(*ann, 1, *bob, 2);
    ann->Send("Chat.SendMessage", Line(ChannelKind::P2P, 1, 2, "heard"));
    // Makes sure that the state change awaited below is Bob's leaving and not his entering.
    ann->ForgetPushes();
    bob.reset();
    // Waits until the server has noticed that Bob is gone. Otherwise the next lines could still go
    // to his old connection.
    ann->Pushed<Pb::Binaries>("Player.PlayerStateChanged"); // he is gone
    ann->Send("Chat.SendMessage", Line(ChannelKind::P2P, 1, 2, "missed"));
    ann->Send("Chat.SendMessage", Line(ChannelKind::P2P, 1, 2, "missed too"));

    EXPECT_THAT(pulled(*ann), ElementsAre("heard", "missed", "missed too")) << "her own";
    // The guest is a temporary that disconnects at the end of the statement, so each of these
    // three pulls comes from a new connection. The first gets all lines, the second gets them
    // again, and the third gets nothing.
    EXPECT_THAT(pulled(*Enter(2)), ElementsAre("heard", "missed", "missed too"));
    EXPECT_THAT(pulled(*Enter(2)), ElementsAre("heard", "missed", "missed too")) << "that answer may be lost";
    EXPECT_THAT(pulled(*Enter(2)), ElementsAre());

    // In the first round the old lines are used up, so 150 new ones arrive. Those have been given
    // out just once when the second round adds 150 more, so 300 would be due, but an answer stops
    // at 200.
    for (const std::size_t told : {150u, 200u}) {
        for (int i = 0; i < 150; ++i)
            ann->Send("Chat.SendMessage", Line(ChannelKind::P2P, 1, 2, "chatter"));
        EXPECT_EQ(pulled(*Enter(2)).size(), told) << "older ones would be news to his client";
    }
}

TEST_F(SocialTest, AGroupTakesMembersAndLetsThemGo) {
    const auto cyd = Enter(3);
    const auto group =
        ann->Ask<Pb::PbGroup>("Group.CreateGroup", Make<Pb::CreateGroupRequest>([](auto& request) {
                                  request.set_name("Owls");
                                  request.set_status(Pb::NeedApproval);
                              }));
    const std::int64_t id = group->info().id();
    EXPECT_EQ(group->members(0).joined_group().role(), Pb::Leader);
    // One request serves for both applicants, since the server knows from the connection who
    // applies.
    const auto apply = Make<Pb::ApplyJoinGroupRequest>([&](auto& request) {
        request.set_group_id(id);
        request.set_detail("Let me in");
    });
    // Lets Ann answer an application in the way a client would: she takes the notice from the push
    // and sends its id back together with the applicant and her decision.
    const auto decide = [&](std::int64_t member, bool result) {
        Pb::PbGroupNotice notice;
        // Skips notices that aren't open applications, such as the one about the founding. A
        // single read could return one of those, and its id would not belong to the application.
        do { // the founding is told too
            notice = ann->Pushed<Pb::PbGroupNotices>("Group.NotifyNewNotices")->notices(0);
        } while (notice.type() != Pb::Apply || notice.status() != Pb::PbGroupNotice::Unprocessed);
        EXPECT_EQ(notice.text(), "Let me in");
        ann->Ask<Pb::SimpleResponse>("Group.HandleGroupApply",
                                     Make<Pb::HandleGroupApplyRequest>([&](auto& request) {
                                         request.set_group_id(id);
                                         request.set_group_msg_id(notice.id());
                                         request.set_member_id(member);
                                         request.set_result(result);
                                     }));
    };
    EXPECT_EQ(bob->ErrorOf("Group.ApplyJoinGroup", apply), 0);
    // An application that is still undecided blocks another one by the same player.
    EXPECT_EQ(bob->ErrorOf("Group.ApplyJoinGroup", apply), ErrorCode::GroupApplyed);
    decide(2, true);
    EXPECT_EQ(bob->Pushed<Pb::PbPlayerGroup>("Group.NotifyJoinedGroupOk")->group_name(), "Owls");
    EXPECT_EQ(ann->Pushed<Pb::PbGroupMemberChanged>("Group.NotifyMemberChanged")->members(0).id(), 2);
    EXPECT_EQ(cyd->ErrorOf("Group.ApplyJoinGroup", apply), 0);
    decide(3, false);
    EXPECT_EQ(cyd->Pushed<Pb::PbPlayerGroup>("Group.NotifyGroupApplyRefuse")->group_id(), id);

    // Who may do what.
    EXPECT_EQ(bob->ErrorOf("Group.KickGroupMember", Int64(1)), ErrorCode::GroupInsufficientAuthority);
    EXPECT_EQ(cyd->ErrorOf("Group.SendGroupNotice", Text("hi")), ErrorCode::GroupNotJoined);
    // A leader can't leave while others are in the group. She has to hand over her role first, as
    // she does next.
    EXPECT_EQ(ann->ErrorOf("Group.QuitGroup", Int64(id)), ErrorCode::GroupLeaderNotQuit);
    const auto transfer = Make<Pb::AppointGroupMemberRequest>([&](auto& request) {
        request.set_type(Pb::Transfer);
        request.set_group_id(id);
        request.set_member_id(2);
    });
    EXPECT_EQ(ann->ErrorOf("Group.AppointGroupMember", transfer), 0);
    // The first transfer took her authority away, so repeating it fails. This shows that the role
    // has moved and wasn't copied.
    EXPECT_EQ(ann->ErrorOf("Group.AppointGroupMember", transfer), ErrorCode::GroupInsufficientAuthority);
    // The transfer may have announced member changes too. The push checked below has to be the one
    // about Ann's leaving.
    bob->ForgetPushes();
    EXPECT_EQ(ann->ErrorOf("Group.QuitGroup", Int64(id)), 0);
    EXPECT_EQ(bob->Pushed<Pb::PbGroupMemberChanged>("Group.NotifyMemberChanged")->type(),
              Pb::PbGroupMemberChanged::Leaved);
    // Cyd was refused and is no member, yet he may look at the profile.
    const auto profile = cyd->Ask<Pb::PbGroupProfile>("Group.GetGroupProfile", Int64(id));
    ASSERT_EQ(profile->members_size(), 1);
    EXPECT_EQ(profile->members(0).role(), Pb::Leader);
    // Bob is the leader now, but unlike Ann before he may quit, as he is the last one. The group
    // ends with him.
    EXPECT_EQ(bob->ErrorOf("Group.QuitGroup", Int64(id)), 0);
    EXPECT_EQ(cyd->ErrorOf("Group.GetGroupProfile", Int64(id)), ErrorCode::GroupNotExist);
}

TEST_F(SocialTest, ATeamQueuesWhenAllAreReady) {
    const auto cyd = Enter(3);
    // One request founds the team, chooses its battle and invites Bob. He isn't counted as a
    // member until he agrees.
    const auto team = ann->Ask<Pb::PbTeam>("Team.Create", Make<Pb::CreateTeamRequest>([](auto& request) {
                                               request.mutable_model()->set_model_slot_id(1);
                                               request.mutable_model()->set_battle_id(201);
                                               request.mutable_invitation()->mutable_player()->set_id(2);
                                           }));
    EXPECT_EQ(team->members_size(), 1);
    EXPECT_EQ(bob->Pushed<Pb::PbTeamInvitation>("Team.NotifyNewInvitation")->player().id(), 1);
    const auto agree = Make<Pb::AgreeTeamInvitationRequst>([](auto& request) { request.set_inviter_id(1); });
    // An invitation is bound to the player it was sent to. Knowing the inviter's id is not enough.
    EXPECT_EQ(cyd->ErrorOf("Team.AgreeInvitation", agree), ErrorCode::ErrTeamInvitationNotExist);
    EXPECT_EQ(bob->Ask<Pb::PbTeam>("Team.AgreeInvitation", agree)->members_size(), 2);
    EXPECT_EQ(ann->Pushed<Pb::PbTeamMember>("Team.NotifyMemberJoined")->id(), 2);

    cyd->Ask<Pb::SimpleResponse>("Team.ApplyJoin", TeamApplication(1));
    EXPECT_EQ(ann->Pushed<Pb::PbTeamApplication>("Team.NotifyNewApplicaton")->player().id(), 3);
    ann->Ask<Pb::SimpleResponse>("Team.HandleApplicaton",
                                 Make<Pb::HandleTeamApplicatonRequst>([](auto& request) {
                                     request.set_player_id(3);
                                     request.set_agree(true);
                                 }));
    EXPECT_EQ(cyd->Pushed<Pb::PbTeam>("Team.NotifyJoinedTeamOk")->members_size(), 3);

    // Two of three are ready, which must not start the queue. The third mark below does.
    ann->Send("Team.SetStatus", Int32(1));
    bob->Send("Team.SetStatus", Int32(1));
    EXPECT_EQ(ann->PushCount("Team.NotifyQueue"), 0u);
    // Puts a resident into the queue for battle 101 while the team is about to queue for 201. The
    // statistics must count 3 and not 4.
    With(1, [&](auto&) { services.world.queue[LocalWorld::firstResident] = {.battleId = 101}; });
    cyd->Send("Team.SetStatus", Int32(1));
    const auto queued = ann->Pushed<Pb::NotifyTeamQueue>("Team.NotifyQueue");
    EXPECT_EQ(queued->battle_id(), 201);
    EXPECT_EQ(PlayersIn(queued->match_statistics_bytes()), 3) << "and one waits for another battle";
    cyd->Send("Team.SetStatus", Int32(1)); // as one who has come in meanwhile
    bob->Send("Team.Dequeue");
    // The value names who stopped the queue, here Bob with id 2.
    EXPECT_EQ(ann->Pushed<Pb::PbInt64>("Team.NotifyDequeue")->value(), 2);
    // One member's leaving the queue clears the marks of all, even that of Cyd, who had just
    // confirmed again.
    EXPECT_FALSE(bob->Ask<Pb::PbTeam>("Team.GetTeam")->members(2).is_ready()) << "nobody's screen says so";

    // After a battle two play on. The third thinks it over in the hall.
    ann->ForgetPushes();
    // Ann and Cyd say yes and Bob says no, so the team has two marks of three and stays out of the
    // queue.
    for (const auto& [guest, again] : {std::pair(ann.get(), 1), {cyd.get(), 1}, {bob.get(), 0}})
        guest->Send("Team.ContinueQueue", Int32(again));
    EXPECT_TRUE(bob->Ask<Pb::PbTeam>("Team.GetTeam")->members(0).is_ready());
    EXPECT_EQ(ann->PushCount("Team.NotifyQueue"), 0u);
    // The usual ready request completes what ContinueQueue began: both set the same mark.
    bob->Send("Team.SetStatus", Int32(1));
    EXPECT_EQ(ann->PushCount("Team.NotifyQueue"), 1u);
    bob->Send("Team.Dequeue");

    EXPECT_EQ(bob->ErrorOf("Team.KickMember", Int64(3)), ErrorCode::ErrTeamNotHasAuthority);
    // Cyd stays unready here, so the team doesn't queue. His removal would leave two ready
    // players, and the marks have to be cleared for them.
    for (const auto* guest : {&ann, &bob})
        (*guest)->Send("Team.SetStatus", Int32(1));
    EXPECT_EQ(ann->ErrorOf("Team.KickMember", Int64(3)), 0);
    EXPECT_FALSE(ann->Ask<Pb::PbTeam>("Team.GetTeam")->members(1).is_ready()) << "their screens ask again";
    EXPECT_EQ(cyd->Pushed<Pb::PbInt64>("Team.NotifyMemberKicked")->value(), 3);
    EXPECT_EQ(bob->Pushed<Pb::PbInt64>("Team.NotifyMemberLeaved")->value(), 3);
    // Ann leads the team, so her leaving dissolves it for Bob too.
    EXPECT_EQ(ann->ErrorOf("Team.Leave"), 0);
    bob->Pushed<Pb::PbInt64>("Team.NotifyTeamDismissed");
    EXPECT_EQ(bob->ErrorOf("Team.GetTeam"), ErrorCode::ErrTeamNotExist);
}

// The player who could answer is away, has left, or is in a team now.
TEST_F(SocialTest, RequestsOfTeamsEndWhenNobodyCanAnswer) {
    const auto cyd = Enter(3);
    // Returns the reason of the next failed invitation and checks whom it concerns. The id is that
    // of the other side: the invitee for an inviter, the inviter for an invitee.
    const auto whyNot = [](Guest& guest, std::int64_t other) {
        const auto failed = guest.Pushed<Pb::TeamInvitationFailed>("Team.NotifyInvitationFailed");
        EXPECT_EQ(failed->player_id(), other);
        return failed->reason_type();
    };
    ann->Ask<Pb::PbTeam>("Team.Create", NewTeam(2));
    bob.reset();
    EXPECT_EQ(whyNot(*ann, 2), Pb::TeamInvitationFailed::InviteeOffiline);

    // The earlier invitation ended with his connection, so he needs a new one after coming back.
    bob = Enter(2);
    ann->Send("Team.SendInvitation", TeamInvitation(2));
    cyd->Send("Team.ApplyJoin", TeamApplication(1));
    // Founding a team of his own ends Ann's invitation to him. The same request invites Cyd, which
    // the last step needs.
    bob->Ask<Pb::PbTeam>("Team.Create", NewTeam(3)); // so he is in a team himself
    EXPECT_EQ(whyNot(*ann, 2), Pb::TeamInvitationFailed::InviteeJoinedTeam);
    // Cyd's application was addressed to Ann, so it ends when she leaves her team.
    ann->Send("Team.Leave");
    EXPECT_EQ(cyd->Pushed<Pb::TeamApplicatonFailed>("Team.NotifyApplicatonFailed")->reason_type(),
              Pb::TeamApplicatonFailed::ReceiverLeaveTeam);
    bob.reset();
    EXPECT_EQ(whyNot(*cyd, 2), Pb::TeamInvitationFailed::InviterOffiline);
}

TEST_F(SocialTest, RequestsOfTeamsCanComeToNothing) {
    const auto cyd = Enter(3);
    ann->Ask<Pb::PbTeam>("Team.Create", NewTeam(2));
    const auto refuse = Make<Pb::RefuseTeamInvitationRequst>([](auto& request) {
        request.set_player_id(1);
        request.set_add_blocking_list(true);
    });
    EXPECT_EQ(bob->ErrorOf("Team.RefuseInvitation", refuse), 0);
    // The first failure comes from Bob's refusal. Ann then invites him again, and the second comes
    // from the blocking list that he asked for.
    for (int i = 0; i < 2; ++i) { // the second time at once, without asking Bob
        const auto failed = ann->Pushed<Pb::TeamInvitationFailed>("Team.NotifyInvitationFailed");
        EXPECT_EQ(failed->reason_type(), Pb::TeamInvitationFailed::InviteeRefused);
        EXPECT_EQ(failed->player_id(), 2);
        if (i == 0) ann->Ask<Pb::SimpleResponse>("Team.SendInvitation", TeamInvitation(2));
    }
    // The one invitation is that from founding the team. The repeated one never reached him.
    EXPECT_EQ(bob->PushCount("Team.NotifyNewInvitation"), 1u);

    ann->Ask<Pb::SimpleResponse>("Team.SendInvitation", TeamInvitation(3));
    ann->Ask<Pb::SimpleResponse>("Team.CancelInvitation", Int64(3));
    // A withdrawn invitation is reported to the invitee, and a withdrawn application below to the
    // member who was asked, with the applicant's id as its value.
    EXPECT_EQ(cyd->Pushed<Pb::TeamInvitationFailed>("Team.NotifyInvitationFailed")->reason_type(),
              Pb::TeamInvitationFailed::InviterCanceled);
    cyd->Ask<Pb::SimpleResponse>("Team.ApplyJoin", TeamApplication(1));
    cyd->Ask<Pb::SimpleResponse>("Team.CancelApplicaton", Int64(1));
    EXPECT_EQ(ann->Pushed<Pb::PbInt64>("Team.NotifyApplicatonCancelled")->value(), 3);
    cyd->Ask<Pb::SimpleResponse>("Team.ApplyJoin", TeamApplication(1));
    // The agree field isn't set, and an unset bool reads as false, so this is a refusal.
    ann->Ask<Pb::SimpleResponse>(
        "Team.HandleApplicaton",
        Make<Pb::HandleTeamApplicatonRequst>([](auto& request) { request.set_player_id(3); }));
    EXPECT_EQ(cyd->Pushed<Pb::TeamApplicatonFailed>("Team.NotifyApplicatonFailed")->reason_type(),
              Pb::TeamApplicatonFailed::ReceiverRefused);
}

// A second request couldn't be answered once the first one was.
TEST_F(SocialTest, ATeamIsAskedOnceAndAsksOnce) {
    const auto cyd = Enter(3);
    ann->Ask<Pb::PbTeam>("Team.Create", NewTeam(2));
    EXPECT_EQ(ann->ErrorOf("Team.SendInvitation", TeamInvitation(2)), ErrorCode::ErrOtherHasTeamInvitation);
    EXPECT_EQ(bob->PushCount("Team.NotifyNewInvitation"), 1u);
    bob->Ask<Pb::PbTeam>("Team.AgreeInvitation", Make<Pb::AgreeTeamInvitationRequst>(
                                                     [](auto& request) { request.set_inviter_id(1); }));
    EXPECT_EQ(cyd->ErrorOf("Team.ApplyJoin", TeamApplication(1)), 0);
    // With an application to Ann open, Cyd can apply neither to her again nor to Bob, who is in
    // the same team.
    for (const std::int64_t member : {1, 2})
        EXPECT_EQ(cyd->ErrorOf("Team.ApplyJoin", TeamApplication(member)), ErrorCode::ErrTeamApplyFailed7);
    // Summed over both members, so that an application passed on to the wrong one would be noticed
    // too.
    EXPECT_EQ(ann->PushCount("Team.NotifyNewApplicaton") + bob->PushCount("Team.NotifyNewApplicaton"), 1u);
    // Refuses, as agree is left unset. That closes the application and frees Cyd for another.
    ann->Send("Team.HandleApplicaton",
              Make<Pb::HandleTeamApplicatonRequst>([](auto& request) { request.set_player_id(3); }));
    EXPECT_EQ(cyd->ErrorOf("Team.ApplyJoin", TeamApplication(2)), 0) << "he may ask the other one now";
}

TEST_F(SocialTest, WhoLeavesTheQueueAsTheBattleIsFoundFights) {
    ann->Ask<Pb::PbTeam>("Team.Create", NewTeam(2));
    bob->Ask<Pb::PbTeam>("Team.AgreeInvitation", Make<Pb::AgreeTeamInvitationRequst>(
                                                     [](auto& request) { request.set_inviter_id(1); }));
    for (const auto* guest : {&ann, &bob})
        (*guest)->Send("Team.SetStatus", Int32(1));
    // The order matters: the tick finds the battle first, and Bob's wish to leave comes after it.
    // He is taken into the battle all the same.
    Wait(std::chrono::seconds(20));
    services.Tick();
    bob->Send("Team.Dequeue");
    for (const auto* guest : {&ann, &bob}) {
        (*guest)->Pushed<Pb::GameGo>("Game.NotifyGo");
        EXPECT_EQ((*guest)->PushCount("Team.NotifyDequeue"), 0u) << "they would go back to the hall";
    }
}

// One player queues alone at first, then two do. Somebody may lose his connection for a moment, or change his
// mind.
TEST_F(SocialTest, AQueueWaitsForWhoComesInLate) {
    const auto cyd = Enter(3);
    // Writes the marks in member order, for example "ready ready not " for three members of whom
    // the last isn't ready. One comparison checks both the number of members and their marks.
    const auto isReady = [&](Guest& guest) {
        const auto team = guest.Ask<Pb::PbTeam>("Team.GetTeam");
        std::string marks;
        for (const Pb::PbTeamMember& member : team->members())
            marks += member.is_ready() ? "ready " : "not ";
        return marks;
    };
    const auto agree = Make<Pb::AgreeTeamInvitationRequst>([](auto& r) { r.set_inviter_id(1); });
    ann->Ask<Pb::PbTeam>("Team.Create", NewTeam(2));
    // Bob hasn't agreed yet, so Ann is the whole team and her mark alone is enough to queue.
    ann->Send("Team.SetStatus", Int32(1));
    ann->Pushed<Pb::NotifyTeamQueue>("Team.NotifyQueue");
    EXPECT_TRUE(bob->Ask<Pb::PbTeam>("Team.AgreeInvitation", agree)->members(0).is_ready());
    // Zero stands in place of a player's id: the queue stopped because somebody came in. Ann keeps
    // her mark, so Bob's alone is missing.
    EXPECT_EQ(ann->Pushed<Pb::PbInt64>("Team.NotifyDequeue")->value(), 0) << "nobody has left";
    EXPECT_TRUE(ann->Pushed<Pb::PbTeamMember>("Team.NotifyMemberChanged")->is_ready());
    bob->Send("Team.SetStatus", Int32(1));
    ann->Pushed<Pb::NotifyTeamQueue>("Team.NotifyQueue");

    ann->Send("Team.SendInvitation", TeamInvitation(3));
    // The new connection is opened before the assignment destroys the old one. Until he rechecks
    // his session below, the new one isn't tied to player 2.
    bob = std::make_unique<Guest>(services.world.service.Port()); // his line is cut
    cyd->Ask<Pb::PbTeam>("Team.AgreeInvitation", agree);
    bob->Ask<Pb::RecheckSessionResponse>(
        "Player.RecheckSession",
        Make<Pb::RecheckSessionRequest>([](auto& recheck) { recheck.set_token("token of 2"); }));
    // Bob's mark has survived the change of connection, and Cyd's arrival has cleared nobody's.
    EXPECT_EQ(isReady(*bob), "ready ready not ");
    With(1, [&](auto&) { EXPECT_TRUE(services.world.queue.empty()); });
    // The team is out of the queue already, so this takes back Ann's own mark and leaves Bob's. In
    // a queued team it would have cleared them all.
    ann->Send("Team.Dequeue"); // before she had heard of it
    EXPECT_EQ(isReady(*ann), "not ready not ");
    ann->ForgetPushes();
    cyd->Send("Team.SetStatus", Int32(1));
    EXPECT_EQ(ann->PushCount("Team.NotifyQueue"), 0u);
    // Hers is the last mark missing, and the team queues with all three.
    ann->Send("Team.SetStatus", Int32(1));
    EXPECT_EQ(PlayersIn(ann->Pushed<Pb::NotifyTeamQueue>("Team.NotifyQueue")->match_statistics_bytes()), 3);
}

// What comes first counts: whoever has a battle goes there.
TEST_F(SocialTest, WhoComesInAsABattleIsFoundStopsNobody) {
    const auto cyd = Enter(3);
    const auto agree = Make<Pb::AgreeTeamInvitationRequst>([](auto& r) { r.set_inviter_id(1); });
    for (const bool isHis : {false, true}) { // the newcomer's own one, or the team's
        ann->Ask<Pb::PbTeam>("Team.Create", NewTeam(3));
        // In the second round Cyd is put into a battle after he was invited, and he agrees to the
        // invitation from there.
        With(3, [&](auto& player) {
            if (isHis) LocalWorld::EnterBattle(services.world, player, {});
        });
        ann->Send("Team.SetStatus", Int32(1));
        // Time passes only in the first round, so that the tick finds a battle for Ann. In the
        // second she is still waiting in the queue when Cyd comes in.
        if (!isHis) Wait(std::chrono::seconds(20));
        services.Tick();
        ann->ForgetPushes();
        cyd->Ask<Pb::PbTeam>("Team.AgreeInvitation", agree);
        EXPECT_EQ(ann->PushCount("Team.NotifyDequeue"), 0u) << isHis;
        With(1, [&](auto& player) {
            // In the second round Ann must still be in the queue, since Cyd is busy and nobody
            // waits for him. In the first she has left it for her battle.
            EXPECT_EQ(services.world.queue.contains(1), isHis);
            // Clears the battle of the first round. Together with leaving the team it gives the
            // next round a fresh start.
            LocalWorld::LeaveBattle(services.world, player);
        });
        ann->Send("Team.Leave");
    }
}

// In the storm of pairs the third member would fight against the others.
TEST_F(SocialTest, ATeamThatIsTooLargeForItsModeGetsReadyInNoWay) {
    const auto cyd = Enter(3);
    const auto agree = Make<Pb::AgreeTeamInvitationRequst>([](auto& r) { r.set_inviter_id(1); });
    // Changes the battle of the existing team. Battle 401 takes the team with two members but not
    // with three, while 201 takes three.
    const auto choose = [&](std::int32_t battle) {
        ann->Send("Team.ChangeModel", Make<Pb::PbTeamModle>([&](auto& m) { m.set_battle_id(battle); }));
    };
    ann->Ask<Pb::PbTeam>("Team.Create", NewTeam(2));
    choose(401);
    bob->Ask<Pb::PbTeam>("Team.AgreeInvitation", agree);
    for (const auto* guest : {&ann, &bob})
        (*guest)->Send("Team.SetStatus", Int32(1));
    ann->Pushed<Pb::NotifyTeamQueue>("Team.NotifyQueue");
    ann->Send("Team.SendInvitation", TeamInvitation(3));
    cyd->Ask<Pb::PbTeam>("Team.AgreeInvitation", agree);
    EXPECT_EQ(ann->PushCount("Team.NotifyDequeue"), 0u) << "they needn't wait for him";
    // Ann and Bob are still queued as a pair, and the newcomer wasn't added to them.
    With(1, [&](auto&) { EXPECT_EQ(services.world.queue.size(), 2u); });
    ann->Send("Team.Dequeue");

    // Both requests can make a player ready, so both have to refuse when the team is too large.
    for (const char* const start : {"Team.SetStatus", "Team.ContinueQueue"}) {
        // Ann and Bob get ready in a battle that has room for three, and then the battle changes.
        // Cyd's would be the last mark, so without the refusal three players would queue for 401.
        choose(201);
        for (const auto* guest : {&ann, &bob})
            EXPECT_EQ((*guest)->ErrorOf(start, Int32(1)), 0);
        choose(401);
        EXPECT_EQ(cyd->ErrorOf(start, Int32(1)), ErrorCode::ErrModeCanNotTeamBattle) << start;
        // Saying no stays possible in a mode that doesn't fit. It also leaves Bob unready for the
        // last step.
        EXPECT_EQ(bob->ErrorOf(start, Int32(0)), 0) << "he may change his mind";
    }
    With(1, [&](auto&) { EXPECT_TRUE(services.world.queue.empty()); });
    cyd->Send("Team.Leave");
    ann->ForgetPushes();
    // With Cyd gone the pair fits again. Ann's mark from the loop still holds, so Bob's is enough
    // and the queue starts once.
    EXPECT_EQ(bob->ErrorOf("Team.ContinueQueue", Int32(1)), 0);
    EXPECT_EQ(ann->PushCount("Team.NotifyQueue"), 1u);
}

TEST_F(SocialTest, ALeaderTendsHisGroup) {
    const std::int64_t id =
        ann->Ask<Pb::PbGroup>("Group.CreateGroup",
                              Make<Pb::CreateGroupRequest>([](auto& request) { request.set_name("Owls"); }))
            ->info()
            .id();
    EXPECT_EQ(bob->ErrorOf("Group.ApplyJoinGroup",
                           Make<Pb::ApplyJoinGroupRequest>([&](auto& request) { request.set_group_id(id); })),
              0); // open to everybody
    bob->ForgetPushes();
    // The credits are read before both attempts. The refused one must cost nothing, so the
    // difference is 100 and not 200.
    const std::int32_t credits = CountOf(1, ItemId::Credits);
    const auto rename = [&](const std::string& name) {
        return Make<Pb::UpdateGroupNameRequest>([&](auto& request) { request.set_name(name); });
    };
    EXPECT_EQ(ann->ErrorOf("Group.UpdateGroupName", rename("Owls")), ErrorCode::GroupNameUsed);
    EXPECT_EQ(ann->ErrorOf("Group.UpdateGroupName", rename("Hawks")), 0);
    EXPECT_EQ(CountOf(1, ItemId::Credits), credits - 100);
    EXPECT_EQ(bob->Pushed<Pb::PbGroupInfo>("Group.NotifyGroupChanged")->name(), "Hawks");
    EXPECT_EQ(bob->ErrorOf("Group.UpdateGroupName", rename("Crows")), ErrorCode::GroupInsufficientAuthority);
    // Sets the role directly in the stored player instead of going through an appointment.
    With(2, [](auto& player) { player.Info().mutable_joined_group()->set_role(Pb::DeputyLeader); });
    // The error is the proof: as a deputy Bob gets past the check of authority and fails at the
    // name, so nothing is renamed or paid.
    EXPECT_EQ(bob->ErrorOf("Group.UpdateGroupName", rename("Hawks")), ErrorCode::GroupNameUsed);
    With(2, [](auto& player) { player.Info().mutable_joined_group()->set_role(Pb::Member); });
    ann->Ask<Pb::SimpleResponse>("Group.UpdateGroup", Make<Pb::UpdateGroupRequest>([](auto& request) {
                                     request.set_status(Pb::RejectJoin);
                                     request.set_badge_id(120004);
                                 }));
    // Each member's own record repeats the name and badge of the group. A change by the leader has
    // to reach these copies too.
    With(2, [](auto& player) {
        EXPECT_EQ(player.Info().joined_group().group_icon(), 120004);
        EXPECT_EQ(player.Info().joined_group().group_name(), "Hawks");
    });
    // The search takes a part of the name and ignores case: "hAwk" finds "Hawks".
    EXPECT_EQ(bob->Ask<Pb::PbGroupAbstracts>("Group.SeachGroupByName", Text("hAwk"))->groups_size(), 1);
    EXPECT_THAT(bob->Ask<Pb::PbGroupAbstracts>("Group.GetRecommendGroups")->groups(),
                testing::Each(testing::Property(&Pb::PbGroupAbstract::id, testing::Ne(id))));
    EXPECT_EQ(ann->ErrorOf("Group.SendGroupNotice", Text("Tonight at eight")), 0);
    const auto notices = bob->Ask<Pb::PbGroupNotices>("Group.GetGroupNotices", Int64(0));
    // Notices are ordered from old to new, so the latest is the last one.
    EXPECT_EQ(notices->notices().rbegin()->text(), "Tonight at eight");
    EXPECT_EQ(ann->ErrorOf("Group.KickGroupMember", Int64(2)), 0);
    EXPECT_EQ(bob->Pushed<Pb::PbGroupMemberChanged>("Group.NotifyMemberChanged")->members(0).id(), 2);
    // Being told isn't enough: the group must also be gone from his stored player.
    With(2, [](auto& player) { EXPECT_FALSE(player.Info().has_joined_group()); });
}

TEST_F(SocialTest, ADeputyMakesASeniorMemberHisEqual) {
    const auto apply = MakePtr<Pb::ApplyJoinGroupRequest>();
    // A group from the recommendations already has residents in it, and one of them is promoted
    // below.
    apply->set_group_id(ann->Ask<Pb::PbGroupAbstracts>("Group.GetRecommendGroups")->groups(0).id());
    EXPECT_EQ(ann->ErrorOf("Group.ApplyJoinGroup", apply), 0);
    With(1, [](auto& player) { player.Info().mutable_joined_group()->set_role(Pb::DeputyLeader); });
    const auto appoint = [&](Pb::RoleId role) {
        return ann->ErrorOf("Group.AppointGroupMember",
                            Make<Pb::AppointGroupMemberRequest>([&](auto& request) {
                                request.set_type(Pb::Promotion);
                                request.set_member_id(LocalWorld::firstResident + 2);
                                request.set_role(role);
                            }));
    };
    // The order of these three matters. A promotion to leader is refused as such, one to deputy
    // succeeds, and after that the resident is Ann's equal, so she can't change his role any more.
    EXPECT_EQ(appoint(Pb::Leader), ErrorCode::ErrGroupInvaildOperate);
    EXPECT_EQ(appoint(Pb::DeputyLeader), 0);
    EXPECT_EQ(appoint(Pb::Senior), ErrorCode::GroupInsufficientAuthority);
}

TEST_F(SocialTest, ThoseWhoQueueHearHowManyTheyAre) {
    std::int64_t tank = 0;
    // Both players own a tank of kind 2000, but the id is that of the single tank, so it has to be
    // looked up for each of them.
    With(1, [&](auto& player) { tank = player.items.GetTank(2000)->Id(); });
    const auto queue = [](std::int64_t tankId) {
        return Make<Pb::QueueRequest>([&](auto& request) {
            request.set_battle_id(201);
            request.set_player_tank_id(tankId);
        });
    };
    ann->Ask<Pb::QueueResponse>("Game.Queue", queue(tank));
    // A refused request must not put Bob into the queue. He is counted once he comes with his own
    // tank.
    EXPECT_EQ(bob->ErrorOf("Game.Queue", queue(tank)), ErrorCode::PlayerShipNotFound) << "with Ann's tank";
    With(2, [&](auto& player) { tank = player.items.GetTank(2000)->Id(); });
    const auto answer = bob->Ask<Pb::QueueResponse>("Game.Queue", queue(tank));
    EXPECT_EQ(PlayersIn(answer->match_statistics_bytes()), 2);
    EXPECT_EQ(ann->Pushed<Pb::BattleMatchStatistics>("Game.NotifyMatchStatistics")->player_count(), 2);
    // Losing the connection for good takes him out of the queue, and Ann hears the lower number.
    bob.reset();
    EXPECT_EQ(ann->Pushed<Pb::BattleMatchStatistics>("Game.NotifyMatchStatistics")->player_count(), 1);
}

TEST_F(SocialTest, ACutConnectionCostsNobodyHisPlaceInTheQueue) {
    std::int64_t tank = 0;
    With(1, [&](auto& player) { tank = player.items.GetTank(2000)->Id(); });
    const auto request = Make<Pb::QueueRequest>([&](auto& queue) {
        queue.set_battle_id(201);
        queue.set_player_tank_id(tank);
    });
    ann->Ask<Pb::QueueResponse>("Game.Queue", request);
    // The wait is split around the cut, 15 seconds before and 5 after. Together they are the 20
    // after which other tests find a battle, so it is found here only if the time before the cut
    // still counts.
    Wait(std::chrono::seconds(15));
    ann = std::make_unique<Guest>(services.world.service.Port());
    // Ties the new connection to player 1 again, so that the pushes about the battle reach it.
    ann->Ask<Pb::RecheckSessionResponse>(
        "Player.RecheckSession",
        Make<Pb::RecheckSessionRequest>([](auto& recheck) { recheck.set_token("token of 1"); }));
    Wait(std::chrono::seconds(5));
    services.Tick();
    const auto go = ann->Pushed<Pb::GameGo>("Game.NotifyGo");
    // Queuing again with a battle at hand starts no second one: the push is repeated and names the
    // same battle instance.
    ann->Ask<Pb::QueueResponse>("Game.Queue", request);
    EXPECT_EQ(ann->Pushed<Pb::GameGo>("Game.NotifyGo")->channel().battle_instance_id(),
              go->channel().battle_instance_id())
        << "he gets into the battle that he has, should his client have missed it";
}
