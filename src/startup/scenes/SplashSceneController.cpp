/*
 * Reports the start of the game to two trackers, asks for a permission, reads the server tag and
 * loads the next scene a second later. Nothing waits for the player's answer about the permission,
 * so a refusal doesn't hold up the start.
 */
#include "startup/scenes/SplashSceneController.h"

#include <exception>

#include "engine/core/EngineLog.h"
#include "engine/device/Device.h"
#include "engine/scene/World.h"
#include "program/GameConstants.h"
#include "program/bridges/TrackEventManager.h"
#include "program/channels/ChannelManager.h"

using namespace Engine;

namespace Client::UI::SplashScene {

void SplashSceneController::OnCreate() {
    PanelController::OnCreate();
    TrackEventManager::Instance().RecordFireBaseTrackEvent("游戏启动", "", "");
    TrackEventManager::Instance().RecordAppsflyerTrackEvent("游戏启动", "", "");
}

void SplashSceneController::Initialize() { StartRoutine(Begin()); }

Routine SplashSceneController::Begin() {
    constexpr const char* kPhoneState = "android.permission.READ_PHONE_STATE";
    if (!Device::Current().HasPermission(kPhoneState)) Device::Current().AskPermission(kPhoneState);
    // Comes before the scene is loaded, so that the next one finds the channel already set.
    TakeServerTag();
    co_await Seconds(1);
    GetWorld().GetScenes().Load(NextSceneName);
}

void SplashSceneController::TakeServerTag() {
    try {
        const std::string tag = ChannelManager::GetAndroidMetaData("SERVER_TAG");
        // Channel keeps its former value here, as it does when reading throws.
        if (tag.empty() || tag == "null") return;
        GameConstants::Channel = tag;
        EngineLog::Normal("SERVER_TAG: {0}", tag);
    } catch (const std::exception& error) {
        EngineLog::Error("The package's server tag can't be read: {0}", error.what());
    }
}

} // namespace Client::UI::SplashScene
