#pragma once

#include "engine/core/Math.h"
#include "proto/battle_object.pb.h"
#include "rules/packets/BinaryReader.h"
#include "rules/packets/BinaryWriter.h"

namespace Corvane::Ironvale::Common {

// A place or direction as battle records carry it, and the distances that the rules measure.
class PbVector3 {
public:
    constexpr PbVector3() = default;
    constexpr PbVector3(float x, float y, float z = 0) : x(x), y(y), z(z) {}
    explicit PbVector3(const Engine::Vector3& vector) : PbVector3(vector.x, vector.y, vector.z) {}
    explicit PbVector3(const Pb::PbPoint& point) { FromPoint(point); }

    void Write(BinaryWriter& writer) const;
    void Read(BinaryReader& reader);
    void FromPoint(const Pb::PbPoint& point) { *this = PbVector3(point.x(), point.y(), point.z()); }
    void ToPoint(Pb::PbPoint& point) const;
    void Reset(const PbVector3& other) { *this = other; }
    Engine::Vector3 ToVector3() const { return {x, y, z}; }
    bool IsFinite() const;

    PbVector3 operator*(float factor) const { return {x * factor, y * factor, z * factor}; }
    PbVector3 operator+(const PbVector3& other) const { return {x + other.x, y + other.y, z + other.z}; }
    bool operator==(const PbVector3&) const = default;

    // Where something that started there with this velocity is after so many seconds.
    static PbVector3 Move(const PbVector3& start, const PbVector3& velocity, float seconds) {
        return velocity * seconds + start;
    }
    static Pb::PbPoint Move(const Pb::PbPoint& start, const Pb::PbPoint& velocity, float seconds);

    static double Distance(const PbVector3& a, const PbVector3& b);
    static double Distance(const Pb::PbPoint& a, const Pb::PbPoint& b) {
        return Distance(PbVector3(a), PbVector3(b));
    }
    static double Magnitude(const Pb::PbPoint& point) { return Distance(PbVector3(point), PbVector3()); }
    // The distance on the map: heights don't count.
    static double ProjectOnPlane(const PbVector3& a, const PbVector3& b);
    static double ProjectOnPlane(const Pb::PbPoint& a, const Pb::PbPoint& b) {
        return ProjectOnPlane(PbVector3(a), PbVector3(b));
    }
    // The same, to where b will be.
    static double MoveAndProjectOnPlane(const Pb::PbPoint& a, const Pb::PbPoint& b,
                                        const Pb::PbPoint& velocityOfB, float seconds);

    float x = 0, y = 0, z = 0;
};

} // namespace Corvane::Ironvale::Common

using Corvane::Ironvale::Common::PbVector3;
