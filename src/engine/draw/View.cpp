#include "engine/draw/View.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/draw/Pixels.h"
#include "engine/draw/Renderer.h"
#include "engine/physics/Layers.h"
#include "engine/scene/Object.h"

namespace Engine {

namespace {

// The colour of the line around meshes on the two outline layers: that of the layer's material, or of the
// middle of the material's picture if it has one. On all other layers it is transparent.
Color OutlineOf(int layer) {
    constexpr int kAlly = Layers::Number("TankOutline"), kEnemy = Layers::Number("TankEnemyOutline");
    if (layer != kAlly && layer != kEnemy) return {0, 0, 0, 0};
    static const Ptr<Material> materials[] = {Material::Find("FX/Materials/TankOutline"),
                                              Material::Find("FX/Materials/TankEnemyOutline")};
    const Ptr<Material>& material = materials[layer == kEnemy];
    if (!material) return {1, 1, 1, 1};
    const Ptr<Texture> picture = material->GetTexture("_Tex01");
    if (!picture) return material->GetColor("_TeamColor", {1, 1, 1, 1});
    const std::uint32_t middle = picture->Row(picture->Height() / 2)[picture->Width() / 2];
    const auto part = [&](int place) { return static_cast<float>(middle >> place & 255) / 255; };
    return {part(16), part(8), part(0), 1};
}

Lens SunLensFor(const Lens& camera, const Lighting& lighting) {
    constexpr float kTallest = 100; // what lies farther towards the sun casts no shadow
    Lens sun{.rotation = LookRotation(lighting.direction), .orthographic = true};
    sun.halfHeight = lighting.shadowReach * 0.6f;
    float ahead = lighting.shadowReach * 0.45f;
    // From high above, a camera only sees what is down on the ground: there the shadows are needed.
    const Vector3 way = camera.rotation * kForward;
    if (!camera.orthographic && way.y < -0.7f && camera.position.y > ahead) {
        ahead = camera.position.y / -way.y;
        sun.halfHeight = std::max(sun.halfHeight, ahead * camera.size.x / (2 * camera.Focus()));
    }
    sun.far = 2 * sun.halfHeight + kTallest;
    sun.near = -sun.far;
    sun.size = Vector2(static_cast<float>(lighting.shadowSize));
    // The lens moves by whole pixels of the shadow map, or the edges of shadows would crawl.
    const Vector3 middle = camera.position + way * ahead;
    const float pixel = 1 / sun.Focus();
    sun.position = sun.rotation * (glm::round(glm::inverse(sun.rotation) * middle / pixel) * pixel);
    return sun;
}

const Ptr<Texture>& SoftSpot() {
    static const Ptr<Texture> spot = [] {
        constexpr int kSide = 64;
        const auto made = MakePtr<Texture>(kSide, kSide);
        for (int y = 0; y < kSide; ++y)
            for (int x = 0; x < kSide; ++x) {
                const float out = glm::length((Vector2(x, y) + 0.5f) * (2.0f / kSide) - 1.0f);
                made->Row(y)[x] = std::lround(255 * (1 - glm::smoothstep(0.2f, 1.0f, out))) * 0x01010101u;
            }
        return made;
    }();
    return spot;
}

std::uint64_t StampOf(const Ptr<Texture>& texture) { return texture ? texture->Stamp() : 0; }

} // namespace

View::View(const Lens& lens, const Lighting& lighting)
    : lens(lens),
      lighting(lighting),
      turn(glm::mat3_cast(glm::inverse(lens.rotation))) {
    if (lighting.HasShadows()) sun = SunLensFor(lens, lighting);
}

void View::Take(Renderer& renderer) {
    distance = glm::distance(renderer.GetObject()->Position(), lens.position);
    if (std::isfinite(distance)) renderer.Draw(*this);
}

void View::AddMesh(const Ptr<Mesh>& mesh, const Object& place, const Surface& surface) {
    const Mesh::Bounds& bounds = mesh->GetBounds();
    const Vector3 scale = place.Scale(), center = place.ToWorldPoint(bounds.center);
    const Vector3 size = glm::abs(scale);
    const float radius =
        std::min(bounds.radius * std::max({size.x, size.y, size.z}), glm::length(bounds.halfSize * size));
    if (!IsFinite(center) || !IsFinite(scale) || !std::isfinite(radius)) return;

    const Vector3 middle = Seen(center);
    bool seen = lens.Holds(middle, radius);
    // Unlit things with a radius below kSmall, such as shots, are left out right before the eye, where the
    // view is less than kLeast of their radii high: they would hide all else, above all through a sight.
    // Armour stays, as it only tints what it lies on.
    constexpr int kArmor = Layers::Number("ArmorSurface");
    constexpr float kSmall = 2, kLeast = 2.2f;
    if (!surface.lit && place.Layer() != kArmor && !lens.orthographic && radius < kSmall)
        seen &= middle.z * lens.size.y / lens.Focus() > kLeast * radius;
    const bool inSunsView =
        lighting.HasShadows() && sun.Holds(glm::inverse(sun.rotation) * (center - sun.position), radius);
    if (!seen && !(inSunsView && surface.castsShadow)) return;

    const glm::mat3 axes = glm::mat3_cast(place.Rotation());
    const glm::mat4 toWorld({axes[0] * scale.x, 0}, {axes[1] * scale.y, 0}, {axes[2] * scale.z, 0},
                            {place.Position(), 1});
    models.push_back({mesh, toWorld, surface, OutlineOf(place.Layer()),
                      glm::distance(center, lens.position) + radius, seen, inSunsView});
}

void View::AddQuad(const Corner (&quad)[4], const Ptr<Texture>& texture, bool onGround) {
    if (std::ranges::all_of(quad, [&](const Corner& corner) { return corner.place.z < lens.near; })) return;
    if (!std::ranges::all_of(quad, [](const Corner& corner) { return IsFinite(corner.place); })) return;
    const float order = onGround ? std::numeric_limits<float>::max() : distance;
    if (patches.empty() || patches.back().distance != order || patches.back().texture != texture)
        patches.push_back({texture, static_cast<int>(corners.size()), 0, order});
    corners.insert(corners.end(), {quad[0], quad[1], quad[2], quad[0], quad[2], quad[3]});
    patches.back().count += 6;
}

void View::AddLine(std::span<const Spot> points, float glow, bool soft) {
    const float pixel = 1 / lens.Focus(), height = lens.size.y * pixel; // of the picture, at distance 1
    // From behind or through a sight, a tracer would be a block with hard edges, so broad lines are soft.
    constexpr float kBroad = 10; // pixels
    const bool isBroad = !lens.orthographic && std::ranges::any_of(points, [&](const Spot& point) {
        const float away = Seen(point.place).z;
        return away > lens.near && point.size > kBroad * pixel * away;
    });
    const Ptr<Texture> across = soft || isBroad ? SoftSpot() : nullptr;
    Corner left{}, right{};
    for (std::size_t i = 0; i < points.size(); ++i) {
        Vector3 place = Seen(points[i].place);
        const Vector3 along =
            turn * (points[std::min(i + 1, points.size() - 1)].place - points[i == 0 ? 0 : i - 1].place);
        Vector3 side = Normalized(glm::cross(along, lens.orthographic ? kForward : place));
        if (glm::dot(side, right.place - left.place) < 0) side = -side; // no twist where it turns back
        side *= std::max(points[i].size, lens.orthographic ? pixel : pixel * place.z) / 2;
        Color color = points[i].color;
        // Close to the eye a tracer would be a plank, and through a sight more so.
        if (!lens.orthographic)
            color.a *= glm::smoothstep(soft ? 1.0f : 3.0f, soft ? 5.0f : 8.0f,
                                       place.z * height / std::max(points[i].size, 1e-6f));
        // A little nearer than it is, so that a line on the ground isn't swallowed by it.
        place *= lens.orthographic ? Vector3(1, 1, 0.998f) : Vector3(0.998f);
        const Vector4 shown = Premultiplied(color, glow);
        const Corner nextLeft{place - side, {0, 0.5f}, shown}, nextRight{place + side, {1, 0.5f}, shown};
        if (i > 0) AddQuad({left, nextLeft, nextRight, right}, across);
        left = nextLeft;
        right = nextRight;
    }
}

void View::AddDots(std::vector<Spot> dots, const Ptr<Texture>& picture, float glow) {
    for (Spot& dot : dots)
        dot.place = Seen(dot.place);
    std::erase_if(dots, [&](const Spot& dot) {
        return !(dot.color.a > 0 && dot.size > 0 && dot.place.z > lens.near) ||
               !lens.Holds(dot.place, dot.size * 0.71f);
    });
    std::ranges::stable_sort(dots, std::greater(), [](const Spot& dot) { return dot.place.z; });
    const float height = lens.size.y / lens.Focus(); // of the picture, at distance 1
    for (auto& [place, size, color, degrees] : dots) {
        // The nearest ones would cover the whole picture, and through a sight more of them.
        if (!lens.orthographic) color.a *= glm::smoothstep(0.4f, 1.1f, place.z * height / size);
        // A dot stands for a ball: shown at the ball's front, less of it is cut off by the ground.
        const float front = std::max(place.z - size * 0.35f, (place.z + lens.near) / 2);
        if (!lens.orthographic) {
            size *= front / place.z;
            place *= front / place.z;
        }
        place.z = front;
        const float angle = degrees * kDegreesToRadians;
        const Vector3 right = Vector3(std::cos(angle), std::sin(angle), 0) * (size / 2);
        const Vector3 up(-right.y, right.x, 0);
        const Vector4 shown = Premultiplied(color, glow);
        AddQuad({{place - right - up, {0, 0}, shown},
                 {place - right + up, {0, 1}, shown},
                 {place + right + up, {1, 1}, shown},
                 {place + right - up, {1, 0}, shown}},
                picture ? picture : SoftSpot());
    }
}

void View::AddPicture(const Vector3 (&places)[4], const Surface& surface) {
    const Vector4 color = Premultiplied(surface.color, surface.glow);
    AddQuad({{Seen(places[0]), {0, 0}, color},
             {Seen(places[1]), {0, 1}, color},
             {Seen(places[2]), {1, 1}, color},
             {Seen(places[3]), {1, 0}, color}},
            surface.texture, surface.onGround);
}

Fingerprint View::Look() const {
    Fingerprint look;
    look.Add(lens.position, lens.rotation, lens.orthographic, lens.Focus(), lens.near, lens.far, lens.corner,
             lens.size, lighting, showsSky, background.has_value(), background.value_or(Color()));
    for (const Model& model : models) {
        const Surface& surface = model.surface;
        look.Add(model.mesh->Stamp(), model.toWorld, model.outline, surface.color, StampOf(surface.texture),
                 surface.tiling, surface.glow, surface.lit, surface.bothSides, surface.castsShadow);
    }
    for (const Patch& patch : patches)
        look.Add(StampOf(patch.texture), patch.count, patch.distance);
    return look.AddBytes(corners.data(), corners.size() * sizeof(Corner));
}

} // namespace Engine
