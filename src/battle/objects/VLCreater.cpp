/*
 * Turns the battle server's records into objects on the field, and brings known objects up to date
 * when their record comes again. CreateGameObject finds the owner, makes or reuses the object,
 * registers it, hands it its data and only then places it. ResetPosAndRot, CalculateBornPosition
 * and IsBornPostionValid together look for a free place with ground below. CreateBuilderObject
 * takes a shorter way for bases: they stand where the record says, and only their height is
 * adapted. BattleManager has to know the participant before either is called.
 */
#include "battle/objects/VLCreater.h"

#include <algorithm>

#include "battle/channel/VLObject.h"
#include "battle/field/Storm.h"
#include "battle/objects/GameBuilder.h"
#include "battle/session/BattleManager.h"
#include "data/config/BaseConfigManager.h"
#include "engine/core/EngineLog.h"
#include "engine/physics/Physics.h"
#include "engine/templates/Template.h"
#include "engine/tween/Tweens.h"
#include "tank/GameTank.h"
#include "tank/effects/TankFXController.h"
#include "tank/fire/TankBaseFireController.h"
#include "tank/hud/NPCMiNiMapController.h"
#include "tank/model/TankModelBuilder.h"
#include "ui/helpers/ClientBattles.h"
#include "ui/helpers/ClientExtensions.h"
#include "ui/helpers/ClientUtil.h"

namespace Client::Battle {

using namespace Engine;

namespace {

// Radius of the ball around a place that must be free of foreign colliders.
constexpr float kFreeRadius = 4, kFreeBunkerRadius = 0.5f;
constexpr float kBossScale = 0.7f;
// A summoned turret drops 20 in 0.2 s, which is 100 a second.
constexpr float kTurretDrop = 20, kTurretDropSeconds = 0.2f;

constexpr LayerMask kObstacles = Layers::Mask({"VehiclePhysics", "Rock", "Building", "Default"});
// Tanks don't keep a bunker from its place: it becomes solid only when they have left. They also stand a
// little elsewhere on other screens, where the bunker would then be, too.
constexpr LayerMask kBunkerObstacles = Layers::Mask({"Rock", "Building", "Default"});
constexpr LayerMask kBaseGround = Layers::Mask({"Terrain", "Rock", "Building", "Default"});

Vector3 PlaceOf(const Pb::PbGameObject& record) {
    return ClientExtensions::ToVector3(record.location().location());
}

Quaternion TurnOf(const Pb::PbGameObject& record) {
    return FromEuler(ClientExtensions::ToVector3(record.location().rotation()));
}

std::string ModelPath(const BattlePlayer& player) {
    return TankModelBuilder::HullPath(player.Tank->TankPrototype->Keyname,
                                      *player.Tank->GetSubTankPrototype());
}

// The participant to whom the record's tank belongs. None, and a line in the log, when he isn't known or it
// is no tank.
Ptr<BattlePlayer> OwnerOf(const Pb::PbGameObject& record) {
    const Ptr<BattlePlayer> player = BattleManager::Instance->GetPlayerData(record.player_id());
    if (!player) return nullptr;
    if (!BaseConfigManager::Instance()->GetItem(record.prototype_id()).As<TankPrototype>()) {
        EngineLog::Error("{0} is no tank, so player {1} gets no object", record.prototype_id(),
                         record.player_id());
        return nullptr;
    }
    // The tank gets its own copy, so the caller's record needn't live on.
    player->Tank->Object(MakePtr<Pb::PbGameObject>(record));
    return player;
}

} // namespace

// Both rays end 100 below the point. For a point at height 10 the first runs from 13 down to -90,
// the second from 210 down to -90. Empty when neither hits anything.
std::optional<float> VLCreater::GroundHeight(const Vector3& point, LayerMask ground) {
    constexpr float kLowest = 100; // below the point
    // Looks down from just above the point, so that what belongs under a bridge stays there. For a point that
    // is underground it looks down from the sky.
    for (const float start : {3.0f, 200.0f})
        if (const auto hit =
                Physics::Current().Ray(point + kUp * start, -kUp, start + kLowest, ground, Triggers::Ignore))
            return hit->point.y;
    return std::nullopt;
}

// Returns null when the participant is unknown, the prototype is no tank or no model could be
// made. An object that exists already is used again, so the same record may come more than once.
Ref<Object> VLCreater::CreateGameObject(const Pb::PbGameObject& record, bool respawn) {
    const Ptr<BattlePlayer> player = OwnerOf(record);
    if (!player) return nullptr;
    const TankType type = player->Type();
    const BattleManager& battle = *BattleManager::Instance;
    Ref<GameBaseObject> battleObject = battle.GetGameObject(record.player_id());
    const Ref<Tank::GameTank> known = battleObject.As<Tank::GameTank>();
    // A wreck counts as reborn even without respawn. It then gets a new place, a reset gun and
    // Rebirth, but not the protection effect, which needs respawn.
    const bool isReborn = respawn || (known && known->IsWreck);
    // While this client was away, only a tank that another client simulates can have driven on, and only
    // after the start of the fight.
    const bool hasMoved =
        known && !known->tno()->isMine() && !known->IsSummonGameObject() && battle.GameStart;
    Ref<Object> object;
    if (battleObject)
        object = battleObject->GetObject();
    else if (ClientBattles::IsSummonType(type))
        object = CreateSummonWeapon(*player, PlaceOf(record), TurnOf(record));
    else
        object = TankModelBuilder::CreateTankModel(player->Tank->TankPrototype->Keyname,
                                                   *player->Tank->GetSubTankPrototype(), PlaceOf(record),
                                                   TurnOf(record));
    if (!object) return nullptr;

    // In the training a script switches the objects on.
    const bool isTraining = battle.GetModeId() == BattleModeId::Newbie;
    // This also brings back an object that GameBaseObject::Hide has switched off.
    if (!isTraining) object->SetActive(true);
    battleObject = object->Get<GameBaseObject>();
    Register(*battleObject, record);
    const Ref<Tank::GameTank> tank = battleObject.As<Tank::GameTank>();
    if (type == TankType::Boss && tank) tank->SetScale(kBossScale);
    // Has to come before the placing, which asks the object for its type and so reads the
    // participant set here.
    battleObject->SetData(player, record.destroyed_at());
    // New and reborn objects look for a free place. A tank that has moved goes exactly where the
    // record says, without a search, and everything else stays where it is.
    if (!known || isReborn) {
        ResetPosAndRot(object, record, respawn);
    } else if (hasMoved) {
        object->SetPosition(PlaceOf(record));
        object->SetRotation(TurnOf(record));
    }
    // The gun has to be ready before Rebirth tells the screen about it.
    if (const auto fire = isReborn && tank ? tank->FireCtrl() : nullptr) fire->ResetGun();
    if (isReborn && !isTraining) battleObject->Rebirth();
    if (respawn && tank && type != TankType::Builder) {
        if (const auto effects = tank->FXCtrl()) effects->ShowProtectFX();
        // A respawn always passes through ResetPosAndRot above, so the body is brought to the
        // object's new place.
        if (const auto body = tank->Rigid()) body->SetPosition(object->Position());
    }
    return object;
}

void VLCreater::Register(GameBaseObject& object, const Pb::PbGameObject& record) {
    const Ref<VLObject>& shared = object.tno();
    // The old registration ends before the ids change, so that none is left under the former id.
    shared->Unregister();
    shared->uid(record.object_id());
    shared->ownerID(record.onwer_id());
    shared->Register();
    object.OwnerId = record.onwer_id();
}

Ref<Object> VLCreater::CreateSummonWeapon(const BattlePlayer& player, const Vector3& position,
                                          const Quaternion& rotation) {
    const std::string path = ModelPath(player);
    const Ptr<Template> model = Template::Load(path);
    if (!model) EngineLog::Error("path: {0} not found", path);
    return Instantiate(model, position, rotation);
}

void VLCreater::ResetPosAndRot(const Ref<Object>& object, const Pb::PbGameObject& record, bool respawn) {
    const Ref<GameBaseObject> battleObject = object->Get<GameBaseObject>();
    // The turn comes first, because CalculateBornPosition searches along the object's own axes.
    object->SetRotation(TurnOf(record));
    Vector3 position = PlaceOf(record);
    const bool isTank = !battleObject->IsSummonGameObject() && !battleObject->IsBuilder();
    // In this mode a respawning tank starts from a teammate's place, or from its record's when
    // there is no teammate, and the storm's shelter is sought near that.
    if (isTank && respawn && BattleManager::Instance->GetModeId() == BattleModeId::Survival)
        position = Storm::ShelterNear(GetAlliancePosition(record.player_id(), position));
    const Vector3 born = CalculateBornPosition(object, position);
    // The fall ends exactly at born, the place that was checked.
    if (battleObject->IsSummonTurret())
        Tweens::Path(object, {born + kUp * kTurretDrop, born},
                     {.seconds = kTurretDropSeconds, .ease = Ease::Linear});
    else
        object->SetPosition(born);
    // Holds the final place, even while a turret is still falling towards it.
    battleObject->BornPosition = born;
}

// Takes the first other tank of the same side in the list, which may hold empty entries.
Vector3 VLCreater::GetAlliancePosition(std::int64_t playerId, const Vector3& otherwise) {
    const BattleManager& battle = *BattleManager::Instance;
    for (const Ref<Tank::GameTank>& tank : battle.AllTanks())
        if (tank && tank->PlayerId() != playerId &&
            battle.IsPlayersTheSameAlliacne(tank->PlayerId(), playerId))
            return tank->GetObject()->Position();
    return otherwise;
}

Vector3 VLCreater::CalculateBornPosition(const Ref<Object>& object, const Vector3& position) {
    const Ref<Tank::GameTank> tank = object->Get<Tank::GameTank>();
    if (!tank) return position;
    // IsBornPostionValid writes the ground's height into wanted even when it then refuses the
    // place for lack of room. The search below and the last resort both start from that height.
    Vector3 wanted = position;
    if (IsBornPostionValid(*tank, wanted)) return wanted;
    // Right, left, behind and ahead, as the object is turned. With three distances that makes up
    // to 12 places, the near ones first: all four at 10, then at 30, then at 50.
    const std::array directions{object->Right(), -object->Right(), -object->Forward(), object->Forward()};
    // A tank whose own place is safe isn't put into the storm, unless all other places are taken.
    const bool isSafe = !Storm::IsAt(wanted);
    std::optional<Vector3> inStorm;
    for (const float distance : {10.0f, 30.0f, 50.0f})
        for (const Vector3& direction : directions) {
            Vector3 place = wanted + direction * distance;
            if (!IsBornPostionValid(*tank, place)) continue;
            // A tank that starts in the storm anyway takes the first free place, wherever that is.
            if (!isSafe || !Storm::IsAt(place)) return place;
            // Only the first free place in the storm is kept, as it is the nearest.
            if (!inStorm) inStorm = place;
        }
    // With nothing free the tank gets its wanted place, though something stands there.
    return inStorm.value_or(wanted);
}

// Changes position as well: its height is set so that the hull rests on the ground. False means no
// ground, a bridge overhead or something in the way.
bool VLCreater::IsBornPostionValid(const Tank::GameTank& tank, Vector3& position) {
    // These two need no room on the ground, so even their height is left alone.
    if (tank.IsDropMark() || tank.IsDrone()) return true;
    const std::optional<float> ground = GroundHeight(position, Layers::kDrivable);
    if (!ground) return false;
    // With ground at 10, a hull 2 high and its box 0.5 above the object's origin, y becomes 10 + 1
    // - 0.5 = 10.5. The box's middle is then at 11 and its underside at 10.
    position.y = *ground + tank.Height() * 0.5f - tank.HullCollider()->GetObject()->LocalPosition().y;
    // Below a bridge a tank has no room to turn. A summon stands where it was asked for, even there.
    constexpr float kOverhead = 5; // too high to touch the bridge on which a tank stands
    // The ball spans heights from 1 to 9 above the position.
    if (!tank.IsSummonGameObject() &&
        !Physics::Current()
             .InBall(position + kUp * kOverhead, kFreeRadius, Layers::Mask({"Bridge"}), Triggers::Ignore)
             .empty())
        return false;
    const bool isBunker = tank.IsBunker();
    // Terrain is in neither mask, or the ground itself would block each place.
    const std::vector<Ref<Collider>> near =
        Physics::Current().InBall(position, isBunker ? kFreeBunkerRadius : kFreeRadius,
                                  isBunker ? kBunkerObstacles : kObstacles, Triggers::Ignore);
    // The object's own colliders may be in the ball when it is already near, so those with the
    // same root don't count. An empty ball is valid.
    return std::ranges::all_of(
        near, [&](const Ref<Collider>& each) { return each->GetObject()->Root() == tank.GetObject(); });
}

Ref<Object> VLCreater::CreateBuilderObject(const Pb::PbGameObject& record) {
    const Ptr<BattlePlayer> player = OwnerOf(record);
    if (!player) return nullptr;
    const Ref<GameBuilder> known = BattleManager::Instance->GetGameBuilder(record.player_id());
    // A known base keeps its object and is only set up anew.
    const Ref<Object> object = known ? known->GetObject() : ClientUtil::Create(ModelPath(*player));
    const Ref<GameBuilder> builder = object ? object->Get<GameBuilder>() : nullptr;
    if (!builder) return nullptr;
    Vector3 position = PlaceOf(record);
    // Where no ray meets ground the record's own height stays.
    position.y = GroundHeight(position, kBaseGround).value_or(position.y);
    object->SetRotation(TurnOf(record));
    object->SetPosition(position);
    object->SetActive(true);
    Register(*builder, record);
    builder->BornPosition = position;
    builder->SetBuilderData(player);
    // In battle, Initialize has added the controller already. Otherwise it is added here, and
    // GameBuilder::NPCMiNiMap later finds this one.
    if (!object->Get<Tank::NPCMiNiMapController>()) object->Add<Tank::NPCMiNiMapController>();
    return object;
}

} // namespace Client::Battle
