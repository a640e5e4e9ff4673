#include "battle/objects/GameSummonBunker.h"

#include <algorithm>

#include "engine/physics/Physics.h"

namespace Client::Battle {

// Whoever stands where it is dug would hang on its roof, with his tracks in the air: first he may leave.
void GameSummonBunker::Initialize() {
    GameSummon::Initialize();
    PhysicsCollider()->SetEnabled(false);
    CallRepeatedly("Close", 0, 0.2f, [this] { Close(); }, Engine::WhenInactive::Rest);
}

void GameSummonBunker::Close() {
    constexpr float kInside = 1.6f; // from its middle; who reaches in less far is pushed out
    const auto near = GetWorld().Part<Engine::Physics>().InBall(
        PhysicsCollider()->GetObject()->Position(), kInside, Engine::Layers::Mask({"VehiclePhysics"}),
        Engine::Triggers::Ignore);
    const bool isOccupied = std::ranges::any_of(near, [](const Engine::Ref<Engine::Collider>& each) {
        const auto tank = each->GetObject()->Root()->Get<GameTank>();
        return tank && !tank->IsSummonGameObject();
    });
    if (isOccupied && !IsWreck) return;
    CancelCalls("Close");
    PhysicsCollider()->SetEnabled(!IsWreck); // one drives over its ruins
}

} // namespace Client::Battle
