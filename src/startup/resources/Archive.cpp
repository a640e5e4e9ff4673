/*
 * Unpacks a zip archive that lies in memory into a folder, by means of libzip. Unpack walks the
 * entries by index, lets SafePath judge each name and copies the contents block by block, while
 * one counter runs over all files. A refused name is only logged, but a damaged entry or a failed
 * write throws and ends the whole run.
 */
#include "startup/resources/Archive.h"

#include <algorithm>
#include <array>
#include <fstream>
#include <memory>
#include <optional>
#include <stdexcept>
#include <string>

#include <zip.h>

#include "engine/core/EngineLog.h"

namespace Client {

namespace {

constexpr std::size_t kBlockSize = 64 << 10;
constexpr std::uint64_t kMostBytes = std::uint64_t{2} << 30; // of all files together

using Zip = std::unique_ptr<zip_t, void (*)(zip_t*)>;
using ZipFile = std::unique_ptr<zip_file_t, int (*)(zip_file_t*)>;

Zip Open(std::string_view bytes) {
    if (bytes.empty()) throw std::runtime_error("no archive"); // the library would begin a new archive
    zip_error_t error;
    zip_error_init(&error);
    // The 0 leaves the buffer with the caller and libzip makes no copy, so the bytes have to
    // outlive the Zip.
    zip_source_t* const source = zip_source_buffer_create(bytes.data(), bytes.size(), 0, &error);
    Zip zip(source ? zip_open_from_source(source, ZIP_RDONLY, &error) : nullptr, zip_discard);
    if (!zip) {
        // An opened archive owns its source; only after a failure does it still have to be freed
        // here.
        if (source) zip_source_free(source);
        // Copied into a string, since zip_error_fini may free the text.
        const std::string reason = zip_error_strerror(&error);
        zip_error_fini(&error);
        throw std::runtime_error("no archive: " + reason);
    }
    return zip;
}

// None for a path that doesn't stay below the folder.
std::optional<std::filesystem::path> SafePath(std::string name) {
    std::replace(name.begin(), name.end(), '\\', '/');
    // Normalizing comes before the check, so detours are resolved: "a/../b" passes as "b", while
    // "a/../../b" becomes "../b" and is refused.
    const std::filesystem::path path = std::filesystem::path(name).lexically_normal();
    const bool isFile = path.has_filename() && path != ".";
    if (!isFile || path.is_absolute() || name.find(':') != std::string::npos || *path.begin() == "..")
        return std::nullopt;
    return path;
}

} // namespace

std::vector<std::filesystem::path> Archive::Unpack(std::string_view bytes,
                                                   const std::filesystem::path& folder) {
    const Zip zip = Open(bytes);
    std::vector<std::filesystem::path> files;
    std::uint64_t written = 0;
    for (zip_int64_t i = 0; i < zip_get_num_entries(zip.get(), 0); ++i) {
        const char* const raw = zip_get_name(zip.get(), i, ZIP_FL_ENC_GUESS);
        const std::string name = raw ? raw : "";
        // Folder entries are skipped; folders arise below as parents of files, so an empty one
        // isn't made.
        if (name.empty() || name.ends_with('/') || name.ends_with('\\')) continue;
        const auto path = SafePath(name);
        if (!path) {
            Engine::EngineLog::Error("The archive's file '{0}' is refused", name);
            continue;
        }
        const std::filesystem::path target = folder / *path;
        Engine::EngineLog::Normal("Unpacks {0}", target.string());
        std::filesystem::create_directories(target.parent_path());
        const ZipFile entry(zip_fopen_index(zip.get(), i, 0), zip_fclose);
        if (!entry) throw std::runtime_error(name + ": " + zip_strerror(zip.get()));
        std::ofstream file(target, std::ios::binary | std::ios::trunc);
        std::array<char, kBlockSize> block;
        zip_int64_t size;
        while ((size = zip_fread(entry.get(), block.data(), block.size())) > 0) {
            written += static_cast<std::uint64_t>(size);
            // Counts the bytes really unpacked, not the sizes that the archive states, and stops
            // before the block is written.
            if (written > kMostBytes) throw std::runtime_error("the archive holds too much");
            file.write(block.data(), size);
        }
        if (size < 0) throw std::runtime_error(name + ": " + zip_file_strerror(entry.get()));
        // Closing flushes the last bytes, so a full disk may show only in the check after it.
        file.close();
        if (!file) throw std::runtime_error(target.string() + " can't be written");
        files.push_back(*path);
    }
    return files;
}

} // namespace Client
