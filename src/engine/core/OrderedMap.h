#pragma once

#include <cstddef>
#include <functional>
#include <initializer_list>
#include <list>
#include <stdexcept>
#include <unordered_map>
#include <utility>

namespace Engine {

// A map that is walked in the order in which its keys came. A key that is set again keeps its place; one that
// was erased and comes back goes last. References to values stay good until their key is erased.
template <class Key, class Value, class Hash = std::hash<Key>, class Equal = std::equal_to<Key>>
class OrderedMap {
public:
    using value_type = std::pair<const Key, Value>;
    using iterator = typename std::list<value_type>::iterator;
    using const_iterator = typename std::list<value_type>::const_iterator;

    OrderedMap() = default;
    OrderedMap(std::initializer_list<value_type> values) {
        for (const value_type& v : values)
            Set(v.first, v.second);
    }
    OrderedMap(const OrderedMap& other) {
        for (const value_type& v : other)
            Set(v.first, v.second);
    }
    OrderedMap(OrderedMap&&) noexcept = default;
    OrderedMap& operator=(OrderedMap other) noexcept {
        entries.swap(other.entries);
        places.swap(other.places);
        return *this;
    }

    iterator begin() { return entries.begin(); }
    iterator end() { return entries.end(); }
    const_iterator begin() const { return entries.begin(); }
    const_iterator end() const { return entries.end(); }
    std::size_t size() const { return entries.size(); }
    bool empty() const { return entries.empty(); }

    Value* Find(const Key& key) {
        const auto place = places.find(key);
        return place == places.end() ? nullptr : &place->second->second;
    }
    const Value* Find(const Key& key) const { return const_cast<OrderedMap*>(this)->Find(key); }
    bool Contains(const Key& key) const { return places.contains(key); }

    // Throws std::out_of_range for a key that isn't there.
    Value& At(const Key& key) {
        if (Value* value = Find(key)) return *value;
        throw std::out_of_range("no such key");
    }
    const Value& At(const Key& key) const { return const_cast<OrderedMap*>(this)->At(key); }

    Value& operator[](const Key& key) {
        if (Value* value = Find(key)) return *value;
        return Append(key, Value());
    }
    void Set(const Key& key, Value value) {
        if (Value* old = Find(key))
            *old = std::move(value);
        else
            Append(key, std::move(value));
    }
    // False, and no change, when the key is there already.
    bool Add(const Key& key, Value value) {
        if (Contains(key)) return false;
        Append(key, std::move(value));
        return true;
    }

    bool Erase(const Key& key) {
        const auto place = places.find(key);
        if (place == places.end()) return false;
        const iterator entry = place->second;
        places.erase(place);
        entries.erase(entry);
        return true;
    }
    iterator Erase(iterator entry) {
        places.erase(entry->first);
        return entries.erase(entry);
    }
    void Clear() {
        places.clear();
        entries.clear();
    }

private:
    Value& Append(const Key& key, Value value) {
        entries.emplace_back(key, std::move(value));
        try {
            places.emplace(key, std::prev(entries.end()));
        } catch (...) {
            entries.pop_back();
            throw;
        }
        return entries.back().second;
    }

    std::list<value_type> entries;
    std::unordered_map<Key, iterator, Hash, Equal> places;
};

} // namespace Engine

using Engine::OrderedMap;
