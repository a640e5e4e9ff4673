#pragma once

#include <filesystem>
#include <set>
#include <stdexcept>
#include <utility>

#include <fcntl.h>
#include <sys/file.h>

// A folder that the build fills for the game. A game that runs meanwhile goes on reading from it, so new
// files are written aside, and take their places when all are there.
class MadeFolder {
public:
    explicit MadeFolder(std::filesystem::path path) : folder(std::move(path)) {
        std::filesystem::create_directories(folder);
        Lock(folder);
        std::filesystem::remove_all(aside);
        std::filesystem::create_directory(aside);
    }

    // Waits while another build fills the folder. Then the folder is this program's until it ends.
    static void Lock(const std::filesystem::path& folder) {
        if (::flock(::open(folder.c_str(), O_RDONLY | O_CLOEXEC), LOCK_EX) != 0)
            throw std::runtime_error("can't lock " + folder.string());
    }

    const std::filesystem::path& Aside() const { return aside; }

    // Moves the new files to their places, and removes older ones of the same kinds.
    void Publish() const {
        std::set<std::filesystem::path> made, kinds;
        for (const auto& entry : std::filesystem::recursive_directory_iterator(aside)) {
            const std::filesystem::path place = folder / entry.path().lexically_relative(aside);
            if (entry.is_directory()) {
                std::filesystem::create_directory(place);
            } else {
                std::filesystem::rename(entry, place);
                made.insert(place);
                kinds.insert(place.extension());
            }
        }
        std::filesystem::remove_all(aside);
        for (const auto& entry : std::filesystem::recursive_directory_iterator(folder))
            if (entry.is_regular_file() && kinds.contains(entry.path().extension()) &&
                !made.contains(entry.path()))
                std::filesystem::remove(entry);
    }

private:
    std::filesystem::path folder, aside = folder / ".new";
};
