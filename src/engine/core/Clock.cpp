/*
 * Tells the time from one process-wide pointer: an installed clock answers when there is one,
 * otherwise a clock that reads the operating system.
 */
#include "engine/core/Clock.h"

#include <atomic>
#include <chrono>
#include <ctime>

namespace Engine {

namespace {

class SystemClock : public Clock {
public:
    std::int64_t UtcMilliseconds() const override {
        const auto now = std::chrono::system_clock::now().time_since_epoch();
        return std::chrono::duration_cast<std::chrono::milliseconds>(now).count();
    }
    double Seconds() const override {
        return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
    }
    int ZoneMinutes(std::int64_t utcMilliseconds) const override {
        const std::time_t moment = utcMilliseconds / 1000;
        std::tm local{};
        localtime_r(&moment, &local);
        // tm_gmtoff counts seconds east of UTC, daylight saving included: 19800 gives 330.
        return static_cast<int>(local.tm_gmtoff / 60);
    }
};

std::atomic<Clock*> installedClock = nullptr;

} // namespace

Clock& Clock::Current() {
    static SystemClock system;
    // The acquire pairs with the release in Install, so a thread that sees a new clock also sees
    // it fully built.
    Clock* clock = installedClock.load(std::memory_order_acquire);
    return clock ? *clock : system;
}

void Clock::Install(Clock* clock) { installedClock.store(clock, std::memory_order_release); }

} // namespace Engine
