#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Math.h"
#include "engine/core/Ptr.h"

namespace Engine {

// A body made of triangles. The normal of a triangle a, b, c is cross(b - a, c - a) and points outwards: from
// outside the corners go clockwise.
struct Mesh {
    std::string name;
    std::vector<Vector3> vertices;
    std::vector<int> triangles; // three vertices each, as authored
    std::vector<Vector2> uvs;   // one a vertex, from the lower left corner of the picture; or none
    std::vector<Color> colors;  // one a vertex, or none

    int TriangleCount() const { return static_cast<int>(triangles.size() / 3); }

    // What all vertices lie in. Whoever moves vertices calls Changed.
    struct Bounds {
        Vector3 center{0}, halfSize{0};
        float radius = 0;
    };
    const Bounds& GetBounds() const;
    void Changed() { boundsKnown = false; }

    // "box", "wedge", "cylinder", "sphere" and "plane" are one unit in size around the origin; any other name
    // is an OBJ file under assets, without its ending. The same name always gives the same mesh. None, and an
    // error in the log, when there is no such file.
    static Ptr<Mesh> Find(std::string_view name);

    // OBJ text in our own space: x right, y up, z forward. Knows v (with colours), vt and f; polygons are cut
    // into triangles. Throws std::runtime_error with the line of the first fault.
    static Ptr<Mesh> Parse(std::string_view text);

private:
    mutable Bounds bounds;
    mutable bool boundsKnown = false;
};

} // namespace Engine
