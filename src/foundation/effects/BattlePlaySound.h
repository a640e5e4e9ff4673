#pragma once

#include <cstdint>

#include "engine/scene/Component.h"

// Plays a sound of the battle where its object is.
class BattlePlaySound : public Engine::Component {
public:
    enum class Trigger : std::int32_t { OnAwake, OnEnable, OnDisable, Manual, OnFXPlay };

    Trigger GetTrigger() const { return trigger; }
    // The sound's bus multiplies the volume by the effect volume of the settings.
    void PlayBattleSound(float volumeFactor);

protected:
    void OnCreate() override { PlayOn(Trigger::OnAwake); }
    void OnEnable() override { PlayOn(Trigger::OnEnable); }
    void OnDisable() override { PlayOn(Trigger::OnDisable); }

private:
    void PlayOn(Trigger event) {
        if (trigger == event) PlayBattleSound(1);
    }

    std::int32_t audioClip = 0; // its number in the sound banks
    float delay = 0;            // seconds
    Trigger trigger = Trigger::OnEnable;
};
