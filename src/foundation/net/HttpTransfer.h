#pragma once

#include <atomic>
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "engine/core/OrderedMap.h"

namespace Corvane::Tidewire::Common {

struct HttpRequest {
    std::string Url; // http and https only
    std::string Method = "GET";
    OrderedMap<std::string, std::string> Headers;
    std::optional<std::string> Body;
};

struct HttpReply {
    std::int32_t Status = 0; // 0 without a whole reply
    std::string Body;
    std::string Error; // why there is none
};

// One request and its reply, redirects followed. All of them run side by side on one thread of their own.
class HttpTransfer {
public:
    static constexpr std::size_t LongestBody = 16u << 20;

    // "done" is called once, on that thread, also after an Abort. Throws std::invalid_argument for an address
    // that can't be asked.
    static std::shared_ptr<HttpTransfer> Start(HttpRequest request, std::function<void(HttpReply)> done);

    // Any thread; harmless when the reply is there already.
    void Abort();

private:
    friend class HttpLoop;
    HttpRequest request;
    std::function<void(HttpReply)> done;
    HttpReply reply;
    std::atomic<bool> isAborted = false;
};

} // namespace Corvane::Tidewire::Common
