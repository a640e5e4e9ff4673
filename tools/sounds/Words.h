#pragma once

#include <cstddef>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

namespace SoundTool {

// What is wrong in a bank: "FILE:LINE: what".
class Fault : public std::runtime_error {
public:
    Fault(const std::string& place, const std::string& what) : std::runtime_error(place + ": " + what) {}
};

// The words of a line of a bank and of the indented lines below it, read one after the other.
class Words {
public:
    static std::vector<Words> Split(const std::string& file, std::string_view text);

    bool AtEnd() const { return next == words.size(); }
    const std::string& Peek() const;  // empty at the end
    bool Skip(std::string_view word); // if it is the next
    // These throw a Fault that names what was wanted.
    std::string Take(const std::string& wanted);
    double Number(const std::string& wanted, double least, double most);
    int Whole(const std::string& wanted, int least, int most);
    bool NumberFollows() const;

    // Of the word that was taken last.
    std::string Place() const;
    [[noreturn]] void Fail(const std::string& what) const { throw Fault(Place(), what); }

private:
    struct Word {
        std::string text;
        int line;
    };

    std::string file;
    std::vector<Word> words;
    std::size_t next = 0;
};

} // namespace SoundTool
