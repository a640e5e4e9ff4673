#pragma once

#include <cstdint>
#include <vector>

#include "ui/framework/MenuBaseController.h"
#include "ui/framework/PanelController.h"
#include "ui/hall/garage/GaragePresenter.h"

namespace Client::UI::Garage {

// The garage: a card for every tank of the game, first those of the player.
class GarageController : public PanelController<GaragePresenter, MenuBaseController> {
public:
    void Refresh(Arguments& args) override;
    void ProcessUserInput(const std::string& command, Arguments& args) override;

private:
    void SetTankList();
    void SortList(); // switches to the next order
    void Sort(std::int32_t mode);

    std::vector<Ptr<TankEntity>> HaveTankList;
    std::vector<Ptr<TankPrototype>> LockTankList;
};

} // namespace Client::UI::Garage
