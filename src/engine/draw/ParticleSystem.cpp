#include "engine/draw/ParticleSystem.h"

#include <algorithm>
#include <cmath>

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

float ParticleSystem::Chance() {
    seed = seed * 1664525 + 1013904223;
    return static_cast<float>(seed >> 8) / static_cast<float>(1 << 23) - 1;
}

void ParticleSystem::Emit() {
    const float turn = Chance() * 180, tilt = std::abs(Chance()) * spread;
    const Quaternion off = AngleAxis(turn, kForward) * AngleAxis(tilt, kRight);
    const Vector3 direction = off * kForward, side = AngleAxis(Chance() * 180, kForward) * kRight;
    const Vector3 place = side * (radius * std::abs(Chance()));
    const Vector3 velocity = direction * (speed * (1 + 0.25f * Chance()));
    if (worldSpace)
        dots.push_back({GetObject()->ToWorldPoint(place), GetObject()->ToWorldDirection(velocity), 0});
    else
        dots.push_back({place, velocity, 0});
}

void ParticleSystem::OnLateFrame() {
    const float seconds = GetWorld().FrameSeconds();
    const Vector3 fall(0, -9.8f * gravity * seconds, 0);
    for (Dot& dot : dots) {
        dot.age += seconds;
        dot.velocity += fall;
        dot.place += dot.velocity * seconds;
    }
    std::erase_if(dots, [&](const Dot& dot) { return dot.age >= lifetime; });
    if (!playing) return;

    played += seconds;
    owed += rate * seconds;
    for (; owed >= 1; owed -= 1)
        if (static_cast<int>(dots.size()) < most) Emit();
    if (played < duration) return;
    if (loop) {
        played = std::fmod(played, std::max(duration, 0.01f));
        owed += static_cast<float>(burst);
    } else {
        playing = false;
    }
}

Color ParticleSystem::ColorAt(float share) const {
    const Color tint = Surface().color, c = colorOverLifetime.At(share);
    return {c.r * tint.r * startColor.r, c.g * tint.g * startColor.g, c.b * tint.b * startColor.b,
            c.a * tint.a * startColor.a};
}

void ParticleSystem::EachDot(const std::function<void(const Vector3&, float, const Color&)>& show) const {
    const Object& place = *GetObject();
    const Vector3 scale = glm::abs(place.Scale());
    const float grown = worldSpace ? 1 : std::max({scale.x, scale.y, scale.z});
    for (const Dot& dot : dots) {
        const float share = dot.age / lifetime;
        show(worldSpace ? dot.place : place.ToWorldPoint(dot.place),
             grown * (size + (endSize - size) * share), ColorAt(share));
    }
}

void ParticleSystem::Draw(View& view) {
    if (onCanvas) return;
    if (lengthScale != 0) {
        if (!playing) return;
        const Object& place = *GetObject();
        const Vector3 beam[] = {place.Position(), place.Position() - place.Forward() * lengthScale};
        view.AddLine(beam, size, endSize, ColorAt(0), ColorAt(0));
        return;
    }
    EachDot([&](const Vector3& at, float wide, const Color& shown) { view.AddDot(at, wide, shown); });
}

} // namespace Engine
