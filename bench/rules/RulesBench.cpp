// How many hits, buff updates and sync records the rules work out in a second.
#include <benchmark/benchmark.h>

#include "data/config/ConfigManager.h"
#include "data/db/DB.h"
#include "engine/core/EngineLog.h"
#include "engine/core/Files.h"
#include "engine/core/Preferences.h"
#include "fixtures/BattleRecords.h"
#include "fixtures/Paths.h"
#include "foundation/timing/Date.h"
#include "rules/SkillManager.h"
#include "rules/buffs/BuffManager.h"
#include "rules/hits/BattleCalculator.h"
#include "rules/packets/PbSyncDatas.h"
#include "rules/skills/EffctHandler.h"

namespace {

constexpr std::int32_t kTankId = 2001, kGunId = 3412001;

// Sets up what the rules read: folders, preferences, a copy of the database, the configuration,
// skill handlers and the calculator. The order counts: folders are installed before the database
// paths are asked for, and the copy is in place before ConfigManager::Init. Preferences are
// installed by pointer, so this object has to outlive their use.
struct Tables {
    Tables() {
        Engine::Folders::Install({ProjectDir() / "assets", folder / "data", folder / "scratch"});
        Engine::Preferences::Install(&preferences);
        std::filesystem::create_directories(DB::RESOURCE_FILE_PATH());
        std::filesystem::copy(ProjectDir() / "assets/Config/ferrow.sqlite3", DB::FERROW_SQLITE3_PATH());
        ConfigManager::Init();
        SkillManager::RegistAllHandlers(MakePtr<EffctHandler>());
        BattleCalculator::Get().Init();
    }

    Engine::LogCapture quiet;
    TemporaryFolder folder;
    Engine::Preferences preferences;
};

// A tank of the tables with all skills of its level.
Pb::PbBattlePlayer Record(std::int64_t id) {
    // The first record sets up the tables, and later ones find them there. Benchmarks that need
    // the rules must therefore make a record before anything else, as Hit and BuffUpdate do.
    static const Tables tables;
    Pb::PbBattlePlayer record = PlayerRecord(id, static_cast<std::int32_t>(id), kTankId);
    for (const UnlockableSkillInfo& info :
         BaseConfigManager::Instance()->GetTank(kTankId)->UnlockableSkills) {
        Pb::TankSkill& skill = *record.mutable_tank()->mutable_player_tank()->add_skills();
        skill.set_skill_id(info.SkillId);
        skill.set_level(1);
    }
    return record;
}

void Hit(benchmark::State& state) {
    BattlePlayer attacker(Record(1)), victim(Record(2));
    // The report names players 1 and 2, the same ids as the attacker's and the victim's records.
    const Ptr<Pb::UnderAttackPacket> report = HitReport(1, 2, kGunId);
    report->mutable_attack_info()->set_component(31);
    report->mutable_attack_info()->set_armor_direction(2);
    report->add_hit_modules(35);
    report->add_hit_modules(41);
    std::int64_t damage = 0;
    for (auto _ : state) {
        // Every iteration starts from a restored tank, else damage would add up from hit to hit
        // and later hits would meet another state. Cleaning both players' change records keeps
        // those from carrying over as well.
        victim.Tank->Restore();
        attacker.CleanChangedInfo();
        victim.CleanChangedInfo();
        Pb::PbPlayerChangedList changed;
        // The result can be empty, which adds nothing. If no hit did damage, the sum stays 0 and
        // the benchmark reports an error instead of a time.
        if (const auto result =
                BattleCalculator::Get().CalculateTankDamage(report, attacker, victim, changed))
            damage += result->damage();
    }
    if (damage == 0) state.SkipWithError("no hit did any damage");
    state.SetItemsProcessed(state.iterations());
}
BENCHMARK(Hit);

// One player burns, is stunned and repairs himself.
void BuffUpdate(benchmark::State& state) {
    BattlePlayer player(Record(1));
    BuffManager buffs(&player);
    std::int64_t now = Date::NowTimestamp();
    for (const auto& [id, data] : std::initializer_list<std::pair<BuffId, std::vector<float>>>{
             {BuffId::DebuffFire, {1, 300}},
             {BuffId::DebuffVibrate, {}},
             {BuffId::BuffIncrHealth, {1, 1, 300}}}) {
        Pb::PbBuff buff;
        buff.set_id(static_cast<std::int32_t>(id));
        buff.set_expired_at(-1);
        // A buff with data is first due at now + 300, which is just the time of the first OnUpdate
        // below. The one without data gets 0.
        buff.set_update_at(data.empty() ? 0 : now + 300);
        buff.mutable_data()->Add(data.begin(), data.end());
        buffs.AddBuff(buff);
    }
    for (auto _ : state)
        buffs.OnUpdate(now += 300);
    // Items are counted as three per iteration, which holds only while all three buffs are still
    // there.
    if (buffs.HitBuffs.size() != 3) state.SkipWithError("a buff got lost");
    state.SetItemsProcessed(state.iterations() * 3);
}
BENCHMARK(BuffUpdate);

// Position, rotation, velocity and aim of ten tanks, written and read.
void SyncRecord(benchmark::State& state) {
    constexpr int kTanks = 10;
    PbSyncData records[kTanks];
    PbSyncDatas sent, received;
    std::string bytes;
    std::int64_t read = 0;
    for (auto _ : state) {
        bytes.clear();
        // The list holds pointers to the records above, which are used again in each iteration.
        // Without clearing it would grow by ten every time, and so would the bytes.
        sent.Clear();
        for (PbSyncData& record : records) {
            // The reset comes before the four values of three numbers are added, so a record
            // doesn't keep those of the iteration before.
            record.Reset(1, 2);
            for (int type = 0; type < 4; ++type)
                record.AddSyncData(static_cast<PbDataType>(type), {1, 2, 3});
            sent.Datas.push_back(&record);
        }
        BinaryWriter writer(bytes);
        sent.Write(writer);
        BinaryReader reader(bytes);
        // Adding up the ids serves as a count, as the check below expects an id of 1 from each
        // record: 5 iterations have to give 50. A lost record or a wrongly read id makes the sums
        // differ.
        received.Read(reader, [&](const PbSyncData& record) { read += record.ObjectId; });
    }
    if (read != state.iterations() * kTanks) state.SkipWithError("records got lost");
    state.SetItemsProcessed(read);
}
BENCHMARK(SyncRecord);

} // namespace
