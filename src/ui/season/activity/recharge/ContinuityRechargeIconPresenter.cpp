/*
 * Draws a tile as a day's reward or as the final award. Both ways first use ShowItem to swap the
 * single picture for the other background, then set the chip, and leave the panels for the state
 * to SetIconStatu. Since ShowItem switches whole groups on or off, finer choices have to come
 * after it.
 */
#include "ui/season/activity/recharge/ContinuityRechargeIconPresenter.h"

#include "data/config/ConfigManager.h"
#include "engine/core/Format.h"
#include "engine/ui/Phrases.h"
#include "ui/helpers/ClientExtensions.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/items/Amounts.h"
#include "ui/season/activity/RewardIcons.h"

using Engine::Format;
using Engine::Phrases;

namespace Client::UI::Activity {

void ContinuityRechargeIconPresenter::OnStart() {
    PanelPresenter::OnStart();
    // Done once at the start, as the grey doesn't depend on the state and no flush here changes
    // it.
    ClientExtensions::ChangeImageGray(allReadyGetImg, true);
}

void ContinuityRechargeIconPresenter::FlushItemIcon(const Pb::PlayerItem& item, std::int32_t index,
                                                    ActivityState activityState) {
    // The index counts from 0, so index 0 is titled as day 1.
    titleTxt->SetText(Format(Phrases::Get("L628-Day"), index + 1));
    ShowItem(true);
    iconImg->SetImageScale(ClientUtil::GetItemProtSprite(item.id()));
    itemNumTxt->SetText(AmountText(item.value()));
    qualityImg->SetSprite(ClientUtil::GetItemQualitySprite(item.id()));

    // A material has a chip, which shows the amount too.
    const Ptr<ItemPrototype> prototype = ConfigManager::Instance()->GetItem(item.id());
    // An id without a prototype counts as no material and keeps the plain number.
    const bool isMaterial = prototype && (prototype->IsTankMaterial() || prototype->IsCrewMaterial());
    tankChipIcon->GetObject()->SetActive(isMaterial);
    // Overrules ShowItem(true), which has just switched the number on, so it has to stay below
    // that call.
    itemNumTxt->GetObject()->SetActive(!isMaterial);
    if (isMaterial) tankChipIcon->FlushChipData(item);

    SetIconStatu(activityState);
    notFinishTxt->SetText(Phrases::Get("L630-NotLock"));
    const bool canGet = activityState == ActivityState::CanGetAward;
    lightImg->GetObject()->SetActive(canGet);
    // SetIconStatu has already switched effectParent on, so the effect starts under an active
    // parent.
    if (canGet) PlayEffect(freeFx, canGetEff, effectParent);
}

void ContinuityRechargeIconPresenter::SetSpecialItemIcon(const Engine::Vector2& size,
                                                         ActivityState activityState, std::int32_t finishCnt,
                                                         std::int32_t totleCnt) {
    titleTxt->SetText(Phrases::Get("L629-FinialAward"));
    ShowItem(false);
    tankChipIcon->GetObject()->SetActive(false);
    iconRect->SetSize(size);
    // These strips follow the width alone and keep their own heights: a size of 700 by 900 makes
    // each 700 wide.
    for (const auto& rect : {topBgRect, allReadGetRect, notFinishRect, canGetRect})
        rect->SetWidth(size.x);
    SetIconStatu(activityState);
    notFinishTxt->SetText(Format(Phrases::Get("L631-NotLock"), finishCnt, totleCnt));
    // The large tile goes without the glow even when it can be claimed.
    lightImg->GetObject()->SetActive(false);
}

void ContinuityRechargeIconPresenter::ShowItem(bool isShown) {
    iconImg->GetObject()->SetActive(isShown);
    itemNumTxt->GetObject()->SetActive(isShown);
    qualityImg->GetObject()->SetActive(isShown);
    bgTran->SetActive(!isShown);
}

void ContinuityRechargeIconPresenter::SetIconStatu(ActivityState activityState) {
    const bool canGet = activityState == ActivityState::CanGetAward;
    // The three tests exclude each other, so two panels can't show at once. A state such as None
    // hides them all.
    allReadGetRect->GetObject()->SetActive(activityState == ActivityState::Finished);
    canGetRect->GetObject()->SetActive(canGet);
    notFinishRect->GetObject()->SetActive(activityState == ActivityState::NotFinish);
    effectParent->SetActive(canGet);
}

} // namespace Client::UI::Activity
