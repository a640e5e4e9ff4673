#pragma once

#include <span>

#include "engine/core/Math.h"
#include "engine/draw/Mesh.h"
#include "engine/draw/Rasterizer.h"
#include "engine/draw/Texture.h"

namespace Engine {

class Object;

// How a camera looks at the world, free of the scene: what Camera computes its points and pictures with.
struct Lens {
    Vector3 position{0};
    Quaternion rotation = kNoRotation;
    bool orthographic = false;
    float fieldOfView = 60; // vertical, in degrees
    float halfHeight = 5;   // of an orthographic view
    float near = 0.3f, far = 1000;
    Vector2 corner{0}, size{1}; // the part of the screen it fills, in pixels from the lower left corner

    // In pixels from the lower left corner of the screen; z is the depth along the view, negative behind it.
    Vector3 ToScreen(const Vector3& world) const;
    Vector3 ToWorld(const Vector3& screen) const;
    // Whether any part of a sphere may be in the picture, its centre given as the camera sees it: x right, y
    // up, z forward.
    bool Holds(const Vector3& center, float radius) const;
};

// The three ambient colours by where a surface faces, and one light.
struct Lighting {
    Color sky{0.62f, 0.66f, 0.74f}, equator{0.46f, 0.46f, 0.46f}, ground{0.28f, 0.26f, 0.23f};
    Vector3 direction{0.4f, -0.75f, 0.5f}; // that the light shines in
    Color light{1, 0.96f, 0.88f};
    float intensity = 0.6f;
};

// Takes what the renderers of a world show to one camera and brings it to the rasteriser. Everything is given
// in world space.
class View {
public:
    struct Surface {
        Color color;
        const Texture* texture = nullptr;
        Vector4 tiling{1, 1, 0, 0}; // repeats (x, y) and shifts (z, w) the texture
        bool lit = true;
        bool bothSides = false;
        Rasterizer::Reading reading = Rasterizer::Reading::Nearest;
        bool blended = false; // obeys the transparency of the texture
    };

    View(Rasterizer& rasterizer, const Lens& lens, const Lighting& lighting, float screenHeight);

    const Lens& GetLens() const { return lens; }
    bool Sees(const Vector3& center, float radius) const { return lens.Holds(Seen(center), radius); }

    void AddMesh(const Mesh& mesh, const Object& place, const Surface& surface);
    // A band that faces the camera, one width and one colour at each point.
    void AddLine(std::span<const Vector3> points, float startWidth, float endWidth, const Color& start,
                 const Color& end);
    void AddDot(const Vector3& center, float size, const Color& color);
    // A flat picture whose corners go clockwise from the lower left one.
    void AddPicture(const Vector3 (&corners)[4], const Surface& surface);

private:
    struct Point {
        Vector3 place; // as the camera sees it: x right, y up, z forward
        Vector2 uv;
    };
    Vector3 Seen(const Vector3& world) const { return turn * (world - lens.position); }
    Rasterizer::Corner Project(const Point& point) const;
    Color Lit(const Color& color, const Vector3& normal) const;
    void AddTriangle(const Point& a, const Point& b, const Point& c, const Surface& surface, Color color);

    Rasterizer& rasterizer;
    Lens lens;
    Lighting lighting;
    glm::mat3 turn;            // world to camera
    Vector3 up, towardsLight;  // as the camera sees them
    float focus;               // pixels of a unit at distance 1
    Vector2 middle;            // of the view, in pixels from the upper left corner
    std::vector<Vector3> seen; // vertices of the mesh at hand
};

} // namespace Engine
