/*
 * Loads text sheets into an SQLite database in memory, lets SQL files derive and judge rows there,
 * and copies the result into an encrypted file. AddFolder drives the first part, and Write comes
 * after it. Rows keep their position in the sheet as rowid, and this number lets a complaint from
 * SQL find its line again. Faults in the data go to the shared list of problems. SQLite errors
 * travel as exceptions, which AddSheet and RunEach turn into problems, while those from
 * CheckValues and Write reach the caller.
 */
#include "Builder.h"

#include <sqlcipher/sqlite3.h>

#include <algorithm>
#include <fstream>
#include <functional>
#include <nlohmann/json.hpp>
#include <sstream>
#include <stdexcept>

namespace Tables {

using Json = nlohmann::json;

namespace {

// Statements must be finalized before sqlite3_close, which refuses to close while one is left.
struct StatementCloser {
    void operator()(sqlite3_stmt* statement) const { sqlite3_finalize(statement); }
};
using Statement = std::unique_ptr<sqlite3_stmt, StatementCloser>;

std::string ColumnText(sqlite3_stmt* row, int index) {
    const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(row, index));
    return text ? text : "";
}

// True while there is a row.
bool Step(sqlite3_stmt* statement) {
    const int result = sqlite3_step(statement);
    if (result != SQLITE_ROW && result != SQLITE_DONE)
        throw std::runtime_error(sqlite3_errmsg(sqlite3_db_handle(statement)));
    return result == SQLITE_ROW;
}

// pick(json, pointer): a number or text inside a JSON text, or null. For rules and checks.
void Pick(sqlite3_context* context, int, sqlite3_value** arguments) {
    const auto text = [&](int i) { return reinterpret_cast<const char*>(sqlite3_value_text(arguments[i])); };
    const Json json = text(0) ? Json::parse(text(0), nullptr, false) : Json();
    const Json::json_pointer pointer(text(1) ? text(1) : "");
    if (json.is_discarded() || !json.contains(pointer)) return sqlite3_result_null(context);
    const Json& found = json[pointer];
    if (found.is_number_integer()) return sqlite3_result_int64(context, found.get<sqlite3_int64>());
    if (found.is_number()) return sqlite3_result_double(context, found.get<double>());
    const std::string value = found.is_string() ? found.get<std::string>() : found.dump();
    // SQLITE_TRANSIENT makes SQLite copy the text, since value is gone on return.
    sqlite3_result_text(context, value.data(), int(value.size()), SQLITE_TRANSIENT);
}

const char* StorageType(Kind kind) {
    return kind == Kind::Int ? "INTEGER" : kind == Kind::Real ? "REAL" : "TEXT";
}

// A literal, so that the number in a default keeps its type.
std::string Literal(const Column& column) {
    if (column.kind == Kind::Int || column.kind == Kind::Real) return *column.fallback;
    std::string quoted = "'";
    for (char letter : *column.fallback)
        quoted += letter == '\'' ? "''" : std::string(1, letter);
    return quoted + "'";
}

std::string CreateStatement(const Sheet& sheet, bool helper) {
    // sqlcipher_export copies the main schema, so a TEMP table stays behind.
    std::string sql = helper ? "CREATE TEMP TABLE \"" : "CREATE TABLE \"";
    sql += sheet.name + "\" (";
    std::string keys;
    for (const Column& column : sheet.columns) {
        sql += "\"" + column.name + "\" " + StorageType(column.kind) + " NOT NULL";
        if (column.fallback) sql += " DEFAULT " + Literal(column);
        sql += ", ";
        if (column.key) keys += (keys.empty() ? "\"" : ", \"") + column.name + "\"";
    }
    // The last column leaves ", " behind: without keys it is cut off, with keys UNIQUE follows it.
    // UNIQUE also keeps rowid free for InsertRows; a lone INTEGER PRIMARY KEY would become the
    // rowid itself.
    return keys.empty() ? sql.substr(0, sql.size() - 2) + ")" : sql + "UNIQUE (" + keys + "))";
}

// What is wrong with a cell, or nothing.
std::string FindFault(Kind kind, int storage, const std::string& cell) {
    // InsertRows binds text and the column's affinity converts it, so the storage tells what the
    // cell was: in an INTEGER column "12" becomes an integer, "1.5" a float, and "abc" stays text.
    // A REAL column turns "3" into 3.0, so whole numbers pass there.
    if (kind == Kind::Int) return storage == SQLITE_INTEGER ? "" : "is no whole number";
    if (kind == Kind::Real) return storage == SQLITE_FLOAT ? "" : "is no number";
    if (kind == Kind::Text) return "";
    const Json json = Json::parse(cell, nullptr, false);
    if (json.is_discarded()) return "is no JSON";
    if (kind == Kind::Json) return "";
    if (!json.is_array()) return "is no list";
    for (const Json& element : json) {
        if (kind == Kind::Ints && !element.is_number_integer())
            return "holds something else than whole numbers";
        if (kind == Kind::Reals && !element.is_number()) return "holds something else than numbers";
        if (kind == Kind::Items && !(element.is_array() && element.size() == 2 &&
                                     element[0].is_number_integer() && element[1].is_number_integer()))
            return "holds something else than pairs [item, amount]";
    }
    return "";
}

} // namespace

Builder::Builder(Problems& problems) : problems(problems) {
    if (sqlite3_open(":memory:", &db) != SQLITE_OK)
        throw std::runtime_error("can't open a database in memory");
    sqlite3_create_function(db, "pick", 2, SQLITE_UTF8 | SQLITE_DETERMINISTIC, nullptr, Pick, nullptr,
                            nullptr);
}

Builder::~Builder() { sqlite3_close(db); }

// Compiles only the first statement of sql. The caller owns the result, which is null for blanks
// or a comment alone. "rest" points into sql, so that string must outlive its use.
sqlite3_stmt* Builder::Prepare(const std::string& sql, const char** rest) {
    sqlite3_stmt* statement = nullptr;
    if (sqlite3_prepare_v2(db, sql.c_str(), -1, &statement, rest) != SQLITE_OK)
        throw std::runtime_error(sqlite3_errmsg(db));
    return statement;
}

void Builder::Execute(const std::string& sql) {
    const Statement statement(Prepare(sql));
    Step(statement.get());
}

// FilesIn sorts by name, so the names set the order in which rules build on one another. Values
// are checked after the rules, which covers derived rows too and lets a reference lead to a table
// loaded later.
void Builder::AddFolder(const std::filesystem::path& folder) {
    for (const auto& file : FilesIn(folder, ".txt"))
        AddSheet(file, false);
    for (const auto& file : FilesIn(folder / "designs", ".txt"))
        AddSheet(file, true);
    for (const auto& file : FilesIn(folder / "rules", ".sql"))
        if (!RunRules(file)) return; // what follows would only report the same
    CheckValues();
    for (const auto& file : FilesIn(folder, ".sql"))
        RunChecks(file);
}

void Builder::AddSheet(const std::filesystem::path& path, bool helper) {
    Sheet sheet = ReadSheet(path, problems);
    if (sheet.columns.empty()) {
        problems.push_back(sheet.file + ":1: declares no columns");
        return;
    }
    try {
        Execute(CreateStatement(sheet, helper));
        InsertRows(sheet);
    } catch (const std::exception& error) {
        problems.push_back(sheet.file + ":1: " + error.what());
    }
    sheets.push_back(std::move(sheet));
}

void Builder::InsertRows(const Sheet& sheet) {
    std::string names = "rowid", marks = "?";
    for (const Column& column : sheet.columns) {
        names += ", \"" + column.name + "\"";
        marks += ", ?";
    }
    const Statement insert(
        Prepare("INSERT INTO \"" + sheet.name + "\" (" + names + ") VALUES (" + marks + ")"));
    for (std::size_t number = 0; number < sheet.rows.size(); ++number) {
        const Row& row = sheet.rows[number];
        // Rows are numbered as in the sheet, so that a fault leads back to its line.
        sqlite3_bind_int64(insert.get(), 1, sqlite3_int64(number) + 1);
        // Parameter 1 is the rowid, so cell 0 goes to parameter 2. SQLITE_STATIC leaves the text
        // where it is; the sheet outlives the statement.
        for (std::size_t i = 0; i < row.cells.size(); ++i)
            sqlite3_bind_text(insert.get(), int(i) + 2, row.cells[i].data(), int(row.cells[i].size()),
                              SQLITE_STATIC);
        // Step would throw here. This way a duplicate key costs one row and the others still go
        // in.
        if (sqlite3_step(insert.get()) != SQLITE_DONE)
            problems.push_back(row.place + ": " + sqlite3_errmsg(db));
        sqlite3_reset(insert.get());
    }
}

void Builder::RunEach(const std::filesystem::path& path, const std::function<bool(sqlite3_stmt*)>& use) {
    std::ostringstream text;
    text << std::ifstream(path).rdbuf();
    const std::string sql = text.str();
    std::size_t at = 0;
    try {
        while (at < sql.size()) {
            const std::string remaining = sql.substr(at);
            const char* rest = nullptr;
            const Statement statement(Prepare(remaining, &rest));
            if (statement && !use(statement.get())) return;
            // Moves on only after "use" has run, so an exception leaves "at" at the failing
            // statement.
            at += std::size_t(rest - remaining.c_str());
        }
    } catch (const std::exception& error) {
        at = sql.find_first_not_of(" \n", at);
        const auto line =
            1 + std::count(sql.begin(), sql.begin() + std::ptrdiff_t(std::min(at, sql.size())), '\n');
        problems.push_back(path.filename().string() + ":" + std::to_string(line) + ": " + error.what());
    }
}

bool Builder::RunRules(const std::filesystem::path& path) {
    const std::size_t before = problems.size();
    RunEach(path, [&](sqlite3_stmt* statement) {
        // Once this file has reported a fault, further queries may add theirs, but the first
        // statement that would change the database ends the run, as it could build on wrong rows.
        if (problems.size() > before && !sqlite3_stmt_readonly(statement)) return false;
        Report(statement);
        return true;
    });
    return problems.size() == before;
}

// Faulty rows don't stop it. An SQL error ends this file, and AddFolder still goes on to the next.
void Builder::RunChecks(const std::filesystem::path& path) {
    RunEach(path, [this](sqlite3_stmt* statement) {
        Report(statement);
        return true;
    });
}

void Builder::Report(sqlite3_stmt* faults) {
    while (Step(faults))
        Complain(ColumnText(faults, 0), sqlite3_column_int64(faults, 1), ColumnText(faults, 2));
}

// Reports a fault at "battles.txt:14", or at "tank_levels (2502, 3)" for a row that a rule made.
void Builder::Complain(const std::string& table, long long rowid, const std::string& what) {
    const auto sheet =
        std::find_if(sheets.begin(), sheets.end(), [&](auto& each) { return each.name == table; });
    // InsertRows numbered the rows from 1, so with 20 rows, rowid 14 is rows[13]. From 21 on a
    // rule made the row, as SQLite by default numbers a new row one above the highest.
    if (sheet != sheets.end() && rowid <= static_cast<long long>(sheet->rows.size()))
        return problems.push_back(sheet->rows[std::size_t(rowid) - 1].place + ": " + what);
    // For rows that rules made, a second one with the same table and message is dropped, so the
    // keys below are those of the first.
    if (!told.insert(table + what).second) return;
    if (sheet == sheets.end()) return problems.push_back(table + ": " + what);
    std::string names, values;
    for (const Column& column : sheet->columns)
        if (column.key) names += (names.empty() ? "\"" : ", \"") + column.name + "\"";
    const Statement row(Prepare("SELECT " + (names.empty() ? "rowid" : names) + " FROM \"" + table +
                                "\" WHERE rowid = " + std::to_string(rowid)));
    Step(row.get());
    for (int i = 0; i < sqlite3_column_count(row.get()); ++i)
        values += (i == 0 ? "" : ", ") + ColumnText(row.get(), i);
    problems.push_back(table + " (" + values + "): " + what);
}

void Builder::CheckValues() {
    for (const Sheet& sheet : sheets) {
        // rowid takes index 0, so column i of the sheet is at i + 1. Helper sheets are in the list
        // as well and are checked alike.
        const Statement row(Prepare("SELECT rowid, * FROM \"" + sheet.name + "\""));
        while (Step(row.get()))
            for (std::size_t i = 0; i < sheet.columns.size(); ++i)
                CheckCell(sheet, sheet.columns[i], row.get(), int(i) + 1);
    }
}

void Builder::CheckCell(const Sheet& sheet, const Column& column, sqlite3_stmt* row, int index) {
    const std::string cell = ColumnText(row, index);
    const auto complain = [&](const std::string& what) {
        Complain(sheet.name, sqlite3_column_int64(row, 0), column.name + " " + what);
    };
    if (const std::string fault = FindFault(column.kind, sqlite3_column_type(row, index), cell);
        !fault.empty())
        return complain("'" + cell + "' " + fault);
    // A default needs no row in the target: with "-> tanks = 0" a cell of 0 passes although tanks
    // has no key 0.
    if (column.target.empty() || cell == column.fallback) return;
    for (const std::string& reference : References(column, cell))
        if (!Keys(column.target).contains(reference)) complain(reference + " is not in " + column.target);
}

// FindFault has passed the cell by now, so the parse can't fail. "[7, 12]" gives 7 and 12 for
// Ints; "[[3, 10]]" gives 3 for Items, without the amount. They stay texts because Keys holds
// texts.
std::vector<std::string> Builder::References(const Column& column, const std::string& cell) {
    if (column.kind != Kind::Ints && column.kind != Kind::Items) return {cell};
    std::vector<std::string> found;
    for (const Json& element : Json::parse(cell))
        found.push_back((column.kind == Kind::Items ? element[0] : element).dump());
    return found;
}

// Read once and remembered, so the first call must come after the rules have run; later rows
// wouldn't show up. An unknown table or one without a key gives an empty set. The reference stays
// valid because std::map doesn't move its entries.
const std::set<std::string>& Builder::Keys(const std::string& table) {
    const auto [entry, isNew] = keys.try_emplace(table);
    const auto sheet =
        std::find_if(sheets.begin(), sheets.end(), [&](auto& each) { return each.name == table; });
    if (!isNew || sheet == sheets.end()) return entry->second;
    const auto key =
        std::find_if(sheet->columns.begin(), sheet->columns.end(), [](auto& each) { return each.key; });
    if (key == sheet->columns.end()) return entry->second;
    const Statement row(Prepare("SELECT \"" + key->name + "\" FROM \"" + table + "\""));
    while (Step(row.get()))
        entry->second.insert(ColumnText(row.get(), 0));
    return entry->second;
}

// Builds the file beside the target and renames it last, so a failure on the way leaves an
// existing target as it was. Whether the problems allow writing is for the caller to decide.
void Builder::Write(const std::filesystem::path& target, const std::string& key) {
    const std::filesystem::path part = target.string() + ".part";
    // A leftover from a broken run would be attached, and its tables would collide with the
    // exported ones.
    std::filesystem::remove(part);
    const Statement attach(Prepare("ATTACH ? AS game KEY ?"));
    sqlite3_bind_text(attach.get(), 1, part.c_str(), -1, SQLITE_STATIC);
    sqlite3_bind_text(attach.get(), 2, key.c_str(), -1, SQLITE_STATIC);
    Step(attach.get());
    Execute("SELECT sqlcipher_export('game')");
    // Detaching closes the file before it is renamed.
    Execute("DETACH game");
    std::filesystem::rename(part, target);
}

} // namespace Tables
