#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Math.h"
#include "engine/core/Ptr.h"
#include "engine/draw/Mesh.h"
#include "engine/shapes/Noise.h"

namespace Engine {

class WordLine;

// A square of ground from the origin towards x and z, and what stands on it, as a .terrain file describes
// them; assets/README.md tells how. Places on it are x and z.
class Landscape {
public:
    struct Prop {
        std::string path; // of its template
        Vector3 position{0};
        float yaw = 0, scale = 1;
        std::optional<float> height = {}; // in place of the ground's
    };

    // Throws std::runtime_error with the line of the first fault.
    explicit Landscape(std::string_view text);
    // Finds a landscape by its path under assets, without ".terrain". Each is worked out once. None when it
    // is missing or faulty.
    static Ptr<Landscape> Find(std::string_view path);

    // The height of the ground's triangles, as a ray finds it; beyond the edge, that of the edge.
    float HeightAt(const Vector2& place) const;
    // The ground in squares, so that a camera can leave out what it doesn't see.
    std::vector<Ptr<Mesh>> MakeMeshes() const;
    // The mountains around the ground, only to be seen. None when there are none.
    Ptr<Mesh> MakeBackdrop() const;
    // What stands on these mountains. None when there is none.
    Ptr<Mesh> MakeRocks(const Mesh& backdrop) const;
    Ptr<Mesh> MakeWoods(const Mesh& backdrop) const;
    // What stands along the edge of the battlefield, a mesh for each side.
    std::vector<Ptr<Mesh>> MakeBorder() const;
    const std::vector<Prop>& Props() const { return props; }

private:
    // The ground within the radius of a line through the points, or of each point; y is the height there.
    struct Strip {
        float radius = 0;
        std::vector<Vector3> points;
        Color color;
        bool isLine = true;
        // The distance from that line, and the height of its nearest point.
        Vector2 Nearest(const Vector2& place) const;
    };
    struct Hill {
        Vector2 middle;
        float radius, height;
    };
    struct Scatter {
        std::string path;
        int count;
        Vector2 middle;
        float radius;   // 0 for everywhere
        float distance; // to everything else
        bool twice;     // also on the other half
        bool low;       // in nobody's way, so on flats too
    };

    struct Afar {
        std::string shape;
        int count = 0;
    };

    void Read(WordLine& line, std::vector<Scatter>& scatters);
    void Add(std::vector<Strip>& strips, Strip strip) const;
    void Add(Prop prop, bool twice);
    // The matching place on the other half.
    Vector2 Across(const Vector2& place) const { return size - place; }
    float Wanted(const Vector2& place) const;
    void LimitSlopes();
    void Spread(const Scatter& scatter);
    bool IsFree(const Vector2& place, const Scatter& scatter) const;
    float Cell() const { return size / static_cast<float>(cells); }
    float Corner(int x, int z) const;
    // How far from the middle; 1 at the edge.
    float Reach(const Vector2& place) const;
    float HeightBeyond(const Vector2& place) const;
    Ptr<Mesh> MakeGroups(const Mesh& backdrop, const Afar& kind, float steepestSlope) const;
    void AddVertex(Mesh& mesh, const Vector2& place, float height) const;

    float size = 600;
    int cells = 120;
    float level = 0, swell = 0, mountains = 0;
    bool mirrored = false; // while reading: what follows also stands on the other half
    Noise rolling{.octaves = 4};
    Color color, otherColor, steepColor;
    float steepDegrees = 90;
    float steepest = 90; // the steepest that the ground gets, in degrees
    Afar rocks, trees;
    std::string border; // a shape
    float borderInset = 0;
    std::vector<Hill> hills;
    std::vector<Strip> flats, roads;
    std::vector<Prop> props;
    std::vector<float> heights; // of the cells' corners, a row for each z
};

} // namespace Engine
