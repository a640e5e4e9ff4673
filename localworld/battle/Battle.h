#pragma once

#include <cstdint>
#include <memory>
#include <string_view>

#include "localworld/battle/BattleField.h"
#include "localworld/battle/Drops.h"
#include "localworld/battle/Fight.h"
#include "rules/packets/PbSyncDatas.h"

namespace LocalWorld {

// One battle from the assignment to the reports. The clients drive, aim and find hits. Each tank is simulated
// by one of them, and only what that one says about it counts.
class Battle {
public:
    // Throws std::invalid_argument for a battle or a tank that the tables don't know.
    Battle(World& world, const BattleNumbers& numbers, const Match& match);

    std::int64_t Id() const { return field.channel.battle_instance_id(); }
    // Every player has left the battle for good.
    bool IsDone() const { return phase == Phase::Done; }
    void Tick();
    // To be called when Tick has thrown. A battle that fails too often ends, and everybody gets his report.
    void Stumble();

    // --- for observers

    BattleField& Field() { return field; }
    std::string Situation() const { return mode->Situation(); } // the mode's own message
    Pb::PbItemObjects LyingDrops() const { return drops.Lying(); }
    std::vector<std::int64_t> InBaseCircle(const Fighter& base) const { return mode->InBaseCircle(base); }
    bool IsFought() const { return phase == Phase::Running; }

    // --- the players' clients

    Fighter* PlayerOf(std::string_view token); // none for a wrong token, or when he has left for good
    // He has shown his token. If he had another connection, it is closed.
    void Connect(Fighter& player, std::shared_ptr<BattleLink> link);
    void Disconnect(Fighter& player);
    // One packet of a connected client. Throws std::runtime_error when it is cut off or can't be read.
    void OnPacket(Fighter& player, std::string_view packet);

private:
    enum class Phase { Loading, Running, Ending, Done };
    using Packet = BattleField::Packet;
    using Handler = void (Battle::*)(Fighter& player, BinaryReader& reader);
    static Handler HandlerOf(Packet code); // none for packets that need no handling

    // --- the course
    bool IsComplete() const; // somebody is ready, and there is nobody left to wait for
    void Start();
    void Begin(); // a moment after the start, when the clients' panels listen
    void TellStart(const Fighter& player);
    void CatchUp(const Fighter& player); // with a start that he has missed
    void End();
    void Leave(Fighter& player); // with his report
    void ShowPanel(const Fighter& player);
    void ShowState(const Fighter& player, bool withObjects) const;
    Pb::PbPlayerState StateOf(const Fighter& fighter) const;
    Pb::PbGameObjects Objects(bool livingOnly) const; // of the seats, without what the server has added

    // --- who simulates what
    bool Simulates(const Fighter& player, const Fighter* fighter) const {
        return fighter && fighter->Simulator() == player.Id();
    }
    bool Simulates(const Fighter& player, std::int64_t id) { return Simulates(player, field.Find(id)); }
    void Simulate(Fighter& fighter, std::int64_t playerId);
    void GiveAway(const Fighter& player); // all that he simulates
    void TakeBack(const Fighter& player); // his own tank, and what nobody simulates
    static Pb::ControlRobot ControlOf(const Fighter& fighter);

    // --- what the clients send (BattlePackets.cpp)
    void OnJoinChannel(Fighter& player, BinaryReader& reader);
    void OnForward(const Fighter& player, std::string_view packet);
    void OnJoined(Fighter& player, BinaryReader& reader);
    void OnReady(Fighter& player, BinaryReader& reader);
    void OnExit(Fighter& player, BinaryReader& reader);
    void OnStates(Fighter& player, BinaryReader& reader);
    void OnInputs(Fighter& player, BinaryReader& reader);
    void OnUnderAttack(Fighter& player, BinaryReader& reader);
    void OnUseSkill(Fighter& player, BinaryReader& reader);
    void OnBuyback(Fighter& player, BinaryReader& reader);
    void OnTankStatus(Fighter& player, BinaryReader& reader);
    void OnPickUp(Fighter& player, BinaryReader& reader);
    void OnCaptureEnter(Fighter& player, BinaryReader& reader);
    void OnCaptureExit(Fighter& player, BinaryReader& reader);
    void OnCircle(const Fighter& player, BinaryReader& reader, bool isInside);
    void OnBaseCircle(Fighter& player, BinaryReader& reader);
    void OnExpression(Fighter& player, BinaryReader& reader);

    BattleField field;
    std::unique_ptr<BattleMode> mode;
    Drops drops;
    Fight fight;
    Phase phase = Phase::Loading;
    PbSyncDatas states; // reused for each packet that is read
    std::int32_t stumbles = 0;
    std::int64_t handovers = 0;
    std::int64_t firstJoinAt = 0;
    std::int64_t closedAt = 0; // when the clients were told of the end
};

} // namespace LocalWorld
