#pragma once

#include <functional>
#include <optional>
#include <string>

#include "engine/core/Ref.h"
#include "engine/scene/Object.h"
#include "foundation/util/Json.h"

namespace Client::SDK {

// What the channels' sign-ins have in common.
class SignIn {
public:
    // Below the root, over all of it. None, and a line in the log, when there is no such layout.
    static Engine::Ref<Engine::Object> AddPanel(const std::string& path,
                                                const Engine::Ref<Engine::Object>& root);
    // The same with one button to begin, which hides the panel first.
    static Engine::Ref<Engine::Object>
    AddPanel(const std::string& path, const Engine::Ref<Engine::Object>& root, std::function<void()> begin);

    // What a kit has answered; none for a text that isn't JSON. It holds secrets and is never logged.
    static std::optional<Json> Read(const std::string& answer);

    // The player is who somebody vouches for, or who the device is, and chooses a server next.
    static void Finish(const std::string& domain, std::optional<Json> authentication);
    static void FinishWithDevice();
    static void ShowServers();

    static void Restart(); // the way back to the first screen
};

} // namespace Client::SDK
