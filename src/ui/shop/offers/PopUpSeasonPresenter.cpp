/*
 * Shows the season's texts and its main reward, a tank in rawImage and other items as a picture.
 */
#include "ui/shop/offers/PopUpSeasonPresenter.h"

#include "data/config/ConfigManager.h"
#include "engine/core/Format.h"
#include "engine/ui/Phrases.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/tanks/TankMiNiStage.h"

namespace Client::UI::PopUpBox {

void PopUpSeasonPresenter::SetSeasonName(const std::string& number, const std::string& name,
                                         const std::string& dates) {
    seasonTxt->SetText(number);
    bgNameTxt->SetText(name);
    seasonTimeTxt->SetText(dates);
}

void PopUpSeasonPresenter::SetSpecialAwardData(const BattlePassLevel& level) {
    // Needs a level with a premium reward; CalculateExtraAward skips those without.
    const std::int32_t id = level.PremiumRewards.Get(0).id();
    const Ptr<ItemPrototype> item = ConfigManager::Instance()->GetItem(id);
    // An item missing from the tables leaves the widgets as they were.
    if (!item) return;
    lockDesTxt->SetText(Engine::Format(Engine::Phrases::Get("L674-LevelAward"), level.Level));
    tankNameTxt->SetText(ConfigManager::Instance()->GetLocalization(item->I18NName));
    awardIconImg->SetImageScale(ClientUtil::GetItemProtSprite(id));
    rawImage->SetActive(item->IsTank());
    awardIconImg->GetObject()->SetActive(!item->IsTank());
    if (item->IsTank() || item->IsDecoration()) ClientUtil::ShowNiMiStage(*item);
}

// The stage is shared through a static Instance and isn't owned by this view, so it has to be
// switched off here. It may be null.
void PopUpSeasonPresenter::OnDisable() {
    if (TankMiNiStage::Instance) TankMiNiStage::Instance->ShowTankMiNi(false);
}

} // namespace Client::UI::PopUpBox
