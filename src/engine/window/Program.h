#pragma once

#include <filesystem>
#include <span>
#include <string>

namespace Engine {

class World;

// What the command line says.
struct ProgramOptions {
    bool headless = false;
    int width = 1280, height = 720;
    std::filesystem::path log;               // every line is also written there
    std::filesystem::path data;              // empty: the player's own folder
    std::filesystem::path assets = "assets"; // beside the program when the working folder has none
    int frames = 0;                          // ends after so many; 0 runs until the window is closed
    std::filesystem::path picture;           // a PNG of the last frame
    std::filesystem::path sound;             // a WAV file of all that is heard, in place of the device
    std::string scene;                       // the first one; empty: the program's own choice
    bool help = false;

    static const char* const kHelp;
    // The arguments after the program's name. Throws std::invalid_argument with what is wrong.
    static ProgramOptions Parse(std::span<const char* const> arguments);
};

// Loads the scene and runs frames at their pace until the window is closed, a signal ends the process or the
// wanted number is reached. Throws std::runtime_error when the window, the scene or a file can't be made.
void RunProgram(World& world, const ProgramOptions& options, const std::string& title,
                const std::string& icon = "");

// RunProgram returns after this frame. Main thread only.
void EndProgram();

// Makes the folders of the options the process's own, and opens the log.
void InstallFolders(const ProgramOptions& options);

} // namespace Engine
