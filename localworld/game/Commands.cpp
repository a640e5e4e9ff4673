/*
 * Keeps a handler for each command number and can build handlers from scripted replies. A JSON
 * script is turned into replies by ToReply, which shapes each body after the command's output type
 * in the protocol, and the list is registered through On. Answer finds the handler by the
 * request's number and runs it.
 */
#include "localworld/game/Commands.h"

#include <google/protobuf/descriptor.h>
#include <google/protobuf/util/json_util.h>

#include "foundation/util/Json.h"
#include "session/net/ErrorCodes.h"

namespace LocalWorld {

namespace {

// A message is written as the Protocol Buffers library maps it to JSON, everything else as it is.
PacketBody ToBody(const ServiceFile::BodyClass& type, const Json& json) {
    switch (type.kind) {
    case ServicePacket::BodyType::None: return nullptr;
    case ServicePacket::BodyType::Protobuf: {
        using google::protobuf::Message;
        const Ptr<Message> message(std::shared_ptr<Message>(type.model->New()));
        const auto status = google::protobuf::util::JsonStringToMessage(json.dump(), message.Get());
        if (!status.ok())
            throw std::invalid_argument(message->GetDescriptor()->name() + ": " + status.ToString());
        return message;
    }
    case ServicePacket::BodyType::Integer: return json.get<std::int64_t>();
    case ServicePacket::BodyType::Boolean: return json.get<bool>();
    case ServicePacket::BodyType::Json: return Ptr<const Json>(MakePtr<Json>(json));
    default: return json.get<std::string>();
    }
}

Reply ToReply(const Protocol& protocol, const ServiceFile::Command& command, const Json& json) {
    // The first match counts, in the order cut, drop, error, reply: an entry with both cut and
    // error just cuts.
    Reply reply = json.value("cut", false)    ? Reply::Cut()
                  : json.value("drop", false) ? Reply::Drop()
                  : json.contains("error")
                      ? Reply::Error(json["error"].get<std::uint16_t>(), json.value("text", ""))
                      : Reply(ToBody(command.OutputType, json.value("reply", Json::object())));
    reply.delay = std::chrono::milliseconds(json.value("delay", 0));
    // The copy needs a name: items() refers to its object, and a temporary would be gone before
    // the loop runs.
    const Json pushes = json.value("push", Json::object());
    for (const auto& [name, body] : pushes.items())
        reply.pushes.push_back({name, ToBody(protocol.Cmd(name).OutputType, body)});
    return reply;
}

} // namespace

void Commands::On(const std::string& command, Handler handler) {
    handlers[protocol->GetCmdFullId(command)] = std::move(handler);
}

void Commands::Script(const std::string& command, std::vector<Reply> replies) {
    if (replies.empty()) throw std::invalid_argument("no reply for " + command);
    // The position lives in the handler itself. With replies A and B the calls give A, B, B and so
    // on; the check above guarantees that the first index exists.
    On(command,
       [replies = std::move(replies), next = std::size_t(0)](Visitor&, const ServicePacket&) mutable {
           const Reply& reply = replies[next];
           if (next + 1 < replies.size()) ++next;
           return reply;
       });
}

void Commands::Script(const std::string& text) {
    const Json script = Json::parse(text);
    for (const auto& [name, replies] : script.items()) {
        const ServiceFile::Command& command = protocol->Cmd(name);
        // The list is complete before it is registered, so a bad entry leaves this command as it
        // was. Commands handled earlier in the text keep their new scripts.
        std::vector<Reply> list;
        for (const Json& reply : replies)
            list.push_back(ToReply(*protocol, command, reply));
        Script(name, std::move(list));
    }
}

Reply Commands::Answer(Visitor& visitor, const ServicePacket& request) const {
    const auto found = handlers.find(request.Cmd);
    return found == handlers.end() ? Reply::Error(::Tidewire::Common::Net::NotFindPkgHandler)
                                   : found->second(visitor, request);
}

} // namespace LocalWorld
