#pragma once

#include <functional>
#include <vector>

#include "engine/draw/EdgeSmoother.h"
#include "engine/draw/Rasterizer.h"
#include "engine/draw/Texture.h"
#include "engine/draw/View.h"
#include "engine/scene/World.h"

namespace Engine {

class Camera;
class Light;
class Renderer;

// How much work a picture may take.
struct RenderSettings {
    bool smoothEdges = true;
    bool smoothTextures = true;
};

// What a world's cameras have in common: what there is to see, the light, and the settings of the picture.
class RenderWorld : public WorldPart {
public:
    explicit RenderWorld(World&) {}

    Color ambientSky = Lighting().sky, ambientEquator = Lighting().equator, ambientGround = Lighting().ground;
    RenderSettings settings;
    int skippedDetail = 0;  // so many of the finest levels of detail are left out
    bool drawsTrees = true; // and grass: what lies on these layers
    bool blur = false;      // over every camera's picture

    // A pass changes the picture of a camera after it was drawn, those with smaller numbers first. Returns
    // the number to remove it by.
    using Pass = std::function<void(Camera& camera, Texture& picture)>;
    int AddPass(int point, Pass draw);
    void RemovePass(int id);

    // The running ones, in the order of their start.
    const std::vector<Camera*>& Cameras() const { return cameras; }
    const std::vector<Light*>& Lights() const { return lights; }

    // Those with a texture of their own draw into that, the others onto the screen.
    void DrawCameras(Texture& screen);
    void DrawCamera(Camera& camera, Texture& picture);

private:
    friend class Camera;
    friend class Light;
    friend class Renderer;
    struct PassEntry {
        int point, id;
        Pass draw;
    };
    Lighting CurrentLighting() const;
    void DrawThrough(const Camera& camera, const Lens& lens, Texture& picture, bool clears);

    std::vector<Renderer*> renderers;
    std::vector<Camera*> cameras;
    std::vector<Light*> lights;
    std::vector<PassEntry> passes;
    int lastPass = 0;
    Rasterizer rasterizer;
    EdgeSmoother smoother;
};

} // namespace Engine
