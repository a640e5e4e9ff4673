#pragma once

#include <cstdint>

#include "data/config/RecordLists.h"
#include "data/records/ranks/LeaderboardRecords.h"
#include "engine/core/Lazy.h"

namespace Corvane::Ironvale::Common::Prototype {

// The leaderboards, which the tables call ranks. A look-up that finds nothing gives none, 0 or an empty list.
class RankConfig {
public:
    RankConfig();
    RankConfig(const RankConfig&) = delete;
    RankConfig& operator=(const RankConfig&) = delete;

    Ptr<RankCategoryPrototype> GetRankCategoryPrototype(std::int32_t categoryId) const;
    const RecordList<RankPrototype>& GetRankPrototypeList(std::int32_t categoryId) const;
    Ptr<RankPrototype> GetRankPrototype(std::int32_t rankId) const;
    // The mail that brings the reward of a place.
    std::int32_t GetRankRewardMailTemplate(std::int32_t rankId, std::int32_t rankLevel) const;
    // Only leaderboards that are shown.
    const RecordList<RankPrototype>& GetRanksByDataType(Pb::RankDataType dataType) const;
    bool ContainsRank(Pb::RankDataType dataType) const;
    // Here hidden leaderboards count too.
    std::int32_t GetRankId(Pb::RankDataType dataType, Pb::RankObjectType objectType,
                           Pb::RankRefreshType refreshType) const;
    RecordList<RankPrototype> GetRankPrototypeByRefreshType(Pb::RankRefreshType refreshType) const;
    RecordList<RankPrototype> GetRankPrototypeByRefreshTypeAndDataType(Pb::RankRefreshType refreshType,
                                                                       Pb::RankDataType dataType) const;

    RecordList<RankCategoryPrototype> RankCategory;
    RecordsById<RankCategoryPrototype> RankCategoryByCategoryId;
    RecordGroups<RankPrototype> RankByCategoryId;
    RecordsById<RankPrototype> RankByRankId;
    RecordGroups<RankRewardPrototype> RankRewardByRankId;
    Lazy<RecordGroups<RankPrototype, Pb::RankDataType>> RankRewardByDataType;
};

} // namespace Corvane::Ironvale::Common::Prototype

using Corvane::Ironvale::Common::Prototype::RankConfig;
