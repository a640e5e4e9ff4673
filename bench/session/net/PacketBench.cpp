// Messages through the packet layer beside the same through the bare Protocol Buffers library, and round
// trips over loopback.

#include <stdexcept>

#include <benchmark/benchmark.h>

#include "engine/core/EngineLog.h"
#include "engine/core/Files.h"
#include "foundation/timing/TimerManager.h"
#include "localworld/game/GameService.h"
#include "proto/system.pb.h"
#include "session/net/ClientManager.h"
#include "session/net/PacketAssembly.h"
#include "session/net/fixture/Handlers.h"

using namespace Corvane::Tidewire::Common::Net;

namespace {

// Made at the first call and shared from then on. Logging is switched off and the folders are
// installed before the service file is loaded by its name.
Ptr<const Protocol> ClientProtocol() {
    static const Ptr<const Protocol> protocol = [] {
        Engine::EngineLog::SetEnabled(false);
        const auto scratch = std::filesystem::temp_directory_path();
        Engine::Folders::Install({"assets", scratch, scratch});
        return MakePtr<Protocol>(MakePtr<ServiceFile>("client-service.xml"));
    }();
    return protocol;
}

// 30 bytes with its header.
Ptr<Pb::NotifyLogout> Small() {
    const auto message = MakePtr<Pb::NotifyLogout>();
    message->set_reason("abc");
    message->set_detail("wxyz");
    return message;
}

// The login reply of a player who owns many things, 20 kB.
Ptr<Pb::LoginResponse> Large() {
    const auto message = MakePtr<Pb::LoginResponse>();
    message->set_success(true);
    message->mutable_player_data()->mutable_info()->set_id(10203);
    // The size is tested before an item is added, so the loop ends with the first item that brings
    // the message to 20,000 bytes or more.
    for (int i = 0; message->ByteSizeLong() < 20'000; ++i) {
        Pb::PbItemEntity& item = *message->mutable_items()->add_items();
        item.set_id(5'000'000'000 + i);
        item.set_prototype_id(100'000 + i);
        item.set_count(i % 50);
        item.set_level(i % 10);
        item.set_created_at(1'700'000'000'000 + i);
    }
    return message;
}

// The measure to compare Packets with: the same message is serialized and parsed again, with a new
// string and a new message each time and no header, compression or dispatch.
template <class T>
void Bare(benchmark::State& state, Ptr<T> (*make)()) {
    const Ptr<T> message = make();
    std::size_t size = 0;
    for (auto _ : state) {
        const std::string bytes = message->SerializeAsString();
        const Ptr<T> read = MakePtr<T>();
        if (!read->ParseFromString(bytes)) throw std::runtime_error("can't read it back");
        benchmark::DoNotOptimize(read.Get());
        size = bytes.size();
    }
    state.SetItemsProcessed(state.iterations());
    state.counters["bytes"] = static_cast<double>(size);
}

// Takes a message the whole way within one thread's loop: the packet is serialized to bytes, the
// assembly passes complete packets to the sink, and the sink deserializes them and has the
// dispatcher call the handler. The socket isn't connected here; the connection is made because
// Dispath takes one.
template <class T>
void Packets(benchmark::State& state, Ptr<T> (*make)(), const char* command, bool compress) {
    const Ptr<T> message = make();
    const Ptr<const Protocol> protocol = ClientProtocol();
    ClientDispatcher dispatcher(protocol, typeid(BenchHandlers::Handler));
    const std::uint16_t id = protocol->GetCmdFullId(command);
    ClientManager listener(protocol, typeid(BenchHandlers::Handler));
    const auto connection = MakePtr<ServiceConnection>(
        std::make_shared<Socket>(SocketThread::Shared().Context()), &listener, protocol);
    PacketAssembly assembly;
    const PacketAssembly::Sink sink = [&](std::string_view bytes) {
        dispatcher.Dispath(connection, protocol->Deserialize(bytes));
        return true;
    };
    std::string bytes; // one for all packets, as a connection has
    // The count is static, and the library may run this function several times with different
    // iteration counts, so it must start from 0 for the check after the loop.
    BenchHandlers::PlayerCallback::received = 0;
    for (auto _ : state) {
        ServicePacket packet(*protocol, compress);
        packet.Cmd = id;
        packet.BType = ServicePacket::BodyType::Protobuf;
        packet.MType = ServicePacket::MessageType::Notify;
        packet.Body = message;
        packet.Serialize(bytes);
        assembly.Add(bytes, sink);
    }
    // One packet per iteration has to reach the handler; otherwise the time would be that of less
    // work.
    if (BenchHandlers::PlayerCallback::received != state.iterations())
        throw std::runtime_error("packets are missing");
    state.SetItemsProcessed(state.iterations());
    // The size of the last packet as sent, with header and after compression if that is on.
    state.counters["bytes"] = static_cast<double>(bytes.size());
}

// Starts a service and a client in this process, logs in, and then times one request at a time, so
// the result is the delay of an answer and not the throughput.
void RoundTrips(benchmark::State& state) {
    LocalWorld::GameService service(ClientProtocol());
    // The token has to be known to the service before the client logs in with it.
    service.Run([&] { service.tokens.Add("bench", 1); });
    ClientManager client(ClientProtocol(), typeid(BenchHandlers::Handler));
    client.Connect(EndPoint(asio::ip::address_v4::loopback(), service.Port()));
    // Nothing else runs the timers here, so the wait has to do it.
    while (!client.IsConnected())
        TimerManager::Instance().Check();
    const auto login = MakePtr<Pb::LoginRequest>();
    login->set_token("bench");
    bool answered = false;
    client.Connection()->RequestAsync<Pb::LoginResponse>("Player.Login", login,
                                                         [&](const auto&) { answered = true; });
    // The flag is a plain bool without a lock, so the reply must be handled on this thread, within
    // ProcessPackets. Waiting without that call would not end.
    while (!answered)
        client.ProcessPackets();
    client.Connection()->Authed();
    for (auto _ : state) {
        // Without the reset the loop below would end at once on the answer to the request before.
        answered = false;
        client.Connection()->RequestAsync<Pb::TimestampResponse>(
            "System.Timestamp", MakePtr<Pb::TimestampRequest>(), [&](const auto&) { answered = true; });
        while (!answered)
            client.ProcessPackets();
    }
    state.SetItemsProcessed(state.iterations());
}

} // namespace

BENCHMARK_CAPTURE(Bare, small, Small);
BENCHMARK_CAPTURE(Packets, small, Small, "Player.NotifyLogout", true);
BENCHMARK_CAPTURE(Bare, large, Large);
BENCHMARK_CAPTURE(Packets, large, Large, "Player.Login", false);
BENCHMARK_CAPTURE(Packets, large_deflated, Large, "Player.Login", true);
// Much of a round trip is waiting and work on other threads, which this thread's processor time
// leaves out; hence real time.
BENCHMARK(RoundTrips)->UseRealTime();
