#pragma once

#include <optional>
#include <string>

#include "localworld/battle/BattleField.h"
#include "proto/battle_event.pb.h"
#include "rules/hits/HitNotes.h"

namespace LocalWorld {

// What `localworld --trace hits` prints: a line for each report of a hit, with what came of it. Does nothing
// while nobody listens.
class HitTrace {
public:
    HitTrace(BattleField& field, const Pb::UnderAttackPacket& report);

    void Nothing(const char* reason = nullptr) const; // the reason is added to those that the rules noted
    void Result(const Pb::DamagePacket& result) const;

private:
    void Write(const std::string& outcome) const;

    BattleField& field;
    const Pb::UnderAttackPacket& report;
    std::optional<HitNotes> notes; // while somebody listens
};

} // namespace LocalWorld
