#include "engine/draw/TrailRenderer.h"

#include "engine/scene/Object.h"
#include "engine/scene/World.h"

namespace Engine {

void TrailRenderer::OnEnable() {
    Renderer::OnEnable();
    ClearTrail();
}

void TrailRenderer::OnLateFrame() {
    const double now = GetWorld().Time();
    const Vector3 place = GetObject()->Position();
    while (!points.empty() && now - points.back().born > time)
        points.pop_back();
    if (points.empty() || glm::distance(points.front().place, place) >= minDistance)
        points.push_front({place, now});
}

void TrailRenderer::Draw(View& view) {
    if (points.empty() || !(time > 0)) return;
    const double now = GetWorld().Time();
    const auto age = [&](double born) { return std::min(static_cast<float>(now - born) / time, 1.0f); };
    const Color tint = Surface().color;
    const auto colorAt = [&](float share) {
        const Color c = colors.At(share);
        return Color{c.r * tint.r, c.g * tint.g, c.b * tint.b, c.a * tint.a};
    };
    Vector3 from = GetObject()->Position();
    float fromAge = 0;
    for (const Point& point : points) {
        const float toAge = age(point.born);
        const Vector3 pair[] = {from, point.place};
        const auto width = [&](float share) { return startWidth + (endWidth - startWidth) * share; };
        view.AddLine(pair, width(fromAge), width(toAge), colorAt(fromAge), colorAt(toAge));
        from = point.place;
        fromAge = toAge;
    }
}

} // namespace Engine
