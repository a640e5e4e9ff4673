#include "localworld/world/World.h"

#include <random>

#include "data/config/BaseConfigManager.h"
#include "engine/core/Clock.h"
#include "foundation/util/Protobuf.h"
#include "localworld/world/NewPlayer.h"
#include "localworld/world/Topics.h"

namespace LocalWorld {

World::World(Ptr<const Protocol> protocol, std::uint16_t port)
    : random(std::random_device()()),
      service(std::move(protocol), port) {
    service.Run([this] {
        AddLoginCommands(*this);
        service.left = [this](std::int64_t player) { ShowStatus(Of(player), PlayerStatus::Offline); };
    });
}

void World::On(const std::string& command, Reply (*handler)(World&, Player&)) {
    service.commands.On(command, [=, this](Visitor& visitor, const ServicePacket&) {
        return handler(*this, Of(visitor.PlayerId()));
    });
}

Player& World::Of(std::int64_t playerId) {
    const auto [place, isNew] = players.try_emplace(playerId);
    if (isNew) MakeNewPlayer(*this, place->second, playerId);
    return place->second;
}

Player* World::Find(std::int64_t playerId) {
    const auto found = players.find(playerId);
    return found == players.end() ? nullptr : &found->second;
}

void World::ShowStatus(Player& player, PlayerStatus status) {
    player.Info().set_status(static_cast<std::int32_t>(status));
    const auto changed = MakePtr<Pb::Binaries>();
    changed->add_items(Protobuf::Serialize(player.Info()));
    for (const std::int64_t friendId : player.friends.friends())
        Push(friendId, "Player.PlayerStateChanged", changed);
}

std::int64_t World::Now() { return Engine::Clock::Current().UtcMilliseconds(); }

} // namespace LocalWorld
