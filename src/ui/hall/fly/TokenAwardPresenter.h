#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/tween/TweenPlayer.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::MainScene {

class TokenAwardPresenter : public PanelPresenter {
public:
    // Fades to this alpha from the opposite one. 0 seconds is at once.
    void SetChestTokenAlpha(float alpha, float seconds);
    void CrossFade(float alpha, float seconds); // from the present alpha
    void SetTouchable(bool on);                 // otherwise touches reach what lies below
    void ShowClickBlocker(bool on) { clickBtnObj->SetActive(on); }

    void SetChestIcon(std::int32_t itemId);
    // "count" is all that the player has; "size" of them open a chest.
    void SetTokenCount(std::int32_t count, std::int32_t size, bool animated);
    void HideReadyPoint();
    void ScaleToken(float scale, float seconds);

    const Engine::Ref<Engine::Object>& FlightTemplate() const { return animTran; }
    const Engine::Ref<Engine::Object>& FlightParent() const { return animParentTran; }
    Engine::Ref<Engine::Object> TokenIcon() const { return tokenImg->GetObject(); }

    void OnTokensBoxClick() { Send("ClickTokensBox"); }

private:
    void MoveBar(float share);

    Engine::Ref<Engine::Object> objBgImg; // all that fades
    Engine::Ref<Engine::Text> tokenCountLabel, tokenHaveCountLabel, tokenChestCount;
    Engine::Ref<Engine::NumberTween> tweenTxt;
    Engine::Ref<Engine::Slider> tokenSlider;
    Engine::Ref<Engine::Image> imgSlider, boxImg, tokenImg;
    Engine::Ref<Engine::Object> redDotImg, redDotImg1;
    Engine::TweenHandle scaling; // of the icon
    Engine::Ref<Engine::Object> animTran, animParentTran, clickBtnObj;
    std::string effectCanRewardName;
    Engine::Ref<Engine::Object> effectCanRewardParent, effectCanReward;
};

} // namespace Client::UI::MainScene
