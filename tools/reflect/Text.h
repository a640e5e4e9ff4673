#pragma once

#include <cstddef>
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

std::string ReadText(const std::filesystem::path& path);
// Leaves a file alone that has this content already, so that nothing is built again because of it.
void WriteText(const std::filesystem::path& path, std::string_view text);

// Where the body of a function lies in a text.
struct Body {
    enum class Kind { None, Braces, Try }; // none: only declared, defaulted, deleted or pure
    Kind kind = Kind::None;
    std::size_t open = 0;  // the place of "{"
    std::size_t close = 0; // the place of the last "}"
    bool hasReturn = false;
    bool isCoroutine = false;    // outside the lambdas in it
    bool hasConditions = false;  // #if and the like: braces may not match
    std::string_view onlyReturn; // "hp" for { return hp; }
};

// Looks for a function's body behind its parameter list.
Body FindBody(std::string_view text, std::size_t from);

// The number of a character in its line, from 0, and of the line, from 1.
struct Place {
    std::size_t line, column;
};
Place PlaceOf(std::string_view text, std::size_t offset);

// Pieces put into a text. After each one the compiler is told where in the original it is again.
class Insertions {
public:
    Insertions(std::string_view text, std::string fileName) : text(text), fileName(std::move(fileName)) {}

    void Add(std::size_t offset, std::string piece, bool keepsLine = false) {
        pieces.push_back({offset, std::move(piece), keepsLine});
    }
    bool IsEmpty() const { return pieces.empty(); }
    std::string Apply(std::string_view head) const;

private:
    struct Piece {
        std::size_t offset;
        std::string text;
        bool keepsLine; // for short ones, behind which the place needn't be told
    };
    std::string_view text;
    std::string fileName;
    std::vector<Piece> pieces;
};
