#pragma once

#include "engine/core/Ref.h"
#include "engine/scene/Object.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::Loading {

// The first screen: a picture, how far the downloads are, and the version.
class LoadingPresenter : public PanelPresenter {
public:
    void Initialize() override;

    void SetSliderValue(float value); // 0 to 1; shows the bar
    void NotShowSlider();
    void ShowBackground(bool on);
    // Creates the panel for choosing a server, once.
    void ShowSeverSelectionUI();

    // Other panels to sign in with, in place of the channel's own.
    void ShowCommonLogin() { ShowLogin("UI/Loading/CommonLogin"); }
    void ShowChannelLogin() { ShowLogin("UI/Loading/CVLogin"); }

protected:
    void OnCreate() override;
    void OnStart() override { Initialize(); }

private:
    void ShowLogin(const char* path);

    Engine::Ref<Engine::Image> bgImage; // covers the film
    Engine::Ref<Engine::Slider> updateSlider;
    Engine::Ref<Engine::Text> process;
    Engine::Ref<Engine::Text> versionText;
    Engine::Ref<Engine::Object> objText; // shown in place of the bar
    Engine::Ref<Engine::Object> serverSelectionGo;
};

} // namespace Client::UI::Loading
