/*
 * Holds one replaceable function that passes actions on, with a lock around its replacement and
 * its copying.
 */
#include "foundation/timing/SafeInvoke.h"

#include <mutex>

#include "engine/core/Sandbox.h"

namespace {

struct Installed {
    std::mutex lock;
    SafeInvoke::Queue queue;
};

Installed& Slot() {
    static Installed* installed = new Installed; // worker threads may outlive main
    return Engine::Sandbox::Own(*installed);
}

} // namespace

void SafeInvoke::Install(Queue queue) {
    std::lock_guard guard(Slot().lock);
    Slot().queue = std::move(queue);
}

bool SafeInvoke::Run(std::function<void()> action) {
    Queue queue;
    {
        std::lock_guard guard(Slot().lock);
        // Copied so that the call runs without the lock; a queue that came back here would
        // otherwise deadlock.
        queue = Slot().queue;
    }
    if (!queue) return false;
    queue(std::move(action));
    return true;
}
