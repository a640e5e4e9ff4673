#include "../MadeFolder.h"
#include "Builder.h"

#include <cstdio>
#include <cstdlib>

// make_tables FOLDER DATABASE: builds the encrypted database from the tables in the folder. The key comes in
// the environment variable TABLE_KEY.
int main(int count, char** arguments) {
    const char* key = std::getenv("TABLE_KEY");
    if (count != 3 || !key) {
        std::fputs("usage: TABLE_KEY=... make_tables FOLDER DATABASE\n", stderr);
        return 2;
    }
    Tables::Problems problems;
    try {
        Tables::Builder builder(problems);
        builder.AddFolder(arguments[1]);
        MadeFolder::Lock(std::filesystem::absolute(arguments[2]).parent_path());
        if (problems.empty()) builder.Write(arguments[2], key);
    } catch (const std::exception& error) {
        problems.emplace_back(error.what());
    }
    for (const std::string& problem : problems)
        std::fprintf(stderr, "%s\n", problem.c_str());
    return problems.empty() ? 0 : 1;
}
