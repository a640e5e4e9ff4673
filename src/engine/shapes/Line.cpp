/*
 * Reads texts in which each line is a row of words. ReadEach hands the lines to a callback, which
 * takes the words from front to back with the other methods; they share the position "next".
 * Faults are thrown as exceptions, and ReadEach puts the line's number before the message.
 */
#include "engine/shapes/Line.h"

#include <algorithm>
#include <cctype>
#include <cmath>
#include <stdexcept>
#include <string>

#include "engine/draw/HexColor.h"
#include "engine/templates/Written.h"

namespace Engine {

// Numbers count from 1 and include empty lines and comments. The callback has to take every word,
// since one left over is a fault.
void Line::ReadEach(std::string_view text, const std::function<void(Line&)>& read) {
    int number = 0;
    for (const std::string_view whole : Written::Parts(text, '\n')) {
        ++number;
        Line line(Written::Words(whole.substr(0, whole.find('#'))));
        try {
            if (!line.IsOver()) read(line);
            if (!line.IsOver()) Fail(line.Word(), "means nothing here");
        } catch (const std::exception& error) {
            throw std::runtime_error(std::to_string(number) + ": " + error.what());
        }
    }
}

void Line::Fail(std::string_view word, std::string_view what) {
    throw std::runtime_error("\"" + std::string(word) + "\" " + std::string(what));
}

std::string_view Line::Word() {
    // Names the last word, so the line must have one; ReadEach passes no empty lines on.
    if (IsOver()) Fail(words.back(), "needs more behind it");
    return words[next++];
}

bool Line::Take(std::string_view word) {
    if (IsOver() || words[next] != word) return false;
    ++next;
    return true;
}

// Whatever doesn't begin with a letter counts, such as -3 or .5, so a list ends at the next
// keyword.
bool Line::NumberFollows() const {
    return !IsOver() && !std::isalpha(static_cast<unsigned char>(words[next].front()));
}

float Line::Number() {
    const float number = Written::Numbers(Word()).front();
    // The limit also lets Count turn the number into an int without overflow.
    if (std::abs(number) > 1e5f) Fail(words[next - 1], "is too large");
    return number;
}

float Line::Positive() {
    const float number = Number();
    if (number < 1e-3f) Fail(words[next - 1], "must be above 0");
    return number;
}

int Line::Count(int least, int most) {
    const float number = Number();
    const int count = static_cast<int>(number);
    if (number != std::floor(number) || count < least || count > most)
        Fail(words[next - 1],
             "must be a whole number from " + std::to_string(least) + " to " + std::to_string(most));
    return count;
}

// Braces evaluate from left to right, which keeps x before y; parentheses wouldn't promise that.
Vector2 Line::Pair() { return {Number(), Number()}; }

Vector3 Line::Triple() { return {Number(), Number(), Number()}; }

// Colours are written without "#", because that begins a comment.
Color Line::Colour() {
    const std::string_view word = Word();
    const std::optional<Color> color = ReadHexColor("#" + std::string(word));
    if (!color) Fail(word, "is no colour");
    return *color;
}

// A list with an odd count, such as 1 2 3, fails in Word.
std::vector<Vector2> Line::Pairs(std::size_t least) {
    std::vector<Vector2> pairs;
    while (pairs.size() < least || NumberFollows())
        pairs.push_back(Pair());
    return pairs;
}

std::vector<Vector3> Line::Triples(std::size_t least) {
    std::vector<Vector3> triples;
    while (triples.size() < least || NumberFollows())
        triples.push_back(Triple());
    return triples;
}

} // namespace Engine
