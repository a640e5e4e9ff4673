#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "battle/channel/ServerList.h"
#include "engine/scene/Component.h"

// Where a list of servers can be had, and which are known. Nothing here asks for the list.
class VLLobbyClient : public Engine::Component {
public:
    static inline Volley::ServerList knownServers;
    static inline std::string errorString;
    static inline bool isActive = false;
    static inline std::function<void()> onChange;

    std::string remoteAddress;
    std::int32_t remotePort = 5129;

protected:
    void OnDisable() override {
        errorString.clear();
        knownServers.Clear();
    }
};
