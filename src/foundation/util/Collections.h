#pragma once

#include <cstddef>
#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "foundation/util/NamedValues.h"

namespace Corvane::Tidewire::Common {

// Small helpers for lists and maps. Part of Util.
class Collections {
public:
    template <class Map, class Key>
    static typename Map::value_type::second_type
    GetValueOrDefault(const Map& map, const Key& key, typename Map::value_type::second_type otherwise = {}) {
        if constexpr (requires { map.Find(key); }) {
            const auto* value = map.Find(key);
            return value ? *value : otherwise;
        } else {
            const auto place = map.find(key);
            return place == map.end() ? otherwise : place->second;
        }
    }
    template <class Map, class Action>
    static void ForEach(const Map& map, Action&& action) {
        for (const auto& [key, value] : map)
            action(key, value);
    }

    template <class T>
    static void LimitTo(std::vector<T>& list, std::size_t limit) {
        if (list.size() > limit) list.erase(list.begin() + static_cast<std::ptrdiff_t>(limit), list.end());
    }
    // Takes the first element out; an empty value for an empty list.
    template <class T>
    static T Shift(std::vector<T>& list) {
        if (list.empty()) return T();
        T first = std::move(list.front());
        list.erase(list.begin());
        return first;
    }

    // None when there is no such field.
    static const Value* TryGetField(const NamedValues& fields, const std::string& name) {
        return fields.Find(name);
    }
    // "otherwise" for a missing field, an empty value for a field without a value. Throws
    // std::invalid_argument for a field of another type.
    template <class T>
    static T TryGetField(const NamedValues& fields, const std::string& name, T otherwise) {
        const Value* field = fields.Find(name);
        if (!field) return otherwise;
        return field->IsNone() ? T() : field->As<T>();
    }

    // The last element whose key is at most the value, in a sequence that rises by key; none below the first.
    template <class Sequence, class Key, class KeyOf>
    static const typename Sequence::value_type* GetRank(const Sequence& sequence, const Key& value,
                                                        KeyOf&& keyOf) {
        const typename Sequence::value_type* last = nullptr;
        for (const auto& element : sequence) {
            if (value < std::invoke(keyOf, element)) break;
            last = &element;
        }
        return last;
    }
};

} // namespace Corvane::Tidewire::Common
