#pragma once

#include "battle/NotYet.h"
#include "data/inventory/TankEntity.h"
#include "engine/scene/Component.h"

namespace Client::UI::Garage {

// The decorations on the screen of a tank.
class GarageInfoDecorateController : public Engine::Component {
public:
    void RefreshDecorationItems(const Ptr<TankEntity>& /*tank*/) {
        NotYet("GarageInfoDecorateController.RefreshDecorationItems");
    }
    void HideSkillAndCrew(bool /*details*/) {}
    bool GetHideSkillAndCrew() const { return false; }     // its details are open,
    bool GetHideSkillAndCrewFlag() const { return false; } // or about to be
};

} // namespace Client::UI::Garage
