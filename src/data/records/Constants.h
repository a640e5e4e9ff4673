/*
 * Gathers fixed limits, time spans, id ranges and server names as compile-time values. The spans
 * come in several units, among them milliseconds, 100 ns ticks, whole hours and chrono minutes.
 * Only the chrono ones are converted by the compiler, so check the unit before combining two plain
 * integers.
 */
#pragma once

#include <chrono>
#include <cstdint>

namespace Corvane::Ironvale::Common {

struct Constants {
    static constexpr std::int32_t Mtu = 1400; // bytes

    static constexpr std::int64_t MinuteMilliSeconds = 60'000;
    static constexpr std::int64_t HourMilliSeconds = 3'600'000;
    static constexpr std::int64_t DayMilliSeconds = 86'400'000;
    static constexpr std::int64_t WeekMillisecond = 604'800'000;
    static constexpr std::int64_t MilliSecondTicks = 10'000; // ticks of 100 ns
    // 3,600,000 ms times 10,000 ticks. This is beyond the int32_t maximum of 2,147,483,647, so
    // keep it in 64 bits.
    static constexpr std::int64_t HourTicks = 36'000'000'000;

    static constexpr std::int32_t TeamBlockingPlayerTime = 10;
    // 30 times 60,000 gives 1,800,000 ms.
    static constexpr std::int64_t PlayerAliveTime = 30 * MinuteMilliSeconds;
    static constexpr std::int64_t PlayerCachedTimes = 60'000;      // ms
    static constexpr std::int64_t MaxPlayerCachedTimes = 240'000;  // ms
    static constexpr std::int64_t SendHeartbeatInterval = 300'000; // ms

    static constexpr std::int32_t MaxNameByteLen = 20; // wide characters count as two
    // Counted as two each, seven wide characters take 14 of the 20 above.
    static constexpr std::int32_t MaxNameChineseCharLen = 7;
    static constexpr std::int32_t GameConnectTokenLength = 6;
    static constexpr std::int32_t GameChannelPasswordLength = 6;
    static constexpr std::int32_t ServiceConnectTokenLength = 6;

    static constexpr std::int32_t PlayerDataExpirationHours = 480;
    static constexpr std::int32_t PlayerProfileExpirationHours = 24;
    static constexpr std::int32_t AccountDataExpirationHours = 360;
    static constexpr std::chrono::minutes ConnectTokenExpiration = std::chrono::hours(2);
    // The same span as PlayerDataExpirationHours, 20 days, but not derived from it, so a change to
    // one leaves the other behind.
    static constexpr std::chrono::minutes PlayerDataExpiration = std::chrono::hours(480);
    static constexpr std::chrono::minutes PlayerMessageExpiration = std::chrono::hours(720);
    static constexpr std::chrono::minutes PlayerDeviceExpiration = std::chrono::minutes(20);
    // 360 times 60 plus 20 gives 21,620 minutes, 20 more than AccountDataExpirationHours.
    static constexpr std::chrono::minutes AccountDataExpiration =
        std::chrono::hours(360) + std::chrono::minutes(20);

    // The two sides of a battle.
    static constexpr std::int32_t Alliance1 = 1;
    static constexpr std::int32_t Alliance2 = 2;

    // Player ids of participants that no player drives.
    static constexpr std::int32_t MaxAiPlayerId = -100;
    // Below zero, Min is the number further from 0. An id of -10,000 is still in this range,
    // -10,001 is in the next one, and -50 is in neither.
    static constexpr std::int32_t MinAiPlayerId = -10'000;
    static constexpr std::int32_t MaxNpcPlayerId = -10'001;
    static constexpr std::int32_t MinNpcPlayerId = -20'000;
};

// Names of the back-end's servers.
struct ServerType {
    // These are plain C strings: == on two of them compares addresses, so compare the text
    // instead.
    static constexpr const char* CenterHub = "centerHub";
    static constexpr const char* Online = "online";
    static constexpr const char* Db = "db";
    static constexpr const char* Rank = "rank";
    static constexpr const char* Match = "match";
    static constexpr const char* Game = "game";
    static constexpr const char* Center = "center";
    static constexpr const char* Chat = "chat";
    static constexpr const char* Social = "social";
    static constexpr const char* EventLog = "eventLog";
    static constexpr const char* Manage = "manage";
    static constexpr const char* Guard = "guard";
    static constexpr const char* GlobalMatch = "globalMatch";
};

} // namespace Corvane::Ironvale::Common

using Corvane::Ironvale::Common::Constants;
using Corvane::Ironvale::Common::ServerType;
