#pragma once

#include "data/config/ConfigManager.h"
#include "ui/framework/PanelController.h"
#include "ui/hall/garage/GarageModelPanelPresenter.h"

namespace Client::UI::Garage {

// A strip with the looks that a tank takes on while it gets better.
class GarageModelPanelController : public PanelController<GarageModelPanelPresenter> {
public:
    // The look of this level is marked.
    void SetLevelUpModelList(std::int32_t tankId, std::int32_t level) {
        if (const Ptr<TankPrototype> tank = ConfigManager::Instance()->GetTank(tankId))
            Presenter().SetLevelUpModelList(tank, level);
    }
    const std::vector<Ptr<SubTankPrototype>>& GetModelList() { return Presenter().GetModelList(); }
};

} // namespace Client::UI::Garage
