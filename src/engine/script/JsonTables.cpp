/*
 * Copies JSON into Lua values and back by two recursive walks, PushAt and ReadAt, which share one
 * limit of depth. Lua has a single table type for arrays and objects, so LengthOf decides from the
 * keys which of them a table becomes.
 */
#include "engine/script/JsonTables.h"

#include <algorithm>
#include <map>
#include <string>
#include <utility>

#include <nlohmann/json.hpp>

#include "engine/reflect/Registry.h"

namespace Engine::Script {

namespace {

using Json = nlohmann::ordered_json;
using Reflect::ReflectError;

constexpr int kDeepest = 100;

// Called on entry to each level, with the outermost value at 0, so depth 100 still passes and 101
// throws. Without the limit a table that holds itself would never end.
void Descend(lua_State* L, int depth) {
    if (depth > kDeepest) throw ReflectError("JSON that is too deep, or a table that holds itself");
    luaL_checkstack(L, 4, "too many values");
}

void PushAt(lua_State* L, const Json& json, int depth) {
    Descend(L, depth);
    if (json.is_boolean()) {
        lua_pushboolean(L, json.get<bool>());
    } else if (json.is_number_integer()) {
        // Asked before is_number, which is true for integers as well; this way 3 stays an integer
        // and doesn't become 3.0.
        lua_pushinteger(L, json.get<lua_Integer>());
    } else if (json.is_number()) {
        lua_pushnumber(L, json.get<double>());
    } else if (json.is_string()) {
        const auto& text = json.get_ref<const std::string&>();
        lua_pushlstring(L, text.data(), text.size());
    } else if (json.is_structured()) {
        lua_newtable(L);
        lua_Integer number = 0;
        for (auto member = json.begin(); member != json.end(); ++member) {
            if (json.is_array())
                lua_pushinteger(L, ++number);
            else
                lua_pushlstring(L, member.key().data(), member.key().size());
            PushAt(L, *member, depth + 1);
            // Storing nil leaves the key out: {"a": null} becomes an empty table, and [1, null, 3]
            // has only the keys 1 and 3.
            lua_rawset(L, -3);
        }
    } else {
        lua_pushnil(L);
    }
}

std::string TextAt(lua_State* L, int index) {
    std::size_t size;
    const char* const letters = lua_tolstring(L, index, &size);
    return {letters, size};
}

// The length of the array that a table is, with its gaps; -1 when it is none. Numbers with more gaps than
// values between them are taken for ids.
lua_Integer LengthOf(lua_State* L, int table) {
    lua_Integer count = 0, highest = 0;
    // Keys 1, 2 and 5 give count 3 and highest 5, which is within 6, so the length is 5. A single
    // key 1001 is above 2, so the table is an object. An empty table gives 0 and is an array.
    for (lua_pushnil(L); lua_next(L, table); lua_pop(L, 1), ++count) {
        if (!lua_isinteger(L, -2) || lua_tointeger(L, -2) < 1) {
            lua_pop(L, 2);
            return -1;
        }
        highest = std::max(highest, lua_tointeger(L, -2));
    }
    return highest <= 2 * count ? highest : -1;
}

Json ReadAt(lua_State* L, int index, int depth);

Json ReadTable(lua_State* L, int table, int depth) {
    if (const lua_Integer length = LengthOf(L, table); length >= 0) {
        Json array = Json::array();
        for (lua_Integer i = 1; i <= length; ++i) {
            // A gap reads as nil and becomes null, so [1, null, 3] survives the way to Lua and
            // back.
            lua_rawgeti(L, table, i);
            array.push_back(ReadAt(L, lua_gettop(L), depth + 1));
            lua_pop(L, 1);
        }
        return array;
    }
    // lua_next visits keys in no fixed order; the sorted map makes equal tables give equal JSON.
    std::map<std::string, Json> members;
    for (lua_pushnil(L); lua_next(L, table); lua_pop(L, 2)) {
        if (!lua_isstring(L, -2)) throw ReflectError("names in JSON are texts");
        lua_pushvalue(L, -2); // reading a number as a text would change the table's key
        const std::string name = TextAt(L, -1);
        // The copied key is on top, so the value is one below it. The loop then pops both and
        // leaves the key itself for lua_next.
        members[name] = ReadAt(L, lua_gettop(L) - 1, depth + 1);
    }
    return members;
}

Json ReadAt(lua_State* L, int index, int depth) {
    Descend(L, depth);
    switch (lua_type(L, index)) {
    case LUA_TNIL: return nullptr;
    case LUA_TBOOLEAN: return lua_toboolean(L, index) != 0;
    case LUA_TNUMBER:
        return lua_isinteger(L, index) ? Json(lua_tointeger(L, index)) : Json(lua_tonumber(L, index));
    case LUA_TSTRING: return TextAt(L, index);
    case LUA_TTABLE: return ReadTable(L, index, depth);
    default: throw ReflectError("JSON can't hold a " + std::string(luaL_typename(L, index)));
    }
}

} // namespace

void PushJson(lua_State* L, const Json& json) { PushAt(L, json, 0); }

// The index is made absolute because the walk pushes values and goes on using it.
Json ReadJson(lua_State* L, int index) { return ReadAt(L, lua_absindex(L, index), 0); }

} // namespace Engine::Script
