#pragma once

#include <string>

#include "battle/channel/Player.h"

// A component that hears what becomes of the battle channel, while it is active. See VLManager::Listen.
class IChannelListener {
public:
    virtual ~IChannelListener() = default;

    virtual void OnNetworkConnect(bool /*result*/, const std::string& /*message*/) {}
    virtual void OnNetworkError(const std::string& /*message*/) {}
    virtual void OnNetworkDisconnect() {}
    virtual void OnNetworkJoinChannel(bool /*success*/, const std::string& /*message*/) {}
    virtual void OnNetworkLeaveChannel() {}
    virtual void OnNetworkPlayerJoin(const Volley::Player& /*player*/) {}
    virtual void OnNetworkPlayerLeave(const Volley::Player& /*player*/) {}
    virtual void OnNetworkPlayerRenamed(const Volley::Player& /*player*/, const std::string& /*before*/) {}
};
