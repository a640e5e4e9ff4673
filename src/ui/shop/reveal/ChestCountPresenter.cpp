/*
 * Draws an owned amount against the amount needed and animates its growth. ShowProgress sets the
 * state before the item, RunProgress moves bar and number to the state after it, and EndProgress
 * swaps a full bar for the level-up mark. The derived card supplies the widgets and the full size
 * through ProgressBar.
 */
#include "ui/shop/reveal/ChestCountPresenter.h"

#include "engine/core/Format.h"
#include "engine/ui/Phrases.h"
#include "engine/ui/Rectangle.h"

using Engine::Vector2;

namespace Client::UI::BattleBox {

namespace {

constexpr Engine::Color kGiven{1, 1, 1, 1}, kTranslated{0, 0.8235294f, 1, 1};

Vector2 Filled(const Vector2& full, std::int32_t have, std::int32_t need) {
    // 30 of 40 on a bar 200 wide gives 150. Testing this first also avoids a division by zero.
    const bool isFull = have >= need; // also when nothing is needed
    return {isFull ? full.x : full.x * static_cast<float>(have) / static_cast<float>(need), full.y};
}

} // namespace

void ChestCountPresenter::ShowTitle(Engine::Text& title, const std::string& text, const char* explanationKey,
                                    bool isTranslated) const {
    title.SetText(text);
    // Set in both cases, since the widget may still have the colour of the previous card.
    title.SetColor(isTranslated ? kTranslated : kGiven);
    objTransTip->SetActive(isTranslated);
    if (isTranslated) txtTrans->SetText(Engine::Phrases::Get(explanationKey));
}

void ChestPartPresenter::StopProgress() const {
    tween1->Stop();
    tween2->Stop();
}

void ChestPartPresenter::ShowProgress(std::int32_t have, std::int32_t need) const {
    const Bar bar = ProgressBar();
    const bool isEnough = have >= need;
    bar.canLevelUp->SetActive(isEnough);
    bar.fill->GetObject()->SetActive(!isEnough);
    if (!isEnough) bar.fill->GetRectangle().SetSize(Filled(bar.full, have, need));
    bar.count->SetText(Engine::Format("{0}/{1}", have, need));
}

void ChestPartPresenter::RunProgress(const Count& count, std::int32_t need) const {
    const Bar bar = ProgressBar();
    // A bar that was already past its goal has no way left to grow, so just the number runs. With
    // 40 needed, 30 to 45 fills the bar from 75% to its end while the number goes on to 45.
    if (count.before <= need) {
        tween2->SetEnds(Filled(bar.full, count.before, need), Filled(bar.full, count.after, need));
        tween2->Restart();
    }
    tween1->SetFormat("{0}/" + std::to_string(need));
    tween1->SetEnds(static_cast<float>(count.before), static_cast<float>(count.after));
    tween1->Restart();
}

void ChestPartPresenter::EndProgress() const {
    const Bar bar = ProgressBar();
    // Comparing exactly works because Filled returns the full size unchanged once the goal is
    // reached.
    if (tween2->To() != bar.full) return;
    bar.canLevelUp->SetActive(true);
    bar.fill->GetObject()->SetActive(false);
}

} // namespace Client::UI::BattleBox
