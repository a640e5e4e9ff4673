/*
 * Turns C++ classes and functions into tables through which they can be used without knowing their
 * types. Sign and New reduce a function to a Signature, whose "invoke" takes the arguments as bare
 * addresses and hands the result to a sink; MethodOf and ConstructorOf join that with a name, an
 * owner and a slot. ClassOf gathers bases, fields and methods and adds those functions of Objects
 * that the class allows. A Module holds such tables, and List enters it in the registry.
 */
#pragma once

#include <cstddef>
#include <cstring>

#include "engine/reflect/Class.h"
#include "engine/reflect/Slot.h"
#include "engine/reflect/Types.h"

// What the registrations that the build writes are made of.
namespace Engine::Reflect {

// A link in the registry's chain. The registry keeps its address and pointers into both spans, so
// a module and its tables have to stay for as long as lookups are made.
struct Module {
    std::span<const Class> classes;
    std::span<const Enumeration> enumerations;
    Module* next = nullptr;
};
bool List(Module& module);

// Stands for every class in member pointers: they are called as members of it. All member pointers of one
// signature look alike, so one function for each signature calls them all.
struct Any;

// Takes the plain function type: Member<C, void(int) const> is void (C::*)(int) const. Naming the
// type this way picks one of several overloads.
template <class C, class F>
using Member = F C::*;
template <class C, class F>
using Static = F*;

// "target" is the address of a function pointer or member pointer, not of the function itself.
// "keep" is none where the result is no movable object of a class.
struct Signature {
    const Type* result;
    std::span<const Parameter> parameters;
    bool returnsReference;
    void (*invoke)(const void* target, void* self, void* const* arguments, Method::Sink sink, void* context);
    std::shared_ptr<void> (*keep)(void* result);
};

// Moves the result to the heap and leaves the original moved from. The shared_ptr remembers how to
// destroy an R, though its own type no longer names one.
template <class R>
std::shared_ptr<void> Keep(void* result) {
    return std::make_shared<R>(std::move(*static_cast<R*>(result)));
}
// The conditions are nested, not joined by &&, so that typeOf<R> is only looked at for classes. A
// reference is no class and so gets no keeper.
template <class R, bool IsMoved>
constexpr auto KeeperOf() -> std::shared_ptr<void> (*)(void*) {
    if constexpr (std::is_class_v<R> && !IsMoved)
        if constexpr (typeOf<R>.kind == Kind::Object)
            if constexpr (std::is_move_constructible_v<R>) return Keep<R>;
    return nullptr;
}

// To a call, every reference is an address like any other. Signatures that differ only in what they refer to
// share one Caller.
template <class T>
struct Passed {
    using As = T;
};
// A function that takes const A& and one that takes B&& both come out as taking Any&, and so get
// the same Caller.
template <class T>
struct Passed<T&> {
    using As = Any&;
};
template <class T>
struct Passed<T&&> {
    using As = Any&;
};

template <bool IsStatic, class Indices, class R, class... A>
struct Caller;
template <bool IsStatic, std::size_t... I, class R, class... A>
struct Caller<IsStatic, std::index_sequence<I...>, R, A...> {
    static void Invoke(const void* target, [[maybe_unused]] void* self,
                       [[maybe_unused]] void* const* arguments, Method::Sink sink, void* context) {
        std::conditional_t<IsStatic, R (*)(A...), R (Any::*)(A...)> body;
        // Copies as many bytes as the pointer has: one function address for a static method, a
        // whole member pointer otherwise. "target" must have that many to read.
        std::memcpy(&body, target, sizeof body);
        // The lambdas state their result as R, since a deduced one would turn a reference into a
        // copy. The indices pair each argument's address with its parameter's type.
        if constexpr (IsStatic)
            Deliver<R>([&]() -> R { return body(Pass<A>(arguments[I])...); }, sink, context);
        else
            Deliver<R>([&]() -> R { return (static_cast<Any*>(self)->*body)(Pass<A>(arguments[I])...); },
                       sink, context);
    }
};

template <class R, bool IsMoved>
constexpr const Type* ResultOf() {
    // Only the chosen branch is instantiated, so typeOf is never asked for a container whose
    // elements can't be copied.
    if constexpr (IsMoved)
        return &movedTypeOf<R>;
    else
        return &typeOf<R>;
}

// "IsMoved" is for a result that is a container of what can't be copied.
template <bool IsStatic, bool IsMoved, class R, class... A>
struct SignatureOf {
    using Shared = Caller<IsStatic, std::index_sequence_for<A...>, typename Passed<std::remove_cv_t<R>>::As,
                          typename Passed<A>::As...>;
    // The result's type is recorded bare: for const std::string& it is that of std::string, and
    // only returnsReference tells that the sink gets a reference.
    static constexpr Signature info = {ResultOf<std::remove_cvref_t<R>, IsMoved>(), Parameters<A...>::Get(),
                                       std::is_reference_v<R>, Shared::Invoke,
                                       KeeperOf<std::remove_cv_t<R>, IsMoved>()};
};

// Const and & are part of a member pointer's type, so each form needs an overload of its own. They
// all lead to the same info when R and A agree, as the class is dropped.
template <bool IsMoved = false, class R, class C, class... A>
constexpr const Signature& Sign(R (C::*)(A...)) {
    return SignatureOf<false, IsMoved, R, A...>::info;
}
template <bool IsMoved = false, class R, class C, class... A>
constexpr const Signature& Sign(R (C::*)(A...) const) {
    return SignatureOf<false, IsMoved, R, A...>::info;
}
template <bool IsMoved = false, class R, class C, class... A>
constexpr const Signature& Sign(R (C::*)(A...) &) {
    return SignatureOf<false, IsMoved, R, A...>::info;
}
template <bool IsMoved = false, class R, class C, class... A>
constexpr const Signature& Sign(R (C::*)(A...) const&) {
    return SignatureOf<false, IsMoved, R, A...>::info;
}
template <bool IsMoved = false, class R, class... A>
constexpr const Signature& Sign(R (*)(A...)) {
    return SignatureOf<true, IsMoved, R, A...>::info;
}

template <class C, class... A>
struct New {
    // When this is false, "invoke" is left as none. As a constructor has no target, that is what
    // Method::HasBody goes by.
    static constexpr bool canCreate = !std::is_abstract_v<C> && std::is_constructible_v<C, A...>;
    template <std::size_t... I>
    static void Call([[maybe_unused]] void* const* arguments, Method::Sink sink, void* context,
                     std::index_sequence<I...>) {
        // The sink gets the address of the new object itself and nothing here deletes it, so
        // whoever is behind the sink has to take it over.
        if constexpr (canCreate) sink(context, new C(Pass<A>(arguments[I])...));
    }
    static void Invoke(const void*, void*, void* const* arguments, Method::Sink sink, void* context) {
        Call(arguments, sink, context, std::index_sequence_for<A...>());
    }
    static constexpr Signature info = {&typeOf<C>, Parameters<A...>::Get(), false,
                                       canCreate ? &Invoke : nullptr, nullptr};
};

enum MethodKind { kPlain, kStatic, kVirtual, kPure };

// "direct" is kept for kVirtual only. A pure method stays without one, by which HasBody tells that
// there is nothing to run.
constexpr Method MethodOf(std::string_view name, int overload, const Class& owner, const Signature& signature,
                          const void* target, const void* const* direct, Slot* slot, MethodKind kind) {
    return {.name = name,
            .overload = overload,
            .owner = &owner,
            .result = signature.result,
            .keep = signature.keep,
            .parameters = signature.parameters,
            .isStatic = kind == kStatic,
            .isVirtual = kind == kVirtual || kind == kPure,
            .returnsReference = signature.returnsReference,
            .invoke = signature.invoke,
            .target = target,
            .direct = kind == kVirtual ? direct : nullptr,
            .slot = slot};
}
// Counts as static because there is no object yet to call it on. Class::FindMethods knows the name
// "new" and doesn't look for it in bases.
constexpr Method ConstructorOf(const Signature& signature, int overload, const Class& owner, Slot* slot) {
    return {.name = "new",
            .overload = overload,
            .owner = &owner,
            .result = signature.result,
            .parameters = signature.parameters,
            .isStatic = true,
            .invoke = signature.invoke,
            .slot = slot};
}

constexpr Field FieldOf(std::string_view name, const Type& type, const Class& owner, std::size_t offset,
                        void* address, bool isConst, bool isPublic) {
    return {name, &type, &owner, static_cast<std::uint32_t>(offset), address, isConst, isPublic};
}
// Drops the const so that the address fits a Field; isConst has to carry that knowledge on.
template <class T>
constexpr void* AddressOf(const T* member) {
    return const_cast<T*>(member);
}

// The address may change on the way: if B lies 8 bytes into C, an object at 1000 gives 1008.
// "object" must therefore be the address of a C, not of some other part of the whole.
template <class C, class B>
void* CastUp([[maybe_unused]] void* object) {
    if constexpr (std::is_convertible_v<C*, B*>)
        return static_cast<B*>(static_cast<C*>(object));
    else
        return nullptr; // the class has that base twice
}
template <class C, class B>
constexpr Base BaseOf() {
    return {&typeid(B), CastUp<C, B>};
}

template <class C>
struct Objects {
    static void* Create() { return new C(); }
    static void Destroy(void* object) { delete static_cast<C*>(object); }
    static void* Copy(const void* object) { return new C(*static_cast<const C*>(object)); }
    // Sets "whole" to the start of the complete object and answers its real class, even if
    // "object" is only a base's part of it. Needs a class with a virtual method and an address
    // that isn't null, as typeid throws on a null one.
    static const std::type_info* Identify(void* object, void** whole) {
        C* known = static_cast<C*>(object);
        *whole = dynamic_cast<void*>(known);
        return &typeid(*known);
    }
};

template <class C, bool CanCreate, bool CanCopy>
constexpr Class ClassOf(std::string_view name, std::span<const Base> bases, std::span<const Field> fields,
                        std::span<const Method> methods, bool isPatchable) {
    Class made{.name = name,
               .exact = &typeid(C),
               .size = sizeof(C),
               .bases = bases,
               .fields = fields,
               .methods = methods,
               .isAbstract = std::is_abstract_v<C>,
               .isPatchable = isPatchable};
    if constexpr (std::is_polymorphic_v<C>) made.identify = Objects<C>::Identify;
    // What a class can't do stays unset, and Class::Create and Class::Destroy throw on that. An
    // abstract class may still get "destroy", since it can be deleted through its base.
    if constexpr (CanCreate) {
        if constexpr (!std::is_abstract_v<C> && std::is_default_constructible_v<C>)
            made.create = Objects<C>::Create;
        if constexpr (std::is_destructible_v<C>) made.destroy = Objects<C>::Destroy;
        if constexpr (CanCopy && !std::is_abstract_v<C> && std::is_copy_constructible_v<C>)
            made.copy = Objects<C>::Copy;
    }
    return made;
}

} // namespace Engine::Reflect
