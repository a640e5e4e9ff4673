#pragma once

#include <cstdint>
#include <string>

#include "engine/core/Ptr.h"
#include "engine/draw/Sprite.h"

// The build's ids and keys at the vendors' services, for the platform's code. Some variants have none.
class GameVersionController {
public:
    static constexpr std::int32_t gameVersionType = 1; // the variant of this build

    static std::string GetChannelId(std::int32_t variant = gameVersionType);
    static std::string GetJpush(std::int32_t variant = gameVersionType);
    static std::string GetGeTuiPushAppId(std::int32_t variant = gameVersionType);
    static std::string GetGeTuiPushAppKey(std::int32_t variant = gameVersionType);
    static std::string GetGeTuiPushAppSecret(std::int32_t variant = gameVersionType);
    static std::string GetReYunTrackAppKey();
    static Ptr<Engine::Sprite> GetShareCodeImg();
};

// Hooks of the platform that this build leaves empty.
class HapticFeedback {
public:
    static void Generate(std::int32_t /*type*/) {}
};
class KeyChain {};
