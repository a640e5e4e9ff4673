/*
 * Pairs a command with the method of the same name, found by reflection, and calls it with
 * arguments made from a packet body. The checks run once, in the constructors, where Prepare
 * compares the method with the command's body types and throws on a mismatch. Invoke relies on
 * them and doesn't repeat them. Callbacks get a message by address where possible, while service
 * methods get boxed arguments, the first of which brings back the response.
 */
#include "session/net/CommandHandler.h"

#include <stdexcept>
#include <vector>

#include <google/protobuf/descriptor.h>

#include "engine/core/Format.h"
#include "engine/reflect/Registry.h"
#include "session/net/ErrorCodes.h"

namespace Corvane::Tidewire::Common::Net {

namespace {

using Engine::Reflect::Kind;
using Engine::Reflect::Parameter;
using google::protobuf::Message;
using BodyType = ServicePacket::BodyType;

template <class... Arguments>
[[noreturn]] void Refuse(const char* format, const Arguments&... arguments) {
    throw std::logic_error(Engine::Format(format, arguments...));
}

// Messages are compared by descriptor, so the parameter must be of the very class that the command
// names. Text and binary bodies both need a text parameter.
bool Takes(const Parameter& parameter, const ServiceFile::BodyClass& body) {
    const Engine::Reflect::Type& type = *parameter.type;
    switch (body.kind) {
    case BodyType::Protobuf: return type.FindMessage() == body.model->GetDescriptor();
    case BodyType::String:
    case BodyType::Binary: return type.kind == Kind::Text;
    case BodyType::Integer: return type.kind == Kind::Integer;
    case BodyType::Boolean: return type.kind == Kind::Bool;
    default: return type.kind == Kind::Value;
    }
}

bool Gives(const Parameter& parameter, const ServiceFile::BodyClass& body) {
    // A message response must be the message class itself, which the method fills in place; a Ptr
    // to it passes Takes but fails here.
    return parameter.isOutput && Takes(parameter, body) &&
           (!body.model || parameter.type->kind == Kind::Object);
}

std::string NameOf(const ServiceFile::BodyClass& body) {
    return body.model ? body.model->GetDescriptor()->full_name() : Engine::Format("body type {0}", body.kind);
}

// The argument for a packet without a body.
Value EmptyFor(const Parameter& parameter) {
    // An Object parameter gets a new message to refer to, while a Ptr to a message gets an empty
    // value from the default case.
    switch (parameter.type->kind) {
    case Kind::Object: return Engine::Reflect::NewMessage(*parameter.type);
    case Kind::Text: return std::string();
    case Kind::Integer: return std::int64_t(0);
    case Kind::Bool: return false;
    default: return {};
    }
}

Value ArgumentFor(const Parameter& parameter, const PacketBody& body) {
    return body ? body.Boxed() : EmptyFor(parameter);
}

} // namespace

void CommandHandler::FindMethod() {
    const auto methods = Processor.Type()->FindMethods(Command->Name);
    // No method is no error: Method stays null, and the code that follows has to test it.
    if (methods.empty()) return;
    if (methods.size() > 1) Refuse("{0} GetMethod err:{1} ", Command->FullName, "several of that name");
    if (methods[0]->isStatic) Refuse("{0} Method must be public", Command->FullName);
    Method = methods[0];
}

CallBackCommandHandler::CallBackCommandHandler(const ServiceFile::Command& command,
                                               Engine::Reflect::Instance processor)
    : CommandHandler(command, std::move(processor)) {
    Prepare();
}

void CallBackCommandHandler::Prepare() {
    // A command without a response isn't looked up, so it has no Method even if the object has one
    // of that name.
    if (Command->NeedResponse()) FindMethod();
    if (!Method) return;
    if (Method->result->kind != Kind::Void) Refuse("{0} Method return type  must be void", Command->FullName);
    const auto& parameters = Method->parameters;
    if (parameters.size() != 1 || !Takes(parameters[0], Command->OutputType))
        Refuse("method {0} mismatched parameter response type: {1} != {2}", Command->FullName,
               NameOf(Command->OutputType), parameters.empty() ? "nothing" : parameters[0].type->name);
    // The method may belong to a base of the object's class, so the pointer is converted here,
    // once, to the class that owns it.
    self = Processor.As(*Method->owner);
    takesMessage = parameters[0].type->kind == Kind::Object;
}

void CallBackCommandHandler::Invoke(const ServicePacket& packet) const {
    if (const auto* message = packet.Body.Find<Ptr<Message>>(); message && takesMessage) {
        // The usual case needs no Value: the address of a Message is also that of its derived class.
        void* argument = message->Get();
        Method->Invoke(self, &argument, [](void*, void*) {}, nullptr);
        return;
    }
    // Reached for a body that is no message, for an empty body and for a method that takes a Ptr.
    const Value argument = ArgumentFor(Method->parameters[0], packet.Body);
    Engine::Reflect::CallMethod(Processor, *Method, {&argument, 1});
}

ServiceCommandHandler::ServiceCommandHandler(const ServiceFile::Command& command,
                                             Engine::Reflect::Instance processor)
    : CommandHandler(command, std::move(processor)) {
    Prepare();
}

void ServiceCommandHandler::Prepare() {
    FindMethod();
    if (!Method) return;
    const std::string& name = Command->FullName;
    const ServiceFile::BodyClass& input = Command->InputType;
    const ServiceFile::BodyClass& output = Command->OutputType;
    const auto& parameters = Method->parameters;
    // Invoke reads the result as std::uint16_t, so no other integer type will do.
    if (!Method->result->exact || *Method->result->exact != typeid(std::uint16_t))
        Refuse("{0} Method return type  must be ushort", name);
    // With both bodies the method needs two parameters, response first and request last. With one
    // body, front() and back() are the same parameter. Checking the count first keeps both from
    // being called on an empty list.
    const std::size_t needed = (input ? 1 : 0) + (output ? 1 : 0);
    if (needed == 0 && !parameters.empty()) Refuse("{0} Method _params must void！", name);
    if (parameters.size() != needed)
        Refuse("{0} Method params count mismatched need:{1} != cur:{2}", name, needed, parameters.size());
    if (output && !Gives(parameters.front(), output))
        Refuse("method {0} mismatched parameter response type: {1} != {2}", name, NameOf(output),
               parameters.front().type->name);
    if (input && !Takes(parameters.back(), input))
        Refuse("method {0} mismatched parameter request type: {1} != {2}", name, NameOf(input),
               parameters.back().type->name);
    using enum ParameterTypes;
    ParameterType = output ? (input ? BothRequestResponse : OnlyResponse) : (input ? OnlyRequest : None);
}

std::uint16_t ServiceCommandHandler::Invoke(const ServicePacket& request, PacketBody& response) const {
    // Cleared first, so that old content can't pass for an answer when there is no method.
    response = {};
    if (!Method) return ::Tidewire::Common::Net::NotFindPkgHandler;
    std::vector<Value> arguments;
    // The response goes in empty, in the order that Prepare checked, and is read back after the
    // call whatever error the method returns.
    if (Command->OutputType) arguments.push_back(EmptyFor(Method->parameters.front()));
    if (Command->InputType) arguments.push_back(ArgumentFor(Method->parameters.back(), request.Body));
    const Value error = Engine::Reflect::CallWithOutputs(Processor, *Method, arguments);
    if (Command->OutputType) response = PacketBody::Unboxed(arguments.front());
    return error.As<std::uint16_t>();
}

} // namespace Corvane::Tidewire::Common::Net
