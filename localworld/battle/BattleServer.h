#pragma once

#include <cstdint>
#include <list>
#include <memory>
#include <optional>
#include <string_view>

#include "localworld/battle/Battle.h"
#include "localworld/battle/Matching.h"
#include "localworld/net/Door.h"

namespace LocalWorld {

// Makes battles for the players who queue, and lets their clients in. It lives on the thread of the game
// service, whose players and tables it uses; other threads get there through GameService::Run.
class BattleServer {
public:
    // On a free port, which the assignments name.
    explicit BattleServer(World& world);
    ~BattleServer();
    BattleServer(const BattleServer&) = delete;
    BattleServer& operator=(const BattleServer&) = delete;

    // Does what the clock has made due, at least every 50 ms.
    void Tick();
    // From any thread: to cut one player's connection, or by default every one, and to refuse new ones.
    void Cut(std::int64_t player = 0);          // both sides notice it
    void CutUnnoticed(std::int64_t player = 0); // it stays open, but nothing gets through any more
    void Refuse(bool refuse);
    // The battle in which the player has a seat, or none. Only on the thread of the game service.
    Battle* BattleOf(std::int64_t playerId);

    BattleNumbers numbers; // a change counts at once, also in running battles

private:
    // A connection. Battle and player are none until it has shown a good token.
    struct Guest {
        std::shared_ptr<BattleLink> link;
        Battle* battle = nullptr;
        Fighter* player = nullptr;
        std::int64_t heardAt = 0; // the value of `awake` at its last packet

        bool IsOf(std::int64_t id) const { return id == 0 || (player && player->Id() == id); }
    };

    void Welcome(std::shared_ptr<Door::Socket> socket);
    void Begin(const Match& match);
    std::list<Guest>::iterator PlaceOf(const BattleLink& link);
    void OnPacket(BattleLink& link, std::string_view packet);
    void OnClosed(BattleLink& link);
    // A client that hangs would otherwise keep the tanks that it simulates.
    void CloseSilent();
    // False when the client isn't let in.
    bool Identify(Guest& guest, std::string_view packet);

    World& world;
    Matching matching;
    std::list<Battle> battles;
    std::list<Guest> guests; // in the order in which they came
    std::int64_t lastTick = 0;
    std::int64_t awake = 0; // ms that this has run, without the sleep of the machine
    std::optional<Door> door;
};

} // namespace LocalWorld
