#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "engine/core/Ptr.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Object.h"
#include "ui/hall/fly/CommonFlyAnim.h"

namespace Client::UI::MainScene {

// Icons that fly to where the player's goods are counted.
class CommonFlyManager {
public:
    static CommonFlyManager& Instance();

    // A burst of icons at the origin, which then fly to the target. Calls back once, when the first arrives;
    // not at all when the origin is hidden before that.
    void SetAnimFinialTarget(const Engine::Ref<Engine::Object>& origin,
                             const Engine::Ref<Engine::Object>& target, const Ptr<Engine::Sprite>& icon,
                             std::int32_t count, const std::string& soundName = {},
                             const std::function<void()>& callback = nullptr);
    void ClearList() { flyAnimList.clear(); } // forgets the flights that it keeps for later use

private:
    Engine::Ref<CommonFlyAnim> TakeIdle(const Engine::Ref<Engine::Object>& origin);

    std::vector<Engine::Ref<CommonFlyAnim>> flyAnimList;
};

} // namespace Client::UI::MainScene
