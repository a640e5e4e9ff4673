#pragma once

#include <functional>
#include <optional>
#include <string>
#include <typeinfo>
#include <unordered_map>
#include <vector>

#include "engine/reflect/Class.h"
#include "engine/reflect/Instance.h"
#include "session/net/CallbackBase.h"
#include "session/net/CommandHandler.h"
#include "session/net/Protocol.h"

namespace Corvane::Tidewire::Common::Net {

// Brings responses and pushes to the code that waits for them. Main thread only.
class ClientDispatcher {
public:
    using PacketFunction = std::function<void(const Ptr<ServiceConnection>&, const Ptr<ServicePacket>&)>;

    // Finds the method for every command. A method that doesn't fit its command is logged and left out.
    // "base" is the class that the classes of the methods derive from.
    explicit ClientDispatcher(Ptr<const Protocol> protocol,
                              const std::type_info& base = typeid(CallbackBase));

    // A response goes to the functions of its request, else to the method of its command; a push to the
    // method. Errors of the called code are logged.
    void Dispath(const Ptr<ServiceConnection>& connection, const Ptr<ServicePacket>& packet);

    PacketFunction OnError;        // an error that its request doesn't handle itself
    PacketFunction OnBeforeInvoke; // a response, just before its method or OnError

private:
    struct Bound {
        CallBackCommandHandler handler;
        CallbackBase* callback; // the object whose method the handler calls
    };

    // The object that handles a service's packets; none when no class is named like the service.
    const Engine::Reflect::Instance& GetProcessor(const std::string& service);
    void Bind(const ServiceFile::Command& command);
    void Route(const Ptr<ServiceConnection>& connection, const Ptr<ServicePacket>& packet);

    Ptr<const Protocol> protocol;
    const Engine::Reflect::Class* _processorType;
    std::unordered_map<std::string, Engine::Reflect::Instance> _processors;
    std::vector<std::optional<Bound>> handlers; // by the command's index
};

} // namespace Corvane::Tidewire::Common::Net
