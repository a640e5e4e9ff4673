/*
 * Cuts a text into lines and words and hands the words out, checked, to a reader that knows their
 * meaning. Numbers and colours are taken through Word, which moves on by one, so they must be
 * asked for in the order of the file. A fault is an exception; ReadEach puts the line in front,
 * counting empty lines too.
 */
#include "engine/shapes/WordLine.h"

#include <algorithm>
#include <cctype>
#include <cmath>
#include <stdexcept>
#include <string>

#include "engine/draw/HexColor.h"
#include "engine/templates/Written.h"

namespace Engine {

void WordLine::ReadEach(std::string_view text, const std::function<void(WordLine&)>& read) {
    int number = 0;
    for (const std::string_view whole : Written::Parts(text, '\n')) {
        ++number;
        WordLine line(Written::Words(whole.substr(0, whole.find('#'))));
        try {
            if (!line.IsOver()) read(line);
            if (!line.IsOver()) Fail(line.Word(), "means nothing here");
        } catch (const std::exception& error) {
            // What "read" throws lands here as well, so faults of the solids' makers get their
            // line too.
            throw std::runtime_error(std::to_string(number) + ": " + error.what());
        }
    }
}

void WordLine::Fail(std::string_view word, std::string_view what) {
    throw std::runtime_error("\"" + std::string(word) + "\" " + std::string(what));
}

std::string_view WordLine::Word() {
    if (IsOver()) Fail(words.back(), "needs more behind it");
    return words[next++];
}

bool WordLine::Take(std::string_view word) {
    if (IsOver() || words[next] != word) return false;
    ++next;
    return true;
}

bool WordLine::NumberFollows() const {
    // Whatever doesn't begin with a letter counts as a number, so a list ends at a word such as
    // "at".
    return !IsOver() && !std::isalpha(static_cast<unsigned char>(words[next].front()));
}

float WordLine::Number() {
    const float number = Written::Numbers(Word()).front();
    if (std::abs(number) > 1e5f) Fail(words[next - 1], "is too large");
    return number;
}

float WordLine::Positive() {
    const float number = Number();
    if (number < 1e-3f) Fail(words[next - 1], "must be above 0");
    return number;
}

int WordLine::Count(int least, int most) {
    const float number = Number();
    // Number has limited the value, so it fits an int.
    const int count = static_cast<int>(number);
    if (number != std::floor(number) || count < least || count > most)
        Fail(words[next - 1],
             "must be a whole number from " + std::to_string(least) + " to " + std::to_string(most));
    return count;
}

// Braces fix the order from left to right; in parentheses the two numbers could be read the wrong
// way round.
Vector2 WordLine::Pair() { return {Number(), Number()}; }

Vector3 WordLine::Triple() { return {Number(), Number(), Number()}; }

Color WordLine::Colour() {
    const std::string_view word = Word();
    // In these files # begins a comment, so a colour is written without it and gets it back here.
    const std::optional<Color> color = ReadHexColor("#" + std::string(word));
    if (!color) Fail(word, "is no colour");
    return *color;
}

std::vector<Vector2> WordLine::Pairs(std::size_t least) {
    std::vector<Vector2> pairs;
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
