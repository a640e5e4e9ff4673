#pragma once

#include <cstdint>
#include <string>

#include "data/records/items/ItemList.h"
#include "proto/rank.pb.h"

// Leaderboards, which the tables call ranks.
namespace Corvane::Ironvale::Common::Prototype {

struct RankCategoryPrototype {
    std::int32_t CategoryId = 0;
    std::string Name;
    std::string I18NName;
    std::int32_t Order = 0;
    bool isTank = false; // ranks tanks
    bool isDisplay = false;
    std::string tip;
    std::string I18NTip;
    std::string Icon;
};

struct RankPrototype {
    std::int32_t RankId = 0;
    std::string Desc;
    std::int32_t CategoryId = 0;
    std::int32_t Order = 0;
    bool isDisplay = false;
    Pb::RankDataType DataType = Pb::PlayerCups;       // what is ranked
    Pb::RankObjectType ObjectType = Pb::GlobalType;   // among whom
    Pb::RankRefreshType RefreshType = Pb::SeasonType; // how often it starts anew
    std::int32_t Delayed = 0;
    std::int32_t ShowNumber = 100; // places
    bool AlterScore = false;
};

// What the places from MinRank up to, but not with, MaxRank get by mail.
struct RankRewardPrototype {
    std::int32_t RankId = 0;
    std::int32_t MinRank = 0;
    std::int32_t MaxRank = 0;
    std::int32_t MailTemplate = 0;
    ItemList Enclosures;
};

} // namespace Corvane::Ironvale::Common::Prototype

using Corvane::Ironvale::Common::Prototype::RankCategoryPrototype;
using Corvane::Ironvale::Common::Prototype::RankPrototype;
using Corvane::Ironvale::Common::Prototype::RankRewardPrototype;
