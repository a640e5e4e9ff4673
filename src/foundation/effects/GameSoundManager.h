#pragma once

#include <string>

#include "engine/sound/Sounds.h"

namespace Client {

// The music and the volumes of the game. Main thread only.
class GameSoundManager {
public:
    static GameSoundManager& Instance();

    // Volumes go from 0 to 1.
    void SetBgmVolume(float volume);
    // Voices get half of it.
    void SetEffectVolume(float volume);
    float GetEffectVolume() const;

    // Does nothing if this playlist is on already.
    void SwitchBGM(const std::string& playlist, float fadeSeconds);

private:
    static Engine::Sounds& GetSounds();
};

} // namespace Client
