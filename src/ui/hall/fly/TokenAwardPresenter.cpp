/*
 * Draws the token bar: its chest, count, slider, ready marks and fades. SetTokenCount splits the
 * player's total into full chests and a rest, then either sets the bar at once or lets MoveBar
 * slide it there. The slider and the fill image show the same share and have to be changed
 * together. New fades, slides and scalings first stop the earlier ones on the same parts.
 */
#include "ui/hall/fly/TokenAwardPresenter.h"

#include "engine/sound/Sounds.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Rectangle.h"
#include "foundation/effects/UIAudioName.h"
#include "ui/hall/fly/ChestBar.h"
#include "ui/helpers/ClientUtil.h"

using namespace Engine;

namespace Client::UI::MainScene {

void TokenAwardPresenter::SetChestTokenAlpha(float alpha, float seconds) {
    // Jumps to the start value: a fade to 1 begins at 0, and a fade to 0 begins at 1.
    CrossFade(alpha > 0 ? 0 : 1, 0);
    CrossFade(alpha, seconds);
}

void TokenAwardPresenter::CrossFade(float alpha, float seconds) {
    for (const Ref<Graphic>& graphic : objBgImg->GetAllInChildren<Graphic>(true)) {
        // An older fade would otherwise go on and pull the alpha its own way.
        Tweens::Stop(graphic);
        Tweens::RenderAlpha(graphic, alpha, {.seconds = seconds, .ease = Ease::Linear, .unscaled = true});
    }
}

void TokenAwardPresenter::SetTouchable(bool on) { Get<Canvas>()->SetTakesTouches(on); }

void TokenAwardPresenter::SetChestIcon(std::int32_t itemId) {
    boxImg->SetSprite(ClientUtil::GetItemProtSprite(itemId));
}

void TokenAwardPresenter::SetTokenCount(std::int32_t count, std::int32_t size, bool animated) {
    const bool ready = count >= size;
    tokenCountLabel->SetText(std::to_string(size));
    redDotImg->SetActive(ready);
    redDotImg1->SetActive(ready);
    // With 250 tokens and 100 to a chest this shows 2, and the bar below gets the rest of 50, a
    // share of 0.5. The size must not be zero.
    if (ready) tokenChestCount->SetText(std::to_string(count / size));
    ChestBar::ShowEffect(effectCanReward, effectCanRewardName, effectCanRewardParent, ready);

    const std::int32_t left = count % size;
    const float share = static_cast<float>(left) / static_cast<float>(size);
    // A slide still running would overwrite the value set below.
    Tweens::Stop(tokenSlider);
    Tweens::Stop(imgSlider);
    if (animated) {
        GetWorld().Part<Sounds>().Play(UIAudioName::TokenSliderAudio);
        MoveBar(share);
    } else {
        tokenSlider->SetValue(share);
        ChestBar::SetFill(imgSlider, share);
    }
    ChestBar::CountTo(tweenTxt, left, animated ? 0.5f : 0);
}

void TokenAwardPresenter::MoveBar(float share) {
    const Ref<Rectangle> bar(&imgSlider->GetRectangle());
    const auto size = [](float part) { return Vector2(part * ChestBar::length, ChestBar::height); };
    // Read before any tween starts, as the old value tells whether the bar can simply grow to the
    // new share.
    if (tokenSlider->GetValue() <= share) {
        Tweens::Slide(tokenSlider, share, {.seconds = 0.5f});
        Tweens::Size(bar, size(share), {.seconds = 0.5f});
        return;
    }
    // A chest was filled on the way.
    Tweens::Size(bar, size(1), {.seconds = 0.25f});
    // From 0.8 to 0.2 the bar fills up in a quarter of a second, jumps to 0 and grows to 0.2 in
    // another quarter, which takes as long as a plain slide.
    Tweens::Slide(tokenSlider, 1, {.seconds = 0.25f, .atEnd = [this, bar, size, share] {
                                       tokenSlider->SetValue(0);
                                       bar->SetSize(size(0));
                                       Tweens::Slide(tokenSlider, share, {.seconds = 0.25f});
                                       Tweens::Size(bar, size(share), {.seconds = 0.25f});
                                   }});
}

// The second mark, redDotImg1, keeps its state, and the next SetTokenCount sets both again.
void TokenAwardPresenter::HideReadyPoint() { redDotImg->SetActive(false); }

void TokenAwardPresenter::ScaleToken(float scale, float seconds) {
    scaling.Stop(); // only this tween: the icon may be fading
    scaling = Tweens::Scale(TokenIcon(), Vector3(scale), {.seconds = seconds});
}

} // namespace Client::UI::MainScene
