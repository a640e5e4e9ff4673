#pragma once

#include <deque>
#include <functional>
#include <map>

#include "data/records/battles/BattlePrototype.h"
#include "data/records/battles/BattleScenePrototype.h"
#include "localworld/battle/BattleNumbers.h"
#include "localworld/battle/ChannelPackets.h"
#include "localworld/battle/Fighter.h"
#include "localworld/battle/Matching.h"
#include "rules/packets/VolleyPacket.h"

namespace LocalWorld {

class World;

// What all parts of a battle share: who fights, the clock, and the way to the clients.
class BattleField {
public:
    using Packet = VolleyPacket::Packet;

    // Throws std::invalid_argument for a tank or a battle that the tables don't know.
    BattleField(World& world, const BattleNumbers& numbers, const Match& match);

    // --- who fights

    Fighter* Find(std::int64_t id); // none when he isn't in this battle
    Fighter* FindObject(std::uint32_t objectId);
    // The fighter who gets the credit: a summon's master, anybody else himself.
    Fighter& MasterOf(Fighter& fighter);
    // Something that the server adds and the clients build. It is alive at once.
    struct Npc {
        std::int32_t robotId = 0;
        std::int32_t level = 0;
        std::int32_t side = 0;
        Pb::PbLocation place;
        Fighter* master = nullptr;
        std::int64_t goneAt = 0; // when the clients hide it; 0 for never
    };
    // None when the tables don't know it.
    Fighter* Add(const Npc& npc);
    // A start of his side, if possible a free one for his type of tank.
    Pb::PbLocation FreeStart(const Fighter& fighter) const;

    // The player who has least to simulate; 0 when nobody is there to do it.
    std::int64_t NextSimulator() const;

    // --- the clients

    template <class... Objects>
    static void Send(const Fighter& to, Packet code, const Objects&... objects) {
        if (to.client && to.client->IsThere()) to.client->link->Send(Pack(code, objects...));
    }
    template <class... Objects>
    void SendAll(Packet code, const Objects&... objects) const {
        const std::string packet = Pack(code, objects...);
        for (const Fighter& fighter : fighters)
            if (fighter.client && fighter.client->IsThere()) fighter.client->link->Send(packet);
    }
    // To the other clients that have the objects by now: the packet is about one of them.
    void Relay(const Fighter& from, std::string_view packet) const;
    void ShowNpcs(const Fighter& player); // those that he doesn't know yet

    // --- the clock: milliseconds since 1970, as the rules count them

    static std::int64_t Now();
    void After(std::int64_t delay, std::function<void()> action);
    void RunDue();

    World& world;
    const BattleNumbers& numbers;
    const Ptr<BattlePrototype> prototype;
    const Ptr<BattleScenePrototype> scene;
    const Pb::ChannelItem channel;
    const std::int32_t roomLevel;
    std::deque<Fighter> fighters; // the seats first; nobody ever leaves
    std::int64_t startAt = 0;     // of the fight; 0 until that is known
    std::int64_t endAt = 0;

private:
    template <class... Objects>
    static std::string Pack(Packet code, const Objects&... objects) {
        std::string bytes;
        BinaryWriter writer(bytes);
        writer.Write<ChannelPacket>(ChannelPacket::Custom);
        VolleyPacket::Send(writer, code, objects...);
        return bytes;
    }
    void AddSeat(const Pb::PbBattlePlayer& seat);
    Fighter& Enter(Fighter fighter, Pb::PbLocation place);

    Ptr<BattlePlayer::Players> everybody = MakePtr<BattlePlayer::Players>();
    std::multimap<std::int64_t, std::function<void()>> agenda;
    std::int64_t lastNpc = -20'000;
};

} // namespace LocalWorld
