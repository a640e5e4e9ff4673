/*
 * Lets the player choose between one level and a larger offer, and prices the choice. InitUI sets
 * the bounds, and each selection runs through SetDes to CalculateCost, so that target level and
 * price change together.
 */
#include "ui/season/pass/SeasonLevelUpPresenter.h"

#include <algorithm>

#include "engine/core/Format.h"
#include "engine/scene/Object.h"
#include "engine/ui/Phrases.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/season/pass/LevelPrice.h"

using Engine::Format;
using Engine::Phrases;

namespace Client::UI::SeasonUI {

void SeasonLevelUpPresenter::InitUI(std::int32_t level, std::int32_t maxLevel) {
    constexpr std::int32_t kMost = 10;
    // At level 95 of 100 the larger offer is 5 levels, at level 40 it is 10.
    const std::int32_t larger = std::min(maxLevel - level, kMost);
    curLevel = level;
    nextMaxLevel = level + larger;
    curLevelTxt->SetText(std::to_string(level));
    addLevel1->SetText(Format(Phrases::Get("L328-AddLevel"), 1));
    addLevel2->SetText(Format(Phrases::Get("L328-AddLevel"), larger));
    // With one level left both offers would be the same, so the larger one is hidden and the other
    // moves to the middle.
    levelUpObj->SetActive(larger > 1);
    lv1Tran->SetLocalPosition({larger > 1 ? -164 : 0, 0, 0});
    OnSelectLevelClick(0);
}

void SeasonLevelUpPresenter::OnSelectLevelClick(std::int32_t option) {
    levelMaskObj->SetActive(option == 0);
    nextMaskObj->SetActive(option != 0);
    SetDes(option == 0 ? curLevel + 1 : nextMaxLevel);
}

void SeasonLevelUpPresenter::SetDes(std::int32_t level) {
    nextLevel = level;
    levelDesTxt->SetText(Format(Phrases::Get("L329-AddLevelTo"), level));
    nextLevelTxt->SetText(std::to_string(level));
    CalculateCost();
}

void SeasonLevelUpPresenter::CalculateCost() {
    allCost = LevelPrice(curLevel, nextLevel);
    costTxt->SetText(std::to_string(allCost.value()));
    costImg->SetSprite(allCost.id() ? ClientUtil::GetCurrencySprite(allCost.id()) : nullptr);
    costImg->SetNativeSize();
}

void SeasonLevelUpPresenter::OnLevelUpClick() {
    // A price without an item id can't be bought. What is sent is the number of levels, not the
    // target level.
    if (allCost.id() && ClientUtil::CheckItemIsEnought(&allCost, true)) Send("levelup", nextLevel - curLevel);
}

} // namespace Client::UI::SeasonUI
