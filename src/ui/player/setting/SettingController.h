#pragma once

#include <functional>
#include <string>
#include <vector>

#include "ui/framework/PanelController.h"
#include "ui/player/setting/LanguageBtnController.h"
#include "ui/player/setting/SettingPresenter.h"

namespace Client::UI::Setting {

struct SettingAction {
    bool showLanguage = true;       // if the game offers a choice at all
    std::function<void()> backFunc; // when the player closes the panel
};

// The panel of the settings. There is one in a scene, made at its first use. Callers may scale and move it:
// each opening restores its layout.
class SettingController : public PanelController<SettingPresenter> {
public:
    static Engine::Ref<SettingController> ShowSettingUI(const SettingAction& action = {});
    static bool Opening; // whether it is shown: the battle's camera then leaves all touches to it

    void Hide() { GetObject()->SetActive(false); } // without running backFunc
    void HideBg() { Presenter().ShowBg(false); }
    void ProcessUserInput(const std::string& command, Arguments& args) override;

protected:
    void OnEnable() override { Opening = true; }
    void OnDisable() override { Opening = false; }

private:
    void ResetLook();
    void FlushSetting(const SettingAction& action);
    void CreateLanguageBtns();
    void OnLanguageClick(const std::string& key);
    static void ChangeLanguage(const std::string& key);
    void Close();

    static Engine::Ref<SettingController> settingCrrl;
    Engine::Ref<LanguageBtnController> LanguageBtn; // the one to copy
    std::vector<Engine::Ref<LanguageBtnController>> languageBtns;
    std::function<void()> backFunc;
};

} // namespace Client::UI::Setting
