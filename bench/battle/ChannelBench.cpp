// How long the states of ten tanks take from the bytes of the battle channel to the tanks, and whether that
// asks for memory.
#include <benchmark/benchmark.h>
#include <cstdlib>
#include <new>

#include "battle/channel/VLManager.h"
#include "battle/objects/VLCreater.h"
#include "battle/session/BattleController.h"
#include "battle/session/BattleManager.h"
#include "data/config/ConfigManager.h"
#include "data/db/DB.h"
#include "engine/core/EngineLog.h"
#include "engine/core/Files.h"
#include "engine/core/Preferences.h"
#include "engine/scene/World.h"
#include "fixtures/BattleRecords.h"
#include "fixtures/Paths.h"
#include "session/player/PlayerData.h"

namespace {

// One counter for each thread, so that allocations of other threads don't get into the result and
// counting needs no lock.
thread_local std::int64_t allocations = 0;

} // namespace

#if !__has_feature(thread_sanitizer) // which brings operators of its own
// Replaces the operator for the whole program. The standard array forms forward to it, so they are
// counted as well. The memory comes from malloc, which is why the deletes below must use free.
void* operator new(std::size_t size) {
    ++allocations;
    if (void* const memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
// Returns null on failure instead of throwing, and counts the attempt either way.
void* operator new(std::size_t size, const std::nothrow_t&) noexcept {
    ++allocations;
    return std::malloc(size);
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, std::size_t) noexcept { std::free(memory); }
#endif

namespace {

constexpr int kTanks = 10;
constexpr std::int64_t kOwn = 1;

// A battle of ten real tanks.
struct Battle {
    Battle() {
        Engine::Folders::Install({ProjectDir() / "assets", folder / "data", folder / "scratch"});
        Engine::Preferences::Install(&preferences);
        // The database has to be in its place before ConfigManager::Init. The temporary folder is
        // new for each Battle, so the copy finds no older file in its way.
        std::filesystem::create_directories(DB::RESOURCE_FILE_PATH());
        std::filesystem::copy(ProjectDir() / "assets/Config/ferrow.sqlite3", DB::FERROW_SQLITE3_PATH());
        ConfigManager::Init();
        PlayerData::Instance().Data = MakePtr<Pb::PbPlayerData>();
        PlayerData::Instance().Data->mutable_info()->set_id(kOwn);
        const Ptr<Pb::GameGo> go = MakePtr<Pb::GameGo>();
        go->mutable_channel()->set_battle_id(101);
        // The second argument alternates, 2 for player 1, 1 for player 2 and so on, five of each.
        for (int id = 1; id <= kTanks; ++id)
            *go->add_players() = PlayerRecord(id, 1 + id % 2, 2000);
        world.Create()->Add<VLManager>();
        const auto scene = world.Create();
        const auto battle = scene->Add<BattleManager>();
        controller = scene->Add<BattleController>(); // there is no battle yet, so it connects nowhere
        // Set after the controller was added, which would otherwise find a battle to connect to,
        // and before the battle is initialized.
        PlayerData::Instance().GameGo = go;
        battle->Initialize();
        // Stands in for a connection: custom packets go straight to the controller. The handler
        // keeps this, so a Battle has to stay where it was made.
        client.packetHandlers[Volley::Packet::Custom] = [this](Volley::Packet, BinaryReader& reader) {
            controller->OnVolleyCustomPacket(reader);
        };
        for (int id = 1; id <= kTanks; ++id) {
            Pb::PbGameObject record;
            record.set_player_id(id);
            // Object ids run from 1 to 10, the same as the ids in WritePacket, so that the states
            // find their tanks.
            record.set_object_id(static_cast<std::uint32_t>(id));
            record.set_onwer_id(kOwn);
            record.set_prototype_id(2000);
            record.mutable_location()->mutable_location()->set_x(static_cast<float>(20 * id));
            VLCreater::CreateGameObject(record, false);
        }
        WritePacket();
    }

    // The body runs before the members are destroyed, so the databases are released while their
    // folder still exists.
    ~Battle() {
        ConfigManager::Release();
        DB::ReleaseAllDb();
    }

    void WritePacket() {
        // The batch holds pointers to the records in this function, so it has to be written before
        // they go out of scope.
        PbSyncDatas batch;
        PbSyncData records[kTanks];
        for (int i = 0; i < kTanks; ++i) {
            // The index starts at 0 and the ids at 1: the third record belongs to object 3 and
            // carries x = 40, while that tank was created at x = 60.
            records[i].Reset(static_cast<std::uint32_t>(i + 1), 1'800'000'000'000);
            for (const PbDataType type : {PbDataType::Position, PbDataType::Velocity, PbDataType::Rotation,
                                          PbDataType::TargetPosition})
                records[i].AddSyncData(type, {static_cast<float>(20 * i), 0, 1});
            batch.Datas.push_back(&records[i]);
        }
        Volley::PacketWriter packet;
        BinaryWriter& writer = packet.Begin(Volley::Packet::Custom);
        // The first byte of a custom packet tells its kind; the batch follows.
        writer.Write<std::uint8_t>(static_cast<std::uint8_t>(VolleyPacket::Packet::SyncState));
        batch.Write(writer);
        frame = packet.End();
    }

    // Declared first and so destroyed last: it still captures what the other members log on their
    // way out. The world likewise outlives the controller.
    Engine::LogCapture quiet;
    TemporaryFolder folder;
    Engine::Preferences preferences;
    Engine::World world;
    GameClient client;
    Engine::Ref<BattleController> controller;
    std::string frame;
};

// The way from the packet to the tanks. They are this client's own, so they don't follow the states.
void HandOutTheStatesOfTenTanks(benchmark::State& state) {
    Battle battle;
    Volley::PacketStream stream;
    // Bytes are appended to the stream and taken off packet by packet, until no whole one is left.
    const auto receive = [&] {
        stream.Rest().append(battle.frame);
        while (const auto packet = stream.Next())
            battle.client.ProcessPacket(*packet);
    };
    // One round before counting, so that buffers which grow once and lines logged once don't show
    // up in the result.
    receive();
    const std::size_t lines = battle.quiet.Lines().size();
    const std::int64_t before = allocations;
    for (auto _ : state)
        receive();
    state.counters["allocations"] =
        benchmark::Counter(static_cast<double>(allocations - before), benchmark::Counter::kAvgIterations);
    // A line logged since the first round is taken as a failure, with the last line as the
    // message.
    if (battle.quiet.Lines().size() != lines)
        state.SkipWithError(battle.quiet.Lines().back().text.c_str()); // the packet isn't taken
}
BENCHMARK(HandOutTheStatesOfTenTanks);

void CopyOfTheirBytes(benchmark::State& state) {
    // 659 bytes, a fixed size that doesn't follow battle.frame. It gives a floor to compare the
    // benchmark above with.
    const std::string frame(10 * 65 + 9, 'x');
    std::string copy;
    for (auto _ : state) {
        // Clearing keeps the capacity, so that after the first round this is a copy without an
        // allocation.
        copy.clear();
        copy.append(frame);
        benchmark::DoNotOptimize(copy.data());
        benchmark::ClobberMemory();
    }
}
BENCHMARK(CopyOfTheirBytes);

} // namespace
