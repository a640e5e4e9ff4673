/*
 * Sizes and paints the widgets of one level's cell. SetRectTransSize also puts the resting
 * backgrounds back, so SetRedIconActive has to come after it. SetLevel decides whether the level
 * can be bought and keeps that in showLocalKey, which the click handler reads later.
 */
#include "ui/season/pass/SeasonIconPresenter.h"

#include "engine/core/Format.h"
#include "engine/scene/Object.h"
#include "engine/ui/Phrases.h"
#include "ui/season/pass/LevelPrice.h"

namespace Client::UI::SeasonUI {

void SeasonIconPresenter::SetRectTransSize(float width, std::int32_t columns) {
    for (const auto& rect : {iconRect, topNumBgRect, topCanGetRect, bottomCanGetRect})
        rect->SetWidth(width);
    // The frames grow by 4 per column: a width of 220 with two columns gives 228.
    for (const auto& rect : {topRect, bottomRect})
        rect->SetWidth(width + 4 * static_cast<float>(columns));
    for (const auto& rect : {topMaskRect, bottomMaskRect})
        rect->SetWidth(width + 8);
    topItemBg->SetSprite(topBgArr.at(0));
    bottomItemBg->SetSprite(bottomBgArr.at(0));
}

void SeasonIconPresenter::SetRedIconActive() {
    topItemBg->SetSprite(topBgArr.at(1));
    bottomItemBg->SetSprite(bottomBgArr.at(1));
}

void SeasonIconPresenter::SetLevel(std::int32_t level, std::int32_t playerLevel) {
    // False once the player stands on the level itself, as the comparison is strict.
    showLocalKey = playerLevel < level && level % kMilestone == 0;
    levelBgImg->SetEnabled(showLocalKey);
    levelTxt->SetText(Engine::Format(Engine::Phrases::Get("L488-LvUp"), level));
    levelTxt->SetColor(showLocalKey ? Engine::Color(0, 0, 0, 1) : Engine::Color(1, 1, 1, 1));
}

void SeasonIconPresenter::SetCanGetActive(bool top, bool bottom) {
    topCanGetRect->GetObject()->SetActive(top);
    bottomCanGetRect->GetObject()->SetActive(bottom);
}

void SeasonIconPresenter::SetMaskActive(bool on) {
    topMaskRect->GetObject()->SetActive(on);
    bottomMaskRect->GetObject()->SetActive(on);
}

void SeasonIconPresenter::OnNormalSeasonLevelUpClick() {
    if (showLocalKey) Send("normallevelup");
}

} // namespace Client::UI::SeasonUI
