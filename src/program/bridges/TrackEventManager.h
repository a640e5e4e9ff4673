#pragma once

#include <string>

// Reports what players do to the services that measure advertising. Nothing happens where a service is
// missing.
class TrackEventManager {
public:
    static TrackEventManager& Instance();

    void RecordFireBaseTrackEvent(const std::string& name, const std::string& type,
                                  const std::string& parameter);
    void RecordAppsflyerTrackEvent(const std::string& name, const std::string& type,
                                   const std::string& parameter);

private:
    TrackEventManager();
};
