/*
 * Keeps a sound as arithmetic on the world's real time, with no step per frame. Play notes when
 * the clip begins and how much of it is to come; Remaining derives the end from these two and the
 * pitch, and IsPlaying and Loudness rest on it. A change of speed, or the end of a loop, first
 * moves both to the present.
 */
#include "engine/sound/Sound.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/scene/World.h"
#include "engine/sound/Sounds.h"

namespace Engine {

void Sound::SetPitch(float value) {
    if (!(value > 0) || value == pitch) return;
    if (const double now = world->RealTime(); playing && now > from) {
        // Uses up what was heard at the old pitch. A clip of 10 seconds, 4 in, has 6 left; at
        // pitch 2 they take 3.
        parts -= (now - from) * pitch;
        from = now;
    }
    pitch = value;
}

void Sound::SetLoop(bool on) {
    if (loop == on) return;
    if (loop && playing && world->RealTime() >= from) { // plays its present round to the end
        const double length = clip->seconds;
        // A loop of 10 seconds that began 23 ago at pitch 1 is 3 into its round, so 7 are left.
        parts = length - std::fmod((world->RealTime() - from) * pitch + (length - parts), length);
        from = world->RealTime();
    }
    // Asked while loop has its old value: a sound that is over would otherwise come alive as a
    // loop.
    playing = IsPlaying();
    loop = on;
}

void Sound::SetPlace(const Vector3& point) {
    followed = nullptr;
    place = point;
    placed = true;
}

void Sound::Follow(Ref<Object> object) {
    followed = std::move(object);
    placed = placed || followed;
}

const Vector3& Sound::Place() const {
    if (followed) place = followed->Position();
    return place;
}

void Sound::Play(float delay) {
    if (released) return;
    from = world->RealTime() + std::max(delay, 0.0f);
    parts = clip->seconds;
    playing = true;
    ++starts;
}

void Sound::Stop() { playing = false; }

bool Sound::IsPlaying() const { return Remaining() > 0; }

bool Sound::IsWaiting() const { return playing && world->RealTime() < from; }

bool Sound::IsTwinOf(const Sound& other) const {
    constexpr float kApart = 1; // metre
    return clip == other.clip && playing && other.playing && from == other.from && pitch == other.pitch &&
           placed == other.placed && glm::distance(Place(), other.Place()) < kApart;
}

double Sound::Remaining() const {
    if (!playing) return 0;
    if (loop) return std::numeric_limits<double>::infinity();
    return std::max(from + parts / pitch - world->RealTime(), 0.0);
}

float Sound::Gain() const { return volume * world->Part<Sounds>().BusVolume(clip->bus); }

float Sound::Loudness() const { return IsPlaying() ? Gain() : 0; }

void Sound::Release() {
    Stop();
    released = true;
}

} // namespace Engine
