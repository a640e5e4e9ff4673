/*
 * Adds requests and their answers to the plain connection. SendRequest builds a packet, notes it
 * in _callbacks with a timer and hands it to one of three ways of sending. Each received packet
 * goes to the listener, and RemoveCallback gives out the record that belongs to an answer. When
 * the connection is lost, requests that may be repeated stay in _callbacks without a timer until
 * OpenSession sends them again; the others run into their timeout. Leave ends all of it for good.
 */
#include "session/net/ServiceConnection.h"

#include <algorithm>
#include <future>
#include <stdexcept>
#include <vector>

#include "engine/core/Format.h"
#include "foundation/logging/Log.h"
#include "foundation/timing/TimerManager.h"
#include "session/net/ErrorCodes.h"
#include "session/net/ISocketListener.h"

namespace Corvane::Tidewire::Common::Net {

namespace {

using BodyType = ServicePacket::BodyType;
using MessageType = ServicePacket::MessageType;

// Copies the user id, the packet id and the command of the request, so that the answer can be
// matched with it by its key.
Ptr<ServicePacket> ResponseTo(const ServicePacket& request, const Protocol& protocol, std::uint16_t error,
                              BodyType type, const PacketBody& body) {
    const Ptr<ServicePacket> packet = MakePtr<ServicePacket>(protocol, true);
    packet->UserId = request.UserId;
    packet->Id = request.Id;
    packet->Cmd = request.Cmd;
    packet->Error = error;
    packet->BType = type;
    packet->MType = MessageType::Response;
    packet->Body = body;
    return packet;
}

// Timer id of a question that will be asked again when the connection is back.
constexpr std::int64_t kLost = 0;

// Whether the request can be sent again after a lost connection, since asking twice does no harm. Callers
// with functions of their own handle the loss themselves.
bool IsQuestion(const ServiceConnection::RequestCallback& record, const Protocol& protocol) {
    // Looks only at the beginning of the name, with its case: GetList would count, Forget or
    // getList wouldn't.
    const std::string& name = protocol.Cmd(record.RequestPacket->Cmd).Name;
    return !record.Success && !record.Error &&
           std::ranges::any_of(
               std::initializer_list<std::string_view>{"Get", "Search", "Seach", "ChangeHall"},
               [&](std::string_view begin) { return name.starts_with(begin); });
}

} // namespace

ServiceConnection::ServiceConnection(std::shared_ptr<Socket> socket, ISocketListener* listener,
                                     Ptr<const Protocol> protocol)
    : Connection(std::move(socket)),
      listener(listener),
      protocol(std::move(protocol)) {
    if (!listener) throw std::invalid_argument("Create connection instance error, Listener is null!");
}

Ptr<ServicePacket> ServiceConnection::CreatePacket(const ServiceFile::Command& command, MessageType type,
                                                   const PacketBody& body, bool compress,
                                                   std::uint16_t packetId, std::int64_t userId) {
    const Ptr<ServicePacket> packet = MakePtr<ServicePacket>(*protocol, compress);
    // 0 means that the caller gave no id: the connection's own user id and the next packet id are
    // taken instead.
    packet->UserId = userId ? userId : Id;
    packet->Id = packetId ? packetId : CurrentPkgId();
    packet->Cmd = command.FullId;
    // A notification takes the output type of the command, like a response, since it isn't a
    // request.
    packet->BType = type == MessageType::Request ? command.InputType.kind : command.OutputType.kind;
    packet->MType = type;
    packet->Body = body;
    return packet;
}

bool ServiceConnection::RequestAsync(std::string_view command, const PacketBody& body, std::uint16_t packetId,
                                     std::int64_t userId) {
    return TryRequest(command, body, nullptr, nullptr, Order::Queued, packetId, userId);
}

bool ServiceConnection::RequestFirst(std::string_view command, const PacketBody& body) {
    return TryRequest(command, body, nullptr, nullptr, Order::First);
}

bool ServiceConnection::RequestWhenAuthed(std::string_view command, const PacketBody& body) {
    return TryRequest(command, body, nullptr, nullptr, Order::WhenAuthed);
}

PacketBody ServiceConnection::Request(std::string_view command, const PacketBody& body) {
    // The wait would block the thread that home names, so it is refused there.
    if (std::this_thread::get_id() == home)
        throw std::logic_error(Engine::Format("{0} would wait for its own thread", command));
    // Only the functions hold the promise, so the wait also ends when they are dropped.
    auto promise = std::make_shared<std::promise<PacketBody>>();
    std::future<PacketBody> response = promise->get_future();
    // Unlike TryRequest this lets exceptions through, such as the one for an unknown command. An
    // error answer becomes a std::runtime_error whose text is the number, for example "17".
    SendRequest(
        command, body, [promise](const PacketBody& answer) { promise->set_value(answer); },
        [promise](std::uint16_t error, const PacketBody&) {
            promise->set_exception(std::make_exception_ptr(std::runtime_error(std::to_string(error))));
        },
        Order::Queued);
    // Gives up the share of this function. Otherwise the promise would outlive a Close that drops
    // the callbacks, and get would wait forever instead of throwing.
    promise = nullptr;
    // For a command without an answer SendRequest kept neither function, so get would throw here;
    // an empty body is returned at once.
    return protocol->Cmd(command).NeedResponse() ? response.get() : PacketBody();
}

// False means that SendRequest threw. True doesn't promise a sent packet: the result of SendAsync
// isn't looked at, so without a connection a request that needs an answer ends with its timeout.
bool ServiceConnection::TryRequest(std::string_view command, const PacketBody& body, SuccessFunction success,
                                   ErrorFunction error, Order order, std::uint16_t packetId,
                                   std::int64_t userId) {
    try {
        SendRequest(command, body, std::move(success), std::move(error), order, packetId, userId);
        return true;
    } catch (const std::exception& failure) {
        logger->WarnFormat("safe request asyc with error {0}", failure.what());
        return false;
    }
}

void ServiceConnection::SendRequest(std::string_view name, const PacketBody& body, SuccessFunction success,
                                    ErrorFunction error, Order order, std::uint16_t packetId,
                                    std::int64_t userId) {
    const ServiceFile::Command& command = protocol->Cmd(name);
    const Ptr<ServicePacket> packet =
        CreatePacket(command, MessageType::Request, body, true, packetId, userId);
    // The record must be there before the packet goes out, because the answer may arrive on a
    // socket thread right after. If AddCallBack throws, nothing is sent.
    if (command.NeedResponse()) AddCallBack(packet, command.Timeout, std::move(success), std::move(error));
    switch (order) {
    case Order::First: OpenSession(packet); break;
    case Order::Queued: SendAsync(packet); break;
    case Order::WhenAuthed: EnqueueSendPacket(packet); break;
    }
}

// Begins a session on a new connection: the request that opened the earlier one is forgotten, and
// the questions lost with the old connection are queued again.
void ServiceConnection::OpenSession(const Ptr<ServicePacket>& request) {
    std::lock_guard guard(locker);
    const Ptr<ServicePacket> earlier = std::exchange(opening, request);
    const auto waiting = earlier ? _callbacks.find(KeyOf(*earlier)) : _callbacks.end();
    // Packet ids come round again, so the same key may belong to another request by now. Only the
    // very same packet is removed.
    if (waiting != _callbacks.end() && waiting->second.RequestPacket == earlier) {
        TimerManager::Instance().Remove(waiting->second.TimerId);
        _callbacks.erase(waiting);
    }
    // The lost records are taken out first, since AddCallBack refuses a key that is still there
    // and would also change the map during the walk.
    std::vector<Ptr<ServicePacket>> lost;
    std::erase_if(_callbacks, [&](const auto& entry) {
        if (entry.second.TimerId == kLost) lost.push_back(entry.second.RequestPacket);
        return entry.second.TimerId == kLost;
    });
    for (const Ptr<ServicePacket>& question : lost) {
        // Gives the question a new timer with its full timeout. No functions get lost, because a
        // request that has any isn't a question.
        AddCallBack(question, protocol->Cmd(question->Cmd).Timeout, nullptr, nullptr);
        EnqueueSendPacket(question);
    }
    // Though called last, this overtakes the questions, which wait until Authed.
    SendFirst(request);
}

bool ServiceConnection::Notify(std::string_view command, const PacketBody& body, bool compress,
                               std::int64_t userId) {
    // A notification isn't kept for later: without an authenticated session it is refused, and
    // nothing is noted in _callbacks.
    if (!IsConnected() || !IsAuthed()) return false;
    return SendAsync(CreatePacket(protocol->Cmd(command), MessageType::Notify, body, compress, 0, userId));
}

bool ServiceConnection::NotifyBytes(std::string_view command, std::string bytes, bool compressed,
                                    std::int64_t userId) {
    if (!IsConnected() || !IsAuthed()) return false;
    const Ptr<ServicePacket> packet =
        CreatePacket(protocol->Cmd(command), MessageType::Notify, nullptr, false, 0, userId);
    // The bytes go past Body, which stays empty, so they aren't encoded from a value.
    packet->BodyBuffer = std::move(bytes);
    packet->BodyCompress = compressed;
    return SendAsync(packet);
}

bool ServiceConnection::Response(const ServicePacket& request, std::uint16_t error,
                                 const std::string& detail) {
    return Answer(request, error, BodyType::String, detail);
}

bool ServiceConnection::Response(const ServicePacket& request, const PacketBody& body) {
    // The body is marked with the output type that the protocol gives for the command; an error
    // answer carries a string instead.
    return Answer(request, ::Tidewire::Common::Net::Ok, protocol->Cmd(request.Cmd).OutputType.kind, body);
}

bool ServiceConnection::Answer(const ServicePacket& request, std::uint16_t error, BodyType type,
                               const PacketBody& body) {
    std::lock_guard guard(locker);
    // Built before the erase, because the map may hold the last reference to the request and its
    // fields are needed here.
    const Ptr<ServicePacket> response = ResponseTo(request, *protocol, error, type, body);
    _cachedPkgs.erase(KeyOf(*response)); // may destroy the request
    return SendAsync(response);
}

void ServiceConnection::AddCachedPkg(const Ptr<ServicePacket>& request) {
    std::lock_guard guard(locker);
    // A request with the same key replaces the earlier one.
    _cachedPkgs.insert_or_assign(KeyOf(*request), request);
}

Ptr<ServicePacket> ServiceConnection::GetCachedPkg(const ServicePacket& packet) const {
    std::lock_guard guard(locker);
    const auto found = _cachedPkgs.find(KeyOf(packet));
    return found == _cachedPkgs.end() ? nullptr : found->second;
}

std::size_t ServiceConnection::PendingPacketCout() const {
    std::lock_guard guard(locker);
    // Adds the packets that were received but held back to the requests that still wait for
    // Answer.
    return ReceivedQueue.size() + _cachedPkgs.size();
}

void ServiceConnection::AddCallBack(const Ptr<ServicePacket>& request, std::int64_t timeout,
                                    SuccessFunction success, ErrorFunction error) {
    std::lock_guard guard(locker);
    // After Leave nobody could be told of an answer or a timeout.
    if (!listener) throw std::logic_error("the connection is closed");
    const auto [place, isNew] = _callbacks.try_emplace(KeyOf(*request));
    // Packet ids have 16 bits and repeat in the end. If the earlier request with this key still
    // waits, it is kept and the new one fails.
    if (!isNew)
        throw std::invalid_argument(
            Engine::Format("request {0}|{1} is still waiting for its answer", request->UserId, request->Id));
    place->second.Success = std::move(success);
    place->second.Error = std::move(error);
    place->second.RequestPacket = request;
    // OnTimeout compares this with the count at that time to see whether anything came in between.
    place->second.LifeBefore = SignsOfLife();
    // The weak pointer lets the connection die before its timer. The request goes along so that
    // OnTimeout can tell it from a later one with the same key.
    place->second.TimerId = TimerManager::Instance().AddWait(timeout, [weak = weak_from_this(), request] {
        if (const auto self = std::static_pointer_cast<ServiceConnection>(weak.lock()))
            self->OnTimeout(request);
    });
}

void ServiceConnection::OnTimeout(const Ptr<ServicePacket>& request) {
    std::lock_guard guard(locker);
    const auto found = _callbacks.find(KeyOf(*request));
    // The answer may have been taken while the timer was already firing, and the key may have been
    // given to a new request since.
    if (found == _callbacks.end() || found->second.RequestPacket != request) return;
    // Another request timed out first, and found the connection dead.
    if (found->second.TimerId == kLost) return;
    // With a count of 7 at the request and still 7 now, not a byte came and the connection is
    // taken for dead. With 8 something came, and only this request failed.
    const bool isDead = IsConnected() && found->second.LifeBefore == SignsOfLife();
    // The listener isn't told of a timeout here. Fail leads to OnStopped, which marks the question
    // as lost, and OpenSession asks it again.
    if (isDead && IsQuestion(found->second, *protocol)) return Fail("nothing comes any more");
    // A request that is still queued must not go out after its timeout was reported.
    RemoveFromQueue(request);
    const Ptr<ServicePacket> response =
        ResponseTo(*request, *protocol, ::Tidewire::Common::Net::RequestTimeout, BodyType::String, "");
    // The listener gets a made-up answer with the error RequestTimeout. The record is still in
    // _callbacks, so RemoveCallback finds it as it would for a real answer.
    listener->OnPacketReceived(This(), response);
    logger->ErrorFormat("{0} packet:{1} request timeout!!", Alias(), response->ToString());
    if (isDead) Fail("nothing comes any more");
}

std::optional<ServiceConnection::RequestCallback>
ServiceConnection::RemoveCallback(const ServicePacket& response) {
    std::lock_guard guard(locker);
    const auto found = _callbacks.find(KeyOf(response));
    // An answer that comes after its record was taken, or a second one to the same request, ends
    // here.
    if (!response.Response() || found == _callbacks.end()) {
        logger->ErrorFormat("{0} packet:{1} key:{2}|{3} cant found request timeouter!!", Alias(),
                            response.ToString(), response.UserId, response.Id);
        return std::nullopt;
    }
    std::optional<RequestCallback> record = std::move(found->second);
    _callbacks.erase(found);
    TimerManager::Instance().Remove(record->TimerId);
    return record;
}

void ServiceConnection::Close() {
    std::lock_guard guard(locker);
    // This may call OnStopped, which marks questions as lost in _callbacks. They are cleared below
    // with the rest, so after Close nothing is asked again.
    Connection::Close();
    for (const auto& [key, record] : _callbacks)
        TimerManager::Instance().Remove(record.TimerId);
    // Drops the functions without calling them; that also ends the wait in Request.
    _callbacks.clear();
}

void ServiceConnection::Leave() {
    std::lock_guard guard(locker);
    OnDisconnectedHandler = nullptr;
    // Close may still report the disconnect through OnStopped, so the listener is cleared only
    // after it.
    Close();
    listener = nullptr;
}

void ServiceConnection::OnPacketReceived(std::string_view bytes) {
    // Catches what the listener throws as well. One bad packet is logged and skipped, and the
    // connection goes on, because the length has already shown where the next packet begins.
    try {
        const Ptr<ServicePacket> packet = protocol->Deserialize(bytes);
        logger->InfoFormat("{0} {1}", Alias(), packet->ToString());
        listener->OnPacketReceived(This(), packet);
    } catch (const std::exception& error) {
        logger->ErrorFormat("{0} Deserialize error:{1}", Alias(), error.what());
    }
}

void ServiceConnection::OnSent(const Ptr<ServicePacket>& packet, bool success) {
    listener->OnSendCallback(This(), packet, success);
}

void ServiceConnection::OnFailure(const std::string& message) { listener->OnException(This(), message); }

void ServiceConnection::OnStopped() {
    // Stops the timers of the questions, so they don't time out while there is no connection.
    // Other requests keep theirs and are reported as timed out when it fires.
    for (auto& [key, record] : _callbacks)
        if (IsQuestion(record, *protocol))
            TimerManager::Instance().Remove(std::exchange(record.TimerId, kLost));
    listener->OnDisconnected(This());
}

void ServiceConnection::OnLost() {
    // Runs on a socket thread or a timer with the lock held, so the handler should only queue
    // work, as ServiceClient does.
    if (OnDisconnectedHandler) OnDisconnectedHandler();
}

} // namespace Corvane::Tidewire::Common::Net
