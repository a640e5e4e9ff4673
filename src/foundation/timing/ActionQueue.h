#pragma once

#include <functional>
#include <mutex>
#include <thread>
#include <vector>

// Actions from any thread, run by one.
class ActionQueue {
public:
    explicit ActionQueue(std::thread::id runner = std::this_thread::get_id()) : runner(runner) {}

    void Add(std::function<void()> action);

    // Runs what was queued, outside the lock. What the actions themselves queue runs in the same pass, after
    // the others; what other threads queue meanwhile waits for the next. An error is logged and the next one
    // runs.
    void Run();

private:
    const std::thread::id runner;
    std::mutex lock;
    std::vector<std::function<void()>> waiting;
    std::vector<std::function<void()>> running; // only for the thread that runs the actions
    bool inPass = false;                        // the same
};
