/*
 * Converts between timestamps and calendar times in UTC, the phone's zone and the server's zone.
 * The server's time is the phone's clock plus a stored difference, which SetServerClock replaces
 * together with the zone. To reach a zone, its offset is added to the timestamp and ToUtcTime
 * turns the sum into a DateTime, clamped to the calendar. The helpers for the start of a day, week
 * or month work on the DateTime as given, so the caller chooses the zone.
 */
#include "foundation/timing/Date.h"

#include <algorithm>
#include <atomic>
#include <cstdlib>
#include <stdexcept>

#include "engine/core/Clock.h"
#include "engine/core/Sandbox.h"
#include "foundation/logging/Log.h"
#include "foundation/timing/TimerManager.h"
#include "foundation/util/Numbers.h"

namespace Corvane::Tidewire::Common {

namespace {

std::int64_t PhoneNow() { return Engine::Clock::Current().UtcMilliseconds(); }

// Whether a difference to the server's clock counts. A server that shares the process with its client goes by
// its own clock.
std::atomic<bool>& IsCorrected() {
    static std::atomic<bool> isCorrected = true; // that of a sandbox begins as false
    return Engine::Sandbox::Own(isCorrected);
}

// A server that shares the process has a zone of its own as well.
struct ServerZone {
    std::atomic<std::int32_t> hours = 8;
};
std::atomic<std::int32_t>& ZoneHours() {
    static ServerZone zone;
    return Engine::Sandbox::Own(zone).hours;
}

std::int64_t Corrected(std::int64_t difference) { return PhoneNow() + (IsCorrected() ? difference : 0); }

std::int64_t ZoneMilliseconds(std::int64_t utc) {
    return Engine::Clock::Current().ZoneMinutes(utc) * 60'000ll;
}

std::int64_t SinceStart(const DateTime& time) {
    return (time.Ticks() - Date::UnixTimestampStart().Ticks()) / DateTime::TicksPerMillisecond;
}

// Converts the phone's calendar time to UTC, by the phone's zone at that moment.
std::int64_t LocalToUtc(std::int64_t local) {
    // The inner lookup treats the local time as if it were UTC, and the outer one asks again at
    // the moment this gives. Say the zone goes from +1 to +2 at 01:00 UTC: local 01:30 that day
    // first finds +2, which leads to 23:30 UTC the day before, where +1 holds, so the result is
    // 00:30 UTC.
    return local - ZoneMilliseconds(local - ZoneMilliseconds(local));
}

// The sum is made in 128 bits, since a large count of hours times its ticks doesn't fit in 64. At
// or past either end the result is Min or Max, whose kind is Unspecified; otherwise the kind of
// the given time is kept.
DateTime AddClamped(const DateTime& time, __int128 ticks) {
    const __int128 sum = time.Ticks() + ticks;
    if (sum <= 0) return DateTime::Min();
    if (sum >= DateTime::MaxTicks) return DateTime::Max();
    return DateTime(static_cast<std::int64_t>(sum), time.GetKind());
}

} // namespace

std::atomic<std::int64_t> Date::timestampDiffWithServer = 0;

std::int32_t Date::ServerUtcOffset() { return ZoneHours(); }

void Date::SetServerClock(std::int32_t zoneHours, std::int64_t difference) {
    // Taken before the new difference is stored, or it would come out as 0. Going from 0 to 5000
    // puts NowTimestamp 5 seconds ahead, and the delayed timers are moved by the same 5000.
    const std::int64_t change = difference - timestampDiffWithServer;
    ZoneHours() = zoneHours;
    timestampDiffWithServer = difference;
    IsCorrected() = true;
    if (change != 0) TimerManager::Instance().MoveDelayed(change);
}

void Date::SetServerZone() { ZoneHours() = Engine::Clock::Current().ZoneMinutes(PhoneNow()) / 60; }

std::int64_t Date::NowTimestamp() { return Corrected(timestampDiffWithServer); }

DateTime Date::ServerNow(std::int64_t difference) { return FromUnixTimestamp(Corrected(difference)); }

DateTime Date::LocalNow() {
    const std::int64_t now = PhoneNow();
    return ToUtcTime(now + ZoneMilliseconds(now) + timestampDiffWithServer).As(DateTime::Kind::Local);
}

std::int64_t Date::WithinCalendar(std::int64_t timestamp) {
    // Whole milliseconds from 1970 to both ends of the calendar. The division drops the last 9999
    // ticks of Max, so adding the result back stays in range.
    static const std::int64_t first = SinceStart(DateTime::Min()), last = SinceStart(DateTime::Max());
    return std::clamp(timestamp, first, last);
}

std::int64_t Date::UnixTimestamp(const DateTime& serverTime) {
    // Expects the wall time of the server's zone: at +8, 08:00 on 1 January 1970 gives 0.
    // FromUnixTimestamp is the reverse.
    return SinceStart(serverTime) - ServerUtcOffset() * 3'600'000ll;
}

std::int64_t Date::LocalUnixTimestamp(const DateTime& localTime) {
    const std::int64_t wall = SinceStart(localTime);
    // Only a Utc time is taken as it stands; Local and Unspecified both count as the phone's wall
    // time.
    return localTime.GetKind() == DateTime::Kind::Utc ? wall : LocalToUtc(wall);
}

DateTime Date::FromUnixTimestamp(std::int64_t timestamp) {
    // The result holds the server's wall time but carries the kind Utc, which it gets from
    // UnixTimestampStart.
    return ToUtcTime(SaturatingSum(timestamp, ServerUtcOffset() * 3'600'000ll));
}

DateTime Date::ToServerTime(const DateTime& time) { return FromUnixTimestamp(LocalUnixTimestamp(time)); }

DateTime Date::ToUtcTime(std::int64_t timestamp) {
    return UnixTimestampStart().AddMilliseconds(WithinCalendar(timestamp));
}

DateTime Date::ToLocalTime(std::int64_t timestamp) {
    // The zone is looked up at the clamped timestamp, so the clock isn't asked about a moment
    // outside the calendar.
    return ToUtcTime(SaturatingSum(timestamp, ZoneMilliseconds(WithinCalendar(timestamp))))
        .As(DateTime::Kind::Local);
}

DateTime Date::SafeAddHours(const DateTime& time, std::int64_t hours) {
    return AddClamped(time, static_cast<__int128>(hours) * 3'600'000 * DateTime::TicksPerMillisecond);
}

DateTime Date::SafeAddMilliseconds(const DateTime& time, std::int64_t milliseconds) {
    return AddClamped(time, static_cast<__int128>(milliseconds) * DateTime::TicksPerMillisecond);
}

DateTime Date::ReadTimeFromDb(std::string_view text) {
    const std::optional<DateTime> time = DateTime::Parse(text);
    if (!time) throw std::invalid_argument("no time: " + std::string(text));
    // Only the label changes; the hours stay as they were in the text.
    return time->As(DateTime::Kind::Utc);
}

DateTime Date::DayStart(const DateTime& time, int dayOffset) { return time.Date().AddDays(dayOffset); }

DateTime Date::GetNewTime(const DateTime& time, int dayOffset, int hour, int minute, int second) {
    // The time of day is added as a length and not checked, so hour 24 gives the next midnight.
    return DayStart(time, dayOffset).AddMilliseconds(((hour * 60 + minute) * 60ll + second) * 1000);
}

DateTime Date::WeekStart(const DateTime& time) {
    // Counts the days since Monday: Monday is 1 and gives 0, Wednesday gives 2, and Sunday is 0
    // and gives 6, so it belongs to the week that began before it.
    return DayStart(time, -((static_cast<int>(time.GetDayOfWeek()) + 6) % 7));
}

DateTime Date::FirstDayOfMonth(const DateTime& time, int) { return DayStart(time, 1 - time.Day()); }

// Goes by the first of the month, so AddMonths has no day to cut: 31 January becomes 1 January, 1
// February, then 31 January at midnight. December 9999 throws, as the next month is outside the
// calendar.
DateTime Date::LastDayOfMonth(const DateTime& time) { return FirstDayOfMonth(time).AddMonths(1).AddDays(-1); }

DateTime Date::GetMonthEndTime(const DateTime& time) {
    // The last millisecond of the month, such as 30 April 23:59:59.999.
    return LastDayOfMonth(time).AddDays(1).AddMilliseconds(-1);
}

DateTime Date::FirstDayOfPreviousMonth(const DateTime& time) {
    // The step to the first comes before the change of month. From 31 March, AddMonths alone would
    // give the end of February.
    return time.AddDays(1 - time.Day()).AddMonths(-1);
}

DateTime Date::LastDayOfPrdviousMonth(const DateTime& time) { return time.AddDays(-time.Day()); }

bool Date::IsSameDay(std::int64_t first, std::int64_t second) {
    return FromUnixTimestamp(first).Date() == FromUnixTimestamp(second).Date();
}

bool Date::IsSameDay(const DateTime& first, const DateTime& second, std::int64_t testDaySeconds) {
    if (testDaySeconds == 0) return first.Date() == second.Date();
    const std::int64_t length = testDaySeconds * 1000;
    // Test days are counted from 1970 UTC and not from the server's midnight. With 600 seconds,
    // timestamps 599999 and 600000 fall in different days.
    return UnixTimestamp(first) / length == UnixTimestamp(second) / length;
}

bool Date::IsSameDayWithOffset(const DateTime& first, const DateTime& second, std::int64_t offset) {
    const std::int64_t earliest = std::min(first.Ticks(), second.Ticks()) / DateTime::TicksPerMillisecond;
    // Subtracting more than the earlier time holds would go below year 1 and throw.
    if (offset >= earliest) return false;
    // Moving both times back turns the later day start into midnight. With an offset of 18000000,
    // five hours, 04:59 still counts to the day before.
    return first.AddMilliseconds(-offset).Date() == second.AddMilliseconds(-offset).Date();
}

std::int32_t Date::DaySpan(std::int64_t first, std::int64_t second) {
    // Both are cut to midnight in the server's zone first, so 23:59 to 00:01 is 1 day. The span is
    // negative when the second is earlier.
    const std::int64_t ticks =
        DayStart(FromUnixTimestamp(second)).Ticks() - DayStart(FromUnixTimestamp(first)).Ticks();
    return static_cast<std::int32_t>(ticks / DateTime::TicksPerDay);
}

std::string Date::Format(const DateTime& time, std::string_view format) {
    std::string text;
    for (std::size_t at = 0; at < format.size();) {
        const std::size_t open = format.find("{0", at);
        const std::size_t end = open == std::string_view::npos ? open : format.find('}', open);
        text += format.substr(at, std::min(open, format.size()) - at);
        // A "{0" that is never closed, and the text after the last placeholder, are copied as they
        // are.
        if (end == std::string_view::npos)
            return text + std::string(format.substr(std::min(open, format.size())));
        // What stands between "{0" and "}": ":dd" gives the day by that picture, while "{0}"
        // leaves it empty and takes the default picture.
        const std::string_view picture = format.substr(open + 2, end - open - 2);
        text += picture.starts_with(':') ? time.ToText(picture.substr(1)) : time.ToText();
        at = end + 1;
    }
    return text;
}

std::string Date::FullFormat(const DateTime& time, bool withMilliseconds) {
    return time.ToText(withMilliseconds ? "yyyy-MM-dd HH:mm:ss.fff" : "yyyy-MM-dd HH:mm:ss");
}

std::string Date::FullFormat2(const DateTime& time, bool withMilliseconds) {
    return time.ToText(withMilliseconds ? "yyyyMMddHHmmss.fff" : "yyyyMMddHHmmss");
}

std::string Date::GetLogTime() {
    const std::int64_t now = PhoneNow();
    const int zone = Engine::Clock::Current().ZoneMinutes(now);
    char sign[8];
    // The sign is chosen from the whole offset, as -30 / 60 is 0 and would lose it: -30 gives
    // "-0030", 330 gives "+0530".
    std::snprintf(sign, sizeof sign, "%c%02d%02d", zone < 0 ? '-' : '+', std::abs(zone) / 60 % 100,
                  std::abs(zone) % 60);
    return ToLocalTime(now).ToText() + " " + sign;
}

bool Date::SetLocalTime(const DateTime&) {
    logger->Error("SetLocalTime failed:the clock can't be set here");
    return false;
}

} // namespace Corvane::Tidewire::Common
