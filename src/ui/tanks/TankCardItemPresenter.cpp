/*
 * Draws a tank card in one of three states: owned, locked or played by somebody. Each public Show
 * method first switches the card's parts on or off, then calls the shared helpers for picture,
 * level and cups. An owned tank also gets its material bar. Since one card can go from state to
 * state, the parts that differ are set both on and off.
 */
#include "ui/tanks/TankCardItemPresenter.h"

#include <algorithm>

#include "data/config/ConfigManager.h"
#include "data/records/items/ItemUpgradedConfig.h"
#include "engine/core/Format.h"
#include "engine/scene/Object.h"
#include "engine/ui/Phrases.h"
#include "engine/ui/Rectangle.h"
#include "ui/helpers/ClientExtensions.h"
#include "ui/helpers/ClientUtil.h"

using Engine::Phrases;

namespace Client::UI::Garage {

namespace {

// The material bar at full size; a partly filled one keeps the height and shortens the width.
constexpr Engine::Vector2 kFullBar{490.62f, 27.5f};

void SetPicture(Engine::Image& image, Ptr<Engine::Sprite> sprite) {
    image.SetSprite(std::move(sprite));
    // Comes after the sprite, because the native size is that of the sprite now set.
    image.SetNativeSize();
}

} // namespace

void TankCardItemPresenter::SetFrame(std::size_t index) {
    // With 6 frames, index 9 gives frame 5. The test for an empty list also keeps size() - 1 from
    // wrapping round.
    if (!qualitySprite.empty())
        bgQuality->SetSprite(qualitySprite[std::min(index, qualitySprite.size() - 1)]);
}

void TankCardItemPresenter::ShowTank(const TankPrototype& tank, std::int32_t level) {
    // Quality counts from 1 and frames from 0, so quality 3 takes frame 2. Values below 1 are
    // raised before the cast, which would make a huge index of a negative number.
    SetFrame(static_cast<std::size_t>(std::max(tank.Quality, 1) - 1));
    SetPicture(*tankIcon, ClientExtensions::GetTankSprite(tank, level));
    SetPicture(*tankTypeImg, ClientUtil::GetSprite("tanktype", tank.SubFamily->Keyname));
    nameTxt->SetText(ConfigManager::Instance()->GetLocalization(tank.GetI18NName(level)));
}

void TankCardItemPresenter::ShowLevel(std::int32_t level) {
    levelTxt->SetText(Engine::Format(Phrases::Get("L796-Level"), level));
    tankLvTxt->SetText(std::to_string(level));
}

void TankCardItemPresenter::ShowCups(std::int32_t cups) {
    const ConfigManager& tables = *ConfigManager::Instance();
    honorTxt->SetText(Engine::Format(Phrases::Get("L794-Honor"), tables.GetTankHonorRank(cups)));
    honorSlider->SetFill(tables.GetHonorProcess(cups));
    cupTxt->SetText(std::to_string(cups));
    tankCupsTxt->SetText(std::to_string(cups));
}

void TankCardItemPresenter::ShowMaterial(const TankEntity& tank) {
    const Ptr<TankPrototype> record = tank.Prototype();
    const bool isAtTop = tank.Level() >= record->MaxLevel;
    countTxt->GetObject()->SetActive(isAtTop);
    objLevelMax->SetActive(isAtTop);
    for (const auto& text : {haveTxt, needTxt, xieGangTxt})
        text->GetObject()->SetActive(!isAtTop);
    // At the top level there is no next level to look up, so the method must return before it asks
    // for Level() + 1.
    if (isAtTop) {
        countTxt->SetText(Phrases::Get("L252-MaxLevel"));
        objFullExp->SetActive(false);
        expSlider->GetRectangle().SetSize(kFullBar);
        return;
    }
    const std::int32_t have = tank.GetMaterialCount();
    const std::int32_t need = record->UpgradedConfig->GetConfig(tank.Level() + 1)->ItemCount;
    haveTxt->SetText(std::to_string(have));
    needTxt->SetText(std::to_string(need));
    objFullExp->SetActive(have >= need);
    // 30 of 120 gives 0.25 and a bar about 122.7 wide. A surplus stops at 1, and a need of 0 never
    // reaches the division.
    const float share = have < need ? static_cast<float>(have) / static_cast<float>(need) : 1;
    expSlider->GetRectangle().SetSize({share * kFullBar.x, kFullBar.y});
}

void TankCardItemPresenter::ShowOwned(const TankEntity& tank, bool isCurrent, bool isNew) {
    objSelect->SetActive(isCurrent);
    objNew->SetActive(isNew);
    objLock->SetActive(false);
    objNotLock->SetActive(true);
    objDown->SetActive(true);
    tankLvTran->SetActive(false);
    tankIcon->GetObject()->SetActive(true);
    ShowTank(*tank.Prototype(), tank.Level());
    ShowLevel(tank.Level());
    ShowCups(tank.Cups());
    ShowMaterial(tank);
}

void TankCardItemPresenter::ShowLocked(const TankPrototype& tank, const std::string& origin) {
    objSelect->SetActive(false);
    objNew->SetActive(false);
    objLock->SetActive(true);
    objNotLock->SetActive(false);
    objDown->SetActive(false);
    tankLvTran->SetActive(false);
    tankIcon->GetObject()->SetActive(true);
    // A locked tank has no level of its own, so it gets the name and picture of level 1.
    ShowTank(tank, 1);
    sounrceComeTxt->SetText(origin);
}

void TankCardItemPresenter::ShowPlayed(const TankPrototype& tank, const Played& played) {
    objSelect->SetActive(false);
    objNew->SetActive(false);
    objLock->SetActive(false);
    objDown->SetActive(false);
    objFullExp->SetActive(false);
    objNotLock->SetActive(played.isUnlocked);
    tankLvTran->SetActive(played.showLevel);
    ShowTank(tank, played.level);
    // Must follow ShowTank, which sets the frame by quality. The index is one past the end, so
    // SetFrame settles on the last frame.
    if (played.specialBackground) SetFrame(qualitySprite.size());
    tankIcon->GetObject()->SetActive(played.showIcon);
    ShowLevel(played.level);
    ShowCups(played.cups);
}

} // namespace Client::UI::Garage
