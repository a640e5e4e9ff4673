#pragma once

#include <atomic>
#include <memory>
#include <thread>
#include <vector>

#include "engine/reflect/Class.h"
#include "engine/reflect/Patch.h"
#include "engine/scene/Routine.h"

namespace Engine::Reflect {

// The patches of one method: what its slot leads to while there are any. Each is for one class that has the
// method, as its own or from a base, and acts as an override there would: an object gets the patch of the
// nearest of its classes. A static method has one patch, under whichever class it was named.
//
// They run on the thread that installed them; on others the method runs as it was written.
class Patches {
public:
    // Replaces the method for objects of "type" from now on; none takes that patch away. A patch that runs at
    // that moment lives on until it has come back. Throws ReflectError when the method has no slot, or when
    // it can't tell objects of "type" from others.
    static void Install(const Class& type, const Method& method, std::shared_ptr<Patch> patch);
    // Runs what "type" would have without a patch of its own: that of a base, else the method's body.
    static void CallOriginal(const Class& type, const Method& method, void* self, void* const* arguments,
                             Method::Sink sink, void* context);

    // Runs the patch for this object, and answers as Patch::Run does.
    void* Enter(void* self, void* const* arguments);

    explicit Patches(const Method& method) : method(method) {}

private:
    struct Entry {
        const Class* type;
        std::shared_ptr<Patch> patch;
    };

    static Patches& Of(const Method& method);
    // A routine whose body passes the patch of "type" by.
    static Routine PassBy(const Class* type, const Method& method, Routine body);
    const Entry* Choose(void* self, const Class* above) const;

    const Method& method;
    std::atomic<std::thread::id> thread;
    std::vector<Entry> entries;
    const Class* passed = nullptr; // the next call looks at the bases of this class only
    std::shared_ptr<Patch> last;   // holds the result that its caller has yet to fetch
};

} // namespace Engine::Reflect
