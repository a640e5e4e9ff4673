#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/core/Ptr.h"
#include "proto/item.pb.h"

namespace Corvane::Ironvale::Common::Prototype {

// An entry of the mode choice, which goes through its battles one after the other. Times are milliseconds on
// the server's clock.
class BattleModeSlotPrototype {
public:
    // True once the player has the cups that the slot asks for.
    bool IsLocked(std::int32_t playerCups) const { return playerCups >= UnlockCups; }
    bool IsOpen(std::int64_t) const { return true; }

    // 0 when there is none.
    std::int32_t GetTeamBattleId(std::int64_t now) const { return Current(TeamBattleIds, now); }
    std::int32_t GetSoloBattleId(std::int64_t now) const { return Current(SoloBattleIds, now); }

    std::int64_t GetRefreshAt(std::int64_t now) const; // when the current battle began
    std::int64_t GetLastStarTokenGainAt(std::int64_t now) const { return GetRefreshAt(now); }
    std::int64_t GetNextRefreshAt(std::int64_t now) const;
    std::int64_t GetNextStarTokenGainAt(std::int64_t now) const { return GetNextRefreshAt(now); }

    std::int32_t Id = 0;
    std::int32_t Order = 0;
    std::int32_t UnlockCups = 0;
    std::vector<std::int32_t> TeamBattleIds;
    std::vector<std::int32_t> SoloBattleIds;
    std::string I18NName;
    std::string I18NDetail;
    std::string I18NTitle;
    std::string Icon;
    Ptr<Pb::PlayerItem> RefreshReward; // may be none
    std::int64_t RefreshBeginAt = 0;
    std::int64_t RefreshInterval = 0; // 0: always the first battle

private:
    std::int64_t Periods(std::int64_t now) const;
    std::int32_t Current(const std::vector<std::int32_t>& battles, std::int64_t now) const;
};

} // namespace Corvane::Ironvale::Common::Prototype

using Corvane::Ironvale::Common::Prototype::BattleModeSlotPrototype;
