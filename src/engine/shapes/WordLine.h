#pragma once

#include <functional>
#include <string_view>
#include <vector>

#include "engine/core/Math.h"

namespace Engine {

// One line of a shape, noise or terrain file, read word by word. What doesn't fit throws std::runtime_error.
class WordLine {
public:
    // Calls "read" for every line that has words; # begins a comment. Words that it leaves are a fault.
    // Faults come out with the number of their line in front: "12: ...".
    static void ReadEach(std::string_view text, const std::function<void(WordLine&)>& read);
    [[noreturn]] static void Fail(std::string_view word, std::string_view what);

    bool IsOver() const { return next == words.size(); }
    std::string_view Word();
    bool Take(std::string_view word); // if it is the next one

    float Number();
    float Positive();
    int Count(int least, int most);
    Vector2 Pair();
    Vector3 Triple();
    Color Colour(); // rrggbb or rrggbbaa
    // For as long as numbers follow.
    std::vector<Vector2> Pairs(std::size_t least);
    std::vector<Vector3> Triples(std::size_t least);

private:
    explicit WordLine(std::vector<std::string_view> words) : words(std::move(words)) {}
    bool NumberFollows() const;

    std::vector<std::string_view> words;
    std::size_t next = 0;
};

} // namespace Engine
