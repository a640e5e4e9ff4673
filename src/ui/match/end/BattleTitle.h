#pragma once

#include <cstdint>
#include <string>

#include "engine/core/Ptr.h"
#include "engine/draw/Sprite.h"

namespace Client::UI::Account {

// The names and the icon that screens show for a battle that is over.
struct BattleTitle {
    // Whatever the tables lack stays empty.
    explicit BattleTitle(std::int32_t battleId);

    std::string mode, map; // in the player's language
    Ptr<Engine::Sprite> icon;
    std::int32_t modeId = 0; // a BattleModeId
};

} // namespace Client::UI::Account
