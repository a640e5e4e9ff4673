/*
 * Shows the player's settings and applies changes to them. Sliders are loaded once, at creation;
 * their handlers keep the new value in a field, pass volumes and camera distance on to the running
 * game, and leave saving to OnDisable. Options go the other way round: a click writes the
 * preference first, then a Show method reads it back and sets the marks. Moving a slider also
 * plays a looping sound, which OnFrame stops after a short rest.
 */
#include "ui/player/setting/SettingPresenter.h"

#include <cstdlib>

#include "battle/cameras/CameraManager.h"
#include "data/config/ConfigManager.h"
#include "engine/core/Preferences.h"
#include "engine/scene/World.h"
#include "engine/sound/Sounds.h"
#include "foundation/effects/GameSoundManager.h"
#include "foundation/effects/UIAudioName.h"
#include "foundation/events/NotificationCenter.h"
#include "foundation/prefs/PreferenceKey.h"
#include "program/GameManager.h"
#include "session/player/PlayerData.h"
#include "ui/battle/voice/BattleVoiceManager.h"
#include "ui/helpers/ClientExtensions.h"

using namespace Engine;

namespace Client::UI::Setting {

namespace {

constexpr double kSoundGoesOn = 0.5; // seconds after the last change

Preferences& Kept() { return Preferences::Current(); }

Ref<Object> MarkOf(const Ref<Object>& option) { return option->ChildByName("Checkmark"); }

// A name that doesn't begin with a number gives 0, and so counts as option 0.
std::int32_t NumberOf(const Ref<Object>& option) { return std::atoi(option->Name().c_str()); }

} // namespace

void SettingPresenter::OnCreate() {
    ClientExtensions::ChangeImageGray(notSelectImg, true);
    LoadSliders();
    ShowCtrl();
}

void SettingPresenter::LoadSliders() {
    // The second argument is the value for a player who has none saved yet.
    musicValume = Kept().GetFloat(PreferenceKey::MusicValume, 0.5f);
    audioValume = Kept().GetFloat(PreferenceKey::AudioValume, 1);
    sensitivity = Kept().GetFloat(PreferenceKey::SlidSensitivity, 0.5f);
    cameraDistance = Kept().GetFloat(PreferenceKey::CameraDistanceKey, 0.75f);
    const auto load = [this](const Ref<Slider>& slider, float value, auto handler) {
        // The value is set before the handler is added, so loading neither plays the slider's
        // sound nor counts as a change by the player.
        slider->SetValue(value);
        slider->changed.Add(this, [this, handler](float changed) { (this->*handler)(changed); });
    };
    load(musicSld, musicValume, &SettingPresenter::OnMusicVolumeChanged);
    load(audioSld, audioValume, &SettingPresenter::OnAudioVolumeChanged);
    load(sld, sensitivity, &SettingPresenter::OnSlideChanged);
    load(cameraDistanceSld, cameraDistance, &SettingPresenter::OnCameraDistanceSlideChanged);
}

// Runs at each showing and reads these preferences anew, while the sliders and the choice of
// control are loaded only in OnCreate.
void SettingPresenter::OnEnable() {
    ShowQuality();
    curLanguageTxt->SetText(
        ConfigManager::Instance()->GetLocalization(Kept().GetText(PreferenceKey::Language)));
    ShowDynamicEasyTouch();
    battleVoiceObj->SetActive(!PlayerData::Instance().IsOverSea());
    ShowBattleVoice();
}

void SettingPresenter::OnDisable() {
    Kept().SetFloat(PreferenceKey::MusicValume, musicValume);
    Kept().SetFloat(PreferenceKey::AudioValume, audioValume);
    Kept().SetFloat(PreferenceKey::SlidSensitivity, sensitivity);
    Kept().SetFloat(PreferenceKey::CameraDistanceKey, cameraDistance);
    // The sound is given back at each hiding. With soundIns empty, the next move of a slider grabs
    // one again.
    if (soundIns) soundIns->Release();
    soundIns = nullptr;
}

void SettingPresenter::ShowLanguageRow(bool show) {
    languageObj->SetActive(show);
    languageUIObj->SetActive(false);
}

// --- sliders

void SettingPresenter::OnMusicVolumeChanged(float value) {
    PlaySliderSound();
    musicValume = value;
    GameSoundManager::Instance().SetBgmVolume(value);
}

void SettingPresenter::OnAudioVolumeChanged(float value) {
    PlaySliderSound();
    audioValume = value;
    GameSoundManager::Instance().SetEffectVolume(value);
}

void SettingPresenter::OnSlideChanged(float value) {
    PlaySliderSound();
    // Only kept here; it reaches the preferences when the panel is hidden.
    sensitivity = value;
}

void SettingPresenter::OnCameraDistanceSlideChanged(float value) {
    PlaySliderSound();
    cameraDistance = value;
    // Without a camera manager the value just waits to be saved.
    if (const auto camera = CustomCamera::CameraManager::Instance) camera->ChangeCameraDistance(value);
}

void SettingPresenter::PlaySliderSound() {
    // Noted before the early return, so that each change, even while the sound plays, puts off its
    // end.
    valChangeTime = GetWorld().RealTime();
    // A drag calls this many times; a sound that still plays isn't started over.
    if (soundIns && !isStopAudio) return;
    if (!soundIns) {
        soundIns = GetWorld().Part<Sounds>().Grab(UIAudioName::SliderAudio);
        // Nothing is remembered about the failure, so the next change tries to grab the sound
        // again.
        if (!soundIns) return;
        soundIns->SetLoop(true);
    }
    soundIns->Play();
    isStopAudio = false;
}

void SettingPresenter::OnFrame() {
    // Changes at 10.0 and 10.3 seconds stop the sound in the first frame from 10.8 on. It is kept,
    // stopped, for the next change.
    if (!soundIns || isStopAudio || GetWorld().RealTime() - valChangeTime < kSoundGoesOn) return;
    soundIns->Stop();
    isStopAudio = true;
}

// --- options

void SettingPresenter::ShowQuality() {
    curQuality = Kept().GetInt(PreferenceKey::FrameQuality);
    for (const Ref<Object>& option : {lowBtn, middleBtn, highBtn})
        MarkOf(option)->SetActive(NumberOf(option) == curQuality);
}

void SettingPresenter::OnUIQualityClick(const Ref<Object>& option) {
    const std::int32_t quality = NumberOf(option);
    if (quality == curQuality) return;
    // The button's number is cast straight to GraphicsQuality, so the names of the buttons must
    // match the values of that enum. The choice is saved even when there is no game manager.
    if (const auto game = GameManager::Instance()) game->SetQuality(static_cast<GraphicsQuality>(quality));
    Kept().SetInt(PreferenceKey::FrameQuality, quality);
    ShowQuality();
}

void SettingPresenter::ShowCtrl() {
    curCtrlIndex = Kept().GetInt(PreferenceKey::CtrlType);
    // 0 is the joystick; any other number counts as the keys.
    const bool joystick = curCtrlIndex == 0;
    MarkOf(jostickBtn)->SetActive(joystick);
    MarkOf(keyBtn)->SetActive(!joystick);
    // The two images swap sprites: with the joystick selectImg gets sprite 0 and selectImg2 sprite
    // 1, with the keys the reverse. spArr needs at least two entries, as at() throws otherwise.
    selectImg->SetSprite(spArr.at(joystick ? 0 : 1));
    selectImg2->SetSprite(spArr.at(joystick ? 1 : 0));
}

void SettingPresenter::OnCtrlClick(const Ref<Object>& option) {
    const std::int32_t index = NumberOf(option);
    if (index == curCtrlIndex) return;
    Kept().SetInt(PreferenceKey::CtrlType, index);
    ShowCtrl();
}

void SettingPresenter::ShowDynamicEasyTouch() {
    const bool on = Kept().GetInt(PreferenceKey::DynamicEasyTouch) == 1;
    selectObj->SetActive(on);
    notSelectImg->GetObject()->SetActive(!on);
    // Posted at each showing of the panel too, not only after a click, so observers must cope with
    // an unchanged value.
    NotificationCenter::DefaultCenter().PostNotification("DynamicJoystickChanged");
}

void SettingPresenter::OnDynamicEasyTouchClick() {
    // 0 becomes 1, and anything else becomes 0.
    Kept().SetInt(PreferenceKey::DynamicEasyTouch,
                  Kept().GetInt(PreferenceKey::DynamicEasyTouch) == 0 ? 1 : 0);
    ShowDynamicEasyTouch();
}

void SettingPresenter::ShowBattleVoice() {
    // 0 marks the male voice and 1 the female one; another number leaves both without a mark.
    const std::int32_t voice = Kept().GetInt(PreferenceKey::BattleVoiceType);
    menMarkObj->SetActive(voice == 0);
    womenMarkObj->SetActive(voice == 1);
}

void SettingPresenter::OnBattleVoiceClick(std::int32_t index) {
    Kept().SetInt(PreferenceKey::BattleVoiceType, index);
    ShowBattleVoice();
    // An announcer that exists already switches at once; without one only the preference changes.
    if (const auto announcer = Battle::BattleVoiceManager::Instance) announcer->SetUseFemaleVoice(index == 1);
}

} // namespace Client::UI::Setting
