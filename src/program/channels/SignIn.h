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
    // Adds a panel that covers the whole root object. None, and a line in the log, without such a layout.
    static Engine::Ref<Engine::Object> AddPanel(const std::string& path,
                                                const Engine::Ref<Engine::Object>& root);
    // The same for a panel with one button, which hides the panel and then calls "begin".
    static Engine::Ref<Engine::Object>
    AddPanel(const std::string& path, const Engine::Ref<Engine::Object>& root, std::function<void()> begin);

    // What a kit has answered; none for a text that isn't JSON. It holds secrets and is never logged.
    static std::optional<Json> Read(const std::string& answer);

    // End the sign-in: the domain vouches for the player, or the device identifies him. The servers follow.
    static void Finish(const std::string& domain, std::optional<Json> authentication);
    static void FinishWithDevice();
    static void ShowServers();

    static void Restart(); // the way back to the first screen
};

} // namespace Client::SDK
