#pragma once

#include <memory>
#include <typeinfo>

#include "engine/reflect/Registry.h"
#include "engine/reflect/Types.h"

// Shared by the sources of this folder and the scripts.
namespace Engine::Reflect {

// The type as which a box holds its content. None when no field and no signature uses it.
const Type* FindType(const std::type_info& type);

// Room for a value of a type that is known only at run time: anything but an Object.
class Room {
public:
    // Holds a copy of what "from" points to, if given. Throws ReflectError for a type whose values can't be
    // made.
    explicit Room(const Type& type, const void* from = nullptr);
    ~Room();
    Room(const Room&) = delete;
    Room& operator=(const Room&) = delete;

    // The value in a room of its own, which is freed with its last holder.
    static std::shared_ptr<void> Shared(const Type& type, const void* from = nullptr);

    void* Address() const noexcept { return address; }

private:
    const Type& type;
    void* address;
    alignas(16) unsigned char space[40];
};

// What a handle or a box leads to: an object of the registry, a message or something else.
struct Target {
    void* address = nullptr;
    std::shared_ptr<void> owner;
    const Class* type = nullptr;
    const google::protobuf::Message* message = nullptr;
    const Type* other = nullptr; // of anything else, which can only be handed on

    // The address of the target as a value of this type; none when it is of another.
    void* As(const Type& wanted) const;
    // A copy as an Object of this type, which it has to be; none when such objects can't be copied.
    std::shared_ptr<void> CopyAs(const Type& object) const;
    // Where a Ptr, Ref or Pointer leads.
    static Target Of(const Type& handleType, const void* handle);
    static Target Of(const Instance& instance);
    static Target Of(const Ptr<google::protobuf::Message>& message);
};

// What a box leads to; without address when it doesn't lead to an object.
Target TargetOf(const Value& value);

// Stores a target in a Ptr, Ref or Pointer; one without address as none. Throws ReflectError when it is of
// another class or isn't shared as a Ptr needs it.
void Store(const Type& type, void* handle, const Target& target);

// Any whole number. Storing is refused when the type can't hold the number.
std::int64_t IntegerAt(const Type& type, const void* place);
bool StoreInteger(const Type& type, void* place, std::int64_t number);

// The Ptr or Ref to exactly this class. None when no field and no signature uses it.
const Type* FindHandleType(Kind kind, const Class& target);

// Routines are handed over whole, see Patch::Run.
inline bool IsRoutine(const Type& type) { return type.name == "Engine::Routine"; }
// The base of all messages.
inline bool IsAnyMessage(const Type& type) { return type.name == "google::protobuf::Message"; }
// Whether both are the same type, even if one of them is only declared where it is used.
bool IsSame(const Type& one, const Type& other);

std::shared_ptr<google::protobuf::Message> CopyOf(const google::protobuf::Message& message);

[[noreturn]] void ThrowMisfit(const Type& wanted, std::string_view given);

} // namespace Engine::Reflect
