/*
 * Keeps one icon marked among the looks of a tank and brings the tapped look to the stage. A tap
 * sends "Click" from the presenter to OnClick, which posts SetModelItemNoraml; the icons that
 * observe it shrink, except the tapped one, which needChange holds back. OnClick doesn't mark the
 * icon itself: the presenter does that once the command is sent.
 */
#include "ui/hall/garage/GarageModelItemController.h"

#include <utility>

#include "ui/framework/MainUIMenuManager.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/tanks/TankModelStage.h"

namespace Client::UI::Garage {

void GarageModelItemController::OnCreate() {
    PanelController::OnCreate();
    NotificationCenter::DefaultCenter().AddObserver(this, "SetModelItemNoraml",
                                                    [this](NotificationArgs&) { SetNormal(); });
}

void GarageModelItemController::SetData(const Ptr<TankPrototype>& tank, const SubTankPrototype& look,
                                        bool selected) {
    Select = selected;
    level = look.Level;
    tankProto = tank;
    Presenter().Show(ClientUtil::GetSprite(tank->SubFamily->ItemFamily->Keyname, look.TankIcon), selected);
}

void GarageModelItemController::SetNormal() {
    // The flag is put back as it is read, so the tapped icon skips just this one notification and
    // shrinks at the next.
    if (std::exchange(needChange, true)) Presenter().ShowMarked(false);
}

void GarageModelItemController::ProcessUserInput(const std::string& command, Arguments& args) {
    static const Commands<GarageModelItemController> commands{{"Click", &GarageModelItemController::OnClick}};
    commands.Run(*this, command, args);
}

void GarageModelItemController::OnClick() {
    needChange = false;
    NotificationCenter::DefaultCenter().PostNotification("SetModelItemNoraml", level);
    // Select stands for the look the tank has now, not for the marked icon. A tap on that look
    // creates no tank; it goes back if OverrideBackAction is set.
    if (!Select) {
        if (const auto stage = TankModelStage::Instance) stage->CreateTank(tankProto->Id, level, false);
    } else if (MainUIMenuManager& menus = MainUIMenuManager::Instance(); menus.OverrideBackAction) {
        menus.Back(true);
    }
}

} // namespace Client::UI::Garage
