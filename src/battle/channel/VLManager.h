#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "battle/channel/CreationCall.h"
#include "battle/channel/GameClient.h"
#include "battle/channel/IChannelListener.h"
#include "engine/core/Math.h"
#include "engine/core/Ptr.h"
#include "engine/core/Ref.h"
#include "engine/core/Value.h"
#include "engine/scene/Component.h"
#include "engine/scene/StageOrders.h"
#include "engine/templates/Template.h"

// Holds the one battle channel of the program and pumps it every frame. Stays for the whole run. How objects
// come to all clients stands in RemoteCreation.cpp.
class VLManager : public Engine::Component {
public:
    static GameClient* client() { return mInstance ? &mInstance->mClient : nullptr; }
    static bool isConnected() { return mInstance && mInstance->mClient.isConnected(); }
    static bool isTryingToConnect() { return mInstance && mInstance->mClient.isTryingToConnect(); }
    static bool isJoiningChannel() { return mInstance && mInstance->mClient.isJoining(); }
    static bool isHosting() { return !mInstance || mInstance->mClient.isHosting(); }
    static bool isInChannel() { return mInstance && mInstance->mClient.isInChannel(); }
    static std::int32_t channelID() { return mInstance ? mInstance->mClient.channelID() : 0; }
    static std::int32_t ping() { return mInstance ? mInstance->mClient.ping() : 0; } // ms
    static std::int64_t serverTime() { return mInstance ? mInstance->mClient.serverTime() : Volley::Now(); }
    static Volley::Player* player() { return mInstance ? &mInstance->mClient.mTcp : nullptr; } // the client's

    // A packet is written between these two calls; see GameClient. They need the manager.
    static BinaryWriter& BeginSend(Volley::Packet type) { return mInstance->mClient.BeginSend(type); }
    static void EndSend() { mInstance->mClient.EndSend(); }

    // Connects as the client's own player. The listeners hear what comes of it.
    static void Connect(const GameClient::EndPoint& external,
                        const std::optional<GameClient::EndPoint>& internal = std::nullopt);
    // Without a connection only the level is loaded, if any is named.
    static void JoinChannel(std::int32_t channel, const std::string& level, const std::string& password,
                            std::int64_t lastJoinAt);
    static void noDelay(bool on);

    static void Disconnect();
    static void StopUDP() {} // everything goes over TCP

    static std::int64_t playerID() { return mInstance ? mInstance->mClient.mTcp.id : 0; }
    static std::int64_t hostID() { return mInstance ? mInstance->mClient.hostID() : 0; }
    // The owner of objects without one: the host or, while an object is being made, whoever has it made.
    static std::int64_t objectOwnerID() { return mObjectOwner == -1 ? hostID() : mObjectOwner; }
    static bool isThisMyObject() { return objectOwnerID() == playerID(); }

    // Makes an object on every client of the channel; without a connection, only here. An object that isn't
    // persistent goes when its creator leaves. The template stands in `objects`, or is named by its path.
    static void Create(const Ptr<Engine::Template>& original, const Engine::Vector3& position,
                       const Engine::Quaternion& rotation, bool persistent = true);
    static void Create(const std::string& path, const Engine::Vector3& position,
                       const Engine::Quaternion& rotation, bool persistent = true);
    static void Create(const Ptr<Engine::Template>& original, const Engine::Vector3& position,
                       const Engine::Quaternion& rotation, const Engine::Vector3& velocity,
                       const Engine::Vector3& angularVelocity, bool persistent = true);
    static void Create(const std::string& path, const Engine::Vector3& position,
                       const Engine::Quaternion& rotation, const Engine::Vector3& velocity,
                       const Engine::Vector3& angularVelocity, bool persistent = true);
    // Makes the object by the creation call with this number, which gets the template before the arguments; 0
    // makes the template as it is.
    static void CreateEx(std::uint8_t call, bool persistent, const Ptr<Engine::Template>& original,
                         const std::vector<Value>& arguments);
    static void CreateEx(std::uint8_t call, bool persistent, const std::string& path,
                         const std::vector<Value>& arguments);
    static void Destroy(const Engine::Ref<Engine::Object>& object); // everywhere
    // Of several calls with the same number the first counts. 1 and 2 are taken.
    static void AddRCCs(std::span<const CreationCall> calls);

    std::vector<Ptr<Engine::Template>> objects;                            // the same on all clients
    static std::function<void(const Volley::Player& player)> onPlayerSync; // his data came

    // The listener hears all events for as long as it lives. It must be a component.
    static void Listen(const Engine::Ref<IChannelListener>& listener);

protected:
    void OnCreate() override;
    void OnFrame() override { mClient.ProcessPackets(); }
    void OnDestroy() override;
    int StageOrder() const override { return Engine::StageOrders::kChannel; }

private:
    void LoadLevel(const std::string& level);
    void Tell(const char* what, const std::function<void(IChannelListener&)>& tell);

    static void SendCreate(std::uint16_t index, const std::string& path, const Engine::Template& original,
                           std::uint8_t call, bool persistent, const std::vector<Value>& arguments);
    static Engine::Ref<Engine::Object> Make(const Ptr<Engine::Template>& original, std::uint8_t call,
                                            const std::vector<Value>& arguments);
    void OnCreateObject(std::int64_t creator, std::uint16_t index, std::uint32_t id, BinaryReader& reader);

    static Engine::Ref<VLManager> mInstance;
    static std::int64_t mObjectOwner;
    GameClient mClient;
    std::vector<Engine::Ref<IChannelListener>> listeners;
};
