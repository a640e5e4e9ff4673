#include "session/net/SocketThread.h"

#include <vector>

#include "engine/core/Sandbox.h"
#include "foundation/logging/Log.h"
#include "foundation/timing/TimerManager.h"

namespace Corvane::Tidewire::Common::Net {

std::string ToText(const EndPoint& endPoint) {
    if (endPoint.port() == 0) return {};
    const std::string address = endPoint.address().to_string();
    return (endPoint.address().is_v6() ? "[" + address + "]" : address) + ":" +
           std::to_string(endPoint.port());
}

SocketThread::SocketThread()
    : work(asio::make_work_guard(context)),
      thread([this] {
          for (;;) {
              try {
                  context.run();
                  return;
              } catch (const std::exception& error) {
                  logger->ErrorFormat("socket thread: {0}", error.what());
              }
          }
      }) {}

void SocketThread::Stop() {
    context.stop();
    if (thread.joinable()) thread.join();
}

// The SocketThread of a sandbox, which polls the sockets instead of running a thread. It outlives the
// sandbox, since objects that end last may still own sockets, and the next sandbox uses it again.
struct SocketThread::Threadless {
    Threadless() {
        if (Free().empty()) {
            auto* const made = new SocketThread;
            made->Stop();
            made->context.restart();
            Free().push_back(made);
        }
        lent = Free().back();
        Free().pop_back();
    }
    ~Threadless() { Free().push_back(lent); }
    Threadless(const Threadless&) = delete;
    Threadless& operator=(const Threadless&) = delete;

    static std::vector<SocketThread*>& Free() {
        static auto* const free = new std::vector<SocketThread*>;
        return *free;
    }

    SocketThread* lent;
};

SocketThread& SocketThread::Shared() {
    if (Engine::Sandbox* const sandbox = Engine::Sandbox::Current()) {
        SocketThread& threadless = *sandbox->Single<Threadless>().lent;
        sandbox->AddTurn(&threadless, [lent = &threadless] { return lent->context.poll() > 0; });
        return threadless;
    }
    // Never destroyed, since static objects may own sockets until the very end. But its thread is stopped.
    static SocketThread* const shared = new SocketThread;
    TimerManager::Instance(); // made before "end", so that the timers outlive the thread
    static const struct End {
        ~End() { shared->Stop(); }
    } end;
    return *shared;
}

} // namespace Corvane::Tidewire::Common::Net
