#pragma once

#include "foundation/logging/Log.h"

// The client's logger: debug and info go to the engine's normal log, warnings to its warning log, errors and
// fatals to its error log. The level flags are there for callers that ask; nothing is held back by them.
class EngineLogger : public Logger {
public:
    static Ptr<Logger> CreateLogger(const std::string& name);

protected:
    void Write(Corvane::Tidewire::Common::LogLevel level, std::string_view text) override;
};
