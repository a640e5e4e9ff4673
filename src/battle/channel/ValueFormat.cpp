/*
 * Turns boxed values into bytes and back: a prefix byte that tells the type, then the content.
 * Forms() pairs each plain type, and the list of it, with a prefix, a writer and a reader;
 * WriteValue searches that table by type, ReadValue by prefix. Data nodes and mixed lists stay
 * outside the table, because they hold further values and call back into WriteValue and ReadValue.
 * Errors on reading are kept in the reader: loops stop once it has failed, and callers have to
 * check it before they use a result.
 */
#include "battle/channel/ValueFormat.h"

#include <array>
#include <cmath>

#include "battle/channel/DataNode.h"
#include "battle/channel/VLObject.h"
#include "engine/core/EngineLog.h"
#include "engine/core/Math.h"
#include "engine/core/Text.h"

using namespace Engine;

namespace Volley {

namespace {

using Color32 = std::array<std::uint8_t, 4>; // r, g, b, a

// Real lists are short. A larger count can only be meant to exhaust the memory.
constexpr std::size_t kMostElements = 65'535;

constexpr std::uint8_t kNone = 0, kNode = 14, kMixed = 98;
// A std::vector<float> has 106, as float has 6.
constexpr std::uint8_t kList = 100; // a list's type is this plus the number of its elements' type

// Limits for values inside others, which take many times their bytes in memory.
constexpr int kDeepest = 16;
constexpr std::size_t kLargestTree = 1 << 20; // bytes, with all that follows it in the packet

// Overloads for other types must be declared above Single and List. Those templates would not find
// a later one in this unnamed namespace and would take this general form instead.
template <class T>
void WriteContent(BinaryWriter& writer, const T& value) {
    writer.Write<T>(value);
}
void WriteContent(BinaryWriter& writer, const std::string& value) { writer.WriteString(value); }
void WriteContent(BinaryWriter& writer, const Color32& value) {
    for (const std::uint8_t part : value)
        writer.Write<std::uint8_t>(part);
}
void WriteContent(BinaryWriter& writer, const Ref<VLObject>& value) {
    writer.Write<std::uint32_t>(value ? value->uid() : 0);
}

template <class... Floats>
void WriteFloats(BinaryWriter& writer, Floats... floats) {
    (writer.Write<float>(floats), ...);
}
void WriteContent(BinaryWriter& writer, const Vector2& v) { WriteFloats(writer, v.x, v.y); }
void WriteContent(BinaryWriter& writer, const Vector3& v) { WriteFloats(writer, v.x, v.y, v.z); }
void WriteContent(BinaryWriter& writer, const Vector4& v) { WriteFloats(writer, v.x, v.y, v.z, v.w); }
void WriteContent(BinaryWriter& writer, const Quaternion& q) { WriteFloats(writer, q.x, q.y, q.z, q.w); }
void WriteContent(BinaryWriter& writer, const Color& c) { WriteFloats(writer, c.r, c.g, c.b, c.a); }

template <class T>
void ReadContent(BinaryReader& reader, T& value) {
    value = reader.Read<T>();
    if constexpr (std::is_floating_point_v<T>)
        if (!(std::abs(value) <= kLargest)) reader.Fail(); // NaN fails, too
}
// Read as a number, because a byte such as 2 isn't a valid bool in memory. Here it becomes true.
void ReadContent(BinaryReader& reader, bool& value) { value = reader.Read<std::uint8_t>() != 0; }
void ReadContent(BinaryReader& reader, std::string& value) { value = reader.ReadString(); }
void ReadContent(BinaryReader& reader, Color32& value) {
    for (std::uint8_t& part : value)
        part = reader.Read<std::uint8_t>();
}
void ReadContent(BinaryReader& reader, Ref<VLObject>& value) {
    value = VLObject::Find(reader.Read<std::uint32_t>());
}

// The comma fold runs from left to right, so the components are read in the order in which
// WriteFloats put them. Each goes through ReadContent and so through the limit: a Vector3 with one
// NaN fails the reader.
template <class... Floats>
void ReadFloats(BinaryReader& reader, Floats&... floats) {
    (ReadContent(reader, floats), ...);
}
void ReadContent(BinaryReader& reader, Vector2& v) { ReadFloats(reader, v.x, v.y); }
void ReadContent(BinaryReader& reader, Vector3& v) { ReadFloats(reader, v.x, v.y, v.z); }
void ReadContent(BinaryReader& reader, Vector4& v) { ReadFloats(reader, v.x, v.y, v.z, v.w); }
void ReadContent(BinaryReader& reader, Quaternion& q) { ReadFloats(reader, q.x, q.y, q.z, q.w); }
void ReadContent(BinaryReader& reader, Color& c) { ReadFloats(reader, c.r, c.g, c.b, c.a); }

// One byte up to 254, else a byte 255 and four more.
void WriteCount(BinaryWriter& writer, std::size_t count) {
    // 254 is written as one byte, 300 as 255 and then 300 in four bytes. 255 itself needs the long
    // form, too, as its byte is the mark.
    writer.Write<std::uint8_t>(static_cast<std::uint8_t>(std::min<std::size_t>(count, 255)));
    if (count >= 255) writer.Write<std::int32_t>(static_cast<std::int32_t>(count));
}

std::size_t ReadCount(BinaryReader& reader) {
    std::uint32_t count = reader.Read<std::uint8_t>();
    // Taken as unsigned, so a negative number turns into a huge one and fails the test below.
    if (count == 255) count = reader.Read<std::uint32_t>();
    if (count <= reader.Left() && count <= kMostElements) return count; // each takes a byte at least
    reader.Fail();
    return 0;
}

struct Form {
    std::uint8_t prefix;
    const std::type_info* type;
    void (*write)(BinaryWriter& writer, const Value& value);
    Value (*read)(BinaryReader& reader);
};

template <class T>
Form Single(std::uint8_t prefix) {
    return {prefix, &typeid(T),
            [](BinaryWriter& writer, const Value& value) { WriteContent(writer, value.As<T>()); },
            [](BinaryReader& reader) {
                T content{};
                ReadContent(reader, content);
                return Value(std::move(content));
            }};
}

// One prefix serves the whole list, and the elements follow bare. A std::vector<std::uint8_t> of 7
// and 9 becomes 102, 2, 7, 9 once WriteValue has put the prefix in front.
template <class T>
Form List(std::uint8_t prefix) {
    return {static_cast<std::uint8_t>(kList + prefix), &typeid(std::vector<T>),
            [](BinaryWriter& writer, const Value& value) {
                const auto& list = value.As<std::vector<T>>();
                WriteCount(writer, list.size());
                for (const T& element : list)
                    WriteContent(writer, element);
            },
            [](BinaryReader& reader) {
                std::vector<T> list;
                for (std::size_t left = ReadCount(reader); left > 0 && !reader.Failed(); --left) {
                    // A local takes the content first, because std::vector<bool> has no bool& to
                    // offer.
                    T element{};
                    ReadContent(reader, element);
                    list.push_back(std::move(element));
                }
                return Value(std::move(list));
            }};
}

template <class T>
std::array<Form, 2> Both(std::uint8_t prefix) {
    return {Single<T>(prefix), List<T>(prefix)};
}

// Built on the first call and then kept, so FindForm may hand out pointers into it. Both ends must
// agree on the prefixes, and a new type needs an unused one. The 18 must equal the number of rows:
// a spare row would have a null type, which the search in WriteValue dereferences.
const std::array<std::array<Form, 2>, 18>& Forms() {
    static const std::array<std::array<Form, 2>, 18> forms{
        Both<bool>(1),          Both<std::uint8_t>(2),   Both<std::uint16_t>(3), Both<std::int32_t>(4),
        Both<std::uint32_t>(5), Both<float>(6),          Both<std::string>(7),   Both<Vector2>(8),
        Both<Vector3>(9),       Both<Vector4>(10),       Both<Quaternion>(11),   Both<Color32>(12),
        Both<Color>(13),        Both<double>(15),        Both<std::int16_t>(16), Both<Ref<VLObject>>(17),
        Both<std::int64_t>(18), Both<std::uint64_t>(19),
    };
    return forms;
}

template <class Matches>
const Form* FindForm(const Matches& matches) {
    for (const auto& both : Forms())
        for (const Form& form : both)
            if (matches(form)) return &form;
    return nullptr;
}

void WriteNode(BinaryWriter& writer, const DataNode& node) {
    writer.WriteString(node.name);
    WriteValue(writer, node.value);
    WriteCount(writer, node.children.size());
    for (const DataNode& child : node.children)
        WriteNode(writer, child);
}

Value ReadValue(BinaryReader& reader, int depth);

// The root node of a plain value has depth 1 and its children 2, so 16 levels pass and the 17th
// fails.
DataNode ReadNode(BinaryReader& reader, int depth) {
    // There is no return here: after the failure ReadValue gives an empty value and the loop below
    // doesn't start, which ends the recursion.
    if (depth > kDeepest) reader.Fail();
    // Braces guarantee that the name is read before the value; the arguments of an ordinary call
    // have no fixed order.
    DataNode node{std::string(reader.ReadString()), ReadValue(reader, depth), {}};
    for (std::size_t left = ReadCount(reader); left > 0 && !reader.Failed(); --left)
        node.children.push_back(ReadNode(reader, depth + 1));
    return node;
}

// The type of all elements comes first. Without one, each has its own.
std::vector<Value> ReadMixed(BinaryReader& reader, int depth) {
    const std::uint8_t type = reader.Read<std::uint8_t>();
    const Form* const form = FindForm([&](const Form& each) { return each.prefix == type; });
    // kNode and kMixed aren't in the table, so they can't be the common type; a list of such
    // values must use kNone.
    if (!form && type != kNone) reader.Fail();
    std::vector<Value> list;
    for (std::size_t left = ReadCount(reader); left > 0 && !reader.Failed(); --left)
        list.push_back(form ? form->read(reader) : ReadValue(reader, depth));
    return list;
}

Value ReadValue(BinaryReader& reader, int depth) {
    const std::size_t position = reader.Position();
    const std::uint8_t prefix = reader.Read<std::uint8_t>();
    if (reader.Failed() || prefix == kNone) return {};
    if (prefix == kNode || prefix == kMixed) {
        // Depth 15 may still open a node or list, depth 16 may not. The calls below run even after
        // a failure, but come back without reading elements or children.
        if (depth >= kDeepest || reader.Left() > kLargestTree) reader.Fail();
        if (prefix == kMixed) return ReadMixed(reader, depth + 1);
        return MakePtr<DataNode>(ReadNode(reader, depth + 1));
    }
    const Form* const form = FindForm([&](const Form& each) { return each.prefix == prefix; });
    if (!form) {
        EngineLog::Error("Unknown prefix: {0} at position {1}", prefix, position);
        reader.Fail();
        return {};
    }
    return form->read(reader);
}

} // namespace

void WriteValue(BinaryWriter& writer, const Value& value) {
    if (value.IsNone()) return writer.Write<std::uint8_t>(kNone);
    if (const auto* const node = value.Find<Ptr<DataNode>>()) {
        // An empty pointer is sent as kNone and thus arrives as an empty value, not as a node.
        writer.Write<std::uint8_t>(*node ? kNode : kNone);
        if (*node) WriteNode(writer, **node);
        return;
    }
    if (const auto* const list = value.Find<std::vector<Value>>()) {
        writer.Write<std::uint8_t>(kMixed);
        // No common type is claimed, so each element brings its own prefix. A std::uint8_t 5 and
        // an empty value become 98, 0, 2, 2, 5, 0.
        writer.Write<std::uint8_t>(kNone);
        return WriteValues(writer, *list);
    }
    const Form* const form = FindForm([&](const Form& each) { return *each.type == value.Type(); });
    if (!form) {
        EngineLog::Error("{0} can't be sent over the battle channel", TypeName(value.Type()));
        return writer.Fail();
    }
    writer.Write<std::uint8_t>(form->prefix);
    form->write(writer, value);
}

void WriteValues(BinaryWriter& writer, std::span<const Value> values) {
    WriteCount(writer, values.size());
    for (const Value& value : values)
        WriteValue(writer, value);
}

Value ReadValue(BinaryReader& reader) { return ReadValue(reader, 0); }

void ReadValues(BinaryReader& reader, std::vector<Value>& values) {
    values.clear();
    for (std::size_t left = ReadCount(reader); left > 0 && !reader.Failed(); --left)
        values.push_back(ReadValue(reader));
}

} // namespace Volley
