#pragma once

#include "data/inventory/TankEntity.h"
#include "ui/framework/PanelController.h"
#include "ui/hall/garage/GarageInfoItemPresenter.h"

namespace Client::UI::Garage {

// One of the three groups in a tank's list of figures. Its object's name is its place there.
class GarageInfoItemController : public PanelController<GarageInfoItemPresenter> {
public:
    void SetData(const UIGarageInfo& group, std::int32_t index, bool animated, const Ptr<TankEntity>& tank);
    void SetNextData(const UIGarageInfo& now, const UIGarageInfo& next, std::int32_t delayIndex);
    void SetNormal() { Presenter().SetNormal(); }
    void OnPress() { Presenter().OnPress(); }

    void ProcessUserInput(const std::string& command, Arguments& args) override;

private:
    void OnClick();

    std::int32_t myCurrentType = 0;             // a TankPackageModule::Type
    UIGarageInfo currentDescripe, nextDescripe; // shown last by SetNextData
};

} // namespace Client::UI::Garage
