#include "engine/core/RandomSource.h"

#include <atomic>
#include <cmath>

#include "engine/core/Sandbox.h"

namespace Engine {

namespace {

std::atomic<RandomSource*> installedSource = nullptr;

} // namespace

std::int64_t RandomSource::Integer(std::int64_t low, std::int64_t high) {
    if (high <= low) return low;
    const double range = static_cast<double>(high) - static_cast<double>(low);
    return low + static_cast<std::int64_t>(std::floor(Unit() * range));
}

float RandomSource::Float(float low, float high) { return low + static_cast<float>(Unit()) * (high - low); }

Vector2 RandomSource::InDisc() {
    const float angle = Float(0, 360) * kDegreesToRadians;
    return Vector2(std::cos(angle), std::sin(angle)) * std::sqrt(Float(0, 1));
}

Vector3 RandomSource::InBall() {
    const float angle = Float(0, 360) * kDegreesToRadians;
    const float height = Float(-1, 1), ring = std::sqrt(1 - height * height);
    return Vector3(ring * std::cos(angle), height, ring * std::sin(angle)) * std::cbrt(Float(0, 1));
}

RandomSource& RandomSource::Current() {
    thread_local SeededRandom own{std::random_device{}()};
    RandomSource* source = installedSource.load(std::memory_order_acquire);
    if (source) return *source;
    Sandbox* const sandbox = Sandbox::Current();
    return sandbox ? sandbox->random : own;
}

void RandomSource::Install(RandomSource* source) { installedSource.store(source, std::memory_order_release); }

double SeededRandom::Unit() { return static_cast<double>(engine() >> 11) * 0x1.0p-53; }

double ListedRandom::Unit() {
    const double value = values.front();
    values.pop_front();
    values.push_back(value);
    return value;
}

} // namespace Engine
