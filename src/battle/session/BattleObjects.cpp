// Who takes part in a battle, and what stands on its field for him.

#include <algorithm>

#include "battle/channel/VLObject.h"
#include "battle/objects/GameBuilder.h"
#include "battle/objects/VLCreater.h"
#include "battle/session/BattleManager.h"
#include "battle/session/Post.h"
#include "data/records/battles/Survival.h"
#include "engine/core/EngineLog.h"
#include "engine/core/Math.h"
#include "engine/scene/World.h"
#include "rules/NpcUtils.h"
#include "session/player/PlayerData.h"
#include "tank/GameTank.h"
#include "tank/drive/TankSyncController.h"
#include "tank/hits/TankRadarController.h"

namespace Client::Battle {

namespace {

// An unknown id gives a default value: an empty pointer, or 0 for a master's id. The getters that
// use this write no log line, unlike GetPlayerData.
template <class T>
T Known(const OrderedMap<std::int64_t, T>& known, std::int64_t id) {
    const T* const found = known.Find(id);
    return found ? *found : T();
}

// An object that the channel took away makes room for the next one of its participant.
template <class T>
void Enlist(OrderedMap<std::int64_t, Engine::Ref<T>>& known, std::vector<Engine::Ref<T>>& list,
            std::int64_t id, const Engine::Ref<T>& object) {
    // While a participant's object lives, a further one under his id is ignored, whether it is the
    // same or another. Only an empty reference is replaced.
    if (Known(known, id)) return;
    known.Set(id, object);
    // Empty references go before the new one is added, so the list doesn't grow with each rebuilt
    // object. This moves elements, so nobody may add an object while walking the list.
    std::erase(list, nullptr);
    list.push_back(object);
}

template <class Condition>
Engine::Ref<GameBuilder> FindBuilder(const OrderedMap<std::int64_t, Engine::Ref<GameBuilder>>& builders,
                                     const Condition& condition) {
    // The builder reference is empty when the added object was no GameBuilder or is gone, hence
    // the check. With several matches the first in the map's order wins.
    for (const auto& [id, builder] : builders)
        if (builder && condition(*builder)) return builder;
    return nullptr;
}

} // namespace

Ptr<BattlePlayer> BattleManager::GetPlayerData(std::int64_t playerId) const {
    if (const Ptr<BattlePlayer>* found = players.Find(playerId)) return *found;
    Engine::EngineLog::Error("Player not found {0}", playerId);
    return nullptr;
}

Ptr<BattlePlayer> BattleManager::Player() const { return players.At(PlayerData::OwnId()); }

Engine::Ref<Tank::GameTank> BattleManager::PlayerGameTank() const { return GetTank(PlayerData::OwnId()); }

bool BattleManager::IsPlayersTheSameAlliacne(std::int64_t a, std::int64_t b) const {
    const Ptr<BattlePlayer> one = Known(players, a), other = Known(players, b);
    return one && other && one->Alliance == other->Alliance;
}

bool BattleManager::IsAllPlayersReady() const {
    return std::ranges::all_of(players, [](const auto& each) { return each.second->Ready(); });
}

// Ids up to 0 pass unasked, which covers the range of IsNPCPlayer. With no participants at all
// both checks give true.
bool BattleManager::IsAllRealPlayersReady() const {
    return std::ranges::all_of(players,
                               [](const auto& each) { return each.first <= 0 || each.second->Ready(); });
}

BattleManager::PlayerList
BattleManager::FindPlayers(const std::function<bool(const BattlePlayer&)>& condition) const {
    // The result holds pointers of its own, so a caller may add participants while he goes through
    // it.
    PlayerList found;
    for (const auto& [id, player] : players)
        if (condition(*player)) found.push_back(player);
    return found;
}

BattleManager::PlayerList BattleManager::GetAliveBattlePlayerList(std::int32_t alliance) const {
    return FindPlayers([=](const BattlePlayer& each) {
        return !each.IsNpc && each.Alliance == alliance && !each.Tank->Destroyed;
    });
}

BattleManager::PlayerList BattleManager::GetAllPlayerDataList() const {
    return FindPlayers([](const BattlePlayer& each) { return !each.IsNpc; });
}

BattleManager::PlayerList BattleManager::GetPlayerDataListByAllience(std::int64_t alliance) const {
    return FindPlayers([=](const BattlePlayer& each) { return !each.IsNpc && each.Alliance == alliance; });
}

BattleManager::PlayerList BattleManager::GetPlayerDataListByDifferentAllience(std::int64_t alliance) const {
    return FindPlayers([=](const BattlePlayer& each) { return !each.IsNpc && each.Alliance != alliance; });
}

void BattleManager::AddNpcPlayer(const Ptr<BattlePlayer>& npc, std::int64_t master) {
    const std::int64_t id = npc->PlayerId();
    players.Set(id, npc);
    npcPlayerDic.Set(id, npc);
    npcMasterIdDic.Set(id, master);
    // Looked up after the npc itself is entered, so one that is its own master finds itself, and
    // the comparison keeps it out of its own SlaveNpcs. An unknown master is only noted by id; the
    // link is made when the npc is added again after he has come.
    const Ptr<BattlePlayer> owner = Known(players, master);
    if (owner && owner != npc) {
        // InitModelData adds known npcs again, and without this the owner would list them twice.
        std::erase_if(owner->SlaveNpcs, [=](const auto& each) { return each->PlayerId() == id; });
        owner->SlaveNpcs.push_back(npc);
    }
}

Ptr<BattlePlayer> BattleManager::GetNpcPlayer(std::int64_t npcId) const { return Known(npcPlayerDic, npcId); }

std::int64_t BattleManager::GetNpcMasterId(std::int64_t npcId) const { return Known(npcMasterIdDic, npcId); }

// A tank is entered in both pairs of collections: GetTank looks in the first, while distances and
// sight use the second, which takes all kinds of objects.
void BattleManager::AddTank(std::int64_t playerId, const Engine::Ref<Tank::GameTank>& tank) {
    Enlist(allTanksDic, allTanks, playerId, tank);
    AddGameObject(playerId, tank);
}

void BattleManager::AddGameObject(std::int64_t playerId, const Engine::Ref<GameBaseObject>& object) {
    Enlist(allGameObjectsDic, allGameObjects, playerId, object);
}

void BattleManager::AddGameBuilder(const Ptr<BattlePlayer>& participant,
                                   const Engine::Ref<GameBaseObject>& object) {
    const std::int64_t id = participant->PlayerId();
    if (participant->IsBuilder()) {
        builderPlayerDic.Set(id, participant);
        allBuildDic.Set(id, object.As<GameBuilder>());
    }
    AddGameObject(id, object);
}

Engine::Ref<Tank::GameTank> BattleManager::GetTank(std::int64_t id) const { return Known(allTanksDic, id); }

Engine::Ref<GameBaseObject> BattleManager::GetGameObject(std::int64_t id) const {
    return Known(allGameObjectsDic, id);
}

Engine::Ref<GameBuilder> BattleManager::GetGameBuilder(std::int64_t id) const {
    return Known(allBuildDic, id);
}

// The cast gives none for an object of another kind, so callers need only one check for a missing
// object and a wrong one.
Engine::Ref<Tank::GameTank> BattleManager::GetTankOrSummonNPC(std::int64_t id) const {
    return GetGameObject(id).As<Tank::GameTank>();
}

Engine::Ref<GameBuilder> BattleManager::GetGameBuilderByAllience(std::int64_t alliance) const {
    return FindBuilder(allBuildDic, [=](const GameBuilder& each) { return each.Alliance() == alliance; });
}

Engine::Ref<GameBuilder> BattleManager::GetGameEnemyBuilderByAllience(std::int64_t alliance) const {
    return FindBuilder(allBuildDic, [=](const GameBuilder& each) { return each.Alliance() != alliance; });
}

Engine::Ref<Tank::GameTank> BattleManager::GetAliveGameTank() const {
    const auto found =
        std::ranges::find_if(allTanks, [](const auto& tank) { return tank && !tank->IsDestroyed(); });
    return found == allTanks.end() ? nullptr : *found;
}

// The distance runs from centre to centre: (0, 0, 0) and (3, 0, 4) give 5. A caller can't tell a
// missing object from two at the same spot.
float BattleManager::CalculateDistance(std::int64_t a, std::int64_t b) const {
    const Engine::Ref<GameBaseObject> one = GetGameObject(a), other = GetGameObject(b);
    return one && other ? glm::distance(one->Center(), other->Center()) : 0;
}

bool BattleManager::IsPlayerCanSeeObject(std::int64_t viewer, std::int64_t seen) const {
    const Engine::Ref<Tank::GameTank> tank = GetTankOrSummonNPC(viewer);
    const Engine::Ref<GameBaseObject> target = GetGameObject(seen);
    if (!tank || !target) return false;
    const bool isStorm = IsSurvival(GetModeId());
    // In a storm a player whose tank is destroyed sees any object that is still there, whatever
    // the radars say.
    if (isStorm && tank->IsPlayerTank && tank->IsDestroyed()) return true;
    // Say viewer 7 has the summon -10005 and the ally 8. In a storm the radars of 7 and -10005
    // count; in other modes those of all tanks of his alliance count, with 8 among them.
    const auto looksOut = [&](const Tank::GameTank& each) {
        return isStorm ? each.PlayerId() == viewer || GetNpcMasterId(each.PlayerId()) == viewer
                       : each.Alliance() == tank->Alliance();
    };
    // This goes through all objects, as allTanks may lack summons that are tanks. The cast turns
    // objects of other kinds and empty references alike into null.
    return std::ranges::any_of(allGameObjects, [&](const Engine::Ref<GameBaseObject>& object) {
        const auto* const each = dynamic_cast<const Tank::GameTank*>(object.Get());
        const auto radar = each && looksOut(*each) ? each->Radar() : nullptr;
        return radar && radar->CanSee(*target);
    });
}

// --- as the battle server says

void BattleManager::InitModelData(const Ptr<Pb::PbBaseInitialization>& added) {
    for (const Pb::PbNpcPlayer& record : added->bases().pb_npcs()) {
        // After a reconnect the server names all of them again. The known ones stay, as a new record wouldn't
        // end what buffs have done meanwhile.
        const Ptr<BattlePlayer> known = GetNpcPlayer(record.npc_id());
        const Ptr<BattlePlayer> npc = known ? known : NpcUtils::CrateNpc(record);
        if (!npc) continue;
        // Known npcs are entered again too, which brings their master up to date.
        AddNpcPlayer(npc, record.master_slave());
        Engine::World::Guard(*this, "InitModelData", [&] {
            if (npc->IsBuilder())
                VLCreater::CreateBuilderObject(record.object());
            else
                VLCreater::CreateGameObject(record.object(), false);
            // Only the first naming announces a boss, so a reconnect doesn't set up his health bar
            // a second time.
            if (!known && npc->IsBoss()) Post("UI_InitBossHP", npc->Tank->MaxHealth());
        });
    }
}

bool BattleManager::SetPlayerController(std::int64_t playerId, std::int64_t ownerId) {
    // Ids from -20000 to -10001 are tried as builders first. One in that range without a builder
    // goes on to the tanks.
    const Engine::Ref<GameBuilder> builder = IsNPCPlayer(playerId) ? GetGameBuilder(playerId) : nullptr;
    if (builder) {
        builder->tno()->ownerID(ownerId);
        return true;
    }
    const Engine::Ref<Tank::GameTank> tank = GetTank(playerId);
    if (!tank) return false;
    // The owner is set first, so Initialize and Register already run under the new one.
    tank->tno()->ownerID(ownerId);
    tank->Initialize();
    if (const auto sync = tank->SyncCtrl()) sync->Register();
    return true;
}

} // namespace Client::Battle
