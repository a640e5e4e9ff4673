/*
 * Keeps the one current set of vendor kits and delivers the kits' calls to scene objects. Callers
 * reach a kit through Current, while Tell goes the other way and finds its target by name and
 * reflection.
 */
#include "program/channels/VendorKits.h"

#include <memory>

#include "engine/core/EngineLog.h"
#include "engine/core/Value.h"
#include "engine/reflect/Registry.h"
#include "engine/scene/Object.h"
#include "engine/scene/World.h"

using namespace Engine;

namespace Client::SDK {

namespace {

// Not owned here, so whoever installs an object must replace it before destroying it.
VendorKits* installed = nullptr;

} // namespace

VendorKits& VendorKits::Current() {
    // The base class answers as if no kit were there, which spares callers a null check.
    static VendorKits none;
    return installed ? *installed : none;
}

void VendorKits::Install(VendorKits* kits) { installed = kits; }

void VendorKits::Tell(const std::string& object, const std::string& method, const Texts& arguments) {
    if (const Ref<Object> target = World::Current().Find(object))
        for (const std::unique_ptr<Component>& component : target->Components()) {
            const Reflect::Instance instance = Reflect::Instance::Of(component.get());
            // The first component with such a method takes the call and the search ends; later
            // ones with the same method aren't called.
            if (!instance.Type() || instance.Type()->FindMethods(method).empty()) continue;
            Reflect::CallMethod(instance, method, std::vector<Value>(arguments.begin(), arguments.end()));
            return;
        }
    EngineLog::Error("Nobody takes {0}.{1} of a vendor's kit", object, method);
}

} // namespace Client::SDK
