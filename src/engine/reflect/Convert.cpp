/*
 * Moves values between boxes, typed places and handles when the types are known only at run time.
 * ToValue boxes what lies at a place, and FromValue writes a box to a place, converting where the
 * types differ. Numbers pass through Number, which Read fills and Write checks against the range
 * of the target. Handles pass through Target, which remembers what kind of thing it leads to, so
 * that Store can check it before the handle changes. Room holds the values in between. What
 * doesn't fit ends in a ReflectError.
 */
#include <cmath>
#include <cstring>
#include <limits>

#include <google/protobuf/descriptor.h>
#include <google/protobuf/message.h>

#include "engine/core/Text.h"
#include "engine/reflect/Lookup.h"

namespace Engine::Reflect {

namespace {

// A number of any type, without loss.
struct Number {
    enum { Signed, Unsigned, Float } kind;
    std::int64_t whole = 0; // the bits of an unsigned one too
    double real = 0;
};

Number Read(const Type& type, const void* source) {
    if (type.kind == Kind::Float) {
        if (type.size == sizeof(float)) return {Number::Float, 0, *static_cast<const float*>(source)};
        return {Number::Float, 0, *static_cast<const double*>(source)};
    }
    std::int64_t whole = 0;
    std::memcpy(&whole, source, type.size); // the low bytes come first
    // Moving the sign bit to the top and back fills the upper bits with it: the byte 0xFE is read
    // as 254, shifted by 56 both ways and becomes -2.
    const int spare = 64 - 8 * static_cast<int>(type.size);
    if (!type.isSigned) return {Number::Unsigned, whole, 0};
    return {Number::Signed, static_cast<std::int64_t>(static_cast<std::uint64_t>(whole) << spare) >> spare,
            0};
}

// False when the target can't hold the number.
bool Write(const Type& type, void* target, const Number& number) {
    if (type.kind == Kind::Float) {
        // An unsigned number goes through uint64, or one of 2^63 and more would turn negative.
        // Rounding is not refused.
        const double real = number.kind == Number::Float ? number.real
                            : number.kind == Number::Signed
                                ? static_cast<double>(number.whole)
                                : static_cast<double>(static_cast<std::uint64_t>(number.whole));
        if (type.size == sizeof(float))
            *static_cast<float*>(target) = static_cast<float>(real);
        else if (type.size == sizeof(double))
            *static_cast<double*>(target) = real;
        else
            return false;
        return true;
    }
    std::int64_t whole = number.whole;
    // An unsigned number counts as positive even when its top bit makes "whole" negative.
    bool isPositive = number.kind == Number::Unsigned || whole >= 0;
    if (number.kind == Number::Float) {
        // A fraction such as 2.5 is refused, and so is NaN, which doesn't equal itself.
        if (std::trunc(number.real) != number.real || number.real < -9.3e18 || number.real > 9.2e18)
            return false;
        whole = static_cast<std::int64_t>(number.real);
        isPositive = whole >= 0;
    }
    // The bits left for the amount, 7 for an int8: 127 >> 7 is 0 and fits, 128 >> 7 is 1 and
    // doesn't; -128 >> 7 is -1 and fits, -129 >> 7 is -2 and doesn't. A uint64 has all 64, and a
    // shift that wide is undefined, hence the test below.
    const int bits = 8 * static_cast<int>(type.size) - (type.isSigned ? 1 : 0);
    if (isPositive) {
        if (bits < 64 && (static_cast<std::uint64_t>(whole) >> bits) != 0) return false;
    } else {
        if (!type.isSigned || (whole >> bits) != -1) return false;
    }
    std::memcpy(target, &whole, type.size);
    return true;
}

bool IsNumber(Kind kind) { return kind == Kind::Integer || kind == Kind::Float || kind == Kind::Enumeration; }
bool IsHandle(Kind kind) { return kind == Kind::Ptr || kind == Kind::Ref || kind == Kind::Pointer; }

} // namespace

std::int64_t IntegerAt(const Type& type, const void* place) { return Read(type, place).whole; }

// The number counts as signed, so an unsigned type refuses one below zero.
bool StoreInteger(const Type& type, void* place, std::int64_t number) {
    return Write(type, place, {Number::Signed, number, 0});
}

bool IsSame(const Type& one, const Type& other) {
    return &one == &other || (one.exact && other.exact && *one.exact == *other.exact);
}

void ThrowMisfit(const Type& wanted, std::string_view given) {
    throw ReflectError("expected " + std::string(wanted.name) + ", got " + std::string(given));
}

Room::Room(const Type& type, const void* from) : type(type) {
    if (!type.access || !type.access->construct)
        throw ReflectError("values of " + std::string(type.name) + " can't be made here");
    if (from && !type.exact) throw ReflectError("values of " + std::string(type.name) + " can't be copied");
    // Small values lie in the room itself, which spares an allocation. The destructor tells the
    // two cases apart by comparing the address with "space".
    address = type.size <= sizeof space && type.access->alignment <= 16 ? space : ::operator new(type.size);
    if (from)
        type.access->copy(address, from);
    else
        type.access->construct(address);
}
Room::~Room() {
    type.access->destroy(address);
    if (address != space) ::operator delete(address);
}

std::shared_ptr<void> Room::Shared(const Type& type, const void* from) {
    const auto room = std::make_shared<Room>(type, from);
    // The pointer leads to the value but shares the count of the room, so the last holder destroys
    // both.
    return {room, room->Address()};
}

Target Target::Of(const Instance& instance) {
    return {instance.Address(), instance.Owner(), instance.Type(), nullptr};
}
Target Target::Of(const Ptr<google::protobuf::Message>& message) {
    return {message.Get(), message.Shared(), nullptr, message.Get()};
}
Target Target::Of(const Type& handleType, const void* handle) {
    const auto& access = *static_cast<const HandleAccess*>(handleType.access);
    void* const address = access.get(handle);
    if (!address) return {};
    if (const Class* known = handleType.FindClass())
        return Of(Instance::Of(*known, address, access.owner(handle)));
    // A message class begins with its base, so both have one address.
    if (handleType.FindMessage() || IsAnyMessage(*handleType.element))
        return {address, access.owner(handle), nullptr, static_cast<google::protobuf::Message*>(address)};
    // Neither a class of the registry nor a message. The element type is kept, and As hands the
    // address on only for that same type.
    return {address, access.owner(handle), nullptr, nullptr, handleType.element};
}

Target TargetOf(const Value& value) {
    if (const auto* instance = value.Find<Instance>()) return Target::Of(*instance);
    if (const auto* message = value.Find<Ptr<google::protobuf::Message>>()) return Target::Of(*message);
    const Type* type = FindType(value.Type());
    if (!type || !IsHandle(type->kind)) return {};
    return Target::Of(*type, type->access->unbox(const_cast<Value&>(value)));
}

void* Target::As(const Type& wanted) const {
    if (other) return IsSame(*other, wanted) ? address : nullptr;
    if (wanted.kind != Kind::Object) return nullptr;
    if (message)
        return IsAnyMessage(wanted) || wanted.FindMessage() == message->GetDescriptor() ? address : nullptr;
    const Class* known = wanted.FindClass();
    // Cast may give another address, as a base need not lie at the start of the object.
    return known && type ? type->Cast(address, *known) : nullptr;
}

// Copies only the part of the wanted class, so an object of a derived class loses the rest.
// Without a message, "object" must have a class in the registry, as the result of FindClass is
// used unchecked.
std::shared_ptr<void> Target::CopyAs(const Type& object) const {
    if (message) return CopyOf(*message);
    if (other) return nullptr;
    const Class& wanted = *object.FindClass();
    return wanted.copy ? std::shared_ptr<void>(wanted.copy(As(object)), wanted.destroy) : nullptr;
}

// A Ptr needs an owner to share and a Ref needs the Tracked part of the object, while a Pointer
// takes any object that fits. The handle is set last, so it keeps its old target when this throws.
void Store(const Type& type, void* handle, const Target& target) {
    const auto& access = *static_cast<const HandleAccess*>(type.access);
    if (!target.address) return access.set(handle, nullptr, nullptr, nullptr);
    void* const part = target.As(*type.element);
    if (!part) ThrowMisfit(type, target.type ? target.type->name : "another object");
    if (type.kind == Kind::Ptr && !target.owner) ThrowMisfit(type, "an object that isn't shared");
    static const Class* const trackedClass = FindClass(typeid(Tracked));
    const auto* tracked = type.kind == Kind::Ref && target.type && trackedClass
                              ? static_cast<const Tracked*>(target.type->Cast(target.address, *trackedClass))
                              : nullptr;
    if (type.kind == Kind::Ref && !tracked) ThrowMisfit(type, "an object that doesn't live in a scene");
    access.set(handle, part, target.owner, tracked);
}

Value ToValue(const Type& type, const void* source) {
    if (type.exact) return type.access->box(source);
    if (type.kind == Kind::Object) {
        // The object isn't copied: the box only leads to it, holds no share in it and must not be
        // used once the object is gone.
        void* const object = const_cast<void*>(source);
        if (const Class* known = type.FindClass()) return Instance::Of(*known, object);
        if (type.FindMessage())
            return Ptr<google::protobuf::Message>(Ptr<google::protobuf::Message>(),
                                                  static_cast<google::protobuf::Message*>(object));
    }
    throw ReflectError(std::string(type.name) + " can't be boxed");
}

// Goes from the closest match to the loosest: the same type, handles, none, optionals, numbers,
// texts. A misfit is thrown before the target is written.
void FromValue(const Type& type, void* target, const Value& value) {
    if (type.kind == Kind::Object) {
        const Target source = TargetOf(value);
        void* const object = source.address ? source.As(type) : nullptr;
        if (!object) ThrowMisfit(type, value.IsNone() ? "none" : TypeName(value.Type()));
        if (source.message) return static_cast<google::protobuf::Message*>(target)->CopyFrom(*source.message);
        throw ReflectError("objects of " + std::string(type.name) + " can't be written over");
    }
    if (!type.exact) throw ReflectError("values of " + std::string(type.name) + " can't be written");
    if (type.kind == Kind::Text && static_cast<const TextAccess*>(type.access)->isView)
        ThrowMisfit(type, "a text that would not outlive the call");
    if (const void* same = type.access->unbox(const_cast<Value&>(value))) {
        // assign gets a copy, so the content of the box, which is const to the caller, isn't
        // handed over itself.
        Room copy(type, same);
        return type.access->assign(target, copy.Address());
    }
    const auto fail = [&] { ThrowMisfit(type, value.IsNone() ? "none" : TypeName(value.Type())); };
    if (IsHandle(type.kind)) {
        const Target source = TargetOf(value);
        if (!source.address && !value.IsNone() && !FindType(value.Type()) && !value.Is<Instance>()) fail();
        return Store(type, target, source);
    }
    if (value.IsNone() && (type.kind == Kind::Optional || type.kind == Kind::Function)) {
        // A newly made optional or function is empty, which is what none stands for.
        Room none(type);
        return type.access->assign(target, none.Address());
    }
    const Type* given = FindType(value.Type());
    if (!given) fail();
    const void* const source = given->access->unbox(const_cast<Value&>(value));
    if (type.kind == Kind::Optional) {
        // The content is converted in a room first, so a misfit leaves the old content in place. A
        // box with the int 5 thus fills an optional float with 5.0.
        Room inside(*type.element);
        FromValue(*type.element, inside.Address(), value);
        const auto& access = *static_cast<const ListAccess*>(type.access);
        access.clear(target);
        return access.append(target, inside.Address());
    }
    if (IsNumber(type.kind) && IsNumber(given->kind)) {
        // Refuses a number out of range: 300 doesn't go into a uint8, since 300 >> 8 is 1.
        if (!Write(type, target, Read(*given, source))) fail();
        return;
    }
    if (type.kind == Kind::Text && given->kind == Kind::Text)
        return static_cast<const TextAccess*>(type.access)
            ->set(target, static_cast<const TextAccess*>(given->access)->get(source));
    fail();
}

} // namespace Engine::Reflect
