#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <set>
#include <string>

#include "data/records/Enumerations.h"
#include "localworld/battle/BattleLink.h"
#include "rules/BattlePlayer.h"

namespace LocalWorld {

// Who plays somebody in a battle, and how far his client has got.
struct BattleClient {
    // He can be sent what happens; before that he has nothing that it could happen to.
    bool IsThere() const { return link && hasJoined; }

    std::string token;
    std::shared_ptr<BattleLink> link; // none while he is away
    bool isInChannel = false;         // has shown its password too, since he is connected
    bool hasJoined = false;           // since he is connected
    bool isReady = false;             // has all the objects; stays so while he is away
    bool isStarted = false;           // knows of the start
    bool seesPanel = false;           // and of all that begins a little later
    bool isOut = false;               // for good, with a report
    bool simulates = true;            // tanks may be left to him: he is there, or on his way
    std::int64_t knownHandovers = 0;  // of all that there were when he got the objects
    std::set<std::int64_t> knownNpcs;
};

// Somebody in a battle: a player, a robot in a seat, or what the server has added. He stays in it to the end:
// shells of the dead still hit.
struct Fighter {
    std::int64_t Id() const { return player->PlayerId(); }
    std::int32_t Side() const { return player->Alliance; }
    bool IsAlive() const { return !player->Tank->Destroyed; }
    // Whoever destroys it has a kill: no base, and nothing that serves another one.
    bool IsTank() const { return !player->IsSlaveNpc() && !player->IsBuilder(); }
    Pb::PbGameObject& Object() const { return *player->Tank->Object(); }
    std::int64_t Simulator() const { return Object().onwer_id(); } // 0 for nobody
    // Both numbers of his line on the scoreboard; the first one decides who was the best.
    std::int32_t& Merit() const { return player->Statistics[0]; }
    std::int32_t& SecondMerit() const { return player->Statistics[1]; }

    Ptr<BattlePlayer> player;
    Pb::PbBattlePlayer seat;              // as it was assigned, without the token
    std::unique_ptr<BattleClient> client; // none for who is no player
    Ptr<Pb::PbNpcPlayer> npc;             // as it was announced; none in a seat
    std::int64_t handover = 0;            // the number of the one that brought him to his simulator
    std::int32_t kills = 0;
    std::int32_t energy = 0;         // picked up since his last death
    std::int32_t hitBy = 0;          // the WeaponType that hit him last
    int healthNews = 0;              // how often all have yet to hear of his health
    std::set<std::int32_t> ambushes; // his shots, by his number for them, that he fired unseen
    std::map<std::pair<WeaponEventType, std::int32_t>, std::int32_t> deeds; // how often, by WeaponType
};

} // namespace LocalWorld
