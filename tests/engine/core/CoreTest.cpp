/*
 * Checks the engine's small helpers one at a time: formatting, counting of characters, typed
 * values, pointers, the ordered map, folders and preferences. The tests of preferences write with
 * one object and read with a new one, since only that shows what has reached the disk. They also
 * put a broken file and an unusable folder in the way, to see that the old content is kept and
 * that writing is tried again.
 */
#include "engine/core/EngineLog.h"
#include "engine/core/Files.h"
#include "engine/core/Format.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/Preferences.h"
#include "engine/core/Ptr.h"
#include "engine/core/Text.h"
#include "engine/core/Value.h"
#include "fixtures/Paths.h"

using namespace Engine;

TEST(Format, FillsPlacesAndNeverThrows) {
    // Places that can not be filled stay as they are written. 2.125 is exact in binary, so 2.13
    // shows that halves go away from zero, as rounding to even would give 2.12. Negative zero
    // loses its sign.
    const struct {
        std::string made, wanted;
    } cases[] = {
        {Format("{0}-{1}-{0}", 1, "b"), "1-b-1"},
        {Format("{{0}} {0", 1), "{0} {0"},
        {Format("{5} {x} {-1}", 1), "{5} {x} {-1}"},
        {Format("{0,5}|{0,-5}|", "ab"), "   ab|ab   |"},
        {Format("{0:D3} {1:F2} {2:N0} {3:P1}", 7, 2.125, 1234567, 0.256), "007 2.13 1,234,567 25.6%"},
        {Format("{0:0.00} {1:#,##0} {2:00} {3:0.##}", 0.5, 9999, 5, 2.5), "0.50 9,999 05 2.5"},
        {Format("{0} {1} {2}", 5.0, 4.5f, -0.0), "5 4.5 0"},
        {Format("{0:X2}{1:x}", 10, 255), "0Aff"},
        {Format("%s {0}", true), "%s True"},
    };
    for (const auto& one : cases)
        EXPECT_EQ(one.made, one.wanted);
}

TEST(Text, CountsWhatPlayersSee) {
    // One character each of one, two, three and four bytes. The last needs two units in UTF-16,
    // hence 4 characters but 5 units.
    const std::string mixed = "a\u00e9\u4e59\U0001F600";
    EXPECT_EQ(CountCharacters(mixed), 4u);
    EXPECT_EQ(CountUtf16(mixed), 5u);
    EXPECT_EQ(ToUtf8(ToUtf16(mixed)), mixed);
    // None of these bytes forms a valid character: an overlong zero, a byte that UTF-8 never uses,
    // and a sequence that breaks off. Each of the five counts as one.
    EXPECT_EQ(CountCharacters("\xC0\x80\xFF\xE4\xB9"), 5u);
}

TEST(Value, KeepsTheExactType) {
    const Value number = std::int32_t{5};
    EXPECT_EQ(number.As<std::int32_t>(), 5);
    // The 5 would fit into 64 bits, but Find does not convert and gives nothing, where As throws.
    EXPECT_FALSE(number.Find<std::int64_t>());
    EXPECT_THROW(number.As<std::string>(), std::invalid_argument);
    EXPECT_EQ(Value("text").As<std::string>(), "text");
    EXPECT_TRUE(Value().IsNone());
}

TEST(Ptr, ReadingThroughNoneIsAnError) {
    struct Record {
        int count = 3;
    };
    Ptr<Record> none;
    EXPECT_THROW(none->count = 1, NoneError);
    const Ptr<Record> record = MakePtr<Record>();
    // Made from the owner and the address of a member, so it points into the record and not at an
    // int of its own.
    const Ptr<int> part(record, &record->count);
    EXPECT_EQ(*part, 3);
}

TEST(OrderedMap, KeepsTheOrderOfArrival) {
    OrderedMap<std::string, int> map{{"c", 1}, {"a", 2}, {"b", 3}};
    // A new value leaves c at its place, while a was erased and comes back at the end. The copy
    // must walk in the same order.
    map.Set("c", 9);
    map.Erase("a");
    map["a"] = 4;
    const OrderedMap<std::string, int> copy = map;
    std::string walked;
    for (const auto& [key, value] : copy)
        walked += key + std::to_string(value);
    EXPECT_EQ(walked, "c9b3a4");
    // Add does not replace: a is there already, so it returns false.
    EXPECT_FALSE(map.Add("a", 1));
    EXPECT_THROW(map.At("x"), std::out_of_range);
}

TEST(Folders, ThatAreMadeAreClosedToOtherUsers) {
    using std::filesystem::perms;
    const TemporaryFolder folder;
    Folders::Install({folder.Path(), folder / "games/data", {}});
    // Installing made this folder, with all rights for its owner and none for others.
    EXPECT_EQ(std::filesystem::status(folder / "games/data").permissions(), perms::owner_all);
    // A folder that is there already keeps its rights.
    std::filesystem::permissions(folder / "games", perms::all);
    Folders::Install({folder.Path(), folder / "games", {}});
    EXPECT_EQ(std::filesystem::status(folder / "games").permissions(), perms::all);
}

TEST(Preferences, OutliveTheProgramAndABrokenFile) {
    // The process id keeps runs that go on at the same time out of each other's files.
    const std::filesystem::path folder =
        std::filesystem::temp_directory_path() / ("prefs" + std::to_string(getpid()));
    std::filesystem::create_directories(folder);
    const std::filesystem::path file = folder / "preferences.json";
    {
        // Save is not called here, so the values must be on the disk once the block is left.
        Preferences preferences(file);
        preferences.SetText("name", "\u4e59 \"x\"");
        preferences.SetInt("count", 7);
        preferences.SetFloat("volume", 0.4f);
    }
    {
        const Preferences preferences(file);
        EXPECT_EQ(preferences.GetText("name"), "\u4e59 \"x\"");
        EXPECT_EQ(preferences.GetInt("count"), 7);
        EXPECT_EQ(preferences.GetFloat("volume"), 0.4f);
        // The key exists but holds a text, so the given default is returned.
        EXPECT_EQ(preferences.GetInt("name", 5), 5);
    }
    Files::Write(file, "{broken");
    const LogCapture log;
    // Opening a broken file starts empty, but its content is moved to a file beside it and not
    // lost.
    EXPECT_FALSE(Preferences(file).Has("name"));
    EXPECT_TRUE(log.Contains("set aside"));
    EXPECT_EQ(Files::Read(file.string() + ".broken"), "{broken");
}

TEST(Preferences, ThatCanNotBeWrittenAreTriedAgainWithAChangeAndAtTheEnd) {
    const TemporaryFolder folder;
    const std::filesystem::path place = folder / "place", file = place / "preferences";
    // A file stands where the folder should be, so nothing can be written below it.
    Files::Write(place, "no folder");
    const LogCapture log;
    {
        Preferences preferences(file);
        for (const int value : {1, 2}) {
            preferences.SetInt("value", value);
            // Five attempts for one value log a single error. The next change brings one more, so
            // the count equals value: 1, then 2.
            for (int frame = 0; frame < 5; ++frame)
                preferences.Save();
            EXPECT_EQ(std::ranges::count_if(
                          log.Lines(LogChannel::Error),
                          [](const auto& line) { return line.find("be kept") != std::string::npos; }),
                      value);
        }
        // The way is cleared just before preferences is destroyed, and no Save follows. The 2 read
        // below was therefore written by the destructor.
        std::filesystem::remove(place);
        std::filesystem::create_directory(place);
    }
    EXPECT_EQ(Preferences(file).GetInt("value"), 2);
}
