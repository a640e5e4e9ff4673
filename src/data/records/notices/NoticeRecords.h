#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include <nlohmann/json_fwd.hpp>

#include "engine/core/Ptr.h"
#include "proto/hotfix.pb.h"

// What the client shows without being asked.
namespace Corvane::Ironvale::Common::Prototype {

// --- pop-ups after the login

enum class PopupType : std::int32_t { Season = 1, Shop = 2, Activity = 3 };
enum class PopupWay : std::int32_t { Always = 0, Daily = 1 }; // Daily: once a day at most

struct PopupPrototype {
    PopupPrototype() = default;
    explicit PopupPrototype(const Pb::PbPopupPrototype& pb);

    std::int64_t BeginAt = 0; // ms since 1970 by the server's clock
    std::int64_t EndAt = 0;
    std::int32_t PopupPropertyId = 0;
    Prototype::PopupWay PopupWay = Prototype::PopupWay::Always;
    std::int32_t Priority = 0;
};

struct PopupPropertyPrototype {
    PopupPropertyPrototype() = default;
    // Throws std::invalid_argument when the second condition is no JSON.
    explicit PopupPropertyPrototype(const Pb::PbPopupPrototype& pb);

    std::int32_t Id = 0;
    PopupType Type{};
    std::string I18NTitle;
    std::string I18NDesc;
    std::string Condition1;                 // the id of an activity
    Ptr<nlohmann::ordered_json> Condition2; // the goods of a shop; may be none
    std::string Background;
    std::string Template;
};

// --- texts that run through the hall

enum class MarqueeType : std::int32_t {
    None = 0,
    MarqueeGm = 1,
    GetTank = 2,
    GetCrew = 3,
    GetSkill = 4,
    GetDecoration = 5,
    UpgradeTank = 6,
    UpgradeCrew = 7,
    SeasonData = 8,
    ClientSeason = 9,
    ClientModel = 10,
};

struct MarqueePrototype {
    std::int32_t Id = 0;
    MarqueeType Type = MarqueeType::None;
    std::vector<std::int64_t> Condition;
    std::int32_t Priority = 0;
    std::int32_t LoopCount = 0;
    std::string TemplateCN; // key of a text with placeholders
    std::int32_t Broadcast = 0;
};

// --- notifications that the phone shows while the client doesn't run

enum class PushCategory : std::int32_t { System = 0, Activity = 1 };

enum class PushConditionType : std::int32_t {
    Reward = 0,
    Offline = 1,
    SeasonBegin = 2,
    Season = 3,
    SeasonEnd = 4,
    Token = 5,
    ModeRefresh = 6,
    TodayNotLogin = 7,
};

struct LocalPushPrototype {
    std::int32_t Id = 0;
    PushCategory Category = PushCategory::System;
    PushConditionType ConditionType = PushConditionType::Reward;
    std::vector<std::int32_t> Condition;
    std::int32_t UserType = 0; // no table fills it
    std::string I18NTitle;
    std::string I18NContent;
    std::int32_t Cd = 0;
    std::int32_t TimeType = 0;
    std::vector<std::int32_t> Time; // ms after midnight
};

} // namespace Corvane::Ironvale::Common::Prototype

using Corvane::Ironvale::Common::Prototype::LocalPushPrototype;
using Corvane::Ironvale::Common::Prototype::MarqueePrototype;
using Corvane::Ironvale::Common::Prototype::MarqueeType;
using Corvane::Ironvale::Common::Prototype::PopupPropertyPrototype;
using Corvane::Ironvale::Common::Prototype::PopupPrototype;
using Corvane::Ironvale::Common::Prototype::PopupType;
using Corvane::Ironvale::Common::Prototype::PopupWay;
using Corvane::Ironvale::Common::Prototype::PushCategory;
using Corvane::Ironvale::Common::Prototype::PushConditionType;
