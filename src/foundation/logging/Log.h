#pragma once

#include <exception>
#include <functional>
#include <string>
#include <string_view>
#include <utility>

#include "engine/core/Format.h"
#include "engine/core/Ptr.h"

namespace Corvane::Tidewire::Common {

enum class LogLevel { Debug, Info, Warn, Error, Fatal };

// Writes at five levels. The format forms fill {0}, the exception forms add what the exception says.
class Logger {
public:
    virtual ~Logger() = default;

    void Debug(std::string_view message) { Write(LogLevel::Debug, message); }
    void Info(std::string_view message) { Write(LogLevel::Info, message); }
    void Warn(std::string_view message) { Write(LogLevel::Warn, message); }
    void Error(std::string_view message) { Write(LogLevel::Error, message); }
    void Fatal(std::string_view message) { Write(LogLevel::Fatal, message); }

    void Debug(std::string_view message, const std::exception& e) {
        Write(LogLevel::Debug, WithError(message, e));
    }
    void Info(std::string_view message, const std::exception& e) {
        Write(LogLevel::Info, WithError(message, e));
    }
    void Warn(std::string_view message, const std::exception& e) {
        Write(LogLevel::Warn, WithError(message, e));
    }
    void Error(std::string_view message, const std::exception& e) {
        Write(LogLevel::Error, WithError(message, e));
    }
    void Fatal(std::string_view message, const std::exception& e) {
        Write(LogLevel::Fatal, WithError(message, e));
    }

    template <class... Args>
    void DebugFormat(std::string_view format, const Args&... args) {
        Write(LogLevel::Debug, Engine::Format(format, args...));
    }
    template <class... Args>
    void InfoFormat(std::string_view format, const Args&... args) {
        Write(LogLevel::Info, Engine::Format(format, args...));
    }
    template <class... Args>
    void WarnFormat(std::string_view format, const Args&... args) {
        Write(LogLevel::Warn, Engine::Format(format, args...));
    }
    template <class... Args>
    void ErrorFormat(std::string_view format, const Args&... args) {
        Write(LogLevel::Error, Engine::Format(format, args...));
    }
    template <class... Args>
    void FatalFormat(std::string_view format, const Args&... args) {
        Write(LogLevel::Fatal, Engine::Format(format, args...));
    }

    bool IsDebugEnabled = false;
    bool IsInfoEnabled = false;
    bool IsWarnEnabled = false;
    bool IsErrorEnabled = false;
    bool IsFatalEnabled = false;

protected:
    virtual void Write(LogLevel level, std::string_view text) = 0;

private:
    static std::string WithError(std::string_view message, const std::exception& error);
};

using CreateLoggerFunc = std::function<Ptr<Logger>(const std::string& name)>;

// Hands out one logger a name, made by the installed factory. Any thread.
class Log {
public:
    // Throws std::logic_error before a factory is installed.
    static Ptr<Logger> GetLogger(const std::string& name);
    // Loggers that were taken before keep working.
    static void Initialize(CreateLoggerFunc factory);
};

// Finds its logger at its first line, so that static objects can have one. Until a factory is installed its
// lines go to the engine's log.
class LateLogger {
public:
    explicit constexpr LateLogger(const char* name) : name(name) {}
    Ptr<Logger> operator->() const;

private:
    const char* name;
};

// The log for code that servers run as well, data and rules, and for the connection to them. The installed
// factory decides on levels and place. Screens, tanks and the battlefield write to the client's EngineLog.
inline constexpr LateLogger logger("DEF ");

} // namespace Corvane::Tidewire::Common

using Corvane::Tidewire::Common::LateLogger;
using Corvane::Tidewire::Common::Log;
using Corvane::Tidewire::Common::Logger;
using Corvane::Tidewire::Common::logger;
