/*
 * Keeps the patches of each method by class and points the method's slot at them while there are
 * any. Install edits the entries and then sets the slot. Enter answers a call by letting Choose
 * pick the entry for the object's class. CallOriginal runs the body with "passed" set, so that the
 * next Enter skips that class and falls to a base's patch or, with none left, to the body.
 */
#include "engine/reflect/Patches.h"

#include <string>
#include <unordered_map>
#include <utility>

#include "engine/core/Format.h"
#include "engine/reflect/Lookup.h"
#include "engine/reflect/Slot.h"

namespace Engine::Reflect {

namespace {

const Class* ClassOfPatch(const Class& named, const Method& method) {
    return method.isStatic ? method.owner : &named;
}

} // namespace

// The patches are never destroyed: another thread may have read the slot just before it was emptied.
Patches& Patches::Of(const Method& method) {
    // The slot keeps the address of an element, which an unordered_map leaves in place when it
    // grows.
    static auto& all = *new std::unordered_map<const Method*, Patches>;
    return all.try_emplace(&method, method).first->second;
}

void Patches::Install(const Class& named, const Method& method, std::shared_ptr<Patch> patch) {
    Slot* const slot = method.FindSlot();
    if (!slot) throw ReflectError(Format("{0}.{1} has no patch slot", named.name, method.name));
    const Class* const type = ClassOfPatch(named, method);
    // Without "identify" an object's real class can't be told, so only an entry of the owner,
    // which Choose takes unchecked, can be used.
    if (type != method.owner && !method.owner->identify)
        throw ReflectError(
            Format("{0}.{1} can only be patched for all objects of {2}, which has no virtual method",
                   named.name, method.name, method.owner->name));
    Patches& patches = Of(method);
    patches.thread = std::this_thread::get_id();
    patches.last = nullptr;
    // At most one entry stays for each class, and an empty patch just takes the old one away.
    std::erase_if(patches.entries, [&](const Entry& entry) { return entry.type == type; });
    if (patch) patches.entries.push_back({type, std::move(patch)});
    __atomic_store_n(&slot->patches, patches.entries.empty() ? nullptr : &patches, __ATOMIC_RELEASE);
}

// Sets "passed" only right before the body is awaited, as a routine looks at the slot in its first step.
Routine Patches::PassBy(const Class* type, const Method& method, Routine body) {
    // The slot is read anew, since the last patch may have gone between the call and this first
    // step.
    if (Patches* const patches = method.FindSlot()->patches) patches->passed = type;
    co_await std::move(body);
}

void Patches::CallOriginal(const Class& named, const Method& method, void* self, void* const* arguments,
                           Method::Sink sink, void* context) {
    Patches* const patches = method.FindSlot() ? method.FindSlot()->patches : nullptr;
    if (!patches) return method.InvokeBody(self, arguments, sink, context);
    if (IsRoutine(*method.result)) {
        struct Context {
            const Class* type;
            const Method& method;
            Method::Sink sink;
            void* context;
        } wrapped{ClassOfPatch(named, method), method, sink, context};
        return method.InvokeBody(
            self, arguments,
            [](void* place, void* body) {
                const auto& [type, method, sink, context] = *static_cast<Context*>(place);
                Routine routine = PassBy(type, method, std::move(*static_cast<Routine*>(body)));
                sink(context, &routine);
            },
            &wrapped);
    }
    // The body's first step is to look at the slot, which then passes this class by once.
    struct Pass {
        Patches& patches;
        ~Pass() { patches.passed = nullptr; }
    } pass{*patches};
    patches->passed = ClassOfPatch(named, method);
    method.InvokeBody(self, arguments, sink, context);
}

// With entries for Base and Derived, a Derived object gets Derived's, whichever was installed
// first. With "above" as Derived that entry is skipped and Base's is left.
const Patches::Entry* Patches::Choose(void* self, const Class* above) const {
    const Entry* nearest = nullptr;
    for (const Entry& entry : entries) {
        if (above && (above == entry.type || !above->IsA(*entry.type))) continue;
        if (entry.type != method.owner && !Instance::Of(*method.owner, self).Type()->IsA(*entry.type))
            continue;
        if (!nearest || entry.type->IsA(*nearest->type)) nearest = &entry;
    }
    return nearest;
}

void* Patches::Enter(void* self, void* const* arguments) {
    if (std::this_thread::get_id() != thread) return nullptr;
    // Cleared before the patch runs, so that calls made from within it choose afresh.
    const Entry* const entry = Choose(self, std::exchange(passed, nullptr));
    if (!entry) return nullptr;
    // A copy, because Run may install another patch and so erase or move the entry.
    std::shared_ptr<Patch> running = entry->patch;
    void* const result = running->Run(self, arguments);
    last = std::move(running);
    return result;
}

} // namespace Engine::Reflect
