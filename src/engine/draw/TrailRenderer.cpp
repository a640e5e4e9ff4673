/*
 * Remembers where an object has been and draws it as a line whose width and colour change with
 * age. OnPicture adds and drops the points, and Draw turns them into spots for the view.
 */
#include "engine/draw/TrailRenderer.h"

#include "engine/draw/Pixels.h"
#include "engine/scene/Object.h"
#include "engine/scene/World.h"

namespace Engine {

void TrailRenderer::OnEnable() {
    Renderer::OnEnable();
    ClearTrail();
}

void TrailRenderer::OnPicture() {
    const double now = GetWorld().Time();
    const Vector3 place = GetObject()->Position();
    // The oldest points are at the back, so the loop can stop at the first one that is young
    // enough.
    while (!points.empty() && now - points.back().born > time)
        points.pop_back();
    if (points.empty() || glm::distance(points.front().place, place) >= minDistance)
        points.push_front({place, now});
}

void TrailRenderer::Draw(View& view) {
    if (points.empty() || !(time > 0)) return;
    const double now = GetWorld().Time();
    // With a time of 2, a point born 0.5 seconds ago gets 0.25.
    const auto age = [&](double born) { return std::min(static_cast<float>(now - born) / time, 1.0f); };
    const View::Surface surface = Surface();
    const auto spot = [&](const Vector3& place, float share) {
        return View::Spot{place, Lerp(startWidth, endWidth, share), Times(colors.At(share), surface.color)};
    };
    // The line starts at the object itself, as the newest point may lie almost minDistance behind
    // it.
    std::vector<View::Spot> spots{spot(GetObject()->Position(), 0)};
    for (const Point& point : points)
        spots.push_back(spot(point.place, age(point.born)));
    view.AddLine(spots, surface.glow, soft);
}

} // namespace Engine
