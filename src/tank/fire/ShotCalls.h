#pragma once

#include <cstddef>
#include <cstdint>

// The remote calls by which other clients make a tank's shots, too. The battle server listens in.
namespace Client::Tank::ShotCalls {

enum : std::uint8_t { kProjectile = 66, kBallisticMissile = 69, kMissile = 70, kSmokeGrenade = 71 };

// Where the shot's number stands among the arguments of all these calls but the last.
inline constexpr std::size_t kNumberPlace = 7;

} // namespace Client::Tank::ShotCalls
