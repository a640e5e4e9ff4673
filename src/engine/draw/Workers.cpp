/*
 * Spreads numbered pieces of work over the calling thread and helpers that sleep between rounds.
 * ForEach announces a round under the mutex, works along, and returns only when no helper is busy.
 */
#include "engine/draw/Workers.h"

#include <algorithm>

namespace Engine {

Workers::Workers(int helpers) {
    for (int i = 0; i < helpers; ++i)
        threads.emplace_back([this] { Help(); });
}

Workers::~Workers() {
    {
        const std::lock_guard lock(mutex);
        leaving = true;
    }
    begin.notify_all();
    for (std::thread& thread : threads)
        thread.join();
}

Workers& Workers::Shared() {
    // hardware_concurrency may answer 0; then there are no helpers and the caller does all pieces
    // itself.
    static Workers workers(std::clamp(static_cast<int>(std::thread::hardware_concurrency()) - 1, 0, 3));
    return workers;
}

void Workers::ForEach(int pieces, const std::function<void(int)>& todo) {
    const std::lock_guard turn(callers);
    {
        const std::lock_guard lock(mutex);
        work = &todo;
        count = pieces;
        next = 0;
        ++round;
    }
    begin.notify_all();
    TakePieces(todo);
    // A helper that hasn't woken up by now has missed this round: nobody waits for it.
    std::unique_lock lock(mutex);
    work = nullptr;
    end.wait(lock, [this] { return busy == 0; });
}

void Workers::TakePieces(const std::function<void(int)>& todo) {
    for (int piece = next++; piece < count; piece = next++)
        todo(piece);
}

void Workers::Help() {
    unsigned seen = 0;
    std::unique_lock lock(mutex);
    for (;;) {
        // Comparing rounds keeps a helper that is done from joining the same round again while
        // work is still set.
        begin.wait(lock, [&] { return leaving || (work && round != seen); });
        if (leaving) return;
        seen = round;
        ++busy;
        const std::function<void(int)>& todo = *work;
        lock.unlock();
        TakePieces(todo);
        lock.lock();
        if (--busy == 0) end.notify_one();
    }
}

} // namespace Engine
