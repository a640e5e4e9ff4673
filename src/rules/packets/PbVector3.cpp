/*
 * Carries three coordinates to and from bytes and protobuf points, and measures between them.
 * Write and Read must keep the same order x, y, z, as nothing on the wire names a coordinate.
 */
#include "rules/packets/PbVector3.h"

#include <cmath>

namespace Corvane::Ironvale::Common {

void PbVector3::Write(BinaryWriter& writer) const {
    writer.Write<float>(x);
    writer.Write<float>(y);
    writer.Write<float>(z);
}

void PbVector3::Read(BinaryReader& reader) {
    x = reader.Read<float>();
    y = reader.Read<float>();
    z = reader.Read<float>();
}

bool PbVector3::IsFinite() const { return std::isfinite(x) && std::isfinite(y) && std::isfinite(z); }

void PbVector3::ToPoint(Pb::PbPoint& point) const {
    point.set_x(x);
    point.set_y(y);
    point.set_z(z);
}

Pb::PbPoint PbVector3::Move(const Pb::PbPoint& start, const Pb::PbPoint& velocity, float seconds) {
    Pb::PbPoint end;
    Move(PbVector3(start), PbVector3(velocity), seconds).ToPoint(end);
    return end;
}

// The differences are taken as floats, but squared and added as doubles, so large ones don't
// overflow a float.
double PbVector3::Distance(const PbVector3& a, const PbVector3& b) {
    const double dx = a.x - b.x, dy = a.y - b.y, dz = a.z - b.z;
    return std::sqrt(dx * dx + dy * dy + dz * dz);
}

double PbVector3::ProjectOnPlane(const PbVector3& a, const PbVector3& b) {
    const double dx = a.x - b.x, dz = a.z - b.z;
    return std::sqrt(dx * dx + dz * dz);
}

// Moves b before measuring and leaves y out. With a at x = 0, b at x = 10, a velocity of 5 along x
// and 2 seconds, dx is 20.
double PbVector3::MoveAndProjectOnPlane(const Pb::PbPoint& a, const Pb::PbPoint& b,
                                        const Pb::PbPoint& velocityOfB, float seconds) {
    const float dx = b.x() + velocityOfB.x() * seconds - a.x();
    const float dz = b.z() + velocityOfB.z() * seconds - a.z();
    return std::sqrt(static_cast<double>(dx * dx + dz * dz));
}

} // namespace Corvane::Ironvale::Common
