#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "battle/projectiles/ProjectileBase.h"
#include "foundation/effects/FXAttribute.h"

// Marks the texts of projectile templates that name an effect.
class ProjectileFXAttribute : public FXAttribute {
    using FXAttribute::FXAttribute;
};

namespace Client::Battle {

// A shell. It falls as everything does and shows where it struck: on the ground at once, on a tank when the
// battle server has said what the hit did, or has said nothing for a moment.
class Bullet_Control_CS : public ProjectileBase {
public:
    void Launch() override;
    void OnHitTank(NotificationArgs& args) override;
    void Detecting() override;
    void Despawn() override;
    void HideMesh() override;
    void PlayHitGroundFX() override;
    // The time counts from now on and replaces an earlier one.
    void WaitForDespawn(float seconds) override;
    virtual void ShowMesh();

    void Initialize();                          // takes off along its nose
    void PlayHitTankFX(std::int32_t breakdown); // a Pb::BreakdownType
    void PlayJumpFX();
    void ResetTrailRender();

protected:
    void OnPhysicsStep() override;
    void OnDestroy() override;

    virtual float Gravity() const;

private:
    // Keeps the effect in the slot for as long as the same one is wanted.
    void CheckReplaceFX(Engine::Ref<ParticleFX>& slot, const std::string& initial, std::string& current,
                        const std::string& replacement, bool replace);

    Engine::Ref<ParticleFX> explosionObject, jumpFXObject, hitGroundFXObject;
    std::int64_t despawnTimeKey = 0;
    std::optional<std::int32_t> earlyAnswer; // the server's, which came before the hit
    std::string currentTankHitFxName, currentHitGroundFxName;
};

} // namespace Client::Battle

using Client::Battle::Bullet_Control_CS;
