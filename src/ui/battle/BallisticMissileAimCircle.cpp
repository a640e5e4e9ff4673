/*
 * Scales the circle so that its image, 100 across, spans twice the radius.
 */
#include "ui/battle/BallisticMissileAimCircle.h"

#include "engine/scene/Object.h"

namespace Client::UI::Battle {

void BallisticMissileAimCircle::SetRadius(int radius) {
    // The cast comes first so that the division keeps fractions: radius 25 gives 0.5.
    GetObject()->SetLocalScale(Engine::Vector3(static_cast<float>(radius) * 2 / 100));
}

} // namespace Client::UI::Battle
