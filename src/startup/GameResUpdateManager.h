#pragma once

#include <string>

namespace Client {

// Brings the game's resources up to date before the sign-in.
class GameResUpdateManager {
public:
    static std::string CountryCode; // where the player is, as far as known
};

} // namespace Client
