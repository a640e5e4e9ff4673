#pragma once

#include <chrono>
#include <string>
#include <typeinfo>
#include <unordered_map>

#include "engine/scene/Component.h"

namespace Engine {

// While it lives, it adds up what the components' hooks take by class, and their named calls by name. For
// benchmarks; nothing is measured otherwise.
class HookTimes {
public:
    HookTimes() { current = this; }
    ~HookTimes() { current = nullptr; }
    HookTimes(const HookTimes&) = delete;
    HookTimes& operator=(const HookTimes&) = delete;

    std::unordered_map<const std::type_info*, double> hooks; // in seconds
    std::unordered_map<std::string, double> calls;

    template <class Action>
    static void OfHook(const Component& component, Action&& action) {
        if (!current) return action();
        const std::type_info* const type = &typeid(component); // it may destroy itself
        const double spent = Spent(action);
        if (current) current->hooks[type] += spent;
    }
    template <class Action>
    static void OfCall(const std::string& name, Action&& action) {
        if (!current) return action();
        double& sum = current->calls[name]; // the name may go with the call
        const double spent = Spent(action);
        if (current) sum += spent;
    }

private:
    template <class Action>
    static double Spent(Action&& action) {
        const auto start = std::chrono::steady_clock::now();
        action();
        return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
    }

    static inline HookTimes* current = nullptr;
};

} // namespace Engine
