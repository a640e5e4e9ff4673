#include <algorithm>
#include <cstring>
#include <regex>

#include "Settings.h"
#include "data/db/DB.h"
#include "data/db/SqlFile.h"
#include "engine/core/Files.h"
#include "fixtures/Paths.h"
#include "tables/Builder.h"

namespace {

std::string ReadFile(const std::filesystem::path& path) { return Engine::Files::Read(path).value_or(""); }

struct Slip {
    const char* file;
    const char* right;
    const char* wrong;
    const char* complaint; // follows "file:line: ", unless it names a row that a rule made
};

} // namespace

// One slip of every kind that somebody who edits the tables can make.
TEST(Tables, NameTheRowOfEverySlip) {
    const Slip slips[] = {
        {"shops.txt", "| Shop_Chest       |", "| Shop_Cheats |", "i18n_name Shop_Cheats is not in texts"},
        {"fixed_chests.txt", "[502000, 10]", "[502999, 10]", "items 502999 is not in items"},
        {"seasons.txt", "1797811200000", "soon", "begin_at 'soon' is no whole number"},
        {"battles.txt", "101 | 1 | 1 |", "101 | 9 | 1 |", "battle_mode_id 9 is not in battle_modes"},
        {"designs/skill_effects.txt", "[3, 1, 1016, @, 0, 60]", "[3, 1, 1019, @, 0, 60]",
         "effects (10201): buff 1019 is not in buffs"},
        {"designs/texts.txt", "| Tanks {0}/{1}", "| Tanks {0}", "placeholder {1} is missing in a language"},
        {"designs/texts.txt", "| Battle | 战斗", "| Battle", "column zh needs a value"},
        {"military_ranks.txt", "| 300           |", "| 30 |", "needs more cups than the rank before"},
        {"designs/fleet.txt", "2000 | Mallet   | 20", "2000 | Mallet   | 16",
         "kind 16 is not in item_sub_families"},
    };
    const TemporaryFolder folder;
    std::filesystem::copy(ProjectDir() / "tables", folder.Path(), std::filesystem::copy_options::recursive);
    std::vector<std::string> expected;
    for (const Slip& slip : slips) {
        const std::filesystem::path path = folder / slip.file;
        std::string text = ReadFile(path);
        const std::size_t at = text.find(slip.right);
        ASSERT_NE(at, std::string::npos) << slip.right;
        const auto line = 1 + std::count(text.begin(), text.begin() + static_cast<std::ptrdiff_t>(at), '\n');
        const std::string place = path.filename().string() + ":" + std::to_string(line) + ": ";
        expected.push_back((strchr(slip.complaint, ':') ? "" : place) + slip.complaint);
        Engine::Files::Write(path, text.replace(at, strlen(slip.right), slip.wrong));
    }
    Tables::Problems problems;
    Tables::Builder(problems).AddFolder(folder.Path());
    for (const std::string& complaint : expected)
        EXPECT_TRUE(std::ranges::count(problems, complaint)) << complaint;
}

// Keys like "L229-Exit" stand in sources and layouts; a key without a text would show as itself.
TEST(Tables, HaveATextForEveryKeyInSourcesAndLayouts) {
    Tables::Problems problems;
    Tables::Builder builder(problems);
    builder.AddFolder(ProjectDir() / "tables");
    EXPECT_THAT(problems, testing::IsEmpty());
    const std::set<std::string>& texts = builder.Keys("texts");
    const std::regex key("\"(L[0-9]+(-[A-Za-z0-9_]+)?)\"");
    for (const char* folder : {"src", "assets"})
        for (const auto& file : std::filesystem::recursive_directory_iterator(ProjectDir() / folder)) {
            if (const auto type = file.path().extension(); type != ".cpp" && type != ".h" && type != ".xml")
                continue;
            const std::string source = ReadFile(file.path());
            for (std::sregex_iterator found(source.begin(), source.end(), key), end; found != end; ++found)
                EXPECT_TRUE(texts.contains((*found)[1])) << file.path() << " uses " << (*found)[1];
        }
}

TEST(Tables, AnswerEveryNamedQuery) {
    const TemporaryFolder folder;
    Engine::Folders::Install({ProjectDir() / "assets", folder / "data", folder / "scratch"});
    DB game({"ferrow", ProjectDir() / "assets/Config/ferrow.sqlite3", Settings::TableDatabaseKey});
    const Corvane::Tidewire::Common::SqlFile queries("config-sql.xml");
    EXPECT_EQ(queries.Sqls().size(), 65u);
    for (const auto& [name, sql] : queries.Sqls())
        EXPECT_EQ(game.ReadOne(sql, {{"language_id", 2}}).has_value(), name != "SelectEquipments") << name;
}
