#include "localworld/net/ServiceThread.h"

#include <algorithm>
#include <cmath>
#include <future>

#include <asio/post.hpp>

#include "engine/core/Clock.h"

namespace LocalWorld {

namespace {

// A clock that a test moves sets off no alarm, so the agenda is looked at this often.
constexpr std::int64_t kLongestSleep = 50; // ms

std::int64_t Now() { return std::llround(Engine::Clock::Current().Seconds() * 1000); }

} // namespace

ServiceThread::ServiceThread() {
    if (!sandbox) return;
    Stop();
    Context().restart();
    sandbox->AddTurn(this, [this] { return RunDue() || Context().poll() > 0; });
}

ServiceThread::~ServiceThread() {
    Stop();
    if (sandbox) sandbox->RemoveTurn(this);
}

void ServiceThread::Run(const std::function<void()>& action) {
    if (sandbox) {
        const Engine::Sandbox::Scope inside(*sandbox);
        return action();
    }
    if (Context().get_executor().running_in_this_thread()) return action(); // called by a handler
    std::packaged_task<void()> task(action);
    std::future<void> done = task.get_future();
    asio::post(Context(), [&task] { task(); });
    done.get();
}

void ServiceThread::After(std::chrono::milliseconds delay, std::function<void()> action) {
    Run([&] {
        agenda.emplace(Now() + delay.count(), std::move(action));
        SetAlarm();
    });
}

bool ServiceThread::RunDue() {
    bool hasRun = false;
    for (const std::int64_t now = Now(); !agenda.empty() && agenda.begin()->first <= now; hasRun = true)
        agenda.extract(agenda.begin()).mapped()();
    return hasRun;
}

void ServiceThread::SetAlarm() {
    if (sandbox || agenda.empty()) return;
    alarm.expires_after(std::chrono::milliseconds(std::min(agenda.begin()->first - Now(), kLongestSleep)));
    alarm.async_wait([this](std::error_code error) {
        if (error) return;                             // the alarm was set anew
        asio::post(Context(), [this] { SetAlarm(); }); // also when an action throws
        RunDue();
    });
}

} // namespace LocalWorld
