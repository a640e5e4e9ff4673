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
    const auto show = [&](std::string_view name, bool shown) {
        if (const auto part = bunker->ChildByName(name)) part->Get<MeshRenderer>()->SetEnabled(shown);
    };
    show("MeshNormal", !broken);
    show("MeshBroken", broken);
    if (const auto solid = bunker->ChildByName("PhysicsCollider"))
        solid->Get<Collider>()->SetEnabled(!broken);
}

void SummonBunkerFXController::OnTankBoom(std::int32_t /*reason*/) {
    ShowBroken(true);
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
