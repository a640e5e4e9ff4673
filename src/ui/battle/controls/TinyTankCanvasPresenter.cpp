#include "ui/battle/controls/TinyTankCanvasPresenter.h"

#include "battle/session/BattleManager.h"
#include "session/player/PlayerData.h"
#include "tank/GameTank.h"
#include "tank/fire/TankBaseFireController.h"

namespace Client::UI::Battle {

void TinyTankCanvasPresenter::OnCreate() {
    NotificationCenter& center = NotificationCenter::DefaultCenter();
    center.AddObserver(this, "OnSinperModeChanged", &TinyTankCanvasPresenter::ShowTinyTank);
    center.AddObserver(this, "OpenRocketAim", &TinyTankCanvasPresenter::ShowTinyTank);
}

void TinyTankCanvasPresenter::ShowTinyTank(NotificationArgs& args) {
    for (const Engine::Ref<Engine::Object>& child : GetObject()->Children())
        child->SetActive(args.at(0).As<bool>());
}

void TinyTankCanvasPresenter::OnFrame() {
    const auto own =
        BattleManager::Instance ? BattleManager::Instance->GetTank(PlayerData::OwnId()) : nullptr;
    if (!own || !own->FireCtrl()) return;
    const float yaw = Engine::ToEuler(own->FireCtrl()->TurretLocalRotation()).y;
    HullTransform->SetLocalEuler({0, 0, yaw});
}

} // namespace Client::UI::Battle
