// What the clients of a battle send.

#include <algorithm>
#include <stdexcept>

#include "battle/channel/ValueFormat.h"
#include "localworld/battle/Battle.h"
#include "localworld/battle/HitTrace.h"
#include "localworld/world/World.h"
#include "rules/packets/PbSyncDatas.h"
#include "rules/packets/PbSyncInputs.h"
#include "tank/fire/ShotCalls.h"

namespace LocalWorld {

namespace {

// Throws when the packet was too short for what was read.
void Check(const BinaryReader& reader) {
    if (reader.Failed()) throw std::runtime_error("it is cut off");
}

// Writes the head of a game packet. The writer goes on appending to `bytes`, so the string has to
// outlive it.
BinaryWriter BeginGame(std::string& bytes, BattleField::Packet code) {
    BinaryWriter writer(bytes);
    writer.Write<ChannelPacket>(ChannelPacket::Custom);
    writer.Write<std::uint8_t>(static_cast<std::uint8_t>(code));
    return writer;
}

// A tank's muzzle flash gives it away before the shell strikes. So an ambush is noted when it fires unseen.
void NoteShot(Fighter& fighter, std::uint8_t call, BinaryReader& reader) {
    using namespace Client::Tank::ShotCalls;
    if (call != kProjectile && call != kBallisticMissile && call != kMissile) return;
    std::vector<Value> arguments;
    // OnForward has already read the key, so the reader stands at the arguments of the call.
    Volley::ReadValues(reader, arguments);
    const auto* const number =
        arguments.size() > kNumberPlace ? arguments[kNumberPlace].Find<std::int32_t>() : nullptr;
    // Without a number of the right type there is nothing to note. The call itself has been
    // relayed by then.
    if (!number) return;
    fighter.ambushes.erase(*number); // a client that starts anew counts from the beginning
    if (!fighter.player->IsSpoted) fighter.ambushes.insert(*number);
}

} // namespace

// Passes over players who are out, so that an old token doesn't bring one of them back into the
// battle.
Fighter* Battle::PlayerOf(std::string_view token) {
    const auto found = std::ranges::find_if(field.fighters, [&](const Fighter& fighter) {
        return fighter.client && !fighter.client->isOut && fighter.client->token == token;
    });
    return found == field.fighters.end() ? nullptr : &*found;
}

void Battle::Connect(Fighter& player, std::shared_ptr<BattleLink> link) {
    if (player.client->link) {
        // Close doesn't call OnClosed, so the old connection has to be signed off by hand. This
        // must happen before the new link is stored, because Disconnect clears the link and the
        // flags of the channel.
        player.client->link->Close();
        Disconnect(player);
    }
    player.client->link = std::move(link);
}

void Battle::Disconnect(Fighter& player) {
    // Asked before the next lines clear the link and the flags. Later the answer would no longer
    // tell whether the others had known him as present.
    const bool wasThere = player.client->IsThere();
    player.client->link = nullptr;
    player.client->isInChannel = player.client->hasJoined = false;
    if (wasThere)
        for (const Fighter& other : field.fighters)
            if (other.client && other.client->IsThere())
                other.client->link->Send(Pack(ChannelPacket::ResponsePlayerLeft, player.Id()));
    if (phase != Phase::Ending && !player.client->isOut) GiveAway(player);
}

Battle::Handler Battle::HandlerOf(Packet code) {
    switch (code) {
    case Packet::JoinedChannel: return &Battle::OnJoined;
    case Packet::Ready: return &Battle::OnReady;
    case Packet::Exit: return &Battle::OnExit;
    case Packet::SyncState: return &Battle::OnStates;
    case Packet::SyncInput: return &Battle::OnInputs;
    case Packet::UnderAttack: return &Battle::OnUnderAttack;
    case Packet::UseSkill: return &Battle::OnUseSkill;
    case Packet::Buyback: return &Battle::OnBuyback;
    case Packet::ReportState: return &Battle::OnTankStatus;
    case Packet::PickUpItem: return &Battle::OnPickUp;
    case Packet::CaptureEnter: return &Battle::OnCaptureEnter;
    case Packet::CaptureExit: return &Battle::OnCaptureExit;
    case Packet::EnterExitBuilderEvent: return &Battle::OnBaseCircle;
    case Packet::SendBattleExpression: return &Battle::OnExpression;
    default: return nullptr; // also for answers that need no handling
    }
}

// Works in two layers. Requests of the channel itself are answered here, while a Custom packet
// carries a second code that picks the handler. Exceptions from the handlers reach
// BattleServer::OnPacket, which logs them and keeps the player connected.
void Battle::OnPacket(Fighter& player, std::string_view packet) {
    BinaryReader reader(packet);
    switch (reader.Read<ChannelPacket>()) {
    case ChannelPacket::RequestPing:
        return player.client->link->Send(Pack(ChannelPacket::ResponsePing, ToChannelTime(World::Now())));
    case ChannelPacket::RequestNoDelay: return player.client->link->NoDelay(reader.Read<std::uint8_t>() != 0);
    case ChannelPacket::RequestJoinChannel: return OnJoinChannel(player, reader);
    case ChannelPacket::ForwardToOthers:
        if (player.client->isInChannel) OnForward(player, packet);
        return;
    case ChannelPacket::Custom: break;
    default: return;
    }
    // Game packets count only from joining the channel until the player is out. Pings are answered
    // before this test and so need neither.
    if (!player.client->isInChannel || player.client->isOut) return;
    const Handler handler = HandlerOf(static_cast<Packet>(reader.Read<std::uint8_t>()));
    if (handler) (this->*handler)(player, reader);
}

// --- the way in and out

void Battle::OnJoinChannel(Fighter& player, BinaryReader& reader) {
    const auto id = reader.Read<std::int32_t>();
    const std::string_view password = reader.ReadString();
    Check(reader);
    BattleLink& link = *player.client->link;
    // A wrong id or password gets an answer, but the connection stays open and the client may ask
    // again.
    if (id != field.channel.channel_id() || password != field.channel.password())
        return link.Send(Pack(ChannelPacket::ResponseJoinChannel, false, "no such channel"));

    player.client->isInChannel = true;
    field.world.Of(player.Id()).isAtBattle = true;
    std::int16_t count = 0;
    // The records are gathered apart, because their count stands before them in the packet and is
    // known only after the loop.
    std::string others;
    BinaryWriter writer(others);
    for (const Fighter& other : field.fighters) {
        if (&other == &player || !other.client || !other.client->IsThere()) continue;
        ++count;
        writer.Write<std::int64_t>(other.Id());
        writer.WriteString(other.player->PlayerName());
        // The same loop introduces both sides: the newcomer gets a record of each one present, and
        // each of them hears of the newcomer.
        other.client->link->Send(Pack(ChannelPacket::ResponsePlayerJoined, player.Id(),
                                      player.player->PlayerName(), std::uint8_t{0}));
    }
    link.Send(Pack(ChannelPacket::ResponseJoiningChannel, id, count) + others);
    link.Send(Pack(ChannelPacket::ResponseJoinChannel, true));
}

// Serves the first arrival as well as a return after a lost connection. What the client says about
// an earlier join decides, together with isReady, whether it gets all objects anew or only the
// present state.
void Battle::OnJoined(Fighter& player, BinaryReader& reader) {
    const auto joinedBefore = reader.Read<std::int64_t>();
    Check(reader);
    BattleClient& client = *player.client;
    // 0 means that nobody has come yet, so later arrivals don't move the time.
    if (firstJoinAt == 0) firstJoinAt = BattleField::Now();
    TakeBack(player);
    client.hasJoined = true;
    // Marks the handovers so far as known. OnReady repeats those with a higher number: if the
    // count is 3 here and 5 when he is ready, he is told of the fighters with handover 4 or 5.
    client.knownHandovers = handovers;
    client.knownNpcs.clear();                   // the last ones may have been lost with the connection
    if (joinedBefore == 0 || !client.isReady) { // his client begins anew
        client.isReady = client.isStarted = client.seesPanel = false;
        player.player->Ready(false);
        BattleField::Send(player, Packet::CreateObjects, Objects(false));
    } else {
        // A returning client that had been started gets no new start from CatchUp, and so no
        // delayed ShowPanel either. Its panel has to count as visible here.
        client.seesPanel = client.isStarted;
        if (client.seesPanel) field.ShowNpcs(player);
        ShowState(player, true);
        CatchUp(player);
    }
    // Whoever comes back during the end has missed the notice that the others got.
    if (phase == Phase::Ending) BattleField::Send(player, Packet::EndNotify);
}

void Battle::OnReady(Fighter& player, BinaryReader&) {
    constexpr std::int32_t kPercent = 100;
    BattleClient& client = *player.client;
    client.isReady = true;
    player.player->Ready(true);
    Pb::PlayerReadyStatus status;
    status.set_player_id(player.Id());
    status.set_progress(kPercent);
    field.SendAll(Packet::Ready, status);
    if (!client.simulates) TakeBack(player); // it has begun without him
    // Handovers that he was told of before he had the objects are repeated.
    for (const Fighter& fighter : field.fighters)
        if (fighter.handover > client.knownHandovers)
            BattleField::Send(player, Packet::ControlRobot, ControlOf(fighter));
    client.knownHandovers = handovers;
    CatchUp(player);
}

void Battle::CatchUp(const Fighter& player) {
    // OnJoined and OnReady both call this. It does nothing before the fight runs, nor for a client
    // that is started already, so a return doesn't begin the start over again.
    if (phase != Phase::Running || player.client->isStarted) return;
    TellStart(player);
    // The reference stays valid until the action runs, because the fighters are in a deque that is
    // never shortened, and growing at its end doesn't move them.
    field.After(field.numbers.panelDelay, [this, &player] { ShowPanel(player); });
}

void Battle::OnExit(Fighter& player, BinaryReader&) {
    if (phase != Phase::Ending) BattleField::Send(player, Packet::ExitNotify);
    Leave(player);
}

// --- what the others see

void Battle::OnForward(const Fighter& player, std::string_view packet) {
    BinaryReader reader(packet.substr(sizeof(ChannelPacket)));
    const auto key = reader.Read<std::uint32_t>(); // the object's id, and in the lowest byte the call
    Check(reader);
    // A key of 0x00000507 means object 5 and call 7.
    Fighter* const fighter = field.FindObject(key >> 8);
    // Here and in the other handlers a client may speak only for what it simulates. The lookup may
    // find nobody, and the fighter is used right below, so Simulates has to turn down a null
    // pointer.
    if (!Simulates(player, fighter)) return;
    // The packet goes out unchanged and before NoteShot, so trouble with reading the arguments
    // doesn't keep the call from the others.
    field.Relay(player, packet);
    NoteShot(*fighter, static_cast<std::uint8_t>(key), reader);
}

// Doesn't relay the packet as it came, but builds a new one from the records of objects that this
// client simulates. Records of other objects drop out one by one without spoiling the rest.
void Battle::OnStates(Fighter& player, BinaryReader& reader) {
    std::string packet;
    BinaryWriter writer = BeginGame(packet, Packet::SyncState);
    std::uint8_t count = 0;
    std::string records;
    BinaryWriter recordWriter(records);
    states.Read(reader, [&](const PbSyncData& record) {
        Fighter* const fighter = field.FindObject(record.ObjectId);
        if (!Simulates(player, fighter)) return;
        for (const PbVector4* data : record.SyncData) {
            // The server simulates no movement here: it takes over position and rotation from the
            // records that pass through. Other types of data are relayed without being kept.
            Pb::PbLocation& place = *fighter->Object().mutable_location();
            if (data->Type == PbDataType::Position) data->Vector3.ToPoint(*place.mutable_location());
            if (data->Type == PbDataType::Rotation) data->Vector3.ToPoint(*place.mutable_rotation());
        }
        record.Write(recordWriter);
        ++count;
    });
    if (count == 0) return;
    // Read has filled `states`, so this hands on the verification of the packet that came in. The
    // count follows, and then the records that were gathered apart.
    writer.Write<std::uint16_t>(states.Verification);
    writer.Write<std::uint8_t>(count);
    field.Relay(player, packet + records);
}

void Battle::OnInputs(Fighter& player, BinaryReader& reader) {
    PbSyncInputs known;
    // The same filter as in OnStates, but the inputs are only passed on and change nothing on the
    // server.
    PbSyncInputs().Read(reader, [&](const PbSyncInput& input) {
        if (Simulates(player, field.FindObject(input.id))) known.Inputs.push_back(input);
    });
    if (known.Inputs.empty()) return;
    std::string packet;
    BinaryWriter writer = BeginGame(packet, Packet::SyncInput);
    known.Write(writer);
    field.Relay(player, packet);
}

void Battle::OnExpression(Fighter& player, BinaryReader& reader) {
    const auto request = VolleyPacket::ReceiveProto<Pb::SendBattleExpressionRequest>(reader);
    // Goes to everybody including the sender, unlike Relay.
    if (Simulates(player, request->player_id())) field.SendAll(Packet::SendBattleExpression, *request);
}

// --- what the server decides

void Battle::OnUnderAttack(Fighter& player, BinaryReader& reader) {
    const auto report = VolleyPacket::ReceiveProto<Pb::UnderAttackPacket>(reader);
    // A hit is reported by the client that simulates the victim, not by the one that shot. Other
    // reports of the same hit end here and leave only a line in the trace.
    if (!Simulates(player, report->under_attack_player_id()))
        return HitTrace(field, *report).Nothing("the victim is another client's to simulate");
    fight.OnHit(report);
}

void Battle::OnUseSkill(Fighter& player, BinaryReader& reader) {
    const auto request = VolleyPacket::ReceiveProto<Pb::UseSkillRequest>(reader);
    if (Simulates(player, request->player_id())) fight.UseSkill(player, *request);
}

void Battle::OnBuyback(Fighter& player, BinaryReader&) { fight.BuyBack(player); }

void Battle::OnTankStatus(Fighter& player, BinaryReader& reader) {
    const auto status = VolleyPacket::ReceiveProto<Pb::TankStatusRequest>(reader);
    if (!Simulates(player, status->player_id())) return;
    // Used without a test for null, so Simulates must accept only ids that are in this battle.
    BattlePlayer& tank = *field.Find(status->player_id())->player;
    if (status->t_status() == Pb::MianWeaponLoading) tank.IsMainWeaponLoading = status->value();
    // NoteShot reads this flag to tell whether a shot was fired unseen.
    if (status->t_status() == Pb::Spot) tank.IsSpoted = status->value();
}

void Battle::OnPickUp(Fighter& player, BinaryReader& reader) {
    const auto object = reader.Read<std::uint32_t>();
    Fighter* const fighter = field.Find(reader.Read<std::int64_t>());
    Check(reader);
    // Both values have to be read and checked by now, because this is the first step that changes
    // anything.
    if (Simulates(player, fighter)) drops.PickUp(*fighter, object);
}

void Battle::OnCaptureEnter(Fighter& player, BinaryReader& reader) { OnCircle(player, reader, true); }

void Battle::OnCaptureExit(Fighter& player, BinaryReader& reader) { OnCircle(player, reader, false); }

void Battle::OnCircle(const Fighter& player, BinaryReader& reader, bool isInside) {
    const auto report = VolleyPacket::ReceiveProto<Pb::CapturePacket>(reader);
    Fighter* const fighter = field.Find(report->player_id());
    if (Simulates(player, fighter)) mode->OnCircle(*fighter, report->capture_area_number(), isInside);
}

void Battle::OnBaseCircle(Fighter& player, BinaryReader& reader) {
    const auto report = VolleyPacket::ReceiveProto<Pb::PbEnterExitBuilder>(reader);
    Fighter* const base = field.Find(report->builder_id());
    // The report comes from the client that simulates the base, not from the one whose tank drives
    // in or out. So the mode gets the base as its fighter and finds the rest in the report.
    if (Simulates(player, base)) mode->OnBaseCircle(*base, *report);
}

} // namespace LocalWorld
