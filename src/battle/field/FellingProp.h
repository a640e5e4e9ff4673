#pragma once

#include "engine/core/Math.h"
#include "engine/physics/Contact.h"
#include "engine/scene/Object.h"
#include "foundation/effects/ParticleFX.h"

namespace Client::Battle {

// Something that tanks and shells can bring down, once. Every client shows that by itself; it has no effect
// on the battle.
class FellingProp : public Engine::Component, public Engine::TriggerListener {
public:
    void HideFX();

    void OnTriggerEnter(Engine::Ref<Engine::Collider> other) override;
    void OnTriggerExit(Engine::Ref<Engine::Collider> /*other*/) override {}

protected:
    void OnCreate() override { HideFX(); }

    virtual void Hit(const Engine::Object& tank) = 0; // the tank's "PhysicsCollider"

    Engine::Vector3 AwayFrom(const Engine::Vector3& place) const; // level
    void PlayFX();                                                // for 5 seconds
    void DisableColliders();

    Engine::Ref<ParticleFX> ParticleTra;
    bool CanRotate = false; // it falls
    Engine::Vector3 targetDir{0};
};

} // namespace Client::Battle
