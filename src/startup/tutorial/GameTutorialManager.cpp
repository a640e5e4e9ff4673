/*
 * Sends a new player into the first battle and tells whether it is finished. EnterBattleTutorial
 * looks for the tank that is meant for it and passes its entity to TutorialQueue, which asks the
 * service for a place. Without that tank, a dialog leads back to the scene "Loading".
 */
#include "startup/tutorial/GameTutorialManager.h"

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

constexpr std::int32_t newbieBattleEnd = 3; // the step that ends the first battle

} // namespace

Ref<GameTutorialManager> GameTutorialManager::instance;

void GameTutorialManager::OnCreate() {
    // The newest instance wins: the older one has survived the change of scenes, so its object
    // must go.
    if (instance) instance->GetObject()->Destroy();
    instance = this;
    GetObject()->KeepAcrossScenes();
}

bool GameTutorialManager::HasFinishBattleTutorial() {
    return PlayerData::Instance().HasFinishNewbieStep(newbieBattleEnd);
}

void GameTutorialManager::EnterBattleTutorial() {
    const Ptr<TankEntity> tank = PlayerData::Instance().ItemEntities->GetTank(Constants::T90TankId);
    if (tank) {
        // The constant finds the tank by its kind, but the service wants the id of the player's
        // own entity.
        TutorialQueue(Constants::NewbieBattleId, tank->Id());
        return;
    }
    // Nothing else would ever lead on from here.
    EngineLog::Error("The player has no tank for the first battle");
    // Has no close button, so the only way on is to confirm, which loads the first steps again.
    UI::ConfirmPanelController::ShowWithoutCloseBtn(Phrases::Get("L116-LoginFailedTips"), "L17-Confirm",
                                                    [] { World::Current().GetScenes().Load("Loading"); });
}

void GameTutorialManager::TutorialQueue(std::int32_t battleId, std::int64_t tankEntityId) {
    // Set before the request leaves; nothing here waits for the answer.
    PlayerData::Instance().BattleId = battleId;
    const auto request = MakePtr<Pb::QueueRequest>();
    request->set_model_slot_id(0);
    request->set_battle_id(battleId);
    request->set_player_tank_id(tankEntityId);
    OnlineManager::RequestAsync("Game.Queue", request);
}

void GameTutorialManager::CreateNewbieBattleTutorialUI() {
    ClientUtil::CreateUIPanel("UI/Tutorial/BattleTutorial");
}

} // namespace Client
