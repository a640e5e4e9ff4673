#pragma once

#include <string>

// Reports what players do to the services that measure advertising.
class TrackEventManager {
public:
    static TrackEventManager& Instance();

    // Nothing happens where the service is missing.
    void RecordAppsflyerTrackEvent(const std::string& name, const std::string& type,
                                   const std::string& parameter);
};
