#pragma once

#include <cstdint>
#include <vector>

#include "data/records/tanks/ModifyValue.h"
#include "engine/core/Ptr.h"
#include "proto/battle_object.pb.h"

// What the parameter text of a battle holds, by mode. Places and radii are metres, times milliseconds.
namespace Corvane::Ironvale::Common::Prototype {

// Things to pick up.
struct ResourceConfig {
    std::vector<Pb::PbLocation> Locations;
    std::int32_t Count = 0;
    float Radius = 0;
    std::int32_t MaxDrop = 0;
    std::vector<std::vector<float>> Buffs; // in each list a BuffId, then its numbers
};

// The circle that closes in.
struct StormCircleConfig {
    std::int64_t StartDelay = 0;
    float InitRadius = 0;
    float Speed = 0;
    std::int64_t Duration = 0;
    std::int64_t PauseTime = 0;
    float FinalRadius = 0;
    ValueType DamageType = ValueType::Numerical;
    float Damage = 0;
};

struct CaptureCircle {
    std::int32_t Number = 0;
    float X = 0, Y = 0, Z = 0;
    float R = 0;
};

struct CaptureConfig {
    std::int64_t RebirthTime = 0;
    std::int32_t TotalPoint = 0; // that a side needs on a circle
    std::int32_t Interval = 0;
    std::int32_t Point = 0;
    std::vector<CaptureCircle> Circles;
};

// The base of one side.
struct BaseConfig {
    std::int32_t SceneRespawnOrder = 0; // 1 or 2
    Ptr<Pb::PbLocation> CenterPoint;    // may be none
    std::int32_t BossId = 0;
    std::int32_t Radius = 0;
};

struct BossRobot {
    std::int32_t BossId = 0; // robot id
    std::int32_t Level = 0;
    bool IsMainBoss = false;
    Pb::PbLocation Location;
};

// Robots that appear at the same time.
struct BossRobotRefresh {
    std::int32_t RefreshAt = 0; // after the battle's start
    std::vector<BossRobot> Robots;
};

// The bosses of one difficulty.
struct BossConfig {
    std::int32_t Hard = 0;
    std::int64_t rebirthTime = 0;
    std::vector<BossRobotRefresh> RobotRefreshs;
};

// Nothing fills it.
struct DropConfig {
    std::vector<std::int32_t> KillDropItems;
    std::int32_t SceneDropCount = 0;
    std::int64_t RefreshInterval = 0;
    std::vector<std::int32_t> SceneDropItems;
    std::vector<Pb::PbLocation> Locations;
};

} // namespace Corvane::Ironvale::Common::Prototype

using Corvane::Ironvale::Common::Prototype::BaseConfig;
using Corvane::Ironvale::Common::Prototype::BossConfig;
using Corvane::Ironvale::Common::Prototype::BossRobot;
using Corvane::Ironvale::Common::Prototype::BossRobotRefresh;
using Corvane::Ironvale::Common::Prototype::CaptureCircle;
using Corvane::Ironvale::Common::Prototype::CaptureConfig;
using Corvane::Ironvale::Common::Prototype::DropConfig;
using Corvane::Ironvale::Common::Prototype::ResourceConfig;
using Corvane::Ironvale::Common::Prototype::StormCircleConfig;
