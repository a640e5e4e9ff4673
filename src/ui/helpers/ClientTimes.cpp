/*
 * Measures the distance between a time and the server's clock and puts it into words. Texts show
 * the two largest fitting units: Remaining serves both countdown texts, while ShowPastTime and
 * ShowAgo look back, and GetChatTimeDescribe builds on ShowPastTime. GetEndSecond and GetNextStep
 * belong together: one gives the number to show, the other how long to wait before asking again.
 * The rolling numbers are separate and work through a tween component kept on the text's object.
 */
#include "ui/helpers/ClientTimes.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Format.h"
#include "engine/core/Math.h"
#include "engine/scene/Object.h"
#include "engine/tween/TweenPlayer.h"
#include "engine/ui/Phrases.h"
#include "foundation/timing/Date.h"
#include "session/service/OnlineManager.h"

using Engine::Format;
using Engine::NumberTween;
using Engine::Phrases;
using Engine::Ref;

namespace Client {

namespace {

std::int64_t Now() { return OnlineManager::ServerNowTimestamp(); }

// Negative when the second time is the earlier one. Parts of a millisecond are dropped.
TimeSpan Between(const DateTime& from, const DateTime& to) {
    return {(to.Ticks() - from.Ticks()) / DateTime::TicksPerMillisecond};
}

struct Keys {
    const char *days, *hours, *minutes;
};

// An end that has passed is raised to the present, so the text stops at zero instead of running
// below it. With 93,784,000 ms left, which is 1 day, 2 hours, 3 minutes and 4 seconds, the days
// phrase gets 1 and 2, and the rest is dropped.
std::string Remaining(std::int64_t endAt, const Keys& keys) {
    const TimeSpan left = ClientTimes::GetTimeSpan(std::max(endAt, Now()));
    if (left.Days() >= 1) return Format(Phrases::Get(keys.days), left.Days(), left.Hours());
    if (left.Hours() < 1) return Format(Phrases::Get(keys.minutes), left.Minutes(), left.Seconds());
    return Format(Phrases::Get(keys.hours), left.Hours(), left.Minutes());
}

TimeSpan Since(std::int64_t time) { return Between(Date::ToLocalTime(time), Date::ToLocalTime(Now())); }

} // namespace

// With 2500 ms left this gives 3, and with 1 ms left still 1, so 0 appears only once the end is
// reached.
std::int32_t ClientTimes::GetEndSecond(std::int64_t endAt) {
    return Engine::ToInteger(std::ceil(static_cast<double>(Date::WithinCalendar(endAt) - Now()) * 0.001));
}

float ClientTimes::GetNextStep(std::int64_t endAt) {
    constexpr std::int64_t kSecond = 1000, kMargin = 50; // frames don't keep to the server's clock exactly
    const std::int64_t left = std::max<std::int64_t>(Date::WithinCalendar(endAt) - Now(), 1);
    // With 2500 ms left the wait is 500 + 50 ms, or 0.55 s; 1950 ms then remain, and GetEndSecond
    // goes from 3 to 2. Taking 1 off before the remainder and adding it after makes a full 2000 ms
    // wait 1.05 s instead of 0.05 s, which would be too early for the next number. After the end
    // the result stays at 0.051 s.
    return static_cast<float>((left - 1) % kSecond + 1 + kMargin) / kSecond;
}

std::int32_t ClientTimes::GetPastSecond(std::int64_t startAt) {
    return Engine::ToInteger(static_cast<double>(Now() - Date::WithinCalendar(startAt)) * 0.001);
}

// Not held at zero: an end that has passed gives negative parts.
TimeSpan ClientTimes::GetTimeSpan(std::int64_t endAt) {
    return Between(Date::FromUnixTimestamp(Now()), Date::FromUnixTimestamp(endAt));
}

std::string ClientTimes::ShowDownTime(std::int64_t endAt) {
    return Remaining(endAt, {"L44-ModelFlushDay", "L46-ModelFlushHour", "L47-ModelFlushMint"});
}

std::string ClientTimes::ShowRmainTime(std::int64_t endAt) {
    return Remaining(endAt, {"L162-ModelFlushDay", "L163-ModelFlushHour", "L164-ModelFlushMint"});
}

std::string ClientTimes::ShowPastTime(std::int64_t time) {
    const TimeSpan past = Since(time);
    if (past.Days() >= 1) return Format(Phrases::Get("L162-ModelFlushDay"), past.Days(), past.Hours());
    if (past.Hours() >= 1) return Format(Phrases::Get("L163-ModelFlushHour"), past.Hours(), past.Minutes());
    if (past.Minutes() >= 1)
        return Format(Phrases::Get("L164-ModelFlushMint"), past.Minutes(), past.Seconds());
    // Times still to come also end up here, with seconds that are zero or negative.
    return Format(Phrases::Get("L394-Second"), past.Seconds());
}

std::string ClientTimes::ShowAgo(std::int64_t time) {
    const TimeSpan past{Now() - time};
    if (past.Days() >= 1) return Format(Phrases::Get("L88-BattleReportDay"), past.Days(), past.Hours());
    if (past.Hours() >= 1) return Format(Phrases::Get("L89-BattleReportHour"), past.Hours(), past.Minutes());
    if (past.Minutes() < 1) return Format(Phrases::Get("L91-BattleReporSec"), past.Seconds());
    return Format(Phrases::Get("L90-BattleReporMint"), past.Minutes(), past.Seconds());
}

std::string ClientTimes::GetChatTimeDescribe(std::int64_t time) {
    // This is also for a time that is still to come.
    if (Since(time).milliseconds < 1000) return Phrases::Get("L395-GangGang");
    return ShowPastTime(time) + Phrases::Get("L334-Pre");
}

void ClientTimes::RollNum(const Ref<Engine::Text>& text, float from, float to, float duration, float delay,
                          std::string_view format) {
    // A text keeps one tween that is used again, so a new roll replaces the running one and two
    // never write to the same text. The restart comes last, when all settings are in place.
    Ref<NumberTween> tween = text->Get<NumberTween>();
    if (!tween) tween = text->GetObject()->Add<NumberTween>();
    tween->SetFormat(format);
    tween->SetEnds(from, to);
    tween->SetDelay(delay);
    tween->SetDuration(duration);
    tween->Restart();
}

void ClientTimes::StopRollNum(const Ref<Engine::Text>& text) {
    // A roll that has finished is left alone, so a text set since then is not overwritten.
    if (const Ref<NumberTween> tween = text->Get<NumberTween>(); tween && tween->IsPlaying())
        tween->SetToEnd();
}

} // namespace Client
