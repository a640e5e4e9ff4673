/*
 * Runs the screen that follows a battle: it shows the report with the team's state and leads the
 * player into a new match or back to the main scene. Refresh fills the screen, and commands and
 * notifications then end in EnterMatchUI or ExitGame, which both call LeaveBattle first. For a
 * player in a team, TryAgain only sends his answer; the move itself waits for the TeamTryAgain
 * notification.
 */
#include "ui/match/account/AccountUIController.h"

#include <algorithm>

#include "battle/channel/VLManager.h"
#include "engine/ui/Canvas.h"
#include "program/GameManager.h"
#include "session/player/Own.h"
#include "session/player/PlayerData.h"
#include "session/player/team/TeamData.h"
#include "session/service/ServiceUtil.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/match/end/ReportEntries.h"

namespace Client::UI::Account {

void AccountUIController::Initialize() {
    NotificationCenter& center = NotificationCenter::DefaultCenter();
    center.AddObserver(this, "FlushTeamState", &AccountUIController::FlushTeamState);
    center.AddObserver(this, "TeamMemberExit", &AccountUIController::TeamMemberExit);
    // The notification runs the same method that TryAgain calls directly for a player without a
    // team.
    center.AddObserver(this, "EnterMatchUI", &AccountUIController::EnterMatchUI);
    center.AddObserver(this, "TeamTryAgain", &AccountUIController::TeamTryAgain);
}

void AccountUIController::ShowCanvas(bool show) { Get<Engine::Canvas>()->SetEnabled(show); }

void AccountUIController::Refresh(const Ptr<Pb::PbBattleReport>& report) {
    // The flags must be cleared for each report, or Exit would return at once after an earlier
    // exit.
    isClickExit = isExit = false;
    Presenter().FlushUI(report);
    if (ClientUtil::GetModelType(PlayerData::Instance().BattleId) == BattleModeId::SurvivalSolo)
        stateController->GetObject()->SetActive(false);
    else
        SetTeamData(*report);
}

void AccountUIController::SetTeamData(const Pb::PbBattleReport& report) {
    const std::vector<VS::BattleData> team = TeamOf(report);
    stateController->GetObject()->SetActive(!team.empty());
    // The state panel is filled only when there is somebody to show; with an empty team it stays
    // hidden.
    if (!team.empty()) stateController->SetTeamStateData(team);
}

// The player's own answer has arrived. The queue begins when everybody is ready; otherwise he waits in the
// hall.
void AccountUIController::TeamTryAgain(Arguments& args) {
    // The second argument is the id of the player who answered; answers of the others are ignored
    // here.
    if (args.at(1).As<std::int64_t>() != PlayerData::OwnId()) return;
    const auto& members = PlayerData::Instance().TeamData->teamMembers();
    // For an empty list all_of is true, so the match is entered then as well.
    if (std::ranges::all_of(members, [](const auto& member) { return member->is_ready(); }))
        EnterMatchUI();
    else
        ExitGame();
}

void AccountUIController::ProcessUserInput(const std::string& command, Arguments& args) {
    static const Commands<AccountUIController> commands{{"tryagain", &AccountUIController::TryAgain},
                                                        {"exit", &AccountUIController::Exit}};
    commands.Run(*this, command, args);
}

void AccountUIController::TryAgain() {
    // A player alone has nobody to wait for and moves on at once. In a team the answer 1 goes out
    // only while he isn't marked as ready, so a further tap after that sends nothing.
    if (!Own::IsInTeam())
        EnterMatchUI();
    else if (!PlayerData::Instance().TeamData->IsReady())
        ServiceUtil::ContinueQueue(1);
}

void AccountUIController::Exit() {
    // A second tap must neither leave the battle twice nor send the answer twice.
    if (isClickExit) return;
    isClickExit = true;
    ExitGame();
    // The answer 0 is the counterpart of the 1 in TryAgain and goes out only for a player in a
    // team.
    if (Own::IsInTeam() && !isExit) ServiceUtil::ContinueQueue(0);
}

void AccountUIController::EnterMatchUI() {
    LeaveBattle();
    Presenter().StopAnim();
    ShowCanvas(false);
    NotificationCenter::DefaultCenter().PostNotification("ShowMatchUI");
}

void AccountUIController::ExitGame() {
    LeaveBattle();
    GameManager::Instance()->EnterMainScene();
}

// Both ways out share this, so the battle's channel is shut down whether the player queues again
// or goes back.
void AccountUIController::LeaveBattle() {
    PlayerData::Instance().GameGo = nullptr;
    VLManager::StopUDP();
    VLManager::Disconnect();
}

} // namespace Client::UI::Account
