#include <google/protobuf/descriptor.h>
#include <google/protobuf/message.h>

#include "engine/script/Members.h"
#include "engine/script/Values.h"

namespace Engine::Script {

namespace {

using google::protobuf::FieldDescriptor;
using google::protobuf::Message;
using google::protobuf::Reflection;
using Reflect::ReflectError;
using Reflect::typeOf;

std::string Plain(std::string_view name) {
    std::string plain;
    for (const char c : name)
        if (c != '_') plain += static_cast<char>(c >= 'A' && c <= 'Z' ? c + 32 : c);
    return plain;
}

const FieldDescriptor& FieldOf(const Message& message, std::string_view name) {
    const google::protobuf::Descriptor& type = *message.GetDescriptor();
    const std::string wanted = Plain(name);
    for (int i = 0; i < type.field_count(); ++i)
        if (Plain(type.field(i)->name()) == wanted) return *type.field(i);
    throw ReflectError(type.full_name() + " has no field " + std::string(name));
}

void PushPart(lua_State* L, int parent, const FieldDescriptor& field, int index) {
    Handle& handle = NewPart(L, parent, Handle::Step::Part, static_cast<std::size_t>(index));
    handle.message = field.message_type();
    handle.field = &field;
}

// Pushes one value; "index" tells which of a repeated field, -1 stands for a single one.
void PushOne(lua_State* L, int parent, const Message& message, const FieldDescriptor& field, int index) {
    const Reflection& access = *message.GetReflection();
    const auto read = [&](auto single, auto repeated) {
        return index < 0 ? (access.*single)(message, &field) : (access.*repeated)(message, &field, index);
    };
    switch (field.cpp_type()) {
    case FieldDescriptor::CPPTYPE_BOOL:
        return lua_pushboolean(L, read(&Reflection::GetBool, &Reflection::GetRepeatedBool));
    case FieldDescriptor::CPPTYPE_INT32:
        return lua_pushinteger(L, read(&Reflection::GetInt32, &Reflection::GetRepeatedInt32));
    case FieldDescriptor::CPPTYPE_INT64:
        return lua_pushinteger(L, read(&Reflection::GetInt64, &Reflection::GetRepeatedInt64));
    case FieldDescriptor::CPPTYPE_UINT32:
        return lua_pushinteger(L, read(&Reflection::GetUInt32, &Reflection::GetRepeatedUInt32));
    case FieldDescriptor::CPPTYPE_UINT64:
        return lua_pushinteger(
            L, static_cast<lua_Integer>(read(&Reflection::GetUInt64, &Reflection::GetRepeatedUInt64)));
    case FieldDescriptor::CPPTYPE_ENUM:
        return lua_pushinteger(L, read(&Reflection::GetEnumValue, &Reflection::GetRepeatedEnumValue));
    case FieldDescriptor::CPPTYPE_FLOAT:
        return lua_pushnumber(L, read(&Reflection::GetFloat, &Reflection::GetRepeatedFloat));
    case FieldDescriptor::CPPTYPE_DOUBLE:
        return lua_pushnumber(L, read(&Reflection::GetDouble, &Reflection::GetRepeatedDouble));
    case FieldDescriptor::CPPTYPE_STRING: {
        const std::string text = read(&Reflection::GetString, &Reflection::GetRepeatedString);
        lua_pushlstring(L, text.data(), text.size());
        return;
    }
    case FieldDescriptor::CPPTYPE_MESSAGE:
        if (index >= 0) return PushPart(L, parent, field, index);
        if (!access.HasField(message, &field)) return lua_pushnil(L);
        return PushPart(L, parent, field, 0);
    }
}

template <class T>
T ReadAs(lua_State* L, int index) {
    T value{};
    Read(L, index, typeOf<T>, &value);
    return value;
}

// Sets a single field, or adds to a repeated one.
void StoreOne(lua_State* L, Message& message, const FieldDescriptor& field, int index) {
    const Reflection& access = *message.GetReflection();
    const auto store = [&](auto value, auto set, auto add) {
        (access.*(field.is_repeated() ? add : set))(&message, &field, value);
    };
    switch (field.cpp_type()) {
    case FieldDescriptor::CPPTYPE_BOOL:
        return store(ReadAs<bool>(L, index), &Reflection::SetBool, &Reflection::AddBool);
    case FieldDescriptor::CPPTYPE_INT32:
        return store(ReadAs<std::int32_t>(L, index), &Reflection::SetInt32, &Reflection::AddInt32);
    case FieldDescriptor::CPPTYPE_INT64:
        return store(ReadAs<std::int64_t>(L, index), &Reflection::SetInt64, &Reflection::AddInt64);
    case FieldDescriptor::CPPTYPE_UINT32:
        return store(ReadAs<std::uint32_t>(L, index), &Reflection::SetUInt32, &Reflection::AddUInt32);
    case FieldDescriptor::CPPTYPE_UINT64:
        return store(ReadAs<std::uint64_t>(L, index), &Reflection::SetUInt64, &Reflection::AddUInt64);
    case FieldDescriptor::CPPTYPE_ENUM:
        return store(ReadAs<std::int32_t>(L, index), &Reflection::SetEnumValue, &Reflection::AddEnumValue);
    case FieldDescriptor::CPPTYPE_FLOAT:
        return store(ReadAs<float>(L, index), &Reflection::SetFloat, &Reflection::AddFloat);
    case FieldDescriptor::CPPTYPE_DOUBLE:
        return store(ReadAs<double>(L, index), &Reflection::SetDouble, &Reflection::AddDouble);
    case FieldDescriptor::CPPTYPE_STRING: {
        const auto text = ReadAs<std::string>(L, index);
        if (field.is_repeated()) return access.AddString(&message, &field, text);
        return access.SetString(&message, &field, text);
    }
    case FieldDescriptor::CPPTYPE_MESSAGE: {
        Handle* const handle = FindHandle(L, index);
        if (!handle || handle->message != field.message_type())
            throw ReflectError("expected " + field.message_type()->full_name() + ", got " + Given(L, index));
        const auto* given = static_cast<const Message*>(Resolve(L, index, *handle));
        const std::shared_ptr<Message> copy = Reflect::CopyOf(*given); // it may be a part of the target
        Message* const part = field.is_repeated() ? access.AddMessage(&message, &field)
                                                  : access.MutableMessage(&message, &field);
        part->CopyFrom(*copy);
    }
    }
}

} // namespace

void PushMessageField(lua_State* L, int index, std::string_view name) {
    const auto& message = *static_cast<const Message*>(Resolve(L, index, *FindHandle(L, index)));
    const FieldDescriptor& field = FieldOf(message, name);
    if (!field.is_repeated()) return PushOne(L, index, message, field, -1);
    const int count = message.GetReflection()->FieldSize(message, &field);
    lua_createtable(L, count, 0);
    for (int i = 0; i < count; ++i) {
        PushOne(L, index, message, field, i);
        lua_rawseti(L, -2, i + 1);
    }
}

void SetMessageField(lua_State* L, int index, std::string_view name, int value) {
    auto& message = *static_cast<Message*>(Resolve(L, index, *FindHandle(L, index)));
    const FieldDescriptor& field = FieldOf(message, name);
    if (lua_isnil(L, value)) return message.GetReflection()->ClearField(&message, &field);
    if (!field.is_repeated()) return StoreOne(L, message, field, value);
    const Handle* const list = FindHandle(L, value);
    if (!lua_istable(L, value) && !(list && list->type && list->type->kind == Reflect::Kind::List))
        throw ReflectError("expected a table for " + field.full_name() + ", got " + Given(L, value));
    // Filled apart first: the table may hold parts of this very field, or something that doesn't fit.
    const std::unique_ptr<Message> filled(message.New());
    const lua_Integer count = list ? luaL_len(L, value) : static_cast<lua_Integer>(lua_rawlen(L, value));
    for (lua_Integer i = 1; i <= count; ++i) {
        (list ? lua_geti : lua_rawgeti)(L, value, i);
        StoreOne(L, *filled, field, lua_gettop(L));
        lua_pop(L, 1);
    }
    // The new list isn't swapped in: clearing keeps the old parts in memory, and the program may hold a Ptr
    // to one.
    message.GetReflection()->ClearField(&message, &field);
    message.MergeFrom(*filled);
}

void* FindMessagePart(void* whole, const Handle& part) {
    auto* const message = static_cast<Message*>(whole);
    const Reflection& access = *message->GetReflection();
    if (!part.field->is_repeated())
        return access.HasField(*message, part.field) ? access.MutableMessage(message, part.field) : nullptr;
    const auto index = static_cast<int>(part.place);
    if (index >= access.FieldSize(*message, part.field)) return nullptr;
    return access.MutableRepeatedMessage(message, part.field, index);
}

} // namespace Engine::Script
