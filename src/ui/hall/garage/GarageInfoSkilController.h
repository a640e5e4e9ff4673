#pragma once

#include "ui/framework/PanelController.h"
#include "ui/hall/garage/GarageInfoSkilPresenter.h"

namespace Client::UI::Garage {

// The skills that a tank has or can get, with a tip for the one that was tapped.
class GarageInfoSkilController : public PanelController<GarageInfoSkilPresenter> {
public:
    void Initialize() override;
    void SetSkillInfo(const Ptr<TankEntity>& tank) { Presenter().SetSkillInfo(tank); }
    void HideTip() { Presenter().HideTip(); }

private:
    void ClickSkill(NotificationArgs& args); // without arguments, the icons only lose their marks
};

} // namespace Client::UI::Garage
