#pragma once

#include <cstdint>
#include <vector>

#include "engine/core/Math.h"
#include "engine/draw/Fingerprint.h"
#include "engine/draw/Lens.h"
#include "engine/draw/Rect.h"
#include "engine/draw/Texture.h"
#include "engine/scene/Component.h"
#include "engine/scene/World.h"

namespace Engine {

struct Ray {
    Vector3 origin{0}, direction{kForward};
};

// Looks along its object's forward axis. Cameras are drawn onto the screen by their depth, the largest last,
// each followed by its stack.
class Camera : public Component {
public:
    // What fills the picture before the camera draws; Nothing keeps what is there.
    enum class Clear { Sky, Color, Nothing };

    float fieldOfView = 60; // vertical, in degrees
    float leastAspect = 0;  // width / height; a narrower picture sees as wide as one of this shape
    bool orthographic = false;
    float orthographicSize = 5; // half the height that it sees if orthographic
    float nearClip = 0.3f, farClip = 1000;
    float depth = 0;
    std::uint32_t layerMask = ~0u;
    Rect viewport{0, 0, 1, 1}; // shares of the screen
    Clear clear = Clear::Sky;
    Color background{0, 0, 0, 1};
    bool overlay = false; // drawn only in the stacks of others
    std::vector<Ref<Camera>> stack;
    Ptr<Texture> target; // drawn into instead of the screen; layouts name a PictureTarget

    // The running camera whose object has the tag "MainCamera", or none.
    static Ref<Camera> Main(const World& world = World::Current());

    float Aspect() const; // width / height of its viewport
    // Screen points are pixels from the lower left corner; z is the depth along the view, negative behind it.
    Vector3 WorldToScreen(const Vector3& point) const { return GetLens().ToScreen(point); }
    Vector3 ScreenToWorld(const Vector3& point) const { return GetLens().ToWorld(point); }
    Vector2 WayTo(const Vector3& point) const { return GetLens().WayTo(point); } // beyond 1 out of sight
    Ray ScreenRay(const Vector2& point) const;
    // Whether any part of the sphere may be in the picture, even if something hides it there.
    bool Sees(const Vector3& center, float radius) const;

    // Draws into the texture now, with stack and passes, whatever its own target is.
    void Render(Texture& picture);

    Lens GetLens() const;

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    friend class RenderWorld;
    Lens LensFor(const Vector2& pixels) const; // for a picture of this size

    Fingerprint drawn; // of what it last drew into its target, and of the target after that
};

} // namespace Engine
