#pragma once

#include <cstdint>

#include "data/records/items/ItemList.h"

// What servers tune through text options.
namespace Corvane::Ironvale::Common {

// Features that can be opened, closed or locked.
enum class SystemSwitch : std::int32_t {
    Announcement = 0,
    MailUI = 1,
    BattleReport = 2,
    Garage = 3,
    Crew = 4,
    GarageInfo = 5,
    GroupMainUI = 6,
    FriendUI = 7,
    GrowthRoad = 8,
    AvatarUI = 9,
    BattlePatternUI = 10,
    MatchUI = 11,
    PlayerInfoUI = 12,
    Rank = 13,
    Setting = 14,
    Shop = 15,
    Chat = 16,
    Season = 17,
    Activity = 18,
    Hall = 19,
    PopUpWindow = 20,
    Marquee = 21,
    Language = 22,
    BattleExpression = 23,
    FeedBack = 24,
    FCM = 100,
    OverseaApp = 201,
};

enum class SwitchStatus : std::int32_t { Lock = 0, Off = 1, On = 2 };

// Adverts that are rewarded.
struct AdConfig {
    std::int64_t Cd = 0; // ms between two of them
    ItemList Rewards;
};

// Limits for young players.
struct Fcm {
    std::int32_t ShopRandomChestLimit = 0;
};

// A daily opening period, in milliseconds after the start of the day.
struct DayOpenTime {
    std::int64_t OpenAt = 0;
    std::int64_t ColseAt = 0;
};

} // namespace Corvane::Ironvale::Common

using Corvane::Ironvale::Common::AdConfig;
using Corvane::Ironvale::Common::DayOpenTime;
using Corvane::Ironvale::Common::Fcm;
using Corvane::Ironvale::Common::SwitchStatus;
using Corvane::Ironvale::Common::SystemSwitch;
