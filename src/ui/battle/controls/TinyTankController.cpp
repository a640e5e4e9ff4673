/*
 * Turns a small figure so that it stands to its viewer as the own tank stands to the main camera,
 * with the turret turned alike. Two notifications show or hide the figure's parts, and the one for
 * the rocket view also sets openRocketAim, by which OnFrame chooses the figure's up direction.
 */
#include "ui/battle/controls/TinyTankController.h"

#include "battle/session/BattleManager.h"
#include "engine/draw/Camera.h"
#include "session/player/PlayerData.h"
#include "tank/GameTank.h"
#include "tank/fire/TankBaseFireController.h"

void TinyTankController::OnCreate() {
    NotificationCenter& center = NotificationCenter::DefaultCenter();
    center.AddObserver(this, "OnSinperModeChanged", &TinyTankController::OnSinperModeChanged);
    center.AddObserver(this, "OpenRocketAim", &TinyTankController::OpenRocketAim);
}

// The notification centre was given this object in OnCreate, so it has to be taken out before it
// goes.
void TinyTankController::OnDestroy() { NotificationCenter::DefaultCenter().RemoveObserver(this); }

void TinyTankController::OpenRocketAim(NotificationArgs& args) {
    openRocketAim = args.at(0).As<bool>();
    ShowChildren(openRocketAim);
    if (openRocketAim) cameraTrans->SetLocalPosition({0, 0, -12});
}

void TinyTankController::ShowChildren(bool show) {
    for (const Engine::Ref<Engine::Object>& child : GetObject()->Children())
        child->SetActive(show);
}

void TinyTankController::OnFrame() {
    const auto own =
        BattleManager::Instance ? BattleManager::Instance->GetTank(PlayerData::OwnId()) : nullptr;
    const auto camera = Engine::Camera::Main(GetWorld());
    // While one of them is missing, the figure keeps its last pose.
    if (!own || !own->FireCtrl() || !camera) return;
    // In the camera's own axes, a tank that faces the same way as the camera gives (0, 0, 1). Seen
    // from above, the tank's top points towards the camera, which is -z there, hence the other up
    // direction for the rocket view.
    const Engine::Vector3 ahead = camera->GetObject()->ToLocalDirection(own->GetObject()->Forward());
    tank->SetRotation(Engine::LookRotation(ahead, openRocketAim ? -Engine::kForward : Engine::kUp));
    turret->SetLocalRotation(own->FireCtrl()->TurretLocalRotation());
}
