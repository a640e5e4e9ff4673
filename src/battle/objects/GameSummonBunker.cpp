#include "battle/objects/GameSummonBunker.h"

#include <algorithm>

#include "engine/physics/Physics.h"

namespace Client::Battle {

// A tank that stands in the bunker's place would hang on its roof with its tracks in the air. So the bunker
// becomes solid only when that tank has left.
void GameSummonBunker::Initialize() {
    GameSummon::Initialize();
    PhysicsCollider()->SetEnabled(false);
    CallRepeatedly("Close", 0, 0.2f, [this] { Close(); }, Engine::WhenInactive::Rest);
}

void GameSummonBunker::Close() {
    // Metres from the bunker's middle. A tank that reaches in less far is pushed out.
    constexpr float kInside = 1.6f;
    const auto near = GetWorld().Part<Engine::Physics>().InBall(
        PhysicsCollider()->GetObject()->Position(), kInside, Engine::Layers::Mask({"VehiclePhysics"}),
        Engine::Triggers::Ignore);
    const bool isOccupied = std::ranges::any_of(near, [](const Engine::Ref<Engine::Collider>& each) {
        const auto tank = each->GetObject()->Root()->Get<GameTank>();
        return tank && !tank->IsSummonGameObject();
    });
    if (isOccupied && !IsWreck) return;
    CancelCalls("Close");
    PhysicsCollider()->SetEnabled(!IsWreck); // tanks drive over its ruins
}

} // namespace Client::Battle
