/*
 * Tests the client over a real socket against a peer that plays the server, with a clock that
 * moves only when a test says so. A frame advances the clock, lets the server settle and has the
 * client handle what arrived; callbacks turn what it tells into lines in events. Introduce and
 * EnterChannel bring a connection to the state a test starts from and clear the events told on the
 * way. The tests then send packets or raw bytes and compare events, handled packets and the bytes
 * the server got.
 */
#include "battle/channel/GameClient.h"

#include <gtest/gtest.h>
#include <random>
#include <vector>

#include <sys/socket.h>

#include "battle/fixture/ChannelPeer.h"
#include "engine/core/Clock.h"
#include "engine/core/EngineLog.h"
#include "engine/core/Sandbox.h"

using Volley::Packet;

namespace {

using Events = std::vector<std::string>;

class ChannelTest : public testing::Test {
protected:
    ChannelTest() {
        const auto note = [this](const char* what) {
            return [this, what](bool success, const std::string& message) {
                events.push_back(what + std::string(success ? " yes" : " no: ") + message);
            };
        };
        client.onConnect = note("connect");
        client.onJoinChannel = note("join");
        client.onLeftChannel = [this] { events.emplace_back("left"); };
        client.onDisconnect = [this] { events.emplace_back("disconnect"); };
        client.mTcp.id = 1001;
        client.mTcp.name = "";
        client.mTcp.token = "tk";
    }

    // Lets some time pass, then runs a frame of the client.
    void Frame(std::int64_t milliseconds = 33) {
        clock.Advance(milliseconds);
        server.Settle();
        client.ProcessPackets();
    }
    // Leaves the client introduced but unanswered: the server has its request, and isConnected is
    // still false. No time passes, which keeps later sums of milliseconds exact.
    void Introduce() {
        client.Connect(server.Address());
        server.Settle();
        Frame(0);
        events.clear();
    }
    // May be called again within a test, as Connect starts a new connection. What the server heard
    // and the client told so far is dropped.
    void EnterChannel() {
        Introduce();
        server.Welcome(1001, Volley::Now());
        Frame(0);
        client.JoinChannel(77, "", "pw", 0);
        server.Say(Packet::ResponseJoinChannel, "\1");
        Frame(0);
        server.Heard();
        events.clear();
    }

    // The order counts: clock and sandbox must be in place before server and client are built, and
    // events must outlive the client, whose callbacks write to it.
    Engine::ManualClock clock;
    Engine::ClockScope clockScope{clock};
    Engine::LogCapture log;
    Engine::Sandbox sandbox{1};
    Engine::Sandbox::Scope inside{sandbox};
    ChannelPeer server;
    Events events; // what the client told
    GameClient client;
};

TEST_F(ChannelTest, IntroducesThePlayerAndJoins) {
    Introduce();
    // The length 17 is 23 bytes: the type 03, 12 in four bytes, the id 1001 in eight, then two
    // texts, each after a byte with its length, and a zero.
    EXPECT_EQ(server.Heard(),
              "17 00 00 00 03 0C 00 00 00 E9 03 00 00 00 00 00 00 05 47 75 65 73 74 02 74 6B 00");
    EXPECT_FALSE(client.isConnected());
    server.Welcome(1001, Volley::Now());
    Frame();
    EXPECT_EQ(events, Events{"connect yes"});
    server.Heard();

    client.JoinChannel(77, "", "pw", 0);
    client.BeginSend(Packet::Custom).Write<std::uint8_t>(2); // lost: the player isn't in the channel yet
    client.EndSend();
    EXPECT_EQ(server.Heard(), "14 00 00 00 06 4D 00 00 00 02 70 77 00 00 FF FF 00 00 00 00 00 00 00 00");
    server.Say(Packet::ResponseJoinChannel, "\1");
    Frame(10);
    EXPECT_TRUE(client.isInChannel());
    client.BeginSend(Packet::Custom).Write<std::uint8_t>(2);
    client.EndSend();
    EXPECT_EQ(server.Heard(), "02 00 00 00 3D 02");
}

// The rules send packets by VolleyPacket, which gives them the same form as the client's own.
TEST_F(ChannelTest, CarriesWhatIsSentToItsConnection) {
    EnterChannel();
    Volley::TcpPlayer& connection = client.mTcp;
    // On the wire this is a Custom packet, 3D, whose first byte is the rules' own packet type. 0E
    // is 14: two types, four bytes and eight.
    VolleyPacket::Send(connection, VolleyPacket::Packet::PickUpItem, [](BinaryWriter& writer) {
        writer.Write<std::uint32_t>(5);
        writer.Write<std::int64_t>(1001);
    });
    EXPECT_EQ(server.Heard(), "0E 00 00 00 3D 1B 05 00 00 00 E9 03 00 00 00 00 00 00");
    VolleyPacket::Send(connection, VolleyPacket::Packet::UseSkill, "ab", nullptr);
    VolleyPacket::Send(connection, VolleyPacket::Packet::Ready);
    // Texts have a length of two bytes here, where the client's own packets use one for names. A
    // null text goes out as length 0.
    EXPECT_EQ(server.Heard(), "08 00 00 00 3D 10 02 00 61 62 00 00 02 00 00 00 3D 02");
    // One more than the 32,767 that a signed length of two bytes can hold, and nothing at all is
    // sent.
    VolleyPacket::Send(connection, VolleyPacket::Packet::Exit, std::string(32'768, 'x')); // too long
    EXPECT_EQ(server.Heard(), "");
}

TEST_F(ChannelTest, TakesTheServersClockFromTheMiddleOfTheRoundTrip) {
    // The trip takes 121 ms, so the server is taken to have read its clock after 60.5: 5000 - 60.5
    // gives 4939 and -5000 - 60.5 gives -5060, as the fraction is dropped.
    const struct {
        std::int64_t server, difference;
    } cases[] = {{63'900'000'005'000, 4939}, {63'899'999'995'000, -5060}};
    for (const auto& each : cases) {
        clock.SetUtc(63'900'000'000'000 - Volley::kClockAt1970);
        Introduce();
        server.Welcome(1001, each.server);
        Frame(121);
        EXPECT_EQ(client.TimeDifference(), each.difference);
    }
}

TEST_F(ChannelTest, PingsEveryFourSecondsWhileItIsAnswered) {
    EnterChannel();
    std::vector<std::int32_t> pings;
    client.onServerPing = [&](std::int32_t ping) { pings.push_back(ping); };
    // The server reads its clock 20 ms after the ping and the answer takes another 20, so the ping
    // is 40 and the difference comes out as exactly ahead.
    const auto answer = [&](std::int64_t ahead) {
        clock.Advance(20);
        std::string time;
        BinaryWriter(time).Write<std::int64_t>(Volley::Now() + ahead);
        server.Say(Packet::ResponsePing, time);
        Frame(20);
    };
    Frame(0);
    server.Heard();
    answer(4990);
    answer(99'999); // answers no ping
    EXPECT_EQ(client.TimeDifference(), 4990);
    Frame(3920); // 4000 since the first ping
    EXPECT_EQ(server.Heard().find("04"), std::string::npos);
    Frame(1);
    EXPECT_EQ(server.Heard().substr(0, 14), "09 00 00 00 04");
    answer(5010);
    // Halfway between the old 4990 and the new 5010: a close value is averaged in, while the leap
    // of an hour below is taken over whole.
    EXPECT_EQ(client.TimeDifference(), 5000);
    EXPECT_EQ(pings, (std::vector{40, 40}));
    constexpr std::int64_t kHour = 3'600'000;
    clock.SetUtc(clock.UtcMilliseconds() - kHour); // somebody sets this machine's clock
    // The set clock must bring a new ping at once, though the last is only 40 ms old, since an
    // answer without a ping is ignored.
    Frame(0);
    answer(kHour + 5000);
    EXPECT_EQ(client.TimeDifference(), kHour + 5000);
    Frame(4001);
    server.Heard();
    Frame(60'000); // no answer, no more pings
    EXPECT_EQ(server.Heard(), "");
}

// However the stream is cut, the same packets come out of it.
TEST_F(ChannelTest, CutsTheStreamIntoPackets) {
    EnterChannel();
    std::string handled;
    client.packetHandlers[Packet::Custom] = [&](Packet, BinaryReader& reader) {
        handled += ToHex(reader.ReadBytes(reader.Left())) + "|";
    };
    const struct {
        std::vector<const char*> parts;
        const char* handled;
    } cases[] = {
        {{"02 00 00 00 3D 01 03 00 00 00 3D 02 03"}, "01|02 03|"},
        {{"02", "00 00 00 3D 01 03 00 00 00 3D", "02 03"}, "01|02 03|"},
        {{"00 00 00 00 02 00 00 00 3D 04"}, "04|"}, // an empty packet is skipped
    };
    for (const auto& each : cases) {
        handled.clear();
        // One frame for each part, so that the client has to keep an unfinished packet until the
        // rest comes.
        for (const char* part : each.parts) {
            server.Say(part);
            Frame();
        }
        EXPECT_EQ(handled, each.handled);
    }
}

// Each piece that arrives ends in the middle of a packet.
TEST(PacketStream, KeepsOnlyWhatIsNoWholePacketYet) {
    const std::string packets = FromHex("02 00 00 00 3D 01 02 00 00 00 3D 02");
    Volley::PacketStream stream;
    stream.Rest() = packets.substr(0, 3);
    for (int i = 0; i < 100; ++i) {
        // The three bytes left over and these twelve make two packets of six and again three left
        // over. What was handled has to be dropped, or Rest would grow with each turn.
        stream.Rest() += packets.substr(3) + packets.substr(0, 3);
        int count = 0;
        while (stream.Next())
            ++count;
        ASSERT_EQ(count, 2);
    }
    EXPECT_EQ(stream.Rest().size(), 3u);
}

TEST_F(ChannelTest, DropsAConnectionThatCantBeUnderstood) {
    // Lowest byte first, the first length is 16,777,217, one above the longest allowed.
    for (const char* length : {"01 00 00 01", "FF FF FF FF"}) {
        EnterChannel();
        server.Say("02 00 00 00 3D 01 " + std::string(length) + " 3D");
        Frame();
        EXPECT_EQ(events, (Events{"left", "disconnect"}));
        EXPECT_FALSE(client.isConnected());
    }
    EnterChannel();
    server.Say("00 00 00 01 3D"); // the beginning of the longest packet that is allowed
    Frame();
    EXPECT_TRUE(client.isConnected());
}

TEST_F(ChannelTest, TellsHowAConnectionEnds) {
    Introduce();
    server.Welcome(1001, Volley::Now(), 11);
    Frame();
    EXPECT_EQ(events,
              Events{"connect no: Version mismatch! Server is running a different protocol version!"});
    EXPECT_EQ(client.mTcp.id, 0);

    Introduce();
    server.Say(Packet::RequestPing, "");
    Frame();
    EXPECT_EQ(events, Events{"connect no: Expected a response ID, got RequestPing"});

    Introduce();
    server.Heard();
    server.HangUp(); // as for a wrong token
    Frame();
    EXPECT_EQ(events, Events{"disconnect"});

    EnterChannel();
    server.Say("02 00 00 00 3D 01 05 00 00 00"); // a whole packet and the beginning of the next
    server.HangUp();
    Frame();
    EXPECT_EQ(events, (Events{"left", "disconnect"}));

    EnterChannel();
    // When the client hangs up itself it is disconnected at once, and left isn't told, unlike
    // after HangUp above.
    client.Disconnect();
    EXPECT_FALSE(client.isConnected());
    Frame();
    EXPECT_EQ(events, Events{"disconnect"});

    events.clear();
    const auto address = server.Address();
    server.CloseDoor();
    client.Connect(address);
    Frame();
    EXPECT_EQ(events, Events{"connect no: Connection refused"});
}

TEST_F(ChannelTest, LosesAServerThatFallsSilent) {
    EnterChannel();
    Frame(4001); // a ping that nobody answers
    // An ordinary packet ends the silence as well as an answer to the ping would: 87 seconds pass
    // here without a loss.
    for (int i = 0; i < 3; ++i) {
        Frame(29'000);
        server.Say("02 00 00 00 3D 01"); // but the server still talks
    }
    Frame(0);
    Frame(30'000);
    EXPECT_EQ(events, Events{});
    EXPECT_EQ(client.Silence(), 30'000);
    Frame(1);
    Frame(0);
    EXPECT_EQ(events, (Events{"left", "disconnect"}));
}

// The server's queue has room for one connection, and another client has taken it.
TEST_F(ChannelTest, GivesUpAConnectAfterThreeSeconds) {
    ::listen(server.Door().native_handle(), 0);
    asio::io_context context;
    asio::ip::tcp::socket first{context};
    first.connect(server.Address());
    client.Connect(server.Address());
    const auto frame = [this](std::int64_t milliseconds) {
        clock.Advance(milliseconds);
        while (sandbox.Work()) {
        }
        client.ProcessPackets();
    };
    // At exactly 3000 ms the client still tries; one more makes it give up.
    frame(3000);
    EXPECT_EQ(events, Events{});
    EXPECT_TRUE(client.isTryingToConnect());
    frame(1);
    EXPECT_EQ(events, Events{"connect no: Unable to connect"});
    EXPECT_FALSE(client.isTryingToConnect());
}

TEST_F(ChannelTest, KnowsWhoElseIsThere) {
    EnterChannel();
    const auto names = [this] {
        std::string all;
        for (const auto& [id, player] : client.OtherPlayers())
            all += std::to_string(id) + player->name + " ";
        return all;
    };
    // Without a name only the id is written, which is the whole body of ResponsePlayerLeft.
    const auto player = [](std::int64_t id, std::string_view name, std::string_view rest = "") {
        std::string bytes;
        BinaryWriter writer(bytes);
        writer.Write<std::int64_t>(id);
        if (!name.empty()) writer.WriteString(name);
        writer.WriteBytes(rest);
        return bytes;
    };
    server.Say(Packet::ResponseJoiningChannel,
               FromHex("4D 00 00 00 02 00") + player(7, "Ann") + player(8, "Bo"));
    Frame();
    EXPECT_EQ(names(), "7Ann 8Bo ");
    server.Say(Packet::ResponsePlayerJoined, player(9, "Cy", std::string(1, '\0')));
    server.Say(Packet::ResponseRenamePlayer, player(8, "Bob"));
    server.Say(Packet::ResponseRenamePlayer, player(6, "Nobody"));
    server.Say(Packet::ResponsePlayerLeft, player(7, ""));
    server.Say(Packet::ResponsePlayerLeft, player(6, ""));
    Frame();
    EXPECT_EQ(names(), "8Bob 9Cy ");
    // Announces 32,767 players and brings one, so the list is ignored and the old one stays.
    server.Say(Packet::ResponseJoiningChannel, FromHex("4D 00 00 00 FF 7F") + player(1, "Cut"));
    Frame();
    EXPECT_EQ(names(), "8Bob 9Cy ");
}

// Whatever comes, the next packet is handled.
TEST_F(ChannelTest, BearsAnyBytes) {
    std::mt19937 random(1);
    int handled = 0;
    const auto listen = [&] {
        EnterChannel();
        client.packetHandlers[Packet::Custom] = [&](Packet, BinaryReader& reader) {
            // The body 1 fails and 2 is counted, so a count also shows that the exception before
            // it stopped nothing.
            if (reader.Read<std::uint8_t>() == 1) throw std::runtime_error("a handler that fails");
            ++handled;
        };
    };
    listen();
    int wanted = 0;
    for (int type = 0; type < 256; ++type) {
        if (static_cast<Packet>(type) == Packet::Custom) continue;
        for (const std::size_t size : {0u, 1u, 3u, 9u, 40u, 400u}) {
            std::string body(size, '\0');
            // About three of four bytes are below 20, so that lengths and counts are often small
            // enough to be believed; the fixed seed gives the same bytes in each run.
            for (char& byte : body)
                byte = static_cast<char>(random() % 4 ? random() % 20 : random());
            server.Say(static_cast<Packet>(type), body);
        }
        server.Say(Packet::Custom, "\1");
        server.Say(Packet::Custom, "\2");
        ++wanted;
        Frame();
        Frame(); // some packets leave the rest to the next frame
        while (handled < wanted && client.isConnected())
            Frame();
        if (!client.isConnected()) { // this packet has ended the connection
            // The packet to be counted was lost with the connection and must not be waited for.
            wanted = handled;
            listen();
        }
    }
    // Of the 255 types tried, at most 14 may end the connection.
    EXPECT_GT(handled, 240);
    EXPECT_TRUE(log.Contains("a handler that fails"));
}

} // namespace
