#pragma once

#include <cstdint>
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
    std::vector<int> triangles;   // three vertices each, as authored
    std::vector<Vector3> normals; // one a vertex; or none, and every triangle is flat
    std::vector<Vector2> uvs;     // one a vertex, from the lower left corner of the picture; or none
    std::vector<Color> colors;    // one a vertex, or none

    int TriangleCount() const { return static_cast<int>(triangles.size() / 3); }

    // The box that holds all vertices, and the radius of a ball around its centre that does so too.
    struct Bounds {
        Vector3 center{0}, halfSize{0};
        float radius = 0;
    };
    const Bounds& GetBounds() const;

    // To be called after a change of a mesh that has been drawn or measured.
    void Changed() {
        boundsKnown = false;
        stamp = {};
    }
    // A number that no other mesh ever had, not even a copy, and this one only since its last change.
    std::uint64_t Stamp() const { return stamp.number; }

    // "box", "wedge", "cylinder", "sphere" and "plane" are one unit in size around the origin; any other name
    // is a shape file or an OBJ file under assets, without its ending. The same name always gives the same
    // mesh. None, and an error in the log, when there is no such file.
    static Ptr<Mesh> Find(std::string_view name);

    // OBJ text in our own space: x right, y up, z forward. Knows v (with colours), vt and f; polygons are cut
    // into triangles. Throws std::runtime_error with the line of the first fault.
    static Ptr<Mesh> Parse(std::string_view text);

private:
    struct NewNumber {
        NewNumber();
        NewNumber(const NewNumber&) : NewNumber() {}
        NewNumber& operator=(const NewNumber&);
        std::uint64_t number;
    };

    NewNumber stamp;
    mutable Bounds bounds;
    mutable bool boundsKnown = false;
};

} // namespace Engine
