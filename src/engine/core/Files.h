#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

namespace Engine {

// Where the program keeps and finds its files. Set once at start.
struct Folders {
    std::filesystem::path assets;  // read only: what comes with the program
    std::filesystem::path data;    // persistent: downloads, databases, preferences
    std::filesystem::path scratch; // may be emptied between two starts

    static const Folders& Current();
    // Creates data and scratch when they are missing, for this user alone.
    static void Install(Folders folders);
};

namespace Files {

// None when the file is missing or can't be read.
std::optional<std::string> Read(const std::filesystem::path& path);

// The file holds the old or the new content at every moment, never a part. Throws std::runtime_error.
void Write(const std::filesystem::path& path, std::string_view content);

} // namespace Files

} // namespace Engine
