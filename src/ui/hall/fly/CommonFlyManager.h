#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "engine/core/Ptr.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Object.h"

namespace Client::UI::MainScene {

// Icons that fly to where the player's goods are counted.
class CommonFlyManager {
public:
    static CommonFlyManager& Instance();

    // A burst of icons at the origin, which then fly to the target. Calls back once, when the first arrives.
    void SetAnimFinialTarget(const Engine::Ref<Engine::Object>& origin,
                             const Engine::Ref<Engine::Object>& target, const Ptr<Engine::Sprite>& icon,
                             std::int32_t count, const std::string& soundName = {},
                             const std::function<void()>& callback = nullptr);
    void ClearList(); // forgets its pool
};

} // namespace Client::UI::MainScene
