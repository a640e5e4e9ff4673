#pragma once

#include <string>

#include "data/records/crews/CrewPrototype.h"
#include "engine/scene/Object.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Text.h"
#include "engine/ui/TextInput.h"
#include "ui/framework/ImageScale.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::Setting {
class SettingController;
}

namespace Client::UI::Tutorial {

// What the training shows over the battle's screen. It borrows that screen's buttons by their names: they are
// lifted into this panel, where some can be pressed and others only seen.
class BattleTutorialPresenter : public PanelPresenter {
public:
    void ShowDialogue(const std::string& text, const CrewPrototype& crew);
    void HideDialogue() { dialogueGo->SetActive(false); }
    void ShowTapSign(bool show) { tapSign->SetActive(show); } // the dialogue has to be tapped away

    void ShowHandAnimation(int index); // 0 pushes the stick ahead, 1 to the side
    void HideHandAnimation();
    void SetSwipeAnimationVisible(bool visible) { swipeAnimationGo->SetActive(visible); }
    void SetSwipeAnimationDirection(bool right);
    void SetSwipeAnimationUpright(bool up);
    void PointTo(const Engine::Vector3& mark); // unless it is in sight
    void HideMarkArrow() { markArrow->SetActive(false); }

    void HighlightButton(const std::string& name, bool on); // when off, it can be seen but not pressed
    void SetHighlightVisible(bool visible) { highlightRing->SetActive(visible); } // the ring, not the button
    void MakeButtonReachable(const std::string& name, bool on);
    void HideNotReachableParent() { notReachableTransform->SetActive(false); }
    void HideInitiativeSkill2() { HideObject("InitiativeSkill2"); }
    void HideMiniMapAndButtons();

    void ShowSettingUI(bool show);
    void SetPickUpNameVisible(bool visible);
    void SetStartGoVisible(bool visible);
    void SetEndGoVisible(bool visible) { endGo->SetActive(visible); }
    void ShowJumpOverButton(bool show) { jumpoverButton->SetActive(show); }
    void ShowLogo() { logo->SetActive(true); }

    void OnPickUpNameClick();
    void OnRandomNameClick();
    void OnStartClick() { Send("start"); }
    void OnEndClick() { Send("end"); }
    void OnJumpOverClick() { Send("jump"); }

protected:
    void OnFrame() override;

private:
    bool IsOnSettings(const Engine::Vector2& pixel) const;
    Engine::Ref<Engine::Object> FindButton(const std::string& name) const;
    void HideObject(const std::string& name); // of the battle's screen, if it is there
    void ShowOwnDialogue(const char* key);
    void TurnSwipeAnimation(float degrees, const Engine::Ref<Engine::Object>& place);

    Engine::Ref<Engine::Object> notReachableTransform, reachableTransform;
    Engine::Ref<Engine::Object> dialogueGo;
    double dialogueShownAt = 0; // engine time
    bool isDialogueTapped = false;
    Engine::Ref<Engine::Object> abovePlace, belowPlace; // of the dialogue; below while the settings are shown
    Engine::Ref<Engine::Object> hand0AnimationGo, hand1AnimationGo, swipeAnimationGo, swipingHand;
    Engine::Ref<Engine::Object> levelPlace, uprightPlace; // of the swipe; upright beside the sight
    Engine::Ref<Engine::Object> highlightCircleGo, highlightRing;
    Engine::Ref<Engine::Text> dialogueContentText, npcText;
    Engine::Ref<Engine::Object> pickupNameGo, startGo, endGo;
    Engine::Ref<Engine::TextInput> inputName;
    Engine::Ref<Engine::Rectangle> dialogueTextBgRect;
    Engine::Ref<Engine::Object> lineTrans;
    Engine::Ref<ImageScale> crewImage;
    Engine::Ref<Engine::Object> logo, jumpoverButton, tapSign, markArrow;
    Engine::Ref<Setting::SettingController> settingController;
};

} // namespace Client::UI::Tutorial
