#include "session/net/SocketThread.h"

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
                  static const LateLogger logger("DEF ");
                  logger->ErrorFormat("socket thread: {0}", error.what());
              }
          }
      }) {}

SocketThread::~SocketThread() {
    context.stop();
    thread.join();
}

SocketThread& SocketThread::Shared() {
    TimerManager::Instance(); // made first, so that it outlives the thread
    static SocketThread shared;
    return shared;
}

} // namespace Corvane::Tidewire::Common::Net
