#include "foundation/prefs/PreferenceList.h"

#include <charconv>
#include <sstream>
#include <string>

#include "engine/core/Preferences.h"

std::vector<std::int32_t> PreferenceList::Get(std::string_view key) {
    std::istringstream text(Engine::Preferences::Current().GetText(key));
    std::vector<std::int32_t> numbers;
    for (std::string part; std::getline(text, part, ',');) {
        std::int32_t number = 0;
        const auto read = std::from_chars(part.data(), part.data() + part.size(), number);
        if (read.ec == std::errc() && read.ptr == part.data() + part.size()) numbers.push_back(number);
    }
    return numbers;
}

void PreferenceList::Set(std::string_view key, const std::vector<std::int32_t>& numbers) {
    std::string text;
    for (const std::int32_t number : numbers)
        text += (text.empty() ? "" : ",") + std::to_string(number);
    Engine::Preferences::Current().SetText(key, text);
}

void PreferenceList::Add(std::string_view key, std::int32_t number) {
    std::vector<std::int32_t> numbers = Get(key);
    numbers.push_back(number);
    Set(key, numbers);
}
