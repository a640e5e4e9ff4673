/*
 * Splits text into lines and words and hands them out one at a time, converted and checked.
 * ReadEach builds a WordLine for each line, passes it to the reader and reports words left over.
 * The index next parts the words taken from those to come, and error texts are worded around it.
 * Faults travel as exceptions up to ReadEach, which adds the line number and calls the complaint.
 */
#include "engine/core/WordLine.h"

#include <algorithm>
#include <cctype>
#include <cmath>
#include <iterator>
#include <sstream>
#include <stdexcept>

#include "engine/core/HexColor.h"
#include "engine/core/NumberFromText.h"

namespace Engine {

void WordLine::ReadEach(std::string_view text, const Reader& read) {
    // This complaint is called inside a catch block and throws again, which ends the reading at
    // the first fault.
    ReadEach(text, read, [](const std::string& fault) { throw std::runtime_error(fault); });
}

void WordLine::ReadEach(std::string_view text, const Reader& read, const Complaint& complain,
                        Indented indented) {
    // Collects the words of a line and its continuations. It can be read only when the next line
    // that stands alone, or the end of the text, shows that it is complete.
    WordLine whole("");
    const auto finish = [&] {
        try {
            if (!whole.IsOver()) read(whole);
            if (!whole.IsOver()) Fail(whole.Word(), "means nothing here");
        } catch (const std::exception& error) {
            // Each word keeps its own line number, so a fault in a continuation is reported at the
            // line it was written on.
            complain(std::to_string(whole.Place()) + ": " + error.what());
        }
    };
    for (int place = 1; !text.empty(); ++place) {
        const std::size_t end = std::min(text.find('\n'), text.size());
        const std::string_view written = text.substr(0, end);
        text.remove_prefix(std::min(end + 1, text.size()));
        // Stays empty if the splitting below fails, so a faulty line is skipped once it has been
        // reported.
        WordLine line("");
        try {
            line = WordLine(written, place);
        } catch (const std::exception& error) {
            complain(std::to_string(place) + ": " + error.what());
        }
        if (line.IsOver()) continue;
        if (indented == Indented::GoesOn && (written.front() == ' ' || written.front() == '\t')) {
            std::ranges::move(line.words, std::back_inserter(whole.words));
            continue;
        }
        finish();
        whole = std::move(line);
    }
    finish();
}

void WordLine::Fail(std::string_view word, std::string_view what) {
    throw std::runtime_error("\"" + std::string(word) + "\" " + std::string(what));
}

// --- Words ---

WordLine::WordLine(std::string_view line, int place) {
    // With \r among the blanks, Windows line ends leave no trace in the last word.
    constexpr std::string_view kBlanks = " \t\r";
    for (;;) {
        line.remove_prefix(std::min(line.find_first_not_of(kBlanks), line.size()));
        // Tested only where a word begins: a#b is one word, while a #b ends behind a.
        if (line.empty() || line.front() == '#') return;
        if (line.front() == '"') {
            words.push_back(CutQuoted(line));
        } else {
            const std::size_t end = std::min(line.find_first_of(kBlanks), line.size());
            words.push_back({std::string(line.substr(0, end))});
            line.remove_prefix(end);
        }
        words.back().place = place;
    }
}

// Expects the line to begin with the opening quote, and moves it on behind the closing one.
WordLine::Piece WordLine::CutQuoted(std::string_view& line) {
    Piece word{.isQuoted = true};
    for (std::size_t i = 1; i < line.size(); ++i) {
        if (line[i] == '"') {
            line.remove_prefix(i + 1);
            return word;
        }
        const bool isEscaped = line[i] == '\\' && i + 1 < line.size();
        if (isEscaped) ++i;
        word.text += isEscaped && line[i] == 'n' ? '\n' : line[i];
    }
    Fail(word.text, "needs a quote at its end");
}

// Before the first word is taken this is the place of the first word, and 0 for a line without
// words.
int WordLine::Place() const { return words.empty() ? 0 : words[next == 0 ? 0 : next - 1].place; }

bool WordLine::NumberFollows() const {
    // Text that can't be read becomes NAN, so one test refuses it together with infinity.
    return !IsOver() && !QuoteFollows() && std::isfinite(NumberFromText<double>(Peek()).value_or(NAN));
}

const std::string& WordLine::Peek() const {
    static const std::string none;
    return IsOver() ? none : words[next].text;
}

bool WordLine::Take(std::string_view word) {
    if (IsOver() || QuoteFollows() || words[next].text != word) return false;
    ++next;
    return true;
}

std::optional<WordLine> WordLine::CutOff(std::string_view word, std::size_t behind) {
    // Also keeps the cut from reaching back into words that were already taken.
    if (Left() <= behind) return std::nullopt;
    // Counted from the end: in "a b at 1 2" with 2 behind, this is "at".
    const auto place = words.end() - static_cast<std::ptrdiff_t>(behind) - 1;
    if (place->isQuoted || place->text != word) return std::nullopt;
    WordLine end("");
    std::move(place, words.end(), std::back_inserter(end.words));
    // The word itself counts as taken, so reading starts behind it and faults can still name it.
    end.next = 1;
    words.erase(place, words.end());
    return end;
}

const std::string& WordLine::Word() {
    if (!IsOver()) return words[next++].text;
    if (words.empty()) throw std::runtime_error("it has no words");
    Fail(words.back().text, "needs more behind it");
}

// --- Numbers ---

void WordLine::FailNumber(std::string_view what) const {
    // Needs a word to have been taken: next - 1 is the faulty one, next - 2 the one before. For
    // "size x" this gives: "x" behind "size" is no number.
    const std::string behind = next < 2 ? "" : "behind \"" + words[next - 2].text + "\" ";
    Fail(words[next - 1].text, behind + std::string(what));
}

float WordLine::Number() {
    const std::optional<float> number = NumberFromText<float>(Word());
    if (!number || !std::isfinite(*number)) FailNumber("is no number");
    if (std::abs(*number) > 1e5f) FailNumber("is too large");
    return *number;
}

double WordLine::Number(double least, double most) {
    const std::optional<double> number = NumberFromText<double>(Word());
    // NaN fails both comparisons and is refused as well.
    if (number && *number >= least && *number <= most) return *number;
    std::ostringstream range;
    range << "must be a number from " << least << " to " << most;
    FailNumber(range.str());
}

float WordLine::Positive() {
    const float number = Number();
    if (number < 1e-3f) FailNumber("must be above 0");
    return number;
}

int WordLine::Count(int least, int most) {
    const std::optional<int> count = NumberFromText<int>(Word());
    if (!count || *count < least || *count > most)
        FailNumber("must be a whole number from " + std::to_string(least) + " to " + std::to_string(most));
    return *count;
}

// Braces fix the order of evaluation from left to right; as arguments in parentheses the numbers
// could be swapped.
Vector2 WordLine::Pair() { return {Number(), Number()}; }

Vector3 WordLine::Triple() { return {Number(), Number(), Number()}; }

Color WordLine::Colour() {
    const std::string& word = Word();
    // The file leaves out the #, as it would begin a remark there.
    const std::optional<Color> color = ReadHexColor("#" + word);
    if (!color) Fail(word, "is no colour");
    return *color;
}

std::vector<Vector2> WordLine::Pairs(std::size_t least) {
    std::vector<Vector2> pairs;
    // Below the least count Pair is called regardless, so that missing numbers throw. Beyond it a
    // number that follows must begin a full pair.
    while (pairs.size() < least || NumberFollows())
        pairs.push_back(Pair());
    return pairs;
}

std::vector<Vector3> WordLine::Triples(std::size_t least) {
    std::vector<Vector3> triples;
    while (triples.size() < least || NumberFollows())
        triples.push_back(Triple());
    return triples;
}

} // namespace Engine
