#include "foundation/logging/EngineLogger.h"

#include "engine/core/EngineLog.h"

using Corvane::Tidewire::Common::LogLevel;
using Engine::LogChannel;

Ptr<Logger> EngineLogger::CreateLogger(const std::string&) { return MakePtr<EngineLogger>(); }

void EngineLogger::Write(LogLevel level, std::string_view text) {
    const LogChannel channel = level >= LogLevel::Error  ? LogChannel::Error
                               : level == LogLevel::Warn ? LogChannel::Warning
                                                         : LogChannel::Normal;
    Engine::EngineLog::Write(channel, text);
}
