#pragma once

#include <cstddef>
#include <cstdint>

// The remote calls by which other clients make a tank's shots, too. The battle server listens in.
namespace Client::Tank::ShotCalls {

enum : std::uint8_t { kProjectile = 66, kBallisticMissile = 69, kMissile = 70, kSmokeGrenade = 71 };

// Where the tank's number for the shot stands among the arguments of all but the last.
inline constexpr std::size_t kNumberPlace = 7;

} // namespace Client::Tank::ShotCalls
