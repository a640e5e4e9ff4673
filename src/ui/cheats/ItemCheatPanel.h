#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/TextInput.h"
#include "ui/hall/main/MainPresenter.h"

// The frame of a panel for items. What it does is left to scripts.
class ItemCheatPanel : public Engine::Component {
public:
    static void Show();
    void OnCheat() {}
    void ClickBack();
    // Closes the panel, but taps on the hall's tank stay ignored.
    void OnBgCliked();

protected:
    void OnCreate() override;

private:
    Engine::Ref<Engine::TextInput> idInput;
    Engine::Ref<Engine::TextInput> countInput;
    Engine::Ref<Client::UI::MainScene::MainPresenter> mainPrefab; // none outside the hall
};

// Empty: a place for scripts.
class CheatPanel : public Engine::Component {};
