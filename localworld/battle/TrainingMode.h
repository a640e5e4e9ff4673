#pragma once

#include "localworld/battle/BattleMode.h"

namespace LocalWorld {

// One player's first battle, which his client leads from step to step. Its opponents come in the order of
// their ids. On the last one he learns his missile: a hit fills his anger, and neither of them dies.
class TrainingMode : public BattleMode {
public:
    static constexpr std::int32_t firstRobot = 5011;
    static constexpr std::int32_t robots = 4;
    static constexpr std::int64_t lastOpponent = -9'996;
    static constexpr float targetHealth = 200; // of each opponent but the last

    explicit TrainingMode(BattleField& field) : BattleMode(field) {}

    void OnHit(Fighter& attacker, Fighter& victim, Pb::DamagePacket& result) override;
    bool CanDie(const Fighter& fighter) const override;
    std::int64_t RespawnDelay(const Fighter&) const override { return 0; }
    std::string Situation() const override { return {}; }
    void Decide() override { winner = 0; }
    bool HasReport() const override { return false; }
};

} // namespace LocalWorld
