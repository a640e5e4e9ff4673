/*
 * Runs one shared dialog that puts waiting team requests to the player one at a time. Fill shows a
 * request and remembers it as the one that an answer belongs to. Answer sends the reply, takes the
 * request off the local list and sets runUpdate. The next frame then fills in the next request or
 * hides the panel, which stays in ctrl for later use.
 */
#include "ui/social/team/TeamInvitedController.h"

#include <utility>

#include "data/inventory/TankEntity.h"
#include "engine/ui/Phrases.h"
#include "session/player/Own.h"
#include "session/player/PlayerData.h"
#include "session/service/OnlineManager.h"
#include "session/service/ServiceUtil.h"
#include "ui/framework/Commands.h"
#include "ui/framework/DoubleTap.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/social/team/MatchTeamController.h"

namespace Client::UI::Team {

Engine::Ref<TeamInvitedController> TeamInvitedController::ctrl;

void TeamInvitedController::ShowTeamInvitedCtrl(const Ptr<Pb::PbPlayerProfile>& profile,
                                                TeamInvitedType kind) {
    MatchTeamController::checkTeamInvite = false;
    if (!ctrl) ctrl = ClientUtil::CreateUIPanel("UI/Team/TeamInvited")->Get<TeamInvitedController>();
    ctrl->GetObject()->SetActive(true);
    // Fill also clears runUpdate, which starts as true; otherwise the first frame of a new panel
    // would replace this profile with its own choice.
    ctrl->Fill(profile, kind);
}

void TeamInvitedController::CloseTeamInvited() {
    if (ctrl) ctrl->GetObject()->SetActive(false);
}

bool TeamInvitedController::CheckInvitedActive() { return ctrl && ctrl->GetObject()->IsActive(); }

void TeamInvitedController::Initialize() {
    NotificationCenter::DefaultCenter().AddObserver(this, "CheckTeamInvited", [this](Arguments&) {
        if (!GetObject()->IsActive()) return;
        const auto before = playerProfile;
        CheckTeamInvited();
        // The request changed while the dialog was open, so the DoubleTap check that Answer makes
        // first is started for the new one.
        if (playerProfile != before) DoubleTap::Begin();
    });
}

void TeamInvitedController::Fill(const Ptr<Pb::PbPlayerProfile>& profile, TeamInvitedType kind) {
    runUpdate = false;
    invitedType = kind;
    playerProfile = profile;
    isShile = false;
    Presenter().Show(*profile,
                     Engine::Phrases::Get(kind == TeamInvitedType::Apply ? "L350-Join" : "L341-TeamInvite"));
    Presenter().OfferShield(kind == TeamInvitedType::Invited);
}

void TeamInvitedController::OnFrame() {
    // The flag is cleared as it is read, so one answer leads to one new choice.
    if (std::exchange(runUpdate, false)) CheckTeamInvited();
}

void TeamInvitedController::CheckTeamInvited() {
    if (!Own::Team().PlayerProfiles().empty())
        Fill(Own::Team().PlayerProfiles().front(), TeamInvitedType::Apply);
    else if (!Own::Team().InvitaList().empty())
        Fill(Own::Team().InvitaList().front(), TeamInvitedType::Invited);
    else
        GetObject()->SetActive(false);
}

void TeamInvitedController::ProcessUserInput(const std::string& command, Arguments& args) {
    static const Commands<TeamInvitedController> commands{
        {"Agree", &TeamInvitedController::OnAgree},
        {"Cancle", &TeamInvitedController::OnCancle},
    };
    commands.Run(*this, command, args);
}

// Needs a filled dialog, because the answer goes to playerProfile. The shield is stored first,
// since SendAnswer reads it from the member.
void TeamInvitedController::Answer(bool isAgreed, bool isShield) {
    if (DoubleTap::IsSecond()) return;
    isShile = isShield;
    SendAnswer(isAgreed);
    // Without a connection the player has been told so, and may try again.
    if (!OnlineManager::IsConnected()) return;
    if (invitedType == TeamInvitedType::Apply)
        Own::Team().RemoveTeamApplication(playerProfile->id());
    else
        Own::Team().RemoveInvitation(playerProfile->id());
    // The answered request is off its list by now, so the front that the next frame finds is a
    // different entry.
    runUpdate = true;
}

void TeamInvitedController::SendAnswer(bool isAgreed) const {
    const std::int64_t player = playerProfile->id();
    if (invitedType == TeamInvitedType::Apply) {
        ServiceUtil::HandleTeamApplicaton(player, isAgreed);
    } else if (!isAgreed) {
        // The shield goes out only with a refused invitation; the other three answers ignore it.
        ServiceUtil::RefuseTeamInvitation(player, isShile);
    } else {
        // Whoever accepts joins with the current tank, so one must be selected here.
        const TankEntity& own = *PlayerData::Instance().CurrentTankEntity();
        Pb::PbEquipedTank tank;
        tank.set_tank_id(own.PrototypeId());
        tank.set_level(own.Level());
        tank.set_cups(own.Cups());
        ServiceUtil::AgreeTeamInvitation(player, tank);
    }
}

} // namespace Client::UI::Team
