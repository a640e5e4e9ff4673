/*
 * Loads and shows a rewarded video through the vendor's advertising kit. UserChoseToWatchAd starts
 * the waiting and the loading. From then on the kit's events drive the rest through OnAdEvent,
 * which ends the waiting, shows the video once it is loaded and sends the request for the reward.
 */
#include "program/bridges/GoogleMobileAdsTool.h"

#include <map>

#include "Settings.h"
#include "engine/core/EngineLog.h"
#include "engine/scene/KeepFirst.h"
#include "foundation/timing/SafeInvoke.h"
#include "program/channels/VendorKits.h"
#include "session/service/OnlineManager.h"

using Client::SDK::VendorKits;

namespace {

struct AdEvent {
    const char* line;
    bool endsWaiting;
};

// Lines that end in a space are continued with the event's values. Opening alone leaves the
// waiting as it is.
const std::map<std::string, AdEvent> adEvents = {
    {"Loaded", {"HandleRewardedAdLoaded event received", true}},
    {"FailedToLoad", {"HandleRewardedAdFailedToLoad event received with message: ", true}},
    {"Opening", {"HandleRewardedAdOpening event received", false}},
    {"FailedToShow", {"HandleRewardedAdFailedToShow event received with message: ", true}},
    {"Closed", {"HandleRewardedAdClosed event received", true}},
    {"Rewarded", {"HandleRewardedAdRewarded event received for ", true}},
};

} // namespace

Engine::Ref<GoogleMobileAdsTool> GoogleMobileAdsTool::Instance;

void GoogleMobileAdsTool::OnCreate() {
    if (!Engine::KeepFirst(Instance, *this)) return;
    VendorKits::Current().Call(VendorKits::Kit::Advertising, "Initialize", {},
                               [](const auto&, const auto&) { Engine::EngineLog::Error("AD Initialized"); });
}

void GoogleMobileAdsTool::UserChoseToWatchAd() {
    VendorKits& kits = VendorKits::Current();
    // Without the kit nothing would ever end the waiting.
    if (!kits.Has(VendorKits::Kit::Advertising)) {
        Engine::EngineLog::Error("This build shows no videos");
        return;
    }
    OnlineManager::Wait(true);
    // The kit's answer goes through SafeInvoke to reach the main thread. Event and values are
    // copied because they may be needed after the callback has returned, and self is tested
    // because the component may be gone by then.
    kits.Call(VendorKits::Kit::Advertising, "LoadRewardedAd", {Settings::AdUnit},
              [self = Engine::Ref(this)](const std::string& event, const VendorKits::Texts& values) {
                  SafeInvoke::Run([self, event, values] {
                      if (self) self->OnAdEvent(event, values);
                  });
              });
}

void GoogleMobileAdsTool::OnAdEvent(const std::string& event, const std::vector<std::string>& values) {
    const auto known = adEvents.find(event);
    // Events that the table doesn't list are dropped without a log line.
    if (known == adEvents.end()) return;
    std::string line = known->second.line;
    for (std::size_t i = 0; i < values.size(); ++i)
        line += (i ? " " : "") + values[i];
    Engine::EngineLog::Error(line);
    if (known->second.endsWaiting) OnlineManager::Wait(false);
    if (event == "Loaded") VendorKits::Current().Call(VendorKits::Kit::Advertising, "Show");
    if (event == "Rewarded") OnlineManager::RequestAsync("Player.AdReward", nullptr);
}
