#pragma once

namespace Engine::Reflect {

// What runs in place of a method's body, or after that of a constructor.
class Patch {
public:
    virtual ~Patch() = default;

    // "self" is an object of the method's class, none for a static method. Each argument points to a value of
    // its parameter's type; those that are passed by value may be moved from. Answers the address of a value
    // of the result's type, which the caller moves from and which stays good until the next call, or of the
    // object that a reference result refers to. For a method without a result, anything but none. For a
    // routine, the address of a pointer to the Routine that it goes on with, or to none when it is over. If
    // the answer is none, the method's own body runs.
    virtual void* Run(void* self, void* const* arguments) = 0;
};

} // namespace Engine::Reflect
