/*
 * Binds the second gun under its own tag, only during battle.
 */
#include "tank/fire/SecondaryCannonFire.h"

#include "program/GameManager.h"

namespace Client::Tank {

void SecondaryCannonFire::Initialize() {
    if (GameManager::IsInBattle()) Bind("[v-weapon]");
}

} // namespace Client::Tank
