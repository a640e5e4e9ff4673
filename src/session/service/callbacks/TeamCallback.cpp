/*
 * Keeps the player's team, its chat and the screens in step with the service. Many answers only
 * confirm a command, so their handlers take the details from the request, while pushes bring the
 * details along. Some handlers share their work: AgreeInvitation and GetTeam go through
 * JoinedTeam, and the player's own wish to continue goes through SetContinue like that of the
 * others. Refused calls handlers with a null message when an error shows that the local state is
 * out of date.
 */
#include "session/service/callbacks/TeamCallback.h"

#include <utility>

#include "data/records/ErrorCode.h"
#include "program/GameManager.h"
#include "session/net/ErrorCodes.h"
#include "session/player/Own.h"
#include "session/player/chat/ChatData.h"
#include "session/player/team/TeamData.h"
#include "session/service/ServiceUtil.h"
#include "ui/framework/MainUIMenuManager.h"
#include "ui/framework/tips/ConfirmPanelController.h"
#include "ui/framework/tips/KeyTips.h"

using Client::GameManager;
using Client::UI::ConfirmPanelController;
using Client::UI::MainTabMenu;
using Client::UI::MainUIMenuManager;
using Client::UI::ShowTip;

namespace Assets::Scripts::Service::Callbacks {

namespace {

// Looks the chat data up anew on each call. It has to exist by then, since the pointer is
// dereferenced here.
ChatData& Chat() { return *PlayerData::Instance().ChatData; }

} // namespace

// --- answers

void TeamCallback::Create(const Ptr<Pb::PbTeam>& team) {
    if (!Has(team)) return;
    Own::Team().JoinedTeam(team);
    // The request holds the invitation sent along with the new team. Its player is posted as in
    // SendInvitation, by a pointer made from the request as the owner and the address of the
    // field.
    if (const auto request = Request<Pb::CreateTeamRequest>())
        Post("RequestTeamSuccess",
             Ptr<Pb::PbPlayerProfile>(request, request->mutable_invitation()->mutable_player()));
    // The id comes from the player's info and not from the answer, so the info must know the new
    // team by now.
    ServiceUtil::GetChatMessages(ChannelKind::Team, Player().Info()->joined_team().team_id(), 0);
}

void TeamCallback::SendInvitation(const Ptr<Pb::SimpleResponse>&) {
    if (const auto request = Request<Pb::PbTeamInvitation>())
        Post("RequestTeamSuccess", Ptr<Pb::PbPlayerProfile>(request, request->mutable_player()));
}

// Uses the request alone, so Refused can call it with null, and a refused cancellation then posts
// the same event as a successful one.
void TeamCallback::CancelInvitation(const Ptr<Pb::SimpleResponse>&) {
    if (const auto request = Request<Pb::PbInt64>()) Post("CancleRequestTeam", request->value());
}

// The event goes out even without a team, so the screen is refreshed in both cases.
void TeamCallback::JoinedTeam(const Ptr<Pb::PbTeam>& team) {
    if (Has(team)) Own::Team().JoinedTeam(team);
    Post("FlushModelSelectUI");
}

void TeamCallback::AgreeInvitation(const Ptr<Pb::PbTeam>& team) { JoinedTeam(team); }
void TeamCallback::GetTeam(const Ptr<Pb::PbTeam>& team) { JoinedTeam(team); }

void TeamCallback::KickMember(const Ptr<Pb::SimpleResponse>&) {
    if (const auto request = Request<Pb::PbInt64>()) Post("KickMemberSuccess", request->value());
}

// Does more than NotifyTeamDismissed: the applications and the invitation list are emptied too. No
// tip is shown.
void TeamCallback::Leave(const Ptr<Pb::SimpleResponse>&) {
    Own::Team().TeamDismissed();
    Post("TeamDissolve");
    Post("TeamStateChange");
    Chat().ClearTeamData();
    Own::Team().RemoveAllApplyId();
    Own::Team().RemoveAllInvilist();
    Chat().ClearTeamNotReadList();
}

void TeamCallback::SetStatus(const Ptr<Pb::SimpleResponse>&) {
    // Only the value 1 sets the player's mark; a request with 0 clears it.
    if (const auto request = Request<Pb::PbInt32>())
        Own::Team().SetMemberStatus(PlayerData::OwnId(), request->value() == 1);
    Post("TeamStateChange");
    Post("PlayerStateReady");
}

void TeamCallback::ChangeModel(const Ptr<Pb::SimpleResponse>&) {
    if (const auto request = Request<Pb::PbTeamModle>()) {
        // Both values are stored before the events, so that a listener already finds the new
        // choice.
        Own::Team().ModelSlotId(request->model_slot_id());
        Own::Team().BattleId(request->battle_id());
    }
    Post("FlushModelSelectUI"); // the other members hear of the choice from the service
    Post("OnModelSelectClick");
}

void TeamCallback::ApplyJoin(const Ptr<Pb::SimpleResponse>&) {
    if (const auto request = Request<Pb::PbTeamApplication>())
        Post("ApplyJoinTeam", Ptr<Pb::PbPlayerProfile>(request, request->mutable_player()));
}

void TeamCallback::CancelApplicaton(const Ptr<Pb::SimpleResponse>&) {
    if (const auto request = Request<Pb::PbInt64>()) Post("CancleApplyJoinTeam", request->value());
}

// Stores the status twice: as a mark that is true only for 1, and as a PlayerState of the same
// number. A status of 2 clears the mark and is kept as state 2, so the numbers must agree with
// that enumeration.
void TeamCallback::SetContinue(std::int64_t playerId, std::int32_t status) {
    Own::Team().SetMemberStatus(playerId, status == 1);
    Own::Team().SetPlayerState(playerId, static_cast<TeamData::PlayerState>(status));
    Post("TeamTryAgain", status, playerId);
    Post("FlushTeamState");
}

// Without the check of isQueued, a late answer would set the mark and the state again that
// NotifyQueue has just reset.
void TeamCallback::ContinueQueue(const Ptr<Pb::SimpleResponse>&) {
    // For the last one to agree, the push about the queue may come before this answer.
    if (Own::Team().isQueued) return;
    if (const auto request = Request<Pb::PbInt32>()) SetContinue(PlayerData::OwnId(), request->value());
}

// A refusal shows that the team, invitations or applications known here are out of date.
void TeamCallback::Refused(const std::string& command) {
    // A timeout doesn't tell what the service did, so nothing is changed here.
    if (Packet->Error == Tidewire::Common::Net::RequestTimeout) return;
    if (command == "CancelInvitation") CancelInvitation(nullptr);
    if (command == "CancelApplicaton") CancelApplicaton(nullptr);
    // Trying to join someone else's vanished team can't dismiss anything while the player has no
    // team of his own.
    if (Packet->Error == ErrorCode::ErrTeamNotExist && Player().Info()->has_joined_team())
        NotifyTeamDismissed(nullptr);
}

// --- pushes

void TeamCallback::NotifyNewInvitation(const Ptr<Pb::PbTeamInvitation>& invitation) {
    if (Has(invitation)) Own::Team().NewInvitation(invitation);
}

void TeamCallback::NotifyInvitationFailed(const Ptr<Pb::TeamInvitationFailed>& failed) {
    if (!Has(failed)) return;
    Own::Team().InvitationFailed(*failed);
    // The player may also have applied to his inviter's team, and that application stays open.
    if (failed->notify_inviter() || !Own::Team().CheckIsIncludeId(failed->player_id()))
        Post("OnMemberCancelJoin", failed->player_id());
}

// Posts the event that also follows a failed invitation or application, because joining settles
// either of them.
void TeamCallback::NotifyMemberJoined(const Ptr<Pb::PbTeamMember>& member) {
    if (!Has(member)) return;
    Own::Team().AddNewMember(member);
    Post("OnMemberCancelJoin", member->id());
    Post("FlushTeamMember");
}

void TeamCallback::NotifyJoinedTeamOk(const Ptr<Pb::PbTeam>& team) {
    if (Has(team)) Own::Team().JoinedTeam(team);
    ShowTip("L386-JoinTeam");
    Post("FlushModelSelectUI");
}

void TeamCallback::NotifyMemberLeaved(const Ptr<Pb::PbInt64>& playerId) {
    if (Has(playerId)) {
        // The push may name the player himself, and only then is the chat of the team dropped.
        if (playerId->value() == PlayerData::OwnId()) Chat().ClearTeamData();
        Own::Team().MemberLeave(playerId->value());
    }
    Post("FlushTeamMember");
}

void TeamCallback::NotifyMemberChanged(const Ptr<Pb::PbTeamMember>& member) {
    if (Has(member)) Own::Team().MemberChanged(member);
    Post("FlushTeamState");
    Post("FlushTeamMember");
}

// The id isn't read, so Refused can pass null.
void TeamCallback::NotifyTeamDismissed(const Ptr<Pb::PbInt64>&) {
    Chat().ClearTeamData();
    Own::Team().TeamDismissed();
    Post("TeamDissolve");
    ShowTip("L385-Team");
    Chat().ClearTeamNotReadList();
}

void TeamCallback::NotifyMemberKicked(const Ptr<Pb::PbInt64>& playerId) {
    if (!Has(playerId)) return;
    if (playerId->value() == PlayerData::OwnId()) Chat().ClearTeamData();
    // The tip names the leader, who is looked up while the team is still there, before
    // TeamDismissed.
    if (const Ptr<Pb::PbTeamMember> leader = Own::Team().LeaderMember())
        ShowTip("L384-KitTeam", leader->name());
    Own::Team().TeamDismissed();
    Post("TeamDissolve");
}

void TeamCallback::NotifyModleChanged(const Ptr<Pb::PbTeamModle>& modle) {
    if (Has(modle)) Own::Team().ModleChanged(*modle);
}

void TeamCallback::NotifyNewApplicaton(const Ptr<Pb::PbTeamApplication>& application) {
    if (Has(application)) Own::Team().AddNewTeamApplication(application);
}

void TeamCallback::NotifyApplicatonFailed(const Ptr<Pb::TeamApplicatonFailed>& failed) {
    if (!Has(failed)) return;
    Own::Team().TeamApplicationFailed(*failed);
    Post("OnMemberCancelJoin", failed->player_id());
}

void TeamCallback::NotifyApplicatonCancelled(const Ptr<Pb::PbInt64>& playerId) {
    if (!Has(playerId)) return;
    Own::Team().RemoveTeamApplication(playerId->value());
    // If the player has invited the applicant as well, that invitation stays open.
    if (!Own::Team().CheckInciteIdIsInclude(playerId->value())) Post("OnMemberCancelJoin", playerId->value());
}

void TeamCallback::NotifyQueue(const Ptr<Pb::NotifyTeamQueue>&) {
    // Set at once, because ContinueQueue and NotifyDequeue go by this flag.
    Own::Team().isQueued = true;
    MainUIMenuManager& menus = MainUIMenuManager::Instance();
    // Outside the hall an event asks for the match screen. In the hall the menu is switched, but
    // not if that screen is active already.
    if (!IsInHall())
        Post("EnterMatchUI");
    else if (!menus.CheckUIActive(MenuType::MatchUI))
        menus.ChangeToMainTabMenu(MainTabMenu::MatchUI);
    // The marks and states belong to the agreement before the queue, and the next one starts
    // without them.
    Own::Team().ResetMemberState();
    Own::Team().ClearPlayerState();
}

void TeamCallback::NotifyDequeue(const Ptr<Pb::PbInt64>& playerId) {
    // The exchange must stay on the left of the "or": it reads and clears isQueued in one step,
    // and on the right an open match screen would keep it from running.
    MainUIMenuManager& menus = MainUIMenuManager::Instance();
    // A team member for whom the battle has no seat isn't in the queue, and keeps his menu open.
    const bool isOut =
        std::exchange(Own::Team().isQueued, false) || menus.IsActiveOrBehind(MenuType::MatchUI);
    if (IsInHall()) {
        if (isOut) {
            // Both overrides go before the switch, so that neither acts on the main menu.
            menus.OverrideBackAction = nullptr;
            menus.OverrideBackToMainAction = nullptr;
            if (!menus.CheckUIActive(MenuType::Main)) menus.ChangeToMainTabMenu(MainTabMenu::Main);
            ConfirmPanelController::CloseConfirmPanel();
        }
        const std::int64_t who = playerId ? playerId->value() : 0;
        // Tries the player himself, then a known member. For an id that fits neither, the tip
        // names the last member in the list. Without an id, that last branch stays closed.
        if (who == PlayerData::OwnId())
            ShowTip("L484-CancelReason");
        else if (const Ptr<Pb::PbTeamMember> member = Own::Team().GetPbTeamMember(who))
            ShowTip("L485-CancelReason", member->name());
        else if (playerId && !Own::Team().teamMembers().empty())
            ShowTip("Team_Newcomer", Own::Team().teamMembers().back()->name());
    } else if (const Engine::Ref<GameManager> game = GameManager::Instance(); game && !Player().GameGo) {
        game->EnterMainScene(); // unless this player has been called to a battle of his own
    }
    // Without an id this follows a lost connection, and the marks are up to date.
    if (playerId) Own::Team().ResetMemberState();
    // Unlike the marks above, the states are cleared without an id as well.
    Own::Team().ClearPlayerState();
}

void TeamCallback::NotifyContinueQueue(const Ptr<Pb::PbPlayerStatus>& status) {
    if (!Has(status)) return;
    SetContinue(status->player_id(), status->status());
    Post("FlushTeamMember");
    // An exit gets an event of its own, after SetContinue has stored the state.
    if (status->status() == static_cast<std::int32_t>(TeamData::PlayerState::Exit)) Post("TeamMemberExit");
}

} // namespace Assets::Scripts::Service::Callbacks
