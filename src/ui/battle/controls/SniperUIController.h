#pragma once

#include "engine/ui/Image.h"
#include "foundation/events/NotificationCenter.h"

// The frame of the sniper view. Its pictures are the layout's; scripts may fill the handler.
class SniperUIController : public Engine::Component {
protected:
    void OnCreate() override {
        NotificationCenter::DefaultCenter().AddObserver(this, "OnSinperModeChanged",
                                                        &SniperUIController::OnSinperModeChanged);
    }
    void OnDestroy() override { NotificationCenter::DefaultCenter().RemoveObserver(this); }

private:
    void OnSinperModeChanged(NotificationArgs&) {}

    Engine::Ref<Engine::Image> image1, image2;
};
