#pragma once

#include <filesystem>
#include <string_view>
#include <vector>

namespace Client {

// A zip file with game data.
class Archive {
public:
    // Writes the files of the archive below the folder and gives their paths in it. A file whose path leads
    // out of the folder is refused, which is logged. Throws std::runtime_error for a damaged archive and when
    // there is no room; what was written until then stays.
    static std::vector<std::filesystem::path> Unpack(std::string_view zip,
                                                     const std::filesystem::path& folder);
};

} // namespace Client
