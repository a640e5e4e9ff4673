/*
 * Calendar arithmetic on one number, the 100 ns ticks since 1 January of year 1. std::chrono turns
 * whole days into year, month and day and back, while the time of day is plain division of the
 * ticks. Sums end in the constructor that takes ticks, which refuses a value outside the calendar,
 * and Parse turns that exception into an empty result.
 */
#include "foundation/timing/DateTime.h"

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <stdexcept>

namespace {

using std::chrono::day;
using std::chrono::days;
using std::chrono::sys_days;
using std::chrono::year;
using std::chrono::year_month_day;

constexpr sys_days kFirstDay = year{1} / 1 / 1;

year_month_day DateOf(std::int64_t ticks) { return kFirstDay + days(ticks / DateTime::TicksPerDay); }

std::int64_t TicksOf(year_month_day date) {
    // ok() refuses days that the month doesn't have, such as 30 February; the year limits keep the
    // ticks within 0 and MaxTicks.
    if (!date.ok() || date.year() < year{1} || date.year() > year{9999})
        throw std::out_of_range("no such date in the calendar");
    return (sys_days(date) - kFirstDay).count() * DateTime::TicksPerDay;
}

std::string Padded(int number, std::size_t digits) {
    std::string text = std::to_string(number);
    return std::string(text.size() < digits ? digits - text.size() : 0, '0') + text;
}

} // namespace

DateTime::DateTime(std::int64_t ticks, Kind kind) : ticks(ticks), kind(kind) {
    if (ticks < 0 || ticks > MaxTicks) throw std::out_of_range("a time outside the calendar");
}

DateTime::DateTime(int y, int m, int d, int hour, int minute, int second, int millisecond, Kind kind)
    : kind(kind) {
    if (hour < 0 || hour > 23 || minute < 0 || minute > 59 || second < 0 || second > 59 || millisecond < 0 ||
        millisecond > 999)
        throw std::out_of_range("no such time of day");
    // Must come before the conversion below, as chrono's month and day can't hold negative
    // numbers.
    if (m < 1 || d < 1) throw std::out_of_range("no such date in the calendar");
    ticks = TicksOf(year{y} / static_cast<int>(m) / static_cast<int>(d)) +
            (((hour * 60 + minute) * 60ll + second) * 1000 + millisecond) * TicksPerMillisecond;
}

int DateTime::Year() const { return static_cast<int>(DateOf(ticks).year()); }
int DateTime::Month() const { return static_cast<int>(static_cast<unsigned>(DateOf(ticks).month())); }
int DateTime::Day() const { return static_cast<int>(static_cast<unsigned>(DateOf(ticks).day())); }

DateTime DateTime::Add(std::int64_t count, std::int64_t ticksOfEach) const {
    std::int64_t more = 0, sum = 0;
    // An overflow of 64 bits is reported like a time outside the calendar. A sum that fits is
    // still checked by the constructor.
    if (__builtin_mul_overflow(count, ticksOfEach, &more) || __builtin_add_overflow(ticks, more, &sum))
        throw std::out_of_range("a time outside the calendar");
    return DateTime(sum, kind);
}

DateTime DateTime::AddMonths(int more) const {
    const year_month_day date = DateOf(ticks);
    // Year and month move without the day, which is then cut to the new month: 31 January 2024
    // plus 1 gives 29 February, at the same time of day.
    const std::chrono::year_month target = date.year() / date.month() + std::chrono::months(more);
    const day last = (target / std::chrono::last).day();
    return DateTime(TicksOf(target / std::min(date.day(), last)) + ticks % TicksPerDay, kind);
}

std::string DateTime::ToText(std::string_view picture) const {
    std::string text;
    for (std::size_t at = 0; at < picture.size();) {
        const char letter = picture[at];
        // A run of the same letter is one field and its length is the width: "yyyy-MM" splits into
        // "yyyy", "-" and "MM". At the end of the picture nothing is found, and its size serves as
        // the end.
        const std::size_t end = std::min(picture.find_first_not_of(letter, at), picture.size());
        const std::size_t length = end - at;
        switch (letter) {
        // Only "yy" shortens the year, 2024 to "24". Other widths pad with zeros but don't cut.
        case 'y': text += length == 2 ? Padded(Year() % 100, 2) : Padded(Year(), length); break;
        case 'M': text += Padded(Month(), length); break;
        case 'd': text += Padded(Day(), length); break;
        case 'H': text += Padded(Hour(), length); break;
        // Twelve-hour clock without a zero: hour 0 and hour 12 give 12, hour 13 gives 1.
        case 'h': text += Padded((Hour() + 11) % 12 + 1, length); break;
        case 'm': text += Padded(Minute(), length); break;
        case 's': text += Padded(Second(), length); break;
        case 'f':
            // The fraction of the second as seven digits, cut and not rounded: 45 ms is 450000
            // ticks, "0450000", so "fff" gives "045".
            text += Padded(static_cast<int>(ticks % (TicksPerMillisecond * 1000)), 7).substr(0, length);
            break;
        default: text.append(length, letter); break;
        }
        at = end;
    }
    return text;
}

std::optional<DateTime> DateTime::Parse(std::string_view text) {
    // sscanf needs a terminating zero, which a string_view doesn't promise. The rest below is a
    // view of this copy for the same reason.
    const std::string copy(text);
    int y = 0, m = 0, d = 0, hour = 0, minute = 0, second = 0, used = 0, dateEnd = 0;
    char first = 0, other = 0;
    // %n isn't counted in the result, so 5 means that three numbers and two separators were read.
    if (std::sscanf(copy.c_str(), "%4d%c%2d%c%2d%n", &y, &first, &m, &other, &d, &dateEnd) != 5 ||
        first != other || (first != '-' && first != '/'))
        return std::nullopt;
    std::string_view rest = std::string_view(copy).substr(static_cast<std::size_t>(dateEnd));
    std::int64_t fraction = 0;
    if (!rest.empty()) {
        if (rest[0] != ' ' && rest[0] != 'T') return std::nullopt;
        // Seconds may be missing. The first %n notes the end of the minutes and the second
        // overwrites it once seconds are read: 5 for "12:00", 8 for "12:00:00".
        if (std::sscanf(rest.data() + 1, "%2d:%2d%n:%2d%n", &hour, &minute, &used, &second, &used) < 2)
            return std::nullopt;
        rest.remove_prefix(static_cast<std::size_t>(used) + 1);
        // Starts at one second and shrinks tenfold per digit: ".25" adds 2 * 1000000 + 5 * 100000
        // ticks, 250 ms. After seven digits the unit is 0 and further ones add nothing.
        std::int64_t unit = TicksPerMillisecond * 1000;
        if (rest.starts_with('.'))
            for (rest.remove_prefix(1); !rest.empty() && rest[0] >= '0' && rest[0] <= '9';
                 rest.remove_prefix(1))
                fraction += (rest[0] - '0') * (unit /= 10);
        // Anything left over, such as a zone mark, makes the whole text invalid.
        if (!rest.empty()) return std::nullopt;
    }
    try {
        // The constructor checks the ranges, so hour 24 or 30 February ends in the catch.
        return DateTime(y, m, d, hour, minute, second).AddTicks(fraction);
    } catch (const std::out_of_range&) {
        return std::nullopt;
    }
}
