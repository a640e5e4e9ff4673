#pragma once

#include <cstdint>
#include <string>

#include "battle/channel/VLBehaviour.h"
#include "engine/core/Math.h"
#include "engine/core/Ptr.h"
#include "engine/physics/BoxCollider.h"
#include "rules/BattlePlayer.h"

namespace Client::Battle {

// What stands on the battlefield for a participant: a tank, a summon or a base building.
class GameBaseObject : public VLBehaviour {
public:
    virtual bool Spoted() const { return spoted; } // seen by the player's side
    virtual void Spoted(bool value) { spoted = value; }
    virtual void ShowOutline(bool show) = 0;
    virtual void IsLocked(bool locked) = 0; // by the player
    virtual void PlayerCanAim(bool /*can*/) {}
    // When destroyedAt is above 0 (ms on the battle server's clock), the object hides itself then.
    virtual void SetData(const Ptr<BattlePlayer>& player, std::int64_t destroyedAt);
    virtual void Rebirth() {}
    virtual bool InCameraView() const; // true without a camera

    // The participant to whom the object belongs. All functions but Player() need one.
    const Ptr<BattlePlayer>& Player() const { return player; }
    std::int64_t PlayerId() const { return player->PlayerId(); }
    const std::string& PlayerName() const { return player->PlayerName(); }
    std::int64_t Alliance() const { return player->Alliance; }
    const Ptr<Corvane::Ironvale::Common::TankObject>& TankObject() const { return player->Tank; }
    const Ptr<Corvane::Ironvale::Common::TankObject>& data() const { return player->Tank; }
    float Durability() const;
    float MaxDurability() const;
    bool IsDestroyed() const;

    bool IsBuilder() const { return player->Type() == TankType::Builder; }
    bool IsSummonTurret() const { return player->Type() == TankType::SummonTurret; }
    bool IsBunker() const { return player->Type() == TankType::Bunker; }
    bool IsDropMark() const { return player->Type() == TankType::Dropmark; }
    bool IsDrone() const { return player->Type() == TankType::Drone; }
    bool IsSummonGameObject() const;

    // The box of the child "HullCollider". The sizes are in its own units.
    const Engine::Ref<Engine::BoxCollider>& HullCollider() const;
    float Length() const { return HullCollider()->Size().z; }
    float Width() const { return HullCollider()->Size().x; }
    float Height() const { return HullCollider()->Size().y; }
    Engine::Vector3 Center() const;

    void Hide();

    std::int64_t OwnerId = 0; // the player whose client simulates it
    Engine::Vector3 BornPosition{0};
    std::string ProtoKeyname; // whose model it shows

protected:
    Ptr<BattlePlayer> player;
    bool spoted = false;
    std::int64_t destroyedAt = 0;

private:
    mutable Engine::Ref<Engine::BoxCollider> mCollider;
};

} // namespace Client::Battle

using Client::Battle::GameBaseObject;
