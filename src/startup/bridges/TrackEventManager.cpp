/*
 * Writes only an event's name to the log; type and parameter are dropped. The shared instance is
 * created on first use.
 */
#include "startup/bridges/TrackEventManager.h"

#include "engine/core/EngineLog.h"

TrackEventManager& TrackEventManager::Instance() {
    static TrackEventManager instance;
    return instance;
}

void TrackEventManager::RecordAppsflyerTrackEvent(const std::string& name, const std::string&,
                                                  const std::string&) {
    Engine::EngineLog::Normal("Nobody takes the event {0} yet", name);
}
