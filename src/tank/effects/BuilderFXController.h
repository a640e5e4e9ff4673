#pragma once

#include <cstdint>
#include <vector>

#include "battle/NotYet.h"
#include "engine/scene/Component.h"

namespace Client::Tank {

// What can be seen of a base: its shield and its end.
class BuilderFXController : public Engine::Component {
public:
    void CreateBaseEffect(std::int32_t, bool) { NotYet("BuilderFXController.CreateBaseEffect"); }
    void SetBaseEffectActive(const std::vector<std::int64_t>&) {
        NotYet("BuilderFXController.SetBaseEffectActive");
    }
    void ShowOutline(bool) { NotYet("BuilderFXController.ShowOutline"); }
    void OnBoom() { NotYet("BuilderFXController.OnBoom"); }

    Engine::Ref<Engine::Object> meshRoot;
};

} // namespace Client::Tank

using Client::Tank::BuilderFXController;
