/*
 * Runs the client's session with the game service, from connecting to sign-out. ConnectWithToken
 * has the host looked up, OnHostFound makes the client and binds its events, and OnConnected sends
 * a login or a recheck as the first request. Later requests pass through RequestAsync, which marks
 * the player as waiting; the next answer ends that once he is signed in. Failed logins and broken
 * connections outside a battle end in ShowExit, which leads back to the loading scene. Clear drops
 * the one current session, so callbacks hold it weakly.
 */
#include "session/service/OnlineManager.h"

#include "battle/channel/VLManager.h"
#include "data/config/ConfigManager.h"
#include "data/records/ErrorCode.h"
#include "engine/core/Sandbox.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/World.h"
#include "foundation/events/NotificationCenter.h"
#include "foundation/logging/Log.h"
#include "foundation/timing/Date.h"
#include "foundation/timing/SafeInvoke.h"
#include "foundation/timing/ThreadHelper.h"
#include "foundation/util/Util.h"
#include "program/GameManager.h"
#include "program/channels/ChannelManager.h"
#include "proto/login.pb.h"
#include "session/player/PlayerData.h"
#include "session/player/chat/ChatData.h"
#include "session/service/OpenPurchase.h"
#include "ui/framework/LoadingIndicatorController.h"
#include "ui/framework/tips/ConfirmPanelController.h"
#include "ui/framework/tips/TipsUIController.h"

using Client::GameManager;
using Client::UI::ConfirmPanelController;
using Client::UI::LoadingIndicatorController;
using Client::UI::TipsUIController;

namespace {

constexpr std::int64_t kReconnectInterval = 2000; // ms
constexpr std::int32_t kReconnects = 5;

// Gives the pointer itself, so that Clear can empty it. Unlike ShareManager it makes no session,
// which lets callers find out that there is none.
Ptr<OnlineManager>& Current() {
    static Ptr<OnlineManager> current;
    return Engine::Sandbox::Own(current);
}

void ProcessPackets() {
    if (!Current()) return;
    // Keeps the client alive: an event may end the session while this runs.
    const Ptr<ClientManager> client = Current()->ClientManager;
    if (client) client->ProcessPackets();
}

} // namespace

// These are static and outlive the session: dropping it in Clear doesn't set them back to "0".
std::string OnlineManager::age = "0";
std::string OnlineManager::gameState = "0";

std::string OnlineManager::ConnectToken::ToString() const {
    return Engine::Format("PlayerId:{0} Host:{1} Port:{2}", PlayerId, Host, Port);
}

OnlineManager& OnlineManager::ShareManager() {
    if (!Current()) {
        Current() = MakePtr<OnlineManager>();
        // The pump looks up the current session on each run, so it holds none that Clear has
        // dropped.
        ThreadHelper::SetPacketPump(ProcessPackets);
    }
    return *Current();
}

void OnlineManager::Clear() {
    PlayerData::Clear();
    Assets::Scripts::Service::OpenPurchase::Instance() = {};
    // This must come before the pointer is emptied, since the client is reached through the
    // session.
    if (Current() && Current()->ClientManager) Current()->ClientManager->Disconnect();
    Current() = nullptr;
    // By now IsWaiting gives false, as there is no session left.
    LoadingIndicatorController::LookAgain();
}

void OnlineManager::CloseConnection() {
    if (!Current()) return;
    if (const Ptr<ServiceConnection> connection = Current()->Connection()) connection->Close();
}

const Ptr<const Protocol>& OnlineManager::GetProtocol() {
    static const Ptr<const Protocol> protocol = MakePtr<Protocol>(MakePtr<ServiceFile>("client-service.xml"));
    return protocol;
}

Ptr<ServiceConnection> OnlineManager::Connection() const {
    return ClientManager ? ClientManager->Connection() : nullptr;
}

bool OnlineManager::IsConnected() {
    const Ptr<ServiceConnection> connection = ShareManager().Connection();
    return connection && connection->IsConnected();
}

bool OnlineManager::IsLineLost() {
    const Ptr<ServiceConnection> connection = Current() ? Current()->Connection() : nullptr;
    return connection && !connection->IsConnected() && connection->SignsOfLife() > 0;
}

// Without a connection nobody waits, except in the sign-in, which begins without one.
bool OnlineManager::IsWaiting() {
    // The flag itself stays set when the connection drops, so the same waiting shows again after a
    // reconnect unless Wait(false) has run meanwhile.
    return Current() && Current()->isWaiting && (IsConnected() || !Current()->isIn);
}

void OnlineManager::Wait(bool on) {
    // ShareManager makes a session if there is none, so this also works right after Clear.
    ShareManager().isWaiting = on;
    LoadingIndicatorController::LookAgain();
}

void OnlineManager::SetNotifyLogout(bool ended) {
    // Set before the disconnect, so that OnDisconnected already finds it and logs nothing.
    notifyLogout = ended;
    if (ended && ClientManager) ClientManager->Disconnect();
}

void OnlineManager::ConnectWithToken(const ConnectToken& token) {
    // Kept beyond the look-up: OnHostFound takes the port from it, and OnConnected sends its token
    // again after each reconnect.
    connectToken = token;
    Util::RunAction([weak = weak_from_this(), host = token.Host] {
        const std::optional<std::string> address = Util::DNS(host, AddressFamily::IPv4);
        SafeInvoke::Run([weak, address] {
            if (const auto self = weak.lock()) self->OnHostFound(address);
        });
    });
}

void OnlineManager::OnHostFound(const std::optional<std::string>& address) {
    if (!address) {
        OnLoginFailed(ErrorCode::ErrConnectFailed, "there is no host " + connectToken.Host);
        return;
    }
    const Corvane::Tidewire::Common::Net::EndPoint remote(asio::ip::make_address(*address),
                                                          static_cast<std::uint16_t>(connectToken.Port));
    // The leading colons name the class, because inside OnlineManager the plain name means the
    // member.
    ClientManager = MakePtr<::ClientManager>(GetProtocol());
    // An event may come when this session is already over.
    const auto bind = [weak = weak_from_this()](auto method) {
        // The locked pointer keeps the session alive until the handler returns, even if the
        // handler leads to Clear.
        return [weak, method](auto&&... arguments) {
            if (const auto self = weak.lock()) (self.get()->*method)(arguments...);
        };
    };
    // The events are bound before Connect, so that the first result already finds its handler.
    ClientManager->Events = {
        .OnConnected = bind(&OnlineManager::OnConnected),
        .OnDisconnected = bind(&OnlineManager::OnDisconnected),
        .OnNetworkBrokened = bind(&OnlineManager::OnNetworkBrokened),
        .OnError = bind(&OnlineManager::OnError),
        .OnBeforeInvokeHandler = bind(&OnlineManager::OnBeforeInvokeHandler),
    };
    ClientManager->Client->ReconnectInterval = kReconnectInterval;
    ClientManager->Client->RetryTimes = kReconnects;
    ClientManager->Connect(remote);
}

void OnlineManager::OnConnected(bool success, const std::string& message) {
    if (!success) {
        logger->ErrorFormat("On Online Connected failed {0}!", message);
        return;
    }
    const Ptr<ServiceConnection> connection = Connection();
    if (!connection) return; // it was closed meanwhile
    logger->Error("Online Server Connected!!");
    connection->Id = PlayerId;
    connection->UserData = &PlayerData::Instance();
    connection->SetAlias(connection->RemoteEndPoint());
    // Player data left from an earlier login means that the line has come back, so only the token
    // is rechecked and the data stays. Clear removes that data, so a new sign-in takes the other
    // branch.
    if (PlayerData::Instance().Data) {
        PlayerData::Instance().ChatData->ExpectGaps();
        const Ptr<Pb::RecheckSessionRequest> request = MakePtr<Pb::RecheckSessionRequest>();
        request->set_token(connectToken.Token);
        // RequestAsync would hold this back until the connection is authed, hence RequestFirst.
        connection->RequestFirst("Player.RecheckSession", request);
        // Marks an open purchase as having lost its answer; without the mark, FollowUp would
        // return without settling it.
        Assets::Scripts::Service::OpenPurchase::Instance().OnReconnect();
    } else {
        const Ptr<Pb::LoginRequest> request = MakePtr<Pb::LoginRequest>();
        request->set_udid(connectToken.Udid);
        request->set_token(connectToken.Token);
        connection->RequestFirst("Player.Login", request);
    }
    LoadingIndicatorController::LookAgain();
}

// A player who is waiting for an answer goes on waiting until the session is open again, so that he can't
// send the request twice.
void OnlineManager::OnDisconnected() {
    LoadingIndicatorController::LookAgain();
    if (!notifyLogout) logger->Error("OnDisconnected");
}

// Also reached from OnError when the recheck is refused. In a battle only the notification goes
// out, and no exit dialog is opened here.
void OnlineManager::OnNetworkBrokened() {
    logger->Error("OnNetworkBrokened");
    ClientManager->Disconnect();
    if (GameManager::IsInBattle()) {
        NotificationCenter::DefaultCenter().PostNotification("OnNetworkBrokened");
        return;
    }
    ShowExit(ConfigManager::Instance()->GetLocalization("L115-BadNetworkTips"));
}

void OnlineManager::OnError(const Ptr<ServicePacket>& packet) {
    // TellsOf forgets the packet's id as it finds it, so ask only once for each packet. It relies
    // on OnBeforeInvokeHandler having passed the packet to the purchase first.
    if (Assets::Scripts::Service::OpenPurchase::Instance().TellsOf(*packet)) return;
    logger->ErrorFormat("OnError:{0}", packet->ToString());
    const std::string text = packet->BodyDesc();
    const auto answers = [&](const char* command) {
        return packet->Cmd == GetProtocol()->GetCmdFullId(command);
    };
    // Errors of the two opening requests end the session; for others a tip is enough. A text in
    // the body serves as the localization key, and the error code is used only when that text is
    // empty.
    if (answers("Player.Login"))
        OnLoginFailed(packet->Error, text);
    else if (answers("Player.RecheckSession"))
        OnNetworkBrokened();
    else if (!text.empty())
        TipsUIController::ShowTips(ConfigManager::Instance()->GetLocalization(text));
    else
        TipsUIController::ShowTips(ConfigManager::Instance()->GetErrorLocalization(packet->Error));
}

// Answers during the sign-in don't end the waiting, since each leads on to the next step.
void OnlineManager::OnBeforeInvokeHandler(const Ptr<ServicePacket>& packet) {
    Assets::Scripts::Service::OpenPurchase& purchase = Assets::Scripts::Service::OpenPurchase::Instance();
    // Must run before IsOpen is asked, since it closes the purchase that this packet answers. If a
    // purchase times out after the line was lost, it stays open, and so the waiting goes on until
    // FollowUp ends it.
    purchase.OnAnswer(*packet);
    // The player can't buy anything else before it is known whether he has paid.
    if (isIn && !purchase.IsOpen()) Wait(false);
}

void OnlineManager::OnLoginSucess() {
    // Set first, so that whatever the notification and the launch set off already sees a signed-in
    // session.
    isIn = true;
    NotificationCenter::DefaultCenter().PostNotification("OnLoginSuccess");
    GameManager::Instance()->LaunchGame();
    Client::ChannelManager::Instance()->SetInfo("enterServer");
}

void OnlineManager::OnLoginFailed(std::uint16_t error, const std::string& message) {
    // There is no client yet when the first sign-in fails before connecting, for example because
    // the host wasn't found.
    if (ClientManager) {
        ClientManager->Disconnect();
        logger->ErrorFormat("OnLoginFailed error:{0} message:{1}", error, message);
    }
    ShowExit(ConfigManager::Instance()->GetErrorLocalization(error));
}

void OnlineManager::ShowExit(const std::string& text, const std::string& buttonKey,
                             std::function<void()> first) {
    Wait(false); // the sign of waiting would cover the dialog
    ConfirmPanelController::ShowWithoutCloseBtn(text, buttonKey, [first = std::move(first)] {
        if (first) first();
        Engine::World::Current().GetScenes().Load("Loading");
    });
}

// When this gives null the tip has already been shown, so callers need only stop.
Ptr<ServiceConnection> OnlineManager::ConnectionOrTip() {
    if (IsConnected()) return ShareManager().Connection();
    TipsUIController::ShowTips(ConfigManager::Instance()->GetErrorLocalization(ErrorCode::NetworkAnomaly));
    return nullptr;
}

// True means that the request was accepted, not answered; it may still be held back until the
// connection is authed.
bool OnlineManager::RequestAsync(std::string_view command, const PacketBody& body) {
    const Ptr<ServiceConnection> connection = ConnectionOrTip();
    if (!connection) return false;
    const bool isOnItsWay = connection->IsAuthed() ? connection->RequestAsync(command, body)
                                                   : connection->RequestWhenAuthed(command, body);
    // The answer ends the waiting, so there must be one to come.
    if (isOnItsWay && GetProtocol()->Cmd(command).NeedResponse()) Wait(true);
    return isOnItsWay;
}

DateTime OnlineManager::ServerNow() {
    // Results from before and after a change of the battle connection may rest on different
    // clocks, so their difference need not be the time elapsed.
    return VLManager::isConnected() ? Date::ServerNow(VLManager::client()->TimeDifference())
                                    : Date::ServerNow();
}

std::int64_t OnlineManager::ServerNowTimestamp() { return Date::UnixTimestamp(ServerNow()); }
