/*
 * Walks through a protobuf message by reflection and writes limited values back into it, in place
 * and without knowing its type. BoundNumbers picks the limit by the kind of each set field and
 * calls itself for nested messages; Replace hides whether a field holds one value or many. Kinds
 * without a case, such as strings, stay as they are.
 */
#include "battle/session/PacketNumbers.h"

#include <algorithm>
#include <vector>

#include <google/protobuf/descriptor.h>

#include "battle/channel/ValueFormat.h"
#include "foundation/timing/Date.h"

namespace Client::Battle {

namespace {

using google::protobuf::FieldDescriptor;
using google::protobuf::Message;

// Two values at this limit add up to 2,000,000,000, below the 2,147,483,647 that 32 bits hold;
// three would no longer fit.
constexpr std::int32_t kMost = 1'000'000'000;

// A field of 64 bits is either a time or somebody's id.
bool IsTime(const FieldDescriptor& field) { return field.name() == "at" || field.name().ends_with("_at"); }

// The field's values, one or many, each replaced by what the action makes of it.
template <class Get, class GetOne, class Set, class SetOne, class Action>
void Replace(Message& message, const FieldDescriptor* field, Get get, GetOne getOne, Set set, SetOne setOne,
             Action action) {
    // Single and repeated fields have different accessors in protobuf, which is why both pairs are
    // passed in; using the wrong pair for a field is an error there.
    const google::protobuf::Reflection& content = *message.GetReflection();
    if (!field->is_repeated()) return (content.*set)(&message, field, action((content.*get)(message, field)));
    for (int i = 0; i < content.FieldSize(message, field); ++i)
        (content.*setOne)(&message, field, i, action((content.*getOne)(message, field, i)));
}

} // namespace

void BoundNumbers(Message& message) {
    using Reflection = google::protobuf::Reflection;
    const Reflection& content = *message.GetReflection();
    std::vector<const FieldDescriptor*> fields;
    content.ListFields(message, &fields); // those that are set
    for (const FieldDescriptor* field : fields) {
        switch (field->cpp_type()) {
        case FieldDescriptor::CPPTYPE_INT32:
            Replace(message, field, &Reflection::GetInt32, &Reflection::GetRepeatedInt32,
                    &Reflection::SetInt32, &Reflection::SetRepeatedInt32,
                    [](std::int32_t value) { return std::clamp(value, -kMost, kMost); });
            break;
        case FieldDescriptor::CPPTYPE_FLOAT:
            Replace(message, field, &Reflection::GetFloat, &Reflection::GetRepeatedFloat,
                    &Reflection::SetFloat, &Reflection::SetRepeatedFloat,
                    [](float value) { return std::clamp(value, -Volley::kLargest, Volley::kLargest); });
            break;
        case FieldDescriptor::CPPTYPE_INT64:
            // Told by the name alone: respawn_at is limited to the calendar, while player_id
            // passes unchanged, since a clamped id would stand for somebody else.
            if (IsTime(*field))
                Replace(message, field, &Reflection::GetInt64, &Reflection::GetRepeatedInt64,
                        &Reflection::SetInt64, &Reflection::SetRepeatedInt64, Date::WithinCalendar);
            break;
        case FieldDescriptor::CPPTYPE_MESSAGE:
            if (!field->is_repeated()) {
                BoundNumbers(*content.MutableMessage(&message, field));
                break;
            }
            for (int i = 0; i < content.FieldSize(message, field); ++i)
                BoundNumbers(*content.MutableRepeatedMessage(&message, field, i));
            break;
        default: break;
        }
    }
}

} // namespace Client::Battle
