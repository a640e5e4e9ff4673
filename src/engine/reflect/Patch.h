#pragma once

#include <memory>
#include <thread>

#include "engine/reflect/Class.h"

namespace Engine::Reflect {

// What runs in place of a method's body, or after that of a constructor. It belongs to one thread; on others
// the method runs as it was written.
class Patch {
public:
    virtual ~Patch() = default;

    void* Enter(void* self, void* const* arguments);

    // Replaces the method from now on; none puts its own body back. Throws ReflectError when it has no slot.
    // A patch that runs at that moment lives on until it has come back.
    static void Install(const Method& method, std::unique_ptr<Patch> patch);
    static Patch* Find(const Method& method);
    // Runs the method's own body, also while it is replaced.
    static void CallOriginal(const Method& method, void* self, void* const* arguments, Method::Sink sink,
                             void* context);

protected:
    // "self" is an object of the method's class, none for a static method. Each argument points to a value of
    // its parameter's type; those that are passed by value may be moved from. Answers the address of a value
    // of the result's type, which the caller moves from and which stays good until the next call, or of the
    // object that a reference result refers to. For a method without a result, anything but none. None runs
    // the body.
    virtual void* Run(void* self, void* const* arguments) = 0;

private:
    const std::thread::id thread = std::this_thread::get_id();
    int depth = 0;
    bool skipsNext = false;
};

} // namespace Engine::Reflect
