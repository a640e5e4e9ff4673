/*
 * Reads tables written as text into a Sheet: declared columns, then rows under a head of column
 * names. ReadSheet runs one SheetReader per file, first over the main file and then over those in
 * the folder of the same name; they add to the same Sheet, so later files can rely on columns
 * declared earlier. Read sorts lines by their indent and by the line below, and the latest head
 * decides how the rows after it are understood. Faults go to the list of problems and reading goes
 * on.
 */
#include "Sheet.h"

#include <algorithm>
#include <fstream>
#include <map>
#include <span>
#include <sstream>

namespace Tables {

namespace {

const std::map<std::string, Kind> kinds = {
    {"int", Kind::Int},     {"real", Kind::Real},   {"text", Kind::Text}, {"ints", Kind::Ints},
    {"reals", Kind::Reals}, {"items", Kind::Items}, {"json", Kind::Json},
};

std::string Trim(const std::string& text) {
    const auto first = text.find_first_not_of(" \t\r");
    return first == std::string::npos ? "" : text.substr(first, text.find_last_not_of(" \t\r") - first + 1);
}

std::vector<std::string> SplitCells(const std::string& line) {
    std::vector<std::string> cells;
    std::istringstream stream(line);
    for (std::string cell; std::getline(stream, cell, '|');)
        cells.push_back(Trim(cell));
    // getline gives no cell after a final bar, so "a | b |" would end at b without this.
    if (line.ends_with('|')) cells.emplace_back();
    return cells;
}

std::size_t Indent(const std::string& line) { return std::min(line.find_first_not_of(' '), line.size()); }

// The dash is required, so a line of bars alone stays a row of empty cells.
bool IsRule(const std::string& line) {
    return line.find('-') != std::string::npos && line.find_first_not_of("-| ") == std::string::npos;
}

class SheetReader {
public:
    // Adds the file to what the sheet holds. "shown" is its name in complaints.
    SheetReader(Sheet& sheet, const std::filesystem::path& path, std::string shown, Problems& problems)
        : problems(problems),
          sheet(sheet),
          shown(std::move(shown)),
          firstRow(sheet.rows.size()) {
        std::ifstream file(path);
        for (std::string line; std::getline(file, line);)
            lines.push_back(line);
    }

    void Read() {
        for (number = 0; number < lines.size(); ++number) {
            const std::string& line = lines[number];
            if (Trim(line).empty() || Trim(line).starts_with('#')) continue;
            // The order matters: indented lines declare columns until a head ends the
            // declarations, and are values after that. An unindented line is a head only when a
            // rule follows it.
            if (line == "columns")
                inColumns = true;
            else if (Indent(line) > 0 && inColumns)
                ReadColumn(line);
            else if (Indent(line) > 0)
                ReadValue(line);
            else if (number + 1 < lines.size() && IsRule(lines[number + 1]))
                ReadHead(line);
            else
                ReadRow(line);
        }
        // Waits for the last line, since values below a row can still fill its cells.
        FillGaps();
    }

private:
    struct Heading {
        // Empty for an unknown name, which keeps the cells to its right in step.
        std::optional<std::size_t> column;
        std::optional<std::string> across; // a value in the head, for the rows made of the cells below it
    };
    bool IsWide() const {
        return std::ranges::any_of(head, [](const Heading& one) { return one.across.has_value(); });
    }

    std::string Place() const { return shown + ":" + std::to_string(number + 1); }
    void Complain(const std::string& what) { problems.push_back(Place() + ": " + what); }

    // "name kind [key] [across] [-> table] [= default]  # meaning"
    void ReadColumn(const std::string& line) {
        std::istringstream words(line.substr(0, line.find(" #")));
        Column column;
        std::string kind, word;
        words >> column.name >> kind;
        if (!kinds.contains(kind)) return Complain("unknown kind of column '" + kind + "'");
        column.kind = kinds.at(kind);
        // Pairs refer to items unless a "->" later on the line says otherwise.
        if (column.kind == Kind::Items) column.target = "items";
        while (words >> word) {
            if (word == "key") {
                column.key = true;
            } else if (word == "across") {
                column.across = true;
            } else if (word == "->") {
                words >> column.target;
            } else if (word == "=") {
                // Takes the rest of the line, so "=" has to come last. A bare "=" gives an empty
                // default, which differs from none: FillGaps then lets the cell stay empty.
                std::string rest;
                std::getline(words, rest);
                column.fallback = Trim(rest);
            } else {
                Complain("unexpected '" + word + "' after column " + column.name);
            }
        }
        sheet.columns.push_back(column);
    }

    std::optional<std::size_t> FindColumn(const std::string& name) {
        for (std::size_t i = 0; i < sheet.columns.size(); ++i)
            if (sheet.columns[i].name == name) return i;
        Complain("no column '" + name + "'");
        return std::nullopt;
    }

    // With an across column, a name that is no column becomes a value of that column. Given the
    // columns tank, level (across) and cost, the head "tank | 1 | 2" yields one plain heading and
    // two values of level.
    void ReadHead(const std::string& line) {
        inColumns = false;
        head.clear();
        const auto across = std::ranges::find(sheet.columns, true, &Column::across);
        for (const std::string& name : SplitCells(line))
            if (across == sheet.columns.end() || std::ranges::count(sheet.columns, name, &Column::name) > 0)
                head.push_back({FindColumn(name), std::nullopt});
            else
                head.push_back({std::size_t(across - sheet.columns.begin()), name});
        // Passes over the rule, which Read would otherwise take for a row.
        ++number;
    }

    void ReadRow(const std::string& line) {
        std::vector<std::string> cells = SplitCells(line);
        if (cells.size() > head.size())
            return Complain("more values than the " + std::to_string(head.size()) + " columns above");
        // Missing cells at the end count as empty and are left to FillGaps.
        cells.resize(head.size());
        Row row{Place(), std::vector<std::string>(sheet.columns.size())};
        for (std::size_t i = 0; i < head.size(); ++i)
            if (head[i].column && !head[i].across) row.cells[*head[i].column] = cells[i];
        // Adding rows can move the others in memory, so the pointer into them is dropped first.
        value = nullptr;
        if (!IsWide()) return sheet.rows.push_back(row);
        // Under the head "tank | 1 | 2" the row "7 | 50 | 60" becomes (7, 1, 50) and (7, 2, 60).
        // The cell goes to the last column declared, so that one must hold the values of a wide
        // table.
        for (std::size_t i = 0; i < head.size(); ++i) {
            if (!head[i].across) continue;
            Row& one = sheet.rows.emplace_back(row);
            one.place += ": " + *head[i].across;
            one.cells[*head[i].column] = *head[i].across;
            one.cells.back() = cells[i];
        }
    }

    // "    column: value" below a row; lines that are indented more go on with the value.
    void ReadValue(const std::string& line) {
        // firstRow keeps a value from reaching into the rows of an earlier file. A wide row has
        // become several, so no single one could take the value.
        if (sheet.rows.size() == firstRow || IsWide())
            return Complain("a value without a row of its own above it");
        const std::size_t colon = line.find(':');
        // A continuation may hold colons: "note: a" with the deeper line "b: c" below it gives "a
        // b: c".
        if (Indent(line) > 4 && value) {
            *value += (value->empty() ? "" : " ") + Trim(line);
        } else if (colon == std::string::npos) {
            Complain("expected 'column: value'");
        } else if (const auto column = FindColumn(Trim(line.substr(0, colon)))) {
            value = &sheet.rows.back().cells[*column];
            *value = Trim(line.substr(colon + 1));
        }
    }

    void FillGaps() {
        // Rows of earlier files were filled by their own reader. Place() would name the end of the
        // file by now, so complaints use the place kept in the row.
        for (Row& row : std::span(sheet.rows).subspan(firstRow)) {
            for (std::size_t i = 0; i < row.cells.size(); ++i) {
                if (!row.cells[i].empty()) continue;
                if (sheet.columns[i].fallback)
                    row.cells[i] = *sheet.columns[i].fallback;
                else
                    problems.push_back(row.place + ": column " + sheet.columns[i].name + " needs a value");
            }
        }
    }

    Problems& problems;
    Sheet& sheet;
    std::string shown;
    std::size_t firstRow; // of this file
    std::vector<std::string> lines;
    // Counts from 0, and Place adds 1. ReadHead moves it as well as the loop in Read.
    std::size_t number = 0;
    bool inColumns = false;
    std::vector<Heading> head;    // of the rows below it
    std::string* value = nullptr; // the one that deeper lines go on with
};

} // namespace

std::vector<std::filesystem::path> FilesIn(const std::filesystem::path& folder,
                                           const std::string& extension) {
    std::vector<std::filesystem::path> files;
    if (std::filesystem::is_directory(folder))
        for (const auto& entry : std::filesystem::directory_iterator(folder))
            if (entry.path().extension() == extension) files.push_back(entry.path());
    // The order of a directory is unspecified; sorting keeps rowids and the order of rules the
    // same from run to run.
    std::sort(files.begin(), files.end());
    return files;
}

Sheet ReadSheet(const std::filesystem::path& path, Problems& problems) {
    Sheet sheet{.name = path.stem().string(), .file = path.filename().string()};
    SheetReader(sheet, path, sheet.file, problems).Read();
    for (const auto& more : FilesIn(path.parent_path() / sheet.name, ".txt"))
        SheetReader(sheet, more, sheet.name + "/" + more.filename().string(), problems).Read();
    return sheet;
}

} // namespace Tables
