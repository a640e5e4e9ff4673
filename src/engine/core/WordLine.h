#pragma once

#include <cstddef>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Math.h"

namespace Engine {

// One line of a text file, such as a shape, a material or a bank of sounds, read word by word. "Two words" in
// quotes are one, with \" and \n in them; a word that begins with # begins a remark. What doesn't fit throws
// std::runtime_error.
class WordLine {
public:
    using Reader = std::function<void(WordLine&)>;
    using Complaint = std::function<void(const std::string&)>;
    enum class Indented { StandsAlone, GoesOn }; // whether an indented line continues the one above

    // Calls "read" for every line that has words. Words that "read" leaves over are a fault. The text of a
    // fault begins with the number of its line: "12: ...". The first one is thrown, unless "complain" takes
    // them.
    static void ReadEach(std::string_view text, const Reader& read);
    static void ReadEach(std::string_view text, const Reader& read, const Complaint& complain,
                         Indented indented = Indented::StandsAlone);
    [[noreturn]] static void Fail(std::string_view word, std::string_view what);

    explicit WordLine(std::string_view line, int place = 1);

    int Place() const; // the number of the line that the last word taken stands on
    std::size_t Left() const { return words.size() - next; }
    bool IsOver() const { return Left() == 0; }
    bool QuoteFollows() const { return !IsOver() && words[next].isQuoted; }
    bool NumberFollows() const;
    const std::string& Peek() const;  // empty at the end
    bool Take(std::string_view word); // if it is the next one, and not in quotes
    // Cuts off this word and the ones behind it, if there are exactly so many of those.
    std::optional<WordLine> CutOff(std::string_view word, std::size_t behind);

    const std::string& Word();
    float Number();
    double Number(double least, double most);
    float Positive();
    int Count(int least, int most);
    Vector2 Pair();
    Vector3 Triple();
    Color Colour(); // rrggbb or rrggbbaa
    // These read on for as long as numbers follow.
    std::vector<Vector2> Pairs(std::size_t least);
    std::vector<Vector3> Triples(std::size_t least);

private:
    struct Piece {
        std::string text;
        int place = 0;
        bool isQuoted = false;
    };

    static Piece CutQuoted(std::string_view& line);
    // About the word that was taken last.
    [[noreturn]] void FailNumber(std::string_view what) const;

    std::vector<Piece> words;
    std::size_t next = 0;
};

} // namespace Engine
