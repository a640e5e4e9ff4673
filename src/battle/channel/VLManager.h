#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "battle/channel/GameClient.h"
#include "battle/channel/IChannelListener.h"
#include "engine/core/Ref.h"
#include "engine/scene/Component.h"
#include "engine/scene/StageOrders.h"

// Holds the one battle channel of the program and pumps it every frame. Stays for the whole run.
class VLManager : public Engine::Component {
public:
    static GameClient* client() { return mInstance ? &mInstance->mClient : nullptr; }
    static bool isConnected() { return mInstance && mInstance->mClient.isConnected(); }
    static bool isTryingToConnect() { return mInstance && mInstance->mClient.isTryingToConnect(); }
    static bool isJoiningChannel() { return mInstance && mInstance->mClient.isJoining(); }
    static bool isHosting() { return !mInstance || mInstance->mClient.isHosting(); }
    static std::int32_t ping() { return mInstance ? mInstance->mClient.ping() : 0; } // ms

    // As whom the client's own player says. What comes of it the listeners hear.
    static void Connect(const Volley::ChannelLine::EndPoint& remote);
    static void JoinChannel(std::int32_t channel, const std::string& level, const std::string& password,
                            std::int64_t lastJoinAt);
    static void noDelay(bool on);

    static void Disconnect();
    static void StopUDP() {} // everything goes over TCP

    // For as long as it lives. Must be a component.
    static void Listen(const Engine::Ref<IChannelListener>& listener);

protected:
    void OnCreate() override;
    void OnFrame() override { mClient.ProcessPackets(); }
    void OnDestroy() override;
    int StageOrder() const override { return Engine::StageOrders::kChannel; }

private:
    void Tell(const char* what, const std::function<void(IChannelListener&)>& tell);

    static Engine::Ref<VLManager> mInstance;
    GameClient mClient;
    std::vector<Engine::Ref<IChannelListener>> listeners;
};
