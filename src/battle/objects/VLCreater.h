#pragma once

#include <cstdint>
#include <optional>

#include "engine/core/Math.h"
#include "engine/core/Ref.h"
#include "engine/physics/Layers.h"
#include "engine/scene/Component.h"
#include "engine/scene/Object.h"
#include "proto/battle_object.pb.h"
#include "rules/BattlePlayer.h"

namespace Client::Tank {
class GameTank;
}

class DropOutTrigger;

namespace Client::Battle {

class CapturePoint;
class GameBaseObject;

// Makes whatever stands or flies on the battlefield. All of it needs a battle.
class VLCreater : public Engine::Component {
public:
    // --- what belongs to a participant, as the battle server has placed it. None, and a line in the log,
    // for an unknown participant, for what is no tank and for a missing model.

    // Takes the participant's present object or makes a new one. A living tank of this client goes on as it
    // is; only one that was destroyed is reborn.
    static Engine::Ref<Engine::Object> CreateGameObject(const Pb::PbGameObject& record, bool respawn);
    static Engine::Ref<Engine::Object> CreateBuilderObject(const Pb::PbGameObject& record);

    // The place or, when something stands there, a free one near it; on the ground.
    static Engine::Vector3 CalculateBornPosition(const Engine::Ref<Engine::Object>& object,
                                                 const Engine::Vector3& position);

    // The height of the ground at the point, also far below or above it; none without such ground.
    static std::optional<float> GroundHeight(const Engine::Vector3& point, Engine::LayerMask ground);

    // --- what the mode puts on the field, on the ground under the position (VLCreaterPlaces.cpp)

    static Engine::Ref<DropOutTrigger> CreateItem(const Engine::Vector3& position,
                                                  const Engine::Vector3& rotation, std::uint32_t objectId,
                                                  std::int32_t itemId, std::int32_t count);
    static Engine::Ref<CapturePoint> CreateCapturePointItem(const Engine::Vector3& position,
                                                            std::int32_t number, float radius);

    // --- shots, flying already (VLCreaterShots.cpp). Every client makes all of them. None when the player
    // has no such weapon.

    static Engine::Ref<Engine::Object> CreateProjectile(const Engine::Vector3& position,
                                                        const Engine::Quaternion& rotation, float speed,
                                                        std::int64_t ownerId, std::int64_t playerId,
                                                        std::int32_t weaponId, std::int32_t projectileId);
    static Engine::Ref<Engine::Object>
    CreateBallisticMissile(const Engine::Vector3& position, const Engine::Quaternion& rotation, float speed,
                           std::int64_t ownerId, std::int64_t playerId, std::int32_t weaponId,
                           std::int32_t projectileId, const Engine::Vector3& target);
    static Engine::Ref<Engine::Object>
    CreateMissile(const Engine::Vector3& position, const Engine::Quaternion& rotation, float speed,
                  std::int64_t ownerId, std::int64_t playerId, std::int32_t weaponId,
                  std::int32_t projectileId, const Engine::Vector3& target, std::int64_t targetPlayerId);
    static Engine::Ref<Engine::Object> CreateSmokeGrenade(const Engine::Vector3& position,
                                                          const Engine::Quaternion& rotation,
                                                          std::int64_t playerId, std::int32_t weaponId);
    // Makes a projectile that doesn't fly yet.
    static Engine::Ref<Engine::Object> CreatePrimitiveProjectile(const Engine::Vector3& position,
                                                                 const Engine::Quaternion& rotation,
                                                                 float speed, std::int64_t ownerId,
                                                                 std::int64_t playerId, std::int32_t weaponId,
                                                                 std::int32_t projectileId);

private:
    static void Register(GameBaseObject& object, const Pb::PbGameObject& record);
    static Engine::Ref<Engine::Object> CreateSummonWeapon(const BattlePlayer& player,
                                                          const Engine::Vector3& position,
                                                          const Engine::Quaternion& rotation);
    static void ResetPosAndRot(const Engine::Ref<Engine::Object>& object, const Pb::PbGameObject& record,
                               bool respawn);
    // The position of a friend, or the other one when there is none.
    static Engine::Vector3 GetAlliancePosition(std::int64_t playerId, const Engine::Vector3& otherwise);
    // Sets the position's height when there is ground below.
    static bool IsBornPostionValid(const Tank::GameTank& tank, Engine::Vector3& position);
};

} // namespace Client::Battle

using Client::Battle::VLCreater;
