/*
 * Fills the numbered places of a text with arguments. FormatList scans the text, ReadPlace splits
 * a place into index, width and format word, and FormatArg::ToText turns the argument into text.
 * Numbers with a format word go through Worded, which handles the letter formats itself and hands
 * everything else to Pictured. Fixed does the rounding and Grouped the thousands for both.
 */
#include "engine/core/Format.h"

#include <algorithm>
#include <cctype>
#include <charconv>
#include <cmath>
#include <cstdio>

#include "engine/core/Text.h"

namespace Engine {

namespace {

// Digits with a fixed number of decimals, halves away from zero.
std::string Fixed(double value, int decimals) {
    const double scale = std::pow(10.0, decimals);
    const double scaled = value * scale;
    // Rounding by hand turns 0.125 with two decimals into 0.13, where printf alone gives 0.12.
    // Huge values, infinity and NaN skip it.
    if (std::abs(scaled) < 1e15) value = std::round(scaled) / scale;
    // The largest double has 309 digits before the point, and Worded asks for at most 50 after it.
    char buffer[400];
    std::snprintf(buffer, sizeof buffer, "%.*f", decimals, value);
    std::string text = buffer;
    // A small negative that rounds to nothing loses its sign: -0.001 with two decimals is "0.00",
    // not "-0.00".
    if (text.find_first_not_of("-0.") == std::string::npos && text.front() == '-') text.erase(0, 1);
    return text;
}

std::string Grouped(std::string digits) {
    const std::size_t start = digits.starts_with('-') ? 1 : 0;
    // Walks left from the point: 1234567.89 gets a comma at 4, then at 1, and becomes
    // 1,234,567.89. Counting from start keeps "-123" from turning into "-,123".
    for (std::size_t at = std::min(digits.find('.'), digits.size()); at > start + 3;) {
        at -= 3;
        digits.insert(at, 1, ',');
    }
    return digits;
}

// A picture such as "0.00", "#,##0", "00" or "0.##%", with other letters around the digits.
std::string Pictured(double value, std::string_view picture) {
    // Everything before the first and after the last digit sign is copied as it stands. Under
    // "#,##0.00" the whole part is "#,##0" and the rest "00", so 1234.5 becomes "1234.50" and then
    // "1,234.50".
    const std::size_t first = picture.find_first_of("0#");
    if (first == std::string_view::npos) return std::string(picture);
    const std::size_t last = picture.find_last_of("0#");
    std::string_view digits = picture.substr(first, last - first + 1);
    const bool percent = picture.find('%') != std::string_view::npos;
    const std::size_t point = digits.find('.');
    const std::string_view whole = digits.substr(0, point);
    const std::string_view rest =
        point == std::string_view::npos ? std::string_view() : digits.substr(point + 1);

    std::string text = Fixed(std::abs(percent ? value * 100 : value), static_cast<int>(rest.size()));
    // Only places marked # may lose a zero, from the right: under "0.##", 0.5 goes from "0.50" to
    // "0.5", and 3 from "3.00" to "3.", whose point goes next.
    for (std::size_t i = rest.size(); i > 0 && rest[i - 1] == '#' && text.back() == '0'; --i)
        text.pop_back();
    if (text.ends_with('.')) text.pop_back();

    // The zeros before the point are the least number of digits: 7 under "000" is "007". With
    // none, the lone zero goes too: 0.5 under "#.0" is ".5".
    const auto least = static_cast<std::size_t>(std::ranges::count(whole, '0'));
    std::size_t wholeDigits = std::min(text.find('.'), text.size());
    if (wholeDigits < least) text.insert(0, least - wholeDigits, '0');
    if (least == 0 && text.starts_with('0')) text.erase(0, 1);
    if (whole.find(',') != std::string_view::npos) text = Grouped(text);
    // Judged after rounding, so a value shown as zero has no minus. The sign goes before the
    // leading letters: -5 under "$0" is "-$5".
    const bool negative = value < 0 && text.find_first_of("123456789") != std::string::npos;
    return (negative ? "-" : "") + std::string(picture.substr(0, first)) + text +
           std::string(picture.substr(last + 1));
}

std::string Worded(double value, std::int64_t whole, bool isWhole, std::string_view format) {
    int precision = -1;
    const std::string_view tail = format.substr(1);
    const auto parsed = std::from_chars(tail.data(), tail.data() + tail.size(), precision);
    // A letter format is one letter and at most a number. "0.00" fails here because ".00" is no
    // number; "00" passes and reaches Pictured through the default case.
    if (!tail.empty() && (parsed.ec != std::errc() || parsed.ptr != tail.data() + tail.size()))
        return Pictured(value, format);
    // Keeps the digits of D and X, with sign and end, inside the buffer of 80.
    precision = std::min(precision, 50);
    const auto decimals = [&](int usual) { return precision < 0 ? usual : precision; };
    char buffer[80];
    switch (std::toupper(static_cast<unsigned char>(format[0]))) {
    case 'F': return Fixed(value, decimals(2));
    case 'N': return Grouped(Fixed(value, decimals(2)));
    case 'P': return Grouped(Fixed(value * 100, decimals(2))) + "%";
    case 'D':
        // Fractions have no D or X form and fall through to their plain text.
        if (!isWhole) break;
        // The sign is written apart so that it doesn't use up a digit: -7 under "D3" is "-007".
        std::snprintf(buffer, sizeof buffer, "%s%0*lld", whole < 0 ? "-" : "", std::max(precision, 1),
                      static_cast<long long>(whole < 0 ? -whole : whole));
        return buffer;
    case 'X':
        if (!isWhole) break;
        // Negative numbers show their 64-bit pattern, so -1 gives sixteen Fs. The case of the
        // letter sets the case of the digits.
        std::snprintf(buffer, sizeof buffer, format[0] == 'X' ? "%0*llX" : "%0*llx", std::max(precision, 1),
                      static_cast<unsigned long long>(whole));
        return buffer;
    case 'G': break;
    default: return Pictured(value, format);
    }
    return isWhole ? std::to_string(whole) : NumberText(value);
}

struct Place {
    std::size_t index = 0;
    int width = 0;
    std::string_view format;
};

// "0", "1,-8" or "2:F1"
bool ReadPlace(std::string_view text, Place& place) {
    const char* end = text.data() + text.size();
    auto read = std::from_chars(text.data(), end, place.index);
    if (read.ec != std::errc()) return false;
    if (read.ptr != end && *read.ptr == ',') {
        read = std::from_chars(read.ptr + 1, end, place.width);
        // The limit keeps a format from outside from demanding enormous padding.
        if (read.ec != std::errc() || std::abs(place.width) > 1000) return false;
    }
    if (read.ptr == end) return true;
    if (*read.ptr != ':') return false;
    place.format = std::string_view(read.ptr + 1, static_cast<std::size_t>(end - read.ptr - 1));
    return true;
}

} // namespace

std::string FormatArg::ToText(std::string_view format) const {
    // Texts ignore the format word; only numbers use it.
    if (const auto* text = std::get_if<std::string_view>(&value)) return std::string(*text);
    if (const auto* text = std::get_if<std::string>(&value)) return *text;
    if (const auto* number = std::get_if<std::int64_t>(&value))
        return format.empty() ? std::to_string(*number)
                              : Worded(static_cast<double>(*number), *number, true, format);
    if (const auto* number = std::get_if<std::uint64_t>(&value))
        return format.empty()
                   ? std::to_string(*number)
                   : Worded(static_cast<double>(*number), static_cast<std::int64_t>(*number), true, format);
    if (const auto* number = std::get_if<float>(&value))
        return format.empty() ? NumberText(*number) : Worded(*number, 0, false, format);
    const double number = std::get<double>(value);
    return format.empty() ? NumberText(number) : Worded(number, 0, false, format);
}

std::string FormatList(std::string_view format, std::span<const FormatArg> args) {
    std::string text;
    text.reserve(format.size() + args.size() * 8);
    for (std::size_t at = 0; at < format.size();) {
        const char letter = format[at];
        // Doubled braces are tested before places, so "{{0}}" comes out as "{0}" and is not
        // filled.
        if ((letter == '{' || letter == '}') && at + 1 < format.size() && format[at + 1] == letter) {
            text += letter;
            at += 2;
            continue;
        }
        const std::size_t end = letter == '{' ? format.find('}', at) : std::string_view::npos;
        Place place;
        // Ordinary letters and malformed places both end here: one letter is copied and the scan
        // goes on behind it, so later places are still filled.
        if (end == std::string_view::npos || !ReadPlace(format.substr(at + 1, end - at - 1), place) ||
            place.index >= args.size()) {
            text += letter;
            ++at;
            continue;
        }
        const std::string filled = args[place.index].ToText(place.format);
        const std::size_t length = CountCharacters(filled),
                          width = static_cast<std::size_t>(std::abs(place.width));
        const std::string blanks(width > length ? width - length : 0, ' ');
        // A positive width puts the blanks in front, a negative one behind: "ab" in {0,5} gets
        // three blanks before it. Longer texts are never cut.
        text += place.width > 0 ? blanks + filled : filled + blanks;
        // The scan resumes behind the place, so braces inside an argument are not filled in turn.
        at = end + 1;
    }
    return text;
}

} // namespace Engine
