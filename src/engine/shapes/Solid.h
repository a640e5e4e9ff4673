#pragma once

#include <array>
#include <vector>

#include "engine/core/Math.h"

namespace Engine {

// A closed body whose faces share their points and all run the same way round. Its makers throw
// std::runtime_error for lengths and outlines that make none.
struct Solid {
    using Face = std::array<int, 3>;

    std::vector<Vector3> points;
    std::vector<Face> faces;
    bool isSeenFromInside = false;

    static Solid Box(const Vector3& size);
    // The outline is seen from the side: z and y.
    static Solid Slab(float width, const std::vector<Vector2>& outline);
    // The profile is radius and y. A side, not an edge, looks forward.
    static Solid Lathe(int sides, std::vector<Vector2> profile);
    // The same without ends, and seen only from inside.
    static Solid Curtain(int sides, const std::vector<Vector2>& profile);
    // The tightest skin around the points and their images at -x. Each of them must be a corner of it.
    static Solid Wrap(std::vector<Vector3> points);
    // A band with cleats around wheels: z, y and radius of each.
    static Solid Belt(float width, float thickness, int links, const std::vector<Vector3>& wheels);

    Vector3 Normal(const Face& face) const; // twice as long as the face is large
    void TurnOutwards();                    // or inwards, if it is seen from inside

private:
    void AddQuad(int a, int b, int c, int d) { faces.insert(faces.end(), {{a, b, c}, {a, c, d}}); }
};

} // namespace Engine
