/*
 * Shows parts received for a tank and moves the tank's progress bar by them. SetTankPartInfo draws
 * the bar as it stood before this reward. FlyAnimation then sends the parts flying towards the
 * bar, and its callback, PlayTankMatAni, runs the bar up to the new count. The reward and the
 * amount still to come are kept in members between these steps, so SetTankPartInfo has to come
 * first.
 */
#include "ui/shop/reveal/ChestTankPartInfoPresenter.h"

#include "data/config/Materials.h"
#include "data/records/items/ItemUpgradedConfig.h"
#include "engine/core/EngineLog.h"
#include "engine/ui/Phrases.h"
#include "engine/ui/Rectangle.h"
#include "foundation/effects/UIAudioName.h"
#include "session/player/PlayerData.h"
#include "ui/hall/fly/CommonFlyManager.h"
#include "ui/helpers/ClientExtensions.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/shop/reveal/ShowPicture.h"

namespace Client::UI::BattleBox {

namespace {

// The size of a full bar, given to the base class as the whole and set directly for a tank at its
// top level.
constexpr Engine::Vector2 kWholeTankBar{681.2f, 35.611f};

Ptr<TankEntity> Owned(const TankPrototype& tank) {
    return PlayerData::Instance().ItemEntities->GetTank(tank.Id);
}

// Parts for the level above this one; 0 when the tables don't say.
std::int32_t Needed(const TankPrototype& tank, std::int32_t level) {
    // A level's cost is stored under the level it leads to: at level 3 this reads the entry for
    // level 4.
    const auto cost = tank.UpgradedConfig ? tank.UpgradedConfig->GetConfig(level + 1) : nullptr;
    return cost ? cost->ItemCount : 0;
}

} // namespace

// Tells the inherited progress code which widgets to drive and how large the full bar is.
ChestPartPresenter::Bar ChestTankPartInfoPresenter::ProgressBar() const {
    return {infoTankExp, infoTankHaveCout, infoTankCanLevelUp, kWholeTankBar};
}

void ChestTankPartInfoPresenter::SetTankPartInfo(const ItemPrototype& item, const Pb::PlayerItem& received,
                                                 std::int32_t later, bool isTranslated) {
    // Ends a run left over from the previous card before the bar gets new numbers.
    StopProgress();
    ShowTitle(*txtTitle, Engine::Phrases::Get(isTranslated ? "L644-TranslateTankPart" : "L64"),
              "L724-TranslateTankPartDes", isTranslated);
    // Set before ShowTank, which reads it, and kept for PlayTankMatAni, which needs the same value
    // for the bar to start where it was drawn.
    myTempCount = later;
    PlaySound(UIAudioName::GetChestTankMaterial);
    for (const auto& part : {tankAnimation, tankAnimation1, CommonMatEffect})
        part->SetActive(true);
    // A part of no known tank is only logged; its quality frame and small card still appear.
    if (const Ptr<TankPrototype> tank = TankOfMaterial(item.Id))
        ShowTank(*tank, received);
    else
        Engine::EngineLog::Error("Part {0} is of no tank", item.Id);
    itemTankPartQuality->SetSprite(ClientUtil::GetItemQualitySprite(item.Id));
    AddCard(tankPartItem);
}

// A tank that the player doesn't own is shown at level 1.
void ChestTankPartInfoPresenter::ShowTank(const TankPrototype& tank, const Pb::PlayerItem& received) {
    const Ptr<TankEntity> owned = Owned(tank);
    const std::int32_t level = owned ? owned->Level() : 1;
    infoTankName->SetText(Localized(tank.GetI18NName(level)));
    infoTankLevel->SetText(std::to_string(level));
    // With a MaxLevel of 10, a tank at level 10 gets a full bar and "max", while one at level 9
    // gets its count against the cost of level 10.
    if (level >= tank.MaxLevel) {
        infoTankCanLevelUp->SetActive(false);
        infoTankExp->GetObject()->SetActive(true);
        infoTankExp->GetRectangle().SetSize(kWholeTankBar);
        infoTankHaveCout->SetText("max");
    } else {
        const std::int32_t have = PlayerData::Instance().ItemEntities->GetItemCount(tank.UpgradeMaterial);
        // Draws the count without this reward, so that the bar has something left to fill when the
        // parts arrive.
        ShowProgress(Count(have, received, myTempCount).before, Needed(tank, level));
    }
    for (const auto& text : {infoTankAddCount, itemTankAddCount})
        text->SetText(std::to_string(received.value()));
    const Ptr<Engine::Sprite> picture = ClientExtensions::GetTankSprite(tank, -1);
    ShowPicture(*infoTankIcon, picture);
    ShowPicture(*itemTankPartIcon, picture);
    infoTankBg->SetSprite(OfQuality(bgSprite, tank.Quality));
    ShowPicture(*infoTankType, ClientUtil::GetSprite("tanktype", tank.SubFamily->Keyname));
}

// Stores the reward because the bar moves only when the flight calls back. That callback holds a
// Ref to the panel and checks it, so nothing runs if the panel has gone by then.
void ChestTankPartInfoPresenter::FlyAnimation(const Pb::PlayerItem& received) {
    myPlyerItem = received;
    MainScene::CommonFlyManager::Instance().SetAnimFinialTarget(
        tankPartAnim, aniTarget, ClientUtil::GetSprite("material", "tank_material"), received.value(), "",
        [self = Engine::Ref(this)] {
            if (self) self->PlayTankMatAni();
        });
}

void ChestTankPartInfoPresenter::PlayTankMatAni() {
    PlaySound(UIAudioName::TankPartSliderAudio);
    // Only the reward was kept, so the tank and its level are looked up again here.
    const Ptr<TankPrototype> tank = TankOfMaterial(myPlyerItem.id());
    const Ptr<TankEntity> owned = tank ? Owned(*tank) : nullptr;
    const std::int32_t level = owned ? owned->Level() : 1;
    // A tank at its top level already has a full bar from ShowTank, so there is nothing to run.
    if (!tank || level >= tank->MaxLevel) return;
    HideBarEffects();
    const std::int32_t have = PlayerData::Instance().ItemEntities->GetItemCount(tank->UpgradeMaterial);
    // Starts from the same "before" that ShowTank drew, as long as the inventory hasn't changed in
    // between.
    RunProgress(Count(have, myPlyerItem, myTempCount), Needed(*tank, level));
}

// Closes the inherited run first and then clears both bar effects, leaving the bar plain for the
// next card.
void ChestTankPartInfoPresenter::OnFinishSlider() {
    EndProgress();
    HideBarEffects();
}

void ChestTankPartInfoPresenter::HideBarEffects() const {
    objTankPartEffect->SetActive(false);
    objTankPartFullEffect->SetActive(false);
}

// Hides the small card and the translation tip too; SetTankPartInfo turns the animation objects
// back on.
void ChestTankPartInfoPresenter::CloseEffect() {
    for (const auto& part : {tankPartItem, tankAnimation, tankAnimation1, objTransTip})
        part->SetActive(false);
}

} // namespace Client::UI::BattleBox
