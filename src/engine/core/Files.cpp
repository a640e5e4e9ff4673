/*
 * Keeps the program's folders and does its file access: asset names are checked and joined to the
 * assets folder, whole files are read into a string, and writes replace a file in one step.
 * Reading reports failure by an empty optional, writing by an exception.
 */
#include "engine/core/Files.h"

#include <algorithm>
#include <cerrno>
#include <cstdio>
#include <cstring>
#include <fcntl.h>
#include <fstream>
#include <stdexcept>
#include <unistd.h>

#include "engine/core/EngineLog.h"
#include "engine/core/Sandbox.h"

namespace Engine {

namespace {

Folders& InstalledFolders() {
    static Folders folders;
    return Sandbox::Own(folders);
}

[[noreturn]] void Fail(const char* what, const std::filesystem::path& path, int code) {
    throw std::runtime_error(std::string(what) + " " + path.string() + ": " + std::strerror(code));
}

} // namespace

const Folders& Folders::Current() { return InstalledFolders(); }

void Folders::Install(Folders folders) {
    // create_directories is true only if it made something, so a folder that was there keeps its
    // permissions. An error here throws before the new folders are installed.
    for (const std::filesystem::path& folder : {folders.data, folders.scratch})
        if (!folder.empty() && std::filesystem::create_directories(folder))
            std::filesystem::permissions(folder, std::filesystem::perms::owner_all);
    InstalledFolders() = std::move(folders);
}

std::filesystem::path Files::Asset(std::string_view name) {
    const std::filesystem::path path = name;
    // A zero byte would cut off the name, and with it the ending that the loader has added.
    if (path.is_relative() && std::find(path.begin(), path.end(), "..") == path.end() &&
        name.find('\0') == name.npos)
        return Folders::Current().assets / path;
    EngineLog::Error("{0} is no name below the assets", name);
    return {};
}

std::optional<std::string> Files::Read(const std::filesystem::path& path) {
    std::ifstream file(path, std::ios::binary);
    if (!file) return std::nullopt;
    constexpr std::size_t kBlock = 1 << 16;
    std::string content;
    // Each round adds room for 64 KiB and trims it to what arrived. A file of 70000 bytes gives
    // 65536, then 4464; that short read ends the loop.
    for (std::size_t size = 0; file; content.resize(size)) {
        content.resize(size + kBlock);
        size += static_cast<std::size_t>(file.read(&content[size], kBlock).gcount());
    }
    // Reaching the end sets only eof and fail; bad means a real read error.
    if (file.bad()) return std::nullopt;
    return content;
}

void Files::Write(const std::filesystem::path& path, std::string_view content) {
    // Beside the target, so the rename stays within one file system; the process id keeps two
    // processes from sharing the temporary file.
    const std::filesystem::path beside = path.string() + "." + std::to_string(::getpid()) + ".new";
    const int file = ::open(beside.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
    if (file < 0) Fail("can't write", path, errno);
    int failure = 0;
    // write may take only a part, or be interrupted by a signal before it takes anything; both
    // just go round again.
    for (std::string_view rest = content; !rest.empty() && failure == 0;) {
        const ssize_t written = ::write(file, rest.data(), rest.size());
        if (written >= 0)
            rest.remove_prefix(static_cast<std::size_t>(written));
        else if (errno != EINTR)
            failure = errno;
    }
    // The content must reach the disk before the rename, or a crash could leave the new name on an
    // incomplete file.
    if (failure == 0 && ::fsync(file) != 0) failure = errno;
    if (::close(file) != 0 && failure == 0) failure = errno;
    if (failure == 0 && std::rename(beside.c_str(), path.c_str()) != 0) failure = errno;
    if (failure == 0) return;
    ::unlink(beside.c_str());
    Fail("can't write", path, failure);
}

} // namespace Engine
