#pragma once

#include "engine/ui/Image.h"
#include "foundation/events/NotificationCenter.h"

// The frame of the sniper view. The layout sets its pictures; the empty handler is there for scripts.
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
