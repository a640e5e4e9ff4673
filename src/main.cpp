#include <cstdio>
#include <exception>

#include "engine/core/EngineLog.h"
#include "engine/core/Files.h"
#include "engine/core/Preferences.h"
#include "engine/scene/World.h"
#include "engine/templates/Template.h"
#include "engine/window/Program.h"

namespace {

constexpr char kFirstScene[] = "SplashScene";

void Run(Engine::ProgramOptions options) {
    if (options.scene.empty()) options.scene = kFirstScene;
    Engine::InstallFolders(options);
    Engine::Preferences preferences(Engine::Folders::Current().data / "preferences");
    Engine::Preferences::Install(&preferences);
    Engine::World world;
    Engine::ReadScenesFromFiles(world);
    Engine::RunProgram(world, options, "Tank Battle");
}

} // namespace

int main(int count, char** arguments) {
    try {
        const auto options = Engine::ProgramOptions::Parse({arguments + 1, arguments + count});
        if (options.help)
            std::fputs(Engine::ProgramOptions::kHelp, stdout);
        else
            Run(options);
        return 0;
    } catch (const std::invalid_argument& error) {
        std::fprintf(stderr, "%s\n%s", error.what(), Engine::ProgramOptions::kHelp);
        return 2;
    } catch (const std::exception& error) {
        Engine::EngineLog::Error("{0}", error.what());
        return 1;
    }
}
