#include "foundation/patch/LuaString.h"

#include <algorithm>
#include <cwctype>
#include <locale.h>
#include <stdexcept>

#include "engine/core/Text.h"

namespace Client {

namespace {

using Engine::ToUtf16;
using Engine::ToUtf8;
using Text = LuaString::Text;
using Unit = LuaString::Unit;
using Units = LuaString::Units;
using Int = LuaString::Int;
using Utf16 = std::u16string;

Unit Cased(Unit unit, bool isUpper) {
    static const locale_t letters = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
    const wint_t changed = isUpper ? towupper_l(unit, letters) : towlower_l(unit, letters);
    return changed <= 0xFFFF ? static_cast<Unit>(changed) : unit;
}

Utf16 Cased(Utf16 text, bool isUpper) {
    std::transform(text.begin(), text.end(), text.begin(), [&](Unit unit) { return Cased(unit, isUpper); });
    return text;
}

bool IgnoresCase(StringComparison kind) {
    return kind == StringComparison::CurrentCultureIgnoreCase ||
           kind == StringComparison::InvariantCultureIgnoreCase ||
           kind == StringComparison::OrdinalIgnoreCase;
}

bool IsWhite(Unit unit) {
    return (unit >= 9 && unit <= 13) || unit == ' ' || unit == 0x85 || unit == 0xA0 || unit == 0x1680 ||
           (unit >= 0x2000 && unit <= 0x200A) || unit == 0x2028 || unit == 0x2029 || unit == 0x202F ||
           unit == 0x205F || unit == 0x3000;
}

bool IsOneOf(const Units& characters, Unit unit) {
    return characters.empty() ? IsWhite(unit)
                              : std::find(characters.begin(), characters.end(), unit) != characters.end();
}

void CheckRange(const Utf16& text, Int start, Int count) {
    const auto length = static_cast<std::int64_t>(text.size());
    if (start < 0 || count < 0 || std::int64_t{start} + count > length)
        throw std::out_of_range("from " + std::to_string(start) + ", " + std::to_string(count) +
                                " characters of a text of " + std::to_string(length));
}

// How many there are from the start to the end.
Int Rest(const Text& source, Int start) {
    const auto length = static_cast<Int>(Engine::CountUtf16(source));
    if (start < 0 || start > length)
        throw std::out_of_range("from " + std::to_string(start) + " in a text of " + std::to_string(length));
    return length - start;
}

template <class Matches>
Int FindUnit(const Text& source, Int start, Int count, Matches matches) {
    const Utf16 text = ToUtf16(source);
    CheckRange(text, start, count);
    const auto end = text.begin() + start + count;
    const auto found = std::find_if(text.begin() + start, end, matches);
    return found == end ? -1 : static_cast<Int>(found - text.begin());
}

Text Trimmed(const Text& source, const Units& characters, bool atStart, bool atEnd) {
    const Utf16 text = ToUtf16(source);
    std::size_t start = 0;
    std::size_t end = text.size();
    while (atStart && start < end && IsOneOf(characters, text[start]))
        ++start;
    while (atEnd && start < end && IsOneOf(characters, text[end - 1]))
        --end;
    return ToUtf8(Utf16(text, start, end - start));
}

// "separator" gives the length of the one that starts at a place, 0 for none.
template <class Separator>
std::vector<Text> Pieces(const Text& source, Int count, StringSplitOptions options, Separator separator) {
    if (count < 0) throw std::out_of_range("a count of pieces below 0");
    const Utf16 text = ToUtf16(source);
    const bool dropsEmpty = options == StringSplitOptions::RemoveEmptyEntries;
    std::vector<Text> pieces;
    if (count == 0 || (dropsEmpty && text.empty())) return pieces;
    if (count == 1) return {source};
    std::size_t start = 0;
    for (std::size_t at = 0; at < text.size();) {
        const std::size_t length = separator(text, at);
        if (length == 0) {
            ++at;
            continue;
        }
        // What follows the last wanted piece stays whole, but for separators at its start that part nothing.
        const bool isLast = static_cast<Int>(pieces.size()) == count - 1;
        if (isLast && !(dropsEmpty && at == start)) break;
        if (!dropsEmpty || at > start) pieces.push_back(ToUtf8(Utf16(text, start, at - start)));
        start = at += length;
    }
    if (!dropsEmpty || start < text.size()) pieces.push_back(ToUtf8(Utf16(text, start)));
    return pieces;
}

} // namespace

Int LuaString::IndexOf(const Text& source, const Text& value) { return IndexOf(source, value, 0); }
Int LuaString::IndexOf(const Text& source, const Text& value, Int start) {
    return IndexOf(source, value, start, Rest(source, start));
}
Int LuaString::IndexOf(const Text& source, const Text& value, Int start, Int count) {
    return IndexOf(source, value, start, count, StringComparison::CurrentCulture);
}
Int LuaString::IndexOf(const Text& source, const Text& value, StringComparison kind) {
    return IndexOf(source, value, 0, kind);
}
Int LuaString::IndexOf(const Text& source, const Text& value, Int start, StringComparison kind) {
    return IndexOf(source, value, start, Rest(source, start), kind);
}
Int LuaString::IndexOf(const Text& source, const Text& value, Int start, Int count, StringComparison kind) {
    Utf16 text = ToUtf16(source);
    Utf16 wanted = ToUtf16(value);
    CheckRange(text, start, count);
    text.resize(static_cast<std::size_t>(start + count));
    if (IgnoresCase(kind)) {
        text = Cased(std::move(text), true);
        wanted = Cased(std::move(wanted), true);
    }
    const std::size_t found = text.find(wanted, static_cast<std::size_t>(start));
    return found == Utf16::npos ? -1 : static_cast<Int>(found);
}

Int LuaString::IndexOf(const Text& source, Unit value) { return IndexOf(source, value, 0); }
Int LuaString::IndexOf(const Text& source, Unit value, Int start) {
    return IndexOf(source, value, start, Rest(source, start));
}
Int LuaString::IndexOf(const Text& source, Unit value, Int start, Int count) {
    return FindUnit(source, start, count, [&](Unit unit) { return unit == value; });
}
Int LuaString::IndexOfAny(const Text& source, const Units& characters) {
    return IndexOfAny(source, characters, 0);
}
Int LuaString::IndexOfAny(const Text& source, const Units& characters, Int start) {
    return IndexOfAny(source, characters, start, Rest(source, start));
}
Int LuaString::IndexOfAny(const Text& source, const Units& characters, Int start, Int count) {
    return FindUnit(source, start, count,
                    [&](Unit unit) { return !characters.empty() && IsOneOf(characters, unit); });
}

Text LuaString::Remove(const Text& source, Int start) { return Remove(source, start, Rest(source, start)); }
Text LuaString::Remove(const Text& source, Int start, Int count) {
    Utf16 text = ToUtf16(source);
    CheckRange(text, start, count);
    return ToUtf8(text.erase(static_cast<std::size_t>(start), static_cast<std::size_t>(count)));
}
Text LuaString::Replace(const Text& source, Unit oldCharacter, Unit newCharacter) {
    Utf16 text = ToUtf16(source);
    std::replace(text.begin(), text.end(), oldCharacter, newCharacter);
    return ToUtf8(text);
}
Text LuaString::Replace(const Text& source, const Text& oldText, const Text& newText) {
    if (oldText.empty()) throw std::invalid_argument("can't replace an empty text");
    Text replaced;
    std::size_t start = 0;
    for (std::size_t at; (at = source.find(oldText, start)) != Text::npos; start = at + oldText.size())
        replaced.append(source, start, at - start) += newText;
    return replaced.append(source, start);
}

std::vector<Text> LuaString::Split(const Text& source, Unit separator) {
    return Split(source, Units{separator});
}
std::vector<Text> LuaString::Split(const Text& source, const Units& separators) {
    return Split(source, separators, INT32_MAX);
}
std::vector<Text> LuaString::Split(const Text& source, const Units& separators, Int count) {
    return Split(source, separators, count, StringSplitOptions::None);
}
std::vector<Text> LuaString::Split(const Text& source, const Units& separators, StringSplitOptions options) {
    return Split(source, separators, INT32_MAX, options);
}
std::vector<Text> LuaString::Split(const Text& source, const Units& separators, Int count,
                                   StringSplitOptions options) {
    return Pieces(source, count, options, [&](const Utf16& text, std::size_t at) -> std::size_t {
        return IsOneOf(separators, text[at]) ? 1 : 0;
    });
}
std::vector<Text> LuaString::Split(const Text& source, const std::vector<Text>& separators,
                                   StringSplitOptions options) {
    return Split(source, separators, INT32_MAX, options);
}
std::vector<Text> LuaString::Split(const Text& source, const std::vector<Text>& separators, Int count,
                                   StringSplitOptions options) {
    if (separators.empty()) return Split(source, Units(), count, options);
    std::vector<Utf16> wanted(separators.size());
    std::transform(separators.begin(), separators.end(), wanted.begin(), ToUtf16);
    return Pieces(source, count, options, [&](const Utf16& text, std::size_t at) -> std::size_t {
        for (const Utf16& separator : wanted)
            if (!separator.empty() && text.compare(at, separator.size(), separator) == 0)
                return separator.size();
        return 0;
    });
}

bool LuaString::StartsWith(const Text& source, const Text& value) { return source.starts_with(value); }
bool LuaString::StartsWith(const Text& source, const Text& value, bool ignoreCase, const Text&) {
    return StartsWith(source, value,
                      ignoreCase ? StringComparison::CurrentCultureIgnoreCase
                                 : StringComparison::CurrentCulture);
}
bool LuaString::StartsWith(const Text& source, const Text& value, StringComparison kind) {
    if (!IgnoresCase(kind)) return source.starts_with(value);
    return Cased(ToUtf16(source), true).starts_with(Cased(ToUtf16(value), true));
}
Text LuaString::Substring(const Text& source, Int start) {
    return Substring(source, start, Rest(source, start));
}
Text LuaString::Substring(const Text& source, Int start, Int length) {
    const Units units = ToCharArray(source, start, length);
    return ToUtf8({units.data(), units.size()});
}
Units LuaString::ToCharArray(const Text& source) { return ToCharArray(source, 0, Rest(source, 0)); }
Units LuaString::ToCharArray(const Text& source, Int start, Int length) {
    const Utf16 text = ToUtf16(source);
    CheckRange(text, start, length);
    return Units(text.begin() + start, text.begin() + start + length);
}

Text LuaString::ToLower(const Text& source) { return ToLowerInvariant(source); }
Text LuaString::ToLower(const Text& source, const Text&) { return ToLowerInvariant(source); }
Text LuaString::ToLowerInvariant(const Text& source) { return ToUtf8(Cased(ToUtf16(source), false)); }
Text LuaString::ToUpper(const Text& source) { return ToUpperInvariant(source); }
Text LuaString::ToUpper(const Text& source, const Text&) { return ToUpperInvariant(source); }
Text LuaString::ToUpperInvariant(const Text& source) { return ToUtf8(Cased(ToUtf16(source), true)); }

Text LuaString::Trim(const Text& source) { return Trim(source, {}); }
Text LuaString::Trim(const Text& source, const Units& characters) {
    return Trimmed(source, characters, true, true);
}
Text LuaString::TrimEnd(const Text& source, const Units& characters) {
    return Trimmed(source, characters, false, true);
}
Text LuaString::TrimStart(const Text& source, const Units& characters) {
    return Trimmed(source, characters, true, false);
}

} // namespace Client
