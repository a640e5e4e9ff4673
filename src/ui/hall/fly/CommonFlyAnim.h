#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "ui/hall/fly/FlyAnim.h"

namespace Client::UI::MainScene {

// Any icon on its way to a counter. When it is hidden before it arrives, the callback doesn't run.
class CommonFlyAnim : public FlyAnim {
public:
    void SetAnim(const Engine::Ref<Engine::Object>& origin, const Engine::Ref<Engine::Object>& target,
                 const Ptr<Engine::Sprite>& icon, std::int32_t count, const std::string& soundName,
                 std::function<void()> arrives);

protected:
    void OnDisable() override;
    void OnArrive() override;
};

} // namespace Client::UI::MainScene
