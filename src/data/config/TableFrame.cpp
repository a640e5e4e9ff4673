/*
 * Runs named SQL statements row by row and turns cells into numbers, texts, lists, items and
 * durations. DbWhileRead drives it: it fetches a query from the installed source, calls the action
 * for each row and adds the place to whatever exception comes out. The getters signal bad cells by
 * throwing and rely on that wrapping, so they needn't know their row. The parse functions further
 * down work on JSON or text alone.
 */
#include "data/config/TableFrame.h"

#include <cmath>
#include <stdexcept>

#include "data/config/JsonReading.h"
#include "data/db/DB.h"
#include "data/db/SqlFile.h"
#include "foundation/logging/Log.h"
#include "foundation/util/StringUtils.h"
#include "foundation/util/Util.h"
#include "rules/records/GameTool.h"

namespace Corvane::Ironvale::Common::Prototype {

namespace {

DbQuery ReadTables(std::string_view sql, const DbParams& params) {
    // The statement file is opened on the first read and kept for later ones; the caller's name
    // selects the statement in it.
    static const SqlFile statements("config-sql.xml");
    return DB::Get()->Read(statements[sql], params);
}

// Shared by all reads, so a source set through Install applies to every later DbWhileRead.
TableFrame::Source source = ReadTables;

// "SelectTanks, row 3 (2502), column "nation_id": ..."
std::string Where(std::string_view sql, int row, const DbQuery& query, std::string_view column) {
    std::string place(sql);
    // Row 0 stands for no current row, in which case the query isn't asked for a cell. Otherwise
    // the first column identifies the row, so statements should select a telling one first.
    if (row > 0) place += ", row " + std::to_string(row) + " (" + query.GetString(0) + ')';
    if (!column.empty()) place += ", column \"" + std::string(column) + '"';
    return place + ": ";
}

} // namespace

void TableFrame::DbWhileRead(std::string_view sql, const DbParams& params,
                             const std::function<void(Row&)>& action) {
    // The lambda is called on the spot so that a failure to open the query gets its own message.
    // No row exists yet, so the statement name is all there is to report.
    DbQuery query = [&] {
        try {
            return source(sql, params);
        } catch (const std::exception& e) {
            throw std::runtime_error(std::string(sql) + ": " + e.what());
        }
    }();
    Row row(query);
    int number = 0;
    bool isRow = false;
    try {
        // The flag is reset before each Read, so a failure in Read itself isn't blamed on the row
        // handled before it.
        while (isRow = false, query.Read()) {
            isRow = true;
            ++number;
            // Without this, an error raised before any cell is read would name a column of the
            // previous row.
            row.column.clear();
            action(row);
        }
    } catch (const std::exception& e) {
        throw std::runtime_error(Where(sql, isRow ? number : 0, query, isRow ? row.column : "") + e.what());
    }
}

// For callers that catch a bad row themselves and carry on. It reads the first cell again, so the
// query must still stand on that row.
void TableFrame::LogLeftOut(const Row& row, const std::exception& wrong) {
    logger->ErrorFormat("Row {0} is left out, column \"{1}\": {2}", row.query.GetString(0), row.column,
                        wrong.what());
}

// An empty function brings back the database source.
void TableFrame::Install(Source newSource) { source = newSource ? std::move(newSource) : ReadTables; }

std::int32_t TableFrame::GetInt(Row& row, std::string_view field) {
    const DbCell cell = row.Cell(field);
    std::int64_t whole = 0;
    if (const auto* number = std::get_if<std::int64_t>(&cell))
        whole = *number;
    else if (const auto* real = std::get_if<float>(&cell))
        whole = std::isfinite(*real) && std::fabs(*real) < 1e18F ? std::llrint(*real) : INT64_MAX;
    else if (const auto* text = std::get_if<std::string_view>(&cell))
        return ParseInt(*text);
    else if (!std::holds_alternative<std::monostate>(cell))
        throw std::invalid_argument("bytes are no number");
    // The cast must give the number back unchanged: 3000000000 would turn into -1294967296, so it
    // throws. An empty cell left whole at 0 and passes.
    if (whole != static_cast<std::int32_t>(whole))
        throw std::invalid_argument("the number doesn't fit 32 bits");
    return static_cast<std::int32_t>(whole);
}

float TableFrame::Getfloat(Row& row, std::string_view field) {
    const DbCell cell = row.Cell(field);
    if (const auto* number = std::get_if<std::int64_t>(&cell)) return static_cast<float>(*number);
    if (const auto* real = std::get_if<float>(&cell)) return *real;
    if (const auto* text = std::get_if<std::string_view>(&cell)) return static_cast<float>(ParseReal(*text));
    if (std::holds_alternative<std::monostate>(cell)) return 0;
    throw std::invalid_argument("bytes are no number");
}

// Stricter than GetInt: an empty cell, a real or a text throws here.
std::int64_t TableFrame::GetLong(Row& row, std::string_view field) {
    const DbCell cell = row.Cell(field);
    if (const auto* number = std::get_if<std::int64_t>(&cell)) return *number;
    throw std::invalid_argument("a whole number is wanted");
}

std::string TableFrame::GetString(Row& row, std::string_view field, std::string_view def) {
    const DbCell cell = row.Cell(field);
    if (const auto* text = std::get_if<std::string_view>(&cell)) return std::string(*text);
    // The default stands in for a null cell alone; an empty text is returned as it is.
    if (std::holds_alternative<std::monostate>(cell)) return std::string(def);
    throw std::invalid_argument("a text is wanted");
}

Json TableFrame::GetList(Row& row, std::string_view field) { return ParseJsonList(GetString(row, field)); }

// GetList leaves the text to ParseJsonList, while this one parses it as general JSON and throws
// unless the result is an array.
Json TableFrame::GetGivenList(Row& row, std::string_view field) {
    Json list = ParseJson(GetString(row, field));
    if (!list.is_array()) throw std::invalid_argument("a list is wanted");
    return list;
}

std::vector<std::int32_t> TableFrame::GetIntList(Row& row, std::string_view field) {
    return Util::ToIntList(GetList(row, field));
}

std::vector<float> TableFrame::GetFloatList(Row& row, std::string_view field) {
    return Util::ToFloatList(GetList(row, field));
}

ItemList TableFrame::GetItems(Row& row, std::string_view field) {
    return GameTool::DeserializeItems(GetString(row, field));
}

std::int64_t TableFrame::GetDuration(Row& row, std::string_view field) {
    return StringUtils::ParseDuration(GetText(row, field));
}

std::int32_t TableFrame::GetJsonListItem(const Json& json, std::int32_t index) {
    // An index past the end falls back to the last element, so ParseIntTuple turns [5] into {5,
    // 5}. For an empty array or a value that is no array, position 0 goes to JsonWhole.
    const std::size_t last = json.is_array() && !json.empty() ? json.size() - 1 : 0;
    return JsonWhole(json, std::min(last, static_cast<std::size_t>(index)));
}

IntTuple TableFrame::ParseIntTuple(const Json& items) {
    return {GetJsonListItem(items, 0), GetJsonListItem(items, 1)};
}

std::vector<IntTuple> TableFrame::ParseIntTuples(const Json& json) {
    std::vector<IntTuple> tuples;
    for (const Json& element : json) {
        if (!element.is_array() || element.size() != 2) {
            logger->ErrorFormat("ParseIntTuples Error:{0}", element.dump());
            // Parsing ends at the first element that is no pair but keeps what came before:
            // [[1,2],[3],[4,5]] gives just {1, 2}.
            break;
        }
        tuples.push_back(ParseIntTuple(element));
    }
    return tuples;
}

std::vector<IntTuple> TableFrame::ParseIntTuples(std::string_view str) {
    return ParseIntTuples(ParseJsonList(str));
}

// Each period is a list whose first two texts are durations, kept in that order.
std::vector<DayOpenTime> TableFrame::ParseOpenTimes(std::string_view dayOpenPeriods) {
    std::vector<DayOpenTime> periods;
    for (const Json& period : ParseJsonList(dayOpenPeriods))
        periods.push_back({StringUtils::ParseDuration(JsonText(JsonAt(period, 0))),
                           StringUtils::ParseDuration(JsonText(JsonAt(period, 1)))});
    return periods;
}

ItemList TableFrame::GetSplitPlayerItems(std::string_view enclosures) {
    ItemList items;
    for (const std::string_view part : Split(enclosures, ',')) {
        const std::vector<std::string_view> pieces = Split(part, '_');
        // "101_5,102_3" gives two items, 101 with value 5 and 102 with value 3. A part without
        // exactly one underscore is skipped, and so is the single empty piece of an empty text; a
        // piece that is no number throws.
        if (pieces.size() != 2) continue;
        const std::int32_t id = ParseInt(pieces[0]);
        const std::int32_t amount = ParseInt(pieces[1]);
        Pb::PlayerItem& item = *items.Add();
        item.set_id(id);
        item.set_value(amount);
    }
    return items;
}

} // namespace Corvane::Ironvale::Common::Prototype
