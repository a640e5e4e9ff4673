#pragma once

#include <cstdint>
#include <vector>

#include "engine/core/Ref.h"
#include "engine/core/Value.h"
#include "engine/scene/Component.h"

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

    std::uint32_t uid() const { return id; }
    void uid(std::uint32_t value) { id = value & 0xffffff; }
    std::int64_t ownerID() const { return mOwner; }
    void ownerID(std::int64_t value) { mOwner = value; }
    bool isMine() const; // this client simulates it

    void Register();
    void Unregister();

    // Runs the call on the other clients' copies of this object. The arguments' exact types count.
    void Send(std::uint8_t call, Target target, const std::vector<Value>& arguments);

    void DestroySelf();

    bool rebuildMethodList = true;

protected:
    void OnDestroy() override { Unregister(); }

private:
    std::uint32_t id = 0;
    std::int64_t mOwner = -1;
};
