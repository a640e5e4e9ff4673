#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

// A list of whole numbers under a preference key, as "2000,2010". Main thread only.
class PreferenceList {
public:
    // Parts that are no number are left out.
    static std::vector<std::int32_t> Get(std::string_view key);
    static void Set(std::string_view key, const std::vector<std::int32_t>& numbers);
    static void Add(std::string_view key, std::int32_t number); // behind the others
};
