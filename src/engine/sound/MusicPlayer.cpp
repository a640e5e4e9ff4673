#include "engine/sound/MusicPlayer.h"

#include <algorithm>

#include "engine/scene/World.h"

namespace Engine {

void MusicPlayer::Switch(std::string_view newPlaylist, float seconds) {
    playlist = newPlaylist;
    fadeBegan = world->RealTime();
    fadeSeconds = std::max(seconds, 0.0f);
}

void MusicPlayer::SetVolume(float value) { volume = value > 0 ? std::min(value, 1.0f) : 0; }

float MusicPlayer::Loudness() const {
    if (!playing || playlist.empty()) return 0;
    const double passed = world->RealTime() - fadeBegan;
    return passed >= fadeSeconds ? volume : volume * static_cast<float>(passed / fadeSeconds);
}

} // namespace Engine
