/*
 * Keeps one ServiceConnection supplied with sockets. Open starts a connect, OnConnectDone gets its
 * result on the main thread, and a lost connection comes back through OnDisconnectedHandler to
 * Reconnect. KeepTrying sets one timer that opens new sockets and, if the tries are limited, a
 * second one that gives up. A timer id other than 0 means that a series of tries was begun, and
 * RemoveTimers ends it after a successful connect or in Disconnect.
 */
#include "session/net/ServiceClient.h"

#include "foundation/logging/Log.h"
#include "foundation/timing/TimerManager.h"
#include "session/net/ISocketListener.h"

namespace Corvane::Tidewire::Common::Net {

namespace {

// Takes an action from a socket thread to the main thread, which runs it with the next check of the timers.
void OnMainThread(std::weak_ptr<ServiceClient> client, std::function<void(ServiceClient&)> action) {
    // Holds the client weakly: an action for a client that is gone by then is dropped.
    TimerManager::Instance().AddDelay(0, [client = std::move(client), action = std::move(action)] {
        if (const auto alive = client.lock()) action(*alive);
    });
}

} // namespace

void ServiceClient::Connect(const EndPoint& remote) {
    _remote = remote;
    if (ReconnectInterval >= 1 && !_reconnectTimerId) KeepTrying(0); // the connect may never be answered
    Open();
}

void ServiceClient::Open() {
    connecting = std::make_shared<Socket>(SocketThread::Shared().Context());
    // Later tries put a new socket into the same connection, so its pending requests and its
    // listener stay.
    if (Connection) {
        Connection->SetSocket(connecting);
    } else {
        Connection = MakePtr<ServiceConnection>(connecting, SocketListener, protocol);
        Connection->OnDisconnectedHandler = [weak = weak_from_this()] {
            OnMainThread(weak, [](ServiceClient& client) { client.Reconnect(); });
        };
    }
    Connection->IsLocalSocket = true;
    // The socket goes along with the result, so that OnConnectDone can tell this attempt from a
    // later one.
    connecting->async_connect(_remote, [weak = weak_from_this(), socket = connecting](std::error_code error) {
        OnMainThread(weak, [socket, error](ServiceClient& client) { client.OnConnectDone(socket, error); });
    });
    logger->InfoFormat("begin to connect {0}/{1}", ToText(_remote),
                       _remote.address().is_v6() ? "IPv6" : "IPv4");
}

void ServiceClient::OnConnectDone(const std::shared_ptr<Socket>& socket, std::error_code error) {
    if (!Connection || socket != connecting) return; // closed meanwhile
    connecting = nullptr;
    if (!error) {
        // Start comes first, so the listener finds a running connection in OnConnected and can
        // send at once.
        Connection->Start();
        RemoveTimers();
        SocketListener->OnConnected(Connection, true, "");
        return;
    }
    // Without this HasSocket would stay true, and the timer of KeepTrying would open nothing.
    Connection->DropSocket();
    Reconnect();
    SocketListener->OnConnected(Connection, false, error.message());
    logger->InfoFormat("{0} connected failed, message:{1}!!", ToText(_remote), error.message());
}

void ServiceClient::Reconnect() {
    // With a series already under way its timer makes the next try, so a failed connect begins no
    // second one.
    if (!Connection || ReconnectInterval < 1 || _reconnectTimerId) return;
    const std::int32_t inVain = Connection->StartsSinceAuthed();
    // Counts connects that succeeded but led to no session. With RetryTimes 60, the 60th in a row
    // that is lost reports the broken network.
    if (RetryTimes >= 1 && inVain >= RetryTimes) {
        SocketListener->OnNetworkBroken(Connection);
        return;
    }
    logger->InfoFormat("reconnect client {0} {1} {2}", ToText(_remote), ReconnectInterval, _reconnectTimerId);
    // When the last connection ended without a session, the next try has to wait.
    KeepTrying(inVain > 0 ? ReconnectInterval : 0);
}

void ServiceClient::KeepTrying(std::int64_t pause) {
    TimerManager& timers = TimerManager::Instance();
    _reconnectTimerId = timers.AddWait(
        pause,
        [weak = weak_from_this()] {
            const auto self = weak.lock();
            // A socket that is there is either connecting or connected; this turn is then skipped.
            if (self && self->Connection && !self->Connection->HasSocket()) self->Open();
        },
        RetryTimes < 1 ? -1 : RetryTimes, ReconnectInterval);
    if (RetryTimes < 1) return;
    // With the defaults and no pause the end comes after 2000 * 60 = 120000 ms, with a pause of
    // 2000 after 122000 ms.
    _networkBrokenTimerId = timers.AddWait(pause + ReconnectInterval * RetryTimes, [weak = weak_from_this()] {
        const auto self = weak.lock();
        if (!self || !self->Connection) return;
        TimerManager::Instance().Remove(self->_reconnectTimerId); // its id stays, so that no new tries begin
        self->SocketListener->OnNetworkBroken(self->Connection);
    });
}

void ServiceClient::RemoveTimers() {
    // The id is set to 0 as its timer is removed, which lets Reconnect begin a new series later.
    for (std::int64_t* id : {&_reconnectTimerId, &_networkBrokenTimerId})
        if (*id) TimerManager::Instance().Remove(std::exchange(*id, 0));
}

void ServiceClient::Disconnect() {
    if (!Connection) return;
    // Leave still tells the listener about the disconnect, so it has to come before the pointers
    // are cleared. A connect result that is still on its way finds no Connection and is ignored.
    Connection->Leave();
    Connection = nullptr;
    connecting = nullptr;
    SocketListener = nullptr;
    logger->InfoFormat("close client {0}", ToText(_remote));
    RemoveTimers();
}

} // namespace Corvane::Tidewire::Common::Net
