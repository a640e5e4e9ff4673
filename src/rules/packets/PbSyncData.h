#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "rules/packets/PbVector3.h"

namespace Corvane::Ironvale::Common {

// One byte on the wire.
enum class PbDataType : std::uint8_t {
    Position = 0,
    Rotation = 1, // Euler angles in degrees
    Velocity = 2,
    TargetPosition = 3,   // where the gun aims at
    RotationVelocity = 4, // nobody sends it
};

struct PbVector4 {
    void Write(BinaryWriter& writer) const;
    void Read(BinaryReader& reader);
    std::string ToString() const;

    PbDataType Type{};
    PbVector3 Vector3;
};

// What a tank does at one moment. It is refilled again and again; only the first use of each type allocates.
class PbSyncData {
public:
    static constexpr std::size_t MaxVectors = 255;

    PbSyncData() = default;
    explicit PbSyncData(const Pb::PbGameObject& object);
    PbSyncData(const PbSyncData&) = delete;
    PbSyncData& operator=(const PbSyncData&) = delete;

    void Reset(std::uint32_t uid, std::int64_t now);
    void AddSyncData(PbDataType type, const Engine::Vector3& vector);
    PbVector4& GetData(PbDataType type); // zero at its first use

    void Write(BinaryWriter& writer) const;
    // Vectors that were read before stay in AllData.
    void Read(BinaryReader& reader);
    bool IsFinite() const; // all that it says
    std::string ToString() const;

    std::uint32_t ObjectId = 0;
    std::int64_t Timestamp = 0;              // ms on the server's clock
    std::vector<const PbVector4*> SyncData;  // what this record says, entries of AllData
    std::map<PbDataType, PbVector4> AllData; // the last known vector of each type
};

} // namespace Corvane::Ironvale::Common

using Corvane::Ironvale::Common::PbDataType;
using Corvane::Ironvale::Common::PbSyncData;
using Corvane::Ironvale::Common::PbVector4;
