#pragma once

#include "engine/core/Math.h"

namespace Client {

// The sides of a battle, as the player sees them. Layouts call them "friend" and "enemy".
inline constexpr Engine::Color kFriendColor{0, 0.8f, 1}, kEnemyColor{0.99607843f, 0.2509804f, 0.32156864f};

} // namespace Client
