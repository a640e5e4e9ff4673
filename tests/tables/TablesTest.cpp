/*
 * Builds the text tables of the project and checks what comes out: the complaints about bad rows,
 * the texts that sources and layouts ask for, and the data that queries and the game read. Tests
 * of bad rows edit a copy in a temporary folder, run the builder over it and compare its problems
 * with the expected ones, so the project's own tables stay as they are. The other tests take the
 * real tables, which must build without a problem. A change to those tables can therefore break
 * tests that look for a certain row or count.
 */
#include <algorithm>
#include <cstring>
#include <regex>
#include <set>
#include <sstream>

#include "data/config/ActivityConfig.h"
#include "data/config/ConfigReader.h"
#include "data/db/DB.h"
#include "data/db/SqlFile.h"
#include "engine/core/EngineLog.h"
#include "engine/core/Files.h"
#include "fixtures/GameTables.h"
#include "tables/Builder.h"
#include "ui/framework/MenuType.h"

namespace {

// A file that can't be read gives an empty text, so a wrong path in a slip shows up where its row
// isn't found.
std::string ReadFile(const std::filesystem::path& path) { return Engine::Files::Read(path).value_or(""); }

// One edit and the complaint it must cause. The first place in the file that holds "right" gets
// "wrong" instead, so "right" must be long enough to hit the intended row first.
struct Slip {
    const char* file;
    const char* right;
    const char* wrong;
    const char* complaint; // follows "file:line: ", unless it names a row that a rule made
};

} // namespace

// One slip of every kind that somebody who edits the tables can make.
TEST(Tables, NameTheRowOfEverySlip) {
    // All of these go into one copy, one after the other, and some files are edited several times.
    // So no "wrong" may contain a line break, or the lines noted for other slips in that file
    // would shift, and no slip may destroy the text that a later one looks for.
    const Slip slips[] = {
        {"shops.txt", "| Shop_Chest       |", "| Shop_Cheats |", "i18n_name Shop_Cheats is not in texts"},
        {"fixed_chests.txt", "[502000, 10]", "[502999, 10]", "items 502999 is not in items"},
        {"popups.txt", "2                 | 1", "2 | soon", "priority 'soon' is no whole number"},
        {"seasons.txt", "Spring | 1802649600000", "Spring | 1802736000000",
         "does not follow the season before it as the second follows the first"},
        {"battles.txt", "101 | 1 | 1 |", "101 | 9 | 1 |", "battle_mode_id 9 is not in battle_modes"},
        {"designs/skill_effects.txt", "[3, 1, 1016, @, 0, 60]", "[3, 1, 1019, @, 0, 60]",
         "effects (10201): buff 1019 is not in buffs"},
        {"buffs.txt", "| debuff | 5", "| debuff | 0", "changes the damage of a hit, so effect_pos must be 5"},
        {"designs/skill_effects.txt", "[3, 9, 26, @, 0,", "[3, 9, 26, -2, 0,",
         "effects (11701): buff 26 would keep all others from acting on hits, for good"},
        {"designs/texts/friends.txt", "| Tanks {0}/{1}", "| Tanks {0}",
         "placeholder {1} is missing in a language"},
        {"designs/texts/common.txt", "| Battle | 战斗", "| Battle", "column zh needs a value"},
        {"i18n_languages.txt", "2  | 2     | zh_CN", "3  | 2     | zh_CN",
         "rules/texts.sql has no texts in zh_CN"},
        {"battles.txt", "203 | 2 | 2 |", "209 | 2 | 2 |",
         "stands in no slot of battle_mode_slots.txt, so nobody can choose it"},
        {"military_ranks.txt", "| 300           |", "| 30 |", "needs more cups than the rank before"},
        {"common_string_options.txt", "\"OverseaApp\", \"Off\"", "\"OverseaApp\", \"Of\"",
         "switch 1 needs a name and On, Off or Lock"},
        {"common_string_options.txt", "{\"cd\": \"30m\"", "{cd: \"30m\"", "is no JSON"},
        {"goods.txt", "| [[5, 100]]", "| []", "has nothing inside"},
        {"goods.txt", "[[1, 480]] | Good_Sixth", "[[1, 600]] | Good_Sixth",
         "costs something else than its ribbon says"},
        {"goods.txt", "| [[1, 40]]", "| [[1, 50]]", "sells 50 under the name 40 credits"},
        {"fixed_chests.txt", "[3, 3000]", "[3, 4000]",
         "holds 4000 of the item 3, which its text does not say"},
        {"vantaro_chest_banks.txt", "10            | 60", "10            | 70",
         "comes at the latest with chest 70, which the text does not say"},
        {"designs/skill_effects.txt", "5, 1, 0, @]            | Figure_Healing | 0.01 | 0.0025",
         "5, 1, 0, 0.01]         | | 0 | 0", "skill 7210101 shows no number that changes with its level"},
        {"designs/roster.txt", "| 4  | 0.01  | 0.004", "| 4  | 0.01  | 0", "gets no better with its levels"},
        {"designs/roster.txt", "Hugo    | 4 | 2 | Chest ", "Hugo    | 4 | 2 | Season",
         "items (71401): Hugo is nowhere to be had"},
        {"designs/fleet.txt", "2000 | Mallet   | 20", "2000 | Mallet   | 16",
         "kind 16 is not in item_sub_families"},
        {"designs/balance.txt", "| level                                 | 0      | 1 ", "| level | 0 | ",
         "Mallet: column number needs a value"},
        {"designs/skill_effects.txt", "[3, 1, 1003,", "[3, 8, 1003,",
         "reaches nobody: only the skills 200302 and 230302 pick enemies for the target 8"},
        {"designs/skill_effects.txt", "[3, 1, 1502,", "[3, 4, 1502,",
         "reaches nobody: buffs know no target 4"},
        {"designs/skill_effects.txt", "[101, #2101021]", "[27, #2101021]", "there is no kind of effect 27"},
        {"designs/skill_weapons.txt", "| 220   | 7 ", "| 220   | 0 ",
         "Squash takes the place of the main gun, so it needs a reload"},
    };
    const TemporaryFolder folder;
    std::filesystem::copy(ProjectDir() / "tables", folder.Path(), std::filesystem::copy_options::recursive);
    std::vector<std::string> expected;
    for (const Slip& slip : slips) {
        const std::filesystem::path path = folder / slip.file;
        std::string text = ReadFile(path);
        const std::size_t at = text.find(slip.right);
        // Fails as soon as somebody rewords a row of the real tables that a slip relies on. The
        // slip then needs the new wording.
        ASSERT_NE(at, std::string::npos) << slip.right;
        const auto line = 1 + std::count(text.begin(), text.begin() + static_cast<std::ptrdiff_t>(at), '\n');
        const std::string_view file = slip.file;
        // Complaints leave out the first folder only: "designs/texts/friends.txt" becomes
        // "texts/friends.txt". Without a slash find() gives npos, and npos + 1 is 0, so
        // "shops.txt" stays whole.
        const std::string place =
            std::string(file.substr(file.find('/') + 1)) + ":" + std::to_string(line) + ": ";
        // A complaint with "): " in it, such as "effects (10201): buff 1019 is not in buffs",
        // names its row by id and gets no file and line in front.
        expected.push_back((strstr(slip.complaint, "): ") ? "" : place) + slip.complaint);
        Engine::Files::Write(path, text.replace(at, strlen(slip.right), slip.wrong));
    }
    // A single build has to report everything, so the builder must not stop at the first bad row.
    Tables::Problems problems;
    Tables::Builder(problems).AddFolder(folder.Path());
    // Slips may cause further problems besides their own, so this only asks that each expected one
    // is there. The text must match as a whole, from the place to the last word.
    for (const std::string& complaint : expected)
        EXPECT_TRUE(std::ranges::count(problems, complaint)) << complaint;
}

// The complaint names the one cause, and not what follows from it at thirty levels.
TEST(Tables, SayWhatANewRowMisses) {
    // "rows" is added at the end of the file. Each block brings its own header line, so it may
    // name fewer columns than the table above it, or new ones such as the tank Nobody in
    // balance.txt.
    const struct {
        const char *file, *rows;
        // Written without line numbers, since the new rows stand at the end and their lines move
        // whenever the real table grows.
        std::vector<std::string> problems;
    } cases[] = {
        {"designs/fleet.txt",
         R"(
id   | keyname | kind | order | owned | like
-----|---------|------|-------|-------|-----
2099 | Nobody  | 20   | 99    | 1     |
2999 | Shed    | 29   | 107   | 0     | Barn
)",
         {"fleet.txt: Nobody has no numbers in balance.txt",
          "fleet.txt: Shed is like Barn, which has no numbers in balance.txt",
          "fleet.txt: Nobody needs the text Tank_Nobody", "fleet.txt: Nobody needs the text Tank_Nobody_Text",
          "fleet.txt: Shed needs the text Tank_Shed", "fleet.txt: Shed needs the text Tank_Shed_Text"}},
        {"designs/fleet.txt",
         R"(
id   | keyname | kind | order | owned
-----|---------|------|-------|------
2098 | Twin    | 20   | 8     | 1
)",
         {"fleet.txt: Twin has the order of Lantern"}},
        {"designs/balance.txt",
         R"(
part | property | what      | Nobody
-----|----------|-----------|-------
30   | 2        | weight, t | 40
30   | 3        | health    | 900
)",
         {"balance.txt: Nobody: fleet.txt has no such tank that players can own"}},
        {"designs/skill_designs.txt",
         R"(
id     | owner | icon
-------|-------|-----
200199 | 2001  | ram
)",
         {"skill_designs.txt: skill 200199 has no effects in skill_effects.txt",
          "skill_designs.txt: skill 200199 needs the text Skill_200199",
          "skill_designs.txt: skill 200199 needs the text Skill_Des_200199"}},
        {"designs/event_tasks.txt",
         R"(
id  | event | text   | trigger | target | rewards
----|-------|--------|---------|--------|--------
499 | 4     | Task_X | 1       | 5      | [[3, 10]]
)",
         {"event_tasks.txt: needs the text Task_X"}},
    };
    // Takes the line number out of a problem: "fleet.txt:57: Nobody has no numbers" becomes
    // "fleet.txt: Nobody has no numbers". Only the first match goes, so numbers further on in the
    // text are still compared.
    const std::regex line(":[0-9]+:");
    for (const auto& [file, rows, expected] : cases) {
        // Every case starts from a fresh copy, so the rows of one can't cause problems in the
        // next.
        const TemporaryFolder folder;
        std::filesystem::copy(ProjectDir() / "tables", folder.Path(),
                              std::filesystem::copy_options::recursive);
        Engine::Files::Write(folder / file, ReadFile(folder / file) + rows);
        Tables::Problems problems;
        Tables::Builder(problems).AddFolder(folder.Path());
        for (std::string& problem : problems)
            problem = std::regex_replace(problem, line, ":", std::regex_constants::format_first_only);
        // The list must match completely, in any order: one problem too many, or the same one
        // twice, fails as well.
        EXPECT_THAT(problems, testing::UnorderedElementsAreArray(expected));
    }
}

// Players read the first screen in their language before the tables are there.
TEST(Tables, HaveTheFirstScreenInEveryLanguage) {
    GameTables tables;
    // Collects what stands before the first "=" of each line, so "a=b=c" gives the key "a". Lines
    // that start with "#" or have no "=" are skipped. A missing file gives no keys at all.
    const auto keysOf = [](const std::string& language) {
        std::istringstream lines(ReadFile(ProjectDir() / "assets/Texts" / language / "startup.txt"));
        std::set<std::string> keys;
        for (std::string line; std::getline(lines, line);)
            if (!line.starts_with('#') && line.find('=') != std::string::npos)
                keys.insert(line.substr(0, line.find('=')));
        return keys;
    };
    const std::set<std::string> keys = keysOf("en_US");
    // With no English keys, languages whose files are missing would pass as equal.
    EXPECT_FALSE(keys.empty());
    // The languages come from the tables, so a language added there needs its startup.txt with
    // exactly the English keys, no fewer and no more.
    for (const auto& [name, language] : *tables.Load().I18NLanguages)
        EXPECT_EQ(keysOf(name), keys) << "assets/Texts/" << name << "/startup.txt";
}

// Keys like "L229-Exit" stand in sources and layouts; a key without a text would show as itself.
TEST(Tables, HaveATextForEveryKeyInSourcesAndLayouts) {
    Tables::Problems problems;
    Tables::Builder builder(problems);
    builder.AddFolder(ProjectDir() / "tables");
    // The unchanged tables must build without any problem. The tests with slips and new rows rely
    // on this too, for otherwise old problems would mix with the ones they cause.
    EXPECT_THAT(problems, testing::IsEmpty());
    const std::set<std::string>& texts = builder.Keys("texts");
    // Finds an L with digits and an optional ending, in double quotes: "L229-Exit" and "L229" both
    // match. The first group leaves out the quotes, so it can be looked up as it is.
    const std::regex key("\"(L[0-9]+(-[A-Za-z0-9_]+)?)\"");
    for (const char* folder : {"src", "assets"})
        for (const auto& file : std::filesystem::recursive_directory_iterator(ProjectDir() / folder)) {
            if (const auto type = file.path().extension(); type != ".cpp" && type != ".h" && type != ".xml")
                continue;
            // Needs a name of its own, because the regex iterator points into this string for the
            // whole loop.
            const std::string source = ReadFile(file.path());
            for (std::sregex_iterator found(source.begin(), source.end(), key), end; found != end; ++found)
                EXPECT_TRUE(texts.contains((*found)[1])) << file.path() << " uses " << (*found)[1];
        }
    // These keys are put together from the menu's name at run time, so the search through the
    // sources can't find them.
    for (const MenuType* menu : MenuType::AllMenus())
        EXPECT_TRUE(texts.contains("LocalizedString" + menu->ToString()))
            << menu->ToString() << " has no title";
}

TEST(Tables, AnswerEveryNamedQuery) {
    const GameTables tables;
    const SqlFile queries("config-sql.xml");
    // The fixed number notices a query that gets lost or added. Whoever adds one has to raise it.
    EXPECT_EQ(queries.Sqls().size(), 65u);
    // These must find no row. The comparison below works both ways, so once one of them does find
    // a row, the test fails until its name is taken out here.
    const std::set<std::string> unused{"SelectEquipments", "SelectRankRewardPrototypes",
                                       "SelectSeasonSummarizePrototypes"};
    for (const auto& [name, sql] : queries.Sqls())
        EXPECT_EQ(DB::Get()->ReadOne(sql, {{"language_id", 2}}).has_value(), !unused.contains(name)) << name;
}

// The game reads most tables at its start and the others when a screen opens: a row that it can't read would
// stop a player there.
TEST(Tables, AreReadByTheGameWithoutAComplaint) {
    GameTables tables;
    // Stands before Load(), so that complaints made while the tables are read are caught too.
    const Engine::LogCapture log;
    const ConfigManager& game = tables.Load();

    // The results are dropped: the calls are there for the errors and warnings they may log, which
    // the end of the test looks for.
    for (const Ptr<BattlePrototype>& battle : game.BattleConfigMgr->Battles)
        game.GetBattle(battle->Id);
    // A "{" left in a description is a placeholder that got no value at that level.
    for (const auto& [id, skill] : *game.BattleConfigMgr->SkillDict)
        for (const Ptr<SkillEffect>& effect : skill->LevelEffects)
            EXPECT_EQ(game.GetSkillLevelDesc(*skill, effect->Level).find('{'), std::string::npos) << id;
    // An empty table would be read without any complaint, so each of these must have at least one
    // row.
    for (const std::size_t rows : {
             game.BattleConfigMgr->EffectDict->size(),
             game.BattleConfigMgr->BuffDict->size(),
             game.RobotConfig->Robots.size(),
             game.TankTree->size(),
             game.ChestTanks->size(),
             game.ChestCrews->size(),
             game.NewbieSteps->size(),
             game.TankPackageByType->size(),
             game.SeasonConfigMgr->SeasonBattlePass->size(),
             game.SeasonConfigMgr->SeasonTaskRewards->size(),
             game.ItemConfigMgr->UnlockItemPrompts->size(),
             game.ItemConfigMgr->MaterialBySkillId->size(),
             game.TaskConfigMgr->SeasonTaskById.size(),
             game.PopupConfigMgr->Popups.size(),
             game.LocalPushConfigMgr->PushList.size(),
             game.RandomNameConfigMgr->RandomNames->SurName.size(),
             ConfigReader::LoadActivityConfig()->Activitys.size(),
             game.I18NTranslations->size(),
         })
        EXPECT_GT(rows, 0u);
    EXPECT_THAT(log.Lines(Engine::LogChannel::Error), testing::IsEmpty());
    EXPECT_THAT(log.Lines(Engine::LogChannel::Warning), testing::IsEmpty());
}

// Chat lines of one friend or channel, for this player only, newest first for friends.
TEST(Tables, KeepChatLinesApart) {
    const GameTables tables;
    DB& device = *DB::Get("PlayerDataDB");
    const auto& statements = Sql::Client();
    EXPECT_EQ(statements.Sqls().size(), 9u);
    // Gives the messages in the order in which the statement returns its rows, so the checks below
    // cover the sorting as well as the choice of rows.
    const auto texts = [&](const char* statement, const DbParams& params) {
        std::vector<std::string> found;
        DbQuery rows = device.Read(statements[statement], params);
        while (rows.Read())
            found.push_back(rows.GetText("message"));
        return found;
    };
    for (int start = 0; start < 2; ++start) { // as at every start of the program
        device.Run(statements["CreateTableFriendMessages"]);
        device.Run(statements["CreateTableChatMessages"]);
    }
    // The times are out of order on purpose, so that rows returned as they were written can't pass
    // for sorted ones. The last two lines belong to another player and to another friend, and must
    // not turn up for player 1 and friend 7.
    const struct {
        int player, other, at;
        const char* message;
    } lines[] = {{1, 7, 10, "old"},
                 {1, 7, 30, "new"},
                 {1, 7, 20, "middle"},
                 {2, 7, 40, "other player"},
                 {1, 8, 50, "other friend"}};
    // Each line goes into both tables, with "other" as the friend in one and as the channel in the
    // other.
    for (const auto& line : lines) {
        device.Run(statements["InsertFriendMessage"], {{"player_id", line.player},
                                                       {"friend_id", line.other},
                                                       {"create_at", line.at},
                                                       {"message", line.message}});
        device.Run(statements["InsertChatMessage"], {{"user_id", line.player},
                                                     {"channel_key", line.other},
                                                     {"create_at", line.at},
                                                     {"message", line.message}});
    }
    const DbParams friendOf = {{"player_id", 1}, {"friend_id", 7}};
    const DbParams channel = {{"user_id", 1}, {"channel_key", 7}};
    // The second page, so to speak: newest first the lines are new (30), middle (20) and old (10).
    // Starting at position 1 skips "new" and leaves "middle" and "old", fewer than the five asked
    // for.
    const DbParams page = {{"player_id", 1}, {"friend_id", 7}, {"startPos", 1}, {"count", 5}};
    EXPECT_THAT(texts("SelectFriendMessages", page), testing::ElementsAre("middle", "old"));
    // Channels run the other way, oldest first: 10, 20, 30.
    EXPECT_THAT(texts("SelectChatMessages", channel), testing::ElementsAre("old", "middle", "new"));
    device.Run(statements["DeleteFriendMessage"], friendOf);
    device.Run(statements["DeleteChatMessage"], channel);
    EXPECT_EQ(device.ReadOne(statements["FriendMessagesCount"], friendOf)->GetInt(0), 0);
    EXPECT_THAT(texts("SelectChatMessages", channel), testing::IsEmpty());
    // Deleting the lines of friend 7 must leave the one of friend 8 alone.
    EXPECT_EQ(
        device.ReadOne(statements["FriendMessagesCount"], {{"player_id", 1}, {"friend_id", 8}})->GetInt(0),
        1);
}

// As when somebody plays and tests in the same checkout.
TEST(Tables, AreMadeByTwoBuildsAtOnce) {
    const TemporaryFolder folder;
    // TABLE_KEY is set for this one command only. The quotes keep paths with spaces in one piece.
    const std::string make =
        Engine::Format("TABLE_KEY=key '{0}' '{1}' '{2}'", (BuildDir() / "make_tables").string(),
                       (ProjectDir() / "tables").string(), (folder / "made.sqlite3").string());
    // Both builds write the same file. The first runs in the background, the second in front, and
    // "wait $!" then hands on the exit code of the first. So the result is 0 only if both succeed.
    EXPECT_EQ(std::system((make + " & " + make + " && wait $!").c_str()), 0);
}
