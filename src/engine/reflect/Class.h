#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string_view>
#include <typeinfo>
#include <vector>

#include "engine/reflect/Type.h"

namespace Engine::Reflect {

struct Class;
struct Lineage;
struct Slot;

struct Field {
    std::string_view name;
    const Type* type = nullptr;
    const Class* owner = nullptr; // the class that declares it
    std::uint32_t offset = 0;     // in the owner
    void* address = nullptr;      // of a static field
    bool isConst = false;
    bool isPublic = false;

    bool IsStatic() const noexcept { return address != nullptr; }
    // Where the value lies. "object" is an object of the owner; none will do for a static field.
    void* In(void* object) const noexcept { return address ? address : static_cast<char*>(object) + offset; }
};

struct Parameter {
    const Type* type = nullptr;
    bool isOutput = false; // a reference that the method may write to
    bool isValue = false;  // passed as a value of its own, which is moved from
};

struct Method {
    // Takes the result of a call, which lives until it comes back; none for void.
    using Sink = void (*)(void* context, void* result);

    std::string_view name; // "new" for a constructor
    int overload = 0;      // counts the methods of this name in their class, in the order of the header
    const Class* owner = nullptr; // the class that declares it
    const Type* result = nullptr; // of a constructor, the class
    // Moves an object that the method returned by value to a place of its own; none for other results.
    std::shared_ptr<void> (*keep)(void* result) = nullptr;
    std::span<const Parameter> parameters;
    bool isStatic = false; // constructors too
    bool isVirtual = false;
    bool returnsReference = false;

    // The lowest way to call: "self" is an object of the owner, each argument points to a value of exactly
    // its parameter's type. A virtual method runs as the object's class has it. A constructor gives a new
    // object that the sink owns. Registry.h has calls that check and convert.
    void Invoke(void* self, void* const* arguments, Sink sink, void* context) const {
        invoke(target, self, arguments, sink, context);
    }
    // The same, but the body of this very class runs, even if the object's class overrides it.
    void InvokeBody(void* self, void* const* arguments, Sink sink, void* context) const;

    // False for one that is declared only, or pure.
    bool HasBody() const;
    // The place where a script can take the method over; none when it has no slot.
    Slot* FindSlot() const noexcept { return slot; }

    // What the calls above use.
    void (*invoke)(const void* target, void* self, void* const* arguments, Sink sink,
                   void* context) = nullptr;
    const void* target = nullptr;        // the member pointer
    const void* const* direct = nullptr; // the body of a virtual method
    Slot* slot = nullptr;
};

struct Base {
    const std::type_info* exact = nullptr;
    void* (*cast)(void*) = nullptr;
};

// One class of the sources. All of them live as long as the program.
struct Class {
    std::string_view name; // "Client.UI.Buy.BuyUIPresenter"
    const std::type_info* exact = nullptr;
    std::uint32_t size = 0;
    std::span<const Base> bases;
    std::span<const Field> fields;   // its own only
    std::span<const Method> methods; // its own only
    bool isAbstract = false;
    bool isPatchable = false; // its methods get slots

    // A new object made without arguments; the caller owns it. Throws ReflectError for an abstract class and
    // for one that can't be made so.
    void* Create() const;
    void Destroy(void* object) const;

    // The object as its base class "base", or none when that isn't one.
    void* Cast(void* object, const Class& base) const;
    bool IsA(const Class& base) const;

    // The next three look in this class first, then in its bases; none when there is no such member.
    // A field "title_" also answers to "title".
    const Field* FindField(std::string_view name) const;
    const Method* FindMethod(std::string_view name, int overload = 0) const;
    // All overloads of the nearest class that has the name.
    std::vector<const Method*> FindMethods(std::string_view name) const;

    void* (*create)() = nullptr;
    void (*destroy)(void*) = nullptr;
    void* (*copy)(const void*) = nullptr; // none when objects can't be copied
    // The real class of an object and where it begins; none for a class without virtual methods.
    const std::type_info* (*identify)(void* object, void** whole) = nullptr;
    mutable const Lineage* lineage = nullptr; // filled before anybody can ask for the class
};

struct Enumeration {
    struct Member {
        std::string_view name;
        std::int64_t number;
    };

    std::string_view name; // "Client.Battle.AimMode"
    const std::type_info* exact = nullptr;
    std::span<const Member> members; // in the order of the source

    const Member* Find(std::string_view name) const;
    // The first one with this number.
    const Member* Find(std::int64_t number) const;
};

} // namespace Engine::Reflect
