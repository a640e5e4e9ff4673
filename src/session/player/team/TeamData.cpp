#include "session/player/team/TeamData.h"

#include <algorithm>

#include "data/config/ConfigManager.h"
#include "data/records/Enumerations.h"
#include "data/records/battles/Survival.h"
#include "engine/scene/World.h"
#include "foundation/events/NotificationCenter.h"
#include "foundation/util/Util.h"
#include "session/player/PlayerData.h"
#include "session/player/PlayerRecords.h"
#include "session/service/ServiceUtil.h"
#include "ui/framework/MainUIMenuManager.h"
#include "ui/framework/tips/KeyTips.h"
#include "ui/social/team/MatchTeamController.h"
#include "ui/social/team/TeamInvitedController.h"

using Client::UI::MainUIMenuManager;
using Client::UI::ShowTip;
using Client::UI::Team::MatchTeamController;
using Client::UI::Team::TeamInvitedController;

namespace {

void Post(const char* event) { NotificationCenter::DefaultCenter().PostNotification(event); }

// Removes only the first match: the same player may have asked twice.
bool EraseFirst(RecordList<Pb::PbPlayerProfile>& profiles, std::int64_t playerId) {
    const auto found =
        std::ranges::find_if(profiles, [&](const auto& profile) { return profile->id() == playerId; });
    if (found == profiles.end()) return false;
    profiles.erase(found);
    return true;
}

struct ReasonTip {
    std::int32_t reason;
    const char* key;
};

constexpr ReasonTip kInvitationTips[] = {
    {Pb::TeamInvitationFailed::InviterCanceled, "L355-Cancle"},
    {Pb::TeamInvitationFailed::InviterTeamFull, "L356-Recept"},
    {Pb::TeamInvitationFailed::InviterOffiline, "L356-Recept"},
    {Pb::TeamInvitationFailed::InviterLeaveTeam, "L356-Recept"},
    {Pb::TeamInvitationFailed::InviteeOffiline, "L358-Recept"},
    {Pb::TeamInvitationFailed::InviteeJoinedTeam, "L358-Recept"},
    {Pb::TeamInvitationFailed::InviteeRefused, "L357-Recept"},
};

constexpr ReasonTip kApplicationTips[] = {
    {Pb::TeamApplicatonFailed::ReceiverOffiline, "L381-OffLine"},
    {Pb::TeamApplicatonFailed::ReceiverTeamFull, "L383-FullTeam"},
    {Pb::TeamApplicatonFailed::ReceiverRefused, "L382-Refuse"},
    {Pb::TeamApplicatonFailed::ReceiverLeaveTeam, "L380-LeaveTeam"},
};

// Shows nothing for a reason without a text.
template <class Tips>
void TellReason(const Tips& tips, std::int32_t reason, const std::string& playerName) {
    for (const ReasonTip& tip : tips)
        if (tip.reason == reason) ShowTip(tip.key, playerName);
}

} // namespace

// --- the team

Ptr<Pb::PbTeamMember> TeamData::LeaderMember() const {
    return pbTeamMembers.empty() ? nullptr : pbTeamMembers.front();
}

bool TeamData::IsLeader() const {
    return !pbTeamMembers.empty() && pbTeamMembers.front()->id() == PlayerData::OwnId();
}

void TeamData::BattleId(std::int32_t value) {
    if (pbTeam) pbTeam->set_battle_id(value);
}

void TeamData::ModelSlotId(std::int32_t value) {
    if (pbTeam) pbTeam->set_model_slot_id(value);
}

std::int32_t TeamData::BossMapId() const {
    std::int32_t easiest = pbTeamMembers.empty() ? 0 : pbTeamMembers.front()->pve_map_id();
    for (const Ptr<Pb::PbTeamMember>& member : pbTeamMembers)
        if (member->pve_map_id() != 0) easiest = std::min(easiest, member->pve_map_id());
    return easiest;
}

Ptr<Pb::PbTeamMember> TeamData::GetPbTeamMember(std::int64_t playerId) const {
    return FindById(pbTeamMembers, playerId);
}

bool TeamData::IsReady() const { return MemberState(PlayerData::OwnId()); }

bool TeamData::MemberState(std::int64_t playerId) const {
    const Ptr<Pb::PbTeamMember> member = GetPbTeamMember(playerId);
    return member && member->is_ready();
}

TeamData::PlayerState TeamData::GetPlayerState(std::int64_t playerId) const {
    return Util::GetValueOrDefault(playerStateDic, playerId, PlayerState::Wait);
}

bool TeamData::ModelSlotIsDelock(std::int32_t modeSlotId) const {
    const auto slot = ConfigManager::Instance()->GetModeSlotPrototype(modeSlotId);
    // The most cups count, since a slot stays open once it was unlocked.
    return slot && PlayerData::Instance().Data->most_cups() >= slot->UnlockCups;
}

void TeamData::JoinedTeam(const Ptr<Pb::PbTeam>& team) {
    ServiceUtil::GetChatMessages(ChannelKind::Team, team->id(), 0);
    const bool isNew = team->id() != TeamId(); // otherwise the same team was only fetched again
    pbTeam = team;
    pbTeamMembers = PartsOf(team, team->mutable_members());
    SetPlayerJoinedTeamData(team->id(), team->members_size(), team->max_member_count());
    if (isNew) ForgetRequests();
    ClearAppList(false);
    for (const Ptr<Pb::PbTeamMember>& member : pbTeamMembers)
        RemoveInvilistId(member->id());
    Post("FlushTeamMember");
    Post("TeamStateChange");
}

void TeamData::SetPlayerJoinedTeamData(std::int64_t teamId, std::int32_t memberCount,
                                       std::int32_t maxMemberCount) {
    Pb::PbPlayerTeam& joined = *PlayerData::Instance().Info()->mutable_joined_team();
    joined.set_team_id(teamId);
    joined.set_member_count(memberCount);
    joined.set_max_member_count(maxMemberCount);
    joined.set_team_role(static_cast<std::int32_t>(IsLeader() ? TeamRole::Leader : TeamRole::Member));
}

void TeamData::AddNewMember(const Ptr<Pb::PbTeamMember>& member) {
    if (GetPbTeamMember(member->id())) return;
    pbTeamMembers.push_back(member);
    if (pbTeam && member->id() == PlayerData::OwnId()) {
        SetPlayerJoinedTeamData(TeamId(), static_cast<std::int32_t>(pbTeamMembers.size()), MaxTeamNumber());
        ClearAppList(true);
    }
    if (pbTeam && IsFull()) ForgetRequests();
    ShowTip("L354-AddMember", member->name());
}

void TeamData::MemberLeave(std::int64_t playerId) {
    if (!pbTeam) return;
    if (playerId == PlayerData::OwnId()) {
        if (const Ptr<Pb::PbTeamMember> leader = LeaderMember()) ShowTip("L362-KickMember", leader->name());
        TeamDismissed();
        return;
    }
    const bool wasLeader = !pbTeamMembers.empty() && pbTeamMembers.front()->id() == playerId;
    if (const Ptr<Pb::PbTeamMember> member = GetPbTeamMember(playerId)) {
        EraseById(pbTeamMembers, playerId);
        ShowTip("L353-MemberLeave", member->name());
    }
    if (wasLeader && IsLeader()) ChangeTeamModel();
    if (std::ranges::all_of(pbTeamMembers, [](const auto& member) { return member->is_ready(); }))
        ResetMemberState();
}

void TeamData::ChangeTeamModel() {
    if (ModelSlotIsDelock(ModelSlotId())) return;
    const PlayerData& player = PlayerData::Instance();
    std::int32_t slotId = player.ModelSlotId();
    std::int32_t battleId = player.CurrentBattleId();
    const Ptr<BattlePrototype> battle = ConfigManager::Instance()->GetBattle(battleId);
    const std::int32_t mode = battle ? battle->ModeId() : 0;
    if (IsSurvival(mode)) {
        const Pb::PlayerModeSlot* const first = FindSlot(*player.ExtraData, 1);
        if (!first) return;
        slotId = first->mode_slot_id();
        battleId = first->team_battle_id();
    }
    ModelSlotId(slotId);
    BattleId(battleId);
    Post("FlushModelSelectUI");
    ServiceUtil::ChangeTeamModel(slotId, battleId);
}

void TeamData::TeamDismissed() {
    pbTeamMembers.clear();
    pbTeam = nullptr;
    isQueued = false;
    PlayerData::Instance().Info()->clear_joined_team();
    RemoveAllApplyId();
    RemoveAllInvilist();
    if (!playerProfiles.empty()) { // there is no team left that they could join
        ClearTeamApplication();
        Post("CheckTeamInvited");
    }
    Post("TeamStateChange");
}

void TeamData::MemberChanged(const Ptr<Pb::PbTeamMember>& member) {
    if (const Ptr<Pb::PbTeamMember> old = GetPbTeamMember(member->id()))
        std::ranges::replace(pbTeamMembers, old, member);
}

void TeamData::ModleChanged(const Pb::PbTeamModle& modle) {
    if (!pbTeam) return;
    ModelSlotId(modle.model_slot_id());
    BattleId(modle.battle_id());
    Post("FlushModelSelectUI");
}

void TeamData::SetMemberStatus(std::int64_t playerId, bool ready) {
    if (const Ptr<Pb::PbTeamMember> member = GetPbTeamMember(playerId)) member->set_is_ready(ready);
}

void TeamData::ResetMemberState() {
    for (const Ptr<Pb::PbTeamMember>& member : pbTeamMembers)
        member->set_is_ready(false);
}

void TeamData::SetPlayerState(std::int64_t playerId, PlayerState state) {
    playerStateDic.Set(playerId, state);
}

// --- what others ask of the player

void TeamData::NewInvitation(const Ptr<Pb::PbTeamInvitation>& invitation) {
    invitaList.emplace_back(invitation, invitation->mutable_player());
    EnterTeamInvited(invitaList.back(), TeamInvitedType::Invited);
}

void TeamData::AddNewTeamApplication(const Ptr<Pb::PbTeamApplication>& application) {
    playerProfiles.emplace_back(application, application->mutable_player());
    EnterTeamInvited(playerProfiles.back(), TeamInvitedType::Apply);
}

void TeamData::EnterTeamInvited(const Ptr<Pb::PbPlayerProfile>& profile, TeamInvitedType kind) {
    if (Engine::World::Current().GetScenes().ActiveName() != "MainUIScene") return;
    if (MainUIMenuManager::Instance().CheckUIActive(MenuType::Main) ||
        TeamInvitedController::CheckInvitedActive())
        MatchTeamController::checkTeamInvite = true;
    else
        TeamInvitedController::ShowTeamInvitedCtrl(profile, kind);
}

void TeamData::RemoveInvitation(std::int64_t playerId) { EraseFirst(invitaList, playerId); }

void TeamData::RemoveTeamApplication(std::int64_t playerId) {
    if (EraseFirst(playerProfiles, playerId)) Post("CheckTeamInvited");
}

void TeamData::InvitationFailed(const Pb::TeamInvitationFailed& failed) {
    RemoveInvitation(failed.player_id());
    Post("CheckTeamInvited");
    TellReason(kInvitationTips, failed.reason_type(), failed.player_name());
}

void TeamData::TeamApplicationFailed(const Pb::TeamApplicatonFailed& failed) {
    RemoveTeamApplication(failed.player_id());
    TellReason(kApplicationTips, failed.reason_type(), failed.player_name());
}

void TeamData::ClearAppList(bool isClear) {
    if (!isClear && !IsFull()) return;
    ClearInvitation();
    ClearTeamApplication();
    Post("CheckTeamInvited");
}

// --- what the player asks of others

std::int32_t TeamData::GetPlayerProfileSeat(std::int64_t playerId) const {
    return Util::GetValueOrDefault(inviteDic, playerId, -1);
}

Ptr<Pb::PbPlayerProfile> TeamData::GetPbPlayerProfile(std::int64_t playerId) const {
    return FindById(playerProfileList, playerId);
}

bool TeamData::CheckIsIncludeId(std::int64_t playerId) const {
    return FindById(applyList, playerId) != nullptr;
}

void TeamData::AddInvilistId(const Ptr<Pb::PbPlayerProfile>& profile, std::int32_t seat) {
    inviteDic.Set(profile->id(), seat);
    if (!CheckInciteIdIsInclude(profile->id())) playerProfileList.push_back(profile);
}

void TeamData::RemoveInvilistId(std::int64_t playerId) {
    EraseById(playerProfileList, playerId);
    inviteDic.Erase(playerId);
}

void TeamData::RemoveAllInvilist() {
    playerProfileList.clear();
    inviteDic.Clear();
}

void TeamData::AddApplyId(const Ptr<Pb::PbPlayerProfile>& profile) {
    if (!CheckIsIncludeId(profile->id())) applyList.push_back(profile);
}

void TeamData::ForgetRequests() {
    ClearAppList(true);
    RemoveAllApplyId();
    RemoveAllInvilist();
}

bool TeamData::RemoveApplyId(std::int64_t playerId) { return EraseById(applyList, playerId); }
