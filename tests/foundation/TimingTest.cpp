/*
 * Checks the timer manager, the hand-over of work to the main thread, the server calendar and the
 * loggers. The fixture installs a manual clock, and CheckAfter moves it and runs one check, so
 * each expectation lists exactly the callbacks of that step in their order. Timers follow
 * different notions of time: moments on the server clock, delays that ignore corrections of it,
 * and waits that leave out a sleep. Tests with a World let its Step drive queue, packets and
 * timers instead. Manager and server clock are global, so the fixture resets both afterwards.
 */
#include <thread>

#include "engine/core/Clock.h"
#include "engine/core/EngineLog.h"
#include "engine/scene/World.h"
#include "foundation/logging/EngineLogger.h"
#include "foundation/timing/Date.h"
#include "foundation/timing/SafeInvoke.h"
#include "foundation/timing/ThreadHelper.h"
#include "foundation/timing/TimeoutHelper.h"
#include "foundation/timing/TimerManager.h"

using Engine::LogCapture;
using Engine::LogChannel;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

constexpr std::int64_t kT = 1'700'000'000'000;

class Timing : public testing::Test {
protected:
    // The callbacks hold this and must be gone before the members are. The server clock is set
    // back because some tests shift it, and the shift would reach the tests after them.
    ~Timing() override {
        timers.RemoveAll();
        Date::SetServerClock(8, 0);
    }
    TimerFunction Note(const char* name) {
        return [this, name](const Value&, const Value&) { calls.push_back(name); };
    }
    std::vector<std::string> CheckAfter(std::int64_t milliseconds) {
        calls.clear();
        clock.Advance(milliseconds);
        timers.Check();
        return calls;
    }

    Engine::ManualClock clock{kT};
    Engine::ClockScope scope{clock};
    TimerManager& timers = TimerManager::Instance();
    LogCapture log;
    std::vector<std::string> calls;
};

} // namespace

TEST_F(Timing, DueTimersRunInTheOrderOfTheirMoments) {
    // R is due at 0, 100 and 200. At 100 it meets P, which goes first because it was added first;
    // Q at 150 falls between two runs of R within the same check.
    timers.AddAt(kT + 100, Note("P"));
    const std::int64_t repeating = timers.AddRepeatTimer(kT, 3, 100, Note("R"));
    timers.AddAt(kT + 150, Note("Q"));
    EXPECT_THAT(CheckAfter(350), ElementsAre("R", "P", "R", "Q", "R"));
    EXPECT_FALSE(timers.IsTimerExist(repeating));
}

TEST_F(Timing, AnEndlessTimerCatchesUpAndStopsFromItsOwnCallback) {
    std::int64_t id = 0;
    // The id is captured by reference, as it is known only after the call returns.
    id = timers.AddRepeatTimer(0, -1, 100, [&](const Value&, const Value&) {
        calls.push_back("x");
        if (calls.size() == 5) timers.Remove(id);
    });
    // The runs for 0, 100, 200 and 300 are made up in one check, which leaves the next at 400.
    EXPECT_EQ(CheckAfter(350).size(), 4u);
    EXPECT_EQ(timers.GetTimer(id)->ExpireAt, kT + 400);
    // Sets the count by hand so that the run at 400 is the fifth and removes its own timer.
    // CheckAfter can't be used here, because it clears the list first.
    calls.assign(4, "x");
    clock.Advance(50);
    timers.Check();
    EXPECT_FALSE(timers.IsTimerExist(id));
}

TEST_F(Timing, APeriodMustBeAboveZero) {
    // A refused timer gets the id 0.
    EXPECT_EQ(timers.AddRepeatTimer(0, -1, 0, Note("x")), 0);
    EXPECT_EQ(timers.AddRepeatTimer(0, -1, -5, Note("x")), 0);
    EXPECT_EQ(log.Lines(LogChannel::Error).size(), 2u);
    EXPECT_TRUE(CheckAfter(1000).empty());
}

TEST_F(Timing, WhatACallbackAddsWaitsAndItsErrorStopsNobody) {
    timers.AddDelay(0, [&] {
        // Though due at once, it waits for the next check. Otherwise a callback that keeps adding
        // such timers could hold a single check forever.
        timers.AddDelay(0, [&] { calls.push_back("added"); });
        throw std::runtime_error("boom");
    });
    timers.AddDelay(0, [&] { calls.push_back("next"); });
    EXPECT_THAT(CheckAfter(0), ElementsAre("next"));
    EXPECT_TRUE(log.Contains("timeout callback exception boom"));
    EXPECT_THAT(CheckAfter(0), ElementsAre("added"));
}

TEST_F(Timing, ATimerEndsWithWhomItServes) {
    Engine::World world;
    const Engine::Ref<Engine::Object> living = world.Create("living"), gone = world.Create("gone");
    for (const auto& owner : {living, gone}) {
        timers.AddDelay(owner, 100, [=, this] { calls.push_back(owner->Name()); });
        timers.AddAt(owner, kT + 200, [=, this] { calls.push_back(owner->Name()); });
    }
    std::int64_t id = 0;
    for (const char* const name : {"replaced", "restarted"})
        timers.Restart(id, living, 300, [=, this] { calls.push_back(name); });
    gone->SetActive(false); // an object that was never active isn't told of its end
    gone->Destroy();
    // The two timers of the destroyed object are due as well, but stay silent.
    EXPECT_THAT(CheckAfter(300), ElementsAre("living", "living", "restarted"));
}

TEST_F(Timing, ANightAsleepIsNotMadeUpForRunByRun) {
    const std::int64_t id = timers.AddRepeatTimer(0, -1, 300, Note("x"));
    // Fifty hours hold 600,000 periods of 300 ms, and only a small part of them may be run.
    EXPECT_LT(CheckAfter(50 * 3'600'000).size(), 2000u);
    EXPECT_EQ(timers.GetTimer(id)->ExpireAt, kT + 50 * 3'600'000 + 300) << "in the same beat";
    EXPECT_EQ(CheckAfter(300).size(), 1u);
}

TEST_F(Timing, ACorrectedClockMovesDelaysButNotMoments) {
    timers.AddDelay(1000, Note("delay"), {}, {});
    timers.AddRepeatTimer(0, 1, 50, Note("from now"));
    timers.AddAt(kT + 5000, Note("moment"));
    Date::SetServerClock(8, 60'000);
    // The jump of 60 s passes the moment at 5 s, so it is due at once. The run set from now moves
    // along with the jump and therefore sorts behind it, and the delay still has its full 1000 ms
    // to go.
    EXPECT_THAT(CheckAfter(0), ElementsAre("moment", "from now"));
    EXPECT_TRUE(CheckAfter(999).empty());
    EXPECT_THAT(CheckAfter(1), ElementsAre("delay"));
    timers.AddDelay(1000, Note("delay"), {}, {});
    // Going back 120 s in all must not lengthen the delay.
    Date::SetServerClock(8, -60'000);
    EXPECT_THAT(CheckAfter(1000), ElementsAre("delay"));
}

TEST_F(Timing, ASleepIsNoTimeForThoseWhoWait) {
    constexpr std::int64_t kHour = 3'600'000;
    CheckAfter(0);
    timers.AddWait(1000, [this] { calls.push_back("wait"); });
    timers.AddWait(100, [this] { calls.push_back("try"); }, 2, 1000);
    timers.AddDelay(1000, Note("delay"), {}, {});
    EXPECT_THAT(CheckAfter(200), ElementsAre("try"));
    clock.Advance(kHour);
    timers.AddWait(300, [this] { calls.push_back("set after it"); }); // by the touch that ends the sleep
    // A delay goes by the clock, so the hour makes it due, while the waits hardly move.
    EXPECT_THAT(CheckAfter(0), ElementsAre("delay"));
    EXPECT_THAT(CheckAfter(250), IsEmpty());
    EXPECT_THAT(CheckAfter(50), ElementsAre("set after it"));
    EXPECT_THAT(CheckAfter(249), IsEmpty());
    // The hour counts as just 250 ms: 200 before it, 250 for it and 550 since make the 1000. The
    // second try follows at 200 + 250 + 650 = 1100, which is its first 100 plus the period of
    // 1000.
    EXPECT_THAT(CheckAfter(1), ElementsAre("wait"));
    EXPECT_THAT(CheckAfter(100), ElementsAre("try"));
    EXPECT_THAT(CheckAfter(kHour), IsEmpty());
}

TEST_F(Timing, QueuedActionsWithTheirFollowersThenPacketsThenTimers) {
    Engine::World world;
    world.Create("pump")->Add<ThreadHelper>();
    ThreadHelper::SetPacketPump([&] { calls.push_back("packets"); });
    std::thread worker([&] {
        SafeInvoke::Run([&] {
            calls.push_back("queued");
            // Already on the main thread, so it belongs to the action that runs and comes before
            // the packets of the same step.
            SafeInvoke::Run([&] { calls.push_back("second"); });
            timers.AddDelay(0, [&] { calls.push_back("timer"); });
            // Another thread can queue while an action runs and waits for it.
            std::thread([&] { SafeInvoke::Run([&] { calls.push_back("next frame"); }); }).join();
        });
        // An action that throws is logged and must not keep the packets and timers of this step
        // from running.
        SafeInvoke::Run([] { throw std::runtime_error("boom"); });
    });
    worker.join();
    world.Step();
    EXPECT_THAT(calls, ElementsAre("queued", "second", "packets", "timer"));
    EXPECT_TRUE(log.Contains("ThreadHelper action error: boom"));
    // Without the pump the second step adds no "packets", so the late action is the last entry.
    ThreadHelper::SetPacketPump(nullptr);
    world.Step();
    EXPECT_EQ(calls.back(), "next frame");
}

TEST_F(Timing, TheFirstHelperWinsAndSurvivesScenes) {
    Engine::World world;
    world.Create("first")->Add<ThreadHelper>();
    world.Create("timeouts")->Add<TimeoutHelper>();
    Engine::Ref<Engine::Object> second = world.Create("second");
    second->Add<ThreadHelper>();
    // Adding a second helper destroys the new object, which empties the reference, and the first
    // one stays the instance.
    EXPECT_FALSE(second);
    EXPECT_EQ(ThreadHelper::Instance()->GetObject()->Name(), "first");
    EXPECT_TRUE(ThreadHelper::Instance()->GetObject()->SurvivesScenes());
    EXPECT_TRUE(TimeoutHelper::Instance()->GetObject()->SurvivesScenes());
}

TEST_F(Timing, ServerCalendar) {
    EXPECT_EQ(Date::NowTimestamp(), kT);
    EXPECT_EQ(Date::FullFormat(Date::ServerNow()), "2023-11-15 06:13:20"); // UTC 22:13:20, eight hours on
    const auto text = [](const DateTime& time) { return time.ToText("yyyy-MM-dd HH:mm"); };
    const DateTime sunday(2024, 3, 10, 23, 30), monday(2024, 3, 11, 23, 0), leap(2024, 3, 31, 10, 5);
    // Weeks start on Monday, so Sunday the 10th belongs to the week of the 4th.
    EXPECT_EQ(text(Date::WeekStart(sunday)), "2024-03-04 00:00");
    EXPECT_EQ(text(Date::WeekStart(monday)), "2024-03-11 00:00");
    EXPECT_EQ(text(Date::LastDayOfMonth(DateTime(2024, 2, 3))), "2024-02-29 00:00");
    // The month before 31 March is February, although it has no 31st; the time of day is kept.
    EXPECT_EQ(text(Date::FirstDayOfPreviousMonth(leap)), "2024-02-01 10:05");
    EXPECT_EQ(text(Date::LastDayOfPrdviousMonth(leap)), "2024-02-29 10:05");
    EXPECT_EQ(Date::GetMonthEndTime(leap).ToText("HH:mm:ss.fff"), "23:59:59.999");

    // The two stamps are 15:59:30 and 16:00:30 UTC, half a minute on each side of midnight on the
    // server.
    EXPECT_EQ(Date::DaySpan(1710086370000, 1710086430000), 1);
    EXPECT_FALSE(Date::IsSameDay(1710086370000, 1710086430000));
    // The offset is in seconds here, so the day starts at 00:10. In the variant below it is in
    // milliseconds, and the day starts at 05:00.
    EXPECT_TRUE(Date::IsSameDay(DateTime(2024, 1, 1, 0, 1), DateTime(2024, 1, 1, 0, 9), 600));
    EXPECT_FALSE(Date::IsSameDay(DateTime(2024, 1, 1, 0, 9), DateTime(2024, 1, 1, 0, 10), 600));
    EXPECT_TRUE(
        Date::IsSameDayWithOffset(DateTime(2024, 1, 1, 23, 0), DateTime(2024, 1, 2, 4, 59), 5 * 3'600'000));
    // Moving the earliest time back by the offset would leave the range and must not throw.
    EXPECT_FALSE(Date::IsSameDayWithOffset(DateTime::Min(), DateTime::Max(), 1));

    // Sums outside the range stop at its ends.
    EXPECT_EQ(Date::SafeAddHours(DateTime::Max(), 1), DateTime::Max());
    EXPECT_EQ(Date::SafeAddMilliseconds(DateTime::Min(), INT64_MIN), DateTime::Min());
    // The digits after the point are a fraction, so .25 is 250 ms and not 25.
    EXPECT_EQ(Date::ReadTimeFromDb("2024/3/10 7:05:09.25").ToText("yyyy-MM-dd HH:mm:ss.fff"),
              "2024-03-10 07:05:09.250");
    EXPECT_THROW(Date::ReadTimeFromDb("2024-02-30"), std::invalid_argument);
    // The zone is in minutes: -330 is five and a half hours behind UTC, written with one sign for
    // both parts.
    clock.SetZone(-330);
    EXPECT_TRUE(Date::GetLogTime().ends_with(" -0530"));
}

TEST_F(Timing, LoggersAreMadeOnceAndWriteByLevel) {
    // Made before a factory is set, and it must still be able to write.
    static const LateLogger early("early ");
    early->Info("before any factory");
    Log::Initialize(EngineLogger::CreateLogger);
    EXPECT_EQ(Log::GetLogger("DEF "), Log::GetLogger("DEF "));
    EXPECT_NE(Log::GetLogger("DEF "), Log::GetLogger("other"));
    const Ptr<Logger> logger = Log::GetLogger("DEF ");
    logger->Warn("careful");
    logger->ErrorFormat("{0}-{1}", 1, 2);
    // Fatal lines go to the error channel, with the text of the exception joined to the message.
    logger->Fatal("load failed", std::runtime_error("boom"));
    EXPECT_THAT(log.Lines(LogChannel::Normal), ElementsAre("before any factory"));
    EXPECT_THAT(log.Lines(LogChannel::Warning), ElementsAre("careful"));
    EXPECT_THAT(log.Lines(LogChannel::Error), ElementsAre("1-2", "load failedException:boomStackTrace:"));
}
