/*
 * Passes the game's music and volume settings on to the sounds of the current world. The manager
 * stores nothing itself: each call fetches the sounds anew, and the volumes are kept there.
 */
#include "foundation/effects/GameSoundManager.h"

#include "engine/scene/World.h"

namespace Client {

GameSoundManager& GameSoundManager::Instance() {
    static GameSoundManager instance;
    return instance;
}

Engine::Sounds& GameSoundManager::GetSounds() { return Engine::World::Current().Part<Engine::Sounds>(); }

void GameSoundManager::SetBgmVolume(float volume) { GetSounds().Music("Bgm").SetVolume(volume); }

void GameSoundManager::SetEffectVolume(float volume) {
    for (const char* bus : {"Ui", "Battle", "SystemTutorialVoice"})
        GetSounds().SetBusVolume(bus, volume);
    // A setting of 0.8 gives these two buses 0.4.
    for (const char* bus : {"BattleVoice", "FemaleBattleVoice"})
        GetSounds().SetBusVolume(bus, volume / 2);
}

// Read from a bus that gets the setting undivided; a voice bus would give half of it.
float GameSoundManager::GetEffectVolume() const { return GetSounds().BusVolume("Battle"); }

void GameSoundManager::SwitchBGM(const std::string& playlist, float fadeSeconds) {
    Engine::MusicPlayer& music = GetSounds().Music("Bgm");
    if (music.Playlist() != playlist) music.Switch(playlist, fadeSeconds);
}

} // namespace Client
