/*
 * Moves its object along a curve through the points by a share of the way from 0 to 1. OnFrame
 * advances that share while playing, and Seek stores it, places the object and turns it. With
 * fewer than two points the share still runs on but the object stays put.
 */
#include "engine/draw/PathFlight.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/Object.h"
#include "engine/scene/World.h"

namespace Engine {

void PathFlight::OnStart() {
    if (playOnStart) Play();
}

void PathFlight::Play() {
    if (way >= 1) way = 0;
    playing = true;
}

// The curve goes through every point, and its direction there is that from the point before to the one after.
Vector3 PathFlight::PointAt(float share) const {
    const int last = static_cast<int>(points.size()) - 1;
    const float at = std::clamp(share, 0.0f, 1.0f) * static_cast<float>(last);
    // The last piece also serves the very end: with five points, share 1 gives piece 3 and t 1.
    // Missing neighbours at both ends are replaced by the end point itself.
    const int from = std::min(static_cast<int>(at), last - 1);
    const auto point = [&](int index) { return points[std::clamp(index, 0, last)]; };
    const Vector3 a = point(from - 1), b = point(from), c = point(from + 1), d = point(from + 2);
    const float t = at - static_cast<float>(from);
    return 0.5f * (2.0f * b + (c - a) * t + (2.0f * a - 5.0f * b + 4.0f * c - d) * (t * t) +
                   (3.0f * b - a - 3.0f * c + d) * (t * t * t));
}

void PathFlight::Seek(float share) {
    way = std::clamp(share, 0.0f, 1.0f);
    if (points.size() < 2) return;
    const Vector3 place = PointAt(way);
    GetObject()->SetPosition(place);
    // Past 0.99 the second point stays at 0.99, or both would meet at the end and leave no
    // direction.
    const Vector3 ahead =
        lookAt ? lookAt->Position() - place : PointAt(way + 0.01f) - PointAt(std::min(way, 0.99f));
    if (glm::length(ahead) > 1e-4f) GetObject()->SetRotation(LookRotation(ahead));
}

void PathFlight::OnFrame() {
    if (!playing) return;
    const float next = way + GetWorld().FrameSeconds() / std::max(seconds, 0.01f);
    // A loop wraps before Seek clamps, so 1.02 goes on at 0.02 and isn't taken for an arrival.
    Seek(loop ? next - std::floor(next) : next);
    if (way >= 1) playing = false;
}

} // namespace Engine
