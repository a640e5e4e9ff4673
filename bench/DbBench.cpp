/*
 * Two benchmarks read the same encrypted table into the same Item structs, one through DB, SqlFile
 * and DbQuery, the other with sqlite3 calls alone, so that the gap between them is the cost of the
 * layer. Shared() builds the table on first use, before the timed loop of whichever benchmark asks
 * first. The bare one opens a second connection to the file while the DB stays open, so it depends
 * on the rows having been committed.
 */
#include <benchmark/benchmark.h>
#include <filesystem>
#include <stdexcept>

#include <sqlcipher/sqlite3.h>

#include "data/db/DB.h"
#include "data/db/SqlFile.h"
#include "engine/core/EngineLog.h"
#include "engine/core/Files.h"
#include "fixtures/Paths.h"

// Rows a second out of an encrypted table of 20000 rows and 8 columns, through a named query and on the bare
// library.
namespace {

constexpr int kRowCount = 20'000;
constexpr const char* kPath = "bench.sqlite3";
constexpr const char* kKey = "a key";

class Table {
public:
    Table() {
        Engine::EngineLog::SetEnabled(false);
        std::filesystem::create_directories(folder / "Config");
        // SqlFile is given a bare file name below, so the folders have to be installed before it
        // is made.
        Engine::Folders::Install({folder.Path(), folder.Path(), folder.Path()});
        Engine::Files::Write(folder / "Config/bench-sql.xml",
                             "<sqls><sql name='SelectItems'>SELECT * FROM items ORDER BY rowid</sql></sqls>");
        db = MakePtr<DB>(DB::DbConfig{"bench", (folder / kPath).string(), kKey, true});
        db->Run("CREATE TABLE items (id INTEGER, name TEXT, family INTEGER, quality INTEGER, weight REAL, "
                "icon TEXT, price INTEGER, note TEXT)");
        // One transaction for the inserts; without it SQLite would commit after each of the 20000
        // rows.
        db->Run("BEGIN");
        // Row 307, for example, gets family 7, quality 2, weight 153.5, the icon "icons/item_7"
        // and price 3070. The note is NULL, and neither benchmark reads it.
        for (int i = 0; i < kRowCount; ++i)
            db->Run("INSERT INTO items VALUES (?, ?, ?, ?, ?, ?, ?, ?)",
                    std::vector<Value>{i, "item " + std::to_string(i), i % 20, i % 5, i * 0.5,
                                       "icons/item_" + std::to_string(i % 300), i * 10, nullptr});
        db->Run("COMMIT");
        statements = std::make_unique<SqlFile>("bench-sql.xml");
    }

    // Members are destroyed in reverse order, so the statements and the DB go before the folder
    // that holds their files.
    const TemporaryFolder folder;
    Ptr<DB> db;
    std::unique_ptr<SqlFile> statements;
};

Table& Shared() {
    // A benchmark function may be called several times while the library looks for an iteration
    // count; the static keeps the table from being built again.
    static Table table;
    return table;
}

struct Item {
    std::int64_t id, family, quality, price;
    float weight;
    std::string name, icon;
};

void NamedQuery(benchmark::State& state) {
    Table& table = Shared();
    for (auto _ : state) {
        std::vector<Item> items;
        // Looking up the statement by name is inside the loop, so its cost counts too.
        DbQuery rows = table.db->Read((*table.statements)["SelectItems"]);
        while (rows.Read()) {
            Item& item = items.emplace_back();
            item.id = std::get<std::int64_t>(rows.Cell("id"));
            item.name = std::get<std::string_view>(rows.Cell("name"));
            item.family = std::get<std::int64_t>(rows.Cell("family"));
            item.quality = std::get<std::int64_t>(rows.Cell("quality"));
            item.weight = std::get<float>(rows.Cell("weight"));
            item.icon = std::get<std::string_view>(rows.Cell("icon"));
            item.price = std::get<std::int64_t>(rows.Cell("price"));
        }
        // A read that stopped early would otherwise pass for a fast one.
        if (items.size() != kRowCount) throw std::runtime_error("rows are missing");
        benchmark::DoNotOptimize(items.data());
    }
    state.SetItemsProcessed(state.iterations() * kRowCount);
}
BENCHMARK(NamedQuery)->Unit(benchmark::kMillisecond);

void BareLibrary(benchmark::State& state) {
    Table& table = Shared();
    sqlite3* connection = nullptr;
    sqlite3_open((table.folder / kPath).c_str(), &connection);
    // The key has to be set before the first access to the file. Its length is passed without the
    // terminator, here 5 bytes.
    sqlite3_key(connection, kKey, static_cast<int>(std::string_view(kKey).size()));
    // SQLCipher puts the derivation off until a page is needed; this query keeps that slow step
    // out of the timed loop.
    sqlite3_exec(connection, "SELECT 1 FROM items", nullptr, nullptr, nullptr); // derives the key
    const auto text = [](sqlite3_stmt* row, int column) {
        return std::string(reinterpret_cast<const char*>(sqlite3_column_text(row, column)),
                           static_cast<std::size_t>(sqlite3_column_bytes(row, column)));
    };
    for (auto _ : state) {
        std::vector<Item> items;
        sqlite3_stmt* row = nullptr;
        sqlite3_prepare_v2(connection, "SELECT * FROM items ORDER BY rowid", -1, &row, nullptr);
        while (sqlite3_step(row) == SQLITE_ROW) {
            Item& item = items.emplace_back();
            // Columns go by position, in the order of CREATE TABLE.
            item.id = sqlite3_column_int64(row, 0);
            item.name = text(row, 1);
            item.family = sqlite3_column_int64(row, 2);
            item.quality = sqlite3_column_int64(row, 3);
            item.weight = static_cast<float>(sqlite3_column_double(row, 4));
            item.icon = text(row, 5);
            item.price = sqlite3_column_int64(row, 6);
        }
        // sqlite3_close refuses a connection that still has unfinalized statements.
        sqlite3_finalize(row);
        if (items.size() != kRowCount) throw std::runtime_error("rows are missing");
        benchmark::DoNotOptimize(items.data());
    }
    state.SetItemsProcessed(state.iterations() * kRowCount);
    sqlite3_close(connection);
}
BENCHMARK(BareLibrary)->Unit(benchmark::kMillisecond);

} // namespace
