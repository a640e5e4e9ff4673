/*
 * Pins how the text helpers read durations, hex, Base64, letter cases, numbers and player names.
 * Most tests run a table of inputs through one function and print the input when a check fails.
 * Bad input shows in different ways: parsers throw invalid_argument, whose message ErrorOf turns
 * into a text to compare, while searches and name clean-up return an empty optional and the checks
 * return false.
 */
#include "foundation/util/StringUtils.h"

namespace {

// Catches invalid_argument only, so an exception of another kind escapes and fails the test. The
// text "no error" stands for an action that returned normally.
std::string ErrorOf(const std::function<void()>& action) {
    try {
        action();
    } catch (const std::invalid_argument& error) {
        return error.what();
    }
    return "no error";
}

TEST(Durations, AddUpTheirPieces) {
    // The pieces are added up: "1h30m" is 3,600,000 + 1,800,000. A number without a unit counts as
    // milliseconds, also at the end, so "1m30" is 60,000 + 30.
    const std::pair<const char*, std::int64_t> cases[] = {
        {"30s", 30'000},     {"1h30m", 5'400'000},
        {"2D", 172'800'000}, {"500", 500},
        {"1m30", 60'030},    {"10 s", 10'000},
        {"250ms", 250},      {"", 0},
        {"  ", 0},           {"1d2h3m4s5ms", 93'784'005},
        {"-5s", -5'000},     {" 7 ", 7},
        {"+2m", 120'000},
    };
    for (const auto& [text, milliseconds] : cases)
        EXPECT_EQ(StringUtils::ParseDuration(text), milliseconds) << text;
}

TEST(Durations, NameWhatTheyCantRead) {
    const auto error = [](const char* text) { return ErrorOf([text] { StringUtils::ParseDuration(text); }); };
    EXPECT_EQ(error("5W"), "unknown duration unit w");
    // The unit runs up to the next digit, so here it includes the space and matches none.
    EXPECT_EQ(error("1h 30m"), "unknown duration unit h ");
    // The 20 digits don't fit 64 bits. The last number just fits, but turning days into
    // milliseconds would overflow it.
    for (const char* text : {"1.5h", "s", "-", "+-5s", "99999999999999999999", "9223372036854775807d"})
        EXPECT_NE(error(text), "no error") << text;
}

TEST(HexText, IsUpperCaseAndReadsBothCases) {
    EXPECT_EQ(StringUtils::ByteToHexStr("\x0A\xFF"), "0AFF");
    EXPECT_EQ(StringUtils::StrToHexByte("0a ff"), "\x0A\xFF");
    // A character that is no hex digit, an odd number of digits and a line break are refused; of
    // the white space tried here, only the plain space is skipped.
    for (const char* text : {"0G", "ABC", "0a\n"})
        EXPECT_THROW(StringUtils::StrToHexByte(text), std::invalid_argument) << text;
}

TEST(Base64, ReadsWithAndWithoutPadding) {
    EXPECT_EQ(StringUtils::Base64StringDecode("w6Q="), "ä");
    EXPECT_EQ(StringUtils::Base64StringDecode("YWJj"), "abc");
    EXPECT_EQ(StringUtils::Base64StringDecode(""), "");
    std::ostringstream stream;
    StringUtils::WriteUtf8String(stream, "ä");
    EXPECT_EQ(stream.str(), "\xC3\xA4");
    EXPECT_EQ(StringUtils::Base64StringEncode("abcd"), "YWJjZA==");
    // Among these are padding in the middle, too much of it and a character outside the alphabet.
    for (const char* text : {"YWJ", "YW=j", "Y===", "====", "Y?Jj"})
        EXPECT_THROW(StringUtils::Base64StringDecode(text), std::invalid_argument) << text;
}

TEST(Cases, FollowTheSeparators) {
    EXPECT_EQ(StringUtils::Camelize("battle_pass-item"), "battlePassItem");
    EXPECT_EQ(StringUtils::FullCapitalize("battle_pass"), "BattlePass");
    EXPECT_EQ(StringUtils::Capitalize("über"), "Über");
    // Two separators in a row leave an empty piece that has no first letter to raise.
    EXPECT_THROW(StringUtils::FullCapitalize("a__b"), std::invalid_argument);
    // Ends at the first closing mark after the opening one. A closing mark that comes earlier
    // doesn't count, as the next line shows.
    EXPECT_EQ(StringUtils::SubstringBetween("a[b]c]", "[", "]"), "b");
    EXPECT_EQ(StringUtils::SubstringBetween("]a[", "[", "]"), std::nullopt);
}

TEST(Numbers, AreRecognisedByTheirForm) {
    // Only the form is checked, and digits may be missing, so true doesn't promise that the text
    // converts to a number.
    for (const char* text : {"-12.5", "", "+", ".", "7"})
        EXPECT_TRUE(StringUtils::IsNumeric(text)) << text;
    for (const char* text : {"1e5", "1.2.3", "--1", " 1"})
        EXPECT_FALSE(StringUtils::IsNumeric(text)) << text;
}

TEST(Names, AreNormalisedAndRefused) {
    EXPECT_EQ(StringUtils::ValidNameFormat("  Max  \t Mustermann "), "Max Mustermann");
    // The z after \x01 isn't a hex digit and so ends the escape; a letter up to f would become
    // part of it.
    for (const char* name : {"", "   ", "aÿb", "a\x7F", "a\x01z"})
        EXPECT_EQ(StringUtils::ValidNameFormat(name), std::nullopt) << name;
    for (const char* name : {"坦克_7", "ひらがな", "한국어", "Ünï·x", "Иван"})
        EXPECT_TRUE(StringUtils::IsVaildString(name)) << name;
    for (const char* name : {"", "a b", "a-b", "😀", "a!"})
        EXPECT_FALSE(StringUtils::IsVaildString(name)) << name;
}

TEST(Names, CountWideCharactersTwice) {
    const auto isInvalid = [](const char* name) { return StringUtils::IsInvaildNameLen(name, 12, 6); };
    // Six wide characters count as 12 and just pass, seven count as 14. Latin letters count once,
    // so 12 pass and 13 don't.
    EXPECT_FALSE(isInvalid("坦克坦克坦克"));
    EXPECT_TRUE(isInvalid("坦克坦克坦克坦"));
    EXPECT_FALSE(isInvalid("abcdefghijkl"));
    EXPECT_TRUE(isInvalid("abcdefghijklm"));
    EXPECT_TRUE(isInvalid(""));
}

TEST(RandomText, HasTheAskedLength) {
    EXPECT_EQ(StringUtils::RandomString(-1), "");
    const std::string text = StringUtils::RandomString(200);
    EXPECT_EQ(text.size(), 200u);
    // The random text must be made of characters that the name check accepts.
    EXPECT_TRUE(StringUtils::IsVaildString(text));
}

} // namespace
