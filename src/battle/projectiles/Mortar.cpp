/*
 * Replaces Rocket's gravity with the mortar value that ClientUnits supplies.
 */
#include "battle/projectiles/Mortar.h"

#include "ui/helpers/ClientUnits.h"

namespace Client::Battle {

float Mortar::Gravity() const { return ClientUnits::MortarGravity(); }

} // namespace Client::Battle
