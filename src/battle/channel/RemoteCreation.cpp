/*
 * Makes objects either at once or by way of the server, so that every client builds its own copy.
 * The Create overloads pack their arguments into a list of values with the number of a creation
 * call, and CreateEx finds the template. Without a connection Make runs that call directly; with
 * one, SendCreate only writes a request, and nothing is built until OnCreateObject reads a
 * creation packet and passes it to the same Make. The table of creation calls therefore has to
 * hold the same numbers on all clients.
 */
#include <algorithm>
#include <utility>

#include "battle/channel/VLManager.h"
#include "battle/channel/VLObject.h"
#include "battle/channel/ValueFormat.h"
#include "engine/core/EngineLog.h"
#include "engine/physics/Body.h"

// What VLManager does to make and destroy objects on all clients at once.

using namespace Engine;
using Volley::Packet;

namespace {

// An index on the wire has 16 bits, and this value is taken from its range, so the list of objects
// can use 0 to 65534.
constexpr std::uint16_t kByPath = 0xffff; // in place of an index

Ref<Object> MakeAt(const Ptr<Template>& original, const Vector3& position, const Quaternion& rotation) {
    return Instantiate(original, position, rotation);
}

Ref<Object> MakeMoving(const Ptr<Template>& original, const Vector3& position, const Quaternion& rotation,
                       const Vector3& velocity, const Vector3& angularVelocity) {
    const Ref<Object> made = Instantiate(original, position, rotation);
    // A template without a Body is still made, and its velocities are dropped. A null result is
    // passed on for Make to report.
    const Ref<Body> body = made ? made->Get<Body>() : nullptr;
    if (body) {
        body->SetVelocity(velocity);
        body->SetAngularVelocity(angularVelocity);
    }
    return made;
}

std::vector<CreationCall>& CreationCalls() {
    // Built on first use, so calls can be added even while other static objects are still being
    // set up.
    static std::vector<CreationCall> calls{Creation<&MakeAt>(1), Creation<&MakeMoving>(2)};
    return calls;
}

} // namespace

std::int64_t VLManager::mObjectOwner = -1;

// The same function is added once, however often it is registered. Numbers aren't compared, and
// Make takes the first match, so a new call needs a number other than 1, 2 and those already
// added.
void VLManager::AddRCCs(std::span<const CreationCall> calls) {
    std::vector<CreationCall>& known = CreationCalls();
    for (const CreationCall& call : calls)
        if (std::ranges::none_of(known, [&](const CreationCall& each) { return each.run == call.run; }))
            known.push_back(call);
}

void VLManager::Create(const Ptr<Template>& original, const Vector3& position, const Quaternion& rotation,
                       bool persistent) {
    CreateEx(1, persistent, original, {position, rotation});
}

void VLManager::Create(const std::string& path, const Vector3& position, const Quaternion& rotation,
                       bool persistent) {
    CreateEx(1, persistent, path, {position, rotation});
}

void VLManager::Create(const Ptr<Template>& original, const Vector3& position, const Quaternion& rotation,
                       const Vector3& velocity, const Vector3& angularVelocity, bool persistent) {
    // The values stand in the order of MakeMoving's parameters after the template.
    CreateEx(2, persistent, original, {position, rotation, velocity, angularVelocity});
}

void VLManager::Create(const std::string& path, const Vector3& position, const Quaternion& rotation,
                       const Vector3& velocity, const Vector3& angularVelocity, bool persistent) {
    CreateEx(2, persistent, path, {position, rotation, velocity, angularVelocity});
}

void VLManager::CreateEx(std::uint8_t call, bool persistent, const Ptr<Template>& original,
                         const std::vector<Value>& arguments) {
    if (!original) return;
    if (!isConnected()) {
        Make(original, call, arguments);
        return;
    }
    const auto& known = mInstance->objects;
    // A template that isn't in the list gives the list's size: with three entries that is 3, which
    // fails the test below just as an index from 65535 on does.
    const auto index = static_cast<std::size_t>(std::ranges::find(known, original) - known.begin());
    if (index < std::min<std::size_t>(known.size(), kByPath))
        SendCreate(static_cast<std::uint16_t>(index), "", *original, call, persistent, arguments);
    else
        EngineLog::Error("\"{0}\" has not been added to VLManager's list of objects, so it cannot be "
                         "instantiated. Add it there, or create it by its path.",
                         original->Name());
}

void VLManager::CreateEx(std::uint8_t call, bool persistent, const std::string& path,
                         const std::vector<Value>& arguments) {
    // BeginSend drops packets during a join, so the request would be lost without a word.
    if (isJoiningChannel())
        return EngineLog::Warning("Trying to create an object while switching scenes. Call will be ignored.");
    const Ptr<Template> original = Template::Load(path);
    if (!original) return EngineLog::Error("Unable to load {0}", path);
    if (isConnected())
        SendCreate(kByPath, path, *original, call, persistent, arguments);
    else
        Make(original, call, arguments);
}

void VLManager::SendCreate(std::uint16_t index, const std::string& path, const Template& original,
                           std::uint8_t call, bool persistent, const std::vector<Value>& arguments) {
    BinaryWriter& writer = mInstance->mClient.BeginSend(Packet::RequestCreate);
    writer.Write<std::uint16_t>(index);
    // For a template without a VLObject, persistent makes no difference: the kind is 0 either way.
    const int kind = !original.HasComponent(typeid(VLObject)) ? 0 : persistent ? 1 : 2;
    writer.Write<std::uint8_t>(static_cast<std::uint8_t>(kind));
    // OnCreateObject reads the path, the call and the values in this order, and expects a path
    // only behind kByPath.
    if (index == kByPath) writer.WriteString(path);
    writer.Write<std::uint8_t>(call);
    Volley::WriteValues(writer, arguments);
    mInstance->mClient.EndSend();
}

Ref<Object> VLManager::Make(const Ptr<Template>& original, std::uint8_t call,
                            const std::vector<Value>& arguments) {
    if (call == 0) return Instantiate(original);
    const auto& known = CreationCalls();
    const auto found = std::ranges::find(known, call, &CreationCall::id);
    // The template goes in front as the first parameter: for call 1, position and rotation become
    // the three values that MakeAt takes.
    std::vector<Value> all{original};
    all.insert(all.end(), arguments.begin(), arguments.end());
    Ref<Object> made;
    if (found == known.end())
        EngineLog::Error("[Volley] Failed to call RCC #{0}: register it with VLManager::AddRCCs", call);
    else if (!found->run(all, made))
        EngineLog::Error("[Volley] Failed to call RCC #{0}: the arguments don't fit", call);
    else if (!made)
        EngineLog::Error("[Volley] Instantiating \"{0}\" via RCC #{1} returned null.", original->Name(),
                         call);
    return made;
}

void VLManager::OnCreateObject(std::int64_t creator, std::uint16_t index, std::uint32_t id,
                               BinaryReader& reader) {
    const std::string path(index == kByPath ? reader.ReadString() : "");
    const std::uint8_t call = reader.Read<std::uint8_t>();
    std::vector<Value> arguments;
    if (call) Volley::ReadValues(reader, arguments);
    // Checked before anything is looked up or made, so a packet that is cut off creates nothing.
    if (reader.Failed()) return;
    if (index != kByPath && index >= objects.size())
        return EngineLog::Error("Attempting to create an invalid object. Index: {0}", index);
    const Ptr<Template> original = index == kByPath ? Template::Load(path) : objects[index];
    if (!original) return EngineLog::Error("Unable to load {0}", path);

    // Holds the creator's id while the object is made and registered, and puts back -1 on every
    // way out of the function.
    struct Owner {
        explicit Owner(std::int64_t id) { mObjectOwner = id; }
        ~Owner() { mObjectOwner = -1; }
    } const owner(creator);
    const Ref<Object> made = Make(original, call, arguments);
    const Ref<VLObject> shared = made ? made->Get<VLObject>() : nullptr;
    if (!shared) return;
    // The id is changed between the two calls, so that the object is registered under the id from
    // the packet, which is the same for all clients.
    shared->Unregister();
    shared->uid(id);
    shared->Register();
}

void VLManager::Destroy(const Ref<Object>& object) {
    if (!object) return;
    if (const Ref<VLObject> shared = object->Get<VLObject>())
        shared->DestroySelf();
    else
        object->Destroy();
}
