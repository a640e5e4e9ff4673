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
    std::size_t LongestReply = 16u << 20; // of its body, in bytes
};

struct HttpReply {
    std::int32_t Status = 0; // 0 without a whole reply
    std::string Body;
    std::string Error; // why there is none
};

// One request and its reply, redirects followed. All transfers run side by side on one thread of their own.
class HttpTransfer {
public:
    // "done" is called once, on that thread, also after an Abort. Throws std::invalid_argument for an address
    // that can't be asked.
    static std::shared_ptr<HttpTransfer> Start(HttpRequest request, std::function<void(HttpReply)> done);

    // Can be called on any thread; harmless when the reply is there already.
    void Abort();

    // How much of the reply's body has come, and its whole size, in bytes. Any thread. The size is 0 until
    // the server has told it.
    std::int64_t Received() const { return received; }
    std::int64_t Whole() const { return whole; }

private:
    friend class HttpLoop;
    HttpRequest request;
    std::function<void(HttpReply)> done;
    HttpReply reply;
    std::atomic<bool> isAborted = false;
    std::atomic<std::int64_t> received = 0, whole = 0;
};

} // namespace Corvane::Tidewire::Common
