/*
 * Accepts connections, answers their requests and pushes messages to players, with its state
 * handled on one thread. A request goes from OnPacketReceived through Answer, which first ties the
 * visitor to a player by token, and on to Send, at once or after a delay. Pushes made while a
 * handler runs wait in outbox and leave with its reply.
 */
#include "localworld/game/GameService.h"

#include <algorithm>
#include <iterator>

#include "engine/core/EngineLog.h"
#include "localworld/game/SessionCommands.h"
#include "proto/login.pb.h"
#include "session/net/ErrorCodes.h"

namespace LocalWorld {

namespace Errors = ::Tidewire::Common::Net;

GameService::GameService(Ptr<const Protocol> protocol, std::uint16_t port)
    : commands(protocol),
      protocol(std::move(protocol)) {
    // The handlers are in place before the door exists, so even the first request finds them.
    AddSessionCommands(commands);
    Run([&] {
        door.emplace(thread.Context(), port,
                     [this](std::shared_ptr<Door::Socket> socket) { Welcome(std::move(socket)); });
        this->port = door->Port();
    });
}

GameService::~GameService() {
    // The door shuts first so that nobody joins while the list is emptied. The exchange leaves
    // visitors empty before the first Leave, so OnDisconnected would find nobody and not call
    // left. The thread stops last because this work needs it.
    Run([this] {
        door->Shut();
        for (const auto& [connection, visitor] : std::exchange(visitors, {}))
            visitor->Connection()->Leave();
        for (const Ptr<ServiceConnection>& connection : forgotten)
            connection->Leave();
    });
    thread.Stop();
}

void GameService::Welcome(std::shared_ptr<Door::Socket> socket) {
    const auto connection = MakePtr<ServiceConnection>(std::move(socket), this, protocol);
    // The visitor has to be listed before Start, since packets from unlisted connections are
    // ignored.
    visitors.emplace(connection.Get(), std::make_shared<Visitor>(connection));
    connection->Start();
    connection->Authed(); // this side needn't log in before it sends
}

void GameService::OnDisconnected(const Ptr<ServiceConnection>& connection) {
    const auto found = visitors.find(connection.Get());
    if (found == visitors.end()) return;
    // Read before the erase, which may destroy the visitor.
    const std::int64_t player = found->second->PlayerId();
    visitors.erase(found);
    if (player && left) left(player);
}

void GameService::OnPacketReceived(const Ptr<ServiceConnection>& connection,
                                   const Ptr<ServicePacket>& packet) {
    const auto found = visitors.find(connection.Get());
    if (dropping || found == visitors.end() || packet->MType != ServicePacket::MessageType::Request) return;
    // A copy, so the visitor lives on even if he is taken off the list before the reply is sent.
    const std::shared_ptr<Visitor> visitor = found->second;
    // While outbox is set, Push only collects. The collected pushes are put behind those the reply
    // already has.
    outbox.emplace();
    Reply reply = Answer(*visitor, *packet);
    std::ranges::move(*outbox, std::back_inserter(reply.pushes));
    outbox.reset();
    // Both delays add up: 200 ms of the reply and 100 ms of the service make 300.
    const auto wait = reply.delay + delay;
    if (wait.count() <= 0) {
        Send(visitor, *packet, reply);
        return;
    }
    thread.After(wait, [this, visitor, packet, reply] { Send(visitor, *packet, reply); });
}

Reply GameService::Answer(Visitor& visitor, const ServicePacket& request) {
    try {
        if (request.HasError()) return Reply::Error(request.Error); // its body couldn't be read
        // After a successful Admit the same request still goes on to its handler.
        if (visitor.PlayerId() == 0)
            if (const std::uint16_t error = Admit(visitor, request)) return Reply::Error(error);
        return commands.Answer(visitor, request);
    } catch (const Refusal& refusal) {
        return Reply::Error(refusal.code, "ERROR_CODE_" + std::to_string(refusal.code));
    } catch (const std::exception& error) {
        Engine::EngineLog::Error("The game service can't answer command {0}: {1}", request.Cmd, error.what());
        return Reply::Error(Errors::RuntimeException, error.what());
    }
}

// Returns Ok, which the caller reads as false, once the visitor has a player. With an unknown
// token he stays at player 0, so his next request comes here again.
std::uint16_t GameService::Admit(Visitor& visitor, const ServicePacket& request) {
    std::string token;
    if (const auto login = request.Body.As<Pb::LoginRequest>())
        token = login->token();
    else if (const auto recheck = request.Body.As<Pb::RecheckSessionRequest>())
        token = recheck->token();
    else
        return Errors::IsNotAuthed;
    visitor.Enter(tokens.PlayerOf(token));
    if (visitor.PlayerId() == 0) return Errors::InvaildToken;
    const bool signsIn = static_cast<bool>(request.Body.As<Pb::LoginRequest>());
    if (signsIn) tokens.KeepOnly(token);
    // Must follow the check for 0, or every visitor without a player would count as another
    // connection of this one.
    EndOthers(visitor, signsIn);
    return Errors::Ok;
}

void GameService::EndOthers(const Visitor& visitor, bool signsIn) {
    for (const auto& [connection, other] : visitors) {
        if (other.get() == &visitor || other->PlayerId() != visitor.PlayerId()) continue;
        if (signsIn)
            other->Push("Player.NotifyLogout",
                        Make<Pb::NotifyLogout>([](auto& push) { push.set_reason("E_OTHER_DEVICE"); }));
        // The connection stays open, but its next request has to bring a token again.
        other->Enter(0);
    }
}

void GameService::Send(const std::shared_ptr<Visitor>& visitor, const ServicePacket& request,
                       const Reply& reply) {
    const Ptr<ServiceConnection>& connection = visitor->Connection();
    const bool isAwaited = protocol->Cmd(request.Cmd).NeedResponse();
    // A cut sends nothing, not even the pushes; a drop leaves out only the reply.
    if (reply.kind == Reply::Kind::Cut) return connection->Close();
    const auto sendPushes = [&](bool first) {
        for (const Reply::Push& push : reply.pushes) {
            if (push.isFirst != first) continue;
            // A push without a player goes to the visitor who asked.
            if (push.playerId)
                PushNow(push.playerId, push.command, push.body);
            else
                visitor->Push(push.command, push.body);
        }
    };
    sendPushes(true);
    switch (reply.kind) {
    case Reply::Kind::Cut:
    case Reply::Kind::Drop: break;
    case Reply::Kind::Body:
        if (isAwaited) connection->Response(request, reply.body);
        break;
    case Reply::Kind::Error:
        if (isAwaited) connection->Response(request, reply.error, reply.body.ToText());
        break;
    }
    sendPushes(false);
}

void GameService::Push(std::int64_t playerId, const std::string& command, const PacketBody& body,
                       bool isFirst) {
    Run([&] {
        if (outbox) return outbox->push_back({command, body, playerId, isFirst});
        if (delay.count() <= 0) return PushNow(playerId, command, body);
        // Copies, because the references end with the call, long before the timer fires.
        thread.After(delay, [=, this] { PushNow(playerId, command, body); });
    });
}

void GameService::PushNow(std::int64_t playerId, const std::string& command, const PacketBody& body) {
    for (const auto& [connection, visitor] : visitors)
        if (visitor->PlayerId() == playerId) visitor->Push(command, body);
}

void GameService::Cut() {
    Run([this] {
        const auto all = visitors; // closing one takes it out of the list
        for (const auto& [connection, visitor] : all)
            visitor->Connection()->Close();
    });
}

// Nothing is closed or told. The connections are kept until the destructor, but their packets are
// ignored from now on and their end no longer calls left.
void GameService::CutUnnoticed() {
    Run([this] {
        for (const auto& [connection, visitor] : std::exchange(visitors, {}))
            forgotten.push_back(visitor->Connection());
    });
}

void GameService::Refuse(bool refuse) {
    Run([&] { refuse ? door->Shut() : door->Open(); });
}

// Affects incoming requests only; replies already waiting for their time are still sent.
void GameService::Drop(bool drop) {
    Run([&] { dropping = drop; });
}

void GameService::Delay(std::chrono::milliseconds time) {
    Run([&] { delay = time; });
}

// Counts those without a player too.
std::size_t GameService::VisitorCount() {
    std::size_t count = 0;
    Run([&] { count = visitors.size(); });
    return count;
}

} // namespace LocalWorld
