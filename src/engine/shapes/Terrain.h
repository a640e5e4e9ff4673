#pragma once

#include "engine/core/Ptr.h"
#include "engine/draw/Material.h"
#include "engine/scene/Component.h"
#include "engine/shapes/Landscape.h"

namespace Engine {

// Makes a landscape below its object when that is created: the ground, to be seen and to be driven on, on the
// object's layer; and what stands on it, on the layers of its templates.
class Terrain : public Component {
protected:
    void OnCreate() override;

private:
    Ptr<Landscape> landscape;
    Ptr<Material> material;
};

} // namespace Engine
