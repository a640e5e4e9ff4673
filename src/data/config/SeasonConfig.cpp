/*
 * Loads seasons, pass levels and honor points at once and hands the three by-season tables their
 * loaders. Season look-ups go through FindSeason, which wraps round past the last season, while
 * levels and honor points are found by threshold or by level number. Failed look-ups end in null,
 * 0 or a shared empty list, except for the level look-up that throws.
 */
#include "data/config/SeasonConfig.h"

#include <algorithm>

#include "data/config/ConfigReader.h"
#include "data/config/SeasonTurns.h"
#include "data/records/Constants.h"
#include "foundation/logging/Log.h"
#include "foundation/timing/Date.h"
#include "foundation/util/EnumText.h"
#include "foundation/util/Util.h"

namespace Corvane::Ironvale::Common::Prototype {

namespace {

const ItemList noItems;

} // namespace

// The loaders are passed as functions here, not called, whereas the tables in the body are read
// right away.
SeasonConfig::SeasonConfig()
    : SeasonBattlePass(ConfigReader::LoadBattlePassPrototypes),
      SeasonSummarizes(ConfigReader::LoadSeasonSummarize),
      SeasonTaskRewards(ConfigReader::LoadSeasonTaskRewards) {
    Seasons = ConfigReader::LoadSeasonPrototypes(SeasonById);
    HonorPointPrototypes = ConfigReader::LoadTankHonorPointPrototypes();
    BattlePassLevels = ConfigReader::LoadBattlePassLevelPrototypes(*this);
}

Ptr<SeasonPrototype> SeasonConfig::GetSeasonPrototype(std::int32_t prototypeId) const {
    // With seasons 1 to 5, number 7 lies 6 places after the first, and 6 % 5 = 1 picks the second,
    // season 2. The error below is therefore reached just for an empty table or a number before
    // the first season.
    if (const Ptr<SeasonPrototype>* season = FindSeason(SeasonById, prototypeId)) return *season;
    logger->ErrorFormat("GetSeasonPrototype Failed, invalid prototypeId:[{0}]", prototypeId);
    return nullptr;
}

Ptr<BattlePassPrototype> SeasonConfig::GetBattlePassPrototype(std::int32_t seasonInstanceId) const {
    if (const Ptr<BattlePassPrototype>* pass = FindSeason(*SeasonBattlePass, seasonInstanceId)) return *pass;
    logger->ErrorFormat("GetBattlePassPrototype Failed, invalid season instanceId:[{0}]", seasonInstanceId);
    return nullptr;
}

const ItemList& SeasonConfig::GetBattlePassRewards(std::int32_t seasonInstanceId, std::int32_t level,
                                                   bool premiumPass) const {
    // An unknown season is logged by the call, an unknown level is not; both end in the empty
    // list. The returned reference belongs to the record in the table, not to this local pointer.
    if (const Ptr<BattlePassPrototype> pass = GetBattlePassPrototype(seasonInstanceId))
        for (const BattlePassLevel& entry : pass->Levels)
            if (entry.Level == level) return premiumPass ? entry.PremiumRewards : entry.NormalRewards;
    return noItems;
}

std::int32_t SeasonConfig::GetSeasonPassLevel(std::int32_t exp) const {
    const auto* level = Util::GetRank(BattlePassLevels, exp, [](const auto& l) { return l->Experience; });
    return level ? (*level)->Level : 0;
}

Ptr<BattlePassLevelPrototype> SeasonConfig::GetSeasonPassLevelPrototype(std::int32_t level) const {
    return BattlePassLevelDict.At(level);
}

const ItemList& SeasonConfig::BuyPremiumBattlePassCost() const {
    // Searches by level number instead of taking the front entry, so the order of the rows doesn't
    // matter.
    const auto first = std::ranges::find(BattlePassLevels, 1, [](const auto& level) { return level->Level; });
    return first == BattlePassLevels.end() ? noItems : (*first)->BuyCost;
}

std::int32_t SeasonConfig::GetWeekOfSeason(const Pb::Season& season) {
    // The whole-number division counts full weeks since the start, and 1 is added: ten days in,
    // one full week has passed, which gives week 2.
    return static_cast<std::int32_t>((Date::NowTimestamp() - Date::WithinCalendar(season.start_at())) /
                                     Constants::WeekMillisecond) +
           1;
}

const RecordList<SeasonWeekTaskReward>& SeasonConfig::GetTaskCountRewards(std::int32_t seasonId,
                                                                          TaskType type) const {
    static const RecordList<SeasonWeekTaskReward> none;
    // The season wraps round as in the other look-ups, but the task type must match exactly. Each
    // of the two misses has its own log line.
    const auto* season = FindSeason(*SeasonTaskRewards, seasonId);
    if (!season) {
        logger->ErrorFormat("GetTaskCountRewards failed, invalid season id: [{0}]", seasonId);
        return none;
    }
    if (const auto* rewards = season->Find(type)) return *rewards;
    logger->ErrorFormat("GetTaskCountRewards failed, task type:[{0}]", EnumText(type));
    return none;
}

// Works like GetSeasonPassLevel, with TankCups as the threshold; no matching row gives 0.
std::int32_t SeasonConfig::GetHonorPoint(std::int32_t cups) const {
    const auto* points = Util::GetRank(HonorPointPrototypes, cups, [](const auto& p) { return p->TankCups; });
    return points ? (*points)->HonorPoint : 0;
}

} // namespace Corvane::Ironvale::Common::Prototype
