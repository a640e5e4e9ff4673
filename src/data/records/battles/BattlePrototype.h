#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include <nlohmann/json_fwd.hpp>

#include "data/records/IntTuple.h"
#include "data/records/battles/BattleLocations.h"
#include "data/records/battles/BattleParameters.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/Ptr.h"

namespace Corvane::Ironvale::Common::Prototype {

class BattleModePrototype;

struct BattleModeId {
    static constexpr std::int32_t Base = 1;
    static constexpr std::int32_t Hunt = 2;
    static constexpr std::int32_t SurvivalSolo = 3;
    static constexpr std::int32_t Survival = 4;
    static constexpr std::int32_t Newbie = 5;
    static constexpr std::int32_t Boss = 6;
    static constexpr std::int32_t Capture = 7;
};

// A mode on a map. What its parameters hold is there once InitBattleParameters has run; BaseConfigManager's
// GetBattle sees to that. A record that the parameters lack is none.
class BattlePrototype {
public:
    using Json = nlohmann::ordered_json;
    using BossesByHard = OrderedMap<std::int32_t, Ptr<BossConfig>>;

    std::int32_t ModeId() const;
    const std::string& ModeKeyMame() const;
    float GetResourceRadius() const { return ResourceConfig ? ResourceConfig->Radius : 0; }

    // Throws std::invalid_argument for parameters of another form, and then changes nothing.
    void InitBattleParameters();
    static Ptr<BaseConfig> GetBaseAllianceConfig(const Json& parameters, const char* key,
                                                 std::int32_t alliance);
    // If a difficulty has several entries, the first one counts.
    static void GetBosseConfig(BossesByHard& bosses, const Json& parameters);

    // The difficulty is the last digit of the battle's id, counted from 1.
    Ptr<BossConfig> GetBossConfig() const;
    std::int32_t GetBossHard() const;   // 0 without bosses
    std::int32_t GetMainBossId() const; // robot id; 0 without one from the start

    std::int32_t Id = 0;
    Ptr<BattleModePrototype> ModePrototype;
    std::int32_t SceneId = 0;
    std::string Background;
    std::int32_t Level = 0; // no table fills it
    std::int32_t MaxPlayer = 0;
    std::int32_t BattleTime = 0; // ms
    std::int32_t Timeout = 0;    // ms
    IntTuple MatchRange;
    std::string BattleParameterStr;
    Ptr<Json> BattleParameters;
    Ptr<Prototype::RespawnLocations> RespawnLocations;
    Ptr<Prototype::ResourceConfig> ResourceConfig;
    Ptr<Prototype::StormCircleConfig> StormCircleConfig;
    Ptr<Prototype::CaptureConfig> CaptureConfig;
    Ptr<Prototype::DropConfig> DropConfig;
    std::vector<float> AiEnmityFactors;
    std::vector<AiSearchLocation> AiSearchLocations;
    std::vector<CombatZone> CombatZones;
    std::vector<Ptr<BaseConfig>> BaseConfigs;
    BossesByHard Bosses;
};

} // namespace Corvane::Ironvale::Common::Prototype

using Corvane::Ironvale::Common::Prototype::BattleModeId;
using Corvane::Ironvale::Common::Prototype::BattlePrototype;
