/*
 * Drives the particle systems below its object as one effect. The list of systems is gathered at
 * the first use and shared by the methods that loop over it.
 */
#include "foundation/effects/ParticleFX.h"

#include "engine/scene/Object.h"
#include "foundation/effects/BattlePlaySound.h"

using Engine::Ref;

const std::vector<Ref<Engine::ParticleSystem>>& ParticleFX::Particles() {
    // Systems added once the list is filled are not picked up; an empty result is searched for
    // again at the next call.
    if (particles.empty()) particles = GetObject()->GetAllInChildren<Engine::ParticleSystem>(true);
    return particles;
}

void ParticleFX::Play() {
    SetParticleSystemActive(GetObject(), true);
    const Ref<BattlePlaySound> sound = Get<BattlePlaySound>();
    // A sound with another trigger is left alone, or one with OnEnable could start twice when the
    // object is switched on.
    if (sound && sound->GetTrigger() == BattlePlaySound::Trigger::OnFXPlay) sound->PlayBattleSound(volume);
}

void ParticleFX::Stop() {
    if (hideWhenStopPlay)
        Hide();
    else
        SetParticleSystemActive(GetObject(), false);
}

void ParticleFX::Hide() { GetObject()->SetActive(false); }

void ParticleFX::SetColor(const Engine::Color& color) {
    for (const auto& system : Particles())
        system->startColor = color;
}

void ParticleFX::SetShare(float share) {
    for (const auto& system : Particles())
        system->share = share;
}

void ParticleFX::SetParticleSystemActive(const Ref<Engine::Object>& object, bool active) {
    if (!object) return;
    if (active) object->SetActive(true);
    for (const auto& system : Particles())
        active ? system->Play() : system->Stop();
}
