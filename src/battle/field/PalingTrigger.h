#pragma once

#include "battle/NotYet.h"
#include "engine/core/Math.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/scene/Component.h"
#include "engine/scene/Object.h"

namespace Client::Battle {

// A fence that breaks.
class PalingTrigger : public Engine::Component {
public:
    void PlayDestroyedAnimation(const Engine::Vector3&) { NotYet("PalingTrigger.PlayDestroyedAnimation"); }

    Engine::Ref<Engine::Object> ObjNoraml, ObjDestroy;
    Engine::Ref<Engine::ParticleSystem> ParticleTra;
};

} // namespace Client::Battle

using Client::Battle::PalingTrigger;
