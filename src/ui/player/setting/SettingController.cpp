/*
 * Opens the settings panel and handles the change of language. ShowSettingUI makes the panel or
 * takes the existing one, restores its layout and applies the caller's SettingAction, which also
 * refills the language buttons if their row is shown. A click on another language asks for
 * confirmation, then saves the key and loads the first scene. Closing hides the panel and runs the
 * caller's callback.
 */
#include "ui/player/setting/SettingController.h"

#include <algorithm>

#include "data/config/ConfigManager.h"
#include "engine/core/Format.h"
#include "engine/core/Preferences.h"
#include "engine/templates/Template.h"
#include "engine/ui/Phrases.h"
#include "engine/ui/Rectangle.h"
#include "foundation/prefs/PreferenceKey.h"
#include "ui/framework/tips/ConfirmPanelController.h"
#include "ui/helpers/ClientExtensions.h"
#include "ui/helpers/ClientUtil.h"

using namespace Engine;

namespace Client::UI::Setting {

Ref<SettingController> SettingController::settingCrrl;
bool SettingController::Opening = false;

Ref<SettingController> SettingController::ShowSettingUI(const SettingAction& action) {
    if (!settingCrrl)
        if (const Ref<Object> made = ClientUtil::CreateUIPanel("UI/Setting/SettingUI"))
            settingCrrl = made->Get<SettingController>();
    // Callers get nullptr when the panel couldn't be made, and their action is dropped.
    if (!settingCrrl) return nullptr;
    settingCrrl->GetObject()->SetActive(true);
    settingCrrl->ResetLook();
    settingCrrl->FlushSetting(action);
    return settingCrrl;
}

void SettingController::ResetLook() {
    GetObject()->SetLocalScale(Vector3(1));
    Rectangle::Need(*GetObject()).SetAnchoredPosition(Vector2(0));
    Presenter().ShowBg(true);
}

void SettingController::FlushSetting(const SettingAction& action) {
    // Replaced at each opening, so an action without a callback also clears the one of the
    // previous caller.
    backFunc = action.backFunc;
    const bool choice =
        action.showLanguage && ConfigManager::Instance()->IsSystemModelOpen(SystemSwitch::Language);
    Presenter().ShowLanguageRow(choice);
    if (choice) CreateLanguageBtns();
}

void SettingController::CreateLanguageBtns() {
    const std::string current = Preferences::Current().GetText(PreferenceKey::Language);
    std::vector<Ptr<I18NLanguagePrototype>> languages;
    for (const auto& [key, language] : *ConfigManager::Instance()->I18NLanguages)
        languages.push_back(language);
    // Languages with the same Order keep the sequence in which the configuration lists them.
    std::ranges::stable_sort(languages, {}, [](const auto& language) { return language->Order; });

    // Buttons are kept between openings: with five languages the first opening makes five copies,
    // the next makes none and only refills them.
    while (languageBtns.size() < languages.size()) {
        const Ref<Object> made = Instantiate(LanguageBtn->GetObject(), Presenter().LanguageParent());
        ClientExtensions::ResetUI(made);
        languageBtns.push_back(made->Get<LanguageBtnController>());
    }
    for (std::size_t i = 0; i < languages.size(); ++i) {
        const std::string& key = languages[i]->Keyname;
        languageBtns[i]->GetObject()->SetActive(true);
        languageBtns[i]->SetLanguageBtnData(key, key == current,
                                            [this](const std::string& chosen) { OnLanguageClick(chosen); });
    }
}

void SettingController::OnLanguageClick(const std::string& key) {
    // The current language needs no question and no reload of the scene.
    if (key == Preferences::Current().GetText(PreferenceKey::Language)) return;
    // The key is captured by value because the answer comes after this method has returned.
    // ChangeLanguage is static, so the answer doesn't need this panel.
    ConfirmPanelController::ShowWithoutWorning(
        "L691-Language",
        Format(Phrases::Get("L692-ChangeLanguage"), ConfigManager::Instance()->GetLocalization(key)),
        "L17-Confirm", [key] { ChangeLanguage(key); });
}

// Goes through the first scene, which loads all texts anew.
void SettingController::ChangeLanguage(const std::string& key) {
    Phrases::SetLanguage(key);
    // Saved before the scene is loaded, so that whatever reads the preference there finds the new
    // language.
    Preferences::Current().SetText(PreferenceKey::Language, key);
    World::Current().GetScenes().Load("Loading");
}

void SettingController::ProcessUserInput(const std::string& command, Arguments& args) {
    static const Commands<SettingController> commands{{"close", &SettingController::Close}};
    commands.Run(*this, command, args);
}

void SettingController::Close() {
    // Hidden first, so the callback runs with the panel already inactive.
    Hide();
    if (backFunc) backFunc();
}

} // namespace Client::UI::Setting
