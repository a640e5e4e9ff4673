/*
 * Tries five loaders with names that stay below their root and with names that lead out of it. The
 * fixture writes the same four files inside the assets and beside them, so a loader that gets out
 * does find a file, and a refusal can not be mistaken for a missing one. Each loader is wrapped in
 * a function that takes a folder and tells whether something was found, so one loop puts the same
 * four names to all. Folders and language are shared by the whole program and are put back at the
 * end.
 */
#include <filesystem>
#include <functional>
#include <stdexcept>
#include <string>

#include <gtest/gtest.h>

#include "data/db/SqlFile.h"
#include "engine/core/EngineLog.h"
#include "engine/core/Files.h"
#include "engine/draw/Material.h"
#include "engine/draw/Texture.h"
#include "engine/templates/Template.h"
#include "engine/ui/Phrases.h"
#include "fixtures/Paths.h"

namespace {

using namespace Engine;

// The same files lie below the assets and beside them.
class AssetNames : public testing::Test {
protected:
    AssetNames() {
        Folders::Install({folder / "assets", folder / "data", folder / "scratch"});
        // The dots in in..side are part of a plain name and no step upwards, so a search for two
        // dots anywhere would refuse too much. Some loaders look in the assets themselves and some
        // one folder deeper, which is why the folder exists at three places.
        for (const char* place :
             {"assets/in..side", "assets/Texts/in..side", "assets/Config/in..side", "out"}) {
            std::filesystem::create_directories(folder / place);
            Files::Write(folder / place / "it.xml", "<object/>");
            Files::Write(folder / place / "it.png", Texture(1, 1).ToPng());
            Files::Write(folder / place / "it.material", "");
            Files::Write(folder / place / "it.txt", "Key = text");
        }
    }
    ~AssetNames() override {
        Folders::Install(before);
        Phrases::SetLanguage(language);
    }

    // Members are set before the constructor's body installs the test's folders, so these two
    // still hold the earlier state.
    const Folders before = Folders::Current();
    const std::string language = Phrases::Language();
    TemporaryFolder folder;
    LogCapture log;
};

TEST_F(AssetNames, NeverLeadOutside) {
    const struct {
        const char* what;
        const char* up; // from where the loader looks
        std::function<bool(const std::string&)> finds;
    } loaders[] = {
        {"layout", "../", [](const std::string& place) { return !!Template::Load(place + "/it"); }},
        {"picture", "../", [](const std::string& place) { return !!Texture::Find(place + "/it"); }},
        {"material", "../", [](const std::string& place) { return !!Material::Find(place + "/it"); }},
        {"language", "../../",
         [](const std::string& place) {
             // A refused language must also drop the texts of the one before, or Key would still
             // be found from in..side.
             Phrases::SetLanguage(place);
             return Phrases::Find("Key").has_value();
         }},
        {"statements", "../../",
         [](const std::string& place) {
             try {
                 const SqlFile file(place + "/it.xml");
                 return true;
             } catch (const std::runtime_error&) {
                 return false;
             }
         }},
    };
    for (const auto& [what, up, finds] : loaders) {
        EXPECT_TRUE(finds("in..side")) << what;
        EXPECT_FALSE(finds(up + std::string("out"))) << what;
        // This name first goes down into a real folder and then climbs, which a look at its
        // beginning alone would miss.
        EXPECT_FALSE(finds("in..side/../" + std::string(up) + "out")) << what;
        // Joining a path with an absolute one yields the absolute one, so the root would simply be
        // lost.
        EXPECT_FALSE(finds((folder / "out").string())) << what;
    }
    EXPECT_TRUE(log.Contains("../out/it.xml is no name below the assets"));
    // The zero is added as a character because a literal would end at it. The file it.txt exists,
    // so a name cut there could be opened.
    EXPECT_FALSE(Material::Find(std::string("in..side/it.txt") + '\0')) << "a zero would cut the ending off";
}

} // namespace
