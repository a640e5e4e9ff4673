#pragma once

#include <cstdint>
#include <span>
#include <string_view>
#include <vector>

#include "battle/channel/Player.h"
#include "battle/channel/RemoteCall.h"
#include "engine/core/Ref.h"
#include "engine/core/Value.h"
#include "engine/scene/Component.h"
#include "rules/packets/BinaryReader.h"
#include "rules/packets/BinaryWriter.h"

// Who receives a remote call.
enum class Target : std::int32_t {
    All = 0,
    AllSaved = 1,
    Others = 2,
    OthersSaved = 3,
    Host = 4,
    Broadcast = 5
};

// Gives an object the id under which all clients of a battle know it, and the player who simulates it.
class VLObject : public Engine::Component {
public:
    static Engine::Ref<VLObject> Find(std::uint32_t id); // none for an id that isn't registered

    static void ClearAll(); // no id is registered any more

    // Packs an object's id and a call's number into one.
    static constexpr std::uint32_t GetUID(std::uint32_t object, std::uint8_t call) {
        return object << 8 | call;
    }
    static constexpr void DecodeUID(std::uint32_t uid, std::uint32_t& object, std::uint8_t& call) {
        object = uid >> 8;
        call = static_cast<std::uint8_t>(uid & 0xff);
    }

    // 24 bits. An object inside another has the id and the owner of the outermost.
    std::uint32_t uid() const { return Root().id; }
    void uid(std::uint32_t value) { Root().id = value & 0xffffff; }
    std::int64_t ownerID() const { return Root().mOwner; }
    void ownerID(std::int64_t value) { Root().mOwner = value; }
    bool isMine() const; // this client simulates it

    void Register();
    void Unregister();

    // Runs the call on the other clients' copies of this object. The arguments' exact types count. Lost while
    // the channel is down.
    void Send(std::uint8_t call, Target target, const std::vector<Value>& arguments) {
        SendRFC(call, "", target, true, arguments);
    }
    void Send(std::string_view method, Target target, const std::vector<Value>& arguments) {
        SendRFC(0, method, target, true, arguments);
    }
    // The same, to one client.
    void Send(std::uint8_t call, const Volley::Player& player, const std::vector<Value>& arguments) {
        SendRFC(call, "", player, arguments);
    }
    void Send(std::string_view method, const Volley::Player& player, const std::vector<Value>& arguments) {
        SendRFC(0, method, player, arguments);
    }
    // The same, but a call for all runs here at once and not by way of the server.
    void SendQuickly(std::uint8_t call, Target target, const std::vector<Value>& arguments) {
        SendRFC(call, "", target, false, arguments);
    }
    void SendQuickly(std::string_view method, Target target, const std::vector<Value>& arguments) {
        SendRFC(0, method, target, false, arguments);
    }
    // Has the server forget the saved calls of this kind.
    void Remove(std::uint8_t call) { RemoveSaved(call, ""); }
    void Remove(std::string_view method) { RemoveSaved(0, method); }
    // Runs the call here, on the first component of the object that has it. False without one or on failure.
    bool Execute(std::uint8_t call, std::span<const Value> arguments);
    bool Execute(std::string_view method, std::span<const Value> arguments);
    // Runs the call here on the object with this id, if there is one.
    static void FindAndExecute(std::uint32_t id, std::uint8_t call, std::span<const Value> arguments);
    static void FindAndExecute(std::uint32_t id, std::string_view method, std::span<const Value> arguments);
    // Runs a call that another client has sent.
    static void OnForwardedPacket(BinaryReader& reader);

    // Destroys the object on all clients. While there is a connection the server says when, but it takes 5
    // seconds at most.
    void DestroySelf();

    bool rebuildMethodList = true; // components came or went
    bool NeedFindParent = true;    // without an id of its own it belongs to the object around it

protected:
    void OnCreate() override;
    void OnStart() override;
    void OnDestroy() override { Unregister(); }

private:
    struct CachedFunc {
        const RemoteCall* call;
        Engine::Ref<VLBehaviour> component;
    };

    const VLObject& Root() const { return mParent ? mParent->Root() : *this; }
    VLObject& Root() { return mParent ? mParent->Root() : *this; }
    // Calls by name when the number is 0.
    void SendRFC(std::uint8_t call, std::string_view method, Target target, bool reliable,
                 const std::vector<Value>& arguments);
    void SendRFC(std::uint8_t call, std::string_view method, const Volley::Player& player,
                 const std::vector<Value>& arguments);
    void RemoveSaved(std::uint8_t call, std::string_view method);
    void WriteKey(BinaryWriter& writer, std::uint8_t call, std::string_view method) const;
    void ExecuteHere(std::uint8_t call, std::string_view method, std::span<const Value> arguments);
    template <class Matches>
    bool ExecuteFirst(const Matches& matches, std::span<const Value> arguments);
    void RebuildMethodList();

    std::uint32_t id = 0;
    std::int64_t mOwner = -1; // -1: whoever hosts the channel
    Engine::Ref<VLObject> mParent;
    std::vector<CachedFunc> mRFCs;
    bool mIsRegistered = false;
    bool hasBeenDestroyed = false;
};
