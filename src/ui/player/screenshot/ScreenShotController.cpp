/*
 * Shows one tank model at a time and writes pictures of it to disk. Initialize starts a routine
 * that copies the database, loads the configuration, adds a row for each tank that passes the type
 * filter and puts the first main tank on the stage. From then on two notifications drive it: one
 * replaces the model held in tankObject, the other paints it. Taking a picture is separate and
 * static: it renders what the main camera sees in the tank layers, whichever model that is.
 */
#include "ui/player/screenshot/ScreenShotController.h"

#include <algorithm>
#include <filesystem>

#include "data/config/ConfigManager.h"
#include "data/db/DB.h"
#include "engine/core/Files.h"
#include "engine/core/Format.h"
#include "engine/draw/Camera.h"
#include "engine/physics/Body.h"
#include "engine/physics/Layers.h"
#include "foundation/logging/EngineLogger.h"
#include "foundation/logging/Log.h"
#include "foundation/timing/Date.h"
#include "tank/effects/TankFXController.h"
#include "tank/model/TankModelBuilder.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/tanks/TankStage.h"

using namespace Engine;

namespace Client::UI::ScreenShot {

void ScreenShotController::OnCreate() {
    PanelController::OnCreate();
    NotificationCenter& events = NotificationCenter::DefaultCenter();
    events.AddObserver(this, "CreateModelTank", &ScreenShotController::CreateModelTank);
    events.AddObserver(this, "SetModelTankDecoration", &ScreenShotController::SetModelTankDecoration);
}

void ScreenShotController::OnDestroy() {
    PanelController::OnDestroy();
    DB::ReleaseAllDb();
}

void ScreenShotController::Initialize() {
    // The logger is set before the routine starts, so that loading can already log.
    Log::Initialize(&EngineLogger::CreateLogger);
    StartRoutine(Start());
}

Routine ScreenShotController::Start() {
    // The copy is awaited, so the configuration is set up only after it has ended.
    co_await DB::CopyDBFile();
    ConfigManager::Init();
    const auto& tanks = ConfigManager::Instance()->ItemConfigMgr->Tanks;
    for (const Ptr<TankPrototype>& tank : tanks) {
        const TankType type = tank->Type();
        if (type != TankType::Builder && type != TankType::Helicopter && !ClientUtil::IsSummonType(type))
            Presenter().AddRow(tank);
    }
    // Searches all tanks, not just those with a row. Without a main tank the stage stays empty
    // until a notification asks for a tank.
    const auto first =
        std::ranges::find(tanks, TankType::MainTank, [](const auto& tank) { return tank->Type(); });
    if (first != tanks.end()) ShowTank(*first, 0);
}

// --- the model

void ScreenShotController::ShowTank(const Ptr<TankPrototype>& tank, std::int32_t index) {
    // The old model goes first, so two never stand on the stage together. If the new one can't be
    // built, tankObject is empty and the next decoration request tries again.
    if (tankObject) tankObject->Destroy();
    tankPrototype = tank;
    // Indexes count from 0, GetSubTank from 1: index 0 asks for 1, index 4 for 5.
    tankObject = TankModelBuilder::CreateTankModel(tank->Keyname, *tank->GetSubTank(index + 1), Vector3(0),
                                                   kNoRotation);
    if (!tankObject) return;
    if (const auto body = tankObject->Get<Body>()) body->SetKinematic(true); // nothing carries it here
    TankStage::ShowToCamera(tankObject);
}

void ScreenShotController::CreateModelTank(NotificationArgs& args) {
    ShowTank(args.at(0).As<Ptr<TankPrototype>>(), args.at(1).As<std::int32_t>());
}

void ScreenShotController::SetModelTankDecoration(NotificationArgs& args) {
    const auto& tank = args.at(0).As<Ptr<TankPrototype>>();
    // Paint for another tank than the one shown brings that tank up at its first level. For the
    // same tank the level on the stage is kept.
    if (!tankObject || tankPrototype != tank) ShowTank(tank, 0);
    const std::int32_t id = args.at(1).As<std::int32_t>();
    // Id 0 means no decoration; the paint then stays as it is.
    const Ptr<ItemPrototype> decoration = id != 0 ? ConfigManager::Instance()->GetItem(id) : nullptr;
    const auto looks = tankObject ? tankObject->GetInChildren<Tank::TankFXController>(true) : nullptr;
    if (decoration && looks) looks->SetDecoration(decoration);
}

// --- the picture

void ScreenShotController::SnapShot(Component& host) { host.StartRoutine(TakePicture()); }

Routine ScreenShotController::TakePicture() {
    const Ref<Camera> camera = Camera::Main();
    if (!camera) co_return;
    // Leaves only the tanks in view, so that the ground and other objects don't get into the
    // picture.
    camera->layerMask = Layers::Mask({"Tank", "PlayerTank"});
    co_await EndOfFrame();
    Texture picture(width, height);
    camera->Render(picture);
    const DateTime now = Date::LocalNow();
    std::filesystem::create_directories(folderBaseName);
    // The numbers aren't padded: a picture at 09:05:07 is named "9-5-7 shot.png".
    Files::Write(Format("{0}/{1}-{2}-{3} shot.png", folderBaseName, now.Hour(), now.Minute(), now.Second()),
                 picture.ToPng());
    // Sets a fixed list, not the mask from before the picture. A layer that must be visible
    // afterwards has to be named here.
    camera->layerMask = Layers::Mask({"Tank", "PlayerTank", "Default", "Terrain"});
}

} // namespace Client::UI::ScreenShot
