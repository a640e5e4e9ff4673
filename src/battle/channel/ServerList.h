#pragma once

#include <cstdint>
#include <mutex>
#include <string>
#include <vector>

#include "battle/channel/ChannelLine.h"

namespace Volley {

// Servers that are known. The lock has to be held to read or change the entries.
struct ServerList {
    struct Entry {
        std::string name;
        std::int32_t playerCount = 0;
        ChannelLine::EndPoint internalAddress, externalAddress;
        std::int64_t recordTime = 0; // on the channel's clock
    };

    void Clear() {
        std::lock_guard guard(lock);
        list.clear();
    }

    std::mutex lock;
    std::vector<Entry> list;
};

} // namespace Volley
