/*
 * Paints the spots of the particle systems under its object as filled squares in the object's own
 * coordinates, faded by the graphic's own alpha.
 */
#include "engine/ui/ParticlePicture.h"

#include <cmath>

#include "engine/draw/Painter.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/scene/Object.h"

namespace Engine {

void ParticlePicture::Paint(Painter& painter) {
    const Object& object = *GetObject();
    // The lower bound keeps the division below from failing at scale 0; at scale 2, a spot of size
    // 10 is painted 5 wide.
    const float unit = std::max(std::abs(object.Scale().x), 1e-6f); // negative when mirrored
    for (const Ref<ParticleSystem>& particles : object.GetAllInChildren<ParticleSystem>())
        for (const auto& [place, size, color, degrees] : particles->Spots()) {
            const Vector2 middle(object.ToLocalPoint(place));
            const float wide = size / unit;
            painter.FillRect({middle.x - wide / 2, middle.y - wide / 2, wide, wide},
                             {color.r, color.g, color.b, color.a * ShownColor().a}, wide / 2);
        }
}

} // namespace Engine
