#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Routine.h"

namespace Engine {

class Component;

// The named calls of all components of a world, in engine time.
class Calls {
public:
    struct Call {
        Component* owner = nullptr; // none once cancelled
        std::string name;
        double due = 0;
        float period = 0; // 0: once
        std::function<void()> action;
        WhenInactive inactive = WhenInactive::GoOn;
        std::uint64_t number = 0;
    };

    void Add(Call call);
    void Cancel(const Component& owner, std::string_view name);
    void CancelAll(const Component& owner);
    bool IsPending(const Component& owner, std::string_view name) const;

    // Runs what is due, earliest first. A call that comes in meanwhile waits for the next time.
    void Run(double now);

private:
    std::vector<Call> calls;
    std::vector<Call> incoming;
    std::uint64_t nextNumber = 0;
    bool running = false;
};

} // namespace Engine
