/*
 * Puts back the zero numbers and flags that a serialized protobuf message leaves out. ShapeOf
 * turns a message type into a list of fields sorted by tag; Find walks the bytes along that list,
 * notes insertions and changed lengths in order of position, and returns how many bytes are added.
 * Fill then copies the bytes with these changes. It reads the same memory through kept pointers,
 * so that must stay unchanged between the two calls.
 */
#include "foundation/util/MissingZeros.h"

#include <algorithm>
#include <bit>
#include <cstring>
#include <map>

#include <google/protobuf/descriptor.h>

namespace Corvane::Tidewire::Common {

namespace {

using google::protobuf::Descriptor;
using google::protobuf::FieldDescriptor;

enum WireType : std::uint32_t { Varint = 0, Block = 2, Four = 5 }; // the schema has no others

template <class Text>
std::uint8_t WriteVarint(Text& text, std::uint64_t number) {
    std::uint8_t size = 0;
    for (; number >= 0x80; number >>= 7)
        text[size++] = static_cast<char>(number | 0x80);
    text[size++] = static_cast<char>(number);
    return size;
}

inline std::uint64_t ReadVarint(const char*& in) {
    std::uint64_t number = static_cast<unsigned char>(*in++);
    if (number < 0x80) return number; // most tags and lengths
    number &= 0x7F;
    for (int shift = 7;; shift += 7) {
        const auto byte = static_cast<unsigned char>(*in++);
        number |= static_cast<std::uint64_t>(byte & 0x7F) << shift;
        if (byte < 0x80) return number;
    }
}

// Needs no branch for each byte; most numbers are shorter than eight bytes.
const char* SkipVarint(const char* in) {
    static_assert(std::endian::native == std::endian::little);
    std::uint64_t bytes;
    std::memcpy(&bytes, in, sizeof bytes);
    // Marks the top bit of each byte that ends a number. For AC 02 the lowest mark is bit 15, and
    // 15 / 8 + 1 gives two bytes to skip.
    const std::uint64_t last = ~bytes & 0x8080808080808080;
    if (last) return in + std::countr_zero(last) / 8 + 1;
    in += sizeof bytes;
    while (static_cast<signed char>(*in++) < 0) {
    }
    return in;
}

} // namespace

// The fields of a message by tag. The library writes them in this order, and unknown fields last.
struct MissingZeros::Shape {
    struct Field {
        std::uint32_t tag = UINT32_MAX;
        std::uint8_t zeroSize = 0;    // above 0 only for single numbers and flags
        std::array<char, 10> zero{};  // tag and value of one that is zero
        const Shape* inner = nullptr; // of a part that is a message
    };
    std::vector<Field> fields; // and an end mark
};

// Each thread learns the shapes for itself: no lock, and there are few.
const MissingZeros::Shape& MissingZeros::ShapeOf(const Descriptor& type) {
    thread_local std::map<const Descriptor*, Shape> shapes;
    // Entered before its fields are known, so a message type that contains itself finds its own
    // shape instead of recursing forever. Map entries don't move, so pointers to them stay good.
    const auto [place, isNew] = shapes.try_emplace(&type);
    Shape& shape = place->second;
    if (!isNew) return shape;
    std::vector<Shape::Field> fields;
    for (int i = 0; i < type.field_count(); ++i) {
        const FieldDescriptor& source = *type.field(i);
        const FieldDescriptor::CppType kind = source.cpp_type();
        const bool isPart = kind == FieldDescriptor::CPPTYPE_MESSAGE;
        const bool isFloat = kind == FieldDescriptor::CPPTYPE_FLOAT;
        const bool isBlock = isPart || kind == FieldDescriptor::CPPTYPE_STRING;
        Shape::Field field;
        field.tag = static_cast<std::uint32_t>(source.number()) << 3 | (isBlock   ? Block
                                                                        : isFloat ? Four
                                                                                  : Varint);
        if (isPart) field.inner = &ShapeOf(*source.message_type());
        // The value's zero bytes are already in the array. Field 1 as a whole number gives 08 00,
        // field 2 as a float 15 00 00 00 00.
        if (!isBlock && !source.is_repeated())
            field.zeroSize = WriteVarint(field.zero, field.tag) + (isFloat ? 4 : 1);
        fields.push_back(field);
    }
    std::ranges::sort(fields, {}, &Shape::Field::tag);
    fields.emplace_back();
    shape.fields = std::move(fields);
    return shape;
}

std::size_t MissingZeros::Find(const Descriptor& type, const char* from, const char* to) {
    begin = from;
    end = to;
    changes.clear();
    return Walk(ShapeOf(type), from, to);
}

// With whole number fields 1 to 3 and the input 10 05, this notes 08 00 in front and 18 00 at the
// end, and returns 4.
std::size_t MissingZeros::Walk(const Shape& shape, const char* in, const char* partEnd) {
    std::size_t more = 0;
    const Shape::Field* next = shape.fields.data();
    const auto passBefore = [&](std::uint64_t tag, const char* at) {
        for (; next->tag < tag; ++next) {
            if (next->zeroSize == 0) continue;
            changes.push_back({at, at, next->zero, next->zeroSize});
            more += next->zeroSize;
        }
    };
    while (in < partEnd) {
        const char* const field = in;
        const std::uint64_t tag = ReadVarint(in);
        if (next->tag != tag) {
            passBefore(tag, field);
            // Going back to the start of the field puts the zeros still missing in front of the
            // unknown fields.
            if (next->tag != tag) { // the rest is unknown
                in = field;
                break;
            }
        }
        if (const int type = tag & 7; type == Varint) {
            in = SkipVarint(in);
        } else if (type == Four) {
            in += 4;
        } else {
            const char* const length = in;
            const std::uint64_t size = ReadVarint(in);
            if (next->inner) more += WalkPart(*next->inner, length, in, in + size);
            in += size;
        }
        // A single number comes once; repeated fields, texts and parts may come again under the
        // same tag, so they stay current until a later tag passes them.
        next += next->zeroSize > 0;
    }
    if (next->tag != UINT32_MAX) passBefore(UINT32_MAX, in);
    return more;
}

// Zeros that are added to a part also change the length in front of it.
std::size_t MissingZeros::WalkPart(const Shape& shape, const char* length, const char* in,
                                   const char* partEnd) {
    // The new length must stand before the part's own changes, so its slot is taken now and filled
    // after the walk. Kept as an index, since the vector may move as it grows.
    const std::size_t place = changes.size();
    changes.push_back({length, in, {}, 0});
    const std::size_t more = Walk(shape, in, partEnd);
    if (more == 0) {
        changes.pop_back();
        return 0;
    }
    Change& change = changes[place];
    change.size = WriteVarint(change.text, static_cast<std::uint64_t>(partEnd - in) + more);
    // A part that grows from 126 to 128 bytes needs a length of two bytes instead of one, so the
    // result is 2 + 2 - 1 = 3.
    return more + change.size - static_cast<std::size_t>(in - length);
}

void MissingZeros::Fill(std::string& bytes) const {
    const char* from = begin;
    // For an inserted zero, resume equals at and nothing is dropped; for a length, resume lies
    // behind the old one, which is left out.
    for (const Change& change : changes) {
        bytes += std::string_view(from, change.at);
        bytes.append(change.text.data(), change.size);
        from = change.resume;
    }
    bytes += std::string_view(from, end);
}

} // namespace Corvane::Tidewire::Common
