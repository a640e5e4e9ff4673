#pragma once

#include <chrono>
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <unordered_map>
#include <vector>

#include "localworld/game/Commands.h"
#include "localworld/game/Tokens.h"
#include "localworld/game/Visitor.h"
#include "localworld/net/Door.h"
#include "localworld/net/ServiceThread.h"
#include "session/net/ISocketListener.h"

namespace LocalWorld {

// The game service: answers the requests of clients and pushes to them. It lives on a thread of its own, and
// so does all that its handlers touch; other threads come in through Run.
class GameService : public ISocketListener {
public:
    // Port 0 takes a free one. Throws std::runtime_error when the port is taken.
    explicit GameService(Ptr<const Protocol> protocol, std::uint16_t port = 0);
    ~GameService() override;

    std::uint16_t Port() const { return port; }

    // On the service's thread; comes back when it is done, with the action's exception if there was one.
    void Run(const std::function<void()>& action) { thread.Run(action); }

    // For other code that runs on the service's thread.
    asio::io_context& Context() { return thread.Context(); }

    // From any thread:
    // What a handler pushes goes out behind its answer.
    void Push(std::int64_t playerId, const std::string& command, const PacketBody& body,
              bool isFirst = false);
    void Cut();                                  // every connection; both sides notice it
    void CutUnnoticed();                         // they stay open, but nothing gets through any more
    void Refuse(bool refuse);                    // new connections
    void Drop(bool drop);                        // every request: none is answered
    void Delay(std::chrono::milliseconds delay); // every answer and push
    std::size_t VisitorCount();

    // Only on the service's thread:
    Commands commands;
    Tokens tokens;
    std::function<void(std::int64_t playerId)> left; // his connection has ended

private:
    void Welcome(std::shared_ptr<Door::Socket> socket);
    Reply Answer(Visitor& visitor, const ServicePacket& request);
    // Lets somebody in who opens a session with a good token; else gives the error to answer with.
    std::uint16_t Admit(Visitor& visitor, const ServicePacket& request);
    // A player has one session: the newest. His other clients are told when he signs in anew.
    void EndOthers(const Visitor& visitor, bool signsIn);
    void Send(const std::shared_ptr<Visitor>& visitor, const ServicePacket& request, const Reply& reply);
    void PushNow(std::int64_t playerId, const std::string& command, const PacketBody& body);

    void OnConnected(const Ptr<ServiceConnection>&, bool, const std::string&) override {}
    void OnDisconnected(const Ptr<ServiceConnection>& connection) override;
    void OnPacketReceived(const Ptr<ServiceConnection>& connection,
                          const Ptr<ServicePacket>& packet) override;

    Ptr<const Protocol> protocol;
    std::unordered_map<const ServiceConnection*, std::shared_ptr<Visitor>> visitors;
    std::vector<Ptr<ServiceConnection>> forgotten;  // cut, but still open
    std::optional<std::vector<Reply::Push>> outbox; // while a request is answered
    std::chrono::milliseconds delay{0};
    bool dropping = false;
    std::uint16_t port = 0;
    ServiceThread thread;
    std::optional<Door> door;
};

} // namespace LocalWorld
