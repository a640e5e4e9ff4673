#pragma once

#include "ui/framework/PanelController.h"
#include "ui/hall/garage/GarageLevelUpgrdePresenter.h"

namespace Client::UI::Garage {

// A panel over the tank's screen with what the next level brings, before the player pays for it.
class GarageLevelUpgrdeController : public PanelController<GarageLevelUpgrdePresenter> {
public:
    void ShowLevelUpPanel(const Ptr<TankEntity>& tank, const GarageSheet& now, const GarageSheet& next) {
        Presenter().ShowLevelUpPanel(tank, now, next);
    }
};

} // namespace Client::UI::Garage
