/*
 * Wraps one prepared SQLite statement, from compiling it to handing out the cells of its current
 * row. Values must be bound before the first Read, as SQLite refuses bindings on a statement that
 * is being stepped. The first row fixes the list of columns and the storage class by which each is
 * read later. The named readers go through Find and that list, while GetInt and GetString ask
 * SQLite directly by a position that counts from 0.
 */
#include "data/db/DbQuery.h"

#include <algorithm>
#include <stdexcept>

#include <sqlcipher/sqlite3.h>

#include "engine/core/EngineLog.h"

namespace {

// SQLite may overwrite the message at the next call on the same connection, so it is copied at
// once.
std::runtime_error Failure(const char* what, sqlite3* connection) {
    return std::runtime_error(std::string(what) + sqlite3_errmsg(connection));
}

char Lower(char c) { return c >= 'A' && c <= 'Z' ? static_cast<char>(c - 'A' + 'a') : c; }

std::string Lowered(std::string_view text) {
    std::string lower(text);
    std::transform(lower.begin(), lower.end(), lower.begin(), Lower);
    return lower;
}

// Only name is lowered here; the first text must be in lower case already, which spares a copy for
// each lookup.
bool IsSame(std::string_view lower, std::string_view name) {
    return lower.size() == name.size() &&
           std::equal(lower.begin(), lower.end(), name.begin(), [](char a, char b) { return a == Lower(b); });
}

void BindOne(sqlite3_stmt* statement, int index, const Value& value) {
    int result = SQLITE_OK;
    // SQLITE_TRANSIENT makes SQLite copy the text, so it need not outlive this call.
    const auto bindText = [&](std::string_view text) {
        result =
            sqlite3_bind_text64(statement, index, text.data(), text.size(), SQLITE_TRANSIENT, SQLITE_UTF8);
    };
    // The last branch binds as text what has no form of its own here. An empty vector may have a
    // null data pointer, which SQLite would bind as NULL, so "" takes its place and the value
    // stays a blob of 0 bytes.
    if (value.IsNone())
        result = sqlite3_bind_null(statement, index);
    else if (const auto* text = value.Find<std::string>())
        bindText(*text);
    else if (const auto integer = ValueInteger(value))
        result = sqlite3_bind_int64(statement, index, *integer);
    else if (const auto* real = value.Find<double>())
        result = sqlite3_bind_double(statement, index, *real);
    else if (const auto* single = value.Find<float>())
        result = sqlite3_bind_double(statement, index, *single);
    else if (const auto* bytes = value.Find<std::vector<std::byte>>())
        result = sqlite3_bind_blob64(statement, index,
                                     bytes->empty() ? "" : static_cast<const void*>(bytes->data()),
                                     bytes->size(), SQLITE_TRANSIENT);
    else
        bindText(ValueText(value));
    if (result != SQLITE_OK) throw Failure("SQLite bind fail! error: ", sqlite3_db_handle(statement));
}

} // namespace

std::vector<int> DbQuery::unknowsTypes;

DbQuery::DbQuery(sqlite3* connection, std::string_view sql) : statement(nullptr, sqlite3_finalize) {
    sqlite3_stmt* prepared = nullptr;
    // No tail pointer is passed, so whatever follows the first statement in sql is ignored.
    const int result =
        sqlite3_prepare_v2(connection, sql.data(), static_cast<int>(sql.size()), &prepared, nullptr);
    statement.reset(prepared);
    // An empty text or a mere comment gives SQLITE_OK but no statement, hence the second test.
    if (result == SQLITE_OK && prepared) return;
    Engine::EngineLog::Error(sql);
    if (result != SQLITE_OK) throw Failure("Error with prepare query! error:", connection);
    throw std::runtime_error("Error with prepare query! error:no statement");
}

void DbQuery::Bind(const DbParams& params) {
    const auto count = static_cast<std::size_t>(sqlite3_bind_parameter_count(statement.get()));
    // SQLite counts parameters from 1. With 3 parameters and 2 values the third stays null; with 2
    // parameters and 3 values the last value is dropped.
    for (std::size_t i = 0; i < std::min(count, params.positional.size()); ++i)
        BindOne(statement.get(), static_cast<int>(i + 1), params.positional[i]);
    for (const auto& [key, value] : params.named) {
        // Both "id" and "@id" fill @id. A name that the statement lacks gets index 0 and is
        // skipped.
        const std::string name = key.starts_with('@') ? key : "@" + key;
        if (const int index = sqlite3_bind_parameter_index(statement.get(), name.c_str()))
            BindOne(statement.get(), index, value);
    }
}

bool DbQuery::Read() {
    const int result = sqlite3_step(statement.get());
    if (result == SQLITE_DONE) return false;
    if (result != SQLITE_ROW) throw Failure("SQLite step fail! error: ", sqlite3_db_handle(statement.get()));
    // Storage classes exist only once a row is there, so the list is built after the first
    // successful step and then kept.
    if (!columns.empty()) return true;
    for (int i = 0; i < sqlite3_column_count(statement.get()); ++i) {
        std::string name = Lowered(sqlite3_column_name(statement.get(), i));
        // Of two columns with the same name, such as id from two joined tables, the first wins;
        // the other can be had only by position.
        const bool isTaken = std::any_of(columns.begin(), columns.end(),
                                         [&](const Column& other) { return other.name == name; });
        if (!isTaken) columns.push_back({std::move(name), i, sqlite3_column_type(statement.get(), i)});
    }
    return true;
}

const DbQuery::Column& DbQuery::Find(std::string_view column) {
    if (columns.empty()) throw std::runtime_error("no result");
    // The search starts behind the last hit and wraps around. With id, name, message read in that
    // order, each is found at the first try, and next is back at 0 for the following row.
    for (std::size_t tried = 0; tried < columns.size(); ++tried) {
        const Column& candidate = columns[next];
        next = next + 1 < columns.size() ? next + 1 : 0;
        if (IsSame(candidate.name, column)) return candidate;
    }
    throw std::runtime_error("SQLite unknown field name: " + Lowered(column));
}

DbCell DbQuery::Content(const Column& column) const {
    sqlite3_stmt* row = statement.get();
    const int stored = sqlite3_column_type(row, column.index);
    // A text in a column of numbers isn't read as 0, but given as it is.
    const bool isNumeric = column.storage == SQLITE_INTEGER || column.storage == SQLITE_FLOAT;
    // A null in a column of numbers comes out as 0, since SQLite converts it.
    switch (isNumeric && stored == SQLITE_TEXT ? SQLITE_TEXT : column.storage) {
    case SQLITE_INTEGER:
        // A 2.5 in a column that began with an integer goes on to the float case, so it isn't cut
        // to 2.
        if (stored != SQLITE_FLOAT) return sqlite3_column_int64(row, column.index);
        [[fallthrough]];
    case SQLITE_FLOAT: return static_cast<float>(sqlite3_column_double(row, column.index));
    case SQLITE_BLOB: {
        const void* bytes = sqlite3_column_blob(row, column.index);
        return std::span(static_cast<const std::byte*>(bytes),
                         static_cast<std::size_t>(sqlite3_column_bytes(row, column.index)));
    }
    case SQLITE_TEXT: break;
    default:
        // A column that was null in the first row ends here; its class is noted once in the list
        // that all queries share.
        if (std::find(unknowsTypes.begin(), unknowsTypes.end(), column.storage) == unknowsTypes.end())
            unknowsTypes.push_back(column.storage);
    }
    // The text must be fetched before its size: SQLite may convert the value first, as 42 to "42"
    // with 2 bytes.
    const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(row, column.index));
    if (!text) return std::monostate();
    return std::string_view(text, static_cast<std::size_t>(sqlite3_column_bytes(row, column.index)));
}

DbCell DbQuery::Cell(std::string_view column) { return Content(Find(column)); }

Value DbQuery::Item(std::string_view column) {
    return std::visit(
        []<class T>(const T& content) -> Value {
            // Views into the row are copied here, so the Value outlives the next Read.
            if constexpr (std::is_same_v<T, std::monostate>)
                return {};
            else if constexpr (std::is_same_v<T, std::span<const std::byte>>)
                return std::vector<std::byte>(content.begin(), content.end());
            else
                return content;
        },
        Cell(column));
}

std::string DbQuery::GetText(std::string_view column) {
    const Column& found = Find(column);
    // The class of the first row is tested, so a column that was null there throws even if this
    // row holds text.
    if (found.storage != SQLITE_TEXT)
        throw std::runtime_error("SQLite wrong field type (expecting String) : " + std::string(column));
    const DbCell content = Content(found);
    const auto* text = std::get_if<std::string_view>(&content);
    return text ? std::string(*text) : std::string();
}

std::int32_t DbQuery::GetInt(int column) const { return sqlite3_column_int(statement.get(), column); }

std::string DbQuery::GetString(int column) const {
    const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(statement.get(), column));
    return text ? std::string(text, static_cast<std::size_t>(sqlite3_column_bytes(statement.get(), column)))
                : std::string();
}
