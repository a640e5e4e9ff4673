#pragma once

#include "ui/framework/PanelController.h"
#include "ui/hall/garage/GarageLevelUpgrdePresenter.h"

namespace Client::UI::Garage {

// What the next level brings, before it is paid for. It lies over the tank's screen.
class GarageLevelUpgrdeController : public PanelController<GarageLevelUpgrdePresenter> {
public:
    void ShowLevelUpPanel(const Ptr<TankEntity>& tank, const GarageSheet& now, const GarageSheet& next) {
        Presenter().ShowLevelUpPanel(tank, now, next);
    }
};

} // namespace Client::UI::Garage
