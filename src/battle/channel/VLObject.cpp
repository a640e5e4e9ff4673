/*
 * Maps ids to objects and carries remote calls between clients. SendRFC writes a key and the
 * arguments into a packet, or runs the call here when no server is needed. Arriving calls enter
 * through OnForwardedPacket, which finds the object by its id; both ways end in ExecuteFirst,
 * which searches a list of calls gathered from the behaviours when it is next needed. An object
 * that found a parent in OnStart leaves id and calls to its root and isn't registered itself, so
 * an id must be set before OnStart to count.
 */
#include "battle/channel/VLObject.h"

#include <exception>
#include <string>
#include <unordered_map>
#include <utility>

#include "battle/channel/VLBehaviour.h"
#include "battle/channel/VLManager.h"
#include "battle/channel/ValueFormat.h"
#include "engine/core/EngineLog.h"
#include "engine/core/Sandbox.h"
#include "engine/core/Text.h"
#include "engine/scene/Object.h"
#include "session/player/PlayerData.h"

using namespace Engine;

namespace {

// Stands in mOwner for no fixed player. isMine then asks VLManager at each call, so the answer
// follows a change of host.
constexpr std::int64_t kHost = -1;
constexpr float kLongestGoodbye = 5; // s

std::unordered_map<std::uint32_t, Ref<VLObject>>& Registered() {
    static std::unordered_map<std::uint32_t, Ref<VLObject>> registered;
    return Sandbox::Own(registered);
}

// Logs the call, with the types that it takes and those that it got.
void LogFailedCall(const VLObject& object, const VLBehaviour& component, const RemoteCall& call,
                   std::span<const Value> arguments, std::string_view message) {
    std::string expected, received;
    for (const std::type_info* type : call.parameters())
        expected += (expected.empty() ? "" : ", ") + TypeName(*type);
    for (const Value& argument : arguments)
        received +=
            (received.empty() ? "" : ", ") + (argument.IsNone() ? "<null>" : TypeName(argument.Type()));
    std::string text = Format("[Volley] Failed to call VLO #{0} RFC #{1} on {2}: {3}\n", object.uid(),
                              call.id, TypeName(typeid(component)), message);
    // The type lists are added only when they differ; if a fitting call threw, the message alone
    // tells what happened.
    if (expected != received)
        text += Format("  Expected args: {0}\n  Received args: {1}\n", expected, received);
    // The text goes in as an argument because braces in the message would otherwise be read as
    // format places.
    EngineLog::Error("{0}", text);
}

} // namespace

Ref<VLObject> VLObject::Find(std::uint32_t id) {
    const auto& registered = Registered();
    const auto found = registered.find(id);
    return found == registered.end() ? nullptr : found->second;
}

void VLObject::ClearAll() { Registered().clear(); }

bool VLObject::isMine() const {
    return mOwner == kHost ? VLManager::isThisMyObject() : mOwner == PlayerData::OwnId();
}

void VLObject::OnCreate() {
    static std::uint32_t mDummyID = 0; // for objects that no battle server knows
    // Counts from 1, since 0 means no id. With an id of its own the object won't look for a parent
    // in OnStart.
    if (id == 0 && !VLManager::isConnected()) uid(++Sandbox::Own(mDummyID));
}

void VLObject::OnStart() {
    // The search begins at the parent because from here it would find this object itself.
    if (id == 0 && NeedFindParent && GetObject()->Parent())
        mParent = GetObject()->Parent()->GetInParents<VLObject>();
    if (id == 0 && !mParent && VLManager::isConnected())
        EngineLog::Error("Objects that are not instantiated via VLManager.Create must have a non-zero ID.");
    Register();
}

void VLObject::Register() {
    if (mIsRegistered || mParent || id == 0) return;
    // A later object with the same id takes over the entry. The id must not change from here on,
    // since Unregister looks the entry up by it.
    Registered()[id] = this;
    mIsRegistered = true;
}

void VLObject::Unregister() {
    if (!mIsRegistered) return;
    mIsRegistered = false;
    auto& registered = Registered();
    const auto found = registered.find(id);
    // Another object may have registered under the same id. While this one is destroyed, references to it
    // read as none.
    if (found != registered.end() && (!found->second || found->second.Get() == this)) registered.erase(found);
}

void VLObject::SendRFC(std::uint8_t call, std::string_view method, Target target, bool reliable,
                       const std::vector<Value>& arguments) {
    if (hasBeenDestroyed) return;
    GameClient* const client = VLManager::client();
    const bool isConnected = client && client->isConnected();
    const bool isForAll = target == Target::All || target == Target::AllSaved;
    // A call for the host runs here when this client hosts. Without a connection, calls for all
    // and broadcasts run here too, while those for others fall through to the next check and are
    // dropped.
    if (target == Target::Host ? VLManager::isHosting()
                               : (isForAll || target == Target::Broadcast) && !isConnected) {
        ExecuteHere(call, method, arguments);
        return;
    }
    // A broadcast needs only a connection, the other targets a joined channel.
    if (!isConnected || (!client->isInChannel() && target != Target::Broadcast)) return;
    const bool runsHere = isForAll && !reliable;
    // A quick call for all is sent as one for the others, because this client runs it itself: All
    // (0) plus 2 gives Others, AllSaved (1) plus 2 gives OthersSaved. This relies on the
    // forwarding packets standing in the same order as Target.
    const int others = runsHere ? static_cast<int>(Target::Others) - static_cast<int>(Target::All) : 0;
    const int forwarded = static_cast<int>(Volley::Packet::ForwardToAll) + static_cast<int>(target) + others;
    BinaryWriter& writer = client->BeginSend(
        target == Target::Broadcast ? Volley::Packet::Broadcast : static_cast<Volley::Packet>(forwarded));
    WriteKey(writer, call, method);
    Volley::WriteValues(writer, arguments);
    client->EndSend();
    // The packet is finished first, as the call may send packets of its own.
    if (runsHere) ExecuteHere(call, method, arguments);
}

void VLObject::SendRFC(std::uint8_t call, std::string_view method, const Volley::Player& player,
                       const std::vector<Value>& arguments) {
    GameClient* const client = VLManager::client();
    if (hasBeenDestroyed || !client || !client->isInChannel()) return;
    BinaryWriter& writer = client->BeginSend(Volley::Packet::ForwardToPlayer);
    // The receiver's id stands before the key, unlike in the packets of the other SendRFC. There
    // is no running here instead: outside a channel the call is dropped.
    writer.Write<std::int64_t>(player.id);
    WriteKey(writer, call, method);
    Volley::WriteValues(writer, arguments);
    client->EndSend();
}

void VLObject::RemoveSaved(std::uint8_t call, std::string_view method) {
    GameClient* const client = VLManager::client();
    if (!client) return;
    WriteKey(client->BeginSend(Volley::Packet::RequestRemoveRFC), call, method);
    client->EndSend();
}

void VLObject::WriteKey(BinaryWriter& writer, std::uint8_t call, std::string_view method) const {
    // Object 5 with call 3 gives 5 * 256 + 3 = 1283. Call 0 gives 1280, and the name follows to
    // tell which call is meant.
    writer.Write<std::uint32_t>(GetUID(uid(), call));
    if (call == 0) writer.WriteString(method);
}

void VLObject::ExecuteHere(std::uint8_t call, std::string_view method, std::span<const Value> arguments) {
    if (call)
        Execute(call, arguments);
    else
        Execute(method, arguments);
}

void VLObject::OnForwardedPacket(BinaryReader& reader) {
    static std::vector<Value> kept;
    std::vector<Value>& arguments = Sandbox::Own(kept); // reuses its memory
    std::uint32_t id = 0;
    std::uint8_t call = 0;
    DecodeUID(reader.Read<std::uint32_t>(), id, call);
    // Mirrors WriteKey: a name is there only when the number is 0, and reading one otherwise would
    // shift the arguments.
    const std::string_view method = call ? "" : reader.ReadString();
    Volley::ReadValues(reader, arguments);
    // Checked once after all reading, so a packet that ends too early runs nothing.
    if (reader.Failed()) return;
    if (call)
        FindAndExecute(id, call, arguments);
    else
        FindAndExecute(id, method, arguments);
}

void VLObject::FindAndExecute(std::uint32_t id, std::uint8_t call, std::span<const Value> arguments) {
    if (const Ref<VLObject> object = Find(id)) object->Execute(call, arguments);
}

void VLObject::FindAndExecute(std::uint32_t id, std::string_view method, std::span<const Value> arguments) {
    if (const Ref<VLObject> object = Find(id)) object->Execute(method, arguments);
}

bool VLObject::Execute(std::uint8_t call, std::span<const Value> arguments) {
    // The root's list covers the behaviours of nested objects too, so a call reaches them under
    // the one shared id.
    return Root().ExecuteFirst([&](const RemoteCall& each) { return each.id == call; }, arguments);
}

bool VLObject::Execute(std::string_view method, std::span<const Value> arguments) {
    return Root().ExecuteFirst([&](const RemoteCall& each) { return each.name == method; }, arguments);
}

template <class Matches>
bool VLObject::ExecuteFirst(const Matches& matches, std::span<const Value> arguments) {
    if (rebuildMethodList) RebuildMethodList();
    for (const CachedFunc& each : mRFCs) {
        // A component that has been destroyed since the list was built is passed over, and a later
        // one with the same call gets its turn.
        if (!matches(*each.call) || !each.component) continue;
        const CachedFunc found = each; // the call may have the list rebuilt
        try {
            if (found.call->run(*found.component, arguments)) return true;
            LogFailedCall(*this, *found.component, *found.call, arguments, "the arguments don't fit");
        } catch (const std::exception& error) {
            // The call may have destroyed its own component before it threw; then there is nothing
            // left to name in the log.
            if (found.component) LogFailedCall(*this, *found.component, *found.call, arguments, error.what());
        }
        // The first living match decides. Even after a failure no other component is tried.
        return false;
    }
    return false;
}

void VLObject::RebuildMethodList() {
    // Cleared before gathering, so that a request made meanwhile isn't lost.
    rebuildMethodList = false;
    mRFCs.clear();
    // The list keeps pointers to the calls, so what RemoteCalls returns must refer to storage that
    // outlives the list, such as a static array.
    for (const Ref<VLBehaviour>& component : GetObject()->GetAllInChildren<VLBehaviour>(true))
        for (const RemoteCall& call : component->RemoteCalls())
            mRFCs.push_back({&call, component});
}

void VLObject::DestroySelf() {
    // A second call does nothing, and from here on SendRFC drops what this object sends.
    if (std::exchange(hasBeenDestroyed, true)) return;
    if (!VLManager::isConnected()) return GetObject()->Destroy();
    GameClient& client = *VLManager::client();
    client.BeginSend(Volley::Packet::RequestDestroy).Write<std::uint32_t>(uid());
    client.EndSend();
    // Takes effect only if the server's word, which reaches the object through VLManager's
    // onDestroy, hasn't come by then.
    CallLater("DestroySelf", kLongestGoodbye, [this] { GetObject()->Destroy(); });
}
