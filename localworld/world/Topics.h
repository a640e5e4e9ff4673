#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "data/records/Enumerations.h"
#include "data/records/items/ItemList.h"
#include "data/records/seasons/SeasonRecords.h"
#include "proto/battle_report.pb.h"
#include "proto/group.pb.h"
#include "proto/notice.pb.h"
#include "proto/season.pb.h"
#include "proto/shop.pb.h"

namespace LocalWorld {

class World;
struct Group;
struct Player;

// Each topic enters its commands into the service's table.
void AddActivityCommands(World& world);
void AddChatCommands(World& world);
void AddFriendCommands(World& world);
void AddGarageCommands(World& world);
void AddGroupCommands(World& world);
void AddLoginCommands(World& world);
void AddMailCommands(World& world);
void AddMatchCommands(World& world);
void AddProfileCommands(World& world);
void AddRankCommands(World& world);
void AddRewardCommands(World& world);
void AddSeasonCommands(World& world);
void AddShopCommands(World& world);
void AddSystemCommands(World& world);
void AddTeamCommands(World& world);

// --- what other topics need of them

// Login: his connection has ended.
void Leave(World& world, Player& player);
// Profile. Both refuse a name that is taken, empty or too long.
void CheckName(World& world, const std::string& name);
void Rename(World& world, Player& player, const std::string& name);
// Match
void Enqueue(World& world, Player& player, std::int32_t battleId);
void Dequeue(World& world, Player& player); // if he queues
void OpenModeSlot(World& world, Player& player, std::int32_t slotId);
// A battle is over: he gets what the report gives him.
void EndBattle(World& world, Player& player, const Pb::PbBattleReport& report);
void RepeatReports(World& world, const Player& player); // those that he hasn't acknowledged
// Mail
void SendMail(World& world, Player& player, const std::string& title, const std::string& content,
              const ItemList& items);
Pb::NoticeDatas Notices();
// Chat: a line of the service itself, in a group or team.
void Say(World& world, const std::vector<std::int64_t>& listeners, ChannelKind kind, std::int64_t key,
         const Pb::PbGroupMessage& content);
// Group: what its members have together.
std::int64_t CupsOf(const World& world, const Group& group);
// Team: the others see how he is now.
void ShowInTeam(World& world, const Player& player);
// Season
Pb::Season ToPb(const SeasonPrototype& prototype);
// Shop: the dynamic ones of these ids, or all.
Pb::ShopInfos ShopsOf(const Player& player, const std::vector<std::int32_t>& ids);

} // namespace LocalWorld
