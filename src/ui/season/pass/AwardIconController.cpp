/*
 * Draws one reward and reports taps on it. SetAwardIconData sets everything in one call: picture,
 * frame, amount, marks and the effect of a claimable reward. It also keeps the item, level and
 * pass, which the owner reads back from the icon that a tap hands over.
 */
#include "ui/season/pass/AwardIconController.h"

#include "data/config/ConfigManager.h"
#include "foundation/effects/FXManager.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/items/Amounts.h"

using Engine::Ref;
using Engine::Vector2;

namespace Client::UI::SeasonUI {

void AwardIconController::SetAwardIconData(const Pb::PlayerItem& item, std::int32_t passLevel, AwardType type,
                                           bool premium, Callback callback, bool isSelected, bool canGet) {
    OnItemClick = std::move(callback);
    playerItem = item;
    isPremium = premium;
    level = passLevel;
    qualityImg->SetSprite(ClientUtil::GetItemQualitySprite(item.id()));
    canGetImg->GetObject()->SetActive(canGet);
    awardNumTxt->SetText(AmountText(item.value()));
    // Reads playerItem, so the item has to be stored before this.
    SetIconSize(type);
    reardObj->SetActive(type == AwardType::AlreadyGet);
    // Only a premium reward gets the lock; a standard one out of reach stays without a mark.
    notRewardObj->SetActive(premium && type == AwardType::NotGet);
    awardRect->RebuildLayout();
    selectObj->SetActive(isSelected);
    ShowEffect(canGet);
}

void AwardIconController::SetIconSize(AwardType type) {
    // An item that the config doesn't know leaves this null and is drawn like a plain one.
    const Ptr<ItemPrototype> item = ConfigManager::Instance()->GetItem(playerItem.id());
    const bool isAvatar = item && item->IsHeadPortrait();
    qualityImg->GetObject()->SetActive(!isAvatar);
    const Ptr<Engine::Sprite> picture = ClientUtil::GetItemProtSprite(playerItem.id());
    if (isAvatar)
        itemImg->SetImageScale(picture, Vector2(195));
    else if (item && item->IsHallScene())
        itemImg->SetImageScale(picture, RectTransform().Size() + Vector2(type == AwardType::None ? 5 : 0));
    else
        itemImg->SetImageScale(picture);
    ShowMaterialChip(*chipIcon, item.Get());
}

void AwardIconController::ShowEffect(bool on) {
    effectParent->SetActive(on);
    if (!on) return;
    // Made when first needed and then played again; if none could be made, the next claimable
    // reward tries anew.
    if (!freeFx) freeFx = FXManager::Instance().CreateUIFX(effectName, effectParent);
    if (freeFx) freeFx->Play();
}

void AwardIconController::OnIconClick() {
    if (OnItemClick) OnItemClick(Ref<AwardIconController>(this));
}

} // namespace Client::UI::SeasonUI
