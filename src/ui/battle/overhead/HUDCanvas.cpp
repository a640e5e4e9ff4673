#include "ui/battle/overhead/HUDCanvas.h"

#include "engine/scene/Object.h"
#include "foundation/events/NotificationCenter.h"

Engine::Ref<HUDCanvas> HUDCanvas::root;

Engine::Ref<HUDCanvas> HUDCanvas::Instance() { return root; }

void HUDCanvas::OnStart() {
    Get<Engine::Canvas>()->SetEnabled(false);
    NotificationCenter::DefaultCenter().AddObserver(this, "ShowTankHUD", &HUDCanvas::ShowTankHUD);
}

void HUDCanvas::OnDestroy() {
    root = nullptr;
    NotificationCenter::DefaultCenter().RemoveObserver(this);
}

void HUDCanvas::ShowTankHUD() { Get<Engine::Canvas>()->SetEnabled(true); }
