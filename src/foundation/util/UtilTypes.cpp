/*
 * Connects the tool box with the reflection registry. Apart from the search through namespaces,
 * the functions forward to Engine::Reflect and keep no state of their own.
 */
#include "foundation/util/Util.h"

#include "engine/core/Ptr.h"
#include "engine/core/Text.h"
#include "engine/reflect/Registry.h"
#include "foundation/util/NamedValues.h"

namespace Corvane::Tidewire::Common {

using Engine::Reflect::Class;

const Class* Util::GetType(std::string_view name) { return Engine::Reflect::FindClass(name); }

const Class* Util::GetType(std::string_view name, const std::vector<std::string>& namespaces) {
    name = Engine::Trimmed(name);
    // The plain name wins over the namespaces, and these are tried in their order: "Tank" with
    // {"A", "B"} tries "Tank", "A.Tank", "B.Tank".
    if (const Class* found = GetType(name)) return found;
    for (const std::string& space : namespaces)
        if (const Class* found = GetType(space + "." + std::string(name))) return found;
    return nullptr;
}

std::vector<const Class*> Util::GetSubClasses(const Class* base) {
    // The next line dereferences the pointer, so none is stopped here.
    if (!base) Engine::ThrowNone(typeid(Class));
    return Engine::Reflect::Subclasses(*base);
}

bool Util::IsAnonymousType(const std::type_info& type) { return type == typeid(NamedValues); }

Value Util::CloneObject(const Value& original) { return Engine::Reflect::Clone(original); }

} // namespace Corvane::Tidewire::Common
