#include "battle/objects/GameDrone.h"

#include <algorithm>

#include "battle/session/BattleManager.h"
#include "battle/session/BattleScene.h"
#include "engine/physics/Collider.h"
#include "engine/scene/World.h"

namespace Client::Battle {

namespace {

constexpr float kUsualHeight = 40; // above the map's ground
constexpr float kClimb = 0.5f;     // share of the way that it makes in a second
constexpr float kGrace = 1;        // s in which nothing can hit it

} // namespace

void GameDrone::Initialize() {
    GameSummon::Initialize();
    const BattleManager& battle = *BattleManager::Instance;
    master = battle.GetTankOrSummonNPC(battle.GetNpcMasterId(PlayerId()));
    targetHeight = WantedHeight();
    ApplyRadarProperties();
    // The drone starts inside its master's tank.
    SwitchColliders(false);
    CallLater("SwitchColliders", kGrace, [this] { SwitchColliders(true); });
}

float GameDrone::FlyingHeight() const {
    const float own = TankObject()->GetProperty(TankPropertyId::FlyingHeight);
    return own == 0 ? kUsualHeight : own;
}

float GameDrone::WantedHeight() const {
    const auto scene = SceneOfBattle();
    return FlyingHeight() + (scene ? scene->Center.y() : 0);
}

void GameDrone::SwitchColliders(bool on) {
    for (const auto& collider : GetObject()->GetAllInChildren<Engine::Collider>(true))
        collider->SetEnabled(on);
}

void GameDrone::OnPhysicsStep() {
    if (!master) return;
    const Engine::Vector3 below = master->Rigid()->Position();
    // On a hill the usual height would be too close to the master.
    const float wanted = std::max(targetHeight, below.y + FlyingHeight());
    const float height = Engine::Lerp(Rigid()->Position().y, wanted, Engine::kPhysicsStep * kClimb);
    Rigid()->SetPosition({below.x, height, below.z});
}

} // namespace Client::Battle
