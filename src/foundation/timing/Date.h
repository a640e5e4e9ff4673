#pragma once

#include <atomic>
#include <cstdint>
#include <string>
#include <string_view>
#include <variant>

#include "foundation/timing/DateTime.h"

namespace Corvane::Tidewire::Common {

// The server's clock, on which the whole client decides. A timestamp is milliseconds since 1970 UTC; server
// time is the calendar time of the server's zone. Until the server has answered, the phone's clock and zone
// +8 serve.
class Date {
public:
    static std::int32_t ServerUtcOffset(); // hours
    // Milliseconds, server minus phone.
    static std::int64_t TimestampDiffWithServer() { return timestampDiffWithServer; }
    // Takes the clock from the server's answer to the time request. Timers that were set by a delay keep
    // their length.
    static void SetServerClock(std::int32_t zoneHours, std::int64_t difference);
    // For servers: takes the zone of their machine.
    static void SetServerZone();
    static DateTime UnixTimestampStart() { return DateTime(1970, 1, 1, 0, 0, 0, 0, DateTime::Kind::Utc); }

    static std::int64_t NowTimestamp();
    static DateTime ServerNow() { return ServerNow(timestampDiffWithServer); }
    static DateTime ServerNow(std::int64_t difference);
    static DateTime UtcNow() { return ServerNow(); }
    static DateTime LocalNow();

    // The nearest timestamp within the calendar: servers write "never" as the largest number. Everything here
    // that makes a time of a timestamp does the same.
    static std::int64_t WithinCalendar(std::int64_t timestamp);

    static std::int64_t UnixTimestamp(const DateTime& serverTime);
    static std::int64_t ServerUnixTimestamp(const DateTime& serverTime) { return UnixTimestamp(serverTime); }
    static std::int64_t LocalUnixTimestamp(const DateTime& localTime);
    static DateTime FromUnixTimestamp(std::int64_t timestamp);
    static DateTime ToServerTime(std::int64_t timestamp) { return FromUnixTimestamp(timestamp); }
    static DateTime ToServerTime(const DateTime& time);
    static DateTime ToUtcTime(std::int64_t timestamp);
    static DateTime ToLocalTime(std::int64_t timestamp);
    // Clamped to the ends of the calendar.
    static DateTime SafeAddHours(const DateTime& time, std::int64_t hours);
    static DateTime SafeAddMilliseconds(const DateTime& time, std::int64_t milliseconds);
    // Throws std::invalid_argument for a text that is no time.
    static DateTime ReadTimeFromDb(std::string_view text);
    static DateTime ReadTimeFromDb(const DateTime& time) { return time.As(DateTime::Kind::Utc); }

    static DateTime DayStart(const DateTime& time, int dayOffset = 0);
    static DateTime GetNewTime(const DateTime& time, int dayOffset, int hour, int minute, int second);
    static DateTime WeekStart(const DateTime& time); // Monday
    static DateTime FirstDayOfMonth(const DateTime& time, int dayOffset = 0);
    static DateTime LastDayOfMonth(const DateTime& time);
    static DateTime GetMonthEndTime(const DateTime& time);
    static DateTime FirstDayOfPreviousMonth(const DateTime& time); // at the time of day that was given
    static DateTime LastDayOfPrdviousMonth(const DateTime& time);  // the same
    static bool IsSameDay(std::int64_t first, std::int64_t second);
    // With testDaySeconds above 0, days of that length count in place of calendar days.
    static bool IsSameDay(const DateTime& first, const DateTime& second, std::int64_t testDaySeconds);
    // For days that begin "offset" milliseconds after midnight.
    static bool IsSameDayWithOffset(const DateTime& first, const DateTime& second, std::int64_t offset);
    static std::int32_t DaySpan(std::int64_t first, std::int64_t second);

    static std::string Format(const DateTime& time, std::string_view format); // "{0:yyyy-MM-dd}"
    static std::string FullFormat(const DateTime& time, bool withMilliseconds = false);
    static std::string FullFormat2(const DateTime& time, bool withMilliseconds = false);
    static std::string GetLogTime();

    // Sets the machine's clock, which phones don't allow: logs that and gives false.
    static bool SetLocalTime(const DateTime& time);

private:
    static std::atomic<std::int64_t> timestampDiffWithServer; // timers are also set by threads
};

} // namespace Corvane::Tidewire::Common

using Corvane::Tidewire::Common::Date;
