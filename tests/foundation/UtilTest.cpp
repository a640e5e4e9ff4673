#include <sstream>

#include <pugixml.hpp>

#include "engine/core/RandomSource.h"
#include "foundation/util/Json.h"
#include "foundation/util/Util.h"

using namespace std::string_view_literals;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

std::string Unpacked(const std::string& bytes) { return Util::DecompressBytes(bytes); }

TEST(Deflate, WritesRawStreamsAndReadsThemBack) {
    EXPECT_EQ(Util::CompressBytes(std::string(100, 'a')), std::string("\x4B\x4C\xA4\x3D\x00\x00", 6));
    std::string mixed;
    Engine::SeededRandom random(7);
    for (int i = 0; i < 300'000; ++i)
        mixed += static_cast<char>(random.Integer(0, i % 3 == 0 ? 256 : 4));
    for (const std::string& text : {std::string(), std::string("x"), mixed})
        EXPECT_EQ(Unpacked(Util::CompressBytes(text)), text);
}

TEST(Deflate, RefusesBrokenCutAndEndlessInput) {
    const std::string packed = Util::CompressBytes("a text that is worth packing, worth packing");
    for (std::size_t cut = 1; cut < packed.size(); ++cut)
        EXPECT_THROW(Unpacked(packed.substr(0, cut)), std::runtime_error) << cut;
    EXPECT_THROW(Unpacked("\xFF\xFF\xFF"), std::runtime_error);
    EXPECT_EQ(Unpacked(Util::CompressBytes(std::string(4u << 20, '0'))).size(), 4u << 20);
    EXPECT_THROW(Unpacked(Util::CompressBytes(std::string((4u << 20) + 1, '0'))), std::runtime_error);
}

TEST(ForeignJson, IsAsDeepAsItsBracketsOutsideOfStrings) {
    const auto around = [](const std::string& value) {
        return std::string(40, '[') + value + std::string(40, ']');
    };
    const std::string opening(100, '['), closing(100, ']');
    std::string row = "[]";
    for (int i = 0; i < 100; ++i)
        row += ",{}";
    for (const auto& [text, isRead] : {std::pair(around(row), true),
                                       {around("\"" + opening + "\""), true},
                                       {around("\"\\\"" + opening + "\""), true},
                                       {around(around("1")), false},
                                       {around("\"" + closing + "\"," + around("1")), false},
                                       {around("\"\\\\\"," + around("1")), false}})
        EXPECT_EQ(!ReadForeignJson(text).is_discarded(), isRead) << text;
}

TEST(Streams, AreCopiedWhole) {
    const std::string content(10'000, 'z');
    std::istringstream source(content), second(content);
    std::ostringstream copy;
    Util::CopyTo(source, copy);
    EXPECT_EQ(copy.str(), content);
    EXPECT_EQ(Util::ReadBytes(second), content);
}

TEST(NumberLists, TakeWholeNumbersOnlyFromNumbersWithoutPoint) {
    EXPECT_THAT(Util::ToIntList("[1,2.5,3]"sv), ElementsAre(1, 0, 3));
    EXPECT_THAT(Util::ToFloatList("[1,2.5,3]"sv), ElementsAre(1.0f, 2.5f, 3.0f));
    EXPECT_THAT(Util::ToDoubleList("[1,2.5]"), ElementsAre(1.0, 0.0));
    EXPECT_THAT(Util::ToLongList("{\"b\":1099511627776,\"a\":-1}"), ElementsAre(1099511627776, -1));
    EXPECT_THAT(Util::ToIntList("[1099511627781]"sv), ElementsAre(5));
    EXPECT_THAT(Util::ToIntList(""sv), IsEmpty());
    for (const char* text : {"1", "[1,", "null"})
        EXPECT_ANY_THROW(Util::ToFloatList(std::string_view(text))) << text;
    EXPECT_EQ(Util::IntListToJsonString({1, 2, 3}), "[1,2,3]");
    EXPECT_EQ(Util::IntListToJsonString({}), "[]");
}

TEST(RandomPicks, StayInsideTheirRanges) {
    Engine::ListedRandom edges{0.0, 0.999999};
    Engine::RandomScope scope(edges);
    EXPECT_EQ(Util::RandomIntRange(-1, 1), -1);
    EXPECT_EQ(Util::RandomIntRange(-1, 1), 1);
    EXPECT_EQ(Util::RandomIntRange(3, 3), 3);
    EXPECT_EQ(Util::RandomIntRange(3, 2), 3);
    EXPECT_EQ(Util::RandomRange(2, 2), 2);
}

TEST(RandomPicks, DrawWithoutLosingOrDoublingElements) {
    Engine::SeededRandom random(1);
    Engine::RandomScope scope(random);
    const std::vector<int> all{1, 2, 3, 4, 5};
    std::vector<int> shuffled = all;
    Util::Shuffle(shuffled);
    EXPECT_THAT(shuffled, testing::UnorderedElementsAreArray(all));
    EXPECT_THAT(Util::Sample(all, 5), testing::UnorderedElementsAreArray(all));
    EXPECT_THAT(Util::Sample(all, 0), IsEmpty());
    std::vector<int> left = all;
    const int taken = Util::RandomItem(left, true);
    left.push_back(taken);
    EXPECT_THAT(left, testing::UnorderedElementsAreArray(all));
    EXPECT_EQ(Util::RandomItem(std::vector<std::string>()), "");
}

TEST(RandomPicks, ShuffleOfOneDrawsNothing) {
    Engine::ListedRandom draws{0.25, 0.75};
    Engine::RandomScope scope(draws);
    std::vector<int> one{1};
    Util::Shuffle(one);
    EXPECT_EQ(Util::Random().Unit(), 0.25);
}

TEST(Ranks, GiveTheLastThresholdThatIsReached) {
    const std::vector<std::pair<int, char>> rows{{10, 'a'}, {20, 'b'}, {20, 'c'}, {30, 'd'}};
    const auto rank = [&](int value) {
        const auto* row = Util::GetRank(rows, value, &std::pair<int, char>::first);
        return row ? row->second : '-';
    };
    EXPECT_EQ(rank(9), '-');
    EXPECT_EQ(rank(10), 'a');
    EXPECT_EQ(rank(29), 'c');
    EXPECT_EQ(rank(99), 'd');
}

TEST(Fields, AreReadWithTheirExactType) {
    const NamedValues fields{{"a", 1}, {"none", nullptr}};
    EXPECT_EQ(Util::TryGetField(fields, "a", 7), 1);
    EXPECT_EQ(Util::TryGetField(fields, "b", 7), 7);
    EXPECT_EQ(Util::TryGetField(fields, "none", 7), 0);
    EXPECT_THROW(Util::TryGetField(fields, "a", std::string()), std::invalid_argument);
}

TEST(Queries, ArePercentEncoded) {
    EXPECT_EQ(Util::FormatHttpQueries({{"a", 1}, {"b", "x y"}}), "a=1&b=x%20y");
    EXPECT_EQ(Util::FormatHttpQueries({{"k&", "=ä~"}, {"f", 2.5f}, {"t", true}}),
              "k%26=%3D%C3%A4~&f=2.5&t=True");
    EXPECT_EQ(Util::FormatHttpQueries({}), "");
}

TEST(Digests, AreTheStandardOnes) {
    EXPECT_EQ(Util::MD5("abc"), "900150983CD24FB0D6963F7D28E17F72");
    EXPECT_EQ(Util::MD5("abc", true), "900150983cd24fb0d6963f7d28e17f72");
    EXPECT_EQ(Util::HmacMd5("what do ya want for nothing?", "Jefe", true),
              "750c783e6ab0b503eaa86e310a5db738");
    EXPECT_EQ(Util::HmacSha1("what do ya want for nothing?", "Jefe", true),
              "effcdf6ae5eb2fa2d27416d5f184df9c259a7c79");
    EXPECT_THROW(Util::FileMD5("/no/such/file"), std::runtime_error);
}

TEST(Aes, OpensWhatItClosed) {
    // FIPS-197 key and block; the second block is the padding.
    const std::string key("\x00\x01\x02\x03\x04\x05\x06\x07\x08\x09\x0a\x0b\x0c\x0d\x0e\x0f", 16);
    const std::string text("\x00\x11\x22\x33\x44\x55\x66\x77\x88\x99\xaa\xbb\xcc\xdd\xee\xff", 16);
    EXPECT_EQ(Util::AesEncrypt(text, key).substr(0, 20), "acTg2Gp7BDDYzbeAcLTF");
    EXPECT_EQ(Util::AesDecrypt(Util::AesEncrypt("läuft", key), key), "läuft");
    EXPECT_EQ(Util::AesDecrypt("", key), "");
    EXPECT_ANY_THROW(Util::AesDecrypt(Util::AesEncrypt("text", key), "0123456789abcdef"));
    EXPECT_ANY_THROW(Util::AesDecrypt("no base64!", key));
    EXPECT_ANY_THROW(Util::AesEncrypt("text", "short"));
}

TEST(Hosts, AreResolvedToTheFamilyAsked) {
    EXPECT_EQ(Util::DNS("", AddressFamily::IPv4), "0.0.0.0");
    EXPECT_EQ(Util::DNS("127.0.0.1", AddressFamily::IPv4), "127.0.0.1");
    EXPECT_EQ(Util::DNS("::1", AddressFamily::IPv4), std::nullopt);
}

} // namespace
