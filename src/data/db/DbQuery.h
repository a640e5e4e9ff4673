#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "engine/core/Value.h"
#include "foundation/util/NamedValues.h"

struct sqlite3;
struct sqlite3_stmt;

class DbQuery;

namespace Corvane::Db {

// A column of the current row as it is stored. Texts and bytes stay good until the next Read.
using DbCell =
    std::variant<std::monostate, std::int64_t, float, std::string_view, std::span<const std::byte>>;

// The values of a statement's parameters, always bound, never written into its text. {{"id", 5}} fills "@id";
// a std::vector<Value> fills each "?" in turn. Parameters without value are null. std::vector<std::byte> is a
// blob.
class DbParams {
public:
    DbParams() = default;
    DbParams(std::initializer_list<NamedValues::value_type> values) : named(values) {}
    DbParams(const NamedValues& values) : named(values) {}
    DbParams(std::vector<Value> values) : positional(std::move(values)) {}

private:
    friend class ::DbQuery;
    NamedValues named;
    std::vector<Value> positional;
};

} // namespace Corvane::Db

using Corvane::Db::DbCell;
using Corvane::Db::DbParams;

// A statement and its current row. Released with the object. Every failure throws std::runtime_error with
// SQLite's own words.
class DbQuery {
public:
    DbQuery(sqlite3* connection, std::string_view sql);

    void Bind(const DbParams& params);

    // Steps to the next row; false at the end.
    bool Read();

    // The value of a column, in any letter case: int64_t, float, std::string, std::vector<std::byte> or none.
    // The first row decides: a column that is none there is read as text in every row.
    Value operator[](std::string_view column) { return Item(column); }
    Value Item(std::string_view column);
    // The same value without a copy.
    DbCell Cell(std::string_view column);
    // For columns that must hold text; empty for none in a later row.
    std::string GetText(std::string_view column);

    std::int32_t GetInt(int column) const;
    std::string GetString(int column) const;

    // Storage classes that were read as text because they have no form of their own.
    static std::vector<int> unknowsTypes;

private:
    struct Column {
        std::string name; // lower case
        int index;
        int storage; // as in the first row
    };
    const Column& Find(std::string_view column);
    DbCell Content(const Column& column) const;

    std::unique_ptr<sqlite3_stmt, int (*)(sqlite3_stmt*)> statement;
    std::vector<Column> columns;
    std::size_t next = 0; // readers ask for the columns in the same order in every row
};
