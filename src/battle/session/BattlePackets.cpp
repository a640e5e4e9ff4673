// What the battle server says, by code.

#include <algorithm>
#include <array>

#include "battle/session/BattleController.h"
#include "battle/session/BattleManager.h"
#include "battle/session/PacketNumbers.h"
#include "battle/session/Post.h"
#include "data/config/ConfigManager.h"
#include "engine/core/EngineLog.h"
#include "foundation/events/NotificationCenter.h"
#include "session/player/PlayerData.h"
#include "session/service/OnlineManager.h"
#include "ui/battle/tips/BattleTipsManager.h"

namespace Client::Battle {

using Engine::EngineLog;
using Packet = VolleyPacket::Packet;

namespace {

using Handler = void (*)(BattleController& controller, BinaryReader& reader);

// Handlers take the message that the packet carries, or read it themselves.
template <auto Method>
struct Taker;

// The argument's type picks the specialization and gives Message, so the table names only the
// method. Taker has no general body: a method with some other signature doesn't compile.
template <class Message, void (BattleController::*Method)(const Ptr<Message>&)>
struct Taker<Method> {
    static void Take(BattleController& controller, BinaryReader& reader) {
        (controller.*Method)(Bounded(VolleyPacket::ReceiveProto<Message>(reader)));
    }
};

// This one ignores the controller and calls the battle itself, so Instance must be set when such a
// packet comes.
template <class Message, void (BattleManager::*Method)(const Ptr<Message>&)>
struct Taker<Method> {
    static void Take(BattleController&, BinaryReader& reader) {
        ((*BattleManager::Instance).*Method)(Bounded(VolleyPacket::ReceiveProto<Message>(reader)));
    }
};

// The method gets the reader just behind the code byte and has to read the payload itself.
template <void (BattleController::*Method)(BinaryReader&)>
struct Taker<Method> {
    static void Take(BattleController& controller, BinaryReader& reader) { (controller.*Method)(reader); }
};

struct CodeHandler {
    Packet code;
    Handler handler;
};

// Turns the list into a table with the code as its index. It runs while compiling, so a code above
// 255 would be a compile error and not a write past the end. If a code stood there twice, the
// later entry would win.
constexpr auto Handlers() {
    constexpr CodeHandler list[] = {
        {Packet::CreateObjects, Taker<&BattleController::OnCreateObjects>::Take},
        {Packet::Ready, Taker<&BattleController::OnReady>::Take},
        {Packet::Start, Taker<&BattleController::OnGameStart>::Take},
        {Packet::Respawn, Taker<&BattleController::OnRespawn>::Take},
        {Packet::EndNotify, Taker<&BattleController::OnEnd>::Take},
        {Packet::ExitNotify, Taker<&BattleController::OnEnd>::Take},
        {Packet::BattleReportChanged, Taker<&BattleController::OnBattleReport>::Take},
        {Packet::SceneStateNotify, Taker<&BattleController::OnSceneState>::Take},
        {Packet::CaptureNotify, Taker<&BattleController::OnCapture>::Take},
        {Packet::DamagePacketNotify, Taker<&BattleController::OnDamage>::Take},
        {Packet::UseSkill, Taker<&BattleController::OnUseSkill>::Take},
        {Packet::ControlRobot, Taker<&BattleController::OnControlRobot>::Take},
        {Packet::CreateItemObjects, Taker<&BattleController::OnCreateItems>::Take},
        {Packet::DestroyItemObjects, Taker<&BattleController::OnDestroyItems>::Take},
        {Packet::PlayerPointNotify, Taker<&BattleManager::OnPlayerPointChanged>::Take},
        {Packet::PlayerStateChanged, Taker<&BattleManager::OnPlayerStateChanged>::Take},
        {Packet::CreateNpc, Taker<&BattleManager::InitModelData>::Take},
        {Packet::SyncInput, Taker<&BattleController::OnSyncInput>::Take},
        {Packet::SyncState, Taker<&BattleController::OnSyncState>::Take},
        {Packet::EnterExitBuilderReport, Taker<&BattleController::OnBaseSwitch>::Take},
        {Packet::SendBattleExpression, Taker<&BattleController::OnExpression>::Take},
        {Packet::Buyback, Taker<&BattleController::OnBuyback>::Take},
    };
    // Codes without an entry stay null, which OnVolleyCustomPacket takes as a packet to ignore.
    std::array<Handler, 256> byCode{};
    for (const CodeHandler& each : list)
        byCode[static_cast<std::size_t>(each.code)] = each.handler;
    return byCode;
}

// On a slow line the player may press a skill again before he sees that it is released. He isn't told that
// this second press was refused.
bool IsRefusedForItsRelease(std::int32_t error) {
    // Only the error is known here and not the skill that was pressed, so a single skill used
    // within this time and now refused with the same error is enough. Used at 10000, a skill still
    // counts at 11999, but at 12000 the player gets the tip.
    constexpr std::int64_t kJustNow = 2000; // ms
    const BattlePlayer& own = *BattleManager::Instance->Player();
    const std::int64_t now = OnlineManager::ServerNowTimestamp();
    return own.Skills && std::ranges::any_of(own.Skills->SkillById, [&](const auto& each) {
               const Skill& skill = *each.second;
               return now - skill.LastUsedAt < kJustNow &&
                      skill.CanUse(now, own.Anger, own.RespawnAt) == error;
           });
}

} // namespace

void BattleController::OnVolleyCustomPacket(BinaryReader& reader) {
    static constexpr auto kHandlers = Handlers();
    // A byte can't exceed 255, so each value is a valid index and needs no check.
    if (const Handler handler = kHandlers[reader.Read<std::uint8_t>()]) handler(*this, reader);
}

void BattleController::OnSyncState(BinaryReader& reader) { BattleManager::Instance->SyncRemoteData(reader); }

void BattleController::OnSyncInput(BinaryReader& reader) {
    BattleManager::Instance->SyncRemoteInputData(reader);
}

void BattleController::OnCreateObjects(const Ptr<Pb::PbGameObjects>& objects) {
    const Engine::Ref<BattleManager> battle = BattleManager::Instance;
    if (!objects->objects().empty()) reconnectCount = 0;
    std::uint32_t mask = 0;
    bool isAnyReady = false;
    for (const Pb::PbGameObject& object : objects->objects()) {
        const Ptr<BattlePlayer> player = battle->GetPlayerData(object.player_id());
        if (!player) continue;
        // The record is kept at once, while the object itself is left to the routine below.
        // BuildMissingTanks uses the record at the end for tanks that don't stand yet.
        player->Tank->Object(MakePtr<Pb::PbGameObject>(object));
        // The modulo binds before the shift and keeps it below 32 places. Objects with the bits 0,
        // 1 and 3 give 1 + 2 + 8 = 11.
        mask |= 1u << object.verify_bit() % 32;
        // Readiness is only switched on here: a record that isn't ready leaves an earlier OnReady
        // in force.
        if (!object.ready()) continue;
        player->Ready(true);
        isAnyReady = true;
    }
    if (isAnyReady) Post("FlushPlayerReady");
    creating = StartRoutine(CreateAllGameObjects(objects, false));
    // The cast keeps the low 16 bits, so only the places 0 to 15 of the mask count.
    battle->Verification = static_cast<std::uint16_t>(mask);
    EngineLog::Normal("[TANK] CreateObjects Verification:{0}", battle->Verification);
}

void BattleController::OnReady(const Ptr<Pb::PlayerReadyStatus>& status) {
    const Engine::Ref<BattleManager> battle = BattleManager::Instance;
    const Ptr<BattlePlayer> player = battle->GetPlayerData(status->player_id());
    if (!player) return;
    player->Ready(true);
    Post("FlushPlayerReady");
    if (status->player_id() == PlayerData::OwnId()) {
        battle->HasReady = true;
        CancelCalls("SendReady");
        EngineLog::Normal("[Tank] received ready!! {0}", OnlineManager::ServerNowTimestamp());
    }
    // Everyone in players is asked here, those with ids below 0 too. If one doesn't report,
    // OnGameStart still posts the same removal.
    if (!battle->IsAllPlayersReady()) return;
    EngineLog::Normal("[Tank] All real players Ready {0}", OnlineManager::ServerNowTimestamp());
    Post("RemoveBattleLoadingScene");
}

void BattleController::OnGameStart(const Ptr<Pb::ChannelSchedule>& schedule) {
    EngineLog::Normal("[Tank] received start!! {0}", OnlineManager::ServerNowTimestamp());
    // From here on OnSceneState may clear isWaiting too; before the start it leaves it alone.
    isStarted = true;
    isWaiting = false;
    Post("GameStart", schedule);
    Post("RemoveBattleLoadingScene");
    BattleManager::SendCustomPacket(Packet::Start);
}

void BattleController::OnRespawn(const Ptr<Pb::PbGameObject>& object) {
    const Engine::Ref<BattleManager> battle = BattleManager::Instance;
    const std::int64_t id = object->player_id();
    const Ptr<BattlePlayer> player = battle->GetPlayerData(id);
    if (!player) return;
    battle->Respawn(id);
    // The owner in the record decides, not the player's id, so this client also answers for other
    // participants' objects that it simulates.
    if (object->onwer_id() == PlayerData::OwnId())
        BattleManager::SendCustomPacket(Packet::Respawn,
                                        [=](BinaryWriter& writer) { writer.Write<std::int64_t>(id); });
    StartRoutine(CreateGameObject(object, true));
    Post("OnRespawn", player);
}

void BattleController::OnBattleReport(const Ptr<Pb::BattleReportChanged>& report) {
    const Engine::Ref<BattleManager> battle = BattleManager::Instance;
    // An attacker who is no participant is allowed: Find gives null without a log line, and the
    // report goes on unchanged.
    const Ptr<BattlePlayer>* const attacker = battle->Players().Find(report->attack_player_id());
    // A summon whose time is over is named as its own attacker.
    const bool isOwnEnd = report->attack_player_id() == report->under_attack_player_id();
    // The master stands in for his summon: if -10005 of master 7 destroys 9, the report names 7.
    // This must come before the two calls below, as both get the changed report.
    if (attacker && (*attacker)->IsSlaveNpc() && !isOwnEnd)
        report->set_attack_player_id((*attacker)->MasterPlayerId);
    battle->OnBattleReportChanged(report);
    Post("OnBattleReportChanged", report);
    if (report->under_attack_player_id() == PlayerData::OwnId()) Post("OnSinperModeChanged", false);
}

void BattleController::OnSceneState(const Ptr<Pb::PbSceneState>& state) {
    reconnectCount = 0;
    if (isStarted) isWaiting = false;
    BattleManager::Instance->OnSceneStateChanged(state);
    // The pointer leads into the message and shares its ownership, so the objects stay valid as
    // long as the routine holds it, without a copy.
    if (state->has_objects())
        creating = StartRoutine(
            CreateAllGameObjects(Ptr<Pb::PbGameObjects>(state, state->mutable_objects()), false));
    // Runs with or without new objects, as the changed state has to be shown in both cases.
    StartRoutine(ShowState());
}

void BattleController::OnCapture(const Ptr<Pb::PbCaptureSituation>& situation) {
    Post("UI_FlushCaptureSituation", situation);
}

void BattleController::OnDamage(const Ptr<Pb::DamagePacket>& packet) {
    BattleManager::Instance->OnDamageNotify(packet);
}

void BattleController::OnUseSkill(const Ptr<Pb::UseSkillResponse>& response) {
    using UI::Battle::BattleTipsManager;
    // This comes first because released_skill gives an empty default message when the field isn't
    // set, and that would be played like a real skill. Refusals of other players are dropped
    // without a word.
    if (response->error() == 0 && !response->has_released_skill())
        EngineLog::Error("release skill null {0}", response->player_id());
    else if (response->error() == 0)
        BattleManager::Instance->PlayerReleaseSkill(response->player_id(), response->released_skill());
    else if (response->player_id() == PlayerData::OwnId() && !IsRefusedForItsRelease(response->error()))
        BattleTipsManager::Instance().AddBattleTipsInQuene(
            BattleTipsManager::TipType::SkillError,
            {ConfigManager::Instance()->GetErrorLocalization(response->error())});
}

void BattleController::OnControlRobot(const Ptr<Pb::ControlRobot>& change) {
    const std::int64_t id = change->player_id(), controller = change->controller_id();
    // Without the object nothing changes and the server gets no answer. It gets one only from the
    // client that is now the controller.
    if (!BattleManager::Instance->SetPlayerController(id, controller)) return;
    if (controller == PlayerData::OwnId())
        BattleManager::SendCustomPacket(Packet::ControlRobot,
                                        [=](BinaryWriter& writer) { writer.Write<std::int64_t>(id); });
    EngineLog::Normal("ControlRobot PlayerId={0} Controlled by {1}", id, controller);
}

void BattleController::OnCreateItems(const Ptr<Pb::PbItemObjects>& items) {
    Post("CreateItemObjects", items);
}

void BattleController::OnDestroyItems(const Ptr<Pb::Uints>& items) { Post("HideItemObjects", items); }

void BattleController::OnBaseSwitch(const Ptr<Pb::PbBaseApertureSwitch>& change) {
    Post("OpenBaseProtectionCover", change);
}

void BattleController::OnExpression(const Ptr<Pb::SendBattleExpressionRequest>& expression) {
    Post("RecieveBattleExpression", expression->player_id(), expression->expression_id());
}

// The code alone is the news here; nothing is read from the packet.
void BattleController::OnBuyback(BinaryReader&) { Post("RecieveBuyBack"); }

} // namespace Client::Battle
