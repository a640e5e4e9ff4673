#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace Client {

// The culture kinds follow the same rules of letter case as the invariant ones.
enum class StringComparison {
    CurrentCulture,
    CurrentCultureIgnoreCase,
    InvariantCulture,
    InvariantCultureIgnoreCase,
    Ordinal,
    OrdinalIgnoreCase
};
enum class StringSplitOptions { None, RemoveEmptyEntries };

// Text operations for scripts. Positions, counts and characters are 16-bit units, from 0; searches give -1
// when nothing is found. Throws std::out_of_range for a position or count outside the text.
class LuaString {
public:
    using Text = std::string;
    using Unit = char16_t;
    using Units = std::vector<char16_t>;
    using Int = std::int32_t;

    static Int IndexOf(const Text& source, const Text& value);
    static Int IndexOf(const Text& source, const Text& value, Int start);
    static Int IndexOf(const Text& source, const Text& value, Int start, Int count);
    static Int IndexOf(const Text& source, const Text& value, StringComparison kind);
    static Int IndexOf(const Text& source, const Text& value, Int start, StringComparison kind);
    static Int IndexOf(const Text& source, const Text& value, Int start, Int count, StringComparison kind);
    static Int IndexOf(const Text& source, Unit value);
    static Int IndexOf(const Text& source, Unit value, Int start);
    static Int IndexOf(const Text& source, Unit value, Int start, Int count);
    static Int IndexOfAny(const Text& source, const Units& characters);
    static Int IndexOfAny(const Text& source, const Units& characters, Int start);
    static Int IndexOfAny(const Text& source, const Units& characters, Int start, Int count);

    static Text Remove(const Text& source, Int start);
    static Text Remove(const Text& source, Int start, Int count);
    static Text Replace(const Text& source, Unit oldCharacter, Unit newCharacter);
    // Throws std::invalid_argument for an empty old text.
    static Text Replace(const Text& source, const Text& oldText, const Text& newText);

    // Without separators the text is split at white space. The last of "count" pieces holds the rest.
    static std::vector<Text> Split(const Text& source, Unit separator);
    static std::vector<Text> Split(const Text& source, const Units& separators);
    static std::vector<Text> Split(const Text& source, const Units& separators, Int count);
    static std::vector<Text> Split(const Text& source, const Units& separators, StringSplitOptions options);
    static std::vector<Text> Split(const Text& source, const Units& separators, Int count,
                                   StringSplitOptions options);
    static std::vector<Text> Split(const Text& source, const std::vector<Text>& separators,
                                   StringSplitOptions options);
    static std::vector<Text> Split(const Text& source, const std::vector<Text>& separators, Int count,
                                   StringSplitOptions options);

    static bool StartsWith(const Text& source, const Text& value);
    static bool StartsWith(const Text& source, const Text& value, bool ignoreCase, const Text& culture);
    static bool StartsWith(const Text& source, const Text& value, StringComparison kind);
    static Text Substring(const Text& source, Int start);
    static Text Substring(const Text& source, Int start, Int length);
    static Units ToCharArray(const Text& source);
    static Units ToCharArray(const Text& source, Int start, Int length);

    static Text ToLower(const Text& source);
    static Text ToLower(const Text& source, const Text& culture);
    static Text ToLowerInvariant(const Text& source);
    static Text ToUpper(const Text& source);
    static Text ToUpper(const Text& source, const Text& culture);
    static Text ToUpperInvariant(const Text& source);

    // Without characters white space is removed.
    static Text Trim(const Text& source);
    static Text Trim(const Text& source, const Units& characters);
    static Text TrimEnd(const Text& source, const Units& characters);
    static Text TrimStart(const Text& source, const Units& characters);
};

} // namespace Client
