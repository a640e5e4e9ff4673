#pragma once

namespace Engine {

// How much work the picture of a scene may take. The interface is always painted in full.
struct RenderSettings {
    int mostHeight = 1440; // in pixels; for a higher screen the scene is stretched
    int shadowSize = 2048; // pixels along a side of the shadow map; 0 for no shadows
    bool smoothEdges = true;
};

} // namespace Engine
