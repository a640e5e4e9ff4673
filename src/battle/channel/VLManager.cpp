/*
 * Spreads what happens on the one channel to the rest of the program. OnCreate hooks into the
 * client's callbacks; while packets are processed each frame, these either go through Tell to the
 * listeners or act directly on objects and scenes. The static functions here pass requests to the
 * client of the one instance and do nothing while there is no manager.
 */
#include "battle/channel/VLManager.h"

#include "battle/channel/VLObject.h"
#include "engine/scene/KeepFirst.h"
#include "engine/scene/Object.h"
#include "engine/scene/World.h"

using Volley::Player;

Engine::Ref<VLManager> VLManager::mInstance;
std::function<void(const Player& player)> VLManager::onPlayerSync;

void VLManager::OnCreate() {
    KeepFirst(mInstance, *this);
    // The callbacks may capture this because the client is a member and goes with the manager.
    mClient.onConnect = [this](bool result, const std::string& message) {
        Tell("OnNetworkConnect", [&](IChannelListener& each) { each.OnNetworkConnect(result, message); });
    };
    mClient.onError = [this](const std::string& message) {
        Tell("OnNetworkError", [&](IChannelListener& each) { each.OnNetworkError(message); });
    };
    mClient.onDisconnect = [this] {
        Tell("OnNetworkDisconnect", [](IChannelListener& each) { each.OnNetworkDisconnect(); });
    };
    mClient.onJoinChannel = [this](bool success, const std::string& message) {
        Tell("OnNetworkJoinChannel",
             [&](IChannelListener& each) { each.OnNetworkJoinChannel(success, message); });
    };
    mClient.onLeftChannel = [this] {
        Tell("OnNetworkLeaveChannel", [](IChannelListener& each) { each.OnNetworkLeaveChannel(); });
    };
    mClient.onPlayerJoined = [this](const Ptr<Player>& player) {
        Tell("OnNetworkPlayerJoin", [&](IChannelListener& each) { each.OnNetworkPlayerJoin(*player); });
    };
    mClient.onPlayerLeft = [this](const Ptr<Player>& player) {
        Tell("OnNetworkPlayerLeave", [&](IChannelListener& each) { each.OnNetworkPlayerLeave(*player); });
    };
    mClient.onRenamePlayer = [this](const Ptr<Player>& player, const std::string& before) {
        Tell("OnNetworkPlayerRenamed",
             [&](IChannelListener& each) { each.OnNetworkPlayerRenamed(*player, before); });
    };
    mClient.onForwardedPacket = VLObject::OnForwardedPacket;
    mClient.onPlayerSync = [](const Ptr<Player>& player) {
        // Looked up when data comes, so the handler may be set or replaced after OnCreate.
        if (onPlayerSync) onPlayerSync(*player);
    };
    mClient.onLoadLevel = [this](const std::string& level) { LoadLevel(level); };
    mClient.onCreate = [this](std::int64_t creator, std::uint16_t index, std::uint32_t id,
                              BinaryReader& reader) { OnCreateObject(creator, index, id, reader); };
    mClient.onDestroy = [](std::uint32_t id) {
        // Destroys directly and not by DestroySelf, which would send the server another request.
        // An id that is no longer registered is ignored.
        if (const auto object = VLObject::Find(id)) object->GetObject()->Destroy();
    };
}

void VLManager::OnDestroy() { mClient.Disconnect(); }

void VLManager::Listen(const Engine::Ref<IChannelListener>& listener) {
    if (!mInstance) return;
    // Listeners that are gone are cleared out only here; until then Tell passes over them. One
    // that is added twice hears events twice.
    std::erase(mInstance->listeners, nullptr);
    mInstance->listeners.push_back(listener);
}

void VLManager::Tell(const char* what, const std::function<void(IChannelListener&)>& tell) {
    const auto known = listeners; // a listener may add others
    for (const Engine::Ref<IChannelListener>& each : known) {
        // Anything that isn't a component is never told, and one that isn't running misses the
        // event for good, as nothing is stored for later.
        const auto component = each.As<Component>();
        if (component && component->IsRunning()) Engine::World::Guard(*component, what, [&] { tell(*each); });
    }
}

void VLManager::LoadLevel(const std::string& level) {
    // An empty name leaves the present scenes as they are.
    if (!level.empty()) GetWorld().GetScenes().Load(level);
}

void VLManager::Connect(const GameClient::EndPoint& external,
                        const std::optional<GameClient::EndPoint>& internal) {
    if (mInstance) mInstance->mClient.Connect(external, internal);
}

void VLManager::JoinChannel(std::int32_t channel, const std::string& level, const std::string& password,
                            std::int64_t lastJoinAt) {
    // isConnected() implies an instance, so the first branch needs no check of its own. Without a
    // connection the channel, the password and lastJoinAt go unused.
    if (isConnected())
        mInstance->mClient.JoinChannel(channel, level, password, lastJoinAt);
    else if (mInstance)
        mInstance->LoadLevel(level);
}

void VLManager::noDelay(bool on) {
    if (mInstance) mInstance->mClient.noDelay(on);
}

void VLManager::Disconnect() {
    if (mInstance) mInstance->mClient.Disconnect();
}
