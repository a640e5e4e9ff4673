#pragma once

#include <cstdint>

#include "engine/reflect/Class.h"
#include "engine/reflect/Instance.h"
#include "session/net/ServiceFile.h"

namespace Corvane::Tidewire::Common::Net {

// A command and the method of an object that is named like it. Making a handler throws std::logic_error when
// the method doesn't fit the command. The command must outlive the handler.
class CommandHandler {
public:
    Engine::Reflect::Instance Processor;
    const ServiceFile::Command* Command;
    const Engine::Reflect::Method* Method = nullptr; // none when the object has no such method

protected:
    CommandHandler(const ServiceFile::Command& command, Engine::Reflect::Instance processor)
        : Processor(std::move(processor)),
          Command(&command) {}

    void FindMethod();
};

// Hands responses and pushes to a method as CallbackBase.h shows them.
class CallBackCommandHandler : public CommandHandler {
public:
    CallBackCommandHandler(const ServiceFile::Command& command, Engine::Reflect::Instance processor);

    // Needs a Method.
    void Invoke(const ServicePacket& packet) const;

private:
    void Prepare();

    void* self = nullptr;      // the object as the method's class
    bool takesMessage = false; // the method takes the message itself, not a Ptr to it
};

// For a peer that serves requests. The method returns the error and takes the command's response and request,
// as far as it has them:
//
//     std::uint16_t UpdateNickName(Pb::PbString& response, const Pb::NameNation& request);
class ServiceCommandHandler : public CommandHandler {
public:
    enum class ParameterTypes { None, OnlyRequest, OnlyResponse, BothRequestResponse };

    ServiceCommandHandler(const ServiceFile::Command& command, Engine::Reflect::Instance processor);

    // Gives the error to answer with; NotFindPkgHandler without a method.
    std::uint16_t Invoke(const ServicePacket& request, PacketBody& response) const;

    ParameterTypes ParameterType = ParameterTypes::None;

private:
    void Prepare();
};

} // namespace Corvane::Tidewire::Common::Net
