#include "tank/fire/Ballistics.h"

#include <cmath>

namespace Client::Tank {

// The tangent t solves a t² + d t + a - h = 0, where d is the distance, h the difference in height and a how
// far the shell falls on the way. For near targets the two solutions differ by very little: hence doubles.
float LaunchAngle(const Engine::Vector3& launch, const Engine::Vector3& target, float speed, float gravity,
                  bool steep, float otherwise) {
    const double distance = FlatDistance(launch, target), height = static_cast<double>(target.y) - launch.y;
    const double fall = gravity * distance * distance / (2.0 * speed * speed);
    const double share = distance / fall;
    const double root = std::sqrt(share * share * 0.25 - (fall - height) / fall);
    const double tangent = -0.5 * share + (steep ? root : -root);
    return std::isfinite(tangent) ? static_cast<float>(tangent) : otherwise;
}

} // namespace Client::Tank
