/*
 * Describes C++ types as constants that code can read at run time, each with a table of plain
 * functions that handle a value through void pointers. typeOf<T> asks Describe<T>, whose
 * specializations choose the Kind, point to the Types of elements and keys, and attach an Access
 * or a struct derived from it. Type keeps only a pointer to the Access part, so kind and table
 * have to agree. The functions don't check what they are given: addresses must be of exactly the
 * described type. Function types add their parameters, take arguments as an array of addresses and
 * hand the result to a sink.
 */
#pragma once

#include <array>
#include <concepts>
#include <deque>
#include <functional>
#include <iterator>
#include <list>
#include <map>
#include <memory>
#include <new>
#include <optional>
#include <set>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <unordered_map>
#include <unordered_set>
#include <utility>
#include <vector>

#include <glm/glm.hpp>
#include <glm/gtc/quaternion.hpp>
#include <google/protobuf/repeated_field.h>
#include <nlohmann/json.hpp>

#include "engine/core/Lazy.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/Ptr.h"
#include "engine/core/Ref.h"
#include "engine/core/Value.h"
#include "engine/reflect/Class.h"
#include "engine/reflect/Slot.h"
#include "engine/reflect/Type.h"

// Descriptions of the types that fields and signatures are made of. Only registrations and code that crosses
// between typed and untyped values include this: it makes code for every type that it is asked about.
namespace Engine::Reflect {

// How to handle a value whose type is known only at run time. What can only be moved has no "copy", "box" and
// "unbox"; a Lazy has none of these at all.
struct Access {
    std::size_t alignment;
    // Needs raw storage of the Type's size and this alignment. A value that already lives there
    // would be overwritten without being destroyed.
    void (*construct)(void* at);
    void (*copy)(void* at, const void* from); // constructs
    // Both sides must be living values. "from" is left moved-from, and its owner still has to
    // destroy it.
    void (*assign)(void* to, void* from);     // moves
    void (*destroy)(void* at);
    Value (*box)(const void* from);
    void* (*unbox)(Value& box); // none when the box holds another type
};

struct TextAccess : Access {
    std::string_view (*get)(const void* text);
    void (*set)(void* text, std::string_view content);
    bool isView; // doesn't keep its letters itself
};

// Ptr, Ref and Pointer. "owner" is for a Ptr, "tracked" the same object for a Ref.
struct HandleAccess : Access {
    void* (*get)(const void* handle);
    std::shared_ptr<void> (*owner)(const void* handle);
    // Each kind reads only what it needs: a Pointer the target, a Ptr the owner too, a Ref the
    // target and "tracked". The target must already be the address of the T part of the object,
    // because a cast from void* can't adjust it from a derived class to a base.
    void (*set)(void* handle, void* target, const std::shared_ptr<void>& owner, const Tracked* tracked);
};

struct ListAccess : Access { // Optional too, with one element at most, and Lazy, with one
    std::size_t (*count)(const void* list);
    // The index must be below count; nothing checks it.
    void* (*at)(void* list, std::size_t index);
    void (*append)(void* list, void* element); // moves the element
    void (*clear)(void* list);
    // The place of an element in a set follows from its content, so a change means clearing the
    // set and appending again.
    bool isSet; // elements can't be changed in place
};

struct MapAccess : Access {
    std::size_t (*count)(const void* map);
    void* (*find)(void* map, const void* key);      // none when it isn't there
    void (*set)(void* map, void* key, void* value); // moves both
    void (*erase)(void* map, const void* key);
    // Visits the elements until "visit" gives false.
    void (*walk)(void* map, bool (*visit)(void* context, const void* key, void* value), void* context);
};

// For a Vector that isn't one of glm: std::pair and std::array. The type of the first element is "element",
// that of the others "key".
struct TupleAccess : Access {
    void* (*at)(void* tuple, int index);
};

// What runs when a std::function that was made from it is called. Arguments point to values of exactly the
// parameters' types; the answer points to one of the result's type, good until the next call.
struct Callback {
    virtual ~Callback() = default;
    // The result is read through the returned address at once, so null will do only where the
    // result type is void.
    virtual void* Call(void* const* arguments) = 0;
};

struct FunctionAccess : Access {
    const Type* result;
    std::span<const Parameter> parameters;
    bool (*isNone)(const void* function);
    // What the sink is given may be a local value of the call, so it must copy or move what it
    // wants to keep. An empty function throws std::bad_function_call; ask isNone first.
    void (*call)(const void* function, void* const* arguments, Method::Sink sink, void* context);
    void (*make)(void* function, std::shared_ptr<Callback> callback);
};

// What follows is compiled for thousands of types. Static functions cost the compiler less than lambdas.

template <class T>
constexpr auto NameOf() {
    // "... [with T = int]"
    constexpr const char* text = __PRETTY_FUNCTION__;
    // Relies on the form the compiler gives this text. For int it ends in "T = int]": two
    // characters after the first '=' begins "int]", and the length less one drops the bracket,
    // which leaves "int".
    constexpr const char* name = __builtin_strchr(text, '=') + 2;
    return std::string_view(name, __builtin_strlen(name) - 1);
}

// The table for whatever can be made empty, copied and moved. Naming the functions in "access"
// compiles all of them for T, so a T that lacks one of these abilities doesn't compile here.
template <class T>
struct Values {
    // The parentheses matter: numbers start at zero and pointers at null instead of being left
    // undefined.
    static void Construct(void* at) { new (at) T(); }
    static void Copy(void* at, const void* from) { new (at) T(*static_cast<const T*>(from)); }
    static void Assign(void* to, void* from) {
        *static_cast<T*>(to) = static_cast<T&&>(*static_cast<T*>(from));
    }
    static void Destroy(void* at) { static_cast<T*>(at)->~T(); }
    // A Value is its own box: a box in a box would hide its content.
    static Value Box(const void* from) { return Value(*static_cast<const T*>(from)); }
    // The counterpart of Box: a Value is answered with the box itself, any other type is looked up
    // in it and gives none when the box holds something else.
    static void* Unbox(Value& box) {
        if constexpr (std::is_same_v<T, Value>)
            return &box;
        else
            return box.Find<T>();
    }
    static constexpr Access access = {alignof(T), Construct, Copy, Assign, Destroy, Box, Unbox};
};

// For containers whose elements can only be moved. The null "box" also makes With leave
// Type::exact empty, so callers must test these entries before they use them.
template <class T>
struct MovedValues {
    static void Construct(void* at) { new (at) T(); }
    // The old value is gone before the new one is built, so "to" and "from" must never be the same
    // object.
    static void Assign(void* to, void* from) {
        Destroy(to); // its elements may have no assignment
        new (to) T(static_cast<T&&>(*static_cast<T*>(from)));
    }
    static void Destroy(void* at) { static_cast<T*>(at)->~T(); }
    static constexpr Access access = {alignof(T), Construct, nullptr, Assign, Destroy, nullptr, nullptr};
};

template <class T>
struct Describe;
// An inline variable: there is one Type for each T, and its address can be stored as the element
// or key of other Types.
template <class T>
inline constexpr Type typeOf = Describe<T>::Get();
// The type of fields that may not be looked into.
template <class T>
inline constexpr Type closedTypeOf = {.size = sizeof(T), .name = NameOf<T>()};

// For types whose parts aren't described: element and key stay null. The value can still be copied
// and boxed as a whole.
template <class T>
constexpr Type Plain(Kind kind) {
    return {.kind = kind,
            .isSigned = std::is_signed_v<T>,
            .size = sizeof(T),
            .name = NameOf<T>(),
            .exact = &typeid(T),
            .access = &Values<T>::access};
}

// "exact" follows from the table: without a box function no Value can hold the type, and it stays
// null. A count isn't known here; the callers that need one set it afterwards.
template <class T>
constexpr Type With(Kind kind, const Access& access, const Type* element = nullptr,
                    const Type* key = nullptr) {
    return {.kind = kind,
            .size = sizeof(T),
            .name = NameOf<T>(),
            .element = element,
            .key = key,
            .exact = access.box ? &typeid(T) : nullptr,
            .access = &access};
}

// Classes, which may be only declared here, and everything that has no rule below.
template <class T>
struct Describe {
    static constexpr Type Get() {
        if constexpr (std::is_void_v<T>) {
            return {.kind = Kind::Void, .name = "void"};
        } else if constexpr (std::is_enum_v<T>) {
            // std::is_signed is false for every enumeration, so Plain can't tell. The underlying
            // type decides: an enum over int turns from false to true here.
            Type type = Plain<T>(Kind::Enumeration);
            type.isSigned = std::is_signed_v<std::underlying_type_t<T>>;
            return type;
        } else if constexpr (std::is_same_v<T, bool>) {
            // bool counts as an integral type as well, so it has to be asked for before Integer.
            return Plain<T>(Kind::Bool);
        } else if constexpr (std::is_integral_v<T>) {
            return Plain<T>(Kind::Integer);
        } else if constexpr (std::is_floating_point_v<T>) {
            return Plain<T>(Kind::Float);
        } else if constexpr (std::is_class_v<T>) {
            // Neither size, typeid nor access is given, because each would need the full
            // definition, and the class may only be declared. This also ends the recursion for
            // classes that point to themselves.
            return {.kind = Kind::Object, .name = NameOf<T>()};
        } else if constexpr (std::is_scalar_v<T>) {
            return Plain<T>(Kind::Unknown); // a pointer to a member
        } else {
            // Unions, for example, end here: the kind stays Unknown, and size and access stay
            // empty.
            return {.name = NameOf<T>()};
        }
    }
};

template <>
struct Describe<Value> {
    static constexpr Type Get() {
        Type type = Plain<Value>(Kind::Value);
        type.name = "Value";
        return type;
    }
};

template <>
struct Describe<nlohmann::ordered_json> {
    // A template, so that its code is only made for the registrations that need it.
    template <class Json = nlohmann::ordered_json>
    static constexpr Type Get() {
        Type type = Plain<Json>(Kind::Json);
        type.name = "JSON";
        return type;
    }
};

template <class T, bool IsView>
struct DescribeText {
    // A null const char* reads as an empty text, since a string_view must not be built from a null
    // pointer.
    static std::string_view Read(const void* text) {
        if constexpr (std::is_pointer_v<T>) {
            const char* letters = *static_cast<T const*>(text);
            return letters ? letters : std::string_view();
        } else {
            return *static_cast<const T*>(text);
        }
    }
    // A string copies the letters. A view keeps only their address, so they must outlive it, and
    // for const char* they must also end with a zero, because the length is lost.
    static void Write(void* text, std::string_view content) {
        if constexpr (std::is_pointer_v<T>)
            *static_cast<T*>(text) = content.data();
        else
            *static_cast<T*>(text) = content;
    }
    // The Access part comes first in the braces as a copy of the whole table of Values; the
    // entries of TextAccess follow in the order of their declaration.
    static constexpr TextAccess access = {Values<T>::access, Read, Write, IsView};
    static constexpr Type Get() { return With<T>(Kind::Text, access); }
};
template <>
struct Describe<std::string> : DescribeText<std::string, false> {};
template <>
struct Describe<std::string_view> : DescribeText<std::string_view, true> {};
template <>
struct Describe<const char*> : DescribeText<const char*, true> {};

template <int N, class T, glm::qualifier Q>
struct Describe<glm::vec<N, T, Q>> {
    using V = glm::vec<N, T, Q>;
    // A vec3 of floats gives count 3 with the type of float as element. The table is a plain
    // Access without "at", and the key stays null.
    static constexpr Type Get() {
        Type type = With<V>(Kind::Vector, Values<V>::access, &typeOf<T>);
        type.count = N;
        return type;
    }
};
template <class T, glm::qualifier Q>
struct Describe<glm::qua<T, Q>> {
    using V = glm::qua<T, Q>;
    static constexpr Type Get() {
        Type type = With<V>(Kind::Vector, Values<V>::access, &typeOf<T>);
        type.count = 4;
        return type;
    }
};

// Whether a copy of such a value can stand by itself.
template <class T>
inline constexpr bool isPlain =
    std::is_arithmetic_v<T> || std::is_enum_v<T> || std::is_same_v<T, std::string>;
template <int N, class T, glm::qualifier Q>
inline constexpr bool isPlain<glm::vec<N, T, Q>> = true;
// A Ptr and a Ref pass, while raw pointers, string_view and nested pairs or arrays fall back to
// the general rule and give false.
template <class T>
inline constexpr bool isPlain<Ptr<T>> = true;
template <class T>
inline constexpr bool isPlain<Ref<T>> = true;

// The key is set even when all elements have the same type: it tells these types, which have a
// TupleAccess, from glm's vectors, which have only an Access. A pair of string and int has count
// 2, text as element and int as key.
template <class T>
constexpr Type TupleOf(const TupleAccess& access, const Type* first, const Type* others,
                       std::uint16_t count) {
    Type type = With<T>(Kind::Vector, access, first, others);
    type.count = count;
    return type;
}
// Pairs and arrays of other types can only be handed on.
template <class A, class B>
    requires(isPlain<A> && isPlain<B>)
struct Describe<std::pair<A, B>> {
    using P = std::pair<A, B>;
    // Index 0 gives the first, every other index the second, so the caller has to stay below
    // count. A pair that fails the requirement is described by the general Describe, as an Object
    // without access.
    static void* At(void* pair, int index) {
        return index == 0 ? static_cast<void*>(&static_cast<P*>(pair)->first)
                          : &static_cast<P*>(pair)->second;
    }
    static constexpr TupleAccess access = {Values<P>::access, At};
    static constexpr Type Get() { return TupleOf<P>(access, &typeOf<A>, &typeOf<B>, 2); }
};
template <class T, std::size_t N>
    requires isPlain<T>
struct Describe<std::array<T, N>> {
    using A = std::array<T, N>;
    static void* At(void* array, int index) { return static_cast<A*>(array)->data() + index; }
    static constexpr TupleAccess access = {Values<A>::access, At};
    static constexpr Type Get() { return TupleOf<A>(access, &typeOf<T>, &typeOf<T>, N); }
};

// Pointers and Refs hold no share of their object, so the answer is empty even when they lead
// somewhere.
inline std::shared_ptr<void> NoOwner(const void*) { return nullptr; }

template <class T>
struct Describe<T*> {
    // The C cast also drops the const of a pointer to const: the table knows only void*.
    static void* Target(const void* handle) { return (void*)*static_cast<T* const*>(handle); }
    static void Set(void* handle, void* target, const std::shared_ptr<void>&, const Tracked*) {
        *static_cast<T**>(handle) = static_cast<T*>(target);
    }
    static constexpr HandleAccess access = {Values<T*>::access, Target, NoOwner, Set};
    static constexpr Type Get() {
        // Class is a class itself, so this test must come before the next, or the pointer would be
        // taken for an ordinary Pointer. Pointers to numbers or to other pointers are Unknown;
        // const char* has its own Describe.
        if constexpr (std::is_same_v<T, const Class>)
            return Plain<T*>(Kind::Class);
        else if constexpr (std::is_class_v<T>)
            return With<T*>(Kind::Pointer, access, &typeOf<std::remove_cv_t<T>>);
        else
            return Plain<T*>(Kind::Unknown);
    }
};

// Serves Ptr and std::shared_ptr alike: Inside reaches the shared_ptr in either, and the other
// functions work on that.
template <class P, class T>
struct DescribeShared {
    static const std::shared_ptr<T>& Inside(const void* handle) {
        if constexpr (std::is_same_v<P, std::shared_ptr<T>>)
            return *static_cast<const P*>(handle);
        else
            return static_cast<const P*>(handle)->Shared();
    }
    static void* Target(const void* handle) { return (void*)Inside(handle).get(); }
    // Shares the count of the handle but stores the address without const. A plain conversion to
    // shared_ptr<void> wouldn't compile for a const T.
    static std::shared_ptr<void> Owner(const void* handle) { return {Inside(handle), Target(handle)}; }
    // The new handle points to "target" and shares the count of "owner", which may be a pointer to
    // the whole derived object. The object is therefore destroyed the way its first owner laid
    // down, not as a T.
    static void Set(void* handle, void* target, const std::shared_ptr<void>& owner, const Tracked*) {
        *static_cast<P*>(handle) = P(std::shared_ptr<T>(owner, static_cast<T*>(target)));
    }
    static constexpr HandleAccess access = {Values<P>::access, Target, Owner, Set};
    static constexpr Type Get() { return With<P>(Kind::Ptr, access, &typeOf<std::remove_cv_t<T>>); }
};
template <class T>
struct Describe<Ptr<T>> : DescribeShared<Ptr<T>, T> {};
template <class T>
struct Describe<std::shared_ptr<T>> : DescribeShared<std::shared_ptr<T>, T> {};

template <class T>
struct Describe<Ref<T>> {
    static void* Target(const void* handle) { return (void*)static_cast<const Ref<T>*>(handle)->Get(); }
    // A null target makes an empty Ref and leaves "tracked" unread; otherwise "tracked" is
    // dereferenced and must not be null.
    static void Set(void* handle, void* target, const std::shared_ptr<void>&, const Tracked* tracked) {
        *static_cast<Ref<T>*>(handle) = target ? Ref<T>(static_cast<T*>(target), *tracked) : Ref<T>();
    }
    static constexpr HandleAccess access = {Values<Ref<T>>::access, Target, NoOwner, Set};
    static constexpr Type Get() { return With<Ref<T>>(Kind::Ref, access, &typeOf<std::remove_cv_t<T>>); }
};

// Whole supplies the functions for the container itself: Values as a rule, MovedValues where the
// elements can't be copied.
template <class L, class T, bool IsSet, class Whole = Values<L>>
struct DescribeList {
    static std::size_t Count(const void* list) { return static_cast<const L*>(list)->size(); }
    // Vectors and deques jump to the index, lists and sets walk there from the start, so a loop
    // over all indexes takes quadratic time for them. The cast drops the const that sets put on
    // their elements; isSet tells callers not to write there.
    static void* At(void* list, std::size_t index) {
        return (void*)&*std::next(static_cast<L*>(list)->begin(), static_cast<std::ptrdiff_t>(index));
    }
    // A set ignores an element that it already has, so the count doesn't always grow. The element
    // passed in still has to be destroyed by its owner.
    static void Append(void* list, void* element) {
        if constexpr (IsSet)
            static_cast<L*>(list)->insert(std::move(*static_cast<T*>(element)));
        else
            static_cast<L*>(list)->push_back(std::move(*static_cast<T*>(element)));
    }
    static void Clear(void* list) { static_cast<L*>(list)->clear(); }
    static constexpr ListAccess access = {Whole::access, Count, At, Append, Clear, IsSet};
    static constexpr Type Get() { return With<L>(Kind::List, access, &typeOf<T>); }
};
template <class T>
struct Describe<std::vector<T>> : DescribeList<std::vector<T>, T, false> {};
template <class T>
struct Describe<std::deque<T>> : DescribeList<std::deque<T>, T, false> {};
template <class T>
struct Describe<std::list<T>> : DescribeList<std::list<T>, T, false> {};
template <class T>
struct Describe<std::set<T>> : DescribeList<std::set<T>, T, true> {};
template <class T>
struct Describe<std::unordered_set<T>> : DescribeList<std::unordered_set<T>, T, true> {};
// The elements of this vector have no addresses.
template <>
struct Describe<std::vector<bool>> {
    // As a whole it can still be copied and boxed, but it has no element type and no ListAccess.
    static constexpr Type Get() { return Plain<std::vector<bool>>(Kind::Unknown); }
};

// Protobuf's containers count in int and call their methods Mutable, Add and Clear, so they can't
// share the functions of DescribeList.
template <class L, class T>
struct DescribeRepeated {
    static std::size_t Count(const void* list) {
        return static_cast<std::size_t>(static_cast<const L*>(list)->size());
    }
    static void* At(void* list, std::size_t index) {
        return static_cast<L*>(list)->Mutable(static_cast<int>(index));
    }
    static void Append(void* list, void* element) {
        static_cast<L*>(list)->Add(std::move(*static_cast<T*>(element)));
    }
    static void Clear(void* list) { static_cast<L*>(list)->Clear(); }
    static constexpr ListAccess access = {Values<L>::access, Count, At, Append, Clear, false};
    static constexpr Type Get() { return With<L>(Kind::List, access, &typeOf<T>); }
};
template <class T>
struct Describe<google::protobuf::RepeatedPtrField<T>>
    : DescribeRepeated<google::protobuf::RepeatedPtrField<T>, T> {};
template <class T>
struct Describe<google::protobuf::RepeatedField<T>>
    : DescribeRepeated<google::protobuf::RepeatedField<T>, T> {};

template <class T, class Whole = Values<std::optional<T>>>
struct DescribeOptional {
    using O = std::optional<T>;
    static std::size_t Count(const void* o) { return static_cast<const O*>(o)->has_value(); }
    // The index is ignored. The optional must hold a value, so ask Count first: dereferencing an
    // empty one is undefined.
    static void* At(void* o, std::size_t) { return (void*)&**static_cast<O*>(o); }
    // Replaces a value that is already there, so a second Append leaves the count at one.
    static void Append(void* o, void* element) {
        static_cast<O*>(o)->emplace(std::move(*static_cast<T*>(element)));
    }
    static void Clear(void* o) { static_cast<O*>(o)->reset(); }
    static constexpr ListAccess access = {Whole::access, Count, At, Append, Clear, false};
    static constexpr Type Get() { return With<O>(Kind::Optional, access, &typeOf<T>); }
};
template <class T>
struct Describe<std::optional<T>> : DescribeOptional<T> {};

template <class T>
struct Describe<Lazy<T>> {
    static std::size_t Count(const void*) { return 1; }
    static void* At(void* lazy, std::size_t) { return (void*)&**static_cast<Lazy<T>*>(lazy); }
    // The empty braces leave the whole Access part zero, alignment included, and append and clear
    // are null too. Only count, at and isSet may be used; the null box keeps "exact" empty.
    static constexpr ListAccess access = {{}, Count, At, nullptr, nullptr, false};
    static constexpr Type Get() { return With<Lazy<T>>(Kind::Lazy, access, &typeOf<T>); }
};

// The type of results whose elements can't be copied. The build tool tells which these are: the compiler
// takes every container for one that can be copied.
template <class T>
inline constexpr Type movedTypeOf = closedTypeOf<T>;
// Elements that can't even be moved don't meet this constraint and keep the closed type, which has
// just a size and a name.
template <std::move_constructible T>
inline constexpr Type movedTypeOf<std::optional<T>> =
    DescribeOptional<T, MovedValues<std::optional<T>>>::Get();
// Calls the describing struct directly instead of typeOf<std::vector<T>>, which would compile the
// copying functions of Values and fail for such elements.
template <std::move_constructible T>
inline constexpr Type movedTypeOf<std::vector<T>> =
    DescribeList<std::vector<T>, T, false, MovedValues<std::vector<T>>>::Get();

template <class M, class K, class V>
struct DescribeMap {
    static constexpr bool isOrdered = std::is_same_v<M, OrderedMap<K, V>>;
    static std::size_t Count(const void* map) { return static_cast<const M*>(map)->size(); }
    // Gives the address of the value inside the map, so writing through it changes the map. A
    // missing key gives null and isn't inserted.
    static void* Find(void* map, const void* key) {
        M& m = *static_cast<M*>(map);
        if constexpr (isOrdered) {
            return m.Find(*static_cast<const K*>(key));
        } else {
            const auto found = m.find(*static_cast<const K*>(key));
            return found == m.end() ? nullptr : &found->second;
        }
    }
    // An existing key gets the new value. An OrderedMap is handed the key as an lvalue, the other
    // maps may move it; in both cases the caller still has to destroy key and value.
    static void Set(void* map, void* key, void* value) {
        K& k = *static_cast<K*>(key);
        V& v = *static_cast<V*>(value);
        if constexpr (isOrdered)
            static_cast<M*>(map)->Set(k, std::move(v));
        else
            static_cast<M*>(map)->insert_or_assign(std::move(k), std::move(v));
    }
    static void Erase(void* map, const void* key) {
        if constexpr (isOrdered)
            static_cast<M*>(map)->Erase(*static_cast<const K*>(key));
        else
            static_cast<M*>(map)->erase(*static_cast<const K*>(key));
    }
    // "visit" may change the value but must not add or erase entries, since the loop holds an
    // iterator into the map.
    static void Walk(void* map, bool (*visit)(void*, const void*, void*), void* context) {
        for (auto& entry : *static_cast<M*>(map))
            if (!visit(context, &entry.first, &entry.second)) return;
    }
    static constexpr MapAccess access = {Values<M>::access, Count, Find, Set, Erase, Walk};
    static constexpr Type Get() { return With<M>(Kind::Map, access, &typeOf<V>, &typeOf<K>); }
};
template <class K, class V>
struct Describe<OrderedMap<K, V>> : DescribeMap<OrderedMap<K, V>, K, V> {};
template <class K, class V>
struct Describe<std::map<K, V>> : DescribeMap<std::map<K, V>, K, V> {};
template <class K, class V>
struct Describe<std::unordered_map<K, V>> : DescribeMap<std::unordered_map<K, V>, K, V> {};

// --- signatures

template <class A>
constexpr Parameter ParameterOf() {
    using T = std::remove_cvref_t<A>;
    // Only a reference to something not const can carry a value back: true for int&, false for
    // int, const int& and int&&.
    constexpr bool canWrite = std::is_lvalue_reference_v<A> && !std::is_const_v<std::remove_reference_t<A>>;
    // The last flag marks parameters taken by value. int gives false and true, int& true and
    // false, const int& false twice; all three share the type of int.
    return {&typeOf<T>, canWrite, !std::is_reference_v<A>};
}
template <class... A>
struct Parameters {
    // The span needs an array that outlives the call, hence a static one.
    static constexpr Parameter list[] = {ParameterOf<A>()...};
    static constexpr std::span<const Parameter> Get() { return list; }
};
// An array can't have zero elements, so an empty signature gets an empty span instead.
template <>
struct Parameters<> {
    static constexpr std::span<const Parameter> Get() { return {}; }
};

// Binds a reference to the value, moves the value for anything else.
template <class A>
A&& Pass(void* value) {
    // For int& the result type collapses to int&, for std::string it is std::string&&. An argument
    // taken by value is thus moved out of the caller's storage and must be set anew before another
    // call.
    return static_cast<A&&>(*static_cast<std::remove_reference_t<A>*>(value));
}

// The result is passed on while it still lives, which is why there is a sink and no return value.
// When the call throws, the sink isn't reached.
template <class R, class Call>
void Deliver(Call call, Method::Sink sink, void* context) {
    if constexpr (std::is_void_v<R>) {
        call();
        // The sink runs for void too, with null, so it can tell that the call has returned.
        sink(context, nullptr);
    } else if constexpr (std::is_reference_v<R>) {
        // The address of a reference is that of the object it refers to, so the sink sees the
        // original and not a copy.
        R result = call();
        sink(context, (void*)&result);
    } else {
        std::remove_cv_t<R> result = call();
        sink(context, &result);
    }
}

template <class R, class... A>
struct Describe<std::function<R(A...)>> {
    using F = std::function<R(A...)>;
    template <std::size_t... I>
    static void Call(const F& function, void* const* arguments, Method::Sink sink, void* context,
                     std::index_sequence<I...>) {
        // Pairs each parameter type with its address: for (int, std::string) Pass<int> gets
        // arguments[0] and Pass<std::string> arguments[1]. Without "-> R" the lambda would return
        // a reference as a copy.
        Deliver<R>([&]() -> R { return function(Pass<A>(arguments[I])...); }, sink, context);
    }
    // A std::function must be copyable, so "make" captures the callback as a shared_ptr: all
    // copies of the function call the same Callback, which lives as long as the last of them.
    static constexpr FunctionAccess access = {
        Values<F>::access,
        &typeOf<std::remove_cvref_t<R>>,
        Parameters<A...>::Get(),
        [](const void* function) { return !*static_cast<const F*>(function); },
        [](const void* function, void* const* arguments, Method::Sink sink, void* context) {
            Call(*static_cast<const F*>(function), arguments, sink, context, std::index_sequence_for<A...>());
        },
        [](void* function, std::shared_ptr<Callback> callback) {
            *static_cast<F*>(function) = [callback = std::move(callback)](A... a) -> R {
                // The addresses are those of the lambda's own parameters and good only during this
                // call. The null at the end keeps the array from being empty when there are no
                // parameters; __builtin_addressof isn't misled by a class with its own operator&.
                void* const arguments[] = {(void*)__builtin_addressof(a)..., nullptr};
                // Moves a result out of the callback's storage, or binds to it when R is a
                // reference. This happens before the next call may replace it.
                return Take<R>(callback->Call(arguments));
            };
        }};
    // Result and parameters are found in the FunctionAccess; element and key stay null.
    static constexpr Type Get() { return With<F>(Kind::Function, access); }
};

} // namespace Engine::Reflect
