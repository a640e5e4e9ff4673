#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "data/inventory/ItemEntityData.h"
#include "data/records/Enumerations.h"
#include "data/records/items/ItemList.h"
#include "proto/battle_report.pb.h"
#include "proto/group.pb.h"
#include "proto/login.pb.h"
#include "proto/match.pb.h"
#include "proto/shop.pb.h"

namespace LocalWorld {

class World;
struct Group;
struct Player;
struct QueuePlace;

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

// Login. Sets his status, which friends, group and team see.
void BeThere(World& world, Player& player, PlayerStatus status);
// His connection has ended.
void Leave(World& world, Player& player);
void ListItems(const ItemEntityData& items, Pb::LoginResponse& lists);
// System. A step that the service itself sees him take; he is told.
void FinishStep(World& world, Player& player, ClientNewbieStep step);
// Changes the tables here and in all clients, by a PbUpdatePrototypes as JSON; an empty text is no patch.
// Throws std::invalid_argument for a broken one.
void PatchTables(World& world, const std::string& json);
// Garage: the tank that others see him with.
void Equip(World& world, Player& player, std::int32_t tankId);
// Profile. Both refuse a name that is taken, empty or too long.
void CheckName(World& world, const std::string& name);
void Rename(World& world, Player& player, const std::string& name);
// Match. A player who is away gets his place when he comes back.
void Enqueue(World& world, Player& player, const QueuePlace& place);
void Dequeue(World& world, Player& player); // if he queues
bool Waits(const World& world, const Player& player);
Ptr<Pb::BattleMatchStatistics> Waiting(const World& world, std::int32_t battleId); // how many queue for it
// Refuses him a mode for which he hasn't had the cups in this season. 0 is no mode.
void CheckMode(const Player& player, std::int32_t slotId);
// Offers him all modes with the battles of this hour. A team goes on to them with its leader.
void OfferBattles(World& world, Player& player);
// From now on the slot offers this battle to everybody, alone or in a team, whatever the hour's is.
void ChooseBattle(World& world, std::int32_t slotId, std::int32_t battleId);
// His queue has ended in this battle; his client is told, and again at its next login.
void EnterBattle(World& world, Player& player, const Pb::GameGo& assignment);
void RepeatAssignment(World& world, const Player& player); // to a client that may have missed it
void LeaveBattle(World& world, Player& player);            // he may queue again
// A battle is over: he gets what the report gives him, but no more medals than he can still win, and a star
// medal for the slot's first win of the day. The report that he is sent says so.
void EndBattle(World& world, Player& player, Pb::PbBattleReport report);
void TellAttributes(World& world, const Player& player); // cups and experience
void RenewTokens(World& world, Player& player);          // the medals that he can still win, when it is time
void RepeatReports(World& world, const Player& player);  // those that he hasn't acknowledged
// Mail
void ThrowAwayOldMails(Player& player);
void SendMail(World& world, Player& player, const std::string& title, const std::string& content,
              const ItemList& items);
// For everybody. It replaces one with the same id. The picture is an address, empty for none.
void PostNotice(World& world, std::int64_t id, const std::string& title, const std::string& content,
                const std::string& picture = "");
// Chat: a line of the service itself, in a group or team.
void Say(World& world, const std::vector<std::int64_t>& listeners, ChannelKind kind, std::int64_t key,
         const Pb::PbGroupMessage& content);
// A line that runs through everybody's hall: a row of the marquees, and what its text is filled with.
void Announce(World& world, std::int32_t marquee, const std::vector<std::string>& params);
// Searches: whether the name contains the query, in upper or lower case.
bool IsFound(const std::string& query, const std::string& name);
// Group: the cups of all its members.
std::int64_t CupsOf(const World& world, const Group& group);
Pb::MsgMember Named(const Player& player);
// Team: its leader's mode has gone on to another battle.
void FollowLeader(World& world, const Player& leader, std::int32_t battleBefore,
                  const Pb::PlayerModeSlot& mode);
// Shows his team how he is now.
void ShowInTeam(World& world, const Player& player);
// He is away, or has been: all team invitations and applications from him and to him end.
void EndTeamRequests(World& world, const Player& player);
void ShowTank(World& world, Player& player); // the one that he plays has changed
// Shop: the dynamic shops with these ids, or all of them.
Pb::ShopInfos ShopsOf(const Player& player, const std::vector<std::int32_t>& ids);

} // namespace LocalWorld
