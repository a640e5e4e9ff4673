/*
 * Runs constant SELECT statements against an in-memory SQLite database, so that the converters of
 * ConfigReader meet integers, reals, texts, blobs and nulls without a table having to exist. The
 * fixture puts its own DB behind ConfigReader, Column converts the column v of each row with a
 * given getter, and ErrorOf turns an exception into text that can be compared. The last test goes
 * round the database and hands strings and JSON straight to the parsers of list columns.
 */
#include "data/config/ConfigReader.h"
#include "data/db/DB.h"
#include "engine/core/EngineLog.h"
#include "rules/records/GameTool.h"

using Corvane::Ironvale::Common::Prototype::Row;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

// Reads statements as if they were tables.
class Statements : public testing::Test {
protected:
    Statements() {
        // The installed function holds this and reads from db, so it must not outlast the fixture.
        ConfigReader::Install(
            [this](std::string_view sql, const DbParams& params) { return db.Read(sql, params); });
    }
    // A destructor's body runs before the members go, so the reader is taken out while db still
    // exists.
    ~Statements() override { ConfigReader::Install(nullptr); }

    template <class Get>
    auto Column(const std::string& sql, Get get) {
        return ConfigReader::DbReadList(sql, [&](Row& row) { return get(row, "v"); });
    }
    template <class Action>
    std::string ErrorOf(Action action) {
        try {
            action();
        } catch (const std::exception& error) {
            return error.what();
        }
        return "no error";
    }

    DB db{{"memory", ":memory:", "", true}};
};

TEST_F(Statements, GiveNumbersOfEveryStorage) {
    const auto whole = [&](const char* value) {
        return Column(std::string("SELECT ") + value + " AS v", ConfigReader::GetInt);
    };
    // Halves go to the even neighbour: 2.5 gives 2 and 3.5 gives 4. Cutting off would give 3 for
    // the second, rounding halves up would give 3 for the first.
    EXPECT_THAT(whole("2.5"), ElementsAre(2));
    EXPECT_THAT(whole("3.5"), ElementsAre(4));
    EXPECT_THAT(whole("' 12'"), ElementsAre(12));
    EXPECT_THAT(whole("NULL"), ElementsAre(0));
    EXPECT_THAT(whole("-2147483648"), ElementsAre(INT32_MIN));
    // 1099511627776 is 2 to the power of 40 and too big for 32 bits. A text must be a number to
    // its end, and neither an empty text nor a blob counts as 0, though NULL does.
    for (const char* broken : {"1099511627776", "1e30", "'12a'", "''", "x'01'"})
        EXPECT_THROW(whole(broken), std::runtime_error) << broken;

    // SQLite names the columns of a UNION after its first SELECT, so the second needs no AS v.
    EXPECT_THAT(Column("SELECT 3 AS v UNION ALL SELECT 4", ConfigReader::Getfloat), ElementsAre(3, 4));
    EXPECT_THAT(Column("SELECT '0.25' AS v", ConfigReader::Getfloat), ElementsAre(0.25F));
    EXPECT_THAT(Column("SELECT 1099511627776 AS v", ConfigReader::GetLong), ElementsAre(1099511627776));
    // Unlike GetInt, GetLong does not round a fraction.
    EXPECT_THROW(Column("SELECT 1.5 AS v", ConfigReader::GetLong), std::runtime_error);
}

TEST_F(Statements, GiveTextsThatMayOrMayNotBeLeftOut) {
    const auto lenient = [](Row& row, std::string_view field) {
        return ConfigReader::GetString(row, field, "[]");
    };
    EXPECT_THAT(Column("SELECT NULL AS v UNION ALL SELECT 'a'", lenient), ElementsAre("[]", "a"));
    // A null that follows a text reads as an empty text here, while below a null in the first row
    // is an error.
    EXPECT_THAT(Column("SELECT 'a' AS v UNION ALL SELECT NULL", ConfigReader::GetText), ElementsAre("a", ""));
    EXPECT_THROW(Column("SELECT 5 AS v", lenient), std::runtime_error);
    EXPECT_THAT(ErrorOf([&] { Column("SELECT NULL AS v", ConfigReader::GetText); }),
                HasSubstr("SQLite wrong field type (expecting String) : v"));
}

TEST_F(Statements, NameTheTroubleWithRowAndColumn) {
    // The second row begins with 8, and the message gives both its place, counted from 1, and that
    // first value.
    const std::string sql = "SELECT 7 AS id, 1 AS v UNION ALL SELECT 8, 'x'";
    EXPECT_EQ(ErrorOf([&] { Column(sql, ConfigReader::GetInt); }),
              sql + ", row 2 (8), column \"v\": \"x\" is no whole number that fits");
    EXPECT_THAT(ErrorOf([&] { Column("SELECT 1 AS w", ConfigReader::GetInt); }),
                HasSubstr("SQLite unknown field name: v"));
    EXPECT_THAT(ErrorOf([&] { Column("SELECT v FROM nowhere", ConfigReader::GetInt); }),
                HasSubstr("no such table: nowhere"));
}

TEST_F(Statements, LeaveOutRowsWithoutRecord) {
    // An empty Ptr means no record: 2 is even and drops out, so records[1] comes from the third
    // row.
    const auto odd = [](Row& row, std::string_view field) {
        const std::int32_t number = ConfigReader::GetInt(row, field);
        return number % 2 ? MakePtr<std::int32_t>(number) : Ptr<std::int32_t>();
    };
    const auto records = Column("SELECT 1 AS v UNION ALL SELECT 2 UNION ALL SELECT 3", odd);
    ASSERT_EQ(records.size(), 2u);
    EXPECT_EQ(*records[1], 3);
}

TEST(TableLists, AreReadByTheirForms) {
    const Engine::LogCapture log;
    // Reading ends at the first entry of the wrong length: [1,2] is kept, [3] is logged, and [4,5]
    // is missing from the result as well.
    EXPECT_THAT(ConfigReader::ParseIntTuples(std::string_view("[[1,2],[3],[4,5]]")),
                ElementsAre(IntTuple{1, 2}));
    EXPECT_TRUE(log.Contains("ParseIntTuples Error:[3]"));

    // An index past the end takes the last item, and 9.9 is cut to 9. An empty list has no last
    // item and throws.
    EXPECT_EQ(ConfigReader::GetJsonListItem(Json::parse("[7, 9.9]"), 5), 9);
    // A float can not hold 20000001, so this fails if the number passes through one on its way.
    EXPECT_EQ(ConfigReader::GetJsonListItem(Json::parse("[20000001]"), 0), 20'000'001);
    EXPECT_THROW(ConfigReader::GetJsonListItem(Json::array(), 0), std::invalid_argument);

    const auto mail = [](std::string_view text) {
        return GameTool::SerializeItems(ConfigReader::GetSplitPlayerItems(text));
    };
    // Entries without exactly two parts are skipped, here abc and 4_1_2. With two parts of which
    // one is no number, as in x_1, the whole text is refused.
    EXPECT_EQ(mail("3_100,abc,4_1_2,5_2"), "[[3, 100],[5, 2]]");
    EXPECT_EQ(mail(""), "[]");
    EXPECT_THROW(mail("x_1"), std::invalid_argument);

    const auto periods = ConfigReader::ParseOpenTimes(R"([["8h", "20h30m"]])");
    ASSERT_EQ(periods.size(), 1u);
    // 20 h are 72,000,000 ms and 30 min are 1,800,000 ms.
    EXPECT_EQ(periods[0].ColseAt, 73'800'000);
    EXPECT_THROW(ConfigReader::ParseOpenTimes(R"([["8h"]])"), std::invalid_argument);
}

} // namespace
