#pragma once

#include <functional>
#include <vector>

#include "engine/draw/Lighting.h"
#include "engine/draw/RenderSettings.h"
#include "engine/draw/Texture.h"
#include "engine/scene/World.h"

namespace Engine {

class Camera;
class Light;
class Renderer;
class Sheet;
class Sky;
class View;

// What a world's cameras have in common: what there is to see, the light, and the settings of the picture.
// Whatever draws a camera throws std::runtime_error on a machine without OpenGL ES.
class RenderWorld : public WorldPart {
public:
    explicit RenderWorld(World&) {}

    // The light in the shade while no Sky runs.
    Color ambientSky = Lighting().sky, ambientEquator = Lighting().equator, ambientGround = Lighting().ground;
    RenderSettings settings;
    int skippedDetail = 0;  // so many of the finest levels of detail are left out
    bool drawsTrees = true; // and grass: all that lies on the layers of these names
    bool blur = false;      // over every camera's picture

    // A pass changes the picture of a camera after it was drawn, those with smaller numbers first. While
    // there is one, every picture is fetched from the graphics card and brought back: add it only for as long
    // as it has something to do. Returns the number to remove it by.
    using Pass = std::function<void(Camera& camera, Texture& picture)>;
    int AddPass(int point, Pass draw);
    void RemovePass(int id);

    // The running ones, in the order of their start.
    const std::vector<Camera*>& Cameras() const { return cameras; }
    const std::vector<Light*>& Lights() const { return lights; }

    // Draws the cameras that have a texture of their own, if they see something else than it shows.
    void DrawTargets();
    // Draws all other cameras, for a screen of this size. None when there are none.
    Ptr<Sheet> DrawScreen(int width, int height);
    void DrawCamera(Camera& camera, Texture& picture);

private:
    friend class Camera;
    friend class Light;
    friend class Renderer;
    friend class Sky;
    struct PassEntry {
        int point, id;
        Pass draw;
    };
    struct Shot;
    std::vector<Ref<Camera>> InOrder(bool withTarget) const;
    Lighting LightingFor(const Camera& camera) const;
    View Collect(const Camera& camera, int width, int height) const;
    Shot Shoot(Camera& camera, int width, int height);
    void Draw(const Shot& shot, Sheet& sheet);
    void Draw(const Shot& shot, Texture& picture);

    std::vector<Renderer*> renderers;
    std::vector<Camera*> cameras;
    std::vector<Light*> lights;
    std::vector<Sky*> skies;
    std::vector<PassEntry> passes;
    int lastPass = 0;
};

} // namespace Engine
