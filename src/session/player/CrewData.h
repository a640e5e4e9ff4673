#pragma once

#include <cstdint>

#include "data/config/RecordLists.h"
#include "data/records/crews/CrewPrototype.h"
#include "engine/core/Ptr.h"
#include "proto/tank.pb.h"

// Questions about the player's crew, answered from the inventory at every call.
class CrewData {
public:
    Ptr<Pb::PlayerCrew> GetPlayerCrewDataById(std::int32_t crewId) const; // none when he has no such member
    std::int32_t GetUpgradeMaterialCount(const CrewPrototype& crew) const;
    bool IsCanLevelUp(const CrewPrototype& crew) const;
    std::int32_t GetCrewRedDot() const; // members that can be upgraded; 0 while the crew menu is closed
    RecordList<Pb::PlayerCrew> GetHaveCrewList() const;
};
