/*
 * Plays looping sounds and keeps the stopped ones for later. Play takes an idle sound of the same
 * name or grabs a new one, and ReleaseSound moves it back to the idle list, so a sound is in one
 * list at a time.
 */
#include "ui/player/setting/UISoundManager.h"

#include <algorithm>

#include "engine/sound/Sounds.h"

namespace UISound {

Ptr<Engine::Sound> UISoundManager::Play(std::string_view name) {
    Ptr<Engine::Sound> sound;
    const auto idle =
        std::ranges::find_if(soundList, [&](const auto& one) { return one->Clip().name == name; });
    if (idle == soundList.end()) {
        sound = world->Part<Engine::Sounds>().Grab(name);
        if (!sound) return nullptr;
        sound->SetLoop(true);
    } else {
        // Taken out before the erase, which destroys the list's own pointer.
        sound = *idle;
        soundList.erase(idle);
    }
    sound->Play();
    activeSoundList.push_back(sound);
    return sound;
}

bool UISoundManager::ReleaseSound(const Ptr<Engine::Sound>& sound) {
    // The erase also decides the answer: a second release finds nothing, and so can't put the
    // sound into the idle list twice.
    if (std::erase(activeSoundList, sound) == 0) return false;
    sound->Stop();
    soundList.push_back(sound);
    return true;
}

} // namespace UISound
