#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "foundation/util/Json.h"
#include "localworld/net/Door.h"
#include "localworld/net/ServiceThread.h"

namespace LocalWorld {

struct WebRequest {
    std::string path;
    std::map<std::string, std::string> query;
    std::string body;

    std::string Query(const std::string& name) const {
        const auto found = query.find(name);
        return found == query.end() ? "" : found->second;
    }
};

struct WebReply {
    WebReply(int status, std::string body = "", std::string type = "text/plain; charset=utf-8")
        : status(status),
          type(std::move(type)),
          body(std::move(body)) {}
    WebReply(const Json& json) : WebReply(200, json.dump(), "application/json") {}

    // Ends the connection in the middle of the body.
    WebReply&& Cut() && {
        isCut = true;
        return std::move(*this);
    }

    // Sends a half of the body and no more, without an end.
    WebReply&& Stall() && {
        isStalled = true;
        return std::move(*this);
    }

    int status;
    std::string type;
    std::string body;
    bool isCut = false, isStalled = false;
};

// Everything that the client asks over HTTP, on one port. It lives on a thread of its own, and so do its
// handlers.
class WebService {
public:
    using Handler = std::function<WebReply(const WebRequest&)>;

    // Port 0 takes a free one. Throws std::runtime_error when the port is taken.
    explicit WebService(std::uint16_t port = 0);
    ~WebService() { Stop(); }

    void Stop();
    std::uint16_t Port() const { return port; }
    std::string Host() const { return "127.0.0.1:" + std::to_string(port); }

    // From any thread. The path is that of the address, such as "/account/login.php"; one that ends in "/"
    // takes all below it. A later handler replaces the one before.
    void On(const std::string& path, Handler handler);
    void Refuse(bool refuse); // new connections
    // The next request with this in its path gets this reply, whatever its handler says.
    void Next(const std::string& part, WebReply reply);

private:
    // One request with its reply, then the connection ends.
    void Serve(const std::shared_ptr<Door::Socket>& socket);
    void Reply(const std::shared_ptr<Door::Socket>& socket, const std::string& data, std::size_t head);
    WebReply Answer(const WebRequest& request);

    std::map<std::string, Handler> handlers;
    std::multimap<std::string, WebReply> next;
    std::uint16_t port = 0;
    ServiceThread thread;
    std::vector<std::shared_ptr<Door::Socket>> stalled;
    std::optional<Door> door;
};

} // namespace LocalWorld
