#pragma once

#include <chrono>
#include <cstdint>
#include <functional>
#include <map>

#include <asio/steady_timer.hpp>

#include "engine/core/Sandbox.h"
#include "session/net/SocketThread.h"

namespace LocalWorld {

// The thread of one service, on which all its handlers run. One that is made inside a sandbox takes turns
// there instead.
class ServiceThread : public Corvane::Tidewire::Common::Net::SocketThread {
public:
    ServiceThread();
    ~ServiceThread();

    // From any thread; comes back when it is done, with the action's exception if there was one.
    void Run(const std::function<void()>& action);

    // From any thread, by the clock of the process.
    void After(std::chrono::milliseconds delay, std::function<void()> action);

private:
    // False when nothing was due.
    bool RunDue();
    void SetAlarm();

    Engine::Sandbox* const sandbox = Engine::Sandbox::Current();
    std::multimap<std::int64_t, std::function<void()>> agenda; // by milliseconds
    asio::steady_timer alarm{Context()};
};

} // namespace LocalWorld
