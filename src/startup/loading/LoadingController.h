#pragma once

#include <string>

#include "engine/sound/VideoPlayer.h"
#include "foundation/events/NotificationCenter.h"
#include "startup/loading/LoadingPresenter.h"
#include "ui/framework/PanelController.h"

namespace Client::UI::Loading {

// Starts the game, in a fixed order: downloads, tables, the channel, the servers, the language, the sign-in.
// Every sign-out and every failure that can't be mended leads back here, to a fresh start.
class LoadingController : public PanelController<LoadingPresenter> {
public:
    void ShowSeverSelectionUI() { Presenter().ShowSeverSelectionUI(); }

    // The stored language if the game has it, else that of the system.
    static void SetLanguage();
    // The same for the interface's own texts, before there are tables. Stores nothing.
    static void SetFirstLanguage();
    static std::string GetLanguageKey();
    static std::int32_t GetLanguagePrototypeId(const std::string& key);

protected:
    void OnCreate() override;
    void OnStart() override {} // OnCreate calls HotfixHook itself

private:
    void LoadVideo();
    void PlayVideo();
    void CheckHotUpdate();
    Engine::Routine CheckHotUpdate1();
    void ShowChannelLogin();

    void SetSliderValue(NotificationArgs& args);
    void OnLoginSuccess();
    Engine::Routine WaitSoundInit();
    static void SetMusicVolume();

    Engine::Ref<Engine::VideoPlayer> videoPlayer;
    Engine::Ref<Engine::Component> mpctrl; // another video player, which stays hidden
};

} // namespace Client::UI::Loading
