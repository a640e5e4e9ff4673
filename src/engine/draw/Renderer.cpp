/*
 * Keeps a component listed in its world's RenderWorld while it is enabled, merges colour,
 * overrides and material into one surface, and decides which cameras get to see it. The level of
 * detail is looked up late, at the first visibility check that passes the layer mask, and
 * remembered until the component is enabled again.
 */
#include "engine/draw/Renderer.h"

#include <algorithm>

#include "engine/draw/Camera.h"
#include "engine/draw/LodGroup.h"
#include "engine/draw/RenderWorld.h"

namespace Engine {

Material& Renderer::OwnMaterial() {
    if (!ownsMaterial) {
        material = material ? MakePtr<Material>(*material) : MakePtr<Material>();
        ownsMaterial = true;
    }
    return *material;
}

// An override hides the material's value of the same name, but different names multiply: a red of
// 0.5 in color, an overriding _Color of 0.5 and a material _TintColor of 0.5 give 0.125.
View::Surface Renderer::Surface() const {
    const auto pick = [&](std::string_view name) -> const MaterialValues* {
        if (overrides.Has(name)) return &overrides;
        return material && material->Has(name) ? material.Get() : nullptr;
    };
    View::Surface surface{color};
    for (const std::string_view name : {"_Color", "_TeamColor", "_TintColor"})
        if (const MaterialValues* const values = pick(name)) {
            const Color part = values->GetColor(name);
            surface.color = {surface.color.r * part.r, surface.color.g * part.g, surface.color.b * part.b,
                             surface.color.a * part.a};
        }
    if (const MaterialValues* const values = pick("_Alpha")) surface.color.a *= values->GetFloat("_Alpha", 1);
    // The first of these names that yields a texture wins; one that is set but holds none lets the
    // next be tried.
    for (const std::string_view name : {"_CMap", "_Tex01", "_MainTex"}) {
        const MaterialValues* const values = surface.texture ? nullptr : pick(name);
        if (values) surface.texture = values->GetTexture(name);
    }
    if (const MaterialValues* const values = pick("_Decal_Tile_Value"))
        surface.tiling = values->GetVector("_Decal_Tile_Value", surface.tiling);
    surface.lit = !material || material->lit;
    surface.glow = std::clamp(glow, 0.0f, 1.0f);
    return surface;
}

void Renderer::OnEnable() {
    GetWorld().Part<RenderWorld>().renderers.push_back(this);
    detailKnown = false;
}

void Renderer::OnDisable() { std::erase(GetWorld().Part<RenderWorld>().renderers, this); }

// Called when the renderer is first drawn: by then the levels are in place, in whatever order the model was
// put together.
void Renderer::FindDetail() {
    detailKnown = true;
    detailLevel = -1;
    detail = GetObject()->GetInParents<LodGroup>();
    if (!detail) return;
    const auto holdsThis = [&](const Ref<Object>& level) { return level && GetObject()->IsChildOf(*level); };
    const auto level = std::ranges::find_if(detail->levels, holdsThis);
    if (level != detail->levels.end()) detailLevel = static_cast<int>(level - detail->levels.begin());
}

bool Renderer::IsShownTo(const Camera& camera) {
    if (!(camera.layerMask >> GetObject()->Layer() & 1)) return false;
    if (!detailKnown) FindDetail();
    // With a group above but no level that holds this object, detailLevel stays -1 and the
    // renderer is shown whatever level the camera gets.
    return !detail || detailLevel < 0 || detail->LevelFor(camera) == detailLevel;
}

} // namespace Engine
