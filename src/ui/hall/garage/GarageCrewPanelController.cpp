#include "ui/hall/garage/GarageCrewPanelController.h"

#include "session/service/ServiceUtil.h"
#include "ui/hall/garage/GarageInfoController.h"

namespace Client::UI::Garage {

void GarageCrewPanelController::Initialize() {
    NotificationCenter& events = NotificationCenter::DefaultCenter();
    events.AddObserver(this, "OnCrewChanged", &GarageCrewPanelController::OnCrewChanged);
    events.AddObserver(this, "UpgradeItemSuccess", &GarageCrewPanelController::UpgradeItemSuccess);
}

void GarageCrewPanelController::ProcessUserInput(const std::string& command, Arguments& args) {
    static const Commands<GarageCrewPanelController> commands{
        {"ChangeCrew", &GarageCrewPanelController::ChangeCrew}};
    commands.Run(*this, command, args);
}

void GarageCrewPanelController::ChangeCrew(std::int32_t tankId, std::int32_t crewId) {
    Assets::Scripts::Service::ServiceUtil::SetCrewOffice(tankId, crewId);
}

void GarageCrewPanelController::OnCrewChanged() {
    if (!Presenter().Tank()) return; // the panel was made ahead of its first tank
    Presenter().OnCrewChanged();
    garageInfoCtr->InitPropertyList(false);
}

// After a new level of the tank itself, its screen refreshes the figures and lets them count up.
void GarageCrewPanelController::UpgradeItemSuccess(NotificationArgs& args) {
    const Ptr<TankEntity>& tank = Presenter().Tank();
    if (tank && args.at(0).As<std::int32_t>() != tank->PrototypeId()) garageInfoCtr->InitPropertyList(false);
}

} // namespace Client::UI::Garage
