#pragma once

#include <cstdint>
#include <functional>

#include "engine/scene/Object.h"

namespace Client::UI::MainScene {

// The bar of the blue chest, in which the tokens' flights end. One a scene, made at its first use.
class TokenAwardController : public Engine::Component {
public:
    enum class AwardType : std::int32_t { None = -1, DoubleToken, WinToken, Cups };

    static Engine::Ref<TokenAwardController> CreateCupsAward();
    static void SetCupsAwardBackFunc(const std::function<void()>& callback); // for a tap on the chest
    static void HideCupsAward();
    static void SetClickActive(bool blocked); // a blocker over the whole screen

    // Times in milliseconds. The callbacks run once.
    static void PlayTokenFlyAnim(const Engine::Vector3& origin, std::int32_t count, std::int32_t showTime,
                                 bool hideAfterwards, std::int32_t hideTime,
                                 const std::function<void()>& callback = nullptr);
    static void PlayStarTokenFlyAnim(const Engine::Vector3& origin, const Engine::Ref<Engine::Object>& target,
                                     std::int32_t count, AwardType type,
                                     const std::function<void()>& callback = nullptr);
};

} // namespace Client::UI::MainScene
