#pragma once

#include <cstdint>
#include <functional>

#include "engine/tween/Tweens.h"
#include "engine/ui/Text.h"
#include "ui/hall/fly/TokenAwardController.h"
#include "ui/hall/fly/TokenFlyAnim.h"

namespace Client::UI::MainScene {

// One flight of icons with its "+12". It is used again for later flights.
class TokenAnimController : public Engine::Component {
public:
    void SetTokenAnimTarget(const Engine::Ref<Engine::Object>& target, std::int32_t count,
                            TokenAwardController::AwardType type, std::function<void()> landed);

private:
    void ShowNumber(std::int32_t count);

    Engine::Ref<Engine::Text> awardNumTxt;
    Engine::Ref<TokenFlyAnim> flyAnim;
    Engine::TweenHandle number; // the wait until the number is shown
};

} // namespace Client::UI::MainScene
