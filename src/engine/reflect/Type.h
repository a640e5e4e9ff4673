#pragma once

#include <cstdint>
#include <string_view>
#include <typeinfo>

namespace google::protobuf {
class Descriptor;
}

namespace Engine::Reflect {

struct Access;
struct Class;
struct Enumeration;

enum class Kind : std::uint8_t {
    Void,
    Bool,
    Integer,
    Float,
    Enumeration,
    Text,     // std::string, std::string_view, const char*
    Vector,   // of glm, quaternions too: a few numbers
    Value,    // Engine::Value
    Object,   // a class, as it stands or behind a reference; protobuf messages too
    Pointer,  // to an object that somebody else owns
    Ptr,      // Engine::Ptr, std::shared_ptr
    Ref,      // Engine::Ref
    Optional, // std::optional
    Lazy,     // Engine::Lazy
    List,     // std::vector and the like, a repeated field of messages
    Map,      // Engine::OrderedMap, std::map, std::unordered_map
    Function, // std::function
    Json,     // nlohmann::ordered_json
    Class,    // a pointer to a class of the registry
    Unknown,  // can be referred to and handed on, but not looked into
};

// What the registry knows of the type of a field, a parameter or a result. References and const are left out:
// "const std::string&" has the type of std::string.
struct Type {
    Kind kind = Kind::Unknown;
    bool isSigned = false;                 // Integer, Enumeration
    std::uint16_t count = 0;               // numbers in a Vector
    std::uint32_t size = 0;                // in bytes; 0 for an Object, whose size its Class knows
    std::string_view name;                 // as C++ writes it
    const Type* element = nullptr;         // what a handle leads to or a container holds; a Vector's numbers
    const Type* key = nullptr;             // of a Map
    const std::type_info* exact = nullptr; // as which a Value holds it; none when no Value can
    const Access* access = nullptr;        // how to handle such a value, see Types.h; none for an Object

    // The class of an Object, or of what a Pointer, Ptr or Ref leads to. None when the registry doesn't know
    // it.
    const Class* FindClass() const;
    // The same for protobuf messages, which aren't in the registry.
    const google::protobuf::Descriptor* FindMessage() const;
    // The names and numbers of an Enumeration. None when the registry doesn't know it.
    const Enumeration* FindEnumeration() const;
};

} // namespace Engine::Reflect
