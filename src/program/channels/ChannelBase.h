#pragma once

#include <cstdint>
#include <string>

#include "engine/core/Ref.h"
#include "engine/scene/Component.h"
#include "engine/scene/Object.h"

namespace Client::SDK {

// What differs between the publishers of the game: how players sign in and out, leave, share and are
// reported. What a channel doesn't override does nothing.
class ChannelBase : public Engine::Component {
public:
    virtual void Init() {}
    virtual void Login() {}
    virtual void Exit() {}
    virtual void LogoutAccount() {}
    virtual void showShare(std::int32_t /*shareType*/) {}
    virtual void SetInfo(const std::string& /*tag*/) {}
    // Adds the panel below the root object of the loading screen.
    virtual void ShowLoginPanel(const Engine::Ref<Engine::Object>& /*root*/) {}
    virtual std::string GetChannelCode() = 0;
};

} // namespace Client::SDK
