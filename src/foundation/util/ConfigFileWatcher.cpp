/*
 * Passes a file change to the handlers filed under the file's path below the configuration folder.
 * Both OnFileChanged methods lead to Dispatch and differ only in whether it logs; neither Watch
 * files a handler, and a change whose path has no entry in the map ends there quietly.
 */
#include "foundation/util/ConfigFile.h"

#include <filesystem>

#include "engine/core/EngineLog.h"

namespace Corvane::Tidewire::Common {

std::string ConfigFileWatcher::_configFullPath;
std::unordered_map<std::string, std::vector<ConfigFileHandler>> ConfigFileWatcher::_configFileWatchHandlers;

void ConfigFileWatcher::Watch(const std::string&, const ConfigFileHandler&) {}

void ConfigFileWatcher::OnFileChanged(const FileChange& change) { Dispatch(change, false); }

void ConfigFileWatcher::Dispatch(const FileChange& change, bool isLogged) {
    // Works on the text of the paths alone, without the disk: /a/conf/x/y.json below /a/conf gives
    // the key x/y.json.
    const std::string path =
        std::filesystem::path(change.FullPath).lexically_relative(_configFullPath).generic_string();
    const auto found = _configFileWatchHandlers.find(path);
    if (found == _configFileWatchHandlers.end()) return;
    const std::vector<ConfigFileHandler> handlers = found->second; // a copy, since a handler may add others
    if (isLogged)
        Engine::EngineLog::Error("config file {0} changed with {1} handlers", path, handlers.size());
    for (const ConfigFileHandler& handler : handlers)
        handler(change.Name);
}

} // namespace Corvane::Tidewire::Common

namespace Corvane::Common {

void ConfigFile::Watch(const std::string& fileName, const Tidewire::Common::ConfigFileHandler&) {
    Engine::EngineLog::Error("ConfigFile.Watch {0}", fileName);
}

void ConfigFile::OnFileChanged(const Tidewire::Common::FileChange& change) { Dispatch(change, true); }

} // namespace Corvane::Common
