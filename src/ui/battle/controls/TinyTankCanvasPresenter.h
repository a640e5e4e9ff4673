#pragma once

#include "engine/scene/Object.h"
#include "foundation/events/NotificationCenter.h"

namespace Client::UI::Battle {

// Shows in the sniper view and in the view from above which way the own hull points on the screen.
class TinyTankCanvasPresenter : public Engine::Component {
protected:
    void OnCreate() override;
    void OnFrame() override;
    void OnDestroy() override { NotificationCenter::DefaultCenter().RemoveObserver(this); }

private:
    void ShowTinyTank(NotificationArgs& args);

    Engine::Ref<Engine::Object> HullTransform; // turns; the turret's picture stands still
};

} // namespace Client::UI::Battle
