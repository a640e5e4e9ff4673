#include "localworld/net/ServiceThread.h"

#include <future>

#include <asio/post.hpp>

namespace LocalWorld {

void ServiceThread::Run(const std::function<void()>& action) {
    if (Context().get_executor().running_in_this_thread()) return action(); // a handler
    std::packaged_task<void()> task(action);
    std::future<void> done = task.get_future();
    asio::post(Context(), [&task] { task(); });
    done.get();
}

} // namespace LocalWorld
