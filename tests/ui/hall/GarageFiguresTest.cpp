/*
 * Checks the arithmetic behind the garage's figures: differences between two values, shortened
 * numbers, modifiers on a sheet, damage per minute and the joining of armour rows. Values go in
 * and come out as text, so many cases are about reading numbers out of words and writing them
 * back. The parameterised tests run twice, once with a decimal comma as the global locale, because
 * neither reading nor writing may depend on it. The other two run in the classic locale, one on
 * the game's tables and one on rows made by hand.
 */
#include <locale>

#include "data/config/ConfigManager.h"
#include "fixtures/GameTables.h"
#include "ui/hall/garage/GarageFigures.h"

using namespace Client::UI::Garage;

namespace {

class DecimalComma : public std::numpunct<char> {
    char do_decimal_point() const override { return ','; }
};

class GarageFiguresTest : public testing::TestWithParam<bool> {
protected:
    GarageFiguresTest() {
        // The locale takes ownership of the facet, so it needs no delete. Streams made from now on
        // write a comma unless they are given another locale.
        if (GetParam()) std::locale::global(std::locale(std::locale::classic(), new DecimalComma));
    }
    // The global locale belongs to the whole process, so later tests would get the comma too.
    ~GarageFiguresTest() override { std::locale::global(std::locale::classic()); }
};

INSTANTIATE_TEST_SUITE_P(Locales, GarageFiguresTest, testing::Bool());

TEST_P(GarageFiguresTest, TheNextLevelIsBetterOrWorse) {
    struct Case {
        const char *now, *next;
        int largeSmall;
        const char* text;
        bool isBetter;
    };
    // With 1 the smaller value is better, with 0 the larger, and -1 marks plain words, where the
    // new text is shown whole. Rises keep two digits, with a half going to the even one: 0.0625
    // gives +0.062 and 12.5 gives +12. The same 12.5 downwards stays -12.5. A unit behind the
    // number is dropped.
    for (const Case& c : std::initializer_list<Case>{{"10", "9.5", 1, "-0.5", true},
                                                     {"9.5", "10", 1, "+0.5", false},
                                                     {"1.25", "1.3125", 0, "+0.062", true},
                                                     {"1.25", "1.2461", 1, "-0.0039", true},
                                                     {"100", "112.5", 0, "+12", true},
                                                     {"112.5", "100", 0, "-12.5", false},
                                                     {"Solid shot", "Blast shell", -1, "Blast shell", true},
                                                     {"120 mm", "125 mm", 0, "+5", true}}) {
        const GarageFigures::Change change = GarageFigures::ChangeOnUpgrade(c.now, c.next, c.largeSmall);
        EXPECT_EQ(change.text, c.text) << c.now;
        EXPECT_EQ(change.isBetter, c.isBetter) << c.now;
    }
}

TEST_P(GarageFiguresTest, ATipTellsTheDifference) {
    // Here the larger value is better without being told so. Equal values give an empty text and
    // count as better. Numbers are found behind other characters and before a stray dot, and where
    // there are none the new text is shown.
    for (const auto& [now, next, text, isBetter] : {std::tuple("10", "12", "+2", true),
                                                    {"10", "8", "-2", false},
                                                    {"111.1", "112.2", "+1.1", true},
                                                    {"10", "10", "", true},
                                                    {"口径120", "口径125.", "+5", true},
                                                    {"动能弹", "范围弹", "范围弹", true}}) {
        const GarageFigures::Change change = GarageFigures::ChangeOfValue(now, next);
        EXPECT_EQ(change.text, text) << now;
        EXPECT_EQ(change.isBetter, isBetter) << now;
    }
}

TEST_P(GarageFiguresTest, ATipNeedsNoMoreThanTwoDecimals) {
    // Only a single number with more than two decimals is cut. 0.0035 stays whole, as two decimals
    // would leave nothing of it, and so does a row of several numbers.
    for (const auto& [value, shown] : {std::pair("38.836", "38.84"),
                                       {"120.00", "120.00"},
                                       {"7", "7"},
                                       {"0.0035", "0.0035"},
                                       {"239.4/106.4/66.5", "239.4/106.4/66.5"},
                                       {"Solid shot", "Solid shot"}})
        EXPECT_EQ(GarageFigures::Shortened(value), shown);
}

TEST_P(GarageFiguresTest, ModifiersChangeTheirRowAndTheKeyValue) {
    const int health = TankPropertyId::Health, level = TankPropertyId::Level;
    // DefaultProperty names the row, by type and id, that KeyValue repeats. Here it is the one for
    // health.
    GarageSheet sheet{{.KeyValue = "120",
                       .ListPropertyItem = {{.Value = "120", .Type = 30, .PropertyId = health},
                                            {.Value = "7", .Type = 30, .PropertyId = level},
                                            {.Value = "Solid shot", .Type = 34, .PropertyId = 51}},
                       .DefaultProperty = {30, health}}};
    const auto modify = [&](int type, int id, ValueType kind, float value, bool two) {
        // Only the first one for a row counts.
        GarageFigures::Modify(sheet, {{type, id, kind, value}, {type, id, ValueType::Override, 1}}, two);
    };
    // A reference into the sheet, so it shows what each call has changed.
    const auto& rows = sheet[0].ListPropertyItem;
    modify(30, health, ValueType::Numerical, 5, true);
    EXPECT_EQ(rows[0].Value, "125.00");
    // A ratio applies to the present value: 125 * 1.1 is 137.5, and 5% more is 144.375. With false
    // at the end the result is not cut to two decimals.
    modify(30, health, ValueType::Ratio, 0.1f, true);
    EXPECT_EQ(rows[0].Value, "137.50");
    modify(30, health, ValueType::Ratio, 0.05f, false);
    EXPECT_EQ(rows[0].Value, "144.375");
    EXPECT_EQ(sheet[0].KeyValue, "144.375");
    modify(30, level, ValueType::Numerical, 1, true);
    // A value without a number can't be reckoned with and stays as it is.
    modify(34, 51, ValueType::Numerical, 1, true);
    EXPECT_EQ(rows[1].Value, "8.00");
    EXPECT_EQ(rows[2].Value, "Solid shot");
    // Changes to other rows leave the key value alone.
    EXPECT_EQ(sheet[0].KeyValue, "144.375");
}

TEST(GarageFigures, DamageOfAMinuteFollowsTheWayOfLoading) {
    GameTables files;
    const ConfigManager& tables = files.Load();
    const auto record = MakePtr<Pb::PlayerTank>();
    record->set_prototype_id(2000);
    record->set_level(1);
    // The tank is built without an owner, from its record and the tables.
    const TankEntity tank(nullptr, record);
    const Ptr<TankComponentPrototype> gun =
        tables.GetTank(2000)->GetSubTank(1)->GetComponent(ComponentType::Gun);
    struct Case {
        float shells, pause, reload;
        const char* damage;
        float loading;
        const char* result;
    };
    // With loading type 1 the result is a number of whole shots: 2223 is 26 * 85.5, and 1915.2 is
    // 9 * 212.8. With type 2 it is the full magazine plus one shell for each reload time in the
    // minute: 6 + 60 / 12.5 = 10.8 shots, or 923. No reload time, or damage that is no number,
    // gives 0 instead of a division by zero.
    for (const Case& c : std::initializer_list<Case>{{6, 0.25f, 12.5f, "85.5", 1, "2223"},
                                                     {6, 0.25f, 12.5f, "85.5", 2, "923"},
                                                     {4, 0.5f, 10, "100", 1, "2000"},
                                                     {4, 0.5f, 10, "100", 2, "1000"},
                                                     {1, 0, 6.4f, "212.8", 1, "1915.2"},
                                                     {1, 0, 0, "100", 1, "0"},
                                                     {1, 0, 0, "100", 2, "0"},
                                                     {4, 0.5f, 10, "?", 1, "0"}}) {
        // This writes into the prototype held by the tables, where the tank finds its figures.
        gun->PropertyDict({{TankPropertyId::AmmoCapacity, c.shells},
                           {TankPropertyId::FireRate, c.pause},
                           {TankPropertyId::ReloadTime, c.reload},
                           {TankPropertyId::LoadingType, c.loading}});
        EXPECT_EQ(GarageFigures::DamagePerMinute(tank, c.damage), c.result) << c.reload;
    }
}

TEST(GarageFigures, ArmourIsDrawnTogetherWhenItIsAllThere) {
    // The value of a row is its own index, so the joined texts tell which rows went in.
    std::vector<UIPropertyItem> rows;
    for (const auto& [type, id] :
         {std::pair(30, 3), {31, 10}, {31, 11}, {31, 12}, {33, 10}, {33, 11}, {33, 12}, {31, 110}, {33, 110}})
        rows.push_back({.Value = std::to_string(rows.size()), .Type = type, .PropertyId = id});
    const auto merged = GarageFigures::MergeArmor(rows);
    ASSERT_EQ(merged.size(), 3u);
    // Ids 10, 12 and 11 are joined in that order, and the result stands in the row with id 110 in
    // place of its own value.
    EXPECT_EQ(merged[1].Value, "1/3/2");
    EXPECT_EQ(merged[2].Value, "4/6/5");
    EXPECT_EQ(merged[2].PropertyId, 110);
    // Without the three parts of type 31, those of type 33 are not joined either, although they
    // are complete: all six rows stay.
    rows.erase(rows.begin() + 1, rows.begin() + 4);
    EXPECT_EQ(GarageFigures::MergeArmor(rows).size(), 6u);
}

} // namespace
