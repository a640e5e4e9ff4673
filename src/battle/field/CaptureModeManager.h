#pragma once

#include <cstdint>

#include "battle/NotYet.h"
#include "engine/scene/Component.h"

namespace Client::Battle {

// The circles that sides can take.
class CaptureModeManager : public Engine::Component {
public:
    inline static Engine::Ref<CaptureModeManager> Instance;

    // The owner of a circle has earned points there.
    void SetCaptureProcess(std::int32_t /*number*/, std::int32_t /*points*/) {
        NotYet("CaptureModeManager.SetCaptureProcess");
    }
};

} // namespace Client::Battle

using Client::Battle::CaptureModeManager;
