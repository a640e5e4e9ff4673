/*
 * Two benchmarks read the configuration tables from a copy of the database that was first grown to
 * a set number of tanks and texts. LoadTables times the client's own load; ReadBare records the
 * statements such a load issues and times them with sqlite3 alone. Both rest on the one
 * GrownTables, which installs the folders, grows the copy and does the first load when it is first
 * asked for.
 */
#include <filesystem>
#include <fstream>
#include <unistd.h>

#include <benchmark/benchmark.h>
#include <sqlcipher/sqlite3.h>

#include "data/config/ConfigManager.h"
#include "data/config/ConfigReader.h"
#include "data/db/DB.h"
#include "data/db/SqlFile.h"
#include "engine/core/EngineLog.h"
#include "engine/core/Files.h"
#include "fixtures/Paths.h"

namespace {

constexpr int kTankCount = 200;
constexpr int kTextCount = 30'000;

// A connection without the client's layer. The caller closes it.
sqlite3* OpenBare(const std::string& path) {
    sqlite3* db = nullptr;
    sqlite3_open(path.c_str(), &db);
    // The same key opens the asset and its grown copy, since the copy was made byte by byte.
    const std::string key = DB::DbConfigs()[0].key;
    sqlite3_key(db, key.data(), static_cast<int>(key.size()));
    return db;
}

std::vector<std::string> ColumnsOf(const std::string& table) {
    sqlite3* const db = OpenBare(Engine::Files::Asset("Config/ferrow.sqlite3")); // a DB takes no pragmas
    std::vector<std::string> names;
    // The query lives just as long as the loop, so it is gone before the connection is closed.
    for (DbQuery info(db, "PRAGMA table_info(" + table + ")"); info.Read();)
        names.push_back(info.GetText("name"));
    sqlite3_close(db);
    return names;
}

// "INSERT INTO table SELECT ... FROM more JOIN table ON ...", with other expressions for some columns.
void Copy(const std::string& table, const std::string& join,
          const std::unordered_map<std::string, std::string>& changed) {
    // The INSERT names no columns, so the expressions must come in the order of the table. With
    // columns id and name, and id changed to more.id, this gives: more.id, source."name". A
    // changed name that is no column of the table is silently left out.
    std::string columns;
    for (const std::string& name : ColumnsOf(table)) {
        const auto change = changed.find(name);
        columns += (columns.empty() ? "" : ", ") +
                   (change == changed.end() ? "source.\"" + name + "\"" : change->second);
    }
    DB::Get()->Run("INSERT INTO " + table + " SELECT " + columns + " FROM more JOIN " + table +
                   " AS source ON " + join);
}

// Tanks and texts of a game that has grown for years.
void Grow() {
    DB& db = *DB::Get();
    db.Run("BEGIN");
    const int tanks = db.ReadOne("SELECT count(*) FROM tanks")->GetInt(0);
    db.Run("CREATE TEMP TABLE more (id INTEGER PRIMARY KEY, old INTEGER)");
    // SQLite gives a missing INTEGER PRIMARY KEY the largest one plus 1, so the copies become
    // 4000, 4001 and so on.
    db.Run("INSERT INTO more VALUES (3999, 0)"); // so that the ids of the others follow
    // Up to 50 rounds over the tanks, cut off at the number wanted: with 60 tanks, 140 rows. The
    // file must not hold more than kTankCount tanks, because SQLite takes a negative LIMIT as
    // none.
    db.Run("WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n LIMIT 50) "
           "INSERT INTO more (old) SELECT tanks.id FROM n, tanks LIMIT " +
           std::to_string(kTankCount - tanks));
    Copy("items", "source.id = old", {{"id", "more.id"}});
    Copy("tanks", "source.id = old", {{"id", "more.id"}});
    // The last four digits of a component's id are those of its tank: 3112001 belongs to tank
    // 2001, and its copy for tank 4000 is 3114000. That holds while tank ids stay below 10000.
    Copy("tank_components", "source.id % 10000 = old AND source.id / 10000 BETWEEN 311 AND 3530",
         {{"id", "source.id / 10000 * 10000 + more.id"}});
    // The list of ids is changed as text. For tank 2001 copied to 4000, [3112001,3122001] becomes
    // [3114000,3124000]. The comma or bracket in the pattern limits the change to the end of an
    // id.
    Copy("sub_tanks", "tank_id = old",
         {{"tank_id", "more.id"},
          {"component_ids",
           "replace(replace(component_ids, old || ',', more.id || ','), old || ']', more.id || ']')"}});
    const int texts = db.ReadOne("SELECT count(*) FROM i18n_translations WHERE language_id = 1")->GetInt(0);
    // Copy i of a text gets a key and an id of its own: "L1" with id 5 becomes "L1.2" with id
    // 2000005 in round 2. Ids stay unique as long as the old ones are below a million.
    db.Run("WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n LIMIT 50) "
           "INSERT INTO i18n_translations (id, language_id, sentence, translation) "
           "SELECT 1000000 * i + id, 1, sentence || '.' || i, translation FROM n, i18n_translations "
           "WHERE language_id = 1 LIMIT " +
           std::to_string(kTextCount - texts));
    // Until this commit, other connections such as the one in ReadBare see the tables as they
    // were.
    db.Run("COMMIT");
}

// Everything that a start reads, with the texts of the first screen.
void Load() {
    ConfigManager::Init();
    benchmark::DoNotOptimize(ConfigManager::Instance()->GetLocalization("L1"));
}

double ResidentMegabytes() {
    std::ifstream file("/proc/self/statm");
    double size = 0, resident = 0;
    // The kernel counts in pages: 25600 resident pages of 4096 bytes make 104.9 MB. If the file
    // can't be read, the result is 0.
    file >> size >> resident;
    return resident * static_cast<double>(sysconf(_SC_PAGESIZE)) / 1e6;
}

// A folder with the grown tables, for the time of the program.
class GrownTables {
public:
    GrownTables() {
        // Relative to the working directory, so the program has to be started where assets lies;
        // otherwise the copy below throws.
        const std::filesystem::path assets = std::filesystem::current_path() / "assets";
        Engine::EngineLog::SetEnabled(false);

        Engine::Folders::Install({assets, folder / "data", folder / "scratch"});
        std::filesystem::create_directories(DB::RESOURCE_FILE_PATH());
        std::filesystem::copy(assets / "Config/ferrow.sqlite3", DB::FERROW_SQLITE3_PATH());
        Grow();
        // Taken after Grow, so that the memory used for growing isn't counted as that of the
        // tables.
        const double before = ResidentMegabytes();
        Load();
        megabytes = ResidentMegabytes() - before;
    }
    ~GrownTables() {
        ConfigManager::Release();
        DB::ReleaseAllDb();
    }

    double megabytes = 0; // that the first load took

private:
    TemporaryFolder folder;
};

const GrownTables& Grown() {
    static const GrownTables tables;
    return tables;
}

void LoadTables(benchmark::State& state) {
    const GrownTables& tables = Grown();
    for (auto _ : state) {
        // Without the release, Load would not start from nothing. Its time is part of the result.
        ConfigManager::Release();
        Load();
    }
    state.counters["MB"] = tables.megabytes;
    state.counters["tanks"] = static_cast<double>(ConfigManager::Instance()->ItemConfigMgr->Tanks.size());
    state.counters["texts"] = static_cast<double>(ConfigManager::Instance()->I18NTranslations->size());
}
BENCHMARK(LoadTables)->Unit(benchmark::kMillisecond);

// The least that any reader has to do: the same statements, row by row and column by column.
void ReadBare(benchmark::State& state) {
    Grown();
    const Corvane::Tidewire::Common::SqlFile file("config-sql.xml");
    std::vector<std::string> statements;
    // Notes the text of each statement and still runs it, since the load needs the rows to go on.
    ConfigReader::Install([&](std::string_view sql, const DbParams& params) {
        statements.push_back(file[sql]);
        return DB::Get()->Read(file[sql], params);
    });
    // What is already loaded has to go first, so that the load issues its statements again.
    ConfigManager::Release();
    Load();
    // The recorder refers to local variables, so it must not stay installed after this function.
    ConfigReader::Install(nullptr);

    sqlite3* const db = OpenBare(DB::FERROW_SQLITE3_PATH());
    std::int64_t rows = 0;
    for (auto _ : state) {
        // Starts anew in each round, so the counter gives the rows of one pass.
        rows = 0;
        for (const std::string& sql : statements) {
            sqlite3_stmt* statement = nullptr;
            sqlite3_prepare_v2(db, sql.c_str(), -1, &statement, nullptr);
            // Just the first parameter is bound; SQLite reads any others as NULL. Language 1 is
            // the one whose texts Grow multiplied.
            if (sqlite3_bind_parameter_count(statement) > 0)
                sqlite3_bind_int(statement, 1, 1); // the language
            while (sqlite3_step(statement) == SQLITE_ROW) {
                ++rows;
                for (int i = 0; i < sqlite3_data_count(statement); ++i) {
                    if (sqlite3_column_type(statement, i) == SQLITE_INTEGER)
                        benchmark::DoNotOptimize(sqlite3_column_int64(statement, i));
                    else
                        benchmark::DoNotOptimize(sqlite3_column_text(statement, i));
                }
            }
            sqlite3_finalize(statement);
        }
    }
    sqlite3_close(db);
    state.counters["rows"] = static_cast<double>(rows);
}
BENCHMARK(ReadBare)->Unit(benchmark::kMillisecond);

} // namespace
