// Players who queue together.

#include <algorithm>

#include "data/records/Constants.h"
#include "foundation/util/Protobuf.h"
#include "localworld/world/Topics.h"
#include "localworld/world/World.h"

namespace LocalWorld {

namespace {

// Keeps the teams in world.teams and answers the commands by which players form them, get ready
// and queue together. Membership is stored twice, in the team's member list and in each member's
// own record, and FindTeam goes from the record to the team, so Join and Remove change both. The
// first member is the leader. Open invitations and applications lie in the team, keyed by the
// outsider, with the member who sent or got them as value. Every entry runs through Join, every
// departure through Remove, and QueueIfReady queues the team once all are ready.
constexpr std::int32_t kMostMembers = 3;
// In the unit of World::Now(), since RefuseInvitation adds it to the current time to get the end
// of a block.
constexpr std::int64_t kBlockTime = Constants::TeamBlockingPlayerTime * Constants::MinuteMilliSeconds;

using Failed = Pb::TeamInvitationFailed;
using NotAdmitted = Pb::TeamApplicatonFailed;

// Gives null for a player without a team, and also when his record names a team that is no longer
// in world.teams. The pointer leads into that map, so it must not be used after Remove has
// dismissed the team.
Team* FindTeam(World& world, const Player& player) {
    const auto team = world.teams.find(player.data.info().joined_team().team_id());
    return player.data.info().has_joined_team() && team != world.teams.end() ? &team->second : nullptr;
}

// For commands that need a team: it refuses instead of giving null. With mustLead, only the first
// member gets through.
Team& TeamOf(World& world, const Player& player, bool mustLead = false) {
    Team* team = FindTeam(world, player);
    if (!team) throw Refusal{ErrorCode::ErrTeamNotExist};
    if (mustLead && team->team.members(0).id() != player.Id())
        throw Refusal{ErrorCode::ErrTeamNotHasAuthority};
    return *team;
}

void PushAll(World& world, const Team& team, const std::string& command, const PacketBody& body,
             std::int64_t except = 0) {
    for (const Pb::PbTeamMember& member : team.team.members())
        if (member.id() != except) world.Push(member.id(), command, body);
}

// The player must be a member of this very team, because the result of the search is used without
// a check. Callers get the team from FindTeam or TeamOf for the same player.
Pb::PbTeamMember& MemberOf(Team& team, const Player& player) {
    return *std::ranges::find(*team.team.mutable_members(), player.Id(), &Pb::PbTeamMember::id);
}

// Leaves is_ready alone, so ShowInTeam can refresh a member without changing whether he is ready.
// A member whom Join has just added starts as not ready.
void Fill(Pb::PbTeamMember& member, const Player& player) {
    member.set_id(player.Id());
    member.set_name(player.data.info().name());
    member.set_avatar(player.data.info().avatar());
    *member.mutable_tank() = player.data.equiped_tank();
    member.set_is_online(player.IsOnline());
}

Pb::PbPlayerProfile Card(const Player& player) {
    Pb::PbPlayerProfile card;
    card.set_id(player.Id());
    card.set_name(player.data.info().name());
    card.set_avatar(player.data.info().avatar());
    card.set_cups(player.data.info().cups());
    return card;
}

// The members carry the team in their own records.
void ShowTeam(World& world, const Team& team) {
    for (const Pb::PbTeamMember& member : team.team.members()) {
        Player& player = world.Of(member.id());
        Pb::PbPlayerTeam& joined = *player.Info().mutable_joined_team();
        joined.set_team_id(team.team.id());
        joined.set_member_count(team.team.members_size());
        joined.set_max_member_count(team.team.max_member_count());
        // The role follows from the place in the list. If 7, 9 and 12 are members and 7 leaves, 9
        // moves to the front and is shown as leader by the next call.
        joined.set_team_role(static_cast<std::int32_t>(
            member.id() == team.team.members(0).id() ? TeamRole::Leader : TeamRole::Member));
        world.Show(player);
    }
}

// The last argument says which side gets the push: true if it goes to the inviter, who hears about
// the invited player, false if it goes to the invited player, who hears about the inviter.
void FailInvitation(World& world, std::int64_t to, Failed::Reason reason, const Player& other,
                    bool toInviter) {
    world.Push(to, "Team.NotifyInvitationFailed", Make<Failed>([&](auto& push) {
                   push.set_reason_type(reason);
                   push.set_player_id(other.Id());
                   push.set_player_name(other.data.info().name());
                   push.set_notify_inviter(toInviter);
               }));
}

void FailApplication(World& world, std::int64_t to, NotAdmitted::Reason reason, const Player& other) {
    world.Push(to, "Team.NotifyApplicatonFailed", Make<NotAdmitted>([&](auto& push) {
                   push.set_reason_type(reason);
                   push.set_player_id(other.Id());
                   push.set_player_name(other.data.info().name());
                   push.set_notify_applicant(true);
               }));
}

// The player can't join a team any more, or has joined one. His invitations and applications end, and the
// members who sent or got them are told.
void EndRequestsTo(World& world, const Player& player, Failed::Reason reason) {
    // Requests are kept by the teams and not by the player, so all teams have to be searched.
    for (auto& [id, team] : world.teams) {
        // Taking the entry out of the map also yields its value, the member who sent the
        // invitation and now has to be told.
        if (const auto invitation = team.invited.extract(player.Id()))
            FailInvitation(world, invitation.mapped(), reason, player, true);
        if (const auto application = team.applicants.extract(player.Id()))
            world.Push(application.mapped(), "Team.NotifyApplicatonCancelled",
                       Make<Pb::PbInt64>([&](auto& push) { push.set_value(player.Id()); }));
    }
}

// The member can't let anybody into the team any more: requests that he has sent or got end.
void EndRequestsOf(World& world, Team& team, const Player& member, Failed::Reason invitation,
                   NotAdmitted::Reason application) {
    // The value of an entry is the team's member, the key is the outsider. So this matches the
    // invitations that the member sent and the applications that he got, while those of his mates
    // stay open.
    const auto isHis = [&](const auto& request) { return request.second == member.Id(); };
    // The condition also sends the push, which works because it is evaluated once for each entry.
    std::erase_if(team.invited, [&](const auto& request) {
        if (isHis(request)) FailInvitation(world, request.first, invitation, member, false);
        return isHis(request);
    });
    std::erase_if(team.applicants, [&](const auto& request) {
        if (isHis(request)) FailApplication(world, request.first, application, member);
        return isHis(request);
    });
}

// A side doesn't have seats for all of them, so some would fight against their mates.
bool IsTooLarge(const Team& team) {
    // Item1 is taken as the seats of one side: with 2 there, a team of two fits and a team of
    // three is too large. A battle that isn't in the tables sets no limit.
    const Ptr<BattlePrototype> battle = BaseConfigManager::Instance()->GetBattle(team.team.battle_id());
    return battle && team.team.members_size() > battle->MatchRange.Item1;
}

void SetReady(Team& team, Pb::PbTeamMember& member, bool isReady) {
    // Only getting ready can be refused. A member can take it back even if the team has become too
    // large for its battle.
    if (isReady && IsTooLarge(team)) throw Refusal{ErrorCode::ErrModeCanNotTeamBattle};
    member.set_is_ready(isReady);
}

// A team doesn't fight without a member who has just joined. Those who queue stay ready, and queue anew with
// him.
void WaitFor(World& world, Team& team, const Player& newcomer) {
    if (!newcomer.gameGo.empty() || IsTooLarge(team)) return; // he has another battle, or no seat in this one
    bool wasQueued = false;
    for (Pb::PbTeamMember& member : *team.team.mutable_members()) {
        Player& mate = world.Of(member.id());
        // This also skips the newcomer, whom Join has taken out of the queue before. He stays not
        // ready, and so QueueIfReady holds the team back until he answers.
        if (!Waits(world, mate)) continue;
        Dequeue(world, mate);
        member.set_is_ready(true);
        wasQueued = true;
    }
    if (!wasQueued) return;
    // There is no id in this push, since none of them has left the queue himself.
    PushAll(world, team, "Team.NotifyDequeue", MakePtr<Pb::PbInt64>(), newcomer.Id());
    // The flags have changed for several members at once, so each one's state goes to all but the
    // newcomer. He gets the whole team from the command that let him in.
    for (const Pb::PbTeamMember& member : team.team.members())
        PushAll(world, team, "Team.NotifyMemberChanged", MakePtr<Pb::PbTeamMember>(member), newcomer.Id());
}

// Both refusals come before the first change, so a failed attempt leaves player and team as they
// were. Create also uses this for the founder, who thereby becomes the first member and leader.
void Join(World& world, Team& team, Player& player) {
    if (FindTeam(world, player)) throw Refusal{ErrorCode::ErrMemberHasTeam};
    if (team.team.members_size() >= team.team.max_member_count()) throw Refusal{ErrorCode::ErrTeamIsFull};
    Dequeue(world, player);
    // AgreeInvitation and HandleApplicaton have already removed the request that led here, so this
    // ends only the others, in this team and elsewhere.
    EndRequestsTo(world, player, Failed::InviteeJoinedTeam);
    Pb::PbTeamMember& member = *team.team.add_members();
    Fill(member, player);
    // All records are written anew, not just the newcomer's, because each one carries the member
    // count.
    ShowTeam(world, team);
    PushAll(world, team, "Team.NotifyMemberJoined", MakePtr<Pb::PbTeamMember>(member), player.Id());
    WaitFor(world, team, player);
    // Once the last seat is taken, no open request can succeed. With three seats, the second
    // member returns here and the third goes on to end the requests of all members.
    if (team.team.members_size() < team.team.max_member_count()) return;
    for (const Pb::PbTeamMember& each : team.team.members())
        EndRequestsOf(world, team, world.Of(each.id()), Failed::InviterTeamFull,
                      NotAdmitted::ReceiverTeamFull);
}

// The team may be gone afterwards: if fewer than two members are left, it is dismissed and erased.
// Callers must not use their reference to it after this call.
void Remove(World& world, Team& team, Player& player) {
    EndRequestsOf(world, team, player, Failed::InviterLeaveTeam, NotAdmitted::ReceiverLeaveTeam);
    auto& members = *team.team.mutable_members();
    // The order of the others is kept. If the leader goes, the next member in the list takes his
    // place without further work.
    members.erase(std::ranges::find(members, player.Id(), &Pb::PbTeamMember::id));
    team.again.erase(player.Id());
    player.Info().clear_joined_team();
    Dequeue(world, player);
    world.Show(player);
    // From three members two are left and the team goes on. From two only one is left, and he is
    // released below just like the one who went.
    if (members.size() > 1) {
        PushAll(world, team, "Team.NotifyMemberLeaved",
                Make<Pb::PbInt64>([&](auto& id) { id.set_value(player.Id()); }));
        // All have to get ready anew, or the leaving of one member could put the others into the queue. Their
        // clients do the same.
        if (std::ranges::all_of(members, &Pb::PbTeamMember::is_ready))
            for (Pb::PbTeamMember& member : members)
                member.set_is_ready(false);
        return ShowTeam(world, team);
    }
    // Nobody is left to play with.
    PushAll(world, team, "Team.NotifyTeamDismissed",
            Make<Pb::PbInt64>([&](auto& id) { id.set_value(team.team.id()); }));
    // The last member needs the same steps, or his record would still name the team and he could
    // keep a place in the queue for it.
    for (const Pb::PbTeamMember& member : members) {
        Player& last = world.Of(member.id());
        EndRequestsOf(world, team, last, Failed::InviterLeaveTeam, NotAdmitted::ReceiverLeaveTeam);
        Dequeue(world, last);
        last.Info().clear_joined_team();
        world.Show(last);
    }
    // This has to come last, since members and team both refer to the entry that is erased here.
    world.teams.erase(team.team.id());
}

// An entry counts only until its time is over. Expired ones may remain in the list without effect.
bool Blocks(const Player& player, std::int64_t inviter) {
    return std::ranges::any_of(player.blocked.players(), [&](const Pb::PbBlockingPlayer& each) {
        return each.player_id() == inviter && each.expire_at() > World::Now();
    });
}

void Invite(World& world, Team& team, const Player& player, std::int64_t invitedId) {
    Player& invited = world.Known(invitedId);
    if (!invited.IsOnline()) throw Refusal{ErrorCode::ErrTeamMemberOffline};
    if (FindTeam(world, invited)) throw Refusal{ErrorCode::ErrMemberHasTeam};
    // A team has one open invitation per player, whichever member sent it.
    if (team.invited.contains(invitedId)) throw Refusal{ErrorCode::ErrOtherHasTeamInvitation};
    // The inviter gets the same push as for a refusal by hand, and no error. The invited player
    // hears nothing, and no invitation is stored.
    if (Blocks(invited, player.Id()))
        return FailInvitation(world, player.Id(), Failed::InviteeRefused, invited, true);
    team.invited[invitedId] = player.Id();
    world.Push(invitedId, "Team.NotifyNewInvitation", Make<Pb::PbTeamInvitation>([&](auto& push) {
                   *push.mutable_player() = Card(player);
                   push.set_invited_at(World::Now());
               }));
}

// The team queues once everybody is ready, in the hall or for another battle.
void QueueIfReady(World& world, Team& team) {
    if (!std::ranges::all_of(team.team.members(), &Pb::PbTeamMember::is_ready)) return;
    team.again.clear();
    for (Pb::PbTeamMember& member : *team.team.mutable_members()) {
        // The flags are used up by queueing, so for the next battle all members have to get ready
        // again.
        member.set_is_ready(false);
        Player& player = world.Of(member.id());
        Enqueue(world, player,
                {.battleId = team.team.battle_id(),
                 .slotId = team.team.model_slot_id(),
                 .tankId = player.data.equiped_tank().tank_id()});
    }
    // Sent after all members have been queued, so that the statistics are taken with them in the
    // queue.
    PushAll(world, team, "Team.NotifyQueue", Make<Pb::NotifyTeamQueue>([&](auto& push) {
                push.set_battle_id(team.team.battle_id());
                push.set_match_statistics_bytes(Protobuf::Serialize(*Waiting(world, team.team.battle_id())));
            }));
}

void CheckModel(const Player& player, const Pb::PbTeamModle& model) {
    if (!BaseConfigManager::Instance()->GetBattle(model.battle_id()))
        throw Refusal{ErrorCode::ErrModeCanNotTeamBattle};
    CheckMode(player, model.model_slot_id());
}

Reply Create(World& world, Player& player, const Pb::CreateTeamRequest& request) {
    if (FindTeam(world, player)) throw Refusal{ErrorCode::ErrHasCreatedTeam};
    CheckModel(player, request.model());
    const std::int64_t invited = request.invitation().player().id();
    // Everything about the invited player that can be refused is checked before the team is made.
    // Otherwise a refusal would leave behind a team that the founder never got to see.
    const Player& other = world.Known(invited);
    if (invited == player.Id()) throw Refusal{ErrorCode::ErrTeamInvaildOperate};
    if (!other.IsOnline()) throw Refusal{ErrorCode::ErrTeamMemberOffline};
    if (FindTeam(world, other)) throw Refusal{ErrorCode::ErrMemberHasTeam};
    const std::int64_t id = ++world.lastId;
    Team& team = world.teams[id];
    team.team.set_id(id);
    team.team.set_model_slot_id(request.model().model_slot_id());
    team.team.set_battle_id(request.model().battle_id());
    // Has to be set before Join, which compares with it: with the default of 0, even the founder
    // would be refused, as 0 members are not fewer than 0.
    team.team.set_max_member_count(kMostMembers);
    Join(world, team, player);
    // If the other has blocked the founder, this only pushes a failure. The team then exists with
    // the founder alone, and he can invite somebody else.
    Invite(world, team, player, invited);
    return MakePtr<Pb::PbTeam>(team.team);
}

Reply SendInvitation(World& world, Player& player, const Pb::PbTeamInvitation& request) {
    Invite(world, TeamOf(world, player), player, request.player().id());
    return MakePtr<Pb::SimpleResponse>();
}

Reply CancelInvitation(World& world, Player& player, const Pb::PbInt64& request) {
    // The request names the invited player, who is the key of the entry. He is the one to be told,
    // hence the false below.
    if (TeamOf(world, player).invited.erase(request.value()) == 0)
        throw Refusal{ErrorCode::ErrTeamInvitationNotExist};
    FailInvitation(world, request.value(), Failed::InviterCanceled, player, false);
    return MakePtr<Pb::SimpleResponse>();
}

// The team that the other has invited the player to. The invitation is used up.
Team& TakeInvitation(World& world, const Player& player, std::int64_t inviter) {
    // The search goes through the team that the inviter is in now. If he has left the one he
    // invited to, Remove has already ended the invitation.
    Team* team = FindTeam(world, world.Known(inviter));
    if (!team || team->invited.erase(player.Id()) == 0) throw Refusal{ErrorCode::ErrTeamInvitationNotExist};
    return *team;
}

Reply RefuseInvitation(World& world, Player& player, const Pb::RefuseTeamInvitationRequst& request) {
    TakeInvitation(world, player, request.player_id());
    if (request.add_blocking_list()) {
        Pb::PbBlockingPlayer& blocked = *player.blocked.add_players();
        blocked.set_player_id(request.player_id());
        // Until then, Blocks stops new invitations from this player, to whichever team.
        blocked.set_expire_at(World::Now() + kBlockTime);
    }
    FailInvitation(world, request.player_id(), Failed::InviteeRefused, player, true);
    return MakePtr<Pb::SimpleResponse>();
}

Reply AgreeInvitation(World& world, Player& player, const Pb::AgreeTeamInvitationRequst& request) {
    Team& team = TakeInvitation(world, player, request.inviter_id());
    Join(world, team, player);
    return MakePtr<Pb::PbTeam>(team.team);
}

Reply KickMember(World& world, Player& player, const Pb::PbInt64& request) {
    Team& team = TeamOf(world, player, true);
    Player& member = world.Known(request.value());
    // Comparing the addresses covers both a player without a team and one in another team. The
    // leader can't kick himself; he has LeaveTeam for that.
    if (member.Id() == player.Id() || FindTeam(world, member) != &team)
        throw Refusal{ErrorCode::ErrTeamInvaildOperate};
    // Told before the removal, after which he is no longer on the list that PushAll goes through.
    world.Push(member.Id(), "Team.NotifyMemberKicked", MakePtr<Pb::PbInt64>(request));
    Remove(world, team, member);
    return MakePtr<Pb::SimpleResponse>();
}

Reply LeaveTeam(World& world, Player& player) {
    Remove(world, TeamOf(world, player), player);
    return MakePtr<Pb::SimpleResponse>();
}

Reply SetStatus(World& world, Player& player, const Pb::PbInt32& request) {
    Team& team = TeamOf(world, player);
    Pb::PbTeamMember& member = MemberOf(team, player);
    // The value 1 means ready, any other means not ready.
    SetReady(team, member, request.value() == 1);
    PushAll(world, team, "Team.NotifyMemberChanged", MakePtr<Pb::PbTeamMember>(member), player.Id());
    // Comes after the push, so the mates hear of the last member's readiness before they hear that
    // the team queues. It also resets the flag that the push has to show.
    QueueIfReady(world, team);
    return MakePtr<Pb::SimpleResponse>();
}

Reply ChangeModel(World& world, Player& player, const Pb::PbTeamModle& request) {
    Team& team = TeamOf(world, player, true);
    CheckModel(player, request);
    team.team.set_model_slot_id(request.model_slot_id());
    team.team.set_battle_id(request.battle_id());
    // The leader is left out, as he has asked for the change himself.
    PushAll(world, team, "Team.NotifyModleChanged", MakePtr<Pb::PbTeamModle>(request), player.Id());
    return MakePtr<Pb::SimpleResponse>();
}

Reply ApplyJoin(World& world, Player& player, const Pb::PbTeamApplication& request) {
    const Player& receiver = world.Known(request.player().id());
    if (FindTeam(world, player)) throw Refusal{ErrorCode::ErrMemberHasTeam};
    Team& team = TeamOf(world, receiver);
    if (!receiver.IsOnline()) throw Refusal{ErrorCode::ErrTeamMemberOffline};
    // One member answers for all.
    if (!team.applicants.emplace(player.Id(), receiver.Id()).second)
        throw Refusal{ErrorCode::ErrTeamApplyFailed7};
    world.Push(receiver.Id(), "Team.NotifyNewApplicaton", Make<Pb::PbTeamApplication>([&](auto& push) {
                   *push.mutable_player() = Card(player);
                   push.set_apply_at(World::Now());
                   Fill(*push.mutable_info(), player);
               }));
    return MakePtr<Pb::SimpleResponse>();
}

Reply HandleApplicaton(World& world, Player& player, const Pb::HandleTeamApplicatonRequst& request) {
    Team& team = TeamOf(world, player);
    Player& applicant = world.Known(request.player_id());
    // The application is used up here, whether the answer is yes or no.
    if (team.applicants.erase(applicant.Id()) == 0) throw Refusal{ErrorCode::ErrTeamApplicationNotExist};
    if (!request.agree()) {
        FailApplication(world, applicant.Id(), NotAdmitted::ReceiverRefused, player);
        return MakePtr<Pb::SimpleResponse>();
    }
    if (team.team.members_size() >= team.team.max_member_count())
        FailApplication(world, applicant.Id(), NotAdmitted::ReceiverTeamFull, player);
    // For a full team this throws ErrTeamIsFull, so the applicant gets the failure pushed above
    // and the answering member gets the refusal.
    Join(world, team, applicant);
    // The reply goes to the member who answered, so the applicant needs a push to get the team.
    world.Push(applicant.Id(), "Team.NotifyJoinedTeamOk", MakePtr<Pb::PbTeam>(team.team));
    return MakePtr<Pb::SimpleResponse>();
}

Reply CancelApplicaton(World& world, Player& player, const Pb::PbInt64& request) {
    // The request names the member who got the application, and the team is found through him.
    Team* team = FindTeam(world, world.Known(request.value()));
    if (!team || team->applicants.erase(player.Id()) == 0)
        throw Refusal{ErrorCode::ErrTeamApplicationNotExist};
    world.Push(request.value(), "Team.NotifyApplicatonCancelled",
               Make<Pb::PbInt64>([&](auto& push) { push.set_value(player.Id()); }));
    return MakePtr<Pb::SimpleResponse>();
}

Reply GetTeam(World& world, Player& player) { return MakePtr<Pb::PbTeam>(TeamOf(world, player).team); }

Reply DequeueAll(World& world, Player& player) {
    Team& team = TeamOf(world, player);
    const auto waits = [&](const Pb::PbTeamMember& member) { return Waits(world, world.Of(member.id())); };
    // If nobody queues, there is no place to give up, and only the player's own readiness is taken
    // back.
    if (std::ranges::none_of(team.team.members(), waits)) {
        // Their battle was found before this request came, and all are on their way there, this player too.
        // Or somebody has joined the team, and the others wait for him.
        Pb::PbTeamMember& own = MemberOf(team, player);
        if (own.is_ready()) {
            own.set_is_ready(false);
            PushAll(world, team, "Team.NotifyMemberChanged", MakePtr<Pb::PbTeamMember>(own));
        }
        return {};
    }
    for (Pb::PbTeamMember& member : *team.team.mutable_members()) {
        Dequeue(world, world.Of(member.id()));
        member.set_is_ready(false); // also for a member who has joined meanwhile; all clients do the same
    }
    // Here the push names the player who ended the queue, unlike the one in WaitFor. He gets it
    // too.
    PushAll(world, team, "Team.NotifyDequeue",
            Make<Pb::PbInt64>([&](auto& push) { push.set_value(player.Id()); }));
    return {};
}

Reply ContinueQueue(World& world, Player& player, const Pb::PbInt32& request) {
    Team& team = TeamOf(world, player);
    SetReady(team, MemberOf(team, player), request.value() == 1); // his mates' clients do the same
    // Kept until the team queues again or the player leaves it.
    team.again[player.Id()] = request.value();
    PushAll(world, team, "Team.NotifyContinueQueue", Make<Pb::PbPlayerStatus>([&](auto& push) {
                push.set_player_id(player.Id());
                push.set_status(request.value());
            }),
            player.Id());
    QueueIfReady(world, team);
    return MakePtr<Pb::SimpleResponse>();
}

} // namespace

void EndTeamRequests(World& world, const Player& player) {
    // Both directions end: first what would bring him into a team, then what he as a member has
    // open with others.
    EndRequestsTo(world, player, Failed::InviteeOffiline);
    if (Team* team = FindTeam(world, player))
        EndRequestsOf(world, *team, player, Failed::InviterOffiline, NotAdmitted::ReceiverOffiline);
}

void ShowInTeam(World& world, const Player& player) {
    Team* team = FindTeam(world, player);
    if (!team) return;
    Pb::PbTeamMember& member = MemberOf(*team, player);
    // Only the copy in the team is refreshed, from his current record. The flag for readiness
    // stays.
    Fill(member, player);
    PushAll(world, *team, "Team.NotifyMemberChanged", MakePtr<Pb::PbTeamMember>(member), player.Id());
}

void FollowLeader(World& world, const Player& leader, std::int32_t battleBefore,
                  const Pb::PlayerModeSlot& mode) {
    Team* team = FindTeam(world, leader);
    // The team goes along only if it plays this slot and still has the battle that the slot had
    // before. When the slot goes from 11 to 12, a team on 11 follows, while one for which 13 was
    // chosen keeps it.
    if (!team || team->team.members(0).id() != leader.Id() ||
        team->team.model_slot_id() != mode.mode_slot_id() || team->team.battle_id() != battleBefore)
        return;
    team->team.set_battle_id(mode.team_battle_id());
    // Nobody is left out here, since the change comes from the service and not from a request of
    // the leader.
    PushAll(world, *team, "Team.NotifyModleChanged", Make<Pb::PbTeamModle>([&](auto& push) {
                push.set_model_slot_id(mode.mode_slot_id());
                push.set_battle_id(mode.team_battle_id());
            }));
}

void AddTeamCommands(World& world) {
    world.On("Team.Create", Create);
    world.On("Team.SendInvitation", SendInvitation);
    world.On("Team.CancelInvitation", CancelInvitation);
    world.On("Team.RefuseInvitation", RefuseInvitation);
    world.On("Team.AgreeInvitation", AgreeInvitation);
    world.On("Team.KickMember", KickMember);
    world.On("Team.Leave", LeaveTeam);
    world.On("Team.SetStatus", SetStatus);
    world.On("Team.ChangeModel", ChangeModel);
    world.On("Team.ApplyJoin", ApplyJoin);
    world.On("Team.HandleApplicaton", HandleApplicaton);
    world.On("Team.CancelApplicaton", CancelApplicaton);
    world.On("Team.GetTeam", GetTeam);
    world.On("Team.Dequeue", DequeueAll);
    world.On("Team.ContinueQueue", ContinueQueue);
}

} // namespace LocalWorld
