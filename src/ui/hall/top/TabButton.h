#pragma once

#include "engine/ui/Control.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace Client::UI {

class MainTabMenu;

// One tab of the top bar. The object of its button is named as the tab's menu.
struct TabButton {
    const MainTabMenu* TabMenu = nullptr;
    Engine::Ref<Engine::Button> Btn;
    Engine::Ref<Engine::Text> Txt;
    Engine::Ref<Engine::Image> RedPoint;
    Engine::Ref<Engine::Text> RedCount;
    Engine::Ref<Engine::Image> ImgNew;
    Engine::Ref<Engine::Text> TxtNew;
};

} // namespace Client::UI
