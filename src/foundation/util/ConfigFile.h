#pragma once

#include "foundation/util/ConfigFileWatcher.h"

namespace Corvane::Common {

// A ConfigFileWatcher that writes into the log what it does.
class ConfigFile : public Tidewire::Common::ConfigFileWatcher {
public:
    static void Watch(const std::string& fileName, const Tidewire::Common::ConfigFileHandler& handler);
    static void OnFileChanged(const Tidewire::Common::FileChange& change);
};

} // namespace Corvane::Common
