/*
 * Publishes the zone through Instance from creation to destruction, so that other code can ask
 * whether a touch lies in it.
 */
#include "ui/battle/controls/MoveControlZone.h"

namespace Client::UI::Battle {

Engine::Ref<MoveControlZone> MoveControlZone::Instance;

void MoveControlZone::OnCreate() {
    Instance = this;
    rect = Get<Engine::Rectangle>();
}

void MoveControlZone::OnDestroy() { Instance = nullptr; }

// A zone that isn't active in the scene contains no point, wherever its rectangle lies.
bool MoveControlZone::IsTouchPointInZone(const Engine::Vector2& point) const {
    return GetObject()->IsActiveInScene() && rect->ContainsPixel(point);
}

} // namespace Client::UI::Battle
