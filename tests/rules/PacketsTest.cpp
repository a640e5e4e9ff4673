/*
 * Checks the binary form of packets, tank states and inputs. Helpers write a batch into a string
 * and read it back, and the tests compare bytes, sizes and the records that come out. Broken input
 * has to end in an exception, and a writer that can't store something marks itself as failed.
 * Batches are meant to be used again and again, so the tests also look for leftovers of the batch
 * before and count the allocations of repeated rounds. The distance functions of the vectors have
 * a test of their own.
 */
#include <deque>
#include <limits>
#include <random>

#include <fmt/format.h>

#include "engine/core/EngineLog.h"
#include "proto/battle_event.pb.h"
#include "rules/packets/PbSyncDatas.h"
#include "rules/packets/PbSyncInputs.h"
#include "rules/packets/VolleyPacket.h"

using testing::ElementsAre;

// A function of the address sanitizer, whose header the compiler doesn't bring along.
extern "C" int __sanitizer_install_malloc_and_free_hooks(void (*allocated)(const volatile void*, std::size_t),
                                                         void (*released)(const volatile void*));

namespace {

std::string Hex(std::string_view bytes) {
    std::string text;
    // The cast keeps bytes from 80 up from being formatted as negative numbers where char is
    // signed.
    for (const char byte : bytes)
        text += fmt::format("{}{:02X}", text.empty() ? "" : " ", static_cast<unsigned char>(byte));
    return text;
}

// Writes the batch from the record at index first onwards, as far as one batch reaches. The caller
// has to come back with a higher index for the rest.
template <class Batch>
std::string Written(const Batch& batch, std::size_t first = 0) {
    std::string bytes;
    BinaryWriter writer(bytes);
    batch.Write(writer, first);
    EXPECT_FALSE(writer.Failed());
    return bytes;
}

// Each record is turned into text while the batch hands it over, so the result doesn't depend on
// what the batch does with its records later. Exceptions of Read pass through to the test.
std::vector<std::string> ReadStates(PbSyncDatas& batch, std::string_view bytes) {
    std::vector<std::string> records;
    BinaryReader reader(bytes);
    batch.Read(reader, [&](const PbSyncData& record) { records.push_back(record.ToString()); });
    return records;
}

// The hooks run for every thread, but a counter for each thread leaves out what others allocate.
// The hook itself must not allocate, or it would call itself.
thread_local std::size_t allocations = 0;
void CountAllocation(const volatile void*, std::size_t) { ++allocations; }
void IgnoreRelease(const volatile void*) {}

TEST(BattlePackets, CarryObjectsUpToTheirLimit) {
    const Engine::LogCapture log;
    // A length takes two signed bytes, so 32,767 is the greatest that fits, and 32,768 would come
    // back negative.
    for (const std::size_t size : {0u, 1u, 32'767u, 32'768u, 70'000u}) {
        std::string bytes;
        BinaryWriter writer(bytes);
        const std::string object(size, 'x');
        const bool fits = size <= VolleyPacket::MaxObjectSize;
        EXPECT_EQ(VolleyPacket::Send(writer, VolleyPacket::Packet::Exit, object, nullptr), fits);
        EXPECT_EQ(writer.Failed(), !fits);
        if (fits) {
            // One byte for the kind of packet, two for the length of the object, the object, and
            // two for the length of the missing message.
            EXPECT_EQ(bytes.size(), 1 + 2 + size + 2);
        }
    }
    EXPECT_TRUE(log.Contains("70000 bytes are more than an object can have"));
}

TEST(BattlePackets, GiveMessagesBackOrSayThatTheyAreBroken) {
    Pb::UseSkillRequest request;
    request.set_player_id(-7);
    request.add_parameters(5);
    std::string bytes;
    BinaryWriter writer(bytes);
    EXPECT_TRUE(VolleyPacket::Send(writer, nullptr, request));
    BinaryReader reader(bytes);
    // The null in front was written as an empty message, which reads back with default values. It
    // still has to be read, or the request behind it would be out of step.
    EXPECT_EQ(VolleyPacket::ReceiveProto<Pb::UseSkillRequest>(reader)->player_id(), 0);
    const Ptr<Pb::UseSkillRequest> read = VolleyPacket::ReceiveProto<Pb::UseSkillRequest>(reader);
    EXPECT_EQ(read->player_id(), -7);
    EXPECT_THAT(read->parameters(), ElementsAre(5));

    using namespace std::string_literals;
    // Cut off inside the length and the object, a negative length, and bytes that are no message.
    for (const std::string& broken : {"\x05"s, "\x05\x00\x08"s, "\xff\xff\x08\x01"s, "\x02\x00\x08\xff"s}) {
        // In the last text the length is right, but its final byte announces another one that
        // never comes, so only the message parser can notice.
        BinaryReader source(broken);
        EXPECT_THROW(VolleyPacket::ReceiveProto<Pb::UseSkillRequest>(source), std::runtime_error)
            << Hex(broken);
    }
}

// The length of this text is a multiple of 2^32.
TEST(BattlePackets, DontTakeATextThatIsTooLongForAnEmptyOne) {
    BinaryReader reader("\x80\x80\x80\x80\x10 and more");
    EXPECT_EQ(reader.ReadString(), "");
    // The returned text looks like a real empty one. Only Failed tells that the length was refused
    // and not cut to its lower 32 bits, which are 0.
    EXPECT_TRUE(reader.Failed());
}

TEST(TankStates, StandOnTheWireAsPeersExpectThem) {
    PbSyncData record;
    record.Reset(258, 1'700'000'000'000);
    record.AddSyncData(PbDataType::TargetPosition, {1, 2, -0.5});
    PbSyncDatas batch;
    batch.Verification = 9;
    batch.Datas = {&record};
    // The 22 is put in front by the test, not by Write. Behind it come the verification, the
    // number of records, the id 258 with its low byte first, eight bytes of time, the number of
    // vectors, the type and three floats.
    EXPECT_EQ("22 " + Hex(Written(batch)),
              "22 09 00 01 02 01 00 00 00 68 E5 CF 8B 01 00 00 01 03 00 00 80 3F "
              "00 00 00 40 00 00 00 BF");
}

TEST(TankStates, ComeBackInOrderAndForgetTheBatchBefore) {
    PbSyncData first, second;
    first.Reset(1, 10);
    first.AddSyncData(PbDataType::Position, {1, 2, 3});
    first.AddSyncData(PbDataType::Rotation, {0, 90, 0});
    second.Reset(2, 20);
    second.AddSyncData(PbDataType::TargetPosition, {4, 5, 6});
    PbSyncDatas sent, received;
    sent.Datas = {&first, &second};
    const std::string bytes = Written(sent);
    // Three bytes lead the batch, each record has 13 and each vector another 13: 3 + 13 + 26 + 13
    // + 13 = 68.
    EXPECT_EQ(bytes.size(), 68);
    EXPECT_THAT(ReadStates(received, bytes),
                ElementsAre("[id=1, timestamp=10, data =Position(1, 2, 3),Rotation(0, 90, 0)]\n",
                            "[id=2, timestamp=20, data =TargetPosition(4, 5, 6)]\n"));
    // The same receiver now reads a shorter batch, and the first record must not show up again.
    sent.Datas = {&second};
    EXPECT_THAT(ReadStates(received, Written(sent)),
                ElementsAre("[id=2, timestamp=20, data =TargetPosition(4, 5, 6)]\n"));
}

TEST(TankStates, AboveWhatABatchHoldsGoIntoTheNext) {
    PbSyncData record;
    PbSyncDatas states, received;
    // One record can stand in the list 600 times because the batch holds pointers and writing only
    // reads through them.
    states.Datas.assign(600, &record);
    PbSyncInputs inputs;
    inputs.Inputs.assign(600, {7, 0.5f, -1});
    std::vector<std::size_t> counts;
    for (std::size_t first = 0; first < 600; first += PbSyncDatas::MaxRecords) {
        counts.push_back(ReadStates(received, Written(states, first)).size());
        // Inputs are split at the same limit: one byte for their number, then 12 bytes each.
        EXPECT_EQ(Written(inputs, first).size(), 1 + 12 * counts.back());
    }
    EXPECT_THAT(counts, ElementsAre(255, 255, 90));

    const Engine::LogCapture log;
    // The number of vectors is a single byte as well, so 256 would be written as 0. The writer has
    // to fail instead.
    for (int i = 0; i < 256; ++i)
        record.AddSyncData(PbDataType::Position, {});
    std::string bytes;
    BinaryWriter writer(bytes);
    record.Write(writer);
    EXPECT_TRUE(writer.Failed());
    EXPECT_TRUE(log.Contains("it has 256 vectors"));
}

TEST(TankStates, ThatAreCutOffOrRandomEndInAnError) {
    PbSyncData record;
    record.AddSyncData(PbDataType::Position, {1, 2, 3});
    PbSyncDatas states, received;
    states.Datas = {&record, &record};
    PbSyncInputs inputs;
    inputs.Inputs = {{1, 0, 1}, {2, 1, 0}};
    const auto readInputs = [](std::string_view bytes) {
        int count = 0;
        BinaryReader reader(bytes);
        PbSyncInputs().Read(reader, [&](const PbSyncInput&) { ++count; });
        return count;
    };
    const std::string stateBytes = Written(states), inputBytes = Written(inputs);
    // Every shorter piece has to fail, also the empty one and a cut right between the two records,
    // because the count in front promises both.
    for (std::size_t size = 0; size < stateBytes.size(); ++size)
        EXPECT_THROW(ReadStates(received, stateBytes.substr(0, size)), std::runtime_error) << size;
    for (std::size_t size = 0; size < inputBytes.size(); ++size)
        EXPECT_THROW(readInputs(inputBytes.substr(0, size)), std::runtime_error) << size;
    EXPECT_EQ(readInputs(inputBytes), 2);
    // A count of 0 is a complete batch without inputs, unlike no bytes at all.
    EXPECT_EQ(readInputs(std::string(1, '\0')), 0);

    // The fixed seed repeats the same 2000 texts in every run. Only a runtime_error is accepted,
    // any other exception fails the test.
    std::mt19937 random(1);
    for (int i = 0; i < 2000; ++i) {
        std::string bytes(random() % 300, '\0');
        for (char& byte : bytes)
            byte = static_cast<char>(random());
        try {
            ReadStates(received, bytes);
            readInputs(bytes);
        } catch (const std::runtime_error&) {
        }
    }
    EXPECT_EQ(ReadStates(received, stateBytes).size(), 2); // still usable
}

TEST(TankStates, WithoutFiniteNumbersCostOnlyThemselves) {
    using Limits = std::numeric_limits<float>;
    PbSyncDatas states, received;
    PbSyncInputs inputs;
    // The batch keeps pointers to these records. A deque leaves its elements in place when it
    // grows at the end, a vector could move them.
    std::deque<PbSyncData> records;
    std::uint32_t id = 0;
    for (const float number : {1.0f, Limits::quiet_NaN(), Limits::infinity(), 4.0f}) {
        PbSyncData& record = records.emplace_back();
        record.Reset(++id, 10);
        record.AddSyncData(PbDataType::Velocity, {0, 0, number});
        // A good vector follows the bad number, so the reader has to go on to the end of the
        // record it drops. Otherwise record 4 would be read from the wrong place.
        record.AddSyncData(PbDataType::Rotation, {0, 90, 0});
        states.Datas.push_back(&record);
        inputs.Inputs.push_back({id, 0, number});
    }
    std::vector<std::uint32_t> statesOf, inputsOf;
    const std::string stateBytes = Written(states), inputBytes = Written(inputs);
    BinaryReader stateReader(stateBytes), inputReader(inputBytes);
    received.Read(stateReader, [&](const PbSyncData& record) { statesOf.push_back(record.ObjectId); });
    PbSyncInputs().Read(inputReader, [&](const PbSyncInput& input) { inputsOf.push_back(input.id); });
    EXPECT_THAT(statesOf, ElementsAre(1, 4));
    EXPECT_THAT(inputsOf, ElementsAre(1, 4));
}

TEST(TankStates, AreWrittenAndReadWithoutAllocating) {
    // The hooks stay installed for the whole process, so static keeps a repeated test from
    // installing them twice.
    static const int hooks = __sanitizer_install_malloc_and_free_hooks(CountAllocation, IgnoreRelease);
    ASSERT_GT(hooks, 0);
    PbSyncData record;
    PbSyncDatas sent, received;
    std::string bytes;
    float sum = 0;
    // The buffers live outside the lambda and are emptied, not rebuilt, so later rounds can use
    // the memory of the first.
    const auto round = [&](float step) {
        bytes.clear();
        sent.Clear();
        record.Reset(5, 1000);
        for (const PbDataType type : {PbDataType::Position, PbDataType::Rotation, PbDataType::Velocity})
            record.AddSyncData(type, {step, 0, 0});
        sent.Datas.push_back(&record);
        BinaryWriter writer(bytes);
        sent.Write(writer);
        BinaryReader reader(bytes);
        received.Read(reader, [&](const PbSyncData& read) { sum += read.SyncData[2]->Vector3.x; });
    };
    round(1);
    const std::size_t before = allocations;
    // The first round has to allocate. A count of 0 would mean that the hooks don't work and the
    // comparison below proves nothing.
    EXPECT_GT(before, 0);
    for (int i = 0; i < 100; ++i)
        round(2);
    EXPECT_EQ(allocations, before);
    // 1 from the first round and 100 times 2 show that every round really read its record.
    EXPECT_EQ(sum, 201);
}

TEST(BattleVectors, MeasureDistances) {
    const PbVector3 a(0, 5, 0), b(3, -7, 4);
    // On the plane the height is left out, so the sides 3 and 4 give 5. With the 12 between the
    // heights it is 13.
    EXPECT_EQ(PbVector3::ProjectOnPlane(a, b), 5);
    EXPECT_EQ(PbVector3::Distance(a, b), 13);
    Pb::PbPoint start, right;
    right.set_x(1);
    // The second point moves from 1 by 2 to 3, and the distance is measured from the start at 0.
    // Moving the start instead would give 1.
    EXPECT_EQ(PbVector3::MoveAndProjectOnPlane(start, right, right, 2), 3);
    EXPECT_EQ(PbVector3::Move(right, right, 2).x(), 3);
    EXPECT_EQ(PbVector3::Magnitude(right), 1);
}

} // namespace
