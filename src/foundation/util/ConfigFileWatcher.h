#pragma once

#include <functional>
#include <string>
#include <unordered_map>
#include <vector>

namespace Corvane::Tidewire::Common {

// Gets the name of the changed file.
using ConfigFileHandler = std::function<void(const std::string& name)>;

struct FileChange {
    std::string FullPath;
    std::string Name; // without its folder
};

// Tells handlers of changed configuration files. The client's files come with the program and never change,
// so Watch keeps no handler here; servers that share the tool box do.
class ConfigFileWatcher {
public:
    static void Watch(const std::string& fileName, const ConfigFileHandler& handler);
    static void OnFileChanged(const FileChange& change);

protected:
    static void Dispatch(const FileChange& change, bool isLogged);

    static std::string _configFullPath;
    // The handlers by path below that folder.
    static std::unordered_map<std::string, std::vector<ConfigFileHandler>> _configFileWatchHandlers;
};

} // namespace Corvane::Tidewire::Common
