#pragma once

#include <string>
#include <vector>

#include "engine/core/Ref.h"
#include "engine/scene/Object.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::MainScene {

// The hall's main screen: who the player is, what he has, and the way to every menu.
class MainPresenter : public PanelPresenter {
public:
    struct PlayerView {
        std::string name;
        std::int32_t avatar = 0;
        std::string rank;   // level and title
        float progress = 0; // to the next level, 0 to 1
        std::int32_t golds = 0, credits = 0, honor = 0;
    };
    void ShowPlayer(const PlayerView& view);
    // A button for each name of a menu, below "All menus".
    void CreateMenuButtons(const std::vector<std::string>& menus);
    void ShowAllMenus(bool on);

    bool CanClickTank = true; // taps on the tank behind the screen count
    void SetClick();          // again, in a second

    void OnMenuClick(std::string menu);
    void OnMenuButtonClick(const Engine::Ref<Engine::Object>& button); // named as the menu
    void OnAllMenusClick() { ShowAllMenus(true); }
    void OnCloseMenusClick() { ShowAllMenus(false); }

private:
    Engine::Ref<Engine::Text> nameTxt, rankTxt;
    Engine::Ref<Engine::Image> avatarImg;
    Engine::Ref<Engine::Slider> experience;
    Engine::Ref<Engine::Text> goldTxt, creditsTxt, honorTxt;
    Engine::Ref<Engine::Object> honorObj; // only for those who have some
    Engine::Ref<Engine::Object> allMenus, menuButton;
};

} // namespace Client::UI::MainScene
