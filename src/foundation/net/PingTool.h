#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <set>
#include <string>

namespace Corvane::Tidewire::Common {

// Milliseconds until each host has answered, -1 for one that hasn't.
using PingCompletedCallBack = std::function<void(const std::map<std::string, std::int64_t>&)>;

// Pings all hosts at once. The callback runs once, on a thread of the pool; without any hosts it runs at
// once, on the calling thread.
class PingTool {
public:
    PingTool(const std::set<std::string>& addressList, std::int32_t timeoutMilliseconds,
             PingCompletedCallBack onPingCompleted);
};

} // namespace Corvane::Tidewire::Common

using Corvane::Tidewire::Common::PingTool;
