#pragma once

#include <cstdint>
#include <string>

namespace Client::UI::Rank {

// A place on a leaderboard: a player or an army group.
struct RankInfo {
    std::int64_t id = 0;
    std::int64_t Score = 0;
    std::int32_t avatar = 0; // of a group its badge
    std::string playerName;
    std::int32_t curMember = 0; // of groups only
    std::int32_t maxMember = 0;
};

} // namespace Client::UI::Rank
