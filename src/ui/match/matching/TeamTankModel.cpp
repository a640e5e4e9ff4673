/*
 * Puts tank models on the stands in tankParent and turns them as the player drags. CreateTank
 * records a request in tankMatches and starts loading; OnLoadTankSuccess later checks that the
 * request is still listed before it places the model. DestroyAllTankPlane empties that list, which
 * is also how loads still under way are called off. The camera starts hidden and is announced to
 * the camera stack by notification.
 */
#include "ui/match/matching/TeamTankModel.h"

#include <algorithm>

#include "data/config/ConfigManager.h"
#include "engine/physics/Body.h"
#include "engine/physics/Physics.h"
#include "engine/scene/World.h"
#include "foundation/events/NotificationCenter.h"
#include "tank/effects/TankFXController.h"
#include "tank/model/TankModelBuilder.h"
#include "ui/tanks/TankStage.h"

using Engine::Object;
using Engine::Ref;
using Engine::Vector3;

namespace Client::UI::Match {

Ref<TeamTankModel> TeamTankModel::Instance;

void TeamTankModel::OnCreate() {
    Instance = Ref<TeamTankModel>(this);
    ShowCamera(false);
}

void TeamTankModel::OnDestroy() {
    NotificationCenter::DefaultCenter().PostNotification("RemoveCameraFromStack", camera3d);
}

void TeamTankModel::SetCameraStack() {
    NotificationCenter::DefaultCenter().PostNotification("AddCameraInStack", camera3d);
}

void TeamTankModel::ShowCamera(bool on) { cameraPointObj->SetActive(on); }

Ref<Object> TeamTankModel::Stand(std::int32_t index) const {
    // A negative index turns into a huge unsigned number, so the one comparison rejects both -1
    // and anything past the last stand.
    const auto number = static_cast<std::size_t>(index);
    return number < tankParent.size() ? tankParent[number] : nullptr;
}

void TeamTankModel::DestroyAllTankPlane() {
    for (const Ptr<TankMatchData>& data : tankMatches)
        if (data->tankObj) data->tankObj->Destroy();
    tankMatches.clear();
}

void TeamTankModel::CreateTank(std::int32_t tankId, std::int32_t level, std::int32_t index,
                               std::int32_t decoration) {
    const Ref<Object> stand = Stand(index);
    if (!stand) return;
    // A tank that was falling onto the hall's stage may have left its stronger gravity.
    GetWorld().Part<Engine::Physics>().SetGravity(Engine::kNormalGravity);
    const auto data = MakePtr<TankMatchData>();
    data->index = index;
    data->level = level;
    data->tankId = tankId;
    data->decoration = decoration;
    // Listed before the loading starts, because the callback looks for it here. A tankId of -1
    // gets an entry too, but no model.
    tankMatches.push_back(data);
    const Ptr<TankPrototype> tank = tankId == -1 ? nullptr : ConfigManager::Instance()->GetTank(tankId);
    if (!tank) return;
    TankModelBuilder::CreateAsynchronousTankModel(
        *this, tank->Keyname, tank->NearestSubTank(level), stand->Position(), stand->Rotation(),
        [this, data](const Ref<Object>& model) { OnLoadTankSuccess(data, model); });
}

void TeamTankModel::OnLoadTankSuccess(const Ptr<TankMatchData>& data, const Ref<Object>& model) {
    if (!model) return;
    // Compares pointers, not contents: a new request for the same tank on the same stand doesn't
    // revive an old one.
    if (std::ranges::find(tankMatches, data) == tankMatches.end()) {
        model->Destroy(); // the stands were cleared while it loaded
        return;
    }
    // A kinematic body isn't moved by gravity, so the tank stays where the stand puts it.
    if (const Ref<Engine::Body> body = model->Get<Engine::Body>()) body->SetKinematic(true);
    data->tankObj = model;
    SetTankDecoration(*data);
    const Ref<Object> stand = Stand(data->index);
    model->SetParent(stand);
    TankStage::ShowToCamera(model);
    // The stand carries the reduction to 0.65 and the model is set back to 1 beneath it, so the
    // two don't multiply into something else.
    stand->SetLocalScale(Vector3(0.65f));
    model->SetLocalScale(Vector3(1));
}

void TeamTankModel::SetTankDecoration(const TankMatchData& data) {
    const auto looks = data.tankObj ? data.tankObj->GetInChildren<Tank::TankFXController>(true) : nullptr;
    if (!looks) return;
    // Zero means that no decoration was chosen; the tank then wears its default one.
    if (data.decoration != 0)
        looks->SetDecoration(ConfigManager::Instance()->GetItem(data.decoration));
    else
        looks->SeGeneraltDecoration(ConfigManager::Instance()->GetTank(data.tankId)->DefaultDecoration);
}

void TeamTankModel::SetPlaneTransformAngle(float dragged, std::int32_t index) {
    const Ref<Object> stand = Stand(index);
    if (!stand) return;
    const float yaw = stand->LocalEuler().y;
    // The share of the way to turn in this frame, at most all of it. At 60 frames a second it is a
    // third: a drag of 30 aims 9 degrees away, and the stand turns by 3.
    const float step = std::min(GetWorld().FrameSeconds() * 20, 1.0f);
    TurnPlane(index, Engine::Lerp(yaw, yaw - touchSensitive * dragged, step));
}

void TeamTankModel::TurnPlane(std::int32_t index, float yaw) {
    const Ref<Object> stand = Stand(index);
    if (!stand) return;
    Vector3 angles = stand->LocalEuler();
    angles.y = yaw;
    stand->SetLocalEuler(angles);
}

} // namespace Client::UI::Match
