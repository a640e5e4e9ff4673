#include "foundation/util/StringUtils.h"

#include <algorithm>
#include <array>
#include <memory>
#include <ostream>
#include <stdexcept>

#include <glib.h>
#include <openssl/evp.h>

#include "engine/core/RandomSource.h"
#include "engine/core/Text.h"
#include "foundation/util/Numbers.h"

namespace Corvane::Tidewire::Common {

namespace {

constexpr std::string_view kCharset = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789";
constexpr std::string_view kBlanks = " \t\r\n\v\f";

constexpr std::array<signed char, 256> kDigitValues = [] {
    std::array<signed char, 256> values{};
    values.fill(-1);
    for (int i = 0; i < 10; ++i)
        values[static_cast<std::size_t>('0' + i)] = static_cast<signed char>(i);
    for (int i = 0; i < 6; ++i) {
        values[static_cast<std::size_t>('A' + i)] = static_cast<signed char>(10 + i);
        values[static_cast<std::size_t>('a' + i)] = static_cast<signed char>(10 + i);
    }
    return values;
}();

bool IsDigit(char letter) { return letter >= '0' && letter <= '9'; }

bool IsWide(char16_t c) { return (c >= 0x0800 && c <= 0x9FA5) || (c >= 0xAC00 && c <= 0xD7FF); }

// A letter, mark, decimal digit or connector such as "_".
bool IsWordUnit(char16_t c) {
    if (c >= 0xD800 && c < 0xE000) return false;
    switch (g_unichar_type(c)) {
    case G_UNICODE_LOWERCASE_LETTER:
    case G_UNICODE_MODIFIER_LETTER:
    case G_UNICODE_OTHER_LETTER:
    case G_UNICODE_TITLECASE_LETTER:
    case G_UNICODE_UPPERCASE_LETTER:
    case G_UNICODE_NON_SPACING_MARK:
    case G_UNICODE_DECIMAL_NUMBER:
    case G_UNICODE_CONNECT_PUNCTUATION: return true;
    default: return false;
    }
}

bool IsNameUnit(char16_t c) {
    return (c >= 0x4E00 && c <= 0x9FA5) || (c >= 0x3040 && c <= 0x31FF) || (c >= 0xAC00 && c <= 0xD7FF) ||
           c == 0x00B7 || IsWordUnit(c);
}

// Every piece between "-" and "_" capitalized; the first one only when asked.
std::string JoinPieces(std::string_view text, bool capitalizeFirst) {
    std::string joined;
    for (bool first = true;; first = false) {
        const std::size_t end = text.find_first_of("-_");
        const std::string_view piece = text.substr(0, end);
        if (first && !capitalizeFirst)
            joined += piece;
        else
            joined += StringUtils::Capitalize(piece);
        if (end == std::string_view::npos) return joined;
        text.remove_prefix(end + 1);
    }
}

} // namespace

std::string StringUtils::ByteToHexStr(std::string_view bytes) {
    constexpr char kDigits[] = "0123456789ABCDEF";
    std::string text(bytes.size() * 2, '\0');
    char* out = text.data();
    for (const char byte : bytes) {
        *out++ = kDigits[static_cast<unsigned char>(byte) >> 4];
        *out++ = kDigits[byte & 0xF];
    }
    return text;
}

std::string StringUtils::StrToHexByte(std::string_view text) {
    std::string bytes;
    bytes.reserve(text.size() / 2);
    int high = -1;
    for (const char letter : text) {
        if (letter == ' ') continue;
        const int digit = kDigitValues[static_cast<unsigned char>(letter)];
        if (digit < 0) throw std::invalid_argument("a text that is not hexadecimal");
        if (high < 0) {
            high = digit;
        } else {
            bytes += static_cast<char>(high << 4 | digit);
            high = -1;
        }
    }
    if (high >= 0) throw std::invalid_argument("a hexadecimal text with an odd count of digits");
    return bytes;
}

std::string StringUtils::Base64StringEncode(std::string_view bytes) {
    std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0'); // a closing zero is written too
    const int size =
        EVP_EncodeBlock(reinterpret_cast<unsigned char*>(text.data()),
                        reinterpret_cast<const unsigned char*>(bytes.data()), static_cast<int>(bytes.size()));
    text.resize(static_cast<std::size_t>(size));
    return text;
}

void StringUtils::WriteUtf8String(std::ostream& stream, std::string_view text) {
    stream.write(text.data(), static_cast<std::streamsize>(text.size()));
}

std::string StringUtils::Base64StringDecode(std::string_view text) {
    std::string letters;
    letters.reserve(text.size());
    std::copy_if(text.begin(), text.end(), std::back_inserter(letters),
                 [](char c) { return kBlanks.find(c) == std::string_view::npos; });
    const std::size_t end = std::min(letters.find('='), letters.size());
    const std::size_t padding = letters.size() - end;
    std::string bytes(letters.size() / 4 * 3, '\0');
    const bool wellFormed = letters.size() % 4 == 0 && padding <= 2 &&
                            letters.find_first_not_of('=', end) == std::string::npos &&
                            letters.size() <= INT32_MAX;
    if (!wellFormed || EVP_DecodeBlock(reinterpret_cast<unsigned char*>(bytes.data()),
                                       reinterpret_cast<const unsigned char*>(letters.data()),
                                       static_cast<int>(letters.size())) < 0)
        throw std::invalid_argument("a text that is no Base64");
    bytes.resize(bytes.size() - padding);
    return bytes;
}

std::int64_t StringUtils::DurationUnitValue(std::string_view unit) {
    std::string lower(unit);
    std::transform(lower.begin(), lower.end(), lower.begin(), g_ascii_tolower);
    if (lower.empty() || lower == "ms") return 1;
    if (lower == "s") return 1000;
    if (lower == "m") return 60'000;
    if (lower == "h") return 3'600'000;
    if (lower == "d") return 86'400'000;
    throw std::invalid_argument("unknown duration unit " + lower);
}

std::int64_t StringUtils::ParseDuration(std::string_view text) {
    text = Engine::Trimmed(text);
    if (text.empty()) return 0;
    bool inNumber = true;
    std::size_t start = 0;
    std::int64_t number = 0;
    std::int64_t sum = 0;
    const auto add = [&sum](std::int64_t count, std::int64_t unit) {
        std::int64_t part = 0;
        if (__builtin_mul_overflow(count, unit, &part) || __builtin_add_overflow(sum, part, &sum))
            throw std::invalid_argument("a duration that is too long");
    };
    for (std::size_t i = 0; i < text.size(); ++i) {
        const bool isLetter = g_ascii_isalpha(text[i]) || static_cast<unsigned char>(text[i]) >= 0x80;
        if (IsDigit(text[i])) {
            if (!inNumber) {
                add(number, DurationUnitValue(text.substr(start, i - start)));
                start = i;
            }
            inNumber = true;
        } else if (isLetter) {
            if (inNumber) {
                number = ParseLong(text.substr(start, i - start));
                start = i;
            }
            inNumber = false;
        }
    }
    const std::string_view tail = text.substr(start);
    if (inNumber)
        add(ParseLong(tail), 1);
    else
        add(number, DurationUnitValue(tail));
    return sum;
}

bool StringUtils::IsNumeric(std::string_view text) {
    if (!text.empty() && (text[0] == '+' || text[0] == '-')) text.remove_prefix(1);
    const auto isDigitOrPoint = [](char c) { return IsDigit(c) || c == '.'; };
    return std::all_of(text.begin(), text.end(), isDigitOrPoint) &&
           std::count(text.begin(), text.end(), '.') <= 1;
}

std::string StringUtils::WithLineBreaks(std::string text) {
    for (std::size_t at = 0; (at = text.find("\\n", at)) != text.npos;)
        text.replace(at, 2, "\n");
    return text;
}

std::string StringUtils::Lower(std::string_view text) {
    using Owned = std::unique_ptr<char, decltype(&g_free)>;
    const Owned valid(g_utf8_make_valid(text.data(), static_cast<gssize>(text.size())), &g_free);
    const Owned lower(g_utf8_strdown(valid.get(), -1), &g_free);
    return lower.get();
}

std::string StringUtils::Capitalize(std::string_view text) {
    if (text.empty()) throw std::invalid_argument("an empty text has no first letter");
    std::u16string units = Engine::ToUtf16(text);
    if (units[0] < 0xD800 || units[0] >= 0xE000)
        units[0] = static_cast<char16_t>(g_unichar_toupper(units[0]));
    return Engine::ToUtf8(units);
}

std::string StringUtils::Camelize(std::string_view text) { return JoinPieces(text, false); }

std::string StringUtils::FullCapitalize(std::string_view text) { return JoinPieces(text, true); }

std::optional<std::string> StringUtils::SubstringBetween(std::string_view text, std::string_view open,
                                                         std::string_view close) {
    const std::size_t opened = text.find(open);
    if (opened == std::string_view::npos) return std::nullopt;
    const std::size_t start = opened + open.size();
    const std::size_t end = text.find(close, start);
    if (end == std::string_view::npos) return std::nullopt;
    return std::string(text.substr(start, end - start));
}

std::optional<std::string> StringUtils::ValidNameFormat(std::string_view name) {
    const std::size_t first = name.find_first_not_of(' ');
    if (first == std::string_view::npos) return std::nullopt;
    name = name.substr(first, name.find_last_not_of(' ') - first + 1);
    std::u16string result;
    bool inSpace = false;
    for (const char16_t c : Engine::ToUtf16(name)) {
        const bool isSpace = g_unichar_isspace(c) || c == 0x0B || c == 0x85;
        if (!isSpace && (c < 0x20 || c == 0x7F || c == 0xFF)) return std::nullopt;
        if (!isSpace || !inSpace) result += isSpace ? u' ' : c;
        inSpace = isSpace;
    }
    return Engine::ToUtf8(result);
}

bool StringUtils::IsVaildString(std::string_view text) {
    if (text.ends_with('\n')) text.remove_suffix(1); // one line feed at the end is allowed
    const std::u16string units = Engine::ToUtf16(text);
    return !units.empty() && std::all_of(units.begin(), units.end(), IsNameUnit);
}

std::int32_t StringUtils::GetUnicodeCharCount(std::string_view text) {
    const std::u16string units = Engine::ToUtf16(text);
    return static_cast<std::int32_t>(
        std::count_if(units.begin(), units.end(), [](char16_t c) { return IsWide(c) || c == u'\n'; }));
}

bool StringUtils::IsInvaildNameLen(std::string_view text, std::int32_t maxNameByteLen,
                                   std::int32_t maxNameChineseCharLen) {
    const std::int32_t wide = GetUnicodeCharCount(text);
    const std::int64_t length = static_cast<std::int64_t>(Engine::CountUtf16(text)) + wide;
    return length > maxNameByteLen || length < 1 || wide > maxNameChineseCharLen;
}

std::string StringUtils::RandomString(std::int32_t size) {
    std::string text;
    for (std::int32_t i = 0; i < size; ++i)
        text += kCharset[static_cast<std::size_t>(
            Engine::RandomSource::Current().Integer(0, static_cast<std::int64_t>(kCharset.size())))];
    return text;
}

} // namespace Corvane::Tidewire::Common
