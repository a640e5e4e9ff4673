/*
 * Swaps a bunker's whole model for its ruin when it is destroyed, lets the ruin lie for four
 * seconds without its collider, then restores the whole model and switches the object off.
 */
#include "tank/effects/SummonBunkerFXController.h"

#include "engine/physics/BoxCollider.h"
#include "tank/GameTank.h"

using namespace Engine;

namespace Client::Tank {

void SummonBunkerFXController::OnEnable() {
    SummonFXController::OnEnable();
    ShowBroken(false);
}

void SummonBunkerFXController::ShowBroken(bool broken) {
    const Ref<Object> bunker = Tank()->GetObject();
    if (const auto whole = bunker->ChildByName("MeshNormal")) SetPartThere(*whole, !broken);
    if (const auto ruin = bunker->ChildByName("MeshBroken")) SetPartThere(*ruin, broken);
    if (const auto solid = bunker->ChildByName("PhysicsCollider"))
        solid->Get<Collider>()->SetEnabled(!broken);
}

void SummonBunkerFXController::OnTankBoom(std::int32_t /*reason*/) {
    ShowBroken(true);
    // A second explosion starts the four seconds anew, instead of leaving an earlier call to
    // remove the ruin too soon.
    CancelCalls("Hide");
    CallLater("Hide", 4, [this] { Hide(); });
    if (!boomFX) boomFX = CreateAt("boom", BommFXName);
    if (boomFX) boomFX->Play();
}

void SummonBunkerFXController::Hide() {
    ShowBroken(false);
    Tank()->GetObject()->SetActive(false);
}

} // namespace Client::Tank
