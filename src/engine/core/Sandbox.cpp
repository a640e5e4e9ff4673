#include "engine/core/Sandbox.h"

#include <algorithm>
#include <exception>

#include "engine/core/EngineLog.h"

namespace Engine {

namespace {

thread_local Sandbox* current = nullptr;

} // namespace

Sandbox::Scope::Scope(Sandbox& sandbox) : outer(std::exchange(current, &sandbox)) {}

Sandbox::Scope::~Scope() { current = outer; }

Sandbox* Sandbox::Current() { return current; }

Sandbox::~Sandbox() {
    const Scope inside(*this);
    posted.clear();
    do {
        while (!endings.empty()) { // an ending may make a singleton anew, which must end too
            const std::function<void()> end = std::move(endings.back());
            endings.pop_back();
            end();
        }
    } while (Work()); // what has ended may leave work, as closed sockets do
}

void Sandbox::AddTurn(const void* owner, std::function<bool()> turn) {
    if (std::ranges::none_of(turns, [&](const auto& one) { return one.first == owner; }))
        turns.emplace_back(owner, std::move(turn));
}

void Sandbox::RemoveTurn(const void* owner) {
    std::erase_if(turns, [&](const auto& one) { return one.first == owner; });
}

bool Sandbox::Work() {
    const Scope inside(*this);
    bool worked = !posted.empty();
    for (const std::function<void()>& action : std::exchange(posted, {}))
        action();
    for (std::size_t i = 0; i < turns.size(); ++i) {
        const std::function<bool()> turn = turns[i].second; // a copy, as it may add and remove others
        try {
            worked |= turn();
        } catch (const std::exception& error) {
            EngineLog::Error("Work in the background has failed: {0}", error.what());
            worked = true;
        }
    }
    return worked;
}

} // namespace Engine
