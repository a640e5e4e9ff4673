#pragma once

#include <string>

// What tells this device from others. Values that the system has given are kept; an empty one is asked for
// again. Main thread only.
class DeviceLogin {
public:
    static std::string GetUUID();
    static std::string IMEI(); // empty until the player allows it
    static std::string AndroidID();
    static std::string CountryCode(); // of the telephone network; may throw what the system throws
    static std::string Idfa() { return {}; }
    static std::string Idfv() { return {}; }

private:
    static std::string imei;
    static std::string android_id;
    static std::string countryCode;
};
