/*
 * Listens for "ClickSkill" and passes the tapped skill with its level on to the presenter's tip.
 */
#include "ui/hall/garage/GarageInfoSkilController.h"

namespace Client::UI::Garage {

void GarageInfoSkilController::Initialize() {
    NotificationCenter::DefaultCenter().AddObserver(this, "ClickSkill",
                                                    &GarageInfoSkilController::ClickSkill);
}

void GarageInfoSkilController::ClickSkill(NotificationArgs& args) {
    // ShowDetailList posts without arguments, which must not open a tip.
    if (args.size() >= 2)
        Presenter().SetSkillTip(args[0].As<UnlockableSkillInfo>(), args[1].As<std::int32_t>());
}

} // namespace Client::UI::Garage
