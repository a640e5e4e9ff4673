/*
 * Sends each log line to the captures that may hear it, then to the log file, then to the console.
 * One State with one mutex holds the switch, the file and the list of captures, and the same mutex
 * guards the lines inside each capture. A capture enters the list when it is built and leaves it
 * when it is destroyed.
 */
#include "engine/core/EngineLog.h"

#include <cstdio>
#include <exception>
#include <memory>
#include <mutex>
#include <stdexcept>

#include "engine/core/Sandbox.h"

namespace Engine {

namespace {

struct FileCloser {
    void operator()(std::FILE* file) const { std::fclose(file); }
};

struct State {
    std::mutex lock;
    bool enabled = true;
    std::unique_ptr<std::FILE, FileCloser> file;
    struct Listener {
        LogCapture* capture;
        const Sandbox* inside; // a capture made in a sandbox only hears that sandbox
    };
    std::vector<Listener> listeners;
};

// The log is never destroyed: static objects may still write when they go.
State& Log() {
    static State* state = new State;
    return *state;
}

const char* Mark(LogChannel channel) {
    switch (channel) {
    case LogChannel::Warning: return "W ";
    case LogChannel::Error: return "E ";
    default: return "  ";
    }
}

} // namespace

void EngineLog::Write(LogChannel channel, std::string_view text) {
    Sandbox* const sandbox = Sandbox::Current();
    // current_exception is set while a catch block runs, so what a handler logs in a sandbox is
    // also kept in that sandbox.
    if (sandbox && std::current_exception()) sandbox->exceptions.emplace_back(text);
    State& log = Log();
    std::lock_guard guard(log.lock);
    for (const auto& [capture, inside] : log.listeners)
        if (!inside || inside == sandbox) capture->lines.push_back({channel, std::string(text)});
    const int length = static_cast<int>(text.size());
    if (log.file) {
        // A string_view need not end in a zero byte, hence the explicit length.
        std::fprintf(log.file.get(), "%s%.*s\n", Mark(channel), length, text.data());
        std::fflush(log.file.get());
    }
    // One capture anywhere is enough to silence the console, even if it belongs to another sandbox
    // and didn't get this line.
    if (!log.enabled || !log.listeners.empty()) return;
    std::FILE* console = channel == LogChannel::Normal ? stdout : stderr;
    std::fprintf(console, "%.*s\n", length, text.data());
    std::fflush(console);
}

void EngineLog::SetEnabled(bool enabled) {
    State& log = Log();
    std::lock_guard guard(log.lock);
    log.enabled = enabled;
}

bool EngineLog::IsEnabled() {
    State& log = Log();
    std::lock_guard guard(log.lock);
    return log.enabled;
}

void EngineLog::SetFile(const std::filesystem::path& path) {
    // Opened before the lock is taken and before the old file is let go, so a failure leaves the
    // current log file in use. "a" appends, "e" keeps the handle from programs started later.
    std::unique_ptr<std::FILE, FileCloser> file(std::fopen(path.c_str(), "ae"));
    if (!file) throw std::runtime_error("the log file can't be opened: " + path.string());
    State& log = Log();
    std::lock_guard guard(log.lock);
    log.file = std::move(file);
}

LogCapture::LogCapture() {
    State& log = Log();
    std::lock_guard guard(log.lock);
    // The list holds the address of this object, which is why a capture can't be copied.
    log.listeners.push_back({this, Sandbox::Current()});
}

LogCapture::~LogCapture() {
    State& log = Log();
    std::lock_guard guard(log.lock);
    // Once this has run under the lock, no Write can reach the lines that are about to be
    // destroyed.
    std::erase_if(log.listeners, [this](const auto& one) { return one.capture == this; });
}

std::vector<LogLine> LogCapture::Lines() const {
    // Returns a copy, since other threads may append as soon as the lock is released.
    std::lock_guard guard(Log().lock);
    return lines;
}

std::vector<std::string> LogCapture::Lines(LogChannel channel) const {
    std::lock_guard guard(Log().lock);
    std::vector<std::string> found;
    for (const LogLine& line : lines)
        if (line.channel == channel) found.push_back(line.text);
    return found;
}

bool LogCapture::Contains(std::string_view part) const {
    std::lock_guard guard(Log().lock);
    for (const LogLine& line : lines)
        if (line.text.find(part) != std::string::npos) return true;
    return false;
}

void LogCapture::Clear() {
    std::lock_guard guard(Log().lock);
    lines.clear();
}

} // namespace Engine
