/*
 * Fills the first panel after a battle and hands over to the next one. Refresh takes the mode from
 * the player's BattleId, lets the presenter prepare the view and, outside survival, builds the
 * board of the fighters and the state of the player's team. Continue closes the board and posts
 * the same report on with EnterAccountUI, so Refresh has to come first.
 */
#include "ui/match/end/BattleEndController.h"

#include "battle/cameras/CameraManager.h"
#include "data/records/battles/Survival.h"
#include "engine/scene/World.h"
#include "engine/sound/Sounds.h"
#include "engine/ui/Canvas.h"
#include "program/bridges/ShareSdkTool.h"
#include "program/channels/ChannelManager.h"
#include "session/player/PlayerData.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/match/end/ReportEntries.h"

namespace Client::UI::Account {

void BattleEndController::Initialize() {
    NotificationCenter& center = NotificationCenter::DefaultCenter();
    center.AddObserver(this, "OnChangeShareBigin", &BattleEndController::OnChangeShareBegin);
    center.AddObserver(this, "OnChangeShareEnd", &BattleEndController::OnChangeShareEnd);
    if (const auto rig = CameraManager::Instance) rig->HideCamera();
}

void BattleEndController::ShowCanvas(bool show) { Get<Engine::Canvas>()->SetEnabled(show); }

void BattleEndController::Refresh(const Ptr<Pb::PbBattleReport>& report) {
    if (vsCral) vsCral->GetObject()->SetActive(false);
    notify = report;
    const std::int32_t mode = ClientUtil::GetModelType(PlayerData::Instance().BattleId);
    Presenter().SetModelActive(mode);
    if (IsSurvival(mode))
        stateController->GetObject()->SetActive(false);
    else
        ShowHuntModelResult(*report, mode);
    // The banner started in SetModelActive waits a second, so the picture set here is there in
    // time.
    Presenter().FlushBattleEndData(*report, mode);
    Presenter().SetShareActive();
}

void BattleEndController::ShowHuntModelResult(const Pb::PbBattleReport& report, std::int32_t mode) {
    const std::int64_t ownTeam = OwnTeamId();
    teamDic.clear();
    std::int32_t count = 0;
    std::vector<VS::BattleData> board;
    for (const Pb::PbBattleMember& member : report.channel().members()) {
        board.push_back(EntryOf(member));
        board.back().teamIndex = GetTeamIndex(count, member, ownTeam);
    }

    const std::int64_t best = report.channel().mvp_player_id();
    const bool isBest = best == PlayerData::OwnId();
    if (!vsCral) vsCral = VS::VSUIController::CreateVSUI(GetObject());
    if (vsCral) {
        // If the player himself is the best, the board gets 0 in his place, and DoMVPAnim marks
        // him two seconds later.
        vsCral->SetData(mode, board, isBest ? 0 : best, false);
        vsCral->GetObject()->SetActive(true);
    }
    // A call left over from an earlier Refresh would otherwise run as well.
    CancelCalls("DoMVPAnim");
    if (isBest) CallLater("DoMVPAnim", 2, [this] { DoMVPAnim(); });

    const std::vector<VS::BattleData> team = TeamOf(report);
    stateController->GetObject()->SetActive(!team.empty());
    if (!team.empty()) stateController->SetTeamStateData(team);
}

std::int32_t BattleEndController::GetTeamIndex(std::int32_t& count, const Pb::PbBattleMember& member,
                                               std::int64_t ownTeam) {
    if (member.team_id() == 0 || member.team_id() == ownTeam) return 0;
    // An id seen before keeps its number, and count grows only with a new one. With 7 as the own
    // team, members of the teams 7, 12, 0, 15, 12 get 0, 1, 0, 2, 1.
    const auto [entry, isNew] = teamDic.try_emplace(member.team_id(), count + 1);
    if (isNew) ++count;
    return entry->second;
}

void BattleEndController::DoMVPAnim() {
    if (vsCral) vsCral->SetIconMvpAnim(PlayerData::OwnId());
    GetWorld().Part<Engine::Sounds>().Play("UI_MVP");
}

void BattleEndController::ProcessUserInput(const std::string& command, Arguments& args) {
    static const Commands<BattleEndController> commands{{"continue", &BattleEndController::Continue},
                                                        {"share", &BattleEndController::Share}};
    commands.Run(*this, command, args);
}

void BattleEndController::Continue() {
    ShowCanvas(false);
    CloseBoard();
    // The banner may still be waiting; its sound and effect would otherwise start over the next
    // panel.
    Presenter().StopAnim();
    NotificationCenter::DefaultCenter().PostNotification("EnterAccountUI", notify);
}

// Runs on Continue and again on OnDestroy, so it has to bear a second call; vsCral is tested but
// not reset here.
void BattleEndController::CloseBoard() {
    CancelCalls("DoMVPAnim"); // it needs the board
    if (vsCral) vsCral->GetObject()->Destroy();
}

void BattleEndController::Share() {
    ChannelManager::Instance()->ShowShare(static_cast<std::int32_t>(ShareSdkTool::ShareType::Summarize1));
}

void BattleEndController::OnDestroy() {
    CloseBoard();
    PanelController::OnDestroy();
}

} // namespace Client::UI::Account
