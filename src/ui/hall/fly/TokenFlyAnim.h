#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "ui/hall/fly/FlyAnim.h"

namespace Client::UI::MainScene {

// Medals, star medals or cups on their way to the hall's counters.
class TokenFlyAnim : public FlyAnim {
public:
    // The type is a TokenAwardController::AwardType. Both actions run once, also when the flight is hidden
    // before its end.
    void SetTokenAnim(const Engine::Ref<Engine::Object>& target, std::int32_t count, std::int32_t type,
                      std::function<void()> leaves, std::function<void()> arrives);

protected:
    void OnDisable() override;
    void OnLeave() override;
    void OnArrive() override { GetObject()->SetActive(false); }

private:
    std::int32_t tokenType = -1;
    std::vector<Ptr<Engine::Sprite>> tokenArr; // by type
};

} // namespace Client::UI::MainScene
