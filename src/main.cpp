/*
 * Starts the program and turns its outcome into an exit code. main splits the command line into
 * start options and engine options, then prints the help or calls Run, which sets up folders,
 * preferences and the world before the engine takes over. Errors travel as exceptions up to main:
 * 2 stands for std::invalid_argument, 1 for other standard exceptions.
 */
#include <cstdio>
#include <exception>
#include <vector>

#include "engine/core/EngineLog.h"
#include "engine/core/Files.h"
#include "engine/core/Preferences.h"
#include "engine/scene/World.h"
#include "engine/templates/Template.h"
#include "engine/window/Program.h"
#include "startup/ButtonPresser.h"
#include "startup/StartOptions.h"

namespace {

void PrintHelp(std::FILE* to) {
    std::fprintf(to, "%s%s%s", Engine::ProgramOptions::kHelp, Client::StartOptions::kHelp,
                 Engine::SeedAndDate::kHelp);
}

void Run(Engine::ProgramOptions options, const Client::StartOptions& start) {
    if (options.scene.empty()) options.scene = Client::StartOptions::kFirstScene;
    Engine::InstallFolders(options);
    // Needs the folders installed above, since its path comes from them. It is declared before the
    // world, and so destroyed after it.
    Engine::Preferences preferences(Engine::Folders::Current().data / "preferences");
    Engine::Preferences::Install(&preferences);
    Engine::World world;
    Engine::ReadScenesFromFiles(world);
    start.Apply();
    Engine::RunProgram(world, options, "Tank Battle", "AtlasPrefab/Logo/logo-sorel.png");
    Client::ButtonPresser::ThrowFailure();
}

} // namespace

int main(int count, char** arguments) {
    try {
        std::vector<const char*> words(arguments + 1, arguments + count);
        const auto start = Client::StartOptions::Take(words);
        const auto options = Engine::ProgramOptions::Parse(words);
        if (options.help)
            PrintHelp(stdout);
        else
            Run(options, start);
        return 0;
    } catch (const std::invalid_argument& error) {
        // std::invalid_argument is a std::exception too, so this handler must stand before the
        // general one.
        std::fprintf(stderr, "%s\n", error.what());
        PrintHelp(stderr);
        return 2;
    } catch (const std::exception& error) {
        Engine::EngineLog::SetEnabled(true); // the loading screen has switched it off
        Engine::EngineLog::Error("{0}", error.what());
        return 1;
    }
}
