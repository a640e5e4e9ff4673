/*
 * Leads a call of a replaceable method to the Patches in its slot, and gives null when the
 * method's own body has to run.
 */
#include "engine/reflect/Slot.h"

#include <exception>

#include "engine/core/EngineLog.h"
#include "engine/reflect/Patches.h"

namespace Engine::Reflect {

void* Enter(Slot& slot, const void* self, void* const* arguments) {
    // The test in Slot is relaxed and orders nothing, so the pointer is loaded again with acquire
    // before the object behind it is used.
    Patches* const patches = __atomic_load_n(&slot.patches, __ATOMIC_ACQUIRE);
    return patches ? patches->Enter(const_cast<void*>(self), arguments) : nullptr;
}

void* EnterQuietly(Slot& slot, const void* self, void* const* arguments) noexcept {
    try {
        return Enter(slot, self, arguments);
    } catch (const std::exception& error) {
        EngineLog::Error("a patch of a method that may not fail: {0}", error.what());
    } catch (...) {
        EngineLog::Error("a patch of a method that may not fail failed");
    }
    return nullptr;
}

int Exceptions() noexcept { return std::uncaught_exceptions(); }

} // namespace Engine::Reflect
