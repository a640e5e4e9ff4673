/*
 * Finds the capture circles where a side can still score. OpenAt measures on the flat, so height
 * doesn't count, and leaves the points to IsOpen.
 */
#include "ai/Circles.h"

#include "ai/TankTask.h"
#include "battle/field/CaptureModeManager.h"
#include "tank/fire/Ballistics.h"

using Client::Tank::FlatDistance;
using Engine::Ref;

namespace Tank::AI {

// Needs the manager, which OpenAt checks first. Of a total of 100, 99 points leave the circle open
// and 100 close it.
bool Circles::IsOpen(std::int32_t number, std::int64_t side) {
    const Pb::CaptureArea* const area = CaptureModeManager::Instance->GetCaptureAreaById(number);
    return !area || CaptureModeManager::GetCaptureNum(*area, side) < area->total_point();
}

Ref<CapturePoint> Circles::OpenAt(const GameBaseObject& object) {
    const auto& manager = CaptureModeManager::Instance;
    if (!manager) return nullptr;
    const Engine::Vector3 place = object.GetObject()->Position();
    for (const auto& [number, point] : manager->GetCapturePoint())
        if (point && FlatDistance(place, point->GetObject()->Position()) < manager->GetRadius() &&
            IsOpen(number, object.Alliance()))
            return point;
    return nullptr;
}

} // namespace Tank::AI
