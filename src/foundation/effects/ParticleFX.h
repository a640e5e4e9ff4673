#pragma once

#include <vector>

#include "engine/core/Math.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/scene/Component.h"

// On the root of every effect: plays and tints all its particle systems together.
class ParticleFX : public Engine::Component {
public:
    // Plays from the start, with the effect's sound.
    void Play();
    // Makes no new particles, and lets the others end. Effects with hideWhenStopPlay disappear at once.
    void Stop();
    void Hide();
    void SetColor(const Engine::Color& color);
    void SetShare(float share); // scales the effect, from the next particle on
    void SetVolume(float value) { volume = value; }
    // Plays the effect, or only stops its particles. None changes nothing.
    void SetParticleSystemActive(const Engine::Ref<Engine::Object>& object, bool active);

private:
    const std::vector<Engine::Ref<Engine::ParticleSystem>>& Particles();

    std::vector<Engine::Ref<Engine::ParticleSystem>> particles;
    bool hideWhenStopPlay = false;
    float volume = 1; // of its sound
};
