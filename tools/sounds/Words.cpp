/*
 * Splits the text of a bank into groups of words, one for a line with the indented lines below it,
 * and reads each group from front to back. Every word keeps the number of its line, so a fault
 * names the right one even within a group.
 */
#include "Words.h"

#include <charconv>
#include <cmath>
#include <optional>
#include <sstream>

namespace SoundTool {

namespace {

std::optional<double> AsNumber(const std::string& text) {
    double value = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    // The whole word must be a number: "3x" gives none, and neither does an empty word.
    return error == std::errc() && end == text.data() + text.size() ? std::optional(value) : std::nullopt;
}

} // namespace

std::vector<Words> Words::Split(const std::string& file, std::string_view text) {
    std::vector<Words> all;
    std::istringstream lines{std::string(text)};
    std::string line;
    for (int number = 1; std::getline(lines, line); ++number) {
        // The very first word begins a group even if it is indented, so there is always a group to
        // add to. Lines that are blank or only a comment begin none.
        bool begins = all.empty() || !(line.starts_with(' ') || line.starts_with('\t'));
        std::istringstream parts(line);
        // Inside a word '#' is the sharp of a note.
        for (std::string word; parts >> word && !word.starts_with('#'); begins = false) {
            if (begins) all.emplace_back().file = file;
            all.back().words.push_back({word, number});
        }
    }
    return all;
}

const std::string& Words::Peek() const {
    // Static, so that the reference stays valid after the call.
    static const std::string none;
    return AtEnd() ? none : words[next].text;
}

bool Words::Skip(std::string_view word) {
    if (Peek() != word) return false;
    ++next;
    return true;
}

std::string Words::Take(const std::string& wanted) {
    if (AtEnd()) Fail(wanted + " is missing");
    return words[next++].text;
}

double Words::Number(const std::string& wanted, double least, double most) {
    const std::string word = Take(wanted);
    const std::optional<double> value = AsNumber(word);
    // Written as a negation so that "nan" is refused too, since it fails every comparison.
    if (!value || !(*value >= least && *value <= most)) {
        std::ostringstream what;
        what << wanted << " is a number from " << least << " to " << most << ", not '" << word << "'";
        Fail(what.str());
    }
    return *value;
}

int Words::Whole(const std::string& wanted, int least, int most) {
    const double value = Number(wanted, least, most);
    if (value != std::floor(value)) Fail(wanted + " is a whole number");
    // Number has kept the value between two ints, so the cast can't overflow.
    return static_cast<int>(value);
}

bool Words::NumberFollows() const { return AsNumber(Peek()).has_value(); }

// Before any word is taken, this is the line of the first; Split makes no group without words.
std::string Words::Place() const { return file + ":" + std::to_string(words[next == 0 ? 0 : next - 1].line); }

} // namespace SoundTool
