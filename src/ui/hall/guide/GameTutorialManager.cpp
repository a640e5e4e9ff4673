/*
 * Brings a new player into the first battle. EnterBattleTutorial finds the player's tank by
 * T90TankId and hands its entity id to TutorialQueue, which notes the battle in PlayerData and
 * sends the queue request. HasFinishBattleTutorial decides there whether a failure counts as a
 * failed sign-in. A single manager, kept across scenes, is held in instance.
 */
#include "ui/hall/guide/GameTutorialManager.h"

#include "data/records/Enumerations.h"
#include "data/records/ErrorCode.h"
#include "engine/core/EngineLog.h"
#include "engine/scene/Object.h"
#include "engine/scene/World.h"
#include "engine/ui/Phrases.h"
#include "proto/match.pb.h"
#include "session/player/PlayerData.h"
#include "session/service/OnlineManager.h"
#include "ui/framework/tips/ConfirmPanelController.h"
#include "ui/helpers/ClientUtil.h"

using namespace Engine;

namespace Client {

namespace {

// Treated as a failed sign-in: a new player has no hall to stay in, and the first screen has no button left.
void OnQueueFailed(std::uint16_t error, const PacketBody&) {
    OnlineManager::ShareManager().OnLoginFailed(error, "the first battle can't be queued");
}

} // namespace

Ref<GameTutorialManager> GameTutorialManager::instance;

void GameTutorialManager::OnCreate() {
    // The newest manager wins: an earlier one is destroyed before its place is taken.
    if (instance) instance->GetObject()->Destroy();
    instance = this;
    GetObject()->KeepAcrossScenes();
}

bool GameTutorialManager::HasFinishBattleTutorial() {
    return PlayerData::Instance().HasFinishNewbieStep(
        static_cast<std::int32_t>(ClientNewbieStep::NewbieBattleEnd));
}

void GameTutorialManager::EnterBattleTutorial() {
    const Ptr<TankEntity> tank = PlayerData::Instance().ItemEntities->GetTank(Constants::T90TankId);
    if (tank) {
        // The queue wants the id of the player's own tank entity, not the prototype id it was
        // found by.
        TutorialQueue(Constants::NewbieBattleId, tank->Id());
        return;
    }
    // Leads back to the start: otherwise the player would be stuck here.
    EngineLog::Error("The player has no tank for the first battle");
    UI::ConfirmPanelController::ShowWithoutCloseBtn(Phrases::Get("L116-LoginFailedTips"), "L17-Confirm",
                                                    [] { World::Current().GetScenes().Load("Loading"); });
}

void GameTutorialManager::TutorialQueue(std::int32_t battleId, std::int64_t tankEntityId) {
    PlayerData::Instance().BattleId = battleId;
    const auto request = MakePtr<Pb::QueueRequest>();
    request->set_model_slot_id(0);
    request->set_battle_id(battleId);
    request->set_player_tank_id(tankEntityId);
    // After the tutorial the request is sent with no handlers and no waiting. Before it, the wait
    // starts only if the request could be sent; if not, no answer will come, so the failure is
    // reported at once as a network error.
    if (HasFinishBattleTutorial())
        OnlineManager::RequestAsync("Game.Queue", request);
    else if (OnlineManager::RequestAsync<Pb::QueueResponse>("Game.Queue", request, nullptr, OnQueueFailed))
        OnlineManager::Wait(true);
    else
        OnQueueFailed(ErrorCode::NetworkAnomaly, nullptr);
}

void GameTutorialManager::CreateNewbieBattleTutorialUI() {
    ClientUtil::CreateUIPanel("UI/Tutorial/BattleTutorial");
}

} // namespace Client
