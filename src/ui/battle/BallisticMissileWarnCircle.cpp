/*
 * Stretches the flat circle to its diameter on the ground, with a fixed height.
 */
#include "ui/battle/BallisticMissileWarnCircle.h"

#include "engine/scene/Object.h"

namespace Client::UI::Battle {

void BallisticMissileWarnCircle::SetRadius(float radius) {
    // The mesh is 1 across, so radius 5 gives a scale of 10 in x and z.
    GetObject()->SetLocalScale({2 * radius, 100, 2 * radius});
}

} // namespace Client::UI::Battle
