#pragma once

#include "engine/scene/Object.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::Share {

class SharePresenter : public PanelPresenter {
protected:
    void OnCreate() override;
    void OnDestroy() override;

private:
    void OnChangeShareBigin();
    void OnChangeShareEnd();
    const Engine::Ref<Engine::Object>& FindTopUi();

    Engine::Ref<Engine::Object> topUi;                // the top bar's panel, once there is one
    Engine::Ref<Engine::Object> objShare;             // the frame
    Engine::Ref<Engine::Object> bandAbove, bandBelow; // both have the game's name; one is shown
    bool closeTop = false;                            // the top bar was hidden for the picture
};

} // namespace Client::UI::Share
