#include "ui/battle/controls/TinyTankCanvasPresenter.h"

#include "battle/session/BattleManager.h"
#include "session/player/PlayerData.h"
#include "tank/GameTank.h"
#include "ui/battle/signs/ViewAngle.h"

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
    if (!own) return;
    // The hull's picture turns with the view, like the figure beside it, and not with the gun: from above,
    // the gun needn't point to the top of the screen.
    HullTransform->SetLocalEuler({0, 0, -ViewAngle(GetWorld(), own->GetObject()->Forward())});
}

} // namespace Client::UI::Battle
