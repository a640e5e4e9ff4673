#include "battle/channel/VLObject.h"

#include <unordered_map>

#include "battle/NotYet.h"
#include "engine/scene/Object.h"
#include "session/player/PlayerData.h"

namespace {
std::unordered_map<std::uint32_t, Engine::Ref<VLObject>> registered;
}

Engine::Ref<VLObject> VLObject::Find(std::uint32_t id) {
    const auto found = registered.find(id);
    return found == registered.end() ? nullptr : found->second;
}

bool VLObject::isMine() const { return mOwner == PlayerData::OwnId(); }

void VLObject::Register() {
    if (id) registered[id] = this;
}

void VLObject::Unregister() { registered.erase(id); }

void VLObject::Send(std::uint8_t, Target, const std::vector<Value>&) { NotYet("VLObject.Send"); }

void VLObject::DestroySelf() { GetObject()->Destroy(); }
