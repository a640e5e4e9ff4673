#pragma once

#include <map>
#include <set>

#include "localworld/battle/BattleMode.h"

namespace LocalWorld {

// Each side has a base, whose death ends the battle.
class BaseMode : public BattleMode {
public:
    explicit BaseMode(BattleField& field) : BattleMode(field) {}

    void Begin() override;
    void OnHit(Fighter& attacker, Fighter& victim, Pb::DamagePacket& result) override;
    void OnDeath(Fighter& victim, Fighter& killer) override;
    void OnBaseCircle(Fighter& base, const Pb::PbEnterExitBuilder& change) override;
    std::int64_t RespawnDelay(const Fighter& victim) const override;
    std::int32_t FirstPoints() const override { return InitialStars(); }
    std::string Situation() const override;
    std::vector<std::int64_t> InBaseCircle(const Fighter& base) const override;
    void Decide() override;

private:
    std::int32_t HealthOf(std::int32_t side) const;
    void TellCircle(const Fighter& base) const;

    std::map<std::int32_t, Fighter*> bases; // by side
    std::map<std::int64_t, std::set<std::int64_t>> circles;
};

// Everybody carries stars; a kill brings them to one's side.
class HuntMode : public BattleMode {
public:
    explicit HuntMode(BattleField& field);

    void OnDeath(Fighter& victim, Fighter& killer) override;
    std::int64_t RespawnDelay(const Fighter& victim) const override;
    std::int32_t FirstPoints() const override { return InitialStars(); }
    std::string Situation() const override;
    void Decide() override { DecideBy(stars[0], stars[1]); }

private:
    std::int32_t stars[2] = {}; // won by each side
};

// One side against the robots of the tables, which come in waves. It wins when the main one dies.
class BossMode : public BattleMode {
public:
    explicit BossMode(BattleField& field);

    void Begin() override;
    void OnHit(Fighter& attacker, Fighter& victim, Pb::DamagePacket& result) override;
    void OnDeath(Fighter& victim, Fighter& killer) override;
    std::int64_t RespawnDelay(const Fighter& victim) const override;
    std::string Situation() const override;
    void Decide() override { winner = 2; }

private:
    void Send(const BossRobotRefresh& wave);

    Ptr<BossConfig> config;
    Fighter* boss = nullptr;
};

// Circles to be held. A side owns one while nobody but its tanks stands in it, and wins with all of them
// full.
class CaptureMode : public BattleMode {
public:
    explicit CaptureMode(BattleField& field);

    void Tick() override;
    void OnDeath(Fighter& victim, Fighter& killer) override;
    void OnCircle(Fighter& fighter, std::int32_t number, bool isInside) override;
    std::int64_t RespawnDelay(const Fighter& victim) const override;
    std::string Situation() const override;
    void Decide() override;

private:
    struct Circle {
        std::int32_t& PointsOf(std::int32_t side) { return points[side == 1 ? 0 : 1]; }

        std::int32_t number = 0;
        std::set<Fighter*> inside;
        std::int32_t owner = 0; // a side, 0 for nobody
        std::int32_t points[2] = {};
        std::int64_t at = 0; // when it last gained points or got another owner
    };
    void Gain(Circle& circle);
    bool Settle(Circle& circle); // true when the owner has changed
    void CountSeconds();
    Pb::PbCaptureSituation State() const;

    std::vector<Circle> circles;
    std::int64_t countedAt = 0;
    std::int64_t toldAt = 0;
};

} // namespace LocalWorld
