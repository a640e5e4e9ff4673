// The upgrade of a tank, on its screen in the garage.

#include <algorithm>

#include "data/config/ConfigManager.h"
#include "data/records/items/ItemIds.h"
#include "data/records/items/ItemUpgradedConfig.h"
#include "engine/core/Format.h"
#include "engine/scene/World.h"
#include "engine/sound/Sounds.h"
#include "engine/ui/Phrases.h"
#include "engine/ui/Rectangle.h"
#include "foundation/effects/FXManager.h"
#include "foundation/effects/UIAudioName.h"
#include "session/player/PlayerData.h"
#include "ui/framework/tips/KeyTips.h"
#include "ui/hall/garage/GarageInfoPresenter.h"
#include "ui/hall/garage/GarageModelPanelController.h"
#include "ui/helpers/ClientUtil.h"

using namespace Engine;

namespace Client::UI::Garage {

namespace {

// The size of the bar when it is full; SetCosts scales only the width.
constexpr Vector2 kFullBar{365.2f, 32.42f};
constexpr Color kEnough{1}, kShort{1, 0, 0, 1};

} // namespace

// Sets up the lower part of the screen for three cases: a tank the player lacks, one at its top
// level and one that can still be upgraded. A missing tank shows where it comes from, and its
// costs are still filled in below unless it is at the top.
void GarageInfoPresenter::SetSlider(const TankEntity& tank, bool have) {
    const bool isAtTop = tank.Level() >= tank.Prototype()->MaxLevel;
    btnUpgrade->GetObject()->SetActive(!isAtTop && have);
    bgUgrade->SetActive(!isAtTop && have);
    btnBattle->SetActive(have);
    objJumpRewardMat->SetActive(have && !isAtTop);
    objJumpRewardTank->SetActive(!have);
    if (!have) {
        const Ptr<TankPrototype> record = tank.Prototype();
        sourceTxt->SetText(ClientUtil::GetOriginDescription(record->Origin, record->OriginValue));
        objExpression->SetActive(false);
    } else {
        Send("GetRankInfo");
    }
    // Has to return before SetCosts, which asks for the costs of the next level and uses them
    // without a check.
    if (isAtTop) {
        tankCount->SetText("");
        tankNeedCount->SetText("");
        xiegangTxt->SetText("max");
        tankUpgradeDescripe->SetText("max");
        tankLevelProcess->GetRectangle().SetSize(kFullBar);
        fullSlider->SetActive(true);
        return;
    }
    SetCosts(tank);
}

// The tank must be below its top level. Leaves notEnoughCount and upgradeCostItemId for
// OnClickUpgrade to use.
void GarageInfoPresenter::SetCosts(const TankEntity& tank) {
    const Ptr<ItemUpgradedCost> next = tank.Prototype()->UpgradedConfig->GetConfig(tank.Level() + 1);
    const std::int32_t count = tank.GetMaterialCount(), need = next->ItemCount;
    notEnoughCount = std::max(0, need - count);
    tankCount->SetText(std::to_string(count));
    xiegangTxt->SetText("/");
    tankNeedCount->SetText(std::to_string(need));
    // With 7 of 20 the share is 0.35 and the bar 127.82 wide, and notEnoughCount is 13. With 25 of
    // 20 nothing is missing and the share stays 1, so the bar doesn't grow too long. A need of 0
    // also takes this way and is never divided by.
    const float share = notEnoughCount > 0 ? static_cast<float>(count) / static_cast<float>(need) : 1;
    tankLevelProcess->GetRectangle().SetSize({share * kFullBar.x, kFullBar.y});
    fullSlider->SetActive(notEnoughCount == 0);
    objEffect->SetActive(false);

    upgradeCostItemId = next->Cost.id();
    const bool canPay =
        PlayerData::Instance().ItemEntities->GetItemCount(upgradeCostItemId) >= next->Cost.value();
    costType->SetSprite(ClientUtil::GetCurrencySprite(upgradeCostItemId));
    costTxt->SetText(std::to_string(next->Cost.value()));
    // The colour is more than decoration: OnClickUpgrade compares GetCostColor() with kEnough to
    // decide whether the player can pay. Another colour here would need the same change there.
    costTxt->SetColor(canPay ? kEnough : kShort);
    btnUpgrade->SetSprite(canPay && notEnoughCount == 0 ? spr_canLevelUp : spr_normal);
    tankUpgradeDescripe->SetText(Format(Phrases::Get("L25-UpgadeLevelTo"), tank.Level() + 1));
}

void GarageInfoPresenter::OnClickUpgrade() {
    Sounds& sounds = GetWorld().Part<Sounds>();
    // The first tap only shows the figures of the next level. A tap counts as the wish to upgrade
    // once ClickCount is no longer 0.
    if (ClickCount == 0) {
        Send("ShowNextLevelProperty");
        ClickCount = 1;
        sounds.Play(UIAudioName::LevelFirstClick);
        return;
    }
    // One error sound serves both shortages. If material and currency are both short, only the tip
    // about the material appears.
    if (notEnoughCount > 0 || GetCostColor() != kEnough) sounds.Play(UIAudioName::ErrorClick);
    if (notEnoughCount > 0) return ShowTip("L177-NotEnoughMat", notEnoughCount);
    if (GetCostColor() != kEnough)
        return ShowTip(upgradeCostItemId == ItemId::Credits ? "L805-NotEnoughGredits" : "L335-NotEnoughGold");
    Send("UpgradeTank");
    sounds.Play(UIAudioName::LevelSecoundClick);
}

// A level that changes the look of the tank has an effect of its own.
void GarageInfoPresenter::UpgradeEffect() {
    // The list holds the first level of each look, so a match means that the look has just
    // changed. With looks from levels 1, 4 and 7, reaching 4 gives the special effect and reaching
    // 5 the normal one. The entity must already have its new level here.
    const bool isNewLook = std::ranges::any_of(garageModelCtr->GetModelList(), [&](const auto& look) {
        return look->Level == myTankEntity->Level();
    });
    // A reference to the member, so that an effect made below is kept and played again at later
    // upgrades.
    Ref<ParticleFX>& effect = isNewLook ? upgradeSpecial : upgradeNormal;
    const Ref<Object> stage = GetWorld().Find("Stage");
    if (!effect && stage) {
        effect = FXManager::Instance().CreateTankFX(isNewLook ? "UI_upgrade_genghuan" : "UI_upgrade_putong",
                                                    stage);
        // The member stays empty if no effect could be made, so the next upgrade tries again.
        if (!effect) return;
        effect->GetObject()->SetLocalEuler({0, 128, 0});
        effect->GetObject()->SetLocalPosition({3.2f, 0, -2.5f});
    }
    if (effect) effect->Play();
}

} // namespace Client::UI::Garage
