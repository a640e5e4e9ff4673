#pragma once

#include <cstdint>
#include <string_view>

// Times by id, kept together as one JSON object under a preference key: {"5":"1700000000000"}. A stored text
// that can't be read counts as empty. Main thread only.
class PreferenceManager {
public:
    static PreferenceManager& Instance();

    void SetPreferenceDic(std::string_view key, std::int32_t id, std::int64_t time);
    // 0 when there is none.
    std::int64_t GetPreferenceDic(std::string_view key, std::int32_t id) const;
    void RemovePreferenceDic(std::string_view key, std::int32_t id);
};
