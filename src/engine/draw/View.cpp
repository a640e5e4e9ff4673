#include "engine/draw/View.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/Object.h"

namespace Engine {

namespace {

float Focus(const Lens& lens) {
    return lens.orthographic ? lens.size.y / (2 * lens.halfHeight)
                             : lens.size.y / (2 * std::tan(lens.fieldOfView * kDegreesToRadians / 2));
}

Color Times(const Color& a, const Color& b) { return {a.r * b.r, a.g * b.g, a.b * b.b, a.a * b.a}; }

Color Mix(const Color& a, const Color& b, float share) {
    return {a.r + (b.r - a.r) * share, a.g + (b.g - a.g) * share, a.b + (b.b - a.b) * share,
            a.a + (b.a - a.a) * share};
}

} // namespace

Vector3 Lens::ToScreen(const Vector3& world) const {
    const Vector3 seen = glm::inverse(rotation) * (world - position);
    const float distance = std::abs(seen.z) < 1e-6f ? 1e-6f : seen.z;
    const float scale = orthographic ? Focus(*this) : Focus(*this) / distance;
    return {corner.x + size.x / 2 + seen.x * scale, corner.y + size.y / 2 + seen.y * scale, seen.z};
}

Vector3 Lens::ToWorld(const Vector3& screen) const {
    const float scale = orthographic ? 1 / Focus(*this) : screen.z / Focus(*this);
    const Vector3 seen((screen.x - corner.x - size.x / 2) * scale, (screen.y - corner.y - size.y / 2) * scale,
                       screen.z);
    return position + rotation * seen;
}

bool Lens::Holds(const Vector3& c, float radius) const {
    if (!(c.z + radius >= near) || !(c.z - radius <= far)) return false;
    // Half the view's width and height, at distance 1 if it grows with the distance.
    const Vector2 slope = size / (2 * Focus(*this));
    if (orthographic) return std::abs(c.x) < slope.x + radius && std::abs(c.y) < slope.y + radius;
    // The distance from the side planes of the view.
    return std::abs(c.x) - c.z * slope.x < radius * std::sqrt(1 + slope.x * slope.x) &&
           std::abs(c.y) - c.z * slope.y < radius * std::sqrt(1 + slope.y * slope.y);
}

View::View(Rasterizer& rasterizer, const Lens& lens, const Lighting& lighting, float screenHeight)
    : rasterizer(rasterizer),
      lens(lens),
      lighting(lighting),
      turn(glm::mat3_cast(glm::inverse(lens.rotation))),
      up(turn * kUp),
      towardsLight(-(turn * Normalized(lighting.direction))),
      focus(Focus(lens)),
      middle(lens.corner.x + lens.size.x / 2, screenHeight - lens.corner.y - lens.size.y / 2) {}

Rasterizer::Corner View::Project(const Point& point) const {
    const float w = lens.orthographic ? 1 : 1 / point.place.z;
    const float depth =
        lens.orthographic ? std::max((lens.far - point.place.z) / (lens.far - lens.near), 1e-9f) : w;
    return {middle.x + point.place.x * focus * w,
            middle.y - point.place.y * focus * w,
            depth,
            point.uv.x * w,
            point.uv.y * w,
            w};
}

Color View::Lit(const Color& color, const Vector3& normal) const {
    const float height = glm::dot(normal, up);
    const Color ambient = height > 0 ? Mix(lighting.equator, lighting.sky, height)
                                     : Mix(lighting.equator, lighting.ground, -height);
    const float share = std::max(glm::dot(normal, towardsLight), 0.0f) * lighting.intensity;
    return {color.r * (ambient.r + lighting.light.r * share),
            color.g * (ambient.g + lighting.light.g * share),
            color.b * (ambient.b + lighting.light.b * share), color.a};
}

// Cuts off what lies before the near plane and hands on the rest.
void View::AddTriangle(const Point& a, const Point& b, const Point& c, const Surface& surface, Color color) {
    if (a.place.z < lens.near && b.place.z < lens.near && c.place.z < lens.near) return;
    Point corners[4];
    int count = 0;
    const Point* const points[] = {&a, &b, &c, &a};
    for (int i = 0; i < 3; ++i) {
        const Point &from = *points[i], &to = *points[i + 1];
        if (from.place.z >= lens.near) corners[count++] = from;
        if ((from.place.z < lens.near) == (to.place.z < lens.near)) continue;
        const float share = (lens.near - from.place.z) / (to.place.z - from.place.z);
        corners[count++] = {from.place + (to.place - from.place) * share,
                            from.uv + (to.uv - from.uv) * share};
    }
    Rasterizer::Corner seen[4];
    for (int i = 0; i < count; ++i)
        seen[i] = Project(corners[i]);

    Rasterizer::Surface paint{color, nullptr, surface.reading, surface.blended};
    if (surface.texture) {
        const MipTexture& mips = surface.texture->Mips();
        const auto area = [](const Vector2& p, const Vector2& q) { return std::abs(p.x * q.y - p.y * q.x); };
        const float dots = area(b.uv - a.uv, c.uv - a.uv) * static_cast<float>(mips.Full().width) *
                           static_cast<float>(mips.Full().height);
        const float pixels = area({seen[1].x - seen[0].x, seen[1].y - seen[0].y},
                                  {seen[2].x - seen[0].x, seen[2].y - seen[0].y});
        paint.texture = &mips.For(std::sqrt(dots / std::max(pixels, 1e-3f)));
    }
    for (int i = 2; i < count; ++i)
        rasterizer.AddTriangle(seen[0], seen[i - 1], seen[i], paint);
}

void View::AddMesh(const Mesh& mesh, const Object& place, const Surface& surface) {
    const Vector3 scale = place.Scale();
    const Mesh::Bounds& bounds = mesh.GetBounds();
    const Vector3 size = glm::abs(scale);
    if (!Sees(place.ToWorldPoint(bounds.center), bounds.radius * std::max({size.x, size.y, size.z}))) return;

    const glm::mat3 rotation = turn * glm::mat3_cast(place.Rotation());
    const glm::mat3 matrix(rotation[0] * scale.x, rotation[1] * scale.y, rotation[2] * scale.z);
    const Vector3 origin = Seen(place.Position());
    seen.resize(mesh.vertices.size());
    for (std::size_t i = 0; i < seen.size(); ++i)
        seen[i] = matrix * mesh.vertices[i] + origin;

    const bool mirrored = scale.x * scale.y * scale.z < 0;
    const bool textured = surface.texture && mesh.uvs.size() == seen.size();
    const bool colored = mesh.colors.size() == seen.size();
    const Vector2 repeat(surface.tiling.x, surface.tiling.y), shift(surface.tiling.z, surface.tiling.w);
    Surface plain = surface;
    if (!textured) plain.texture = nullptr;
    const auto count = static_cast<int>(seen.size());
    for (std::size_t t = 0; t + 2 < mesh.triangles.size(); t += 3) {
        const int i = mesh.triangles[t], j = mesh.triangles[t + 1], k = mesh.triangles[t + 2];
        if (std::min({i, j, k}) < 0 || std::max({i, j, k}) >= count) continue;
        const Vector3 &a = seen[i], &b = seen[j], &c = seen[k];
        Vector3 normal = glm::cross(b - a, c - a);
        if (mirrored) normal = -normal;
        const bool away = lens.orthographic ? normal.z >= 0 : glm::dot(normal, a) >= 0;
        if (away) {
            if (!surface.bothSides) continue;
            normal = -normal;
        }
        Color color = surface.color;
        if (colored) {
            const Color &p = mesh.colors[i], &q = mesh.colors[j], &r = mesh.colors[k];
            color = Times(color, {(p.r + q.r + r.r) / 3, (p.g + q.g + r.g) / 3, (p.b + q.b + r.b) / 3,
                                  (p.a + q.a + r.a) / 3});
        }
        if (surface.lit) color = Lit(color, normal * (1 / std::max(glm::length(normal), 1e-20f)));
        if (textured)
            AddTriangle({a, mesh.uvs[i] * repeat + shift}, {b, mesh.uvs[j] * repeat + shift},
                        {c, mesh.uvs[k] * repeat + shift}, plain, color);
        else
            AddTriangle({a, {}}, {b, {}}, {c, {}}, plain, color);
    }
}

void View::AddLine(std::span<const Vector3> points, float startWidth, float endWidth, const Color& start,
                   const Color& end) {
    const auto count = static_cast<float>(points.size());
    for (std::size_t i = 1; i < points.size(); ++i) {
        Vector3 from = Seen(points[i - 1]), to = Seen(points[i]);
        if (from.z < lens.near && to.z < lens.near) continue;
        const auto cut = [&](Vector3& inside, const Vector3& other) {
            if (inside.z < lens.near)
                inside += (other - inside) * ((lens.near - inside.z) / (other.z - inside.z));
        };
        cut(from, to);
        cut(to, from);
        Rasterizer::Corner a = Project({from, {}}), b = Project({to, {}});
        Vector2 along(b.x - a.x, b.y - a.y);
        const float length = glm::length(along);
        if (!(length > 0)) continue;
        along /= length;
        const auto half = [&](float share, float w) {
            return std::max((startWidth + (endWidth - startWidth) * share) * focus * w / 2, 0.5f);
        };
        const float first = static_cast<float>(i - 1) / (count - 1),
                    second = static_cast<float>(i) / (count - 1);
        const float halfA = half(first, a.w), halfB = half(second, b.w);
        // A little nearer than it is, so that a line on the ground isn't swallowed by it.
        a.depth *= 1.002f;
        b.depth *= 1.002f;
        const auto beside = [&](Rasterizer::Corner corner, float width) {
            corner.x -= along.y * width;
            corner.y += along.x * width;
            return corner;
        };
        const Rasterizer::Surface paint{Mix(start, end, (first + second) / 2)};
        rasterizer.AddTriangle(beside(a, halfA), beside(a, -halfA), beside(b, -halfB), paint);
        rasterizer.AddTriangle(beside(a, halfA), beside(b, -halfB), beside(b, halfB), paint);
    }
}

void View::AddDot(const Vector3& center, float size, const Color& color) {
    const Vector3 place = Seen(center);
    if (place.z < lens.near || place.z > lens.far) return;
    const Rasterizer::Corner corner = Project({place, {}});
    rasterizer.AddDot({corner.x, corner.y}, size * focus * corner.w / 2, corner.depth, color);
}

void View::AddPicture(const Vector3 (&corners)[4], const Surface& surface) {
    const Point points[] = {{Seen(corners[0]), {0, 0}},
                            {Seen(corners[1]), {0, 1}},
                            {Seen(corners[2]), {1, 1}},
                            {Seen(corners[3]), {1, 0}}};
    AddTriangle(points[0], points[1], points[2], surface, surface.color);
    AddTriangle(points[0], points[2], points[3], surface, surface.color);
}

} // namespace Engine
