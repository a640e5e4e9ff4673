#pragma once

#include <filesystem>
#include <string>

namespace LocalWorld {

class World;

// The players, groups and chat lines of a world in a folder, all in one file, so that they fit each other
// whenever the process ends. Teams and queues last only as long as the process.
class KeptWorld {
public:
    // Makes the folder. Throws std::runtime_error when another world is kept in it right now.
    explicit KeptWorld(const std::filesystem::path& folder);
    ~KeptWorld();
    KeptWorld(const KeptWorld&) = delete;
    KeptWorld& operator=(const KeptWorld&) = delete;

    // Into a world without players. Throws std::runtime_error for a damaged file, and leaves it alone.
    void Load(World& world);
    // Writes only what differs from the last time. A failure is told on the standard error, and the next call
    // tries again.
    void Save(const World& world);

private:
    std::filesystem::path file;
    int lock = -1;
    std::string saved;
    bool isFailing = false;
};

} // namespace LocalWorld
