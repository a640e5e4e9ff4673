#pragma once

#include "engine/scene/Object.h"
#include "foundation/events/NotificationCenter.h"

// A figure that shows in the sniper and the rocket view how the own tank stands to the camera.
class TinyTankController : public Engine::Component {
protected:
    void OnCreate() override;
    void OnFrame() override;
    void OnDestroy() override;

private:
    void OnSinperModeChanged(NotificationArgs& args) { ShowChildren(args.at(0).As<bool>()); }
    void OpenRocketAim(NotificationArgs& args);
    void ShowChildren(bool show);

    Engine::Ref<Engine::Object> tank, turret;
    Engine::Ref<Engine::Object> cameraTrans; // the camera that sees the figure
    bool openRocketAim = false;
};
