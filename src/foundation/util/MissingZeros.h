#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <string>
#include <vector>

#include <google/protobuf/message.h>

namespace Corvane::Tidewire::Common {

// Puts the numbers and flags that were never set into an encoded message. The Protocol Buffers library leaves
// them out, and setting them first costs far more: a copy of the message and a walk through its reflection.
class MissingZeros {
public:
    // How many bytes behind the end of the encoded message must be readable. They aren't used.
    static constexpr std::size_t Slack = 8;

    // Looks for gaps between "begin" and "end", which must stay there, and gives the number of bytes they
    // need.
    std::size_t Find(const google::protobuf::Descriptor& type, const char* begin, const char* end);
    // Appends the message with its gaps filled.
    void Fill(std::string& bytes) const;

private:
    struct Shape;
    // The text to write in place of what lies between "at" and "resume".
    struct Change {
        const char* at;
        const char* resume;
        std::array<char, 10> text;
        std::uint8_t size;
    };

    static const Shape& ShapeOf(const google::protobuf::Descriptor& type);
    std::size_t Walk(const Shape& shape, const char* in, const char* end);
    std::size_t WalkPart(const Shape& shape, const char* length, const char* in, const char* end);

    const char* begin = nullptr;
    const char* end = nullptr;
    std::vector<Change> changes;
};

} // namespace Corvane::Tidewire::Common
