#pragma once

#include <functional>

#include "session/net/SocketThread.h"

namespace LocalWorld {

// The thread of one service, on which all its handlers run.
class ServiceThread : public Corvane::Tidewire::Common::Net::SocketThread {
public:
    // From any thread; comes back when it is done, with the action's exception if there was one.
    void Run(const std::function<void()>& action);
};

} // namespace LocalWorld
