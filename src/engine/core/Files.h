#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

#include "engine/reflect/Marks.h"

namespace Engine {

// Where the program keeps and finds its files. Set once at start.
struct REFL(hidden) Folders {
    std::filesystem::path assets;  // read only: what comes with the program
    std::filesystem::path data;    // persistent: downloads, databases, preferences
    std::filesystem::path scratch; // may be emptied between two starts

    static const Folders& Current();
    // Creates data and scratch when they are missing, for this user alone.
    static void Install(Folders folders);
};

namespace Files {

// The path of a file below the assets: "UI/Shop/Shop.xml". Names also come from servers and scripts, so every
// loader asks here. A name that is absolute or has ".." in it is logged and gives the empty path, at which no
// file is found; so give the whole name and add nothing to the answer.
std::filesystem::path Asset(std::string_view name);

// None when the file is missing or can't be read.
std::optional<std::string> Read(const std::filesystem::path& path);

// The file holds the old or the new content at every moment, never a part. Throws std::runtime_error.
void Write(const std::filesystem::path& path, std::string_view content);

} // namespace Files

} // namespace Engine
