#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <typeinfo>
#include <unordered_map>

#include "engine/reflect/Class.h"
#include "engine/reflect/Instance.h"
#include "session/net/CallbackBase.h"
#include "session/net/Protocol.h"

namespace Corvane::Tidewire::Common::Net {

// Brings responses and pushes to the code that waits for them. Main thread only.
class ClientDispatcher {
public:
    using PacketFunction = std::function<void(const Ptr<ServiceConnection>&, const Ptr<ServicePacket>&)>;

    // Finds the method for every command. One that doesn't fit its command is logged and left out.
    // "base" is the class that the classes of the methods derive from.
    explicit ClientDispatcher(Ptr<const Protocol> protocol,
                              const std::type_info& base = typeid(CallbackBase));

    // A response goes to the functions of its request, else to the method of its command; a push to the
    // method. An error of the code called is logged.
    void Dispath(const Ptr<ServiceConnection>& connection, const Ptr<ServicePacket>& packet);

    PacketFunction OnError;        // an error that no function of a request took
    PacketFunction OnBeforeInvoke; // a response, just before its method or OnError

private:
    // The object that serves one service.
    struct Processor {
        const Engine::Reflect::Class* type = nullptr;
        std::shared_ptr<void> object;
        CallbackBase* callback = nullptr; // the same
    };
    struct Handler {
        Engine::Reflect::Instance object;
        CallbackBase* callback = nullptr;
        const Engine::Reflect::Method* method = nullptr;
        void* self = nullptr;                             // the object as the method's class
        const google::protobuf::Message* empty = nullptr; // for a method that takes a message, not a Ptr
    };

    const Processor& GetProcessor(const std::string& service);
    void Prepare(const ServiceFile::Command& command);
    void Route(const Ptr<ServiceConnection>& connection, const Ptr<ServicePacket>& packet);
    static void Invoke(const Handler& handler, const ServiceFile::Command& command, const PacketBody& body);

    Ptr<const Protocol> protocol;
    const Engine::Reflect::Class* _processorType;
    std::unordered_map<std::string, Processor> _processors;
    std::unordered_map<std::uint16_t, Handler> handlers;
};

} // namespace Corvane::Tidewire::Common::Net
