#pragma once

#include "engine/core/Math.h"
#include "engine/draw/Material.h"
#include "engine/draw/View.h"
#include "engine/scene/Component.h"

namespace Engine {

class Camera;
class LodGroup;

// Base of everything that cameras see. It is drawn by the cameras whose mask holds the layer of its object.
class Renderer : public Component {
public:
    Ptr<Material> material;   // shared with whoever else has it; none is white
    MaterialValues overrides; // of this renderer alone, before those of the material
    Color color;              // multiplies the material's
    float glow = 0;           // 0 covers what lies behind it, 1 only adds its light to that
    bool dynamicOcclusion = true;

    // A copy for this renderer alone, made at the first call.
    Material& OwnMaterial();

    virtual void Draw(View& view) = 0;

protected:
    // The look that colour, overrides and material give together.
    View::Surface Surface() const;
    void OnEnable() override;
    void OnDisable() override;

private:
    friend class RenderWorld;
    bool IsShownTo(const Camera& camera);
    void FindDetail();

    Ref<LodGroup> detail;
    int detailLevel = -1;
    bool detailKnown = false;
    bool ownsMaterial = false;
};

} // namespace Engine
