/*
 * Loads leaderboards, their categories and their rewards into lists and maps, then answers
 * look-ups from them. Direct look-ups go by category or rank id, while searches by several fields
 * walk RankByRankId. A separate grouping by data type holds displayed ranks and is derived from
 * that same map.
 */
#include "data/config/RankConfig.h"

#include "data/config/ConfigReader.h"
#include "foundation/logging/Log.h"
#include "foundation/util/Util.h"

namespace Corvane::Ironvale::Common::Prototype {

namespace {

// Look-ups return this by reference when a key is missing, so it must outlive their callers and
// stay empty.
const RecordList<RankPrototype> noRanks;

} // namespace

// The lambda must not run before the body below has filled RankByRankId, or the grouping would be
// empty. It captures this object, so in a copy it would go on reading the first object's map.
RankConfig::RankConfig()
    : RankRewardByDataType([this] {
          RecordGroups<RankPrototype, Pb::RankDataType> shown;
          for (const auto& [id, rank] : RankByRankId)
              if (rank->isDisplay) shown[rank->DataType].push_back(rank);
          return shown;
      }) {
    RankCategory = ConfigReader::LoadRankCategoryPrototypes(RankCategoryByCategoryId);
    ConfigReader::LoadRankPrototypes(RankByCategoryId, RankByRankId);
    ConfigReader::LoadRankRewardPrototypes(RankRewardByRankId);
    logger->DebugFormat("RankConfig {0}|{1}|{2}|{3}", RankCategory.size(), RankByCategoryId.size(),
                        RankByRankId.size(), RankRewardByRankId.size());
}

Ptr<RankCategoryPrototype> RankConfig::GetRankCategoryPrototype(std::int32_t categoryId) const {
    return Util::GetValueOrDefault(RankCategoryByCategoryId, categoryId);
}

const RecordList<RankPrototype>& RankConfig::GetRankPrototypeList(std::int32_t categoryId) const {
    const auto* ranks = RankByCategoryId.Find(categoryId);
    return ranks ? *ranks : noRanks;
}

Ptr<RankPrototype> RankConfig::GetRankPrototype(std::int32_t rankId) const {
    return Util::GetValueOrDefault(RankByRankId, rankId);
}

std::int32_t RankConfig::GetRankRewardMailTemplate(std::int32_t rankId, std::int32_t rankLevel) const {
    if (const auto* rewards = RankRewardByRankId.Find(rankId))
        for (const Ptr<RankRewardPrototype>& reward : *rewards)
            if (reward->MinRank <= rankLevel && rankLevel < reward->MaxRank) return reward->MailTemplate;
    return 0;
}

const RecordList<RankPrototype>& RankConfig::GetRanksByDataType(Pb::RankDataType dataType) const {
    const auto* ranks = RankRewardByDataType->Find(dataType);
    return ranks ? *ranks : noRanks;
}

bool RankConfig::ContainsRank(Pb::RankDataType dataType) const {
    // A key exists once a displayed rank has been added under it, so a data type with hidden ranks
    // alone gives false.
    return RankRewardByDataType->Contains(dataType);
}

std::int32_t RankConfig::GetRankId(Pb::RankDataType dataType, Pb::RankObjectType objectType,
                                   Pb::RankRefreshType refreshType) const {
    for (const auto& [id, rank] : RankByRankId)
        if (rank->DataType == dataType && rank->ObjectType == objectType && rank->RefreshType == refreshType)
            return id;
    return 0;
}

RecordList<RankPrototype> RankConfig::GetRankPrototypeByRefreshType(Pb::RankRefreshType refreshType) const {
    RecordList<RankPrototype> ranks;
    for (const auto& [id, rank] : RankByRankId)
        if (rank->RefreshType == refreshType) ranks.push_back(rank);
    return ranks;
}

RecordList<RankPrototype>
RankConfig::GetRankPrototypeByRefreshTypeAndDataType(Pb::RankRefreshType refreshType,
                                                     Pb::RankDataType dataType) const {
    RecordList<RankPrototype> ranks = GetRankPrototypeByRefreshType(refreshType);
    // The list is this call's own, so erasing from it leaves RankByRankId untouched.
    std::erase_if(ranks, [&](const auto& rank) { return rank->DataType != dataType; });
    return ranks;
}

} // namespace Corvane::Ironvale::Common::Prototype
