#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "proto/battle_report.pb.h"
#include "ui/match/versus/BattleData.h"

namespace Client::UI::Account {

// A member of a battle report as the screens list him, without the number of his team.
VS::BattleData EntryOf(const Pb::PbBattleMember& member);

std::int64_t OwnTeamId(); // 0 outside a team

// The player's team, himself included, as far as it fought this battle; empty outside a team.
std::vector<VS::BattleData> TeamOf(const Pb::PbBattleReport& report);

} // namespace Client::UI::Account
