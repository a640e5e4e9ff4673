#pragma once

#include <string>
#include <vector>

#include "engine/core/Ref.h"
#include "engine/scene/Component.h"

// Shows a video that the player is rewarded for. The first instance stays for the whole run.
class GoogleMobileAdsTool : public Engine::Component {
public:
    static Engine::Ref<GoogleMobileAdsTool> Instance;

    void UserChoseToWatchAd();

protected:
    void OnCreate() override;

private:
    // What the vendor's kit tells about the video, on the main thread.
    void OnAdEvent(const std::string& event, const std::vector<std::string>& values);
};
