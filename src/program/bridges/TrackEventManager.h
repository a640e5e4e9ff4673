#pragma once

#include <string>

// Reports what players do to the services that measure advertising, as far as the build has them.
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
