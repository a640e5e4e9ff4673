#pragma once

#include <cstdint>
#include <iosfwd>
#include <optional>
#include <string>
#include <string_view>

namespace Corvane::Tidewire::Common {

// Text helpers: hexadecimal and Base64 forms, durations, cases, names. Texts are UTF-8.
class StringUtils {
public:
    // Two upper-case digits a byte, as preferences and databases keep bytes.
    static std::string ByteToHexStr(std::string_view bytes);
    // Blanks are passed over. Throws std::invalid_argument for another letter or an odd count of digits.
    static std::string StrToHexByte(std::string_view text);
    static std::string Base64StringEncode(std::string_view bytes);
    // Throws std::invalid_argument for a text that is no Base64.
    static std::string Base64StringDecode(std::string_view text);
    // Without a length or a byte-order mark.
    static void WriteUtf8String(std::ostream& stream, std::string_view text);

    // Milliseconds of "1d2h30m5s20ms"; a number without unit counts milliseconds. Throws
    // std::invalid_argument for an unknown unit or a piece that is no whole number.
    static std::int64_t ParseDuration(std::string_view text);
    static std::int64_t DurationUnitValue(std::string_view unit);

    static bool IsBlank(std::string_view text) { return text.empty(); }
    static bool Equals(std::string_view a, std::string_view b) { return a == b; }
    static bool IsNumeric(std::string_view text);
    static std::string Lower(std::string_view text); // letters of all scripts
    // The tables write a line break as a backslash and an n.
    static std::string WithLineBreaks(std::string text);
    // Throws std::invalid_argument for an empty text. The two below use it for the pieces they capitalize.
    static std::string Capitalize(std::string_view text);
    static std::string Camelize(std::string_view text);       // "battle_pass-item": battlePassItem
    static std::string FullCapitalize(std::string_view text); // "battle_pass": BattlePass
    static std::optional<std::string> SubstringBetween(std::string_view text, std::string_view open,
                                                       std::string_view close);

    // The name with its white space made single; none when it is empty or holds control characters.
    static std::optional<std::string> ValidNameFormat(std::string_view name);
    // Letters of any script, digits and connectors only.
    static bool IsVaildString(std::string_view text);
    // Characters that count as two in the length of a name.
    static std::int32_t GetUnicodeCharCount(std::string_view text);
    static bool IsInvaildNameLen(std::string_view text, std::int32_t maxNameByteLen,
                                 std::int32_t maxNameChineseCharLen);

    // Letters and digits, drawn from the shared random source. Not for secrets.
    static std::string RandomString(std::int32_t size);
};

} // namespace Corvane::Tidewire::Common

using Corvane::Tidewire::Common::StringUtils;
