#pragma once

#include <string_view>

#include "engine/core/EngineLog.h"

// What a later piece of work fills in.
inline void NotYet(std::string_view what) { Engine::EngineLog::Normal("{0}: not yet", what); }
