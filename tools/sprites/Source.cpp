/*
 * Reads files, numbers and XML for the rest of the tool, and ties faults to their lines. XmlFile
 * keeps the text beside the parsed document, because Where counts line breaks in it.
 */
#include "Source.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <fstream>
#include <sstream>

namespace Sprites {

std::string ReadFile(const std::filesystem::path& path) {
    std::ifstream file(path, std::ios::binary);
    if (!file) throw Fault("there is no file " + path.string());
    return (std::ostringstream() << file.rdbuf()).str();
}

// Looks at the folder itself, not below it. The system lists files in no fixed order, so they are
// sorted.
std::vector<std::filesystem::path> FilesIn(const std::filesystem::path& folder, std::string_view ending) {
    std::vector<std::filesystem::path> files;
    for (const auto& entry : std::filesystem::directory_iterator(folder))
        if (entry.path().extension() == ending) files.push_back(entry.path());
    std::ranges::sort(files);
    return files;
}

std::optional<double> ToNumber(std::string_view word) {
    double number = 0;
    const auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), number);
    // Refuses "12px", where the parser stops early, and "inf" and "nan", which it accepts.
    if (error != std::errc() || end != word.data() + word.size() || !std::isfinite(number))
        return std::nullopt;
    return number;
}

XmlFile::XmlFile(std::filesystem::path file, Problems& problems)
    : path(std::move(file)),
      text(ReadFile(path)) {
    const pugi::xml_parse_result result = document.load_buffer(text.data(), text.size());
    if (result) return;
    problems.push_back(Where(result.offset) + ": " + result.description());
    // The parser leaves what it read before the fault; without the reset, callers would walk half
    // a file.
    document.reset();
}

std::string XmlFile::Where(std::ptrdiff_t offset) const {
    const std::string_view before = std::string_view(text).substr(0, static_cast<std::size_t>(offset));
    return path.string() + ":" + std::to_string(1 + std::ranges::count(before, '\n'));
}

} // namespace Sprites
