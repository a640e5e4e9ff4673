#pragma once

#include "engine/core/Math.h"
#include "engine/draw/Lighting.h"
#include "engine/scene/Component.h"

namespace Engine {

// The air of a map: what cameras see behind everything, the haze, and the light in the shade. The first
// running one counts. Without one the sky is blue and clear, and the light in the shade is the RenderWorld's.
class Sky : public Component {
public:
    Color zenith = Lighting().zenith, horizon = Lighting().horizon;
    // Distances from the camera: where things begin to fade into the horizon's colour, and where they are
    // gone.
    float hazeStart = 40, hazeEnd = 600;
    // The light in the shade, on what faces up, sideways and down.
    Color ambientSky = Lighting().sky, ambientEquator = Lighting().equator, ambientGround = Lighting().ground;

protected:
    void OnEnable() override;
    void OnDisable() override;
};

} // namespace Engine
