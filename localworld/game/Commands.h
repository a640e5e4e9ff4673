#pragma once

#include <functional>
#include <string>
#include <unordered_map>
#include <vector>

#include "localworld/game/Reply.h"
#include "localworld/game/Visitor.h"
#include "session/net/Protocol.h"

namespace LocalWorld {

// The one table of what the game service does for each command. Used on the service's thread.
class Commands {
public:
    using Handler = std::function<Reply(Visitor& visitor, const ServicePacket& request)>;

    explicit Commands(Ptr<const Protocol> protocol) : protocol(std::move(protocol)) {}

    // A later handler replaces the one before. Throws std::invalid_argument for a command that isn't there.
    void On(const std::string& command, Handler handler);
    // With the request's message, an empty one when it has no body:
    //     commands.On<Pb::PbInt64>("Group.QuitGroup", [](Visitor& visitor, const Pb::PbInt64& group) {...});
    template <class Request>
    void On(const std::string& command, std::function<Reply(Visitor&, const Request&)> handler) {
        On(command, [handler = std::move(handler)](Visitor& visitor, const ServicePacket& request) {
            const Ptr<Request> message = request.Body.As<Request>();
            return handler(visitor, message ? *message : Request::default_instance());
        });
    }
    // These replies one after the other; the last one again and again.
    void Script(const std::string& command, std::vector<Reply> replies);
    // Scripts for many commands from JSON, see README.md.
    void Script(const std::string& json);

    Reply Answer(Visitor& visitor, const ServicePacket& request) const;

private:
    Ptr<const Protocol> protocol;
    std::unordered_map<std::uint16_t, Handler> handlers;
};

} // namespace LocalWorld
