/*
 * Decides by role number what the player may do with a group member and sends the change through
 * ServiceUtil. A smaller number is a higher post, so promoting subtracts one and demoting adds
 * one, within Pb::Leader and Pb::Member. A tip follows when the ServiceUtil call returns true.
 */
#include "ui/social/group/GroupOffice.h"

#include <algorithm>

#include "proto/group.pb.h"
#include "session/player/PlayerData.h"
#include "session/service/ServiceUtil.h"
#include "ui/framework/tips/KeyTips.h"
#include "ui/helpers/ClientUtil.h"

namespace Client::UI::ArmyGroup {

namespace {

std::int32_t OwnRole() { return PlayerData::Instance().Info()->joined_group().role(); }

bool Appoint(Pb::GroupMsgType type, const Pb::PlayerInfo& member, std::int32_t role) {
    return ServiceUtil::AppointGroupMember(type, PlayerData::Instance().GroupId(), member.id(), role);
}

} // namespace

bool GroupOffice::IsOfficer() {
    // The group is tested first: without one, protobuf would give a default role, which says
    // nothing about a post.
    return PlayerData::Instance().Info()->has_joined_group() && OwnRole() <= Pb::DeputyLeader;
}

bool GroupOffice::CanAppoint(const Pb::PlayerInfo& member) {
    // Strictly greater, so a deputy can't appoint another deputy or himself.
    return IsOfficer() && member.joined_group().role() > OwnRole();
}

std::int32_t GroupOffice::Above(const Pb::PlayerInfo& member) {
    return std::max<std::int32_t>(member.joined_group().role() - 1, Pb::Leader);
}

std::int32_t GroupOffice::Below(const Pb::PlayerInfo& member) {
    return std::min<std::int32_t>(member.joined_group().role() + 1, Pb::Member);
}

void GroupOffice::Promote(const Pb::PlayerInfo& member) {
    const std::int32_t role = Above(member);
    // The leader's own post passes on here, so the request is a Transfer and the tip names no
    // post.
    if (OwnRole() == Pb::Leader && member.joined_group().role() == Pb::DeputyLeader) {
        if (Appoint(Pb::Transfer, member, role)) ShowTip("GroupTips_11", member.name());
    } else if (Appoint(Pb::Promotion, member, role)) {
        ShowTip("GroupTips_9", member.name(), ClientUtil::GetGroupPost(role));
    }
}

void GroupOffice::Demote(const Pb::PlayerInfo& member) {
    const std::int32_t role = Below(member);
    if (Appoint(Pb::Demotion, member, role))
        ShowTip("GroupTips_10", member.name(), ClientUtil::GetGroupPost(role));
}

void GroupOffice::Kick(const Pb::PlayerInfo& member) {
    if (ServiceUtil::KickGroupMember(member.id())) ShowTip("GroupTips_8", member.name());
}

} // namespace Client::UI::ArmyGroup
