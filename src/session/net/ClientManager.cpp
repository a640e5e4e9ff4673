/*
 * Turns connection events into actions in one locked queue and runs them from ProcessPackets. The
 * listener methods only enqueue, and a received packet reaches the dispatcher when its action
 * runs. Connects, losses and packets thus keep the order in which they were queued.
 */
#include "session/net/ClientManager.h"

#include "foundation/logging/Log.h"

namespace Corvane::Tidewire::Common::Net {

ClientManager::ClientManager(Ptr<const Protocol> protocol, const std::type_info& handlers)
    : Client(MakePtr<ServiceClient>(protocol, this)),
      dispatcher(std::move(protocol), handlers) {
    dispatcher.OnError = [this](const Ptr<ServiceConnection>&, const Ptr<ServicePacket>& packet) {
        // Queued rather than called, so it runs after the Refused call that the dispatcher makes
        // next.
        QueueAction([this, packet] {
            if (Events.OnError) Events.OnError(packet);
        });
    };
    // Called at once, because from the queue it would come after the method that it announces.
    dispatcher.OnBeforeInvoke = [this](const Ptr<ServiceConnection>&, const Ptr<ServicePacket>& packet) {
        if (Events.OnBeforeInvokeHandler) Events.OnBeforeInvokeHandler(packet);
    };
}

ClientManager::~ClientManager() { Disconnect(); }

void ClientManager::QueueAction(std::function<void()> action) {
    std::lock_guard guard(locker);
    _todos.push_back(std::move(action));
}

void ClientManager::ProcessPackets() {
    // With the limit at 10, a backlog of 25 takes three calls.
    for (int i = 0; i < MaxProcPacketsEachFrame; ++i) {
        std::function<void()> action;
        {
            // The lock ends before the action runs, because an action may call QueueAction, and a
            // std::mutex must not be locked twice by one thread.
            std::lock_guard guard(locker);
            if (_todos.empty()) return;
            action = std::move(_todos.front());
            _todos.pop_front();
        }
        try {
            action();
        } catch (const std::exception& error) {
            logger->ErrorFormat("ProcessPackets action error: {0}\n{1}", error.what(), "");
        }
    }
}

void ClientManager::OnConnected(const Ptr<ServiceConnection>&, bool success, const std::string& message) {
    QueueAction([this, success, message] {
        if (Events.OnConnected) Events.OnConnected(success, message);
    });
}

void ClientManager::OnDisconnected(const Ptr<ServiceConnection>&) {
    QueueAction([this] {
        if (Events.OnDisconnected) Events.OnDisconnected();
    });
}

void ClientManager::OnNetworkBroken(const Ptr<ServiceConnection>&) {
    QueueAction([this] {
        if (Events.OnNetworkBrokened) Events.OnNetworkBrokened();
    });
}

void ClientManager::OnPacketReceived(const Ptr<ServiceConnection>& connection,
                                     const Ptr<ServicePacket>& packet) {
    QueueAction([this, connection, packet] { dispatcher.Dispath(connection, packet); });
}

} // namespace Corvane::Tidewire::Common::Net
