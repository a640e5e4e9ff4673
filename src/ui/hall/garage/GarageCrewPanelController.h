#pragma once

#include <cstdint>

#include "battle/NotYet.h"
#include "data/inventory/TankEntity.h"
#include "engine/scene/Component.h"

namespace Client::UI::Garage {

// The crew seats on the screen of a tank.
class GarageCrewPanelController : public Engine::Component {
public:
    // The crew member with this id has just risen; 0 for none.
    void Refresh(const Ptr<TankEntity>& /*tank*/, std::int32_t /*risenId*/) {
        NotYet("GarageCrewPanelController.Refresh");
    }
    bool GetCrewStatus() const { return true; } // collapsed
    void HideAndShow(bool /*expand*/) {}
};

} // namespace Client::UI::Garage
