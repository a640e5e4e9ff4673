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

// The client of a player in a battle, and how far it has got.
struct BattleClient {
    // He can be sent what happens. Until he has joined, he has no objects that it could happen to.
    bool IsThere() const { return link && hasJoined; }

    std::string token;
    std::shared_ptr<BattleLink> link; // none while he is away
    bool isInChannel = false;         // has shown the channel's password on this connection
    bool hasJoined = false;           // on this connection
    bool isReady = false;             // has all the objects; stays so while he is away
    bool isStarted = false;           // knows of the start
    bool seesPanel = false;           // the mode's panel listens, which it does a little after the start
    bool isOut = false;               // has left for good, and has his report
    bool simulates = true;            // tanks may be left to him: he is there, or on his way
    std::int64_t knownHandovers = 0;  // how many there had been when he got the objects
    std::set<std::int64_t> knownNpcs;
};

// Somebody in a battle: a player, a robot in a seat, or what the server has added. He stays in it to the end:
// shells of the dead still hit.
struct Fighter {
    std::int64_t Id() const { return player->PlayerId(); }
    std::int32_t Side() const { return player->Alliance; }
    bool IsAlive() const { return !player->Tank->Destroyed; }
    // Destroying it counts as a kill. Bases and summons don't count.
    bool IsTank() const { return !player->IsSlaveNpc() && !player->IsBuilder(); }
    Pb::PbGameObject& Object() const { return *player->Tank->Object(); }
    std::int64_t Simulator() const { return Object().onwer_id(); } // 0 for nobody
    // Both numbers of his line on the scoreboard; the first one decides who was the best.
    std::int32_t& Merit() const { return player->Statistics[0]; }
    std::int32_t& SecondMerit() const { return player->Statistics[1]; }

    Ptr<BattlePlayer> player;
    Pb::PbBattlePlayer seat;              // as it was assigned, without the token
    std::unique_ptr<BattleClient> client; // none when no person plays him
    Ptr<Pb::PbNpcPlayer> npc;             // as it was announced; none in a seat
    std::int64_t handover = 0;            // the number of the handover to his present simulator
    std::int32_t kills = 0;
    std::int32_t energy = 0;         // picked up since his last death
    std::int32_t hitBy = 0;          // the WeaponType that hit him last
    int healthNews = 0;              // how many more times all are told his health
    std::set<std::int32_t> ambushes; // the shots that he fired unseen, by his client's numbers
    std::map<std::pair<WeaponEventType, std::int32_t>, std::int32_t> deeds; // times or damage, by WeaponType
};

} // namespace LocalWorld
