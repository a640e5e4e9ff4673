/*
 * Swaps the waiting actions into the runner's own list under the lock, then runs them with the
 * lock free.
 */
#include "foundation/timing/ActionQueue.h"

#include "engine/core/EngineLog.h"

void ActionQueue::Add(std::function<void()> action) {
    // The thread is compared first, so other threads don't read inPass, which no lock guards.
    if (std::this_thread::get_id() == runner && inPass) {
        running.push_back(std::move(action));
        return;
    }
    std::lock_guard guard(lock);
    waiting.push_back(std::move(action));
}

void ActionQueue::Run() {
    if (inPass) return; // called by an action that runs frames of its own
    {
        std::lock_guard guard(lock);
        running.swap(waiting);
    }
    inPass = true;
    for (std::size_t i = 0; i < running.size(); ++i) { // actions may add others
        // Moved out first, because an action that adds another may reallocate the list.
        const std::function<void()> action = std::move(running[i]);
        if (!action) continue;
        try {
            action();
        } catch (const std::exception& error) {
            Engine::EngineLog::Error("ThreadHelper action error: {0}\n{1}", error.what(), "");
        }
    }
    inPass = false;
    running.clear();
}
