/*
 * Links protocol commands to methods of callback objects once, in the constructor, then routes
 * packets by command index. GetProcessor makes at most one object for a service, Bind puts its
 * method into the handlers table, and Route looks there when the request's own functions don't
 * take the response. Commands of a service share that object, so Reset has to store the packet's
 * context in it before the method runs.
 */
#include "session/net/ClientDispatcher.h"

#include <memory>

#include "engine/reflect/Registry.h"
#include "foundation/logging/Log.h"

namespace Corvane::Tidewire::Common::Net {

// The parameter is moved from first, so the table is sized through the member.
ClientDispatcher::ClientDispatcher(Ptr<const Protocol> protocol, const std::type_info& base)
    : protocol(std::move(protocol)),
      _processorType(Engine::Reflect::FindClass(base)),
      handlers(this->protocol->File().Commands().size()) {
    for (const ServiceFile::Command* command : this->protocol->File().Commands()) {
        // Caught for each command, so one that doesn't fit leaves its own entry empty and the rest
        // still get bound.
        try {
            Bind(*command);
        } catch (const std::exception& error) {
            logger->ErrorFormat("{0}", error.what());
        }
    }
}

const Engine::Reflect::Instance& ClientDispatcher::GetProcessor(const std::string& service) {
    // A service without a class is kept as an empty instance, so the classes are searched only
    // once for it.
    const auto [place, isNew] = _processors.try_emplace(service);
    if (!isNew) return place->second;
    const std::string wanted = service + "Callback";
    for (const Engine::Reflect::Class* type : Engine::Reflect::Subclasses(*_processorType)) {
        // Only the part after the last dot counts. Without a dot, rfind gives npos, and npos + 1
        // wraps to 0, which keeps the whole name.
        if (type->name.substr(type->name.rfind('.') + 1) != wanted) continue;
        const std::shared_ptr<void> object(type->Create(), [type](void* made) { type->Destroy(made); });
        place->second = {*type, object.get(), object};
        break;
    }
    return place->second;
}

void ClientDispatcher::Bind(const ServiceFile::Command& command) {
    const Engine::Reflect::Instance& processor = GetProcessor(command.ServiceName);
    if (!processor) return;
    CallBackCommandHandler handler(command, processor);
    if (handler.Method) handlers[command.Index] = {std::move(handler), processor.As<CallbackBase>()};
}

void ClientDispatcher::Dispath(const Ptr<ServiceConnection>& connection, const Ptr<ServicePacket>& packet) {
    try {
        Route(connection, packet);
    } catch (const std::exception& error) {
        logger->ErrorFormat("[Dispath] server:{0} exits pgk:{1} cmd:[{2:X4}] msg:{3}", connection->Alias(),
                            packet->Id, packet->Cmd, error.what());
    }
}

void ClientDispatcher::Route(const Ptr<ServiceConnection>& connection, const Ptr<ServicePacket>& packet) {
    if (packet->MType == ServicePacket::MessageType::Request || !connection->ProcessPacket(packet)) return;
    const ServiceFile::Command& command = protocol->Cmd(packet->Cmd);
    Ptr<ServicePacket> request;
    if (packet->Response()) {
        const auto record = connection->RemoveCallback(*packet);
        if (!record) {
            logger->ErrorFormat("{0} no callback for packet id={1},cmd={2:X4}", connection->RemoteEndPoint(),
                                packet->Id, packet->Cmd);
            return;
        }
        // The request's own functions end the routing, so neither OnBeforeInvoke nor the command's
        // method runs after them.
        if (packet->HasError() && record->Error) return record->Error(packet->Error, packet->Body);
        if (!packet->HasError() && record->Success) return record->Success(packet->Body);
        if (OnBeforeInvoke) OnBeforeInvoke(connection, packet);
        request = record->RequestPacket;
    }
    const std::optional<Bound>& bound = handlers[command.Index];
    if (!bound) return;
    bound->callback->Reset(connection, packet, request);
    if (!packet->HasError()) return bound->handler.Invoke(*packet);
    if (OnError) OnError(connection, packet);
    // A push has no request to refuse, so its error goes to OnError alone.
    if (packet->Response()) bound->callback->Refused(command.Name);
}

} // namespace Corvane::Tidewire::Common::Net
