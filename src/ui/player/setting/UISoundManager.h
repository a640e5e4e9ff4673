#pragma once

#include <string_view>
#include <vector>

#include "engine/core/Ptr.h"
#include "engine/scene/World.h"
#include "engine/sound/Sound.h"

namespace UISound {

// Looping sounds of the interface, which are used again after their release.
class UISoundManager : public Engine::WorldPart {
public:
    explicit UISoundManager(Engine::World& world) : world(&world) {}
    static UISoundManager& Instance() { return Engine::World::Current().Part<UISoundManager>(); }

    // Plays until it is released. None when no bank has the sound.
    Ptr<Engine::Sound> Play(std::string_view name);
    // False for a sound that wasn't played here, or was released already.
    bool ReleaseSound(const Ptr<Engine::Sound>& sound);

private:
    Engine::World* world;
    std::vector<Ptr<Engine::Sound>> soundList;       // stopped ones
    std::vector<Ptr<Engine::Sound>> activeSoundList; // playing ones
};

} // namespace UISound
