#pragma once

#include <functional>

#include "engine/scene/Component.h"

namespace Client::UI::Setting {

struct SettingAction {
    bool showLanguage = true;
    std::function<void()> backFunc; // when it is closed
};

// The panel of the settings.
class SettingController : public Engine::Component {
public:
    static bool Opening; // it is open

    static void ShowSettingUI(const SettingAction& action);
};

} // namespace Client::UI::Setting
