/*
 * Keeps one tank model on a plane, with its level, its look and its turn. A stage asks IsShown
 * first, calls Replace for a different tank and then hands the model to ShowToCamera. Gravity
 * belongs to the whole world, so it is put back when a stage is disabled or destroyed.
 */
#include "ui/tanks/TankStage.h"

#include <algorithm>

#include "data/config/ConfigManager.h"
#include "data/inventory/ItemEntityData.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/physics/Physics.h"
#include "session/player/PlayerData.h"
#include "tank/effects/TankFXController.h"
#include "tank/hits/TankArmor.h"
#include "tank/model/TankModelBuilder.h"

using namespace Engine;

namespace Client::UI {

void TankStage::OnCreate() { planeTransform = GetObject()->ChildByName("Plane"); }

// --- gravity

void TankStage::RestoreGravity() const {
    if (IsGravityChanged()) GetWorld().Part<Physics>().SetGravity(kNormalGravity);
}

bool TankStage::IsGravityChanged() const { return GetWorld().Part<Physics>().Gravity() != kNormalGravity; }

// --- the tank

Ptr<TankEntity> TankStage::OwnedTank(std::int32_t tankId) {
    const Ptr<ItemEntityData>& items = PlayerData::Instance().ItemEntities;
    return items ? items->GetTank(tankId) : nullptr;
}

bool TankStage::IsShown(std::int32_t tankId, std::int32_t level, const Ptr<TankEntity>& owned) const {
    // A level of -1 for an owned tank of level 7 is compared as 7, the level that Replace stores
    // for it.
    if (owned && level == -1) level = owned->Level();
    return currentTankGo && tankId == currentTankId && level == currentTankLevel;
}

void TankStage::Replace(std::int32_t tankId, std::int32_t level, const Ptr<TankEntity>& owned,
                        const Vector3& position, const Quaternion& rotation) {
    if (currentTankGo) currentTankGo->Destroy();
    currentTankGo = nullptr;
    currentTankId = tankId;
    if (tankId == -1) return;
    tankProto = ConfigManager::Instance()->GetItem(tankId).As<TankPrototype>();
    const bool asOwned = owned && level == -1;
    // A tank that isn't owned gets at least level 1: -1 and 0 both become 1.
    currentTankLevel = asOwned ? owned->Level() : std::max(level, 1);
    currentTankGo = TankModelBuilder::CreateTank(tankId, currentTankLevel, asOwned ? owned->Decoration() : 0,
                                                 position, rotation);
}

void TankStage::SetTankDecoration(std::int32_t decorationId) {
    const auto looks = currentTankGo ? currentTankGo->GetInChildren<Tank::TankFXController>(true) : nullptr;
    if (!looks) return;
    const Ptr<ItemPrototype> decoration =
        decorationId != 0 ? ConfigManager::Instance()->GetItem(decorationId) : nullptr;
    // An id without a record is treated like 0: the tank gets its type's default look. tankProto
    // was set by the same Replace that made the model.
    if (decoration)
        looks->SetDecoration(decoration);
    else
        looks->SeGeneraltDecoration(tankProto->DefaultDecoration);
}

void TankStage::ChangeTankLayers(const Ref<Object>& model) {
    for (const Ref<MeshRenderer>& mesh : model->GetAllInChildren<MeshRenderer>(true)) {
        if (!mesh->IsEnabled() || mesh->Get<Tank::TankArmor>()) continue;
        mesh->GetObject()->SetLayer(Layers::Number("PlayerTank"));
        mesh->dynamicOcclusion = false;
    }
}

void TankStage::ShowToCamera(const Ref<Object>& model) {
    if (!model) return;
    ChangeTankLayers(model);
    if (const auto looks = model->GetInChildren<Tank::TankFXController>(true)) looks->ForceLOD0();
}

void TankStage::Turn(float way, float seconds) const {
    if (way == 0 || !planeTransform) return;
    Vector3 angles = planeTransform->LocalEuler();
    // At 0.02 s the factor is 0.4: a way of 10 asks for 3 degrees and gets 1.2. From 0.05 s on the
    // factor stays at 1, so a slow frame can't turn the plane past the angle asked for.
    angles.y = Lerp(angles.y, angles.y - way * touchSensitive, std::min(seconds * 20, 1.0f));
    planeTransform->SetLocalEuler(angles);
}

} // namespace Client::UI
