#pragma once

#include <functional>
#include <initializer_list>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

#include "engine/core/Ptr.h"
#include "engine/core/Value.h"
#include "engine/reflect/Class.h"
#include "engine/reflect/Instance.h"
#include "engine/reflect/Type.h"

namespace google::protobuf {
class Message;
}

// The classes of the program by name. The build fills it from the headers; README.md tells what it takes in.
// Ready when main begins, the same from then on: any thread may ask.
namespace Engine::Reflect {

// A name that isn't there, or a value that doesn't fit. The text names class, member and what was expected.
class ReflectError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

// Names are full and exact: "Client.UI.Buy.BuyUIPresenter"; "::" does as well as the dot. A class inside a
// class is "Outer.Inner". None when there is no such class.
const Class* FindClass(std::string_view name);
const Class* FindClass(const std::type_info& type);
const Enumeration* FindEnumeration(std::string_view name);
const Enumeration* FindEnumeration(const std::type_info& type);

std::span<const Class* const> Classes();
// Every class derived from "base", over any number of steps, sorted by name. Abstract ones too.
std::vector<const Class*> Subclasses(const Class& base);

// Answers for a text that stands for an object ("#price", "icons/gold"). "wanted" is the field's type: a Ptr,
// Ref or Pointer whose FindClass tells the class that is needed. The answer may be of a derived class; it
// must own its object for a Ptr. An empty answer stores none; throw when the text leads nowhere.
using Resolver = std::function<Instance(std::string_view text, const Type& wanted)>;

// Sets the value at "target", a field's In(), from the text of an attribute:
//   bool           true, false, 1, 0
//   number         as C++ writes it; must fit the type
//   enumeration    a member's name, several joined by "|", or a number
//   text           as it stands
//   vector         its numbers with blanks between: "0 -80.5"
//   list           its elements with commas between; blanks around them don't count
//   object         what "resolve" answers
// Throws ReflectError and changes nothing when the text doesn't fit or the type can't be given as a text.
void Parse(const Type& type, void* target, std::string_view text, const Resolver& resolve = nullptr);

// Copies the value at "source" into a box and back. Boxes that hold another type are converted where nothing
// is lost: a number into another that can hold it or into an enumeration, an object into its base class, a
// Ptr or Ref into what it leads to, none into anything that can be none. Throws ReflectError otherwise.
Value ToValue(const Type& type, const void* source);
void FromValue(const Type& type, void* target, const Value& value);

// A copy that shares no record with the original: whatever its Ptrs lead to is copied too, each record once.
// What it only refers to (Refs, plain pointers, functions) stays the same, and so does the content of Lazy
// and closed fields. An object is given as a Ptr or an Instance. Throws ReflectError for what can't be
// copied.
Value Clone(const Value& original);

// Calls a method with boxed arguments, converted as FromValue does. The count must be the method's. Gives the
// result, none for void. Exceptions of the method pass through; ReflectError tells that it wasn't called.
Value CallMethod(const Instance& self, const Method& method, std::span<const Value> arguments);
// The same, and what the method leaves in its output parameters is in their boxes afterwards.
Value CallWithOutputs(const Instance& self, const Method& method, std::span<Value> arguments);
// Takes the overload that the arguments fit best, private ones and those of base classes included.
Value CallMethod(const Instance& self, std::string_view name, std::span<const Value> arguments);
Value CallMethod(const Instance& self, std::string_view name, std::initializer_list<Value> arguments = {});
Value CallStatic(const Class& type, std::string_view name, std::span<const Value> arguments);

// An empty message for a parameter or field of this type ("const Msg&", "Ptr<Msg>", "Msg*"), ready to be read
// from bytes. Boxed as it is, it fits that parameter. None when the type isn't a protobuf message.
Ptr<google::protobuf::Message> NewMessage(const Type& type);

} // namespace Engine::Reflect
