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

// How many characters there are from "start" to the end.
Int Rest(const Text& source, Int start) {
    const auto length = static_cast<Int>(Engine::CountUtf16(source));
    if (start < 0 || start > length)
        throw std::out_of_range("from " + std::to_string(start) + " in a text of " + std::to_string(length));
    return length - start;
}

Int FindText(const Text& source, const Text& value, Int start, Int count, bool ignoresCase) {
    Utf16 text = ToUtf16(source);
    Utf16 wanted = ToUtf16(value);
    CheckRange(text, start, count);
    text.resize(static_cast<std::size_t>(start + count));
    if (ignoresCase) {
        text = Cased(std::move(text), true);
        wanted = Cased(std::move(wanted), true);
    }
    const std::size_t found = text.find(wanted, static_cast<std::size_t>(start));
    return found == Utf16::npos ? -1 : static_cast<Int>(found);
}

Int FindUnit(const Text& source, const Units& wanted, Int start, Int count) {
    const Utf16 text = ToUtf16(source);
    CheckRange(text, start, count);
    const auto end = text.begin() + start + count;
    const auto found = std::find_first_of(text.begin() + start, end, wanted.begin(), wanted.end());
    return found == end ? -1 : static_cast<Int>(found - text.begin());
}

bool Begins(const Text& source, const Text& value, bool ignoresCase) {
    if (!ignoresCase) return source.starts_with(value);
    return Cased(ToUtf16(source), true).starts_with(Cased(ToUtf16(value), true));
}

Utf16 Part(const Text& source, Int start, Int count) {
    const Utf16 text = ToUtf16(source);
    CheckRange(text, start, count);
    return text.substr(static_cast<std::size_t>(start), static_cast<std::size_t>(count));
}

Text Without(const Text& source, Int start, Int count) {
    Utf16 text = ToUtf16(source);
    CheckRange(text, start, count);
    return ToUtf8(text.erase(static_cast<std::size_t>(start), static_cast<std::size_t>(count)));
}

Units UnitsOf(const Utf16& text) { return {text.begin(), text.end()}; }
Text Lower(const Text& source) { return ToUtf8(Cased(ToUtf16(source), false)); }
Text Upper(const Text& source) { return ToUtf8(Cased(ToUtf16(source), true)); }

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

// "separator" gives the length of the separator that starts at a place, or 0.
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
        // The last piece is the whole rest, but without separators at its start if empty pieces are dropped.
        const bool isLast = static_cast<Int>(pieces.size()) == count - 1;
        if (isLast && !(dropsEmpty && at == start)) break;
        if (!dropsEmpty || at > start) pieces.push_back(ToUtf8(Utf16(text, start, at - start)));
        start = at += length;
    }
    if (!dropsEmpty || start < text.size()) pieces.push_back(ToUtf8(Utf16(text, start)));
    return pieces;
}

std::vector<Text> SplitAtUnits(const Text& source, const Units& separators, Int count = INT32_MAX,
                               StringSplitOptions options = StringSplitOptions::None) {
    return Pieces(source, count, options, [&](const Utf16& text, std::size_t at) -> std::size_t {
        return IsOneOf(separators, text[at]) ? 1 : 0;
    });
}

std::vector<Text> SplitAtTexts(const Text& source, const std::vector<Text>& separators, Int count,
                               StringSplitOptions options) {
    if (separators.empty()) return SplitAtUnits(source, {}, count, options);
    std::vector<Utf16> wanted(separators.size());
    std::transform(separators.begin(), separators.end(), wanted.begin(), ToUtf16);
    return Pieces(source, count, options, [&](const Utf16& text, std::size_t at) -> std::size_t {
        for (const Utf16& separator : wanted)
            if (!separator.empty() && text.compare(at, separator.size(), separator) == 0)
                return separator.size();
        return 0;
    });
}

} // namespace

// No method calls another, so that each can be patched by itself.

Int LuaString::IndexOf(const Text& source, const Text& value) {
    return FindText(source, value, 0, Rest(source, 0), false);
}
Int LuaString::IndexOf(const Text& source, const Text& value, Int start) {
    return FindText(source, value, start, Rest(source, start), false);
}
Int LuaString::IndexOf(const Text& source, const Text& value, Int start, Int count) {
    return FindText(source, value, start, count, false);
}
Int LuaString::IndexOf(const Text& source, const Text& value, StringComparison kind) {
    return FindText(source, value, 0, Rest(source, 0), IgnoresCase(kind));
}
Int LuaString::IndexOf(const Text& source, const Text& value, Int start, StringComparison kind) {
    return FindText(source, value, start, Rest(source, start), IgnoresCase(kind));
}
Int LuaString::IndexOf(const Text& source, const Text& value, Int start, Int count, StringComparison kind) {
    return FindText(source, value, start, count, IgnoresCase(kind));
}

Int LuaString::IndexOf(const Text& source, Unit value) {
    return FindUnit(source, {value}, 0, Rest(source, 0));
}
Int LuaString::IndexOf(const Text& source, Unit value, Int start) {
    return FindUnit(source, {value}, start, Rest(source, start));
}
Int LuaString::IndexOf(const Text& source, Unit value, Int start, Int count) {
    return FindUnit(source, {value}, start, count);
}
Int LuaString::IndexOfAny(const Text& source, const Units& characters) {
    return FindUnit(source, characters, 0, Rest(source, 0));
}
Int LuaString::IndexOfAny(const Text& source, const Units& characters, Int start) {
    return FindUnit(source, characters, start, Rest(source, start));
}
Int LuaString::IndexOfAny(const Text& source, const Units& characters, Int start, Int count) {
    return FindUnit(source, characters, start, count);
}

Text LuaString::Remove(const Text& source, Int start) { return Without(source, start, Rest(source, start)); }
Text LuaString::Remove(const Text& source, Int start, Int count) { return Without(source, start, count); }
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
    return SplitAtUnits(source, {separator});
}
std::vector<Text> LuaString::Split(const Text& source, const Units& separators) {
    return SplitAtUnits(source, separators);
}
std::vector<Text> LuaString::Split(const Text& source, const Units& separators, Int count) {
    return SplitAtUnits(source, separators, count);
}
std::vector<Text> LuaString::Split(const Text& source, const Units& separators, StringSplitOptions options) {
    return SplitAtUnits(source, separators, INT32_MAX, options);
}
std::vector<Text> LuaString::Split(const Text& source, const Units& separators, Int count,
                                   StringSplitOptions options) {
    return SplitAtUnits(source, separators, count, options);
}
std::vector<Text> LuaString::Split(const Text& source, const std::vector<Text>& separators,
                                   StringSplitOptions options) {
    return SplitAtTexts(source, separators, INT32_MAX, options);
}
std::vector<Text> LuaString::Split(const Text& source, const std::vector<Text>& separators, Int count,
                                   StringSplitOptions options) {
    return SplitAtTexts(source, separators, count, options);
}

bool LuaString::StartsWith(const Text& source, const Text& value) { return Begins(source, value, false); }
bool LuaString::StartsWith(const Text& source, const Text& value, bool ignoreCase, const Text&) {
    return Begins(source, value, ignoreCase);
}
bool LuaString::StartsWith(const Text& source, const Text& value, StringComparison kind) {
    return Begins(source, value, IgnoresCase(kind));
}
Text LuaString::Substring(const Text& source, Int start) {
    return ToUtf8(Part(source, start, Rest(source, start)));
}
Text LuaString::Substring(const Text& source, Int start, Int length) {
    return ToUtf8(Part(source, start, length));
}
Units LuaString::ToCharArray(const Text& source) { return UnitsOf(ToUtf16(source)); }
Units LuaString::ToCharArray(const Text& source, Int start, Int length) {
    return UnitsOf(Part(source, start, length));
}

Text LuaString::ToLower(const Text& source) { return Lower(source); }
Text LuaString::ToLower(const Text& source, const Text&) { return Lower(source); }
Text LuaString::ToLowerInvariant(const Text& source) { return Lower(source); }
Text LuaString::ToUpper(const Text& source) { return Upper(source); }
Text LuaString::ToUpper(const Text& source, const Text&) { return Upper(source); }
Text LuaString::ToUpperInvariant(const Text& source) { return Upper(source); }

Text LuaString::Trim(const Text& source) { return Trimmed(source, {}, true, true); }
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
