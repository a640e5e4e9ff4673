#pragma once

#include <cstdint>

#include "data/inventory/TankEntity.h"
#include "engine/core/Math.h"
#include "engine/scene/Object.h"

namespace Client::UI {

// What the stages of the menus have in common: one tank on a plane that the player turns.
class TankStage : public Engine::Component {
public:
    // 0 for the tank's own look. Does nothing without a tank.
    void SetTankDecoration(std::int32_t decorationId);
    std::int32_t CurrentTankId() const { return currentTankId; } // -1 once it was cleared

    // Puts a model on the layer of the menus' tanks.
    static void ChangeTankLayers(const Engine::Ref<Engine::Object>& model);
    // Puts the model on that layer, and shows it in its finest detail, however far away it stands.
    static void ShowToCamera(const Engine::Ref<Engine::Object>& model);

protected:
    void OnCreate() override;
    void OnDisable() override { RestoreGravity(); }
    void OnDestroy() override { RestoreGravity(); }

    // A tank that falls onto its stage does so under a gravity of its own.
    void RestoreGravity() const;
    bool IsGravityChanged() const;

    // The player's own record of a tank; none when he has no such tank.
    static Ptr<TankEntity> OwnedTank(std::int32_t tankId);
    // A level of -1 is that of the owned tank, or 1.
    bool IsShown(std::int32_t tankId, std::int32_t level, const Ptr<TankEntity>& owned) const;
    // Removes the tank that stands there and makes the new one, which isn't on the plane yet. -1 makes none.
    void Replace(std::int32_t tankId, std::int32_t level, const Ptr<TankEntity>& owned,
                 const Engine::Vector3& position, const Engine::Quaternion& rotation);
    void Turn(float way, float seconds) const;

    Engine::Ref<Engine::Object> planeTransform; // the child "Plane"
    float touchSensitive = 0.3f;                // degrees for a unit of the finger's way
    Engine::Ref<Engine::Object> currentTankGo;
    std::int32_t currentTankId = 0;
    std::int32_t currentTankLevel = 0;
    Ptr<TankPrototype> tankProto;
};

} // namespace Client::UI
