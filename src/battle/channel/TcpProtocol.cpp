/*
 * Carries a connection from dialling to the answered introduction, and turns bytes into packets.
 * ReceivePacket is the motor: it takes bytes from the line, cuts packets out of them and notices
 * on the way that the line has opened, timed out or failed, so it has to be called again and
 * again. Introduce moves the stage on to Verifying; Connected is reached when the caller passes
 * the server's answer to VerifyResponseID. Failures are queued in `local` as packets, so callers
 * handle them like received ones.
 */
#include "battle/channel/TcpProtocol.h"

#include <utility>

#include <asio/io_context.hpp>
#include <asio/ip/udp.hpp>

#include "battle/channel/ValueFormat.h"
#include "foundation/util/EnumText.h"

namespace Volley {

namespace {

constexpr std::int64_t kConnectTime = 3000; // ms, and as much for the answer to the introduction

std::string Subnet(const asio::ip::address& address) {
    const std::string text = address.to_string();
    return text.substr(0, text.rfind('.'));
}

// Asks the system which address of this device would reach that one; nothing is sent.
bool IsInNetworkOf(const asio::ip::address& address) {
    asio::io_context context;
    asio::ip::udp::socket socket(context);
    std::error_code error;
    socket.connect({address, 9}, error);
    // After a failed connect local_endpoint is skipped, because it would overwrite the error that
    // the next line checks.
    const auto own = error ? asio::ip::udp::endpoint() : socket.local_endpoint(error);
    return !error && Subnet(own.address()) == Subnet(address);
}

} // namespace

TcpProtocol::~TcpProtocol() { Close(); }

void TcpProtocol::Connect(const EndPoint& external, const std::optional<EndPoint>& internal) {
    Close();
    data = nullptr;
    mNoDelay = false;
    const bool isNear = internal && IsInNetworkOf(internal->address());
    // Set after Close, which clears it. Without an internal address it stays empty and there is no
    // second attempt.
    mFallback = isNear ? external : internal;
    ConnectToTcpEndPoint(isNear ? *internal : external);
}

bool TcpProtocol::ConnectToFallback() {
    if (!mFallback) return false;
    CloseLine();
    // The fallback is emptied as it is used, so a second failure finds none and is reported
    // instead of dialling forever.
    ConnectToTcpEndPoint(*std::exchange(mFallback, std::nullopt));
    return true;
}

void TcpProtocol::ConnectToTcpEndPoint(const EndPoint& remote) {
    connectAt = Now();
    line = ChannelLine::Connect(remote);
    stage = Stage::Connecting;
}

void TcpProtocol::Disconnect() {
    const bool wasConnected = stage == Stage::Connected;
    Close();
    // Comes after Close, which would otherwise clear this packet along with the rest of `local`.
    if (wasConnected) Report(Packet::Disconnect);
}

void TcpProtocol::Close() {
    CloseLine();
    mFallback.reset();
    local.clear();
}

std::optional<std::string_view> TcpProtocol::ReceivePacket() {
    for (;;) {
        if (const auto packet = received.Next()) return packet;
        if (received.IsBroken()) Lose(ChannelLine::State::Lost);
        if (!line) break;
        std::string& rest = received.Rest();
        const std::size_t known = rest.size();
        const ChannelLine::State state = line->Take(rest);
        // ConnectToTcpEndPoint restarts connectAt, so two silent addresses take a little over 6
        // seconds before the error appears.
        if (state == ChannelLine::State::Connecting && Now() - connectAt > kConnectTime) {
            if (ConnectToFallback()) break;
            CloseLine();
            Report(Packet::Error, "Unable to connect");
        } else if (state == ChannelLine::State::Open && stage == Stage::Connecting) {
            Introduce();
        } else if (rest.size() == known) {
            if (state == ChannelLine::State::Refused && ConnectToFallback()) break;
            if (state == ChannelLine::State::Refused || state == ChannelLine::State::Lost) Lose(state);
            break;
        }
    }
    if (local.empty()) return std::nullopt;
    // The caller gets a view, so the text must outlive its place in the queue.
    current = std::move(local.front());
    local.pop_front();
    return current;
}

// A connection counts as Connected until the Disconnect packet is handled. A line that is lost before the
// introduction was answered was no connection yet.
void TcpProtocol::Lose(ChannelLine::State state) {
    // Read first, since CloseLine lets go of the line.
    const std::string failure = line->Failure();
    const Stage before = stage;
    CloseLine();
    if (before == Stage::Connected) stage = before;
    if (!failure.empty()) Report(Packet::Error, failure);
    if (state == ChannelLine::State::Lost) Report(Packet::Disconnect);
}

void TcpProtocol::CloseLine() {
    stage = Stage::NotConnected;
    received.Drop();
    if (line) line->Close();
    line = nullptr;
}

void TcpProtocol::Report(Packet type, std::string_view message) {
    PacketWriter packet;
    BinaryWriter& writer = packet.Begin(type);
    if (type == Packet::Error) writer.WriteString(message);
    // Cuts off the four bytes before the type, so that the packet starts where received ones do.
    local.emplace_back(packet.End().substr(sizeof(std::int32_t)));
}

void TcpProtocol::Introduce() {
    BinaryWriter& writer = BeginSend(static_cast<std::uint8_t>(Packet::RequestID));
    writer.Write<std::int32_t>(kVersion);
    writer.Write<std::int64_t>(id);
    writer.WriteString(name.empty() ? "Guest" : name);
    writer.WriteString(token);
    WriteValue(writer, data);
    requestAt = Now();
    // Leaving Connecting keeps ReceivePacket from introducing the player again on its next round.
    stage = Stage::Verifying;
    EndSend();
}

BinaryWriter& TcpProtocol::BeginSend(std::uint8_t type) { return written.Begin(static_cast<Packet>(type)); }

void TcpProtocol::EndSend() { SendTcpPacket(written.End()); }

void TcpProtocol::SendTcpPacket(std::string_view frame) {
    if (line) line->Send(frame);
}

bool TcpProtocol::isTryingToConnect() const {
    // With requestAt at 10000 this holds up to 12999; after that it turns false although the stage
    // is still Verifying.
    return stage == Stage::Connecting || (stage == Stage::Verifying && Now() - requestAt < kConnectTime);
}

bool TcpProtocol::VerifyResponseID(Packet type, BinaryReader& reader) {
    if (type != Packet::ResponseID) {
        CloseLine();
        Report(Packet::Error, "Expected a response ID, got " + EnumText(type));
        return false;
    }
    if (reader.Read<std::int32_t>() != kVersion) {
        id = 0;
        CloseLine();
        Report(Packet::Error, "Version mismatch! Server is running a different protocol version!");
        return false;
    }
    // Introduce sends this id again on a later connection.
    id = reader.Read<std::int64_t>();
    stage = Stage::Connected;
    return true;
}

void TcpProtocol::noDelay(bool on) {
    mNoDelay = on;
    if (line) line->SetNoDelay(on);
}

} // namespace Volley
