/*
 * Collects the listed modules into one Index at the first lookup and answers every search by name
 * or C++ type from it. Building the Index also gives each class its Lineage, on which Cast, IsA
 * and the searches for fields and methods rest, so a lookup has to come before them. Instance uses
 * the same lookups to get from a known class to the real one of an object. The searches answer
 * null or an empty list when nothing fits; Create, Destroy and Instance::Find throw.
 */
#include "engine/reflect/Registry.h"

#include <algorithm>
#include <map>
#include <typeindex>
#include <unordered_map>
#include <unordered_set>

#include "engine/core/Text.h"
#include "engine/reflect/Lookup.h"
#include "engine/reflect/Registration.h"

namespace Engine::Reflect {

// All base classes of a class, with the way to each one's part of an object.
struct Lineage {
    // The casts are applied in order, each to the result of the one before, and lead from the
    // object to this base's part of it.
    struct Ancestor {
        const Class* type;
        std::vector<void* (*)(void*)> casts;
    };
    std::vector<Ancestor> ancestors;
};

namespace {

// Set before any code runs, so that modules can be listed by the initializers of other sources in
// whatever order those run.
constinit Module* firstModule = nullptr;

std::string Replaced(std::string_view name, std::string_view from, std::string_view to) {
    std::string result(name);
    // Goes on behind the inserted text, so that it isn't searched again: "A.B.C" becomes
    // "A::B::C". "from" must not be empty.
    for (std::size_t at = 0; (at = result.find(from, at)) != result.npos; at += to.size())
        result.replace(at, from.size(), to);
    return result;
}
std::string WithColons(std::string_view name) { return Replaced(name, ".", "::"); }
std::string WithDots(std::string_view name) { return Replaced(name, "::", "."); }

// The string_view keys point into the registered tables. Where two entries share a key, emplace
// keeps the first.
struct Index {
    std::unordered_map<std::string_view, const Class*> classes;
    std::unordered_map<std::string, const Class*> classesByCppName;
    std::unordered_map<std::type_index, const Class*> classesByType;
    // Compares addresses only. One type may have several type_info objects, for example in
    // different shared libraries, so a miss here proves nothing and classesByType decides.
    std::unordered_map<const std::type_info*, const Class*> classesByAddress; // a quick way for nearly all
    std::unordered_map<std::string_view, const Enumeration*> enumerations;
    std::unordered_map<std::type_index, const Enumeration*> enumerationsByType;
    std::unordered_map<std::type_index, const Type*> types;
    std::map<std::pair<Kind, const Class*>, const Type*> handles; // by what they lead to
    std::vector<const Class*> sorted;
    std::vector<std::unique_ptr<Lineage>> lineages;

    // All classes have to be in the maps before the first lineage is made, since a base may come
    // from a module further down the chain.
    Index() {
        for (const Module* module = firstModule; module; module = module->next) {
            for (const Class& one : module->classes) {
                classes.emplace(one.name, &one);
                classesByCppName.emplace(WithColons(one.name), &one);
                classesByType.emplace(*one.exact, &one);
                classesByAddress.emplace(one.exact, &one);
                sorted.push_back(&one);
            }
            for (const Enumeration& one : module->enumerations) {
                enumerations.emplace(one.name, &one);
                enumerationsByType.emplace(*one.exact, &one);
            }
        }
        // Makes the order of Classes and Subclasses independent of the order in which modules were
        // listed.
        std::sort(sorted.begin(), sorted.end(),
                  [](const Class* a, const Class* b) { return a->name < b->name; });
        for (const Class* one : sorted)
            AddLineage(*one);
        AddTypes();
    }

private:
    // Makes the lineage of the bases first and builds on it. For C from B from A, B gets A by [B
    // to A]; C gets B by [C to B], then A by [C to B, B to A]. A lineage that exists is used
    // again.
    const Lineage& AddLineage(const Class& type) {
        if (type.lineage) return *type.lineage;
        auto lineage = std::make_unique<Lineage>();
        for (const Base& base : type.bases) {
            const auto found = classesByType.find(*base.exact);
            // A base that isn't registered is left out, and with it whatever lies above it.
            if (found == classesByType.end()) continue;
            lineage->ancestors.push_back({found->second, {base.cast}});
            // Taken by value, because the step to the direct base is put in front of its casts and
            // the base's own lineage must stay as it is.
            for (Lineage::Ancestor further : AddLineage(*found->second).ancestors) {
                further.casts.insert(further.casts.begin(), base.cast);
                lineage->ancestors.push_back(std::move(further));
            }
        }
        type.lineage = lineage.get();
        lineages.push_back(std::move(lineage));
        return *type.lineage;
    }

    // Starts from the basic types and those of all fields and methods, and follows each to the
    // types it is made of until no new one turns up.
    void AddTypes() {
        std::unordered_set<const Type*> seen;
        std::vector<const Type*> open = {
            &typeOf<bool>,          &typeOf<std::int8_t>,  &typeOf<std::uint8_t>,  &typeOf<std::int16_t>,
            &typeOf<std::uint16_t>, &typeOf<std::int32_t>, &typeOf<std::uint32_t>, &typeOf<std::int64_t>,
            &typeOf<std::uint64_t>, &typeOf<long long>,    &typeOf<float>,         &typeOf<double>,
            &typeOf<std::string>,   &typeOf<glm::vec2>,    &typeOf<glm::vec3>,     &typeOf<glm::vec4>,
            &typeOf<glm::quat>,     &typeOf<Value>};
        for (const Class* one : sorted) {
            for (const Field& field : one->fields)
                open.push_back(field.type);
            for (const Method& method : one->methods) {
                open.push_back(method.result);
                for (const Parameter& parameter : method.parameters)
                    open.push_back(parameter.type);
            }
        }
        while (!open.empty()) {
            const Type* type = open.back();
            open.pop_back();
            // Types without an element or key push null, which is dropped here. "seen" also ends
            // the walk for types that lead back to themselves.
            if (!type || !seen.insert(type).second) continue;
            if (type->exact) types.emplace(*type->exact, type);
            // Notes which Ref or Ptr type leads to a class, so that FindHandleType can go from the
            // class to its handle. The element is matched by its C++ name.
            if (type->kind == Kind::Ref || (type->kind == Kind::Ptr && type->name.starts_with("Engine::"))) {
                const auto target = classesByCppName.find(std::string(type->element->name));
                if (target != classesByCppName.end())
                    handles.emplace(std::pair(type->kind, target->second), type);
            }
            open.push_back(type->element);
            open.push_back(type->key);
            // Only for this kind may "access" be read as a FunctionAccess.
            if (type->kind != Kind::Function) continue;
            const auto& access = *static_cast<const FunctionAccess*>(type->access);
            open.push_back(access.result);
            for (const Parameter& parameter : access.parameters)
                open.push_back(parameter.type);
        }
    }
};

// Built once, at the first call; a module listed after that is not found. The constructor of Index
// must not use the lookups below, as they would come back here before it is done.
const Index& All() {
    static const Index index;
    return index;
}

template <class Map, class Key>
typename Map::mapped_type Look(const Map& map, const Key& key) {
    const auto found = map.find(key);
    return found == map.end() ? nullptr : found->second;
}

} // namespace

// Puts the module at the front of the chain. Each may be listed only once, since a second time
// would close the chain into a ring and the Index would never be finished.
bool List(Module& module) {
    module.next = firstModule;
    firstModule = &module;
    return true;
}

const Type* FindType(const std::type_info& type) { return Look(All().types, std::type_index(type)); }

const Type* FindHandleType(Kind kind, const Class& target) {
    return Look(All().handles, std::pair(kind, &target));
}

// Tries the dotted name first, which needs no string to be made. Only a name with "::" is worth a
// search by C++ name.
const Class* FindClass(std::string_view name) {
    if (const Class* found = Look(All().classes, name)) return found;
    return name.find("::") == name.npos ? nullptr : Look(All().classesByCppName, std::string(name));
}
const Class* FindClass(const std::type_info& type) {
    if (const Class* found = Look(All().classesByAddress, &type)) return found;
    return Look(All().classesByType, std::type_index(type));
}
const Enumeration* FindEnumeration(std::string_view name) {
    if (const Enumeration* found = Look(All().enumerations, name)) return found;
    return name.find("::") == name.npos ? nullptr : Look(All().enumerations, WithDots(name));
}
const Enumeration* FindEnumeration(const std::type_info& type) {
    return Look(All().enumerationsByType, std::type_index(type));
}

std::span<const Class* const> Classes() { return All().sorted; }

// Includes indirect subclasses but not the class itself, in order of name.
std::vector<const Class*> Subclasses(const Class& base) {
    std::vector<const Class*> found;
    for (const Class* one : All().sorted)
        if (one != &base && one->IsA(base)) found.push_back(one);
    return found;
}

// Looks through one level only: a pointer to a class finds that class, a list of such pointers
// finds none.
const Class* Type::FindClass() const {
    const Type* object = kind == Kind::Object ? this : element;
    if (!object || object->kind != Kind::Object) return nullptr;
    return Look(All().classesByCppName, std::string(object->name));
}

const Enumeration* Type::FindEnumeration() const {
    return exact ? Reflect::FindEnumeration(*exact) : nullptr;
}

void* Class::Create() const {
    if (!create) throw ReflectError(std::string(name) + " can't be made without arguments");
    return create();
}

void Class::Destroy(void* object) const {
    // Comes before the check below, so null is accepted even for a class that can't be destroyed.
    if (!object) return;
    if (!destroy) throw ReflectError(std::string(name) + " can't be destroyed by name");
    destroy(object);
}

// Goes from a class to its bases only. "object" must be the address of this class's part. If a
// base can be reached in several ways, the first in the lineage is taken.
void* Class::Cast(void* object, const Class& base) const {
    if (this == &base || !object) return object;
    for (const Lineage::Ancestor& ancestor : lineage->ancestors) {
        if (ancestor.type != &base) continue;
        // A step answers null when its base is ambiguous, and that null must not be handed to the
        // next step.
        for (void* (*cast)(void*) : ancestor.casts)
            object = object ? cast(object) : nullptr;
        return object;
    }
    return nullptr;
}

// Looks at the lineage alone, so it can say yes to a base for which Cast finds no single address.
bool Class::IsA(const Class& base) const {
    return this == &base ||
           std::any_of(lineage->ancestors.begin(), lineage->ancestors.end(),
                       [&](const Lineage::Ancestor& ancestor) { return ancestor.type == &base; });
}

// Also accepts the name without its closing underscore: "speed" finds "speed_", as 6 is 5 + 1,
// while "speed_" doesn't find "speed". The class's own fields come before those of its bases.
const Field* Class::FindField(std::string_view wanted) const {
    const auto isWanted = [&](const Field& field) {
        return field.name == wanted || (field.name.size() == wanted.size() + 1 && field.name.back() == '_' &&
                                        field.name.starts_with(wanted));
    };
    for (const Field& field : fields)
        if (isWanted(field)) return &field;
    for (const Lineage::Ancestor& ancestor : lineage->ancestors)
        for (const Field& field : ancestor.type->fields)
            if (isWanted(field)) return &field;
    return nullptr;
}

// Answers all overloads from the first class that has the name, as in C++, where a method hides
// those of its bases. Constructors are not inherited, so "new" ends with the class itself.
std::vector<const Method*> Class::FindMethods(std::string_view wanted) const {
    std::vector<const Method*> found;
    const auto look = [&](const Class& type) {
        for (const Method& method : type.methods)
            if (method.name == wanted) found.push_back(&method);
        return !found.empty();
    };
    if (look(*this) || wanted == "new") return found;
    for (const Lineage::Ancestor& ancestor : lineage->ancestors)
        if (look(*ancestor.type)) break;
    return found;
}

// An overload of a base is not found when a nearer class has a method of that name, even if its
// number isn't there.
const Method* Class::FindMethod(std::string_view wanted, int overload) const {
    for (const Method* method : FindMethods(wanted))
        if (method->overload == overload) return method;
    return nullptr;
}

bool Method::HasBody() const {
    if (!target) return invoke != nullptr;
    if (isVirtual) return direct && *direct;
    // A method that nobody wrote is linked as address 0.
    std::uintptr_t body;
    // Reads the first word only, which for a method that isn't virtual holds the address of its
    // code.
    std::memcpy(&body, target, sizeof body);
    return body != 0;
}

// Calling a virtual method through its member pointer would end up in the object's override. The
// pointer made here from "direct" runs this class's own body instead, so "direct" has to lead to
// one; HasBody tells.
void Method::InvokeBody(void* self, void* const* arguments, Sink sink, void* context) const {
    if (!isVirtual) return Invoke(self, arguments, sink, context);
    // A member pointer of a plain method: the address and no shift of "self".
    const std::uintptr_t body[2] = {reinterpret_cast<std::uintptr_t>(*direct), 0};
    invoke(body, self, arguments, sink, context);
}

const Enumeration::Member* Enumeration::Find(std::string_view wanted) const {
    for (const Member& member : members)
        if (member.name == wanted) return &member;
    return nullptr;
}

// If several members share a number, the first in the table is the answer.
const Enumeration::Member* Enumeration::Find(std::int64_t number) const {
    for (const Member& member : members)
        if (member.number == number) return &member;
    return nullptr;
}

void* Instance::As(const Class& base) const { return type ? type->Cast(address, base) : nullptr; }

void* Instance::As(const std::type_info& base) const {
    const Class* wanted = FindClass(base);
    return wanted ? As(*wanted) : nullptr;
}

// Finds the real class by "identify" and moves the address to the whole object along with it. If
// that class isn't registered, the known class stays, with the address that was given and not
// "whole", which would not fit it.
Instance Instance::Of(const Class& known, void* address, std::shared_ptr<void> owner) {
    if (!address) return {};
    void* whole = address;
    if (known.identify)
        if (const Class* real = FindClass(*known.identify(address, &whole)))
            return Instance(*real, whole, std::move(owner));
    return Instance(known, address, std::move(owner));
}

// Each class goes with its own address: the real one with "whole", the known one with "part". The
// known class is used only if the real one isn't registered.
Instance Instance::Find(const std::type_info& real, void* whole, const std::type_info& known, void* part,
                        std::shared_ptr<void> owner) {
    if (const Class* type = FindClass(real)) return Instance(*type, whole, std::move(owner));
    if (const Class* type = FindClass(known)) return Instance(*type, part, std::move(owner));
    throw ReflectError(TypeName(known) + " is not in the registry");
}

} // namespace Engine::Reflect
