#include "foundation/logging/Log.h"

#include <mutex>
#include <stdexcept>
#include <unordered_map>

#include "engine/core/Sandbox.h"
#include "foundation/logging/EngineLogger.h"

namespace Corvane::Tidewire::Common {

namespace {

struct Loggers {
    std::mutex lock;
    CreateLoggerFunc factory;
    std::unordered_map<std::string, Ptr<Logger>> byName;
};

Loggers& All() {
    static Loggers* loggers = new Loggers; // lines may still come when static objects go
    return Engine::Sandbox::Own(*loggers);
}

} // namespace

std::string Logger::WithError(std::string_view message, const std::exception& error) {
    // Exceptions carry no stack here: the last piece stays empty.
    return std::string(message) + "Exception:" + error.what() + "StackTrace:";
}

Ptr<Logger> Log::GetLogger(const std::string& name) {
    Loggers& loggers = All();
    std::lock_guard guard(loggers.lock);
    const auto found = loggers.byName.find(name);
    if (found != loggers.byName.end()) return found->second;
    if (!loggers.factory) throw std::logic_error("no factory of loggers is installed");
    const Ptr<Logger> made = loggers.factory(name);
    loggers.byName.emplace(name, made);
    return made;
}

void Log::Initialize(CreateLoggerFunc factory) {
    Loggers& loggers = All();
    std::lock_guard guard(loggers.lock);
    loggers.factory = std::move(factory);
}

Ptr<Logger> LateLogger::operator->() const {
    static const Ptr<Logger> before = EngineLogger::CreateLogger("");
    {
        Loggers& loggers = All();
        std::lock_guard guard(loggers.lock);
        if (!loggers.factory && !loggers.byName.contains(name)) return before;
    }
    return Log::GetLogger(name);
}

} // namespace Corvane::Tidewire::Common
