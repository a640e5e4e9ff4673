/*
 * Links the decoration panel of a tank's screen to the rest of the client. Taps on the strip and
 * the news of a changed decoration come in as notifications, while the presenter's buttons come in
 * as commands. A tap opens the details and tries the decoration on the tank on the stage;
 * equipping is a separate step through the service. RefreshDecorationItems has to run before a
 * decoration can be equipped, because the request names the tank stored there.
 */
#include "ui/hall/garage/GarageInfoDecorateController.h"

#include "session/service/ServiceUtil.h"
#include "ui/hall/garage/GarageInfoController.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/tanks/TankModelStage.h"

namespace Client::UI::Garage {

void GarageInfoDecorateController::Initialize() {
    NotificationCenter& events = NotificationCenter::DefaultCenter();
    events.AddObserver(this, "OnClickDecorationItemIcon",
                       &GarageInfoDecorateController::OnClickDecorationItemIcon);
    events.AddObserver(this, "OnDecorationEquiped", &GarageInfoDecorateController::OnDecorationEquiped);
}

void GarageInfoDecorateController::ProcessUserInput(const std::string& command, Arguments& args) {
    static const Commands<GarageInfoDecorateController> commands{
        {"GetDecoration", &GarageInfoDecorateController::GetDecoration},
        {"EquipDecoration", &GarageInfoDecorateController::EquipDecoration}};
    commands.Run(*this, command, args);
}

void GarageInfoDecorateController::RefreshDecorationItems(const Ptr<TankEntity>& tank) {
    currentTankEntity = tank;
    Presenter().RefreshDecorationItems(tank);
}

void GarageInfoDecorateController::GetDecoration(OriginType origin, std::int32_t value) {
    ClientUtil::ChangeToOriginTypeUI(origin, value);
}

void GarageInfoDecorateController::EquipDecoration(std::int32_t id) {
    Assets::Scripts::Service::ServiceUtil::EquipDecoration(id, currentTankEntity->PrototypeId());
}

void GarageInfoDecorateController::OnClickDecorationItemIcon(NotificationArgs& args) {
    if (garageInfoPresenter->IsCrewShown()) return; // the crew covers the decorations, or is about to
    const auto& decoration = args.at(0).As<Ptr<DecorationPrototype>>();
    Presenter().ShowDetail(decoration);
    // A null decoration is the tank's own look: no group is compared, and the rows go back to
    // normal.
    if (decoration) {
        ShowChangedGroup(decoration);
    } else {
        garageInfoCtr->SetAllListNormal();
        garageInfoCtr->isShowNext = false;
    }
    garageInfoPresenter->CloseAllTip();
    // Reads the presenter's selection, so it has to come after ShowDetail, which sets it.
    TryOn();
}

void GarageInfoDecorateController::TryOn() {
    if (const auto stage = TankModelStage::Instance) stage->SetTankDecoration(Presenter().SelectedId());
}

// Makes the first group whose value the decoration changes the current type. If the first pair is
// equal and the second differs, currentType becomes the second group's TypeName; if no pair
// differs, it stays as it was.
void GarageInfoDecorateController::ShowChangedGroup(const Ptr<DecorationPrototype>& decoration) {
    const GarageSheet worn = garageInfoCtr->GetDecorationGarageInfo(decoration);
    const GarageSheet& shown = garageInfoCtr->GetShowGarageInfo();
    for (std::size_t i = 0; i < std::min(worn.size(), shown.size()); ++i)
        if (worn[i].KeyValue != shown[i].KeyValue) {
            garageInfoCtr->currentType = worn[i].TypeName;
            return;
        }
}

} // namespace Client::UI::Garage
