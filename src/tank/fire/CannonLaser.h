#pragma once

#include "engine/draw/ParticleSystem.h"
#include "engine/scene/Component.h"
#include "foundation/effects/ParticleFX.h"

namespace Client::Tank {

class LauncherBase;

// The beam of a boss, from its muzzle to whatever the barrel points at. Sits beside the launcher.
class CannonLaser : public Engine::Component {
public:
    void Show(bool flag);

protected:
    void OnCreate() override;
    void OnFrame() override;

private:
    Engine::Ref<ParticleFX> fx;
    Engine::Ref<LauncherBase> cannon;
    Engine::Ref<Engine::ParticleSystem> pRenderer; // the beam itself
    bool show = false;
};

} // namespace Client::Tank

using Client::Tank::CannonLaser;
