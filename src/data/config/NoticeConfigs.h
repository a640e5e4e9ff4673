#pragma once

#include <cstdint>

#include "data/config/RecordLists.h"
#include "data/records/notices/NoticeRecords.h"
#include "data/records/robots/RobotRecords.h"

// Small tables, each read while its holder is made.
namespace Corvane::Ironvale::Common::Prototype {

// The server's table patches replace its content.
class PopupConfig {
public:
    PopupConfig();

    // None, and a line in the log, for an unknown id.
    Ptr<PopupPropertyPrototype> GetPopupProperty(std::int32_t popupPropertyId) const;

    RecordList<PopupPrototype> Popups;
    RecordList<PopupPropertyPrototype> PopupProperties;
    RecordsById<PopupPropertyPrototype> PopupPropertyDict;
};

class MarqueeConfig {
public:
    MarqueeConfig();

    RecordList<MarqueePrototype> Marquees;
    RecordGroups<MarqueePrototype, MarqueeType> MarqueeByTypes;
    RecordsById<MarqueePrototype> MarqueeById;
};

class LocalPushConfig {
public:
    LocalPushConfig();

    RecordList<LocalPushPrototype> PushList;
    RecordGroups<LocalPushPrototype, PushConditionType> PushDictByConditionType;
};

class RandomNameConfig {
public:
    RandomNameConfig();

    Ptr<RandomNamePrototype> RandomNames;
};

} // namespace Corvane::Ironvale::Common::Prototype

using Corvane::Ironvale::Common::Prototype::LocalPushConfig;
using Corvane::Ironvale::Common::Prototype::MarqueeConfig;
using Corvane::Ironvale::Common::Prototype::PopupConfig;
using Corvane::Ironvale::Common::Prototype::RandomNameConfig;
