#pragma once

#include "engine/ui/Graphic.h"

namespace Engine {

// Shows the particle systems below its object among the widgets. They fly in canvas units when their
// "worldSpace" is off, and along the canvas when they are turned by (-90, 0, 0): then forward is up.
class ParticlePicture : public Graphic {
public:
    ParticlePicture() { SetTouchable(false); }
    void Paint(Painter& painter) override;
};

} // namespace Engine
