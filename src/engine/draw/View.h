#pragma once

#include <optional>
#include <span>
#include <vector>

#include "engine/core/Math.h"
#include "engine/draw/Fingerprint.h"
#include "engine/draw/Lens.h"
#include "engine/draw/Lighting.h"
#include "engine/draw/Mesh.h"
#include "engine/draw/Texture.h"

namespace Engine {

class Object;
class Renderer;

// Collects what the renderers of a world show to one camera; the Gpu draws it. All is given in world space.
class View {
public:
    struct Surface {
        Color color; // with an alpha below 1, as with a transparent texture, what lies behind shines through
        Ptr<Texture> texture;
        Vector4 tiling{1, 1, 0, 0}; // repeats (x, y) and shifts (z, w) the texture of a mesh
        float glow = 0;
        bool lit = true, bothSides = false, castsShadow = true; // meshes only
        bool onGround = false; // a picture that is drawn before all else that is transparent
    };
    // A dot, or a point of a line.
    struct Spot {
        Vector3 place;
        float size;
        Color color;
        float degrees = 0; // that a dot is turned by
    };

    View(const Lens& lens, const Lighting& lighting);

    std::optional<Color> background; // fills its part of the picture first
    bool showsSky = false;

    const Lens& GetLens() const { return lens; }
    const Lighting& GetLighting() const { return lighting; }
    // How the sun sees the area that has shadows.
    const Lens& SunLens() const { return sun; }

    // The renderer answers with the calls below.
    void Take(Renderer& renderer);
    void AddMesh(const Ptr<Mesh>& mesh, const Object& place, const Surface& surface);
    // A band that faces the camera and is at least a pixel wide; soft ones fade towards their edges.
    void AddLine(std::span<const Spot> points, float glow, bool soft = false);
    // Squares that face the camera. Without a picture they are soft round spots.
    void AddDots(std::vector<Spot> dots, const Ptr<Texture>& picture, float glow);
    // A flat picture whose corners go clockwise from the lower left one.
    void AddPicture(const Vector3 (&corners)[4], const Surface& surface);

    struct Model {
        Ptr<Mesh> mesh;
        glm::mat4 toWorld;
        Surface surface;
        Color outline;  // transparent for none
        float distance; // from the camera to its far side
        bool seen, inSunsView;
    };
    struct Corner {
        Vector3 place; // as the camera sees it: x right, y up, z forward
        Vector2 uv;
        Vector4 color; // premultiplied
    };
    // Triangles of one renderer that take no light and hide nothing from what is drawn after them.
    struct Patch {
        Ptr<Texture> texture;
        int first, count; // of the corners
        float distance;   // from the camera to the renderer's object
    };
    const std::vector<Model>& Models() const { return models; }
    const std::vector<Patch>& Patches() const { return patches; }
    const std::vector<Corner>& Corners() const { return corners; }

    Fingerprint Look() const;

private:
    Vector3 Seen(const Vector3& world) const { return turn * (world - lens.position); }
    void AddQuad(const Corner (&quad)[4], const Ptr<Texture>& texture, bool onGround = false);

    Lens lens, sun;
    Lighting lighting;
    glm::mat3 turn; // world to camera
    std::vector<Model> models;
    std::vector<Patch> patches;
    std::vector<Corner> corners;
    float distance = 0; // of the renderer at hand
};

} // namespace Engine
