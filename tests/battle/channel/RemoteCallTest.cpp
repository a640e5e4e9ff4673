/*
 * Checks how a call on one client's object becomes bytes, and how received bytes become a call on
 * the object with the same id. Incoming packets are fed as hex text straight into VLObject, which
 * picks the object by id and the method by number or name; the methods leave a trace in one shared
 * string. Outgoing calls pass through the global client to a ChannelPeer, whose Heard gives the
 * bytes sent since it was last asked. The ValueFormat tests cover the encoding of the arguments
 * alone, including input that has to be refused.
 */
#include <gtest/gtest.h>

#include "battle/channel/DataNode.h"
#include "battle/channel/VLBehaviour.h"
#include "battle/channel/VLManager.h"
#include "battle/channel/VLObject.h"
#include "battle/channel/ValueFormat.h"
#include "battle/fixture/ChannelPeer.h"
#include "engine/core/EngineLog.h"
#include "engine/core/Format.h"
#include "engine/core/Math.h"
#include "engine/core/Sandbox.h"
#include "engine/scene/World.h"

using Engine::Quaternion;
using Engine::Vector3;
using Volley::Packet;

namespace {

// Both components append here, so an exact comparison shows which method ran and how often. It
// outlives a single test, which is why the fixture empties it first.
std::string calls;

class Radar : public VLBehaviour {
public:
    std::span<const RemoteCall> RemoteCalls() const override {
        static constexpr RemoteCall kCalls[] = {Remote<&Radar::SyncCanSee>(67, "SyncCanSee"),
                                                Remote<&Radar::Fail>(68, "Fail")};
        // The span only points at the table, so the table has to be static; a local array would be
        // gone when the caller reads it.
        return kCalls;
    }

private:
    void SyncCanSee(std::int64_t id, bool seen) {
        calls += Engine::Format("{0} sees {1} {2}|", GetObject()->Name(), id, seen);
    }
    void Fail() { throw std::runtime_error("it is out of order"); }
};

// A later component of the same object, whose call has the same number.
class SecondRadar : public VLBehaviour {
public:
    std::span<const RemoteCall> RemoteCalls() const override {
        static constexpr RemoteCall kCalls[] = {Remote<&SecondRadar::Other>(67, "Other")};
        return kCalls;
    }

private:
    void Other(std::int64_t, bool) { calls += "second|"; }
};

class RemoteCallTest : public testing::Test {
protected:
    RemoteCallTest() {
        calls.clear();
        world.Create("channel")->Add<VLManager>();
    }

    // Sets the id between Unregister and Register, so that the registry holds the object under the
    // new id and not under the one it had when it was added.
    Engine::Ref<VLObject> MakeTank(std::string_view name, std::uint32_t id) {
        const auto object = world.Create(name);
        const auto shared = object->Add<VLObject>();
        object->Add<Radar>();
        object->Add<SecondRadar>();
        shared->Unregister();
        shared->uid(id);
        shared->Register();
        return shared;
    }
    static void Receive(std::string_view hex) {
        const std::string bytes = FromHex(hex);
        BinaryReader reader(bytes);
        VLObject::OnForwardedPacket(reader);
    }

    Engine::LogCapture log;
    Engine::Sandbox sandbox{1};
    Engine::Sandbox::Scope inside{sandbox};
    Engine::World world;
};

// 0x43 is call 67, 02 01 00 is id 258 with the lowest byte first, and 02 counts the arguments.
// Each argument has its type in front: 12 and eight bytes for the long 1001 (E9 03), then 01 and
// one byte for true.
constexpr std::string_view kSeen = "43 02 01 00 02 12 E9 03 00 00 00 00 00 00 01 01";

TEST_F(RemoteCallTest, RunOnTheSameObjectOfOtherClients) {
    const auto tank = MakeTank("tank", 258), other = MakeTank("other", 259);
    Receive(kSeen);
    EXPECT_EQ(calls, "tank sees 1001 True|");
    calls.clear();
    // A call number of 0 says that a name follows, here 0A for the ten letters of SyncCanSee.
    Receive("00 02 01 00 0A 53 79 6E 63 43 61 6E 53 65 65 02 12 05 00 00 00 00 00 00 00 01 00"); // by name
    EXPECT_EQ(calls, "tank sees 5 False|");
    calls.clear();
    Receive("43 99 99 00 02 12 E9 03 00 00 00 00 00 00 01 01"); // nobody has this id
    Receive("50 02 01 00 00");                                  // nobody has this call
    EXPECT_EQ(calls, "");
}

TEST_F(RemoteCallTest, AreCheckedBeforeTheyRun) {
    MakeTank("tank", 258);
    // Each type is known, but the bool comes before the long. The next packet has one argument too
    // few, and the third is correct but reaches Fail (0x44 is 68), whose exception must end up in
    // the log.
    Receive("43 02 01 00 02 01 01 12 E9 03 00 00 00 00 00 00"); // the arguments in the wrong order
    Receive("43 02 01 00 01 12 E9 03 00 00 00 00 00 00");
    Receive("44 02 01 00 00");
    EXPECT_EQ(calls, "");
    EXPECT_TRUE(log.Contains("[Volley] Failed to call VLO #258 RFC #67 on"));
    EXPECT_TRUE(log.Contains("  Expected args: long, bool\n  Received args: bool, long"));
    EXPECT_TRUE(log.Contains("it is out of order"));
    Receive(kSeen);
    EXPECT_EQ(calls, "tank sees 1001 True|");
}

TEST_F(RemoteCallTest, HaveOneIdForTheWholeTree) {
    // An id has 24 bits, as it shares four bytes with the call number, so 2^24 + 5 is cut to 5.
    const auto tank = MakeTank("tank", (1 << 24) + 5);
    EXPECT_EQ(tank->uid(), 5u);
    tank->ownerID(7);
    const auto part = world.Create("part", tank->GetObject())->Add<VLObject>();
    // Without an id of its own the part takes id and owner from the object above it during the
    // step. Find must go on giving the tank, though both now answer 5.
    part->uid(0);
    world.Step();
    EXPECT_EQ(part->uid(), 5u);
    EXPECT_EQ(part->ownerID(), 7);
    EXPECT_EQ(VLObject::Find(5), tank);
    tank->GetObject()->DestroyNow();
    EXPECT_EQ(VLObject::Find(5), nullptr);
}

TEST_F(RemoteCallTest, GoToThoseWhoAreMeant) {
    ChannelPeer server;
    GameClient& own = *VLManager::client();
    own.Connect(server.Address());
    server.Settle();
    own.ProcessPackets();
    server.Welcome(1001, Volley::Now());
    server.Say(Packet::ResponseJoinChannel, "\1");
    own.ProcessPackets();
    server.Heard();
    const auto tank = MakeTank("tank", 258);
    const std::vector<Value> seen{std::int64_t{1001}, true};
    Volley::Player player;
    player.id = 7;

    tank->Send(67, player, seen);
    // 0x19 is the length of what follows: one byte for the packet type, eight for player 7 and the
    // 16 of kSeen.
    EXPECT_EQ(server.Heard(), "19 00 00 00 2B 07 00 00 00 00 00 00 00 " + std::string(kSeen));
    tank->Send("SyncCanSee", Target::All, seen);
    EXPECT_EQ(server.Heard(), "1C 00 00 00 26 00 02 01 00 0A 53 79 6E 63 43 61 6E 53 65 65" +
                                  std::string(kSeen.substr(kSeen.find(" 02 12"))));
    EXPECT_EQ(calls, ""); // the server sends it back to this client, too
    tank->SendQuickly(67, Target::AllSaved, seen);
    EXPECT_EQ(server.Heard(), "11 00 00 00 29 " + std::string(kSeen));
    // Unlike Target::All above, AllSaved runs the call here at once, without waiting for the
    // server.
    EXPECT_EQ(calls, "tank sees 1001 True|");
    tank->Remove(67);
    tank->Remove("a");
    EXPECT_EQ(server.Heard(), "05 00 00 00 0D 43 02 01 00 07 00 00 00 0D 00 02 01 00 01 61");
}

TEST_F(RemoteCallTest, GoToTheOthers) {
    ChannelPeer server;
    GameClient& own = *VLManager::client();
    own.Connect(server.Address());
    server.Settle();
    own.ProcessPackets();
    server.Welcome(1001, Volley::Now());
    own.ProcessPackets();
    const auto tank = MakeTank("tank", 258);
    const auto see = [&] { tank->Send(67, Target::Others, {std::int64_t{1001}, true}); };
    own.JoinChannel(77, "", "", 0);
    server.Heard();
    see(); // not in the channel yet
    server.Say(Packet::ResponseJoinChannel, "\1");
    own.ProcessPackets();
    // The call made while joining is dropped and not kept for later: nothing goes out even after
    // the server has let the client in.
    EXPECT_EQ(server.Heard(), "");
    see();
    EXPECT_EQ(server.Heard(), "11 00 00 00 28 " + std::string(kSeen));
    EXPECT_EQ(calls, "");
}

std::string Written(const std::vector<Value>& values) {
    std::string bytes;
    BinaryWriter writer(bytes);
    Volley::WriteValues(writer, values);
    return writer.Failed() ? "failed" : bytes;
}

TEST(ValueFormat, WritesValuesWithTheirTypes) {
    const std::vector<Value> shot{std::int64_t{1}, std::int32_t{2}, Vector3(1, 2, 3), Quaternion(1, 0, 0, 0),
                                  50.0f,           std::int64_t{1}, std::int32_t{3},  std::int32_t{4}};
    const std::string bytes = Written(shot);
    EXPECT_EQ(bytes.size(), 1 + 9 + 5 + 13 + 17 + 5 + 9 + 5 + 5u);
    EXPECT_EQ(ToHex(bytes.substr(0, 2)), "08 12");
    // Offset 28 lies behind the count, the long, the int and the vector: 1 + 9 + 5 + 13. The
    // constructor takes w first, but its 1 (00 00 80 3F) is written last.
    EXPECT_EQ(ToHex(bytes.substr(28, 17)), "0B 00 00 00 00 00 00 00 00 00 00 00 00 00 00 80 3F"); // w last
    EXPECT_EQ(ToHex(Written(std::vector<Value>(254)).substr(0, 2)), "FE 00");
    // A count up to 254 takes one byte; FF announces four more, so 300 becomes FF 2C 01 00 00. The
    // last 00 is the first empty value.
    EXPECT_EQ(ToHex(Written(std::vector<Value>(300)).substr(0, 6)), "FF 2C 01 00 00 00");
    EXPECT_EQ(Written({std::vector<const char*>()}), "failed");

    std::vector<Value> read;
    BinaryReader reader(bytes);
    Volley::ReadValues(reader, read);
    ASSERT_EQ(read.size(), shot.size());
    EXPECT_EQ(read[2].As<Vector3>(), Vector3(1, 2, 3));
    EXPECT_EQ(Written(read), bytes);
}

TEST(ValueFormat, WritesValuesInsideOthers) {
    const Volley::DataNode tank{"tank", 5, {{"gun", "long", {}}, {"crew", nullptr, {}}}};
    const std::string bytes = Written({MakePtr<Volley::DataNode>(tank), std::vector<Value>{true, "a"}});
    BinaryReader reader(bytes);
    std::vector<Value> read;
    Volley::ReadValues(reader, read);
    ASSERT_EQ(read.size(), 2u);
    Volley::Player player;
    EXPECT_EQ(player.dataNode()->value.As<std::int32_t>(), Volley::kVersion);
    player.data = read[0];
    const Volley::DataNode& node = *player.dataNode();
    EXPECT_EQ(node.value.As<std::int32_t>(), 5);
    ASSERT_EQ(node.children.size(), 2u);
    EXPECT_EQ(node.children[0].name + node.children[0].value.As<std::string>(), "gunlong");
    EXPECT_EQ(read[1].As<std::vector<Value>>()[1].As<std::string>(), "a");

    const std::string pair = FromHex("62 03 02 01 00 02 00"); // all of one type
    BinaryReader numbers(pair);
    EXPECT_EQ(Volley::ReadValue(numbers).As<std::vector<Value>>()[1].As<std::uint16_t>(), 2);

    std::string deep;
    // Lists within lists, 100,000 deep, with one element each. The reader has to give up at some
    // depth, as one nested call for each level could exhaust the stack.
    for (int i = 0; i < 100'000; ++i)
        deep += FromHex("62 00 01");
    BinaryReader endless(deep);
    Volley::ReadValue(endless);
    EXPECT_TRUE(endless.Failed());
}

TEST(ValueFormat, RefusesValuesThatNobodySends) {
    // Each row begins with the number of values, so position 1 in the message checked below is the
    // type byte of the first value, the FD (253) of the first row.
    const char* const cases[] = {
        "01 FD 01 41", // an object by the name of its type
        "01 FF 00",
        "01 62 04 01",
        "01 06 00 00 C0 7F",                         // not a number
        "01 09 00 00 00 00 00 00 80 7F 00 00 00 00", // infinite
        "FF FF FF FF 7F 00",                         // more than there is
        "FF FF FF FF FF 00",
        "01 69 FF FF FF FF 7F",
        "02 12 01 00", // cut off
        "01 07 FF FF FF FF FF 41",
    };
    Engine::LogCapture log;
    for (const char* each : cases) {
        const std::string bytes = FromHex(each);
        BinaryReader reader(bytes);
        std::vector<Value> values;
        Volley::ReadValues(reader, values);
        EXPECT_TRUE(reader.Failed()) << each;
    }
    EXPECT_TRUE(log.Contains("Unknown prefix: 253 at position 1"));
}

} // namespace
