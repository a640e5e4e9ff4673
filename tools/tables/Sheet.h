#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <vector>

namespace Tables {

// What went wrong, one line each: "battles.txt:14: ...". The build shows all of them at once.
using Problems = std::vector<std::string>;

enum class Kind {
    Int,
    Real,
    Text,
    Ints,  // [1, 2]: whole numbers, since readers take a number with a point for 0
    Reals, // [1, 2.5]
    Items, // [[item id, amount], ...]
    Json,
};

struct Column {
    std::string name;
    Kind kind = Kind::Text;
    bool key = false;
    bool across = false; // its values stand in the head, and those of the last column below them
    std::string target;  // the table whose key every value must be, or empty
    // Stands where a row gives no value; never checked against the target.
    std::optional<std::string> fallback;
};

struct Row {
    std::string place;              // "battles.txt:14"
    std::vector<std::string> cells; // one for every column
};

// One table as people write it; tables/README.md describes the form.
struct Sheet {
    std::string name;
    std::string file;
    std::vector<Column> columns;
    std::vector<Row> rows;
};

// The files in the order of their names, so that two builds do the same.
std::vector<std::filesystem::path> FilesIn(const std::filesystem::path& folder, const std::string& extension);

// The file, and the further rows in the folder of the same name beside it.
Sheet ReadSheet(const std::filesystem::path& path, Problems& problems);

} // namespace Tables
