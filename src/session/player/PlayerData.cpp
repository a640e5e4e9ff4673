#include "session/player/PlayerData.h"

#include <memory>

namespace {

std::unique_ptr<PlayerData>& Current() {
    static std::unique_ptr<PlayerData> current;
    return current;
}

} // namespace

PlayerData& PlayerData::Instance() {
    if (!Current()) Current() = std::make_unique<PlayerData>();
    return *Current();
}

void PlayerData::Clear() { Current() = nullptr; }
