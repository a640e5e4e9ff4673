// How the camera comes to the player's tank when the battle begins.

#include "battle/cameras/CameraManager.h"
#include "battle/session/BattleManager.h"
#include "data/config/ConfigManager.h"
#include "engine/scene/Object.h"
#include "engine/tween/Tweens.h"
#include "session/player/PlayerData.h"
#include "tank/GameTank.h"
#include "tank/TankCameraController.h"
#include "tank/model/TankCameraPoint.h"

namespace Client::CustomCamera {

using namespace Engine;

namespace {

struct Flight {
    Vector3 start, overField; // the camera looks the same way at both
    Vector3 angles;           // at the start
};

Vector3 PlaceOf(const CombatZone& zone) { return {zone.Location.x(), 0, zone.Location.z()}; }

// The camera flies backwards over the field, at right angles to the line between the two sides, until it is
// behind the tank.
Flight PlanFlight(const Vector3& tank) {
    const ConfigManager& tables = *ConfigManager::Instance();
    const Ptr<BattlePrototype> battle = tables.GetBattle(PlayerData::Instance().BattleId);
    const Ptr<BattleScenePrototype> scene = tables.GetScene(battle->SceneId);

    Vector3 center(static_cast<float>(scene->FullRangeX) / 2, 0, static_cast<float>(scene->FullRangeX) / 2);
    Vector3 way = kForward;
    if (const std::vector<CombatZone>& zones = battle->CombatZones; zones.size() > 1) {
        center = Vector3(0);
        for (const CombatZone& zone : zones)
            center += PlaceOf(zone) / static_cast<float>(zones.size());
        way = Normalized(AngleAxis(90, kUp) * (PlaceOf(zones[0]) - PlaceOf(zones[1])));
    }
    center.y = scene->Center.y();
    if (Angle(center - tank, way) > 90) way = -way;

    Flight flight;
    flight.start = center + way * (static_cast<float>(scene->RangeX) * 0.2f);
    flight.start.y = scene->Center.y() + 120;
    flight.angles = {40, ToEuler(FromToRotation(kForward, way)).y, 0};
    const Vector3 back = (flight.start - tank) * Vector3(1, 0, 1);
    flight.overField =
        flight.start - way * (std::cos(Angle(way, back) * kDegreesToRadians) * (glm::length(back) + 10));
    return flight;
}

// When the battle is over, the result has the camera.
bool IsBattleOver() { return BattleManager::Instance->GameEnd; }

} // namespace

Vector3 CameraManager::CalculateCameraWorldPosition(const Tank::GameTank& tank, float pointDistance,
                                                    float height) {
    const float far = AtSlider(pointDistance, StoredSlider());
    const Ref<Object> root = tank.GetObject();
    return root->Position() - root->Forward() * far + kUp * (height / pointDistance * far);
}

Routine CameraManager::PlayStarGameAnimation() {
    SetCameraScriptsEnable(false);
    const Ref<Tank::GameTank> tank = BattleManager::Instance->PlayerGameTank();
    const Ref<Object> camera = mainCamera->GetObject();
    const Flight flight = PlanFlight(tank->GetObject()->Position());
    camera->SetPosition(flight.start);
    camera->SetEuler(flight.angles);
    co_await Seconds(1.2f);
    if (IsBattleOver()) co_return;

    Tweens::Path(camera, {flight.start, flight.overField}, {.seconds = 2, .ease = Ease::Linear});
    co_await Seconds(2);
    if (IsBattleOver()) co_return;

    if (tank) {
        const Ref<Tank::TankCameraPoint> point =
            tank->GetObject()->GetInChildren<Tank::TankCameraPoint>(true);
        const Vector3 end =
            CalculateCameraWorldPosition(*tank, point->NormalDistance(), point->NormalHeight());
        const Quaternion behind = FromEuler({0, tank->GetObject()->Euler().y, 0});
        Tweens::TurnTo(camera, glm::inverse(camera->Parent()->Rotation()) * behind, {.seconds = 1});
        Tweens::Path(camera, {end - tank->GetObject()->Forward() * 10.0f, end}, {.seconds = 1});
        co_await Seconds(1);
    }

    Tweens::Stop(camera);
    camera->SetLocalPosition(Vector3(0));
    camera->SetLocalRotation(kNoRotation);
    // In a running battle the player may have chosen another view during the flight: it opens now.
    const bool sight = tank && tank->CameraController()->IsSniper(), above = rocketAim && !sight;
    if (tank && !GetObject()->Parent()) { // else the player watches somebody by now
        tank->CameraController()->AttachCamera();
        if (tank->IsDestroyed()) tank->CameraController()->DetachCamera(); // the wreck won't stay
    }
    SetCameraScriptsEnable(true);
    if (!tank || tank->IsDestroyed()) co_return;
    if (sight) tank->CameraController()->Sniper(true);
    if (above) OpenRocketAim(true);
}

} // namespace Client::CustomCamera
