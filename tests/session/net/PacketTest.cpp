/*
 * Checks the bytes of a ServicePacket and how PacketAssembly cuts a stream into packets. A packet
 * is a header of 19 bytes, whose first four hold the length of the whole, followed by the body.
 * Packet fills in the fields and leaves the bytes to Serialize, while Raw writes the bytes by hand
 * and so can make packets that contradict themselves. PacketAssembly goes by the length alone, so
 * its own tests use filler for the rest. The last test joins the two: damaged packets go through
 * the assembly in random chunks, and whatever comes out is deserialized.
 */
#include <chrono>
#include <cstdlib>
#include <iostream>
#include <random>

#include <google/protobuf/stubs/logging.h>

#include "engine/core/EngineLog.h"
#include "foundation/util/Json.h"
#include "foundation/util/Protobuf.h"
#include "foundation/util/Util.h"
#include "proto/common.pb.h"
#include "proto/login.pb.h"
#include "session/net/ErrorCodes.h"
#include "session/net/NetworkBitConverter.h"
#include "session/net/PacketAssembly.h"
#include "session/net/PacketBody.h"
#include "session/net/fixture/Service.h"

using Corvane::Tidewire::Common::Net::NetworkBitConverter;
using Corvane::Tidewire::Common::Net::PacketAssembly;
using BodyType = ServicePacket::BodyType;
using MessageType = ServicePacket::MessageType;

namespace {

// Makes a packet from player 10203 with the id 1. The command's entry in the protocol gives its
// number and the type of its body.
ServicePacket Packet(std::string_view command, MessageType type, const PacketBody& body) {
    ServicePacket packet(*ClientProtocol(), true);
    const ServiceFile::Command& entry = ClientProtocol()->Cmd(command);
    packet.UserId = 10203;
    packet.Id = 1;
    packet.Cmd = entry.FullId;
    packet.MType = type;
    // Requests carry the command's input, the other kinds of message its output.
    packet.BType = type == MessageType::Request ? entry.InputType.kind : entry.OutputType.kind;
    packet.Body = body;
    return packet;
}

// The command stands in bytes 14 and 15 and the flags in byte 18; the rest of the header stays
// zero. Flags and body needn't fit together.
std::string Raw(std::uint16_t command, int flags, const std::string& body) {
    std::string bytes(19, '\0');
    // The length counts the header and itself, so an empty body gives 19. The cast makes it four
    // bytes wide.
    NetworkBitConverter::GetBytes(static_cast<std::int32_t>(19 + body.size()), bytes.data());
    NetworkBitConverter::GetBytes(command, bytes.data() + 14);
    bytes[18] = static_cast<char>(flags);
    return bytes + body;
}

Ptr<Pb::LoginRequest> Login() {
    const auto login = MakePtr<Pb::LoginRequest>();
    login->set_token("abc");
    login->set_udid("u1");
    return login;
}

} // namespace

TEST(ServicePacket, ARequestByteByByte) {
    ServicePacket packet = Packet("Player.Login", MessageType::Request, Login());
    // The length 0x1E is 30: 19 for the header and 11 for the body. 0x27DB is the player 10203,
    // followed by the packet id 1 and the command 0x0A01. In the body, the field between token and
    // udid is written although it is zero.
    const std::string expected("\0\0\0\x1E\0\0\0\0\0\0\x27\xDB\0\1\x0A\1\0\0\x0D\x0A\3abc\x10\0\x1A\2u1", 30);
    EXPECT_EQ(packet.Serialize(), expected);

    const Ptr<ServicePacket> read = ClientProtocol()->Deserialize(packet.Serialize());
    EXPECT_EQ(read->UserId, 10203);
    EXPECT_EQ(read->Body.As<Pb::LoginRequest>()->udid(), "u1");
    EXPECT_EQ(read->ToString(), "[Request] [0A01]Player.Login(1) U:(10203) E:0 B:(LoginRequest)");
}

TEST(ServicePacket, BodiesAbove1024BytesAreDeflated) {
    // The text's message adds three bytes, one for the field and two for the length: 1021 letters
    // make 1024 bytes and stay plain, 1022 make 1025 and are deflated. The flag 0x40 marks this,
    // turning 0x0D into 0x4D.
    for (const auto& [letters, flags, isPlain] :
         {std::tuple(1021, 0x0D, true), std::tuple(1022, 0x4D, false)}) {
        const auto text = MakePtr<Pb::PbString>();
        text->set_value(std::string(letters, 'a'));
        const std::string bytes = Packet("Group.SeachGroupByName", MessageType::Request, text).Serialize();
        EXPECT_EQ(bytes[18], flags);
        // 19 + 1024 = 1043, the size of the plain packet.
        EXPECT_EQ(bytes.size() == 1043, isPlain);
        // The length is that of the bytes as sent, after deflating.
        EXPECT_EQ(NetworkBitConverter::To<std::int32_t>(bytes.data()), bytes.size());
        EXPECT_EQ(ClientProtocol()->Deserialize(bytes)->Body.As<Pb::PbString>()->value(), text->value());
    }
}

TEST(ServicePacket, EveryKindOfBody) {
    struct Case {
        BodyType type;
        PacketBody body;
        std::string bytes;
    };
    // The keys keep the order in which they were added, so "b" stays before "a" in the text.
    const Json json = {{"b", 1}, {"a", {true, nullptr}}};
    const Case cases[] = {
        {BodyType::None, nullptr, ""},
        {BodyType::Binary, std::string("\0\xFF", 2), std::string("\0\xFF", 2)},
        {BodyType::Integer, std::int16_t(-2), "\xFF\xFE"},
        {BodyType::Integer, std::int32_t(0x01020304), "\1\2\3\4"},
        {BodyType::Integer, INT64_MIN, std::string("\x80\0\0\0\0\0\0\0", 8)},
        {BodyType::String, "Zoë", "Zoë"},
        {BodyType::Json, Ptr<const Json>(MakePtr<Json>(json)), R"({"b":1,"a":[true,null]})"},
        {BodyType::Boolean, true, "\1"}};
    for (const Case& test : cases) {
        ServicePacket packet = Packet("Player.Login", MessageType::Notify, test.body);
        // Set by hand, as Packet takes the type from the command and the command stays the same
        // for all cases.
        packet.BType = test.type;
        const std::string bytes = packet.Serialize();
        EXPECT_EQ(bytes.substr(19), test.bytes);
        const Ptr<ServicePacket> read = ClientProtocol()->Deserialize(bytes);
        EXPECT_EQ(read->BType, test.type);
        // An integer is sent in as many bytes as its type has, 2, 4 or 8, and comes back with the
        // same width.
        EXPECT_EQ(read->Body.Boxed().Type(), test.body.Boxed().Type());
        EXPECT_EQ(read->BodyDesc(), packet.BodyDesc());
    }
}

// Two outcomes are told apart. Without a whole header, or with a body of an unusable type,
// Deserialize throws. If only the body can't be read, it returns the packet with an error and no
// body.
TEST(ServicePacket, WhatCantBeRead) {
    Engine::LogCapture log;
    const std::uint16_t login = ClientProtocol()->GetCmdFullId("Player.Login");
    const std::string good = Protobuf::Serialize(*Login());

    // No packet at all.
    for (const std::string& bytes :
         {Raw(login, 0x0D, "").substr(0, 17), Raw(login, 0x0D, "").substr(0, 18), Raw(login, 0x0F, "x")})
        EXPECT_THROW(ClientProtocol()->Deserialize(bytes), std::runtime_error);

    // Whoever waits for the response learns that its body is lost.
    const std::string tooMuch = Util::CompressBytes(std::string(5 << 20, '\0'));
    struct Case {
        int flags;
        std::string body;
        const char* line;
    };
    // The first body isn't deflated although 0x40 says so. Cut to three bytes, the login announces
    // a token of three letters and has one. The 100,000 nested arrays are valid JSON but too deep,
    // and three bytes fit no integer. 2561 is 0x0A01, the login.
    for (const Case& test :
         {Case{0x4D, good, "decompress error"},
          {0x4B, tooMuch, "decompress error"},
          {0x4F, Util::CompressBytes("x"), "decompress error"},
          {0x0D, good.substr(0, 3), "deserialize into 2561 failed"},
          {0x0C, "{", "deserialize into 2561 failed"},
          {0x0C, std::string(100'000, '[') + std::string(100'000, ']'), "deserialize into 2561 failed"},
          {0x0A, "123", "invaild Integer type!"}}) {
        // Several cases expect the same line, so each must find its own.
        log.Clear();
        const Ptr<ServicePacket> packet = ClientProtocol()->Deserialize(Raw(login, test.flags, test.body));
        EXPECT_EQ(packet->Error, Tidewire::Common::Net::PkgReadFailed) << test.line;
        EXPECT_FALSE(packet->Body);
        EXPECT_TRUE(log.Contains(test.line)) << test.line;
    }

    // An empty body is none, whatever its type.
    EXPECT_FALSE(ClientProtocol()->Deserialize(Raw(login, 0x0F, ""))->HasError());
}

TEST(ServicePacket, OfAPassThroughCommandIsSentOnUnread) {
    struct Relay : Protocol {
        // Copies the client's protocol, so the commands are the same and only the one below is
        // passed through.
        Relay() : Protocol(*ClientProtocol()) {}
        bool IsTransmitPkg(std::uint16_t fullId) const override { return fullId == 0x0A01; }
    } relay;
    // 0xCD contains the flag 0x40, and inflating this text would fail. Without an error, it is
    // certain that nobody tried.
    const std::string bytes = Raw(0x0A01, 0xCD, "neither deflated nor a message");
    const Ptr<ServicePacket> packet = relay.Deserialize(bytes);
    EXPECT_EQ(packet->MType, MessageType::Request);
    EXPECT_FALSE(packet->Body || packet->HasError());
    packet->Id = 5;
    // The bytes come back as they were received; the id set above isn't written into them.
    EXPECT_EQ(packet->Serialize(), bytes);
    // Other commands are still read as usual.
    EXPECT_EQ(relay.Deserialize(Raw(0x0A02, 0x0B, "text"))->BodyDesc(), "text");
}

TEST(PacketAssembly, PacketsInChunksOfAnySize) {
    std::vector<std::string> packets;
    std::string stream;
    // From the smallest length allowed, 17, to one of several chunks. Each packet is filled with
    // its own letter, so bytes that end up in the wrong packet show.
    for (const std::size_t size : {17, 19, 20'000, 18, 8192, 300}) {
        std::string packet(size, static_cast<char>('a' + packets.size()));
        NetworkBitConverter::GetBytes(static_cast<std::int32_t>(size), packet.data());
        packets.push_back(packet);
        stream += packet;
    }
    // Chunks of 1 to 3 bytes split even the length at the front; one of 100,000 holds the whole
    // stream of 28,546 bytes.
    for (const std::size_t chunk : {1, 2, 3, 5, 19, 8192, 100'000}) {
        PacketAssembly assembly;
        std::vector<std::string> received;
        for (std::size_t i = 0; i < stream.size(); i += chunk)
            assembly.Add(std::string_view(stream).substr(i, chunk), [&](std::string_view packet) {
                // A view owns nothing, so the bytes are copied.
                received.emplace_back(packet);
                return true;
            });
        EXPECT_EQ(received, packets) << chunk;
        EXPECT_EQ(assembly.Held(), 0u);
        // The room that the packet of 20,000 bytes needed isn't kept.
        EXPECT_LT(assembly.Room(), 8193u);
    }
}

TEST(PacketAssembly, LengthsOutOfRange) {
    for (const auto& [length, isGood] : {std::pair(16, false),
                                         {17, true},
                                         {20'971'520, true},
                                         {20'971'521, false},
                                         {0, false},
                                         {-1, false}}) {
        // Four bytes are enough for the check: a bad length is refused before any of the packet
        // has come.
        std::string prefix(4, '\0');
        NetworkBitConverter::GetBytes(length, prefix.data());
        PacketAssembly assembly;
        const auto sink = [](std::string_view) { return true; };
        if (isGood) {
            EXPECT_NO_THROW(assembly.Add(prefix, sink));
            // Otherwise four bytes could claim 20 MiB of memory.
            EXPECT_LT(assembly.Room(), 100u) << "room for what came, not for what was announced";
            continue;
        }
        try {
            assembly.Add(prefix, sink);
            // Reached only if nothing was thrown.
            FAIL() << length;
        } catch (const std::runtime_error& error) {
            if (length == 16) {
                EXPECT_STREQ(error.what(),
                             "packet length 0X00000010 invaild, must be [0X00000011, 0X01400000]");
            }
        }
    }
}

// Two seconds here; FUZZ_SECONDS=3600 for an hour.
TEST(PacketAssembly, RandomAndDamagedStreams) {
    // Takes in the many lines that damaged packets cause, and is emptied after each stream so that
    // it doesn't grow.
    Engine::LogCapture quiet;
    const google::protobuf::LogSilencer quietLibrary;
    std::random_device seeds;
    // The same seed gives the same streams again; how many of them are run depends on the time.
    const unsigned seed =
        std::getenv("FUZZ_SEED") ? std::strtoul(std::getenv("FUZZ_SEED"), nullptr, 10) : seeds();
    std::cerr << "FUZZ_SEED=" << seed << '\n'; // written at once, as a sanitizer ends the process
    std::mt19937 random(seed);
    const char* given = std::getenv("FUZZ_SECONDS");
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(given ? std::atoi(given) : 2);

    const auto text = MakePtr<Pb::PbString>();
    text->set_value(std::string(3000, 'x'));
    // One body each of a message, a deflated message, an integer and a text, so that damage
    // reaches each way of reading.
    std::vector<std::string> seedPackets = {
        Packet("Player.Login", MessageType::Request, Login()).Serialize(),
        Packet("Group.SeachGroupByName", MessageType::Request, text).Serialize(),
        Packet("Game.AckSummarize", MessageType::Request, std::int64_t(5)).Serialize(),
        Packet("System.GetHotfixConfig", MessageType::Request, "1.2").Serialize()};
    std::int64_t packets = 0, failures = 0;
    while (std::chrono::steady_clock::now() < end) {
        std::string stream;
        for (int i = 0; i < 8; ++i) {
            std::string packet = seedPackets[random() % seedPackets.size()];
            // Changes up to five bytes; one packet in six is left alone.
            for (unsigned damage = random() % 6; damage > 0; --damage) {
                const std::size_t at = random() % packet.size();
                // Mostly behind the length, or no packet would ever get through.
                if (at >= 4 || random() % 20 == 0) packet[at] = static_cast<char>(random());
            }
            // About one packet in thirty loses its end. Its length is then too big and swallows
            // the beginning of the next, so the rest of the stream is read from the wrong places.
            if (random() % 30 == 0) packet.resize(random() % packet.size());
            stream += packet;
        }
        // A new one for each stream, as a bad length ends the old one for good.
        PacketAssembly assembly;
        std::string_view rest = stream;
        try {
            while (!rest.empty()) {
                const std::size_t size = std::min<std::size_t>(rest.size(), 1 + random() % 5000);
                assembly.Add(rest.substr(0, size), [&](std::string_view bytes) {
                    ++packets;
                    // Caught here, so that one unreadable packet doesn't end the stream. What is
                    // read may be wrong, but describing and writing it must work or throw a
                    // standard exception.
                    try {
                        const Ptr<ServicePacket> packet = ClientProtocol()->Deserialize(bytes);
                        packet->ToString();
                        packet->Serialize();
                    } catch (const std::exception&) {
                        ++failures;
                    }
                    return true;
                });
                rest.remove_prefix(size);
            }
        } catch (const std::runtime_error&) {
            // A length out of range gives up the rest of the stream and counts once, without a
            // packet.
            ++failures;
        }
        quiet.Clear();
    }
    // The numbers show that the test did its work: most packets got through to be read, and some
    // of the damage was noticed.
    EXPECT_GT(packets, failures);
    EXPECT_GT(failures, 0);
}
