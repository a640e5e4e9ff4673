#pragma once

#include <filesystem>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Format.h"

namespace Engine {

enum class LogChannel { Normal, Warning, Error };

struct LogLine {
    LogChannel channel;
    std::string text;
};

// The engine's log: three channels, written to the console while it is enabled. A file and captures see every
// line, also while it is switched off. Any thread may write.
class EngineLog {
public:
    static void Write(LogChannel channel, std::string_view text);

    template <class... Args>
    static void Normal(std::string_view format, const Args&... args) {
        Write(LogChannel::Normal, Filled(format, args...));
    }
    template <class... Args>
    static void Warning(std::string_view format, const Args&... args) {
        Write(LogChannel::Warning, Filled(format, args...));
    }
    template <class... Args>
    static void Error(std::string_view format, const Args&... args) {
        Write(LogChannel::Error, Filled(format, args...));
    }

    static void SetEnabled(bool enabled);
    static bool IsEnabled();

    // Lines are appended and flushed one by one. Throws std::runtime_error when the file can't be opened.
    static void SetFile(const std::filesystem::path& path);

private:
    // A text without arguments is written as it stands, braces included.
    template <class... Args>
    static std::string Filled(std::string_view format, const Args&... args) {
        if constexpr (sizeof...(Args) == 0)
            return std::string(format);
        else
            return Format(format, args...);
    }
};

// Sees every line while it lives, and keeps the console quiet. For tests and diagnosis.
class LogCapture {
public:
    LogCapture();
    ~LogCapture();
    LogCapture(const LogCapture&) = delete;
    LogCapture& operator=(const LogCapture&) = delete;

    std::vector<LogLine> Lines() const;
    std::vector<std::string> Lines(LogChannel channel) const;
    bool Contains(std::string_view part) const;
    void Clear();

private:
    friend class EngineLog;
    std::vector<LogLine> lines;
};

} // namespace Engine
