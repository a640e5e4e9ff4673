/*
 * Keeps a set of flying dots and hands them to a view as spots, streaks or one beam. Play sets up
 * what is owed, OnPicture moves the dots that exist, drops the old ones and then makes new ones
 * from what is owed, and drawing only reads the result. Dots are stored in world space or in the
 * object's own space, as worldSpace says, so whatever reads them has to convert the second kind.
 */
#include "engine/draw/ParticleSystem.h"

#include <algorithm>
#include <cmath>

#include "engine/draw/Pixels.h"
#include "engine/scene/Object.h"
#include "engine/scene/World.h"

namespace Engine {

void ParticleSystem::Play() {
    playing = true;
    played = 0;
    owed = static_cast<float>(burst);
}

void ParticleSystem::OnEnable() {
    Renderer::OnEnable();
    if (playOnStart) Play();
}

void ParticleSystem::OnDisable() {
    Renderer::OnDisable();
    playing = false;
    dots.clear();
}

// The seed wraps around at 32 bits. Its upper 24 bits, which a float holds exactly, are divided by
// 2^23 to give 0 to just under 2, and less 1 that is -1 to just under 1.
float ParticleSystem::Chance() {
    seed = seed * 1664525 + 1013904223;
    return static_cast<float>(seed >> 8) / static_cast<float>(1 << 23) - 1;
}

void ParticleSystem::Emit() {
    // The turn covers the whole circle, while the tilt uses only the size of the number, so it
    // runs from 0 to spread.
    const float turn = Chance() * 180, tilt = std::abs(Chance()) * spread;
    const Quaternion off = AngleAxis(turn, kForward) * AngleAxis(tilt, kRight);
    const Vector3 direction = off * kForward, side = AngleAxis(Chance() * 180, kForward) * kRight;
    const Vector3 place = side * (share * radius * std::abs(Chance()));
    // The speed differs by up to a quarter either way: a speed of 4 gives 3 to 5.
    const Vector3 velocity = direction * (share * speed * (1 + 0.25f * Chance()));
    if (worldSpace)
        dots.push_back({GetObject()->ToWorldPoint(place), GetObject()->ToWorldDirection(velocity), Chance()});
    else
        dots.push_back({place, velocity, Chance()});
}

void ParticleSystem::OnPicture() {
    const float seconds = GetWorld().FrameSeconds();
    const Vector3 fall(0, -9.8f * gravity * seconds, 0);
    // Dots move even when nothing is playing, so that those in the air finish their flight after
    // Stop.
    for (Dot& dot : dots) {
        dot.age += seconds;
        dot.velocity += fall;
        dot.place += dot.velocity * seconds;
    }
    std::erase_if(dots, [&](const Dot& dot) { return dot.age >= lifetime; });
    if (!playing) return;

    played += seconds;
    owed += rate * seconds;
    // The fraction left over waits for later pictures: 10 dots a second at 0.05 seconds a picture
    // make one in every second picture. Dots beyond the limit are still paid off here, so they are
    // lost and don't come in a rush later.
    for (; owed >= 1; owed -= 1)
        if (static_cast<int>(dots.size()) < most) Emit();
    if (played < duration) return;
    if (loop) {
        // The time beyond the end counts for the next round: 1.02 of 1 second goes on at 0.02. The
        // lower bound keeps fmod from dividing by zero, which would give NaN. The new burst comes
        // out in the next picture, as the loop above has already run.
        played = std::fmod(played, std::max(duration, 0.01f));
        owed += static_cast<float>(burst);
    } else {
        playing = false;
    }
}

std::vector<View::Spot> ParticleSystem::Spots() const {
    const Object& place = *GetObject();
    const Vector3 scale = glm::abs(place.Scale());
    // Dots in world space ignore the object's scale; the others grow by its largest axis.
    const float grown = share * (worldSpace ? 1 : std::max({scale.x, scale.y, scale.z}));
    const Color tint = Times(Surface().color, startColor);
    std::vector<View::Spot> spots;
    spots.reserve(dots.size());
    for (const Dot& dot : dots) {
        const float age = dot.age / lifetime;
        // With a turn of 0.5 and a spin of 90, a dot starts at 90 degrees and stands at 180 after
        // two seconds.
        spots.push_back({worldSpace ? dot.place : place.ToWorldPoint(dot.place),
                         grown * Lerp(size, endSize, age), Times(colorOverLifetime.At(age), tint),
                         dot.turn * (180 + spin * dot.age)});
    }
    return spots;
}

void ParticleSystem::DrawStreaks(View& view) const {
    const Object& place = *GetObject();
    const float glow = Surface().glow;
    const std::vector<View::Spot> heads = Spots();
    for (std::size_t i = 0; i < dots.size(); ++i) {
        const Vector3& velocity = dots[i].velocity;
        View::Spot tail = heads[i];
        // Bounded by the age, so that a young dot's streak doesn't start behind the place where
        // the dot began.
        tail.place -=
            (worldSpace ? velocity : place.ToWorldDirection(velocity)) * std::min(streak, dots[i].age);
        tail.color.a = 0;
        View::Spot tip = heads[i]; // makes the streak pointed, not a stick
        tip.place += (heads[i].place - tail.place) * 0.3f;
        tip.size = 0;
        const View::Spot points[] = {tail, heads[i], tip};
        view.AddLine(points, glow);
    }
}

void ParticleSystem::Draw(View& view) {
    // A streak goes before a beam if both are set. The beam needs no dots and so vanishes as soon
    // as playing ends, whereas dots and streaks fade out with their own lives.
    if (onCanvas) return;
    const View::Surface surface = Surface();
    if (streak > 0) {
        DrawStreaks(view);
    } else if (lengthScale == 0) {
        view.AddDots(Spots(), picture ? picture : surface.texture, surface.glow);
    } else if (playing) {
        const Object& place = *GetObject();
        const Color shown = Times(colorOverLifetime.At(0), Times(surface.color, startColor));
        const View::Spot beam[] = {{place.Position(), size, shown},
                                   {place.Position() - place.Forward() * lengthScale, endSize, shown}};
        view.AddLine(beam, surface.glow);
    }
}

} // namespace Engine
