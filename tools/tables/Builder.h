#pragma once

#include "Sheet.h"

#include <functional>
#include <map>
#include <set>

struct sqlite3;
struct sqlite3_stmt;

namespace Tables {

// Puts the game tables together and writes them as an encrypted database.
class Builder {
public:
    explicit Builder(Problems& problems);
    ~Builder();

    // Adds everything in the order of tables/README.md: the sheets, the rules that derive rows, the checks.
    void AddFolder(const std::filesystem::path& folder);
    void Write(const std::filesystem::path& target, const std::string& key);
    // The values of a table's first key column.
    const std::set<std::string>& Keys(const std::string& table);

private:
    // A helper sheet feeds the rules and does not reach the database that is written.
    void AddSheet(const std::filesystem::path& path, bool helper);
    // Whether all went well. Queries among the rules report rows that are wrong, as those of the checks do.
    bool RunRules(const std::filesystem::path& path);
    // Every value fits the kind of its column, and every reference leads to a row.
    void CheckValues();
    // Each statement of the file answers the rows that are wrong: table, rowid, what is wrong.
    void RunChecks(const std::filesystem::path& path);
    sqlite3_stmt* Prepare(const std::string& sql, const char** rest = nullptr);
    void Execute(const std::string& sql);
    void InsertRows(const Sheet& sheet);
    // Runs the file's statements one after the other, until "use" returns false.
    void RunEach(const std::filesystem::path& path, const std::function<bool(sqlite3_stmt*)>& use);
    void Report(sqlite3_stmt* faults);
    void CheckCell(const Sheet& sheet, const Column& column, sqlite3_stmt* row, int index);
    std::vector<std::string> References(const Column& column, const std::string& cell);
    // A fault that many rows of a rule share is reported only once.
    void Complain(const std::string& table, long long rowid, const std::string& what);

    Problems& problems;
    sqlite3* db = nullptr;
    std::vector<Sheet> sheets;
    std::map<std::string, std::set<std::string>> keys;
    std::set<std::string> told; // faults of rows that rules made
};

} // namespace Tables
