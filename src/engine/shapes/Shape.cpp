/*
 * Turns the text of a shape into one mesh, line by line. The first word of a line picks a maker in
 * Solid, which takes the lengths behind it; Placing then reads the rest of the line, Place moves
 * the points, and Add splits them into vertices. The mesh and the ground height outlast a line, so
 * the order of lines counts: the ground darkens just the solids that come after it.
 */
#include "engine/shapes/Shape.h"

#include <algorithm>
#include <optional>
#include <stdexcept>
#include <vector>

#include "engine/core/WordLine.h"
#include "engine/shapes/Noise.h"
#include "engine/shapes/Solid.h"

namespace Engine {

namespace {

constexpr float kSurfacePicture = 4; // units that a texture covers before it repeats
constexpr float kShadedHeight = 2;   // how far up the ground darkens a shape
constexpr float kGroundShade = 0.7f;
// About 53 degrees. The walls of an upright lathe with 8 sides turn by 45 degrees (cosine 0.71)
// and are rounded; with 6 sides they turn by 60 (0.5) and stay sharp, as a box does.
constexpr float kSmoothBend = 0.6f; // cosine of the sharpest edge that smoothing rounds

// What follows a solid on its line.
struct Placing {
    Vector3 at{0}, turn{0}, scale{1}, step{0};
    Color color;
    int copies = 1;
    float rough = 0;
    bool isMirrored = false, isSmooth = false;

    // Reads to the end of the line, so the maker must have taken its numbers before. The words may
    // come in any order; the last "at" or "turn" wins.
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
            const float width = line.Positive(), height = line.Positive();
            Place(Solid::Box({width, height, line.Positive()}), line);
        } else if (kind == "side") {
            const float width = line.Positive();
            Place(Solid::Slab(width, line.Pairs(3)), line);
        } else if (kind == "lathe" || kind == "curtain") {
            const int sides = line.Count(3, 64);
            const std::vector<Vector2> profile = line.Pairs(2);
            Place(kind == "lathe" ? Solid::Lathe(sides, profile) : Solid::Curtain(sides, profile), line);
        } else if (kind == "wrap") {
            Place(Solid::Wrap(line.Triples(2)), line);
        } else if (kind == "belt") {
            const float width = line.Positive(), thickness = line.Positive();
            const int links = line.Count(4, 200);
            Place(Solid::Belt(width, thickness, links, line.Triples(1)), line);
        } else {
            WordLine::Fail(kind, "is none of box, side, lathe, curtain, wrap, belt, ground");
        }
    }

    void Place(const Solid& plain, WordLine& line) {
        const Placing placing(line);
        const Quaternion rotation = FromEuler(placing.turn);
        for (int copy = 0; copy < placing.copies; ++copy) {
            Solid solid = plain;
            // The vertices so far serve as the seed: copies are jolted differently, yet the same
            // file gives the same mesh again.
            const int seed = static_cast<int>(mesh->vertices.size());
            for (int number = 0; Vector3 & point : solid.points) {
                const auto jolt = [&](int axis) { return Noise::Scattered(number, axis, seed) - 0.5f; };
                // The jolt follows the scaling and so keeps its size: rough 0.2 moves a point by
                // up to 0.1 along an axis. The shift follows the turn, so a solid turns around its
                // own origin and "step" isn't turned with it.
                point = point * placing.scale + Vector3(jolt(0), jolt(1), jolt(2)) * placing.rough;
                point = rotation * point + placing.at + placing.step * static_cast<float>(copy);
                ++number;
            }
            Add(solid, placing);
            if (!placing.isMirrored) continue;
            // The image keeps the jolts of the original. Its faces now run the other way round,
            // which Add puts right.
            for (Vector3& point : solid.points)
                point.x = -point.x;
            Add(solid, placing);
        }
    }

    void Add(Solid solid, const Placing& placing) {
        // A face without area has no direction, and normalizing its normal would divide by zero. A
        // lathe makes such faces at its axis, where a quad has two equal corners.
        std::erase_if(solid.faces,
                      [&](const Solid::Face& face) { return glm::length(solid.Normal(face)) < 1e-7f; });
        if (solid.faces.empty()) throw std::runtime_error("the solid has no surface");
        solid.TurnOutwards();
        // For each point the normals of the faces that meet there, each direction once; and its vertices so
        // far.
        std::vector<std::vector<Vector3>> around(solid.points.size());
        std::vector<std::vector<int>> made(solid.points.size());
        for (const Solid::Face& face : solid.faces)
            for (const int point : face) {
                const Vector3 normal = glm::normalize(solid.Normal(face));
                // A flat side consists of several triangles. If each of them counted, the way it
                // is cut would bend the rounded normals.
                if (std::ranges::none_of(around[point],
                                         [&](const Vector3& other) { return IsSame(normal, other); }))
                    around[point].push_back(normal);
            }
        for (const Solid::Face& face : solid.faces) {
            const Vector3 flat = glm::normalize(solid.Normal(face));
            for (const int point : face) {
                const Vector3 normal = placing.isSmooth ? Rounded(flat, around[point]) : flat;
                const Vector3& place = solid.points[point];
                // The flat normal picks the axis, so the corners of a triangle are projected the
                // same way even where their rounded normals differ.
                const Vector2 uv = Projected(place, flat);
                // Faces share a vertex where normal and texture place agree, so the corner of a
                // box becomes three. The colour needs no test: it follows from the solid's colour
                // and the point's height.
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

    // The place seen along the axis that is nearest to the normal.
    static Vector2 Projected(const Vector3& place, const Vector3& normal) {
        const Vector3 size = glm::abs(normal);
        if (size.y >= size.x && size.y >= size.z) return Vector2(place.x, place.z) / kSurfacePicture;
        return Vector2(size.x > size.z ? place.z : place.x, place.y) / kSurfacePicture;
    }

    Color Shaded(const Color& color, float y) const {
        // At the ground a colour keeps 0.7 of its strength, 1 unit above it 0.85, and 2 units
        // above it the whole.
        const float shade = ground ? Lerp(kGroundShade, 1, (y - *ground) / kShadedHeight) : 1;
        return {color.r * shade, color.g * shade, color.b * shade, color.a};
    }

    Ptr<Mesh> mesh = MakePtr<Mesh>();
    std::optional<float> ground;
};

} // namespace

Ptr<Mesh> ReadShape(std::string_view text) { return ShapeReader().Read(text); }

} // namespace Engine
