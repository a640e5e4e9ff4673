/*
 * Formats a message and passes it to the installed logger, or to the engine's log when there is
 * none.
 */
#pragma once

#include <string>
#include <string_view>

#include "engine/core/EngineLog.h"
#include "engine/core/Format.h"

// Takes over the channel's log.
class IVLLog {
public:
    virtual ~IVLLog() = default;
    virtual void Write(const std::string& level, const std::string& text) = 0;
};

class VLLog {
public:
    // Not owned: whoever sets it must keep it alive until it is replaced or set to null.
    static inline IVLLog* Logger = nullptr; // none: the engine's log

    template <class... Values>
    static void Write(const std::string& level, std::string_view format, const Values&... values) {
        const std::string text = Engine::Format(format, values...);
        if (Logger)
            Logger->Write(level, text);
        else
            Engine::EngineLog::Normal("[{0}] {1}", level, text);
    }
};
