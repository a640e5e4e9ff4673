#pragma once

#include <map>

#include "localworld/battle/BattleMode.h"

namespace LocalWorld {

// Many small sides, alone or in pairs, in a circle that closes in. The last side that lives wins.
class StormMode : public BattleMode {
public:
    explicit StormMode(BattleField& field) : BattleMode(field) {}

    void Tick() override;
    void OnDeath(Fighter& victim, Fighter& killer) override;
    std::int64_t RespawnDelay(const Fighter& victim) const override;
    Pb::PbLocation RespawnPlace(const Fighter& fighter) const override;
    std::string Situation() const override;
    void Decide() override;
    Pb::BattleResult ResultOf(const Fighter& fighter) const override;
    std::int32_t RankOf(const Fighter& fighter) const override;
    bool HasBest() const override { return false; }

    // The circle's radius after so much time of the fight.
    static float RadiusAt(const StormCircleConfig& circle, std::int64_t time);
    // Whether the storm has reached the place; never in other modes.
    static bool IsAt(const BattleField& field, const Pb::PbPoint& place);

private:
    bool IsPairs() const { return field.prototype->ModeId() == BattleModeId::Survival; }
    std::int32_t LivingSides() const;
    std::int32_t Sides() const;
    bool Lives(std::int32_t side) const;
    const Fighter* PartnerOf(const Fighter& fighter) const; // none when he is dead

    std::map<std::int32_t, std::int32_t> ranks; // of the sides that have fallen, or of all at the end
    std::int64_t lookedAt = 0;
};

} // namespace LocalWorld
