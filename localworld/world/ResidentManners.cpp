// What the residents do. They ask for nothing themselves, and agree to nearly everything.

#include <algorithm>
#include <iterator>

#include "data/config/BaseConfigManager.h"
#include "data/records/Constants.h"
#include "foundation/util/Protobuf.h"
#include "localworld/world/Residents.h"
#include "localworld/world/Topics.h"
#include "localworld/world/World.h"
#include "proto/friend.pb.h"

namespace LocalWorld {

namespace {

struct Answer {
    const char* english;
    const char* chinese;
};
// Each entry says the same in both languages: the message picks the entry, its language the
// wording. Entries can be added freely, as the count is taken from the array.
constexpr Answer kAnswers[] = {{"Hello there!", "你好！"},
                               {"Good luck on the field!", "祝你旗开得胜！"},
                               {"Count me in.", "算我一个。"},
                               {"Watch your flanks.", "小心侧翼。"},
                               {"One more battle, then bed.", "再打一场就睡。"}};
// Both the pause between two finds and the length of a turn in FindTanks, so that each find falls
// into a new turn.
constexpr std::int64_t kLuckEvery = 2 * Constants::MinuteMilliSeconds;
constexpr std::int32_t kYes = 1; // to being ready, and to another battle

bool IsFree(const Player& player) {
    return player.data.info().status() == static_cast<std::int32_t>(PlayerStatus::Online);
}

// The same body serves for Team.ContinueQueue and Team.SetStatus.
Ptr<Pb::PbInt32> Yes() {
    return Make<Pb::PbInt32>([](auto& request) { request.set_value(kYes); });
}

// Accepting changes the lists that these functions go through, hence the copies.

void AcceptFriends(World& world, Player& me) {
    for (const auto invitations = me.friends.recv_invitations(); const auto& invitation : invitations)
        world.Act(me, "Friend.HandleInvitation", Make<Pb::HandleInvitationRequest>([&](auto& request) {
                      request.set_player_id(invitation.player_id());
                      request.set_type(Pb::Accept);
                  }));
}

void AdmitToGroup(World& world, Player& me) {
    const auto group = world.groups.find(me.data.info().joined_group().group_id());
    // Only the leader admits. A resident without a group, or one who is a plain member, does
    // nothing.
    if (group == world.groups.end() || group->second.info.leader_id() != me.Id()) return;
    for (const auto notices = group->second.notices.notices(); const auto& notice : notices)
        if (notice.type() == Pb::Apply)
            world.Act(me, "Group.HandleGroupApply", Make<Pb::HandleGroupApplyRequest>([&](auto& request) {
                          request.set_group_msg_id(notice.id());
                          request.set_member_id(notice.members(0).id());
                          request.set_result(true);
                      }));
}

void AnswerInvitations(World& world, Player& me) {
    // Gathered first, because agreeing changes the teams that are searched here.
    std::vector<std::int64_t> inviters;
    for (const auto& [id, team] : world.teams)
        if (const auto asked = team.invited.find(me.Id()); asked != team.invited.end())
            inviters.push_back(asked->second);
    for (const std::int64_t inviter : inviters) {
        // Tested anew for each inviter. When two have asked, he joins the first, and then the
        // second is refused because he has a team.
        if (IsFree(me) && !me.data.info().has_joined_team())
            world.Act(me, "Team.AgreeInvitation", Make<Pb::AgreeTeamInvitationRequst>([&](auto& request) {
                          request.set_inviter_id(inviter);
                      }));
        else
            world.Act(me, "Team.RefuseInvitation", Make<Pb::RefuseTeamInvitationRequst>([&](auto& request) {
                          request.set_player_id(inviter);
                      }));
        // Needed because Wake runs KeepUpWithTeam before this function, when he wasn't in the team
        // yet.
        Wake(world, me.Id()); // to get ready
    }
}

// Residents play only for the sake of the players in their team.
void KeepUpWithTeam(World& world, Player& me) {
    const auto place = world.teams.find(me.data.info().joined_team().team_id());
    if (place == world.teams.end()) return;
    // A reference into the world's teams, as is members. That is why leaving returns at once: the
    // team may be gone afterwards.
    const Team& team = place->second;
    const auto& members = team.team.members();
    // True when at least one member who isn't a resident passes the test.
    const auto anyPlayer = [&](auto test) {
        return std::ranges::any_of(members,
                                   [&](const auto& each) { return !IsResident(each.id()) && test(each); });
    };
    const auto goesOn = [&](const Pb::PbTeamMember& member) {
        // Whoever hasn't answered yet is missing from the map, where at would throw.
        return team.again.contains(member.id()) && team.again.at(member.id()) == kYes;
    };
    // Relies on a resident with a joined team being among its members; there is no test for the
    // end of the list.
    const Pb::PbTeamMember& own = *std::ranges::find(members, me.Id(), &Pb::PbTeamMember::id);

    // Once the last player has gone he leaves too, except in a team that standingLeader heads.
    if (members[0].id() != standingLeader && !anyPlayer([](const auto&) { return true; }))
        return world.Act(me, "Team.Leave");
    // He accepts only the applications addressed to him.
    for (const auto applicants = team.applicants; const auto& [applicant, asked] : applicants)
        if (asked == me.Id())
            world.Act(me, "Team.HandleApplicaton", Make<Pb::HandleTeamApplicatonRequst>([&](auto& request) {
                          request.set_player_id(applicant);
                          request.set_agree(true);
                      }));
    // A player who is cut off for a moment still counts, since he comes back into the queue.
    const bool isQueued = world.queue.contains(me.Id());
    // With no player waiting any more, residents would be queued just for themselves.
    if (isQueued && !anyPlayer([&](const auto& member) { return Waits(world, world.Of(member.id())); }))
        return world.Act(me, "Team.Dequeue");
    if (isQueued || !anyPlayer([](const auto& member) { return member.is_online(); })) return;
    // Another battle has precedence: once a player has said yes to it, he does too, unless he has
    // already. Otherwise he gets ready if he is free. The tests for his own state keep him from
    // sending the same command again at the next Wake.
    if (anyPlayer(goesOn) && !goesOn(own))
        world.Act(me, "Team.ContinueQueue", Yes());
    else if (IsFree(me) && !own.is_ready())
        world.Act(me, "Team.SetStatus", Yes());
}

bool IsChinese(const Pb::TextMessage& line) {
    Pb::PbGroupMessage toMany;
    Pb::PbString toOne;
    // The channel decides which message the content holds, by the same division as in Chat; the
    // two have to be changed together. Content that can't be parsed counts as not Chinese and gets
    // the English answer.
    const auto kind = static_cast<ChannelKind>(line.channel().channel());
    const bool isToMany = kind == ChannelKind::Group || kind == ChannelKind::Team;
    if (isToMany ? !toMany.ParseFromString(line.content()) : !toOne.ParseFromString(line.content()))
        return false;
    // The first of the three bytes of a Chinese character.
    return std::ranges::any_of(isToMany ? toMany.text() : toOne.value(),
                               [](char c) { return c >= '\xE4' && c <= '\xE9'; });
}

} // namespace

void Wake(World& world, std::int64_t resident) {
    // The resident is looked up by id when the delay is over, not held by reference until then.
    // Each function looks at the state of that moment, so waking him once too often does no more
    // than look.
    world.After(residentDelay, [&world, resident] {
        for (const auto see : {AcceptFriends, AdmitToGroup, KeepUpWithTeam, AnswerInvitations})
            see(world, world.Of(resident));
    });
}

// The clock chooses, not the world's random numbers, which decide what players get.
void FindTanks(World& world) {
    // Each run plans the next one at its end. One call is enough for good, and a second call would
    // start a second row of finds.
    world.After(kLuckEvery, [&world] {
        const BaseConfigManager& tables = *BaseConfigManager::Instance();
        const MarqueePrototype& marquee =
            *tables.MarqueeConfigMgr->MarqueeByTypes.Find(MarqueeType::GetTank)->front();
        // A copy, since tanks of other qualities are erased from it and the tables must keep
        // theirs.
        RecordList<TankPrototype> tanks = *tables.TankTree;
        std::erase_if(tanks, [&](const auto& tank) {
            return std::ranges::find(marquee.Condition, tank->Quality) == marquee.Condition.end();
        });
        // Goes up by one every two minutes and picks both finder and tank: in turn 57, with 10
        // tanks left, it is tanks.at(7). At least one tank must have a quality that the marquee
        // names, or there is nothing to divide by.
        const std::int64_t turn = World::Now() / kLuckEvery;
        const std::string& finder = world.Of(firstResident + turn % residentCount).data.info().name();
        Announce(world, marquee.Id, {finder, tanks.at(turn % tanks.size())->I18NName});
        FindTanks(world);
    });
}

void Overhear(World& world, const Pb::TextMessage& line, const std::vector<std::int64_t>& listeners) {
    std::vector<std::int64_t> there;
    std::ranges::copy_if(listeners, std::back_inserter(there),
                         [&](std::int64_t id) { return IsResident(id) && world.Of(id).IsOnline(); });
    // Residents don't answer each other, or one line would set off answers without end.
    if (there.empty() || IsResident(line.sender_id())) return;
    // The message's number picks who speaks and what he says. Number 12 with three residents there
    // gives the first of them (12 % 3 = 0) and the third answer (12 % 5 = 2).
    const auto turn = static_cast<std::size_t>(line.msg_cached_id());
    // The line is copied and the resident chosen now, because the arguments and the local list are
    // gone when the delay ends.
    world.After(residentDelay, [&world, line, resident = there[turn % there.size()], turn] {
        const Answer& answer = kAnswers[turn % std::size(kAnswers)];
        Chat(world, resident, line.channel(), line.sender_id(),
             IsChinese(line) ? answer.chinese : answer.english);
    });
}

void Chat(World& world, std::int64_t resident, const Pb::ChatChannel& channel, std::int64_t receiver,
          const std::string& text) {
    Player& me = world.Of(resident);
    const auto kind = static_cast<ChannelKind>(channel.channel());
    const auto line = MakePtr<Pb::TextMessage>();
    *line->mutable_channel() = channel;
    if (kind == ChannelKind::P2P) {
        // Between two persons, the resident's own id becomes the key in place of the one he was
        // addressed under. In other channels the receiver isn't used.
        line->mutable_channel()->set_channel_key(resident);
        line->set_receiver_id(receiver);
    }
    // Lines to many also carry who is speaking; the others hold just the text.
    if (kind == ChannelKind::Group || kind == ChannelKind::Team) {
        Pb::PbGroupMessage content;
        *content.add_members() = Named(me);
        content.set_text(text);
        line->set_content(Protobuf::Serialize(content));
    } else {
        Pb::PbString content;
        content.set_value(text);
        line->set_content(Protobuf::Serialize(content));
    }
    // Goes the way of a player's own message, through the command that clients use.
    world.Act(me, "Chat.SendMessage", line);
}

} // namespace LocalWorld
