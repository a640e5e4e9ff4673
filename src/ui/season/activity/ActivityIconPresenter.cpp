/*
 * Draws a reward with its amount, quality and title, and shows how far the task is. The state
 * switches the overlays, the glow and the effect; the texts for the states are set apart from it,
 * by phrase keys.
 */
#include "ui/season/activity/ActivityIconPresenter.h"

#include "data/config/ConfigManager.h"
#include "engine/ui/Phrases.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/items/Amounts.h"
#include "ui/season/activity/RewardIcons.h"

using Engine::Phrases;

namespace Client::UI::Activity {

void ActivityIconPresenter::FlushItemIcon(const Pb::PlayerItem& item, ActivityState activityState,
                                          const std::string& title) {
    const Ptr<ItemPrototype> prototype = ConfigManager::Instance()->GetItem(item.id());
    titleTxt->SetText(title);
    iconImg->SetImageScale(ClientUtil::GetItemProtSprite(item.id()));
    itemNumTxt->SetText(AmountText(item.value()));
    // Without a prototype no quality is known, so the image gets no sprite.
    qualityImg->SetSprite(prototype ? ClientUtil::GetActivityQualitySp(prototype->Quality) : nullptr);
    ShowMaterialChip(*chipImg, prototype.Get());

    const bool canGet = activityState == ActivityState::CanGetAward;
    // Each object is compared with its own state, so ActivityState::None shows none of them.
    allReadGetObj->SetActive(activityState == ActivityState::Finished);
    canGetObj->SetActive(canGet);
    notFinishObj->SetActive(activityState == ActivityState::NotFinish);
    effectParent->SetActive(canGet);
    lightImg->GetObject()->SetActive(canGet);
    // Only a claimable reward plays the effect; otherwise its parent was switched off just above.
    if (canGet) PlayEffect(freeFx, canGetEff, effectParent);
}

void ActivityIconPresenter::SetItemIconStateDes(const std::string& canGet, const std::string& allReadGet,
                                                const std::string& notFinish) {
    cangetTxt->SetText(Phrases::Get(canGet));
    allreadGetTxt->SetText(Phrases::Get(allReadGet));
    notFinishTxt->SetText(Phrases::Get(notFinish));
}

} // namespace Client::UI::Activity
