/*
 * Switches one screen between two occasions, the opened premium pass and the risen level, and
 * fills in its texts from a single View.
 */
#include "ui/season/pass/SeasonUnLockPresenter.h"

#include "engine/core/Format.h"
#include "engine/scene/Object.h"
#include "engine/ui/Phrases.h"

using Engine::Format;
using Engine::Phrases;

namespace Client::UI::SeasonUI {

void SeasonUnLockPresenter::Show(const View& view) {
    unLockObj->SetActive(view.isPremium);
    levelUpObj->SetActive(!view.isPremium);
    levelTxt->SetText(std::to_string(view.level));
    seasonDesTxt->SetText(view.isPremium ? Phrases::Get("L331-UnLockSeason")
                                         : Format(Phrases::Get("L333-SeasonLevelUp"), view.level));
    // With 0 rewards the line is hidden, though its text is still set below.
    unlockDesTxt->GetObject()->SetActive(view.rewards > 0);
    unlockDesTxt->SetText(Format(Phrases::Get("L332-UnLockAward"), view.rewards));
    seasonNumTxt->SetText(Format(Phrases::Get("L313-Season"), view.seasonId));
}

} // namespace Client::UI::SeasonUI
