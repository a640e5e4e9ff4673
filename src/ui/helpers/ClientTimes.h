#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/ui/Text.h"

namespace Client {

// A length of time in parts as clocks show them. All parts of a negative one are negative or zero.
struct TimeSpan {
    std::int64_t milliseconds = 0;

    std::int64_t Days() const { return milliseconds / 86'400'000; }
    std::int64_t Hours() const { return milliseconds / 3'600'000 % 24; }
    std::int64_t Minutes() const { return milliseconds / 60'000 % 60; }
    std::int64_t Seconds() const { return milliseconds / 1000 % 60; }
};

// Texts about times, and numbers that roll; a part of ClientUtil. Times are milliseconds since 1970 by the
// server's clock.
class ClientTimes {
public:
    static std::int32_t GetEndSecond(std::int64_t endAt); // seconds to go, rounded up
    // Seconds until GetEndSecond changes. Countdowns that wait for it agree with each other and skip no
    // number.
    static float GetNextStep(std::int64_t endAt);
    static std::int32_t GetPastSecond(std::int64_t startAt); // whole seconds that have passed
    static TimeSpan GetTimeSpan(std::int64_t endAt);         // the time to go

    // "2 d 3 h", "3 h 20 min" or "20 min 5 s" to go. The two differ in their texts.
    static std::string ShowDownTime(std::int64_t endAt);
    static std::string ShowRmainTime(std::int64_t endAt);
    static std::string ShowPastTime(std::int64_t time);
    static std::string ShowAgo(std::int64_t time); // "2 d 3 h ago", of a battle, a notice or a login
    static std::string GetChatTimeDescribe(std::int64_t time); // "5 s ago"

    // Lets the number in a text run from one value to another. Times are seconds; {0} is the number.
    static void RollNum(const Engine::Ref<Engine::Text>& text, float from, float to, float duration,
                        float delay, std::string_view format);
    // Shows the last number at once.
    static void StopRollNum(const Engine::Ref<Engine::Text>& text);
};

} // namespace Client
