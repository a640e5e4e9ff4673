/*
 * Turns the recipes of the assets into packed sprites and index files, one job per atlas, and
 * prints what went wrong. Problems from the studio, from single recipes and from exceptions end up
 * in one list; it has to be empty for the result to be published and for the exit code to be 0.
 */
#include "../MadeFolder.h"
#include "ContactSheet.h"
#include "Studio.h"

#include <algorithm>
#include <cstdio>
#include <fstream>
#include <future>
#include <iterator>

namespace {

using namespace Sprites;
namespace fs = std::filesystem;

Problems MakeAtlas(const Studio& studio, const AtlasList& atlas, const fs::path& made) {
    Problems problems;
    fs::create_directories(made / atlas.name);
    for (const Recipe& recipe : atlas.recipes) {
        try {
            studio.Paint(recipe).Pack(made / atlas.name / (recipe.name + ".pixels"));
        } catch (const Fault& fault) {
            // The loop goes on after a bad recipe, so one run can report several.
            problems.push_back(recipe.where + ": " + fault.what());
        }
    }
    const fs::path index = made / (atlas.name + ".atlas");
    // The flush brings a failed write to light here; left to the destructor, it would go
    // unnoticed.
    if (!(std::ofstream(index) << atlas.Index() << std::flush))
        throw Fault(index.string() + " can't be written");
    return problems;
}

void MakeAll(const fs::path& assets, const fs::path& sheets, Problems& problems) {
    const IconFont font(ICON_FONT, ICON_NAMES);
    const Studio studio(assets, font, problems);
    if (!problems.empty()) return;
    const MadeFolder made(assets / "Made/Sprites");
    // Declared after font, studio and made, so it is destroyed before them: a future from
    // std::async waits for its thread, and no job outlives what it refers to, even when get()
    // throws.
    std::vector<std::future<Problems>> jobs;
    for (const AtlasList& atlas : studio.Atlases())
        jobs.push_back(
            std::async(std::launch::async, [&] { return MakeAtlas(studio, atlas, made.Aside()); }));
    // Taken in the order of the atlases, so the report doesn't depend on which thread ends first.
    for (std::future<Problems>& job : jobs)
        std::ranges::move(job.get(), std::back_inserter(problems));
    if (!problems.empty()) return;
    made.Publish();
    if (sheets.empty()) return;
    fs::create_directories(sheets);
    for (const AtlasList& atlas : studio.Atlases())
        if (!atlas.recipes.empty()) ContactSheet(atlas, studio).Write(sheets / (atlas.name + ".png"));
}

} // namespace

// make_sprites ASSETS [SHEETS]: paints the atlases of ASSETS/AtlasPrefab into ASSETS/Made/Sprites, and a
// contact sheet of each into the folder SHEETS.
int main(int count, char** arguments) {
    if (count != 2 && count != 3) {
        std::fputs("usage: make_sprites ASSETS [SHEETS]\n", stderr);
        return 2;
    }
    Problems problems;
    try {
        MakeAll(arguments[1], count == 3 ? arguments[2] : "", problems);
    } catch (const std::exception& error) {
        problems.emplace_back(error.what());
    }
    for (const std::string& problem : problems)
        std::fprintf(stderr, "%s\n", problem.c_str());
    return problems.empty() ? 0 : 1;
}
