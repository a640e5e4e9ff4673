// Army groups.

#include <algorithm>

#include "engine/core/Text.h"
#include "localworld/world/Deal.h"
#include "localworld/world/Topics.h"

namespace LocalWorld {

namespace {

// Copied into a group when it is founded. Join compares with the group's own limit, so a new value
// here concerns only groups founded afterwards.
constexpr std::int32_t kMemberLimit = 30;
// The smaller the number of a role, the higher its rank. A check against the member role therefore
// lets everybody in the group pass.
constexpr std::int32_t kAnyRole = Pb::Member;
constexpr int kRecommendedGroups = 20;
// Applications count too, so one that nobody handles is pushed out in time by newer notices.
constexpr int kNoticesKept = 100;

using ChangeType = Pb::PbGroupMemberChanged::ChangeType;
using Notice = Pb::PbGroupNotice;

// The player's own group. Refuses the command when he has a lower role than this one.
Group& GroupOf(World& world, const Player& player, std::int32_t role = kAnyRole) {
    const Pb::PlayerInfo& info = player.data.info();
    const auto group = world.groups.find(info.joined_group().group_id());
    // An id that leads to no group is treated like having no group at all.
    if (!info.has_joined_group() || group == world.groups.end()) throw Refusal{ErrorCode::GroupNotJoined};
    // With the deputy role asked for, the leader and deputies pass and plain members are refused.
    if (info.joined_group().role() > role) throw Refusal{ErrorCode::GroupInsufficientAuthority};
    return group->second;
}

// For commands that look at or join somebody else's group: membership and role don't matter here,
// unlike in GroupOf.
Group& GroupBy(World& world, std::int64_t id) {
    const auto group = world.groups.find(id);
    if (group == world.groups.end()) throw Refusal{ErrorCode::GroupNotExist};
    return group->second;
}

// The cups are summed up anew on a copy, and the stored info isn't updated with them. What goes to
// a client should therefore come from here and not straight from the group.
Pb::PbGroupInfo InfoOf(World& world, const Group& group) {
    Pb::PbGroupInfo info = group.info;
    info.set_cups(CupsOf(world, group));
    return info;
}

Pb::PbGroupAbstract Abstract(World& world, const Group& group) {
    Pb::PbGroupAbstract shown;
    shown.set_id(group.info.id());
    shown.set_badge_id(group.info.badge_id());
    shown.set_name(group.info.name());
    shown.set_limit(group.info.limit());
    shown.set_cups(CupsOf(world, group));
    shown.set_member_count(static_cast<std::int64_t>(group.members.size()));
    shown.set_detail(group.info.detail());
    return shown;
}

// Reaches the members whose role is at least as high as the given one: with the deputy role, that
// is the deputies and the leader. It goes by the member list and the roles of this moment, so
// callers choose who hears of a change by calling before or after it.
void PushAll(World& world, const Group& group, const std::string& command, const PacketBody& body,
             std::int32_t role = kAnyRole) {
    for (const std::int64_t id : group.members)
        if (world.Of(id).data.info().joined_group().role() <= role) world.Push(id, command, body);
}

// Notices about members are told in the chat as well. Applications concern officers only.
void Tell(World& world, Group& group, Pb::GroupMsgType type, const std::vector<const Player*>& members,
          const std::string& text = "") {
    Notice& notice = *group.notices.add_notices();
    notice.set_id(++world.lastId);
    notice.set_type(type);
    notice.set_text(text);
    // Only an application waits for a decision; HandleGroupApply settles it later.
    notice.set_status(type == Pb::Apply ? Notice::Unprocessed : Notice::None);
    notice.set_created_at(World::Now());
    // The chat gets a message of its own with the same type, text and members.
    Pb::PbGroupMessage line;
    line.set_type(type);
    line.set_text(text);
    for (const Player* member : members) {
        *notice.add_members() = Named(*member);
        *line.add_members() = Named(*member);
    }
    PushAll(world, group, "Group.NotifyNewNotices",
            Make<Pb::PbGroupNotices>([&](auto& push) { *push.add_notices() = notice; }),
            type == Pb::Apply ? Pb::DeputyLeader : kAnyRole);
    // Notices written by officers stay out of the chat like applications; they reach the members
    // through the push above only.
    if (type != Pb::Apply && type != Pb::Notice)
        Say(world, group.members, ChannelKind::Group, group.info.id(), line);
    // Every call adds one notice, so dropping the oldest one is enough: 101 become 100 again. It
    // comes last because the reference above points into this list.
    if (group.notices.notices_size() > kNoticesKept) group.notices.mutable_notices()->DeleteSubrange(0, 1);
}

// Copies the player infos as they are at the call. When it is built relative to a change of role
// or membership therefore decides what the clients see.
Ptr<Pb::PbGroupMemberChanged> Changed(ChangeType type, const std::vector<const Player*>& members) {
    return Make<Pb::PbGroupMemberChanged>([&](auto& push) {
        push.set_type(type);
        for (const Player* member : members)
            *push.add_members() = member->data.info();
    });
}

// Each member carries a copy of the group's id, name and badge. Whoever changes the name or badge
// of a group must renew it for all members, as UpdateGroup and UpdateGroupName do.
void SetMembership(Player& player, const Group& group, std::int32_t role) {
    Pb::PbPlayerGroup& joined = *player.Info().mutable_joined_group();
    joined.set_group_id(group.info.id());
    joined.set_group_name(group.info.name());
    joined.set_group_icon(group.info.badge_id());
    joined.set_role(role);
}

// The check for room comes first and throws before anything has changed. Callers rely on that and
// do their own bookkeeping afterwards.
void Join(World& world, Group& group, Player& player) {
    if (static_cast<std::int32_t>(group.members.size()) >= group.info.limit())
        throw Refusal{ErrorCode::ErrGroupMemberFull};
    SetMembership(player, group, Pb::Member);
    // His applications to other groups lapse. Their notices remain there until an officer handles
    // them, and HandleGroupApply then finds that he has joined a group.
    player.appliedGroups.Clear();
    // Sent before he is in the list, so only the earlier members get it; he gets a message of his
    // own. His membership is set already, so the push shows it.
    PushAll(world, group, "Group.NotifyMemberChanged", Changed(Pb::PbGroupMemberChanged::Joined, {&player}));
    group.members.push_back(player.Id());
    world.Push(player.Id(), "Group.NotifyJoinedGroupOk",
               MakePtr<Pb::PbPlayerGroup>(player.data.info().joined_group()));
    world.Show(player);
}

// A member who is thrown out is told as well; one who leaves by himself knows.
void Remove(World& world, Group& group, Player& player, bool tellHim) {
    // Built before the membership is cleared, so that the push still tells which group and role he
    // had.
    const auto left = Changed(Pb::PbGroupMemberChanged::Leaved, {&player});
    // He leaves the list before the push goes out. Otherwise he would get it in any case, and
    // twice when he is thrown out.
    std::erase(group.members, player.Id());
    player.Info().clear_joined_group();
    PushAll(world, group, "Group.NotifyMemberChanged", left);
    if (tellHim) world.Push(player.Id(), "Group.NotifyMemberChanged", left);
    world.Show(player);
}

// A name of nothing but blanks counts as empty. All groups are compared, the player's own too, so
// renaming a group to its present name is refused as well.
void CheckGroupName(const World& world, const std::string& name) {
    if (Engine::Trimmed(name).empty()) throw Refusal{ErrorCode::ErrInvalidNameLen};
    for (const auto& [id, group] : world.groups)
        if (group.info.name() == name) throw Refusal{ErrorCode::GroupNameUsed};
}

// The full view, with the complete info of every member. CreateGroup and GetGroupDetail answer
// with it.
Ptr<Pb::PbGroup> Whole(World& world, const Group& group) {
    return Make<Pb::PbGroup>([&](auto& whole) {
        *whole.mutable_info() = InfoOf(world, group);
        for (const std::int64_t id : group.members)
            *whole.add_members() = world.Of(id).data.info();
    });
}

Reply GetRecommendGroups(World& world, Player&) {
    const auto groups = MakePtr<Pb::PbGroupAbstracts>();
    // Takes the first 20 groups that don't turn everybody away, in the order of the map. Groups
    // that ask for an application are among them.
    for (const auto& [id, group] : world.groups)
        if (group.info.status() != Pb::RejectJoin && groups->groups_size() < kRecommendedGroups)
            *groups->add_groups() = Abstract(world, group);
    return groups;
}

// Unlike the recommendations, a search also shows groups that accept nobody, and has no limit.
Reply SeachGroupByName(World& world, Player&, const Pb::PbString& request) {
    const auto groups = MakePtr<Pb::PbGroupAbstracts>();
    for (const auto& [id, group] : world.groups)
        if (IsFound(request.value(), group.info.name())) *groups->add_groups() = Abstract(world, group);
    return groups;
}

Reply GetGroupApplyList(World&, Player& player) { return MakePtr<Pb::Longs>(player.appliedGroups); }

Reply GetGroupDetail(World& world, Player&, const Pb::PbInt64& request) {
    return Whole(world, GroupBy(world, request.value()));
}

// Shows a few fields of each member, where GetGroupDetail sends their whole infos.
Reply GetGroupProfile(World& world, Player&, const Pb::PbInt64& request) {
    const Group& group = GroupBy(world, request.value());
    return Make<Pb::PbGroupProfile>([&](auto& profile) {
        *profile.mutable_info() = InfoOf(world, group);
        for (const std::int64_t id : group.members) {
            const Pb::PlayerInfo& info = world.Of(id).data.info();
            Pb::PbGroupProfile::MemberProfile& member = *profile.add_members();
            member.set_id(id);
            member.set_name(info.name());
            member.set_avatar(info.avatar());
            member.set_role(info.joined_group().role());
            member.set_cups(info.cups());
        }
    });
}

// All that can refuse the command, the payment included, stands before the group is created. So a
// refusal leaves no half-made group behind.
Reply CreateGroup(World& world, Player& player, const Pb::CreateGroupRequest& request) {
    if (player.data.info().has_joined_group()) throw Refusal{ErrorCode::GroupJoined};
    CheckGroupName(world, request.name());
    Deal deal(world, player, Pb::CreatGroup);
    // The price comes from the options. If it is 0, Pay books nothing.
    deal.Pay(ItemId::Golds, BaseConfigManager::Instance()->GetOption("create_group_golds", 0));
    const std::int64_t id = ++world.lastId;
    Group& group = world.groups[id];
    group.info.set_id(id);
    group.info.set_status(request.status());
    group.info.set_leader_id(player.Id());
    group.info.set_name(request.name());
    group.info.set_badge_id(request.badge_id());
    group.info.set_limit(kMemberLimit);
    group.info.set_member_cups(request.member_cups());
    group.info.set_detail(request.detail());
    group.members = {player.Id()};
    // Copies the id, name and badge out of the group, so these must be filled in by now.
    SetMembership(player, group, Pb::Leader);
    player.appliedGroups.Clear();
    const Ptr<Pb::PbGroup> answer = Whole(world, group);
    // The founder must be in the member list already, or nobody would get the notice.
    Tell(world, group, Pb::Create, {&player});
    world.Show(player);
    return deal.Answer(answer);
}

// Changes everything that is free to change. The name has a command of its own because it costs
// something and must be unique.
Reply UpdateGroup(World& world, Player& player, const Pb::UpdateGroupRequest& request) {
    Group& group = GroupOf(world, player, Pb::DeputyLeader);
    group.info.set_badge_id(request.badge_id());
    group.info.set_detail(request.detail());
    group.info.set_status(request.status());
    group.info.set_member_cups(request.member_cups());
    // The members' own copies of the badge are renewed before the push.
    for (const std::int64_t id : group.members)
        world.Of(id).Info().mutable_joined_group()->set_group_icon(request.badge_id());
    PushAll(world, group, "Group.NotifyGroupChanged", MakePtr<Pb::PbGroupInfo>(InfoOf(world, group)));
    return MakePtr<Pb::SimpleResponse>();
}

Reply UpdateGroupName(World& world, Player& player, const Pb::UpdateGroupNameRequest& request) {
    Group& group = GroupOf(world, player, Pb::DeputyLeader);
    // The name is checked before he pays, so a name that is taken costs nothing.
    CheckGroupName(world, request.name());
    Deal deal(world, player, Pb::ChangeGroupInfo);
    // The price depends on how often the group has been renamed: after two changes the counter
    // stands at 2, and this asks for the price of the third. The counter goes up only after the
    // payment.
    deal.Pay(ItemId::Credits,
             BaseConfigManager::Instance()->GetChanageGroupNameCost(group.info.update_times() + 1));
    group.info.set_name(request.name());
    group.info.set_update_times(group.info.update_times() + 1);
    for (const std::int64_t id : group.members)
        world.Of(id).Info().mutable_joined_group()->set_group_name(request.name());
    PushAll(world, group, "Group.NotifyGroupChanged", MakePtr<Pb::PbGroupInfo>(InfoOf(world, group)));
    return deal.Confirm();
}

// A group with free access takes him in at once. Otherwise the application is kept in two places:
// the group's id with the player, and a notice for the officers with the group.
Reply ApplyJoinGroup(World& world, Player& player, const Pb::ApplyJoinGroupRequest& request) {
    Group& group = GroupBy(world, request.group_id());
    if (player.data.info().has_joined_group()) throw Refusal{ErrorCode::GroupJoined};
    if (group.info.status() == Pb::RejectJoin) throw Refusal{ErrorCode::ErrGroupRejectJoin};
    if (player.data.info().cups() < group.info.member_cups()) throw Refusal{ErrorCode::ErrCupsInsufficient};
    if (group.info.status() == Pb::FreeAccession) {
        // Throws when the group is full, so no notice is written then. After it he is a member,
        // and the notice reaches him too.
        Join(world, group, player);
        Tell(world, group, Pb::Join, {&player});
        return MakePtr<Pb::SimpleResponse>();
    }
    auto& applied = *player.appliedGroups.mutable_values();
    // One open application per group. A refusal removes the id again, and he may apply once more.
    if (std::ranges::find(applied, group.info.id()) != applied.end()) throw Refusal{ErrorCode::GroupApplyed};
    applied.Add(group.info.id());
    Tell(world, group, Pb::Apply, {&player}, request.detail());
    return MakePtr<Pb::SimpleResponse>();
}

// Settles one application. The notice is replaced by a new one about the result, which all members
// see, while the settled application goes to the officers only.
Reply HandleGroupApply(World& world, Player& player, const Pb::HandleGroupApplyRequest& request) {
    Group& group = GroupOf(world, player, Pb::DeputyLeader);
    auto& notices = *group.notices.mutable_notices();
    // Tell stores the applicant as the only member of such a notice, so the first entry is him.
    // Settled applications are taken out of the list, so one that can't be found counts as
    // handled.
    const auto place = std::ranges::find_if(notices, [&](const Notice& notice) {
        return notice.id() == request.group_msg_id() && notice.type() == Pb::Apply &&
               notice.members(0).id() == request.member_id();
    });
    if (place == notices.end()) throw Refusal{ErrorCode::GroupApplyHandled};
    Player& applicant = world.Known(request.member_id());
    // He may have joined a group since he applied. Then the notice is just cleared away, and he
    // neither joins nor hears of a refusal.
    const bool isGone = applicant.data.info().has_joined_group();
    // Must come before the notice is erased: if the group is full, this throws and the application
    // stays open.
    if (request.result() && !isGone) Join(world, group, applicant);
    // A copy, as erasing destroys the original, and the officers still need to be sent its new
    // status.
    Notice handled = *place;
    notices.erase(place);
    handled.set_status(request.result() ? Notice::Accept : Notice::Refuse);
    PushAll(world, group, "Group.NotifyNewNotices",
            Make<Pb::PbGroupNotices>([&](auto& push) { *push.add_notices() = handled; }), Pb::DeputyLeader);
    if (isGone) return MakePtr<Pb::SimpleResponse>();
    // The officer comes first and the applicant second, as in the other notices about one member
    // acting on another.
    Tell(world, group, request.result() ? Pb::AgreeApply : Pb::RefuseApply, {&player, &applicant});
    if (!request.result()) {
        // Only needed for a refusal, since Join has already emptied the list.
        auto& applied = *applicant.appliedGroups.mutable_values();
        applied.erase(std::remove(applied.begin(), applied.end(), group.info.id()), applied.end());
        world.Push(applicant.Id(), "Group.NotifyGroupApplyRefuse", Make<Pb::PbPlayerGroup>([&](auto& push) {
                       push.set_group_id(group.info.id());
                       push.set_group_name(group.info.name());
                   }));
    }
    return MakePtr<Pb::SimpleResponse>();
}

// The member of this group with that id. Refuses the command unless his role is lower than the player's.
Player& Subordinate(World& world, const Group& group, const Player& player, std::int64_t id) {
    if (std::ranges::find(group.members, id) == group.members.end())
        throw Refusal{ErrorCode::GroupMemberNotExist};
    Player& member = world.Of(id);
    // Has to stand before the comparison of roles: his own role equals itself, so he would get the
    // wrong error.
    if (id == player.Id()) throw Refusal{ErrorCode::GroupNotAppointSelf};
    // Equal rank isn't enough: a deputy can neither throw out nor appoint another deputy, and
    // nobody can touch the leader.
    if (member.data.info().joined_group().role() <= player.data.info().joined_group().role())
        throw Refusal{ErrorCode::GroupInsufficientAuthority};
    return member;
}

Reply KickGroupMember(World& world, Player& player, const Pb::PbInt64& request) {
    Group& group = GroupOf(world, player, Pb::DeputyLeader);
    Player& member = Subordinate(world, group, player, request.value());
    // Removed first and told of afterwards, so the notice and the chat line go only to those who
    // remain. He learns of it from the push in Remove.
    Remove(world, group, member, true);
    Tell(world, group, Pb::Kick, {&player, &member});
    return MakePtr<Pb::SimpleResponse>();
}

Reply QuitGroup(World& world, Player& player, const Pb::PbInt64&) {
    Group& group = GroupOf(world, player);
    // Must be read before Remove shortens the list.
    const bool isLast = group.members.size() == 1;
    // A leader has to hand over the group first, unless he is alone in it.
    if (group.info.leader_id() == player.Id() && !isLast) throw Refusal{ErrorCode::GroupLeaderNotQuit};
    Remove(world, group, player, false);
    // The group goes with its last member. The reference to it is dead after this, so nothing
    // below may use it.
    if (isLast)
        world.groups.erase(group.info.id());
    else
        Tell(world, group, Pb::Leave, {&player});
    return MakePtr<Pb::SimpleResponse>();
}

// Handing over the group is for the leader alone; other changes of role are open to deputies too.
// In both cases the other member must rank below the player.
Reply AppointGroupMember(World& world, Player& player, const Pb::AppointGroupMemberRequest& request) {
    const bool isTransfer = request.type() == Pb::Transfer;
    Group& group = GroupOf(world, player, isTransfer ? Pb::Leader : Pb::DeputyLeader);
    Player& member = Subordinate(world, group, player, request.member_id());
    // Nobody becomes leader by a plain appointment: only deputy and member are valid here. For a
    // handover the role in the request is ignored.
    if (!isTransfer && (request.role() < Pb::DeputyLeader || request.role() > Pb::Member))
        throw Refusal{ErrorCode::ErrGroupInvaildOperate};
    member.Info().mutable_joined_group()->set_role(isTransfer ? Pb::Leader : request.role());
    std::vector<const Player*> changed{&member};
    if (isTransfer) {
        // The old leader steps down to deputy in the same step, so the group keeps exactly one
        // leader, and the leader id in the group's info follows.
        player.Info().mutable_joined_group()->set_role(Pb::DeputyLeader);
        group.info.set_leader_id(member.Id());
        changed.push_back(&player);
        PushAll(world, group, "Group.NotifyGroupChanged", MakePtr<Pb::PbGroupInfo>(InfoOf(world, group)));
    }
    // Comes after all roles are set, since Changed copies them. In a handover it lists both
    // players, otherwise just the one appointed.
    PushAll(world, group, "Group.NotifyMemberChanged", Changed(Pb::PbGroupMemberChanged::Changed, changed));
    // The type of the request also serves as the type of the notice, so the numbers of both enums
    // have to agree.
    Tell(world, group, static_cast<Pb::GroupMsgType>(request.type()), {&player, &member});
    return MakePtr<Pb::SimpleResponse>();
}

Reply GetGroupNotices(World& world, Player& player, const Pb::PbInt64&) {
    const Group& group = GroupOf(world, player);
    const auto notices = MakePtr<Pb::PbGroupNotices>();
    // Plain members don't see applications, by the same rule that Tell follows when it pushes
    // them.
    for (const Notice& notice : group.notices.notices())
        if (notice.type() != Pb::Apply || player.data.info().joined_group().role() <= Pb::DeputyLeader)
            *notices->add_notices() = notice;
    return notices;
}

Reply SendGroupNotice(World& world, Player& player, const Pb::PbString& request) {
    Tell(world, GroupOf(world, player, Pb::DeputyLeader), Pb::Notice, {&player}, request.value());
    return MakePtr<Pb::SimpleResponse>();
}

} // namespace

// Takes the role that he holds right now. For somebody who has just been removed from his group,
// that is merely the default value.
Pb::MsgMember Named(const Player& player) {
    Pb::MsgMember member;
    member.set_id(player.Id());
    member.set_name(player.data.info().name());
    member.set_avatar(player.data.info().avatar());
    member.set_role(player.data.info().joined_group().role());
    return member;
}

// Added up on each call, so no change of cups has to be reported to the group. Every id in the
// member list must belong to a player of this world, or the lookup throws.
std::int64_t CupsOf(const World& world, const Group& group) {
    std::int64_t cups = 0;
    for (const std::int64_t id : group.members)
        cups += world.players.at(id).data.info().cups();
    return cups;
}

void AddGroupCommands(World& world) {
    world.On("Group.GetRecommendGroups", GetRecommendGroups);
    world.On("Group.SeachGroupByName", SeachGroupByName);
    world.On("Group.GetGroupApplyList", GetGroupApplyList);
    world.On("Group.GetGroupDetail", GetGroupDetail);
    world.On("Group.GetGroupProfile", GetGroupProfile);
    world.On("Group.CreateGroup", CreateGroup);
    world.On("Group.UpdateGroup", UpdateGroup);
    world.On("Group.UpdateGroupName", UpdateGroupName);
    world.On("Group.ApplyJoinGroup", ApplyJoinGroup);
    world.On("Group.HandleGroupApply", HandleGroupApply);
    world.On("Group.KickGroupMember", KickGroupMember);
    world.On("Group.QuitGroup", QuitGroup);
    world.On("Group.AppointGroupMember", AppointGroupMember);
    world.On("Group.GetGroupNotices", GetGroupNotices);
    world.On("Group.SendGroupNotice", SendGroupNotice);
}

} // namespace LocalWorld
