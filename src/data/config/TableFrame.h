#pragma once

#include <cstdint>
#include <functional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "data/db/DbQuery.h"
#include "data/records/IntTuple.h"
#include "data/records/Settings.h"
#include "data/records/items/ItemList.h"
#include "engine/core/Text.h"
#include "foundation/util/EnumText.h"
#include "foundation/util/Json.h"
#include "foundation/util/Numbers.h"

namespace Corvane::Ironvale::Common::Prototype {

// The current row of a table that is being read. It remembers the column that was asked for last: when
// something is wrong with a row, the error names that one.
class Row {
public:
    explicit Row(DbQuery& query) : query(query) {}
    DbCell Cell(std::string_view name) { return query.Cell(At(name)); }
    std::string Text(std::string_view name) { return query.GetText(At(name)); }
    // From here on errors are about this column.
    std::string_view At(std::string_view name) {
        column = name;
        return name;
    }

private:
    friend class TableFrame;
    DbQuery& query;
    std::string column;
};

// What all readers of tables share: running a named query of config-sql.xml, and the few ways in which a
// column becomes a field. Every error says which query, row and column it is about, in a std::runtime_error.
// Part of ConfigReader. Main thread only.
class TableFrame {
public:
    // The records that the converter makes of the rows, in their order. Rows of which it makes none are left
    // out.
    template <class Convert>
    static auto DbReadList(std::string_view sql, const DbParams& params, Convert&& convert) {
        using Record = std::invoke_result_t<Convert&, Row&>;
        std::vector<Record> list;
        DbWhileRead(sql, params, [&](Row& row) {
            Record record = convert(row);
            if constexpr (std::is_constructible_v<bool, Record> && !std::is_arithmetic_v<Record>)
                if (!record) return;
            list.push_back(std::move(record));
        });
        return list;
    }
    template <class Convert>
    static auto DbReadList(std::string_view sql, Convert&& convert) {
        return DbReadList(sql, {}, convert);
    }
    static void DbWhileRead(std::string_view sql, const DbParams& params,
                            const std::function<void(Row&)>& action);
    static void DbWhileRead(std::string_view sql, const std::function<void(Row&)>& action) {
        DbWhileRead(sql, {}, action);
    }
    // For rows that the game can do without: gives none, and logs a line, when a value is wrong.
    template <class Convert>
    static auto OrLeaveOut(Row& row, const Convert& convert) -> decltype(convert(row)) {
        try {
            return convert(row);
        } catch (const std::invalid_argument& wrong) {
            LogLeftOut(row, wrong);
            return nullptr;
        }
    }

    // Gives the rows of a named query. Another source can stand in for the game-table database; none restores
    // it.
    using Source = std::function<DbQuery(std::string_view sql, const DbParams& params)>;
    static void Install(Source source);

    // Numbers: an empty cell is 0, a text is parsed. GetInt rounds real numbers, halves to the even one.
    static std::int32_t GetInt(Row& row, std::string_view field);
    static float Getfloat(Row& row, std::string_view field);
    static std::int64_t GetLong(Row& row, std::string_view field); // whole numbers only
    static bool GetFlag(Row& row, std::string_view field) { return GetInt(row, field) == 1; }
    template <class E>
    static E GetEnum(Row& row, std::string_view field) {
        return static_cast<E>(GetInt(row, field));
    }

    // Texts: GetString gives "def" for an empty cell, GetText requires a text in the first row.
    static std::string GetString(Row& row, std::string_view field, std::string_view def = "");
    static std::string GetText(Row& row, std::string_view field) { return row.Text(field); }
    static bool GetYesNo(Row& row, std::string_view field) { return GetText(row, field) == "yes"; }
    // A member's name in any case, or its number.
    template <class E>
    static E GetNamed(Row& row, std::string_view field) {
        const std::string text = GetText(row, field);
        if (const std::optional<E> member = EnumFromText<E>(Engine::Trimmed(text))) return *member;
        throw std::invalid_argument('"' + text + "\" is none of its values");
    }

    // Lists and other values that are written as JSON; an empty cell or text is an empty list.
    static Json GetList(Row& row, std::string_view field);
    // For columns that must hold a list, "[]" if it is empty.
    static Json GetGivenList(Row& row, std::string_view field);
    static std::vector<std::int32_t> GetIntList(Row& row, std::string_view field);
    static std::vector<float> GetFloatList(Row& row, std::string_view field);
    static ItemList GetItems(Row& row, std::string_view field);
    static std::int64_t GetDuration(Row& row, std::string_view field); // "1h30m", in milliseconds

    // --- parts of such values; they throw std::invalid_argument for a value of another form

    // The element without its fraction; an index past the end gives the last one.
    static std::int32_t GetJsonListItem(const Json& json, std::int32_t index);
    static IntTuple ParseIntTuple(const Json& items);
    // Ends, with a line in the log, at the first element that is no pair.
    static std::vector<IntTuple> ParseIntTuples(const Json& json);
    static std::vector<IntTuple> ParseIntTuples(std::string_view str);
    static std::vector<DayOpenTime> ParseOpenTimes(std::string_view dayOpenPeriods); // [["8h", "20h"], ...]
    // "3_100,5_2": items with amounts, as mail keeps them. What has no amount is passed over.
    static ItemList GetSplitPlayerItems(std::string_view enclosures);

private:
    static void LogLeftOut(const Row& row, const std::exception& wrong);
};

} // namespace Corvane::Ironvale::Common::Prototype
