#pragma once

#include <atomic>
#include <condition_variable>
#include <functional>
#include <mutex>
#include <thread>
#include <vector>

namespace Engine {

// A few threads that help the calling one with work that falls into independent pieces.
class Workers {
public:
    explicit Workers(int helpers);
    ~Workers();
    Workers(const Workers&) = delete;
    Workers& operator=(const Workers&) = delete;

    // Three helpers at most, started at the first use.
    static Workers& Shared();

    // Runs the work for 0 to count - 1 and comes back when all is done. The work throws nothing.
    void ForEach(int count, const std::function<void(int)>& work);

private:
    void Help();
    void TakePieces(const std::function<void(int)>& todo);

    std::mutex callers; // one at a time
    std::mutex mutex;
    std::condition_variable begin, end;
    const std::function<void(int)>* work = nullptr; // while helpers may join; only under the mutex
    std::atomic<int> next = 0;
    int count = 0, busy = 0;
    unsigned round = 0;
    bool leaving = false;
    std::vector<std::thread> threads;
};

} // namespace Engine
