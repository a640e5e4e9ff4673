/*
 * Fades without a step per frame: a switch freezes the present mix and its time, and the loudness
 * is worked out from the world's real time when somebody asks, then scaled by the volume.
 */
#include "engine/sound/MusicPlayer.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/World.h"

namespace Engine {

void MusicPlayer::Switch(std::string_view newPlaylist, float seconds) {
    // Taken before the playlist changes, because Faded raises the present one and lowers the rest.
    // Halfway from a to b both are kept at 0.5, and a switch to c fades on from there.
    beforeFade = Faded(1);
    playlist = newPlaylist;
    if (!playlist.empty() && std::ranges::count(beforeFade, playlist, &Track::playlist) == 0)
        beforeFade.push_back({playlist, 0});
    fadeBegan = world->RealTime();
    fadeSeconds = seconds > 0 ? seconds : 0;
}

void MusicPlayer::SetVolume(float value) { volume = value > 0 ? std::min(value, 1.0f) : 0; }

float MusicPlayer::Loudness() const {
    const std::vector<Track> tracks = Tracks();
    const auto present = std::ranges::find(tracks, playlist, &Track::playlist);
    return present == tracks.end() ? 0 : present->loudness;
}

std::vector<MusicPlayer::Track> MusicPlayer::Tracks() const {
    return playing ? Faded(volume) : std::vector<Track>();
}

std::vector<MusicPlayer::Track> MusicPlayer::Faded(float full) const {
    const double passed = world->RealTime() - fadeBegan;
    // A fade of 0 seconds passes the first test, so nothing is divided by 0.
    const float done = passed >= fadeSeconds ? 1 : static_cast<float>(passed / fadeSeconds);
    std::vector<Track> tracks;
    for (const Track& track : beforeFade) {
        const bool isPresent = track.playlist == playlist;
        if (isPresent || done < 1)
            tracks.push_back(
                {track.playlist, full * std::lerp(track.loudness, isPresent ? 1.0f : 0.0f, done)});
    }
    return tracks;
}

} // namespace Engine
