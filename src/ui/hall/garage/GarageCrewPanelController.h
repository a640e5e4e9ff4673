#pragma once

#include <cstdint>

#include "ui/framework/PanelController.h"
#include "ui/hall/garage/GarageCrewPanelPresenter.h"

namespace Client::UI::Garage {

// The crew seats on the screen of a tank.
class GarageCrewPanelController : public PanelController<GarageCrewPanelPresenter> {
public:
    void Initialize() override;
    void ProcessUserInput(const std::string& command, Arguments& args) override;

    // "risenId" is the crew member who has just reached a new level, or 0.
    void Refresh(const Ptr<TankEntity>& tank, std::int32_t risenId) { Presenter().Refresh(tank, risenId); }
    bool GetCrewStatus() { return Presenter().IsCollapsed(); }
    void HideAndShow(bool expand) { Presenter().HideAndShow(expand); }
    bool IsOpenOrMoving() { return Presenter().IsOpenOrMoving(); }
    void HideCard() { Presenter().HideCard(); }
    void HideCovered() { Presenter().HideCovered(); }

private:
    void ChangeCrew(std::int32_t tankId, std::int32_t crewId);
    void OnCrewChanged();
    void UpgradeItemSuccess(NotificationArgs& args);

    Engine::Ref<GarageInfoController> garageInfoCtr;
};

} // namespace Client::UI::Garage
