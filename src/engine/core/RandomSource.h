#pragma once

#include <cstdint>
#include <deque>
#include <initializer_list>
#include <random>

#include "engine/core/Math.h"

namespace Engine {

// The random numbers of one run. Everything in the game that needs them asks Current, so that a battle can be
// repeated exactly.
class RandomSource {
public:
    virtual ~RandomSource() = default;

    // 0 <= value < 1
    virtual double Unit() = 0;

    // low <= value < high; low when the range is empty.
    std::int64_t Integer(std::int64_t low, std::int64_t high);
    // low <= value <= high
    float Float(float low, float high);
    // Evenly spread inside radius 1. The disc always takes two numbers, the ball three.
    Vector2 InDisc();
    Vector3 InBall();

    static RandomSource& Current();
    // The caller keeps the source alive; none restores the process's own.
    static void Install(RandomSource* source);
};

class SeededRandom : public RandomSource {
public:
    explicit SeededRandom(std::uint64_t seed) : engine(seed) {}
    double Unit() override;

private:
    std::mt19937_64 engine;
};

// Gives the listed values in order and then starts again.
class ListedRandom : public RandomSource {
public:
    ListedRandom(std::initializer_list<double> values) : values(values) {}
    double Unit() override;

private:
    std::deque<double> values;
};

class RandomScope {
public:
    explicit RandomScope(RandomSource& source) { RandomSource::Install(&source); }
    ~RandomScope() { RandomSource::Install(nullptr); }
    RandomScope(const RandomScope&) = delete;
    RandomScope& operator=(const RandomScope&) = delete;
};

} // namespace Engine
