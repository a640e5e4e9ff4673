#pragma once

#include <atomic>
#include <cstdint>

namespace Engine {

// Where the process learns what time it is. Tests put in a clock of their own.
class Clock {
public:
    virtual ~Clock() = default;

    // Milliseconds since 1970-01-01 UTC.
    virtual std::int64_t UtcMilliseconds() const = 0;
    // Seconds since some moment; never goes back.
    virtual double Seconds() const = 0;
    // Minutes that the zone of this machine is ahead of UTC at the given moment.
    virtual int ZoneMinutes(std::int64_t utcMilliseconds) const = 0;

    static Clock& Current();
    // The caller keeps the clock alive; none restores the system's own clock.
    static void Install(Clock* clock);
};

// A clock that stands still until it is moved. Other threads may read it meanwhile.
class ManualClock : public Clock {
public:
    explicit ManualClock(std::int64_t utcMilliseconds = 1'700'000'000'000) : utc(utcMilliseconds) {}

    std::int64_t UtcMilliseconds() const override { return utc; }
    double Seconds() const override { return seconds; }
    int ZoneMinutes(std::int64_t) const override { return zoneMinutes; }

    void Advance(std::int64_t milliseconds) {
        utc += milliseconds;
        seconds += static_cast<double>(milliseconds) / 1000.0;
    }
    void SetUtc(std::int64_t milliseconds) { utc = milliseconds; }
    void SetZone(int minutes) { zoneMinutes = minutes; }

private:
    std::atomic<std::int64_t> utc;
    std::atomic<double> seconds = 0;
    std::atomic<int> zoneMinutes = 0;
};

// Installs a clock for as long as the scope lives.
class ClockScope {
public:
    explicit ClockScope(Clock& clock) { Clock::Install(&clock); }
    ~ClockScope() { Clock::Install(nullptr); }
    ClockScope(const ClockScope&) = delete;
    ClockScope& operator=(const ClockScope&) = delete;
};

} // namespace Engine
