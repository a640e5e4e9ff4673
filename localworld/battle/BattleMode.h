#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "localworld/battle/BattleField.h"
#include "proto/battle_event.pb.h"
#include "proto/battle_report.pb.h"

namespace LocalWorld {

// The rules of one mode: what counts, who comes back, and who has won. A hook does nothing unless a mode
// needs it.
class BattleMode {
public:
    static std::unique_ptr<BattleMode> Make(BattleField& field);
    virtual ~BattleMode() = default;

    // --- the course

    virtual void Begin() {} // the clients listen from now on, so the mode can add to the field what it needs
    virtual void Tick() {}  // several times a second during the fight
    // Called after the damage is done, and before the clients get the packet.
    virtual void OnHit(Fighter&, Fighter&, Pb::DamagePacket&) {}
    // The victim may be his own killer. Kills are counted already.
    virtual void OnDeath(Fighter&, Fighter&) {}
    virtual void OnCircle(Fighter&, std::int32_t, bool) {} // he enters or leaves the circle of this number
    virtual void OnBaseCircle(Fighter&, const Pb::PbEnterExitBuilder&) {}

    // --- deaths

    virtual bool CanDie(const Fighter&) const { return true; }
    virtual std::int64_t RespawnDelay(const Fighter& victim) const = 0; // 0 for never
    virtual std::int32_t FirstPoints() const { return 0; }              // when he comes back
    virtual Pb::PbLocation RespawnPlace(const Fighter& fighter) const { return field.FreeStart(fighter); }

    // --- how it stands

    virtual std::string Situation() const = 0; // the mode's own message
    virtual std::vector<std::int64_t> InBaseCircle(const Fighter&) const { return {}; }
    bool IsDecided() const { return winner.has_value(); }
    virtual void Decide() = 0; // when the time is over
    virtual bool HasReport() const { return true; }
    virtual bool HasBest() const { return true; } // who gets more experience than the other winners
    virtual Pb::BattleResult ResultOf(const Fighter& fighter) const;
    virtual std::int32_t RankOf(const Fighter& fighter) const; // 1 for the best

protected:
    explicit BattleMode(BattleField& field) : field(field) {}

    std::int32_t InitialStars() const;
    void DecideBy(std::int64_t ofSide1, std::int64_t ofSide2);

    BattleField& field;
    std::optional<std::int32_t> winner; // the side, 0 for a draw
};

} // namespace LocalWorld
