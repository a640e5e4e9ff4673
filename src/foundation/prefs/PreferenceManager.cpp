/*
 * Stores id and time pairs as one JSON object per key, with both written as strings. Each change
 * parses the whole text, edits the object and writes it back, so no state is held between calls.
 */
#include "foundation/prefs/PreferenceManager.h"

#include "engine/core/Preferences.h"
#include "foundation/util/Json.h"
#include "foundation/util/Numbers.h"

using Engine::Preferences;

namespace {

Json Stored(std::string_view key) {
    // With exceptions off, a broken text parses to a discarded value, which is no object and so
    // becomes an empty one.
    Json entries = Json::parse(Preferences::Current().GetText(key), nullptr, false);
    return entries.is_object() ? entries : Json::object();
}

} // namespace

PreferenceManager& PreferenceManager::Instance() {
    static PreferenceManager instance;
    return instance;
}

void PreferenceManager::SetPreferenceDic(std::string_view key, std::int32_t id, std::int64_t time) {
    Json entries = Stored(key);
    entries[std::to_string(id)] = std::to_string(time);
    Preferences::Current().SetText(key, entries.dump());
}

std::int64_t PreferenceManager::GetPreferenceDic(std::string_view key, std::int32_t id) const {
    const Json entries = Stored(key);
    const auto found = entries.find(std::to_string(id));
    if (found == entries.end()) return 0;
    // Times are written as strings, but a bare JSON number is read as well.
    if (!found->is_string()) return JsonInteger(*found);
    return NumberFromText<std::int64_t>(found->get_ref<const std::string&>()).value_or(0);
}

void PreferenceManager::RemovePreferenceDic(std::string_view key, std::int32_t id) {
    // Leaves a key without text as it is; otherwise "{}" would be written to it.
    if (Preferences::Current().GetText(key).empty()) return;
    Json entries = Stored(key);
    entries.erase(std::to_string(id));
    Preferences::Current().SetText(key, entries.dump());
}
