/*
 * Applies the turret's and gun's properties before the summon's common setup.
 */
#include "battle/objects/GameSummonWeapon.h"

namespace Client::Battle {

void GameSummonWeapon::Initialize() {
    ApplyTurretAndGunProperties();
    GameSummon::Initialize();
}

} // namespace Client::Battle
