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
    ~Services() { web.Stop(); } // before what its handlers use

    // For whoever has a process or a sandbox for the services alone: both use its singletons.
    void TakeOverRules(); // of battles: the handlers of skills and buffs become the server's
    void Tick();          // the world, the battles and the timers; at least every 50 ms

    World world;
    BattleServer battles;
    WebService web;

private:
    Resources resources;
    Accounts accounts;
};

} // namespace LocalWorld
