#include "engine/reflect/Patch.h"

#include <string>
#include <vector>

#include "engine/reflect/Registry.h"
#include "engine/reflect/Slot.h"

namespace Engine::Reflect {

void* Patch::Enter(void* self, void* const* arguments) {
    if (std::this_thread::get_id() != thread) return nullptr;
    if (skipsNext) {
        skipsNext = false;
        return nullptr;
    }
    struct Running {
        Patch* patch;
        ~Running() { --patch->depth; }
    } running{this};
    ++depth;
    return Run(self, arguments);
}

void Patch::Install(const Method& method, std::unique_ptr<Patch> patch) {
    Slot* const slot = method.FindSlot();
    if (!slot)
        throw ReflectError(std::string(method.owner->name) + "." + std::string(method.name) +
                           " has no patch slot");
    Patch* const old = __atomic_exchange_n(&slot->patch, patch.release(), __ATOMIC_ACQ_REL);
    // One that runs right now, and whose result is still to be fetched, goes with a later call.
    static std::vector<std::unique_ptr<Patch>> removed;
    std::erase_if(removed, [](const std::unique_ptr<Patch>& one) { return one->depth == 0; });
    if (old) removed.emplace_back(old);
}

Patch* Patch::Find(const Method& method) { return method.FindSlot() ? method.FindSlot()->patch : nullptr; }

void Patch::CallOriginal(const Method& method, void* self, void* const* arguments, Method::Sink sink,
                         void* context) {
    Patch* const patch = Find(method);
    if (!patch) return method.InvokeBody(self, arguments, sink, context);
    // The body's first step is to look at the slot, which then lets it pass once.
    struct Pass {
        const Method& method;
        Patch* patch;
        ~Pass() {
            if (Find(method) == patch) patch->skipsNext = false;
        }
    } pass{method, patch};
    patch->skipsNext = true;
    method.InvokeBody(self, arguments, sink, context);
}

} // namespace Engine::Reflect
