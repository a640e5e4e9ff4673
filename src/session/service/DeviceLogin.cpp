/*
 * Reads the device's identifiers and its network country through the engine's Device. Three
 * getters fill a static string when first needed, while the UUID is fetched on each call.
 */
#include "session/service/DeviceLogin.h"

#include "engine/core/EngineLog.h"
#include "engine/device/Device.h"

using Engine::Device;
using Engine::EngineLog;

std::string DeviceLogin::imei;
std::string DeviceLogin::android_id;
std::string DeviceLogin::countryCode;

std::string DeviceLogin::GetUUID() { return Device::Current().Id(); }

std::string DeviceLogin::IMEI() {
    try {
        const Device& device = Device::Current();
        // The permission is checked again on each call while the value is empty, so the first call
        // after it is granted can fill it.
        if (imei.empty() && device.HasPermission("android.permission.READ_PHONE_STATE"))
            imei = device.TelephonyId();
    } catch (const std::exception& error) {
        EngineLog::Error("{0}", error.what());
    }
    return imei;
}

std::string DeviceLogin::AndroidID() {
    try {
        if (android_id.empty()) android_id = Device::Current().SecureSetting("android_id");
    } catch (const std::exception&) {
        EngineLog::Error("Get Android ID Failed");
    }
    return android_id;
}

std::string DeviceLogin::CountryCode() {
    if (countryCode.empty()) countryCode = Device::Current().NetworkCountry();
    return countryCode;
}
