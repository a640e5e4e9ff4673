#pragma once

#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

// A date and time of day from year 1 to year 9999 in steps of 100 ns. The kind says which zone was meant; it
// takes no part in comparisons or sums.
class DateTime {
public:
    enum class Kind { Unspecified, Utc, Local };
    enum class DayOfWeek { Sunday, Monday, Tuesday, Wednesday, Thursday, Friday, Saturday };

    static constexpr std::int64_t TicksPerMillisecond = 10'000;
    static constexpr std::int64_t TicksPerDay = 864'000'000'000;
    static constexpr std::int64_t MaxTicks = 3'155'378'975'999'999'999;

    constexpr DateTime() = default;
    // Throws std::out_of_range outside the calendar.
    explicit DateTime(std::int64_t ticks, Kind kind = Kind::Unspecified);
    DateTime(int year, int month, int day, int hour = 0, int minute = 0, int second = 0, int millisecond = 0,
             Kind kind = Kind::Unspecified);

    static DateTime Min() { return DateTime(0); }
    static DateTime Max() { return DateTime(MaxTicks); }

    std::int64_t Ticks() const { return ticks; }
    Kind GetKind() const { return kind; }
    DateTime As(Kind newKind) const { return DateTime(ticks, newKind); }

    int Year() const;
    int Month() const;
    int Day() const;
    int Hour() const { return static_cast<int>(ticks / (TicksPerDay / 24) % 24); }
    int Minute() const { return static_cast<int>(ticks / (TicksPerMillisecond * 60'000) % 60); }
    int Second() const { return static_cast<int>(ticks / (TicksPerMillisecond * 1000) % 60); }
    int Millisecond() const { return static_cast<int>(ticks / TicksPerMillisecond % 1000); }
    DayOfWeek GetDayOfWeek() const { return static_cast<DayOfWeek>((ticks / TicksPerDay + 1) % 7); }
    DateTime Date() const { return DateTime(ticks - ticks % TicksPerDay, kind); }

    // These throw std::out_of_range too.
    DateTime AddTicks(std::int64_t more) const { return Add(more, 1); }
    DateTime AddMilliseconds(std::int64_t more) const { return Add(more, TicksPerMillisecond); }
    DateTime AddDays(std::int64_t more) const { return Add(more, TicksPerDay); }
    // The day is cut to the length of the month.
    DateTime AddMonths(int more) const;

    // Pictures such as "yyyy-MM-dd HH:mm:ss.fff"; letters that mean nothing stand for themselves.
    std::string ToText(std::string_view picture = "yyyy-MM-dd HH:mm:ss") const;
    // "2024-03-10 12:00:00", with '/' or '-', with or without time and fraction; none for anything else.
    static std::optional<DateTime> Parse(std::string_view text);

    friend std::strong_ordering operator<=>(const DateTime& a, const DateTime& b) {
        return a.ticks <=> b.ticks;
    }
    friend bool operator==(const DateTime& a, const DateTime& b) { return a.ticks == b.ticks; }

private:
    DateTime Add(std::int64_t count, std::int64_t ticksOfEach) const;

    std::int64_t ticks = 0;
    Kind kind = Kind::Unspecified;
};
