/*
 * Converts text between UTF-8 and UTF-16, measures and trims it, and writes numbers and type names
 * for people. NextCharacter is the one decoder of UTF-8: both counts and ToUtf16 walk through
 * their text with it, so they agree on what a broken byte is. Append is its counterpart for
 * ToUtf8. The number functions share Shortest.
 */
#include "engine/core/Text.h"

#include <charconv>
#include <cmath>
#include <cstdlib>
#include <cxxabi.h>
#include <memory>

namespace Engine {

namespace {

// Writes one code point as one to four bytes, with the high bits in the lead byte and six bits in
// each byte behind it: U+20AC becomes E2 82 AC. Surrogates aren't filtered here, so the caller has
// to replace them first.
void Append(std::string& text, char32_t code) {
    if (code < 0x80) {
        text += static_cast<char>(code);
    } else if (code < 0x800) {
        text += static_cast<char>(0xC0 | code >> 6);
        text += static_cast<char>(0x80 | (code & 0x3F));
    } else if (code < 0x10000) {
        text += static_cast<char>(0xE0 | code >> 12);
        text += static_cast<char>(0x80 | (code >> 6 & 0x3F));
        text += static_cast<char>(0x80 | (code & 0x3F));
    } else {
        text += static_cast<char>(0xF0 | code >> 18);
        text += static_cast<char>(0x80 | (code >> 12 & 0x3F));
        text += static_cast<char>(0x80 | (code >> 6 & 0x3F));
        text += static_cast<char>(0x80 | (code & 0x3F));
    }
}

template <class Number>
std::string Shortest(Number value) {
    if (std::isnan(value)) return "NaN";
    if (std::isinf(value)) return value < 0 ? "-Infinity" : "Infinity";
    // Negative zero compares equal too and loses its sign here.
    if (value == 0) return "0";
    char buffer[400];
    // Plain digits from 0.00001 up to just below 1e15, and an exponent outside that range: 1e15
    // gives "1e+15".
    const bool plain = std::abs(value) >= Number(1e-5) && std::abs(value) < Number(1e15);
    const auto end =
        plain ? std::to_chars(buffer, buffer + sizeof buffer, value, std::chars_format::fixed)
              : std::to_chars(buffer, buffer + sizeof buffer, value, std::chars_format::scientific);
    return std::string(buffer, end.ptr);
}

} // namespace

// The place must lie before the end of the text, as the first byte is read unchecked.
char32_t NextCharacter(std::string_view text, std::size_t& at) {
    constexpr char32_t kBroken = 0xFFFD;
    const auto first = static_cast<unsigned char>(text[at++]);
    if (first < 0x80) return first;
    // C0 and C1 could only begin overlong forms, so they count as broken, like a stray
    // continuation byte.
    const int more = first >= 0xF0 && first < 0xF5 ? 3 : first >= 0xE0 ? 2 : first >= 0xC2 ? 1 : 0;
    if (more == 0 || first >= 0xF5 || at + static_cast<std::size_t>(more) > text.size()) return kBroken;
    // The mask keeps the lead byte's own bits: five, four or three for one, two or three bytes to
    // come. E2 82 AC gives 2, then 0x82, then 0x20AC.
    char32_t code = first & (0x3F >> more);
    for (int i = 0; i < more; ++i) {
        const auto next = static_cast<unsigned char>(text[at + static_cast<std::size_t>(i)]);
        if ((next & 0xC0) != 0x80) return kBroken;
        code = code << 6 | (next & 0x3F);
    }
    const bool overlong = (more == 2 && code < 0x800) || (more == 3 && code < 0x10000);
    if (overlong || code > 0x10FFFF || (code >= 0xD800 && code < 0xE000)) return kBroken;
    // Only a complete, valid character gets here. The returns above leave the place one byte on,
    // so reading resumes right behind the broken byte.
    at += static_cast<std::size_t>(more);
    return code;
}

std::string TypeName(const std::type_info& type) {
    int status = 0;
    // The demangled name is allocated with malloc, so it is released with free. On failure the raw
    // name is returned.
    const std::unique_ptr<char, void (*)(void*)> name(
        abi::__cxa_demangle(type.name(), nullptr, nullptr, &status), std::free);
    return status == 0 ? name.get() : type.name();
}

std::string_view Trimmed(std::string_view text) {
    constexpr std::string_view kBlanks[] = {" ",  "\t", "\r",    "\n",
                                            "\v", "\f", "\u3000"}; // the last is that of Chinese texts
    // Passes repeat until one removes nothing, as blanks may be mixed in any order. Starting at
    // npos lets the first pass run.
    for (std::size_t length = text.npos; length != text.size();) {
        length = text.size();
        for (const std::string_view blank : kBlanks) {
            if (text.starts_with(blank)) text.remove_prefix(blank.size());
            if (text.ends_with(blank)) text.remove_suffix(blank.size());
        }
    }
    return text;
}

std::size_t CountCharacters(std::string_view utf8) {
    std::size_t count = 0;
    for (std::size_t at = 0; at < utf8.size(); ++count)
        NextCharacter(utf8, at);
    return count;
}

std::size_t CountUtf16(std::string_view utf8) {
    std::size_t count = 0;
    for (std::size_t at = 0; at < utf8.size();)
        count += NextCharacter(utf8, at) >= 0x10000 ? 2 : 1;
    return count;
}

std::u16string ToUtf16(std::string_view utf8) {
    std::u16string text;
    // A UTF-16 unit never comes from less than one byte, so this is enough room.
    text.reserve(utf8.size());
    for (std::size_t at = 0; at < utf8.size();) {
        const char32_t code = NextCharacter(utf8, at);
        if (code >= 0x10000) {
            // U+1F600 leaves 0xF600: its upper bits give D83D, its lower ten DE00.
            text += static_cast<char16_t>(0xD800 + ((code - 0x10000) >> 10));
            text += static_cast<char16_t>(0xDC00 + ((code - 0x10000) & 0x3FF));
        } else {
            text += static_cast<char16_t>(code);
        }
    }
    return text;
}

std::string ToUtf8(std::u16string_view utf16) {
    std::string text;
    text.reserve(utf16.size());
    for (std::size_t i = 0; i < utf16.size(); ++i) {
        char32_t code = utf16[i];
        // A high half counts only with a low half right behind it. Any other surrogate becomes
        // U+FFFD.
        const bool pair = code >= 0xD800 && code < 0xDC00 && i + 1 < utf16.size() && utf16[i + 1] >= 0xDC00 &&
                          utf16[i + 1] < 0xE000;
        if (pair)
            code = 0x10000 + ((code - 0xD800) << 10) + (utf16[++i] - 0xDC00u);
        else if (code >= 0xD800 && code < 0xE000)
            code = 0xFFFD;
        Append(text, code);
    }
    return text;
}

std::string NumberText(double value) { return Shortest(value); }
std::string NumberText(float value) { return Shortest(value); }

std::string ReadableNumber(float value) {
    char digits[32];
    // Six places behind the point make seven digits. 0.30000004 becomes 3.000000e-01, is read back
    // as a float and comes out as "0.3".
    const auto end = std::to_chars(digits, digits + sizeof digits, value, std::chars_format::scientific, 6);
    std::from_chars(digits, end.ptr, value);
    return Shortest(value);
}

} // namespace Engine
