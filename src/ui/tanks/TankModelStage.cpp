/*
 * Runs the hall's backdrop and the tank in front of it. CreateTank sets a tank on the turntable,
 * or lets it drop under a stronger gravity, which is the world's and acts on other bodies too.
 * From then on OnPhysicsStep turns the table, ends the drop, moves the demo run along and freezes
 * a tank that has come to rest.
 */
#include "ui/tanks/TankModelStage.h"

#include "data/config/ConfigManager.h"
#include "engine/core/EngineLog.h"
#include "engine/physics/Physics.h"
#include "engine/physics/Wheel.h"
#include "engine/ui/TouchInput.h"
#include "session/player/PlayerData.h"
#include "tank/GameTank.h"
#include "tank/drive/TankDriveEngineController.h"

using namespace Engine;

namespace Client::UI {

Ref<TankModelStage> TankModelStage::Instance;

namespace {

constexpr float kYaw = 18.77f;      // of the tank, towards the camera's left
constexpr float kDropHeight = 4.5f; // above the turntable
constexpr float kDropGravity = -80; // it has to look heavy
constexpr float kDropSeconds = 0.5f;
constexpr int kStepsToRest = 25;
constexpr float kRaisedCamera = 1.35f; // for a tank that drops

} // namespace

void TankModelStage::OnCreate() {
    TankStage::OnCreate();
    Instance = Ref<TankModelStage>(this);
    CameraPivot = GetObject()->ChildByName("CameraPivot");
    planeTransform->ShowBetweenSteps();
    SetStage("SnowStation");
}

void TankModelStage::OnEnable() { ChangeModelBackGround(0); }

// --- the backdrop

void TankModelStage::SetStage(std::string_view key) {
    const Ref<MainStage> made = MainStage::Create3DStage(key, GetObject());
    if (!made) return; // the present one is better than none
    if (mainStage) mainStage->DestroySelf();
    mainStage = made;
    if (mainBg) mainBg->sprite = mainStage->BackgroundBg();
}

void TankModelStage::ChangeModelBackGround(int bgId) {
    // curBgId starts at -1, so the first call from OnEnable, with 0, gets through; the same id
    // again stops here.
    if (bgId == curBgId) return;
    curBgId = bgId;
    const Ptr<Pb::PlayerExtraData>& player = PlayerData::Instance().ExtraData;
    const int wanted = bgId != 0 ? bgId : player ? player->hall_scene() : 0;
    const Ptr<ItemPrototype> hall = ConfigManager::Instance()->GetItem(wanted);
    if (!hall)
        EngineLog::Error("数值查找不到：{0}", wanted);
    else if (hall->Prefab.empty())
        EngineLog::Error("数据名称为空");
    else
        SetStage(hall->Prefab);
}

void TankModelStage::ShowMainBg(bool main) {
    if (!mainBg || !mainStage) return;
    const Ptr<Sprite>& wanted = main ? mainStage->BackgroundBg() : growthRoad;
    if (main && mainBg->sprite == wanted) return;
    mainBg->sprite = wanted;
    // The model of the stage is hidden while the road's picture is up.
    mainStage->GetObject()->SetActive(main);
}

void TankModelStage::Show(bool visible) {
    planeTransform->SetActive(visible);
    if (visible) ShowToCamera(currentTankGo);
}

void TankModelStage::HideCurrentTank() {
    if (currentTankGo) currentTankGo->SetActive(false);
}

// --- the tank

void TankModelStage::CreateTank(int tankId, int level, bool fallen) {
    planeTransform->SetActive(true);
    CameraPivot->SetLocalPosition({0, fallen ? kRaisedCamera : 0, 0});
    IsPlayTankAnimation = false;
    // A drop that is still going on from an earlier call ends here, before the next tank is
    // placed.
    RestoreGravity();

    const Ptr<TankEntity> owned = OwnedTank(tankId);
    if (IsShown(tankId, level, owned)) {
        currentTankGo->SetActive(true); // it may have been hidden for another tank that never came
        if (owned && level == -1) SetTankDecoration(owned->Decoration());
        return;
    }
    StopPlayTankAnimation();
    Replace(tankId, level, owned, Vector3(0), planeTransform->Rotation() * FromEuler({0, kYaw, 0}));
    if (!currentTankGo) return;
    PutOnTurntable();
    if (fallen) {
        GetWorld().Part<Physics>().SetGravity({0, kDropGravity, 0});
        const Vector3 place = currentTankGo->LocalPosition();
        currentTankGo->SetLocalPosition({place.x, kDropHeight, place.z});
        // A call left over from an earlier drop would cut this one short: started 0.3 s after that
        // one, it would lose its gravity after 0.2 s. A free fall of 4.5 at 80 takes about 0.34 s,
        // so 0.5 s leaves time for it.
        CancelCalls("RestoreGravity");
        CallLater("RestoreGravity", kDropSeconds, [this] { RestoreGravity(); }); // should it never touch down
    }
}

void TankModelStage::PutOnTurntable() {
    currentTankGo->SetPosition({0, GroundHeight(), 0});
    if (const auto drive = Drive()) drive->Brake();
    isMove = false;
    currentTankGo->SetParent(planeTransform);
    ShowToCamera(currentTankGo);
}

// The wheel's middle is taken in the tank's own space, so it doesn't matter where the tank stands
// now. With the floor at 0, a radius of 0.4, springs of 0.2 and the wheel's middle 0.5 above the
// tank's origin, the tank goes to 0.1. Without a floor or a wheel the height is 0.
float TankModelStage::GroundHeight() const {
    const std::optional<RayHit> floor =
        GetWorld().Part<Physics>().Ray({0, 10, 0}, -kUp, 20, Layers::Mask({"Default"}), Triggers::Ignore);
    const Ref<Wheel> wheel = currentTankGo->GetInChildren<Wheel>(true);
    if (!floor || !wheel) return 0;
    const Vector3 middle = currentTankGo->ToLocalPoint(wheel->GetObject()->ToWorldPoint(wheel->center));
    return floor->point.y + wheel->radius + wheel->suspensionDistance - middle.y;
}

Ref<Tank::TankDriveEngineController> TankModelStage::Drive() const {
    return currentTankGo ? currentTankGo->Get<Tank::TankDriveEngineController>() : nullptr;
}

void TankModelStage::StandStill() const {
    if (const auto body = currentTankGo->Get<Body>()) body->SetVelocity(Vector3(0));
    if (const auto drive = Drive()) drive->Brake();
}

void TankModelStage::OnPhysicsStep() {
    // The turntable stands still while the tank drives in, or the tank would miss its middle. The tank also
    // drives on after a CreateTank that asks for the same one.
    if (!IsPlayTankAnimation && !isMove)
        Turn(GetWorld().Part<TouchInput>().Axis("THorizontal"), kPhysicsStep);
    // The steps below use the tank without asking again. EndDrop comes before Rest, which counts
    // no step while gravity is changed.
    if (!currentTankGo) return;
    EndDrop();
    if (isMove) DriveIn();
    Rest();
}

// Stops a tank that hardly moves: its springs never rest completely, and the picture would be redrawn for
// ever.
void TankModelStage::Rest() {
    const auto body = currentTankGo->Get<Body>();
    if (!body || body->IsKinematic()) return;
    const bool isStill = !IsPlayTankAnimation && !IsGravityChanged() &&
                         glm::length(body->Velocity()) < 0.002f && body->IsRunning();
    // One step of movement starts the count anew, so it takes 25 still steps in a row.
    stillSteps = isStill ? stillSteps + 1 : 0;
    if (stillSteps == kStepsToRest) body->SetKinematic(true);
}

void TankModelStage::EndDrop() const {
    if (!IsGravityChanged() || currentTankGo->LocalPosition().y > 0) return;
    RestoreGravity();
    // After a free fall of 4.5 the tank moves at about 27 a second, which normal gravity wouldn't
    // take away.
    StandStill();
}

} // namespace Client::UI
