#pragma once

#include <cstdint>

#include "engine/scene/Component.h"

namespace Client::UI {

// The small stage that panels show a tank on. There is none where no panel needs it.
class TankMiNiStage : public Engine::Component {
public:
    static Engine::Ref<TankMiNiStage> Instance;

    void ShowTankMiNi(bool visible);
    void CreateTank(std::int32_t tankId, std::int32_t level);
    void SetTankDecoration(std::int32_t decorationId); // 0 for the tank's own
    void SetPlaneTransformAngle(float dragged);        // to the right, as a finger did
};

} // namespace Client::UI
