/*
 * Keeps the connection to the battle server: it looks the host up, connects, joins the channel
 * and, after a cut, tries again on a timer. An attempt runs from TryReconnect through
 * ConnnetGameServer to OnHostFound; then the channel's callbacks take over, and
 * OnNetworkDisconnect starts the next round. isOver is the latch that ends all this, and late
 * answers and timers test it before they act. Objects are built by coroutines, after which Ready
 * is sent repeatedly. Pings are counted along the way and leave with the Exit packet.
 */
#include "battle/session/BattleController.h"

#include <algorithm>
#include <limits>

#include "battle/channel/VLManager.h"
#include "battle/objects/VLCreater.h"
#include "battle/session/BattleManager.h"
#include "data/config/ConfigManager.h"
#include "engine/core/EngineLog.h"
#include "engine/scene/World.h"
#include "foundation/events/NotificationCenter.h"
#include "foundation/logging/Log.h"
#include "foundation/timing/SafeInvoke.h"
#include "foundation/util/Util.h"
#include "program/GameManager.h"
#include "session/player/BattleReportData.h"
#include "session/player/PlayerData.h"
#include "session/service/OnlineManager.h"
#include "session/service/ServiceUtil.h"
#include "ui/framework/LoadingIndicatorController.h"

namespace Client::Battle {

using Engine::EngineLog;
using UI::LoadingIndicatorController;

namespace {

constexpr float kReconnectInterval = 2; // s
// TryReconnect compares with >, so the counts 0 to 4 pass and the sixth step in a row gives up. At
// 2 s apart that is about 10 s after the first.
constexpr std::int32_t kReconnects = 4;
constexpr float kReadyInterval = 2;       // s
constexpr std::int32_t kLongestWait = 60; // s
constexpr std::int64_t kSilence = 5000;   // ms without an answer until the player is told

// Null without an assignment and again once ConnnetGameServer has cleared it, so test it wherever
// isOver doesn't already rule that out.
const Ptr<Pb::GameGo>& Assigned() { return PlayerData::Instance().GameGo; }

// The battle is over by the clock, or the player already has its report.
bool IsBattleOver() {
    const Pb::ChannelItem& channel = Assigned()->channel();
    // Measured on the server's time rather than the device's. A battle whose end_at is exactly now
    // still counts as running.
    return channel.schedule().end_at() < OnlineManager::ServerNowTimestamp() ||
           PlayerData::Instance().ReportData->BattleReportExist(channel.battle_instance_id());
}

// Tanks and panels need the player's data, which is cleared before the next scene comes.
void StopScene() {
    for (const Engine::Ref<Engine::Object>& root : Engine::World::Current().Roots()) {
        if (root->SurvivesScenes()) continue;
        root->SetActive(false);
        for (const auto& component : root->GetAllInChildren<Engine::Component>(true))
            component->CancelAllCalls();
    }
}

// Every ping falls into exactly one of the five bands, so their sum is the number of pings and
// serves as the divisor for the average.
std::int32_t Pings(const Pb::PbPingInfo& info) {
    return info.excellent_pings() + info.good_pings() + info.normal_pings() + info.poor_pings() +
           info.very_poor_pings();
}

} // namespace

void BattleController::OnCreate() {
    // Registered before the first attempt, so that the channel's answers to it find a listener.
    VLManager::Listen(Engine::Ref<IChannelListener>(this));
    if (!Assigned()) return; // BattleManager logs that
    SetVolleyPlayerInfo();
    TryReconnect();
    // The interval of 1 s is what makes waited a number of seconds.
    CallRepeatedly("CountWait", 1, 1, [this] { CountWait(); });
}

void BattleController::OnStart() {
    NotificationCenter::DefaultCenter().AddObserver(this, "OnNetworkBrokened",
                                                    &BattleController::OnNetworkBrokened);
}

void BattleController::OnDestroy() {
    NotificationCenter::DefaultCenter().RemoveObserver(this);
    VLManager::StopUDP();
    VLManager::Disconnect();
}

void BattleController::OnApplicationPause(bool paused) {
    if (paused) VLManager::Disconnect(); // TryReconnect waits until the player is back
}

// Prepares the client with identity, token, handlers and empty ping statistics, but opens no
// connection; that is left to TryReconnect. Needs an assignment.
void BattleController::SetVolleyPlayerInfo() {
    const Pb::PbServerInfo& server = Assigned()->server();
    EngineLog::Normal("[Tank] game server {0}:{1}, channel {2}", server.host(), server.port(),
                      Assigned()->channel().channel_id());
    // ConnnetGameServer takes any open connection for success, so one left from before has to go,
    // or the new id and token would not be used.
    if (VLManager::isConnected()) VLManager::Disconnect();
    GameClient* const client = VLManager::client();
    if (!client) return;
    const Ptr<Pb::PlayerInfo> own = PlayerData::Instance().Info();
    client->mTcp.id = own->id();
    client->mTcp.name = own->name();
    // Only the player's own token is taken from the list. If he isn't in it, the client keeps the
    // token it had.
    for (const Pb::PbBattlePlayer& member : Assigned()->players())
        if (member.info().id() == own->id()) client->mTcp.token = member.token();
    // The client isn't owned by this component, so its handlers hold a Ref and test it before each
    // call.
    client->packetHandlers[Volley::Packet::Custom] = [self = Engine::Ref(this)](Volley::Packet,
                                                                                BinaryReader& reader) {
        if (self) self->OnVolleyCustomPacket(reader);
    };
    client->onServerPing = [self = Engine::Ref(this)](std::int32_t ping) {
        if (self) self->OnPing(ping);
    };
    pingInfo = {};
    // The extremes start reversed, so that the first ping replaces both: a first ping of 80 gives
    // a minimum and a maximum of 80.
    pingInfo.set_min_ping(std::numeric_limits<std::int32_t>::max());
    pingInfo.set_max_ping(std::numeric_limits<std::int32_t>::min());
    totalPings = 0;
    EngineLog::Normal("[Tank] connect to game server {0}:{1}", server.host(), server.port());
}

// Does one step towards a connection without waiting for it. Connecting means that an attempt has
// begun or is still under way; Failed means that the battle is over and the main scene has been
// called.
BattleController::ConnectStatus BattleController::ConnnetGameServer() {
    // Asked before the clock, so that an open line isn't cut at end_at; the server then says
    // itself when the battle ends.
    if (VLManager::isConnected()) return ConnectStatus::Success;
    if (IsBattleOver()) {
        EngineLog::Error("[Tank] channel is end !");
        // Set before the disconnect, so that whatever this sets off, and a lookup still running,
        // finds the battle closed and doesn't connect again.
        isOver = true;
        VLManager::Disconnect();
        VLManager::StopUDP();
        BattleManager::Instance->ReleaseBehaviorTree();
        PlayerData::Instance().GameGo = nullptr; // else the hall would name this battle's boss
        GameManager::Instance()->EnterMainScene();
        return ConnectStatus::Failed;
    }
    // The timer comes back every 2 s, which may be sooner than an answer. Without these tests it
    // would start a second attempt beside the first.
    if (isLookingUp || VLManager::isTryingToConnect()) return ConnectStatus::Connecting;
    isLookingUp = true;
    // The host is copied into the action, because the assignment can be cleared while the lookup
    // runs.
    Util::RunAction([self = Engine::Ref(this), host = Assigned()->server().host()] {
        const std::optional<std::string> address = Util::DNS(host, AddressFamily::IPv4);
        SafeInvoke::Run([self, address] {
            if (self) self->OnHostFound(address);
        });
    });
    return ConnectStatus::Connecting;
}

void BattleController::OnHostFound(const std::optional<std::string>& address) {
    // Reset before any return, or no later step could start a lookup again.
    isLookingUp = false;
    // The lookup may outlast the battle or end while the app is paused; its result is then
    // dropped. isOver also guards the next line, since the assignment may be gone by then.
    if (isOver || BattleManager::Instance->GameEnd || GameManager::Instance()->ApplicationPaused) return;
    const std::int32_t port = Assigned()->server().port();
    // The port must fit 16 bits, or the cast below would wrap: 65616 would become 80.
    if (!address || port <= 0 || port > std::numeric_limits<std::uint16_t>::max()) {
        // Takes the same way as a refused connection; the step already on the timer tries again.
        OnNetworkConnect(false, "the game server has no address");
        return;
    }
    VLManager::Connect({asio::ip::make_address(*address), static_cast<std::uint16_t>(port)});
    EngineLog::Error("[Tank] connect to game server {0}:{1}", Assigned()->server().host(), port);
}

void BattleController::TryReconnect() {
    // Returning without TryAgainLater ends the chain of steps.
    if (isOver || BattleManager::Instance->GameEnd || OnlineManager::ShareManager().NotifyLogout()) return;
    // While the app is paused only the timer is renewed. No attempt is made or counted, so a long
    // pause doesn't use up the reconnects.
    if (!GameManager::Instance()->ApplicationPaused) {
        // isOver is asked again because ConnnetGameServer may just have set it and left the
        // battle.
        if (ConnnetGameServer() == ConnectStatus::Success || isOver) return;
        if (reconnectCount > kReconnects) {
            EngineLog::Error("[Tank] TryReconnect Failed");
            OnNetworkBrokened();
            return;
        }
        // Counts steps, not connections: one that finds an attempt still under way counts too.
        ++reconnectCount;
    }
    TryAgainLater();
}

void BattleController::TryAgainLater() {
    // Keeps a single step pending. OnNetworkDisconnect can come in between, and two chains would
    // use up the attempts twice as fast.
    CancelCalls("TryReconnect");
    CallLater("TryReconnect", kReconnectInterval, [this] { TryReconnect(); });
}

// Before the first join the loading screen tells enough.
bool BattleController::IsLineLost() {
    // This is static and can be asked when no battle exists, hence the tests for null.
    const auto& battle = BattleManager::Instance;
    const auto self = battle ? battle->Get<BattleController>() : nullptr;
    const GameClient* const client = VLManager::client();
    if (!self || self->isOver || !client || battle->LastJointAt == 0) return false;
    // A connection can look open while nothing arrives, so silence counts as well: 5000 ms is
    // still accepted, 5001 is not.
    return !client->isConnected() || client->Silence() > kSilence;
}

void BattleController::CountWait() {
    LoadingIndicatorController::LookAgain(); // no event tells that the server has fallen silent

    // Gives up after a while, so that the player isn't held by a battle that doesn't come about.
    if (!isWaiting) waited = 0;
    // Pausing holds the count but doesn't reset it; only the end of the waiting does.
    if (!isWaiting || isOver || BattleManager::Instance->GameEnd ||
        GameManager::Instance()->ApplicationPaused)
        return;
    // The 60th counted second gives up. OnNetworkBrokened sets isOver, so the next tick returns
    // above and the dialog isn't asked for again.
    if (++waited >= kLongestWait) OnNetworkBrokened();
}

// Drops only the pending step. An open connection or a lookup under way is left alone.
void BattleController::StopConnecting() { CancelCalls("TryReconnect"); }

void BattleController::OnNetworkConnect(bool result, const std::string& message) {
    EngineLog::Error("[Tank] OnNetworkConnect() result:{0}", result ? "True" : "False");
    // The manager's state decides, not result, which only goes to the log. After a failure the
    // line is closed, but the pending step stays and tries again.
    if (!VLManager::isConnected()) {
        if (!message.empty()) EngineLog::Normal("[Tank] {0}", message);
        VLManager::StopUDP();
        VLManager::Disconnect();
        return;
    }
    EngineLog::Normal("[Tank] VLManager.isConnected: True");
    // Must come before the join, which carries LastJointAt: 0 as long as the battle hasn't
    // started, the time of the last join after that.
    if (!isStarted) BeginAnew();
    if (const Ptr<Pb::GameGo>& assigned = Assigned()) {
        EngineLog::Normal("[Tank] Send JoinChannel");
        VLManager::noDelay(true);
        VLManager::JoinChannel(assigned->channel().channel_id(), "", assigned->channel().password(),
                               BattleManager::Instance->LastJointAt);
    }
    // reconnectCount is deliberately not reset here: a connection that brings no battle state
    // still counts against the limit.
    StopConnecting();
    LoadingIndicatorController::LookAgain();
}

// The battle server assumes that all it has sent has arrived, but the last line may have lost some of it.
void BattleController::BeginAnew() {
    BattleManager::Instance->LastJointAt = 0;
    // With this false, CreateAllGameObjects again pauses between objects and reports Ready at its
    // end.
    BattleManager::Instance->HasReady = false;
    StopRoutine(creating);
    // A repeat left over from the last line would report Ready on the new one before its objects
    // are built.
    CancelCalls("SendReady");
}

void BattleController::OnNetworkJoinChannel(bool success, const std::string& message) {
    if (!success) {
        EngineLog::Error("[Tank] Join Channel failed! {0}", message);
        VLManager::Disconnect(); // the client then reconnects a few times
        return;
    }
    std::int64_t& joinedAt = BattleManager::Instance->LastJointAt;
    // The lambda copies the value behind the reference now, so the packet carries the previous
    // join, or 0 the first time. Updating joinedAt first would send the current time instead.
    BattleManager::SendCustomPacket(VolleyPacket::Packet::JoinedChannel,
                                    [=](BinaryWriter& writer) { writer.Write<std::int64_t>(joinedAt); });
    joinedAt = OnlineManager::ServerNowTimestamp();
    EngineLog::Normal("[Tank] Join Channel ok! ");
}

void BattleController::OnNetworkPlayerJoin(const Volley::Player& player) {
    logger->ErrorFormat("[Tank] player {0}/{1} joined", player.id, player.name);
}

void BattleController::OnNetworkDisconnect() {
    EngineLog::Normal("[Tank] OnNetworkDisconnect()");
    // From here CountWait counts the seconds until the battle's state is back.
    isWaiting = true;
    // With a count of 0 or 1 the next attempt starts at once; from 2 on it waits for the timer, so
    // that a server which keeps dropping the line isn't called without pause.
    if (reconnectCount > 1)
        TryAgainLater(); // the last connections led to nothing
    else
        TryReconnect();
    BattleManager::Instance->DropMineControlers();
    LoadingIndicatorController::LookAgain();
}

void BattleController::OnNetworkBrokened() {
    // Set first: IsLineLost reads it, and a disconnect caused below must not start another
    // attempt.
    isOver = true;
    LoadingIndicatorController::LookAgain(); // the warning would cover the only way out
    VLManager::StopUDP();
    VLManager::Disconnect(); // a late answer would begin the battle under the dialog
    EngineLog::Normal("[Tank] VLManager.Brokened");
    // The callback captures nothing, so it stays valid whatever becomes of this controller while
    // the dialog is open.
    OnlineManager::ShowExit(
        ConfigManager::Instance()->GetLocalization("L115-BadNetworkTips"), "L229-Exit", [] {
            StopScene();
            OnlineManager::Clear();
            NotificationCenter::DefaultCenter().PostNotification("RemoveBattleLoadingScene");
        });
}

Engine::Routine BattleController::CreateAllGameObjects(Ptr<Pb::PbGameObjects> objects, bool rebirth) {
    // These pointers lead into the packet and are used across frames; the coroutine's own Ptr
    // keeps it alive that long.
    std::vector<const Pb::PbGameObject*> order;
    for (const Pb::PbGameObject& object : objects->objects())
        order.push_back(&object);
    const auto own = std::ranges::find(order, PlayerData::OwnId(), &Pb::PbGameObject::player_id);
    // Brings the player's own object to the front and keeps the order of the rest: A, B, own, C
    // becomes own, A, B, C.
    if (own != order.end()) std::rotate(order.begin(), own, own + 1);
    for (const Pb::PbGameObject* object : order) {
        Engine::World::Guard(*this, "CreateAllGameObjects",
                             [&] { VLCreater::CreateGameObject(*object, rebirth); });
        // After a reconnect all objects exist. With pauses, this list would overwrite newer packets.
        if (!BattleManager::Instance->HasReady) co_await Engine::NextFrame();
    }
    if (!BattleManager::Instance->HasReady) {
        SendReady();
        // Goes on until the call is cancelled by its name, so a Ready that has no effect is
        // followed by another.
        CallRepeatedly("SendReady", kReadyInterval, kReadyInterval, [this] { SendReady(); });
    }
    EngineLog::Normal("[Tank] all tanks created ! {0}", OnlineManager::ServerNowTimestamp());
}

// There is nothing to wait for; co_return alone makes this a coroutine, so that it can be started
// like the others.
Engine::Routine BattleController::CreateGameObject(Ptr<Pb::PbGameObject> object, bool rebirth) {
    Engine::World::Guard(*this, "CreateGameObject", [&] { VLCreater::CreateGameObject(*object, rebirth); });
    co_return;
}

Engine::Routine BattleController::ShowState() {
    while (!creating.IsDone())
        co_await Engine::NextFrame();
    BattleManager::Instance->ShowState();
}

void BattleController::SendReady() {
    BattleManager::SendCustomPacket(VolleyPacket::Packet::Ready);
    EngineLog::Normal("[Tank] send ready!! {0}", OnlineManager::ServerNowTimestamp());
}

// The upper bounds are exclusive: 99 is excellent, 100 good, 499 poor and 500 very poor.
void BattleController::OnPing(std::int32_t ping) {
    totalPings += ping;
    pingInfo.set_min_ping(std::min(pingInfo.min_ping(), ping));
    pingInfo.set_max_ping(std::max(pingInfo.max_ping(), ping));
    if (ping < 100)
        pingInfo.set_excellent_pings(pingInfo.excellent_pings() + 1);
    else if (ping < 200)
        pingInfo.set_good_pings(pingInfo.good_pings() + 1);
    else if (ping < 300)
        pingInfo.set_normal_pings(pingInfo.normal_pings() + 1);
    else if (ping < 500)
        pingInfo.set_poor_pings(pingInfo.poor_pings() + 1);
    else
        pingInfo.set_very_poor_pings(pingInfo.very_poor_pings() + 1);
}

void BattleController::OnEnd(BinaryReader&) {
    const std::int32_t count = Pings(pingInfo);
    // Must be filled in before the packet is sent. The division drops the fraction, so pings of 80
    // and 131 give 105, and without any ping the average is 0.
    pingInfo.set_avg_ping(count ? static_cast<std::int32_t>(totalPings / count) : 0);
    BattleManager::SendCustomPacket(VolleyPacket::Packet::Exit, pingInfo);
    BattleManager::Instance->ReleaseBehaviorTree();
    EngineLog::Normal("[Tank] received exit!!");
    ServiceUtil::ProbeConnection(); // its answer brings the result
    Exit();
}

void BattleController::Exit() {
    BattleManager::Instance->EndBattle();
    StopConnecting();
}

} // namespace Client::Battle
