#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <thread>
#include <utility>

#include "session/net/Connection.h"
#include "session/net/PacketBody.h"
#include "session/net/Protocol.h"

namespace Corvane::Tidewire::Common::Net {

class ISocketListener;

// A connection that speaks the game service's commands and matches responses to requests. Requests are
// answered and timed out on the thread that made the connection: in the client, the main thread.
class ServiceConnection : public Connection {
public:
    using SuccessFunction = std::function<void(const PacketBody& body)>;
    using ErrorFunction = std::function<void(std::uint16_t error, const PacketBody& body)>;

    // What happens when the response comes. Without functions it goes to the handler of its command.
    struct RequestCallback {
        SuccessFunction Success;
        ErrorFunction Error;
        std::int64_t TimerId = 0;
        Ptr<ServicePacket> RequestPacket;
        std::uint64_t LifeBefore = 0; // SignsOfLife() when the request was sent
    };

    // Throws std::invalid_argument without socket or listener. The listener must stay until Close.
    ServiceConnection(std::shared_ptr<Socket> socket, ISocketListener* listener,
                      Ptr<const Protocol> protocol);

    const Protocol& GetProtocol() const { return *protocol; }

    // False, with a warning, when the request can't be made. A request without answer ends after the time
    // that its command allows with the error RequestTimeout. If nothing else has come meanwhile, the
    // connection counts as lost. A mere question, such as "GetMessages", is sent again with the next session.
    bool RequestAsync(std::string_view command, const PacketBody& body, std::uint16_t packetId = 0,
                      std::int64_t userId = 0);
    // The functions may be none: then the handler of the command, or the error event, is called instead. A
    // response without body gives an empty message.
    template <class T>
    bool RequestAsync(std::string_view command, const PacketBody& body,
                      std::function<void(const Ptr<T>&)> success, ErrorFunction error = nullptr) {
        return TryRequest(command, body, success ? Typed(std::move(success)) : nullptr, std::move(error),
                          Order::Queued);
    }
    // Sends the request that opens the session, ahead of all that wait for the session. An earlier one that
    // is still unanswered is forgotten, and doesn't time out.
    bool RequestFirst(std::string_view command, const PacketBody& body);
    // The request is sent once the session is authenticated. Its timeout runs from now.
    bool RequestWhenAuthed(std::string_view command, const PacketBody& body);

    // Waits for the response and gives its body; nothing, at once, for a command that has no response. Throws
    // std::runtime_error with the number as its text for an error, std::future_error when the connection is
    // closed meanwhile, and std::logic_error on the thread that would have to bring the response.
    PacketBody Request(std::string_view command, const PacketBody& body);

    // False, and nothing sent, before the session is authenticated.
    bool Notify(std::string_view command, const PacketBody& body, bool compress = true,
                std::int64_t userId = 0);
    // The bytes are the encoded body, sent unchanged.
    bool NotifyBytes(std::string_view command, std::string bytes, bool compressed, std::int64_t userId = 0);

    // The answers of a peer that serves requests.
    bool Response(const ServicePacket& request, std::uint16_t error, const std::string& detail);
    bool Response(const ServicePacket& request, const PacketBody& body);
    // Such a peer may keep a request until it answers it.
    void AddCachedPkg(const Ptr<ServicePacket>& request);
    // The kept request with this packet's user and id, or none.
    Ptr<ServicePacket> GetCachedPkg(const ServicePacket& packet) const;
    std::size_t PendingPacketCout() const; // how many are kept, here and in ReceivedQueue

    // For derived connections that filter what they receive. False drops the packet before it is dispatched.
    virtual bool ProcessPacket(const Ptr<ServicePacket>&) { return true; }
    virtual bool EnqueueReceivedQueue(const Ptr<ServicePacket>&) { return true; }

    // Hands over the record of the request that was answered and ends its timer; none, with an error in the
    // log, when no request waits for this response.
    std::optional<RequestCallback> RemoveCallback(const ServicePacket& response);

    // Also forgets all requests.
    void Close() override;
    // Closes the connection. The listener may be destroyed afterwards.
    void Leave();

    Value UserData;                              // for the owner; main thread only
    std::function<void()> OnDisconnectedHandler; // the connection was lost, not closed; on a socket thread

protected:
    void OnPacketReceived(std::string_view bytes) override;
    void OnSent(const Ptr<ServicePacket>& packet, bool success) override;
    void OnFailure(const std::string& message) override;
    void OnStopped() override;
    void OnLost() override;

private:
    using Key = std::pair<std::int64_t, std::uint16_t>; // user and packet
    enum class Order { First, Queued, WhenAuthed };

    static Key KeyOf(const ServicePacket& packet) { return {packet.UserId, packet.Id}; }
    template <class T>
    static SuccessFunction Typed(std::function<void(const Ptr<T>&)> success);

    Ptr<ServiceConnection> This() {
        return Ptr<ServiceConnection>(std::static_pointer_cast<ServiceConnection>(shared_from_this()));
    }
    Ptr<ServicePacket> CreatePacket(const ServiceFile::Command& command, ServicePacket::MessageType type,
                                    const PacketBody& body, bool compress, std::uint16_t packetId,
                                    std::int64_t userId);
    // Calls SendRequest and logs what it throws.
    bool TryRequest(std::string_view command, const PacketBody& body, SuccessFunction success,
                    ErrorFunction error, Order order, std::uint16_t packetId = 0, std::int64_t userId = 0);
    void SendRequest(std::string_view command, const PacketBody& body, SuccessFunction success,
                     ErrorFunction error, Order order, std::uint16_t packetId = 0, std::int64_t userId = 0);
    void AddCallBack(const Ptr<ServicePacket>& request, std::int64_t timeout, SuccessFunction success,
                     ErrorFunction error);
    void OpenSession(const Ptr<ServicePacket>& request);
    void OnTimeout(const Ptr<ServicePacket>& request);
    bool Answer(const ServicePacket& request, std::uint16_t error, ServicePacket::BodyType type,
                const PacketBody& body);

    ISocketListener* listener;
    Ptr<const Protocol> protocol;
    std::map<Key, RequestCallback> _callbacks;
    std::map<Key, Ptr<ServicePacket>> _cachedPkgs;
    Ptr<ServicePacket> opening; // the last request to open the session
    const std::thread::id home = std::this_thread::get_id();
};

template <class T>
ServiceConnection::SuccessFunction ServiceConnection::Typed(std::function<void(const Ptr<T>&)> success) {
    return [success = std::move(success)](const PacketBody& body) {
        const Ptr<T> message = body ? body.As<T>() : MakePtr<T>();
        if (!message) throw std::invalid_argument("the response is no " + T::descriptor()->full_name());
        success(message);
    };
}

} // namespace Corvane::Tidewire::Common::Net

using Corvane::Tidewire::Common::Net::ServiceConnection;
