#pragma once

#include <cstdint>

#include "data/inventory/TankEntity.h"
#include "ui/framework/PanelController.h"
#include "ui/hall/garage/GarageInfoDecoratePresenter.h"

namespace Client::UI::Garage {

class GarageInfoPresenter;

// The decorations on the screen of a tank: tried on by a tap, then put on.
class GarageInfoDecorateController : public PanelController<GarageInfoDecoratePresenter> {
public:
    void Initialize() override;
    void ProcessUserInput(const std::string& command, Arguments& args) override;

    void RefreshDecorationItems(const Ptr<TankEntity>& tank);
    void TryOn(); // puts the chosen decoration on the tank of the hall's stage
    void HideSkillAndCrew(bool details) { Presenter().HideSkillAndCrew(details); }
    bool GetHideSkillAndCrew() { return Presenter().GetHideSkillAndCrew(); }         // the details are open,
    bool GetHideSkillAndCrewFlag() { return Presenter().GetHideSkillAndCrewFlag(); } // or about to be

private:
    void GetDecoration(OriginType origin, std::int32_t value);
    void EquipDecoration(std::int32_t id);
    void OnClickDecorationItemIcon(NotificationArgs& args);
    void ShowChangedGroup(const Ptr<DecorationPrototype>& decoration);
    void OnDecorationEquiped() { Presenter().OnDecorationEquiped(); }

    Engine::Ref<GarageInfoPresenter> garageInfoPresenter;
    Engine::Ref<GarageInfoController> garageInfoCtr;
    Ptr<TankEntity> currentTankEntity;
};

} // namespace Client::UI::Garage
