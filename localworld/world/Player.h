#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <set>
#include <string>

#include "data/inventory/ItemEntityData.h"
#include "data/records/Enumerations.h"
#include "data/records/activities/ActivityRecords.h"
#include "proto/battle_report.pb.h"
#include "proto/chat.pb.h"
#include "proto/login.pb.h"
#include "proto/profile.pb.h"

namespace LocalWorld {

struct Mail {
    Pb::MailHead head;
    Pb::MailBody body;
};

// What somebody queues for.
struct QueuePlace {
    std::int32_t battleId = 0;
    std::int32_t slotId = 0; // of the mode choice; 0 for none
    std::int32_t tankId = 0; // prototype id
    std::int64_t since = 0;  // 0 for now
};

// Somebody who plays, with all that the service knows of him. Most of it is kept in the messages that he gets
// it in. What is to outlast the process is listed in KeptWorld.cpp.
struct Player {
    std::int64_t Id() const { return data.info().id(); }
    Pb::PlayerInfo& Info() { return *data.mutable_info(); }
    bool IsOnline() const { return data.info().status() != static_cast<std::int32_t>(PlayerStatus::Offline); }
    // His progress in one task or sign-in day; begins now when there is none.
    Pb::PlayerActivity& Activity(const ActivityPrototype& activity, std::int32_t subId);
    // Counts cups that he has won, or lost if below 0, for the leaderboards of the day and the week.
    void CountCups(std::int64_t at, std::int32_t tankId, std::int32_t won);

    Pb::PbPlayerData data;
    Pb::PlayerExtraData extra;
    ItemEntityData items; // tanks and crew members too
    Pb::PlayerSeasonData season, lastSeason;
    std::int64_t seasonStart = 0; // when the season began that he is in
    std::int64_t dayBegunAt = 0;  // the last day on which he was there
    Pb::PlayerTasks tasks;
    Pb::PlayerShopData shop;
    Pb::PlayerActivitys activities;
    Pb::PlayerRandomChests chests;
    Pb::PbFriendData friends;
    Pb::TextMessages waitingLines; // the lines between him and friends since he last asked for them
    Pb::TextMessages toldLines;    // the lines in the last answer, which may have got lost
    Pb::Longs appliedGroups;
    Pb::PlayerStatistics statistics;
    std::map<std::string, Mail> mails;
    std::set<std::string> usedGiftCodes;
    Pb::PbBlockingPlayers blocked; // whose team invitations he refuses
    std::map<std::int64_t, Pb::PbBattleReport> reports;
    std::set<std::int64_t> newReports; // that he hasn't acknowledged
    std::map<std::pair<std::int64_t, std::int32_t>, std::int32_t>
        cupsWon; // by beginning of the day, and tank
    std::string inviteCode;
    std::string gameGo;          // the battle that he is in, as his client gets it at a login; empty for none
    bool isAtBattle = false;     // his client has been in its channel
    std::int32_t battleSlot = 0; // for which he had queued
    std::optional<QueuePlace> lostPlace; // his place in the queue while he has no connection
    std::int64_t leftAt = 0;             // when his last connection ended
    std::int64_t heardAt = 0;            // when his client last sent a request
};

} // namespace LocalWorld
