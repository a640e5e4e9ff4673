#pragma once

#include "data/records/tanks/TankPrototype.h"
#include "ui/framework/PanelController.h"
#include "ui/hall/garage/GarageModelItemPresenter.h"

namespace Client::UI::Garage {

// One of the looks that a tank takes on. Of all these icons, only the one that was tapped last is marked.
class GarageModelItemController : public PanelController<GarageModelItemPresenter> {
public:
    // "selected" for the look that the tank has now.
    void SetData(const Ptr<TankPrototype>& tank, const SubTankPrototype& look, bool selected);
    void ProcessUserInput(const std::string& command, Arguments& args) override;

protected:
    void OnCreate() override;

private:
    void SetNormal();
    void OnClick();

    Ptr<TankPrototype> tankProto;
    std::int32_t level = 0;
    bool needChange = true; // false while this icon itself is being tapped
    bool Select = false;
};

} // namespace Client::UI::Garage
