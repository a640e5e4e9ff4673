/*
 * Forwards named events to the statistics and attribution kits. Both Record methods go through
 * Send, which skips a kit that the build lacks, so callers needn't ask.
 */
#include "program/bridges/TrackEventManager.h"

#include "Settings.h"
#include "program/channels/VendorKits.h"

using Client::SDK::VendorKits;

namespace {

void Send(VendorKits::Kit kit, const std::string& name, const std::string& type,
          const std::string& parameter) {
    VendorKits& kits = VendorKits::Current();
    if (kits.Has(kit)) kits.Call(kit, "SendEvent", {name, type, parameter});
}

} // namespace

TrackEventManager& TrackEventManager::Instance() {
    // Made at the first use, so the constructor has set up the kits before the first event is
    // sent.
    static TrackEventManager instance;
    return instance;
}

TrackEventManager::TrackEventManager() {
    // Each kit is tested by itself, because a build can have one without the other.
    VendorKits& kits = VendorKits::Current();
    if (kits.Has(VendorKits::Kit::Statistics)) kits.Call(VendorKits::Kit::Statistics, "setContext");
    if (kits.Has(VendorKits::Kit::Attribution))
        kits.Call(VendorKits::Kit::Attribution, "Configure", {Settings::AttributionKey});
}

void TrackEventManager::RecordFireBaseTrackEvent(const std::string& name, const std::string& type,
                                                 const std::string& parameter) {
    Send(VendorKits::Kit::Statistics, name, type, parameter);
}

void TrackEventManager::RecordAppsflyerTrackEvent(const std::string& name, const std::string& type,
                                                  const std::string& parameter) {
    Send(VendorKits::Kit::Attribution, name, type, parameter);
}
