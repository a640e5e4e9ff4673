#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include <nlohmann/json_fwd.hpp>

#include "data/records/IntTuple.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/Ptr.h"

namespace Corvane::Ironvale::Common::Prototype {

class BattlePrototype;

// Players with cups in this range are matched with each other.
struct MatchSection {
    std::int32_t Id = 0;
    std::int32_t MinCups = 0;
    std::int32_t MaxCups = 0; // 0 for no end
};

// Who fights whom on one level of rooms.
struct ModeRoomPrototype {
    std::int32_t ModeId = 0;
    std::int32_t RoomLevel = 0;
    std::int32_t MinRealPlayer = 0;
    std::int32_t MaxRealPlayer = 0;
    std::int32_t MinTankCups = 0;
    std::int32_t MaxTankCups = 0;
    std::int32_t MinAiTankCups = 0;
    std::int32_t MaxAiTankCups = 0;
    std::int32_t MinAiLevel = 0;
    std::int32_t MaxAiLevel = 0;
    bool IsVsAi = false;
    bool CustomizeAi = false;
    std::int64_t Timeout = 0;
    std::vector<std::int32_t> ExtendLevels;
};

class BattleModePrototype {
public:
    // An option as JSON writes it: a text has quotes around it.
    std::string GetOption(const std::string& key, const std::string& def) const;
    // Throws std::invalid_argument for an option that is no whole number.
    std::int32_t GetOption(const std::string& key, std::int32_t def) const;
    Ptr<ModeRoomPrototype> GetMatchRoomPrototype(std::int32_t honor) const; // none, and a line in the log
    std::int32_t GetMatchSection(std::int32_t cups) const;                  // 0, and a line in the log

    std::int32_t Id = 0; // BattleModeId
    std::string KeyName;
    std::string Name;
    std::int32_t Order = 0;
    std::string Icon;
    std::string IconBackground;
    std::string MatchMode;
    std::string I18NName;
    std::string I18NDetail;
    std::string I18NTitle;
    std::string I18NGoal;
    std::int32_t NewbieBattleCount = 0;
    std::vector<MatchSection> MatchSections;
    OrderedMap<std::int32_t, Ptr<ModeRoomPrototype>> Rooms; // by room level
    std::vector<IntTuple> TypeLimits;                       // tank type, how many
    std::vector<std::int32_t> AiTankTypes;
    std::vector<Ptr<BattlePrototype>> Battles; // the battle tables keep them
    std::string BattleParameters;
    OrderedMap<std::string, std::string> Options;
    Ptr<nlohmann::ordered_json> BattleParametersObj;
};

} // namespace Corvane::Ironvale::Common::Prototype

using Corvane::Ironvale::Common::Prototype::BattleModePrototype;
using Corvane::Ironvale::Common::Prototype::MatchSection;
using Corvane::Ironvale::Common::Prototype::ModeRoomPrototype;
