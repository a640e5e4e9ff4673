/*
 * Puts a seeded random source and a shifted clock in place of the program's current ones when
 * --seed or --now is given. Take parses the value, builds the object, keeps it in a unique_ptr and
 * passes a bare pointer to Install. The destructor takes the pointers out again before the objects
 * go.
 */
#include "engine/core/SeedAndDate.h"

#include <chrono>
#include <ctime>
#include <mutex>
#include <stdexcept>
#include <string>

#include "engine/core/NumberFromText.h"

namespace Engine {

namespace {

// Random numbers that any thread may draw.
class SharedRandom : public SeededRandom {
public:
    using SeededRandom::SeededRandom;
    double Unit() override {
        const std::lock_guard guard(lock);
        return SeededRandom::Unit();
    }

private:
    std::mutex lock;
};

// Runs like the real clock, but starts at another moment.
class SetClock : public Clock {
public:
    // The distance is measured once: with the real clock at 5000 and now at 8000, ahead is 3000,
    // and a real 5200 reads as 8200.
    SetClock(const Clock& real, std::int64_t now) : real(real), ahead(now - real.UtcMilliseconds()) {}

    std::int64_t UtcMilliseconds() const override { return real.UtcMilliseconds() + ahead; }
    double Seconds() const override { return real.Seconds(); }
    int ZoneMinutes(std::int64_t utcMilliseconds) const override { return real.ZoneMinutes(utcMilliseconds); }

private:
    const Clock& real;
    std::int64_t ahead;
};

std::uint64_t ReadSeed(std::string_view text) {
    if (const auto seed = NumberFromText<std::uint64_t>(text)) return *seed;
    throw std::invalid_argument("a seed is a number from 0 on, not '" + std::string(text) + "'");
}

std::int64_t ReadMoment(const std::string& text) {
    for (const char* const form : {"%Y-%m-%d", "%Y-%m-%dT%H:%M", "%Y-%m-%dT%H:%M:%S"}) {
        std::tm moment{};
        const char* const end = strptime(text.c_str(), form, &moment);
        // A form must use up the whole text. The first one stops at the T of 2027-01-09T10:30, so
        // the second gets its turn.
        if (!end || *end) continue;
        // strptime lets 2027-02-30 through and timegm would make it March 2, so the calendar is
        // asked first. Years before 1970 are refused.
        const auto date = std::chrono::year(moment.tm_year + 1900) / (moment.tm_mon + 1) / moment.tm_mday;
        if (date.ok() && moment.tm_year >= 70) return std::int64_t{timegm(&moment)} * 1000;
    }
    throw std::invalid_argument("a moment is written as 2027-01-09 or 2027-01-09T10:30, not '" + text + "'");
}

} // namespace

const char* const SeedAndDate::kHelp = R"(  --seed N          draw the same random numbers at every start
  --now MOMENT      start the clock at 2027-01-09 or 2027-01-09T10:30:00, in UTC
)";

// A moved-from object holds null pointers and uninstalls nothing.
SeedAndDate::~SeedAndDate() {
    if (random) RandomSource::Install(nullptr);
    if (clock) Clock::Install(nullptr);
}

void SeedAndDate::Take(std::string_view name, std::string_view value) {
    if (name == "--seed") {
        random = std::make_unique<SharedRandom>(ReadSeed(value));
        RandomSource::Install(random.get());
        return;
    }
    const std::int64_t now = ReadMoment(std::string(value));
    // SetClock refers to the clock it is built on. That must not be the old SetClock, which the
    // assignment below destroys.
    if (clock) Clock::Install(nullptr); // the option was given twice
    clock = std::make_unique<SetClock>(Clock::Current(), now);
    Clock::Install(clock.get());
}

} // namespace Engine
