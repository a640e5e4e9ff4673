/*
 * Checks the project's own Protobuf encoder and decoder against the library and against bytes
 * written out by hand. The broad test walks all message types of the schema folder, fills
 * instances at random through reflection, encodes them, then writes the missing zeros into the
 * same instance and lets the library encode that as the expected result. The narrower tests pin
 * single rules: numbers that were not set go out as zeros, lists go out with one tag per element,
 * and unknown fields are kept. The helpers work on descriptors alone, so a new message type is
 * covered without a change here.
 */
#include <filesystem>
#include <random>

#include <google/protobuf/descriptor.h>
#include <google/protobuf/unknown_field_set.h>

#include "fixtures/Paths.h"
#include "foundation/util/Protobuf.h"
#include "proto/battle_event.pb.h"
#include "proto/common.pb.h"
#include "proto/login.pb.h"
#include "proto/system.pb.h"

using google::protobuf::Descriptor;
using google::protobuf::FieldDescriptor;
using google::protobuf::Message;
using google::protobuf::Reflection;

namespace {

// Appends byte by byte, so a zero byte stays inside the text instead of ending it as it would in a
// C string.
std::string Bytes(std::initializer_list<int> bytes) {
    std::string text;
    for (const int byte : bytes)
        text += static_cast<char>(byte);
    return text;
}

// Sets some fields of a message to something, with parts to the given depth.
void FillSome(Message& message, std::mt19937& random, int depth) {
    const Reflection& reflection = *message.GetReflection();
    const auto number = [&]() -> std::int64_t {
        // The values sit where the varint length changes: 127 takes one byte, 128 takes two and -1
        // takes ten. The last one needs more than 32 bits and is cut by the casts for the smaller
        // kinds.
        static const std::int64_t numbers[] = {
            0, 1, -1, 127, 128, 300, INT32_MAX, INT32_MIN, 1'700'000'000'000};
        return numbers[random() % std::size(numbers)];
    };
    for (int i = 0; i < message.GetDescriptor()->field_count(); ++i) {
        const FieldDescriptor* field = message.GetDescriptor()->field(i);
        // A list gets 0 to 3 elements. A single field stays unset about half the time, which is
        // what gives the encoder zeros to add.
        const int count =
            field->is_repeated() ? static_cast<int>(random() % 4) : static_cast<int>(random() % 2);
        for (int j = 0; j < count; ++j) {
            const bool many = field->is_repeated();
            switch (field->cpp_type()) {
#define SET(Kind, value)                                                                                     \
    many ? reflection.Add##Kind(&message, field, value) : reflection.Set##Kind(&message, field, value)
            case FieldDescriptor::CPPTYPE_INT32: SET(Int32, static_cast<std::int32_t>(number())); break;
            case FieldDescriptor::CPPTYPE_INT64: SET(Int64, number()); break;
            case FieldDescriptor::CPPTYPE_UINT32: SET(UInt32, static_cast<std::uint32_t>(number())); break;
            case FieldDescriptor::CPPTYPE_FLOAT: SET(Float, static_cast<float>(number())); break;
            case FieldDescriptor::CPPTYPE_BOOL: SET(Bool, random() % 2 == 0); break;
            // Lengths run from 0 to 149, so the length prefix takes one byte up to 127 and two
            // from 128 on.
            case FieldDescriptor::CPPTYPE_STRING: SET(String, std::string(random() % 150, 'x')); break;
#undef SET
            case FieldDescriptor::CPPTYPE_MESSAGE:
                // The depth ends the recursion for types that contain themselves. At depth 0 a
                // message field is simply left out.
                if (depth > 0)
                    FillSome(many ? *reflection.AddMessage(&message, field)
                                  : *reflection.MutableMessage(&message, field),
                             random, depth - 1);
                break;
            // FAIL returns from this call at once, so the rest of this message stays unfilled and
            // the test is marked as failed.
            default: FAIL() << field->full_name() << " has a type that the schema doesn't use";
            }
        }
    }
}

// The slow and plain way to the same bytes.
void SetZeros(Message& message) {
    const Reflection& reflection = *message.GetReflection();
    for (int i = 0; i < message.GetDescriptor()->field_count(); ++i) {
        const FieldDescriptor* field = message.GetDescriptor()->field(i);
        if (field->cpp_type() == FieldDescriptor::CPPTYPE_MESSAGE) {
            if (field->is_repeated())
                for (int j = 0; j < reflection.FieldSize(message, field); ++j)
                    SetZeros(*reflection.MutableRepeatedMessage(&message, field, j));
            else if (reflection.HasField(message, field))
                SetZeros(*reflection.MutableMessage(&message, field));
        } else if (!field->is_repeated() && !reflection.HasField(message, field)) {
            switch (field->cpp_type()) {
            case FieldDescriptor::CPPTYPE_INT32: reflection.SetInt32(&message, field, 0); break;
            case FieldDescriptor::CPPTYPE_INT64: reflection.SetInt64(&message, field, 0); break;
            case FieldDescriptor::CPPTYPE_UINT32: reflection.SetUInt32(&message, field, 0); break;
            case FieldDescriptor::CPPTYPE_FLOAT: reflection.SetFloat(&message, field, 0); break;
            case FieldDescriptor::CPPTYPE_BOOL: reflection.SetBool(&message, field, false); break;
            default: break;
            }
        }
    }
}

// Adds the type before its nested ones and descends to any depth.
void CollectTypes(const Descriptor* type, std::vector<const Descriptor*>& found) {
    found.push_back(type);
    for (int i = 0; i < type->nested_type_count(); ++i)
        CollectTypes(type->nested_type(i), found);
}

std::vector<const Descriptor*> AllTypes() {
    std::vector<const Descriptor*> found;
    // Each entry of the folder must be a schema linked into the program and registered as "proto/"
    // plus its file name, because the descriptor found that way is used directly.
    for (const auto& entry : std::filesystem::directory_iterator(ProjectDir() / "proto")) {
        const auto* file = google::protobuf::DescriptorPool::generated_pool()->FindFileByName(
            "proto/" + entry.path().filename().string());
        for (int i = 0; i < file->message_type_count(); ++i)
            CollectTypes(file->message_type(i), found);
    }
    return found;
}

} // namespace

TEST(Protobuf, EveryMessageTypeIsEncodedWithItsZeros) {
    // The seed is fixed, but the order in which a folder is listed is not, so the values that a
    // type gets can differ between machines.
    std::mt19937 random(4);
    const std::vector<const Descriptor*> types = AllTypes();
    // Keeps the test from passing with nothing to compare if the search for types comes back
    // nearly empty.
    EXPECT_GT(types.size(), 300u);
    for (const Descriptor* type : types) {
        const Message* prototype = google::protobuf::MessageFactory::generated_factory()->GetPrototype(type);
        for (int round = 0; round < 8; ++round) {
            const std::unique_ptr<Message> message(prototype->New());
            // The eight rounds use the depths 0, 0, 1, 1, 2, 2, 3 and 3.
            FillSome(*message, random, round / 2);
            // Encoding has to come before SetZeros, which changes the same message; otherwise the
            // encoder would find the zeros already there.
            const std::string bytes = Protobuf::Serialize(*message);
            SetZeros(*message);
            ASSERT_EQ(bytes, message->SerializeAsString()) << type->full_name();
        }
    }
}

TEST(Protobuf, PeersGetZerosAndNoPackedLists) {
    Pb::PbPingInfo ping;
    ping.set_min_ping(INT32_MAX);
    ping.set_max_ping(INT32_MIN);
    // INT32_MAX takes five bytes, while INT32_MIN is widened to 64 bits and takes ten. The tags
    // 0x18 to 0x40 are the fields 3 to 8, each followed by a zero though none was set.
    EXPECT_EQ(Protobuf::Serialize(ping),
              Bytes({0x08, 0xFF, 0xFF, 0xFF, 0xFF, 0x07, 0x10, 0x80, 0x80, 0x80, 0x80, 0xF8, 0xFF, 0xFF, 0xFF,
                     0xFF, 0x01, 0x18, 0x00, 0x20, 0x00, 0x28, 0x00, 0x30, 0x00, 0x38, 0x00, 0x40, 0x00}));

    Pb::NameNation name; // a text is written when it was set, even to nothing
    name.set_nation("");
    EXPECT_EQ(Protobuf::Serialize(name), Bytes({0x12, 0x00}));

    Pb::Longs list;
    for (const int number : {1, 2, -1})
        list.add_values(number);
    const std::string tagged = Protobuf::Serialize(list);
    EXPECT_EQ(tagged,
              Bytes({0x08, 1, 0x08, 2, 0x08, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 1}));
    // Here one tag 0x0A covers the list and 12 is its length: one byte each for 1 and 2 and ten
    // for -1. This form must be readable, but writing it again gives a tag per element.
    const std::string packed =
        Bytes({0x0A, 12, 1, 2, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 1});
    EXPECT_EQ(Protobuf::Serialize(*Protobuf::Deserialize<Pb::Longs>(packed)), tagged);
}

// What a newer peer sent stays with the message, whatever it looks like, and never counts as one of our
// fields.
TEST(Protobuf, UnknownFieldsSurvive) {
    // After the replacement the group reads 1B 08 05 12 01 55 1C: start of group 3, a number in
    // field 1, a text of one byte in field 2, end of group. Neither inner field may end up in the
    // item.
    const std::string unknown =
        Bytes({0x1B, 0x08, 5, 0x12, 0x7F, 0x1C}) // a group with something like our fields
            .replace(3, 2, Bytes({0x12, 0x01, 0x55}));
    const std::string wrongType = Bytes({0x0A, 0x02, 'a', 'b'}); // a text where the id should be
    // The tag A0 06 decodes to 800, which is field 100 as a varint, here with the value 7.
    const std::string received = unknown + wrongType + Bytes({0xA0, 0x06, 0x07});
    const Ptr<Pb::PlayerItem> item = Protobuf::Deserialize<Pb::PlayerItem>(received + Bytes({0x10, 0x09}));
    EXPECT_EQ(item->value(), 9);
    // Our own fields come first, with the id as zero because the text in its place didn't count.
    // The unknown bytes follow unchanged and in the order they came.
    EXPECT_EQ(Protobuf::Serialize(*item), Bytes({0x08, 0x00, 0x10, 0x09}) + received);
}

TEST(Protobuf, BytesThatAreNoMessageAndEmptyOnes) {
    EXPECT_EQ(Protobuf::Deserialize<Pb::PlayerItem>("")->id(), 0);
    // A tag without its value is a cut-off message and throws, whereas no bytes at all are a valid
    // message with default values.
    EXPECT_THROW(Protobuf::Deserialize<Pb::PlayerItem>(Bytes({0x08})), std::runtime_error);
    Pb::PbString text;
    text.set_value("Zoë");
    const std::string hex = Protobuf::Instance().SerializeToHexString(text);
    // The length is 4 for three letters, since ë takes two bytes in UTF-8.
    EXPECT_EQ(hex, "0A045A6FC3AB");
    EXPECT_EQ(Protobuf::DeserializeFromHexString<Pb::PbString>(hex)->value(), "Zoë");
    EXPECT_THROW(Protobuf::DeserializeFromHexString<Pb::PbString>("0G"), std::runtime_error);
}
