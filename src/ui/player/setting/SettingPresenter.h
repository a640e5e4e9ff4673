#pragma once

#include <cstdint>
#include <vector>

#include "engine/core/Ptr.h"
#include "engine/sound/Sound.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::Setting {

// Values of sliders are saved when the panel is hidden, all other settings at once.
class SettingPresenter : public PanelPresenter {
public:
    void ShowBg(bool show) { bg->SetActive(show); }
    void ShowLanguageRow(bool show); // with its list closed
    const Engine::Ref<Engine::Object>& LanguageParent() const { return languageBtnTran; }

    void OnMusicVolumeChanged(float value);
    void OnAudioVolumeChanged(float value);
    void OnSlideChanged(float value); // how fast the camera turns
    void OnCameraDistanceSlideChanged(float value);
    // The name of an option is its number.
    void OnUIQualityClick(const Engine::Ref<Engine::Object>& option);
    void OnCtrlClick(const Engine::Ref<Engine::Object>& option);
    void OnDynamicEasyTouchClick();
    void OnBattleVoiceClick(std::int32_t index);
    void OnLanguageClick() { languageUIObj->SetActive(true); }
    void OnLanguageUICloseClick() { languageUIObj->SetActive(false); }
    void OnCloseClick() { Send("close"); }

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnFrame() override;
    void OnDisable() override;

private:
    void LoadSliders();
    void ShowCtrl();
    void ShowQuality();
    void ShowDynamicEasyTouch();
    void ShowBattleVoice();
    void PlaySliderSound();

    Engine::Ref<Engine::Slider> musicSld, audioSld, sld, cameraDistanceSld;
    Engine::Ref<Engine::Object> lowBtn, middleBtn, highBtn, keyBtn, jostickBtn;
    Engine::Ref<Engine::Image> selectImg, selectImg2; // behind the joystick and behind the keys
    std::vector<Ptr<Engine::Sprite>> spArr;           // for the chosen one and the other
    Engine::Ref<Engine::Image> notSelectImg;          // shown while the joystick stays in its place
    Engine::Ref<Engine::Object> selectObj;            // shown while it follows the finger
    Engine::Ref<Engine::Object> bg, languageObj, languageUIObj, languageBtnTran;
    Engine::Ref<Engine::Text> curLanguageTxt;
    Engine::Ref<Engine::Object> menMarkObj, womenMarkObj, battleVoiceObj;

    std::int32_t curQuality = 0, curCtrlIndex = 0;
    // The sliders' values, which are saved when the panel is hidden. When a scene ends, the sliders are gone
    // by then.
    float musicValume = 0, audioValume = 0, sensitivity = 0, cameraDistance = 0;
    double valChangeTime = 0; // real seconds of the world
    bool isStopAudio = false;
    Ptr<Engine::Sound> soundIns;
};

} // namespace Client::UI::Setting
