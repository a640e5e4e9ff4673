#pragma once

#include <cstdint>
#include <filesystem>

#include "localworld/battle/BattleServer.h"
#include "localworld/web/Accounts.h"
#include "localworld/web/Resources.h"
#include "localworld/web/WebService.h"
#include "localworld/world/World.h"

namespace LocalWorld {

struct Ports {
    std::uint16_t web = 0;
    std::uint16_t game = 0;
};

// All that a client needs, on free ports unless others are given. The game tables have to be loaded.
class Services {
public:
    // With a folder to keep them in, players and accounts outlast the services.
    Services(const Ptr<const Protocol>& protocol, std::filesystem::path resources, Ports ports = {},
             const std::filesystem::path& kept = {});
    ~Services() { web.Stop(); } // stopped first, since its handlers use the others

    // Only for services that have a process or a sandbox for themselves: both use its singletons.
    void TakeOverRules(); // makes the handlers of skills and buffs the server's
    void Tick();          // the world, the battles and the timers; at least every 50 ms

    World world;
    BattleServer battles;
    WebService web;

private:
    Resources resources;
    Accounts accounts;
};

} // namespace LocalWorld
