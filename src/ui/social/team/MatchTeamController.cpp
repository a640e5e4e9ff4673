/*
 * Keeps the two seats beside the player in step with the team's members and the open requests, and
 * recommends a further player. Notifications lead either to FlushTeamMember, which fills
 * everything again, or to handlers that change a single seat. A refill empties both seats, then
 * places members, then requests, because FreeSeat goes by what the seats show at that moment. Who
 * is in a battle is asked separately, and a changed answer runs ShowSeats once more.
 */
#include "ui/social/team/MatchTeamController.h"

#include <algorithm>
#include <utility>

#include "data/config/RecordLists.h"
#include "data/inventory/TankEntity.h"
#include "data/records/Enumerations.h"
#include "engine/ui/Phrases.h"
#include "proto/friend.pb.h"
#include "session/player/LinkedPlayerMgr.h"
#include "session/player/Own.h"
#include "session/player/PlayerData.h"
#include "session/player/PlayerRecords.h"
#include "session/player/team/TeamData.h"
#include "session/service/OnlineManager.h"
#include "session/service/ServiceUtil.h"
#include "ui/framework/Commands.h"
#include "ui/framework/MainUIMenuManager.h"
#include "ui/framework/tips/KeyTips.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/social/chat/ChatUIController.h"
#include "ui/social/friend/OperationUIController.h"
#include "ui/social/team/TeamInvitedController.h"

using Client::UI::Friend::OperationUIController;

namespace Client::UI::Team {

namespace {

// The order of the checks decides: a battle outranks being ready, and ready outranks being online.
// A member who is ready and in a battle shows as fighting, and one who is ready but offline still
// shows as ready.
std::string StateOf(const Pb::PbTeamMember& member, bool isFighting) {
    const auto state = [](const char* color, const char* key) {
        return ClientUtil::SetTextColor(color, Engine::Phrases::Get(key));
    };
    if (isFighting) return state("ffd963", "L155-InBattling");
    if (member.is_ready()) return state("75f560", "L363-Ready");
    return member.is_online() ? state("ff6565", "L486-NotPlan") : state("c1c1c1", "L483-Away");
}

} // namespace

void MatchTeamController::Initialize() {
    NotificationCenter& events = NotificationCenter::DefaultCenter();
    using Self = MatchTeamController;
    // These concern only the player's own title, so the seats are left alone.
    for (const char* const change : {"OnAttributesChanged", "PlayerStateReady", "OnRequestSeasonSuccess"})
        events.AddObserver(this, change, &Self::FlushSelfTankTitle);
    events.AddObserver(this, "FlushTeamMember", &Self::FlushTeamMember);
    events.AddObserver(this, "TeamDissolve", &Self::TeamDissolve);
    for (const char* const change : {"UpdateLinkedPlayers", "GetGroupDetailSuccess"})
        events.AddObserver(this, change, [this](Arguments&) { FlushRecommond(false); });
    events.AddObserver(this, "RequestTeamSuccess",
                       [this](Arguments& args) { RequestTeamSuccess(args.at(0).As<Profile>()); });
    events.AddObserver(this, "ApplyJoinTeam",
                       [this](Arguments& args) { ApplyJoinTeam(args.at(0).As<Profile>()); });
    events.AddObserver(this, "CancleRequestTeam",
                       [this](Arguments& args) { FreeInvitation(args.at(0).As<std::int64_t>()); });
    events.AddObserver(this, "CancleApplyJoinTeam",
                       [this](Arguments& args) { DropApplication(args.at(0).As<std::int64_t>()); });
    events.AddObserver(this, "OnMemberCancelJoin",
                       [this](Arguments& args) { OnMemberCancelJoin(args.at(0).As<std::int64_t>()); });
    events.AddObserver(this, "KickMemberSuccess",
                       [this](Arguments& args) { KickMemberSuccess(args.at(0).As<std::int64_t>()); });
    // Picks a recommendation again from time to time, even when no notification comes.
    CallRepeatedly("FlushRecommond", 5, 5, [this] { FlushRecommond(true); });
}

void MatchTeamController::OnEnable() {
    // ShowSeats dereferences Info(), so nothing may be filled before it exists.
    if (!PlayerData::Instance().Info()) return; // nobody has signed in
    FlushTeamMember();
    // Without members ShowSeats returns before it gets to the requests, so they are seated here.
    // With members it has already done so.
    if (Own::Team().teamMembers().empty()) ShowOpenRequests();
    checkTeamInvite = true;
}

void MatchTeamController::OnFrame() {
    // The flag is lowered as it is read, so the dialog is chosen once for each time the flag was
    // raised and not in every frame.
    if (!std::exchange(checkTeamInvite, false)) return;
    // Applications go before invitations. With neither waiting, the dialog is closed.
    if (!Own::Team().PlayerProfiles().empty())
        TeamInvitedController::ShowTeamInvitedCtrl(Own::Team().PlayerProfiles().front(),
                                                   TeamInvitedType::Apply);
    else if (!Own::Team().InvitaList().empty())
        TeamInvitedController::ShowTeamInvitedCtrl(Own::Team().InvitaList().front(),
                                                   TeamInvitedType::Invited);
    else
        TeamInvitedController::CloseTeamInvited();
}

// --- what is shown

void MatchTeamController::FlushSelfTankTitle() {
    // Without a current tank the title keeps what it showed before.
    if (const Ptr<TankEntity> tank = PlayerData::Instance().CurrentTankEntity())
        selfTankTitle->SetDataWithoutPlayerName(tank->PrototypeId(), tank->Cups(), tank->Level(),
                                                Own::Team().GetPbTeamMember(PlayerData::OwnId()));
}

void MatchTeamController::FlushTeamMember() {
    // Has to come before ShowSeats, which hides the card again when the team is full.
    FlushRecommond(true);
    FlushSelfTankTitle();
    ShowSeats();
    AskWhoFights();
}

void MatchTeamController::ShowSeats() {
    const RecordList<Pb::PbTeamMember>& members = Own::Team().teamMembers();
    Presenter().ShowLeave(!members.empty() || PlayerData::Instance().Info()->has_joined_team());
    // Both seats must count as empty before members are placed. If they still showed titles,
    // FreeSeat would return 0 for each member and the second would overwrite the first. Emptied,
    // they give the first teammate seat 0 and the second seat 1.
    Presenter().SetSeat(1, TeamMemberType::ClickBtn);
    Presenter().SetSeat(0, TeamMemberType::ClickBtn);
    if (members.empty()) return;
    for (const Ptr<Pb::PbTeamMember>& member : members)
        if (member->id() != PlayerData::OwnId()) ShowMember(member);
    if (Own::Team().IsFull()) Presenter().ShowRecommond(nullptr, false);
    ShowOpenRequests();
}

void MatchTeamController::ShowMember(const Ptr<Pb::PbTeamMember>& member) {
    const std::int32_t seat = FreeSeat();
    TankTitleController& title = *tankTitleArr.at(static_cast<std::size_t>(seat));
    title.SetDataWithPlayerName(member->tank(), *member, member->avatar(),
                                [this](std::int64_t playerId, const Engine::Vector3& position) {
                                    OnTankTitleClick(playerId, position);
                                });
    // SetDataWithPlayerName doesn't touch the state line, so without this the seat would keep the
    // state of whoever sat there before.
    title.SetState(StateOf(*member, std::ranges::find(fighting, member->id()) != fighting.end()));
    // Marks the seat as taken, so that FreeSeat passes over it for the next member.
    Presenter().SetSeat(seat, TeamMemberType::TankTitle);
}

// The team's own data doesn't say which members are in a battle.
void MatchTeamController::AskWhoFights() {
    const auto mates = MakePtr<Pb::GetPlayersInfoRequest>();
    for (const Ptr<Pb::PbTeamMember>& member : Own::Team().teamMembers())
        if (member->id() != PlayerData::OwnId()) mates->add_player_ids(member->id());
    // With nobody to ask about, or no connection, the ids from the last answer stay in use.
    if (mates->player_ids().empty() || !OnlineManager::IsConnected()) return;
    // The panel may be gone when the answer arrives, hence the check of self. A failed request
    // changes nothing.
    OnlineManager::RequestAsync<Pb::Binaries>(
        "Player.GetPlayersInfo", mates,
        [self = Engine::Ref<MatchTeamController>(this)](const Ptr<Pb::Binaries>& records) {
            if (self) self->ShowWhoFights(*records);
        },
        [](std::uint16_t, const PacketBody&) {});
}

void MatchTeamController::ShowWhoFights(const Pb::Binaries& mates) {
    std::vector<std::int64_t> now;
    for (const Ptr<Pb::PlayerInfo>& mate : ReadPlayers(mates.items()))
        if (mate->status() == static_cast<std::int32_t>(PlayerStatus::InBattling)) now.push_back(mate->id());
    // Refills the seats only when the answer differs: after {7}, another {7} does nothing, while
    // {7, 9} shows the seats again. The ids are compared in order. ShowSeats doesn't ask the
    // server again, so this can't go round in circles.
    if (std::exchange(fighting, now) != now) ShowSeats();
}

void MatchTeamController::ShowOpenRequests() {
    // Handling a request again changes only its seat.
    for (const Profile& leader : Own::Team().ApplyList())
        ApplyJoinTeam(leader);
    // As long as an application is open, invitations get no seat.
    if (!Own::Team().ApplyList().empty()) return;
    for (const Profile& player : Own::Team().InvilistList())
        RequestTeamSuccess(player);
}

void MatchTeamController::FlushRecommond(bool isAnimated) {
    if (!MainUIMenuManager::Instance().CheckUIActive(MenuType::Main)) return;
    const Ptr<Pb::PlayerInfo> player = PlayerData::Instance().LinkedPlayerMgr->SelectRecommendPlayer();
    // Remembered so that a request to or from this player can bring up a new pick. When nobody is
    // found, the last id stays.
    if (player) curRecommondId = player->id();
    Presenter().ShowRecommond(player, isAnimated);
}

// A seat is free when it shows nothing or the button, and one that was never set counts as showing
// the button. With a title on seat 0 and the button on seat 1 the result is 1. With both taken it
// is 0, so the caller replaces what seat 0 shows.
std::int32_t MatchTeamController::FreeSeat() {
    for (std::int32_t seat = 0; seat < static_cast<std::int32_t>(tankTitleArr.size()); ++seat) {
        const TeamMemberType look = Presenter().SeatLook(seat);
        if (look == TeamMemberType::None || look == TeamMemberType::ClickBtn) return seat;
    }
    return 0;
}

// Invitations and applications share the same cell and differ only in its title and in what its
// close button calls.
void MatchTeamController::SeatRequest(std::int32_t seat, const Profile& player, const std::string& titleKey,
                                      const InviteIngController::Close& close) {
    IngCtrlArr.at(static_cast<std::size_t>(seat))->SetPlayerName(*player, titleKey, close);
    Presenter().SetSeat(seat, TeamMemberType::Invite);
}

// --- what the player does

void MatchTeamController::ProcessUserInput(const std::string& command, Arguments& args) {
    static const Commands<MatchTeamController> commands{
        {"MatchTeam", &MatchTeamController::OnMatchTeam},
        {"Leave", &MatchTeamController::OnLeave},
    };
    commands.Run(*this, command, args);
}

// Either empty seat opens the same chat list, so the seat number sent by the presenter isn't
// taken.
void MatchTeamController::OnMatchTeam() {
    Chat::ChatUIController::ShowChatUI(Chat::ChatBtnType::OnLinePlayer);
}

void MatchTeamController::OnLeave() {
    if (ServiceUtil::LeaveTeam()) ShowTip("L352-Leave");
}

void MatchTeamController::OnTankTitleClick(std::int64_t playerId, const Engine::Vector3& position) {
    // KickMember reads this later, when the button in the menu is pressed.
    selectPlayerId = playerId;
    std::string label;
    // Also fills label, which the button text below needs. The answer is fixed here for as long as
    // the menu is open.
    const bool canAsk = ClientUtil::GetSendFriendType(playerId, label) == SendFriendType::NotFriend;
    OperationUIController::Action kick;
    // For anyone but the leader, kick stays an empty function.
    if (Own::Team().IsLeader()) kick = [this] { KickMember(); };
    OperationUIController::ShowOperationUIPosition(
        position - Engine::Vector3(0, 1, 0), [playerId] { ServiceUtil::RequestFriendInfo(playerId); },
        [playerId, canAsk] {
            if (canAsk) ServiceUtil::SendInvitation(playerId, Pb::Team);
        },
        kick);
    OperationUIController::SetOperationUIBtnText(label, "L255-Leave", "L255-Leave");
    OperationUIController::SetOperationUIBtnGray(!canAsk);
}

void MatchTeamController::KickMember() {
    // 0 means that no title has been pressed yet.
    if (selectPlayerId != 0) ServiceUtil::KickTeamMember(selectPlayerId);
}

// --- what the server tells

void MatchTeamController::TeamDissolve() {
    // This clears only the record of the seats' looks. The objects on screen are switched by the
    // refill that follows.
    Presenter().ForgetSeats();
    FlushTeamMember();
}

void MatchTeamController::RequestTeamSuccess(const Profile& player) {
    const std::int32_t seat = FreeSeat();
    SeatRequest(seat, player, "L340-InviteIng", &ServiceUtil::CancelTeamInvitation);
    // The seat is stored with the profile because FreeInvitation later gets only an id and must
    // find the seat from it.
    Own::Team().AddInvilistId(player, seat);
    // The recommended player now has a seat, so the pick is made again.
    if (player->id() == curRecommondId) FlushRecommond(true);
}

void MatchTeamController::ApplyJoinTeam(const Profile& leader) {
    // Applications use seat 0 whatever it shows. A later one takes over the cell of an earlier
    // one, while both stay in the list.
    SeatRequest(0, leader, "L393-Apply", &ServiceUtil::CancelTeamApplicaton);
    Own::Team().AddApplyId(leader);
    if (leader->id() == curRecommondId) FlushRecommond(true);
}

void MatchTeamController::FreeInvitation(std::int64_t playerId) {
    const std::int32_t seat = Own::Team().GetPlayerProfileSeat(playerId);
    // A negative seat means that this player has no invitation. Callers can therefore pass an id
    // without knowing which kind of request it belongs to.
    if (seat < 0) return;
    Presenter().SetSeat(seat, TeamMemberType::ClickBtn);
    Own::Team().RemoveInvilistId(playerId);
}

void MatchTeamController::DropApplication(std::int64_t playerId) {
    // Several applications can share seat 0, so it is emptied only with the last. Of two, dropping
    // the first leaves the cell and dropping the second frees the seat. The removal has to run
    // before the list is tested.
    if (Own::Team().RemoveApplyId(playerId) && Own::Team().ApplyList().empty())
        Presenter().SetSeat(0, TeamMemberType::ClickBtn);
}

void MatchTeamController::OnMemberCancelJoin(std::int64_t playerId) {
    // The id doesn't tell which kind of request has ended, so both are tried.
    FreeInvitation(playerId);
    DropApplication(playerId);
    FlushRecommond(false);
}

void MatchTeamController::KickMemberSuccess(std::int64_t playerId) {
    DropApplication(playerId);
    FreeInvitation(playerId);
    FlushRecommond(true);
}

} // namespace Client::UI::Team
