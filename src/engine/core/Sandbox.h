#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <typeinfo>
#include <unordered_map>
#include <utility>
#include <vector>

#include "engine/core/RandomSource.h"
#include "engine/reflect/Marks.h"

namespace Engine {

// A program of its own inside this process, so that a client and its servers can run side by side in a test
// and leave nothing behind. It has its own singletons and random numbers, and no threads: what they would do
// waits for Work.
class REFL(hidden) Sandbox {
public:
    explicit Sandbox(std::uint64_t seed) : random(seed) {}
    ~Sandbox();
    Sandbox(const Sandbox&) = delete;
    Sandbox& operator=(const Sandbox&) = delete;

    // The thread works inside the sandbox for as long as the scope lives.
    class Scope {
    public:
        explicit Scope(Sandbox& sandbox);
        ~Scope();
        Scope(const Scope&) = delete;
        Scope& operator=(const Scope&) = delete;

    private:
        Sandbox* outer;
    };
    // The sandbox that this thread works in, or none.
    static Sandbox* Current();

    // What the accessor of a singleton returns: the static itself, or inside a sandbox a new one that ends
    // with it.
    template <class T>
    static T& Own(T& single) {
        Sandbox* const sandbox = Current();
        return sandbox ? sandbox->Single<T>(static_cast<const void*>(&single)) : single;
    }
    // The sandbox's own object of the class, made at its first use. The last one made ends first.
    template <class T>
    T& Single(const void* key = &typeid(T));
    void AtEnd(std::function<void()> action) { endings.push_back(std::move(action)); }

    // Instead of threads: an action runs once, a turn runs in every round and says if it did something.
    void Post(std::function<void()> action) { posted.push_back(std::move(action)); }
    void AddTurn(const void* owner, std::function<bool()> turn); // ignored if the owner has one already
    void RemoveTurn(const void* owner);
    // Runs one round of what was posted and of all turns. False when there was nothing to do.
    bool Work();

    SeededRandom random;
    std::vector<std::string> exceptions; // lines logged while one was being handled

private:
    std::unordered_map<const void*, void*> singles;
    std::vector<std::function<void()>> endings;
    std::vector<std::function<void()>> posted;
    std::vector<std::pair<const void*, std::function<bool()>>> turns;
};

template <class T>
T& Sandbox::Single(const void* key) {
    if (const auto found = singles.find(key); found != singles.end()) return *static_cast<T*>(found->second);
    T* const made = new T();
    singles[key] = static_cast<void*>(made);
    AtEnd([this, key, made] {
        singles.erase(key);
        delete made;
    });
    return *made;
}

} // namespace Engine
