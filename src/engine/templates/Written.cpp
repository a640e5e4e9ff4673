/*
 * Splits attribute text into parts, words or numbers; the parts and words are views into the
 * caller's text and must not outlive it.
 */
#include "engine/templates/Written.h"

#include <cmath>
#include <stdexcept>
#include <string>

#include "engine/core/NumberFromText.h"
#include "engine/core/Text.h"

namespace Engine::Written {

namespace {
constexpr std::string_view kBlanks = " \t\r\n";
}

std::vector<std::string_view> Parts(std::string_view text, char sign) {
    std::vector<std::string_view> parts;
    if (Trimmed(text).empty()) return parts;
    // Running up to and including the size keeps an empty last part: "a," gives "a" and "", while
    // blank text has already returned no parts.
    for (std::size_t start = 0; start <= text.size();) {
        const std::size_t end = std::min(text.find(sign, start), text.size());
        parts.push_back(Trimmed(text.substr(start, end - start)));
        start = end + 1;
    }
    return parts;
}

std::vector<std::string_view> Words(std::string_view text) {
    std::vector<std::string_view> words;
    for (std::size_t start = text.find_first_not_of(kBlanks); start != text.npos;) {
        const std::size_t end = std::min(text.find_first_of(kBlanks, start), text.size());
        words.push_back(text.substr(start, end - start));
        start = text.find_first_not_of(kBlanks, end);
    }
    return words;
}

std::vector<float> Numbers(std::string_view text) {
    std::vector<float> numbers;
    for (const std::string_view word : Words(text)) {
        const std::optional<float> number = NumberFromText<float>(word);
        // Text that reads as infinity or NaN is refused as well, so callers get finite values
        // only.
        if (!number || !std::isfinite(*number))
            throw std::invalid_argument("\"" + std::string(word) + "\" is no number");
        numbers.push_back(*number);
    }
    return numbers;
}

} // namespace Engine::Written
