#include "Builder.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>

namespace {

// In the order of their names, so that two builds do the same.
std::vector<std::filesystem::path> FilesIn(const std::filesystem::path& folder,
                                           const std::string& extension) {
    std::vector<std::filesystem::path> files;
    if (std::filesystem::is_directory(folder))
        for (const auto& entry : std::filesystem::directory_iterator(folder))
            if (entry.path().extension() == extension) files.push_back(entry.path());
    std::sort(files.begin(), files.end());
    return files;
}

} // namespace

// make_tables FOLDER DATABASE: builds the encrypted database from the tables in the folder. The key comes in
// the environment variable TABLE_KEY.
int main(int count, char** arguments) {
    const char* key = std::getenv("TABLE_KEY");
    if (count != 3 || !key) {
        std::fputs("usage: TABLE_KEY=... make_tables FOLDER DATABASE\n", stderr);
        return 2;
    }
    const std::filesystem::path folder = arguments[1];
    Tables::Problems problems;
    try {
        Tables::Builder builder(problems);
        for (const auto& file : FilesIn(folder, ".txt"))
            builder.AddSheet(file, false);
        for (const auto& file : FilesIn(folder / "designs", ".txt"))
            builder.AddSheet(file, true);
        for (const auto& file : FilesIn(folder / "rules", ".sql"))
            builder.RunRules(file);
        builder.CheckValues();
        for (const auto& file : FilesIn(folder, ".sql"))
            builder.RunChecks(file);
        if (problems.empty()) builder.Write(arguments[2], key);
    } catch (const std::exception& error) {
        problems.emplace_back(error.what());
    }
    for (const std::string& problem : problems)
        std::fprintf(stderr, "%s\n", problem.c_str());
    return problems.empty() ? 0 : 1;
}
