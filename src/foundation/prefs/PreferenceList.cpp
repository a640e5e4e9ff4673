/*
 * Keeps a list of integers as one comma-separated text in the preferences. Add reads the whole
 * list, appends and writes all of it back.
 */
#include "foundation/prefs/PreferenceList.h"

#include <string>

#include "engine/core/Preferences.h"
#include "foundation/util/Numbers.h"

std::vector<std::int32_t> PreferenceList::Get(std::string_view key) {
    const std::string text = Engine::Preferences::Current().GetText(key);
    std::vector<std::int32_t> numbers;
    for (const std::string_view part : Split(text, ','))
        if (const auto number = NumberFromText<std::int32_t>(part)) numbers.push_back(*number);
    return numbers;
}

void PreferenceList::Set(std::string_view key, const std::vector<std::int32_t>& numbers) {
    // Still empty only before the first number, which therefore gets no comma: 2000 and 2010 give
    // "2000,2010".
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
