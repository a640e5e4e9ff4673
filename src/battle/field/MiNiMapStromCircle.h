#pragma once

#include "engine/ui/Rectangle.h"
#include "foundation/events/NotificationCenter.h"

// The storm on the minimap: a ring that closes in as the wall does. There is none in other modes.
class MiNiMapStromCircle : public Engine::Component {
protected:
    void OnStart() override;
    void OnDestroy() override;

private:
    void ShowStromCircle();
    void ShowStromCircleScale(NotificationArgs& args);

    Engine::Ref<Engine::Object> stromCircleObj;
    Engine::Ref<Engine::Rectangle> circleTran, redBgTran;
    float currentScale = 1;
    Engine::Vector2 initialSize{0};
};
