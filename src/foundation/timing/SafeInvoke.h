#pragma once

#include <functional>

// Hands an action from any thread to the main thread. Empty until the first ThreadHelper fills it.
class SafeInvoke {
public:
    using Queue = std::function<void(std::function<void()>)>;
    static void Install(Queue queue);
    // False, and the action is dropped, while nothing is installed.
    static bool Run(std::function<void()> action);
};
