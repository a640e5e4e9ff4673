#include "session/net/ClientDispatcher.h"

#include <stdexcept>

#include <google/protobuf/descriptor.h>

#include "engine/core/Format.h"
#include "engine/reflect/Registry.h"
#include "foundation/logging/Log.h"

namespace Corvane::Tidewire::Common::Net {

namespace {

using Engine::Reflect::Kind;
using google::protobuf::Message;
using BodyType = ServicePacket::BodyType;

const LateLogger logger("DEF ");

bool Takes(const Engine::Reflect::Type& parameter, const ServiceFile::BodyClass& body) {
    switch (body.kind) {
    case BodyType::Protobuf: return parameter.FindMessage() == body.model->GetDescriptor();
    case BodyType::String:
    case BodyType::Binary: return parameter.kind == Kind::Text;
    case BodyType::Integer: return parameter.kind == Kind::Integer;
    case BodyType::Boolean: return parameter.kind == Kind::Bool;
    default: return parameter.kind == Kind::Value;
    }
}

std::string NameOf(const ServiceFile::BodyClass& body) {
    return body.model ? body.model->GetDescriptor()->full_name() : Engine::Format("body type {0}", body.kind);
}

} // namespace

ClientDispatcher::ClientDispatcher(Ptr<const Protocol> protocol, const std::type_info& base)
    : protocol(std::move(protocol)),
      _processorType(Engine::Reflect::FindClass(base)) {
    for (const ServiceFile::Command* command : this->protocol->File().Commands()) {
        try {
            Prepare(*command);
        } catch (const std::exception& error) {
            logger->ErrorFormat("{0}", error.what());
        }
    }
}

const ClientDispatcher::Processor& ClientDispatcher::GetProcessor(const std::string& service) {
    const auto [place, isNew] = _processors.try_emplace(service);
    if (!isNew) return place->second;
    const std::string wanted = service + "Callback";
    const Engine::Reflect::Class& callback = *Engine::Reflect::FindClass(typeid(CallbackBase));
    for (const Engine::Reflect::Class* type : Engine::Reflect::Subclasses(*_processorType)) {
        if (type->name.substr(type->name.rfind('.') + 1) != wanted) continue;
        const std::shared_ptr<void> object(type->Create(), [type](void* made) { type->Destroy(made); });
        place->second = {type, object, static_cast<CallbackBase*>(type->Cast(object.get(), callback))};
        break;
    }
    return place->second;
}

void ClientDispatcher::Prepare(const ServiceFile::Command& command) {
    const Processor& processor = GetProcessor(command.ServiceName);
    if (!processor.type || !command.NeedResponse()) return;
    const auto methods = processor.type->FindMethods(command.Name);
    if (methods.empty()) return;
    if (methods.size() > 1)
        throw std::logic_error(
            Engine::Format("{0} GetMethod err:{1} ", command.FullName, "several of that name"));
    const Engine::Reflect::Method& method = *methods[0];
    if (method.isStatic)
        throw std::logic_error(Engine::Format("{0} Method must be public", command.FullName));
    if (method.result->kind != Kind::Void)
        throw std::logic_error(Engine::Format("{0} Method return type  must be void", command.FullName));
    if (method.parameters.size() != 1 || !Takes(*method.parameters[0].type, command.OutputType))
        throw std::logic_error(
            Engine::Format("method {0} mismatched parameter response type: {1} != {2}", command.FullName,
                           NameOf(command.OutputType),
                           method.parameters.empty() ? "nothing" : method.parameters[0].type->name));
    Handler handler{.object = {*processor.type, processor.object.get(), processor.object},
                    .callback = processor.callback,
                    .method = &method,
                    .self = processor.type->Cast(processor.object.get(), *method.owner)};
    if (method.parameters[0].type->kind == Kind::Object) handler.empty = command.OutputType.model;
    handlers.emplace(command.FullId, std::move(handler));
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
    if (packet->MType == ServicePacket::MessageType::Request) return;
    const ServiceFile::Command& command = protocol->Cmd(packet->Cmd);
    Ptr<ServicePacket> request;
    if (packet->Response()) {
        const auto record = connection->RemoveCallback(*packet);
        if (!record) {
            logger->ErrorFormat("{0} no callback for packet id={1},cmd={2:X4}", connection->RemoteEndPoint(),
                                packet->Id, packet->Cmd);
            return;
        }
        if (packet->HasError() && record->Error) return record->Error(packet->Error, packet->Body);
        if (!packet->HasError() && record->Success) return record->Success(packet->Body);
        if (OnBeforeInvoke) OnBeforeInvoke(connection, packet);
        request = record->RequestPacket;
    }
    const auto handler = handlers.find(packet->Cmd);
    if (handler == handlers.end()) return;
    handler->second.callback->Reset(connection, packet, request);
    if (!packet->HasError())
        Invoke(handler->second, command, packet->Body);
    else if (OnError)
        OnError(connection, packet);
}

void ClientDispatcher::Invoke(const Handler& handler, const ServiceFile::Command& command,
                              const PacketBody& body) {
    if (handler.empty) {
        // The usual case without the detour through a box: a message lies where its class begins.
        const auto* message = body.Find<Ptr<Message>>();
        void* argument = message ? message->Get() : const_cast<Message*>(handler.empty);
        handler.method->Invoke(
            handler.self, &argument, [](void*, void*) {}, nullptr);
        return;
    }
    Value argument = body.Boxed();
    if (!argument && command.OutputType.kind != BodyType::Protobuf) {
        const bool isText = handler.method->parameters[0].type->kind == Kind::Text;
        argument = isText ? Value(std::string()) : Value(std::int64_t(0));
    }
    Engine::Reflect::CallMethod(handler.object, *handler.method, {&argument, 1});
}

} // namespace Corvane::Tidewire::Common::Net
