#include "engine/shapes/Shape.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numeric>
#include <optional>
#include <stdexcept>
#include <vector>

#include "engine/shapes/Noise.h"
#include "engine/shapes/WordLine.h"

namespace Engine {

namespace {

constexpr float kPictureSize = 4;  // units that a texture covers before it repeats
constexpr float kShadedHeight = 2; // above the ground
constexpr float kGroundShade = 0.7f;
constexpr float kSmoothBend = 0.6f; // cosine of the sharpest edge that smoothing rounds

using Face = std::array<int, 3>;

// A closed body whose faces share their points and all run the same way round.
struct Solid {
    std::vector<Vector3> points;
    std::vector<Face> faces;

    void AddQuad(int a, int b, int c, int d) { faces.insert(faces.end(), {{a, b, c}, {a, c, d}}); }
    Vector3 Normal(const Face& face) const { // twice as long as the face is large
        return glm::cross(points[face[1]] - points[face[0]], points[face[2]] - points[face[0]]);
    }
    void TurnOutwards() {
        float volume = 0;
        for (const Face& face : faces)
            volume += glm::dot(points[face[0]] - points[0], Normal(face));
        if (volume < 0)
            for (Face& face : faces)
                std::swap(face[1], face[2]);
    }
};

float Cross(const Vector2& a, const Vector2& b) { return a.x * b.y - a.y * b.x; }

// Cuts off one corner after the other. The triangles run the way of the outline.
std::vector<Face> Triangles(const std::vector<Vector2>& outline) {
    float area = 0;
    for (std::size_t i = 0; i < outline.size(); ++i)
        area += Cross(outline[i], outline[(i + 1) % outline.size()]);
    const auto isLeft = [&](int from, int to, int point) {
        return Cross(outline[to] - outline[from], outline[point] - outline[from]) * area >= 0;
    };
    std::vector<int> corners(outline.size());
    std::iota(corners.begin(), corners.end(), 0);
    std::vector<Face> faces;
    for (std::size_t i = 0, tried = 0; corners.size() > 2; ++i) {
        if (area == 0 || tried++ > corners.size())
            throw std::runtime_error("the outline crosses itself or is empty");
        i %= corners.size();
        const int a = corners[(i + corners.size() - 1) % corners.size()], b = corners[i],
                  c = corners[(i + 1) % corners.size()];
        const auto isInside = [&](int other) {
            return other != a && other != b && other != c && isLeft(a, b, other) && isLeft(b, c, other) &&
                   isLeft(c, a, other);
        };
        if (!isLeft(a, b, c) || std::ranges::any_of(corners, isInside)) continue;
        faces.push_back({a, b, c});
        corners.erase(corners.begin() + static_cast<std::ptrdiff_t>(i));
        tried = 0;
    }
    return faces;
}

// The outline is seen from the side: z and y.
Solid Slab(float width, const std::vector<Vector2>& outline) {
    Solid solid;
    const int count = static_cast<int>(outline.size());
    for (const float x : {-width / 2, width / 2})
        for (const Vector2& point : outline)
            solid.points.emplace_back(x, point.y, point.x);
    for (const auto& [a, b, c] : Triangles(outline))
        solid.faces.insert(solid.faces.end(), {{a, b, c}, {c + count, b + count, a + count}});
    for (int i = 0; i < count; ++i)
        solid.AddQuad((i + 1) % count, i, i + count, (i + 1) % count + count);
    return solid;
}

Solid Box(const Vector3& size) {
    const float y = size.y / 2, z = size.z / 2;
    return Slab(size.x, {{-z, -y}, {-z, y}, {z, y}, {z, -y}});
}

// The profile is radius and y. A side, not an edge, looks forward.
Solid Lathe(int sides, std::vector<Vector2> profile) {
    if (profile.front().x != 0) profile.insert(profile.begin(), Vector2(0, profile.front().y));
    if (profile.back().x != 0) profile.emplace_back(0, profile.back().y);
    Solid solid;
    std::vector<int> rings; // the first point of each
    for (const Vector2& point : profile) {
        rings.push_back(static_cast<int>(solid.points.size()));
        for (int side = 0; side < (point.x == 0 ? 1 : sides); ++side) {
            const float angle =
                360 * kDegreesToRadians * (static_cast<float>(side) + 0.5f) / static_cast<float>(sides);
            solid.points.emplace_back(point.x * std::sin(angle), point.y, point.x * std::cos(angle));
        }
    }
    const auto at = [&](std::size_t ring, int side) {
        return rings[ring] + (profile[ring].x == 0 ? 0 : side % sides);
    };
    for (std::size_t ring = 1; ring < profile.size(); ++ring)
        for (int side = 0; side < sides; ++side)
            solid.AddQuad(at(ring - 1, side), at(ring - 1, side + 1), at(ring, side + 1), at(ring, side));
    return solid;
}

// What follows a solid on its line.
struct Placing {
    Vector3 at{0}, turn{0}, scale{1}, step{0};
    Color color;
    int copies = 1;
    float rough = 0;
    bool isMirrored = false, isSmooth = false;

    explicit Placing(WordLine& line) {
        while (!line.IsOver()) {
            const std::string_view word = line.Word();
            if (word == "at")
                at = line.Triple();
            else if (word == "turn")
                turn = line.Triple();
            else if (word == "scale")
                scale = line.Triple();
            else if (word == "color")
                color = line.Colour();
            else if (word == "rough")
                rough = line.Positive();
            else if (word == "mirror")
                isMirrored = true;
            else if (word == "smooth")
                isSmooth = true;
            else if (word == "repeat")
                copies = line.Count(1, 200), step = line.Triple();
            else
                WordLine::Fail(word, "is none of at, turn, scale, color, rough, mirror, smooth, repeat");
        }
    }
};

class ShapeReader {
public:
    Ptr<Mesh> Read(std::string_view text) {
        WordLine::ReadEach(text, [this](WordLine& line) { ReadLine(line); });
        if (mesh->triangles.empty()) throw std::runtime_error("1: there is no solid in it");
        return mesh;
    }

private:
    void ReadLine(WordLine& line) {
        const std::string_view kind = line.Word();
        if (kind == "ground") {
            ground = line.Number();
        } else if (kind == "box") {
            Place(Box({line.Positive(), line.Positive(), line.Positive()}), line);
        } else if (kind == "side") {
            const float width = line.Positive();
            Place(Slab(width, line.Pairs(3)), line);
        } else if (kind == "lathe") {
            const int sides = line.Count(3, 64);
            Place(Lathe(sides, line.Pairs(2)), line);
        } else {
            WordLine::Fail(kind, "is none of box, side, lathe, ground");
        }
    }

    void Place(const Solid& plain, WordLine& line) {
        const Placing placing(line);
        const Quaternion rotation = FromEuler(placing.turn);
        for (int copy = 0; copy < placing.copies; ++copy) {
            Solid solid = plain;
            const int seed = static_cast<int>(mesh->vertices.size());
            for (int number = 0; Vector3 & point : solid.points) {
                const auto jolt = [&](int axis) { return Noise::Scattered(number, axis, seed) - 0.5f; };
                point = point * placing.scale + Vector3(jolt(0), jolt(1), jolt(2)) * placing.rough;
                point = rotation * point + placing.at + placing.step * static_cast<float>(copy);
                ++number;
            }
            Add(solid, placing);
            if (!placing.isMirrored) continue;
            for (Vector3& point : solid.points)
                point.x = -point.x;
            Add(solid, placing);
        }
    }

    void Add(Solid solid, const Placing& placing) {
        std::erase_if(solid.faces, [&](const Face& face) { return glm::length(solid.Normal(face)) < 1e-7f; });
        if (solid.faces.empty()) throw std::runtime_error("the solid has no surface");
        solid.TurnOutwards();
        // For each point the normals of the faces that meet there, each direction once; and its vertices so
        // far.
        std::vector<std::vector<Vector3>> around(solid.points.size());
        std::vector<std::vector<int>> made(solid.points.size());
        for (const Face& face : solid.faces)
            for (const int point : face) {
                const Vector3 normal = glm::normalize(solid.Normal(face));
                if (std::ranges::none_of(around[point],
                                         [&](const Vector3& other) { return IsSame(normal, other); }))
                    around[point].push_back(normal);
            }
        for (const Face& face : solid.faces) {
            const Vector3 flat = glm::normalize(solid.Normal(face));
            for (const int point : face) {
                const Vector3 normal = placing.isSmooth ? Rounded(flat, around[point]) : flat;
                const Vector3& place = solid.points[point];
                const Vector2 uv = Projected(place, flat);
                auto known = std::ranges::find_if(made[point], [&](int vertex) {
                    return IsSame(mesh->normals[vertex], normal) && mesh->uvs[vertex] == uv;
                });
                if (known == made[point].end()) {
                    known = made[point].insert(known, static_cast<int>(mesh->vertices.size()));
                    mesh->vertices.push_back(place);
                    mesh->normals.push_back(normal);
                    mesh->uvs.push_back(uv);
                    mesh->colors.push_back(Shaded(placing.color, place.y));
                }
                mesh->triangles.push_back(*known);
            }
        }
    }

    static bool IsSame(const Vector3& one, const Vector3& other) { return glm::dot(one, other) > 0.9999f; }

    static Vector3 Rounded(const Vector3& flat, const std::vector<Vector3>& neighbours) {
        Vector3 sum(0);
        for (const Vector3& other : neighbours)
            if (glm::dot(flat, other) > kSmoothBend) sum += other;
        return glm::normalize(sum);
    }

    // Along the axis that the face looks at most.
    static Vector2 Projected(const Vector3& place, const Vector3& normal) {
        const Vector3 size = glm::abs(normal);
        if (size.y >= size.x && size.y >= size.z) return Vector2(place.x, place.z) / kPictureSize;
        return Vector2(size.x > size.z ? place.z : place.x, place.y) / kPictureSize;
    }

    Color Shaded(const Color& color, float y) const {
        const float shade = ground ? Lerp(kGroundShade, 1, (y - *ground) / kShadedHeight) : 1;
        return {color.r * shade, color.g * shade, color.b * shade, color.a};
    }

    Ptr<Mesh> mesh = MakePtr<Mesh>();
    std::optional<float> ground;
};

} // namespace

Ptr<Mesh> ReadShape(std::string_view text) { return ShapeReader().Read(text); }

} // namespace Engine
