#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>

#include "foundation/net/HttpTransfer.h"
#include "foundation/util/Json.h"
#include "foundation/util/NamedValues.h"

namespace Corvane::Tidewire::Common {

// The few requests around login. Each is answered exactly once, on the main thread: with the server's status,
// with 408 when the time-out passes first, with 502 when there is no whole reply.
class HTTP {
public:
    struct Response {
        std::int32_t Status = 502;
        std::optional<std::string> Bytes;
        std::optional<std::string> Text; // the same, broken UTF-8 mended
    };
    struct RestResponse {
        std::int32_t Status = 502;
        std::optional<Json> Data; // none unless the reply is a JSON object
    };

    // "adjust" may change the request before it is sent. The time-out is in milliseconds.
    static void GetAsync(std::function<void(const Response&)> answer, const std::string& url,
                         std::optional<std::string> body, const std::string& method,
                         const std::function<void(HttpRequest&)>& adjust, std::int64_t timeout);
    // Sends and asks for JSON.
    static void RestGetAsync(std::function<void(const RestResponse&)> answer, const std::string& url,
                             const NamedValues& queries, std::optional<std::string> body,
                             const std::string& method, std::int64_t timeout = 10'000);

    // Calls the function on the main thread, or right here while nothing hands actions over to that thread.
    static void SafeResponseInvoke(std::function<void(const Response&)> answer, Response response);
    static void LogError(std::string_view text);
};

} // namespace Corvane::Tidewire::Common

using Corvane::Tidewire::Common::HTTP;
using Corvane::Tidewire::Common::HttpRequest;
